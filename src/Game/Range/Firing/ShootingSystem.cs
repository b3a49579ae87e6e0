using System.Numerics;
using Tolerance.Engine.Audio;
using Tolerance.Game.Guns;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.WeaponModules;
using PoolSingleton = VantorFPSRuntime.CoreModules.Pattern.Singleton<VantorFPSRuntime.SystemModules.PoolManager>;

namespace Tolerance.Game;

/// <summary>Fires the equipped gun. The range's player and the simulator each derive from it, to supply trigger input and present the shots.</summary>
public partial class ShootingSystem : Component
{
    public GunObject? equippedGun;
    /// <summary>Where bullets leave the gun.</summary>
    public Transform firePoint = null!;
    /// <summary>Shots go to the middle of what this camera sees; without one, where the gun points.</summary>
    public Camera? viewportCam { get; private set; }
    public PoolManager? poolManager;
    [NotCloned] public ParticleGroupObject? muzzleParticle;
    [NotCloned] protected AudioClip? customGunFireSound;
    [NotCloned] protected GunTraits traits = GunTraits.Of(GunID.UNASSIGNED);

    public int burstCount = 3, pelletCount = 1;
    /// <summary>Horizontal and vertical pellet spread.</summary>
    public Vector2 pelletSpreadRange = new(-0.1f, 0.1f);
    public int currentBulletCount, magazineMaxBulletCount;
    public FIRING_MODE currentFiringMode;
    /// <summary>Shots per minute, and the seconds between two of them.</summary>
    private float rpm, fireRate;
    private float shellEjectDelay;
    [NotCloned] private readonly ShotInterval interval = new();
    /// <summary>The launcher's grenade.</summary>
    [NotCloned] private PhysicsProjectile? projectile;

    /// <summary>The trigger is held, or a press is still pending.</summary>
    public bool isShootingButtonPressed;
    /// <summary>Reloading or cycling the action; the gun can't fire.</summary>
    public bool isReloading;
    [NotCloned] protected Routine? fireModeCorou, secondaryFireCorou;
    /// <summary>Shots in the current burst.</summary>
    public int continuousShotCount { get; private set; }

    /// <summary>Raised after each shot, for a single listener that presents it.</summary>
    public event Action? OnBulletShotCallback;
    public event Action? OnProjectileShotCallback;
    public event Action<PhysicsBullet>? OnFireBulletCallback;
    public event Action<PhysicsProjectile>? OnFireProjectileCallback;
    /// <summary>What a bullet or a grenade of this shooter has hit.</summary>
    public event Action<Transform>? OnBulletCollisionCallback, OnProjectileCollisionCallback;

    public void SetCameraViewport(Camera? _cam) => viewportCam = _cam;
    public void ClearOnBulletShotEvent() => OnBulletShotCallback = null;
    protected void RaiseBulletShot() => OnBulletShotCallback?.Invoke();

    public virtual void Initialize()
    {
        CheckForPoolManager();
        OnFireBulletCallback += bullet => Relay(bullet, OnBulletCollisionCallback);
        OnFireProjectileCallback += grenade => Relay(grenade, OnProjectileCollisionCallback);
    }

    public PoolManager? GetPoolManager() => poolManager;
    protected void CheckForPoolManager() { if (!poolManager.IsAlive()) poolManager = PoolSingleton.GetRuntimeInstance(); }

    /// <summary>Forwards a projectile's collisions until it returns to its pool.</summary>
    private static void Relay(PhysicsBullet round, Action<Transform>? listeners)
    {
        if (listeners is not null) Subscribe(round, listeners);

        static void Subscribe(PhysicsBullet round, Action<Transform> listeners)
        {
            round.OnCollisionCallback += listeners;
            round.OnBeforePushCallback += Unsubscribe;
            void Unsubscribe()
            {
                round.OnCollisionCallback -= listeners;
                round.OnBeforePushCallback -= Unsubscribe;
            }
        }
    }

    public virtual void EquipGun(GunObject? _gun)
    {
        if (_gun is null) { Log.Error(">>> [EquipGun] ERROR: No gunObject in param"); return; }
        StopFiring();
        ApplyGunStats(_gun);
    }

    /// <summary>Ends firing at once, even in the middle of a burst.</summary>
    public void StopFiring()
    {
        fireModeCorou?.Stop();
        fireModeCorou = null;
        interval.Restart(); // or the next gun would wait for this one's shot as well
        ResetContinuousShotProgress();
        if (lastShootingState) BeginRecovery();
    }

    /// <summary>Reads the firing parameters from the gun's current build.</summary>
    protected void ApplyGunStats(GunObject gun)
    {
        (equippedGun, traits) = (gun, GunTraits.Of(gun.itemID));
        gun.ReCalculateGunStats();
        firePoint = gun.firingPoint;
        ShowMuzzle(gun);
        currentBulletCount = magazineMaxBulletCount = gun.liveStats.magazine;
        currentFiringMode = gun.firingModes.Count > 0 ? gun.firingModes[0].firingMode : FIRING_MODE.AUTO;
        foreach (GunObject.FiringModeData mode in gun.firingModes)
        {
            if (mode.firingMode == FIRING_MODE.BURST) burstCount = mode.burstCount;
            if (mode.gunCategory == GUN_CATEGORY.SHOTGUN) (pelletCount, pelletSpreadRange) = (mode.pelletCount, mode.pelletSpreadRange);
        }
        UpdateGunFireRate();
        SetShellEjectDelay(gun.shellEjectDelay);
        SetProjectile(gun.secondaryBullet);
        customGunFireSound = gun.GetCurrentActiveGunPartData(PART_CATEGORY.MUZZLE)?.customFiringSFX;
        isShootingButtonPressed = isReloading = false;
        secondaryFireCorou?.Stop();
        secondaryFireCorou = null;
        ResetRecoil();
        Log.Info($">>> [EquipGun] Equipped gun: {gun.name}");
        Log.Info($">>> [EquipGun] Fire point: {firePoint.name}, muzzle particle: {muzzleParticle?.name}, bullet count: {currentBulletCount}");
        SetBullet(gun);
    }

    /// <summary>Only logs the bullet: each shot takes it from the gun, and sets its damage and speed at launch.</summary>
    private static void SetBullet(GunObject gun)
    {
        Log.Info($">>> [SetBullet] Called with bullet: {gun.bullet?.name ?? "NULL"}");
        if (gun.bullet is null)
        {
            Log.Error(">>> [SetBullet] ERROR: _bullet parameter is NULL!");
            Log.Error(">>> [EquipGun] ERROR: Bullet was not set properly! (bullet == null)");
            return;
        }
        Log.Info($">>> [EquipGun] Bullet: {gun.bullet.name}, damage: {gun.liveStats.damage}, speed: {gun.CalculateRangeStatForGameplay()}");
        Log.Info(">>> [EquipGun] Gun fully equipped and ready. Bullet setup complete.");
    }

    public void SetShellEjectDelay(float _delay) => shellEjectDelay = _delay;
    public void SetProjectile(PhysicsProjectile? _projectile) => projectile = _projectile;

    private void ShowMuzzle(GunObject gun)
    {
        SceneObject.Destroy(muzzleParticle.IsAlive() ? muzzleParticle.sceneObject : null);
        muzzleParticle = gun.muzzleParticle is null ? null : SceneObject.Instantiate(gun.muzzleParticle, firePoint);
        Util.SetLayerRecursively(muzzleParticle?.sceneObject, gun.sceneObject.layer);
    }

    /// <summary>A gun's rate may change with its parts.</summary>
    public void UpdateGunFireRate()
    {
        rpm = MathF.Max(equippedGun?.liveStats.fireRate ?? 0, 1);
        fireRate = 60 / rpm;
    }

    public virtual void OnShootButtonDown()
    {
        isShootingButtonPressed = true; // set first: the routine reads it as soon as it starts
        fireModeCorou ??= StartRoutine(ShootingProcessEnum());
    }
    public virtual void OnShootButtonUp() => isShootingButtonPressed = false;
    public void OnChangeFiringModeButton() => ChangeFiringMode();

    /// <summary>Cycles to the next fire mode. A burst in progress finishes first.</summary>
    public virtual void ChangeFiringMode()
    {
        if (equippedGun is not { firingModes: { Count: > 0 } modes }) { Log.Info("Current gun does not have a alternate firing mode!"); return; }
        UpdateGunFireRate();
        int current = modes.FindIndex(mode => mode.firingMode == currentFiringMode);
        if (current >= 0 && modes.Count > 1)
        {
            OnShootButtonUp();
            currentFiringMode = modes[(current + 1) % modes.Count].firingMode;
        }
        equippedGun.simulator.ShowSelector(currentFiringMode);
        Log.Info($"Firing Mode: {currentFiringMode}");
    }

    /// <summary>A magazine can be swapped when full; a tube or a crossbow needs room for the round.</summary>
    public bool canReload => equippedGun.IsAlive() && !isReloading
        && (currentBulletCount < magazineMaxBulletCount || !traits.LoadsSingleRounds && magazineMaxBulletCount > 1);

    public virtual void OnReloadButton()
    {
        Log.Info("ONRELOADBUTTON");
        currentBulletCount = magazineMaxBulletCount;
        interval.Restart(); // a gun that is loaded by hand can fire at once
    }

    /// <summary>Adds one round.</summary>
    /// <returns>Whether there is room for another.</returns>
    public virtual bool LoadRound() => (currentBulletCount = Math.Min(currentBulletCount + 1, magazineMaxBulletCount)) < magazineMaxBulletCount;
    /// <summary>Ends the reload without changing the ammo count.</summary>
    public virtual void FinishReload() => isReloading = false;

    public int GetAmmoCount() => currentBulletCount;

    /// <summary>Takes rounds from the magazine, all or none.</summary>
    public bool RemoveAmmo(int _count)
    {
        if (currentBulletCount < _count) return false;
        currentBulletCount -= _count;
        return true;
    }

    private void RegisterContinuousShot() => continuousShotCount++;

    /// <summary>Reports the finished burst to the achievements.</summary>
    public void ResetContinuousShotProgress()
    {
        if (continuousShotCount > 0) AchievementManager.current?.TriggerEvent(AchievementEventType.ShootRounds, continuousShotCount);
        continuousShotCount = 0;
    }

    // Deactivation stops the routines; clear the handles so that the next press starts new ones.
    protected override void OnDisable()
    {
        fireModeCorou = secondaryFireCorou = null;
        isShootingButtonPressed = false;
    }
}
