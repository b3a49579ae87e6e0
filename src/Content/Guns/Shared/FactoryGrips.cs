using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Content.Guns.Moulding;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Shared;

/// <summary>Per-gun variants of the plain grip, which kits list in place of the shared one.</summary>
internal static class FactoryGrips
{
    /// <summary>Steep and slender with a deep web, stippled except in front.</summary>
    public static void Steep(Part p)
    {
        p.RakedGrip(Polymer, Stippled, 13, 0.35f,
            [new(2, -22, 22, 9.5f, 3), new(-9, -19, 18.6f, 12.4f, 2.6f), new(-22, -17.6f, 17, 13.6f, 2.3f), new(-40, -19, 17.6f, 14, 2.3f),
            new(-62, -21, 17.4f, 13.8f, 2.4f), new(-84, -20, 19, 13.8f, 2.6f), new(-97, -20.6f, 22, 14.4f, 2.8f)],
            new GripPanel(40, 320, 0.16f, 0.9f, 0.04f));
        Grips.Tang(p, Polymer, 19);
    }

    /// <summary>Flat-sided with a palm swell and ribbed side panels.</summary>
    public static void Faceted(Part p)
    {
        p.RakedGrip(Polymer, Polymer, 17, 0,
            [new(2, -21, 22, 9.5f, 3), new(-12, -18, 17.4f, 12, 3.4f), new(-30, -18.4f, 16.4f, 13, 3.6f), new(-56, -20, 16.8f, 13.8f, 3.6f),
            new(-92, -19, 19, 13.6f, 3.8f)]);
        Grips.Tang(p, Polymer);
        p.At(0, 0, 0, () =>
        {
            if (!Detail.IsCoarse) p.Cheeks(Polymer, Poly("-13,-22:2 11,-20:2 11,-25:1.6 -13,-27:1.6").Repeat(8, 0, -7.6f), 11, 14.7f, 0.8f);
            p.Plate(Polymer, Poly("-19,-89:2 19,-89:2 21,-97:3 -21,-97:3"), 29, 2);
        }, turn: -17);
    }

    /// <summary>Rubber over a hard core, with three finger grooves.</summary>
    public static void Overmoulded(Part p)
    {
        var soft = Rubber with { Rgb = 0xFF1C1C1E, Grain = Grain.Pebble, Paintable = true };
        var sections = new List<GripSection> { new(2, -21, 22, 9.5f, 3), new(-10, -18, 18, 12.4f) };
        for (int i = 0; i < 3; i++)
        {
            sections.Add(new(-20 - i * 22, -18 - i * 0.6f, 15.4f, 13.6f, 2.3f));
            sections.Add(new(-31 - i * 22, -18.6f - i * 0.6f, 20, 14, 2.3f));
        }
        sections.Add(new(-92, -20, 19, 14, 2.8f));
        p.RakedGrip(Polymer, soft, 19, 0.5f, [.. sections], new GripPanel(-130, 130, 0.17f, 0.9f, 0.06f));
        Grips.Tang(p, Polymer, 18);
        Grips.Cap(p, Polymer, 19, 92, 19);
    }

    /// <summary>A narrow military grip with straight ribs and a square base.</summary>
    public static void Ribbed(Part p)
    {
        p.RakedGrip(Polymer, Polymer, 22, 0,
            [new(2, -21, 22, 9.5f, 3), new(-11, -17, 17, 11.6f, 2.8f), new(-34, -17.4f, 15.6f, 12.6f, 2.6f), new(-46, -18, 19, 12.8f, 2.6f),
            new(-55, -18, 16, 12.8f, 2.6f), new(-90, -19.4f, 18.4f, 13.4f, 3.2f)]);
        Grips.Tang(p, Polymer);
        p.At(0, 0, 0, () =>
        {
            p.Cheeks(Polymer, Rect(-11, -84, 2.2f, 62, 1).Repeat(6, 4.1f), 11, 13.9f, 0.6f);
            p.Plate(Polymer, Poly("-20,-88:2 19,-88:2 22,-95:2 -22,-95:2"), 30, 1.8f);
        }, turn: -22);
    }

    /// <summary>Upright and round with a long stippled panel on each side, open below.</summary>
    public static void Upright(Part p)
    {
        p.RakedGrip(Polymer, Stippled, 9, -0.4f,
            [new(2, -22, 22, 9.5f, 3), new(-10, -20, 19, 12.6f, 2.5f), new(-24, -18, 18, 14, 2.2f), new(-48, -20, 19, 14.8f, 2.2f),
            new(-70, -20.6f, 18, 14.2f, 2.3f), new(-96, -21, 20.4f, 14.6f, 2.6f)],
            new GripPanel(34, 146, 0.18f, 0.92f, 0.1f));
        Grips.Tang(p, Polymer, 19);
        p.At(0, 0, 0, () => p.Slab(Rubber, Rect(-15, -10, 30, 20, 8), -100.4f, -98, 0.4f, Face.Top), turn: -9);
    }

    /// <summary>An oversized grip for gloved hands, with deep grooves all around.</summary>
    public static void Gloved(Part p)
    {
        var sections = new List<GripSection> { new(2, -21, 22, 10, 3), new(-10, -18.6f, 18, 13, 2.6f) };
        for (int i = 0; i < 5; i++)
        {
            float y = -22 - i * 13;
            foreach (var (down, proud) in new[] { (0f, 0f), (1.6f, 0.8f), (9.6f, 0.8f), (11.2f, 0f) })
                sections.Add(new(y - down, -18.6f - i * 0.2f - proud, 17 + proud + (i == 1 ? 1.4f : 0), 14 + proud, 2.6f));
        }
        sections.Add(new(-94, -21, 20, 15.4f, 2.8f));
        p.RakedGrip(Polymer, Polymer, 19, 0, [.. sections]);
        Grips.Tang(p, Polymer, 19);
    }

    /// <summary>A grip for prone shooting: thick and nearly vertical, with a palm shelf.</summary>
    public static void Prone(Part p)
    {
        p.RakedGrip(Polymer, Stippled, 7, 0.35f,
            [new(2, -22, 22, 10, 3), new(-11, -20, 18, 13.4f, 2.5f), new(-28, -20, 17, 15.4f, 2.2f), new(-52, -22, 18.4f, 16.4f, 2.2f),
            new(-76, -22, 18.4f, 15.6f, 2.3f), new(-92, -23, 21, 16.4f, 2.5f)],
            new GripPanel(32, 148, 0.24f, 0.86f, 0.1f));
        Grips.Tang(p, Polymer, 21);
        p.At(0, 0, 0, () =>
        {
            if (!Detail.IsCoarse)
                p.Loft(Polymer, 3, new Ring(-1, -92, 0, 23, 17, 2.6f), new Ring(-1, -97, 0, 28, 21.4f, 2.6f), new Ring(-1, -101, 0, 28, 21.4f, 2.6f));
            p.Screw(Hardware, 10, -82, 15.4f, 2.4f); p.Screw(Hardware, 10, -82, -15.4f, 2.4f);
        }, turn: -7);
    }

    /// <summary>Two colours of plastic that meet in a sharp line along the side.</summary>
    public static void Inlaid(Part p)
    {
        p.RakedGrip(Polymer, EarthStippled with { Rgb = 0xFF3A3733 }, 16, 0.5f,
            [new(2, -22, 22, 9.5f, 3), new(-10, -18, 18, 12.4f, 3), new(-26, -17, 16.6f, 13.4f, 2.8f), new(-46, -19.6f, 18.4f, 14, 2.6f),
            new(-60, -20, 16.8f, 13.8f, 2.7f), new(-93, -19, 19.6f, 14, 3)],
            new GripPanel(58, 176, 0.2f, 0.9f, 0.16f));
        Grips.Tang(p, Polymer, 18);
        Grips.Cap(p, Anodised, 16, 93, 19);
    }
}
