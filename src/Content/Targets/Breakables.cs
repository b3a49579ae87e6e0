using System.Numerics;
using Tolerance.Content.Effects;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Targets;

/// <summary>Destructible props, with their pivots at the base. Each is a <see cref="FractureParent"/> with its fragments.</summary>
public static class Breakables
{
    public const string Crate = "Breakables/Crate", Barrel = "Breakables/Barrel", Melon = "Breakables/Watermelon", Television = "Breakables/Television",
        GasBottle = "Breakables/Gas Bottle", Pane = "Breakables/Pane", Bottle = "Breakables/Bottle", GreenBottle = "Breakables/Green Bottle",
        Plate = "Breakables/Plate", Mug = "Breakables/Mug", Vase = "Breakables/Vase", Jug = "Breakables/Jug";

    private static readonly Substance
        Pine = new(0xFFA08358, 0, 0.7f, Grain.Wood, 0), Frame = new(0xFF7C6242, 0, 0.65f, Grain.Wood, 0), FrameUpright = Frame with { Depth = 1.57f },
        RawWood = new(0xFFD0B384, 0, 0.85f, Grain.Wood, 0), Stave = new(0xFF74502F, 0, 0.5f, Grain.Wood, 1.57f), Hoop = new(0xFF3A3D40, 0.85f, 0.5f),
        Rind = new(0xFF2F5A2B, 0, 0.32f, Grain.Fine, 0.6f), PaleRind = new(0xFFC9D3A0, 0, 0.5f), Flesh = new(0xFFC8372F, 0, 0.34f, Grain.Pebble, 1.6f),
        Seed = new(0xFF1C1410, 0, 0.3f),
        China = new(0xFFE3E1D8, 0, 0.16f, Grain.Fine, 0.2f), ChinaInside = new(0xFFD8CDBA, 0, 0.9f, Grain.Pebble, 0.8f),
        BlueGlaze = new(0xFF2C5878, 0, 0.14f, Grain.Fine, 0.2f), Terracotta = new(0xFFA9603C, 0, 0.75f, Grain.Fine, 1.4f),
        Case = new(0xFF6A4128, 0, 0.35f, Grain.Wood, 0), Plastic = new(0xFF25282A, 0, 0.5f, Grain.Fine, 1),
        Screen = new(0xFF1B2426, 0, 0.06f, Grain.Fine, 0.2f), ScreenGlass = new(0xFF9FB4B2, 0, 0.12f, Grain.Fine, 0.2f),
        Silver = new(0xFFA9ABAB, 1, 0.3f, Grain.Brushed), Circuit = new(0xFF2F5A3C, 0, 0.5f),
        BottleSteel = new(0xFFB8472B, 0.15f, 0.4f, Grain.Fine, 1.3f), BareSteel = new(0xFF9A9D9F, 1, 0.42f, Grain.Brushed), Brass = new(0xFFB98A3C, 1, 0.28f),
        ClearGlass = new(0xFFCFE2E0, 0, 0.05f, Grain.Fine, 0.2f), GreenGlass = new(0xFF3E6B3A, 0, 0.06f, Grain.Fine, 0.2f),
        BrownGlass = new(0xFF7A4A1E, 0, 0.06f, Grain.Fine, 0.2f);

    private const string
        VaseProfile = "0,0 0,46:6 40,86:40 130,104:60 210,44:30 250,34:16 282,56:4 284,50:3 250,27:14 208,37:30 130,96:60 42,78:40 8,40:4 8,0",
        JugProfile = "0,0 0,70:6 60,118:50 170,126:60 250,70:30 290,58:10 312,70:4 312,60:4 290,48:10 250,60:30 170,116:60 60,108:50 10,62:4 10,0";

    private static readonly Dictionary<string, Lazy<BreakableModel>> Models = new()
    {
        [Crate] = Make(Crate, new(ImpactMarks.Wood, 0.3f, 3, DrawCrate) { Wood = true }),
        [Barrel] = Make(Barrel, new(ImpactMarks.Wood, 0.25f, 22, DrawBarrel) { Wood = true }),
        [Melon] = Make(Melon, new(ImpactMarks.Fruit, 0.9f, 22, DrawMelon) { Paint = Stripe, Skins = 1 }),
        [Television] = Make(Television, new(ImpactMarks.Glass, 0.5f, 9, DrawTelevision)),
        [GasBottle] = Make(GasBottle, new(ImpactMarks.Metal, 1.2f, 18, DrawGasBottle)),
        [Pane] = Make(Pane, new(ImpactMarks.Glass, 1, 0, static part => part.Slab(ClearGlass, Shape.Rect(-300, 0, 600, 800), -3, 3, 0, Face.Front))
        {
            Glass = true, Seeds = Fracture.Star(new(0, 430, 40), 560, 11, 4),
        }),
        [Bottle] = Make(Bottle, new(ImpactMarks.Glass, 1, 16, static part => DrawBottle(part, BrownGlass)) { Glass = true }),
        [GreenBottle] = Make(GreenBottle, new(ImpactMarks.Glass, 1, 16, static part => DrawBottle(part, GreenGlass)) { Glass = true }),
        [Plate] = Make(Plate, new(ImpactMarks.Glass, 1, 13, DrawPlate) { Paint = Rim }),
        [Mug] = Make(Mug, new(ImpactMarks.Glass, 1, 12, DrawMug)),
        [Vase] = Make(Vase, new(ImpactMarks.Glass, 1, 20, static part => Up(part, BlueGlaze, VaseProfile, 44))),
        [Jug] = Make(Jug, new(ImpactMarks.Glass, 1, 18, static part => Up(part, Terracotta, JugProfile, 40))),
    };

    private static Lazy<BreakableModel> Make(string address, BreakableRecipe recipe) =>
        new(() => new BreakableModel(address[(address.IndexOf('/') + 1)..], recipe, Inside));

    public static void Register()
    {
        foreach (var (address, form) in Models) Assets.RegisterTemplate(address, () => form.Value.Build());
    }

    private static Substance Inside(Substance outside) =>
        outside == Rind ? PaleRind
        : outside == China || outside == BlueGlaze ? ChinaInside
        : outside == BottleSteel ? BareSteel
        : outside == Screen ? ScreenGlass
        : outside.Grain == Grain.Wood ? RawWood with { Depth = outside.Depth }
        : outside;

    /// <summary>An upright lathed shape.</summary>
    private static void Up(Part part, Substance material, string profile, int sides = 0) =>
        part.At(0, 0, 0, () => part.Lathe(material, profile, sides), turn: 90);

    // Every board is a piece of its own, so that each breaks by itself.
    internal static void DrawCrate(Part part)
    {
        const float half = 240, board = 115;
        for (var quarter = 0; quarter < 4; quarter++)
            part.At(0, half, 0, () =>
            {
                for (var i = 0; i < 4; i++) Board(Pine, Shape.Rect(-half + 12, -half + 10 + i * board, half * 2 - 24, board - 2, 2), half - 28, half - 14);
                foreach (var edge in new[] { -half, half - 58 }) Board(FrameUpright, Shape.Rect(edge, -half, 58, half * 2, 2), half - 14, half);
                foreach (var edge in new[] { -half, half - 58 }) Board(Frame, Shape.Rect(-half + 59, edge, half * 2 - 118, 58, 2), half - 14, half);
                Board(Frame, Shape.Rect(-240, -27, 480, 54, 2).Turn(45) & Shape.Rect(-half + 59, -half + 59, half * 2 - 118, half * 2 - 118), half - 14, half);
            }, yaw: quarter * 90);
        for (var i = 0; i < 4; i++)
            foreach (var height in new[] { 8f, 462 })
                part.Covered("", () => part.At(0, height, 0, () => part.Slab(Pine, Shape.Rect(-half, -half + i * 120, half * 2, 118, 2), -8, 8, 1, Face.Top)));

        void Board(Substance material, Shape shape, float from, float to) => part.Covered("", () => part.Slab(material, shape, from, to, 1.5f));
    }

    private static void DrawBarrel(Part part)
    {
        Up(part, Stave, "0,0 0,190 20,226:3 220,268:160 440,290:260 660,268:160 860,226:3 858,210 842,210 842,206 30,206 30,0", 40);
        part.Covered("", () => Up(part, Stave, "830,0 830,212 848,212 848,0", 40));
        foreach (var (from, to, low, high) in new[] { (30f, 74f, 231f, 242f), (250, 292, 277, 283.5f), (588, 630, 283.5f, 277), (806, 850, 242, 231) })
            part.Covered("", () => Up(part, Hoop, $"{from},{low - 8} {from},{low} {to},{high} {to},{high - 8} {from},{low - 8}", 40));
    }

    private static void DrawMelon(Part part) => part.At(0, 118, 0, () =>
    {
        part.Lathe(Rind, EllipseProfile(150, 118), 90);
        part.Lathe(PaleRind, EllipseProfile(143, 111), 40);
        part.Lathe(Flesh, EllipseProfile(132, 100), 40);
        for (var i = 0; i < 90; i++)
        {
            float along = (i * 0.618034f % 1 - 0.5f) * 1.5f, around = i * 2.399963f,
                radius = (0.52f + 0.25f * (i * 0.7548f % 1)) * 100 * MathF.Sqrt(1 - along * along);
            part.At(along * 130, radius * MathF.Sin(around), radius * MathF.Cos(around), () => part.Lathe(Seed, "-6,0 -4,3 0,4 4,3 6,0", 6), turn: i * 40);
        }
    });

    private static string EllipseProfile(float halfLength, float radius) => string.Join(' ', Enumerable.Range(0, 25).Select(i =>
    {
        var (sin, cos) = MathF.SinCos(MathF.PI * i / 24);
        return $"{-halfLength * cos:0.##},{(i is 0 or 24 ? 0 : radius * sin):0.##}";
    }));

    private static void DrawPlate(Part part)
    {
        part.At(0, 126, 0, () => part.Lathe(China, "-8,0 -8,70:4 -16,84 -19,108 -20,116 -22,126:2 -18,130:2 -10,84:6 0,70:4 0,0", 56), turn: -8);
        // On its rim alone it would tip over as soon as the things on the tables are set free.
        foreach (float side in new[] { -50f, 42 })
            part.Covered("", () => part.Slab(Stave, Shape.Poly("-62,0 58,0 58,7 22,7 8,96 -4,96 6,7 -52,7 -54,22 -62,22"), side, side + 8, 1));
    }

    private static Substance Rim(Vector3 at, Substance material) =>
        material != Stave && MathF.Sqrt((at.Y - 126) * (at.Y - 126) + at.Z * at.Z) is > 100 and < 121 ? BlueGlaze : material;

    private static Substance Stripe(Vector3 at, Substance material)
    {
        if (material != Rind) return material;
        float around = MathF.Atan2(at.Y - 118, at.Z), wave = MathF.Sin(at.X * 0.11f) * 0.05f + MathF.Sin(at.X * 0.27f + 1) * 0.035f;
        var light = Math.Clamp(MathF.Cos((around + wave) * 9) * 1.6f + 0.45f, 0, 1);
        return material with { Rgb = Mix(0x2F, 0x78) << 16 | Mix(0x5A, 0x9C) << 8 | Mix(0x2B, 0x4C) | 0xFF000000 };
        uint Mix(int dark, int pale) => (uint)float.Lerp(dark, pale, light);
    }

    private static void DrawTelevision(Part part) => part.At(0, 0, 0, () =>
    {
        // The case is open at its back half; the tube sits in it.
        part.Slab(Case, Shape.Rect(-290, 40, 580, 440, 26) - Shape.Rect(-268, 62, 536, 396, 12), -200, 190, 4);
        part.Covered("", () => part.Slab(Plastic, Shape.Rect(-268, 62, 536, 396, 12) - Shape.Rect(-236, 100, 366, 320, 60), 150, 184, 5));
        part.Covered("", () => part.Slab(Plastic, Shape.Rect(-268, 62, 536, 396, 12), -206, -196, 1));
        part.Covered("", () => part.At(-53, 260, 0, () => part.Loft(Screen, 20,
            new Ring(0, -110, 0, 40, 40, 2), new Ring(0, -50, 0, 90, 80, 2.6f), new Ring(0, 100, 0, 190, 168, 4), new Ring(0, 150, 0, 186, 164, 4)), roll: 90));
        part.Covered("", () => part.Slab(Silver, Shape.Rect(146, 100, 108, 320, 8), 180, 190, 2));
        part.Covered("", () => part.Slab(Circuit, Shape.Rect(150, 90, 90, 300), 20, 26, 0));
        foreach (var y in new[] { 360f, 270 })
            part.Covered("", () => part.At(200, y, 190, () => part.Lathe(Plastic, "0,0 0,34:3 10,34:3 12,26 26,24:4 26,0", 28), yaw: -90));
        foreach (var y in new[] { 130f, 150, 170, 190 }) part.Covered("", () => part.Slab(Plastic, Shape.Rect(160, y, 80, 8, 2), 188, 193, 0.5f));
        foreach (var side in new[] { -1, 1 })
        {
            foreach (var z in new[] { -150f, 130 })
                part.Covered("", () => part.At(side * 230, 0, z, () => part.Lathe(Case, "0,0 0,10:2 50,16 50,0", 14), turn: 90));
            part.Covered("", () => part.At(-20, 478, -80, () => part.Lathe(Silver, "0,0 0,3.5 380,2 380,0", 8), turn: 90 - side * 34));
        }
    }, yaw: -90);

    private static void DrawGasBottle(Part part)
    {
        Up(part, BottleSteel, "40,0 40,90:14 70,150:40 400,150:70 480,80:40 500,36:8 520,36 520,20 496,20 470,70:40 396,142:66 74,142:36 50,84:10 50,0", 36);
        part.Covered("", () => Up(part, BareSteel, "0,110 0,118:3 44,118:3 44,110 0,110", 36));
        part.Covered("", () => Up(part, Brass, "500,0 500,16 545,16:3 548,11 566,11:3 566,0", 18));
        part.Covered("", () => part.At(0, 548, 0, () => part.Lathe(Brass, "-4,0 -4,9 46,9:2 46,0", 14)));
        part.Covered("", () => Up(part, Plastic, "568,0 568,30:5 584,30:5 584,0", 10));
        var gap = Shape.Rect(30, -60, 30, 120, 10);
        part.Covered("", () => part.At(0, 0, 0, () => part.Wrap(BareSteel, Shape.Circle(0, 0, 96, 32), 84, 5, 1, (0, gap), (180, gap)), turn: 90));
    }

    private static void DrawBottle(Part part, Substance glass) =>
        Up(part, glass, "0,0 0,34:5 8,38:4 150,38:30 190,16:20 250,13:4 252,17:2 264,17:2 266,13 264,10 190,11:20 150,33:28 12,33:4 12,0", 28);

    private static void DrawMug(Part part)
    {
        Up(part, China, "0,0 0,36:5 6,42:4 96,42:2 96,37:2 8,37:4 8,0", 36);
        part.Covered("", () => part.At(0, 52, 52, () => part.Slab(China, Shape.Circle(0, 0, 28) - Shape.Circle(0, 0, 19), -5, 5, 3), yaw: -90));
    }
}
