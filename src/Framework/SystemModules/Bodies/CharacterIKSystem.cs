/*
 * Adapts an animated character to its surroundings in two places. Update shortens the capsule when
 * the feet stand at different heights, and the rig's IKPass event drives feet, look-at and hands
 * in that order. The two are linked by leftFootY and rightFootY, which foot placement writes and
 * the capsule code reads. Derived classes supply the velocity, animator and capsule, and may
 * override the individual steps.
 */
namespace VantorFPSRuntime.SystemModules;

/// <summary>Full-body IK for a character: foot placement, look-at and hand targets.</summary>
public abstract class CharacterIKSystem : Component
{
    /// <summary>
    /// Speed below which the character counts as standing, and the smallest height difference worth
    /// applying to the capsule.
    /// </summary>
    private const float IdleSpeed = 0.1f, MinHeightChange = 0.01f;

    public bool ikIsActive = true;
    public Transform? leftFoot, rightFoot;
    public int groundLayer = 1;
    /// <summary>Height of the ankle above the ground.</summary>
    public float footOffset = 0.125f;
    /// <summary>How much the collider shrinks per metre of height difference between the feet, and its smoothing rate per second.</summary>
    public float deltaAmplifier = 1.75f, colliderSmooth = 17.5f;
    /// <summary>Aligns the feet with the slope.</summary>
    public bool processFootRotation;
    public Transform? lookTarget;
    /// <summary>Look-at weights: overall, spine, head and eyes, and how strictly the joint limits apply.</summary>
    public float weight = 1, bodyWeight = 1, headWeight = 1, eyesWeight = 1, clampWeight = 1;
    public Transform? leftHandTarget, rightHandTarget;
    public float handIKSmooth = 7;
    [NotCloned] private HumanoidRig rig = null!;
    /// <summary>
    /// The foot heights are world-space and include footOffset; they keep their last value while a
    /// foot finds no ground. The hand weight is shared by both hands.
    /// </summary>
    [NotCloned] private float leftFootY, rightFootY, storedColliderHeight, handWeight;
    /// <summary>
    /// Kept per foot and passed by reference, so that what Follow stores carries over to the next
    /// pass.
    /// </summary>
    [NotCloned] private FootGround leftGround, rightGround;

    protected abstract Vector3 GetVelocity();
    protected abstract Animator? GetAnimator();
    protected abstract CapsuleCollider? GetCapsuleCollider();
    /// <summary>In the air the feet stay as animated.</summary>
    protected virtual bool IsGrounded => true;

    protected override void OnEnable()
    {
        // Needs an animator with a HumanoidRig on the same object, and throws without an animator.
        // The rig is looked up once and kept, so OnDisable unsubscribes from the same one.
        rig ??= GetAnimator()!.GetComponent<HumanoidRig>()!;
        rig.IKPass += OnAnimatorIK;
    }
    protected override void OnDisable() => rig.IKPass -= OnAnimatorIK;
    /// <summary>
    /// Records the full height before any shortening. Later heights are derived from it, so
    /// repeated adjustments do not add up.
    /// </summary>
    protected override void Start() => storedColliderHeight = GetCapsuleCollider()?.height ?? 0;
    protected override void Update() { if (ikIsActive && GetAnimator().IsAlive() && GetCapsuleCollider() is { } capsule) HandleColliderOffset(capsule); }
    private void OnAnimatorIK(int layer)
    {
        if (!ikIsActive || !GetAnimator().IsAlive()) return;
        FootIKProcessing();
        UpperBodyIKProcessing();
        HandsIKProcessing();
    }

    /// <summary>Shortens the collider while the character stands with its feet at different heights.</summary>
    protected virtual void HandleColliderOffset(CapsuleCollider capsule)
    {
        // With a stored height of 1.8 and feet 0.2 apart, the target is 1.8 - 0.2 * 1.75 = 1.45.
        // At walking speed the target is the full height again.
        float wanted = storedColliderHeight - (GetHorizontalVelocity() < IdleSpeed ? GetFootDelta() * deltaAmplifier : 0);
        // Each change rebuilds the physics shape, so skip tiny ones.
        if (MathF.Abs(wanted - capsule.height) > MinHeightChange)
            capsule.height += (wanted - capsule.height) * Math.Clamp(colliderSmooth * Time.deltaTime, 0, 1);
    }

    protected virtual void FootIKProcessing()
    {
        // Computed once so that both feet probe the same distance.
        float legDistance = GetLegDistance();
        PlaceFoot(IKGoal.LeftFoot, leftFoot, legDistance, ref leftFootY, ref leftGround);
        PlaceFoot(IKGoal.RightFoot, rightFoot, legDistance, ref rightFootY, ref rightGround);
    }
    private void PlaceFoot(IKGoal goal, Transform? foot, float legDistance, ref float height, ref FootGround ground)
    {
        if (!foot.IsAlive()) return;
        // The probe starts above the foot, so that it also finds ground higher than the animated
        // foot, such as a step.
        Vector3 from = GetFootOrigin(foot.position, legDistance), to = GetFootTarget(foot.position, legDistance);
        float feet = transform.position.Y;
        // The linecast comes first because the later test needs its hit. The ground height is
        // judged relative to the character's own position, not in world space.
        bool stands = Physics.Linecast(from, to, out RaycastHit hit, groundLayer, TriggerQuery.Ignore) && IsGrounded && FootIK.IsGround(hit.point.Y - feet);
        if (stands) height = GetFootPosition(hit.point).Y;
        // Keeps the animated X and Z and replaces the height. Without ground, Follow receives 0,
        // the character's own level. With the character at 10 and ground at 10.2 it receives 0.2,
        // and once it has caught up the foot's height is 10.2 + 0.125 = 10.325.
        Vector3 position = GetFootPosition(foot.position with { Y = feet + ground.Follow(stands ? hit.point.Y - feet : 0) });
        rig.SetIKPosition(goal, position + new Vector3(0, rig.GetLift(goal, footOffset), 0), 1);
        // Without ground there is no valid normal, so the rotation is left alone.
        if (stands && processFootRotation) rig.SetIKRotation(goal, GetFootRotation(foot, hit.normal), 1);
    }

    protected virtual void UpperBodyIKProcessing()
    {
        if (lookTarget.IsAlive()) rig.SetLookAt(lookTarget.position, weight, bodyWeight, headWeight, eyesWeight, clampWeight);
    }

    protected virtual void HandsIKProcessing()
    {
        // Both targets must be alive for the weight to rise; losing either one fades the other
        // hand out instead of letting it snap back.
        float aim = leftHandTarget.IsAlive() && rightHandTarget.IsAlive() ? 1 : 0, t = Interpolation.SmoothStep(handIKSmooth * Time.deltaTime);
        // Closes a fraction of the remaining gap: with t at 0.25 the weight goes from 0 to 0.25
        // and then to 0.4375.
        handWeight += (aim - handWeight) * t;
        if (leftHandTarget.IsAlive()) rig.SetIKTarget(IKGoal.LeftHand, leftHandTarget, handWeight);
        if (rightHandTarget.IsAlive()) rig.SetIKTarget(IKGoal.RightHand, rightHandTarget, handWeight);
    }

    /// <summary>The ground probe gets shorter with speed.</summary>
    public float GetLegDistance() => 1 / (GetHorizontalVelocity() + 0.8f);
    /// <summary>
    /// Standing still, the leg distance is 1 / 0.8 = 1.25, so the probe runs from 1.5 above the
    /// foot to 0.625 below it. At speed 4.2 it is 0.2, giving 0.45 above and 0.1 below.
    /// </summary>
    public Vector3 GetFootOrigin(Vector3 foot, float legDistance) => foot + Vector3.UnitY * (legDistance + 0.25f);
    public Vector3 GetFootTarget(Vector3 foot, float legDistance) => foot - Vector3.UnitY * (legDistance * 0.5f);
    public Vector3 GetFootPosition(Vector3 point) => point + new Vector3(0, footOffset, 0);
    public float GetFootDelta() => MathF.Abs(leftFootY - rightFootY);
    /// <summary>
    /// Vertical speed is left out, so falling or jumping does not count as moving.
    /// </summary>
    public float GetHorizontalVelocity() => new Vector2(GetVelocity().X, GetVelocity().Z).Length();
    /// <summary>Aligned with the slope, keeping the foot's yaw.</summary>
    public Quaternion GetFootRotation(Transform foot, Vector3 normal)
    {
        // Removing the part of forward that lies along the normal leaves a direction within the
        // slope, and the normal serves as up. The normal must have unit length; on level ground a
        // level forward is unchanged.
        Vector3 ahead = transform.forward, slope = Angles.FromRotation(Angles.Look(ahead - normal * Vector3.Dot(ahead, normal), normal));
        // Pitch and roll come from the slope and yaw from the animated foot, so turned-out feet
        // stay turned out.
        return Angles.ToRotation(slope with { Y = Angles.FromRotation(foot.rotation).Y });
    }

    public bool IKIsActive() => ikIsActive;
    /// <summary>
    /// Turning this off stops the capsule adjustment too, which leaves the capsule at its current
    /// height.
    /// </summary>
    public void IKIsActive(bool value) => ikIsActive = value;
    public bool ProcessFootRotation() => processFootRotation;
    public void ProcessFootRotation(bool value) => processFootRotation = value;
    public Transform? GetLeftFoot() => leftFoot;
    public void SetLeftFoot(Transform? value) => leftFoot = value;
    public Transform? GetRightFoot() => rightFoot;
    public void SetRightFoot(Transform? value) => rightFoot = value;
    public int GetGroundLayer() => groundLayer;
    public void SetGroundLayer(int value) => groundLayer = value;
    public float GetFootOffset() => footOffset;
    public void SetFootOffset(float value) => footOffset = value;
    public float GetDeltaAmplifier() => deltaAmplifier;
    public void SetDeltaAmplifier(float value) => deltaAmplifier = value;
    public float GetColliderSmooth() => colliderSmooth;
    /// <summary>
    /// Multiplied by the frame time and capped at 1: at 17.5 and 0.02 seconds, 35 percent of the
    /// gap closes per frame.
    /// </summary>
    public void SetColliderSmooth(float value) => colliderSmooth = value;
    public Transform? GetLookTarget() => lookTarget;
    /// <summary>
    /// Null ends the look-at calls from the next IK pass on.
    /// </summary>
    public void SetLookTarget(Transform? value) => lookTarget = value;
    public float GetWeight() => weight;
    public void SetWeight(float value) => weight = value;
    public float GetBodyWeight() => bodyWeight;
    public void SetBodyWeight(float value) => bodyWeight = value;
    public float GetHeadWeight() => headWeight;
    public void SetHeadWeight(float value) => headWeight = value;
    public float GetEyesWeight() => eyesWeight;
    public void SetEyesWeight(float value) => eyesWeight = value;
    public float GetClampWeight() => clampWeight;
    public void SetClampWeight(float value) => clampWeight = value;
    public Transform? GetLeftHandTarget() => leftHandTarget;
    /// <summary>
    /// Null stops driving this hand at once and starts fading out the right one.
    /// </summary>
    public void SetLeftHandTarget(Transform? value) => leftHandTarget = value;
    public Transform? GetRightHandTarget() => rightHandTarget;
    public void SetRightHandTarget(Transform? value) => rightHandTarget = value;
    public float GetHandIKSmooth() => handIKSmooth;
    public void SetHandIKSmooth(float value) => handIKSmooth = value;
}
