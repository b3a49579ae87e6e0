/*
 * Plays a splash and its sound where a shot crosses the pond's surface. It listens to
 * FirstPersonGun.Shot only while enabled, and reuses one particle system for all splashes.
 */
using System.Numerics;
using Tolerance.Content.Effects;
using Tolerance.Content.Rooms.Proving;
using Tolerance.Engine;
using Tolerance.Engine.Audio;

namespace Tolerance.Content.Proving;

/// <summary>The splash of the player's shots into the pond, whose water isn't solid.</summary>
internal sealed class PondSplash : Component
{
    private readonly ParticleSystem splash = Assets.Instantiate(ShotEffects.Splash).GetComponent<ParticleSystem>()!;

    protected override void OnEnable() => FirstPersonGun.Shot += Show;
    protected override void OnDisable() => FirstPersonGun.Shot -= Show;

    private void Show(Vector3 eye, Vector3 direction)
    {
        // Distance along the shot to the water's height: an eye 1.6 above it and a direction.Y of
        // -0.1 give 16.
        float range = (ProvingGround.Water.Y - eye.Y) / direction.Y;
        Vector3 point = eye + direction * range;
        // Written as a negation so that NaN, from 0 / 0, is rejected too.
        if (!(range > 0) || Vector3.Distance(point, ProvingGround.Water) > ProvingGround.WaterRadius
            || Physics.Raycast(eye, direction, range, out _, 1, TriggerQuery.Ignore)) return;
        splash.transform.SetPositionAndRotation(point, Angles.Look(Vector3.UnitY, Vector3.UnitZ));
        splash.Play();
        AudioSource.PlayAt(Assets.Load<AudioClip>("Sounds/impactWater"), point);
    }
}
