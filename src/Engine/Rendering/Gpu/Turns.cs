namespace Tolerance.Engine.Gpu;

/// <summary>
/// Lets two threads with contexts of their own begin drawings one after the other. The driver looks through the lists of all contexts when a
/// drawing begins, and nothing guards those lists: now and then it would fall over one that is just being written.
/// </summary>
internal static class Turns
{
    private static readonly Lock Guard = new();
    private static volatile bool isWanted;

    /// <summary>For the thread that draws little: it is let in before the other's next drawing.</summary>
    public static Lock.Scope TakeFirst()
    {
        isWanted = true;
        var turn = Guard.EnterScope();
        isWanted = false;
        return turn;
    }

    /// <summary>For the thread that draws much.</summary>
    public static Lock.Scope Take()
    {
        var wait = new SpinWait();
        while (isWanted) wait.SpinOnce(sleep1Threshold: -1);
        return Guard.EnterScope();
    }
}
