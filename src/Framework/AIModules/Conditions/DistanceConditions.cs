/*
 * Two conditions that compare the agent's distance to something with a set value, both false while
 * they have nothing to measure. The first measures to a given transform and, when that is gone or
 * inactive, starts a coroutine that looks for a replacement by tag. The second is fed by the
 * vision component's event, which it listens to only while enabled, and remembers the nearest
 * target reported.
 */
using VantorFPSRuntime.AIModules.Vision;
using VantorFPSRuntime.Attributes;
using VantorFPSRuntime.CoreModules.Coroutines;

namespace VantorFPSRuntime.AIModules.Conditions;

/// <summary>Compares the distance to a transform, which is looked up by tag while it is missing or inactive.</summary>
[ConditionMenu("Distance Transform", "Distance/Transform", Description = "Compare distance between target and AI.")]
public class DistanceTransformCondition : Condition
{
    public enum Target { Automatically = 0, Manual = 1 }

    private static readonly WaitSeconds searchRate = new(1);
    public Target target;
    public string targetTag = "";
    public Transform? targetReference;
    public Comparison comparison;
    public float distance;
    [NotCloned] private CoroutineObject searchCoroutine = null!;

    public override void OnInitialize(AIController owner)
    {
        base.OnInitialize(owner);
        searchCoroutine = new(owner);
    }

    public override bool IsExecuted()
    {
        if (targetReference.IsAlive() && targetReference.sceneObject.activeInHierarchy)
            return comparison.Evaluate(Vector3.Distance(owner.transform.position, targetReference.position), distance);
        // IsExecuted can be called again and again while the search waits, so a new one starts
        // only when none is running.
        if (!searchCoroutine.IsProcessing()) searchCoroutine.Start(SearchTarget, force: true);
        return false;
    }

    private IEnumerator SearchTarget()
    {
        SceneObject? found;
        // The result is tested after the wait, not before. An object found at 0 s is accepted at 1
        // s, and one destroyed or deactivated in between is rejected and looked up again.
        do
        {
            found = SceneObject.FindWithTag(targetTag);
            yield return searchRate;
        }
        while (!found.IsAlive() || !found.activeInHierarchy);
        targetReference = found.transform;
    }

    public Target GetTarget() => target;
    public void SetTarget(Target value) => target = value;
    public string GetTargetTag() => targetTag;
    public void SetTargetTag(string value) => targetTag = value;
    public Transform? GetTargetReference() => targetReference;
    /// <summary>
    /// Null is allowed: the next IsExecuted then starts a search by tag.
    /// </summary>
    public void SetTargetReference(Transform? value) => targetReference = value;
    public Comparison GetComparison() => comparison;
    public void SetComparison(Comparison value) => comparison = value;
    public float GetDistance() => distance;
    public void SetDistance(float value) => distance = value;
}

/// <summary>Compares the distance to the nearest target seen while this condition was enabled.</summary>
[ConditionMenu("Distance Target", "Distance/Target")]
public class DistanceTargetCondition : Condition
{
    public Comparison comparison;
    public float distance;
    /// <summary>
    /// Not cleared on disable or when the target drops out of sight, so the distance to it still
    /// counts while it is alive.
    /// </summary>
    [NotCloned] private Transform? targetReference;
    [NotCloned] private IVisionCallback? vision;

    public override void OnInitialize(AIController owner)
    {
        base.OnInitialize(owner);
        vision = Require<IVisionCallback>();
    }
    /// <summary>
    /// Paired with the removal in OnDisable; without that, each activation would add another
    /// handler.
    /// </summary>
    protected override void OnEnable() { if (vision is not null) vision.OnTargetBecomeVisible += OnTargetSeen; }
    protected override void OnDisable() { if (vision is not null) vision.OnTargetBecomeVisible -= OnTargetSeen; }
    private void OnTargetSeen(Transform seen)
    {
        // Both distances are taken now. If the remembered target has moved to 8, one seen at 5
        // replaces it and one at 9 doesn't. Targets are ranked only when one becomes visible, not
        // as they move.
        if (!targetReference.IsAlive() || DistanceTo(seen) < DistanceTo(targetReference)) targetReference = seen;
    }
    private float DistanceTo(Transform other) => Vector3.Distance(owner.transform.position, other.position);
    /// <summary>
    /// Without a target even Greater and NotEqual are false.
    /// </summary>
    public override bool IsExecuted() => targetReference.IsAlive() && comparison.Evaluate(DistanceTo(targetReference), distance);
}
