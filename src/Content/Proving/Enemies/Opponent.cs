using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Effects;
using Tolerance.Content.Guns;
using Tolerance.Content.Rooms.Proving;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Engine.Navigation;
using Tolerance.Game;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.AIModules.Behaviour;
using VantorFPSRuntime.AIModules.Conditions;
using VantorFPSRuntime.AIModules.CoverSystem;
using VantorFPSRuntime.AIModules.Vision;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>
/// An armed enemy that patrols, notices the player, fights from cover, reloads, searches, and flees when badly hurt. An <see cref="AIController"/> makes the
/// decisions; this component drives the body from them.
/// </summary>
internal sealed class Opponent : Component
{
    private const string Patrol = "Patrol", Notice = "Notice", Fight = "Fight", Flee = "Flee";
    private const float StartledSeconds = 1.5f, WalkSpeed = 1.5f, SearchSpeed = 2.1f, RunSpeed = 3.6f, SearchDelay = 4, RespawnSeconds = 20,
        FleeDistance = 3.5f;
    /// <summary>Until the gun is up, and until it is up again after a reload.</summary>
    private const float AimSeconds = Gunner.RaiseSeconds + 0.02f, ReloadSeconds = Gunner.ReloadSeconds + AimSeconds;
    /// <summary>How close a shot must pass or strike to startle it on patrol, in metres.</summary>
    private const float NearMiss = 2.5f;
    /// <summary>In metres. The view distances are those on patrol and in combat.</summary>
    private const float PatrolViewDistance = 24, CombatViewDistance = 100, EyeHeight = 1.62f;
    private const int FleeHealth = 35, FleeDamage = 45;
    /// <summary>
    /// How long it fights at close range before it flees, and how long when hurt before it flees again: otherwise it would never fire at a player whom it
    /// comes upon, or who follows it into a corner.
    /// </summary>
    private const float CloseFightSeconds = 1.5f, HurtFightSeconds = 6;

    private Gunner gunner = null!;
    private NavMeshAIController controller = null!;
    private FieldOfView vision = null!;
    private AIShootingBehaviour fight = null!;
    private CharacterHealth health = null!;
    [NotCloned] private float startledUntil, seenAt;
    [NotCloned] private IHealth? enemy;
    [NotCloned] private Vector3 seenPosition;
    [NotCloned] private bool climbs;

    public CharacterHealth Health => health;
    public RespawnEngineEvent Respawn => (RespawnEngineEvent)health.characterRespawnEvent!;
    public string? CurrentBehaviour => controller.GetActiveBehaviour();

    /// <summary>Whether it would notice a player there on patrol, wherever it looks now.</summary>
    public bool WouldNotice(Vector3 place)
    {
        Vector3 eyes = Vector3.UnitY * EyeHeight;
        return Vector3.Distance(transform.position, place) < PatrolViewDistance
            && !Physics.Linecast(transform.position + eyes, place + eyes, 1, TriggerQuery.Ignore);
    }

    /// <summary>Lets only its trunk and head push a player, who would ride up on its arms and legs.</summary>
    public void KeepLimbsOff(Collider player)
    {
        foreach (BoneHitbox zone in gunner.limbs.hitboxes)
            if (zone.bone > Bone.Head) Physics.IgnoreCollision(player, zone.GetComponent<Collider>()!);
    }

    /// <param name="usesProjectiles">Fires physical projectiles instead of hitscan shots with spread.</param>
    public static Opponent Spawn(Outfit outfit, GunID gun, Transform start, WayPointMap route, CoverPoint[] covers, bool usesProjectiles)
    {
        var hidden = new SceneObject("Opponent");
        hidden.SetActive(false);
        Gunner gunner = Gunner.Make(outfit, gun, hidden.transform);
        SceneObject body = gunner.sceneObject;
        (body.name, gunner.groundLayers) = (hidden.name, 1);
        body.transform.SetPositionAndRotation(start.position, start.rotation);
        foreach (BoneHitbox zone in gunner.limbs.hitboxes)
        {
            var part = zone.sceneObject.AddComponent<Hitbox>();
            (part.protection, part.multiplier) = (0, zone.bone == Bone.Head ? 70 : 0);
        }
        body.SetLayerRecursively(Layers.Find(LNC.AIEnemy));

        var opponent = body.AddComponent<Opponent>();
        (opponent.gunner, opponent.vision, opponent.health) = (gunner, AddVision(body), AddHealth(body, gunner, start));
        FootstepSurfaces.AddSteps(body);
        body.AddComponent<NavMeshAgent>().speed = WalkSpeed;
        body.AddComponent<Animator>().controller = BuildAnimator();
        opponent.controller = body.AddComponent<NavMeshAIController>();
        var nearby = body.AddComponent<NearbyCover>();
        (nearby.all, opponent.fight) = (covers, CreateShootingBehaviour(gunner, gun, nearby, usesProjectiles));
        opponent.BuildBehaviours(route);
        OverheadHealthBar.Attach(gunner.person[Bone.Head], opponent.health);
        hidden.SetActive(true);
        return opponent;
    }

    private static ProceduralFieldOfView AddVision(SceneObject body)
    {
        var eyes = body.AddComponent<OpponentVision>();
        (eyes.viewRadius, eyes.heightOffset, eyes.viewAngle) = (PatrolViewDistance, EyeHeight, 150);
        (eyes.cullingLayer, eyes.obstacleLayer) = (1 << Layers.Find(LNC.Player), 1);
        return eyes;
    }

    private static AICharacterHealth AddHealth(SceneObject body, Gunner gunner, Transform start)
    {
        var health = body.AddComponent<AICharacterHealth>();
        var respawn = new RespawnEngineEvent { delay = RespawnSeconds, position = start.position, rotation = start.eulerAngles };
        respawn.revive.Bind(gunner, static gunner => gunner.Respawn());
        health.characterRespawnEvent = respawn;
        health.healthEffect = [new RegenerationEffect { increasePoints = 1, rateTime = 0.25f, delayTime = 5 }]; // ends its retreat
        return health;
    }

    /// <summary>The states that the shooting behaviour plays. They only raise events; the gunner is animated procedurally.</summary>
    private static AnimatorController BuildAnimator()
    {
        var hands = new AnimatorController("Opponent");
        LayerNode layer = hands.Layer();
        layer.State("Idle");
        layer.State("Fire", new AnimationClip("Fire", 0.05f).Call(0, static (Gunner gunner) => gunner.Fire())).Then("Idle");
        layer.State("Reload", new AnimationClip("Reload", ReloadSeconds).Call(0, static (Gunner gunner) => gunner.Reload())).Then("Idle");
        return hands;
    }

    private static AIShootingBehaviour CreateShootingBehaviour(Gunner gunner, GunID gun, CoverMap covers, bool usesProjectiles)
    {
        var muzzle = new SceneObject("Muzzle", gunner.gun.transform).transform;
        muzzle.localPosition = gunner.gun.muzzle;
        PhysicsBullet bullet = Ammunition.BulletOf(gun);
        AddCasingEjection(gunner, gun);
        AIShootingBehaviour fight;
        if (usesProjectiles)
            fight = new AIPhysicsShootingBehaviour
                { firePoint = muzzle, bullet = SlowBullet(bullet, gunner.transform.parent!), impulseAmplifier = 1, queue = 2, rpm = 150 };
        else
        {
            var straight = new BulletItem { damage = 5, impactImpulse = 2, decalMapping = bullet.GetBulletItem()?.GetDecalMapping() };
            int all = Layers.All & ~(1 << Layers.Find(LNC.AIEnemy) | 1 << GameLayers.PhysicsShell);
            fight = new AIRayShooingBehaviour { firePoint = muzzle, bullet = straight, cullingLayer = all, spreadMultiplier = 0.65f, queue = 5, rpm = 560,
                lineRendererEffect = Assets.Load<SceneObject>(BulletTracer.Address).GetComponent<RayTrail>() };
        }
        (fight.audioSource, fight.fireSound) = (gunner.gun.GetComponent<AudioSource>(), AudioManager.instance.GetGunFireAudio(gun));
        (fight.randomizeQueueDelay, fight.queueDelayRange, fight.bulletCount, fight.reloadTime) = (true, new(1, 2.2f), usesProjectiles ? 8 : 25, ReloadSeconds);
        (fight.coverMap, fight.coverBehaviour, fight.targetBehaviour) = (covers, AIShootingBehaviour.CoverBehaviour.Nearest, Patrol);
        (fight.aimTime, fight.delayTime) = (AimSeconds, SearchDelay);
        return fight;
    }

    /// <summary>Ejects spent casings to the right.</summary>
    private static void AddCasingEjection(Gunner gunner, GunID gun)
    {
        var cases = gunner.gun.sceneObject.AddComponent<WeaponBulletShellEffect>();
        cases.SetBulletShell(Ammunition.CaseOf(gun));
        cases.SetThrowForce(Ammunition.EjectForce.Y);
        cases.throwPoint = gunner.gun.muzzle * new Vector3(0, 1, 0.3f) + new Vector3(0.03f, 0, 0);
        cases.throwDirection = cases.throwPoint + new Vector3(0.3f, 0.14f, -0.06f);
        cases.shellThrowEvent.Bind(gunner, nameof(Gunner.Fired));
    }

    /// <summary>A bullet slow enough to dodge.</summary>
    private static PhysicsBullet SlowBullet(PhysicsBullet template, Transform parent)
    {
        var chamber = new SceneObject("Chamber", parent);
        chamber.SetActive(false);
        PhysicsBullet bullet = SceneObject.Instantiate(template, chamber.transform);
        bullet.SetPoolObjectID(VantorExtension.GenerateID(7));
        (bullet.bulletDamage, bullet.bulletSpeed, bullet.bulletAliveDuration) = (9, 60, 4);
        return bullet;
    }

    private void BuildBehaviours(WayPointMap route)
    {
        fight.fieldOfView = vision;
        var hurt = new OnTakeDamageCondition();
        controller.behaviours[Patrol] = new AIPatrolBehaviour { map = route, tolerance = 0.4f,
            transitions = [new(Notice, new TargetVisibleCondition()), new(Fight, hurt)] };
        controller.behaviours[Notice] = new AIIdleBehaviour { transitions = [new(Fight, new DelayCondition(0.25f))] };
        controller.behaviours[Fight] = fight;
        // Flees from a player who is too close, after a heavy hit, and at low health. What it sees comes first, so that it is asked in every frame.
        fight.transitions =
        [
            new(Flee, new TargetVisibleCondition { seconds = CloseFightSeconds },
                new DistanceTargetCondition { comparison = Comparison.Less, distance = FleeDistance }),
            new(Flee, new OnTakeDamageIntCondition { value = FleeDamage }),
            new(Flee, new HealthCompareCondition { comparison = Comparison.Less, value = FleeHealth }, new TargetVisibleCondition(),
                new DelayCondition(HurtFightSeconds)),
        ];
        controller.behaviours[Flee] = new AIRunAwayVisionBehaviour { fieldOfView = vision, minDistance = 22, targetBehaviour = Fight,
            transitions = [new(Fight, new DelayCondition(2.5f))] };
        controller.startBehaviour = Patrol;
    }

    protected override void Awake()
    {
        health.OnTakeDamageCallback += _ =>
        {
            gunner.Hit(HitDirection);
            startledUntil = Time.time + StartledSeconds;
        };
        health.OnDeadCallback += () =>
        {
            gunner.Die(HitDirection);
            vision.enabled = controller.GetNavMeshAgent().enabled = false; // the others may step over it
        };
        health.OnReviveCallback += () =>
        {
            controller.GetNavMeshAgent().enabled = true;
            controller.GetNavMeshAgent().Warp(transform.position); // it may have died on a ladder
            climbs = false;
            // It has to find the player anew.
            (vision.viewRadius, vision.enabled) = (PatrolViewDistance, true);
            controller.SwitchBehaviour(Patrol);
        };
    }

    protected override void OnEnable() => FirstPersonGun.Shot += NoticeNearMiss;
    protected override void OnDisable() => FirstPersonGun.Shot -= NoticeNearMiss;

    private void NoticeNearMiss(Vector3 eye, Vector3 direction)
    {
        if (!health.IsAlive() || climbs || CurrentBehaviour != Patrol) return;
        float range = Physics.Raycast(eye, direction, CombatViewDistance, out RaycastHit wall, 1, TriggerQuery.Ignore) ? wall.distance : CombatViewDistance;
        Vector3 chest = transform.position + new Vector3(0, 1.2f, 0);
        float passes = Math.Clamp(Vector3.Dot(chest - eye, direction), 0, range);
        if (Vector3.Distance(eye + direction * passes, chest) > NearMiss) return;
        startledUntil = Time.time + StartledSeconds;
        controller.SwitchBehaviour(Notice);
    }

    /// <summary>The direction of incoming fire. Only the player shoots at it.</summary>
    private Vector3 HitDirection => SceneObject.FindWithTag(TNC.Player) is { } player ? Vector3.Normalize(transform.position - player.transform.position)
        : -transform.forward;

    protected override void Update()
    {
        if (!health.IsAlive() || Climb()) return;
        Transform? player = CurrentBehaviour is Notice or Fight ? vision.GetFirstTarget() : null;
        if (player is not null) (seenAt, seenPosition, enemy) = (Time.time, player.position, player.GetComponent<IHealth>());
        else if (CurrentBehaviour == Fight && enemy?.IsAlive() == false)
        {
            // Back on patrol, it has to notice the player anew, instead of waiting with its gun aimed at the respawn.
            enemy = null;
            controller.SwitchBehaviour(Patrol);
        }
        // While searching it walks with the gun lowered, and scans from side to side when it stops.
        bool seeks = CurrentBehaviour == Fight && Time.time - seenAt > SearchDelay, walks = gunner.velocity.Length() > 0.5f;
        gunner.aims = player is not null || CurrentBehaviour == Fight && !(seeks && walks);
        gunner.target = player is not null ? player.position + new Vector3(0, 1.2f, 0) : seeks && !walks ? LookAround() : null;
        // In cover it ducks between bursts, rising in time for the next, and where a flight has nowhere to go.
        bool waits = fight.SecondsToNextShot > Gunner.CrouchSeconds && (gunner.reloading >= 0 || fight.GetCoverPoint() is not null);
        gunner.crouches = CurrentBehaviour == Flee || CurrentBehaviour == Fight && !seeks && (player is null || waits);
        vision.viewRadius = CurrentBehaviour == Patrol ? PatrolViewDistance : CombatViewDistance;
        // Hit by an unseen shooter, it turns toward the shot; after a flight, back to where it saw the player.
        Vector3 threat = player is not null ? default : Time.time < startledUntil ? -HitDirection
            : CurrentBehaviour == Fight && enemy is not null && !seeks && !walks ? seenPosition - transform.position : default;
        threat.Y = 0;
        if (threat.LengthSquared() > 1e-4f)
            transform.rotation = Quaternion.Slerp(transform.rotation, Angles.Look(threat, Vector3.UnitY), MathF.Min(Time.deltaTime * 6, 1));
        controller.GetNavMeshAgent().speed = CurrentBehaviour == Patrol ? WalkSpeed : seeks ? SearchSpeed : RunSpeed;
        controller.GetNavMeshAgent().isStopped = CurrentBehaviour == Notice;
        if (gunner.aims && fight.GetCoverPoint() is null) MakeRoomForGun();
    }

    /// <summary>Steps back from a wall that its gun goes through.</summary>
    private void MakeRoomForGun()
    {
        Transform gun = gunner.gun.transform;
        if (Physics.Linecast(gun.TransformPoint(gunner.gun.butt), gun.TransformPoint(gunner.gun.muzzle), out RaycastHit wall, 1, TriggerQuery.Ignore))
            transform.position += wall.normal with { Y = 0 } * (WalkSpeed * Time.deltaTime);
    }

    /// <summary>On a ladder it needs its hands, and neither fights nor changes its mind.</summary>
    /// <returns>Whether it is on one.</returns>
    private bool Climb()
    {
        NavMeshAgent agent = controller.GetNavMeshAgent();
        if (climbs != agent.currentLink is not null)
        {
            controller.Sleep(climbs = !climbs);
            agent.isStopped = false;
        }
        // At the top it steps across on its feet.
        gunner.ladder = climbs && agent.velocity.Y != 0 ? agent.currentLink : null;
        if (climbs) (gunner.aims, gunner.crouches, gunner.target) = (false, false, null);
        return climbs;
    }

    private Vector3 LookAround()
    {
        const float widest = 50, seconds = 5;
        Quaternion turn = Angles.ToRotation(0, widest * MathF.Sin(Time.time * MathF.Tau / seconds), 0);
        return transform.position + new Vector3(0, 1.4f, 0) + Vector3.Transform(transform.forward, turn) * 10;
    }

    // A dropped gun is no longer a child of the body, and the cover points are shared.
    protected override void OnDestroy()
    {
        if (gunner.gun.IsAlive()) SceneObject.Destroy(gunner.gun.sceneObject);
        fight.GetCoverPoint()?.IsOccupied(false);
    }
}

/// <summary>An opponent sees no further through a tree's crown than the player, and sees a head above cover.</summary>
internal sealed class OpponentVision : ProceduralFieldOfView
{
    private const float EyesBelowTop = 0.15f;

    protected override bool IsOccluded(Vector3 eye, Vector3 toTarget, Transform target)
    {
        return IsHidden(toTarget) && (target.GetComponent<Collider>() is not { } body
            || IsHidden(toTarget + Vector3.UnitY * (body.bounds.Size.Y / 2 - EyesBelowTop)));
        bool IsHidden(Vector3 line) => ProvingGround.IsBehindLeaves(eye, eye + line) || base.IsOccluded(eye, line, target);
    }
}
