using System.Numerics;
using Tolerance.Content.Effects;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using static Tolerance.Content.Rooms.Outdoors.OutdoorMaterials;
using static Tolerance.Engine.Interpolation;

namespace Tolerance.Content.Rooms.Outdoors;

/// <summary>
/// A fairground's shooting gallery, built large in an old sandstone quarry at noon. Targets ride on four rails behind painted waves: each
/// "Rail" runs from its "Start" to its "End", and "Target 1" and so on lie along it.
/// </summary>
public static class QuarryGallery
{
    public const string Address = "Rooms/Quarry Gallery";

    private static readonly Substance Teal = new(0xFF3E8283, 0, 0.6f, Grain.Boards), Cream = new(0xFFE2D6B8, 0, 0.7f, Grain.Boards),
        Orange = new(0xFFC8653A, 0, 0.6f, Grain.Boards), Navy = new(0xFF2F4A62, 0, 0.6f, Grain.Boards);

    private static readonly Substance[] Stones =
        Array.ConvertAll<uint, Substance>([0xFFB28C62, 0xFFA87F58, 0xFFBE9C72, 0xFFAF8560, 0xFFC2A47C, 0xFF9E7A58, 0xFFB59468], static color =>
        new(color, 0, 1, Grain.Stone));

    private static readonly Daylight Day = new()
    {
        Look = new SkySettings
        {
            Sun = new(-0.42f, 0.80f, -0.36f), Zenith = new(0.08f, 0.24f, 0.60f), Horizon = new(0.58f, 0.70f, 0.82f), Glow = new(0.3f, 0.24f, 0.15f),
            SunDisc = new(8, 8, 7),
            CloudLight = new(1.6f, 1.56f, 1.5f), CloudShade = new(0.55f, 0.62f, 0.74f), Cumulus = 0.52f, Cirrus = 0, Seed = 33,
        },
        SunColor = "#FFF3DD", SunStrength = 6, SkyLight = new(0.20f, 0.27f, 0.38f), Ground = new(0.30f, 0.23f, 0.15f), HazeDistance = 700,
    };

    public static SceneObject Build()
    {
        var site = new LevelBuilder("Quarry Gallery", Day);
        var land = new TerrainGenerator(Height, Tint);
        site.Put(land.Near("Floor", ImpactMarks.Dirt, Grain.Gravel, -28, -6, 28, 50, 1.5f));
        site.Show(land.Far("Hills", Day, 5, 1200, 50, 90, static (x, z) => MathF.Abs(x) < 28 && z is > -6 and < 50), TerrainTextures.Scree.Value);
        AddStone(site);
        AddGallery(site);
        site.AddMarker("Trail 1", 0, 0, 0);
        site.AddMarker("Trail 2", -1.7f, 0, 0);
        site.AddMarker("Trail 3", 1.7f, 0, 0);
        AddPlants(site);
        return site.Finish(0.13f, 0.45f);
    }

    private static float Height(float x, float z)
    {
        float distance = MathF.Sqrt(x * x + z * z), rough = Noise.Perlin(x * 0.2f, z * 0.2f) - 0.5f;
        return 0.15f * rough + SmoothStep(52, 72, MathF.Max(MathF.Abs(x) * 1.5f, z)) * (17 + 5 * rough)
            + 60 * (Noise.Perlin(x * 0.004f + 2, z * 0.004f) - 0.3f) * SmoothStep(90, 500, distance);
    }

    private static Vector3 Tint(float x, float z)
    {
        float patch = Noise.Perlin(x * 0.23f, z * 0.23f), fine = Noise.Perlin(x * 1.1f, z * 1.1f + 5);
        var dust = Vector3.Lerp(new(0.56f, 0.46f, 0.35f), new(0.66f, 0.56f, 0.43f), patch) * (0.9f + 0.2f * fine);
        return Vector3.Lerp(dust, new(0.52f, 0.50f, 0.30f), SmoothStep(60, 74, MathF.Max(MathF.Abs(x) * 1.5f, z)));
    }

    /// <summary>The walls of the quarry: blocks were sawn out in steps.</summary>
    private static void AddStone(LevelBuilder site)
    {
        var random = new Random(14);
        float Between(float from, float to) => from + (to - from) * random.NextSingle();
        var sizes = Enumerable.Range(0, 7).Select(i =>
        {
            float width = 420 + i * 60, height = 330 + i % 3 * 90, depth = 600 + i % 2 * 200;
            return StaticProp.Draw("Stone", ImpactMarks.Concrete, part => part.Box(Stones[i], 0, 0, 0, width, height, depth));
        }).ToArray();
        for (var turn = -96f; turn <= 96; turn += 5.4f)
        {
            var angle = Angles.ToRadians * turn;
            for (var step = 0; step < 5; step++)
            {
                // An oval: 44 m ahead, 25 m to the sides.
                float outward = 1 + step * 0.085f + Between(-0.012f, 0.03f), x = 26 * MathF.Sin(angle) * outward, z = 4 + 42 * MathF.Cos(angle) * outward;
                if (step > 3 && random.NextSingle() < 0.35f) continue;
                site.Put(sizes[random.Next(sizes.Length)], x, step * 3.3f - 0.3f, z, MathF.Round(turn * 0.8f / 15) * 15 + Between(-2, 2), Between(0.95f, 1.2f),
                    distant: true);
            }
        }
        // Leftover blocks.
        foreach (var (x, z, turn, size) in new[] { (-15.5f, 33f, 20f, 0.34f), (-17.5f, 30f, -15f, 0.28f), (16.5f, 35f, 40f, 0.36f),
            (14.5f, 12f, 65f, 0.2f), (-9f, -13f, 30f, 0.4f), (-11.5f, -15f, -10f, 0.3f), (8.5f, -19f, 12f, 0.45f), (-14f, 14f, 12f, 0.22f),
            (18f, 24f, -24f, 0.42f) })
            site.Put(sizes[random.Next(sizes.Length)], x, -0.05f, z, turn, size);
    }

    private static void AddGallery(LevelBuilder site)
    {
        (float Z, float Half, Substance Wave, Substance Trim)[] rails = [(7.6f, 5.6f, Teal, Cream), (13.5f, 8.2f, Cream, Orange), (21, 10.8f, Orange, Cream),
            (31, 13, Navy, Teal)];
        for (var i = 0; i < rails.Length; i++)
        {
            var (z, half, wave, trim) = rails[i];
            site.Put(RangeProps.Rails(half * 200), 0, 0, z);
            site.Put(Waves(half * 200, wave, trim, 70 + i * 8), 0, 0, z - 0.85f);
            foreach (var side in new[] { -1, 1 }) site.Put(EndBoard(wave, trim, (i + 1).ToString()), side * (half + (i == 0 ? 0.7f : 1.1f)), 0, z - 0.4f);
            var rail = site.AddMarker($"Rail {i + 1}", 0, 0.2f, z);
            site.AddMarker("Start", -half + 0.6f, 0, 0, 180, rail);
            site.AddMarker("End", half - 0.6f, 0, 0, 180, rail);
            for (var k = 0; k < 4; k++) site.AddMarker($"Target {k + 1}", (k - 1.5f + (i % 2 - 0.5f) * 0.5f) * half * 0.48f, 1.3f + i * 0.08f, 0, parent: rail);
        }
        // The booth: a counter, and a striped awning above the player.
        site.Put(Counter(), 0, 0, 1.7f);
        site.Put(Awning(), 0, 0, 0.2f);
        StaticProp pole = StaticProp.Draw("Mast", ImpactMarks.Wood, part => part.Tube(Cream, new(0, -30, 0), new(0, 720, 0), 8, 6, 8));
        foreach (var (x, z) in Masts) site.Put(pole, x, 0, z);
        site.Put(Bunting());
        StaticProp cask = FarmProps.Cask(), crate = FarmProps.Crate(), bale = FarmProps.Bale();
        foreach (var (x, z, turn) in new[] { (-5.2f, 4.4f, 20f), (-5.9f, 4.7f, 50f), (5.5f, 4.2f, 0f) }) site.Put(cask, x, 0, z, turn);
        site.Put(crate, 6.3f, 0, 4.5f, 24);
        site.Put(crate, 6.2f, 0.44f, 4.5f, 10);
        foreach (var (x, z, turn) in new[] { (-4.6f, 5.2f, 8f), (4.5f, 5, -6f) }) site.Put(bale, x, 0, z, turn);
        foreach (var (x, turn, choice) in new[] { (-1.12f, 8f, 3), (-5.4f, -6f, 0), (1.35f, -4f, 0) })
            TableProps.Place(site, new(x, 0.98f, 1.72f), turn, choice);
    }

    private static readonly (float X, float Z)[] Masts = [(-8.6f, 5), (8.6f, 5), (-12.2f, 19), (12.2f, 19), (-15.5f, 34), (15.5f, 34)];

    /// <summary>Painted waves that hide the carriages.</summary>
    private static StaticProp Waves(float width, Substance paint, Substance trim, float height) => StaticProp.Draw("Waves", ImpactMarks.Wood, part =>
    {
        Shape Crests(float top, float shift)
        {
            var shape = Shape.Rect(-width / 2, 0, width, top - 14);
            for (var x = -width / 2 + 30 + shift; x <= width / 2 - 28; x += 60) shape += Shape.Circle(x, top - 30, 30, 14);
            return shape & Shape.Rect(-width / 2, 0, width, 300);
        }
        part.Slab(trim, Crests(height, 30), -3, 0, 0);
        part.Slab(paint, Crests(height - 16, 0), 0, 3, 0);
        for (var x = -width / 2 + 60; x < width / 2; x += 200) part.Beam(NewWood, new(x, 0, -50), new(x, height - 30, -4), 5, 8);
    });

    private static StaticProp EndBoard(Substance paint, Substance trim, string number) => StaticProp.Draw("End Board", ImpactMarks.Wood, part =>
    {
        part.Slab(trim, Shape.Rect(-62, 0, 124, 210) + Shape.Circle(0, 210, 62, 24), -3, 0, 0);
        part.Slab(paint, Shape.Rect(-52, 0, 104, 206) + Shape.Circle(0, 210, 52, 24), 0, 2.5f, 0);
        part.Slab(trim, Lettering.Write(number, 88).Move(-26, 150), 2.5f, 3.5f, 0);
        part.Beam(NewWood, new(0, 0, -90), new(0, 200, -4), 8);
    });

    private static StaticProp Counter() => StaticProp.Draw("Counter", ImpactMarks.Wood, part =>
    {
        part.Box(NewWood, 0, 92, 0, 1240, 6, 62);
        for (var i = 0; i < 20; i++) part.Box(i % 2 == 0 ? Cream : Teal, -589 + i * 62, 0, -12, 62, 92, 6);
    });

    /// <summary>Only its front edge hangs into the player's view.</summary>
    private static StaticProp Awning() => StaticProp.Draw("Awning", ImpactMarks.Wood, part =>
    {
        for (var i = 0; i < 22; i++)
        {
            float x = -616 + i * 56;
            var cloth = (i % 2 == 0 ? Cream : Orange) with { Grain = Grain.Cloth };
            part.Hull(cloth, [new(x, 282, -130), new(x + 56, 282, -130), new(x + 56, 262, -190), new(x, 262, -190)],
                [new(x, 284, -130), new(x + 56, 284, -130), new(x + 56, 264, -190), new(x, 264, -190)]);
            foreach (var half in new[] { 14, 42 })
                part.At(x + half, 263, -190, () => part.Slab(cloth, Shape.Rect(-14, -7, 28, 8) + Shape.Circle(0, -7, 14, 14), -1, 1, 0));
        }
        foreach (var x in new[] { -612f, -306f, 306f, 612f }) part.Box(Cream, x, -10, -180, 9, 272, 9);
    });

    /// <summary>Cords of little flags from mast to mast.</summary>
    private static StaticProp Bunting()
    {
        var thing = StaticProp.Draw("Bunting", null, part =>
        {
            Substance[] colors = [Orange with { Grain = Grain.Cloth }, Cream with { Grain = Grain.Cloth }, Teal with { Grain = Grain.Cloth }];
            foreach (var (from, to) in new[] { (0, 2), (1, 3), (2, 4), (3, 5), (0, 1), (2, 3), (4, 5) })
            {
                Vector3 a = new(Masts[from].X * 100, 700, -Masts[from].Z * 100), b = new(Masts[to].X * 100, 700, -Masts[to].Z * 100);
                var count = (int)(Vector3.Distance(a, b) / 55);
                for (var i = 0; i < count; i++)
                {
                    Vector3 p = At(i), q = At(i + 1), along = (q - p) * 0.8f;
                    part.Beam(Cream, p, q, 1.5f);
                    var flag = new Surface();
                    Vector3 tip = p + along / 2 - Vector3.UnitY * 38;
                    flag.Triangle(new(p), new(tip), new(p + along));
                    flag.Triangle(new(p), new(p + along), new(tip));
                    part.Add(flag, colors[i % 3], 5);
                }
                Vector3 At(int i)
                {
                    var t = (float)i / count;
                    return Vector3.Lerp(a, b, t) - Vector3.UnitY * (4 * t * (1 - t) * Vector3.Distance(a, b) * 0.09f);
                }
            }
        });
        return thing;
    }

    private static void AddPlants(LevelBuilder site)
    {
        var plants = new FoliageBuilder(Day, 15);
        Vector3 On(float x, float z) => new(x, Height(x, z) - 0.05f, z);
        for (var i = 0; i < 260; i++)
        {
            float turn = plants.Random(-1.9f, 1.9f), distance = plants.Random(1.42f, 2.1f), x = 27 * MathF.Sin(turn) * distance,
                z = 4 + 43 * MathF.Cos(turn) * distance;
            var tall = plants.Random(4, 8);
            plants.Billboard(On(x, z) with { Y = 14.5f + plants.Random(0, 2) }, tall, tall, plants.Random() < 0.7f ? Leaf.BroadTree : Leaf.Fir,
                new(0.85f, 0.9f, 0.7f));
        }
        for (var i = 0; i < 900; i++)
        {
            float x = plants.Random(-20, 20), z = plants.Random(3, 44);
            if (Noise.Perlin(x * 0.3f + 8, z * 0.3f) < 0.56f) continue;
            var size = plants.Random(0.15f, 0.45f);
            plants.Billboard(On(x, z), size * 1.6f, size, plants.Random() < 0.6f
                ? Leaf.Straw : Leaf.Weeds, new(0.95f, 0.92f, 0.75f), turn: plants.Random() * 3.14f);
        }
        // Bushes along the entrance, behind the player.
        for (var i = 0; i < 26; i++)
        {
            float x = plants.Random(5, 24) * (i % 2 == 0 ? 1 : -1), z = -9 - plants.Random(0, 34);
            plants.Bush(On(x, z), plants.Random(0.8f, 2.2f), new(0.95f, 0.95f, 0.7f), 10);
        }
        site.Add(plants);
    }
}
