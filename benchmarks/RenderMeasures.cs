using Tolerance.Content;
using Tolerance.Content.Rooms;
using Tolerance.Content.Showroom;
using Tolerance.Engine;

namespace Tolerance.Benchmarks;

/// <summary>Pictures at 1280x720 and medium quality, in a window.</summary>
internal static class RenderMeasures
{
    private const double FrameBudget = 33.3;

    public static void Run(Report report, GameWindow window)
    {
        World.Reset();
        Catalogue.Register();

        const string menu = "Menu Room";
        Scenes.Register(menu, static () => MenuRoom.AddCamera(Assets.Instantiate(MenuRoom.Address)));
        Measure(report, window, menu, "render.menu");
        Measure(report, window, GunWall.Scene, "render.guns");
        World.Reset();
    }

    private static void Measure(Report report, GameWindow window, string scene, string name)
    {
        Enter(scene);
        Camera camera = Camera.main!;
        float turn = 0.02f;
        report.AddTime(name, FrameBudget, () =>
        {
            camera.transform.Rotate(new(0, turn = -turn, 0));
            World.Frame();
            window.Present();
        }, runs: 60);
        for (int i = 0; i < 60; i++) World.Frame();
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 60; i++) World.Frame();
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        report.Add(name + ".idle", bytes / 60.0, "bytes", 0);
    }

    private static void Enter(string scene)
    {
        Scenes.Load(scene).Forget(scene);
        for (int i = 0; i < 20; i++) World.Frame();
    }
}
