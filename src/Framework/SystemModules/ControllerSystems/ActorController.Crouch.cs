/*
 * Crouches and stands by moving the capsule's centre and height towards measured bounds in a
 * coroutine. MeasureBounds has to run first, while the capsule has its standing size. Crouching
 * starts at once, whereas standing up is only a wish that StandUpIfWanted grants when there is
 * headroom, on the request itself and again in each physics step.
 */
using VantorFPSRuntime.CoreModules.Coroutines;

namespace VantorFPSRuntime.SystemModules.ControllerSystems;

public interface IControllerCrouch { bool IsCrouched(); void Crouch(bool crouch); }

public abstract partial class ActorController
{
    [NotCloned] private bool isCrouched, wantsToStand;
    [NotCloned] private float defaultControllerHeight, crouchControllerHeight;
    [NotCloned] private Vector3 defaultControllerCenter, crouchControllerCenter;
    /// <summary>The capsule's current centre, where the ground and roof probes start.</summary>
    [NotCloned] private Vector3 currentControllerCenter;
    /// <summary>
    /// Null until MeasureBounds has run; until then a request to crouch does nothing.
    /// </summary>
    [NotCloned] private CoroutineObject<bool>? crouchCoroutineObject;

    /// <summary>Raised every frame of a crouch transition, with the curve's value.</summary>
    public event Action<bool, float>? OnCrouchingCallback;

    public virtual bool IsCrouched() => isCrouched;
    public abstract void CopyBounds(out Vector3 center, out float height);
    public abstract void EditBounds(Vector3 center, float height);

    private void MeasureBounds()
    {
        crouchCoroutineObject = new(this);
        CopyBounds(out defaultControllerCenter, out defaultControllerHeight);
        currentControllerCenter = defaultControllerCenter;
        crouchControllerHeight = defaultControllerHeight * crouchHeightPercent;
        // Half the height puts the crouched capsule's bottom at the transform's origin: a height
        // of 2 at 0.6 becomes 1.2, with its centre at 0.6.
        crouchControllerCenter = Vector3.UnitY * (crouchControllerHeight / 2);
    }

    /// <summary>Crouches, or stands up as soon as there is headroom.</summary>
    public virtual void Crouch(bool crouch)
    {
        // A new crouch cancels a waiting wish to stand, and standing up while already upright or
        // rising asks for nothing.
        wantsToStand = !crouch && isCrouched;
        if (crouch) crouchCoroutineObject?.Start(CrouchProcessing, true, force: true); else StandUpIfWanted();
    }

    private void StandUpIfWanted()
    {
        if (!wantsToStand || !HasRoomToStand()) return;
        // Cleared before the start, or the next physics step would restart the transition.
        wantsToStand = false;
        crouchCoroutineObject!.Start(CrouchProcessing, false, force: true);
    }

    private bool HasRoomToStand()
    {
        // The sphere's top must end at the standing top: with centre 1, height 2, width 0.3 and
        // crouched centre 0.6, it travels 1.1, from 0.6 to 1.7, and reaches 2.
        float width = groundCheckRadius, distance = defaultControllerCenter.Y + defaultControllerHeight / 2 - width - crouchControllerCenter.Y;
        return !Physics.SphereCast(transform.TransformPoint(crouchControllerCenter), width, transform.up, distance,
            out _, roofCullingLayer, TriggerQuery.Ignore);
    }

    protected virtual IEnumerator CrouchProcessing(bool crouch)
    {
        // Changes when the transition starts, not when it ends.
        isCrouched = crouch;
        float rate = crouchDuration > 0 ? 1 / crouchDuration : 100;
        CopyBounds(out Vector3 center, out float height);
        (Vector3 wantedCenter, float wantedHeight) = crouch ? (crouchControllerCenter, crouchControllerHeight)
            : (defaultControllerCenter, defaultControllerHeight);
        for (float time = 0; time < 1;)
        {
            time += Time.deltaTime * rate;
            // Each step blends from the bounds reached so far, so the capsule runs ahead of the
            // curve: two steps at 0.5 leave a quarter of the way.
            float progress = crouchCurve.Evaluate(time), t = Math.Clamp(progress, 0, 1);
            (center, height) = (Vector3.Lerp(center, wantedCenter, t), float.Lerp(height, wantedHeight, t));
            EditBounds(center, height);
            currentControllerCenter = center;
            OnCrouchingCallback?.Invoke(crouch, progress);
            yield return null;
        }
    }

    private void OnCrouchAction(InputContext context)
    {
        // Releasing the button arrives here with performed false, which means stand up in hold
        // mode and is ignored in toggle mode. A toggle press while waiting for headroom stays
        // crouched.
        if (crouchHoldInteraction) Crouch(context.performed);
        else if (context.performed) Crouch(!isCrouched || wantsToStand);
    }

    private void StandImmediately()
    {
        crouchCoroutineObject?.Stop();
        (isCrouched, wantsToStand, currentControllerCenter) = (false, false, defaultControllerCenter);
        // Without the coroutine object the bounds are still unmeasured, and zeros would flatten
        // the capsule.
        if (crouchCoroutineObject is not null) EditBounds(defaultControllerCenter, defaultControllerHeight);
    }
}
