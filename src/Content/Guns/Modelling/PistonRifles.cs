using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns;

/// <summary>
/// Parts common to the AK and SVD: a bolt carrier under a thin dust cover, a right-side charging handle, a long safety lever and a side optic mount.
/// </summary>
internal static class PistonRifles
{
    /// <summary>Height of both iron sights' bases above the bore.</summary>
    public const float SightFoot = 37;

    public static readonly Shape CoverSection = Poly("14.4,4 14.4,33:14 -14.4,33:14 -14.4,4");

    /// <summary>The stamped dust cover from x = -length, slotted on the right for the charging handle.</summary>
    public static void CarrierCover(this Part p, float length)
    {
        var port = Rect(-108, 0, 98, 23, 2) + Rect(-166, 0, 64, 13.4f, 2);
        p.At(-length, 0, 0, () => p.Wrap(Blued, CoverSection, length - 3, 1.8f, 0.6f, (0, port.Move(length, 0))));
        p.Slab(Blued, CoverSection, -length - 3.6f, -length + 5, 3.4f, Face.Front);
        p.Slab(Hardware, Rect(-4, 14, 8, 9, 2), -length - 6, -length, 0.8f, Face.Front); // spring guide, which locks the cover
    }

    /// <summary>Bolt and carrier, with the handle at x.</summary>
    public static void GasCarrier(this Part p, float x, float travel) => p.Moving(Moves.Bolt, x, 0, Travel.Slide(-travel), () =>
    {
        p.Socket("chamber", 66, 10); // above the bore, or the receiver's wall would hide it
        p.Slab(Carrier, Poly("-11,4:1 11,4:1 11,26:9 -11,26:9"), -60, -7, 0.8f, Face.Front);
        p.Slab(Carrier, Poly("-11,12:1 11,12:1 11,28:9 -11,28:9"), -8, 61, 0.8f, Face.Front);
        p.Lathe(Hardware, "-7,0 -7,8.6 41,8.6:1 45,7 57,7 57,0");
        p.Slab(Carrier, Poly("-9,5:1 9,5:2 7,15:2 -9,15:2"), 10, 18, 1);
        Ring[] handle = [new(0, 0, 0, 6.4f, 5), new(1, 8, 3, 5, 4.4f), new(6, 17, 18, 5, 4.2f), new(16, 24, 50, 4.6f, 4.2f)];
        p.At(0, 10, 17, () => p.Loft(Carrier, 2, handle), roll: 90);
    });

    /// <summary>The safety lever, which covers the charging handle slot when it is up.</summary>
    public static void LongSafety(this Part p, float x, float y) => p.Moving(Moves.Selector, x, y, Travel.Turn(-17), () =>
    {
        p.Slab(Parkerised, Poly("-8,-6:5 -6,8:5 16,8:3 100,13.5:2 116,13.5:2 116,8:2 96,7:3 70,2:4 22,-4:5 6,-8:5"), 16, 18.6f, 0.9f);
        p.Slab(Parkerised, Rect(102, 6, 14, 6, 1), 16, 21, 1);
        p.Pin(Blued, 0, 0, 4.4f, 37);
    });

    /// <summary>The rear sight block between barrel and dust cover, with the lever that locks the gas tube.</summary>
    public static void SightBlock(this Part p)
    {
        p.Plate(Blued, Poly("-2,2 -2,33:2 4,36.6:2 44,35.4:8 64,30:3 64,4"), 25, 3);
        p.Cheeks(Blued, Poly("6,30 6,41:2 12,41.6:3 44,37.4:3 48,30"), 7.2f, 11, 0.9f);
        p.Slab(Blued, Poly("40,14:2 60,17:2 60,21:2 44,22:3"), 11, 14.6f, 0.9f);
        p.Pin(Hardware, 46, 18, 2.8f, 30);
    }

    /// <summary>A side rail on the left. The optic bracket appears only when a sight is fitted.</summary>
    public static void SideBracket(this Part p, float x)
    {
        p.At(x, 0, 0, () => p.Slab(Blued, Poly("-62,-2:1 30,-2:1 24,-14:2 -56,-14:2"), -19.5f, -15, 0.8f));
        p.Adapter("SIGHT", a => a.At(x, 0, 0, () =>
        {
            a.Slab(Anodised, Poly("-56,-17:3 14,-17:3 20,2:3 22,39:3 -64,39:3 -62,2:3") - Poly("-48,8:3 6,8:3 8,30:3 -50,30:3"), -25, -19, 1.4f);
            a.Slab(Anodised, Poly("-25,34:2 -19,34 -15,37:2 11,37:1 11,41:1 -25,41:3"), -68, 50, 1, Face.Front);
            a.Knob(Hardware, -20, -8, -24, 7, 7, -90);
            a.TopRail(Anodised, -66, 40.5f, 12);
        }));
        p.Socket("SIGHT", x, 50, run: 30);
    }
}
