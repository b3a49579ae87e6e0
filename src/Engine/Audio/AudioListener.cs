using System.Numerics;

namespace Tolerance.Engine.Audio;

/// <summary>Where positional sounds are heard from. The listener enabled last is used.</summary>
public sealed class AudioListener : Component
{
    private static readonly List<AudioListener> Enabled = [];

    /// <summary>Master volume, 0 to 1.</summary>
    public static float volume { get; set; } = 1;
    public static float musicVolume { get; set; } = 1;
    /// <summary>Everything but music.</summary>
    public static float effectsVolume { get; set; } = 1;
    public static bool effectsMuted { get; set; }

    internal static float VolumeFor(AudioSource? source) => source is { isMusic: true } ? musicVolume : effectsMuted ? 0 : effectsVolume;

    protected override void OnEnable() => Enabled.Add(this);
    protected override void OnDisable() => Enabled.Remove(this);

    internal static (Vector3 Position, Vector3 Right) Pose =>
        Enabled.Count == 0 ? (Vector3.Zero, Vector3.UnitX) : (Enabled[^1].transform.position, Enabled[^1].transform.right);
}
