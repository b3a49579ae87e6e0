/*
 * Connects the player movement step to a CharacterController, which Awake must fetch before
 * anything else here is used. The step runs per frame and ends in Move, whose collision flags are
 * kept for the hit callback that pushes rigidbodies. Through IClimber, a climbing module can take
 * over the body, read the input, adjust the look settings and launch the player off again.
 */
using VantorFPSRuntime.SystemModules.CameraSystems;
using VantorFPSRuntime.SystemModules.ControllerModules;

namespace VantorFPSRuntime.SystemModules.ControllerSystems;

/// <summary>A player controller that moves a <see cref="CharacterController"/> every frame.</summary>
public class PlayerCharacterController : PlayerController, IControllerColliderHit, IClimber
{
    private const float Push = 0.1f;

    /// <summary>Offsets the capsule so that its base is at the object's position.</summary>
    public bool autoSetupCenter = true;
    [NotCloned] private CharacterController characterController = null!;
    [NotCloned] private CollisionFlags collisionFlags;

    public CharacterController GetCharacterController() => characterController;

    protected override void Awake()
    {
        characterController = GetComponent<CharacterController>()!;
        // Half the height plus the skin width: a height of 2 and a skin of 0.08 put the center at
        // 1.08.
        if (autoSetupCenter) characterController.center = new(0, characterController.height / 2 + characterController.skinWidth, 0);
    }

    public override Vector3 GetVelocity() => characterController.velocity;
    public override UpdateMode GetUpdateMode() => UpdateMode.Frame;
    /// <summary>
    /// CharacterController.Move takes a displacement, so the velocity is multiplied by the frame
    /// time here.
    /// </summary>
    protected override void Move(Vector3 velocity) => collisionFlags = characterController.Move(velocity * Time.deltaTime);

    public override void CopyBounds(out Vector3 center, out float height) => (center, height) = (characterController.center, characterController.height);
    public override void EditBounds(Vector3 center, float height) => (characterController.center, characterController.height) = (center, height);

    CharacterController IClimber.Body => characterController;
    Vector2 IClimber.GetMovementInput() => inputVector;
    (Vector2 Sensitivity, Vector2 Limits) IClimber.LookSettings
    {
        // Cameras other than FirstPersonCamera report default limits, and the setter ignores
        // limits for them.
        get => (playerCamera.sensitivity, playerCamera is FirstPersonCamera eye ? eye.verticalRotationLimits : default);
        set
        {
            playerCamera.sensitivity = value.Sensitivity;
            if (playerCamera is FirstPersonCamera eye) eye.verticalRotationLimits = value.Limits;
        }
    }
    /// <summary>
    /// Handing over stops the movement step and disables the character controller. The movement
    /// vector is cleared in both directions, so no earlier fall resumes when control returns.
    /// </summary>
    void IClimber.SetExternalControl(bool toOther)
    {
        IsKinematic(toOther);
        (movementVector, characterController.enabled) = (default, !toOther);
    }
    void IClimber.Launch(float force, Vector3 direction) => Jump(force, direction, saveVelocity: false);

    public virtual void OnControllerColliderHit(ControllerColliderHit hit)
    {
        // Ignores a move that touched only the ground, and hits without a rigidbody or with a
        // kinematic one.
        if (collisionFlags == CollisionFlags.Below || hit.rigidbody is not { isKinematic: false } body) return;
        body.AddForceAtPosition(characterController.velocity * Push, hit.point, ForceMode.Impulse);
    }
}
