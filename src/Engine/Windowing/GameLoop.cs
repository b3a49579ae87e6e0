using System.Diagnostics;
using Tolerance.Engine.Audio;

namespace Tolerance.Engine;

/// <summary>Fixed-timestep loop: logic runs at 60 Hz by the real clock, and at most one frame is rendered per logic frame.</summary>
public sealed class GameLoop(GameWindow window)
{
    /// <summary>After a longer hitch the lost time is dropped.</summary>
    private const int MaxCatchUpFrames = 4;

    private long lastTick = Stopwatch.GetTimestamp();
    private double accumulator = Time.FrameLength;
    /// <summary>In seconds, under a frame rate cap.</summary>
    private double nextRenderTime;

    /// <summary>Polls input, runs the logic frames that are due, and renders the last of them.</summary>
    public void Tick()
    {
        window.ReadInput();
        long now = Stopwatch.GetTimestamp();
        accumulator += (now - lastTick) / (double)Stopwatch.Frequency;
        lastTick = now;
        int frames = (int)(accumulator / Time.FrameLength);
        if (frames == 0)
        {
            window.Sleep(Time.FrameLength - accumulator);
            return;
        }
        accumulator -= frames * (double)Time.FrameLength;
        frames = Math.Min(frames, MaxCatchUpFrames);
        AudioListener.silenced = window.minimized;
        bool draws = !window.minimized && IsDue(now);
        for (int frame = 1; frame <= frames; frame++) World.Frame(Time.FrameLength, draw: draws && frame == frames);
        if (draws) window.Present();
    }

    /// <summary>Applies the frame rate cap, which limits rendering only.</summary>
    private bool IsDue(long now)
    {
        if (Screen.targetFrameRate <= 0) return true;
        double seconds = now / (double)Stopwatch.Frequency;
        if (seconds < nextRenderTime - Time.FrameLength / 2) return false;
        // Render on the logic frame nearest to each deadline, so that the average rate matches the cap.
        nextRenderTime = Math.Max(nextRenderTime, seconds - Time.FrameLength / 2) + 1.0 / Screen.targetFrameRate;
        return true;
    }
}
