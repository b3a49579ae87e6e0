using Tolerance.Content.Characters;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.AIModules.Behaviour;
using VantorFPSRuntime.AIModules.Vision;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.ValueTypes;

namespace Tolerance.Content.Proving;

using VantorFPSRuntime.AIModules.Conditions;

/// <summary>A melee NPC that guards a spot: chases a nearby player, boxes, and returns once the player has left.</summary>
internal static class Boxer
{
    private const string Idle = AIIdleBehaviour.IDLE_BEHAVIOUR, Chase = "Chase", Box = "Box", GoHome = "Go Home";
    private const float Near = 9, Far = 16, Reach = 1.35f, Speed = 3.2f;

    /// <param name="players">The playable characters, which are its only targets.</param>
    public static void Make(Transform corner, Transform[] players)
    {
        SceneObject body = UnarmedNpc.Make("Boxer", Outfit.All[3], corner, Speed);
        (NavMeshAgent legs, NavMeshAIController mind) = (body.GetComponent<NavMeshAgent>()!, body.GetComponent<NavMeshAIController>()!);
        (legs.stoppingDistance, legs.autoBraking) = (0.95f, false);
        body.AddComponent<NavMeshAnimatorSystem2D>();
        var eyes = body.AddComponent<FixedFieldOfView>();
        (eyes.targets, eyes.viewAngle, eyes.viewRadius, eyes.heightOffset) = (players, 300, Far, 1.6f);

        var home = new SceneObject("Boxer's Corner").AddComponent<WayPointMap>();
        home.Add(corner);
        mind.behaviours[Idle].transitions = [new(Chase, Within(Near), new TargetVisibleCondition()), new(Chase, new OnTakeDamageCondition())];
        mind.behaviours[Chase] = new AIFollowBehaviour { fieldOfView = eyes, targetBehaviour = GoHome, transitions = [new(Box, Within(Reach + 0.25f))] };
        mind.behaviours[Box] = new AIMeleeCombatBehaviour
        {
            fieldOfView = eyes, attackDistance = Reach,
            transitions = [new(Chase, new DistanceTransformCondition { targetTag = TNC.Player, comparison = Comparison.Greater, distance = Reach + 0.4f })],
            attackStateProperties = [new(new AnimatorState(Locomotion.Jab, 1, 0.05f), 0.75f, 0.22f, 6),
                new(new AnimatorState(Locomotion.Cross, 1, 0.05f), 1.05f, 0.34f, 11), new(new AnimatorState(Locomotion.Hook, 1, 0.05f), 1.15f, 0.36f, 13)],
        };
        mind.behaviours[GoHome] = new AIPatrolBehaviour
        {
            patrolType = AIPatrolBehaviour.PatrolType.Finite, map = home, tolerance = 1.2f, targetBehaviour = Idle,
            transitions = [new(Chase, Within(Near), new TargetVisibleCondition()), new(Idle, new DelayCondition(1), new OnDestinationReachCondition())],
        };
        foreach (string up in (string[])[Chase, Box]) mind.behaviours[up].onEnableEvent.AddListener(() =>
            body.GetComponent<Animator>()!.CrossFadeInFixedTime(new AnimatorState(Locomotion.Guards, 1, 0.3f)));
        foreach (string down in (string[])[GoHome, Idle]) mind.behaviours[down].onEnableEvent.AddListener(() =>
            body.GetComponent<Animator>()!.CrossFadeInFixedTime(new AnimatorState(Locomotion.Empty, 1, 0.4f)));
        UnarmedNpc.Wake(body);
    }

    private static DistanceTransformCondition Within(float metres) => new() { targetTag = TNC.Player, comparison = Comparison.LessOrEqual, distance = metres };
}
