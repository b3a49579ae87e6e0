/*
 * Stores what an explosion does within one range of distances. It doesn't measure distance itself;
 * callers compare against GetDistance and then read the values. Blast.ShakePlayer builds the
 * player's camera shake from GetShakeSettings.
 */
using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>An explosion's damage, impulse and shake for one distance band.</summary>
public class DistanceSettings
{
    /// <summary>
    /// X is the minimum and Y the maximum, so the default band starts at the centre.
    /// </summary>
    private Vector2 distance = new(0, 10);
    private float damage = 15, impulse = 10, upwardsModifier = 0.5f;
    private PerlinShake.Settings shakeSettings =
        new(new(Vector3.Zero, new(0.08f, 0.08f, 0.04f)), [new(6, 1), new(20, 0.2f)], new(10, 0, 1.5f, Degree.Cubic), new());

    public DistanceSettings() { }
    /// <summary>
    /// Leaves shakeSettings at its initial value, so a band made this way still has the default
    /// shake.
    /// </summary>
    public DistanceSettings(Vector2 distance, int damage, float impulse, float upwardsModifier) =>
        (this.distance, this.damage, this.impulse, this.upwardsModifier) = (distance, damage, impulse, upwardsModifier);
    public DistanceSettings(Vector2 distance, int damage, float impulse, float upwardsModifier, PerlinShake.Settings shakeSettings)
        : this(distance, damage, impulse, upwardsModifier) => this.shakeSettings = shakeSettings;

    /// <summary>Minimum and maximum, inclusive.</summary>
    public Vector2 GetDistance() => distance;
    public void SetDistance(Vector2 value) => distance = value;
    /// <summary>
    /// Scaled on reading: 15 with a multiplier of 2 gives 30. SetDamage expects the unscaled value,
    /// so passing this result back would apply the multiplier twice.
    /// </summary>
    public float GetDamage() => damage * WeaponUtilities.DamageMultiplier;
    public void SetDamage(float value) => damage = value;
    public float GetImpulse() => impulse;
    public void SetImpulse(float value) => impulse = value;
    public float GetUpwardsModifier() => upwardsModifier;
    public void SetUpwardsModifier(float value) => upwardsModifier = value;
    public PerlinShake.Settings GetShakeSettings() => shakeSettings;
    public void SetShakeSettings(PerlinShake.Settings value) => shakeSettings = value;
}
