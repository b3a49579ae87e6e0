using System.Numerics;
using Tolerance.Content.Effects;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using static Tolerance.Content.Rooms.Outdoors.OutdoorMaterials;
using static Tolerance.Engine.Interpolation;

namespace Tolerance.Content.Rooms.Outdoors;

/// <summary>
/// A course of seven bays between earth berms, in a pine wood on a clear morning. The player is moved from "Trail 1" to "Trail 7"; each "Bay" holds its target
/// markers in order of appearance.
/// </summary>
public static class TrialsCourse
{
    public const string Address = "Rooms/Trials Course";
    private const float HalfWidth = 6.1f;

    /// <summary>
    /// Each bay's length, and its targets from its start. Three bays warm up; the others are rated for close quarters, assault, sniping and
    /// support, and the first target of the first three of those slides to and fro.
    /// </summary>
    public static readonly (float Length, (float X, float Z)[] Targets)[] Bays =
    [
        (11, [(-3.4f, 6.2f), (-1.6f, 8.6f), (2.2f, 7), (4.6f, 8.7f)]),
        (11, [(-3.45f, 6), (4, 7.8f), (-5.05f, 5.9f), (0.2f, 8.2f)]), // the first two behind the windows
        (11, [(2.5f, 5.5f), (1.2f, 8.3f), (3.8f, 8.2f), (-1.2f, 8.6f)]),
        (9, [(-1.9f, 6.2f), (1.1f, 5.4f)]),
        (22, [(-2.4f, 14), (1.2f, 19), (3.4f, 16)]),
        (42, [(-2.2f, 32), (1, 39), (3.6f, 36)]),
        (13, [(-5, 11), (-3.2f, 8.6f), (-0.9f, 9.4f), (1.3f, 10.2f)]),
    ];
    private static readonly float Length = StartOf(Bays.Length), LaneEnd = Length + 5;
    private static float StartOf(int bay) => Bays.Take(bay).Sum(static before => before.Length);

    private static readonly Daylight Day = new()
    {
        Look = new SkySettings
        {
            Sun = new(0.78f, 0.50f, -0.38f), Zenith = new(0.17f, 0.32f, 0.56f), Horizon = new(0.70f, 0.76f, 0.79f), Glow = new(0.75f, 0.56f, 0.34f),
            SunDisc = new(8, 7, 5),
            CloudLight = new(1.15f, 1.04f, 0.92f), CloudShade = new(0.42f, 0.48f, 0.58f), Cumulus = 0.3f, Cirrus = 0.5f, Seed = 21,
        },
        SunColor = "#FFEACB", SunStrength = 7.5f, SkyLight = new(0.24f, 0.30f, 0.38f), Ground = new(0.17f, 0.15f, 0.11f), HazeDistance = 170, HazeDepth = 26,
        HazeLevel = 0,
    };

    public static SceneObject Build()
    {
        var site = new LevelBuilder("Trials Course", Day);
        var land = new TerrainGenerator(Height, Tint);
        site.Put(land.Near("Lane", ImpactMarks.Dirt, Grain.Gravel, -HalfWidth - 1, -6, HalfWidth + 1, LaneEnd, 1));
        site.Put(land.Near("Left Bank", ImpactMarks.Dirt, Grain.Turf, -15, -6, -HalfWidth - 0.4f, LaneEnd, 1.4f));
        site.Put(land.Near("Right Bank", ImpactMarks.Dirt, Grain.Turf, HalfWidth + 0.4f, -6, 15, LaneEnd, 1.4f));
        site.Show(land.Far("Wood", Day, 6, 900, 60, 100, static (x, z) => MathF.Abs(x) < 15 && z > -6 && z < LaneEnd), TerrainTextures.Meadow.Value);
        AddWalls(site);
        AddBays(site);
        AddPlants(site);
        return site.Finish(0.17f);
    }

    private static float Height(float x, float z)
    {
        float side = MathF.Abs(x), rough = Noise.Perlin(x * 0.25f, z * 0.25f) - 0.5f;
        var bank = (3.1f + rough * 0.8f) * SmoothStep(HalfWidth + 0.5f, HalfWidth + 4.2f, side) * SmoothStep(-14, -5, z);
        var end = 5.5f * SmoothStep(Length, Length + 6, z);
        var wood = 9 * (Noise.Perlin(x * 0.012f + 3, z * 0.012f) - 0.4f) * SmoothStep(16, 60, side) + 26 * SmoothStep(140, 420, MathF.Sqrt(x * x + z * z));
        return 0.08f * rough + MathF.Max(bank, end) + wood;
    }

    private static Vector3 Tint(float x, float z)
    {
        float patch = Noise.Perlin(x * 0.3f, z * 0.3f), fine = Noise.Perlin(x * 1.1f + 4, z * 1.1f);
        var soil = new Vector3(0.60f, 0.54f, 0.45f) * (0.86f + 0.28f * patch);
        var turf = Vector3.Lerp(new(0.31f, 0.34f, 0.20f), new(0.42f, 0.40f, 0.26f), patch) * (0.88f + 0.24f * fine);
        return Vector3.Lerp(soil, turf, SmoothStep(HalfWidth + 0.2f, HalfWidth + 1.4f, MathF.Abs(x) + patch));
    }

    /// <summary>Retaining walls of sleepers along the lane, and a plywood wall with a doorway before each bay.</summary>
    private static void AddWalls(LevelBuilder site)
    {
        var sleepers = StaticProp.Draw("Sleepers", ImpactMarks.Wood, part =>
        {
            for (var i = 0; i < 5; i++) part.Box(i % 2 == 0 ? GreyWood : DarkSleeper, i % 2 * 3, i * 21 - 6, 0, 366, 21, 18);
            part.Box(DarkSteel, -150, 0, 11, 10, 118, 6);
        });
        for (var z = -4f; z < Length + 1; z += 3.7f)
            foreach (var side in new[] { -1, 1 }) site.Put(sleepers, side * (HalfWidth + 0.35f), 0, z, side * 90);

        // The gate by which the player came in, and the end of the course.
        site.Put(RangeProps.PlyWall(HalfWidth * 200, Shape.Rect(-125, -1, 250, 216)), 0, 0, -5.3f, 180);
        for (var i = 0; i < 4; i++)
            for (var row = 0; row < 3; row++) site.Put(sleepers, -5.5f + i * 3.66f, row * 0.99f, Length + 0.6f + row * 0.12f);
        site.Put(RangeProps.Tower(), 9.6f, Height(9.6f, 15) - 1.2f, 15, 200);
        var flag = StaticProp.Draw("Flag", ImpactMarks.Wood, part =>
        {
            part.Tube(WhitePaint, new(0, -40, 0), new(0, 420, 0), 3, 2, 6);
            foreach (var side in new[] { 1, -1 })
                part.Slab(OrangeBoard with { Grain = Grain.Cloth }, Shape.Poly("0,330 30,338 70,326 110,340 104,372 112,400 70,392 30,404 0,410"),
                    side - 0.5f, side + 0.5f, 0);
        });
        foreach (var (x, z) in new[] { (-7.6f, 9f), (7.4f, 20), (-7.6f, 31), (7.4f, 42), (-7.6f, 74), (7.4f, 92) })
            site.Put(flag, x, Height(x, z), z, x < 0 ? 12 : 20);
        for (var bay = 1; bay < Bays.Length; bay++)
        {
            // The doorways nearly line up, so that the player sees how much is left.
            float z = StartOf(bay) - 1.2f, doorX = 90 * MathF.Sin(bay * 1.1f);
            var door = Shape.Rect(doorX - 125, -1, 250, 216);
            Shape window = bay % 2 == 0 ? Shape.Rect(doorX > 0 ? -420 : 250, 95, 150, 75) : Shape.Rect(doorX > 0 ? -470 : 290, 105, 60, 90),
                low = Shape.Rect(doorX > 0 ? 330 : -500, 20, 110, 60);
            site.Put(RangeProps.PlyWall(HalfWidth * 200, door, window, low), 0, 0, z);
            site.Put(RangeProps.NumberBoard((bay + 1).ToString(), bay % 2 == 0 ? OrangeBoard : TealPaint), (doorX + (doorX > 0 ? -215 : 215)) / 100, 1,
                z - 0.12f);
        }
    }

    private static readonly Substance DarkSleeper = new(0xFF6A5A4A, 0, 0.9f, Grain.Timber, 0), OrangeBoard = new(0xFFB95A34, 0, 0.7f, Grain.Fine);

    private static void AddBays(LevelBuilder site)
    {
        StaticProp barrier = RangeProps.Barrier(), tyres = RangeProps.Tyres(5), fewTyres = RangeProps.Tyres(3), pallets = RangeProps.Pallets(6),
        bags = RangeProps.Sandbags(5), blue = FarmProps.Drum(BluePaint),
            red = FarmProps.Drum(RedPaint), crate = FarmProps.Crate(), half = RangeProps.PlyWall(183, Shape.Rect(-35, 120, 70, 60)),
            stand = RangeProps.Stand(), rail = RangeProps.SlideRail(210);
        for (var bay = 0; bay < Bays.Length; bay++)
        {
            var start = StartOf(bay);
            var spots = site.AddMarker($"Bay {bay + 1}", 0, 0, start);
            site.AddMarker($"Trail {bay + 1}", bay == 0 ? 0 : 0.9f * MathF.Sin(bay * 1.1f) * 0.6f, 0, start);
            var count = 0;
            foreach (var (x, z) in Bays[bay].Targets)
            {
                site.AddMarker($"Target {++count}", x, 1.45f, z, parent: spots);
                if (count == 1 && bay is >= 3 and <= 5) site.Put(rail, x, 0, start + z);
                else site.Put(stand, x, 0, start + z + 0.1f);
            }
            switch (bay)
            {
                case 0:
                    site.PutClose(blue, 3.1f, 0, 4.6f); site.PutClose(red, 3.75f, 0, 4.9f); site.PutClose(blue, 3.4f, 0.87f, 4.75f);
                    site.Put(barrier, -3.2f, 0, 4.4f, 8); site.Put(pallets, 4.6f, 0, 7.4f, 12); site.Put(tyres, -5, 0, 7.8f); site.Put(fewTyres, -4.3f, 0, 7.9f);
                    break;
                case 1:
                    site.Put(half, -2.4f, 0, start + 4.4f, -6); site.Put(half, 3.3f, 0, start + 6.2f, 10); site.Put(crate, -4.9f, 0, start + 5);
                    site.Put(crate, -4.8f, 0.44f, start + 5, 9);
                    break;
                case 2:
                    site.Put(FarmProps.Pickup(OrangeBoard), -3.2f, 0, start + 5.8f, 74); site.Put(fewTyres, 3.7f, 0, start + 4.4f);
                    site.Put(barrier, 3.8f, 0, start + 6.9f, -12);
                    break;
                case 3:
                    site.Put(bags, -3.4f, 0, start + 3.8f); site.Put(bags, 2.9f, 0, start + 4.2f, 6); site.PutClose(red, 4.9f, 0, start + 5.3f);
                    break;
                case 4:
                    site.Put(WorksProps.Container(BlueSheet), 4.8f, 0, start + 6.6f, 88); site.Put(pallets, -4.2f, 0, start + 5.4f, -8);
                    site.PutClose(blue, -2.9f, 0, start + 6); site.Put(barrier, 3.4f, 0, start + 15, -6); site.Put(bags, -2.6f, 0, start + 13);
                    break;
                case 5:
                    foreach (var (x, z) in new[] { (-4.2f, 7f), (3.2f, 11), (-3.6f, 19), (4.5f, 25), (-4.9f, 33) })
                    {
                        site.Put(tyres, x, 0, start + z);
                        site.Put(fewTyres, x + 0.68f, 0, start + z + 0.1f);
                    }
                    break;
                default:
                    site.Put(RangeProps.Tower(), 3.6f, 0, start + 11, 180); site.Put(barrier, -3.4f, 0, start + 6.4f);
                    site.Put(barrier, -0.1f, 0, start + 7.4f, 5);
                    break;
            }
        }
    }

    private static void AddPlants(LevelBuilder site)
    {
        var plants = new FoliageBuilder(Day, 12);
        Vector3 On(float x, float z) => new(x, Height(x, z) - 0.05f, z);
        for (var i = 0; i < 36; i++)
        {
            float z = -2 + i / 2 * 7.2f + plants.Random(0, 4), x = (i % 2 == 0 ? -1 : 1) * plants.Random(12, 17);
            plants.Fir(On(x, z), plants.Random(13, 20), new(0.82f, 0.9f, 0.8f), z < 40 ? 104 : 72);
        }
        // Trees behind the player lay their shade over the first bays.
        foreach (var (x, z, tall) in new[] { (11f, -7f, 17f), (15.5f, -4.5f, 19), (19, -9, 20), (13.5f, -12, 18), (17, 1.5f, 16) })
            plants.Fir(On(x, z), tall, new(0.82f, 0.9f, 0.8f), 78);
        for (var i = 0; i < 2400; i++)
        {
            float turn = plants.Random() * MathF.Tau, distance = 24 * MathF.Pow(14, plants.Random()), x = distance * MathF.Sin(turn),
                z = distance * MathF.Cos(turn) + 20;
            if (MathF.Abs(x) < 18 && z > -30 && z < LaneEnd + 8) continue;
            var tall = plants.Random(12, 21);
            Leaf leaf = plants.Random() < 0.5f ? Leaf.Fir : Leaf.Fir2;
            plants.Billboard(On(x, z), tall * 0.72f, tall, leaf, new(0.8f, 0.86f, 0.76f));
            // Trees that the player passes get a second card across the first, which is seen edge-on from the later bays.
            if (MathF.Abs(x) < 70 && z > 0) plants.Billboard(On(x, z), tall * 0.72f, tall, leaf, new(0.8f, 0.86f, 0.76f), turn: MathF.Atan2(z, x));
        }
        for (var i = 0; i < 10000; i++)
        {
            float z = (LaneEnd + 5) * MathF.Pow(plants.Random(), 1.25f) - 6;
            float x = (plants.Random() < 0.5f ? -1 : 1) * (HalfWidth + 0.5f + 6 * plants.Random() * plants.Random());
            var size = plants.Random(0.16f, 0.42f);
            plants.Billboard(On(x, z), 0.25f + size * 1.5f, size, plants.Random() < 0.22f ? Leaf.Straw : plants.Random() < 0.03f ? Leaf.Weeds : Leaf.Grass,
                Tint(x * 1.3f, z) * new Vector3(2.1f), turn: plants.Random() * 3.14f);
        }
        site.Add(plants);
    }
}
