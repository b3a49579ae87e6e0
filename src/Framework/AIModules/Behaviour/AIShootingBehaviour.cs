using Tolerance.Engine.Audio;
using VantorFPSRuntime.AIModules.CoverSystem;
using VantorFPSRuntime.AIModules.Vision;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.Coroutines;
using VantorFPSRuntime.CoreModules.ValueTypes;
using VantorFPSRuntime.WeaponModules;
using FMath = VantorFPSRuntime.CoreModules.Mathematics.Math;

namespace VantorFPSRuntime.AIModules.Behaviour;

/// <summary>
/// Ranged combat. With a target in sight the agent fires bursts, reloads and takes cover; some time after losing it, the agent searches around its last known
/// position.
/// </summary>
public abstract class AIShootingBehaviour : AIBehaviour
{
    public enum CoverBehaviour { AnyAvailable = 0, Nearest = 1, Distant = 2 }
    public enum CoverMapInitialization { ByName = 0, Manual = 1 }

    /// <summary>Seconds after which an unreachable search point is skipped.</summary>
    private const float SearchStepTimeout = 12;
    private static readonly WaitSeconds coverRate = new(0.25f);

    public TargetSelection targetSelection;
    public FieldOfView fieldOfView = null!;
    public int rpm = 850;
    /// <summary>Shots per burst; 0 for continuous fire.</summary>
    public int queue = 7;
    public bool randomizeQueueDelay;
    /// <summary>Seconds between bursts.</summary>
    public float queueDelay = 1.25f;
    public Vector2 queueDelayRange = new(0, 3.5f);
    public AudioClip? fireSound, reloadSound;
    public ParticleSystem? fireEffect;
    public int bulletCount = 31;
    public float reloadTime = 2;
    public AnimatorState fireState = "Fire", reloadState = "Reload";
    /// <summary>Seconds from the sight of a target to the first shot at it, in which the gun comes up.</summary>
    public float aimTime;
    /// <summary>Seconds without a target before the search starts.</summary>
    public float delayTime = 5;
    public int searchSteps = 2;
    public float searchStepRadius = 5.5f;
    public CoverBehaviour coverBehaviour;
    public CoverMapInitialization coverMapInitialization = CoverMapInitialization.Manual;
    public string coverMapName = AIIdleBehaviour.IDLE_BEHAVIOUR;
    public CoverMap? coverMap;
    public AudioSource? audioSource;
    /// <summary>The behaviour to switch to after an unsuccessful search.</summary>
    public string? targetBehaviour;

    [NotCloned] private Animator? animator;
    [NotCloned] private int currentBulletCount;
    [NotCloned] private Vector3 lastTargetPosition;
    [NotCloned] private bool hasSeenTarget;
    [NotCloned] private float nextShotAt;
    [NotCloned] private Transform? target, previousTarget;
    [NotCloned] private Collider? targetCollider;
    [NotCloned] private CoverPoint? coverPoint;
    [NotCloned] private CoroutineObject shootingProcessing = null!, coverProcessing = null!, searchProcessing = null!;

    public Transform? GetTarget() => target;
    public Collider? GetTargetCollider() => targetCollider;

    public CoverPoint? GetCoverPoint() => coverPoint;
    /// <summary>Remaining time of a reload or of the pause between bursts.</summary>
    public float SecondsToNextShot => MathF.Max(nextShotAt - Time.time, 0);

    protected override void OnInitialize()
    {
        animator = owner.GetComponent<Animator>();
        (shootingProcessing, coverProcessing, searchProcessing) = (new(owner), new(owner), new(owner));
        currentBulletCount = bulletCount;
    }

    protected override void OnEnable()
    {
        if (coverMap is null && coverMapInitialization == CoverMapInitialization.ByName) coverMap = SceneObject.Find(coverMapName)?.GetComponent<CoverMap>();
        if (!hasSeenTarget) lastTargetPosition = owner.transform.position; // after a hit from an unseen attacker, search around the current position
        Engage();
    }

    protected override void Update()
    {
        target = fieldOfView.GetTarget(targetSelection);
        if (target != previousTarget)
            (targetCollider, previousTarget, nextShotAt) = (target?.GetComponent<Collider>(), target, MathF.Max(nextShotAt, Time.time + aimTime));
        if (target is null)
        {
            if (!searchProcessing.IsProcessing()) searchProcessing.Start(Search);
            return;
        }
        searchProcessing.Stop();
        Engage();
        owner.Face(target);
        (lastTargetPosition, hasSeenTarget) = (target.position, true);
    }

    protected override void OnDisable()
    {
        searchProcessing.Stop();
        Disengage();
        (target, previousTarget, targetCollider) = (null, null, null);
        if (reloadSound is not null && audioSource?.clip == reloadSound) audioSource.Stop();
        owner.UpdateOrientation(true);
    }

    private void Engage()
    {
        if (!shootingProcessing.IsProcessing()) shootingProcessing.Start(Shoot);
        if (!coverProcessing.IsProcessing()) coverProcessing.Start(TakeCover);
    }
    private void Disengage()
    {
        shootingProcessing.Stop();
        coverProcessing.Stop();
        coverPoint?.IsOccupied(false);
        coverPoint = null;
    }

    /// <summary>Fires one shot at <see cref="GetTargetCollider"/>.</summary>
    protected abstract void MakeShoot();

    private IEnumerator Shoot()
    {
        WaitSeconds nextShot = WeaponShootingSystem.ConvertRPMToInstruction(rpm);
        for (int inBurst = 0; ;)
        {
            if (currentBulletCount == 0)
            {
                animator?.CrossFadeInFixedTime(reloadState);
                if (audioSource is not null)
                {
                    audioSource.clip = reloadSound;
                    audioSource.Play();
                }
                // It goes on while another behaviour runs: with a target so close that it keeps retreating, it would never be over.
                (nextShotAt, currentBulletCount) = (Time.time + reloadTime, bulletCount);
            }
            while (Time.time < nextShotAt) yield return null;
            if (!target.IsAlive() || !targetCollider.IsAlive()) { yield return null; continue; }
            MakeShoot();
            animator?.CrossFadeInFixedTime(fireState);
            audioSource?.PlayOneShot(fireSound);
            fireEffect?.Play();
            currentBulletCount--;
            if (queue > 0 && ++inBurst == queue)
            {
                inBurst = 0;
                nextShotAt = Time.time + (randomizeQueueDelay ? Rng.Range(queueDelayRange.X, queueDelayRange.Y) : queueDelay);
                while (Time.time < nextShotAt) yield return null;
            }
            else yield return nextShot;
        }
    }

    private IEnumerator TakeCover()
    {
        while (true)
        {
            if (target.IsAlive())
            {
                owner.UpdateOrientation(false); // keep facing the target while moving
                if (coverMap is not null && coverPoint?.IsCover(target) != true && FindCover(coverMap, target, out CoverPoint? better))
                {
                    coverPoint?.IsOccupied(false);
                    better!.IsOccupied(true);
                    coverPoint = better;
                }
                // Without cover the agent stays where it is, or it would walk on into the target.
                owner.SetDestination(coverPoint?.point.position ?? owner.transform.position);
            }
            yield return coverRate;
        }
    }

    private bool FindCover(CoverMap map, Transform threat, out CoverPoint? point) => coverBehaviour switch
    {
        CoverBehaviour.Nearest => map.TryGetNearestPoint(owner.transform, threat, out point),
        CoverBehaviour.Distant => map.TryGetDistantPoint(owner.transform, threat, out point),
        _ => map.TryGetFirstAvailablePoint(owner.transform, threat, out point),
    };

    private IEnumerator Search()
    {
        yield return new WaitSeconds(delayTime);
        Disengage();
        owner.UpdateOrientation(true);
        owner.SetDestination(lastTargetPosition);
        float startTime = Time.time;
        for (int left = searchSteps; left > 0;)
        {
            if (owner.IsReachDestination() || Time.time - startTime > SearchStepTimeout)
            {
                lastTargetPosition = FMath.RandomPositionInCircle(lastTargetPosition, searchStepRadius);
                startTime = Time.time;
                left--;
            }
            owner.SetDestination(lastTargetPosition);
            yield return null;
        }
        hasSeenTarget = false;
        if (!string.IsNullOrEmpty(targetBehaviour)) owner.SwitchBehaviour(targetBehaviour);
    }
}
