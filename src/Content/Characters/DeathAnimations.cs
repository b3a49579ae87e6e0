/*
 * Three keyed death moves, each a list of (time in seconds, pose) keys that starts at time 0 with
 * the shared pose Shot and ends with the body on the ground. ClipBaker.Keyed can turn such a move
 * into a non-looping clip by sampling At(time) from 0 to the move's Length. The last keys of
 * Backwards and Forwards matter beyond this class: GetUpAnimations opens with those poses and
 * shifts them by amounts that match their final hip depths, -0.67 and 0.28. Moving the hips in
 * either last key therefore needs the matching shift there, or the body jumps when it starts to
 * get up.
 */
using System.Numerics;

namespace Tolerance.Content.Characters;

/// <summary>Death animations, from standing with a raised gun to lying still.</summary>
public static class DeathAnimations
{
    /// <summary>
    /// Every key is Shot plus its own changes, not the previous key plus changes, so a control that
    /// a key leaves out goes back to its value here. In Forwards, LeftKnee is (0, 4, 0) at 1.05 and
    /// unnamed at 1.20, so by then it has returned to Shot's knee; to hold a value, repeat it in
    /// each later key. In Backwards, RightElbow stays at (10, 0.7, 0) until the key at 1.55 names
    /// it. This field must stay above the animations: static initializers run in textual order, and
    /// those below read it while they are being built.
    /// </summary>
    private static readonly BodyPose Shot = Gait.At(default, 0).With(
        (RigControl.LeftHand, new(-0.10f, 1.42f, 0.50f)), (RigControl.RightHand, new(0.10f, 1.40f, 0.34f)), (RigControl.LeftElbow, new(0, 0.6f, 0)),
        (RigControl.RightElbow, new(10, 0.7f, 0)), (RigControl.Chest, new(8, 14, 0)));

    /// <summary>Hit in the chest: staggers one step and falls on the back.</summary>
    public static readonly PoseAnimation Backwards = new(
        (0, Shot),
        (0.13f, Shot.With((RigControl.Hips, new(0, -0.05f, -0.09f)), (RigControl.HipsTurn, new(-7, 8, 0)), (RigControl.Spine, new(-9, 6, 0)),
            (RigControl.Chest, new(-13, 8, 4)), (RigControl.Neck, new(10, 0, 0)), (RigControl.Head, new(14, 0, 0)),
            (RigControl.LeftHand, new(-0.28f, 1.38f, 0.40f)), (RigControl.RightHand, new(0.30f, 1.32f, 0.34f)))),
        (0.38f, Shot.With((RigControl.Hips, new(0.02f, -0.20f, -0.34f)), (RigControl.HipsTurn, new(-20, 14, 4)), (RigControl.Spine, new(4, 4, 0)),
            (RigControl.Chest, new(6, 6, 4)), (RigControl.Neck, new(8, 0, 0)), (RigControl.Head, new(8, 6, 0)),
            (RigControl.LeftHand, new(-0.42f, 1.48f, 0.26f)), (RigControl.RightHand, new(0.44f, 1.36f, 0.22f)),
            (RigControl.RightFoot, new(0.16f, 0.14f, -0.36f)),
            (RigControl.RightFootTurn, new(24, 12, 0)), (RigControl.LeftFootTurn, new(-12, -8, 0)))),
        (0.68f, Shot.With((RigControl.Hips, new(0.03f, -0.66f, -0.60f)), (RigControl.HipsTurn, new(-44, 16, 3)), (RigControl.Spine, new(10, 2, 0)),
            (RigControl.Chest, new(12, 0, 2)), (RigControl.Neck, new(6, 0, 0)), (RigControl.Head, new(8, 8, 0)),
            (RigControl.LeftHand, new(-0.46f, 1.34f, 0.14f)), (RigControl.RightHand, new(0.46f, 1.24f, 0.10f)),
            (RigControl.RightFoot, new(0.20f, 0.10f, -0.22f)),
            (RigControl.RightFootTurn, new(0, 18, 0)), (RigControl.LeftFoot, new(-0.15f, 0.10f, 0.12f)), (RigControl.LeftFootTurn, new(-26, -14, 0)))),
        (0.92f, Shot.With((RigControl.Hips, new(0.03f, -0.845f, -0.66f)), (RigControl.HipsTurn, new(-78, 16, 2)), (RigControl.Spine, new(-4, 0, 0)),
            (RigControl.Chest, new(-5, 0, 0)), (RigControl.Neck, new(12, 0, 0)), (RigControl.Head, new(6, 12, 0)),
            (RigControl.LeftHand, new(-0.50f, 1.30f, 0.06f)), (RigControl.RightHand, new(0.48f, 1.14f, 0.04f)),
            (RigControl.RightFoot, new(0.22f, 0.12f, -0.12f)),
            (RigControl.RightFootTurn, new(-18, 26, 0)), (RigControl.LeftFoot, new(-0.18f, 0.12f, 0.13f)), (RigControl.LeftFootTurn, new(-62, -22, 0)))),
        (1.02f, Shot.With((RigControl.Hips, new(0.03f, -0.838f, -0.67f)), (RigControl.HipsTurn, new(-86, 16, 2)), (RigControl.Spine, new(-2, 0, 0)),
            (RigControl.Chest, new(1, 0, 0)), (RigControl.Neck, new(0, 0, 0)), (RigControl.Head, new(-4, 20, 0)),
            (RigControl.LeftHand, new(-0.52f, 1.28f, -0.06f)), (RigControl.RightHand, new(0.46f, 1.08f, -0.06f)),
            (RigControl.RightFoot, new(0.25f, 0.11f, -0.04f)),
            (RigControl.RightFootTurn, new(-30, 32, 0)), (RigControl.RightKnee, new(0, 30, 0)), (RigControl.LeftFoot, new(-0.20f, 0.09f, 0.13f)),
            (RigControl.LeftFootTurn, new(-72, -30, 0)))),
        (1.55f, Shot.With((RigControl.Hips, new(0.03f, -0.842f, -0.67f)), (RigControl.HipsTurn, new(-88, 16, 2)), (RigControl.Spine, new(-1, 0, 0)),
            (RigControl.Chest, new(0, 0, 0)), (RigControl.Head, new(-6, 34, 0)),
            (RigControl.LeftHand, new(-0.52f, 1.26f, -0.09f)), (RigControl.RightHand, new(0.45f, 1.05f, -0.09f)), (RigControl.LeftElbow, new(0, 0.3f, 0)),
            (RigControl.RightElbow, new(0, 0.3f, 0)), (RigControl.RightFoot, new(0.34f, 0.09f, 0.04f)), (RigControl.RightFootTurn, new(-52, 50, 0)),
            (RigControl.RightKnee, new(0, 62, 0)), (RigControl.LeftFoot, new(-0.22f, 0.08f, 0.14f)), (RigControl.LeftFootTurn, new(-66, -42, 0)))));

    /// <summary>The legs give way: onto the knees, then forward on the face.</summary>
    public static readonly PoseAnimation Forwards = new(
        (0, Shot),
        (0.14f, Shot.With((RigControl.Hips, new(0, -0.06f, -0.06f)), (RigControl.HipsTurn, new(12, 0, 0)), (RigControl.Spine, new(14, 0, 0)),
            (RigControl.Chest, new(16, 4, 0)), (RigControl.Head, new(12, 0, 0)),
            (RigControl.LeftHand, new(-0.08f, 1.22f, 0.30f)), (RigControl.RightHand, new(0.06f, 1.16f, 0.26f)))),
        (0.50f, Shot.With((RigControl.Hips, new(0.02f, -0.47f, 0.02f)), (RigControl.HipsTurn, new(4, -6, 0)), (RigControl.Spine, new(14, 0, 0)),
            (RigControl.Chest, new(14, 0, 3)), (RigControl.Neck, new(10, 0, 0)), (RigControl.Head, new(18, 0, 0)),
            (RigControl.LeftHand, new(-0.10f, 1.12f, 0.22f)), (RigControl.RightHand, new(0.05f, 1.06f, 0.22f)),
            (RigControl.LeftFoot, new(-0.16f, 0.12f, -0.34f)),
            (RigControl.LeftFootTurn, new(52, -4, 0)), (RigControl.LeftKnee, new(-40, 6, 0)), (RigControl.RightFoot, new(0.16f, 0.12f, -0.40f)),
            (RigControl.RightFootTurn, new(58, 6, 0)), (RigControl.RightKnee, new(-44, 6, 0)))),
        (0.72f, Shot.With((RigControl.Hips, new(0.02f, -0.50f, 0.08f)), (RigControl.HipsTurn, new(24, -8, 2)), (RigControl.Spine, new(10, 0, 0)),
            (RigControl.Chest, new(10, -4, 3)), (RigControl.Neck, new(10, 0, 0)), (RigControl.Head, new(12, 0, 0)),
            (RigControl.LeftHand, new(-0.20f, 1.14f, 0.24f)), (RigControl.RightHand, new(0.14f, 1.04f, 0.22f)),
            (RigControl.LeftFoot, new(-0.16f, 0.12f, -0.36f)),
            (RigControl.LeftFootTurn, new(66, -4, 0)), (RigControl.LeftKnee, new(-30, 6, 0)), (RigControl.RightFoot, new(0.16f, 0.12f, -0.42f)),
            (RigControl.RightFootTurn, new(70, 6, 0)), (RigControl.RightKnee, new(-30, 6, 0)))),
        (1.05f, Shot.With((RigControl.Hips, new(0.03f, -0.80f, 0.26f)), (RigControl.HipsTurn, new(76, -10, 4)), (RigControl.Spine, new(2, 0, 0)),
            (RigControl.Chest, new(-4, -4, 0)), (RigControl.Neck, new(-8, 0, 0)), (RigControl.Head, new(-12, 20, 0)),
            (RigControl.LeftHand, new(-0.36f, 1.52f, 0.10f)), (RigControl.RightHand, new(0.30f, 1.16f, 0.10f)),
            (RigControl.LeftFoot, new(-0.16f, 0.12f, -0.46f)),
            (RigControl.LeftFootTurn, new(82, -10, 0)), (RigControl.LeftKnee, new(0, 4, 0)), (RigControl.RightFoot, new(0.17f, 0.16f, -0.48f)),
            (RigControl.RightFootTurn, new(88, 12, 0)), (RigControl.RightKnee, new(0, 14, 0)))),
        (1.20f, Shot.With((RigControl.Hips, new(0.03f, -0.825f, 0.28f)), (RigControl.HipsTurn, new(85, -10, 3)), (RigControl.Spine, new(1, 0, 0)),
            (RigControl.Chest, new(1, -2, 0)), (RigControl.Neck, new(-6, 8, 0)), (RigControl.Head, new(-10, 44, 0)),
            (RigControl.LeftHand, new(-0.34f, 1.62f, 0.08f)), (RigControl.RightHand, new(0.34f, 1.06f, 0.06f)),
            (RigControl.LeftFoot, new(-0.17f, 0.10f, -0.52f)),
            (RigControl.LeftFootTurn, new(84, -14, 0)), (RigControl.RightFoot, new(0.20f, 0.11f, -0.50f)), (RigControl.RightFootTurn, new(84, 22, 0)),
            (RigControl.RightKnee, new(0, 24, 0)))),
        (1.7f, Shot.With((RigControl.Hips, new(0.03f, -0.835f, 0.28f)), (RigControl.HipsTurn, new(87, -10, 2)), (RigControl.Spine, new(0, 0, 0)),
            (RigControl.Chest, new(1, 0, 0)), (RigControl.Neck, new(-4, 10, 0)), (RigControl.Head, new(-6, 58, 0)),
            (RigControl.LeftHand, new(-0.34f, 1.62f, 0.09f)), (RigControl.RightHand, new(0.36f, 1.02f, 0.08f)), (RigControl.LeftElbow, new(30, 0.3f, 0)),
            (RigControl.RightElbow, new(20, 0.3f, 0)), (RigControl.LeftFoot, new(-0.18f, 0.09f, -0.54f)), (RigControl.LeftFootTurn, new(78, -34, 0)),
            (RigControl.RightFoot, new(0.24f, 0.09f, -0.47f)), (RigControl.RightFootTurn, new(76, 42, 0)), (RigControl.RightKnee, new(0, 40, 0)))));

    /// <summary>Spun by a hit in the left shoulder, and over the crossed legs onto the side.</summary>
    public static readonly PoseAnimation Sideways = new(
        (0, Shot),
        (0.14f, Shot.With((RigControl.Hips, new(0.02f, -0.05f, -0.05f)), (RigControl.HipsTurn, new(-4, -18, -3)), (RigControl.Spine, new(-4, -16, 0)),
            (RigControl.Chest, new(-6, -22, -6)), (RigControl.Head, new(6, 22, 8)),
            (RigControl.LeftHand, new(-0.34f, 1.26f, 0.24f)), (RigControl.RightHand, new(0.14f, 1.34f, 0.40f)))),
        (0.42f, Shot.With((RigControl.Hips, new(0.10f, -0.19f, -0.14f)), (RigControl.HipsTurn, new(2, -52, -14)), (RigControl.Spine, new(6, -12, -6)),
            (RigControl.Chest, new(8, -14, -8)), (RigControl.Head, new(14, 10, 6)),
            (RigControl.LeftHand, new(-0.40f, 1.06f, 0.10f)), (RigControl.RightHand, new(0.24f, 1.20f, 0.36f)),
            (RigControl.LeftFoot, new(-0.10f, 0.12f, -0.16f)),
            (RigControl.LeftFootTurn, new(14, -60, 0)), (RigControl.RightFootTurn, new(22, -20, 0)))),
        (0.72f, Shot.With((RigControl.Hips, new(0.34f, -0.60f, -0.16f)), (RigControl.HipsTurn, new(4, -74, -42)), (RigControl.Spine, new(8, -6, -4)),
            (RigControl.Chest, new(10, -6, -4)), (RigControl.Head, new(12, 0, 14)),
            (RigControl.LeftHand, new(-0.26f, 1.06f, 0.26f)), (RigControl.RightHand, new(0.38f, 1.24f, 0.26f)),
            (RigControl.LeftFoot, new(-0.04f, 0.12f, -0.12f)),
            (RigControl.LeftFootTurn, new(6, -74, -18)), (RigControl.RightFoot, new(0.10f, 0.12f, -0.22f)), (RigControl.RightFootTurn, new(20, -64, -26)))),
        (0.98f, Shot.With((RigControl.Hips, new(0.52f, -0.80f, -0.18f)), (RigControl.HipsTurn, new(6, -80, -78)), (RigControl.Spine, new(8, 0, 6)),
            (RigControl.Chest, new(8, 0, 6)), (RigControl.Head, new(8, 0, 4)),
            (RigControl.LeftHand, new(-0.08f, 1.14f, 0.30f)), (RigControl.RightHand, new(0.20f, 1.60f, 0.30f)),
            (RigControl.LeftFoot, new(-0.16f, 0.20f, -0.02f)),
            (RigControl.LeftFootTurn, new(20, -80, -70)), (RigControl.RightFoot, new(-0.18f, 0.09f, -0.20f)), (RigControl.RightFootTurn, new(26, -80, -78)))),
        (1.12f, Shot.With((RigControl.Hips, new(0.53f, -0.825f, -0.18f)), (RigControl.HipsTurn, new(8, -82, -86)), (RigControl.Spine, new(8, 4, -2)),
            (RigControl.Chest, new(8, 4, -3)), (RigControl.Head, new(6, 0, -8)),
            (RigControl.LeftHand, new(0.06f, 1.14f, 0.38f)), (RigControl.RightHand, new(0.10f, 1.74f, 0.24f)), (RigControl.RightElbow, new(-50, 0.4f, 0)),
            (RigControl.LeftFoot, new(-0.16f, 0.14f, 0.06f)), (RigControl.LeftFootTurn, new(24, -80, -80)), (RigControl.RightFoot, new(-0.20f, 0.07f, -0.18f)),
            (RigControl.RightFootTurn, new(26, -80, -84)))),
        (1.6f, Shot.With((RigControl.Hips, new(0.53f, -0.835f, -0.16f)), (RigControl.HipsTurn, new(18, -84, -88)), (RigControl.Spine, new(6, 10, -2)),
            (RigControl.Chest, new(6, 12, -4)), (RigControl.Head, new(6, 10, -12)),
            (RigControl.LeftHand, new(0.11f, 1.16f, 0.38f)), (RigControl.RightHand, new(0.10f, 1.78f, 0.22f)), (RigControl.LeftElbow, new(10, 0.3f, 0)),
            (RigControl.RightElbow, new(-60, 0.3f, 0)), (RigControl.LeftFoot, new(-0.14f, 0.10f, 0.10f)), (RigControl.LeftFootTurn, new(28, -80, -84)),
            (RigControl.RightFoot, new(-0.22f, 0.065f, -0.16f)), (RigControl.RightFootTurn, new(30, -80, -86)))));
}
