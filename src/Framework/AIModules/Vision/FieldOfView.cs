/*
 * Keeps a list of the targets an agent can see, renewed by a coroutine that runs while the
 * component is enabled. Each round clears the list and calls the subclass's Scan, which passes
 * candidates to TestTarget; this checks health, range, angle and line of sight, then adds the
 * target and raises the event. The two subclasses differ in where candidates come from, a fixed
 * array or a sphere overlap, and in which point of the target they test. The getters read the list
 * left by the latest scan.
 */
using VantorFPSRuntime.CoreModules.Coroutines;
using VantorFPSRuntime.SystemModules.HealthModules;
using FMath = VantorFPSRuntime.CoreModules.Mathematics.Math;

namespace VantorFPSRuntime.AIModules.Vision;

public interface IVisionTarget
{
    IReadOnlyList<Transform> GetVisibleTargets();
    Transform? GetFirstTarget();
    Transform? GetNearestTarget();
    Transform? GetDistantTarget();
}
public interface IVisionCallback
{
    /// <summary>Raised for each visible target on every scan.</summary>
    event Action<Transform>? OnTargetBecomeVisible;
    /// <summary>Raised once when the last target is lost.</summary>
    event Action? OnTargetsBecomeInvisible;
}

public enum TargetSelection { First = 0, Nearest = 1, Distant = 2 }

/// <summary>An agent's vision cone with a line-of-sight test, scanned a few times per second.</summary>
public abstract class FieldOfView : Component, IVisionTarget, IVisionCallback
{
    /// <summary>
    /// One buffer for all instances, which saves an allocation per ray. Its contents count only
    /// until the next ray test.
    /// </summary>
    private static readonly RaycastHit[] hits = new RaycastHit[16];

    /// <summary>
    /// searchRate is the pause between scans in seconds, not a frequency: 0.25 gives about four
    /// scans per second.
    /// </summary>
    public float viewRadius = 10, heightOffset, searchRate = 0.25f;
    /// <summary>Full angle of the cone, in degrees.</summary>
    public float viewAngle;
    public int obstacleLayer;
    [NotCloned] protected readonly List<Transform> VisibleTargets = [];
    [NotCloned] private CoroutineObject searchCoroutine = null!;

    public event Action<Transform>? OnTargetBecomeVisible;
    public event Action? OnTargetsBecomeInvisible;

    public virtual IReadOnlyList<Transform> GetVisibleTargets() => VisibleTargets;
    /// <summary>
    /// Checks for life again, because a target may have died since the last scan.
    /// </summary>
    public virtual Transform? GetFirstTarget() => VisibleTargets.Find(static target => target.IsAlive());
    public virtual Transform? GetNearestTarget() => Pick(1);
    public virtual Transform? GetDistantTarget() => Pick(-1);
    public Transform? GetTarget(TargetSelection selection) => selection switch
    {
        TargetSelection.Nearest => GetNearestTarget(), TargetSelection.Distant => GetDistantTarget(), _ => GetFirstTarget(),
    };
    /// <summary>
    /// The sign lets one minimum search serve both ends: for distances 4 and 9, sign 1 picks 4,
    /// while sign -1 compares -4 with -9 and picks 9. Returns null if no listed target is alive.
    /// </summary>
    private Transform? Pick(float sign)
    {
        Transform? best = null;
        float minDistance = float.PositiveInfinity;
        foreach (Transform target in VisibleTargets)
            if (target.IsAlive() && sign * FMath.Distance2D(target.position, transform.position) is var distance && distance < minDistance)
                (best, minDistance) = (target, distance);
        return best;
    }

    /// <summary>
    /// OnEnable and OnDisable use this object, so a subclass that overrides Awake must call the
    /// base method.
    /// </summary>
    protected override void Awake() => searchCoroutine = new(this);
    protected override void OnEnable() => searchCoroutine.Start(Search);
    protected override void OnDisable()
    {
        searchCoroutine.Stop();
        // Leaves no old targets for the getters while disabled. The invisible event isn't raised
        // here.
        VisibleTargets.Clear();
    }

    /// <summary>Whether an empty first scan raises <see cref="OnTargetsBecomeInvisible"/>.</summary>
    protected abstract bool reportsEmptyFirstScan { get; }
    /// <summary>Calls <see cref="TestTarget"/> for every candidate target.</summary>
    protected abstract void Scan(Vector3 eye);

    private IEnumerator Search()
    {
        // Reads searchRate once, so a new rate takes effect when the component is next enabled.
        var pause = new WaitSeconds(searchRate);
        // Starting with true makes an empty first scan look like the loss of a target, which
        // raises the event.
        for (bool hadTargets = reportsEmptyFirstScan; ;)
        {
            // The list is refilled during the scan, so a handler of OnTargetBecomeVisible sees
            // just the targets found so far.
            VisibleTargets.Clear();
            // The offset follows the agent's own up axis, so the eye tilts with the body. Zero or
            // a negative offset leaves the eye at the transform's position.
            Scan(heightOffset > 0 ? transform.position + transform.up * heightOffset : transform.position);
            // Compares with the previous scan: counts of 2, 0, 0 raise the event at the first 0
            // only.
            if (hadTargets && VisibleTargets.Count == 0) OnTargetsBecomeInvisible?.Invoke();
            hadTargets = VisibleTargets.Count > 0;
            yield return pause;
        }
    }

    protected void TestTarget(Vector3 eye, Transform target, Vector3 point)
    {
        // A target without IHealth yields null, which isn't false, so it goes on to the other
        // tests.
        if (target.GetComponent<IHealth>()?.IsAlive() == false) return; // ignore dead targets
        Vector3 toTarget = point - eye;
        // The cheap tests come first, so a ray is cast only for a target within range and angle. A
        // viewAngle of 120 accepts angles below 60 degrees; a distance equal to viewRadius still
        // passes.
        if (toTarget.Length() > viewRadius || AngleBetween(toTarget, transform.forward) >= viewAngle / 2 || IsOccluded(eye, toTarget, target)) return;
        // Added before the event, so that handlers already find the target in the list.
        VisibleTargets.Add(target);
        OnTargetBecomeVisible?.Invoke(target);
    }

    /// <summary>Line-of-sight test that ignores the agent's and the target's own colliders.</summary>
    protected virtual bool IsOccluded(Vector3 eye, Vector3 toTarget, Transform target)
    {
        // The ray ends at the tested point, so obstacles behind the target don't count. Only the
        // first count entries are fresh; the rest of the buffer may hold older hits.
        int count = Physics.RaycastAll(eye, toTarget, toTarget.Length(), hits, obstacleLayer, TriggerQuery.Ignore);
        for (int i = 0; i < count; i++) if (!hits[i].transform.IsChildOf(target) && !hits[i].transform.IsChildOf(transform)) return true;
        return false;
    }

    /// <summary>In degrees; 0 if either vector is zero.</summary>
    internal static float AngleBetween(Vector3 a, Vector3 b)
    {
        // Divides the dot product by both lengths: (1,0,0) and (0,0,2) give 0 / 2, hence 90
        // degrees. The guard avoids dividing by zero, and the clamp keeps rounding from pushing
        // the quotient past 1, where Acos returns NaN.
        float lengths = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        return lengths < 1e-6f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / lengths, -1, 1)) * Angles.ToDegrees;
    }

    public float GetViewRadius() => viewRadius;
    public void SetViewRadius(float value) => viewRadius = value;
    public float GetViewAngle() => viewAngle;
    public void SetViewAngle(float value) => viewAngle = value;
    public float GetHeightOffset() => heightOffset;
    public void SetHeightOffset(float value) => heightOffset = value;
    public float GetSearchRate() => searchRate;
    public void SetSearchRate(float value) => searchRate = value;
    public int GetObstacleLayer() => obstacleLayer;
    public void SetObstacleLayer(int value) => obstacleLayer = value;
}

/// <summary>Tests a fixed list of targets.</summary>
public class FixedFieldOfView : FieldOfView
{
    public enum TargetInitialization { Manual = 0, ByTag = 1 }

    public TargetInitialization targetInitialization;
    public Transform[] targets = [];
    public string targetTag = "";

    public FixedFieldOfView() => (viewAngle, obstacleLayer) = (120, 1);

    public string GetSearchTargetFormat() => targetTag;
    public void SetSearchTargetFormat(string value) => targetTag = value;

    protected override void Awake()
    {
        base.Awake();
        // ByTag replaces the assigned array, once. Objects that appear or change their tag later
        // aren't picked up.
        if (targetInitialization == TargetInitialization.ByTag)
            targets = [.. SceneObject.FindAll<Transform>().Where(found => found.sceneObject.tag == targetTag)];
    }
    protected override bool reportsEmptyFirstScan => true;
    protected override void Scan(Vector3 eye)
    {
        // Tests the transform's position, and skips inactive objects that remain in the array.
        foreach (Transform target in targets) if (target.IsAlive() && target.sceneObject.activeInHierarchy) TestTarget(eye, target, target.position);
    }
}

/// <summary>Finds targets on the given layers with a sphere overlap.</summary>
public class ProceduralFieldOfView : FieldOfView
{
    /// <summary>
    /// Shared by all instances like the ray buffer; its 32 slots limit how many colliders one scan
    /// can consider.
    /// </summary>
    private static readonly Collider[] overlaps = new Collider[32];
    public int cullingLayer = 1;

    public ProceduralFieldOfView() => (viewAngle, obstacleLayer) = (140, Layers.All);

    public int GetCullingLayer() => cullingLayer;
    public void SetCullingLayer(int value) => cullingLayer = value;

    protected override bool reportsEmptyFirstScan => false;
    protected override void Scan(Vector3 eye)
    {
        // The overlap finds colliders that merely touch the sphere, while TestTarget measures to
        // the centre of their bounds: with radius 10, a collider centred at 10.5 is found here but
        // rejected there.
        int count = Physics.OverlapSphere(eye, viewRadius, overlaps, cullingLayer, TriggerQuery.Ignore);
        // The agent's own colliders lie within the sphere too and must not become targets.
        for (int i = 0; i < count; i++) if (!overlaps[i].transform.IsChildOf(transform)) TestTarget(eye, overlaps[i].transform, overlaps[i].bounds.Center);
    }
}
