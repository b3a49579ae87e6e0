/*
 * Drives animators from a controller's motion and stance. Each frame RemoteBody turns the
 * controller's world velocity into a smoothed sideways and forward pair, then writes it to its own
 * animator with the grounded and crouched flags. RemoteBodyDuplicator holds no velocity of its
 * own: it has its target write the same values to a second animator. It takes the controller from
 * its target in Start, so the target and the target's controller must be set by then.
 */
using VantorFPSRuntime.CoreModules.ValueTypes;
using VantorFPSRuntime.SystemModules.ControllerModules;

namespace VantorFPSRuntime;

/// <summary>A third-person body animated from a self-contained controller.</summary>
[Obsolete(DiagnosticId = "SupersededController")]
public class RemoteBody : Component
{
    public Controller controller = null!;
    public AnimatorParameter speedParameter = "Speed", directionParameter = "Direction",
        isGroundedParameter = "IsGrounded", isCrouchingParameter = "IsCrouching";
    /// <summary>
    /// Rate at which the remaining difference closes: at 0.9 and a frame of 0.02 seconds, the blend
    /// factor is 0.018.
    /// </summary>
    public float velocitySmooth = 0.9f;
    [NotCloned] private Animator animator = null!;
    [NotCloned] private Vector3 deltaVelocity;

    protected override void Awake() => animator = GetComponent<Animator>()!;
    protected override void Update()
    {
        VelocityPrcessing();
        ParametersProcessing();
    }

    /// <summary>Smooths the sideways and forward velocity, in local space.</summary>
    protected virtual void VelocityPrcessing()
    {
        // A disabled controller drops the value to zero at once, without smoothing, so the
        // animator gets a standstill in the same frame.
        if (!controller.IsEnabled()) { deltaVelocity = default; return; }
        // Moving at 4 along forward gives (0, 4, 0). For an upright body, falling adds nothing.
        Vector3 velocity = controller.GetVelocity(), local = new(Vector3.Dot(velocity, transform.right), Vector3.Dot(velocity, transform.forward), 0);
        // The clamp keeps a long frame or a high rate from overshooting the target velocity.
        deltaVelocity = Vector3.Lerp(deltaVelocity, local, Math.Clamp(velocitySmooth * Time.deltaTime, 0, 1));
    }
    protected virtual void ParametersProcessing() => WriteParameters(animator, controller);

    /// <summary>Writes this body's movement, and the controller's stance, to an animator.</summary>
    public void WriteParameters(Animator other, Controller controller)
    {
        // The forward part is in Y and the sideways part in X. The hashes are those of this body's
        // parameters, so another animator must use the same names.
        other.SetFloat(speedParameter.GetNameHash(), deltaVelocity.Y);
        other.SetFloat(directionParameter.GetNameHash(), deltaVelocity.X);
        // The stance comes from the argument, which hides the field of the same name, while the
        // velocity comes from this body.
        other.SetBool(isGroundedParameter.GetNameHash(), controller.IsGrounded());
        other.SetBool(isCrouchingParameter.GetNameHash(), controller.IsCrouched());
    }

    public Controller GetController() => controller;
    public void SetController(Controller value) => controller = value;
    public Vector3 GetDeltaVelocity() => deltaVelocity;
    public void SetDeltaVelocity(Vector3 value) => deltaVelocity = value;
    public AnimatorParameter GetSpeedParameter() => speedParameter;
    public void SetSpeedParameter(AnimatorParameter value) => speedParameter = value;
    public AnimatorParameter GetDirectionParameter() => directionParameter;
    public void SetDirectionParameter(AnimatorParameter value) => directionParameter = value;
    public AnimatorParameter GetIsGroundedParameter() => isGroundedParameter;
    public void SetIsGroundedParameter(AnimatorParameter value) => isGroundedParameter = value;
    public AnimatorParameter GetIsCrouchingParameter() => isCrouchingParameter;
    public void SetIsCrouchingParameter(AnimatorParameter value) => isCrouchingParameter = value;
    public float GetVelocitySmooth() => velocitySmooth;
    public void SetVelocitySmooth(float value) => velocitySmooth = value;
    public Animator GetAnimator() => animator;
    public void SetAnimator(Animator value) => animator = value;
}

/// <summary>Copies another body's movement parameters to its own animator.</summary>
[Obsolete(DiagnosticId = "SupersededController")]
public class RemoteBodyDuplicator : Component
{
    public RemoteBody target = null!;
    [NotCloned] private Animator animator = null!;
    [NotCloned] private Controller controller = null!;

    public Animator GetAnimator() => animator;
    public void SetAnimator(Animator value) => animator = value;
    public Controller GetController() => controller;
    public void SetController(Controller value) => controller = value;
    protected override void Awake() => animator = GetComponent<Animator>()!;
    /// <summary>
    /// Copied once: if the target gets another controller later, its velocity shows up here but the
    /// grounded and crouched flags still come from the former one.
    /// </summary>
    protected override void Start() => controller = target.controller;
    protected override void Update() => ParametersProcessing();
    protected virtual void ParametersProcessing() => target.WriteParameters(animator, controller);

    public RemoteBody GetRemoteBodyTarget() => target;
    public void SetRemoteBodyTarget(RemoteBody value) => target = value;
}
