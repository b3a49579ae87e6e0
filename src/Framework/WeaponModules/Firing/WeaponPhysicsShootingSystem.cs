using VantorFPSRuntime.CoreModules.PhysicsEngine;
using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime.WeaponModules;

using VantorFPSRuntime.CoreModules.Pattern;

/// <summary>A weapon whose bullets really fly.</summary>
public class WeaponPhysicsShootingSystem : WeaponShootingSystem
{
    private static readonly Vector2 ViewportCenter = new(0.5f, 0.5f);

    public PhysicsBullet bullet = null!;
    public float bulletSpeedMultiplier = 1.15f;
    [NotCloned] private Camera? camera;
    [NotCloned] private PoolManager? poolManager;
    [NotCloned] private int cullingLayer;

    public event Action<PhysicsBullet>? OnFireBulletCallback;
    public event Action<Transform>? OnBulletCollisionCallback, OnBulletHealthCollisionCallback, OnBulletHealthCollisionKillCallback;

    public PhysicsBullet GetBullet() => bullet;
    public void SetBullet(PhysicsBullet value) => bullet = value;
    public float GetImpulseAmplifier() => bulletSpeedMultiplier;
    public void SetImpulseAmplifier(float value) => bulletSpeedMultiplier = value;
    public Camera GetMainCamera() => (camera.IsAlive() ? camera : camera = Camera.main)!;
    public Camera GetCamera() => GetMainCamera();
    public int GetBulletCollisionMask() => cullingLayer;
    public PoolManager? GetPoolManager() => poolManager;
    public void SetPoolManager(PoolManager? value) => poolManager = value;

    protected override void Awake()
    {
        base.Awake();
        (poolManager, cullingLayer) = (Singleton<PoolManager>.GetRuntimeInstance(), PhysicsCollisionMatrix.LoadMaskForLayer(bullet.sceneObject.layer));
    }

    /// <summary>From the muzzle to what the shooter looks at.</summary>
    protected virtual Vector3 CalculateShootDirection()
    {
        Ray view = GetMainCamera().ViewportToRay(ViewportCenter);
        return Physics.Raycast(view.Origin, view.Direction, out RaycastHit hit, cullingLayer) ? hit.point - firePoint.position : view.Direction;
    }

    protected override void MakeShoot()
    {
        Vector3 direction = CalculateShootDirection();
        direction = direction.Length() > 1e-5f ? Vector3.Normalize(Stray(direction)) : default;
        if (poolManager?.CreateOrPop<PhysicsBullet>(bullet, firePoint.position, Angles.Look(direction, Vector3.UnitY)) is not { } fired) return;
        Listen(fired);
        fired.ApplySpeed(direction, bulletSpeedMultiplier);
        OnFireBulletCallback?.Invoke(fired);
    }

    /// <summary>A bullet reports to the weapon that fired it, until it goes back to the pool.</summary>
    private void Listen(PhysicsBullet fired)
    {
        fired.OnCollisionCallback += Struck;
        fired.OnHealthCollisionCallback += Hurt;
        fired.OnHealthCollisionKillCallback += Killed;
        fired.OnBeforePushCallback += Release;

        void Release()
        {
            fired.OnCollisionCallback -= Struck;
            fired.OnHealthCollisionCallback -= Hurt;
            fired.OnHealthCollisionKillCallback -= Killed;
            fired.OnBeforePushCallback -= Release;
        }
    }
    private void Struck(Transform other) => OnBulletCollisionCallback?.Invoke(other);
    private void Hurt(Transform other) => OnBulletHealthCollisionCallback?.Invoke(other);
    private void Killed(Transform other) => OnBulletHealthCollisionKillCallback?.Invoke(other);
}

/// <summary>One whose cartridges are full of pellets.</summary>
public class WeaponPhysicsShotgunShootingSystem : WeaponPhysicsShootingSystem
{
    protected override void MakeShoot()
    {
        for (int left = bullet.GetBulletItem() is ShotgunBulletItem item ? item.GetBallNumber() : 1; left > 0; left--) base.MakeShoot();
    }
    protected override Vector3 CalculateShootDirection() =>
        bullet.GetBulletItem() is ShotgunBulletItem item ? item.GenerateVariance(GetMainCamera().transform.forward) : base.CalculateShootDirection();
}
