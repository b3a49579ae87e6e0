/*
 * Drives a body's animator from the player's velocity, stance and jumps, and aims its rig at
 * lookTarget. Update feeds the animator in Move and then, with a positive angleTolerance, lets
 * Turn settle the rotation: aligned with the parent while the player moves, held at the direction
 * in facing while idle, or swung round by the TurnInPlace coroutine. Turn and the coroutine share
 * facing and the transform, so Turn leaves the rotation alone while the coroutine runs.
 */
using VantorFPSRuntime.CoreModules.Coroutines;
using VantorFPSRuntime.CoreModules.ValueTypes;
using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.SystemModules;

/// <summary>
/// A third-person body animated from its <see cref="PlayerController"/>. While the player only looks around, it can keep its facing, and turns in place once
/// the angle gets too large.
/// </summary>
public class RemoteBody : Component
{
    /// <summary>Below this speed the body counts as idle.</summary>
    private const float VELOCITY_RATIO = 0.025f;
    /// <summary>How quickly a body that sets off turns to where the player looks.</summary>
    private const float FaceAheadSpeed = 14;

    public PlayerController controller = null!;
    public AnimatorParameter speedParameter = "Speed", directionParameter = "Direction", isCrouchedParameter = "IsCrouched",
        isGroundedParameter = "IsGrounded", isJumpedParameter = "IsJumped", turnAxisParameter = "TurnAxis";
    public float velocitySmooth = 12.5f;
    public Transform? lookTarget;
    /// <summary>Degrees between view and body that trigger a turn in place; with 0 the body always follows the view.</summary>
    public float angleTolerance;
    public float rotateDuration;
    public Curve rotateCurve = Curve.EaseInOut();
    [NotCloned] private Animator animator = null!;
    [NotCloned] private HumanoidRig? rig;
    /// <summary>
    /// deltaVelocity holds smoothed speeds relative to the player, X sideways and Y forward. facing
    /// is a world direction, so the idle body can keep it while the player's transform rotates.
    /// </summary>
    [NotCloned] private Vector3 deltaVelocity, facing;
    [NotCloned] private CoroutineObject<int> syncRotationCoroutine = null!;

    protected override void Awake()
    {
        (animator, rig, syncRotationCoroutine) = (GetComponent<Animator>()!, GetComponent<HumanoidRig>(), new(this));
        facing = controller.transform.forward;
    }
    protected override void OnEnable()
    {
        controller.OnJumpCallback += Jump;
        if (rig is not null) rig.IKPass += Look;
    }
    protected override void OnDisable()
    {
        controller.OnJumpCallback -= Jump;
        if (rig is not null) rig.IKPass -= Look;
    }
    private void Jump() => animator.SetTrigger(isJumpedParameter.GetNameHash());
    /// <summary>
    /// A clamp weight of 0 switches the rig's joint limits off, so the turn isn't cut short however
    /// far round the target is.
    /// </summary>
    private void Look(int layer) { if (lookTarget.IsAlive()) rig!.SetLookAt(lookTarget.position, 1, 1, 1, clampWeight: 0); }

    protected override void Update()
    {
        Move();
        if (angleTolerance > 0) Turn();
    }

    private void Move()
    {
        Vector3 velocity = controller.GetVelocity();
        Transform player = controller.transform;
        // A nearly still player zeroes the speeds at once instead of easing them out. Otherwise
        // 12.5 * 0.02 s closes a quarter of the gap per frame.
        deltaVelocity = velocity.Length() <= VELOCITY_RATIO ? default
            : Vector3.Lerp(deltaVelocity, new(Vector3.Dot(velocity, player.right), Vector3.Dot(velocity, player.forward), 0),
                Math.Clamp(velocitySmooth * Time.deltaTime, 0, 1));
        animator.SetFloat(speedParameter.GetNameHash(), deltaVelocity.Y);
        animator.SetFloat(directionParameter.GetNameHash(), deltaVelocity.X);
        animator.SetBool(isGroundedParameter.GetNameHash(), controller.IsGrounded());
        animator.SetBool(isCrouchedParameter.GetNameHash(), controller.IsCrouched());
    }

    private void Turn()
    {
        bool turns = syncRotationCoroutine.IsProcessing();
        if (controller.IsMoving())
        {
            if (!turns) transform.localRotation = Quaternion.Slerp(transform.localRotation, Quaternion.Identity, MathF.Min(FaceAheadSpeed * Time.deltaTime, 1));
            // Kept up to date so that the body stops facing the view; a turn that is still running
            // ends there as well, since it reads facing in each step.
            facing = controller.transform.forward;
            return;
        }
        Vector3 ahead = controller.transform.forward;
        // Positive when the view is to the right of the body, despite the name: facing (0, 0, 1)
        // and ahead (1, 0, 0) give left 1 and an angle of 90 degrees, hence axis 1.
        float left = Vector3.Cross(facing, ahead).Y, angle = MathF.Atan2(left, Vector3.Dot(facing, ahead)) * Angles.ToDegrees;
        if (MathF.Abs(angle) > angleTolerance) syncRotationCoroutine.Start(TurnInPlace, MathF.Sign(angle), force: true);
        else if (!turns) transform.rotation = Angles.Look(facing, Vector3.UnitY);
    }

    /// <param name="axis">1 to the right, -1 to the left.</param>
    private IEnumerator TurnInPlace(int axis)
    {
        facing = controller.transform.forward;
        animator.SetInteger(turnAxisParameter.GetNameHash(), axis);
        for (float time = 0; time < 1;)
        {
            // A duration of 0.5 s with frames of 0.02 s adds 0.04 each time, about 25 steps; a
            // duration of 0 finishes in one.
            time += rotateDuration > 0 ? Time.deltaTime / rotateDuration : 1;
            transform.rotation = Quaternion.Slerp(transform.rotation, Angles.Look(facing, Vector3.UnitY), Math.Clamp(rotateCurve.Evaluate(time), 0, 1));
            yield return null;
            // Reached one frame after the axis was set, so the animator holds it for about a frame
            // and not for the whole turn.
            animator.SetInteger(turnAxisParameter.GetNameHash(), 0);
        }
    }
}
