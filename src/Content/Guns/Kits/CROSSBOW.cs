using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>
/// A crossbow, cocked and loaded. The arrow lies on y = 0 and the limbs are rooted near x = 0. They bend in the top view, where all limb types end at the same
/// point so that any string fits.
/// </summary>
internal static class CROSSBOW
{
    private const float Latch = -338, RailTop = 40.1f, TipX = -122, TipZ = 160, StringLength = 268.8f, StringAngle = -143.5f, ArrowLength = 360;
    private static readonly Substance Carbon = new(0xFF26282B, 0.1f, 0.3f, Grain.Checker, 0.9f), Fletching = new(0xFFD8662A, 0, 0.5f, Grain.None),
        Cord = new(0xFF2E4A3A, 0, 0.8f, Grain.Pebble, 0.5f);

    public static readonly GunKit Kit = new(GunID.CROSSBOW, action: new Crossbow(), icon: "limb")
    {
        { "BODY", "RAIL", Railed },
        { "BODY", "CARBON", Hollow },
        { "BODY", "HUNTER", Hunter },
        { "LIMB", "RECURVE", p => { Riser(p, 18); Limbs(p, 18, -48.5f, Recurve); } },
        { "LIMB", "SPLIT", p =>
        {
            Riser(p, 18);
            Limbs(p, 18, -48.5f, limb => { foreach (var z in new[] { -12.5f, 12.5f }) limb.At(0, 0, z, () => Straight(limb, 5.4f, 6.4f)); });
        } },
        { "LIMB", "REVERSE", p =>
        {
            Riser(p, 70); Limbs(p, 70, -31.8f, Swept);
            p.Socket("QUIVER", -58, -45, 19); // its hood ahead of the riser, not in it
        } },
        { "LIMB", "HEAVY", p => { Riser(p, 18); Limbs(p, 18, -48.5f, limb => { Straight(limb, 8.6f, 24); Bands(limb); }); } },
        { "GEAR", "NONE", p => Strings(p, (half, _) => half.Slab(Rubber, Circle(0, 0, 5), -7, 7, 2)) },
        { "GEAR", "CAMS", p => Strings(p, (half, side) => Cam(half, side, Circle(6, 4, 25) + Circle(-8, -6, 17) - Circle(14, 8, 8) - Circle(-10, -6, 6))) },
        { "GEAR", "BINARY", p => Strings(p, (half, side) => Cam(half, side, Spoked(31))) },
        { "GEAR", "WHEEL", Crank },
        { "BUTTSTOCK", "FIXED", Fixed },
        { "BUTTSTOCK", "ADJ", Adjustable },
        { "BUTTSTOCK", "SKEL", Skeleton },
        { "QUIVER", "QUIV3", p => Quiver(p, 3) },
        { "QUIVER", "QUIV5", p => p.Companion("quiverBelow", below => below.At(0, 0, -10, () => Quiver(below, 5), yaw: 90)) },
        { "ARROW", "FIELD", p => Loaded(p, Carbon, () => p.Lathe(Bright, "0,4.3 12,4.5:1 30,0.4 30,0", 16)) },
        { "ARROW", "BROAD", p => Loaded(p, Carbon, () => Blades(p)) },
        { "ARROW", "BODKIN", p => Loaded(p, Walnut, () => { p.Lathe(Hardware, "0,4.2 0,5:0.6 12,5 14,3.4 22,3.4 26,4.8 62,0.3 62,0", 4); }) },
        { "ARROW", "GLOW", p => Loaded(p, Carbon, () => p.Lathe(Bright, "0,4.3 12,4.5:1 30,0.4 30,0", 16), Lime) },
    };

    /// <summary>Deck, latch, trigger and the bridge that carries the sight over the arrow.</summary>
    private static void Deck(Part p, Substance metal)
    {
        p.Slab(metal, Poly("-13,-3:1 -3.6,-3 0,-7 3.6,-3 13,-3:1 14.5,-12:3 11,-25:2 -11,-25:2 -14.5,-12:3"), Latch - 8, 24, 1, Face.Front);
        p.Plate(metal, Poly("-408,-14:3 -346,-14:3 -346,12:6 -312,20:10 -262,24:2 -262,31:1 -408,31:3 -414,10:4"), 24, 2.4f,
            new Pocket(Poly("-396,-4:3 -356,-4:3 -356,14:5 -330,24:3 -396,24:3"), 1.6f, 0));
        p.TopRail(metal, -406, 30.6f, 14);
        p.Slab(Hardware, Rect(-10, -2, 20, 17, 3) - Rect(-3, -6, 6, 16), Latch - 9, Latch - 4, 0.8f, Face.Front); // claw that holds the string
        p.At(-322, -44, 0, () => Shared.Triggers.Curved(p));
        p.Moving(Moves.Selector, -372, 6, Travel.Turn(-40), () => p.Cheeks(Hardware, Circle(0, 0, 4.4f) + Rect(-2, 0, 4, 13, 1.8f), 12.6f, 15.4f, 0.8f));
        p.Socket("LIMB", 0, 0); p.Socket("ARROW", Latch, 0); p.Socket("SIGHT", -326, RailTop, run: 40); p.Socket("fire", 30, 0); p.Socket("hand", -352, -44);
        p.Socket("crank", -386, -18); p.Socket("QUIVER", -94, -45, 19); p.Socket("quiverBelow", -14, -40);
    }

    private static void HandGrip(Part p, Substance material)
    {
        p.Moulded(Polymer, material,
            [new(-352, -32, -8, 22, 13, 3), new(-360, -58, -18, 18, 14.5f, 2.5f), new(-369, -84, -18, 18.6f, 15, 2.5f), new(-379, -116, -14, 21, 15, 2.9f)],
            0.35f, new GripPanel(46, 314, 0.16f, 0.92f, 0.05f));
        p.TriggerGuard(Polymer, "-292,-40 -296,-80:10 -342,-80:12 -352,-44 -352,-36", 15, 4.4f);
    }

    private static void Railed(Part p)
    {
        Deck(p, Anodised);
        HandGrip(p, Stippled);
        p.Plate(Polymer, Poly("16,-14 16,-28:6 -40,-40:12 -176,-44:10 -204,-37:10 -288,-38:4 -296,-44:4 -374,-44:8 -394,-34:8 -424,-32:4 -424,6:4 -404,8:4 -346,-12 -330,-14"), 35, 5, new Pocket(Poly("-214,-22:4 -284,-22:4 -284,-32:3 -214,-31:3"), 1.4f, 0));
        p.Cheeks(Polymer, Poly("-24,-14:3 -188,-14:3 -196,-22:4 -20,-22:4"), 15, 27, 2.4f); // shelves that keep the fingers below the string
        p.Cheeks(Stippled, Slot(-108, -33, 116, 12), 16, 18.6f, 1);
        p.Socket("BUTTSTOCK", -424, -13);
    }

    // Two thin walls with windows, nothing between them but the deck.
    private static void Hollow(Part p)
    {
        Deck(p, Anodised);
        HandGrip(p, Polymer);
        var outline = Poly("18,-12 14,-30:8 -80,-58:24 -170,-60:16 -290,-42:8 -372,-44:8 -394,-34:8 -424,-32:4 -424,6:4 -404,8:4 -346,-12");
        p.Plate(Carbon, outline - Poly("-16,-28:5 -82,-48:14 -96,-50:5 -96,-28:5") - Poly("-108,-28:5 -108,-51:5 -168,-50:10 -200,-28:5")
            - Poly("-214,-28:5 -190,-47:5 -276,-35:4 -280,-28:4"), 32, 3.4f);
        p.Cheeks(Rubber with { Paintable = true }, Poly("-84,-51:3 -176,-53:3 -172,-60:3 -84,-58:3"), 14, 17.6f, 1.2f);
        p.Socket("BUTTSTOCK", -424, -13);
    }

    // Short and of wood, with a stirrup for the foot that holds it while the string is drawn.
    private static void Hunter(Part p)
    {
        Deck(p, Parkerised);
        p.Plate(Walnut, Poly("16,-12 12,-32:10 -60,-42:20 -200,-40:14 -290,-40:4 -298,-46:4 -352,-46:10 -386,-60:14 -400,-44:12 -400,4:5 -346,-12"), 36, 7);
        p.Loft(Walnut, 4, new Ring(-356, -36, -12, 22, 14, 2.6f), new Ring(-368, -62, -24, 18, 15, 2.4f), new Ring(-384, -96, -22, 19, 15, 2.4f),
            new Ring(-392, -112, -16, 21, 15, 2.6f));
        p.TriggerGuard(Parkerised, "-292,-40 -296,-78:10 -346,-78:12 -358,-44 -358,-36", 13, 3.4f);
        p.Cheeks(WalnutChecker, Poly("-40,-20:5 -180,-20:5 -168,-34:5 -54,-34:5"), 15.6f, 18.6f, 1);
        p.At(0, -14, 0, () => p.Rod(Parkerised, 4.6f, "10,-22 46,-40:14 104,-40:20 104,40:20 46,40:14 10,22"), roll: 90);
        p.Socket("BUTTSTOCK", -400, -20);
    }

    /// <summary>The block across the front that both limbs are bolted into, open above for the arrow.</summary>
    private static void Riser(Part p, float root)
    {
        var block = Poly("-50,20:4 -32,20:4 -22,4:5 -12,-2.6:3 12,-2.6:3 22,4:5 32,20:4 50,20:4 50,-20:4 34,-26:6 -34,-26:6 -50,-20:4");
        p.Slab(Anodised, block - Slot(0, -16, 40, 8), root - 18, root + 14, 2.4f, Face.Front);
        // arms that reach ahead of the deck
        if (root > 30) p.Cheeks(Anodised, Poly($"-70,-8:4 {root},-6:4 {root},-22:4 -70,-22:4"), 12, 17, 1.6f);
        foreach (var z in new[] { -38f, 38f }) p.At(root - 2, 0, z, () => p.Slab(Hardware, Circle(0, 0, 6, 6), -24, 24, 0.8f, Face.Top));
    }

    /// <summary>Each limb is modelled in the top view, its root at 0,0 and +y outwards. On release it springs forward and carries the string's end.</summary>
    private static void Limbs(Part p, float root, float spring, Action<Part> draw)
    {
        foreach (var side in new[] { 1, -1 })
            p.At(root, 0, side * 38, () => p.Moving(Moves.String, 0, 0, Travel.Turn(spring), () =>
            {
                draw(p);
                p.Socket(side > 0 ? "GEAR" : "leftTip", TipX - root, TipZ - 38);
            }), roll: side * 90);
    }

    private static void Recurve(Part p) =>
        p.Loft(Earth, 1.5f,
            new Ring(2, 1, 32, 6.5f, 17, 5), new Ring(-10, 14, 38, 5.4f, 18, 5), new Ring(-42, 49, 45, 4.6f, 16, 5), new Ring(-90, 88, 52, 4, 13, 5),
            new Ring(-122, 110, 50, 3.8f, 10.5f, 5), new Ring(-139, 122, 24, 3.8f, 9, 5), new Ring(-141, 136, -14, 3.6f, 8, 5),
            new Ring(-134, 148, -34, 3.4f, 6.5f, 5));

    private static void Straight(Part p, float thick, float half) =>
        p.Loft(Polymer, 1.5f, new Ring(2, 1, 36, thick, half, 5), new Ring(-22, 23, 45, thick * 0.9f, half, 5),
            new Ring(-70, 68, 49, thick * 0.8f, half * 0.9f, 5), new Ring(-141, 124, 54, thick * 0.72f, half * 0.72f, 5));

    private static void Bands(Part p)
    {
        foreach (var (x, y, tilt) in new[] { (-26f, 27f, 46f), (-58f, 57f, 48f), (-92f, 86f, 51f) })
            p.Loft(Red, 1, new Ring(x, y, tilt, 8.6f, 24.2f, 5), new Ring(x - 6.5f, y + 6.5f, tilt, 8.4f, 23.8f, 5));
    }

    private static void Swept(Part p) =>
        p.Loft(Polymer, 1.5f, new Ring(2, 1, 52, 7, 17, 5), new Ring(-30, 20, 56, 6.4f, 17, 5), new Ring(-100, 66, 57, 5.6f, 15, 5),
            new Ring(-194, 124, 58, 4.8f, 11, 5));

    /// <summary>Half a string on each tip, meeting at the latch.</summary>
    private static void Strings(Part p, Action<Part, int> end)
    {
        const float Slack = 24;
        Half(p, 1);
        p.Companion("leftTip", left => Half(left, -1));

        void Half(Part half, int side)
        {
            end(half, side);
            // Once released, both halves lie almost straight across. What is too long for that slips into the middle serving.
            half.Moving(Moves.String, 0, 0, Travel.Turn(78), () => half.At(0, 0, 0, () =>
            {
                half.Lathe(Cord, $"0,0 0,1.7 {StringLength - Slack},1.7 {StringLength - Slack},0", 8);
                half.Lathe(Red, "8,0 8,2.3 34,2.3 34,0", 8);
                half.Moving(Moves.String, 0, 0, Travel.Slide(-Slack),
                    () => half.Lathe(Red, $"{StringLength - 52},0 {StringLength - 52},2.3 {StringLength + 0.5f},2.3 {StringLength + 0.5f},0", 8));
            }, turn: StringAngle));
        }
    }

    private static Shape Spoked(float radius)
    {
        var wheel = Circle(0, 0, radius, 48);
        for (var i = 0; i < 5; i++) wheel -= Poly($"{radius * 0.32f},-3:2 {radius * 0.8f},-9:3 {radius * 0.8f},9:3 {radius * 0.32f},3:2").Turn(72 * i);
        return wheel;
    }

    /// <summary>A cam that pays out the string and takes up the cable, which crosses below the deck.</summary>
    private static void Cam(Part p, int side, Shape shape)
    {
        p.Plate(Anodised, shape, 4, 0.8f);
        p.Plate(Red, shape & shape.Grow(-3.4f) - shape.Grow(-5), 4.5f, 0.2f);
        p.Slab(Hardware, Circle(0, 0, 4.6f), -13, 13, 0.8f);
        p.Cheeks(Hardware, Slot(-2, -8, 26, 9, 60), 5, 8, 0.8f);
        p.At(0, 0, side * 10, () => p.Moving(Moves.String, 0, 0, Travel.Turn(30),
            () => p.At(0, 0, 0, () => p.Lathe(Polymer, "0,0 0,1.4 190,1.4 190,0", 8), turn: -90)));
    }

    // A box of gears behind the latch. The handle on its right turns as the string is drawn.
    private static void Crank(Part p)
    {
        p.Companion("crank", box =>
        {
            box.Plate(Anodised, Poly("-20,-12:4 22,-12:4 22,10:4 8,16:5 -20,16:5"), 46, 3);
            box.At(0, 0, 23, () => box.Moving(Moves.String, 0, 2, Travel.Turn(720), () =>
            {
                box.Slab(Hardware, Fittings.Knurled(12, 24), -1, 3, 0.8f);
                box.Slab(Hardware, Circle(0, 0, 6) + Rect(-4, -66, 8, 66, 3.6f), 3, 8, 1.2f);
                box.At(0, -62, 8, () => box.Lathe(Polymer, "0,0 0,6:1 6,8:4 28,9:4 34,7:4 34,0"), yaw: -90);
            }));
        });
        Strings(p, (half, _) => half.Slab(Rubber, Circle(0, 0, 5), -7, 7, 2)); // last: it is what the player pulls
    }

    private static void Fixed(Part p)
    {
        p.Loft(Polymer, 3, Fittings.StockSection(2, 17, -20, 16, 3), Fittings.StockSection(-40, 14, -26, 16), Fittings.StockSection(-100, 12, -50, 17.5f),
            Fittings.StockSection(-186, 8, -96, 19, 3));
        p.Cheeks(Stippled, Poly("-60,4:6 -170,0:6 -176,-52:8 -120,-40:14 -70,-20:8"), 15, 18.6f, 1);
        p.At(-188, -44, 0, () => p.ButtPad(0, 53, -53, 38), turn: -2);
    }

    private static void Adjustable(Part p)
    {
        p.Plate(Polymer, Poly("2,17:3 -150,14:4 -156,-96:8 -132,-98:8 -90,-40:20 2,-20:3") - Poly("-84,-20:5 -132,-17:5 -136,-58:8"), 32, 4.4f);
        p.Plate(Rubber with { Paintable = true }, Poly("-24,28:7 -144,24:7 -140,40:8 -40,42:10"), 36, 6);
        foreach (var x in new[] { -58f, -118f })
        {
            p.At(x, 0, 0, () => p.Slab(Hardware, Circle(0, 0, 4), 8, 32, 0.4f, Face.Top));
            p.Knob(Hardware, x, 6, 15.4f, 6, 5, 90);
        }
        foreach (var y in new[] { 2f, -84f }) p.At(0, y, 0, () => p.Lathe(Hardware, "-186,0 -186,4 -150,4 -150,0", 14));
        p.Plate(Polymer, Poly("-178,18:3 -188,18:3 -188,-104:4 -178,-104:4"), 36, 2);
        p.ButtPad(-189, 20, -106, 38);
    }

    private static void Skeleton(Part p)
    {
        var frame = Poly("2,16:3 -196,12:5 -204,-100:6 -184,-102:6 -120,-44:14 2,-19:3");
        p.Plate(Anodised, frame - Poly("-14,7:4 -90,5:4 -62,-20:5 -14,-11:4") - Poly("-104,5:4 -186,3:4 -190,-82:8 -128,-36:10 -78,-24:4"), 17, 3);
        p.ButtPad(-199, 14, -102, 28);
    }

    /// <summary>An arrow from its nock at x = 0; the tip begins where the shaft ends.</summary>
    private static void Shaft(Part p, Substance material, Action tip, Substance? nock = null)
    {
        p.Lathe(material, $"6,0 6,4.2 {ArrowLength},4.2 {ArrowLength},0", Detail.IsCoarse ? 6 : 16);
        p.Lathe(nock ?? Red, "-3,0 -3,3.4:0.6 6,4.4:1 16,4.4 16,0", Detail.IsCoarse ? 6 : 16);
        if (nock != null) p.Lathe(nock, "16,4.3 16,4.5 40,4.5 40,4.3", 16);
        foreach (var angle in new[] { 0f, 120f, 240f })
            p.At(0, 0, 0, () => p.Plate(Fletching, Poly("22,3 22,9:2 32,13:3 66,9:10 82,3"), 0.9f, 0), roll: angle + 60);
        p.Lathe(White, "90,4.2 90,4.35 100,4.35 100,4.2", Detail.IsCoarse ? 6 : 16);
        p.At(ArrowLength, 0, 0, tip);
    }

    private static void Loaded(Part p, Substance material, Action tip, Substance? nock = null) =>
        p.Moving(Moves.Round, 4, 0, Travel.Slide(130, 30, -50), () => Shaft(p, material, tip, nock));

    private static void Blades(Part p)
    {
        p.Lathe(Hardware, "0,4.2 0,4.6:0.6 34,3:4 48,0.4 48,0", 14);
        foreach (var angle in new[] { 0f, 120f, 240f })
            p.At(0, 0, 0, () => p.GroundBlade(new("2,2 46,1", 1.4f, Hardware), new("3,9 40,3", 1.2f, Bright), new("0,15 8,15 46,1", 0, Bright)), roll: angle);
    }

    /// <summary>A hood over the points and a clip for the shafts: three at the right side, or five across under the riser.</summary>
    private static void Quiver(Part quiver, int arrows)
    {
        var below = arrows > 3;
        quiver.At(below ? -13 : 0, below ? -22 : 0, below ? 0 : 26, () =>
        {
            for (var i = 0; i < arrows; i++)
            {
                var off = (i - (arrows - 1) / 2f) * 13;
                quiver.At(-ArrowLength / 2, below ? 0 : off, below ? off : 0, () => Shaft(quiver, Carbon, () => { }));
            }
            var (height, width) = below ? (22f, arrows * 13 + 12f) : (arrows * 13 + 12f, 24f);
            quiver.Slab(Polymer, Rect(-width / 2, -height / 2, width, height, 8), 146, 206, 5, Face.Front);
            quiver.Slab(Rubber, Rect(-width / 2 + 3, -height / 2 + 3, width - 6, height - 6, 5), -30, -16, 2, Face.Front);
            quiver.Plate(Anodised, Rect(-26, -6, 196, 12, 3), 7, 1);
            if (below) quiver.Plate(Anodised, Poly("-20,4 26,4 13,32:3 -7,32:3"), 14, 1.4f);
            else
            {
                quiver.Slab(Anodised, Rect(-14, -8, 48, 16, 3), -27, 2, 1.4f);
                quiver.Slab(Anodised, Rect(-14, -8, 48, 26, 3), -28, -20, 1.4f); // bolted to the body's side
            }
        });
    }
}
