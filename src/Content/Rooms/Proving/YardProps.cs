using Tolerance.Content.Effects;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using static Tolerance.Content.Rooms.Outdoors.OutdoorMaterials;

namespace Tolerance.Content.Rooms.Proving;

/// <summary>Containers, crates and other cover, in centimetres.</summary>
internal static class YardProps
{
    /// <summary>A container of six metres; an open one can be walked through.</summary>
    public static void Container(LevelBuilder site, Substance paint, float x, float y, float z, float degrees, bool open = false, string number = "")
    {
        const float length = 606, wide = 244, tall = 259;
        var box = new StructureBuilder("Container");
        var floor = new Substance(0xFF6F5A42, 0, 0.9f, Grain.Boards);
        // Painted over like the doors: from some metres away bare rods are a bright line with dark dashes that flickers.
        var rod = paint with { Grain = Grain.Fine };
        box.Block(DarkSteel, ImpactMarks.Metal, -length / 2 + 0.3f, 0.3f, -wide / 2 + 0.3f, length - 0.6f, 12.7f, wide - 0.6f); // inside the posts, not flush
        box.Block(floor, ImpactMarks.Metal, -length / 2 + 4, 13, -wide / 2 + 4, length - 8, 2, wide - 8);
        foreach (var side in new[] { -wide / 2 + 2, wide / 2 - 7 }) box.Block(paint, ImpactMarks.Metal, -length / 2 + 6, 13, side, length - 12, tall - 25, 5);
        box.Block(paint, ImpactMarks.Metal, -length / 2 + 0.3f, tall - 14, -wide / 2 + 0.3f, length - 0.6f, 10, wide - 0.6f);
        foreach (var end in new[] { -length / 2, length / 2 - 11 })
            foreach (var side in new[] { -wide / 2, wide / 2 - 11 })
            {
                box.Visual.Block(paint with { Grain = Grain.Fine }, end, 0, side, 11, tall, 11);
                foreach (var corner in new[] { -0.5f, tall - 11 }) box.Visual.Block(DarkSteel, end - 0.6f, corner, side - 0.6f, 12.2f, 12, 12.2f);
            }
        foreach (var side in new[] { -wide / 2 - 0.4f, wide / 2 - 5.6f })
            box.Visual.Block(paint with { Grain = Grain.Fine }, -length / 2 + 11, tall - 14.5f, side, length - 22, 12.5f, 6);
        if (open)
        {
            // Both ends stand open, their doors folded back along the sides.
            foreach (var end in new[] { -1, 1 })
                foreach (var side in new[] { -1, 1 }) Leaf(end * length / 2 + (end > 0 ? 0 : -117), side > 0 ? wide / 2 + 2 : -wide / 2 - 7, 117, 5);
        }
        else
        {
            box.Block(paint, ImpactMarks.Metal, -length / 2 + 1, 13, -wide / 2 + 8, 5, tall - 25, wide - 16);
            foreach (var half in new[] { -wide / 2 + 11, 1 }) Leaf(length / 2 - 5, half, 5, wide / 2 - 12);
        }
        if (number != "")
            foreach (var (at, turn) in new[] { (-wide / 2 + 1.6f, 0f), (wide / 2 - 1.6f, 180f) })
                box.Visual.Put(0, 0, at, turn, () => box.Visual.Sign(WhitePaint, number, -240, 190, 0, 30));
        var stand = box.AddTo(site, x, y, z, degrees);
        if (open) Bulb.Hang(stand, 0, tall / 100 - 0.14f, 0, 8); // what daylight falls in at the ends doesn't reach its middle

        void Leaf(float lx, float lz, float lw, float ld)
        {
            box.Block(paint, ImpactMarks.Metal, lx, 14, lz, lw, tall - 29, ld);
            var along = lw > ld;
            for (var bar = 1; bar <= 2; bar++)
            {
                float fraction = bar * 0.36f - 0.04f;
                if (along) foreach (var face in new[] { lz - 3, lz + ld + 3 })
                    box.Visual.Tube(rod, new(lx + lw * fraction, 15, -face), new(lx + lw * fraction, tall - 16, -face), 1.8f, sides: 6);
                else box.Visual.Tube(rod, new(lx + lw + 3, 15, -lz - ld * fraction), new(lx + lw + 3, tall - 16, -lz - ld * fraction), 1.8f, sides: 6);
            }
        }
    }

    private static readonly Substance Slat = new(0xFFB0946A, 0, 0.85f, Grain.Timber, 0), Rim = new(0xFF94774F, 0, 0.85f, Grain.Timber, 0),
        Upright = Rim with { Depth = 1.57f };

    /// <summary>A wooden crate, modelled in millimetres around its centre.</summary>
    private static Mesh DrawCrate(float size, string mark) => Props.Draw("Crate", part =>
    {
        float half = size / 2, board = size / 5;
        for (var turn = 0; turn < 4; turn++)
            part.At(0, 0, 0, () =>
            {
                for (var i = 0; i < 5; i++) part.Slab(Slat, Shape.Rect(-half + 8, -half + i * board + 1.5f, size - 16, board - 3), half - 14, half - 6, 1.2f);
                foreach (var edge in new[] { -half, half - size * 0.14f })
                    part.Slab(Upright, Shape.Rect(edge, -half, size * 0.14f, size), half - 7, half + 1, 2);
                foreach (var edge in new[] { -half, half - size * 0.14f })
                    part.Slab(Rim, Shape.Rect(-half * 0.72f, edge, size * 0.72f, size * 0.14f), half - 7, half, 2);
                foreach (var (px, py) in new[] { (-0.43f, -0.43f), (0.43f, -0.43f), (-0.43f, 0.43f), (0.43f, 0.43f) })
                    part.At(px * size, py * size, half + 1, () => part.Slab(DarkSteel, Shape.Circle(0, 0, 4, 8), 0, 1, 0.3f));
                if (turn % 2 == 0)
                {
                    float tall = size * MathF.Min(0.15f, 0.82f / mark.Length); // it fits between the uprights
                    var word = Lettering.Write(mark, tall);
                    // As deep as the slats: thin letters sink into them in the coarser LODs.
                    part.Slab(Dark, word.Move(-mark.Length * tall * 0.36f, -tall / 2), half - 14, half - 5.4f, 0);
                }
            }, yaw: turn * 90);
        foreach (var side in new[] { 90f, -90 })
            part.At(0, 0, 0, () => { for (var i = 0; i < 5; i++) part.Slab(Slat,
                Shape.Rect(-half + 3, -half + i * board + 1.5f, size - 6, board - 3), half - 8, half - 0.5f, 1.2f); }, roll: side);
    });

    private static readonly Lazy<(Mesh Form, float Size, float Mass)[]> Crates =
        new(() => [(DrawCrate(420, "TOOLS"), 0.42f, 9), (DrawCrate(560, "RANGE 7"), 0.56f, 16), (DrawCrate(320, "BOLTS"), 0.32f, 5)]);

    /// <summary>A crate that can be lifted, thrown and shot at; y is its underside.</summary>
    public static SceneObject Crate(Transform parent, int kind, float x, float y, float z, float degrees)
    {
        var (mesh, size, mass) = Crates.Value[kind];
        var crate = Props.Put(parent.sceneObject, "Crate", mesh, Props.Plain).sceneObject;
        (crate.transform.localPosition, crate.transform.localRotation) = (new(x, y + size / 2, z), Angles.ToRotation(0, degrees, 0));
        var solid = crate.AddComponent<BoxCollider>();
        (solid.size, solid.sharedMaterial) = (new(size), ImpactMarks.Wood);
        var body = crate.AddComponent<Rigidbody>();
        (body.mass, body.interpolate) = (mass, true);
        return crate;
    }

    /// <summary>A sunken square of sand with a timber rim, five metres wide.</summary>
    public static void CratePool(LevelBuilder site, float x, float y, float z)
    {
        const float sand = 6; // above the bumps of the ground
        var rim = new StructureBuilder("Crate Pool");
        rim.Block(new(0xFFB79F74, 0, 1, Grain.Gravel), ImpactMarks.Dirt, -250, -12, -250, 500, 12 + sand, 500);
        foreach (var (rx, rz, width, depth) in new[] { (-268f, -268f, 536f, 18f), (-268f, 250f, 536f, 18f), (-268f, -250f, 18f, 500f),
            (250f, -250f, 18f, 500f) })
            rim.Block(width > depth ? GreyWood : GreyPost with { Depth = 0 }, ImpactMarks.Wood, rx, -20, rz, width, 48, depth);
        var pool = rim.AddTo(site, x, y, z, 0);
        foreach (var (kind, cx, cy, cz, turn) in new[]
        {
            (1, -1.4f, 0f, 1.2f, 4f), (1, -0.75f, 0f, 1.3f, -6f), (1, -0.05f, 0f, 1.15f, 9f), (0, 0.62f, 0f, 1.3f, 3f), (0, 1.2f, 0f, 1.1f, 30f),
            (1, -1.1f, 0.56f, 1.25f, 2f), (0, -0.42f, 0.56f, 1.25f, -14f),
            (0, -0.95f, 1.12f, 1.25f, 12f), (2, 0.1f, 0.56f, 1.15f, 24f), (0, -1.6f, 0f, -0.6f, 50f), (2, -0.9f, 0f, -1.1f, 12f), (0, 1.4f, 0f, -0.7f, -22f),
            (2, 1.42f, 0.42f, -0.7f, 5f), (2, 0.5f, 0f, -0.3f, 70f), (1, 0.2f, 0f, -1.6f, 38f),
        }) Crate(pool, kind, cx, cy + sand / 100 + 0.005f, cz, turn);
    }

    /// <summary>A four-metre tunnel that is too low to stand in.</summary>
    public static void CrawlWay(LevelBuilder site, float x, float y, float z, float degrees)
    {
        const float length = 400, wide = 130, low = 122, boarded = 66; // the sides are open at the top, to let light in
        var structure = new StructureBuilder("Crawl Way");
        foreach (var side in new[] { -wide / 2 - 8, wide / 2 }) structure.Block(GreyBoards, ImpactMarks.Wood, side, -20, 0, 8, boarded + 20, length);
        structure.AddCollider(ImpactMarks.Wood, -wide / 2 - 14, low, -6, wide + 28, 8, length + 12, "Boards");
        for (var i = 0; i < 14; i++)
            structure.Visual.Put(0, low, i * 29.4f, i * 37 % 5 - 2, () =>
            structure.Visual.Block(i % 4 == 1 ? NewWood : GreyWood, -wide / 2 - 16 + i * 13 % 7, 0, -4, wide + 30 - i * 7 % 9, 5, 27));
        foreach (var end in new[] { -9f, length / 2, length })
            foreach (var side in new[] { -wide / 2 - 12, wide / 2 })
                structure.Post(end == length / 2 ? GreyPost : YellowPaint, ImpactMarks.Wood, side + 6, -20, end + 4, 11, low + 28, 9);
        structure.AddTo(site, x, y, z, degrees);
    }

    /// <summary>Planks over soft ground, then ribbed steel: both sound different underfoot.</summary>
    public static void Walkway(LevelBuilder site, float x, float y, float z, float degrees)
    {
        var structure = new StructureBuilder("Walkway");
        foreach (var side in new[] { -46f, 36 }) structure.Block(GreyPost with { Depth = 0 }, ImpactMarks.Wood, side, -50, 0, 10, 56, 450);
        structure.AddCollider(ImpactMarks.Wood, -55, -2, 0, 110, 12, 450, "Planks");
        for (var i = 0; i < 22; i++)
            structure.Visual.Put(0, 5, i * 20.5f + 10, i * 37 % 5 - 2, () => structure.Visual.Block(GreyWood, -56 + i * 13 % 5, 0, -9, 112 - i * 7 % 6, 5, 18));
        foreach (var side in new[] { -52f, 44 }) structure.Block(YellowPaint, ImpactMarks.Metal, side, -40, 450, 8, 52, 420);
        structure.AddCollider(ImpactMarks.Metal, -52, -2, 450, 104, 12, 420, "Grating");
        // Few and flat treads: close bars over dark gaps would flicker in zebra patterns, seen along the walkway.
        var plate = Steel with { Grain = Grain.Concrete };
        structure.Visual.Block(plate, -46, 5, 450, 92, 4, 420);
        for (var tread = 480; tread < 870; tread += 40) structure.Visual.Block(plate, -40, 9, tread, 80, 1.5f, 5);
        structure.Slope(ImpactMarks.Wood, -55, -30, -70, 0, 110, 40, 70);
        structure.Slope(ImpactMarks.Metal, 52, -30, 940, 180, 104, 40, 70);
        structure.AddTo(site, x, y, z, degrees);
    }
}
