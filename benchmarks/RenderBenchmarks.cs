using System.Numerics;
using Tolerance.Content;
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Showroom;

namespace Tolerance.Benchmarks;

/// <summary>Frame times at 1280x720 and medium quality, in a window.</summary>
internal static class RenderBenchmarks
{
    public static void Run(Report report, GameWindow window)
    {
        World.Reset();
        Catalogue.Register();
        ShowroomScenes.Register();

        Measure(report, window, GunWall.Scene, "render.guns");
        Measure(report, window, Room(RackRoom.Basement, RackRoom.CameraPosition(1), RackRoom.FieldOfView), "render.racks");
        Measure(report, window, Room(RangeHall.Address, new(0, 1.6f, 0.5f), 60), "render.range");
        Measure(report, window, CharacterRange.Scene + " Six", "render.people", budget: 50);
        World.Reset();
    }

    /// <summary>Registers a scene with just one room and a camera.</summary>
    private static string Room(string address, Vector3 eye, float fieldOfView)
    {
        Scenes.Register(address, () =>
        {
            var camera = new SceneObject("Eye", Assets.Instantiate(address).transform).AddComponent<Camera>();
            (camera.transform.localPosition, camera.fieldOfView) = (eye, fieldOfView);
        });
        return address;
    }

    private static void Measure(Report report, GameWindow window, string scene, string name, double budget = Report.FrameBudget)
    {
        Enter(scene);
        Camera camera = Camera.main!;
        float turn = 0.02f;
        report.AddFrameTime(name, () =>
        {
            camera.transform.Rotate(new(0, turn = -turn, 0));
            World.Frame();
            window.Present();
        }, budget: budget);
        for (int i = 0; i < 60; i++) World.Frame();
        report.AddGarbage(name + ".idle", 0, static () => World.Frame());
    }

    private static void Enter(string scene)
    {
        Scenes.Load(scene).Forget(scene);
        Scenes.WaitUntilPrepared();
        for (int i = 0; i < 20; i++) World.Frame();
    }
}
