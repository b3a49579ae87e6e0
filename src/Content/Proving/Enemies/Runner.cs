using System.Collections;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;
using VantorFPSRuntime.AIModules;

namespace Tolerance.Content.Proving;

/// <summary>A harmless NPC that runs back and forth over the hill and rests at each end.</summary>
internal sealed class Runner : Component
{
    private const float Speed = 3.6f, RestSeconds = 5;
    private static readonly WaitSeconds rest = new(RestSeconds);
    private Transform[] way = [];

    public static void Make(Transform[] way)
    {
        SceneObject body = UnarmedNpc.Make("Runner", Outfit.All[4], way[0], Speed);
        body.AddComponent<AnimatorSystem1D>();
        body.AddComponent<Runner>().way = way;
        UnarmedNpc.Wake(body);
    }

    protected override void Start() => StartRoutine(Run());

    private IEnumerator Run()
    {
        var mind = GetComponent<NavMeshAIController>()!;
        for (int at = 0, step = 1; ; at += step)
        {
            mind.SetDestination(way[at].position);
            yield return null;
            yield return new WaitForReach(mind.GetNavMeshAgent());
            if (at + step >= 0 && at + step < way.Length) continue;
            step = -step;
            yield return rest;
        }
    }
}
