namespace Tolerance.Engine.Tests;

internal static class Garbage
{
    /// <summary>The bytes that every run of an action allocates. Tiered compilation may add some to a single run at any time.</summary>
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
