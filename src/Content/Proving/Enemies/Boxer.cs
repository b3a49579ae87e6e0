/*
 * Sets up a boxer as a state machine of named behaviours: Idle leads to Chase, Chase to Box or Go
 * Home, Box back to Chase, and Go Home to Idle or Chase. Spawn creates the body, then its vision
 * and route, then the behaviours that use them, then the listeners that raise and lower the guard,
 * and activates the body last. BoxerVision decides whether a target is hidden.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Engine.Navigation;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.AIModules.Behaviour;
using VantorFPSRuntime.AIModules.Conditions;
using VantorFPSRuntime.AIModules.Vision;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.ValueTypes;

namespace Tolerance.Content.Proving;

/// <summary>A melee NPC that guards a spot: chases a nearby player, boxes, and returns once the player has left.</summary>
internal static class Boxer
{
    /// <summary>
    /// These are both the keys of the controller's behaviours and the targets of transitions, so a
    /// name must match in both places.
    /// </summary>
    private const string Idle = AIIdleBehaviour.IDLE_BEHAVIOUR, Chase = "Chase", Box = "Box", GoHome = "Go Home";
    /// <summary>
    /// He sets out at 9 metres but sees to 16, so a player who backs off a little stays in view.
    /// </summary>
    private const float ChaseDistance = 9, ViewDistance = 16, Reach = 1.35f, Speed = 3.2f;
    /// <summary>Long enough for the player to hold the hill against the others.</summary>
    private const float RespawnSeconds = 30;

    /// <param name="players">The playable characters, which are its only targets.</param>
    public static void Spawn(Transform corner, Transform[] players)
    {
        SceneObject body = UnarmedNpc.Create("Boxer", Outfit.All[3], corner, Speed, RespawnSeconds);
        (NavMeshAgent agent, NavMeshAIController controller) = (body.GetComponent<NavMeshAgent>()!, body.GetComponent<NavMeshAIController>()!);
        (agent.stoppingDistance, agent.autoBraking) = (0.95f, false);
        body.AddComponent<NavMeshAnimatorSystem2D>();
        var vision = body.AddComponent<BoxerVision>();
        (vision.targets, vision.viewAngle, vision.viewRadius, vision.heightOffset) = (players, 300, ViewDistance, 1.6f);

        // A route of one point, which lets the patrol behaviour serve as the walk home.
        var home = new SceneObject("Boxer's Corner").AddComponent<WayPointMap>();
        home.Add(corner);
        // Idle must already be registered by Create, as only its transitions are replaced. Damage
        // has a transition of its own, so a hit from beyond 9 metres also rouses him.
        controller.behaviours[Idle].transitions = [new(Chase, Within(ChaseDistance), new TargetVisibleCondition()), new(Chase, new OnTakeDamageCondition())];
        // Boxing starts at 1.2 metres and ends beyond 1.35, so a player at 1.25 doesn't make him
        // flicker between the two. The agent's stopping distance, 0.95, must stay below 1.2 or he
        // would halt short of boxing.
        controller.behaviours[Chase] =
            new AIFollowBehaviour { fieldOfView = vision, targetBehaviour = GoHome, transitions = [new(Box, Within(Reach - 0.15f))] };
        controller.behaviours[Box] = new AIMeleeCombatBehaviour
        {
            fieldOfView = vision, attackDistance = Reach, audioSource = body.GetComponent<AudioSource>(), attackSound = Assets.Load<AudioClip>("Sounds/punch"),
            transitions = [new(Chase, new DistanceTransformCondition { targetTag = TNC.Player, comparison = Comparison.Greater, distance = Reach })],
            attackStateProperties = [new(new AnimatorState(Locomotion.Jab, 1, 0.05f), 0.75f, 0.22f, 6),
                new(new AnimatorState(Locomotion.Cross, 1, 0.05f), 1.05f, 0.34f, 11), new(new AnimatorState(Locomotion.Hook, 1, 0.05f), 1.15f, 0.36f, 13)],
        };
        // The chase transition is repeated here so that he can be drawn off again before he
        // reaches his corner.
        controller.behaviours[GoHome] = new AIPatrolBehaviour
        {
            patrolType = AIPatrolBehaviour.PatrolType.Finite, map = home, tolerance = 1.2f, targetBehaviour = Idle,
            transitions =
                [new(Chase, Within(ChaseDistance), new TargetVisibleCondition()), new(Idle, new DelayCondition(1), new OnDestinationReachCondition())],
        };
        // Must follow the assignments above, since the listeners hang on the behaviour objects
        // themselves. The guard plays on layer 1, apart from the base layer.
        foreach (string up in (string[])[Chase, Box]) controller.behaviours[up].onEnableEvent.AddListener(() =>
            body.GetComponent<Animator>()!.CrossFadeInFixedTime(new AnimatorState(Locomotion.Guard, 1, 0.3f)));
        // Fades layer 1 to Empty, or the guard would stay up on the way home.
        foreach (string down in (string[])[GoHome, Idle]) controller.behaviours[down].onEnableEvent.AddListener(() =>
            body.GetComponent<Animator>()!.CrossFadeInFixedTime(new AnimatorState(Locomotion.Empty, 1, 0.4f)));
        UnarmedNpc.Activate(body);
    }

    private static DistanceTransformCondition Within(float metres) => new() { targetTag = TNC.Player, comparison = Comparison.LessOrEqual, distance = metres };
}

/// <summary>Looks at the chest: the feet are hidden by the slightest bump in the ground.</summary>
internal sealed class BoxerVision : FixedFieldOfView
{
    private const float ChestHeight = 1.2f;

    /// <summary>
    /// Raises only the end of the sight line: from an eye at 1.6 metres to feet at 0, five metres
    /// off, (0, -1.6, 5) becomes (0, -0.4, 5), which ends 1.2 above the ground.
    /// </summary>
    protected override bool IsOccluded(Vector3 eye, Vector3 toTarget, Transform target) =>
        base.IsOccluded(eye, toTarget + Vector3.UnitY * ChestHeight, target);
}
