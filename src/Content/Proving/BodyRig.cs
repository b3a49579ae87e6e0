/*
 * Binds a person's bones to a humanoid rig, puts a body on a walker and turns a head toward the
 * player. Dress makes the person, gives it an Animator with the shared gait controller and only
 * then calls Add, which reads that Animator back from the person. Learn builds the controller
 * once, at the first Dress. Watcher works apart from these, easing its look toward the main camera
 * at each IK pass.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using VantorFPSRuntime;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerModules;

namespace Tolerance.Content.Proving;

/// <summary>Tells the framework which bones of a person are which, and gives a walker a body to be seen in.</summary>
internal static class BodyRig
{
    /// <summary>
    /// Speeds between -0.3 and 0.3 count as standing. RunFrom lies between the two recorded paces,
    /// 1.9 and 3.8, so a Speed of 2 walks and 3.5 runs.
    /// </summary>
    private const float WalkFrom = 0.3f, RunFrom = 3, Walks = 1.9f, Runs = 3.8f, Fade = 0.2f;
    private static readonly Vector3 Behind = new(0.55f, 0.15f, -2.6f);
    private static AnimatorController? moves;

    public static HumanoidRig Add(Person person)
    {
        var rig = person.sceneObject.AddComponent<HumanoidRig>();
        (rig.animator, rig.hips, rig.head) = (person.GetComponent<Animator>()!, person[Bone.Hips], person[Bone.Head]);
        // On(right) picks the side, so each limb is listed left first, legs before arms.
        rig.limbs = [Leg(false), Leg(true), Arm(false), Arm(true)];
        return rig;

        HumanoidRig.Limb Leg(bool right) => new(person[Bone.LeftUpperLeg.On(right)], person[Bone.LeftLowerLeg.On(right)], person[Bone.LeftFoot.On(right)], Vector3.UnitZ);
        // The last vector is mirrored in X, so the arms are symmetrical; both legs share +Z.
        HumanoidRig.Limb Arm(bool right) => new(person[Bone.LeftUpperArm.On(right)], person[Bone.LeftLowerArm.On(right)], person[Bone.LeftHand.On(right)], new(right ? 0.6f : -0.6f, -0.6f, -0.5f));
    }

    /// <summary>The walker's own eye doesn't see the body until it looks from outside.</summary>
    public static void Dress(FPCharacterController walker)
    {
        Person person = Person.Make(Outfit.All[1], walker.transform);
        person.sceneObject.SetLayerRecursively(Layers.Find(LNC.RemoteBody));
        // Walkers share one controller, so a change to it reaches them all, and the clips are
        // recorded only once.
        person.sceneObject.AddComponent<Animator>().controller = moves ??= Learn();
        Add(person);
        var body = person.sceneObject.AddComponent<RemoteBody>();
        (body.controller, body.velocitySmooth) = (walker, 12);
        Camera eye = walker.cameraControl.camera;
        // Clears a single bit, that of the layer the body was put on above; if the two layers
        // differ, the eye sees its own body.
        int unseen = ~(1 << Layers.Find(LNC.RemoteBody));
        eye.cullingMask = unseen;
        var outside = walker.sceneObject.AddComponent<ToggleInputEvent>();
        outside.path = "Player/Look From Outside";
        // A mask of -1 has all bits set, so the body shows. Switching back puts the eye at local
        // zero, not at a remembered place, so it must rest at its parent's origin.
        outside.onToggleEvent.AddListener(on => (eye.cullingMask, eye.transform.localPosition) = on ? (-1, Behind) : (unseen, default));
    }

    private static AnimatorController Learn()
    {
        AnimatorController made = new AnimatorController("Walker").Parameter("Speed", ParameterKind.Float).Parameter("Direction", ParameterKind.Float).Parameter("IsGrounded", ParameterKind.Bool).Parameter("IsCrouching", ParameterKind.Bool);
        LayerNode legs = made.Layer();
        Condition Over(string way, float speed) => new(way, Compare.Greater, speed);
        Condition Under(string way, float speed) => new(way, Compare.Less, speed);
        // Stands is the hub: sideways and backward states lead only back here, so going from left
        // to right passes through it.
        legs.State("Stands", Recorder.Record("Stands", 2, true, static (person, time) => Poser.Pose(person, Gait.At(default, 0))))
            .To("Walks", Fade, Over("Speed", WalkFrom)).To("Goes Back", Fade, Under("Speed", -WalkFrom)).To("Goes Right", Fade, Over("Direction", WalkFrom)).To("Goes Left", Fade, Under("Direction", -WalkFrom));
        // Walks and Runs don't read Direction, so a sidestep begins only after Speed has dropped
        // below 0.3 and Stands is reached.
        legs.State("Walks", Recorder.Walk("Walks", new(0, Walks))).To("Runs", Fade, Over("Speed", RunFrom)).To("Stands", Fade, Under("Speed", WalkFrom));
        legs.State("Runs", Recorder.Walk("Runs", new(0, Runs))).To("Walks", Fade, Under("Speed", RunFrom));
        // Backward speeds are negative, so the comparisons turn round: -1.9 enters, and anything
        // above -0.3 leaves.
        legs.State("Goes Back", Recorder.Walk("Goes Back", new(0, -Walks))).To("Stands", Fade, Over("Speed", -WalkFrom));
        legs.State("Goes Right", Recorder.Walk("Goes Right", new(Walks, 0))).To("Stands", Fade, Under("Direction", WalkFrom));
        legs.State("Goes Left", Recorder.Walk("Goes Left", new(-Walks, 0))).To("Stands", Fade, Over("Direction", -WalkFrom));
        return made;
    }
}

/// <summary>Looks at the player who comes near.</summary>
internal sealed class Watcher : InverseKinematic
{
    private const float Near = 14, PerSecond = 3;
    private float attention;

    protected override void OnCalculateIK(int layer)
    {
        if (Camera.main is not { } eye) return;
        Vector3 place = eye.transform.position;
        // A positive dot product means the eye is in the half-space ahead, so a player behind
        // isn't watched however near.
        bool sees = Vector3.Distance(place, transform.position) < Near && Vector3.Dot(place - transform.position, transform.forward) > 0;
        // Attention moves by 3 a second, so a full turn takes a third of a second: 0.05 a frame at
        // 60 frames, 20 frames in all. It fades out at the same pace.
        attention = Math.Clamp(attention + (sees ? 1 : -1) * PerSecond * Time.deltaTime, 0, 1);
        rig.SetLookAt(place, attention);
    }
}
