using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tolerance.Content.Characters;

/// <summary>The IK controls of a <see cref="BodyPose"/>: positions in metres from the character's origin, rotations in degrees.</summary>
public enum RigControl
{
    /// <summary>The hips' offset from the bind pose, and their rotation.</summary>
    Hips, HipsTurn,
    /// <summary>Rotations relative to the parent bone.</summary>
    Spine, Chest, Neck, Head,
    /// <summary>Ankle position and foot rotation. For the knee, x is the toe bend and y the outward angle.</summary>
    LeftFoot, LeftFootTurn, LeftKnee, RightFoot, RightFootTurn, RightKnee,
    /// <summary>Wrist position, carried by the chest, and local hand rotation. For the elbow, x is the outward angle and y the finger curl.</summary>
    LeftHand, LeftHandTurn, LeftElbow, RightHand, RightHandTurn, RightElbow,
}

/// <summary>A blendable full-body pose, compact enough to key by hand: feet and hands are IK targets, and the limbs follow.</summary>
[InlineArray((int)RigControl.RightElbow + 1)]
public struct BodyPose
{
    private Vector3 first;

    public Vector3 this[RigControl what]
    {
        readonly get => this[(int)what];
        set => this[(int)what] = value;
    }

    /// <summary>Standing at ease, the arms hanging.</summary>
    public static BodyPose Standing
    {
        get
        {
            var stance = new BodyPose();
            foreach (var right in (ReadOnlySpan<bool>)[false, true])
            {
                var side = right ? 1 : -1;
                stance[RigControl.Hips] = new(0, -0.025f, 0);
                stance[RigControl.LeftFoot + (right ? 3 : 0)] = new(side * 0.125f, Skeleton.Ankle.Y, -0.03f);
                stance[RigControl.LeftFootTurn + (right ? 3 : 0)] = new(0, side * 7, 0);
                stance[RigControl.LeftKnee + (right ? 3 : 0)] = new(0, 8, 0);
                stance[RigControl.LeftHand + (right ? 3 : 0)] = new(side * 0.27f, 0.935f, 0.05f);
                stance[RigControl.LeftElbow + (right ? 3 : 0)] = new(0, 0.25f, 0);
            }
            return stance;
        }
    }

    /// <summary>A copy moved forward.</summary>
    public readonly BodyPose Ahead(float metres)
    {
        var moved = this;
        foreach (var what in (ReadOnlySpan<RigControl>)[RigControl.Hips, RigControl.LeftFoot, RigControl.RightFoot]) moved[what] += new Vector3(0, 0, metres);
        return moved;
    }

    public static BodyPose Lerp(in BodyPose a, in BodyPose b, float weight)
    {
        BodyPose mixed = default;
        for (var i = 0; i <= (int)RigControl.RightElbow; i++) mixed[i] = Vector3.Lerp(a[i], b[i], weight);
        return mixed;
    }

    /// <summary>A copy with some controls replaced.</summary>
    public readonly BodyPose With(params ReadOnlySpan<(RigControl What, Vector3 Value)> changes)
    {
        var changed = this;
        foreach (var (what, value) in changes) changed[what] = value;
        return changed;
    }
}

/// <summary>Keyframed poses with monotone cubic interpolation.</summary>
public sealed class PoseAnimation(params (float Time, BodyPose Stance)[] keys)
{
    public float Length => keys[^1].Time;

    public BodyPose At(float time)
    {
        if (time <= keys[0].Time) return keys[0].Stance;
        if (time >= Length) return keys[^1].Stance;
        var i = 0;
        while (keys[i + 1].Time <= time) i++;
        var (a, b, c, d) = (keys[Math.Max(i - 1, 0)], keys[i], keys[i + 1], keys[Math.Min(i + 2, keys.Length - 1)]);
        float run = c.Time - b.Time, t = (time - b.Time) / run, t2 = t * t, t3 = t2 * t;
        BodyPose mixed = default;
        for (var k = 0; k <= (int)RigControl.RightElbow; k++)
        {
            // Tangents are zero at both ends and at extrema, so nothing overshoots.
            var m = i == 0 ? Vector3.Zero : Slope(b.Stance[k] - a.Stance[k], c.Stance[k] - b.Stance[k], b.Time - a.Time, run);
            var n = i + 2 >= keys.Length ? Vector3.Zero : Slope(c.Stance[k] - b.Stance[k], d.Stance[k] - c.Stance[k], run, d.Time - c.Time);
            mixed[k] = b.Stance[k] * (2 * t3 - 3 * t2 + 1) + m * (run * (t3 - 2 * t2 + t)) + c.Stance[k] * (3 * t2 - 2 * t3) + n * (run * (t3 - t2));
        }
        return mixed;
    }

    private static Vector3 Slope(Vector3 before, Vector3 after, float secondsBefore, float secondsAfter)
    {
        Vector3 p = before / secondsBefore, q = after / secondsAfter;
        return new(One(p.X, q.X), One(p.Y, q.Y), One(p.Z, q.Z));
        static float One(float p, float q) => p * q <= 0 ? 0 : 2 * p * q / (p + q);
    }
}
