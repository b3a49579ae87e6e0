using VantorFPSRuntime.SystemModules.ControllerModules;

namespace VantorFPSRuntime.SystemModules;

/// <summary>The same for the body that others see of a player.</summary>
public class RemoteBodyIK : CharacterIKSystem
{
    [NotCloned] private FPCharacterController controller = null!;
    [NotCloned] private Animator animator = null!;

    public FPCharacterController GetController() => controller;
    public void SetController(FPCharacterController value) => controller = value;
    public void SetAnimator(Animator value) => animator = value;

    protected override void Awake() => (controller, animator) = (GetComponentInParent<FPCharacterController>(includeInactive: true)!, GetComponent<Animator>()!);
    protected override Vector3 GetVelocity() => controller.GetVelocity();
    protected override Animator? GetAnimator() => animator;
    protected override CapsuleCollider? GetCapsuleCollider() => null;
}
