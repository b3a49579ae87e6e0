using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>
/// Holds the gun on the bench and turns it under the player's hand: around the upright through its pivot, and rolled a little around the
/// barrel. Let go, it spins on as fast as it was turned and slows down.
/// </summary>
public sealed class GunTurntable : Component
{
    /// <summary>Seconds after the last drag in which a tap was most likely meant as one.</summary>
    private const float safeToClickMaxTime = 0.5f;
    private const float RestSeconds = 0.5f;

    /// <summary>Where the gun lies at rest: its right side is seen, the muzzle points to the right.</summary>
    public Vector3 gunHolderDefaultPos = new(0, 0.28f, 0), gunHolderDefaultRot = new(0, 90, 0);
    /// <summary>Degrees that it may be rolled to either side.</summary>
    public Vector2 gunHolderRotLimitZ = new(-40, 55);
    /// <summary>The surface on which the player drags.</summary>
    public SwipeDetector hand = null!;

    /// <summary>The point around which it turns, in the holder's own space.</summary>
    private Vector3 pivot;
    private float yaw, roll, spin, momentum, safeToClickCounter = safeToClickMaxTime;
    private bool held;

    public bool safeToClick => safeToClickCounter >= safeToClickMaxTime;
    public bool isAtRest => yaw == 0 && roll == 0;
    /// <summary>From the gun's space to the world when it lies at rest.</summary>
    public Matrix4x4 restPlace => Matrix4x4.CreateFromQuaternion(Angles.ToRotation(gunHolderDefaultRot)) * Matrix4x4.CreateTranslation(gunHolderDefaultPos);

    protected override void Awake() => Place();

    /// <summary>Chooses the point around which it turns from now on; the gun stays where it is.</summary>
    public void SetBasicBuildCurrentCustomPivot(Vector3 point)
    {
        Vector3 from = pivot;
        if (isAtRest) { pivot = point; Place(); return; }
        Tweens.To(() => pivot, value => { pivot = value; Place(); }, point, 0.2f, this, "pivot");
    }

    /// <summary>Turns it back by the shortest way.</summary>
    public void Rest(float seconds = RestSeconds)
    {
        spin = 0;
        yaw = Angles.Delta(0, yaw);
        (float fromYaw, float fromRoll) = (yaw, roll);
        if (isAtRest) return;
        new Tween(seconds, progress => { (yaw, roll) = (fromYaw * (1 - progress), fromRoll * (1 - progress)); Place(); }, target: this, channel: "rest");
    }

    protected override void Update()
    {
        safeToClickCounter += Time.deltaTime;
        // In units of the page, so that a large window needs no longer way.
        Vector2 drag = hand.isActiveAndEnabled && !hand.pinching && hand.fingerOnScreen ? hand.dragVector * 1080 / Screen.height : Vector2.Zero;
        if (drag != Vector2.Zero)
        {
            Tween.Kill(this, "rest");
            safeToClickCounter = 0;
            float turned = -drag.X * hand.swipeForce;
            // A mouse reports unevenly, so the speed is a little of each frame's.
            spin = drag.X == 0 ? spin * 0.5f : spin * 0.4f + turned * 0.6f;
            (yaw, roll) = (yaw + turned, Math.Clamp(roll + drag.Y * hand.swipeForce, gunHolderRotLimitZ.X, gunHolderRotLimitZ.Y));
            held = true;
            Place();
        }
        else if (hand.fingerOnScreen) spin *= 0.6f; // held still before it is let go
        else if (held) (held, momentum) = (false, hand.dragReleaseMomentum);
        else if (spin != 0) SpinOn();
    }

    private void SpinOn()
    {
        float left = momentum > 0 ? hand.dragReleaseMomentum / momentum : 0;
        if (left <= 0 || !hand.isActiveAndEnabled) { spin = 0; return; }
        yaw += spin * left;
        Place();
    }

    private void Place()
    {
        Quaternion rest = Angles.ToRotation(gunHolderDefaultRot), turned = Angles.ToRotation(gunHolderDefaultRot + new Vector3(0, yaw, roll));
        transform.SetLocalPose(gunHolderDefaultPos + Vector3.Transform(pivot, rest) - Vector3.Transform(pivot, turned), turned);
    }
}
