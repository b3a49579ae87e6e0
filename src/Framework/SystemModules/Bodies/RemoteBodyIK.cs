/*
 * Supplies CharacterIKSystem with its inputs: velocity and ground contact come from a Controller
 * that Awake finds through the parents, the animator from GetComponent.
 */
using VantorFPSRuntime.SystemModules.ControllerModules;

namespace VantorFPSRuntime.SystemModules;

/// <summary>Full-body IK for the player's third-person body.</summary>
[Obsolete(DiagnosticId = "SupersededController")]
public class RemoteBodyIK : CharacterIKSystem
{
    [NotCloned] private Controller controller = null!;
    [NotCloned] private Animator animator = null!;

    public Controller GetController() => controller;
    public void SetController(Controller value) => controller = value;
    public void SetAnimator(Animator value) => animator = value;

    /// <summary>
    /// Inactive objects are searched too, so the controller is found even if the player is still
    /// switched off at this point.
    /// </summary>
    protected override void Awake() => (controller, animator) = (GetComponentInParent<Controller>(includeInactive: true)!, GetComponent<Animator>()!);
    protected override Vector3 GetVelocity() => controller.GetVelocity();
    protected override Animator? GetAnimator() => animator;
    protected override CapsuleCollider? GetCapsuleCollider() => null;
    protected override bool IsGrounded => controller.IsGrounded();
}
