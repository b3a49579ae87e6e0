/*
 * Copies the motor's speed and its grounded, crouched and sprinting flags into the animator on
 * each update, and plays animator states when bound events are raised. Awake has to come first,
 * because it finds the animator and the motor that Update reads and then registers the events. The
 * two concrete classes at the end add no behaviour of their own.
 */
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.ValueTypes;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>Drives the animator of a grenade or melee weapon.</summary>
public abstract class HandItemAnimatorSystem : EquippableObjectAnimationSystem
{
    /// <summary>A state to play whenever another component raises the named event.</summary>
    public class StateEvent : CallbackEvent<AnimatorState>;

    public AnimatorParameter speedParameter = "Speed", isGroundedParameter = "IsGrounded", isCrouchingParameter = "IsCrouching",
        isSprintingParameter = "IsSprinting", pushParameter = "Push";
    public StateEvent[] stateEvents = [];
    [NotCloned] private Animator animator = null!;
    [NotCloned] private IPlayerMotor controller = null!;

    protected override void Awake()
    {
        (animator, controller) = (GetComponent<Animator>()!, GetComponentInParent<IPlayerMotor>(includeInactive: true)!);
        // Comes after the animator is assigned, since the registered handler uses it.
        RegisterStateEvents();
    }

    protected void RegisterStateEvents() { foreach (StateEvent state in stateEvents) state.RegisterCallback(PlayAnimationState); }
    protected void PlayAnimationState(AnimatorState state) => animator.CrossFadeInFixedTime(state);

    protected override void Update()
    {
        animator.SetFloat(speedParameter.GetNameHash(), controller.GetSpeed());
        animator.SetBool(isGroundedParameter.GetNameHash(), controller.IsGrounded());
        animator.SetBool(isCrouchingParameter.GetNameHash(), controller.IsCrouched());
        animator.SetBool(isSprintingParameter.GetNameHash(), controller.HasState(ControllerState.Sprinting));
    }

    /// <summary>
    /// Does nothing on pull; a subclass that needs an animation there can override it.
    /// </summary>
    public override void PlayPullAnimation() { }
    /// <summary>
    /// Sets a trigger, so the animator's own transitions decide which state follows.
    /// </summary>
    public override void PlayPushAnimation() => animator.SetTrigger(pushParameter.GetNameHash());
}

public class GrenadeAnimatorSystem : HandItemAnimatorSystem;
public class MeleeAnimatorSystem : HandItemAnimatorSystem;
