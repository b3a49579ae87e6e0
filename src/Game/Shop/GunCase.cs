using System.Numerics;

namespace Tolerance.Game;

/// <summary>The animated case of crates and supply drops: two latches and a lid.</summary>
public sealed class GunCase : Component
{
    private const float LatchOpen = 112, LatchHanging = 20, LidOpen = 72, LatchSeconds = 0.12f, LidSeconds = 0.55f;

    public Transform lid = null!;
    public Transform[] latches = [];
    /// <summary>In metres, with the lid closed.</summary>
    public Bounds bounds;
    /// <summary>The light inside the case.</summary>
    public Light glow = null!;
    public ParticleSystem particles = null!;

    /// <summary>The world position that cards fly out from.</summary>
    public Vector3 spawnPosition => transform.TransformPoint(new(0, bounds.Max.Y * 0.5f, 0));

    public void Unlatch(int latch) =>
        new Tween(LatchSeconds, progress => latches[latch].localRotation = Angles.ToRotation(0, 0, progress * LatchOpen), target: latches[latch],
            channel: "turn")
            .SetEase(Ease.OutBack);

    /// <summary>Rattles the lid and lets some light out before it opens.</summary>
    public void Rattle(Color light)
    {
        (glow.color, glow.enabled) = (light, true);
        Tweens.Value(0, 0.6f, 0.34f, value => glow.intensity = value, glow, "intensity");
        new Tween(0.34f, progress => lid.localRotation = Angles.ToRotation(0, 0, 4 * progress + 1.3f * progress * MathF.Sin(progress * 46)), target: lid,
            channel: "rotation")
            .SetEase(Ease.Linear);
    }

    public void Open(Color light, float strength)
    {
        lid.TweenLocalRotation(Angles.ToRotation(0, 0, LidOpen), LidSeconds).SetEase(Ease.OutBack);
        foreach (Transform latch in latches) { Tween.Kill(latch); latch.TweenLocalRotation(Angles.ToRotation(0, 0, LatchHanging), LidSeconds); }
        Glow(light, strength);
        particles.style = ParticleStyleFor(light, strength);
        particles.Play();
    }

    /// <summary>Recolours the light inside, with a flare that fades.</summary>
    public void Glow(Color light, float strength)
    {
        (glow.color, glow.enabled) = (light, true);
        Tweens.Value(strength * 2.4f, strength, 0.7f, value => glow.intensity = value, glow, "intensity");
    }

    /// <summary>Snaps to the open pose.</summary>
    public void ShowOpen(Color light, float strength)
    {
        foreach (Transform latch in latches) { Tween.Kill(latch); latch.localRotation = Angles.ToRotation(0, 0, LatchHanging); }
        Tween.Kill(lid);
        lid.localRotation = Angles.ToRotation(0, 0, LidOpen);
        Tween.Kill(glow);
        (glow.color, glow.intensity, glow.enabled) = (light, strength, true);
    }

    private static ParticleStyle ParticleStyleFor(Color light, float strength) => new()
    {
        burst = 26, rate = 26, duration = 1.1f, life = new(0.7f, 1.8f), speed = new(0.2f, 0.9f), spread = 38, radius = 0.16f, size = new(0.004f, 0.013f),
        growth = 0.4f,
        gravity = -0.1f, drag = 1.2f, start = Color.Lerp(light, Color.white, 0.35f), end = light.WithAlpha(0), intensity = 1.5f + strength,
    };
}
