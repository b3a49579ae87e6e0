using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Characters.Arms;

/// <summary>
/// Signed distance fields of the first-person right glove: x runs from thumb to little finger, y to the back of the hand, z to the fingertips, with the wrist
/// at the origin. The seams follow the panels of a real glove.
/// </summary>
internal static class GloveSdf
{
    public const float CuffEnd = -0.052f;
    /// <summary>The strap lies behind the wrist joint, so that it keeps its shape when the hand bends.</summary>
    public const float StrapAt = -0.019f, StrapHalf = 0.0095f, StrapHigh = 0.0020f;

    private static float Palm(Vector3 p)
    {
        // It narrows to the wrist and is hollow inside.
        var wide = 0.0435f - 0.26f * MathF.Max(0, 0.056f - p.Z);
        var hollow = 0.004f * Interpolation.SmoothStep(0.03f, 0, MathF.Abs(p.X - 0.004f)) * Interpolation.SmoothStep(0, -0.01f, p.Y)
            * Drape.Band(p.Z, 0.055f, 0.035f);
        var body = Sdf.Box(p - new Vector3(0.004f, -0.002f + 0.0025f * MathF.Cos(p.X * 55), 0.049f), new(wide, 0.0150f - hollow, 0.049f), 0.0145f);
        var heel = Sdf.Capsule(p, new(0.019f, -0.008f, 0.019f), new(0.032f, -0.007f, 0.062f), 0.0145f, 0.0125f);
        var knuckles = float.MaxValue;
        for (var i = 1; i < 5; i++) knuckles = MathF.Min(knuckles, Sdf.Sphere(p, Finger.All[i].Joints[0] + new Vector3(0, 0.0018f, -0.002f), 0.0128f));
        return Sdf.SmoothUnion(Sdf.SmoothUnion(body, heel, 0.016f), knuckles, 0.010f);
    }

    private static float Cuff(Vector3 p)
    {
        var round = MathF.Sqrt(p.X * p.X * 0.80f + p.Y * p.Y * 1.35f) - 0.0262f - 0.0022f * Interpolation.SmoothStep(-0.008f, CuffEnd, p.Z);
        // It fades into the back of the hand without a step.
        return Sdf.SmoothIntersection(round + 0.016f * Interpolation.SmoothStep(-0.006f, 0.050f, p.Z), MathF.Max(CuffEnd - p.Z, p.Z - 0.050f), 0.003f);
    }

    /// <summary>Palm and cuff.</summary>
    public static float Body(Vector3 p) => Sdf.SmoothUnion(Palm(p), Cuff(p), 0.010f);

    /// <summary>The glove without creases and seams, for its LODs.</summary>
    public static float Smooth(Vector3 p) => Smooth(p, Nearest(p, out _));
    /// <summary>The same with one finger only, whose neighbours would bend its normals.</summary>
    public static float Smooth(Vector3 p, int finger) => Sdf.SmoothUnion(Body(p), Finger.All[finger].Distance(p), Fillet(finger));
    private static float Fillet(int finger) => finger == 0 ? 0.016f : 0.0075f;

    /// <summary>The finger nearest to a position, and its distance.</summary>
    public static int Nearest(Vector3 p, out float distance)
    {
        var best = 0;
        distance = float.MaxValue;
        for (var i = 0; i < 5; i++)
        {
            var there = Finger.All[i].Distance(p);
            if (there < distance) (distance, best) = (there, i);
        }
        return best;
    }

    /// <summary>Cloth and leather, without guards and strap.</summary>
    public static float Glove(Vector3 p)
    {
        var body = Body(p);
        var nearest = Nearest(p, out var distance);
        if (MathF.Min(body, distance) > 0.012f) return MathF.Min(body, distance) - 0.002f;
        var finger = Finger.All[nearest];
        var q = finger.ToLocal(p);
        float reached = distance;
        if (distance < 0.006f)
        {
            float first = finger.LengthTo(1), second = finger.LengthTo(2), end = finger.LengthTo(3);
            var back = q.Y > 0;
            // Cloth creases where the finger bends: three small folds over the knuckle, one deep one below it.
            foreach (var joint in (ReadOnlySpan<float>)[first, second])
            {
                if (nearest == 0 && joint == first) continue;
                if (back)
                {
                    var folds = Drape.Band(q.X, joint - 0.0042f, 0.0016f) + Drape.Band(q.X, joint, 0.0016f) + Drape.Band(q.X, joint + 0.0042f, 0.0016f);
                    reached += 0.0010f * folds * Interpolation.SmoothStep(0.002f, 0.006f, q.Y);
                }
                else reached += 0.0017f * Drape.Band(q.X, joint, 0.0026f) * Interpolation.SmoothStep(-0.001f, -0.005f, q.Y);
            }
            // The strip between back and palm is sewn to both: two piped seams along the finger.
            if (q.X > 0.012f && q.X < end + 0.002f)
                reached -= 0.0008f * (Drape.Band(q.Y, 0.0030f, 0.0011f) + Drape.Band(q.Y, -0.0046f, 0.0011f))
                    * Interpolation.SmoothStep(0.003f, 0.006f, MathF.Abs(q.Z));
            // Padded finger tips.
            if (!back) reached -= 0.0008f * Interpolation.SmoothStep(second + 0.003f, second + 0.006f, q.X);
            // Leather is thicker than cloth: its edge shows at the tip.
            if (back) reached -= 0.0009f * Interpolation.SmoothStep(end - 0.006f, end - 0.0045f, q.X);
        }
        var all = Sdf.SmoothUnion(body, reached, Fillet(nearest));
        all += 0.0013f * (0.5f - Drape.Folds(new(p.X, p.Z, p.Y), 0.016f, 2.2f)) * Interpolation.SmoothStep(0.008f, 0.002f, distance - body);
        if (p.Z < 0.085f && p.Y > 0)
        {
            // A panel of stretch cloth on the back, framed by a seam.
            var frame = Frame(p);
            all -= 0.0009f * MathF.Max(0, 1 - MathF.Abs(frame) / 0.0013f);
            all += frame < -0.001f ? 0.0006f * MathF.Sin(p.Z * 900) * Interpolation.SmoothStep(-0.001f, -0.004f, frame) : 0;
        }
        // Elastic gathers the cuff.
        if (p.Z < 0.004f) all += 0.0005f * MathF.Sin(MathF.Atan2(p.X, p.Y) * 26) * Drape.Band(p.Z, -0.040f, 0.011f);
        return all;
    }

    public static float Frame(Vector3 p) =>
        Sdf.Box(new(p.X - 0.006f + (p.Z - 0.045f) * -0.05f, p.Z - 0.046f, 0), new(0.026f - 0.10f * MathF.Max(0, 0.05f - p.Z), 0.0235f, 1), 0.007f);

    /// <summary>Moulded rubber knuckle guards and finger ribs, offset from the glove's surface.</summary>
    public static float Guards(Vector3 p)
    {
        if (p.Y < -0.028f) return 0.02f;
        var under = Glove(p);
        if (under > 0.012f) return under - 0.004f;
        var nearest = 1;
        float distance = float.MaxValue;
        for (var i = 1; i < 5; i++)
        {
            var there = MathF.Abs(Finger.All[i].ToLocal(p).Z);
            if (there < distance && Finger.All[i].Distance(p) < 0.02f) (distance, nearest) = (there, i);
        }
        var finger = Finger.All[nearest];
        var q = finger.ToLocal(p);
        if (q.Y < 0) return 0.01f;
        var radius = finger.Radii[0];
        // The shell over the big knuckle, with a ridge and two grooves.
        var high = 0.0040f - 0.0012f * (Drape.Band(q.X, -0.0078f, 0.0013f) + Drape.Band(q.X, 0.0052f, 0.0013f))
            + 0.0013f * Drape.Band(q.Z, 0, 0.0030f) * Drape.Band(q.X, -0.0013f, 0.0070f) - q.Z * q.Z * 14;
        var all = Sdf.SmoothIntersection(under - high, Sdf.Box(new(q.X + 0.001f, q.Z, 0), new(0.0120f, radius * 0.84f, 1), 0.0042f), 0.0016f);
        var first = finger.LengthTo(1);
        for (var rib = 0; rib < 3; rib++)
        {
            var outline = Sdf.Box(new(q.X - first * 0.47f - rib * 0.0056f, q.Z, 0), new(0.0019f, radius * (0.62f - rib * 0.07f), 1), 0.0015f);
            all = MathF.Min(all, Sdf.SmoothIntersection(under - 0.0021f, outline, 0.0014f));
        }
        return all;
    }

    /// <summary>The strap around the wrist, its end lying over itself on the back.</summary>
    public static float Strap(Vector3 p)
    {
        var around = MathF.Atan2(p.X, p.Y);
        var across = MathF.Abs(p.Z - StrapAt);
        if (across > 0.03f) return across - 0.02f;
        var under = Glove(p);
        var band = Sdf.SmoothIntersection(under - StrapHigh, across - StrapHalf, 0.0012f);
        var end = Sdf.SmoothIntersection(Sdf.SmoothIntersection(under - 0.0038f, across - StrapHalf + 0.0008f, 0.0012f),
            MathF.Max(-0.9f - around, around - 0.62f) * 0.034f, 0.0012f);
        var pull = Sdf.SmoothIntersection(Sdf.SmoothIntersection(under - 0.0052f, across - 0.0058f, 0.001f),
            MathF.Max(0.28f - around, around - 0.72f) * 0.034f, 0.001f);
        pull += 0.0010f * MathF.Max(0, MathF.Sin(around * 60));
        return MathF.Min(band, MathF.Min(end, pull));
    }

    public static void SkinWeights(Vector3 p, BoneWeights into)
    {
        void Add(ArmBone bone, float weight) { if (weight > 0.004f) into.All.Add(((int)bone, weight)); }
        var nearest = Nearest(p, out var distance);
        var body = Body(p);
        var hand = Interpolation.SmoothStep(-0.020f, 0.022f, p.Z);
        Add(ArmBone.Wrist, 1 - hand);
        var finger = Finger.All[nearest];
        var q = finger.ToLocal(p);
        float first = finger.LengthTo(1), second = finger.LengthTo(2), reach = nearest == 0 ? 0.020f : 0.0075f;
        float one = nearest == 0 ? Interpolation.SmoothStep(-0.004f, 0.034f, q.X) * Interpolation.SmoothStep(0.012f, -0.002f, distance - body - 0.004f)
            : Interpolation.SmoothStep(-0.010f, 0.009f, q.X);
        float two = Interpolation.SmoothStep(first - reach * (nearest == 0 ? 0.45f : 1), first + reach * (nearest == 0 ? 0.45f : 1), q.X),
            three = Interpolation.SmoothStep(second - 0.0065f, second + 0.0065f, q.X);
        one = MathF.Max(one, two);
        Add(ArmBone.Hand, (1 - one) * hand);
        Add(finger.Bone, (one - two) * hand);
        Add(finger.Bone + 1, two - three);
        Add(finger.Bone + 2, three);
    }
}
