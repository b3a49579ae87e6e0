/*
 * Switches the capsule and the eye height between standing and crouching, and turns key events
 * into crouch, sprint, walk and jump requests. MeasureStance records both poses once, and
 * CrouchProcessing then moves towards one of them over several frames. Standing up may have to
 * wait: Crouch only notes the wish, and StandUpIfWanted, which Update also calls, tries again each
 * frame until there is headroom.
 */
using VantorFPSRuntime.CoreModules.Coroutines;
using VantorFPSRuntime.CoreModules.InputSystem;

namespace VantorFPSRuntime.SystemModules.ControllerModules;

// Crouching and input handlers.
public abstract partial class FPController
{
    [NotCloned] protected bool isCrouched;
    /// <summary>
    /// True while the body is crouched but has been asked to stand and lacks the room.
    /// </summary>
    [NotCloned] private bool wantsToStand;
    [NotCloned] protected float defaultControllerHeight, crouchControllerHeight;
    [NotCloned] protected Vector3 defaultControllerCenter, crouchControllerCenter;
    [NotCloned] private float defaultCameraHeight, crouchCameraHeight;
    [NotCloned] private CoroutineObject<bool>? crouchCoroutineObject;

    /// <summary>The current capsule. Its base is at the object's position.</summary>
    protected abstract (Vector3 Center, float Height) Capsule { get; set; }
    /// <summary>The skin width below the capsule.</summary>
    protected abstract float SkinWidth { get; }
    protected abstract bool HasRoomToStand();

    public override bool IsCrouched() => isCrouched;

    private void MeasureStance()
    {
        crouchCoroutineObject = new(this);
        // Everything below derives from this height, so it must be read while the capsule is still
        // at full size. Height 1.8 with skin 0.08 puts the centre at 0.98; crouching to 0.5 gives
        // height 0.9 and centre 0.53, and the camera drops by 0.9 as well.
        defaultControllerHeight = Capsule.Height;
        Capsule = (defaultControllerCenter = new(0, defaultControllerHeight / 2 + SkinWidth, 0), defaultControllerHeight);
        crouchControllerHeight = defaultControllerHeight * crouchHeightPercent;
        crouchControllerCenter = new(0, crouchControllerHeight / 2 + SkinWidth, 0);
        defaultCameraHeight = cameraControl.hinge.localPosition.Y;
        crouchCameraHeight = defaultCameraHeight - (defaultControllerHeight - crouchControllerHeight);
    }

    /// <summary>Crouches, or stands up as soon as there is headroom.</summary>
    public override void Crouch(bool crouch)
    {
        // Asking a standing body to stand does nothing, and asking it to crouch cancels a waiting
        // wish to stand.
        wantsToStand = !crouch && isCrouched;
        if (crouch) crouchCoroutineObject?.Start(CrouchProcessing, true, force: true); else StandUpIfWanted();
    }
    private void StandUpIfWanted()
    {
        if (!wantsToStand || !HasRoomToStand()) return;
        wantsToStand = false;
        crouchCoroutineObject!.Start(CrouchProcessing, false, force: true);
    }

    protected virtual IEnumerator CrouchProcessing(bool crouch)
    {
        // Changes at the start of the move, so speed and jump rules follow the new stance before
        // the capsule has finished.
        isCrouched = crouch;
        // A duration of zero would divide by zero, so a rate of 100 finishes the move in 0.01 s
        // instead.
        float rate = crouchDuration > 0 ? 1 / crouchDuration : 100, eyes = cameraControl.hinge.localPosition.Y;
        (Vector3 center, float height, float eye) = crouch ? (crouchControllerCenter, crouchControllerHeight, crouchCameraHeight)
            : (defaultControllerCenter, defaultControllerHeight, defaultCameraHeight);
        for (float time = 0; time < 1;)
        {
            time += Time.deltaTime * rate;
            float t = Math.Clamp(crouchCurve.Evaluate(time), 0, 1);
            // Interpolates from the current size rather than the starting one, so an interrupted
            // move can turn back without a jump. Going from 1.8 to 0.9 with t 0.25 and then 0.5
            // gives 1.575 and then 1.2375.
            Capsule = (Vector3.Lerp(Capsule.Center, center, t), float.Lerp(Capsule.Height, height, t));
            cameraControl.hinge.localPosition = cameraControl.hinge.localPosition with { Y = eyes = float.Lerp(eyes, eye, t) };
            yield return null;
        }
    }

    protected virtual void RegisterInputActions()
    {
        InputReceiver.JumpAction.performed += OnJumpAction;
        InputReceiver.CrouchAction.performed += OnCrouchAction;
        InputReceiver.CrouchAction.canceled += OnCrouchAction;
        InputReceiver.SprintAction.performed += OnSprintAction;
        InputReceiver.SprintAction.canceled += OnSprintAction;
        InputReceiver.LightWalkAction.performed += OnLightWalkAction;
        InputReceiver.LightWalkAction.canceled += OnLightWalkAction;
    }
    /// <summary>
    /// Must mirror RegisterInputActions, or a disabled controller would go on reacting to keys.
    /// </summary>
    protected virtual void RemoveInputActions()
    {
        InputReceiver.JumpAction.performed -= OnJumpAction;
        InputReceiver.CrouchAction.performed -= OnCrouchAction;
        InputReceiver.CrouchAction.canceled -= OnCrouchAction;
        InputReceiver.SprintAction.performed -= OnSprintAction;
        InputReceiver.SprintAction.canceled -= OnSprintAction;
        InputReceiver.LightWalkAction.performed -= OnLightWalkAction;
        InputReceiver.LightWalkAction.canceled -= OnLightWalkAction;
        (isSprint, isLightWalk) = (false, false); // the release events would be missed
    }

    private void OnJumpAction(InputContext context)
    {
        // Crouching blocks jumping outright. MakeJump only files the request; TryJump carries it
        // out later.
        if (isCrouched || !jumpState.IsAllowed(isGrounded, jumpInAir, jumpCount, jumpIndulgenceTime)) return;
        MakeJump(jumpForce);
        jumpState.CountJump();
    }
    private void OnCrouchAction(InputContext context)
    {
        // Hold mode follows press and release. Toggle mode ignores the release, and a press while
        // waiting for headroom chooses to stay crouched.
        if (crouchActionType == InputHandleType.Hold) Crouch(context.performed);
        else if (context.performed) Crouch(!isCrouched || wantsToStand);
    }
    private void OnSprintAction(InputContext context)
    {
        isSprint = context.performed;
        // Sprinting also asks to stand, and under a low ceiling that wish stays pending.
        if (isSprint) Crouch(false);
    }
    private void OnLightWalkAction(InputContext context) => isLightWalk = context.performed;
}
