/*
 * Defines what a self-contained player controller offers, as small interfaces that let a caller
 * depend on a single ability, such as jumping or crouching. The abstract Controller implements
 * them together and leaves nearly everything to its subclass. The one flow fixed here is the
 * camera's: Awake initializes the camera control with this controller, and each Update runs it.
 */
namespace VantorFPSRuntime
{
    public interface IController { Vector3 GetVelocity(); }
    public interface IControllerSpeed
    {
        float GetSpeed(); float GetWalkSpeed(); float GetRunSpeed(); float GetSprintSpeed();
        float GetBackwardSpeedPerсent(); float GetSideSpeedPerсent();
    }
    /// <summary>
    /// Offers just the plain jump; the overloads with a direction or saveVelocity need a Controller
    /// reference.
    /// </summary>
    public interface IControllerJump { void MakeJump(float force); bool IsJumped(); }
    public interface IControllerInput { Vector2 GetMovementInput(); float GetHorizontalInput(); float GetVerticalInput(); }
    public interface IControllerEnabled { bool IsEnabled(); void SetEnabled(bool value); }
    public interface IControllerGrounded { bool IsGrounded(); }
    public interface IControllerCrouch { void Crouch(bool value); bool IsCrouched(); float GetCrouchSpeed(); }
    public interface IControllerCallbacks
    {
        /// <summary>
        /// The event passes a vector to its subscribers, while the grounded, jump, enable and
        /// disable events carry no data.
        /// </summary>
        event Action<Vector3>? OnMoveCallback;
        event Action? OnGroundedCallback, OnJumpCallback, OnEnableCallback, OnDisableCallback;
    }
}

namespace VantorFPSRuntime.SystemModules.ControllerModules
{
    public interface IControllerMovement { Vector3 GetMovementDirection(); }
    public interface IControllerState { ControllerState GetState(); bool CompareState(ControllerState state); bool HasState(ControllerState state); }
    public interface IControllerPhysics { float GetGravityMultiplier(); }

    /// <summary>Movement state of a self-contained controller.</summary>
    [Flags]
    public enum ControllerState { Disabled = 0, Idle = 1, Walking = 2, Running = 4, Sprinting = 8,
        /// <summary>
        /// Each named state has its own bit, so states combine: Walking with Crouched is 2 + 64 =
        /// 66. Disabled is 0 and has no bit, so it must be tested by equality, not with a mask. All
        /// is -1, which sets every bit.
        /// </summary>
        Jumped = 16, InAir = 32, Crouched = 64, Climbing = 128, Zooming = 256, All = -1 }

    /// <summary>
    /// Also combinable: Forward with Side is 3. Backword has a bit of its own, so Forward does not
    /// cover it.
    /// </summary>
    [Flags] public enum AccelerationDirection { Disabled = 0, Forward = 1, Side = 2, Backword = 4, All = -1 }

    /// <summary>A self-contained player controller: reads input, moves the body and drives its own camera.</summary>
    public abstract class Controller : Component, IController, IControllerMovement, IControllerCamera, IControllerSpeed, IControllerJump, IControllerState,
        IControllerInput, IControllerEnabled,
        IControllerGrounded, IControllerCrouch, IControllerPhysics, IControllerCallbacks
    {
        /// <summary>What moves the body: the controller, or custom locomotion such as a ladder.</summary>
        public enum LocomotionType { Movement, Custom }

        /// <summary>
        /// GetCameraControl must already return an object here, as the result is used without a
        /// null check. A subclass that overrides Awake has to call the base, or the camera control
        /// never learns its controller.
        /// </summary>
        protected override void Awake() => GetCameraControl().Initialize(this);
        /// <summary>
        /// A subclass should call the base first and move the body afterwards, so that the movement
        /// follows this frame's look direction rather than the last one's.
        /// </summary>
        protected override void Update() => GetCameraControl().Internal_Update();

        public abstract bool IsMoving();
        public abstract Vector3 GetVelocity();
        public abstract void SetLocomotionType(LocomotionType type);
        public abstract Vector3 GetMovementDirection();
        /// <summary>
        /// Asked for in Awake and again on every Update, so it should return the same object each
        /// time; a new one would not have been through Initialize.
        /// </summary>
        public abstract CameraControl GetCameraControl();
        public abstract float GetSpeed();
        public abstract float GetWalkSpeed();
        public abstract float GetRunSpeed();
        public abstract float GetSprintSpeed();
        public abstract float GetBackwardSpeedPerсent();
        public abstract float GetSideSpeedPerсent();
        /// <summary>
        /// The speed setters belong to Controller and not to IControllerSpeed, so code that holds
        /// the interface can read speeds but not change them.
        /// </summary>
        public abstract void SetWalkSpeed(float value);
        public abstract void SetRunSpeed(float value);
        public abstract void SetSprintSpeed(float value);
        public abstract void SetBackwardSpeedPerсent(float value);
        public abstract void SetSideSpeedPerсent(float value);
        public abstract void MakeJump(float force);
        public abstract void MakeJump(float force, Vector3 direction);
        public abstract void MakeJump(float force, Vector3 direction, bool saveVelocity);
        public abstract bool IsJumped();
        public abstract ControllerState GetState();
        public abstract bool CompareState(ControllerState state);
        public abstract bool HasState(ControllerState state);
        public abstract Vector2 GetMovementInput();
        public abstract float GetHorizontalInput();
        public abstract float GetVerticalInput();
        public abstract bool IsEnabled();
        public abstract void SetEnabled(bool value);
        public abstract bool IsGrounded();
        public abstract void Crouch(bool value);
        public abstract bool IsCrouched();
        public abstract float GetCrouchSpeed();
        /// <summary>
        /// The overload without an argument returns the setting, the one with a bool takes a new
        /// value.
        /// </summary>
        public abstract bool AirControl();
        public abstract void AirControl(bool value);
        public abstract float GetGravityMultiplier();
        public abstract event Action<Vector3>? OnMoveCallback;
        /// <summary>
        /// OnBecomeAirCallback is declared here but not in IControllerCallbacks, so subscribing to
        /// it takes a Controller reference.
        /// </summary>
        public abstract event Action? OnGroundedCallback, OnJumpCallback, OnBecomeAirCallback, OnEnableCallback, OnDisableCallback;
    }
}
