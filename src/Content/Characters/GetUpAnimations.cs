/*
 * Two keyed moves that take a body from the last pose of a death to standing, in 2.2 seconds from
 * the back and 2.1 from the face. Each opens with a death move sampled at time 9, well past its
 * last key (1.55 or 1.7), and so relies on At holding the final pose. Ahead then shifts that pose
 * to suit the spot where the body will stand. On the back, the hips go from -0.67 by 0.67 - 0.42 =
 * 0.25 to -0.42, the -Length of the next key; on the face, 0.28 - 0.28 puts them at 0, level with
 * the standing spot.
 */
namespace Tolerance.Content.Characters;

/// <summary>Get-up animations.</summary>
public static class GetUpAnimations
{
    /// <summary>How far ahead of its hips a body on its back ends up standing.</summary>
    public const float Length = 0.42f;

    /// <summary>
    /// The base of each key after the first, and by itself the last key, so both moves end exactly
    /// in the standing pose. A control that a key doesn't name takes its standing value: in
    /// FromBack, RightKnee is bent to (-34, 8, 0) at 1.25 and, being unnamed at 1.70, is back to
    /// standing by then. It has to be declared before the two animations, because their
    /// initializers read it and static fields are set in textual order.
    /// </summary>
    private static readonly BodyPose Up = BodyPose.Standing;

    /// <summary>Sits up, draws the feet in and rises over the left knee.</summary>
    public static readonly PoseAnimation FromBack = new(
        (0, DeathAnimations.Backwards.At(9).Ahead(0.67f - Length)),
        (0.75f, Up.With((RigControl.Hips, new(0, -0.83f, -Length)), (RigControl.HipsTurn, new(-22, 0, 0)), (RigControl.Spine, new(24, 0, 0)),
            (RigControl.Chest, new(20, 0, 0)), (RigControl.Head, new(8, 0, 0)),
            (RigControl.LeftHand, new(-0.34f, 1.00f, -0.02f)), (RigControl.RightHand, new(0.34f, 0.98f, -0.06f)),
            (RigControl.LeftFoot, new(-0.14f, 0.098f, 0.06f)),
            (RigControl.RightFoot, new(0.15f, 0.098f, 0.14f)))),
        (1.25f, Up.With((RigControl.Hips, new(0.02f, -0.56f, -0.16f)), (RigControl.HipsTurn, new(26, 0, 0)), (RigControl.Spine, new(20, 0, 0)),
            (RigControl.Chest, new(14, 0, 0)), (RigControl.Head, new(-22, 0, 0)),
            (RigControl.LeftHand, new(-0.16f, 1.04f, 0.34f)), (RigControl.RightHand, new(0.22f, 1.00f, 0.28f)),
            (RigControl.LeftFoot, new(-0.12f, 0.098f, 0.10f)),
            (RigControl.RightFoot, new(0.13f, 0.15f, -0.20f)), (RigControl.RightFootTurn, new(38, 7, 0)), (RigControl.RightKnee, new(-34, 8, 0)))),
        (1.70f, Up.With((RigControl.Hips, new(0.01f, -0.24f, -0.03f)), (RigControl.HipsTurn, new(22, 0, 0)), (RigControl.Spine, new(14, 0, 0)),
            (RigControl.Chest, new(8, 0, 0)), (RigControl.Head, new(-18, 0, 0)),
            (RigControl.LeftHand, new(-0.20f, 1.02f, 0.26f)), (RigControl.RightHand, new(0.24f, 1.00f, 0.20f)),
            (RigControl.LeftFoot, new(-0.12f, 0.098f, 0.04f)),
            (RigControl.RightFoot, new(0.13f, 0.12f, -0.10f)), (RigControl.RightFootTurn, new(16, 7, 0)))),
        (2.2f, Up));

    /// <summary>Pushes the ground away, gets a foot under the body and stands.</summary>
    public static readonly PoseAnimation FromFace = new(
        (0, DeathAnimations.Forwards.At(9).Ahead(-0.28f)),
        (0.70f, Up.With((RigControl.Hips, new(0, -0.56f, -0.16f)), (RigControl.HipsTurn, new(66, 0, 0)), (RigControl.Spine, new(4, 0, 0)),
            (RigControl.Chest, new(2, 0, 0)), (RigControl.Neck, new(-14, 0, 0)), (RigControl.Head, new(-26, 0, 0)),
            (RigControl.LeftHand, new(-0.24f, 1.42f, 0.48f)), (RigControl.RightHand, new(0.24f, 1.42f, 0.48f)),
            (RigControl.LeftFoot, new(-0.14f, 0.11f, -0.52f)),
            (RigControl.LeftFootTurn, new(70, 0, 0)), (RigControl.RightFoot, new(0.14f, 0.11f, -0.52f)), (RigControl.RightFootTurn, new(70, 0, 0)))),
        (1.20f, Up.With((RigControl.Hips, new(0.01f, -0.50f, -0.10f)), (RigControl.HipsTurn, new(34, 0, 0)), (RigControl.Spine, new(16, 0, 0)),
            (RigControl.Chest, new(10, 0, 0)), (RigControl.Head, new(-24, 0, 0)),
            (RigControl.LeftHand, new(-0.16f, 1.08f, 0.34f)), (RigControl.RightHand, new(0.22f, 1.04f, 0.30f)),
            (RigControl.LeftFoot, new(-0.12f, 0.098f, 0.14f)),
            (RigControl.RightFoot, new(0.13f, 0.15f, -0.38f)), (RigControl.RightFootTurn, new(48, 7, 0)), (RigControl.RightKnee, new(-38, 8, 0)))),
        (1.65f, Up.With((RigControl.Hips, new(0.01f, -0.20f, -0.02f)), (RigControl.HipsTurn, new(20, 0, 0)), (RigControl.Spine, new(12, 0, 0)),
            (RigControl.Chest, new(8, 0, 0)), (RigControl.Head, new(-16, 0, 0)),
            (RigControl.LeftHand, new(-0.20f, 1.02f, 0.24f)), (RigControl.RightHand, new(0.24f, 1.00f, 0.20f)),
            (RigControl.LeftFoot, new(-0.12f, 0.098f, 0.05f)),
            (RigControl.RightFoot, new(0.13f, 0.12f, -0.12f)), (RigControl.RightFootTurn, new(18, 7, 0)))),
        (2.1f, Up));
}
