/*
 * Conditions on the agent's health: one reads the current value when asked, the others react to
 * hits. For hits, a callback registered at initialization raises a flag, IsExecuted reports it,
 * and a coroutine run by the owner lowers it at the end of the frame. The variant with a threshold
 * changes only the registration and reuses the flag and its reset.
 */
using VantorFPSRuntime.Attributes;
using VantorFPSRuntime.SystemModules.HealthModules;

namespace VantorFPSRuntime.AIModules.Conditions;

/// <summary>Compares the agent's health with a value.</summary>
[ConditionMenu("Health Compare", "Health/Health Compare", Description = "Compare AI health point.\nHealth {Comparison type} value.")]
public class HealthCompareCondition : Condition
{
    public Comparison comparison;
    public int value;
    [NotCloned] private CharacterHealth? health;

    public override void OnInitialize(AIController owner)
    {
        base.OnInitialize(owner);
        health = Require<CharacterHealth>();
    }
    /// <summary>
    /// Without a health component every comparison is false, NotEqual included.
    /// </summary>
    public override bool IsExecuted() => health is not null && comparison.Evaluate(health.GetHealth(), value);
}

/// <summary>True from a hit until the end of that frame.</summary>
[ConditionMenu("On Take Damage", "Health/On Take Damage", Description = "Called every time when AI take damage.")]
public class OnTakeDamageCondition : Condition
{
    private static readonly WaitEndOfFrame endOfFrame = new();
    [NotCloned] private bool isExecuted;
    [NotCloned] protected CharacterHealth? health;

    public CharacterHealth? GetHealth() => health;

    public override void OnInitialize(AIController owner)
    {
        base.OnInitialize(owner);
        health = Require<CharacterHealth>();
        // Has to follow the lookup, because it subscribes only if health was found. It isn't tied
        // to enable, so hits also raise the flag while the condition is disabled.
        RegisterCallbackFunction();
    }
    protected virtual void RegisterCallbackFunction() { if (health is not null) health.OnTakeDamageCallback += _ => InvokeDefaultCallback(); }
    protected void InvokeDefaultCallback()
    {
        if (!owner.sceneObject.activeInHierarchy) return; // the coroutine that resets the flag couldn't run
        isExecuted = true;
        // Two hits in one frame start two resets, which both end with that frame.
        owner.StartRoutine(ResetAtEndOfFrame());
    }
    private IEnumerator ResetAtEndOfFrame()
    {
        yield return endOfFrame;
        isExecuted = false;
    }
    public override bool IsExecuted() => isExecuted;
}

/// <summary>Like its base, but only for damage of at least a given value.</summary>
[ConditionMenu("On Take Damage (Int)", "Health/On Take Damage (Int)", Description = "Called every time when AI take specific(value) damage.")]
public class OnTakeDamageIntCondition : OnTakeDamageCondition
{
    public int value;
    /// <summary>
    /// Doesn't call the base, whose handler would raise the flag for any damage.
    /// </summary>
    protected override void RegisterCallbackFunction()
    {
        // The threshold is read at each hit, so a later change applies. With 10, damage of 10
        // counts and 9 doesn't.
        if (health is not null) health.OnTakeDamageCallback += amount => { if (amount >= value) InvokeDefaultCallback(); };
    }
}
