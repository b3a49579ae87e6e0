using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns;

/// <summary>Cartridges and magazines.</summary>
internal static class Magazines
{
    /// <summary>A cartridge lying along the barrel, its rim at x = 0.</summary>
    public static void Cartridge(this Part p, Calibre calibre)
    {
        var (radius, caseLength, bulletRadius, bulletLength) = (calibre.Case, calibre.CaseLength, calibre.Bullet, calibre.BulletLength);
        var neck = caseLength * 0.84f;
        var bottled = bulletRadius < radius * 0.8f;
        var sides = Detail.IsCoarse ? 6 : 14;
        p.Lathe(Brass, bottled
            ? $"0,0 0,{radius}:0.3 1.2,{radius}:0.2 1.6,{radius - 0.7f} 2.6,{radius} {neck - 4},{radius * 0.95f} {neck},{bulletRadius + 0.4f} {caseLength},{bulletRadius + 0.4f} {caseLength},0"
            : $"0,0 0,{radius}:0.3 1.2,{radius}:0.2 1.6,{radius - 0.6f} 2.6,{radius - 0.1f} {caseLength},{radius - 0.2f} {caseLength},0", sides);
        var end = caseLength + bulletLength;
        p.Lathe(Copper,
            $"{caseLength - 1},{bulletRadius} {caseLength + bulletLength * 0.35f},{bulletRadius}:{bulletLength} {end},{bulletRadius * 0.12f} {end},0", sides);
    }

    /// <summary>A spent case, its rim at x = 0.</summary>
    public static void EmptyCase(this Part p, Calibre calibre)
    {
        if (Detail.IsCoarse) return; // only ever visible for a moment
        var (radius, length, mouth) = (calibre.Case, calibre.CaseLength, calibre.Bullet);
        p.Lathe(Brass, $"0,0 0,{radius} 1.4,{radius} 2,{radius - 0.7f} 3,{radius} {length * 0.84f},{radius * 0.96f} "
            + $"{length},{mouth + 0.4f} {length},{mouth - 0.2f} {length - 6},{mouth - 0.4f} {length - 6},0", 12);
    }

    /// <summary>A shotgun shell lying along the barrel, its rim at x = 0. A fired one is open in front.</summary>
    public static void Shell(this Part p, bool spent = false)
    {
        if (spent && Detail.IsCoarse) return;
        p.Lathe(Brass, "0,0 0,11:0.4 1.6,11:0.4 2,10.1 16,10.1 16,0", Detail.IsCoarse ? 6 : 18);
        if (spent)
        {
            p.Lathe(Hull, "15,9.9 69,9.9:0.4 69,9.1 30,9 30,0", 18);
            return;
        }
        p.Lathe(Hull, "15,9.9 62,9.9:2 65,7 63,6 63,0", Detail.IsCoarse ? 6 : 18);
        if (Detail.IsCoarse) return;
        // Star crimp
        var star = Enumerable.Range(0, 6).Aggregate(Circle(0, 0, 6.4f), (crimp, i) => crimp - Rect(0.8f, -0.3f, 7, 0.6f).Turn(60 * i));
        p.Slab(Hull, star, 62, 63.6f, 0.2f, Face.Front);
    }

    /// <summary>The magazine as a moving piece that drops out of its well, straight down or along the grip's rake.</summary>
    public static void Magazine(this Part p, Action draw, float turn = 0, float travel = 220) =>
        p.At(0, 0, 0, () => p.Moving(Moves.Magazine, 0, 0, Travel.Slide(0, -travel), draw), turn);

    /// <summary>Bends a straight magazine outline forward along the given radius, starting at a depth.</summary>
    public static Shape Bend(this Shape shape, float radius, float below = 34) => shape.Map(q =>
    {
        var down = -below - q.Y;
        if (down <= 0) return q;
        var (s, c) = MathF.SinCos(down / radius);
        return new(radius - (radius - q.X) * c, -below - (radius - q.X) * s);
    }, Detail.IsCoarse ? 40 : 14);

    /// <summary>A curved steel magazine for intermediate cartridges; depth is its full length in millimetres.</summary>
    public static void CurvedSteelMagazine(this Part p, Substance material, float depth) => p.Magazine(() =>
    {
        static Shape B(Shape s) => s.Bend(270, 12);
        p.Plate(material, B(Rect(-31, -depth, 62, depth, 2)), 23, 2.6f);
        p.Plate(material, B(Rect(-32, -depth + 2, 7, depth - 40, 2)), 27, 2); // spine
        p.Plate(material, B(Rect(26, -depth + 2, 6, depth - 40, 2)), 26, 2);
        p.Cheeks(material, B(Rect(-18, -depth + 9, 5.4f, depth - 52, 2.6f).Repeat(3, 14)), 10.5f, 13, 1.2f);
        p.Plate(material, B(Rect(-34, -depth - 2.6f, 68, 5.4f, 1.6f)), 28, 1.6f);
        p.Plate(material, Poly("-36,-24:2 -30,-24 -30,-36:1 -37,-34:2"), 9, 1); // locking lug
        p.ShortRifleRound();
    });

    /// <summary>The top round of a 7.62x39 magazine.</summary>
    public static void ShortRifleRound(this Part p) => p.Moving(Moves.Round, -28, 6, Travel.None, () => p.At(0, 0, 3, () => p.Cartridge(Calibre.Short762)));

    /// <summary>
    /// A slender magazine for pistol cartridges from the well at y = 0 down to the depth; straight, or bent forward with the given radius.
    /// </summary>
    /// <param name="attached">Draws what comes out with it.</param>
    public static void StickMagazine(this Part p, Substance material, float depth, float length = 35, float width = 22, float radius = 0,
        int holes = 5, float travel = 220, Action? attached = null) => p.Magazine(() =>
    {
        Shape B(Shape s) => radius > 0 ? s.Bend(radius, 40) : s;
        var marks = Circle(-length * 0.22f, -depth + 18, 2).Repeat(holes, 0, MathF.Max((depth - 70) / holes, 8));
        p.Plate(material, B(Rect(-length / 2, -depth, length, depth + 12, 2)), width, 2.4f, new Pocket(B(marks), 2, 0));
        p.Moving(Moves.Round, -length * 0.4f, 15, Travel.None, () => p.Cartridge(Calibre.Nine));
        // cartridges, seen through the holes
        if (!Detail.IsCoarse) p.Moving(Moves.Round, 0, 0, Travel.None, () => p.Cheeks(Brass, B(marks.Grow(0.3f)), width / 2 - 3, width / 2 - 1.7f, 0.2f));
        p.Cheeks(material, B(Rect(length * 0.08f, -depth + 6, length * 0.2f, depth - 44, 2)), width / 2 - 0.5f, width / 2 + 0.9f, 0.8f);
        p.Plate(material, B(Rect(-length / 2 - 1.5f, -depth - 5, length + 3, 7, 2)), width + 4, 1.6f);
        attached?.Invoke();
    }, travel: travel);

    /// <summary>A drum hanging across the well, its middle at y: two lids with a spiral track and a wind-up key.</summary>
    public static void DrumBody(this Part p, Substance material, float y, float radius, float width) => p.At(0, y, 0, () =>
    {
        p.Plate(material, Circle(0, 0, radius, 48), width, 3);
        p.Cheeks(material, Circle(0, 0, radius - 5, 44) - Circle(0, 0, radius - 11, 44)
            + (Circle(0, 0, radius * 0.55f, 36) - Circle(0, 0, radius * 0.55f - 5, 36)), width / 2 - 1, width / 2 + 1.4f, 0.9f);
        for (var turn = 0; turn < 360; turn += 45)
            p.Cheeks(material, Rect(radius * 0.56f, -1.6f, radius * 0.3f, 3.2f, 1).Turn(turn), width / 2 - 1, width / 2 + 1, 0.6f);
        p.Plate(Hardware, Circle(0, 0, 7), width + 6, 1);
    });

    /// <summary>A drum magazine, its centre that far below the well, under a neck of the given length.</summary>
    /// <param name="round">Models the top round; the default is a pistol cartridge.</param>
    /// <param name="back">How far its centre lies behind the well.</param>
    public static void Drum(this Part p, Substance material, float radius, float width, float drop, float neck, float neckWidth, Action? round = null,
        float back = 0) =>
        p.Magazine(() =>
    {
        p.Plate(material, Rect(-neck / 2, -drop, neck, drop + (round == null ? 12 : 2), 2), neckWidth, 2);
        if (round == null) p.Moving(Moves.Round, -neck * 0.4f, 15, Travel.None, () => p.Cartridge(Calibre.Nine)); else round();
        p.At(-back, 0, 0, () => p.DrumBody(material, -drop, radius, width));
    });
}
