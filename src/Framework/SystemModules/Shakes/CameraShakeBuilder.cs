/*
 * Starts camera shakes from a list of builds and adds their combined displacement to the object's
 * initial local pose. Awake records that pose and may call Execute, whose coroutine makes the
 * shakes in turn and adds them to the mixer. Update advances the mixer and writes the pose
 * independently of the coroutine, so shakes overlap when a delay is shorter than a shake.
 * Disabling stops the coroutine, clears the mixer and restores the pose; call Execute to play
 * again.
 */
using VantorFPSRuntime.CoreModules.Coroutines;

namespace VantorFPSRuntime.SystemModules;

/// <summary>Plays a list of shakes on its own object, around its initial pose.</summary>
public sealed class CameraShakeBuilder : Component
{
    /// <summary>
    /// Matters to LoopShakes alone; a single pass keeps the order of the list.
    /// </summary>
    public enum FetchType { Sequental, Random }

    /// <summary>One shake, and the delay until the next starts.</summary>
    public struct Build()
    {
        public enum Algorithm { Bounce, Kick, PerlinNoise }

        private Algorithm algorithm;
        private float delay;
        /// <summary>
        /// The initializers run for new Build(), but not for default values or the elements of a
        /// new array, whose settings stay null until set.
        /// </summary>
        private BounceShake.Settings bounceSettings = new();
        private KickShake.Settings kickSettings = new();
        public bool AttenuateStrength { get; set; }
        private PerlinShake.Settings perlinSettings = new();

        /// <summary>
        /// Only a kick receives the source position, so AttenuateStrength has no effect on the
        /// other two.
        /// </summary>
        internal readonly ICameraShake Make(Vector3 source) => algorithm switch
        {
            Algorithm.Bounce => new BounceShake(bounceSettings),
            Algorithm.Kick => new KickShake(kickSettings, source, AttenuateStrength),
            _ => new PerlinShake(perlinSettings),
        };

        public readonly Algorithm GetAlgorithm() => algorithm;
        public void SetAlgorithm(Algorithm value) => algorithm = value;
        public readonly float GetDelay() => delay;
        public void SetDelay(float value) => delay = value;
        public readonly BounceShake.Settings GetBounceSettings() => bounceSettings;
        public void SetBounceSettings(BounceShake.Settings value) => bounceSettings = value;
        public readonly KickShake.Settings GetKickSettings() => kickSettings;
        public void SetKickSettings(KickShake.Settings value) => kickSettings = value;
        public readonly PerlinShake.Settings GetPerlinSettings() => perlinSettings;
        public void SetPerlinSettings(PerlinShake.Settings value) => perlinSettings = value;
    }

    [NotCloned] private readonly ShakeMixer activeShakes = new();
    public Camera? camera;
    public bool playOnAwake = true, loop = true;
    public FetchType fetchType;
    public float strengthMultiplier = 1;
    public Build[] builds = [];
    [NotCloned] private CoroutineObject? coroutineObject;
    [NotCloned] private Displacement displacement;

    protected override void Awake()
    {
        coroutineObject = new(this);
        displacement = new(transform.localPosition, transform.localEulerAngles);
        if (playOnAwake) Execute();
    }
    protected override void OnDisable()
    {
        coroutineObject!.Stop();
        activeShakes.Clear();
        transform.SetLocalPose(displacement.position, Angles.ToRotation(displacement.eulerAngles));
    }

    /// <summary>
    /// Reads loop at the call, so changing it later has no effect until the next Execute.
    /// </summary>
    public void Execute() => coroutineObject!.Start(loop ? LoopShakes : ForeachShakes, force: true);

    public void AddShakeWithoutDelay(int index)
    {
        if (index < builds.Length) activeShakes.Add(builds[index].Make(transform.position), transform);
    }

    public IEnumerator ExecuteShake(int index)
    {
        if (index >= builds.Length) yield break;
        AddShakeWithoutDelay(index);
        // Yields even without a delay, or LoopShakes could run on without handing back control.
        yield return builds[index].GetDelay() > 0 ? new WaitSeconds(builds[index].GetDelay()) : null;
    }

    public IEnumerator ForeachShakes()
    {
        for (int i = 0; i < builds.Length; i++) yield return ExecuteShake(i);
    }

    public IEnumerator LoopShakes()
    {
        int previous = 0;
        while (builds.Length > 0)
        {
            // A lone build is handled apart, as the random search below needs an index other than
            // the previous one. Since previous starts at 0, the first random pick is never build
            // 0.
            if (builds.Length == 1) yield return ExecuteShake(0);
            else if (fetchType == FetchType.Sequental) yield return ForeachShakes();
            else
            {
                int next;
                do { next = Rng.Range(0, builds.Length); yield return null; } while (next == previous);
                yield return ExecuteShake(previous = next);
            }
        }
    }

    protected override void Update()
    {
        // The multiplier scales the shakes but not the initial pose. Starting from the recorded
        // pose rather than the current one keeps offsets from adding up over the frames.
        Displacement sum = activeShakes.Advance(transform) * strengthMultiplier + displacement;
        transform.SetLocalPose(sum.position, Angles.ToRotation(sum.eulerAngles));
    }
}
