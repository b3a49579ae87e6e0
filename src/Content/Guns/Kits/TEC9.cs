using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A cheap street pistol: a steel tube on a plastic frame, the magazine ahead of the trigger, a perforated shroud.</summary>
internal static class TEC9
{
    private const float Radius = 19, Line = 13;

    public static readonly GunKit Kit = new(GunID.TEC9, typeof(GunSimulator_Tec9), new SelfLoading(holdsOpen: false, boltSound: GunAction.OwnBolt))
    {
        { "BODY", "TUBE", p => Body(p, 214, false) },
        { "BODY", "MINI", p => Body(p, 176, false) },
        { "BODY", "RAIL", p => Body(p, 214, true) },
        { "BARREL", "B127", p => Barrel(p, 134) },
        { "BARREL", "B76", p => Barrel(p, 112) },
        { "BARREL", "B180", p => Barrel(p, 188) },
        { "HANDGUARD", "VENT", p => Shroud(p, 16, [.. Enumerable.Range(0, 6).Select(i => (60f * i, Circle(18, 0, 4.6f).Repeat(5, 17)))]) },
        { "HANDGUARD", "SOLID", p =>
        {
            Shroud(p, 17);
            if (!Detail.IsCoarse) for (var x = 16; x < 96; x += 16) p.Slab(Enamel, Circle(0, 0, 17.9f), x, x + 8, 0.8f, Face.Front);
        } },
        { "HANDGUARD", "GRIPPED", Gripped },
        { "GRIP", "STD", p => Grip(p, Polymer) },
        { "GRIP", "WRAP", Corded },
        { "GRIP", "WOOD", Panels },
        { "MAGAZINE", "M32", p => p.StickMagazine(Blued, 190, 35, 22, holes: 5) },
        { "MAGAZINE", "M20", p => p.StickMagazine(Blued, 128, 35, 22, holes: 3) },
        { "MAGAZINE", "M50", p => p.StickMagazine(Blued, 278, 35, 22, holes: 8) },
        { "IRON_SIGHT", "NOTCH", p => Sights(p, false) },
        { "IRON_SIGHT", "GLOW", p => Sights(p, true) },
    };

    private static void Body(Part p, float length, bool railed)
    {
        var port = Rect(-82, -4, 46, 18, 3);
        p.At(-length, 0, 0, () => p.Wrap(Enamel, Circle(0, 0, Radius, 44), length, 2, 0.6f, (0, port.Move(length, 0)), (180, Slot(length - 84, 4, 112, 7))));
        // screwed cap
        p.Lathe(Enamel, $"{-length - 8},0 {-length - 8},17:3 {-length - 6},{Radius + 1.4f}:1.5 {-length + 12},{Radius + 1.4f}:1 {-length + 12},0");
        if (!Detail.IsCoarse) p.Slab(Enamel, Fittings.Knurled(Radius + 2, 40, 0.9f), -length - 4, -length + 8, 0.6f, Face.Front);
        p.Slab(Enamel, Circle(0, 0, Radius - 1) - Circle(0, 0, 9), -5, -0.6f, 0.6f, Face.Front);
        p.Moving(Moves.Bolt, 0, 0, Travel.Slide(-0.36f * length), () =>
        {
            p.Socket("chamber", -26, 0);
            p.Lathe(Carrier, $"{-0.62f * length},0 {-0.62f * length},16.4:1 -26,16.4:1 -26,0");
            p.At(-38, 4, 0, () => p.Slab(Hardware, Fittings.Knurled(6, 16), -34, -12, 1.4f));
        });
        // The moulded frame cradles the tube; its front is the magazine's well.
        var frame = Poly($"-6,-8 -6,-30:3 -12,-62:4 -60,-62:4 -62,-34:3 -{length - 28},-34:5 -{length - 2},-24:8 -{length - 2},-8");
        p.Plate(Polymer, frame, 31, 3.4f, new Pocket(Poly("-18,-22:3 -54,-22:3 -54,-54:4 -20,-54:4"), 1.4f, 0),
            new Pocket(Poly($"-78,-16:3 -{length - 24},-16:3 -{length - 36},-28:4 -78,-28:4"), 0.9f, 0));
        if (!Detail.IsCoarse) p.Cheeks(Polymer, Rect(-52, -50, 32, 2.4f, 1).Repeat(5, 0, 5.4f), 13.4f, 15.8f, 0.8f);
        p.TriggerGuard(Polymer, "-58,-30 -58,-64:6 -112,-66:13 -124,-30", 14, 4.4f);
        p.Moving(Moves.MagazineRelease, -66, -42, Travel.Turn(14), () => p.Plate(Hardware, Poly("-3,6 3,6 3,-14:2 -3,-14:2"), 11, 1));
        p.At(-92, -33, 0, () => Shared.Triggers.Curved(p));
        p.Moving(Moves.Selector, -132, -26, Travel.Slide(12),
            () => p.Slab(Hardware, Rect(-7, -4, 14, 7, 2) - Rect(-4.4f, -5, 1.4f, 10).Repeat(3, 3.6f), -19, -14, 0.8f));
        foreach (var x in new[] { -70f, -length + 14 }) p.Pin(Hardware, x, -22, 2.8f, 33);
        p.Marking(Engraved, "MODEL 9", -112, -26, 15.7f, 5);

        if (railed)
        {
            p.Slab(Enamel, Rect(-7, 15, 14, 7, 1), -length + 24, -24, 1, Face.Front);
            p.TopRail(Enamel, -length + 24, 21.4f, (int)(length - 50) / 10);
        }
        // Red dots mount on a small adapter that appears with them.
        p.Adapter("SIGHT", Saddle); p.Adapter("bridge", Saddle);
        var top = railed ? 31 : 23.4f;
        foreach (var socket in new[] { "SIGHT", "bridge", "bridgeClamp" }) p.Socket(socket, -100, top);
        p.Socket("BARREL", 0, 0); p.Socket("HANDGUARD", 0, 0); p.Socket("GRIP", -148, -30); p.Socket("MAGAZINE", -36, -30);
        p.Socket("IRON_SIGHT", -length + 14, Radius); p.Socket("frontSight", -12, Radius); p.Socket("eject", -58, 6, 19); p.Socket("hand", -148, -34);

        static void Saddle(Part a) => a.Slab(Anodised, Poly("-13,12:2 13,12:2 12.6,23.2:1 -12.6,23.2:1"), -128, -72, 1, Face.Front);
    }

    private static void Barrel(Part p, float length)
    {
        p.Lathe(Blued, $"0,0 0,9 14,9 16,7.4 96,7.4 98,9 {length - 15},9:0.6 {Fittings.Thread(length, 7, 4.6f)}");
        if (!Detail.IsCoarse) for (var x = length - 13; x < length - 2; x += 2) p.Slab(Blued, Circle(0, 0, 7.6f, 20) - Circle(0, 0, 6), x, x + 1.1f, 0.4f, Face.Front);
        p.Socket("MUZZLE", length - 14, 0); p.Socket("fire", length, 0);
    }

    private static void Shroud(Part p, float radius, params (float, Shape)[] holes)
    {
        p.Wrap(Enamel, Circle(0, 0, radius, 40), 110, 1.4f, 0.5f, holes);
        p.Slab(Enamel, Circle(0, 0, radius - 0.5f) - Circle(0, 0, 9.6f), 104, 109.4f, 0.8f, Face.Front);
        p.Lathe(Enamel, $"0.4,9 0.4,{radius + 2}:1 10,{radius + 2}:1 10,9");
    }

    private static void Gripped(Part p)
    {
        Shroud(p, 16, (0, Slot(34, 4, 32, 6).Repeat(2, 42)), (180, Slot(34, 4, 32, 6).Repeat(2, 42)), (90, Slot(34, 0, 32, 6).Repeat(2, 42)));
        p.Slab(Polymer, Circle(0, 0, 19) - Circle(0, 0, 16.2f), 44, 84, 1.4f, Face.Front);
        p.Loft(Polymer, 4, new Ring(64, -16, 0, 18, 14, 2.6f), new Ring(63, -30, 3, 15, 13.4f), new Ring(60, -58, 5, 17, 14.4f), new Ring(57, -82, 5, 15, 14),
            new Ring(54, -106, 5, 18, 15, 2.8f));
        if (!Detail.IsCoarse) for (var y = -92; y < -32; y += 9) p.Cheeks(Polymer, Slot(60, y, 22, 3.4f), 12, 15, 1);
        p.Socket("foregrip", 59, -66);
    }

    private static readonly Ring[] GripRings = [new(2, 0, -4, 23, 13, 3.2f), new(-2, -16, -8, 19, 14, 2.8f), new(-7, -44, -11, 19.5f, 14.6f, 2.7f),
        new(-13, -74, -11, 20, 14.8f, 2.8f), new(-17, -98, -8, 22, 15.4f, 3.2f)];

    private static void Grip(Part p, Substance material)
    {
        p.Moulded(material, Stippled, GripRings, 0.35f, new GripPanel(44, 136, 0.2f, 0.94f, 0.07f));
        p.Plate(material, Poly("-16,4:3 -30,2:3 -34,-8:3 -20,-18:8"), 22, 3);
    }

    private static void Corded(Part p)
    {
        p.Loft(Polymer, 4, GripRings);
        p.Plate(Polymer, Poly("-16,4:3 -30,2:3 -34,-8:3 -20,-18:8"), 22, 3);
        for (var i = 0; i < (Detail.IsCoarse ? 4 : 9); i++)
        {
            var (y, step) = (-20 - i * (Detail.IsCoarse ? 14f : 7), Detail.IsCoarse ? 12f : 6.6f);
            p.Loft(Cloth, 2, new Ring(-2 + (y + 14) * 0.19f, y, -14, 20.6f, 16, 2.6f), new Ring(-2 + (y + 14 - step) * 0.19f, y - step, -14, 20.6f, 16, 2.6f));
        }
    }

    private static void Panels(Part p)
    {
        p.Loft(Polymer, 4, [.. GripRings.Select(r => r with { Width = r.Width - 2 })]);
        p.Cheeks(WalnutGrip, Poly("-18,-8:5 16,-8:5 6,-96:5 -34,-92:5"), 10, 17.4f, 3.4f);
        foreach (var side in new[] { -1, 1 })
        {
            p.SlotScrew(Hardware, -3, -20, side * 17.2f, 3.2f, 30);
            p.SlotScrew(Hardware, -14, -80, side * 17.2f, 3.2f, 80);
        }
    }

    private static void Sights(Part p, bool bright)
    {
        p.Slab(Enamel, Rect(-10, -3, 20, Line + 5, 1.5f) - Rect(-1.8f, Line - 3, 3.6f, 8), -1.2f, 1.2f, 0.4f, Face.Front);
        if (bright) foreach (var z in new[] { -5.4f, 5.4f })
            p.At(-1.2f, Line - 1, z, () => p.Slab(Fibre, Circle(0, 0, 1.4f, 12), -0.4f, 0.2f, 0.1f, Face.Front));
        p.Socket("aim", -1.2f, Line - 0.4f);
        p.Companion("frontSight", front =>
        {
            front.Plate(Enamel, Poly($"-9,-2 9,-2 3,{Line}:1 -3,{Line}:1"), 3, 0.4f);
            if (bright) front.At(-3.6f, Line - 2.4f, 0, () => front.Slab(Fibre, Circle(0, 0, 1.4f, 12), -0.6f, 0.3f, 0.1f, Face.Front));
        });
    }
}
