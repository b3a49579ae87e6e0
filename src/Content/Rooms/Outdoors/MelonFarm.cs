using System.Numerics;
using Tolerance.Content.Effects;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using static Tolerance.Content.Rooms.Outdoors.OutdoorMaterials;
using static Tolerance.Engine.Interpolation;

namespace Tolerance.Content.Rooms.Outdoors;

/// <summary>
/// A farmyard in the late sun. The player shoots from behind a table at the yard's edge. Melons stand on fences, casks, tables, bales and a pickup truck, at
/// the markers "Target 1" and so on.
/// </summary>
public static class MelonFarm
{
    public const string Address = "Rooms/Melon Farm";

    private static readonly Daylight Day = new()
    {
        Look = new SkySettings
        {
            Sun = new(-0.86f, 0.27f, 0.02f), Zenith = new(0.10f, 0.20f, 0.40f), Horizon = new(0.78f, 0.68f, 0.56f), Glow = new(0.75f, 0.36f, 0.10f),
            SunDisc = new(8, 7, 5),
            CloudLight = new(1.22f, 0.92f, 0.66f), CloudShade = new(0.24f, 0.27f, 0.38f), Cumulus = 0.62f, Cirrus = 0.25f, Seed = 4,
        },
        SunColor = "#FFC384", SunStrength = 13, SkyLight = new(0.17f, 0.20f, 0.27f), Ground = new(0.16f, 0.13f, 0.06f), HazeDistance = 800,
    };

    public static SceneObject Build()
    {
        var site = new LevelBuilder("Melon Farm", Day);
        var land = new TerrainGenerator(Height, Tint);
        site.Put(land.Near("Yard", ImpactMarks.Dirt, Grain.Turf, -26, -7, 26, 52, 1));
        site.Show(land.Far("Fields", Day, 6, 1600, 66, 120, static (x, z) => MathF.Abs(x) < 26 && z is > -7 and < 52), TerrainTextures.Meadow.Value);
        AddBuildings(site, land);
        AddTargets(site, land);
        site.AddMarker("Trail 1", 0, Height(0, 0), 0);
        AddPlants(site, land);
        return site.Finish(0.13f);
    }

    private static float Height(float x, float z)
    {
        var distance = MathF.Sqrt(x * x + z * z);
        var yard = 0.12f * MathF.Sin(x * 0.21f + 1) * MathF.Sin(z * 0.17f) + 0.02f * MathF.Max(0, z - 14);
        var rolling = (Noise.Perlin(x * 0.006f + 3.3f, z * 0.006f + 8.1f) - 0.5f) * 34 + (Noise.Perlin(x * 0.0021f + 5, z * 0.0021f) - 0.35f) * 150;
        return yard + rolling * SmoothStep(60, 600, distance);
    }

    private static Vector3 Tint(float x, float z)
    {
        var distance = MathF.Sqrt(x * x + z * z);
        float patch = Noise.Perlin(x * 0.35f, z * 0.35f), fine = Noise.Perlin(x * 1.3f + 9, z * 1.3f);
        var grass = Vector3.Lerp(new(0.38f, 0.42f, 0.22f), new(0.55f, 0.51f, 0.31f), patch) * (0.9f + 0.2f * fine);
        // A worn track leads from the player to the barn.
        float bend = 1.6f * MathF.Sin(z * 0.09f), track = MathF.Abs(x - bend - 1.2f) + (patch - 0.5f) * 1.8f;
        var soil = new Vector3(0.60f, 0.50f, 0.38f) * (0.85f + 0.3f * fine);
        grass = Vector3.Lerp(soil, grass, MathF.Max(SmoothStep(1.3f, 2.9f, track), z > 40 ? 1 : 0));
        if (distance < 70) return grass;
        // Fields, each with its own crop.
        int field = (int)MathF.Floor((x + z * 0.3f) / 130 + 40) * 31 + (int)MathF.Floor((z - x * 0.2f) / 95 + 40) * 17;
        Vector3[] crops = [new(0.38f, 0.43f, 0.22f), new(0.66f, 0.57f, 0.33f), new(0.32f, 0.39f, 0.20f), new(0.52f, 0.49f, 0.29f), new(0.48f, 0.39f, 0.29f)];
        var crop = crops[(field * 7 + 3) % crops.Length] * (0.92f + 0.16f * patch);
        return Vector3.Lerp(grass, crop, SmoothStep(70, 110, distance));
    }

    private static void AddBuildings(LevelBuilder site, TerrainGenerator land)
    {
        site.Put(FarmProps.Barn(), 9.5f, land.HeightAt(9, 38), 39, 16);
        site.Put(FarmProps.Silo(), 20.5f, land.HeightAt(20, 42), 43);
        site.Put(FarmProps.WindPump(), -13.5f, land.HeightAt(-13, 44), 45, -35);
        site.Put(FarmProps.Trough(), -11.2f, land.HeightAt(-11, 41), 41, 20);
        var pole = FarmProps.Pole();
        for (var i = 0; i < 3; i++) site.Put(pole, -20 + i * 1.5f, land.HeightAt(-20, 8 + i * 18), 8 + i * 20, 8);
    }

    private static void AddTargets(LevelBuilder site, TerrainGenerator land)
    {
        StaticProp fence = FarmProps.Fence(), lastFence = FarmProps.Fence(last: true), cask = FarmProps.Cask(), table = FarmProps.Table();
        StaticProp bale = FarmProps.Bale(), round = FarmProps.RoundBale();
        var count = 0;

        // The player's own table.
        site.Put(table, -0.2f, Height(0, 2) + 0.02f, 2.05f);
        TableProps.Place(site, new(-0.85f, Height(0, 2) + 0.82f, 2.0f), 9, 0);

        // Fences from both sides towards the barn, and one across.
        for (var i = 0; i < 9; i++)
        {
            Fence(-6.2f - i * 0.25f, 5.5f + i * 3, 90, i is 1 or 3 or 5, i == 0);
            Fence(8.2f + i * 0.35f, 6.5f + i * 3, 90, i is 2 or 4, i == 0);
        }
        for (var i = 0; i < 3; i++) Fence(-6.9f + i * 3, 23.5f, 0, true, i == 2);

        Stand(table, -2.6f, 9.5f, -8, 0.82f, -0.75f, 0, 0.75f);
        Stand(cask, -4.4f, 7.2f, 0, 0.9f, 0);
        Stand(cask, 6.3f, 8.8f, 40, 0.9f, 0);
        Stand(cask, 0.4f, 14.6f, 70, 0.9f, 0);
        Stand(FarmProps.Drum(BluePaint), 1.9f, 11.4f, 0, 0.88f, 0);
        Stand(FarmProps.Drum(WhitePaint), -3.9f, 14.9f, 0, 0.88f, 0);
        foreach (var (x, z, turn, height) in new[] { (-0.9f, 19f, 5f, 0), (0.12f, 19.1f, -4f, 0), (-0.4f, 19.05f, 2f, 1) })
            site.Put(bale, x, land.HeightAt(x, z) + height * 0.46f, z, turn);
        Target(-0.4f, 0.92f, 19.05f);
        Stand(round, -9.6f, 29, 30, 1.38f, 0);
        Stand(round, 2.9f, 26.5f, -50, 1.38f, 0);
        site.Put(round, -11.4f, land.HeightAt(-11, 31), 31, 75);
        site.Put(FarmProps.Pickup(TealPaint), 5.2f, land.HeightAt(5, 15), 15, 128);
        foreach (var along in new[] { 0.7f, 1.5f, 2.45f })
        {
            var at = Vector3.Transform(new(along, 0.77f, -0.2f), Angles.ToRotation(0, 128, 0));
            Target(5.2f + at.X, at.Y, 15 + at.Z);
        }

        void Fence(float x, float z, float turn, bool holdsMelon, bool last)
        {
            site.Put(last ? lastFence : fence, x, land.HeightAt(x, z), z, turn);
            if (holdsMelon) Target(x, 1.125f, z);
        }
        void Stand(StaticProp prop, float x, float z, float turn, float top, params ReadOnlySpan<float> offsets)
        {
            site.Put(prop, x, land.HeightAt(x, z), z, turn);
            var (sine, cosine) = MathF.SinCos(turn * Angles.ToRadians);
            foreach (var offset in offsets) Target(x + cosine * offset, top, z - sine * offset);
        }
        void Target(float x, float above, float z) => site.AddMarker($"Target {++count}", x, land.HeightAt(x, z) + above, z);
    }

    private static void AddPlants(LevelBuilder site, TerrainGenerator land)
    {
        var plants = new FoliageBuilder(Day, 5);
        Vector3 On(float x, float z) => new(x, land.HeightAt(x, z) - 0.03f, z);

        plants.Tree(On(-9.5f, 13.5f), 10.5f, new(0.95f, 1, 0.85f), 240);
        plants.Tree(On(-12.5f, -1.5f), 10, new(0.95f, 1, 0.85f), 160); // its shadow falls in front of the player
        plants.Tree(On(19, 30), 11, new(0.9f, 0.95f, 0.8f), 130);
        plants.Tree(On(-23, 38), 12, new(0.95f, 1, 0.8f), 110);
        plants.Tree(On(-17, 54), 13, new(1, 1, 0.85f), 90);
        plants.Tree(On(27, 60), 14, new(0.9f, 1, 0.85f), 90);
        plants.Tree(On(0, 62), 11, new(0.9f, 1, 0.85f), 90);

        // Grass, thick along the fences and thin on the track.
        for (var i = 0; i < 11000; i++)
        {
            float z = 1.6f + 40 * MathF.Pow(plants.Random(), 1.5f), x = plants.Random(-1, 1) * (5 + z * 0.75f);
            float fence = MathF.Min(MathF.Abs(x + 6.2f + z * 0.07f), MathF.Abs(x - 8 - z * 0.1f));
            var ground = Tint(x, z);
            if (ground.X > ground.Y * 1.1f) continue; // bare soil
            var size = plants.Random(0.07f, 0.2f) * (fence < 0.6f ? 2.6f : 0.7f + 1.3f * MathF.Max(0, Noise.Perlin(x * 0.4f, z * 0.4f) - 0.3f));
            var leaf = plants.Random() < 0.03f ? Leaf.Weeds : plants.Random() < 0.12f ? Leaf.Straw : Leaf.Grass;
            plants.Billboard(On(x, z), 0.2f + size * 1.6f, size, leaf, leaf == Leaf.Straw ? new(0.78f, 0.78f, 0.7f) : ground * new Vector3(2.1f, 2, 2.1f),
                turn: plants.Random() * 3.14f);
        }
        // Behind the player: a lane between hedges.
        foreach (var (x, z, tall, cards) in new[] { (7.5f, -17f, 9f, 110), (-7, -27, 11, 90), (16, -34, 12, 70) })
            plants.Tree(On(x, z), tall, new(0.95f, 1, 0.8f), cards);
        for (var i = 0; i < 44; i++)
        {
            float z = -9 - i / 2 * 1.9f, x = (i % 2 == 0 ? -5.4f : 5.8f) + 0.08f * z + plants.Random(-0.5f, 0.5f);
            plants.Bush(On(x, z), plants.Random(1.5f, 2.6f), new(0.8f, 0.9f, 0.7f), 9);
        }
        // Maize beyond the left fence.
        for (var row = 0; row < 12; row++)
            for (var i = 0; i < 26; i++)
                plants.Billboard(On(-12.5f - row * 0.9f, 15 + i * 1.05f + plants.Random() * 0.3f), 1.5f, plants.Random(1.9f, 2.4f), Leaf.Maize,
                    new(0.92f, 0.97f, 0.8f), turn: 1.57f + plants.Random(-0.5f, 0.5f));
        // Hedges and woods between the fields.
        for (var i = 0; i < 2600; i++)
        {
            float turn = plants.Random() * MathF.Tau, distance = 80 * MathF.Pow(14, plants.Random()), x = distance * MathF.Sin(turn),
                z = distance * MathF.Cos(turn);
            float along = MathF.Abs((x + z * 0.3f) / 130 % 1), across = MathF.Abs((z - x * 0.2f) / 95 % 1);
            var wood = Noise.Perlin(x * 0.004f + 7, z * 0.004f) > 0.58f;
            if (z < -60 || !(wood || along < 0.035f || across < 0.05f)) continue;
            var tall = plants.Random(7, 13);
            plants.Billboard(On(x, z) - Vector3.UnitY * tall * 0.22f, tall * 1.05f, tall, plants.Random() < 0.5f ? Leaf.BroadTree : Leaf.BroadTree2,
                new(0.85f, 0.95f, 0.75f));
        }
        site.Add(plants);
    }
}
