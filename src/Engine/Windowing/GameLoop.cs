using System.Diagnostics;

namespace Tolerance.Engine;

/// <summary>Fixed-timestep loop: logic runs at 60 Hz by the real clock, and at most one frame is rendered per logic frame.</summary>
public sealed class GameLoop(GameWindow window)
{
    /// <summary>Frames of game logic at most between two pictures; after a longer hitch the game goes on where it was.</summary>
    private const int MostFramesPerPicture = 4;

    private long last = Stopwatch.GetTimestamp();
    private double owed = Time.FrameLength;
    /// <summary>When the next picture is wanted, in seconds.</summary>
    private double due;

    /// <summary>One picture, and the game frames that led to it.</summary>
    public void Turn()
    {
        window.ReadInput();
        long now = Stopwatch.GetTimestamp();
        owed += (now - last) / (double)Stopwatch.Frequency;
        last = now;
        int frames = (int)(owed / Time.FrameLength);
        if (frames == 0)
        {
            window.Rest(Time.FrameLength - owed);
            return;
        }
        owed -= frames * (double)Time.FrameLength;
        frames = Math.Min(frames, MostFramesPerPicture);
        bool draws = !window.minimized && IsDue(now);
        for (int frame = 1; frame <= frames; frame++) World.Frame(Time.FrameLength, draw: draws && frame == frames);
        if (draws) window.Present();
    }

    /// <summary>Whether the player wants another picture so soon. The game itself goes on as ever.</summary>
    private bool IsDue(long now)
    {
        if (Screen.targetFrameRate <= 0) return true;
        double seconds = now / (double)Stopwatch.Frequency;
        if (seconds < due - Time.FrameLength / 2) return false;
        // Pictures come with frames of the game. Each is the one nearest to its time, so that they are as many as wanted in the long run.
        due = Math.Max(due, seconds - Time.FrameLength / 2) + 1.0 / Screen.targetFrameRate;
        return true;
    }
}
