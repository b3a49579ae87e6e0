/*
 * Turns movement into footstep, jump and landing sounds that fit the ground below. Awake gathers
 * the audio source, terrain manager and coroutine holder, which OnEnable needs to start the timer
 * loop or the foot-tracking loop; animation events call in directly. Each trigger supplies a
 * position, a downward probe finds the surface there, and the mapping turns its terrain texture or
 * physics material into a sound set. A clip is then taken from that set, in sequence or at random,
 * and played once. If any link is missing, the result is silence.
 */
using System.Diagnostics.CodeAnalysis;
using Tolerance.Engine.Audio;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.Coroutines;
using FMath = VantorFPSRuntime.CoreModules.Mathematics.Math;

namespace VantorFPSRuntime.SystemModules;

using VantorFPSRuntime.CoreModules.Pattern;

/// <summary>Plays step, jump and landing sounds for the surface underfoot.</summary>
public class FootstepSoundSystem : Component
{
    /// <summary>Events from animation clips at or below this blend weight are ignored.</summary>
    public const float ANIMATION_WEIGHT_RATIO = 0.5f;

    /// <summary>What triggers a step: an animation event, a timer, or a foot touching the ground.</summary>
    public enum ProcessingType { AnimationEvent, Interval, Procedural }
    public enum FetchType { Sequential, Random }

    /// <param name="rate">Seconds between steps.</param>
    /// <param name="velocity">The range of squared speeds to which the rate applies.</param>
    public record struct Interval(float rate, Vector2 velocity)
    {
        /// <summary>
        /// Both ends of its range are minus infinity and its rate is below zero, so it matches no
        /// finite speed and cannot produce a step.
        /// </summary>
        public static readonly Interval none = new(float.NegativeInfinity, new(float.NegativeInfinity));
        public readonly float GetRate() => rate;
        public void SetRate(float value) => rate = value;
        public readonly Vector2 GetVelocity() => velocity;
        public void SetVelocity(Vector2 value) => velocity = value;
    }

    /// <summary>
    /// OnEnable reads this to choose the loop, so a change made while enabled takes effect at the
    /// next enable.
    /// </summary>
    public ProcessingType processingType;
    public FetchType fetchType = FetchType.Random;
    public FootstepSoundMapping? mapping;
    /// <summary>
    /// The order matters where ranges overlap: the first match wins. Ranges hold squared speeds, so
    /// a band from 4 to 6 m/s is written as 16 to 36.
    /// </summary>
    public Interval[] intervals = [];
    public Transform? leftFoot, rightFoot;
    /// <summary>How far the ground probe reaches below and above a foot.</summary>
    public float range = 0.1f, heightOffset = 0.1f;
    public int cullingLayer = 1;
    [NotCloned] private AudioSource? audioSource;
    [NotCloned] private TerrainManager? terrainManager;
    [NotCloned] private CoroutineObject processnigCoroutine = null!;

    protected override void Awake() =>
        (audioSource, terrainManager, processnigCoroutine) = (GetComponent<AudioSource>(), Singleton<TerrainManager>.GetRuntimeInstance(), new(this));
    /// <summary>
    /// Subscribes in Start, not in OnEnable, because the handlers are added anew on each call and a
    /// second set would play each jump and landing twice.
    /// </summary>
    protected override void Start() => RegisterControllerEvents();
    protected override void OnEnable()
    {
        // Forcing the start begins the loop afresh on each enable, with its local state reset.
        if (processingType == ProcessingType.Interval) processnigCoroutine.Start(StepByTime, force: true);
        if (processingType == ProcessingType.Procedural) processnigCoroutine.Start(StepByFeet, force: true);
    }
    protected override void OnDisable() => processnigCoroutine.Stop();

    protected void RegisterControllerEvents()
    {
        if (GetComponentInParent<IPlayerMotor>(includeInactive: true) is not { } player) return;
        player.OnJumpCallback += () => { if (TryGetJumpClip(SoundsAt(transform.position), out AudioClip? clip)) Play(clip); };
        player.OnGroundedCallback += () => { if (TryGetLandClip(SoundsAt(transform.position), out AudioClip? clip)) Play(clip); };
    }

    /// <summary>Animation event. Of several blended clips, only the dominant one is heard.</summary>
    public virtual void PlayFootstepSound() { if (!(GetComponent<Animator>()?.eventWeight <= ANIMATION_WEIGHT_RATIO)) Step(transform.position); }

    private void Step(Vector3 position) { if (TryGetStepClip(SoundsAt(position), out AudioClip? clip)) Play(clip); }
    /// <summary>
    /// Turns a failed lookup into null, which the TryGet clip methods accept and answer with false.
    /// </summary>
    private FootstepSoundStorage? SoundsAt(Vector3 position) => TryGetSoundsRelativeSurface(position, out FootstepSoundStorage? sounds) ? sounds : null;
    private void Play(AudioClip clip) => audioSource?.PlayOneShot(clip);

    /// <summary>
    /// A null sound set gives a null clip through the ?. calls, so one test covers both a missing
    /// set and a set that yields no clip.
    /// </summary>
    public bool TryGetStepClip(FootstepSoundStorage? sounds, [NotNullWhen(true)] out AudioClip? clip) =>
        (clip = fetchType == FetchType.Random ? sounds?.GetRandomStepClip() : sounds?.GetNextStepClip()) is not null;
    public bool TryGetJumpClip(FootstepSoundStorage? sounds, [NotNullWhen(true)] out AudioClip? clip) =>
        (clip = fetchType == FetchType.Random ? sounds?.GetRandomJumpClip() : sounds?.GetNextJumpClip()) is not null;
    public bool TryGetLandClip(FootstepSoundStorage? sounds, [NotNullWhen(true)] out AudioClip? clip) =>
        (clip = fetchType == FetchType.Random ? sounds?.GetRandomLandClip() : sounds?.GetNextLandClip()) is not null;

    public bool TryGetSoundsRelativeSurface(Vector3 position, [NotNullWhen(true)] out FootstepSoundStorage? sounds)
    {
        sounds = null;
        // The probe starts above the point so that ground level with the foot, or slightly over
        // it, is still crossed. With the defaults, a foot at height 2 is probed from 2.1 down to
        // 1.9.
        Vector3 from = position + Vector3.UnitY * heightOffset, to = position - Vector3.UnitY * range;
        if (mapping is null || !Physics.Linecast(from, to, out RaycastHit hit, cullingLayer, TriggerQuery.Ignore)) return false;
        // The texture is used only for an object tagged as terrain while the manager has cached
        // detectors. Anything else is looked up by its collider's shared material.
        object? surface = hit.transform.sceneObject.tag == TNC.Terrain && terrainManager is { } ground && ground.GetTerrainTextureDetectorsLength() > 0
            ? TerrainTextureAt(ground, hit) : hit.collider.sharedMaterial;
        return surface is not null && mapping.TryGetValue(surface, out sounds);
    }

    private static object? TerrainTextureAt(TerrainManager ground, RaycastHit hit)
    {
        // A cached entry without a terrain compares null with the hit transform, so it is passed
        // over. No match returns null, which the caller reports as no sounds.
        for (int i = 0; i < ground.GetTerrainTextureDetectorsLength(); i++)
            if (ground.GetTerrainTextureDetector(i) is var piece && piece.GetTerrain()?.transform == hit.transform) return piece.GetActiveTexture(hit.point);
        return null;
    }

    private IEnumerator StepByTime()
    {
        yield return null;
        var player = GetComponent<IPlayerMotor>();
        // The rate starts above zero so that the first movement on the ground sounds at once,
        // before an interval has been chosen.
        for (float rate = 0.01f; player is not null;)
        {
            Vector3 velocity = player.GetVelocity();
            // Squared horizontal speed, which saves a root: a velocity of (3, 7, 4) gives 9 + 16 =
            // 25. Height is left out, so a straight fall counts as standing still.
            float speed = velocity.X * velocity.X + velocity.Z * velocity.Z;
            // Checks again next frame and keeps the rate, so a player who stops with a positive
            // rate is heard on the first frame of moving again.
            if (speed == 0) { yield return null; continue; }
            // Tests the rate chosen on the previous pass. After a silent spell at rate 0, a newly
            // matched interval is therefore waited out once before its first step.
            if (rate > 0 && player.IsGrounded()) Step(transform.position);
            rate = RateAt(speed, rate);
            yield return rate > 0 ? new WaitSeconds(rate) : null;
        }
    }
    private float RateAt(float speed, float before)
    {
        // A rate of 0 marks an entry to skip, so a later overlapping interval can still match.
        foreach (Interval interval in intervals) if (interval.rate != 0 && FMath.InRange(speed, interval.velocity.X, interval.velocity.Y)) return interval.rate;
        // With intervals set but none matching, 0 silences the steps and makes the loop poll each
        // frame. With no intervals, the given rate carries on.
        return intervals.Length > 0 ? 0 : before;
    }

    // Edge-triggered: a foot sounds only when it lands.
    private IEnumerator StepByFeet()
    {
        yield return null;
        // Both feet start as standing, so a character enabled on the ground makes no sound until a
        // foot lifts and lands again.
        for (bool leftStood = true, rightStood = true; ;)
        {
            TrackFoot(leftFoot, ref leftStood);
            TrackFoot(rightFoot, ref rightStood);
            yield return null;
        }
    }
    private void TrackFoot(Transform? foot, ref bool stood)
    {
        // A missing foot leaves its stored state as it was.
        if (!foot.IsAlive()) return;
        // Uses the same offsets and layers as the surface lookup, so the step it triggers searches
        // along the same line.
        bool stands = Physics.Linecast(foot.position + Vector3.UnitY * heightOffset, foot.position - Vector3.UnitY * range, cullingLayer, TriggerQuery.Ignore);
        if (stands && !stood) Step(foot.position);
        // Must follow the comparison above. Readings of false, true, true give one sound, at the
        // first true.
        stood = stands;
    }

    public FootstepSoundMapping? GetMapping() => mapping;
    public void SetMapping(FootstepSoundMapping? value) => mapping = value;
    public ProcessingType GetProcessingType() => processingType;
    public void SetProcessingType(ProcessingType value) => processingType = value;
    public FetchType GetFetchType() => fetchType;
    public void SetFetchType(FetchType value) => fetchType = value;
    public float GetRange() => range;
    public void SetRange(float value) => range = value;
    public int GetCullingLayer() => cullingLayer;
    public void SetCullingLayer(int value) => cullingLayer = value;
    public AudioSource? GetAudioSource() => audioSource;
    public TerrainManager? GetTerrainManager() => terrainManager;
}
