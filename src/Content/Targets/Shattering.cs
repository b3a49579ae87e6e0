using System.Collections;
using System.Numerics;
using Tolerance.Content.Effects;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Game;

namespace Tolerance.Content.Targets;

/// <summary>How a breakable comes apart: its fragments fly away from the impact. Something explosive also takes its neighbours with it.</summary>
internal sealed class Shattering : Component, ICollisionEnter
{
    private const float BulletSpeed = 3, SpeedPerForce = 4, BlastSpeed = 9, MaxFallSpeed = 4.5f, AudibleFallSpeed = 1, FuseSeconds = 0.06f;

    public FractureParent breakable = null!;
    /// <summary>Breaks when it falls from a table.</summary>
    public bool fragile;
    /// <summary>Set on explosives.</summary>
    public FractureCollateral? neighbours;
    /// <summary>Where it was hit; null for a blast.</summary>
    [NotCloned] private Vector3? impact;
    [NotCloned] private bool lit;

    public void OnCollisionEnter(Collision collision)
    {
        bool shot = breakable.triggerAllowedTags.Contains(collision.collider.sceneObject.tag);
        if (!shot && !(fragile && collision.relativeVelocity.LengthSquared() > MaxFallSpeed * MaxFallSpeed))
        {
            Land(collision);
            return;
        }
        impact = collision.contact.point - Vector3.Normalize(collision.relativeVelocity) * 0.1f;
        if (shot) return; // a shot is heard by its mark
        PlayBreak(impact.Value);
        breakable.Break();
    }

    private void PlayBreak(Vector3 place, float volume = 1) =>
        AudioSource.PlayAt(Assets.Load<AudioClip>(ImpactMarks.SoundOf(breakable.col!.sharedMaterial!.name)), place, volume);

    /// <summary>It is heard as it falls on something, but not when something strikes it.</summary>
    private void Land(Collision collision)
    {
        float speed = collision.relativeVelocity.Y;
        if (speed < AudibleFallSpeed) return;
        string sound = breakable.col!.sharedMaterial == ImpactMarks.Metal ? "Sounds/metalLands" : "Sounds/impactWood";
        AudioSource.PlayAt(Assets.Load<AudioClip>(sound), collision.contact.point, MathF.Min(speed / MaxFallSpeed, 1));
    }

    /// <summary>Called when its fragments come loose.</summary>
    public void Scatter()
    {
        // A blast breaks much at once, and may reach what it has broken already.
        if (impact is null && breakable.col!.enabled) PlayBreak(transform.position, 0.5f);
        breakable.col!.enabled = false;
        Vector3 from = impact ?? transform.position - Vector3.UnitY * 0.2f;
        float speed = impact is null ? BlastSpeed : BulletSpeed + SpeedPerForce * breakable.forceMultiplier;
        impact = null;
        foreach (FractureFragment fragment in breakable.fragments)
        {
            var piece = fragment.GetComponent<Rigidbody>()!;
            Vector3 direction = piece.worldCenterOfMass - from;
            float distance = MathF.Max(direction.Length(), 0.05f);
            piece.AddForce(direction / distance * (speed / (1 + distance * 2.5f)), ForceMode.VelocityChange);
            piece.AddTorque(Vector3.Cross(direction, Vector3.UnitY + direction * 0.3f) * (speed * 3), ForceMode.VelocityChange);
        }
        if (neighbours is null || lit) return;
        lit = true;
        StartRoutine(Explode());
    }

    private IEnumerator Explode()
    {
        yield return new WaitSeconds(FuseSeconds);
        AudioSource.PlayAt(Assets.Load<AudioClip>("Sounds/explosionLarge"), transform.position);
        Shockwave.From(transform.position);
        breakable.Explosion();
        neighbours!.DoCollateral();
        breakable.PlayExplosionVFX();
    }
}
