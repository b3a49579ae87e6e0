using System.Numerics;
using Tolerance.Content.Effects;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using Tolerance.Engine.Navigation;
using static Tolerance.Content.Rooms.Outdoors.OutdoorMaterials;
using static Tolerance.Engine.Interpolation;

namespace Tolerance.Content.Rooms.Proving;

/// <summary>
/// A free-roaming level 70 metres across, in the woods on an autumn afternoon: a training village, a container yard, a hill that overlooks both, a boggy
/// hollow, a crate pool and a hut full of pickups. Its markers are in <see cref="ProvingMarkers"/>.
/// </summary>
public static class ProvingGround
{
    public const string Address = "Rooms/Proving Ground";
    /// <summary>Metres from the middle to the bank around it.</summary>
    public const float Half = 36, Edge = 33.5f;
    /// <summary>Metres from the middle to where the forest floor becomes distant scenery.</summary>
    private const float Wood = 60;

    private static readonly Vector2 Hill = new(13, 23.5f), Hollow = new(-21.3f, 15.3f), Wreck = new(29.6f, 31.4f), Square = new(-14, -4.2f);
    /// <summary>The middle of the pond's surface.</summary>
    public static readonly Vector3 Water = new(Hollow.X, -0.52f, Hollow.Y);
    public const float WaterRadius = 3.3f;
    private static readonly Vector2[] Road = [new(5, -110), new(0.3f, -44), new(0.3f, -24), new(-0.6f, -8), new(0.4f, 3), new(5.2f, 12), new(11.5f, 21)];
    private static readonly (float Left, float Back, float Right, float Front) Apron = (9, -24, 30, -4.5f);

    /// <summary>The trees inside the fence, with their height and colour.</summary>
    private static readonly (float X, float Z, float Tall, int Kind)[] Trees =
    [
        (-13.8f, 17.2f, 10.5f, 0), (-27.6f, 4.4f, 11, 1), (-4.6f, -17.4f, 9.5f, 2), (-27, -16.4f, 12, 4), (-10.4f, 24.4f, 11.5f, 0), (27.6f, 12.6f, 11, 1),
        (-18.6f, -21.6f, 10.5f, 3), (4.6f, 30, 11, 4), (19.4f, 0.6f, 9, 0),
    ];

    private static readonly Daylight Day = new()
    {
        Look = new SkySettings
        {
            Sun = new(-0.74f, 0.46f, -0.50f), Zenith = new(0.15f, 0.29f, 0.52f), Horizon = new(0.74f, 0.77f, 0.78f), Glow = new(0.60f, 0.42f, 0.22f),
            SunDisc = new(8, 7, 5), Land = new(0.18f, 0.16f, 0.10f),
            CloudLight = new(1.5f, 1.38f, 1.22f), CloudShade = new(0.50f, 0.55f, 0.64f), Cumulus = 0.55f, Cirrus = 0.35f, Seed = 9,
        },
        SunColor = "#FFDDB0", SunStrength = 9.5f, SkyLight = new(0.29f, 0.34f, 0.41f), Ground = new(0.18f, 0.16f, 0.10f), HazeDistance = 420, HazeDepth = 30,
        HazeLevel = 0,
    };

    public static SceneObject Build()
    {
        var site = new LevelBuilder("Proving Ground", Day);
        var land = new TerrainGenerator(Height, static (x, z) => Tint(x, z, CoverAt(x, z)));
        LayeredTerrain.Lay(site, land, Tint, CoverAt, Half, 0.75f);
        LayeredTerrain.Surround(site, land, Tint, CoverAt, Half, Wood, 1.5f);
        site.Show(land.Far("Woods", Day, 54, 1100, 40, 120, static (x, z) => MathF.Max(MathF.Abs(x), MathF.Abs(z)) < Wood), TerrainTextures.Meadow.Value);
        Houses.Tall(site, -15, 0, 3, 0);
        Houses.Low(site, -20.5f, 0, -8.6f, -90);
        Houses.PlywoodHouse(site, -8.6f, 0, -10.4f, 180);
        Houses.Ruin(site, 4.2f, 0, -1.6f, -8);
        WorkshopHut.Build(site, -7.6f, 0, -28.2f, -90);
        AddYard(site);
        AddHill(site);
        YardProps.CratePool(site, 7.6f, 0, -28.6f);
        YardProps.CrawlWay(site, 13, 0, -28.4f, 90);
        YardProps.Walkway(site, -18.2f, 0.02f, 12.2f, -45);
        AddLowWalls(site);
        AddRim(site);
        AddPlants(site, land);
        ProvingMarkers.AddTo(site, Height);
        PickupProps.Scatter(site, site.Root.transform.FindDeep("Pick-up Spots")!);
        var area = site.Root.AddComponent<NavMeshVolume>();
        area.size = new(Edge * 2, 20, Edge * 2);
        return site.Finish(0.2f);
    }

    // ---- Terrain ----

    /// <summary>The terrain height.</summary>
    public static float Height(float x, float z)
    {
        float rough = Noise.Perlin(x * 0.3f + 5, z * 0.3f) - 0.5f, rim = MathF.Max(MathF.Abs(x), MathF.Abs(z));
        var hill = 5.4f * (1 - SmoothStep(3.6f, 18, Vector2.Distance(new(x, z), Hill) + rough * 1.2f));
        var hollow = 0.85f * (1 - SmoothStep(1.6f, 5.2f, Vector2.Distance(new(x, z), Hollow) + rough));
        // The road out leads through a gap in the bank.
        var gap = z < 0 ? SmoothStep(2.2f, 6, FromRoad(x, z)) : 1;
        var bank = (2 + rough * 1.1f) * gap * SmoothStep(Edge - 0.6f, Edge + 2.6f, rim)
            + 16 * (Noise.Perlin(x * 0.012f + 3, z * 0.012f) - 0.35f) * SmoothStep(44, 150, rim)
            + 34 * SmoothStep(120, 520, rim);
        // Ruts and a crown on the road, flat ground below houses and on the apron.
        var built = On(Apron, x, z) ? 1 : SmoothStep(8.5f, 6.5f, Vector2.Distance(new(x, z), Square));
        return MathF.Max(hill, bank) - hollow + 0.10f * rough * (1 - built) * SmoothStep(0.5f, 4, FromRoad(x, z))
            - 0.05f * MathF.Exp(-MathF.Pow((FromRoad(x, z) - 0.85f) / 0.3f, 2)) * (hill > 0.3f ? 0.4f : 1);
    }

    private static bool On((float Left, float Back, float Right, float Front) field, float x, float z) =>
        x > field.Left && x < field.Right && z > field.Back && z < field.Front;

    private static float FromRoad(float x, float z)
    {
        var p = new Vector2(x, z);
        var min = float.MaxValue;
        for (var i = 1; i < Road.Length; i++)
        {
            Vector2 a = Road[i - 1], segment = Road[i] - a;
            min = MathF.Min(min, Vector2.Distance(p, a + segment * Math.Clamp(Vector2.Dot(p - a, segment) / segment.LengthSquared(), 0, 1)));
        }
        return min;
    }

    /// <summary>The signed distance into bare, trodden ground: positive on gravel.</summary>
    private static float Trodden(float x, float z)
    {
        var ragged = (Noise.Perlin(x * 0.55f, z * 0.55f + 7) - 0.5f) * 1.5f;
        var road = 2.1f - FromRoad(x, z);
        var square = 7.4f - Vector2.Distance(new(x, z), Square);
        float lane = 1.5f - MathF.Abs(z + 3.2f - x * 0.08f) - (x is > -9 and < 9.5f ? 0 : 9), hut = 3.4f - Vector2.Distance(new(x * 0.7f, z), new(-4, -25)),
            pool = 4.4f - Vector2.Distance(new(x, z), new(7, -28));
        return MathF.Max(MathF.Max(road, square), MathF.Max(lane, MathF.Max(hut, pool))) + ragged;
    }

    private static GroundLayer CoverAt(float x, float z)
    {
        if (On(Apron, x, z)) return GroundLayer.Concrete;
        if (Vector2.Distance(new(x, z), Hollow) + (Noise.Perlin(x * 0.6f, z * 0.6f) - 0.5f) * 2 < 4.6f) return GroundLayer.Mud;
        return Trodden(x, z) > 0 ? GroundLayer.Gravel : GroundLayer.Grass;
    }

    private static Vector3 Tint(float x, float z, GroundLayer cover)
    {
        float patch = Noise.Perlin(x * 0.28f, z * 0.28f), fine = Noise.Perlin(x * 1.2f + 4, z * 1.2f);
        if (cover == GroundLayer.Concrete)
        {
            // Slabs of four metres, stained by what stood on them.
            var joint = MathF.Min(MathF.Abs((x - 9) % 3.5f), MathF.Abs((z + 24) % 3.25f));
            return new Vector3(0.60f, 0.59f, 0.56f) * (0.84f + 0.24f * patch) * (joint < 0.1f ? 0.8f : 1);
        }
        var gravel = new Vector3(0.61f, 0.56f, 0.48f) * (0.84f + 0.3f * patch);
        // Wheels have pressed two tracks into the road.
        var rut = MathF.Exp(-MathF.Pow((FromRoad(x, z) - 0.85f) / 0.38f, 2));
        gravel *= 1 - 0.16f * rut;
        var grass = Vector3.Lerp(new(0.30f, 0.33f, 0.17f), new(0.45f, 0.41f, 0.22f), patch) * (0.86f + 0.28f * fine);
        var leaves = MathF.Max(0, Noise.Perlin(x * 0.5f + 20, z * 0.5f) - 0.55f) * 2.2f;
        grass = Vector3.Lerp(grass, new(0.50f, 0.34f, 0.17f), leaves);
        var ground = Vector3.Lerp(grass, gravel, SmoothStep(-0.55f, 0.45f, Trodden(x, z)));
        var wet = 1 - SmoothStep(2.6f, 5.4f, Vector2.Distance(new(x, z), Hollow) + (patch - 0.5f) * 1.6f);
        return Vector3.Lerp(ground, new Vector3(0.33f, 0.27f, 0.20f) * (0.85f + 0.3f * fine), wet);
    }

    // ---- Props ----

    private static void AddYard(LevelBuilder site)
    {
        Substance grey = new(0xFF8E9290, 0, 0.6f, Grain.Ribs);
        YardProps.Container(site, BlueSheet, 13.2f, 0, -21.6f, 0, number: "TLR 204");
        YardProps.Container(site, OrangeSheet, 13.9f, 2.6f, -21.4f, 2, number: "KESTRA");
        YardProps.Container(site, GreenSheet, 12.2f, 0, -12.4f, 90, open: true, number: "TLR 117");
        YardProps.Container(site, OrangeSheet, 19.4f, 0, -16.6f, 0, number: "KESTRA");
        YardProps.Container(site, grey, 20.2f, 0, -8, 0, open: true, number: "TLR 350");
        YardProps.Container(site, BlueSheet, 27.6f, 0, -19.2f, 90, number: "TLR 209");
        YardProps.Container(site, RustySheet, 27.4f, 0, -9.4f, 84, number: "TLR 031");
        YardProps.Container(site, GreenSheet, 27.6f, 2.6f, -9.2f, 88);
        StaticProp tyres = RangeProps.Tyres(5), fewTyres = RangeProps.Tyres(3), pallets = RangeProps.Pallets(6),
            fewPallets = RangeProps.Pallets(3), blue = FarmProps.Drum(BluePaint), red = FarmProps.Drum(RedPaint), yellow = FarmProps.Drum(YellowPaint);
        site.Put(tyres, 16.08f, 0, -18.15f); site.Put(fewTyres, 16.75f, 0, -18.18f); site.Put(fewTyres, 24.3f, 0, -15.8f); site.Put(tyres, 10.5f, 0, -7.2f);
        site.Put(pallets, 19.8f, 0, -12.3f, 12); site.Put(fewPallets, 14.95f, 0, -8, 92); site.Put(pallets, 18.3f, 0, -21.5f, 90);
        site.PutClose(blue, 23.9f, 0, -17.9f); site.PutClose(red, 24.5f, 0, -17.6f); site.PutClose(yellow, 14.6f, 0, -14.4f, 40); site.PutClose(blue, 14.9f, 0, -15, 10);
        site.PutClose(blue, 9.6f, 0, -9.6f); site.PutClose(red, 20.4f, 0, -18.3f);
        foreach (var (kind, x, y, z, turn) in new[] { (1, 17.9f, 0f, -14.4f, 8f), (0, 18.5f, 0f, -14.2f, 40f), (0, 17.9f, 0.56f, -14.4f, -12f),
            (1, 27.2f, 0f, -5.2f, 20f), (0, 19.2f, 0.16f, -8.3f, 10f) }) YardProps.Crate(site.Root.transform, kind, x, y + 0.01f, z, turn);
    }

    private static void AddHill(LevelBuilder site)
    {
        StaticProp bags = RangeProps.Sandbags(5), low = RangeProps.Sandbags(3);
        void On(StaticProp prop, float x, float z, float turn, float sink = 0.06f) => site.Put(prop, x, Height(x, z) - sink, z, turn);
        // A post that looks down to the village and the yard.
        On(bags, 10.6f, 21.3f, 28); On(bags, 12, 20.7f, 14); On(low, 13.5f, 20.5f, 0); On(low, 14.9f, 20.7f, -14); On(bags, 9.6f, 22.5f, 74);
        var roof = RangeProps.Shelter(360, 260, GreenSheet);
        On(roof, 14.2f, 25, 0, 0);
        On(FarmProps.Table(), 14.2f, 25, 4, 0); // wide gaps around it, none where one gets caught
        On(FarmProps.Crate(), 12.13f, 23.7f, 0, 0);
        On(RangeProps.Tower(ladder: false), 29.2f, 3.6f, 200, 0);
        var rungs = new StructureBuilder("Tower Ladder");
        rungs.Ladder(DarkSteel, 130, 0, 0, -90, 412);
        rungs.AddTo(site, 29.2f, Height(29.2f, 3.6f), 3.6f, 200);
        // Boulders down the slope.
        foreach (var (seed, x, z, size) in new[] { (3, 3.4f, 17.6f, 1.5f), (5, 20.6f, 14.8f, 1.9f), (6, 21.8f, 15.6f, 1.1f),
            (8, 2.4f, 24.6f, 1.3f), (9, 17.2f, 11.6f, 1.0f) })
            // Deep enough that no light shines through below them on the lower side.
            site.PutClose(Rocks.Boulder(seed, new(size * 1.3f, size * 1.2f, size), Rock with { Rgb = 0xFF7E7362 }), x, Height(x, z) + size * 0.08f, z, seed * 50);
        site.Put(FarmProps.Pickup(TealPaint), -15.6f, 0, -7.4f, 152);
        site.PutClose(FarmProps.Drum(RedPaint), -19.6f, 0, 2.2f); site.PutClose(FarmProps.Drum(BluePaint), -19.2f, 0, 2.9f);
        site.Put(RangeProps.Pallets(5), -5.6f, 0, 4.4f, 6);
        On(FarmProps.Trough(), -19.4f, 4.6f, 84);
        // Something to see and to hide behind in the far corners, too.
        On(FarmProps.WindPump(), -28.4f, 25.4f, 30, 0);
        On(FarmProps.Pickup(RustySheet with { Grain = Grain.Concrete }), Wreck.X, Wreck.Y, 3, 0.04f);
        StaticProp bale = FarmProps.RoundBale();
        foreach (var (x, z, turn) in new[] { (-25.2f, -24.6f, 20f), (-23.4f, -25.8f, 64f), (-27.4f, -22.2f, -30f) })
            site.PutClose(bale, x, Height(x, z) - 0.06f, z, turn);
    }

    private static void AddLowWalls(LevelBuilder site)
    {
        StaticProp barrier = RangeProps.Barrier(), bags = RangeProps.Sandbags(6);
        foreach (var (x, z, turn, sandbags) in ProvingMarkers.LowWalls)
        {
            Vector3 half = Vector3.Transform(Vector3.UnitX * 0.75f, Angles.ToRotation(0, turn, 0));
            if (!sandbags) site.Put(barrier, x, MathF.Min(Height(x - 2 * half.X, z - 2 * half.Z), Height(x + 2 * half.X, z + 2 * half.Z)) - 0.02f, z, turn);
            else foreach (Vector3 at in (Vector3[])[new Vector3(x, 0, z) - half, new Vector3(x, 0, z) + half])
                site.Put(bags, at.X, Height(at.X, at.Z) - 0.04f, at.Z, turn);
        }
    }

    /// <summary>Fence, gate, signs, and the invisible walls that keep the player in.</summary>
    private static void AddRim(LevelBuilder site)
    {
        // Each side ends at the first post of the next.
        const int Parts = 22;
        const float Rim = Edge + 0.4f, Length = Rim * 2 / Parts;
        StaticProp fence = FarmProps.Fence(), last = FarmProps.Fence(last: true);
        for (var side = 0; side < 4; side++)
            for (var i = 0; i < Parts; i++)
            {
                var along = (i + 0.5f) * Length - Rim;
                if (side == 2 && MathF.Abs(along) < 4) continue; // the gate
                var turn = Matrix4x4.CreateRotationY(side * MathF.PI / 2);
                Vector3 from = OnGround(along - Length / 2), to = OnGround(along + Length / 2);
                site.Put(side == 2 && along is > -7 and < 0 ? last : fence, Matrix4x4.CreateScale(Length / 3, 1, 1)
                    * Matrix4x4.CreateRotationZ(MathF.Atan((to.Y - from.Y) / Length)) * turn * Matrix4x4.CreateTranslation((from + to) / 2));

                Vector3 OnGround(float x)
                {
                    var at = Vector3.Transform(new(x, 0, Rim), turn);
                    return at with { Y = Height(at.X, at.Z) - 0.1f };
                }
            }
        // The road out is closed.
        foreach (var (x, turn) in new[] { (-1.54f, 3f), (1.56f, -2f) }) site.Put(RangeProps.Barrier(), x, Height(x, 0.4f - Rim) - 0.04f, -Rim - 0.1f, turn);
        site.Put(RangeProps.NumberBoard("7", TealPaint), 3.7f, 0, -22.4f, 8);
        site.Put(FarmProps.Pole(), -5.4f, 0, -31.2f, 90); site.Put(FarmProps.Pole(), -5, 0, -14.6f, 90);
        site.Put(RangeProps.Pallets(4), 3.9f, 0, -25.6f, 16); site.PutClose(FarmProps.Drum(BluePaint), 2.95f, 0, -25.35f);
        site.Put(RangeProps.Tyres(4), -3.2f, 0, -19.6f); site.Put(RangeProps.Tyres(2), -2.6f, 0, -19.2f);
        // Just inside the fence, so that nobody gets onto it or behind it. Shots pass through.
        const float Wall = Rim + 0.35f;
        foreach (var (x, z, width, depth) in new[] { (0f, Wall, Half * 2, 1f), (0f, -Wall, Half * 2, 1f), (Wall, 0f, 1f, Half * 2), (-Wall, 0f, 1f, Half * 2) })
        {
            var wall = new SceneObject("Edge", site.Root.transform) { layer = Game.GameLayers.PhysicsShell }.AddComponent<BoxCollider>();
            (wall.center, wall.size, wall.sharedMaterial) = (new(x, 6, z), new(width, 16, depth), ImpactMarks.Dirt);
        }
    }

    private static void AddPlants(LevelBuilder site, TerrainGenerator land)
    {
        var plants = new FoliageBuilder(Day, 31);
        static Vector3 On(float x, float z) => new(x, Height(x, z) - 0.06f, z);
        Vector3[] autumn = [new(1, 0.80f, 0.40f), new(1, 0.68f, 0.36f), new(1, 0.93f, 0.55f), new(0.9f, 0.96f, 0.70f), new(1, 0.76f, 0.50f)];
        foreach (var (x, z, tall, kind) in Trees)
        {
            var trunk = new SceneObject("Trunk", site.Root.transform).AddComponent<MeshCollider>();
            (trunk.mesh, trunk.convex, trunk.sharedMaterial) = (plants.Tree(On(x, z), tall, autumn[kind], 170), true, ImpactMarks.Wood);
        }
        // The wood begins behind the bank.
        for (var i = 0; i < 64; i++)
        {
            float along = (i % 16 / 15f - 0.5f) * 84 + plants.Random(-2, 2), outward = plants.Random(37.5f, 44);
            var (x, z) = (i / 16) switch { 0 => (along, outward), 1 => (outward, along), 2 => (along, -outward), _ => (-outward, along) };
            if (FromRoad(x, z) < 4) continue;
            if (i % 3 == 0) plants.Fir(On(x, z), plants.Random(12, 19), new(0.82f, 0.88f, 0.76f), 64);
            else plants.Tree(On(x, z), plants.Random(10, 14), autumn[(int)plants.Random(0, 4.99f)] * 0.95f, 46);
        }
        for (var i = 0; i < 1500; i++)
        {
            float turn = plants.Random() * MathF.Tau, distance = 50 * MathF.Pow(9, plants.Random()), x = distance * MathF.Sin(turn),
                z = distance * MathF.Cos(turn);
            if (FromRoad(x, z) < 5) continue;
            var tall = plants.Random(11, 19);
            var fir = plants.Random() < 0.55f;
            plants.Billboard(On(x, z), fir ? tall * 0.72f : tall * 0.95f, fir ? tall : tall * 0.85f,
                fir ? (plants.Random() < 0.5f ? Leaf.Fir : Leaf.Fir2) : plants.Random() < 0.5f ? Leaf.BroadTree : Leaf.BroadTree2,
                fir ? new(0.8f, 0.86f, 0.74f) : autumn[(int)plants.Random(0, 4.99f)] * 0.85f);
        }
        for (var i = 0; i < 34; i++)
        {
            float along = plants.Random(-33, 33), outward = plants.Random(31.5f, 34.5f);
            var (x, z) = (i % 4) switch { 0 => (along, outward), 1 => (outward, along), 2 => (along, -outward), _ => (-outward, along) };
            if (FromRoad(x, z) > 3 && Vector2.Distance(new(x, z), Wreck) > 4) plants.Bush(On(x, z), plants.Random(1.1f, 2.2f), autumn[i % 5] * 0.8f);
        }
        for (var i = 0; i < 58000; i++)
        {
            // The last ones grow beside the road out and, taller, all over the wood.
            var wild = i >= 42000;
            var (x, z) = i < 38000 ? (plants.Random(-Half, Half), plants.Random(-Half, Half))
                : wild ? (plants.Random(-Wood, Wood), plants.Random(-Wood, Wood)) : (plants.Random(-12, 14), plants.Random(-58, -Half));
            if (wild && MathF.Max(MathF.Abs(x), MathF.Abs(z)) < Half) continue;
            var trodden = Trodden(x, z);
            if (CoverAt(x, z) != GroundLayer.Grass || Built(x, z)) continue;
            var thick = Noise.Perlin(x * 0.22f + 11, z * 0.22f) + (trodden > -1.4f ? 0.14f : 0) + (MathF.Max(MathF.Abs(x), MathF.Abs(z)) > Edge - 1 ? 0.3f : 0);
            if (thick < 0.42f) continue;
            var size = plants.Random(0.10f, 0.22f) * (0.5f + 1.5f * thick) * (wild ? 1.8f : 1);
            var leaf = plants.Random() < 0.05f ? Leaf.Weeds : plants.Random() < 0.3f ? Leaf.Straw : Leaf.Grass;
            plants.Billboard(On(x, z), 0.22f + size * 1.7f, size, leaf,
                leaf == Leaf.Straw ? new(0.82f, 0.74f, 0.6f) : Tint(x, z, GroundLayer.Grass) * new Vector3(2.3f, 2.35f, 2.2f),
                plants.Random() * 3.14f, land.NormalAt(x, z));
        }
        // Reeds around the water.
        for (var i = 0; i < 260; i++)
        {
            float turn = plants.Random() * MathF.Tau, distance = plants.Random(2.6f, 4.4f), x = Hollow.X + distance * MathF.Sin(turn),
                z = Hollow.Y + distance * MathF.Cos(turn);
            if (MathF.Abs((x - Hollow.X) + (z - Hollow.Y)) < 1.1f) continue; // the walkway
            plants.Billboard(On(x, z), 0.8f, plants.Random(0.5f, 1.15f), Leaf.Straw, new(0.75f, 0.72f, 0.5f), turn: plants.Random() * 3.14f);
        }
        site.Add(plants);

        var water = new Part("Water");
        water.At(0, 0, 0, () => water.Slab(new(0xFF4E5650, 0.85f, 0.08f, Grain.Fine, 0), Shape.Circle(0, 0, WaterRadius * 100, 28), -1, 0, 0, Face.Top));
        var pond = site.Show(Mesh.FromRoom(water), PondWater.Surface);
        pond.transform.localPosition = Water;
    }

    /// <summary>Whether a tree's leaves are in the line of sight. They stop no shots.</summary>
    public static bool IsBehindLeaves(Vector3 from, Vector3 to)
    {
        const float thin = 0.8f; // the share of a crown that can't be seen through
        foreach ((float x, float z, float tall, _) in Trees)
        {
            // Scaled so that the crown is a sphere of radius 1 around the origin.
            Vector3 size = FoliageBuilder.CrownSize * tall, middle = new Vector3(x, Height(x, z), z) + FoliageBuilder.CrownMiddle * tall,
                eye = (from - middle) / size, line = (to - from) / size;
            if ((eye + line * Math.Clamp(-Vector3.Dot(eye, line) / line.LengthSquared(), 0, 1)).Length() < thin) return true;
        }
        return false;
    }

    private static bool Built(float x, float z) =>
        On((-15.3f, 1.5f, -6.7f, 10.3f), x, z) || On((-26.4f, -8.9f, -20, -1.1f), x, z) || On((-15, -15.5f, -8.4f, -10.2f), x, z)
            || On((-12.2f, -28.6f, -7, -21.4f), x, z) || On((4.6f, -31.4f, 10.6f, -25.6f), x, z) || On((12.5f, -29.5f, 17.5f, -27.3f), x, z)
            || On((3.5f, -2.4f, 11, 3.6f), x, z);
}
