using System.Diagnostics;
using System.Globalization;

namespace Tolerance.Benchmarks;

/// <summary>Prints measured values beside their budgets and remembers whether one was over.</summary>
public sealed class Report
{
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
        Measure(name, budget, run, runs, static () => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency);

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
        var times = new double[runs];
        for (int i = 0; i < runs; i++)
        {
            double start = clock();
            run();
            times[i] = (clock() - start) * 1000;
        }
        Array.Sort(times);
        Add(name, times[(int)(runs * 0.95)], "ms", budget);
    }
}
