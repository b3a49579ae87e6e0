using System.Numerics;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Characters.Arms;

/// <summary>What an outfit's first-person sleeves and gloves are made of. The gloves are light enough to stand out against a black gun.</summary>
internal sealed class ArmMaterials(Outfit outfit)
{
    public readonly Substance Sleeve = Woven(outfit.Sleeves, 1, Grain.Cloth, 0.30f, 0.94f, outfit.Pattern != null),
        Tab = Woven(outfit.Sleeves, 0.72f, Grain.Cloth, 0.35f, 0.92f), Patch = Woven(outfit.Sleeves, 0.80f, Grain.Cloth, 0.8f),
        SleeveThread = Woven(outfit.Sleeves, 0.52f, Grain.None, 0),
        Cloth = Woven(outfit.Gloves, 1.36f, Grain.Cloth, 0.28f), Leather = Woven(0x625F57, 1, Grain.Pebble, 0.16f, 0.62f),
        Stretch = Woven(outfit.Gloves, 1.04f, Grain.Brushed, 1.6f), Strap = Woven(outfit.Gloves, 1.14f, Grain.Cloth, 0.5f, 0.85f),
        Thread = Woven(outfit.Gloves, 1.9f, Grain.None, 0, 0.8f), Rubber = new(0xFF34332F, 0, 0.62f, Grain.Fine, 0.5f, false);

    public Substance GloveAt(Vector3 p)
    {
        if (p.Z < GloveSdf.StrapAt) return Cloth;
        var finger = GloveSdf.Nearest(p, out var distance);
        var q = Finger.All[finger].ToLocal(p);
        if (distance < 0.003f && q.X > 0.012f)
        {
            bool isPalm = q.Y < -0.0046f || finger == 0 && q.Y < -0.001f, isTip = q.X > Finger.All[finger].LengthTo(3) - 0.005f;
            return isPalm || isTip ? Leather : q.Y < 0.003f && finger > 0 ? Stretch : Cloth;
        }
        if (p.Y < -0.008f) return Leather;
        return p.Y > 0 && GloveSdf.Frame(p) < 0 ? Stretch : Cloth;
    }

    private static Substance Woven(uint rgb, float tone, Grain grain, float depth, float rough = 0.9f, bool paint = false) =>
        new(0xFF000000 | Tone(rgb, tone), 0, rough, grain, depth, paint);

    private static uint Tone(uint rgb, float by) =>
        (uint)MathF.Min(255, (rgb >> 16 & 255) * by) << 16 | (uint)MathF.Min(255, (rgb >> 8 & 255) * by) << 8 | (uint)MathF.Min(255, (rgb & 255) * by);
}
