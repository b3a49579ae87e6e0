using System.Diagnostics;

namespace Tolerance.Engine.Gpu;

/// <summary>Times the stages of drawing, for those who want to know where a frame goes. Waiting for each stage costs some speed itself.</summary>
internal static unsafe class StageClock
{
    private static readonly Dictionary<string, double> Best = [];
    private static long started;

    public static bool On;

    /// <summary>The shortest time that each stage has taken, in milliseconds.</summary>
    public static IReadOnlyDictionary<string, double> Times => Best;

    public static void Start()
    {
        if (!On) return;
        Gl.Finish();
        started = Stopwatch.GetTimestamp();
    }

    /// <summary>Ends the stage that ran until now.</summary>
    public static void Mark(string stage)
    {
        if (!On) return;
        Gl.Finish();
        Best[stage] = Math.Min(Best.GetValueOrDefault(stage, double.MaxValue), Stopwatch.GetElapsedTime(started).TotalMilliseconds);
        started = Stopwatch.GetTimestamp();
    }
}
