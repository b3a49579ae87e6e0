/*
 * Attributes that state rules for a field's value, such as a limit or the ban on null. They only
 * carry the rule and its message; no check happens here.
 */
namespace VantorFPSRuntime.Attributes;

public sealed class AssetOnlyAttribute : ValidatorAttribute;
public sealed class SceneObjectOnlyAttribute : ValidatorAttribute;
public sealed class MaxValueAttribute(float value) : ValidatorAttribute
{
    public readonly float value = value;
    public readonly string property = "";
    /// <summary>
    /// Chains with 100 and then sets the name, so value is 100 in this form and property names the
    /// source of the limit.
    /// </summary>
    public MaxValueAttribute(string property) : this(100) => this.property = property;
}
public sealed class MinValueAttribute(float value) : ValidatorAttribute
{
    public readonly float value = value;
    public readonly string property = "";
    /// <summary>
    /// As with the maximum, but value is 0.
    /// </summary>
    public MinValueAttribute(string property) : this(0) => this.property = property;
}
public sealed class NotEmptyAttribute : ValidatorAttribute
{
    /// <summary>
    /// Constants, so that a custom Format in an attribute argument can be built from them.
    /// </summary>
    public const string NameArgument = "{name}", DefaultMessageFormat = "{name} cannot be empty!";
    public string Format { get; set; } = DefaultMessageFormat;
    public MessageBoxSize Size { get; set; } = MessageBoxSize.Small;
}
public sealed class NotNullAttribute : ValidatorAttribute
{
    public const string NameArgument = "{name}", DefaultMessageFormat = "{name} cannot be null!";
    public string Format { get; set; } = DefaultMessageFormat;
    public MessageBoxSize Size { get; set; } = MessageBoxSize.Small;
}
