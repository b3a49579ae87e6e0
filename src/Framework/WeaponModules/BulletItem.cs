/*
 * Describes ammunition as inventory items: the effect of a hit and, for shells, the number and
 * scatter of pellets. Most members just store and return values; damage is scaled when read, and
 * GenerateVariance calculates a scattered point from the stored spread.
 */
using VantorFPSRuntime.SystemModules.InventoryModules;

namespace VantorFPSRuntime.WeaponModules;

public interface IBulletItem { float GetDamage(); }

/// <summary>A bullet type: damage, impulse and decals.</summary>
public class BulletItem : BaseItem, IBulletItem
{
    public float damage, impactImpulse;
    public DecalMapping? decalMapping;

    /// <summary>
    /// The multiplier is applied on reading and not stored, so a change to it takes effect at once:
    /// 20 with a multiplier of 1.5 gives 30.
    /// </summary>
    public float GetDamage() => damage * WeaponUtilities.DamageMultiplier;
    public void SetDamage(float value) => damage = value;
    public float GetImpactImpulse() => impactImpulse;
    public void SetImpactImpulse(float value) => impactImpulse = value;
    public DecalMapping? GetDecalMapping() => decalMapping;
    public void SetDecalMapping(DecalMapping? value) => decalMapping = value;
}

/// <summary>A shotgun shell.</summary>
public class ShotgunBulletItem : BulletItem
{
    private int ballNumber;
    private Vector2 ballVariance;
    private readonly GaussianDistribution gaussianDistribution = new();

    public int GetBallNumber() => ballNumber;
    public void SetBallNumber(int value) => ballNumber = value;
    /// <summary>Pellet spread on each axis: (min, max).</summary>
    public Vector2 GetBallVariance() => ballVariance;
    public void SetBallVariance(Vector2 value) => ballVariance = value;

    /// <summary>
    /// Draws each axis separately, and again on every call, so repeated calls with one target
    /// scatter around it.
    /// </summary>
    public Vector3 GenerateVariance(Vector3 target) => target + new Vector3(NextDeviation(), NextDeviation(), NextDeviation());
    private float NextDeviation() => gaussianDistribution.Next(0, 1, ballVariance.X, ballVariance.Y);
}
