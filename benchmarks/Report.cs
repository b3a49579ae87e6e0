using System.Diagnostics;
using System.Globalization;
using Tolerance.Engine;

namespace Tolerance.Benchmarks;

/// <summary>Prints measured values next to their budgets and records whether any was exceeded.</summary>
public sealed class Report
{
    /// <summary>95th-percentile frame time in ms at 1280x720 and Medium under software rendering: a guard against regressions, not a goal.</summary>
    public const double FrameBudget = 40;

    public int Status { get; private set; }

    public void Add(string name, double value, string unit, double budget)
    {
        bool over = value > budget;
        if (over) Status = 1;
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{name} {value:0.###} {unit} (budget {budget:0.###}){(over ? " OVER" : "")}"));
    }

    /// <summary>Reports the 95th-percentile wall time of a run in ms, after JIT warm-up.</summary>
    public void AddTime(string name, double budget, Action run, int runs = 200) =>
        Measure(name, budget, run, runs, WallClock);

    /// <summary>
    /// Reports the frame time with dynamic resolution on, as players get it. If the render scale dropped, also reports the time at native size.
    /// </summary>
    public void AddFrameTime(string name, Action run, int runs = 60, double budget = FrameBudget)
    {
        const int warmupFrames = 60;
        bool wasDynamic = Graphics.dynamicResolution;
        Graphics.dynamicResolution = false;
        for (int i = 0; i < runs / 4; i++) run();
        double nativeSize = Time(run, runs / 2, WallClock).Usual;
        Graphics.dynamicResolution = true;
        for (int i = 0; i < warmupFrames; i++) run();
        (double p95, double worst) = Time(run, runs, WallClock);
        Graphics.dynamicResolution = wasDynamic;
        double scale = Graphics.renderScale;
        string scaled = scale < 1 ? string.Create(CultureInfo.InvariantCulture, $", at a render scale of {scale:0.0%}, {nativeSize:0.#} ms at full size") : "";
        Add(name, p95, Milliseconds(worst) + scaled, budget);
    }

    /// <summary>Reports the CPU time of the calling thread only: for work that doesn't wait on other threads.</summary>
    public void AddCpuTime(string name, double budget, Action run, int runs = 200) => Measure(name, budget, run, runs, static () => ThreadCpuClock.Seconds);

    /// <summary>Reports the bytes allocated per frame on the main thread, averaged over 60 frames.</summary>
    public void AddGarbage(string name, double budget, Action frame)
    {
        const int frames = 60;
        // The median of three seconds: the session check, every 30 s, is no per-frame garbage.
        Add(name, Enumerable.Range(0, 3).Select(_ => BytesPerFrame()).Order().ElementAt(1), "bytes per frame", budget);

        double BytesPerFrame()
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            for (int i = 0; i < frames; i++) frame();
            return (GC.GetAllocatedBytesForCurrentThread() - before) / (double)frames;
        }
    }

    private void Measure(string name, double budget, Action run, int runs, Func<double> clock)
    {
        for (int i = 0; i < runs / 4; i++) run();
        (double p95, double worst) = Time(run, runs, clock);
        Add(name, p95, Milliseconds(worst), budget);
    }

    private static string Milliseconds(double worst) => string.Create(CultureInfo.InvariantCulture, $"ms, worst {worst:0.###}");

    /// <returns>The 95th percentile and the maximum, in milliseconds.</returns>
    private static (double Usual, double Worst) Time(Action run, int runs, Func<double> clock)
    {
        var times = new double[runs];
        for (int i = 0; i < runs; i++)
        {
            double start = clock();
            run();
            times[i] = (clock() - start) * 1000;
        }
        Array.Sort(times);
        return (times[(int)(runs * 0.95)], times[^1]);
    }

    private static double WallClock() => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;
}
