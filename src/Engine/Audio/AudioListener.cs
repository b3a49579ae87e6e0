using System.Numerics;

namespace Tolerance.Engine.Audio;

/// <summary>How loud the player hears everything, and from where: positional sounds are heard from the main camera.</summary>
public static class AudioListener
{
    /// <summary>Master volume, 0 to 1.</summary>
    public static float volume { get; set; } = 1;
    public static float musicVolume { get; set; } = 1;
    /// <summary>Everything but music.</summary>
    public static float effectsVolume { get; set; } = 1;
    public static bool effectsMuted { get; set; }
    /// <summary>While the window is minimised, everything plays on unheard.</summary>
    internal static bool silenced { get; set; }

    internal static float VolumeFor(AudioSource? source) => source is { isMusic: true } ? musicVolume : effectsMuted ? 0 : effectsVolume;

    internal static (Vector3 Position, Vector3 Right) Pose =>
        Camera.main is { } eye ? (eye.transform.position, eye.transform.right) : (Vector3.Zero, Vector3.UnitX);
}
