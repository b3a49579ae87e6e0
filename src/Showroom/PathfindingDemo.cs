using System.Numerics;
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using Tolerance.Engine.Navigation;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Showroom;

/// <summary>A pathfinding test scene: open terrain with a house, stairs, a ramp and wandering agents.</summary>
public static class PathfindingDemo
{
    public const string Scene = "Walking Ground";
    private const float Side = 64;

    public static void Register() => Scenes.Register(Scene, Build);

    private static void Build()
    {
        var root = new SceneObject("Country");
        Lamps.Sun(root, "#FFE6C4", 3.4f, new(-14, 16, -12), new(0, 0, 4), 46);
        var sky = root.AddComponent<EnvironmentLight>();
        (sky.above, sky.below, sky.intensity, sky.ambient) = (new(0.34f, 0.42f, 0.55f), new(0.10f, 0.09f, 0.07f), 0.7f, 1.3f);

        var ground = new SceneObject("Ground Piece", root.transform);
        ground.transform.position = new(-Side / 2, 0, -Side / 2);
        ground.AddComponent<Terrain>().terrainData = Country();
        AddHouse();
        new SceneObject("Walkable", root.transform).AddComponent<NavMeshVolume>().size = new(Side, 16, Side);
        for (int i = 0; i < 9; i++) AddWalker(i);

        var camera = new SceneObject("Camera").AddComponent<Camera>();
        camera.transform.position = new(-11.5f, 4.6f, -14);
        camera.transform.LookAt(new(1, 1.2f, 2));
        (camera.clear, camera.fieldOfView, camera.exposure) = (ClearMode.Sky, 50, 1);
        (camera.background, camera.fogColor, camera.fogDistance) = (Color.Hex("#6F9CCB"), Color.Hex("#C9D3D8"), 120);
    }

    private static float Height(float x, float z)
    {
        float middle = Math.Clamp((new Vector2(x, z).Length() - 9) / 14, 0, 1);
        return middle * middle * (Noise.Perlin(x * 0.06f + 3, z * 0.06f) * 7 - 1.8f) + Noise.Perlin(x * 0.3f, z * 0.3f) * 0.12f * middle;
    }

    /// <summary>Grass, trodden earth, gravel around the house, stone where it is steep, sand low down.</summary>
    private static TerrainData Country()
    {
        const int cells = 96, shares = 256;
        var heights = new float[cells + 1, cells + 1];
        for (int row = 0; row <= cells; row++)
            for (int column = 0; column <= cells; column++) heights[row, column] = Height(column * Side / cells - Side / 2, row * Side / cells - Side / 2);
        var field = new HeightField(new(Side), heights);
        var weights = new float[shares, shares, 5];
        for (int row = 0; row < shares; row++)
            for (int column = 0; column < shares; column++)
            {
                float x = (column + 0.5f) * Side / shares, z = (row + 0.5f) * Side / shares, height = field.At(x, z, out Vector3 normal),
                    rough = Noise.Perlin(x * 0.5f, z * 0.5f) - 0.5f;
                (x, z) = (x - Side / 2, z - Side / 2);
                float house = MathF.Max(MathF.Abs(x - 3) - 6, MathF.Abs(z - 3) - 5), path = MathF.Abs(z + 6 + 2 * MathF.Sin(x * 0.2f)) - 1;
                Span<float> parts = [1, Near(path - rough), 2 * Near(house * 0.8f - rough),
                    3 * Near((normal.Y - 0.87f) * 12 + rough), Near((height + 0.7f) * 2 + rough)];
                float all = 0;
                for (int i = 4; i >= 0; i--) { parts[i] = MathF.Min(parts[i], 1 - all); all += parts[i]; }
                for (int i = 0; i < 5; i++) weights[row, column, i] = parts[i];
            }
        return TerrainData.Of(field,
        [
            Cover("Grass", 0x56683A, 0x2E3F1E, 9), Cover("Earth", 0x7A6146, 0x54402C, 5), Cover("Gravel", 0x9A948A, 0x5E5A54, 14),
            Cover("Stone", 0x807C76, 0x55524E, 3), Cover("Sand", 0xB79F74, 0x9A845C, 7),
        ], weights);

        static float Near(float distance) => Math.Clamp(0.5f - distance, 0, 1);
    }

    private static PixelTexture Cover(string name, uint light, uint dark, int grains)
    {
        const int size = 224;
        var image = new PixelTexture(size, size) { name = name, wrap = TextureWrap.Repeat };
        var random = new Random(grains);
        for (int i = 0; i < image.Pixels.Length; i++)
        {
            float x = i % size / (float)size, z = i / size / (float)size;
            // Mirrored halves meet at the borders, so the texture tiles.
            float spots = Noise.Perlin(MathF.Abs(x - 0.5f) * 4 * grains, MathF.Abs(z - 0.5f) * 4 * grains + 7),
                patches = Noise.Perlin(MathF.Abs(x - 0.5f) * 9, MathF.Abs(z - 0.5f) * 9 + 31);
            float blades = Noise.Perlin(MathF.Abs(x - 0.5f) * 90, MathF.Abs(z - 0.5f) * 90 + 3) - 0.5f;
            float part = Math.Clamp(0.45f + (spots - 0.5f) * 1.2f + (patches - 0.5f) * 0.6f + blades * 0.9f + (random.NextSingle() - 0.5f) * 0.3f, 0, 1);
            uint pixel = 0xFF000000;
            for (int shift = 0; shift < 24; shift += 8) pixel |= (uint)float.Lerp(dark >> 16 - shift & 255, light >> 16 - shift & 255, part) << shift;
            image.Pixels[i] = pixel;
        }
        return image;
    }

    private static void AddHouse()
    {
        Substance wall = RoomMaterials.Plaster with { Rgb = 0xFFB9AD96 }, floor = RoomMaterials.Concrete, timber = RoomMaterials.Oak;
        Vector3 at = new(3, 0.05f, 3);
        foreach (float story in (float[])[0, 3])
        {
            Block(wall, at + new Vector3(-5, story + 1.5f, 0), new(0.2f, 3, 8.2f));
            Block(wall, at + new Vector3(5, story + 1.5f, 0), new(0.2f, 3, 8.2f));
            Block(wall, at + new Vector3(0, story + 1.5f, 4), new(9.8f, 3, 0.2f));
            if (story > 0) { Block(wall, at + new Vector3(0, story + 0.5f, -4), new(9.8f, 1, 0.2f)); continue; }
            Block(wall, at + new Vector3(-2.8f, 1.5f, -4), new(4.2f, 3, 0.2f));
            Block(wall, at + new Vector3(2.8f, 1.5f, -4), new(4.2f, 3, 0.2f));
            Block(wall, at + new Vector3(0, 2.6f, -4), new(1.4f, 0.8f, 0.2f));
        }
        Block(floor, at + new Vector3(0, -0.1f, 0), new(10.4f, 0.2f, 8.4f));
        Block(floor, at + new Vector3(0, 2.9f, -0.65f), new(9.8f, 0.2f, 6.7f));
        Block(floor, at + new Vector3(-2.8f, 2.9f, 3.3f), new(4.1f, 0.2f, 1.2f));
        for (int i = 0; i < 16; i++) Block(timber, at + new Vector3(3.9f - i * 0.3f, i * 0.09375f + 0.09f, 3.4f), new(0.3f, (i + 1) * 0.1875f, 1));
        for (int i = 0; i < 5; i++)
            Block(timber, new(-7 + i * 0.9f, 0.25f + i % 2 * 0.25f, -3.5f + i % 3), new Vector3(0.7f, 0.5f + i % 2 * 0.5f, 0.7f), i * 25);
        Block(timber, new(-9, 0.45f, 5), new(2.4f, 0.1f, 5), 0, 18); // a ramp to a deck
        Block(timber, new(-9, 1.05f, 9), new(2.4f, 0.2f, 3.6f));
    }

    private static void Block(Substance material, Vector3 at, Vector3 size, float yaw = 0, float pitch = 0)
    {
        var block = new SceneObject("Block");
        block.transform.SetPositionAndRotation(at, Angles.ToRotation(-pitch, yaw, 0));
        block.AddComponent<BoxCollider>().size = size;
        var vertices = new List<Vertex>();
        var faces = new List<int>();
        for (int side = 0; side < 6; side++)
        {
            Vector3 normal = default, across = default;
            normal[side / 2] = side % 2 * 2 - 1;
            across[(side / 2 + 1) % 3] = 1;
            Vector3 up = Vector3.Cross(normal, across);
            int first = vertices.Count;
            foreach ((int x, int y) in ((int, int)[])[(-1, -1), (-1, 1), (1, 1), (1, -1)])
                vertices.Add(new((normal + across * x + up * y) * size / 2, normal, default, material, 0, side == 2 ? 0.5f : 1));
            faces.AddRange([first, first + 2, first + 1, first, first + 3, first + 2]);
        }
        var renderer = block.AddComponent<MeshRenderer>();
        (renderer.mesh, renderer.sharedMaterial) = (new Mesh("block", [.. vertices], [.. faces]), new Material(Shader.lit, "block"));
    }

    private static void AddWalker(int number)
    {
        var body = new Part("walker");
        uint[] coats = [0xFF7A2E24, 0xFF2D4A66, 0xFF5B6B3A, 0xFF8A6A2C, 0xFF4A3A5A];
        var coat = new Substance(coats[number % coats.Length], 0, 0.8f, Grain.Cloth);
        // Modelled along x, then stood upright.
        body.At(0, 0, 0, () => body.Lathe(coat, "0,0 0,170 300,190 900,235 1300,225 1440,150 1470,70 1480,0"), turn: 90);
        body.At(0, 1490, 0, () => body.Lathe(RoomMaterials.Card with { Rgb = 0xFFC89A78 }, "0,0 10,62 70,105 150,118 230,95 275,50 285,0"), turn: 90);
        var walker = new SceneObject("Walker");
        walker.transform.position = new(number * 2.2f - 9, 0, -7 + number % 3);
        var renderer = walker.AddComponent<MeshRenderer>();
        (renderer.mesh, renderer.sharedMaterial) = (Mesh.From(body.Pieces[0].Mesh, "walker"), new Material(Shader.lit, "walker"));
        var agent = walker.AddComponent<NavMeshAgent>();
        agent.speed = 1.4f + number % 4 * 0.4f;
        walker.AddComponent<Wanderer>();
    }

    /// <summary>Walks to random destinations.</summary>
    private sealed class Wanderer : Component
    {
        protected override void Update()
        {
            NavMeshAgent agent = GetComponent<NavMeshAgent>()!;
            if (!agent.hasPath && !agent.pathPending) agent.destination = new(Rng.Range(-14f, 12), Rng.Range(0, 2) * 3, Rng.Range(-9f, 10));
        }
    }
}
