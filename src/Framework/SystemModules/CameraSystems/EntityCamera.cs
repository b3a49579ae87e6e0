/*
 * Splits a camera's look over two transforms and poses both in LateUpdate, after the Updates in
 * which input is read. Subclasses supply the two rotations.
 */
using VantorFPSRuntime.CoreModules;

namespace VantorFPSRuntime.SystemModules.CameraSystems;

/// <summary>A camera rig: the hinge pitches and the target yaws.</summary>
public abstract class EntityCamera : Component, IRestorable
{
    public Transform hinge = null!, target = null!;

    public Transform GetTarget() => target;
    public void SetTarget(Transform value) => target = value;

    protected override void LateUpdate()
    {
        ApplyCameraRotation(hinge);
        ApplyTargetRotation(target);
    }
    protected abstract void ApplyCameraRotation(Transform hinge);
    protected abstract void ApplyTargetRotation(Transform target);

    /// <summary>
    /// Resets the hinge alone; the target keeps its yaw, so the body still faces the same way.
    /// </summary>
    public virtual void Restore() => hinge.localRotation = Quaternion.Identity;

    public Transform GetHinge() => hinge;
    public void SetHinge(Transform value) => hinge = value;
}
