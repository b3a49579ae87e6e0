using System.Diagnostics;

namespace Tolerance.Engine;

/// <summary>Lets the game's fixed frames keep pace with the real clock and draws as often as the machine can.</summary>
public sealed class GameLoop(GameWindow window)
{
    /// <summary>Frames of game logic at most between two pictures; after a longer hitch the game goes on where it was.</summary>
    private const int MostFramesPerPicture = 4;

    private long last = Stopwatch.GetTimestamp();
    private double owed = Time.FrameLength;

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
        for (int frame = 1; frame <= frames; frame++) World.Frame(Time.FrameLength, draw: frame == frames && !window.minimized);
        window.Present();
    }
}
