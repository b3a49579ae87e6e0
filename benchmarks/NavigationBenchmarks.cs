/*
 * Measures character movement, nav mesh building, path search and a crowd of agents, without a
 * window. A walker first moves among random boxes, then the world is reset and a village takes
 * their place for the other measurements. The loops count from a negative number up: the passes
 * below zero warm up, and clock and allocation counter are read at zero. The generators are
 * seeded, so the scenes and requests are the same on every run.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;

namespace Tolerance.Benchmarks;

/// <summary>The cost of character movement, pathfinding and building the nav mesh.</summary>
internal static class NavigationBenchmarks
{
    public static void Run(Report report)
    {
        using var game = new HeadlessGame();
        // One metre thick and centred at -0.5, so the top lies at height 0.
        Box(new(0, -0.5f, 0), new(40, 1, 40));
        var random = new Random(3);
        for (int i = 0; i < 600; i++)
        {
            Vector3 at = new(random.NextSingle() * 40 - 20, 0, random.NextSingle() * 40 - 20);
            SceneObject obstacle = Box(at, new(0.2f + random.NextSingle(), random.NextSingle() * 3, 0.2f + random.NextSingle()));
            obstacle.transform.eulerAngles = new(0, random.Next(360), 0);
        }
        // The floor ends 20 m from the middle, so a reach of 18 turns the walker back before the
        // edge.
        MeasureMoves(report, game, "walking among 600 obstacles", 18);
        MeasurePaths(report, game);
    }

    private static void MeasureMoves(Report report, HeadlessGame game, string name, float reach)
    {
        var walker = new SceneObject("Walker").AddComponent<CharacterController>();
        (walker.radius, walker.height, walker.center, walker.transform.position) = (0.3f, 1.8f, new(0, 0.92f, 0), new(0, 0.5f, 0));
        game.Advance(0.1f);
        const int moves = 20000;
        double begun = 0;
        long bytes = 0;
        float heading = 0;
        for (int i = -moves; i < moves; i++)
        {
            if (i == 0) (begun, bytes) = (ThreadCpuClock.Seconds, GC.GetAllocatedBytesForCurrentThread());
            // An unhindered step of 0.08 m in 1/60 s is 4.8 m/s, so a speed below 1 means that
            // something blocks the way. The walker then turns by one radian, and does so on each
            // move until it is free or back within reach.
            if (walker.velocity.Length() < 1 || walker.transform.position.Length() > reach) heading += 1;
            walker.Move(new(MathF.Sin(heading) * 0.08f, -0.01f, MathF.Cos(heading) * 0.08f), 1 / 60f);
        }
        (begun, bytes) = (ThreadCpuClock.Seconds - begun, GC.GetAllocatedBytesForCurrentThread() - bytes);
        // Seconds to microseconds for one move: 0.2 s for 20,000 moves gives 10.
        report.Add(name + ": one move", begun * 1e6 / moves, "us", 20);
        // The limit is 0, so a single allocation on this thread during the measured moves exceeds
        // it.
        report.Add(name + ": garbage per move", bytes / (double)moves, "B", 0);
        // The walker is removed before the next measurement, and the frame lets the removal take
        // effect.
        SceneObject.Destroy(walker.sceneObject);
        game.Frame();
    }

    private static void MeasurePaths(Report report, HeadlessGame game)
    {
        World.Reset();
        Village();
        // The ground reaches 50 m from the middle, so 45 keeps the walker on it.
        MeasureMoves(report, game, "walking through a village", 45);
        var area = new SceneObject("Area").AddComponent<NavMeshVolume>();
        (area.size, area.radius) = (new(100, 12, 100), 0.3f);
        // With a height of 12 the volume spans -1 to 11, from below the ground to above the roofs
        // at 6.2.
        area.transform.position = new(0, 5, 0);
        var path = new NavMeshPath();
        // The query belongs to the time, so that work which Rebuild leaves to the first search is
        // counted too.
        report.AddTime("nav mesh build for a village of 100 x 100 m", 500, () => { area.Rebuild(); NavMeshVolume.FindNearest(default, 5, out _); }, 12);

        var random = new Random(7);
        const int paths = 2000;
        (double begun, long bytes) = (0, 0);
        for (int i = -paths; i < paths; i++)
        {
            if (i == 0) (begun, bytes) = (ThreadCpuClock.Seconds, GC.GetAllocatedBytesForCurrentThread());
            // The same path object is filled each time, as a new one for each search would count
            // as garbage.
            NavMeshVolume.FindPath(RandomPosition(), RandomPosition(), path);
        }
        (begun, bytes) = (ThreadCpuClock.Seconds - begun, GC.GetAllocatedBytesForCurrentThread() - bytes);
        report.Add("path through the village", begun * 1000 / paths, "ms", 1);
        report.Add("path through the village: garbage", bytes / (double)paths, "B", 0);

        var crowd = new List<NavMeshAgent>();
        for (int i = 0; i < 50; i++)
        {
            crowd.Add(new SceneObject("Agent").AddComponent<NavMeshAgent>());
            // Ten columns 8 m apart and five rows 18 m apart: agent 37 starts at x = 20, z = 16.
            crowd[i].transform.position = new(i % 10 * 8 - 36, 0, i / 10 * 18 - 38);
        }
        for (int i = -1500; i < 600; i++)
        {
            if (i == 0) (begun, bytes) = (ThreadCpuClock.Seconds, GC.GetAllocatedBytesForCurrentThread());
            // An agent gets a new goal once it has no path and waits for none, so the crowd keeps
            // moving and searches are spread over the frames.
            foreach (NavMeshAgent agent in crowd)
                if (!agent.hasPath && !agent.pathPending) agent.destination = new(random.NextSingle() * 90 - 45, 0, random.NextSingle() * 90 - 45);
            game.Frame();
        }
        (begun, bytes) = (ThreadCpuClock.Seconds - begun, GC.GetAllocatedBytesForCurrentThread() - bytes);
        report.Add("50 agents in the village: frame", begun * 1000 / 600, "ms", 1);
        report.Add("50 agents in the village: garbage per frame", bytes / 600.0, "B", 0);

        // Height is 0 or 3, the floor levels of the two storeys, so searches also start and end
        // upstairs.
        Vector3 RandomPosition() => new(random.NextSingle() * 96 - 48, random.Next(2) * 3, random.NextSingle() * 96 - 48);
    }

    /// <summary>Rolling ground with twelve furnished houses of two storeys, fences and trees.</summary>
    private static void Village()
    {
        const int side = 257;
        var heights = new float[side, side];
        // Heights lie between -0.35 and -0.05, so the ground stays below the floors of the houses.
        for (int row = 0; row < side; row++)
            for (int column = 0; column < side; column++) heights[row, column] = MathF.Sin(column * 0.08f) * MathF.Cos(row * 0.07f) * 0.15f - 0.2f;
        // The field starts at its corner, so moving it by -50 centres its 100 m on the origin.
        var ground = new SceneObject("Ground").AddComponent<TerrainCollider>();
        (ground.field, ground.transform.position) = (new(new(100), heights), new(-50, 0, -50));
        var random = new Random(2);
        for (int house = 0; house < 12; house++)
        {
            // Four columns and three rows: house 6 stands at x = 12, z = 0.
            Vector3 at = new(house % 4 * 24 - 36, 0, house / 4 * 30 - 30);
            foreach (float floor in (float[])[0, 3])
            {
                Box(at + new Vector3(-5, floor + 1.5f, 0), new(0.2f, 3, 8));
                Box(at + new Vector3(5, floor + 1.5f, 0), new(0.2f, 3, 8));
                Box(at + new Vector3(0, floor + 1.5f, 4), new(10, 3, 0.2f));
                Box(at + new Vector3(-2.75f, floor + 1.5f, -4), new(4.5f, 3, 0.2f));
                Box(at + new Vector3(2.75f, floor + 1.5f, -4), new(4.5f, 3, 0.2f)); // a door one metre wide
                // An inner wall from z = -1 to 4, which leaves 3 m open on the side of the door.
                Box(at + new Vector3(1, floor + 1.5f, 1.5f), new(0.1f, 3, 5));
                for (int i = 0; i < 14; i++)
                {
                    // Pieces are 0.8 m high and centred 0.4 m above the floor level, so they stand
                    // on it.
                    var offset = new Vector3(random.NextSingle() * 8 - 4, floor + 0.4f, random.NextSingle() * 5 - 3);
                    Box(at + offset, new(0.3f + random.NextSingle() / 2, 0.8f, 0.3f + random.NextSingle() / 2));
                }
            }
            Box(at + new Vector3(0, -0.1f, 0), new(10, 0.3f, 8));
            // The upper floor has its top at 3 and ends at z = 2.7. With the small piece below it,
            // this leaves the strip above the stairs open.
            Box(at + new Vector3(0, 2.9f, -0.65f), new(10, 0.2f, 6.7f));
            Box(at + new Vector3(-4.5f, 2.9f, 3.3f), new(1, 0.2f, 1.2f));
            Box(at + new Vector3(0, 6.1f, 0), new(10.4f, 0.2f, 8.4f));
            // Sixteen solid blocks, each 0.1875 m higher than the last and all starting near
            // height 0. The last one ends at about 2.996, almost level with the upper floor at 3.
            for (int i = 0; i < 16; i++) Box(at + new Vector3(4.6f - i * 0.3f, i * 0.09375f + 0.09f, 3.4f), new(0.3f, (i + 1) * 0.1875f, 1)); // stairs
        }
        // The trees fall into three strips, z = -23 to -15, 7 to 15 and 37 to 45, which keeps them
        // clear of the houses. They reach from -1 to 5, so their feet are in the ground.
        for (int i = 0; i < 250; i++)
        {
            var tree = new SceneObject("Tree").AddComponent<CapsuleCollider>();
            (tree.radius, tree.height, tree.transform.position) = (0.2f, 6, new(random.NextSingle() * 96 - 48, 2, i % 3 * 30 - 15 - random.NextSingle() * 8));
        }
    }

    /// <summary>
    /// The position is the middle of the box, so one that stands on a floor needs half its height
    /// added.
    /// </summary>
    private static SceneObject Box(Vector3 at, Vector3 size)
    {
        var box = new SceneObject("Box");
        box.transform.position = at;
        box.AddComponent<BoxCollider>().size = size;
        return box;
    }
}
