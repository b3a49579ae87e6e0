/*
 * Two conditions worked out afresh on each IsExecuted call, one from the agent's path and one from
 * the clock. The first needs OnInitialize to fetch its agent and the second needs OnEnable to
 * record its start.
 */
using Tolerance.Engine.Navigation;

namespace VantorFPSRuntime.AIModules.Conditions;

/// <summary>Holds while the agent takes the last steps to its destination.</summary>
public class OnDestinationReachCondition : Condition
{
    public float tolerance = 0.1f;
    [NotCloned] private NavMeshAgent? navMeshAgent;

    public override void OnInitialize(AIController owner)
    {
        base.OnInitialize(owner);
        navMeshAgent = Need<NavMeshAgent>();
    }
    /// <summary>
    /// A pending path or a missing agent fails the pattern, so no distance is read then. With
    /// stoppingDistance 2 and tolerance 0.1, a remaining distance of 2.05 holds and 2.3 doesn't.
    /// </summary>
    public override bool IsExecuted() =>
        navMeshAgent is { pathPending: false } agent && MathF.Abs(agent.remainingDistance - agent.stoppingDistance) < tolerance && agent.hasPath;
}

/// <summary>Holds once the behaviour has lasted so many seconds.</summary>
public class DelayCondition : Condition
{
    public float delay;
    [NotCloned] private float startTime;

    public DelayCondition() { }
    public DelayCondition(float delay) => this.delay = delay;

    public float GetDealy() => delay;
    public void SetDelay(float value) => delay = value;
    protected override void OnEnable() => startTime = Time.time;
    protected override void OnDisable() => startTime = 0;
    /// <summary>
    /// Enabled at 10 with a delay of 3, this holds from 13 on.
    /// </summary>
    public override bool IsExecuted() => Time.time - startTime >= delay;
}
