using System.Numerics;

namespace Tolerance.Content.Characters;

/// <summary>Upper-body boxing poses and punches. The legs are animated separately.</summary>
public static class BoxingMoves
{
    private static readonly Vector3 LeftUp = new(-0.10f, 1.50f, 0.34f), RightUp = new(0.13f, 1.47f, 0.25f);

    public static readonly BodyPose Guard = Gait.At(default, 0).With(
        (RigControl.Spine, new(6, 8, 0)), (RigControl.Chest, new(8, 12, 0)), (RigControl.Neck, new(-4, -8, 0)), (RigControl.Head, new(-2, -12, 0)),
        (RigControl.LeftHand, LeftUp), (RigControl.LeftElbow, new(4, 1, 0)), (RigControl.RightHand, RightUp), (RigControl.RightElbow, new(6, 1, 0)));

    /// <summary>The lead hand, straight and quick.</summary>
    public static readonly PoseAnimation Jab = new(
        (0, Guard),
        (0.10f, Turned(14, LeftUp + new Vector3(0, 0, -0.05f), RightUp)),
        (0.24f, Turned(30, new(0.00f, 1.50f, 0.66f), RightUp + new Vector3(-0.02f, 0.02f, -0.02f))),
        (0.36f, Turned(22, new(-0.04f, 1.50f, 0.52f), RightUp)),
        (0.60f, Guard));

    /// <summary>The rear hand, with the whole shoulder behind it.</summary>
    public static readonly PoseAnimation Cross = new(
        (0, Guard),
        (0.16f, Turned(26, LeftUp, new(0.17f, 1.44f, 0.16f))),
        (0.36f, Turned(-24, LeftUp + new Vector3(-0.03f, 0.02f, -0.08f), new(-0.02f, 1.50f, 0.68f))),
        (0.50f, Turned(-14, LeftUp, new(0.04f, 1.49f, 0.54f))),
        (0.85f, Guard));

    /// <summary>From the side, around the opponent's guard.</summary>
    public static readonly PoseAnimation Hook = new(
        (0, Guard),
        (0.20f, Turned(-8, new(-0.30f, 1.46f, 0.22f), RightUp)),
        (0.38f, Turned(44, new(-0.02f, 1.52f, 0.46f), RightUp)),
        (0.52f, Turned(40, new(0.10f, 1.50f, 0.40f), RightUp)),
        (0.90f, Guard));

    /// <param name="degrees">The torso's twist to the right, shared between spine and chest.</param>
    private static BodyPose Turned(float degrees, Vector3 left, Vector3 right) => Guard.With(
        (RigControl.Spine, new(8, degrees * 0.5f, 0)), (RigControl.Chest, new(10, degrees * 0.6f, 0)), (RigControl.Neck, new(-4, -degrees * 0.45f, 0)),
        (RigControl.Head, new(-2, -degrees * 0.65f, 0)),
        (RigControl.LeftHand, left), (RigControl.RightHand, right));
}
