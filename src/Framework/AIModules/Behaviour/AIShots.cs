/*
 * Two ways of firing the single shot that the shooting base class asks for through MakeShoot. The
 * base decides when to fire, counts the rounds and checks that the target and its collider are
 * alive just before the call, which is why the collider is used here without a null check. One
 * class launches a pooled projectile that travels by itself; the other settles the hit at once
 * with a line cast and draws a trail.
 */
using VantorFPSRuntime.Attributes;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.WeaponModules;

namespace VantorFPSRuntime.AIModules.Behaviour;

using VantorFPSRuntime.CoreModules.Pattern;

/// <summary>Fires physical projectiles.</summary>
[AIBehaviourMenu("Physics Shooting", "Shooting/Physics Shooting")]
public class AIPhysicsShootingBehaviour : AIShootingBehaviour
{
    public Transform firePoint = null!;
    public PhysicsBullet bullet = null!;
    public float impulseAmplifier;
    [NotCloned] private PoolManager? poolManager;

    protected override void OnInitialize()
    {
        // Needed first: the base creates the coroutines and fills the magazine here.
        base.OnInitialize();
        poolManager = Singleton<PoolManager>.GetRuntimeInstance();
    }

    protected override void MakeShoot()
    {
        Vector3 direction = GetTargetCollider()!.bounds.Center - firePoint.position;
        // Normalizing a vector of no length would give NaN, so a target centre on the fire point
        // yields a zero direction instead.
        direction = direction.Length() < 1e-5f ? Vector3.Zero : Vector3.Normalize(direction);
        poolManager?.CreateOrPop<PhysicsBullet>(bullet, firePoint.position, Angles.Look(direction, Vector3.UnitY))?.ApplySpeed(direction, impulseAmplifier);
    }
}

/// <summary>Fires hitscan shots.</summary>
[AIBehaviourMenu("RayCast Shooting", "Shooting/RayCast Shooting")]
public class AIRayShooingBehaviour : AIShootingBehaviour
{
    public Transform firePoint = null!;
    public BulletItem? bullet;
    public float impulseAmplifier = 1;
    public int cullingLayer = 1;
    /// <summary>Maximum aim error from the target's centre, in metres.</summary>
    public float spreadMultiplier = 0.5f;
    public RayTrail? lineRendererEffect;

    protected override void MakeShoot()
    {
        Vector3 from = firePoint.position, aim = CalculateDirectionWithAccuracy(from, GetTargetCollider()!.bounds.Center);
        var trail = Singleton<PoolManager>.GetRuntimeInstance()?.CreateOrPop<RayTrail>(lineRendererEffect, from, Angles.Look(firePoint.forward, Vector3.UnitY));
        // Drawn to the aim point first, so that a miss shows too; a hit redraws it to the point of
        // impact.
        trail?.Visualize(from, aim);
        // The line ends at the aim point, so a collider wholly behind it is not hit.
        if (!Physics.Linecast(from, aim, out RaycastHit hit, cullingLayer, TriggerQuery.Ignore)) return;
        hit.transform.GetComponent<IDamageable>()?.TakeDamage(bullet?.GetDamage() ?? 0);
        // The push follows the barrel, not the line to the hit. The amplifier is added: an impact
        // impulse of 3 with 1 gives 4.
        hit.collider.attachedRigidbody?.AddForceAtPosition(firePoint.forward * ((bullet?.GetImpactImpulse() ?? 0) + impulseAmplifier),
            hit.point, ForceMode.Impulse);
        Decal.Spawn(bullet?.GetDecalMapping(), hit);
        trail?.Visualize(from, hit.point);
    }

    /// <returns>The shot's end point, not a direction. It errs across the line of fire: along the world's axes, accuracy would depend on the compass.</returns>
    protected Vector3 CalculateDirectionWithAccuracy(Vector3 origin, Vector3 end)
    {
        // Each axis is drawn separately: 0.5 allows up to 0.5 sideways and 0.5 up or down. Z stays
        // 0, along the line of fire.
        var error = new Vector3(Rng.Range(-spreadMultiplier, spreadMultiplier), Rng.Range(-spreadMultiplier, spreadMultiplier), 0);
        // Without the height the rotation is about the vertical only. For a target along the
        // world's X axis, the sideways error falls on Z.
        return end + Vector3.Transform(error, Angles.Look((end - origin) with { Y = 0 }, Vector3.UnitY));
    }
}
