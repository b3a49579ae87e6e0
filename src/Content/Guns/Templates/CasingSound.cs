using Tolerance.Content.Effects;
using Tolerance.Engine;
using Tolerance.Engine.Audio;

namespace Tolerance.Content.Guns;

/// <summary>Plays a case's landing sound on its first impact, chosen by floor material. The clip includes the bounces; soft ground is silent.</summary>
internal sealed class CasingSound : Component, ICollisionEnter
{
    private const float QuietSpeed = 1, LoudSpeed = 4.5f;
    private static readonly Dictionary<PhysicsMaterial, string> Floors = new() { [ImpactMarks.Concrete] = "Concrete", [ImpactMarks.Wood] = "Wood",
        [ImpactMarks.Metal] = "Steel" };

    /// <summary>Pistol, Rifle or Shotgun.</summary>
    public string kind = "";
    private bool landed;

    protected override void OnEnable() => landed = false;

    public void OnCollisionEnter(Collision collision)
    {
        float speed = collision.relativeVelocity.Length();
        if (landed || speed < QuietSpeed) return;
        landed = true;
        if (collision.collider.sharedMaterial is { } floor && Floors.TryGetValue(floor, out string? name))
            AudioSource.PlayAt(Assets.Load<AudioClip>($"Sounds/casing{kind}{name}"), transform.position, MathF.Min(speed / LoudSpeed, 1));
    }
}
