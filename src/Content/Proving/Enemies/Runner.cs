/*
 * Sends an unarmed navmesh character to and fro along a list of points without end. Spawn hands
 * the path to a still inactive body and then activates it, so that the path is set before Start
 * begins the routine that steers the controller.
 */
using System.Collections;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using VantorFPSRuntime.AIModules;

namespace Tolerance.Content.Proving;

/// <summary>A harmless NPC that runs back and forth over the hill and rests at each end.</summary>
internal sealed class Runner : Component
{
    private const float Speed = 3.6f, RestSeconds = 5;
    private static readonly WaitSeconds rest = new(RestSeconds);
    private Transform[] path = [];

    public static void Spawn(Transform[] path)
    {
        SceneObject body = UnarmedNpc.Create("Runner", Outfit.All[4], path[0], Speed, respawnSeconds: 6);
        body.AddComponent<AnimatorSystem1D>();
        body.AddComponent<Runner>().path = path;
        UnarmedNpc.Activate(body);
    }

    protected override void Start() => StartRoutine(Run());

    private IEnumerator Run()
    {
        var controller = GetComponent<NavMeshAIController>()!;
        for (int at = 0, step = 1; ; at += step)
        {
            controller.SetDestination(path[at].position);
            yield return null;
            yield return new WaitForReach(controller.GetNavMeshAgent());
            // The step turns round only where the next index would leave the array: three points
            // give 0, 1, 2, rest, 1, 0, rest. The path needs at least two points, as the turned
            // step is taken unchecked.
            if (at + step >= 0 && at + step < path.Length) continue;
            step = -step;
            yield return rest;
        }
    }
}
