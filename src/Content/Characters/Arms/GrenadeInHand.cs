using System.Numerics;
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Characters.Arms;

/// <summary>A grenade in the right hand; the left pulls its pin.</summary>
public sealed class GrenadeInHand : Component
{
    private static readonly Lazy<Mesh> Ready = new(() => Props.Draw("Grenade", static part => GrenadeForm.DrawBody(part, lever: true))),
        Ring = new(() => Props.Draw("Pin", GrenadeForm.DrawPin));

    private Transform pin = null!;
    private SceneObject shown = null!;
    private Grasp right = null!, left = null!;
    /// <summary>Driven by the throw clip: left hand away from the pin, pin pulled out, grenade released.</summary>
    internal float away = 1, drawn, gone;

    public static GrenadeInHand Make()
    {
        var grenade = new SceneObject("Grenade").AddComponent<GrenadeInHand>();
        grenade.shown = Props.Put(grenade.sceneObject, "Grenade", Ready.Value, Props.Plain).sceneObject;
        grenade.pin = Props.Put(grenade.sceneObject, "Pin", Ring.Value, Props.Plain).transform;
        var middle = new Vector3(0, 0.036f, 0);
        var around = new Bounds(new(-0.15f), new(0.15f));
        // The lever lies in the palm, under the fingers that hold it down.
        var body = Touch.Of(grenade.shown.transform, grenade.transform, around);
        var palm = Grasp.Facing(new(0.10f, -0.10f, 1), new(1, 0.10f, -0.12f));
        grenade.right = Grasp.Lay(body, true, palm, middle, new(-0.004f, -0.018f, 0.066f), Vector3.UnitX, 0.06f, 0.04f).Thumb(body, true);
        grenade.left = new Grasp { Turn = Grasp.Facing(new(0.55f, 0.62f, 0.55f), new(-0.80f, 0.45f, 0.30f)) };
        grenade.left.Wrist = new Vector3(-0.018f, 0.078f, 0) - Vector3.Transform(Grasp.Own(new Vector3(-0.032f, -0.062f, 0.122f), false), grenade.left.Turn);
        float[] bent = [0.35f, 0.45f, 0.3f, 0.50f, 0.85f, 0.45f, 0.95f, 1.15f, 0.6f, 1.05f, 1.25f, 0.6f, 1.1f, 1.2f, 0.6f, 0.4f, 0, 0, 0, 0];
        bent.CopyTo(grenade.left.Bent, 0);
        return grenade;
    }

    internal void Pose(HandPose rightHand, HandPose leftHand, Transform eye)
    {
        shown.SetActive(gone < 0.5f);
        pin.sceneObject.SetActive(drawn < 0.99f || away < 0.9f);
        rightHand.Take(transform, right);
        if (gone > 0.5f) for (var i = 0; i < Grasp.Angled; i++) rightHand.Bent[i] = Grasp.Loose[i] * 0.4f;
        leftHand.Take(transform.TransformPoint(left.Wrist + new Vector3(-0.09f, 0.01f, -0.02f) * drawn),
            Quaternion.Normalize(transform.rotation * left.Turn), left.Bent);
        leftHand.Blend(eye.TransformPoint(new(-0.24f, -0.42f, 0.16f)),
            Quaternion.Normalize(eye.rotation * Grasp.Facing(new(0.3f, 0.2f, 0.9f), new(-0.7f, 0.6f, 0.2f))), drawn > 0 ? left.Bent : Grasp.Loose, away);
        // Once pulled, the pin stays on the finger.
        if (drawn <= 0) { pin.SetLocalPose(Vector3.Zero, Quaternion.Identity); return; }
        var turn = Quaternion.Normalize(leftHand.Turn * Quaternion.Conjugate(left.Turn));
        pin.SetPositionAndRotation(leftHand.Wrist - Vector3.Transform(left.Wrist, turn), turn);
    }
}
