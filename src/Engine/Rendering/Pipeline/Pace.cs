using System.Diagnostics;

namespace Tolerance.Engine.Gpu;

/// <summary>
/// Notices when a machine can't keep up with a moving picture, and has it drawn a little smaller until it can; the interface over it stays whole.
/// </summary>
internal sealed class Pace
{
    /// <summary>Eighths of the full width and height, and the least that still looks sharp.</summary>
    private const int Whole = 8, Least = 6;
    /// <summary>Of so many pictures so many may come late.</summary>
    private const int Watched = 20, MayBeLate = 1;
    private const double InTime = 1 / 30.0, Reserve = 0.95;
    /// <summary>Rounds of easy pictures before one size more is tried.</summary>
    private const int Patience = 3, MostPatience = 192;

    private static TimeSpan rested;
    private long last;
    private bool grown;
    private int eighths = Whole, pictures, late, heavy, easyRounds, rounds, patience = Patience;

    /// <summary>The part of the full width and height in which moving pictures are drawn.</summary>
    public float Size => (float)eighths / Whole;

    /// <summary>The game had nothing to do for so long.</summary>
    public static void Rest(TimeSpan time) => rested += time;

    /// <summary>To call with every picture that changed.</summary>
    public void Count()
    {
        var now = Stopwatch.GetTimestamp();
        var seconds = (Stopwatch.GetElapsedTime(last, now) - rested).TotalSeconds;
        (last, rested) = (now, default);
        if (!Graphics.shrinksWhenSlow) Change(Whole);
        else if (seconds < 0.5) Judge(seconds); // longer is a pause, not a slow picture
    }

    /// <param name="seconds">What a picture took.</param>
    internal void Judge(double seconds)
    {
        pictures++;
        if (seconds > InTime) late++;
        // One size more has so many more pixels.
        if (seconds * (eighths + 1) * (eighths + 1) / (eighths * eighths) > InTime * Reserve) heavy++;
        if (late > MayBeLate && eighths > Least)
        {
            // Who grew too early waits longer the next time: a picture that keeps changing its size is worse than a small one.
            patience = grown && rounds < Patience ? Math.Min(patience * 2, MostPatience) : Patience;
            Change(eighths - 1);
        }
        else if (pictures == Watched)
        {
            easyRounds = heavy <= MayBeLate ? easyRounds + 1 : 0;
            (pictures, late, heavy, rounds) = (0, 0, 0, rounds + 1);
            if (easyRounds >= patience && eighths < Whole) Change(eighths + 1);
        }
    }

    private void Change(int size) => (grown, eighths, pictures, late, heavy, easyRounds, rounds) = (size > eighths, size, 0, 0, 0, 0, 0);
}
