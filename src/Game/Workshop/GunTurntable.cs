using System.Numerics;

namespace Tolerance.Game;

/// <summary>Holds the gun on the bench and rotates it by dragging: free yaw about a pivot, which spins on, and limited roll about the barrel.</summary>
public sealed class GunTurntable : Component
{
    /// <summary>Seconds after a drag during which clicks are treated as part of it.</summary>
    private const float safeToClickMaxTime = 0.5f;
    private const float RestSeconds = 0.5f;
    /// <summary>The release momentum is in degrees for each frame at this rate.</summary>
    private const float MomentumFrameRate = 60;

    /// <summary>The rest pose: right side to the camera, muzzle to the right.</summary>
    public Vector3 gunHolderDefaultPos = new(0, 0.28f, 0), gunHolderDefaultRot = new(0, 90, 0);
    /// <summary>Min and max roll in degrees.</summary>
    public Vector2 gunHolderRotLimitZ = new(-40, 55);
    /// <summary>The surface on which the player drags.</summary>
    public SwipeDetector swipe = null!;

    /// <summary>Rotation pivot, in the holder's local space.</summary>
    private Vector3 pivot;
    private float yaw, roll, safeToClickCounter = safeToClickMaxTime;
    /// <summary>The direction of the last drag. Only a horizontal one leaves a spin.</summary>
    private DraggedDirection swipeDir;

    /// <summary>Whether dragging rotates the gun.</summary>
    public bool gunPartSwapping = true;
    public bool safeToClick
    {
        get => safeToClickCounter >= safeToClickMaxTime;
        set => safeToClickCounter = value ? safeToClickMaxTime : 0;
    }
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

    /// <summary>Returns to the rest pose by the shortest rotation. Replaces any running return, whose callback is then never called.</summary>
    public void UpdateActiveGunHolderPosAndRot(float seconds = RestSeconds, Action? then = null)
    {
        (swipeDir, yaw) = (DraggedDirection.None, Angles.Delta(0, yaw));
        (float fromYaw, float fromRoll) = (yaw, roll);
        if (isAtRest && then is null) { Tween.Kill(this, "rest"); return; }
        new Tween(seconds, progress => { (yaw, roll) = (fromYaw * (1 - progress), fromRoll * (1 - progress)); ApplyPose(); }, target: this, channel: "rest")
            .OnComplete(() => then?.Invoke());
    }

    protected override void Update()
    {
        safeToClickCounter += Time.deltaTime;
        if (!swipe.isActiveAndEnabled || swipe.pinching) return;
        if (swipe.dragVector != Vector2.Zero)
        {
            safeToClick = false;
            if (gunPartSwapping) Turn();
        }
        else if (swipeDir is DraggedDirection.Left or DraggedDirection.Right && swipe.dragReleaseMomentum > 0)
        {
            yaw += (swipeDir == DraggedDirection.Right ? -1 : 1) * swipe.dragReleaseMomentum * MomentumFrameRate * Time.deltaTime;
            ApplyPose();
        }
    }

    private void Turn()
    {
        Tween.Kill(this, "rest");
        swipeDir = swipe.GetDragDirection();
        // Scaled to 1080p, so sensitivity doesn't depend on resolution.
        Vector2 turned = swipe.dragVector * 1080 / Screen.height * swipe.swipeForce;
        (yaw, roll) = (yaw - turned.X, Math.Clamp(roll + turned.Y, gunHolderRotLimitZ.X, gunHolderRotLimitZ.Y));
        ApplyPose();
    }

    private void ApplyPose()
    {
        Quaternion rest = Angles.ToRotation(gunHolderDefaultRot), turned = Angles.ToRotation(gunHolderDefaultRot + new Vector3(0, yaw, roll));
        transform.SetLocalPose(gunHolderDefaultPos + Vector3.Transform(pivot, rest) - Vector3.Transform(pivot, turned), turned);
    }
}
