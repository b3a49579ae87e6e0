/*
 * Fires pooled bullets with a speed and a life of their own, in place of an instant ray. The base
 * class calls MakeShoot for a shot; it works out the direction, takes a bullet from the pool,
 * hooks up its events, gives it speed and then announces it. The hooks last until the bullet goes
 * back to the pool, where they must be undone because the same object is fired again. The shotgun
 * repeats this for each pellet and scatters the direction.
 */
using VantorFPSRuntime.CoreModules.PhysicsEngine;
using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime.WeaponModules;

using VantorFPSRuntime.CoreModules.Pattern;

/// <summary>A weapon that fires physical projectiles.</summary>
public class WeaponPhysicsShootingSystem : WeaponShootingSystem
{
    public PhysicsBullet bullet = null!;
    public float bulletSpeedMultiplier = 1.15f;
    [NotCloned] private Camera? camera;
    [NotCloned] private PoolManager? poolManager;
    /// <summary>
    /// Taken in Awake from the layer of the bullet, and used for the checks that choose the origin
    /// and the aim point.
    /// </summary>
    [NotCloned] private int cullingLayer;

    [NotCloned] private Collider? shooter;
    public event Action<PhysicsBullet>? OnFireBulletCallback;
    public event Action<Transform>? OnBulletCollisionCallback, OnBulletHealthCollisionCallback, OnBulletHealthCollisionKillCallback;

    public PhysicsBullet GetBullet() => bullet;
    public void SetBullet(PhysicsBullet value) => bullet = value;
    /// <summary>
    /// The cached camera is looked up again once it is no longer alive, for example after a scene
    /// change.
    /// </summary>
    public Camera GetMainCamera() => (camera.IsAlive() ? camera : camera = Camera.main)!;
    public Camera GetCamera() => GetMainCamera();
    public int GetBulletCollisionMask() => cullingLayer;
    public PoolManager? GetPoolManager() => poolManager;
    public void SetPoolManager(PoolManager? value) => poolManager = value;

    protected override void Awake()
    {
        base.Awake();
        shooter = ((Component)controller).GetComponent<Collider>();
        (poolManager, cullingLayer) = (Singleton<PoolManager>.GetRuntimeInstance(), PhysicsCollisionMatrix.LoadMaskForLayer(bullet.sceneObject.layer));
    }

    /// <summary>From the muzzle to the point under the crosshair.</summary>
    protected virtual Vector3 CalculateShootDirection() => TowardsCrosshair(CalculateShootOrigin(GetMainCamera(), cullingLayer), GetMainCamera(), cullingLayer);

    protected override void MakeShoot()
    {
        Vector3 direction = CalculateShootDirection();
        // Normalizing a zero vector would give NaN, so a direction of almost no length becomes
        // zero instead.
        direction = direction.Length() > 1e-5f ? Vector3.Normalize(ApplySpread(direction)) : default;
        // Without a pool or a bullet from it the shot ends here, before any event is hooked up.
        if (poolManager?.CreateOrPop<PhysicsBullet>(bullet, CalculateShootOrigin(GetMainCamera(), cullingLayer), Angles.Look(direction, Vector3.UnitY)) is not { } fired) return;
        // Hooked up before the bullet gets its speed, so that the shooter's collider is already
        // ignored when it starts to move.
        RegisterBulletCallbacks(fired);
        fired.ApplySpeed(direction, bulletSpeedMultiplier);
        OnFireBulletCallback?.Invoke(fired);
    }

    /// <summary>Forwards the bullet's events to this weapon and ignores collisions with the shooter, until the bullet returns to the pool.</summary>
    protected void RegisterBulletCallbacks(PhysicsBullet fired)
    {
        IgnoreShooter(true);
        fired.OnCollisionCallback += OnBulletCollisionCallbackWrapper;
        fired.OnHealthCollisionCallback += OnBulletHealthCollisionCallbackWrapper;
        fired.OnHealthCollisionKillCallback += OnBulletHealthCollisionKIllCallbackWrapper;
        // Release also removes itself; otherwise each reuse of the bullet would add another set of
        // handlers, and one hit would be reported several times.
        fired.OnBeforePushCallback += Release;

        void Release()
        {
            fired.OnCollisionCallback -= OnBulletCollisionCallbackWrapper;
            fired.OnHealthCollisionCallback -= OnBulletHealthCollisionCallbackWrapper;
            fired.OnHealthCollisionKillCallback -= OnBulletHealthCollisionKIllCallbackWrapper;
            fired.OnBeforePushCallback -= Release;
            IgnoreShooter(false);
        }

        // The shooter is checked again on release, since it may have been destroyed while the
        // bullet was in flight.
        void IgnoreShooter(bool ignore) { if (shooter.IsAlive() && fired.GetCollider() is { } hull) Physics.IgnoreCollision(shooter, hull, ignore); }
    }
    protected void OnBulletCollisionCallbackWrapper(Transform other) => OnBulletCollisionCallback?.Invoke(other);
    protected void OnBulletHealthCollisionCallbackWrapper(Transform other) => OnBulletHealthCollisionCallback?.Invoke(other);
    protected void OnBulletHealthCollisionKIllCallbackWrapper(Transform other) => OnBulletHealthCollisionKillCallback?.Invoke(other);

    public float GetImpulseAmplifier() => bulletSpeedMultiplier;
    public void SetImpulseAmplifier(float value) => bulletSpeedMultiplier = value;
}

/// <summary>A shotgun with physical pellets.</summary>
public class WeaponPhysicsShotgunShootingSystem : WeaponPhysicsShootingSystem
{
    protected override void MakeShoot()
    {
        // One round gives one call per pellet, so 8 balls mean 8 bullets and 8
        // OnFireBulletCallback events. Any other bullet item gives a single bullet.
        for (int left = bullet.GetBulletItem() is ShotgunBulletItem item ? item.GetBallNumber() : 1; left > 0; left--) base.MakeShoot();
    }
    /// <summary>
    /// Runs once per pellet inside the base MakeShoot, which then adds the weapon's spread, the
    /// same for the whole shot, on top of the scatter.
    /// </summary>
    protected override Vector3 CalculateShootDirection() => bullet.GetBulletItem() is ShotgunBulletItem item
        ? item.GenerateVariance(base.CalculateShootDirection()) : base.CalculateShootDirection();
}
