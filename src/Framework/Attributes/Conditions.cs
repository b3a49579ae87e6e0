/*
 * Stores a condition on other members in one of three forms: a bool property, a comparison of two
 * properties, or an enum property with a value. The constructor chosen sets the form, and the
 * properties it doesn't use keep their defaults. Nothing is evaluated here.
 */
namespace VantorFPSRuntime.Attributes;

public abstract class ConditionAttribute : VantorBaseAttribute
{
    public string FirstProperty { get; }
    /// <summary>
    /// Holds the second operand of a comparison, but in the enum form the name of the value.
    /// </summary>
    public string SecondProperty { get; } = "";
    public bool BoolCondition { get; }
    public string NumericCondition { get; } = "";

    /// <summary>
    /// A property alone means that it must be true.
    /// </summary>
    protected ConditionAttribute(string property) : this(property, true) { }
    protected ConditionAttribute(string property, bool condition) => (FirstProperty, BoolCondition) = (property, condition);
    /// <summary>
    /// The operator stands in the middle, so the arguments read like the comparison itself.
    /// </summary>
    protected ConditionAttribute(string firstProperty, string condition, string secondProperty) =>
        (FirstProperty, NumericCondition, SecondProperty) = (firstProperty, condition, secondProperty);
    protected ConditionAttribute(string enumProperty, string enumValue) => (FirstProperty, SecondProperty) = (enumProperty, enumValue);
}

/// <summary>
/// Offers the bool and comparison forms but not the enum form.
/// </summary>
public sealed class ActiveIfAttribute : ConditionAttribute
{
    public ActiveIfAttribute(string property) : base(property) { }
    public ActiveIfAttribute(string property, bool condition) : base(property, condition) { }
    public ActiveIfAttribute(string firstProperty, string condition, string secondProperty) : base(firstProperty, condition, secondProperty) { }
}

public sealed class VisibleIfAttribute : ConditionAttribute
{
    public VisibleIfAttribute(string property) : base(property) { }
    public VisibleIfAttribute(string property, bool condition) : base(property, condition) { }
    public VisibleIfAttribute(string firstProperty, string condition, string secondProperty) : base(firstProperty, condition, secondProperty) { }
    public VisibleIfAttribute(string enumProperty, string enumValue) : base(enumProperty, enumValue) { }
}
