using Tolerance.Engine;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.AIModules.Conditions;
using VantorFPSRuntime.AIModules.Vision;

namespace Tolerance.Content.Proving;

/// <summary>True while the agent sees a target, once it has seen it for some time without a break.</summary>
internal sealed class TargetVisibleCondition : Condition
{
    public float seconds;
    [NotCloned] private float seenSince;
    private IVisionTarget? vision;
    public override void OnInitialize(AIController owner)
    {
        base.OnInitialize(owner);
        vision = Require<IVisionTarget>();
    }
    protected override void OnEnable() => seenSince = Time.time;
    public override bool IsExecuted()
    {
        bool sees = vision?.GetFirstTarget() is not null;
        if (!sees) seenSince = Time.time;
        return sees && Time.time - seenSince >= seconds;
    }
}
