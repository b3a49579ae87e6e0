using System.Collections;
using System.Numerics;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game;

/// <summary>A range target. It rises, moves according to its type, takes hits through its zones and falls. The range scores the kills.</summary>
public sealed partial class ShootingRangeTarget : Component, IHitOwner
{
    /// <summary>The hinge that rises, falls and rotates, and the carriage that moves it.</summary>
    public Transform motionTarget = null!, carriage = null!;
    /// <summary>Hit zones. The head is worth more. On a melon, the body is any piece that is left.</summary>
    public Collider col = null!;
    public Collider? headshotCol;
    /// <summary>Bullets count only while this is set.</summary>
    public bool enableCollision = true;
    public TargetColorType colorType;
    public bool isBonusType;
    /// <summary>Roams between <see cref="coverPositions"/> when it moves, with <see cref="pvpHealth"/> on top of its health.</summary>
    public bool isPVP;
    public List<Transform> coverPositions = [];
    public int pvpHealth;
    /// <summary>One for each movement type that it supports.</summary>
    public List<TargetTypeSettings> targetTypeSettings = [];
    /// <summary>Keeps to <see cref="overrideTargetSettings"/> whatever type the range asks for.</summary>
    public bool overrideSettings;
    public TargetTypeSettings? overrideTargetSettings;
    /// <summary>The pieces of a melon.</summary>
    public HitPieces? pieces;
    /// <summary>The breakable parts of which it is built, if any. Each is worth one point of health, and a blast explodes them all.</summary>
    public List<FractureParent> fractures = [];
    /// <summary>Scale of a shrinking target with no health left, and with all of it.</summary>
    public float minSize = 0.2f, maxSize = 1;

    public TargetType currentType { get; private set; }
    public TargetTypeSettings currentSettings { get; private set; } = null!;
    public float currentHealth { get; private set; }
    public float maxHealth { get; private set; }
    /// <summary>Can be hit.</summary>
    public bool alive { get; private set; }
    /// <summary>The last bullet struck the head.</summary>
    public bool headshot { get; private set; }
    public bool hasFractureParts => fractures.Count > 0;
    /// <summary>Raised on each kill.</summary>
    [NotCloned] public Action? onDieEvent;
    [NotCloned] private Routine? deadCooldownCorou;

    private static ShootingRangeManager Range => ShootingRangeManager.instance;

    protected override void Awake()
    {
        pieces?.Attach(this);
        if (pieces is not null) return;
        col.sceneObject.AddComponent<RemoteCollider>().Initialize(this);
        headshotCol?.sceneObject.AddComponent<RemoteCollider>().Initialize(this, _headShot: true);
    }

    /// <summary>Switches to another movement type and rises at its rest position.</summary>
    public void ChangeType(TargetType type)
    {
        currentType = type;
        carriage.localPosition = Home;
        SetupTarget(randomizeSettings: false);
    }

    /// <summary>Rises with the settings of its movement type, or with random ones.</summary>
    public void SetupTarget(bool randomizeSettings)
    {
        TargetTypeSettings? settings = overrideSettings ? overrideTargetSettings
            : randomizeSettings ? targetTypeSettings[Rng.Range(0, targetTypeSettings.Count)]
            : targetTypeSettings.Find(settings => settings.type == currentType);
        if (settings is null) { Log.Error($"[SetupTarget {name}] No matching TargetTypeSettings found for {currentType}"); return; }
        (currentSettings, currentType) = (settings, settings.type);
        ApplyCurrentSettings();
    }

    private void ApplyCurrentSettings()
    {
        maxHealth = (pieces?.Count ?? (hasFractureParts ? fractures.Count : currentSettings.maxHealth)) + (isPVP ? pvpHealth : 0);
        standingPose = Angles.ToRotation(currentSettings.PickAliveAngle());
        ComeAlive(0);
    }

    /// <param name="hittable">Whether it can be hit while it still rises.</param>
    public void ComeAlive(float delay, bool hittable = false)
    {
        Kill();
        deadCooldownCorou?.Stop();
        if (currentType == TargetType.POP) DoPopRandomSpawn();
        (currentHealth, headshot, alive) = (maxHealth, false, hittable);
        pieces?.Restore();
        col = pieces?.Remaining ?? col;
        if (colorType == TargetColorType.SHRINKING) ResetSizeAndDecals();
        Raise(delay, () =>
        {
            alive = true;
            StartMoving();
        });
    }

    public void TakeBullet(PhysicsBullet bullet, RemoteCollider zone)
    {
        if (!enableCollision) return;
        headshot = zone.headShot;
        if (!IsMelon()) TakeDamage((Range.fpsController.equippedGun?.GetDamageFallOffMultiplier(bullet.predictedDistance) ?? 1) * bullet.bulletDamage);
        else
        {
            // One piece for each hit, whatever the gun.
            Log.Info($"[ReceiveDamage] {name} is a melon. Checking colliders...");
            pieces!.KnockOff(zone.GetComponent<Collider>()!, bullet.transform.forward);
            col = pieces.Remaining ?? col;
            TakeDamage(1);
        }
        Range.fpsController.ToggleCrosshairHit();
    }

    // A blast keeps the last bullet's headshot flag, so it may count as a headshot too.
    public void ReceiveDamage(float damage, RemoteCollider zone)
    {
        for (int hits = 0; alive && hits < damage && pieces?.Remaining is { } piece; hits++) pieces.KnockOff(piece, Vector3.UnitY);
        TakeDamage(damage);
        foreach (FractureParent part in fractures) part.Explosion();
        Range.fpsController.ToggleCrosshairHit();
    }

    private void TakeDamage(float damage)
    {
        Log.Info($"CURRENT DAMAGE : {damage}");
        if (!alive) return;
        currentHealth -= headshot ? damage * RemoteCollider.HeadshotFactor : damage;
        Log.Info($"CURRENT HEALTH : {currentHealth}");
        if (headshot) AudioManager.instance.PlayHeadshotHitSFX();
        if (Range.scoresHits)
        {
            AddScore();
            AddScoreBonusMutiplier();
        }
        if (colorType == TargetColorType.SHRINKING) ReSizeTarget();
        if (currentHealth > 0) return;
        alive = false;
        // A hostage stays standing. The range is told last, because it may raise this target again.
        if (IsPositiveID() && !Range.IsScoringColorType(colorType)) Kill(); else DoDieAnim(instant: false);
        Range.OnTargetKilled(this);
        onDieEvent?.Invoke();
    }

    public bool IsMelon() => colorType == TargetColorType.WATERMELON;
    /// <summary>A figure that must be told apart, armed or not.</summary>
    public bool IsPositiveID() => colorType is TargetColorType.POSITIVEID or TargetColorType.NEGATIVEID;
    public void AddScore() => Range.AddScore(currentSettings.baseScore);
    public void AddScoreBonusMutiplier() => Range.UpdateScoreBonusMultiplier(renew: true);

    /// <summary>Lowers it without counting a kill.</summary>
    public void LayDown()
    {
        if (!alive) return;
        alive = false;
        DoDieAnim(instant: false);
    }

    /// <summary>Runs a callback after the respawn delay, to raise this target or its group.</summary>
    public void StartDeadCooldown(Action onAliveEvent)
    {
        deadCooldownCorou?.Stop();
        deadCooldownCorou = StartRoutine(WaitOnGround(onAliveEvent));
    }

    private IEnumerator WaitOnGround(Action then)
    {
        yield return new WaitSeconds(currentSettings.deadCooldown);
        then();
    }

    private void ReSizeTarget() => col.transform.localScale = new(float.Lerp(minSize, maxSize, Math.Clamp(currentHealth / maxHealth, 0, 1)));

    /// <summary>Restores its size and removes its bullet holes.</summary>
    private void ResetSizeAndDecals()
    {
        col.transform.localScale = Vector3.One;
        foreach (AutoPush mark in col.sceneObject.GetComponentsInChildren<AutoPush>(includeInactive: true)) mark.PushNow();
    }
}
