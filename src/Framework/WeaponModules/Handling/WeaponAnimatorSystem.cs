/*
 * Links a firearm's animator to the player motor, its view and the optional shooting system. Awake
 * finds these, OnEnable subscribes to their events and OnDisable removes the same handlers.
 * Continuous values are written as parameters on each update, while shots and zoom changes
 * cross-fade straight to a state and jumps and landings set triggers. Other animations come from
 * the procedural states, which Start registers.
 */
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.ValueTypes;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>Drives a firearm's animator. Reloads and the like are bound to states by event name.</summary>
public class WeaponAnimatorSystem : EquippableObjectAnimationSystem
{
    public class ProceduralState : CallbackEvent<AnimatorState>;

    /// <summary>
    /// The zoom states are played through their own hash and layer, with a duration taken from the
    /// view; the others leave the cross-fade settings to the AnimatorState.
    /// </summary>
    public AnimatorState selectState = "Select", fireState = "Fire", dryFireState = "Dry Fire", fireZoomState = "Zoom Fire", dryFireZoomState = "Zoom Dry Fire",
        zoomInState = "Base Layer.Zoom.Zoom Locomotion.Idle", zoomOutState = "Base Layer.Default Locomotion.Idle";
    public AnimatorParameter speedParameter = "Speed", isGroundedParameter = "IsGrounded", isCrouchingParameter = "IsCrouching",
        isSprintingParameter = "IsSprinting",
        isZoomingParameter = "IsZooming", hideParameter = "Hide", isJumpedParameter = "IsJumped", isLandedParameter = "IsLanded";
    public ProceduralState[] proceduralStates = [];
    [NotCloned] private Animator animator = null!;
    [NotCloned] private IPlayerMotor controller = null!;
    /// <summary>
    /// Null when the weapon has no shooting system; firing animations are then not subscribed.
    /// </summary>
    [NotCloned] private WeaponShootingSystem? shootingSystem;

    protected override void Awake()
    {
        (animator, shootingSystem, controller) = (GetComponent<Animator>()!, GetComponent<WeaponShootingSystem>(),
            GetComponentInParent<IPlayerMotor>(includeInactive: true)!);
    }
    /// <summary>
    /// Start runs once per instance, so holstering and drawing the weapon again does not register
    /// the states a second time.
    /// </summary>
    protected override void Start() => RegisterProceduralStates();
    protected void RegisterProceduralStates() { foreach (ProceduralState state in proceduralStates) state.RegisterCallback(CrossFadeAnimation); }

    /// <summary>
    /// Each subscription here needs its counterpart in OnDisable. Without it a disabled weapon
    /// would go on reacting to the motor, and after the next enable each event would run its
    /// handler twice.
    /// </summary>
    protected override void OnEnable()
    {
        controller.OnBecomeAirCallback += OnJumpAction;
        controller.OnGroundedCallback += OnLandAction;
        controller.View.OnStartZoomCallback += OnZoomStartAction;
        controller.View.OnStopZoomCallback += OnZoomEndAction;
        // Has to stay below the motor and view subscriptions, which are needed without a shooting
        // system too.
        if (shootingSystem is null) return;
        shootingSystem.OnFireCallback += OnFireWithZoomAction;
        shootingSystem.OnDryFireCallback += OnDryFireWithZoomAction;
    }
    protected override void OnDisable()
    {
        controller.OnBecomeAirCallback -= OnJumpAction;
        controller.OnGroundedCallback -= OnLandAction;
        controller.View.OnStartZoomCallback -= OnZoomStartAction;
        controller.View.OnStopZoomCallback -= OnZoomEndAction;
        if (shootingSystem is null) return;
        shootingSystem.OnFireCallback -= OnFireWithZoomAction;
        shootingSystem.OnDryFireCallback -= OnDryFireWithZoomAction;
    }
    protected override void Update() => UpdateAnimatorParameters();

    /// <summary>
    /// Asked of the view on each use, so a shot picks its animation by the zoom state at that
    /// moment.
    /// </summary>
    private bool IsZooming => controller.View.IsZooming();

    /// <summary>
    /// Passes each value through its own virtual setter, so a subclass can change or suppress one
    /// parameter without replacing the whole update.
    /// </summary>
    public virtual void UpdateAnimatorParameters()
    {
        SetSpeedParameter(controller.GetSpeed());
        SetGroundedParameter(controller.IsGrounded());
        SetCrouchedParameter(controller.IsCrouched());
        SetSprintingParameter(controller.HasState(ControllerState.Sprinting));
        SetZoomingParameter(IsZooming);
    }
    public virtual void SetSpeedParameter(float value) => animator.SetFloat(speedParameter.GetNameHash(), value);
    public virtual void SetGroundedParameter(bool value) => animator.SetBool(isGroundedParameter.GetNameHash(), value);
    public virtual void SetCrouchedParameter(bool value) => animator.SetBool(isCrouchingParameter.GetNameHash(), value);
    public virtual void SetSprintingParameter(bool value) => animator.SetBool(isSprintingParameter.GetNameHash(), value);
    public virtual void SetZoomingParameter(bool value) => animator.SetBool(isZoomingParameter.GetNameHash(), value);

    /// <summary>
    /// Jumps directly to the select state, whereas hiding sets a trigger and leaves the transition
    /// to the animator.
    /// </summary>
    public override void PlayPullAnimation() => CrossFadeAnimation(selectState);
    public override void PlayPushAnimation() => animator.SetTrigger(hideParameter.GetNameHash());

    protected void CrossFadeAnimation(AnimatorState state) => animator.CrossFadeInFixedTime(state);
    /// <summary>
    /// One shot gives one cross-fade: fireZoomState while zooming, fireState otherwise. The
    /// dry-fire handler chooses in the same way.
    /// </summary>
    protected void OnFireWithZoomAction() => CrossFadeAnimation(IsZooming ? fireZoomState : fireState);
    protected void OnDryFireWithZoomAction() => CrossFadeAnimation(IsZooming ? dryFireZoomState : dryFireState);
    /// <summary>
    /// Ignored while zooming, so a jump does not disturb the aim pose. The trigger is not set at
    /// all, so nothing is left pending for when the zoom ends. Landing follows the same rule.
    /// </summary>
    protected void OnJumpAction() { if (!IsZooming) animator.SetTrigger(isJumpedParameter.GetNameHash()); }
    protected void OnLandAction() { if (!IsZooming) animator.SetTrigger(isLandedParameter.GetNameHash()); }
    // Match the aim animation's duration to the FOV transition.
    protected void OnZoomStartAction() =>
        animator.CrossFadeInFixedTime(zoomInState.GetNameHash(), controller.View.AimSettings.GetDuration(), zoomInState.GetLayer());
    /// <summary>
    /// Uses the duration of the default FOV settings, because the view is returning to them; the
    /// start of the zoom uses that of the aim settings.
    /// </summary>
    protected void OnZoomEndAction() =>
        animator.CrossFadeInFixedTime(zoomOutState.GetNameHash(), controller.View.GetDefaultFOVSettings().GetDuration(), zoomOutState.GetLayer());

    public ProceduralState[] GetProduralStates() => proceduralStates;
    /// <summary>
    /// Replaces the array without registering anything. Set it before Start, which registers the
    /// states it finds at that time.
    /// </summary>
    public void SetProduralStates(ProceduralState[] value) => proceduralStates = value;
    public AnimatorParameter GetSpeedParameter() => speedParameter;
    /// <summary>
    /// Replaces the parameter that is written to; the overload taking a float writes the value.
    /// </summary>
    public void SetSpeedParameter(AnimatorParameter value) => speedParameter = value;
    public AnimatorParameter GetIsGroundedParameter() => isGroundedParameter;
    public void SetIsGroundedParameter(AnimatorParameter value) => isGroundedParameter = value;
    public AnimatorParameter GetIsCrouchingParameter() => isCrouchingParameter;
    public void SetIsCrouchingParameter(AnimatorParameter value) => isCrouchingParameter = value;
    public AnimatorParameter GetIsSprintingParameter() => isSprintingParameter;
    public void SetIsSprintingParameter(AnimatorParameter value) => isSprintingParameter = value;
    public AnimatorParameter GetHideParameter() => hideParameter;
    public void SetHideParameter(AnimatorParameter value) => hideParameter = value;
}
