/*
 * Drives the duel opponent as a chain of routines: MoveOrAttack picks a patrol, a pause or an
 * attack, and the routine it starts calls MoveOrAttack again when done. AssignBotPresetStats must
 * come first, since it creates the gun and the body that the rest relies on; InitializeBot then
 * readies the first round, and StopBot followed by ResetBot the later ones. Update refreshes
 * whether the player is in view, which the decisions read. Hits arrive through TakeBullet and
 * ReceiveDamage, and a fatal one breaks the chain and reports the win.
 */
using System.Collections;
using System.Numerics;
using Tolerance.Engine.Audio;
using Tolerance.Engine.Navigation;
using Tolerance.Game.Guns;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game;

/// <summary>
/// The computer opponent of a duel. It patrols between waypoints, turns to a player whom it sees in the cone ahead of it, and fires a burst. Its accuracy is
/// that of the chosen preset.
/// </summary>
public class SimpleAI : Component, IHitOwner
{
    private const float ArrivalDistance = 1, FacingAngle = 2, MaxSpread = 0.1f, BulletSeconds = 5, EyeHeight = 1.62f, ArmsLength = 0.9f;
    /// <summary>The heading from which a pausing bot watches the player's side.</summary>
    private const float WatchHeading = 180;

    public NavMeshAgent agent = null!;
    public AudioSource botSoundSource = null!;
    public Transform[] waypoints = [];
    /// <summary>Distances at which its shots are loudest and faintest.</summary>
    public float minDistance = 5, maxDistance = 100;
    /// <summary>Makes a body that holds a build.</summary>
    [NotCloned] public Func<GunBuild, Transform, DuelBody> makeBody = null!;

    [NotCloned] private DuelBody? body;
    [NotCloned] private PoolManager? poolManager;
    /// <summary>For each waypoint, whether the player was in range when the bot was last there.</summary>
    [NotCloned] private readonly Dictionary<int, bool> playerDetected = [];
    /// <summary>
    /// The waypoint the bot walks to next or stands at; it moves on at arrival, before the next
    /// walk begins.
    /// </summary>
    [NotCloned] private int currentWaypointIndex;
    /// <summary>
    /// forceShoot makes the next decision an attack if the player is in view. isStaminaReplenishing
    /// keeps a second refill routine from starting.
    /// </summary>
    [NotCloned] private bool movingForward = true, playerInAttackRange, forceShoot, isStaminaReplenishing;
    /// <summary>
    /// In walks: a patrol costs 1, and fractions build up while it refills.
    /// </summary>
    [NotCloned] private float currentStamina;
    /// <summary>
    /// Set before TakeDamage, which hands it to the body for the flinch or the fall.
    /// </summary>
    [NotCloned] private Vector3 hitDirection;

    [field: NotCloned] public BotPreset selectedBotPreset { get; private set; } = null!;
    /// <summary>Its gun's statistics. The gun that is seen belongs to the body.</summary>
    [field: NotCloned] public GunObject? botGunObject { get; private set; }
    [field: NotCloned] public float healthPoints { get; private set; }
    /// <summary>"Idle", "Walk", "Shoot" or "Die".</summary>
    [field: NotCloned] public string currentState { get; private set; } = "";
    /// <summary>Whether the last hit was to the head.</summary>
    [field: NotCloned] public bool HeadShot { get; private set; }
    /// <summary>Whether it accepts hits.</summary>
    [field: NotCloned] public bool enableCollision { get; private set; }
    public bool isAlive => healthPoints > 0;

    private static DuelBotEntry Table => GameTables.Shipped.Duels.Bot;
    private static ShootingRangeManager Range => ShootingRangeManager.instance;
    private static FPSController Player => Range.fpsController;
    private static Vector3 PlayersChest => Player.fpsMainCam.transform.position - new Vector3(0, 0.22f, 0);
    private Vector3 Eye => transform.position + new Vector3(0, EyeHeight, 0);

    /// <summary>
    /// Keeps the pool it has while that is alive, and asks the player for one otherwise.
    /// </summary>
    protected virtual void CheckForPoolManager() => poolManager = poolManager.IsAlive() ? poolManager : Player.GetPoolManager();

    /// <summary>Takes on the opponent that was chosen for this duel, and its gun.</summary>
    public void AssignBotPresetStats()
    {
        // Taking the preset anew also drops what TempAccuracyAdjust has added, because that
        // changes the bot's own copy.
        selectedBotPreset = PVPEventManager.instance.selectedBotPreset;
        LoadAndDisplayBotGun();
    }

    private void LoadAndDisplayBotGun() => EquipGunToBot(GunManager.instance.SpawnShootingRangeGun(selectedBotPreset.Gun));

    /// <summary>Makes it more accurate for the rest of this duel.</summary>
    public void TempAccuracyAdjust() =>
        selectedBotPreset = selectedBotPreset with { botAccuracy = selectedBotPreset.botAccuracy + GameTables.Shipped.Duels.TempAccIncrement };

    private void EquipGunToBot(GunObject? gun)
    {
        // Without a gun the bot keeps its previous gun and body.
        if (gun is null) { Log.Error("No gun to equip."); return; }
        if (botGunObject.IsAlive()) SceneObject.Destroy(botGunObject.sceneObject);
        if (body.IsAlive()) SceneObject.Destroy(body.sceneObject);
        botGunObject = gun;
        gun.transform.SetParent(transform);
        // Inactive because it just supplies statistics, sounds and the bullet; the body shows its
        // own gun made from the same build.
        gun.sceneObject.SetActive(false);
        body = makeBody(gun.build, transform);
        body.ReportTo(this);
    }

    /// <summary>Before the first round.</summary>
    public void InitializeBot()
    {
        // Health is filled before ResetBot, which draws it on the bar.
        PrepareRound();
        ResetBot();
        Range.enemyNameDisplay.text = selectedBotPreset.botName;
    }

    /// <summary>Stops it at the end of a round, and makes it whole.</summary>
    public void StopBot()
    {
        // Stops the routines first, or a pending decision could set the bot moving again between
        // the rounds.
        StopAllRoutines();
        StopMovementAndAnimation(isDead: false);
        PrepareRound();
    }

    /// <summary>
    /// The refill flag is cleared here because StopAllRoutines can cut the refill off before it
    /// does so itself; left set, it would block refilling for good. With forceShoot on, the first
    /// decision is an attack if the player is in view.
    /// </summary>
    private void PrepareRound()
    {
        (healthPoints, currentStamina, isStaminaReplenishing) = (Table.MaxHealthPoints, Table.MaxStamina, false);
        (enableCollision, forceShoot, movingForward) = (true, true, Rng.Value <= 0.5f);
        CheckForPoolManager();
    }

    /// <summary>Puts it at a random waypoint for the next round.</summary>
    public void ResetBot()
    {
        // The bot is placed before it stands up, so the body rises at the new waypoint. Setting
        // "Idle" then lowers a gun that StopBot has left raised.
        RandomSpawnPoint();
        body!.Stand();
        UpdateAnimationState("Idle");
        ResetHealthBar();
    }

    private void RandomSpawnPoint()
    {
        currentWaypointIndex = Rng.Range(0, waypoints.Length);
        Transform spawn = waypoints[currentWaypointIndex];
        agent.Warp(spawn.position);
        transform.rotation = spawn.rotation;
        // Comes after the rotation, since the view cone depends on the way the bot faces.
        RecordDetection();
    }

    protected override void Update() { if (isAlive) DetectPlayer(); }

    /// <summary>Looks for the player within range and in the cone ahead. Cover hides nobody.</summary>
    private void DetectPlayer()
    {
        Vector3 toPlayer = Player.fpsMainCam.transform.position - Eye;
        float distance = toPlayer.Length();
        // The dot product of two unit vectors is the cosine of the angle between them, so
        // ConeWidth is measured from the middle to the edge. A width of 60 would accept a cosine
        // above 0.5, less than 60 degrees to either side. Height counts too.
        playerInAttackRange = distance <= Table.AttackRange
            && Vector3.Dot(transform.forward, toPlayer / distance) > MathF.Cos(Table.ConeWidth * Angles.ToRadians);
    }

    private void RecordDetection()
    {
        // Looks again instead of using the last frame's result, as the bot may just have been
        // moved or turned.
        DetectPlayer();
        playerDetected[currentWaypointIndex] = playerInAttackRange;
    }

    /// <summary>Decides what to do next. Every action ends in another decision.</summary>
    public void MoveOrAttack()
    {
        if (!isAlive) return;
        RecordDetection();
        // After a walk or a pause the attack is forced; after an attack it is an even chance.
        // Without the player in view both branches lead to a walk or a pause.
        if (forceShoot || Rng.Value > 0.5f) HandleAttackOrMove(); else HandleMovementOrPause();
        // With full stamina the routine ends at once. The flag prevents two from running together
        // and doubling the rate.
        if (!isStaminaReplenishing) StartRoutine(StaminaReplenishRoutine());
    }

    private void HandleAttackOrMove()
    {
        if (!playerInAttackRange) { HandleMovementOrPause(); return; }
        AttackPlayer();
        forceShoot = false;
    }

    private void AttackPlayer()
    {
        // Halts the agent, so that it does not walk on while the bot turns and fires.
        StopMovementAndAnimation(isDead: false);
        StartRoutine(AttackSequence());
    }

    private void HandleMovementOrPause()
    {
        // With 2.5 left the bot can walk twice; the remaining 0.5 is too little, so it pauses
        // until the refill reaches 1.
        if (currentStamina >= 1)
        {
            currentStamina--;
            PatrolWithWaypoints();
        }
        else StartRoutine(PauseAtWaypoint());
        forceShoot = true;
    }

    private IEnumerator StaminaReplenishRoutine()
    {
        isStaminaReplenishing = true;
        while (currentStamina < Table.MaxStamina)
        {
            yield return null;
            currentStamina = MathF.Min(currentStamina + Table.StaminaReplenishRate * Time.deltaTime, Table.MaxStamina);
        }
        isStaminaReplenishing = false;
    }

    private void PatrolWithWaypoints()
    {
        agent.isStopped = false;
        // Right after a spawn this is the waypoint the bot already stands at, so the routine
        // arrives at once, picks the next one and pauses.
        agent.SetDestination(waypoints[currentWaypointIndex].position);
        TriggerWalkAnimation();
        StartRoutine(DetermineNextWaypointCoroutine());
    }

    /// <summary>
    /// Leaves a walk that is under way alone, and keeps a dead bot down.
    /// </summary>
    public void TriggerWalkAnimation() { if (currentState is not ("Walk" or "Die")) UpdateAnimationState("Walk"); }

    /// <summary>At the current waypoint, chooses the next one and pauses.</summary>
    private IEnumerator DetermineNextWaypointCoroutine()
    {
        while (agent.pathPending || Vector3.Distance(transform.position, waypoints[currentWaypointIndex].position) >= ArrivalDistance) yield return null;
        currentWaypointIndex = NextWaypoint();
        RecordDetection();
        yield return PauseAtWaypoint();
    }

    /// <summary>A waypoint from which the player was seen, or the next one along the row, which is walked back and forth.</summary>
    private int NextWaypoint()
    {
        foreach ((int index, bool detected) in playerDetected) if (detected && index != currentWaypointIndex) return index;
        // Turns round at either end: with four waypoints, going forward from 3 leads to 2. The row
        // needs at least two, or the result would lie outside it.
        if (movingForward ? currentWaypointIndex == waypoints.Length - 1 : currentWaypointIndex == 0) movingForward = !movingForward;
        return currentWaypointIndex + (movingForward ? 1 : -1);
    }

    private IEnumerator PauseAtWaypoint()
    {
        agent.isStopped = true;
        UpdateAnimationState("Idle");
        // Update keeps this value current while the bot walks, so it tells what the bot sees now.
        if (playerInAttackRange)
        {
            Log.Info("during pause detect player");
            yield return RotateTowardsPlayerCoroutine();
        }
        else
        {
            float left;
            while (MathF.Abs(left = Angles.Delta(transform.eulerAngles.Y, WatchHeading)) > FacingAngle)
            {
                // Here RotationTime acts as degrees per second: 90 would give 1.8 degrees in a
                // frame of 0.02 seconds. The clamp keeps the last step from overshooting the
                // heading.
                float step = Table.RotationTime * Time.deltaTime;
                transform.rotation = Angles.ToRotation(0, transform.eulerAngles.Y + Math.Clamp(left, -step, step), 0);
                yield return null;
            }
            transform.rotation = Angles.ToRotation(0, WatchHeading, 0);
        }
        yield return new WaitSeconds(Table.PauseDuration);
        agent.isStopped = false;
        // Continues the chain; without this call the bot would stand still for the rest of the
        // round.
        MoveOrAttack();
    }

    private IEnumerator AttackSequence()
    {
        yield return RotateTowardsPlayerCoroutine();
        // Starts once the turn has ended with the gun fully raised. Death or the end of the round
        // stops the whole sequence at whichever step it has reached.
        yield return ShootBurst(BurstLength(), botGunObject!.baseStats.fireRate);
        yield return new WaitSeconds(Table.DecisionDelay);
        MoveOrAttack();
    }

    /// <summary>
    /// Named guns are matched before categories. The upper bounds are exclusive, so the M1911 fires
    /// 4 to 6 shots, a sniper rifle 1 to 4 and the guns not listed 3 to 14.
    /// </summary>
    private int BurstLength() => botGunObject switch
    {
        { itemID: GunID.MK47 } => 3,
        { itemID: GunID.M1911 } => Rng.Range(4, 7),
        { itemID: GunID.CROSSBOW } or { category: GUN_CATEGORY.SHOTGUN } => 1,
        { category: GUN_CATEGORY.SNIPER_RIFLE } => Rng.Range(1, 5),
        _ => Rng.Range(3, 15),
    };

    private IEnumerator RotateTowardsPlayerCoroutine()
    {
        while (true)
        {
            // Height is removed so that the bot turns upright; the vertical aim is left to the
            // body.
            Quaternion facing = Angles.Look((PlayersChest - transform.position) with { Y = 0 }, Vector3.UnitY);
            bool faces = Angles.Between(transform.rotation, facing) <= FacingAngle;
            // Here RotationTime is the share of the remaining angle that is closed per second, so
            // the turn slows as it nears the player. Within FacingAngle it snaps, which lets the
            // loop end.
            transform.rotation = faces ? facing : Quaternion.Slerp(transform.rotation, facing, MathF.Min(Table.RotationTime * Time.deltaTime, 1));
            body!.Aim(true, PlayersChest);
            if (faces && body.isRaised) yield break; // or the first shot would leave a lowered gun
            yield return null;
        }
    }

    private IEnumerator ShootBurst(int repeatShots, float fireRate)
    {
        for (int shot = 0; shot < repeatShots; shot++)
        {
            // Repeated for each shot, as it also gives the body the player's present position to
            // aim at.
            UpdateAnimationState("Shoot");
            ShootAtPlayer();
            // The fire rate is in shots per minute and must not be zero: 600 gives 0.1 seconds.
            // The wait follows the last shot too.
            yield return new WaitSeconds(60 / fireRate);
        }
    }

    private void ShootAtPlayer()
    {
        // Aims at where the player is now, without leading. A muzzle 0.6 m ahead of the eye along
        // the shot has its projectiles start 0.3 m further on, to make up ArmsLength.
        Vector3 firePoint = body!.muzzle, direction = Vector3.Normalize(PlayersChest - firePoint);
        // Projectiles start beyond the hands, or an arrow would hit them.
        firePoint += direction * MathF.Max(0, ArmsLength - Vector3.Dot(firePoint - Eye, direction));
        // A shotgun's first pellet flies straight at the player and the others stray; the single
        // projectile of another gun strays as well.
        bool isShotgun = botGunObject!.category == GUN_CATEGORY.SHOTGUN;
        for (int pellet = 0, count = isShotgun ? botGunObject.firingModes[0].pelletCount : 1; pellet < count; pellet++)
            Launch(firePoint, isShotgun && pellet == 0 ? direction : GetRandomPelletDirection(direction));
        body.Fire();
        PlayShotSound();
    }

    /// <summary>Strays from the direction by as much as the preset is inaccurate.</summary>
    private Vector3 GetRandomPelletDirection(Vector3 direction)
    {
        // Rounds won can raise the accuracy above 1.
        Vector2 stray = Rng.InsideUnitCircle * Math.Clamp(1 - selectedBotPreset.botAccuracy, 0, MaxSpread);
        // Two axes at right angles to the shot carry the stray. An accuracy of 0.95 gives up to
        // 0.05, or 1 m at a distance of 20 m; below 0.9 MaxSpread caps it. A vertical shot would
        // have no right axis.
        Vector3 right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, direction));
        return Vector3.Normalize(direction + right * stray.X + Vector3.Cross(direction, right) * stray.Y);
    }

    private void Launch(Vector3 from, Vector3 direction)
    {
        // Without a pool or a bullet nothing is launched, though the caller still plays the shot
        // and its sound.
        if (poolManager?.CreateOrPop<PhysicsBullet>(botGunObject!.bullet, from, Angles.Look(direction, Vector3.UnitY), poolManager.transform) is not { } bullet)
            return;
        // Slow enough that a player who dodges is missed.
        (bullet.bulletSpeed, bullet.bulletAliveDuration) = (MathF.Min(botGunObject!.CalculateRangeStatForGameplay(), Table.MaxBulletSpeed), BulletSeconds);
        bullet.predictedDistance = Vector3.Distance(from, PlayersChest);
        bullet.ApplySpeed(direction);
    }

    /// <summary>Plays the shot, fainter with distance and panned towards the bot.</summary>
    private void PlayShotSound()
    {
        Vector3 fromPlayer = transform.position - Player.fpsMainCam.transform.position;
        float distance = fromPlayer.Length();
        // Full volume up to minDistance, falling to 0.1 at maxDistance. With 5 and 100, a shot
        // from 52.5 m plays at 0.55.
        botSoundSource.volume = 1 - 0.9f * Math.Clamp((distance - minDistance) / (maxDistance - minDistance), 0, 1);
        // 1 is fully to the player's right, -1 to the left, and 0 straight ahead or behind.
        botSoundSource.panStereo = Vector3.Dot(fromPlayer / distance, Player.fpsMainCam.transform.right);
        // A sound that belongs to the fitted muzzle part takes precedence over the gun's own.
        botSoundSource.PlayOneShot(botGunObject!.GetCurrentActiveGunPartData(PART_CATEGORY.MUZZLE)?.customFiringSFX
            ?? AudioManager.instance.GetGunFireAudio(botGunObject.itemID));
    }

    public void TakeBullet(PhysicsBullet bullet, RemoteCollider zone)
    {
        if (!CanBeHit || Player.equippedGun is not { } gun) return;
        (HeadShot, hitDirection) = (zone.headShot, bullet.transform.forward);
        // The damage comes from the gun the player holds at the moment of the hit, not from the
        // bullet, which supplies the distance for the fall-off.
        TakeDamage(gun.GetDamageFallOffMultiplier(bullet.predictedDistance) * gun.liveStats.damage);
        Player.ToggleCrosshairHit();
    }

    /// <summary>
    /// Damage without a bullet: the zone is not consulted, and HeadShot is cleared so that an
    /// earlier headshot does not multiply it. The push is away from the player.
    /// </summary>
    public void ReceiveDamage(float damage, RemoteCollider zone)
    {
        if (!CanBeHit) return;
        (HeadShot, hitDirection) = (false, Vector3.Normalize(transform.position - Player.transform.position));
        TakeDamage(damage);
        Player.ToggleCrosshairHit();
    }

    /// <summary>
    /// Requires a living player too, so a bullet still in flight when the player dies cannot decide
    /// the round a second time.
    /// </summary>
    private bool CanBeHit => enableCollision && isAlive && Player.pvpPlayerData.currentHealth > 0;

    /// <summary>
    /// Expects HeadShot and hitDirection to be set for this hit.
    /// </summary>
    private void TakeDamage(float damage)
    {
        if (HeadShot) damage *= RemoteCollider.HeadshotFactor;
        Log.Info($"{(HeadShot ? "headshot" : "body")} damage {damage}");
        // Health stays a whole number. From 100, damage of 33.3 leaves 67, and damage of 0.4
        // leaves 100; a remainder of 0.5 or less rounds to 0 and is fatal.
        healthPoints = MathF.Round(healthPoints - damage);
        HealthBarUpdate();
        if (isAlive) { body!.Flinch(hitDirection); return; }
        // Hits are shut off and the routines stopped before the win is reported, so that nothing
        // of this round acts on the bot afterwards.
        enableCollision = false;
        StopAllRoutines();
        StopMovementAndAnimation(isDead: true);
        Player.CheckBestOfThree(win: true, fromBot: true);
        if (HeadShot) AchievementManager.instance.TriggerEvent(AchievementEventType.HeadshotKill, 1);
    }

    private void HealthBarUpdate()
    {
        Range.Flicker(Range.pvpEnemyHealthBar);
        ResetHealthBar();
    }

    private void ResetHealthBar()
    {
        Range.pvpEnemyHealthBar.maxValue = Table.MaxHealthPoints;
        Range.ShowHealth(Range.pvpEnemyHealthBar, Range.pvpEnemyHealthDisplay, healthPoints);
    }

    private void StopMovementAndAnimation(bool isDead)
    {
        agent.isStopped = true;
        // A bot that was shooting keeps its gun raised for the next burst; otherwise it is
        // lowered.
        if (isDead) UpdateAnimationState("Die");
        else if (currentState != "Shoot") UpdateAnimationState("Idle");
    }

    private void UpdateAnimationState(string newState)
    {
        // The body falls once, on entering "Die". In the other states it raises the gun for
        // "Shoot" and lowers it, with no aim point, for the rest.
        if (newState == "Die" && currentState != "Die") body!.Fall(hitDirection);
        else if (newState != "Die") body!.Aim(raised: newState == "Shoot", newState == "Shoot" ? PlayersChest : null);
        currentState = newState;
    }
}
