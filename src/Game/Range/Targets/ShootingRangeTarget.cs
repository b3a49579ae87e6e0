using System.Collections;
using System.Numerics;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game;

/// <summary>
/// A target of a range. It stands up, moves as its type says, takes hits through its zones and falls. What a kill is worth is for the
/// range's rules.
/// </summary>
public sealed partial class ShootingRangeTarget : Component, IHitOwner
{
    private const float MinSize = 0.2f;

    /// <summary>Stands up, falls and turns; and what goes from place to place with it.</summary>
    public Transform motionTarget = null!, carriage = null!;
    /// <summary>Hit zones. The head is worth more.</summary>
    public Collider col = null!;
    public Collider? headshotCol;
    public TargetColorType colorType;
    public bool isBonusType;
    /// <summary>Between these it runs when it moves; without any it goes to and fro.</summary>
    public List<Transform> coverPositions = [];
    /// <summary>One for each way in which it can move.</summary>
    public List<TargetTypeSettings> targetTypeSettings = [];
    /// <summary>What it loses bit by bit, if it is made of pieces.</summary>
    public HitPieces? pieces;

    public TargetType currentType { get; private set; }
    public TargetTypeSettings currentSettings { get; private set; } = null!;
    public float currentHealth { get; private set; }
    public float maxHealth { get; private set; }
    /// <summary>Can be hit.</summary>
    public bool alive { get; private set; }
    /// <summary>The last bullet struck the head.</summary>
    public bool headshot { get; private set; }
    /// <summary>Told of each kill.</summary>
    [NotCloned] public Action? onDieEvent;
    [NotCloned] private Routine? deadCooldownCorou;

    protected override void Awake()
    {
        pieces?.Attach(this);
        if (pieces is not null) return;
        col.sceneObject.AddComponent<RemoteCollider>().owner = this;
        if (headshotCol?.sceneObject.AddComponent<RemoteCollider>() is { } head) (head.owner, head.headShot) = (this, true);
    }

    /// <summary>Takes up another way to move, and stands up in it.</summary>
    public void ChangeType(TargetType type)
    {
        Choose(targetTypeSettings.Find(settings => settings.type == type) ?? targetTypeSettings[0]);
        if (currentType == TargetType.POP) DoPopRandomSpawn(); else carriage.localPosition = Home;
        ComeAlive(0);
    }

    /// <summary>Stands up in any of its ways to move.</summary>
    public void SetupTarget()
    {
        Choose(targetTypeSettings[Chance.Range(0, targetTypeSettings.Count)]);
        ComeAlive(0);
    }

    /// <summary>Lies down, ready to be called up in a way to move.</summary>
    public void LieReady(TargetTypeSettings settings)
    {
        Choose(settings);
        alive = false;
        DoDieAnim(instant: true);
    }

    private void Choose(TargetTypeSettings settings)
    {
        (currentSettings, currentType) = (settings, settings.type);
        maxHealth = pieces?.Count ?? settings.maxHealth;
    }

    /// <param name="hittable">Whether it can be hit while it still rises.</param>
    public void ComeAlive(float delay, bool hittable = false)
    {
        Kill();
        deadCooldownCorou?.Stop();
        (currentHealth, headshot, alive) = (maxHealth, false, hittable);
        pieces?.Restore();
        if (colorType == TargetColorType.SHRINKING) Renew();
        Raise(delay, () =>
        {
            alive = true;
            StartMoving();
        });
    }

    public void TakeBullet(PhysicsBullet bullet, RemoteCollider zone)
    {
        if (!alive) return;
        headshot = zone.headShot;
        FPSController shooter = ShootingRangeManager.instance.fpsController;
        if (pieces is null) TakeDamage((shooter.equippedGun?.GetDamageFallOffMultiplier(bullet.predictedDistance) ?? 1) * bullet.bulletDamage);
        else Chip(bullet.transform.position, bullet.transform.forward);
    }

    // A blast keeps the last bullet's aim: it may count as a headshot too.
    public void ReceiveDamage(float damage, RemoteCollider zone)
    {
        if (!alive) return;
        if (pieces is null) TakeDamage(damage); else Chip(transform.position, Vector3.UnitY);
    }

    /// <summary>One piece for each hit, whatever the gun.</summary>
    private void Chip(Vector3 at, Vector3 way)
    {
        pieces!.KnockOff(at, way);
        TakeDamage(1);
    }

    private void TakeDamage(float damage)
    {
        ShootingRangeManager range = ShootingRangeManager.instance;
        currentHealth -= headshot && pieces is null ? damage * RemoteCollider.HeadshotFactor : damage;
        range.fpsController.ToggleCrosshairHit();
        if (headshot && pieces is null) AudioManager.instance.PlayHeadshotHitSFX();
        range.OnTargetHit(this);
        if (colorType == TargetColorType.SHRINKING) ReSizeTarget();
        if (currentHealth > 0) return;
        alive = false;
        if (range.TargetPopped(this)) DoDieAnim(instant: false);
        onDieEvent?.Invoke();
    }

    /// <summary>Out of play, without a kill.</summary>
    public void LayDown()
    {
        if (!alive) return;
        alive = false;
        DoDieAnim(instant: false);
    }

    /// <summary>After its time on the ground it comes back, or has its whole group come back.</summary>
    public void StartDeadCooldown(Action then)
    {
        deadCooldownCorou?.Stop();
        deadCooldownCorou = StartRoutine(WaitOnGround(then));
    }

    private IEnumerator WaitOnGround(Action then)
    {
        yield return new WaitSeconds(currentSettings.deadCooldown);
        then();
    }

    // The less is left of it, the smaller it is.
    private void ReSizeTarget() => col.transform.localScale = new(MinSize + (1 - MinSize) * Math.Clamp(currentHealth / maxHealth, 0, 1));

    /// <summary>At its full size, without the holes of its last life.</summary>
    private void Renew()
    {
        col.transform.localScale = Vector3.One;
        foreach (AutoPush mark in col.sceneObject.GetComponentsInChildren<AutoPush>(includeInactive: true)) mark.PushNow();
    }
}
