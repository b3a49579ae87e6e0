/*
 * Base class for the tests that decide on a transition, and the numeric comparison that several of
 * them share. Internal_Initialize must come before the rest, since it stores the owner through
 * which Require finds components. Enable and disable then reach the protected hooks, where
 * subclasses subscribe to events or start timing.
 */
namespace VantorFPSRuntime.AIModules.Conditions;

public interface ICondition { bool IsExecuted(); }
public interface IConditionMute { bool IsMuted(); }

/// <summary>A condition of a transition between AI behaviours.</summary>
public abstract class Condition : ICondition, IConditionMute
{
    public bool mute;
    [NotCloned] protected AIController owner = null!;

    /// <summary>
    /// Only reports the flag. The base doesn't apply it to IsExecuted, so whoever evaluates the
    /// condition has to ask.
    /// </summary>
    public virtual bool IsMuted() => mute;
    public void Mute(bool value) => mute = value;
    /// <summary>
    /// Overrides call this first, because Require reads the owner.
    /// </summary>
    public virtual void OnInitialize(AIController owner) => this.owner = owner;
    protected virtual void OnEnable() { }
    protected virtual void OnDisable() { }
    public abstract bool IsExecuted();

    public void Internal_Initialize(AIController owner) => OnInitialize(owner);
    public void Internal_Enable() => OnEnable();
    public void Internal_Disable() => OnDisable();

    /// <summary>Gets a required component of the agent. If it is missing, an error is logged and the condition never holds.</summary>
    protected T? Require<T>() where T : class
    {
        // May return null, so each subclass has to test the result before using it.
        var found = owner.GetComponent<T>();
        if (found is null) Log.Error($"{owner.name}: {GetType().Name} needs a {typeof(T).Name}");
        return found;
    }
}

public enum Comparison { Equal = 0, NotEqual = 1, Greater = 2, Less = 3, GreaterOrEqual = 4, LessOrEqual = 5 }

internal static class ComparisonExtensions
{
    /// <summary>
    /// The value is the left operand: Less with 3 and 5 is true. Equality is exact, without a
    /// tolerance, and an undefined enum value gives false.
    /// </summary>
    public static bool Evaluate(this Comparison comparison, float value, float other) => comparison switch
    {
        Comparison.Equal => value == other,
        Comparison.NotEqual => value != other,
        Comparison.Greater => value > other,
        Comparison.Less => value < other,
        Comparison.GreaterOrEqual => value >= other,
        Comparison.LessOrEqual => value <= other,
        _ => false,
    };
}
