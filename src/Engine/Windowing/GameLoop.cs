using System.Diagnostics;

namespace Tolerance.Engine;

/// <summary>Lets the game's fixed frames keep pace with the real clock and draws as often as the machine can.</summary>
public sealed class GameLoop(GameWindow window)
{
    /// <summary>Frames of game logic at most between two pictures; after a longer hitch the game goes on where it was.</summary>
    private const int MostFramesPerPicture = 4;

    private long last = Stopwatch.GetTimestamp();
    private double owed = Time.FrameLength;
    private long shown;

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
        // Half a frame early is nearer than half a frame late.
        if (Screen.targetFrameRate > 0 && (now - shown) / (double)Stopwatch.Frequency < 1.0 / Screen.targetFrameRate - Time.FrameLength / 2) return false;
        shown = now;
        return true;
    }
}
