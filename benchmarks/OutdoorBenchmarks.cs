using System.Diagnostics;
using Tolerance.Content;
using Tolerance.Engine;
using Tolerance.Showroom;

namespace Tolerance.Benchmarks;

/// <summary>The outdoor scenes with a moving camera. Also reports CPU time, which stays meaningful on a busy machine.</summary>
internal static class OutdoorBenchmarks
{
    private const double Processors = 8;
    private const int Frames = 60;

    public static void Run(Report report, GameWindow window)
    {
        World.Reset();
        Catalogue.Register();
        ShowroomScenes.Register();
        foreach (string scene in OutdoorViews.Scenes) Measure(report, window, scene, "outdoors." + scene.ToLowerInvariant().Replace(' ', '-'));
        World.Reset();
    }

    private static void Measure(Report report, GameWindow window, string scene, string name)
    {
        double begun = ThreadCpuClock.Seconds;
        Scenes.Load(scene).Forget(scene);
        Scenes.WaitUntilPrepared();
        for (int i = 0; i < 3; i++) World.Frame();
        report.Add(name + ".enter", ThreadCpuClock.Seconds - begun, "s", 1);

        Camera camera = Camera.main!;
        float turn = 0.02f;
        report.AddFrameTime(name + ".frame", Look, Frames);
        using var self = Process.GetCurrentProcess();
        TimeSpan before = self.TotalProcessorTime;
        for (int i = 0; i < Frames; i++) Look();
        self.Refresh();
        report.Add(name + ".cpu", (self.TotalProcessorTime - before).TotalMilliseconds / Frames, "ms of CPU time, all cores", Report.FrameBudget * Processors);

        void Look()
        {
            camera.transform.Rotate(new(0, turn = -turn, 0));
            World.Frame();
            window.Present();
        }
    }
}
