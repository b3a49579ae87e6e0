using System.Numerics;

namespace Tolerance.Content.Characters;

/// <summary>The bones of a person. Those of the right side follow those of the left in the same order.</summary>
public enum Bone
{
    Hips, Spine, Chest, Neck, Head,
    LeftShoulder, LeftUpperArm, LeftLowerArm, LeftWrist, LeftHand, LeftThumb, LeftThumbTip, LeftIndex, LeftIndexTip, LeftFingers, LeftFingerTips,
    LeftUpperLeg, LeftLowerLeg, LeftFoot, LeftToes,
    RightShoulder, RightUpperArm, RightLowerArm, RightWrist, RightHand, RightThumb, RightThumbTip, RightIndex, RightIndexTip, RightFingers, RightFingerTips,
    RightUpperLeg, RightLowerLeg, RightFoot, RightToes,
}

/// <summary>
/// The humanoid bind pose, in metres: standing at the origin facing z, the arms slightly out and forward, midway between the gun poses. Every bone has identity
/// rotation in it.
/// </summary>
public static class Skeleton
{
    public const int Count = (int)Bone.RightToes + 1, Side = Bone.RightShoulder - Bone.LeftShoulder;
    public const float EyeHeight = 1.69f;

    // Right side; the left is mirrored.
    public static readonly Vector3 Shoulder = new(0.182f, 1.445f, -0.018f), UpperArmDirection = Vector3.Normalize(new(0.62f, -0.70f, 0.34f)),
        LowerArmDirection = Vector3.Normalize(new(0.42f, -0.52f, 0.74f));
    public static readonly Vector3 Elbow = Shoulder + UpperArmDirection * 0.285f, Wrist = Elbow + LowerArmDirection * 0.262f;
    public static readonly Vector3 Hip = new(0.093f, 0.94f, -0.005f), Knee = new(0.106f, 0.505f, 0.012f),
        Ankle = new(0.112f, 0.098f, -0.028f), Ball = new(0.125f, 0.03f, 0.105f);
    /// <summary>The hand's axes. The fingers continue the forearm, the thumb side faces up and in, and the palm faces the other hand.</summary>
    public static readonly Vector3 ThumbDirection = Across(new(-0.35f, 0.85f, 0.35f), LowerArmDirection),
        PalmDirection = Vector3.Normalize(Vector3.Cross(LowerArmDirection, ThumbDirection));

    private static readonly Vector3[] Positions = MakeBindPose();

    public static Vector3 PositionOf(Bone bone) => Positions[(int)bone];
    public static bool IsRight(Bone bone) => bone >= Bone.RightShoulder;
    /// <summary>The same bone of the given side.</summary>
    public static Bone On(this Bone left, bool right) => right ? left + Side : left;
    public static Vector3 Mirror(Vector3 v) => v with { X = -v.X };

    public static Bone? ParentOf(Bone bone)
    {
        if (bone == Bone.Hips) return null;
        if (bone <= Bone.Head) return bone - 1;
        var right = IsRight(bone);
        return (right ? bone - Side : bone) switch
        {
            Bone.LeftShoulder => Bone.Chest,
            Bone.LeftHand => Bone.LeftLowerArm.On(right),
            Bone.LeftThumb or Bone.LeftIndex or Bone.LeftFingers => Bone.LeftHand.On(right),
            Bone.LeftUpperLeg => Bone.Hips,
            _ => bone - 1,
        };
    }

    /// <summary>A bind-pose position from hand space: metres from the wrist towards the fingertips, the thumb side and the palm.</summary>
    public static Vector3 OnHand(float along, float thumb, float palm) => Wrist + LowerArmDirection * along + ThumbDirection * thumb + PalmDirection * palm;

    private static Vector3 Across(Vector3 v, Vector3 axis) => Vector3.Normalize(v - axis * Vector3.Dot(v, axis));

    private static Vector3[] MakeBindPose()
    {
        var positions = new Vector3[Count];
        (positions[0], positions[1], positions[2], positions[3], positions[4]) =
            (new(0, 0.985f, 0), new(0, 1.09f, -0.005f), new(0, 1.25f, -0.012f), new(0, 1.505f, -0.025f), new(0, 1.592f, -0.008f));
        Vector3[] right =
        [
            new(0.035f, 1.455f, 0), Shoulder, Elbow, Vector3.Lerp(Elbow, Wrist, 0.5f), Wrist, OnHand(0.028f, 0.026f, 0.012f), OnHand(0.062f, 0.052f, 0.022f),
            OnHand(0.092f, 0.026f, 0.002f), OnHand(0.130f, 0.027f, 0.016f), OnHand(0.090f, -0.012f, 0.002f), OnHand(0.128f, -0.013f, 0.017f), Hip, Knee,
            Ankle, Ball,
        ];
        for (var i = 0; i < right.Length; i++) (positions[(int)Bone.RightShoulder + i], positions[(int)Bone.LeftShoulder + i]) = (right[i], Mirror(right[i]));
        return positions;
    }
}
