using System.Diagnostics;

namespace Tolerance.Engine.Gpu;

/// <summary>Notices when a machine can't keep up with a moving picture at full size, and when it can again.</summary>
internal sealed class Pace
{
    private const float TooSlow = 0.036f, Easy = 0.018f;
    private const int FramesToGiveWay = 5, FramesToReturn = 60;

    private long last;
    private int slow, easy;

    /// <summary>Whether moving pictures should be drawn smaller.</summary>
    public bool GivesWay { get; private set; }

    /// <summary>To call with every picture that changed.</summary>
    public void Count()
    {
        var now = Stopwatch.GetTimestamp();
        var seconds = (float)Stopwatch.GetElapsedTime(last, now).TotalSeconds;
        last = now;
        if (seconds > 0.5f) return; // a pause, not a slow picture
        slow = seconds > TooSlow ? slow + 1 : 0;
        easy = seconds < Easy ? easy + 1 : 0;
        if (slow >= FramesToGiveWay) GivesWay = Graphics.shrinksWhenSlow;
        else if (easy >= FramesToReturn) GivesWay = false;
    }
}
