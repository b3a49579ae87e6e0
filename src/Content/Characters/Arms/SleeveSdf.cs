using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Characters.Arms;

/// <summary>Signed distance fields of the right sleeve, its cuff, tab and elbow patch. It runs along z with the wrist at the origin.</summary>
internal static class SleeveSdf
{
    /// <summary>The upper arm is longer than a real one: at 4:3, a hand at the far end of a rifle would show where it ends.</summary>
    public const float Lower = 0.262f, Upper = 0.400f, End = -0.036f;
    private static readonly Limb Arm = new(new(0, -0.002f, -Lower - Upper), new(0, 0, End), Vector3.UnitY, 2,
        new(0, 0.056f, 0.058f), new(0.39f, 0.054f, 0.056f), new(0.61f, 0.047f, 0.047f), new(0.72f, 0.047f, 0.045f), new(0.84f, 0.0425f, 0.039f),
        new(0.93f, 0.0365f, 0.0315f), new(1, 0.0340f, 0.0280f));

    /// <summary>0 at the end of the sleeve, growing towards the shoulder.</summary>
    private static float FromEnd(Vector3 p) => End - p.Z;

    /// <summary>The sleeve without its folds.</summary>
    public static float Smooth(Vector3 p) => Arm.Distance(p);

    public static float Cloth(Vector3 p)
    {
        var arm = Arm.Distance(p);
        if (arm > 0.03f) return arm - 0.012f;
        var up = FromEnd(p);
        var elbow = MathF.Exp(-MathF.Pow((p.Z + Lower) / 0.07f, 2));
        // Cloth bunches above the cuff and at the elbow.
        var rough = (0.0040f + 0.0040f * elbow + 0.0035f * Drape.Band(up, 0.095f, 0.055f)) * Interpolation.SmoothStep(0.040f, 0.060f, up);
        var along = new Vector3(p.X, p.Z, p.Y);
        arm += rough * (0.60f - Drape.Folds(along, 0.030f, 1.7f))
            + 0.0012f * Interpolation.SmoothStep(0.045f, 0.06f, up) * (0.5f - Drape.Folds(new(p.Z * 0.8f + p.X, p.X - p.Z * 0.4f, p.Y), 0.017f, 4.1f));
        return arm;
    }

    /// <summary>The solid sleeve with its seam, before the opening is cut.</summary>
    private static float Worn(Vector3 p)
    {
        var cloth = Cloth(p);
        // A felled seam runs along the outer side.
        if (p.X > 0.02f) cloth -= 0.0012f * Drape.Band(p.Y, -0.010f, 0.0045f) - 0.0010f * Drape.Band(p.Y, -0.0052f, 0.0010f);
        return cloth;
    }

    public static float Sleeve(Vector3 p) => Sdf.SmoothIntersection(Worn(p), 0.043f - FromEnd(p), 0.002f);

    /// <summary>A doubled band with raised edges and seams, hollow at its open end.</summary>
    public static float Cuff(Vector3 p)
    {
        var up = FromEnd(p);
        if (up > 0.06f) return up - 0.045f;
        var cloth = Worn(p) - 0.0018f + 0.0013f * (Drape.Band(up, 0.0060f, 0.0011f) + Drape.Band(up, 0.0400f, 0.0011f))
            + 0.0012f * (0.5f - Noise.Value(p * 55)) * Interpolation.SmoothStep(0.003f, 0.010f, up);
        var band = Sdf.SmoothIntersection(cloth, MathF.Abs(up - 0.0235f) - 0.0235f, 0.0028f);
        return Sdf.SmoothIntersection(band, -MathF.Max(Arm.Distance(p) + 0.0034f, up - 0.034f), 0.0026f);
    }

    /// <summary>The tab that closes the cuff, and its keeper.</summary>
    public static float Tab(Vector3 p)
    {
        var up = FromEnd(p);
        if (up is < -0.01f or > 0.06f || p.Y < -0.02f) return 0.03f;
        var around = MathF.Atan2(p.X, p.Y) * 0.034f;
        var cover = Worn(p) - 0.0018f;
        var shape = Sdf.Box(new(around - 0.008f, up - 0.0235f, 0), new(0.024f, 0.0105f, 1), 0.0045f);
        shape = MathF.Max(shape, (around - 0.026f + MathF.Abs(up - 0.0235f) * 0.8f) * 0.78f);
        var tab = Sdf.SmoothIntersection(cover - 0.0024f + 0.0009f * MathF.Max(0, 1 - MathF.Abs(shape + 0.0026f) / 0.0009f), shape, 0.001f);
        return tab;
    }

    /// <summary>A patch of stouter cloth on the elbow.</summary>
    public static float Patch(Vector3 p)
    {
        if (p.Y > 0.01f || MathF.Abs(p.Z + Lower) > 0.12f) return 0.04f;
        return Sdf.SmoothIntersection(Sleeve(p) - 0.0022f, Sdf.Box(new(MathF.Atan2(p.X, -p.Y) * 0.046f, p.Z + Lower - 0.01f, 0), new(0.036f, 0.070f, 1), 0.03f),
            0.0015f);
    }

    public static void SkinWeights(Vector3 p, BoneWeights into)
    {
        void Add(ArmBone bone, float weight) { if (weight > 0.004f) into.All.Add(((int)bone, weight)); }
        float lower = Interpolation.SmoothStep(-Lower - 0.055f, -Lower + 0.055f, p.Z), wrist = Interpolation.SmoothStep(-0.215f, -0.060f, p.Z);
        Add(ArmBone.Upper, 1 - lower);
        Add(ArmBone.Lower, lower - wrist);
        Add(ArmBone.Wrist, wrist);
    }
}
