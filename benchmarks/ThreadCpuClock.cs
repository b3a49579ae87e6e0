using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Tolerance.Benchmarks;

/// <summary>CPU time of the calling thread: more reliable than wall time on a busy machine.</summary>
internal static partial class ThreadCpuClock
{
    private const int ThreadTime = 3;

    public static double Seconds =>
        OperatingSystem.IsLinux() && ClockGetTime(ThreadTime, out Timespec now) == 0 ? now.Seconds + now.Nanoseconds * 1e-9
            : Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    private struct Timespec { public nint Seconds, Nanoseconds; }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int ClockGetTime(int clock, out Timespec now);
}
