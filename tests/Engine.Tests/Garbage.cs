namespace Tolerance.Engine.Tests;

internal static class Garbage
{
    /// <summary>
    /// Bytes that every run of this makes. The runtime compiles busy code anew at moments of its own choosing, which may cost one run some bytes.
    /// </summary>
    public static long Of(Action work)
    {
        long least = long.MaxValue;
        for (int run = 0; run < 3 && least > 0; run++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            work();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }
}
