using System.Collections;
using System.Numerics;
using Tolerance.Engine.Audio;
using Tolerance.Engine.Navigation;
using Tolerance.Game.Guns;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game;

/// <summary>
/// The duel bot. It moves between cover points and fires at a player within its view cone and line of sight. Its spread grows with sustained fire, and its aim
/// lags behind a moving target.
/// </summary>
public sealed class SimpleAI : Component, IHitOwner
{
    private const float WalkSpeed = 1.5f, RunSpeed = 3.3f, TurnSpeed = 210, EyeHeight = 1.62f, ArmsLength = 0.9f, ReloadSeconds = 2.4f;
    /// <summary>Reaction time in seconds, and the rate at which the aim tracks the player.</summary>
    private const float ReactionSeconds = 0.32f, FollowRate = 5;
    /// <summary>The distance beyond which the miss radius stops growing; the spread added per shot, and its limit.</summary>
    private const float MaxSpreadDistance = 7, SpreadPerShot = 0.12f, MaxSpreadGrowth = 1.8f;

    [NotCloned] private DuelBody body = null!;
    [NotCloned] private GunObject botGunObject = null!;
    [NotCloned] private Transform[] covers = [];
    /// <summary>For each cover point, whether the player was visible from it.</summary>
    [NotCloned] private bool[] playerDetected = [];
    [NotCloned] private AudioSource botSoundSource = null!;
    [NotCloned] private float stamina, accuracy, attackRange, spreadGrowth;
    [NotCloned] private int cover, rounds;
    [NotCloned] private bool forceShoot, hurried;
    [NotCloned] private Vector3 aim;

    private static DuelBotEntry Table => GameTables.Shipped.Duels.Bot;
    private static FPSController Player => ShootingRangeManager.instance.fpsController;

    public float healthPoints { get; private set; }
    public bool isAlive => healthPoints > 0;
    /// <summary>The current state, for tests and debugging.</summary>
    public string currentState { get; private set; } = "Idle";
    /// <summary>Raised when its health changes.</summary>
    [NotCloned] public Action? HealthChanged;

    /// <summary>Resets the bot and places it at a random cover point.</summary>
    public void InitializeBot(DuelBody botBody, GunObject held, Transform[] coverPoints, float skill, float sight)
    {
        (body, botGunObject, covers, accuracy, attackRange) = (botBody, held, coverPoints, skill, sight);
        (healthPoints, stamina, rounds, forceShoot) = (Table.MaxHealthPoints, Table.MaxStamina, botGunObject.liveStats.magazine, true);
        playerDetected = new bool[covers.Length];
        cover = Rng.Range(0, covers.Length);
        transform.SetPositionAndRotation(covers[cover].position, covers[cover].rotation);
        botSoundSource = sceneObject.AddComponent<AudioSource>();
        body.ReportTo(this);
    }

    public void MoveOrAttack() => StartRoutine(Think());

    /// <summary>Stops the bot at the end of a round.</summary>
    public void StopBot()
    {
        StopAllRoutines();
        if (isAlive) body.Aim(false, null);
    }

    private IEnumerator Think()
    {
        while (true)
        {
            playerDetected[cover] = DetectPlayer();
            if (playerDetected[cover] && (forceShoot || Rng.Value > 0.5f))
            {
                forceShoot = false;
                yield return AttackSequence();
                yield return new WaitSeconds(Table.DecisionDelay);
                continue;
            }
            forceShoot = true;
            if (stamina >= 1) { stamina--; yield return PatrolWithWaypoints(); }
            yield return PauseAtWaypoint();
        }
    }

    protected override void Update()
    {
        if (!isAlive) return;
        stamina = MathF.Min(stamina + Table.StaminaReplenishRate * Time.deltaTime, Table.MaxStamina);
        spreadGrowth = MathF.Max(0, spreadGrowth - Time.deltaTime * 2.5f);
        aim = Vector3.Lerp(aim, Chest, 1 - MathF.Exp(-FollowRate * Time.deltaTime));
    }

    private static Vector3 Chest => Player.fpsMainCam.transform.position - new Vector3(0, 0.22f, 0);
    private Vector3 Eye => transform.position + new Vector3(0, EyeHeight, 0);

    /// <summary>Whether the player is in range, in the view cone and in line of sight.</summary>
    public bool DetectPlayer()
    {
        Vector3 direction = Player.fpsMainCam.transform.position - Eye;
        float distance = direction.Length();
        if (distance > attackRange || Vector3.Dot(direction / distance, transform.forward) < MathF.Cos(Table.ConeWidth * MathF.PI / 180)) return false;
        // The ray is shortened at both ends to skip the bot's own gun and the player's body.
        direction /= distance;
        return !Physics.Raycast(Eye + direction * ArmsLength, direction, distance - ArmsLength - 1, out _, Layers.All, TriggerQuery.Ignore);
    }

    /// <summary>Moves to a nearby cover point, preferring those with a view of the player. Runs when hit.</summary>
    private IEnumerator PatrolWithWaypoints()
    {
        int from = cover;
        int[] near = [.. Enumerable.Range(0, covers.Length).Where(i => i != from)
            .OrderBy(i => Vector3.Distance(covers[i].position, covers[from].position) * (playerDetected[i] ? 0.6f : 1)).Take(4)];
        var path = new NavMeshPath();
        for (int tries = 0; tries < 6 && path.status != PathStatus.Complete; tries++)
            NavMeshVolume.FindPath(transform.position, covers[cover = near[Rng.Range(0, near.Length)]].position, path);
        if (path.status != PathStatus.Complete) { cover = from; yield break; }
        List<Vector3> corners = path.corners;
        (currentState, hurried) = ("Walk", false);
        body.Aim(false, null);
        float speed = 0;
        foreach (Vector3 corner in corners)
            while (Vector3.Distance(transform.position, corner) is > 0.05f and var left)
            {
                Vector3 ahead = (corner - transform.position) / left;
                float wanted = hurried ? RunSpeed : WalkSpeed;
                if (corner == corners[^1]) wanted = MathF.Min(wanted, 0.2f + left * 3);
                speed = TurnTo(ahead) < 50 ? MathF.Min(speed + 5 * Time.deltaTime, wanted) : MathF.Max(0, speed - 8 * Time.deltaTime);
                transform.position += ahead * MathF.Min(speed * Time.deltaTime, left);
                yield return null;
            }
    }

    /// <summary>Waits in cover until the pause ends or the player is spotted.</summary>
    private IEnumerator PauseAtWaypoint()
    {
        currentState = "Idle";
        float until = Time.time + Table.PauseDuration, seen = 0;
        Vector3 outward = covers[cover].forward;
        while (Time.time < until && seen < ReactionSeconds)
        {
            TurnTo(outward);
            if (DetectPlayer()) seen += Time.deltaTime;
            yield return null;
        }
        if (seen >= ReactionSeconds) Log.Info("during pause detect player");
    }

    private IEnumerator AttackSequence()
    {
        currentState = "Shoot";
        aim = Chest;
        while (TurnTo(Chest - transform.position) > 2)
        {
            body.Aim(true, Chest);
            yield return null;
        }
        for (float ready = Time.time + ReactionSeconds; Time.time < ready;) { TrackAim(); yield return null; }
        for (int left = BurstLength(); left > 0 && DetectPlayer(); left--)
        {
            ShootAtPlayer();
            for (float next = Time.time + 60 / MathF.Max(botGunObject.baseStats.fireRate, 30); Time.time < next;) { TrackAim(); yield return null; }
            // Thrown weapons need no reload.
            if (IsThrower || --rounds > 0) continue;
            body.Reload();
            yield return new WaitSeconds(ReloadSeconds);
            rounds = botGunObject.liveStats.magazine;
            break;
        }
        body.Aim(false, null);
    }

    private void TrackAim()
    {
        TurnTo(aim - transform.position);
        body.Aim(true, aim);
    }

    private bool IsThrower => GunTraits.Of(botGunObject.itemID).IsThrown;

    /// <summary>Metres up to which the gun is aimed at full accuracy.</summary>
    private float EffectiveRange => IsThrower ? 12 : botGunObject.category switch
    {
        GUN_CATEGORY.SNIPER_RIFLE => 160, GUN_CATEGORY.SHOTGUN => 20, GUN_CATEGORY.PISTOL => 30, _ => 80,
    };

    private int BurstLength() => botGunObject switch
    {
        { itemID: GunID.MK47 } => 3,
        { itemID: GunID.M1911 } => Rng.Range(4, 7),
        { itemID: GunID.CROSSBOW } or { category: GUN_CATEGORY.SHOTGUN } => 1,
        { category: GUN_CATEGORY.SNIPER_RIFLE } => Rng.Range(1, 5),
        _ => Rng.Range(3, 15),
    };

    private void ShootAtPlayer()
    {
        // A blade is thrown from head height.
        Vector3 muzzle = IsThrower ? Eye : body.muzzle, direction = aim - muzzle;
        // Spawn the projectile beyond the hands, or an arrow would hit them.
        muzzle += Vector3.Normalize(direction) * MathF.Max(0, ArmsLength - Vector3.Dot(muzzle - Eye, Vector3.Normalize(direction)));
        float distance = direction.Length(), spread = MathF.Min(1 - accuracy, 0.1f) * MathF.Min(distance, MaxSpreadDistance) * (1 + spreadGrowth);
        spread *= MathF.Sqrt(MathF.Max(1, distance / EffectiveRange));
        Transform frame = transform;
        int pellets = botGunObject.category == GUN_CATEGORY.SHOTGUN ? Math.Max(1, botGunObject.firingModes[0].pelletCount) : 1;
        for (int i = 0; i < pellets; i++)
        {
            Vector2 off = i == 0 && pellets > 1 ? default : Rng.InsideUnitCircle * spread;
            Launch(muzzle, Vector3.Normalize(direction + frame.right * off.X + Vector3.UnitY * off.Y), distance);
        }
        spreadGrowth = MathF.Min(spreadGrowth + SpreadPerShot, MaxSpreadGrowth);
        body.Fire();
        PlayShotSound(distance);
    }

    private void Launch(Vector3 from, Vector3 direction, float distance)
    {
        PoolManager? pool = Player.poolManager;
        if (pool?.CreateOrPop<PhysicsBullet>(botGunObject.bullet, from, Angles.Look(direction, Vector3.UnitY), pool.transform) is not { } bullet) return;
        bullet.bulletDamage = botGunObject.liveStats.damage * botGunObject.GetDamageFallOffMultiplier(distance);
        bullet.bulletSpeed = botGunObject.CalculateRangeStatForGameplay();
        (bullet.predictedDistance, bullet.bulletAliveDuration) = (distance, 5);
        bullet.ApplySpeed(direction);
    }

    /// <summary>Plays the shot, attenuated by distance and panned toward the bot.</summary>
    private void PlayShotSound(float distance)
    {
        const float near = 5, faint = 100;
        Transform ear = Player.fpsMainCam.transform;
        botSoundSource.volume = 1 - 0.9f * Math.Clamp((distance - near) / (faint - near), 0, 1);
        botSoundSource.panStereo = Vector3.Dot(Vector3.Normalize(transform.position - ear.position), ear.right);
        botSoundSource.PlayOneShot(botGunObject.GetCurrentActiveGunPartData(PART_CATEGORY.MUZZLE)?.customFiringSFX
            ?? AudioManager.instance.GetGunFireAudio(botGunObject.itemID));
    }

    /// <returns>The remaining angle in degrees.</returns>
    private float TurnTo(Vector3 direction)
    {
        float now = transform.eulerAngles.Y, left = Angles.Delta(now, MathF.Atan2(direction.X, direction.Z) * Angles.ToDegrees),
            maxStep = TurnSpeed * Time.deltaTime;
        transform.rotation = Angles.ToRotation(0, now + Math.Clamp(left, -maxStep, maxStep), 0);
        return MathF.Abs(left);
    }

    public void TakeBullet(PhysicsBullet bullet, RemoteCollider zone) =>
        TakeDamage((Player.equippedGun?.GetDamageFallOffMultiplier(bullet.predictedDistance) ?? 1) * bullet.bulletDamage,
            zone.headShot, bullet.transform.forward);

    public void ReceiveDamage(float damage, RemoteCollider zone) =>
        TakeDamage(damage, false, Vector3.Normalize(transform.position - Player.transform.position));

    private void TakeDamage(float damage, bool headshot, Vector3 direction)
    {
        if (!isAlive || Player.pvpPlayerData.currentHealth <= 0) return;
        if (headshot) damage *= RemoteCollider.HeadshotFactor;
        Log.Info($"{(headshot ? "headshot" : "body")} damage {damage}");
        healthPoints = MathF.Round(healthPoints - damage);
        hurried = true;
        Player.ToggleCrosshairHit();
        HealthChanged?.Invoke();
        if (isAlive) { body.Flinch(direction); return; }
        StopAllRoutines();
        currentState = "Die";
        body.Fall(direction);
        if (headshot) AchievementManager.instance.TriggerEvent(AchievementEventType.HeadshotKill, 1);
    }
}
