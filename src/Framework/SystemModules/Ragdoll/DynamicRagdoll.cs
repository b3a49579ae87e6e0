using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.ValueTypes;

namespace VantorFPSRuntime.SystemModules;

public interface IDynamicRagdoll { void SimulateRagdoll(); void PlayAnimator(); }

/// <summary>Lets a body fall as physics wants, with the speed it had, and brings it softly back out of how it lies into a movement that gets up.</summary>
public abstract class DynamicRagdoll : Component, IDynamicRagdoll
{
    public enum RagdollState { Animated, Radolled, BlendingToAnimation, BlendingToRagdoll }
    public enum LieSide { Front, Back }
    /// <summary>A bone as it lay.</summary>
    private record struct BoneTransform(Transform transform, Vector3 position, Quaternion rotation);

    public bool simulateOnStart = true;
    public AnimatorState getUpFromBelly = "FromBelly", getUpFromBack = "FromBack";
    public float ragdollToAnimBlendTime = 0.25f;
    [NotCloned] protected Transform ragdollTransfrom = null!;
    [NotCloned] protected Animator animator = null!;
    [NotCloned] private Collider? collider;
    [NotCloned] protected Transform hipsTransform = null!, headTransform = null!;
    [NotCloned] private BoneTransform[] bonesTransform = [];
    [NotCloned] private Vector3 storedHipsPosition;
    [NotCloned] private float ragdollTime;
    [NotCloned] protected RagdollState state;

    public event Action? OnSimulateRagdollCallback, OnPlayAnimatorCallback, OnBlendCompleteCallback;

    public Animator GetAnimator() => animator;
    public bool StateIs(RagdollState value) => state == value;
    public AnimatorState GetGetUpFromBelly() => getUpFromBelly;
    public void SetGetUpFromBelly(AnimatorState value) => getUpFromBelly = value;
    public AnimatorState GetGetUpFromBack() => getUpFromBack;
    public void SetGetUpFromBack(AnimatorState value) => getUpFromBack = value;
    public float GetRagdollToAnimBlendTime() => ragdollToAnimBlendTime;
    public void SetRagdollToAnimBlendTime(float value) => ragdollToAnimBlendTime = value;

    protected abstract void CopyAnimator(out Animator animator);
    /// <summary>The two bones that tell how a body lies.</summary>
    protected abstract void CopyBones(out Transform hips, out Transform head);
    protected virtual void CopyRagdollTransform(out Transform root) => root = transform;
    protected virtual void CopyRootCollider(out Collider? root) => root = GetComponent<Collider>();

    protected override void Awake()
    {
        CopyAnimator(out animator);
        CopyRagdollTransform(out ragdollTransfrom);
        CopyRootCollider(out collider);
        CopyBones(out hipsTransform, out headTransform);
        bonesTransform = [.. ragdollTransfrom.sceneObject.GetComponentsInChildren<Transform>().Select(static bone => new BoneTransform(bone, default, Quaternion.Identity))];
        BonesKinematic(true);
    }
    protected override void Start() { if (simulateOnStart) SimulateRagdoll(); }

    public virtual void SimulateRagdoll()
    {
        if (state != RagdollState.Animated) return;
        OnSimulateRagdollCallback?.Invoke();
        DependentComponents(false);
        BonesKinematic(false);
        state = RagdollState.Radolled;
        OnBlendCompleteCallback?.Invoke();
    }

    public virtual void PlayAnimator()
    {
        ragdollTime = Time.time;
        OnPlayAnimatorCallback?.Invoke();
        DependentComponents(true);
        state = RagdollState.BlendingToAnimation;
        storedHipsPosition = hipsTransform.position;
        bool back = GetCharacterLieSide() == LieSide.Back;
        PutRootBelow(CalculateBodyDirection());
        for (int i = 0; i < bonesTransform.Length; i++) bonesTransform[i] = new(bonesTransform[i].transform, bonesTransform[i].transform.localPosition, bonesTransform[i].transform.localRotation);
        if (getUpFromBelly.GetName().Length > 0 && getUpFromBack.GetName().Length > 0) animator.CrossFadeInFixedTime(back ? getUpFromBack : getUpFromBelly);
        BonesKinematic(true);
    }

    /// <summary>Is up again in the next frame.</summary>
    public void StartAnimatorForce()
    {
        PlayAnimator();
        ragdollTime = float.NegativeInfinity;
    }

    /// <summary>The body keeps its place; what carries it comes under it and looks where it will.</summary>
    private void PutRootBelow(Vector3 ahead)
    {
        (Vector3 place, Quaternion turn) = (hipsTransform.position, hipsTransform.rotation);
        Vector3 foot = place + StandAhead * ahead;
        ragdollTransfrom.SetPositionAndRotation(foot with { Y = FloorBelow(foot) ?? ragdollTransfrom.position.Y }, ahead == default ? ragdollTransfrom.rotation : Angles.Look(ahead, Vector3.UnitY));
        hipsTransform.SetPositionAndRotation(place, turn);
    }
    /// <summary>How far before the hips one will stand.</summary>
    protected virtual float StandAhead => 0;

    private static readonly RaycastHit[] floors = new RaycastHit[32];
    private float? FloorBelow(Vector3 place)
    {
        float? highest = null;
        int count = Physics.RaycastAll(place + Vector3.UnitY * 0.2f, -Vector3.UnitY, 100, floors, 1, TriggerQuery.Ignore);
        for (int i = 0; i < count; i++)
            if (!IsOwn(floors[i].transform) && !(floors[i].point.Y < highest)) highest = floors[i].point.Y;
        return highest;
    }
    protected virtual bool IsOwn(Transform struck) => struck.IsChildOf(ragdollTransfrom);

    public virtual LieSide GetCharacterLieSide() => Vector3.Dot(hipsTransform.up, Vector3.UnitY) >= 0 ? LieSide.Back : LieSide.Front;
    /// <summary>Where one looks who gets up: on his back from head to feet, on his belly the other way.</summary>
    public virtual Vector3 CalculateBodyDirection()
    {
        Vector3 way = (hipsTransform.position - headTransform.position) with { Y = 0 };
        way = way.Length() > 1e-5f ? Vector3.Normalize(way) : default;
        return GetCharacterLieSide() == LieSide.Back ? way : -way;
    }

    protected virtual void DependentComponents(bool enabled)
    {
        animator.enabled = enabled;
        if (collider is not null) collider.enabled = enabled;
    }
    protected virtual void BonesKinematic(bool kinematic) { foreach (Rigidbody bone in ragdollTransfrom.sceneObject.GetComponentsInChildren<Rigidbody>()) bone.isKinematic = kinematic; }
    public virtual void AddVelocity(Vector3 velocity) { foreach (Rigidbody bone in ragdollTransfrom.sceneObject.GetComponentsInChildren<Rigidbody>()) bone.velocity = velocity; }
    public virtual bool RagdollStabilized() => hipsTransform.GetComponent<Rigidbody>() is not { } hips || hips.velocity.Length() <= 0.1f;

    // The animator has posed the bones already.
    protected override void LateUpdate()
    {
        if (state != RagdollState.BlendingToAnimation) return;
        float lies = ragdollToAnimBlendTime > 0 ? 1 - Math.Clamp((Time.time - ragdollTime) / ragdollToAnimBlendTime, 0, 1) : 0;
        Vector3 hips = Vector3.Lerp(hipsTransform.position, storedHipsPosition, lies);
        foreach (BoneTransform bone in bonesTransform)
        {
            if (!bone.transform.IsAlive() || bone.transform == ragdollTransfrom) continue;
            if (bone.transform != hipsTransform && Vector3.DistanceSquared(bone.transform.localPosition, bone.position) >= 1e-10f) bone.transform.localPosition = Vector3.Lerp(bone.transform.localPosition, bone.position, lies);
            if (MathF.Abs(Quaternion.Dot(bone.transform.localRotation, bone.rotation)) <= 0.999999f) bone.transform.localRotation = Quaternion.Slerp(bone.transform.localRotation, bone.rotation, lies);
        }
        hipsTransform.position = hips;
        if (lies > 0) return;
        state = RagdollState.Animated;
        OnBlendCompleteCallback?.Invoke();
    }
}
