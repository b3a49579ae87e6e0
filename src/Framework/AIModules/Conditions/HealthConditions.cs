using VantorFPSRuntime.SystemModules.HealthModules;

namespace VantorFPSRuntime.AIModules.Conditions;

/// <summary>Holds while the agent has so much health.</summary>
public class HealthCompareCondition : Condition
{
    public Comparison comparison;
    public int value;
    [NotCloned] private CharacterHealth? health;

    public override void OnInitialize(AIController owner)
    {
        base.OnInitialize(owner);
        health = Need<CharacterHealth>();
    }
    public override bool IsExecuted() => health is not null && comparison.Holds(health.GetHealth(), value);
}

/// <summary>Holds from a hit until the end of its frame.</summary>
public class OnTakeDamageCondition : Condition
{
    private static readonly WaitEndOfFrame endOfFrame = new();
    [NotCloned] private bool isExecuted;
    [NotCloned] protected CharacterHealth? health;

    public CharacterHealth? GetHealth() => health;

    public override void OnInitialize(AIController owner)
    {
        base.OnInitialize(owner);
        health = Need<CharacterHealth>();
        RegisterCallbackFunction();
    }
    protected virtual void RegisterCallbackFunction() { if (health is not null) health.OnTakeDamageCallback += _ => InvokeDefaultCallback(); }
    protected void InvokeDefaultCallback()
    {
        if (!owner.sceneObject.activeInHierarchy) return; // nobody could take it back
        isExecuted = true;
        owner.StartRoutine(Forget());
    }
    private IEnumerator Forget()
    {
        yield return endOfFrame;
        isExecuted = false;
    }
    public override bool IsExecuted() => isExecuted;
}

/// <summary>Holds like its base, but only for hits of a certain size or more.</summary>
public class OnTakeDamageIntCondition : OnTakeDamageCondition
{
    public int value;
    protected override void RegisterCallbackFunction()
    {
        if (health is not null) health.OnTakeDamageCallback += amount => { if (amount >= value) InvokeDefaultCallback(); };
    }
}
