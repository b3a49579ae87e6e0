/*
 * Carries out the movement orders of an AI controller through the NavMeshAgent on the same object,
 * which Awake must find before any other method is used. WaitForReach lets a coroutine wait for
 * such an agent.
 */
using Tolerance.Engine.Navigation;
using VantorFPSRuntime.CoreModules.Coroutines;

namespace VantorFPSRuntime.AIModules;

/// <summary>An AI controller that moves with a <see cref="NavMeshAgent"/>.</summary>
public class NavMeshAIController : AIController
{
    [NotCloned] private NavMeshAgent navMeshAgent = null!;

    public NavMeshAgent GetNavMeshAgent() => navMeshAgent;

    protected override void Awake()
    {
        // Set before base.Awake, so that an override called from there already has its agent. A
        // missing agent stops here with the object's name.
        navMeshAgent = GetComponent<NavMeshAgent>()
            ?? throw new InvalidOperationException($"{name}: a {nameof(NavMeshAIController)} needs a {nameof(NavMeshAgent)}");
        base.Awake();
    }

    public override void Sleep(bool value)
    {
        base.Sleep(value);
        navMeshAgent.isStopped = value;
    }

    public override Vector3 GetVelocity() => navMeshAgent.velocity;
    public override void UpdateOrientation(bool value) => navMeshAgent.updateRotation = value;
    /// <summary>
    /// A disabled agent ignores the order and keeps its former destination.
    /// </summary>
    public override void SetDestination(Vector3 position) { if (navMeshAgent.enabled) navMeshAgent.SetDestination(position); }
    public override bool IsReachDestination() =>
        navMeshAgent.pathStatus == PathStatus.Complete && navMeshAgent.remainingDistance <= navMeshAgent.stoppingDistance;
    /// <summary>
    /// Writes the same flag as Sleep, inverted, so the later of the two calls decides.
    /// </summary>
    public override void IsMoving(bool value) => navMeshAgent.isStopped = !value;
}

/// <summary>Waits until an agent has arrived.</summary>
public class WaitForReach(NavMeshAgent agent) : VantorYieldInstruction
{
    /// <summary>
    /// True means keep waiting. The wait ends only when no path is pending, the distance is within
    /// stoppingDistance and the agent has dropped its path.
    /// </summary>
    protected override bool Update() => agent.pathPending || agent.remainingDistance > agent.stoppingDistance || agent.hasPath;
}
