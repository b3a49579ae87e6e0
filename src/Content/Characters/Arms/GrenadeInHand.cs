using System.Numerics;
using Tolerance.Content.Rooms;
using Tolerance.Engine;

namespace Tolerance.Content.Characters.Arms;

/// <summary>A grenade in the right hand; the left pulls its pin.</summary>
public sealed class GrenadeInHand : Component
{
    private static readonly Lazy<Mesh> Ready = new(() => Props.Draw("Grenade", GrenadeModel.DrawBody)),
        Ring = new(() => Props.Draw("Pin", GrenadeModel.DrawPin));

    private Transform pin = null!;
    private SceneObject shown = null!;
    private GripPose right = null!, left = null!;
    /// <summary>Driven by the throw clip: left hand away from the pin, pin pulled out, grenade released.</summary>
    internal float away = 1, pinPulled, released;

    public static GrenadeInHand Make()
    {
        var grenade = new SceneObject("Grenade").AddComponent<GrenadeInHand>();
        grenade.shown = Props.Put(grenade.sceneObject, "Grenade", Ready.Value, Props.Plain).sceneObject;
        grenade.pin = Props.Put(grenade.sceneObject, "Pin", Ring.Value, Props.Plain).transform;
        var middle = new Vector3(0, 0.036f, 0);
        var around = new Bounds(new(-0.15f), new(0.15f));
        // The lever lies in the palm, under the fingers that hold it down.
        var body = DistanceGrid.Of(grenade.shown.transform, grenade.transform, around);
        var palm = GripPose.Facing(new(0.10f, -0.10f, 1), new(1, 0.10f, -0.12f));
        grenade.right = GripPose.Fit(body, true, palm, middle, new(-0.004f, -0.018f, 0.066f), Vector3.UnitX, 0.06f, 0.04f).Thumb(body, true);
        grenade.left = new GripPose { Rotation = GripPose.Facing(new(0.55f, 0.62f, 0.55f), new(-0.80f, 0.45f, 0.30f)) };
        grenade.left.Wrist =
            new Vector3(-0.018f, 0.078f, 0) - Vector3.Transform(GripPose.ForSide(new Vector3(-0.032f, -0.062f, 0.122f), false), grenade.left.Rotation);
        float[] bent = [0.35f, 0.45f, 0.3f, 0.50f, 0.85f, 0.45f, 0.95f, 1.15f, 0.6f, 1.05f, 1.25f, 0.6f, 1.1f, 1.2f, 0.6f, 0.4f, 0, 0, 0, 0];
        bent.CopyTo(grenade.left.JointAngles, 0);
        return grenade;
    }

    internal void Pose(HandPose rightHand, HandPose leftHand, Transform eye)
    {
        shown.SetActive(released < 0.5f);
        pin.sceneObject.SetActive(pinPulled < 0.99f || away < 0.9f);
        rightHand.Set(transform, right);
        if (released > 0.5f) for (var i = 0; i < GripPose.AngleCount; i++) rightHand.JointAngles[i] = GripPose.Relaxed[i] * 0.4f;
        leftHand.Set(transform.TransformPoint(left.Wrist + new Vector3(-0.09f, 0.01f, -0.02f) * pinPulled),
            Quaternion.Normalize(transform.rotation * left.Rotation), left.JointAngles);
        leftHand.Blend(eye.TransformPoint(new(-0.24f, -0.42f, 0.16f)),
            Quaternion.Normalize(eye.rotation * GripPose.Facing(new(0.3f, 0.2f, 0.9f), new(-0.7f, 0.6f, 0.2f))), pinPulled > 0
            ? left.JointAngles : GripPose.Relaxed, away);
        // Once pulled, the pin stays on the finger.
        if (pinPulled <= 0) { pin.SetLocalPose(Vector3.Zero, Quaternion.Identity); return; }
        var rotation = Quaternion.Normalize(leftHand.Rotation * Quaternion.Conjugate(left.Rotation));
        pin.SetPositionAndRotation(leftHand.Wrist - Vector3.Transform(left.Wrist, rotation), rotation);
    }
}
