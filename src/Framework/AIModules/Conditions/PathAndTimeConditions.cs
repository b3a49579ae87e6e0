/*
 * Conditions for arrival and for elapsed time. Both work out their answer when asked, one from the
 * navigation agent's path and the other from the time stored when it was enabled.
 */
using Tolerance.Engine.Navigation;
using VantorFPSRuntime.Attributes;

namespace VantorFPSRuntime.AIModules.Conditions;

/// <summary>True while the remaining distance is within a tolerance of the stopping distance.</summary>
[ConditionMenu("On Destination Reach", "Way/On Destination Reach", Description = "Return true when target destination is reached.")]
public class OnDestinationReachCondition : Condition
{
    public float tolerance = 0.1f;
    [NotCloned] private NavMeshAgent? navMeshAgent;

    public override void OnInitialize(AIController owner)
    {
        base.OnInitialize(owner);
        navMeshAgent = Require<NavMeshAgent>();
    }
    /// <summary>
    /// While a path is still being computed the remaining distance can't be relied on, so the
    /// answer is false. With a stopping distance of 0.5 and a tolerance of 0.1, it is true between
    /// 0.4 and 0.6.
    /// </summary>
    public override bool IsExecuted() =>
        navMeshAgent is { pathPending: false } agent && MathF.Abs(agent.remainingDistance - agent.stoppingDistance) < tolerance && agent.hasPath;
}

/// <summary>True once the behaviour has been active for the delay, in seconds.</summary>
[ConditionMenu("Delay", "Time/Delay", Description = "Return true after specific delay time.")]
public class DelayCondition : Condition
{
    public float delay;
    [NotCloned] private float startTime;

    public DelayCondition() { }
    public DelayCondition(float delay) => this.delay = delay;

    public float GetDealy() => delay;
    public void SetDelay(float value) => delay = value;
    /// <summary>
    /// Each activation starts the delay afresh.
    /// </summary>
    protected override void OnEnable() => startTime = Time.time;
    protected override void OnDisable() => startTime = 0;
    /// <summary>
    /// Enabled at 10 s with a delay of 2, it is true from 12 s on; a delay of 0 is true at once.
    /// </summary>
    public override bool IsExecuted() => Time.time - startTime >= delay;
}
