using System.Diagnostics;
using System.Globalization;
using Tolerance.Engine;

namespace Tolerance.Benchmarks;

/// <summary>Prints measured values beside their budgets and remembers whether one was over.</summary>
public sealed class Report
{
    /// <summary>Milliseconds for 95 of 100 frames at 1280x720 and Medium under software rendering: a guard against regressions, not a goal.</summary>
    public const double FrameBudget = 40;

    public int Status { get; private set; }

    public void Add(string name, double value, string unit, double budget)
    {
        bool over = value > budget;
        if (over) Status = 1;
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{name} {value:0.###} {unit} (budget {budget:0.###}){(over ? " OVER" : "")}"));
    }

    /// <summary>
    /// Milliseconds of one run: the value that 95 of 100 runs stay within. The first runs, in which code is compiled, don't count.
    /// </summary>
    public void AddTime(string name, double budget, Action run, int runs = 200) =>
        Measure(name, budget, run, runs, WallClock);

    /// <summary>
    /// The same for moving pictures, as players get them: where the machine is too slow, they have fewer pixels after a moment. Then it also says
    /// how long the whole picture takes.
    /// </summary>
    public void AddPicture(string name, Action run, int runs = 60, double budget = FrameBudget)
    {
        const int settling = 60;
        Graphics.dynamicResolution = false;
        for (int i = 0; i < runs / 4; i++) run();
        double whole = Time(run, runs / 2, WallClock).Usual;
        Graphics.dynamicResolution = true;
        for (int i = 0; i < settling; i++) run();
        (double usual, double worst) = Time(run, runs, WallClock);
        double scale = Graphics.renderScale;
        string scaled = scale < 1 ? string.Create(CultureInfo.InvariantCulture, $", at a render scale of {scale:0.0%}, {whole:0.#} ms at full size") : "";
        Add(name, usual, Milliseconds(worst) + scaled, budget);
    }

    /// <summary>The same, counting only what the present thread does: for work that waits for no other.</summary>
    public void AddWork(string name, double budget, Action run, int runs = 200) => Measure(name, budget, run, runs, static () => WorkClock.Seconds);

    /// <summary>Bytes that a frame leaves behind on the game's thread, over a second.</summary>
    public void AddGarbage(string name, double budget, Action frame)
    {
        const int frames = 60;
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < frames; i++) frame();
        Add(name, (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)frames, "bytes a frame", budget);
    }

    private void Measure(string name, double budget, Action run, int runs, Func<double> clock)
    {
        for (int i = 0; i < runs / 4; i++) run();
        (double usual, double worst) = Time(run, runs, clock);
        Add(name, usual, Milliseconds(worst), budget);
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
