using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A long-range bolt action in a sand-coloured chassis, with a perforated handguard, a free-floating barrel and a skeleton stock.</summary>
internal static class M2010
{
    private const float Flat = 26.6f, RailTop = Flat + 9.5f, Rear = -236;

    public static readonly GunKit Kit = new(GunID.M2010, typeof(GunSimulator_M2010), new BoltAction(), Calibre.Magnum300)
    {
        { "BODY", "CHASSIS", p => Body(p, Sand, 0) },
        { "BODY", "DARK", p => Body(p, Slate, 1) },
        { "BODY", "LIGHT", p => Body(p, Sand, 2) },
        { "BARREL", "B610", Fluted },
        { "BARREL", "B508", p => Barrel(p, 478, 11.5f) },
        { "BARREL", "B660", p => Barrel(p, 630, 14) },
        { "HANDGUARD", "TUBE", Tube },
        { "HANDGUARD", "FLAT", FlatBottom },
        { "HANDGUARD", "LONG", Long },
        { "BUTTSTOCK", "SKEL", p => { Hinge(p); Skeleton(p); } },
        { "BUTTSTOCK", "FOLD", MatchStock },
        { "BUTTSTOCK", "MONO", p => { Hinge(p); Skeleton(p); Monopod(p); } },
        { "MAGAZINE", "M5", p => Magazine(p, 74) },
        { "MAGAZINE", "M7", p => Magazine(p, 94) },
        { "MAGAZINE", "M10", p => Magazine(p, 128) },
        { "GRIP", "GRIP_PLAIN", Shared.FactoryGrips.Prone },
    };

    private static void Body(Part p, Substance metal, int form)
    {
        // The action: a steel tube that holds the bolt.
        p.At(Rear, 0, 0, () => p.Wrap(Parkerised, Circle(0, 0, 18, 36), -Rear, 4, 0.8f, (0, Rect(112, -8, 92, 19, 4))));
        p.Moving(Moves.Bolt, 0, 0, Travel.Slide(-112), () => p.Moving(Moves.BoltHandle, 0, 0, Travel.Roll(-65), () =>
        {
            p.Lathe(Carrier, $"{Rear + 2},0 {Rear + 2},10.4:0.6 -22,10.4:0.6 -18,8 -6,8 -6,0");
            p.Socket("chamber", -6, 0);
            p.Lathe(Parkerised, $"{Rear - 24},0 {Rear - 24},8:3 {Rear - 12},15:3 {Rear + 1},16:1 {Rear + 1},0");
            p.At(Rear + 8, 0, 0, () =>
            {
                p.Slab(Parkerised, Rect(-6, -5.5f, 13, 11, 3), 8, 26, 1.4f, Face.Top);
                p.Loft(Parkerised, 2, new Ring(1, 24, 0, 5, 5, 2), new Ring(0, 40, 4, 4.6f, 4.6f, 2), new Ring(-5, 52, 12, 5, 5, 2));
                p.At(-6, 58, 0, () => p.Lathe(Parkerised, "-11,0 -11,7:3 -6,9.6:4 6,9.6:4 11,6:3 11,0", 24), turn: 90);
            }, roll: 118);
        }));
        p.Slab(metal, Poly("-14,12 14,12 10,27 -10,27"), Rear + 8, -0.5f, 0.8f, Face.Front); // bridge under the rail
        p.TopRail(metal, Rear + 8, Flat - 0.4f, 23);

        var body = Poly($"-0.5,-2 -0.5,-30:5 -26,-34 -52,-52:3 -150,-52:3 -156,-38:5 -200,-38:3 -206,-46:3 -234,-46:4 -246,-30:8 {Rear - 18},-16:4 {Rear - 18},-2");
        var cuts = form == 2 ? Poly("-12,-10:3 -46,-10:3 -46,-28:3 -12,-24:3") + Poly("-160,-10:3 -228,-10:3 -216,-28:3 -160,-28:3") : null;
        p.Plate(metal, cuts == null ? body : body - cuts, 42, 3, new Pocket(Poly("-60,-14:4 -142,-14:4 -142,-42:4 -60,-42:4"), form == 2 ? 4 : 1.4f, 0));
        if (form == 1) p.Cheeks(metal, Poly("-2,-4:3 -48,-4:3 -54,-30:4 -2,-26:4"), 20, 25, 2.4f); // weights in front
        p.Cheeks(metal, Poly($"-4,-3:1 {Rear - 12},-3:1 {Rear - 12},3:1 -4,3:1"), 17, 21.4f, 1.2f);
        p.TriggerGuard(metal, "-142,-44 -150,-78:6 -198,-78:10 -212,-46 -212,-40", 15, 4.4f);
        p.At(-178, -37, 0, () => Shared.Triggers.Curved(p));
        p.Moving(Moves.MagazineRelease, -149, -50, Travel.Turn(14), () => p.Plate(Parkerised, Poly("-4,6 4,6 4,-12:2 -3,-14:2"), 18, 1.4f));
        p.At(Rear + 12, 7, 0, () => p.Moving(Moves.Selector, 0, 0, Travel.Turn(-30),
            () => p.Slab(Hardware, Poly("-4,-4:3 5,-4:3 5,4:2 0,13:2 -5,12:2"), 16, 20, 0.8f)));
        foreach (var x in new[] { -20f, -206f }) { p.Screw(Hardware, x, -18, 21, 3.4f); p.Screw(Hardware, x, -18, -21, 3.4f); }
        p.Marking(metal == Sand ? Etched : Engraved, "CAL 300 MAGNUM", -64, -28, -19.7f, 5);

        p.Socket("BARREL", 0, 0); p.Socket("HANDGUARD", 0, 0); p.Socket("BUTTSTOCK", Rear - 18, -10); p.Socket("GRIP", -218, -44);
        p.Socket("MAGAZINE", -100, -30);
        p.Socket("SIGHT", -112, RailTop, run: 90); p.Socket("eject", -80, 4, 18); p.Socket("hand", -218, -44);
    }

    private static void Fluted(Part p)
    {
        Barrel(p, 580, 13);
        p.At(338, 0, 0, () => p.Wrap(Parkerised, Circle(0, 0, 13.8f, 36), 214, 1.6f, 0.5f,
            [.. Enumerable.Range(0, 6).Select(i => (60f * i, Slot(107, 0, 196, 5)))]));
    }

    private static void Barrel(Part p, float length, float radius)
    {
        p.Lathe(Parkerised, $"0,0 0,17:1 40,17:1 70,{radius + 2} 110,{radius} {length - 15},{radius}:0.8 {Fittings.Thread(length, 7.6f, 4)}");
        p.Socket("MUZZLE", length - 14, 0); p.Socket("fire", length, 0);
    }

    private static void Collar(Part p, Shape section)
    {
        p.Slab(Parkerised, section.Grow(1) - Circle(0, 0, 18), 0.5f, 14, 1.2f, Face.Front);
        foreach (var y in new[] { -9f, 9f }) { p.Screw(Hardware, 7, y, 27, 2.4f); p.Screw(Hardware, 7, y, -27, 2.4f); }
    }

    private static void Tube(Part p)
    {
        const float Length = 330;
        var section = Circle(0, 0, 27, 32);
        var holes = Circle(34, 0, 7.2f, 12).Repeat(10, 29);
        p.Wrap(Sand, section, Length, 2.6f, 0.8f, (0, holes), (180, holes), (45, holes.Move(-14.5f, 0)), (135, holes.Move(-14.5f, 0)),
            (-45, holes.Move(-14.5f, 0)), (225, holes.Move(-14.5f, 0)));
        Collar(p, section);
        p.TopRail(Sand, 0, Flat - 0.4f, 33);
        p.HiddenRails(200, 10, 27, 0, -27);
    }

    private static void FlatBottom(Part p)
    {
        const float Length = 340;
        var section = Poly("24,12:10 12,26.6:2 -12,26.6:2 -24,12:10 -24,-20:3 -18,-27:3 18,-27:3 24,-20:3");
        var slots = Slot(46, -6, 40, 9).Repeat(6, 51);
        p.Wrap(Sand, section, Length, 2.8f, 0.9f, (0, slots), (180, slots), (270, slots));
        Collar(p, section);
        p.TopRail(Sand, 0, Flat - 0.4f, 34); p.BottomRail(Parkerised, 210, -26.6f, 12);
        p.Socket("SIDE_RAIL", 270, -6, 24, roll: 90, run: -100); p.Socket("BOTTOM_RAIL", 270, -36.1f, run: 40);
    }

    private static void Long(Part p)
    {
        const float Length = 430;
        var section = Poly("24,-6:2 24,12:2 12,26.6:2 -12,26.6:2 -24,12:2 -24,-6:2 -12,-24:2 12,-24:2");
        var slots = Poly("30,-9:3 54,-9:3 66,9:3 42,9:3").Repeat(9, 41);
        p.Wrap(Parkerised, section, Length, 2.8f, 0.8f, (0, slots.Move(0, 3)), (180, slots.Move(0, 3)), (-55, Slot(52, 0, 30, 6).Repeat(9, 41)),
            (235, Slot(52, 0, 30, 6).Repeat(9, 41)));
        Collar(p, section);
        p.TopRail(Parkerised, 0, Flat - 0.4f, 43);
        p.HiddenRails(290, 12, 24, 3, -24);
    }

    private static void Hinge(Part p)
    {
        p.Plate(Sand, Poly("2,-7:2 -20,-7:3 -20,-30:4 2,-24:2"), 38, 2.4f); // low, to clear the bolt
        p.At(-18, -18, -17, () => p.Slab(Hardware, Circle(0, 0, 6), -14, 12, 1, Face.Top));
    }

    private static void Folding(Part p, Action draw) => p.SideFolding(-18, -17, () => p.At(18, 0, 0, draw));

    // Two plates with a cheek bar between and a butt that slides on rods; thumb wheels everywhere.
    private static void Skeleton(Part p) => Folding(p, () =>
    {
        var frame = Poly("-6,-8:3 -122,-8:10 -134,5:8 -196,5:4 -196,-106:5 -180,-108:5 -124,-44:18 -60,-34:10 -6,-28:3");
        p.Plate(Sand, frame - Poly("-146,-10:6 -182,-10:5 -184,-82:6 -138,-32:14"), 28, 3, new Pocket(Slot(-70, -21, 84, 9, 1), 2, 0));
        p.Loft(Polymer, 4, new Ring(-136, 17, 90, 9, 15, 2.4f), new Ring(-146, 19, 90, 12.4f, 18.6f, 2.4f), new Ring(-188, 19, 90, 12.4f, 18.6f, 2.4f),
            new Ring(-198, 17, 90, 9, 15, 2.4f));
        if (!Detail.IsCoarse) foreach (var x in new[] { -152f, -182f }) p.At(x, 0, 0, () => p.Slab(Hardware, Circle(0, 0, 4), -8, 14, 0.4f, Face.Top));
        if (!Detail.IsCoarse) p.Knob(Hardware, -167, -2, 13, 7, 7, 90);
        foreach (var y in new[] { -16f, -82f }) p.At(0, y, 0, () => p.Lathe(Hardware, "-222,0 -222,4 -180,4 -180,0", Detail.IsCoarse ? 5 : 14));
        if (!Detail.IsCoarse) p.At(0, -16, 0, () => p.Slab(Hardware, Fittings.Knurled(9, 24), -206, -200, 0.8f, Face.Front));
        p.Plate(Sand, Poly("-216,14:3 -222,14:3 -222,-116:3 -216,-116:3"), 32, 1.4f);
        p.ButtPad(-223, 15, -118, 36);
    });

    private static void Monopod(Part p) => Folding(p, () =>
    {
        p.Plate(Parkerised, Rect(-202, -126, 20, 24, 3), 18, 2);
        p.At(-192, -126, 0, () =>
        {
            p.Lathe(Hardware, "-50,0 -50,5 6,5 6,0", 16);
            p.Slab(Parkerised, Fittings.Knurled(10, 24), -12, -2, 1, Face.Front);
            p.Lathe(Rubber, "-60,0 -60,8:3 -48,10:3 -44,5 -44,0", 20);
        }, turn: 90);
    });

    private static void MatchStock(Part p)
    {
        Hinge(p);
        Folding(p, () =>
        {
            p.Plate(Sand, Poly("-6,-8:3 -120,-8:10 -134,8:8 -204,8:5 -210,-112:8 -186,-114:8 -140,-48:24 -6,-28:4") - Slot(-172, -52, 56, 14, 70), 38, 6,
                new Pocket(Poly("-24,-14:3 -140,-14:4 -140,-28:6 -24,-22:3"), 1.6f, 0));
            p.Plate(Polymer, Poly("-134,12:4 -202,12:4 -198,33:8 -142,33:10"), 38, 7); // cheek piece on its posts
            foreach (var x in new[] { -152f, -186f }) p.At(x, 0, 0, () => p.Slab(Hardware, Circle(0, 0, 4), 2, 20, 0.4f, Face.Top));
            p.Knob(Hardware, -168, -6, 17, 8, 7, 90);
            p.Plate(Hardware, Rect(-222, -64, 14, 56, 2), 14, 1);
            p.Plate(Sand, Poly("-218,16:3 -224,16:3 -224,-120:3 -218,-120:3"), 34, 1.4f);
            p.ButtPad(-225, 17, -122, 38);
        });
    }

    private static void Magazine(Part p, float depth) => p.Magazine(() =>
    {
        p.Plate(Parkerised, Rect(-44, -depth, 88, depth + 14, 2), 27, 2.4f);
        p.Cheeks(Parkerised, Rect(-36, -depth + 6, 16, depth - 24, 3) + Rect(-14, -depth + 6, 46, depth - 24, 3), 12.6f, 14.6f, 1.2f);
        p.Plate(Polymer, Rect(-46, -depth - 5, 92, 8, 2.4f), 32, 2);
        p.Moving(Moves.Round, -40, 17, Travel.None, () => p.At(0, 0, 3, () => p.Cartridge(Calibre.Magnum300)));
    });
}
