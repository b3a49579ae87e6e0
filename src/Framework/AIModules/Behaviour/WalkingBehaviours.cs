/*
 * Movement states that chase, patrol or flee. Each steers by giving the owner a destination from
 * Update and leaves by asking it to switch to targetBehaviour. Following ends when no target is
 * seen, and a patrol when its map is missing or empty or a finite route is done. Fleeing ends
 * through an event of the field of view instead of a test in Update.
 */
using VantorFPSRuntime.AIModules.Vision;
using VantorFPSRuntime.Attributes;
using FMath = VantorFPSRuntime.CoreModules.Mathematics.Math;

namespace VantorFPSRuntime.AIModules.Behaviour;

/// <summary>Chases a visible target; switches behaviour when there is none.</summary>
[AIBehaviourMenu("Follow", "Locomotion/Follow")]
public class AIFollowBehaviour : AIBehaviour
{
    public TargetSelection targetSelection = TargetSelection.Nearest;
    public FieldOfView fieldOfView = null!;
    public string targetBehaviour = AIIdleBehaviour.IDLE_BEHAVIOUR;

    protected override void Update()
    {
        // Sent anew on each update, so the destination keeps up with a moving target.
        if (fieldOfView.GetTarget(targetSelection) is { } target) owner.SetDestination(target.position);
        else owner.SwitchBehaviour(targetBehaviour);
    }
}

/// <summary>Patrols a list of waypoints.</summary>
[AIBehaviourMenu("Patrol", "Locomotion/Patrol")]
public class AIPatrolBehaviour : AIBehaviour
{
    /// <summary>A finite patrol ends at its last point.</summary>
    public enum PatrolType { Random = 0, Sequential = 1, Finite = 2 }
    public enum LoadMap { Automatically = 0, Manual = 1 }

    public PatrolType patrolType = PatrolType.Sequential;
    public LoadMap loadMap = LoadMap.Manual;
    public string mapName = "";
    public WayPointMap? map;
    /// <summary>Distance at which a waypoint counts as reached.</summary>
    public float tolerance = 0.125f;
    public string targetBehaviour = AIIdleBehaviour.IDLE_BEHAVIOUR;
    [NotCloned] private int currentIndex;

    /// <summary>
    /// Looked up once. If nothing is found, the map becomes null and the first Update leaves the
    /// patrol.
    /// </summary>
    protected override void OnInitialize() { if (loadMap == LoadMap.Automatically) map = SceneObject.Find(mapName)?.GetComponent<WayPointMap>(); }
    /// <summary>
    /// Each activation starts again at the first waypoint, wherever the patrol was interrupted.
    /// </summary>
    protected override void OnEnable() => currentIndex = 0;

    protected override void Update()
    {
        // Also protects the index: without points there is no position 0 and the last index would
        // be -1.
        if (!map.IsAlive() || map.GetPointCount() == 0) { owner.SwitchBehaviour(targetBehaviour); return; }
        Vector3 point = map.GetPointPosition(currentIndex);
        // The index moves on only after arrival; until then the same point is requested again.
        if (FMath.Distance2D(owner.transform.position, point) > tolerance) { owner.SetDestination(point); return; }
        int last = map.GetPointCount() - 1;
        switch (patrolType)
        {
            // The same point can come up again; the agent is then already there and the next
            // update draws once more.
            case PatrolType.Random: currentIndex = Rng.Range(0, last + 1); break;
            case PatrolType.Sequential: currentIndex = FMath.Loop(currentIndex + 1, 0, last); break;
            case PatrolType.Finite:
                // Tested before the index moves. With 3 points, arriving at index 1 moves on to 2
                // without ending; arriving at 2 ends the patrol. Tested afterwards, it would end
                // one point early.
                bool ends = currentIndex == last;
                // The clamp keeps the index valid once the end is reached.
                currentIndex = Math.Min(currentIndex + 1, last);
                if (ends) owner.SwitchBehaviour(targetBehaviour);
                break;
        }
    }
}

/// <summary>Flees from the nearest visible target until none is in sight.</summary>
[AIBehaviourMenu("Run Away", "Locomotion/Run Away")]
public class AIRunAwayVisionBehaviour : AIBehaviour
{
    public FieldOfView fieldOfView = null!;
    /// <summary>
    /// Threats at this distance or farther are ignored; at 0 the agent never sets a destination.
    /// </summary>
    public float minDistance;
    public string targetBehaviour = AIIdleBehaviour.IDLE_BEHAVIOUR;

    /// <summary>
    /// Tied to enable and disable, so that a behaviour that isn't running can't switch the owner.
    /// </summary>
    protected override void OnEnable() => fieldOfView.OnTargetsBecomeInvisible += ExecuteDefaultTransition;
    protected override void OnDisable() => fieldOfView.OnTargetsBecomeInvisible -= ExecuteDefaultTransition;
    private void ExecuteDefaultTransition() => owner.SwitchBehaviour(targetBehaviour);

    protected override void Update()
    {
        // No switch here: leaving is up to the event.
        if (fieldOfView.GetNearestTarget() is not { } threat) return;
        Vector3 position = owner.transform.position;
        // The destination mirrors the threat through the agent: from x = 2 with the threat at x =
        // 0 it runs to x = 4.
        if (FMath.Distance2D(position, threat.position) < minDistance) owner.SetDestination(position + (position - threat.position));
    }
}
