using System.Numerics;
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

        Measure(report, window, Showroom.Scene, "render.menu");
        Measure(report, window, GunWall.Scene, "render.guns");
        Measure(report, window, FiringBench.Scene, "render.firing", idle: false);
        Measure(report, window, Room(RackRoom.Basement, RackRoom.CameraPlace(1), RackRoom.FieldOfView), "render.racks");
        Measure(report, window, Room(RangeHall.Address, new(0, 1.6f, 0.5f), 60), "render.range");
        World.Reset();
    }

    /// <summary>A scene of one room alone.</summary>
    private static string Room(string address, Vector3 eye, float fieldOfView)
    {
        Scenes.Register(address, () =>
        {
            var camera = new SceneObject("Eye", Assets.Instantiate(address).transform).AddComponent<Camera>();
            (camera.transform.localPosition, camera.fieldOfView) = (eye, fieldOfView);
        });
        return address;
    }

    /// <param name="idle">Whether nothing moves there by itself, so that frames make no garbage.</param>
    private static void Measure(Report report, GameWindow window, string scene, string name, bool idle = true)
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
        if (!idle) return;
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
