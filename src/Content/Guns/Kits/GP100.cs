using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A heavy double-action revolver. The bore is y = 0, the frame's rear x = 0; the cylinder swings out to the left.</summary>
internal static class GP100
{
    private const float Window = 32, Breech = 76; // the cylinder lies between recoil shield and barrel
    private const float Axis = -12.6f; // cylinder axis, below the bore
    private const float Strap = 15;

    public static readonly GunKit Kit = new(GunID.GP100, typeof(GunSimulator_Revolver), new Revolver(), Calibre.Magnum357, soundName: "revolver")
    {
        { "FRAME", "STEEL", p => Frame(p, Stainless, 1.6f) },
        { "FRAME", "ROUND", p => Frame(p, Blued, 1.7f) },
        { "FRAME", "COMP", Competition },
        { "BARREL", "B107", p => Barrel(p, 107, false) },
        { "BARREL", "B76", p => Barrel(p, 76, false) },
        { "BARREL", "B152", p => Barrel(p, 152, true) },
        { "BARREL", "B200", Hunter },
        { "CYLINDER", "SIX", p => Cylinder(p, Stainless, 6.4f, 12) },
        { "CYLINDER", "SMOOTH", p => Cylinder(p, Parkerised, 0, 12) },
        { "CYLINDER", "LIGHT", p => Cylinder(p, Bronze, 7.6f, 8) },
        { "GRIP", "RUBBER", RubberGrip },
        { "GRIP", "WOOD", p => Smooth(p, WalnutGrip) },
        { "GRIP", "TARGET", TargetGrip },
        { "GRIP", "BIRD", BirdHead },
        { "HAMMER", "SPUR", p => Hammer(p, Poly("-6,-8:4 5,-8:3 6,12 1,18:2 -8,19 -18,26:1.5 -22,22:1.5 -13,10:6 -7,6"), 8) },
        { "HAMMER", "BOB", p => Hammer(p, Poly("-6,-8:4 5,-8:3 6,12 1,18:2 -7,17:3 -9,6:3"), 8) },
        { "HAMMER", "WIDE", WideHammer },
        { "IRON_SIGHT", "RAMP", Ramp },
        { "IRON_SIGHT", "FIBRE", FibreSight },
    };

    private static void Frame(Part p, Substance metal, float soft)
    {
        // The frame surrounds the cylinder; behind it the recoil shield bulges to both sides.
        var frame = Poly("-5,0:3 2,15:3 92,15:1 92,-30:3 84,-38:8 62,-42 30,-44:20 6,-58:10 -26,-64:3 -31,-46:8 -16,-20:20")
            - Rect(Window, Axis - 20.6f, Breech - Window + 1, 41.4f, 1);
        p.Plate(metal, frame, 17, soft + 1.6f);
        // Domes as high as the cylinder, flat before it and running out into the frame behind.
        p.Loft(metal, 0.6f, new Ring(5, Axis + 2, 90, 9, 6.5f, 2), new Ring(12, Axis + 1, 90, 14, 10.4f, 2), new Ring(20, Axis, 90, 17.6f, 14.8f, 2),
            new Ring(27, Axis, 90, 19.2f, 17.6f, 2), new Ring(31, Axis, 90, 19.6f, 18.2f, 2));
        // ring that the barrel is screwed into
        p.Slab(metal, Circle(0, 0, 11.2f) & Rect(-12, -8, 24, 24), 77, 91.6f, 2, Face.Front);
        p.Cheeks(metal, Poly("0,-36:6 30,-38:4 62,-39.5:4 32,-42.4:16 10,-53:10 -14,-57:6 -20,-50:8 -10,-38:8"), 7.4f, 9.3f, 1.2f); // bulge over the lockwork
        p.TriggerGuard(metal, "4,-36 88,-30 89,-50:16 74,-75:22 34,-77:26 8,-58:14 0,-50", 12, 5);
        p.At(-14, -50, 0, () => p.Plate(Hardware, Rect(-7, -34, 14, 46, 2), 12, 1), turn: -20); // peg that holds the grip
        p.Moving(Moves.Catch, 16, -10, Travel.Slide(0, 0, 2),
            () => p.Slab(metal, Rect(-7, -5, 14, 10, 3), -17.6f, -9, 1.2f, Face.Side, new Pocket(Rect(-4, -2.6f, 8, 1).Repeat(3, 0, 2), 0.5f, -1)));
        p.Pin(Hardware, 2, -30, 2.2f, 17.8f); p.Pin(Hardware, 36, -39, 2.2f, 17.6f); p.Screw(Hardware, 60, -37.6f, 8.6f, 2.4f);
        p.Slab(Parkerised, Rect(2, -6, 24, 12, 1), 13.4f, 15.6f, 0.5f, Face.Top);
        p.Plate(metal, Poly("26,12 91,12 91,16:1.4 30,16:1.4"), 11, 1.4f); // raised strap

        // The crane carries the cylinder to the left around a pin at the frame's lower front.
        p.Moving(Moves.Crane, 0, -31, Travel.Roll(-78), () => p.At(0, 31, 0, () =>
        {
            p.Slab(metal, Poly("-6.5,-36:2 6.5,-36:2 8,-14:4 -8,-14:4") + Circle(0, Axis, 8), Breech + 1.4f, 88, 1, Face.Front);
            p.At(0, -31, 0, () => p.Lathe(metal, "60,0 60,5 90,5:1 90,0", 16));
            p.At(0, Axis, 0, () => p.Lathe(Hardware, $"{Window},0 {Window},4 {Breech + 2},4 {Breech + 2},0", 14));
            p.Socket("CYLINDER", Window, Axis);
        }));
        p.Socket("TRIGGER", 44, -42);
        p.Socket("BARREL", 90, 0); p.Socket("GRIP", -13, -48, turn: -20); p.Socket("HAMMER", 6, -8);
        p.Socket("IRON_SIGHT", 2, Strap); p.Socket("SIGHT", 48, Strap); p.Socket("bridge", 52, Strap - 1); p.Socket("bridgeClamp", 52, Strap - 1); p.Socket("hand", -18, -30);
    }

    private static void Competition(Part p)
    {
        Frame(p, Bright with { Paintable = true }, 1);
        // wide release
        p.Slab(Hardware, Poly("6,-18:4 27,-20:3 27,0:3 10,0:5"), -20, -16, 1.4f, Face.Side, new Pocket(Rect(12, -16, 12, 1.2f).Repeat(5, 0, 2.8f), 0.6f, -1));
        p.Cheeks(Parkerised, Poly("34,-35:1 74,-35:1 70,-37.6:1 36,-39:1"), 8, 9.4f, 0.4f);
    }

    private static void Barrel(Part p, float length, bool vented)
    {
        var lug = Poly("8.4,0 7.4,-14:2 6.4,-24:5 -6.4,-24:5 -7.4,-14:2 -8.4,0");
        p.Slab(Stainless, Circle(0, 0, 10, 48) + lug - Circle(0, 0, 4.9f, 24), 0, length - 1, 2, Face.Front, new Pocket(Circle(0, Axis, 3.4f), 3, -1));
        p.Lathe(Stainless, $"{length - 6},9 {length},8.6:1 {length},4.6:0.8 {length - 20},4.6", 32);
        var rib = Poly($"0,8 {length - 2},8 {length - 2},15.2:1 0,15.2:1");
        if (vented) rib -= Slot(20, 11, 16, 3.6f).Repeat((int)((length - 22) / 24), 24);
        p.Plate(Stainless, rib, 9, 0.8f);
        p.Plate(Parkerised, Rect(2, 15, length - 6, 0.9f), 6, 0.2f);
        p.Cheeks(Stainless, Poly($"6,-9:3 {length - 12},-9:3 {length - 12},-17:3 6,-17:3"), 6.4f, 7.9f, 0.7f);
        p.Marking(Engraved, "RANGE WORKS 357", 10, -14.8f, 7.92f, 3.4f);
        p.Socket("fire", length, 0); p.Socket("frontSight", length - 14, Strap);
    }

    // A heavy rib with notches for a scope's rings.
    private static void Hunter(Part p)
    {
        Barrel(p, 200, false);
        p.Slab(Stainless, Poly("-7.4,6 7.4,6 7.4,13:1 5,14.6:1 -5,14.6:1 -7.4,13:1"), 1, 192, 0.9f, Face.Front);
        foreach (var x in new[] { 24f, 62f, 140f }) p.Cheeks(Parkerised, Circle(x, 9.6f, 4.4f, 24), 6, 7.7f, 0.3f);
        p.Plate(Stainless, Poly("2,-20:3 190,-20:3 178,-30:6 10,-30:6"), 11, 2);
        p.Socket("SIGHT", 60, Strap); p.Socket("bridge", 70, Strap - 1); p.Socket("bridgeClamp", 70, Strap - 1);
    }

    private static void Cylinder(Part p, Substance metal, float flute, float ring)
    {
        const float Radius = 19.4f, Length = Breech - Window - 1.4f;
        p.Moving(Moves.Cylinder, 0, 0, Travel.Roll(-60), () =>
        {
            var chambers = Circle(0, 0, 3);
            for (var i = 0; i < 6; i++) chambers += Circle(0, 12.6f, 4.9f, 16).Turn(60 * i);
            var body = Circle(0, 0, Radius, 60) - chambers;
            p.Slab(metal, body, 3, flute > 0 ? ring : Length - 0.4f, 0.6f, Face.Front);
            if (flute > 0)
            {
                for (var i = 0; i < 6; i++) body -= Circle(0, Radius + flute * 0.5f, flute).Turn(60 * i + 30);
                p.Slab(metal, body, ring - 0.6f, Length - 0.4f, 0.8f, Face.Front);
            }
            for (var i = 0; i < 6; i++) // notches for the stop
                p.At(0, 0, 0, () => p.Slab(Parkerised, Rect(5, -2, 5, 4, 1), Radius - 1, Radius + 0.06f, 0, Face.Top), roll: 60 * i + 18);
            p.Moving(Moves.Ejector, 0, 0, Travel.Slide(-22), () =>
            {
                p.Slab(Hardware, Circle(0, 0, 14, 6).Turn(30) - chambers + Circle(0, 0, 5), 1, 3.4f, 0.3f, Face.Front);
                p.Lathe(Hardware, $"2,0 2,2.4 {Length + 26},2.4:0.6 {Length + 26},0", 12);
            });
            for (var i = 0; i < 6; i++) // the top chamber lines up with the barrel
                p.At(0, 0, 0, () => p.Moving(Moves.Round, 1, 12.6f, Travel.Slide(-40), () => p.Cartridge(Calibre.Magnum357)), roll: -60 * i);
        });
    }

    private static void RubberGrip(Part p)
    {
        var soft = Rubber with { Grain = Grain.Pebble, Paintable = true };
        p.Loft(soft, 5, new Ring(-1, 16, 0, 18, 11, 3), new Ring(1, 2, 0, 21, 13, 2.8f), new Ring(1, -14, 0, 19, 14.4f, 2.3f),
            new Ring(3, -28, 0, 22, 14.8f, 2.3f),
            new Ring(0, -42, 0, 19.4f, 14.6f, 2.3f), new Ring(1, -56, 0, 22, 14.8f, 2.3f), new Ring(-1, -72, 0, 21.5f, 14.4f, 2.4f));
        p.Cheeks(WalnutGrip, Poly("-9,-4:8 10,-6:8 11,-58:8 -11,-60:8"), 12, 15.3f, 1.4f);
        p.SlotScrew(Hardware, 0, -32, 15.2f, 3, 40); p.SlotScrew(Hardware, 0, -32, -15.2f, 3, 10);
    }

    private static void Smooth(Part p, Substance wood)
    {
        p.Loft(wood, 5, new Ring(-2, 18, 4, 15, 9.5f, 2.6f), new Ring(1, 4, 0, 20, 12.5f, 2.4f), new Ring(1, -12, -2, 20.5f, 14.6f, 2.2f),
            new Ring(-2, -34, -4, 19, 15, 2.2f),
            new Ring(-5, -54, -6, 20.5f, 15, 2.2f), new Ring(-8, -72, -6, 24, 14.6f, 2.4f));
        p.Cheeks(Brass, Circle(-1, -2, 4.6f, 24), 12, 14.6f, 0.6f);
        p.SlotScrew(Hardware, -4, -44, 15, 3, 40); p.SlotScrew(Hardware, -4, -44, -15, 3, 10);
    }

    private static void TargetGrip(Part p)
    {
        p.Loft(WalnutGrip, 5, new Ring(0, 18, 0, 17, 11, 2.6f), new Ring(3, 2, 0, 24, 14.5f, 2.4f), new Ring(0, -16, 0, 20, 16, 2.3f),
            new Ring(3, -30, 0, 24, 16.6f, 2.3f), new Ring(-1, -46, 0, 20.5f, 16.4f, 2.3f),
            new Ring(1, -62, 0, 24, 17, 2.4f), new Ring(0, -80, 0, 25, 17, 2.6f));
        // palm shelf
        p.Loft(WalnutGrip, 5, new Ring(2, -72, 0, 25, 21, 2.4f), new Ring(4, -82, 0, 33, 27, 2.4f), new Ring(4, -88, 0, 33, 27, 2.4f));
        p.Cheeks(WalnutChecker, Poly("-12,-4:8 12,-6:8 12,-58:8 -13,-60:8"), 14, 17.6f, 1.2f);
    }

    private static void BirdHead(Part p)
    {
        p.Loft(Ivory, 6, new Ring(-3, 18, 6, 17, 9.5f, 2.6f), new Ring(-1, 4, 0, 22, 12, 2.4f), new Ring(-1, -12, -6, 21.5f, 13.4f, 2.2f),
            new Ring(0, -30, -14, 20.5f, 13.6f, 2.1f), new Ring(5, -48, -26, 20, 12.4f, 2.1f));
        p.Cheeks(Brass, Circle(1, -8, 5, 24), 11, 13.9f, 0.6f);
        p.SlotScrew(Hardware, 5, -32, 13.6f, 2.8f, 70); p.SlotScrew(Hardware, 5, -32, -13.6f, 2.8f, 20);
    }

    private static void WideHammer(Part p)
    {
        Hammer(p, Poly("-6,-8:4 5,-8:3 6,12 1,18:2 -8,19 -18,26:1.5 -22,22:1.5 -13,10:6 -7,6"), 8);
        Hammer(p, Poly("-9,17:2 -18,26.4:1.5 -22.4,22:1.5 -13,12:2"), 18);
    }

    private static void Hammer(Part p, Shape shape, float width) => p.Moving(Moves.Hammer, 0, 0, Travel.Turn(38), () => p.Plate(Stainless, shape, width, 1.1f));

    private static void Ramp(Part p)
    {
        p.Cheeks(Parkerised, Poly("0,-0.5 16,-0.5 15,3:1 5,6:0.6 0,6:0.6"), 1.6f, 7.4f, 0.4f);
        p.Plate(Parkerised, Poly("0.2,-0.5 22,-0.5 21,1.6 2,2.4"), 13, 0.4f);
        p.Socket("aim", 0, 6.2f);
        p.Companion("frontSight", front =>
        {
            front.Plate(Parkerised, Poly("-26,0 10,0 9,5.8:0.6 3,6.4:0.6 -4,3"), 3.4f, 0.4f);
            front.Plate(Red, Poly("2,1.6 4.6,6.7 2.6,6.7 -1.2,4"), 2.6f, 0.2f);
        });
    }

    // A fibre-optic front sight, seen between two rear fibres.
    private static void FibreSight(Part p)
    {
        p.Cheeks(Parkerised, Poly("0,-0.5 18,-0.5 17,4:1 6,7.6:0.6 0,7.6:0.6"), 1.9f, 8, 0.4f);
        p.Plate(Parkerised, Poly("0.2,-0.5 22,-0.5 21,1.6 2,2.4"), 14, 0.4f);
        foreach (var z in new[] { -4.8f, 4.8f }) p.At(0, 5, z, () => p.Lathe(Lime, "-0.4,0 -0.4,1 8,1 8,0", 12));
        p.Socket("aim", 0, 7.2f);
        p.Companion("frontSight", front =>
        {
            front.Plate(Parkerised, Poly("-18,0 12,0 10,7.6:1 -12,7.6:1") - Poly("-8,3.4:0.6 7,3.4:0.6 6,6.4:0.6 -7,6.4:0.6"), 4, 0.5f);
            front.At(0, 5.6f, 0, () => front.Lathe(Red, "-15,0 -15,1.1 9,1.1 9,0", 12));
        });
    }
}
