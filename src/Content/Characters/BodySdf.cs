using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Characters;

/// <summary>Base SDFs of a clothed body, without folds or seams, from which garments are derived. Modelled on the right side and mirrored.</summary>
internal static class BodySdf
{
    private static readonly Vector3 Forward = Vector3.UnitZ;

    public static readonly Limb Torso = new(new(0, 0.90f, 0), new(0, 1.53f, 0), Forward, 2.5f,
        new(0, 0.168f, 0.118f, 0, -0.012f), new(0.12f, 0.170f, 0.118f, 0, -0.012f), new(0.27f, 0.158f, 0.110f, 0, 0.002f),
        new(0.42f, 0.158f, 0.113f, 0, 0.004f), new(0.62f, 0.176f, 0.126f, 0, -0.004f),
        new(0.76f, 0.180f, 0.126f, 0, -0.012f), new(0.87f, 0.158f, 0.104f, 0, -0.020f), new(0.95f, 0.105f, 0.080f, 0, -0.024f),
        new(1, 0.072f, 0.070f, 0, -0.022f));

    public static readonly Limb UpperArm = new(Skeleton.Shoulder - Skeleton.UpperArmDirection * 0.02f, Skeleton.Elbow, new(0, 0.5f, 1), 2,
        new(0, 0.066f, 0.070f), new(0.2f, 0.068f, 0.072f), new(0.55f, 0.060f, 0.064f), new(0.85f, 0.053f, 0.055f), new(1, 0.052f, 0.053f));

    public static readonly Limb LowerArm = new(Skeleton.Elbow, Skeleton.Wrist, new(0, 0.6f, 1), 2,
        new(0, 0.052f, 0.053f), new(0.2f, 0.054f, 0.054f), new(0.6f, 0.045f, 0.045f), new(0.9f, 0.039f, 0.037f), new(1, 0.038f, 0.036f));

    public static readonly Limb Thigh = new(Skeleton.Hip + new Vector3(0, 0.03f, 0), Skeleton.Knee, Forward, 2.15f,
        new(0, 0.092f, 0.108f, 0, -0.008f), new(0.2f, 0.097f, 0.108f, 0, -0.006f), new(0.5f, 0.089f, 0.098f, 0, 0.002f), new(0.8f, 0.075f, 0.082f, 0, 0.004f),
        new(1, 0.070f, 0.075f, 0, 0.004f));

    public static readonly Limb Shin = new(Skeleton.Knee, Skeleton.Ankle, Forward, 2.1f,
        new(0, 0.070f, 0.075f, 0, 0.004f), new(0.15f, 0.068f, 0.074f, 0, -0.003f), new(0.35f, 0.071f, 0.078f, 0, -0.016f),
        new(0.6f, 0.064f, 0.069f, 0, -0.010f), new(0.8f, 0.056f, 0.060f), new(1, 0.052f, 0.058f));

    private static readonly Vector3 NeckRoot = new(0.045f, 1.515f, -0.03f), ShoulderTop = Skeleton.Shoulder + new Vector3(-0.012f, 0.002f, 0);

    public static Vector3 Right(Vector3 p) => p with { X = MathF.Abs(p.X) };

    /// <summary>Chest, belly and shoulders without the arms.</summary>
    public static float Trunk(Vector3 p)
    {
        var q = Right(p);
        return Sdf.SmoothUnion(Torso.Distance(q), Sdf.Capsule(q, NeckRoot, ShoulderTop, 0.048f, 0.066f), 0.06f);
    }

    public static float Arm(Vector3 right) => Sdf.SmoothUnion(UpperArm.Distance(right), LowerArm.Distance(right), 0.03f);

    public static float Hips(Vector3 p) => Torso.Distance(p with { Y = MathF.Max(p.Y, 0.90f) + MathF.Min(0, p.Y - 0.86f) });

    public static float Leg(Vector3 right) => Sdf.SmoothUnion(Thigh.Distance(right), Shin.Distance(right), 0.03f);

    // ---- Skin weights ----

    /// <summary>The spine from the hips to the head.</summary>
    public static void SkinSpine(Vector3 p, float weight, BoneWeights into)
    {
        float spine = Interpolation.SmoothStep(0.99f, 1.14f, p.Y), chest = Interpolation.SmoothStep(1.12f, 1.32f, p.Y),
        neck = Interpolation.SmoothStep(1.48f, 1.55f, p.Y),
            head = Interpolation.SmoothStep(1.54f, 1.62f, p.Y);
        into.Add(Bone.Hips, weight * (1 - spine));
        into.Add(Bone.Spine, weight * (spine - chest));
        into.Add(Bone.Chest, weight * (chest - neck));
        into.Add(Bone.Neck, weight * (neck - head));
        into.Add(Bone.Head, weight * head);
    }

    /// <summary>A jacket: sleeves and torso.</summary>
    public static void SkinUpper(Vector3 p, BoneWeights into)
    {
        var right = p.X > 0;
        var q = Right(p);
        float trunk = Trunk(q), upper = UpperArm.Distance(q), lower = LowerArm.Distance(q);
        var sleeve = Interpolation.SmoothStep(-0.035f, 0.055f, trunk - MathF.Min(upper, lower));
        // The arm's influence starts early on top of the shoulder and late in the armpit.
        var outward = Vector3.Dot(q - Skeleton.Shoulder, Skeleton.UpperArmDirection);
        sleeve = MathF.Max(sleeve * Interpolation.SmoothStep(-0.05f, 0.05f, outward),
            Interpolation.SmoothStep(0.02f, 0.10f, outward) * Interpolation.SmoothStep(-0.01f, 0.03f, trunk - upper));
        var collar = (1 - sleeve) * Interpolation.SmoothStep(0.07f, 0.17f, q.X) * Interpolation.SmoothStep(1.33f, 1.43f, q.Y) * 0.75f;
        SkinSpine(p, 1 - sleeve - collar, into);
        into.Add(Bone.LeftShoulder.On(right), collar);
        SkinArm(q, right, sleeve, into);
    }

    public static void SkinArm(Vector3 q, bool right, float weight, BoneWeights into)
    {
        var bend = Interpolation.SmoothStep(-0.055f, 0.055f,
            Vector3.Dot(q - Skeleton.Elbow, Vector3.Normalize(Skeleton.UpperArmDirection + Skeleton.LowerArmDirection)));
        var along = Vector3.Dot(q - Skeleton.Elbow, Skeleton.LowerArmDirection);
        var twist = Interpolation.SmoothStep(0.06f, 0.23f, along);
        into.Add(Bone.LeftUpperArm.On(right), weight * (1 - bend));
        into.Add(Bone.LeftLowerArm.On(right), weight * bend * (1 - twist));
        into.Add(Bone.LeftWrist.On(right), weight * bend * twist);
    }

    public static void SkinLower(Vector3 p, BoneWeights into)
    {
        var right = p.X > 0;
        var q = Right(p);
        // The crotch is weighted to both legs.
        var own = Interpolation.SmoothStep(-0.05f, 0.05f, q.X);
        var leg = 1 - Interpolation.SmoothStep(0.83f, 1.0f, p.Y + q.X * 0.25f - 0.02f);
        SkinSpine(p, 1 - leg, into);
        SkinLeg(q, right, leg * own, into);
        SkinLeg(q, !right, leg * (1 - own), into);
    }

    public static void SkinLeg(Vector3 q, bool right, float weight, BoneWeights into)
    {
        float knee = 1 - Interpolation.SmoothStep(0.43f, 0.575f, q.Y), ankle = 1 - Interpolation.SmoothStep(0.07f, 0.17f, q.Y);
        into.Add(Bone.LeftUpperLeg.On(right), weight * (1 - knee));
        into.Add(Bone.LeftLowerLeg.On(right), weight * (knee - ankle));
        into.Add(Bone.LeftFoot.On(right), weight * ankle);
    }
}
