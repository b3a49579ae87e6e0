using System.Numerics;
using System.Runtime.CompilerServices;
using Tolerance.Engine;

namespace Tolerance.Content.Characters.Arms;

/// <summary>A procedural grip pose: the wrist in the held object's space, and the finger joint angles in radians.</summary>
internal sealed class GripPose
{
    public Vector3 Wrist;
    public Quaternion Rotation = Quaternion.Identity;
    /// <summary>Three curl angles per finger, thumb first, followed by one spread angle per finger.</summary>
    public readonly float[] JointAngles = new float[AngleCount];
    public const int AngleCount = 20;

    /// <summary>A relaxed open hand.</summary>
    public static readonly float[] Relaxed =
        [0.1f, 0.15f, 0.1f, 0.25f, 0.35f, 0.2f, 0.32f, 0.42f, 0.25f, 0.40f, 0.5f, 0.3f, 0.45f, 0.5f, 0.3f, 0.2f, 0, 0, 0, 0];
    private const float Penetration = 0.0012f; // allowed penetration: gloves compress

    /// <summary>Contact spheres on the palm.</summary>
    private static readonly (Vector3 At, float Girth)[] Pads =
        [.. new[] { -0.026f, -0.008f, 0.010f, 0.028f }.SelectMany(static x =>
            new[] { 0.028f, 0.046f, 0.064f, 0.080f }.Select(z => (new Vector3(x, -0.006f, z), 0.0098f)))];

    /// <summary>Fits a hand to an object: sweeps it in until the palm makes contact, then closes each finger.</summary>
    /// <param name="rotation">The hand's rotation, in the object's space.</param>
    /// <param name="at">The target position of the hand's anchor point.</param>
    /// <param name="from">The direction from which the hand approaches.</param>
    /// <param name="approach">The sweep's starting distance. <paramref name="overshoot"/> is the allowed overshoot.</param>
    /// <param name="padsFrom">Only contact spheres with a greater x, away from the thumb, stop the sweep.</param>
    /// <param name="press">How far the palm sinks in beyond first contact, for a firm grip.</param>
    public static GripPose Fit(DistanceGrid surface, bool right, Quaternion rotation, Vector3 at, Vector3 position, Vector3 from, float approach = 0.05f,
        float overshoot = 0.012f,
        float padsFrom = -1, float press = 0)
    {
        var grasp = new GripPose { Rotation = rotation };
        var goal = at - Vector3.Transform(ForSide(position, right), rotation);
        const float step = 0.001f;
        var off = approach;
        for (; off > -overshoot; off -= step)
        {
            grasp.Wrist = goal + from * off;
            if (Array.Exists(Pads, pad => pad.At.X > padsFrom && surface.Overlaps(grasp.ToObjectSpace(pad.At, right), pad.Girth - Penetration))) break;
        }
        grasp.Wrist = goal + from * (off + step);
        for (var finger = 1; finger < 5; finger++) grasp.Close(surface, right, finger);
        grasp.Wrist -= from * press;
        return grasp;
    }

    /// <summary>Wraps a finger: searches the collision-free poses for the one whose tip is nearest the palm and still in contact.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Close(DistanceGrid surface, bool right, int finger)
    {
        Span<Vector3> joints = stackalloc Vector3[4];
        var angles = JointAngles.AsSpan(finger * 3, 3);
        var pocket = ToObjectSpace(new(Finger.All[finger].Joints[0].X * 0.85f, -0.030f, 0.040f), right);
        var best = float.MaxValue;
        var found = (0f, 0.9f, 1.1f, 0.6f);
        ref var spread = ref JointAngles[15 + finger];
        // If a trigger guard blocks the finger, retry with it spread further down.
        foreach (var side in (ReadOnlySpan<float>)[0, 0.15f, 0.3f, 0.45f])
        {
            for (var a = -0.35f; a <= 1.5f; a += 0.075f)
                for (var b = 0.3f; b <= 1.65f; b += 0.075f)
                {
                    (spread, angles[0], angles[1], angles[2]) = (side, a, b, b * 0.6f);
                    Joints(right, finger, joints);
                    var miss = Vector3.Distance(joints[3], pocket) + 0.5f * Vector3.Distance(joints[2], pocket) + 0.03f * side
                        + 2 * (MathF.Max(surface.Distance(joints[3]), 0.011f) + MathF.Max(surface.Distance(joints[2]), 0.012f));
                    if (miss >= best || Collides(surface, right, finger, 0)) continue;
                    (best, found) = (miss, (side, a, b, b * 0.6f));
                }
            if (best < float.MaxValue && found.Item2 > 0.4f) break;
        }
        (spread, angles[0], angles[1], angles[2]) = found;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private bool Collides(DistanceGrid surface, bool right, int finger, int from, float soft = Penetration)
    {
        Span<Vector3> joints = stackalloc Vector3[4];
        Joints(right, finger, joints);
        var radius = Finger.All[finger].Radii;
        for (var i = from; i < 3; i++)
            if (surface.Overlaps(i == 0 ? Vector3.Lerp(joints[0], joints[1], 0.5f) : joints[i], joints[i + 1], radius[i] - soft, radius[i + 1] - soft))
                return true;
        return false;
    }

    /// <summary>Brings a fingertip as near to a target, such as a trigger, as it can get without collision.</summary>
    /// <param name="pointing">The preferred direction of the fingertip, if any.</param>
    /// <returns>The remaining error in metres.</returns>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public float Reach(DistanceGrid surface, bool right, int finger, Vector3 position, Vector3 pointing = default)
    {
        Span<Vector3> joints = stackalloc Vector3[4];
        var angles = JointAngles.AsSpan(finger * 3, 3);
        ref var spread = ref JointAngles[15 + finger];
        var best = float.MaxValue;
        var found = (spread, angles[0], angles[1], angles[2]);
        // The thumb can be laid across the palm, the others move a little to the side.
        ReadOnlySpan<float> sides = finger == 0 ? [-0.6f, -0.45f, -0.3f, -0.15f, 0, 0.15f, 0.3f, 0.45f, 0.6f, 0.75f, 0.9f, 1.05f]
            : [-0.2f, -0.1f, 0, 0.1f, 0.2f];
        foreach (var side in sides)
            for (var a = -0.5f; a <= 1.2f; a += 0.1f)
                for (var b = finger == 0 ? -0.2f : 0; b <= (finger == 0 ? 0.9f : 1.5f); b += 0.125f)
                    for (var c = 0f; c <= 0.8f; c += 0.4f)
                    {
                        (spread, angles[0], angles[1], angles[2]) = (side, a, b, c);
                        Joints(right, finger, joints);
                        var miss = Vector3.Distance(Vector3.Lerp(joints[2], joints[3], 0.7f), position) + 0.0015f * (MathF.Abs(side) + MathF.Abs(a) + c);
                        if (pointing != default) miss += 0.02f * Vector3.Distance(Vector3.Normalize(joints[3] - joints[2]), Vector3.Normalize(pointing));
                        if (miss >= best || Collides(surface, right, finger, finger == 0 ? 1 : 0, finger == 0 ? 0.0042f : Penetration)) continue;
                        (best, found) = (miss, (side, a, b, c));
                    }
        (spread, angles[0], angles[1], angles[2]) = found;
        return best;
    }

    /// <summary>The thumb closes across the palm.</summary>
    public GripPose Thumb(DistanceGrid surface, bool right)
    {
        Reach(surface, right, 0, ToObjectSpace(new(-0.030f, -0.052f, 0.080f), right));
        return this;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Joints(bool right, int finger, Span<Vector3> into)
    {
        var form = Finger.All[finger];
        into[0] = ToObjectSpace(form.Joints[0], right);
        var rotation = Quaternion.Identity;
        var at = form.Joints[0];
        for (var i = 0; i < 3; i++)
        {
            rotation = Quaternion.Normalize(rotation * Bend(finger, i, JointAngles));
            at += Vector3.Transform(form.Joints[i + 1] - form.Joints[i], rotation);
            into[i + 1] = ToObjectSpace(at, right);
        }
    }

    /// <summary>The local rotation of a finger joint of the right hand.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Quaternion Bend(int finger, int joint, float[] angles)
    {
        var form = Finger.All[finger];
        var rotation = Quaternion.CreateFromAxisAngle(form.Axis, angles[finger * 3 + joint]);
        return joint > 0 || angles[15 + finger] == 0 ? rotation : Quaternion.CreateFromAxisAngle(form.SpreadAxis, angles[15 + finger]) * rotation;
    }

    /// <summary>Poses are authored for the right hand and mirrored for the left.</summary>
    public static Vector3 ForSide(Vector3 position, bool right) => right ? position : position with { X = -position.X };
    public static Quaternion ForSide(Quaternion rotation, bool right) => right ? rotation : new(rotation.X, -rotation.Y, -rotation.Z, rotation.W);

    private Vector3 ToObjectSpace(Vector3 onHand, bool right) => Wrist + Vector3.Transform(ForSide(onHand, right), Rotation);

    /// <summary>A hand's rotation from the directions of its fingers and its back.</summary>
    public static Quaternion Facing(Vector3 fingers, Vector3 back) => Angles.Look(Vector3.Normalize(fingers), Vector3.Normalize(back));
}
