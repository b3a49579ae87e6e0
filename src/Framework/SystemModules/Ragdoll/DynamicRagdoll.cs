/*
 * Takes a character from animation into a physical fall and back. SimulateRagdoll switches off the
 * animator and root collider and passes the velocity to the bones. PlayAnimator moves the root to
 * the fallen body, records the pose and switches the animator on, after which LateUpdate blends
 * from that pose to the animated one and returns to Animated. The bones move either by their own
 * rigidbodies or through an IRagdollLimbs component, and the physics methods handle both. Awake
 * must run first, since it finds the bones.
 */
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.ValueTypes;

namespace VantorFPSRuntime.SystemModules;

public interface IDynamicRagdoll { void SimulateRagdoll(); void PlayAnimator(); }

/// <summary>Ragdoll physics for a skeleton without rigidbodies: creates limb bodies for the fall and removes them afterwards.</summary>
public interface IRagdollLimbs
{
    bool isOnBack { get; }
    bool isStill { get; }
    void Fall(Vector3 velocity);
    /// <summary>Copies the limbs' poses to the bones.</summary>
    void ApplyPose();
    /// <summary>
    /// Also reached from Awake through BonesKinematic(true), so it must cope with no fall having
    /// come before.
    /// </summary>
    void Release();
}

/// <summary>Switches a character to ragdoll, keeping its velocity, and blends from the ragdoll pose into a get-up animation.</summary>
public abstract class DynamicRagdoll : Component, IDynamicRagdoll
{
    public enum RagdollState { Animated, Radolled, BlendingToAnimation, BlendingToRagdoll }
    public enum LieSide { Front, Back }
    /// <summary>A bone's local pose at the end of the ragdoll phase.</summary>
    public record struct BoneTransform(Transform transform, Vector3 position, Quaternion rotation);

    public bool simulateOnStart = true;
    public AnimatorState getUpFromBelly = "FromBelly", getUpFromBack = "FromBack";
    public float ragdollToAnimBlendTime = 0.25f;
    /// <summary>Distance from the hips to the standing position when getting up from the back, in metres.</summary>
    public float standAhead;
    [NotCloned] protected Transform ragdollTransfrom = null!;
    [NotCloned] protected Animator animator = null!;
    [NotCloned] private Collider? collider;
    [NotCloned] private IRagdollLimbs? limbs;
    [NotCloned] protected Transform hipsTransform = null!, headTransform = null!;
    [NotCloned] private BoneTransform[] bonesTransform = [];
    [NotCloned] private Vector3 storedHipsPosition;
    [NotCloned] private float ragdollTime;
    [NotCloned] protected RagdollState state;

    public event Action? OnSimulateRagdollCallback, OnPlayAnimatorCallback, OnBlendCompleteCallback;

    public Animator GetAnimator() => animator;
    public bool StateIs(RagdollState value) => state == value;

    protected abstract void CopyAnimator(out Animator animator);
    /// <summary>The two bones that give the body's orientation.</summary>
    protected virtual void CopyBones(out Transform hips, out Transform head)
    {
        HumanoidRig rig = animator.GetComponent<HumanoidRig>()
            ?? throw new InvalidOperationException($"{name}: a {GetType().Name} needs a {nameof(HumanoidRig)} beside its animator");
        (hips, head) = (rig.hips, rig.head);
    }
    protected virtual void CopyRagdollTransform(out Transform root) => root = transform;
    protected virtual void CopyRootCollider(out Collider? root) => root = GetComponent<Collider>();

    protected override void Awake()
    {
        // Order matters: CopyBones reads the animator, and the limbs and bones are searched from
        // the ragdoll root.
        CopyAnimator(out animator);
        CopyRagdollTransform(out ragdollTransfrom);
        CopyRootCollider(out collider);
        CopyBones(out hipsTransform, out headTransform);
        limbs = ragdollTransfrom.GetComponent<IRagdollLimbs>();
        bonesTransform = [.. ragdollTransfrom.sceneObject.GetComponentsInChildren<Transform>()
            .Select(static bone => new BoneTransform(bone, default, Quaternion.Identity))];
        BonesKinematic(true);
    }
    protected override void Start() { if (simulateOnStart) SimulateRagdoll(); }

    public virtual void SimulateRagdoll()
    {
        if (state != RagdollState.Animated) return;
        OnSimulateRagdollCallback?.Invoke();
        // Read before DependentComponents disables the animator, which is the default source of
        // the velocity.
        Vector3 velocity = GetFallVelocity();
        DependentComponents(false);
        BonesKinematic(false);
        AddVelocity(velocity);
        state = RagdollState.Radolled;
        // Raised here in state Radolled and again in Animated when getting up ends, so a listener
        // has to check the state.
        OnBlendCompleteCallback?.Invoke();
    }

    public virtual void PlayAnimator()
    {
        ragdollTime = Time.time;
        OnPlayAnimatorCallback?.Invoke();
        DependentComponents(true);
        state = RagdollState.BlendingToAnimation;
        // World position before the root moves; LateUpdate starts the hips from it.
        storedHipsPosition = hipsTransform.position;
        bool back = GetCharacterLieSide() == LieSide.Back;
        Vector3 shift = StandingPosition - ragdollTransfrom.position;
        // X and Z go to the standing position, Y to the floor. With the root at 0, the hips at 0.3
        // and a floor at -0.5, the root moves by -0.5; without a floor it moves by 0.3.
        MoveNodeWithoutChildren(shift with { Y = GetDistanceToFloor(shift.Y) });
        // Recorded after the root has moved and turned, because the local poses of its children
        // depend on it. Earlier values would make the body jump when the blend starts.
        for (int i = 0; i < bonesTransform.Length; i++)
            bonesTransform[i] = new(bonesTransform[i].transform, bonesTransform[i].transform.localPosition, bonesTransform[i].transform.localRotation);
        // Both clips need a name; if either is empty, no cross-fade starts and only the blend in
        // LateUpdate leads out of the fallen pose.
        if (getUpFromBelly.GetName().Length > 0 && getUpFromBack.GetName().Length > 0) animator.CrossFadeInFixedTime(back ? getUpFromBack : getUpFromBelly);
        // Comes last, since the lie side and body direction above are asked of the limbs, which
        // this releases.
        BonesKinematic(true);
    }

    /// <summary>Returns to animation in the next frame, without a blend.</summary>
    public void StartAnimatorForce()
    {
        PlayAnimator();
        // Makes the elapsed time infinite, which clamps to 1 and gives the ragdoll weight 0, so
        // the next LateUpdate finishes.
        ragdollTime = float.NegativeInfinity;
        animator.Rebind(); // no get-up clip
    }

    private Vector3 StandingPosition => hipsTransform.position + CalculateBodyDirection() * (GetCharacterLieSide() == LieSide.Back ? standAhead : 0);

    /// <summary>Moves and turns the root while the hips keep their world pose.</summary>
    protected void MoveNodeWithoutChildren(Vector3 shiftPos)
    {
        (Vector3 position, Quaternion rotation, Vector3 ahead) = (hipsTransform.position, hipsTransform.rotation, CalculateBodyDirection());
        // The hips move along with the root, hence the saved pose that is restored below. A zero
        // direction gives nothing to look along, so the root keeps its rotation.
        ragdollTransfrom.SetPositionAndRotation(ragdollTransfrom.position + shiftPos,
            ahead == default ? ragdollTransfrom.rotation : Angles.Look(ahead, Vector3.UnitY));
        hipsTransform.SetPositionAndRotation(position, rotation);
    }

    /// <summary>
    /// Shared by all ragdolls: only the first `count` entries of the latest query are valid.
    /// </summary>
    private static readonly RaycastHit[] floors = new RaycastHit[32];
    /// <returns>The height of the floor at the standing position relative to the root; the argument if there is no floor.</returns>
    public float GetDistanceToFloor(float currentY)
    {
        float? highest = null;
        int count = Physics.RaycastAll(StandingPosition + Vector3.UnitY * 0.2f, -Vector3.UnitY, 100, floors, 1, TriggerQuery.Ignore);
        // The negated comparison also holds while `highest` is null, so the first foreign hit is
        // taken and later ones only if not lower: -0.5 and then 0.1 gives 0.1. The character's own
        // colliders are skipped.
        for (int i = 0; i < count; i++)
            if (!floors[i].transform.IsChildOf(ragdollTransfrom) && !(floors[i].point.Y < highest)) highest = floors[i].point.Y;
        // The subtraction binds tighter than ??, so a null height falls back to the argument:
        // floor 1.5 and root 1.2 give 0.3.
        return highest - ragdollTransfrom.position.Y ?? currentY;
    }

    /// <summary>
    /// The limbs' answer wins. Without limbs the hips' up axis decides, so it has to point out of
    /// the belly; exactly level counts as Back.
    /// </summary>
    public virtual LieSide GetCharacterLieSide() => limbs?.isOnBack ?? Vector3.Dot(hipsTransform.up, Vector3.UnitY) >= 0 ? LieSide.Back : LieSide.Front;
    /// <summary>The facing after getting up: from head to feet when lying on the back, the opposite on the belly.</summary>
    public virtual Vector3 CalculateBodyDirection()
    {
        // Only the horizontal part counts. With the hips at the origin and the head at Z = 1 this
        // gives -Z, kept on the back and turned to +Z on the belly. A nearly upright body gives
        // zero.
        Vector3 direction = (hipsTransform.position - headTransform.position) with { Y = 0 };
        direction = direction.Length() > 1e-5f ? Vector3.Normalize(direction) : default;
        return GetCharacterLieSide() == LieSide.Back ? direction : -direction;
    }

    protected virtual void DependentComponents(bool enabled)
    {
        animator.enabled = enabled;
        if (collider is not null) collider.enabled = enabled;
    }
    protected virtual void BonesKinematic(bool kinematic)
    {
        // With limbs, false does nothing here: their fall begins in AddVelocity, which has the
        // velocity to pass on.
        if (limbs is null) foreach (Rigidbody bone in Bones) bone.isKinematic = kinematic;
        else if (kinematic) limbs.Release();
    }
    /// <summary>The velocity that the ragdoll inherits.</summary>
    protected virtual Vector3 GetFallVelocity() => animator.velocity;
    public virtual void AddVelocity(Vector3 velocity)
    {
        if (limbs is null) foreach (Rigidbody bone in Bones) bone.velocity = velocity;
        else limbs.Fall(velocity);
    }
    private List<Rigidbody> Bones => ragdollTransfrom.sceneObject.GetComponentsInChildren<Rigidbody>();
    /// <summary>
    /// The hips stand for the whole body; with neither limbs nor a rigidbody on the hips, it counts
    /// as stable.
    /// </summary>
    public virtual bool RagdollStabilized() => limbs?.isStill ?? hipsTransform.GetComponent<Rigidbody>() is not { } hips || hips.velocity.Length() <= 0.1f;

    // The animator has posed the bones already.
    protected override void LateUpdate()
    {
        if (state == RagdollState.Radolled) limbs?.ApplyPose();
        if (state != RagdollState.BlendingToAnimation) return;
        // Share of the fallen pose, from 1 down to 0: with a blend time of 0.25, 0.1 seconds in
        // gives 0.6. A blend time of 0 finishes at once.
        float ragdollWeight = ragdollToAnimBlendTime > 0 ? 1 - Math.Clamp((Time.time - ragdollTime) / ragdollToAnimBlendTime, 0, 1) : 0;
        Vector3 hips = Vector3.Lerp(hipsTransform.position, storedHipsPosition, ragdollWeight);
        foreach (BoneTransform bone in bonesTransform)
        {
            // The root was already placed by PlayAnimator, and bones can have been destroyed since
            // Awake.
            if (!bone.transform.IsAlive() || bone.transform == ragdollTransfrom) continue;
            if (bone.transform != hipsTransform && Vector3.DistanceSquared(bone.transform.localPosition, bone.position) >= 1e-10f)
                bone.transform.localPosition = Vector3.Lerp(bone.transform.localPosition, bone.position, ragdollWeight);
            // The absolute value is needed because a quaternion and its negation are the same
            // rotation.
            if (MathF.Abs(Quaternion.Dot(bone.transform.localRotation, bone.rotation)) <= 0.999999f)
                bone.transform.localRotation = Quaternion.Slerp(bone.transform.localRotation, bone.rotation, ragdollWeight);
        }
        // Written after the loop, which may have moved the bones above the hips and the hips with
        // them.
        hipsTransform.position = hips;
        if (ragdollWeight > 0) return;
        state = RagdollState.Animated;
        OnBlendCompleteCallback?.Invoke();
    }

    public AnimatorState GetGetUpFromBelly() => getUpFromBelly;
    public void SetGetUpFromBelly(AnimatorState value) => getUpFromBelly = value;
    public AnimatorState GetGetUpFromBack() => getUpFromBack;
    public void SetGetUpFromBack(AnimatorState value) => getUpFromBack = value;
    public float GetRagdollToAnimBlendTime() => ragdollToAnimBlendTime;
    public void SetRagdollToAnimBlendTime(float value) => ragdollToAnimBlendTime = value;
}
