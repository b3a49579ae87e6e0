using Tolerance.Engine.Audio;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerModules;
using VantorFPSRuntime.SystemModules.HealthModules;
using FMath = VantorFPSRuntime.CoreModules.Mathematics.Math;

namespace VantorFPSRuntime;

/// <summary>The damage for a range of impact speeds, in m/s.</summary>
public record struct VelocityDamage(float damage, Vector2 velocity)
{
    public readonly float GetDamage() => damage;
    public void SetDamage(float value) => damage = value;
    public readonly Vector2 GetVelocity() => velocity;
    public void SetVelocity(Vector2 value) => velocity = value;
}

/// <summary>The camera shake for a range of damage.</summary>
public class DamageShake
{
    public Vector2 damageRange = new(0, 100);
    public Displacement shakeDirection = new(Vector3.Zero, new Vector3(1, 1, 0.5f));
    public KickShake.Settings shakeSettings = new();

    public Vector2 GetDamageRange() => damageRange;
    public void SetDamageRange(Vector2 value) => damageRange = value;
    public Displacement GetShakeDirection() => shakeDirection;
    public void SetShakeDirection(Displacement value) => shakeDirection = value;
    public KickShake.Settings GetShakeSettings() => shakeSettings;
    public void SetShakeSettings(KickShake.Settings value) => shakeSettings = value;
}

/// <summary>The player's hurt, fall damage and death sounds.</summary>
public class DamageSounds(AudioClip? takeDamageSound, AudioClip? velocityDamageSound, AudioClip? deathSound) : IAsset
{
    public AudioClip? takeDamageSound = takeDamageSound, velocityDamageSound = velocityDamageSound, deathSound = deathSound;

    public AudioClip? GetTakeDamageSound() => takeDamageSound;
    public void SetTakeDamageSound(AudioClip? value) => takeDamageSound = value;
    public AudioClip? GetVelocityDamageSound() => velocityDamageSound;
    public void SetVelocityDamageSound(AudioClip? value) => velocityDamageSound = value;
    public AudioClip? GetDeathSound() => deathSound;
    public void SetDeathSound(AudioClip? value) => deathSound = value;
}

/// <summary>The player's health, with fall damage and camera shake.</summary>
public class FPHealth : CharacterHealth, ICollisionEnter, IControllerColliderHit
{
    /// <summary>A character controller reports contacts every frame and per collider; those within this time count as one impact.</summary>
    private const float ImpactSeconds = 0.2f;

    public List<VelocityDamage> velocityDamages = [];
    public List<DamageShake> damageShakes = [];
    public DamageSounds? damageSounds;
    /// <summary>Separate from the footstep source, which has its own volume setting.</summary>
    public AudioSource? voice;
    [NotCloned] private bool isFallDamage;

    [NotCloned] private float lastImpactAt = float.NegativeInfinity, ownSpeed;

    public override void TakeDamage(float amount)
    {
        bool lived = IsAlive();
        base.TakeDamage(amount);
        if (lived && damageSounds is not null)
            voice?.PlayOneShot(!IsAlive() ? damageSounds.deathSound : isFallDamage ? damageSounds.velocityDamageSound : damageSounds.takeDamageSound);
        foreach (DamageShake shake in damageShakes)
            if (FMath.InRange(amount, shake.damageRange.X, shake.damageRange.Y)) CameraShaker.Shake(new KickShake(shake.shakeSettings, shake.shakeDirection));
    }

    protected override void FixedUpdate() => ownSpeed = GetComponent<Rigidbody>()?.velocity.Length() ?? 0;

    // Only the body's own speed counts: being hit by a bullet, a casing or a flying crate causes no fall damage.
    public virtual void OnCollisionEnter(Collision collision)
    {
        if (collision.transform.GetComponent<PoolObject>() is null) CalculateVelocityDamage(MathF.Min(collision.relativeVelocity.Length(), ownSpeed));
    }

    public virtual void OnControllerColliderHit(ControllerColliderHit hit) => CalculateVelocityDamage(hit.speed);

    protected virtual void CalculateVelocityDamage(float velocity)
    {
        if (!enabled || velocity <= 0 || Time.time - lastImpactAt < ImpactSeconds) return;
        isFallDamage = true;
        foreach (VelocityDamage fall in velocityDamages)
        {
            if (!FMath.InRange(velocity, fall.velocity.X, fall.velocity.Y)) continue;
            lastImpactAt = Time.time;
            TakeDamage(fall.damage);
        }
        isFallDamage = false;
    }

    public List<VelocityDamage> GetVelocityDamageProperties() => velocityDamages;
    public void SetVelocityDamageProperties(List<VelocityDamage> value) => velocityDamages = value;
}
