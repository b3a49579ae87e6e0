using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Effects;
using Tolerance.Content.Guns;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Engine.Navigation;
using Tolerance.Game;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.AIModules.Behaviour;
using VantorFPSRuntime.AIModules.CoverSystem;
using VantorFPSRuntime.AIModules.Vision;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

using VantorFPSRuntime.AIModules.Conditions;

/// <summary>
/// An armed enemy that patrols, notices the player, fights from cover, reloads, searches, and flees when badly hurt. An <see cref="AIController"/> makes the
/// decisions; this component drives the body from them.
/// </summary>
internal sealed class Opponent : Component
{
    private const string Patrol = "Patrol", Notice = "Notice", Fight = "Fight", Flee = "Flee";
    private const float StartledFor = 1.5f, WalkSpeed = 1.5f, SeekSpeed = 2.1f, RunSpeed = 3.6f, SeeksAfter = 4, LoadSeconds = 2.4f, BackAfter = 20;
    private const float TooClose = 3.5f, RisesIn = 0.45f;
    /// <summary>View distance in metres, on patrol and in combat.</summary>
    private const float CalmSight = 24, AlertSight = 100;
    private const int BadlyHurt = 35, HardHit = 45;

    private Gunner gunner = null!;
    private NavMeshAIController mind = null!;
    private FieldOfView eyes = null!;
    private AIShootingBehaviour fight = null!;
    private CharacterHealth health = null!;
    [NotCloned] private float startledUntil, seenAt;

    public CharacterHealth Health => health;
    public string? Does => mind.GetActiveBehaviour();

    /// <param name="shotFlies">Fires physical projectiles instead of hitscan shots with spread.</param>
    public static Opponent Make(Outfit outfit, GunID gun, Transform start, WayPointMap round, CoverPoint[] covers, bool shotFlies)
    {
        var hidden = new SceneObject("Opponent");
        hidden.SetActive(false);
        Gunner gunner = Gunner.Make(outfit, gun, hidden.transform);
        SceneObject body = gunner.sceneObject;
        body.transform.SetPositionAndRotation(start.position, start.rotation);
        foreach (BodyZone zone in gunner.ragdoll.zones)
        {
            var part = zone.sceneObject.AddComponent<Hitbox>();
            (part.protection, part.multiplier) = (0, zone.bone == Bone.Head ? 70 : 0);
        }
        body.SetLayerRecursively(Layers.Find(LNC.AIEnemy));

        var opponent = body.AddComponent<Opponent>();
        (opponent.gunner, opponent.eyes, opponent.health) = (gunner, AddEyes(body), AddHealth(body, gunner, start));
        body.AddComponent<NavMeshAgent>().speed = WalkSpeed;
        body.AddComponent<Animator>().controller = Hands();
        opponent.mind = body.AddComponent<NavMeshAIController>();
        var nearby = body.AddComponent<NearbyCover>();
        (nearby.all, opponent.fight) = (covers, Armed(gunner, gun, nearby, shotFlies));
        opponent.Think(round);
        OverheadHealthBar.Hang(gunner.person[Bone.Head], opponent.health);
        hidden.SetActive(true);
        return opponent;
    }

    private static ProceduralFieldOfView AddEyes(SceneObject body)
    {
        var eyes = body.AddComponent<ProceduralFieldOfView>();
        (eyes.viewRadius, eyes.heightOffset, eyes.viewAngle) = (CalmSight, 1.62f, 150);
        (eyes.cullingLayer, eyes.obstacleLayer) = (1 << Layers.Find(LNC.Player), 1);
        return eyes;
    }

    private static AICharacterHealth AddHealth(SceneObject body, Gunner gunner, Transform start)
    {
        var health = body.AddComponent<AICharacterHealth>();
        var back = new RespawnEngineEvent { delay = BackAfter, position = start.position, rotation = start.eulerAngles };
        back.revive.Bind(gunner, static gunner => gunner.Return());
        health.characterRespawnEvent = back;
        health.healthEffect = [new RegenerationEffect { increasePoints = 1, rateTime = 0.25f, delayTime = 5 }]; // ends its retreat
        return health;
    }

    /// <summary>The states that the shooting behaviour plays. They only raise events; the gunner is animated procedurally.</summary>
    private static AnimatorController Hands()
    {
        var hands = new AnimatorController("Opponent");
        LayerNode layer = hands.Layer();
        layer.State("Idle");
        layer.State("Fire", new AnimationClip("Fire", 0.05f).Call(0, static (Gunner gunner) => gunner.Fire())).Then("Idle");
        layer.State("Reload", new AnimationClip("Reload", LoadSeconds).Call(0, static (Gunner gunner) => gunner.Reload())).Then("Idle");
        return hands;
    }

    private static AIShootingBehaviour Armed(Gunner gunner, GunID gun, CoverMap covers, bool shotFlies)
    {
        var muzzle = new SceneObject("Muzzle", gunner.gun.transform).transform;
        muzzle.localPosition = gunner.gun.muzzle;
        PhysicsBullet bullet = Ammunition.BulletOf(gun);
        ThrowCases(gunner, gun);
        AIShootingBehaviour fight;
        if (shotFlies)
            fight = new AIPhysicsShootingBehaviour
                { firePoint = muzzle, bullet = Slow(bullet, gunner.transform.parent!), impulseAmplifier = 1, queue = 2, rpm = 150 };
        else
        {
            var straight = new BulletItem { damage = 5, impactImpulse = 2, decalMapping = bullet.GetBulletItem()?.GetDecalMapping() };
            int all = Layers.All & ~(1 << Layers.Find(LNC.AIEnemy));
            fight = new AIRayShooingBehaviour { firePoint = muzzle, bullet = straight, cullingLayer = all, spreadMultiplier = 0.9f, queue = 5, rpm = 560,
                lineRendererEffect = Assets.Load<SceneObject>(ShotStreak.Address).GetComponent<RayTrail>() };
        }
        var voice = gunner.sceneObject.AddComponent<AudioSource>();
        voice.positional = true;
        (fight.audioSource, fight.fireSound) = (voice, AudioManager.instance.GetGunFireAudio(gun));
        (fight.randomizeQueueDelay, fight.queueDelayRange, fight.bulletCount, fight.reloadTime) = (true, new(1, 2.2f), shotFlies ? 8 : 25, LoadSeconds);
        (fight.coverMap, fight.coverBehaviour, fight.targetBehaviour) = (covers, AIShootingBehaviour.CoverBehaviour.Nearest, Patrol);
        fight.delayTime = SeeksAfter;
        return fight;
    }

    /// <summary>Ejects spent casings to the right.</summary>
    private static void ThrowCases(Gunner gunner, GunID gun)
    {
        var cases = gunner.gun.sceneObject.AddComponent<WeaponBulletShellEffect>();
        cases.SetBulletShell(Ammunition.CaseOf(gun));
        cases.SetThrowForce(Ammunition.EjectForce.Y);
        cases.throwPoint = gunner.gun.muzzle * new Vector3(0, 1, 0.3f) + new Vector3(0.03f, 0, 0);
        cases.throwDirection = cases.throwPoint + new Vector3(0.3f, 0.14f, -0.06f);
        cases.shellThrowEvent.SetTarget(gunner);
        cases.shellThrowEvent.SetEventName(nameof(Gunner.Fired));
    }

    /// <summary>A bullet slow enough to dodge.</summary>
    private static PhysicsBullet Slow(PhysicsBullet usual, Transform keeper)
    {
        var chamber = new SceneObject("Chamber", keeper);
        chamber.SetActive(false);
        PhysicsBullet bullet = SceneObject.Instantiate(usual, chamber.transform);
        bullet.SetPoolObjectID(VantorExtension.GenerateID(7));
        (bullet.bulletDamage, bullet.bulletSpeed, bullet.bulletAliveDuration) = (9, 60, 4);
        return bullet;
    }

    private void Think(WayPointMap round)
    {
        fight.fieldOfView = eyes;
        var hurt = new OnTakeDamageCondition();
        mind.behaviours[Patrol] = new AIPatrolBehaviour { map = round, tolerance = 0.4f,
            transitions = [new(Notice, new TargetVisibleCondition()), new(Fight, hurt)] };
        mind.behaviours[Notice] = new AIIdleBehaviour { transitions = [new(Fight, new DelayCondition(0.55f))] };
        mind.behaviours[Fight] = fight;
        // Flees from a player who is too close, after a heavy hit, and at low health.
        fight.transitions =
        [
            new(Flee, new DistanceTargetCondition { comparison = Comparison.Less, distance = TooClose }, new TargetVisibleCondition()),
            new(Flee, new OnTakeDamageIntCondition { value = HardHit }),
            new(Flee, new HealthCompareCondition { comparison = Comparison.Less, value = BadlyHurt }, new TargetVisibleCondition()),
        ];
        mind.behaviours[Flee] = new AIRunAwayVisionBehaviour { fieldOfView = eyes, minDistance = 22, targetBehaviour = Fight,
            transitions = [new(Fight, new DelayCondition(2.5f))] };
        mind.startBehaviour = Patrol;
    }

    protected override void Awake()
    {
        health.OnTakeDamageCallback += _ =>
        {
            gunner.Hit(FromFoe);
            startledUntil = Time.time + StartledFor;
        };
        health.OnDeadCallback += () => gunner.Die(FromFoe);
    }

    /// <summary>The direction of incoming fire. Only the player shoots at it.</summary>
    private Vector3 FromFoe => SceneObject.FindWithTag(TNC.Player) is { } foe ? Vector3.Normalize(transform.position - foe.transform.position)
        : -transform.forward;

    protected override void Update()
    {
        if (!health.IsAlive()) return;
        Transform? foe = Does is Notice or Fight ? eyes.GetFirstTarget() : null;
        if (foe is not null) seenAt = Time.time;
        // While searching it walks with the gun lowered, and scans from side to side when it stops.
        bool seeks = Does == Fight && Time.time - seenAt > SeeksAfter, walks = gunner.way.Length() > 0.5f;
        gunner.aims = foe is not null || Does == Fight && !(seeks && walks);
        gunner.target = foe is not null ? foe.position + new Vector3(0, 1.2f, 0) : seeks && !walks ? LookAround() : null;
        // In cover it ducks between bursts and rises in time for the next.
        bool waits = fight.SecondsToNextShot > RisesIn && (gunner.reloading >= 0 || fight.GetCoverPoint() is not null);
        gunner.ducks = Does == Fight && !seeks && (foe is null || waits);
        eyes.viewRadius = Does == Patrol ? CalmSight : AlertSight;
        // Hit by an unseen shooter, it turns toward the shot.
        if (foe is null && Time.time < startledUntil)
            transform.rotation = Quaternion.Slerp(transform.rotation, Angles.Look(-FromFoe with { Y = 0 }, Vector3.UnitY), MathF.Min(Time.deltaTime * 6, 1));
        mind.GetNavMeshAgent().speed = Does == Patrol ? WalkSpeed : seeks ? SeekSpeed : RunSpeed;
        mind.GetNavMeshAgent().isStopped = Does == Notice;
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

/// <summary>True while the agent sees a target.</summary>
internal sealed class TargetVisibleCondition : Condition
{
    private IVisionTarget? eyes;
    public override void OnInitialize(AIController owner)
    {
        base.OnInitialize(owner);
        eyes = Need<IVisionTarget>();
    }
    public override bool IsExecuted() => eyes?.GetFirstTarget() is not null;
}
