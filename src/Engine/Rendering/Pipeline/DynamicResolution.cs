using System.Diagnostics;

namespace Tolerance.Engine.Gpu;

/// <summary>Lowers the render scale while moving frames miss their budget. The UI stays at native size.</summary>
internal sealed class DynamicResolution
{
    /// <summary>In eighths of the full width and height. Below the minimum it would look blurry.</summary>
    private const int FullScale = 8, MinScale = 6;
    /// <summary>Frames per measuring window, and how many of them may be late.</summary>
    private const int WindowFrames = 20, MaxLateFrames = 1;
    private const double FrameBudget = 1 / 30.0, Headroom = 0.95;
    /// <summary>Consecutive windows with headroom before the scale goes up.</summary>
    private const int MinBackoff = 3, MaxBackoff = 192;

    private static TimeSpan idleTime;
    private long lastFrame;
    private bool grown;
    private int eighths = FullScale, frames, lateFrames, heavyFrames, easyWindows, windows, backoff = MinBackoff;

    /// <summary>The render scale, as a fraction of the full width and height.</summary>
    public float Scale => (float)eighths / FullScale;

    /// <summary>Time spent sleeping doesn't count as frame time.</summary>
    public static void AddIdleTime(TimeSpan time) => idleTime += time;

    /// <summary>Call for every frame whose image changed.</summary>
    public void OnFrame()
    {
        var now = Stopwatch.GetTimestamp();
        var seconds = (Stopwatch.GetElapsedTime(lastFrame, now) - idleTime).TotalSeconds;
        (lastFrame, idleTime) = (now, default);
        if (!Graphics.dynamicResolution) SetScale(FullScale);
        else if (seconds < 0.5) Record(seconds); // longer is a pause, not a slow frame
    }

    /// <param name="seconds">The frame time.</param>
    internal void Record(double seconds)
    {
        frames++;
        if (seconds > FrameBudget) lateFrames++;
        // Predict the frame time at the next larger scale from its pixel count.
        if (seconds * (eighths + 1) * (eighths + 1) / (eighths * eighths) > FrameBudget * Headroom) heavyFrames++;
        if (lateFrames > MaxLateFrames && eighths > MinScale)
        {
            // Exponential backoff after scaling up too early: an oscillating scale looks worse than a low one.
            backoff = grown && windows < MinBackoff ? Math.Min(backoff * 2, MaxBackoff) : MinBackoff;
            SetScale(eighths - 1);
        }
        else if (frames == WindowFrames)
        {
            easyWindows = heavyFrames <= MaxLateFrames ? easyWindows + 1 : 0;
            (frames, lateFrames, heavyFrames, windows) = (0, 0, 0, windows + 1);
            if (easyWindows >= backoff && eighths < FullScale) SetScale(eighths + 1);
        }
    }

    private void SetScale(int size) => (grown, eighths, frames, lateFrames, heavyFrames, easyWindows, windows) = (size > eighths, size, 0, 0, 0, 0, 0);
}
