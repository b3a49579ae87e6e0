/*
 * Turns hand targets and the ground under the feet into goals for a HumanoidRig. The base class
 * looks the rig up in Awake and listens to its IKPass while enabled. The rig clears its goals,
 * raises that event once the animator has posed the bones, and solves the limbs afterwards, so a
 * subclass reads the animated pose and has to set its goals again in each pass. Between passes
 * HandsIK keeps the last hand poses, and FootIK the ground heights and fade weights.
 */
using VantorFPSRuntime.CoreModules.ValueTypes;

namespace VantorFPSRuntime.SystemModules;

public interface IInverseKinematic { bool IsActive(); }

/// <summary>Base of the components that set IK goals on a <see cref="HumanoidRig"/>.</summary>
public abstract class InverseKinematic : Component, IInverseKinematic
{
    [NotCloned] protected HumanoidRig rig = null!;

    public Animator GetAnimator() => rig.animator;
    /// <summary>
    /// Asked in every pass. While it is false this component sets no goals, and as the rig has
    /// dropped last frame's, the limbs go back to the animation.
    /// </summary>
    public virtual bool IsActive() => enabled && rig.animator.IsAlive();

    protected override void Awake() => rig = GetComponent<HumanoidRig>()!;
    protected override void OnEnable() => rig.IKPass += OnAnimatorIK;
    protected override void OnDisable() => rig.IKPass -= OnAnimatorIK;
    private void OnAnimatorIK(int layer) { if (IsActive()) OnCalculateIK(layer); }
    protected abstract void OnCalculateIK(int layer);
}

/// <summary>Moves the hands smoothly to their targets.</summary>
public class HandsIK : InverseKinematic
{
    /// <summary>A hand's last smoothed pose; null while it has no target.</summary>
    private record struct HandPose(Vector3 Position, Quaternion Rotation);

    public Transform? leftHandTarget, rightHandTarget;
    public float leftHandWeight = 1, rightHandWeight = 1, leftHandSmooth = 10, rightHandSmooth = 10;
    [NotCloned] private HandPose? left, right;

    protected override void OnCalculateIK(int layer)
    {
        MoveHand(IKGoal.LeftHand, leftHandTarget, leftHandWeight, leftHandSmooth, ref left);
        MoveHand(IKGoal.RightHand, rightHandTarget, rightHandWeight, rightHandSmooth, ref right);
    }
    private void MoveHand(IKGoal goal, Transform? target, float weight, float smooth, ref HandPose? last)
    {
        // Forgetting the pose makes the next target start from the animated hand instead of from
        // where an old target left it.
        if (!target.IsAlive()) { last = null; return; }
        HandPose from = last ?? new(rig.GetIKPosition(goal), rig.GetIKRotation(goal));
        // The share of the way covered this frame: 10 * 0.02 s gives 0.2. The upper limit keeps a
        // long frame from overshooting the target.
        float t = Math.Clamp(smooth * Time.deltaTime, 0, 1);
        HandPose now = new(Vector3.Lerp(from.Position, target.position, t), Quaternion.Slerp(from.Rotation, target.rotation, t));
        rig.SetIKPosition(goal, now.Position, weight);
        rig.SetIKRotation(goal, now.Rotation, weight);
        last = now;
    }

    public Transform? GetLeftHandTarget() => leftHandTarget;
    public void SetLeftHandTarget(Transform? value) => leftHandTarget = value;
    public Transform? GetRightHandTarget() => rightHandTarget;
    public void SetRightHandTarget(Transform? value) => rightHandTarget = value;
    public float GetLeftHandWeight() => leftHandWeight;
    public void SetLeftHandWeight(float value) => leftHandWeight = value;
    public float GetRightHandWeight() => rightHandWeight;
    public void SetRightHandWeight(float value) => rightHandWeight = value;
}

/// <summary>Plants the feet on the ground, weighted by animator parameters.</summary>
public class FootIK : InverseKinematic
{
    public const float DefaultLegDistance = 1;
    private const float MaxStep = 0.6f, MaxDrop = 0.4f;

    public AnimatorParameter leftFootParameter = "Left Foot IK Weight", rightFootParameter = "Right Foot IK Weight";
    /// <summary>Height of the ankle above the ground.</summary>
    public float offset = 0.125f;
    public float range = 1;
    public int cullingLayer = 1;
    /// <summary>
    /// World height of the ankle on the last ground each foot stood on, offset included; a foot
    /// without ground keeps its old value.
    /// </summary>
    [NotCloned] private float leftFootY, rightFootY;
    [NotCloned] private FootGround leftGround, rightGround;
    [NotCloned] private bool hasParameters;

    public override bool IsActive() => hasParameters && base.IsActive();
    protected virtual float GetLegDistance() => DefaultLegDistance;
    /// <summary>
    /// Whether a foot can stand there: not on a carried crate, and not beside the drum on whose edge the body stands, or it would sink into it.
    /// </summary>
    /// <param name="height">Above the body's feet.</param>
    public static bool IsGround(float height) => height is >= -MaxDrop and <= MaxStep;
    public Vector3 GetFootOrigin(Vector3 foot, float legDistance) => foot + Vector3.UnitY * legDistance;
    public Vector3 GetFootTarget(Vector3 foot, float legDistance) => foot - Vector3.UnitY * legDistance;
    public Vector3 GetFootPosition(Vector3 point) => point + Vector3.UnitY * offset;
    public float GetFootDelta() => MathF.Abs(leftFootY - rightFootY);

    protected override void Start() => hasParameters = rig.animator.HasParameter(leftFootParameter.GetName())
        && rig.animator.HasParameter(rightFootParameter.GetName());
    protected override void OnCalculateIK(int layer)
    {
        PlaceFoot(IKGoal.LeftFoot, rig.animator.GetFloat(leftFootParameter.GetName()), ref leftFootY, ref leftGround);
        PlaceFoot(IKGoal.RightFoot, rig.animator.GetFloat(rightFootParameter.GetName()), ref rightFootY, ref rightGround);
    }
    private void PlaceFoot(IKGoal goal, float weight, ref float height, ref FootGround ground)
    {
        // The line starts above the animated ankle and ends below it, so that ground higher than
        // the ankle, such as a step, is found too.
        Vector3 foot = rig.GetIKPosition(goal), from = GetFootOrigin(foot, GetLegDistance()), to = GetFootTarget(foot, GetLegDistance());
        float feet = transform.position.Y;
        // With the body's feet at Y 2, a hit at 2.5 is 0.5 above them and counts; one at 2.7
        // exceeds MaxStep, and the foot is treated as having no ground.
        bool stands = Physics.Linecast(from, to, out RaycastHit hit, cullingLayer, TriggerQuery.Ignore) && IsGround(hit.point.Y - feet);
        if (stands) height = hit.point.Y + offset;
        weight = ground.FadeTo(weight);
        // Follow has to run in each pass, since it detects a sudden change by comparing with the
        // height of the last call. Without ground it gets 0, the level of the body's feet.
        Vector3 position = GetFootPosition(foot with { Y = feet + ground.Follow(stands ? hit.point.Y - feet : 0) });
        // The lift puts back the height of the animated step. With an offset of 0.125, an ankle
        // animated 0.325 above the feet has a lift of 0.2; over ground at 0.3 it settles at 0.3 +
        // 0.125 + 0.2 = 0.625.
        rig.SetIKPosition(goal, position + Vector3.UnitY * rig.GetLift(goal, offset), weight);
        if (!stands) return;
        // Tilt the foot by the slope, on top of its animated rotation.
        Vector3 axis = Vector3.Cross(Vector3.UnitY, hit.normal);
        // The length of the cross product is the sine of the slope: 0.5 gives 30 degrees. On flat
        // ground the axis is too short to normalize, so the foot keeps its animated rotation. Min
        // stops rounding from pushing the sine above 1, where Asin returns NaN.
        if (axis.Length() > 1e-4f) rig.SetIKRotation(goal, Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), MathF.Asin(MathF.Min(axis.Length(), 1)))
            * rig.GetIKRotation(goal), weight);
    }

    public AnimatorParameter GetLeftFootParameter() => leftFootParameter;
    public void SetLeftFootParameter(AnimatorParameter value) => leftFootParameter = value;
    public AnimatorParameter GetRightFootParameter() => rightFootParameter;
    public void SetRightFootParameter(AnimatorParameter value) => rightFootParameter = value;
    public float GetOffset() => offset;
    public void SetOffset(float value) => offset = value;
    public float GetRange() => range;
    public void SetRange(float value) => range = value;
    public int GetCullingLayer() => cullingLayer;
    public void SetCullingLayer(int value) => cullingLayer = value;
}
