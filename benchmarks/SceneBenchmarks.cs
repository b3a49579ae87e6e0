using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Showroom;

namespace Tolerance.Benchmarks;

/// <summary>The running game with a player logged in: scene load times, frame costs and leaks.</summary>
internal static class SceneBenchmarks
{
    private const int Frames = 300, WarmupFrames = 1500, Changes = 20, FirstSeconds = 14;

    public static void Run(Report report, GameWindow window)
    {
        using var game = new BenchmarkGame();
        ShowroomScenes.Register();
        string menu = SceneId.Menu.GetSceneName();
        Enter(menu);
        // On first launch, gun thumbnails and clothing meshes are generated in the background while the menu is up.
        report.AddTime("scenes.game.first-seconds.frame", 50, () => { World.Frame(); window.Present(); }, runs: 60);
        for (int i = 0; i < FirstSeconds * 50; i++) { World.Frame(draw: i % 5 == 0); window.Sleep(0.02); }
        Measure(report, window, menu, garbage: 0);
        Measure(report, window, GunWall.Scene, garbage: 0);
        Measure(report, window, FiringBench.Scene, garbage: 1000);

        GoRound(); // the first time fills the caches
        (int objects, int gpuObjects) = Count(window);
        for (int i = 0; i < Changes; i++) GoRound();
        (int objectsAfter, int gpuObjectsAfter) = Count(window);
        report.Add("scenes.leaked-objects", objectsAfter - objects, "objects", 0);
        report.Add("scenes.leaked-gpu-objects", gpuObjectsAfter - gpuObjects, "meshes and textures", 0);

        void GoRound() { Enter(GunWall.Scene); Enter(FiringBench.Scene); Enter(menu); }
    }

    private static void Measure(Report report, GameWindow window, string scene, double garbage)
    {
        string name = "scenes." + scene.ToLowerInvariant().Replace(' ', '-');
        double begun = ThreadCpuClock.Seconds;
        Enter(scene);
        report.Add(name + ".enter", ThreadCpuClock.Seconds - begun, "s", 1);

        // Warm up until the pools stop growing and the still image has converged.
        for (int i = 0; i < WarmupFrames; i++) World.Frame(draw: i % 20 == 0);
        report.AddCpuTime(name + ".logic", 2, static () => World.Frame(draw: false), Frames);
        report.AddFrameTime(name + ".frame", () => { World.Frame(); window.Present(); }, runs: 100);
        report.AddGarbage(name + ".garbage", garbage, static () => World.Frame());
    }

    /// <summary>Loads a scene and renders its first frames.</summary>
    private static void Enter(string scene)
    {
        Scenes.Load(scene).Forget(scene);
        Scenes.WaitUntilPrepared();
        for (int i = 0; i < 3; i++) World.Frame();
    }

    private static (int Objects, int OnCard) Count(GameWindow window)
    {
        // LODs arrive later from worker threads; unreferenced GPU objects are deleted in the frame after a collection.
        for (int i = 0; i < 100; i++) { World.Frame(); window.Sleep(0.01); }
        GC.Collect();
        GC.WaitForPendingFinalizers();
        World.Frame();
        return (World.RootObjects.Sum(top => Below(top.transform)), Graphics.gpuObjectCount);
    }

    private static int Below(Transform node) => 1 + Enumerable.Range(0, node.childCount).Sum(i => Below(node.GetChild(i)));
}
