using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Holds the gun on the bench and rotates it by dragging: free yaw about a pivot, with inertia, and limited roll about the barrel.</summary>
public sealed class GunTurntable : Component
{
    /// <summary>Seconds after a drag during which clicks are treated as part of it.</summary>
    private const float safeToClickMaxTime = 0.5f;
    private const float RestSeconds = 0.5f;

    /// <summary>The rest pose: right side to the camera, muzzle to the right.</summary>
    public Vector3 gunHolderDefaultPos = new(0, 0.28f, 0), gunHolderDefaultRot = new(0, 90, 0);
    /// <summary>Min and max roll in degrees.</summary>
    public Vector2 gunHolderRotLimitZ = new(-40, 55);
    /// <summary>The surface on which the player drags.</summary>
    public SwipeDetector swipe = null!;

    /// <summary>Rotation pivot, in the holder's local space.</summary>
    private Vector3 pivot;
    private float yaw, roll, spin, momentum, safeToClickCounter = safeToClickMaxTime;
    private bool held;

    public bool safeToClick => safeToClickCounter >= safeToClickMaxTime;
    public bool isAtRest => yaw == 0 && roll == 0;
    /// <summary>Gun-to-world matrix in the rest pose.</summary>
    public Matrix4x4 restToWorld => Matrix4x4.CreateFromQuaternion(Angles.ToRotation(gunHolderDefaultRot)) * Matrix4x4.CreateTranslation(gunHolderDefaultPos);

    protected override void Awake() => ApplyPose();

    /// <summary>Sets the rotation pivot, tweening it if the gun is rotated.</summary>
    public void SetBasicBuildCurrentCustomPivot(Vector3 point)
    {
        Vector3 from = pivot;
        if (isAtRest) { pivot = point; ApplyPose(); return; }
        Tweens.To(() => pivot, value => { pivot = value; ApplyPose(); }, point, 0.2f, this, "pivot");
    }

    /// <summary>Returns to the rest pose by the shortest rotation.</summary>
    public void ResetRotation(float seconds = RestSeconds)
    {
        spin = 0;
        yaw = Angles.Delta(0, yaw);
        (float fromYaw, float fromRoll) = (yaw, roll);
        if (isAtRest) return;
        new Tween(seconds, progress => { (yaw, roll) = (fromYaw * (1 - progress), fromRoll * (1 - progress)); ApplyPose(); }, target: this, channel: "rest");
    }

    protected override void Update()
    {
        safeToClickCounter += Time.deltaTime;
        // Scaled to 1080p, so sensitivity doesn't depend on resolution.
        Vector2 drag = swipe.isActiveAndEnabled && !swipe.pinching && swipe.fingerOnScreen ? swipe.dragVector * 1080 / Screen.height : Vector2.Zero;
        if (drag != Vector2.Zero)
        {
            Tween.Kill(this, "rest");
            safeToClickCounter = 0;
            float turned = -drag.X * swipe.swipeForce;
            // Mouse deltas are uneven, so the speed is smoothed over several frames.
            spin = drag.X == 0 ? spin * 0.5f : spin * 0.4f + turned * 0.6f;
            (yaw, roll) = (yaw + turned, Math.Clamp(roll + drag.Y * swipe.swipeForce, gunHolderRotLimitZ.X, gunHolderRotLimitZ.Y));
            held = true;
            ApplyPose();
        }
        else if (swipe.fingerOnScreen) spin *= 0.6f; // holding still damps the spin
        else if (held) (held, momentum) = (false, swipe.dragReleaseMomentum);
        else if (spin != 0) ApplyInertia();
    }

    private void ApplyInertia()
    {
        float left = momentum > 0 ? swipe.dragReleaseMomentum / momentum : 0;
        if (left <= 0 || !swipe.isActiveAndEnabled) { spin = 0; return; }
        yaw += spin * left;
        ApplyPose();
    }

    private void ApplyPose()
    {
        Quaternion rest = Angles.ToRotation(gunHolderDefaultRot), turned = Angles.ToRotation(gunHolderDefaultRot + new Vector3(0, yaw, roll));
        transform.SetLocalPose(gunHolderDefaultPos + Vector3.Transform(pivot, rest) - Vector3.Transform(pivot, turned), turned);
    }
}
