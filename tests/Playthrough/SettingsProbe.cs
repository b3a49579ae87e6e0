using System.Numerics;
using Tolerance.Content.Sounds;
using Tolerance.Engine;
using Tolerance.Engine.Audio;

namespace Tolerance.Playthrough;

/// <summary>Measures loudness or look sensitivity and compares it with the previous measurement.</summary>
internal sealed class SettingsProbe(Func<Transform> eye, Action frame)
{
    private const float MinChange = 0.1f; // shots vary in pitch, and with it in loudness
    private readonly Dictionary<string, float> before = [];
    private Mixer? mixer;

    /// <summary>Loads the sounds and installs a mixer, as with a real audio device.</summary>
    public void Listen(string folder)
    {
        Playback.Use(mixer = new Mixer());
        Task made = Assets.Load<SoundSet>(SoundSet.Address).Load(folder);
        SpinWait.SpinUntil(() => made.IsCompleted);
    }

    /// <summary>The RMS level over so many seconds.</summary>
    public float Loudness(float seconds)
    {
        float[] heard = new float[(int)(Mixer.Rate * Time.FrameLength) * 2];
        // Drain the sounds queued since the last measurement.
        for (int i = 0; i < 60; i++) mixer!.Render(heard);
        double power = 0;
        int frames = (int)(seconds / Time.FrameLength);
        for (int i = 0; i < frames; i++)
        {
            frame();
            mixer!.Render(heard);
            foreach (float sample in heard) power += sample * sample;
        }
        return (float)Math.Sqrt(power / (frames * heard.Length));
    }

    /// <summary>How many degrees the view turns when the mouse goes so many pixels to the right.</summary>
    public float Turn(float pixels)
    {
        Vector3 from = eye().forward;
        Input.Feed(new(RawInputKind.MouseMove, 0, default, new Vector2(pixels, 0)));
        for (int i = 0; i < 20; i++) frame();
        return MathF.Acos(Math.Clamp(Vector3.Dot(from, eye().forward), -1, 1)) * Angles.ToDegrees;
    }

    /// <param name="than">more, less, same or none, as compared with the last time.</param>
    /// <returns>What is wrong, or null.</returns>
    public string? Compare(string what, float now, string? than)
    {
        float last = before.GetValueOrDefault(what), margin = MathF.Max(now, last) * MinChange;
        before[what] = now;
        bool holds = than switch
        {
            "more" => now > last + margin,
            "less" => now < last - margin,
            "same" => MathF.Abs(now - last) <= margin,
            "none" => now == 0,
            _ => now > 0,
        };
        return holds ? null : $"The {what} is {now}, and was {last} before";
    }
}
