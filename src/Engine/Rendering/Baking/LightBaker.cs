using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tolerance.Engine.Baking;

/// <summary>
/// Works out how a room's lamps light it, with soft shadows and light thrown back from one surface to another, and keeps the
/// result in a picture. Plain data in and out: it may run on any thread. What runs for every ray is compiled at its best at once: a room
/// is lit while the player waits, and the runtime's own trials, counting calls on all processors, would take longer than the light.
/// </summary>
internal sealed class LightBaker
{
    private const int Rays = 16, Pattern = 4, LampSpots = 4;

    private struct Texel
    {
        public Vector3 Place, Normal, Albedo, Direct, Live, Around;
        public float Miss; // how far outside its triangle it lies, in pixels
    }

    private readonly IReadOnlyList<Mesh> meshes;
    private readonly Vertex[] vertices; // of all meshes, one after the other
    private readonly int[] indices;
    private readonly LightCharts charts;
    private readonly TriangleTree tree;
    private readonly Texel[] texels;
    private readonly BakedLamp[] lamps;
    private readonly Vector3 sky;
    private readonly Vector3[] bowls = new Vector3[Rays * Pattern * Pattern], spots = new Vector3[LampSpots * Pattern * Pattern];

    /// <param name="blockers">Corners of triangles that only cast shadows.</param>
    /// <param name="sky">Light that comes from where nothing is.</param>
    public LightBaker(IReadOnlyList<Mesh> meshes, ReadOnlySpan<Vector3> blockers, BakedLamp[] lamps, Vector3 sky, float texel)
    {
        (this.meshes, this.lamps, this.sky) = (meshes, lamps, sky);
        var corners = new List<Vertex>();
        var order = new List<int>();
        foreach (var mesh in meshes)
        {
            foreach (var index in mesh.Indices) order.Add(index + corners.Count);
            corners.AddRange(mesh.Vertices);
        }
        (vertices, indices) = ([.. corners], [.. order]);
        charts = new LightCharts(vertices, indices, texel);
        var triangles = new Vector3[indices.Length + blockers.Length];
        for (var i = 0; i < indices.Length; i++) triangles[i] = vertices[indices[i]].Position;
        blockers.CopyTo(triangles.AsSpan(indices.Length));
        tree = new TriangleTree(triangles);
        texels = new Texel[charts.Width * charts.Height];
        MakeDirections();
    }

    public RoomLight Run()
    {
        for (var i = 0; i < texels.Length; i++) texels[i].Miss = float.MaxValue;
        for (var t = 0; t < indices.Length / 3; t++) Cover(t);
        Parallel.For(0, charts.Height, y => { for (var x = 0; x < charts.Width; x++) LightDirectly(x, y); });
        Parallel.For(0, charts.Height, y => { for (var x = 0; x < charts.Width; x++) GatherAround(x, y); });
        return new RoomLight(Split(), Develop(out var brightest), brightest, MakeProbes(), Bounds.Of(vertices));
    }

    /// <summary>The meshes as they came, with their places in the picture.</summary>
    private Mesh[] Split()
    {
        var (made, order) = charts.Finish();
        var result = new Mesh[meshes.Count];
        var first = 0;
        for (var i = 0; i < result.Length; i++)
        {
            var own = order.AsSpan(first, meshes[i].Indices.Length).ToArray();
            first += own.Length;
            int low = own.Length > 0 ? own.Min() : 0, high = own.Length > 0 ? own.Max() + 1 : 0; // vertices were made in this same order
            for (var k = 0; k < own.Length; k++) own[k] -= low;
            result[i] = new Mesh(meshes[i].name, made[low..high], own) { ToPattern = meshes[i].ToPattern, HoldsLight = true };
        }
        return result;
    }

    /// <summary>Finds the surface behind every pixel near a triangle; where several claim one, the closest has it.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Cover(int triangle)
    {
        Vector2 a = charts.PlaceOf(triangle, 0), b = charts.PlaceOf(triangle, 1), c = charts.PlaceOf(triangle, 2);
        var area = charts.AreaOf(triangle);
        var size = Cross(b - a, c - a);
        if (MathF.Abs(size) < 1e-9f) return;
        Vector2 min = Vector2.Min(a, Vector2.Min(b, c)), max = Vector2.Max(a, Vector2.Max(b, c));
        for (var y = Math.Max(area.Y, (int)min.Y - 2); y <= Math.Min(area.Y + area.Height - 1, (int)max.Y + 2); y++)
            for (var x = Math.Max(area.X, (int)min.X - 2); x <= Math.Min(area.X + area.Width - 1, (int)max.X + 2); x++)
            {
                var p = new Vector2(x + 0.5f, y + 0.5f);
                float u = Cross(p - a, c - a) / size, v = Cross(b - a, p - a) / size;
                // Pixels just outside take the nearest point inside.
                float u2 = Math.Clamp(u, 0, 1), v2 = Math.Clamp(v, 0, 1);
                if (u2 + v2 > 1) (u2, v2) = (u2 / (u2 + v2), v2 / (u2 + v2));
                var miss = Vector2.Distance(p, a + (b - a) * u2 + (c - a) * v2);
                ref var texel = ref texels[y * charts.Width + x];
                if (miss >= texel.Miss) continue;
                ref readonly var i = ref vertices[indices[triangle * 3]];
                ref readonly var j = ref vertices[indices[triangle * 3 + 1]];
                ref readonly var k = ref vertices[indices[triangle * 3 + 2]];
                texel.Miss = miss;
                texel.Place = i.Position + (j.Position - i.Position) * u2 + (k.Position - i.Position) * v2;
                texel.Normal = Vector3.Normalize(i.Normal * (1 - u2 - v2) + j.Normal * u2 + k.Normal * v2);
                texel.Albedo = i.Albedo;
            }

        static float Cross(Vector2 p, Vector2 q) => p.X * q.Y - p.Y * q.X;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void LightDirectly(int x, int y)
    {
        ref var texel = ref texels[y * charts.Width + x];
        if (texel.Miss == float.MaxValue) return;
        var spot = (y % Pattern * Pattern + x % Pattern) * LampSpots;
        texel.Direct = FromLamps(texel.Place, texel.Normal, spot, live: false);
        texel.Live = FromLamps(texel.Place, texel.Normal, spot, live: true);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Vector3 FromLamps(Vector3 place, Vector3 normal, int firstSpot, bool live)
    {
        var sum = Vector3.Zero;
        var from = place + normal * 0.002f;
        foreach (var lamp in lamps)
            for (var i = 0; i < LampSpots && lamp.Live == live; i++)
            {
                var light = lamp.At(from, spots[firstSpot + i], out var towards, out var distance);
                var slant = Vector3.Dot(normal, towards);
                if (slant <= 0 || light.X + light.Y + light.Z < 1e-4f || tree.Blocked(from, towards, distance - lamp.Radius)) continue;
                sum += light * (slant * 0.318f / LampSpots);
            }
        return sum;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void GatherAround(int x, int y)
    {
        ref var texel = ref texels[y * charts.Width + x];
        if (texel.Miss == float.MaxValue) return;
        var n = texel.Normal;
        var right = Vector3.Normalize(Vector3.Cross(MathF.Abs(n.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX, n));
        var up = Vector3.Cross(n, right);
        var first = (y % Pattern * Pattern + x % Pattern) * Rays;
        for (var i = first; i < first + Rays; i++)
            texel.Around += Seen(texel.Place + n * 0.002f, right * bowls[i].X + up * bowls[i].Y + n * bowls[i].Z) / Rays;
    }

    /// <summary>The light that one sees looking along a ray.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Vector3 Seen(Vector3 from, Vector3 way)
    {
        var distance = 100f;
        var triangle = tree.Hit(from, way, ref distance);
        if (triangle < 0) return sky;
        if (triangle >= indices.Length / 3) return Vector3.Zero; // a blocker
        var hit = from + way * distance;
        Vector3 a = vertices[indices[triangle * 3]].Position, ab = vertices[indices[triangle * 3 + 1]].Position - a, ac = vertices[indices[triangle * 3 + 2]].Position - a;
        var normal = Vector3.Cross(ab, ac);
        if (Vector3.Dot(normal, way) > 0) return Vector3.Zero; // the back of something
        float size = normal.LengthSquared(), u = Vector3.Dot(Vector3.Cross(hit - a, ac), normal) / size, v = Vector3.Dot(Vector3.Cross(ab, hit - a), normal) / size;
        Vector2 pa = charts.PlaceOf(triangle, 0), at = pa + (charts.PlaceOf(triangle, 1) - pa) * u + (charts.PlaceOf(triangle, 2) - pa) * v;
        ref readonly var texel = ref texels[Math.Clamp((int)at.Y, 0, charts.Height - 1) * charts.Width + Math.Clamp((int)at.X, 0, charts.Width - 1)];
        return texel.Albedo * (texel.Direct + texel.Live) * 1.35f; // a little for what bounces again
    }

    /// <summary>The finished picture: square roots of the light, as the brightest is 1. Averaging one pattern of rays removes their grain.</summary>
    private PixelTexture Develop(out float brightest)
    {
        var light = new Vector3[texels.Length];
        Parallel.For(0, charts.Height, y =>
        {
            for (var x = 0; x < charts.Width; x++)
            {
                ref readonly var texel = ref texels[y * charts.Width + x];
                if (texel.Miss == float.MaxValue) continue;
                Vector3 around = default, direct = default;
                float count = 0, near = 0;
                for (var dy = -2; dy < 2; dy++)
                    for (var dx = -2; dx < 2; dx++)
                    {
                        int px = x + dx, py = y + dy;
                        if (px < 0 || py < 0 || px >= charts.Width || py >= charts.Height) continue;
                        ref readonly var other = ref texels[py * charts.Width + px];
                        if (other.Miss == float.MaxValue || Vector3.Dot(other.Normal, texel.Normal) < 0.9f
                            || MathF.Abs(Vector3.Dot(other.Place - texel.Place, texel.Normal)) > 0.02f || Vector3.DistanceSquared(other.Place, texel.Place) > 0.25f) continue;
                        around += other.Around;
                        count++;
                        if (Math.Abs(dx) > 1 || Math.Abs(dy) > 1) continue;
                        direct += other.Direct;
                        near++;
                    }
                light[y * charts.Width + x] = direct / near + around / count;
            }
        });
        var most = 0.01f;
        foreach (var l in light) most = MathF.Max(most, MathF.Max(l.X, MathF.Max(l.Y, l.Z)));
        var pixels = new uint[light.Length];
        for (var i = 0; i < pixels.Length; i++)
        {
            var l = Vector3.SquareRoot(light[i] / most) * 255 + new Vector3(0.5f);
            pixels[i] = (uint)l.X | (uint)l.Y << 8 | (uint)l.Z << 16 | 0xFF000000;
        }
        brightest = most;
        return new PixelTexture(charts.Width, charts.Height, pixels) { name = "room light" };
    }

    /// <summary>Light in the open air, for what moves through the room.</summary>
    private LightProbes MakeProbes()
    {
        var bounds = Bounds.Of(vertices);
        var probes = new LightProbes(bounds);
        Parallel.For(0, probes.Count, i =>
        {
            var place = probes.PlaceOf(i);
            Vector3 even = default, x = default, y = default, z = default;
            const int Looks = 64;
            for (var k = 0; k < Looks; k++)
            {
                float height = 1 - 2 * (k + 0.5f) / Looks, around = k * 2.399963f, radius = MathF.Sqrt(1 - height * height);
                var way = new Vector3(radius * MathF.Cos(around), height, radius * MathF.Sin(around));
                Add(Seen(place, way) / Looks, way);
            }
            foreach (var lamp in lamps)
            {
                if (lamp.Live) continue;
                var light = lamp.At(place, Vector3.Zero, out var towards, out var distance);
                if (light.X + light.Y + light.Z > 1e-4f && !tree.Blocked(place, towards, distance - lamp.Radius)) Add(light / 12.57f, towards);
            }
            probes.Set(i, x * 2, y * 2, z * 2, even);

            void Add(Vector3 light, Vector3 way) => (even, x, y, z) = (even + light, x + light * way.X, y + light * way.Y, z + light * way.Z);
        });
        return probes;
    }

    /// <summary>Sets of ways into a half sphere and of points on a lamp. Sixteen neighbouring pixels use different ones that fill each other's gaps.</summary>
    private void MakeDirections()
    {
        for (var set = 0; set < Pattern * Pattern; set++)
        {
            var turn = set * 7 % 16 / 16f;
            for (var i = 0; i < Rays; i++)
            {
                float u = (i + turn) / Rays, around = MathF.Tau * (i * 0.618034f + set * 0.3819f), radius = MathF.Sqrt(u);
                bowls[set * Rays + i] = new(radius * MathF.Cos(around), radius * MathF.Sin(around), MathF.Sqrt(1 - u));
            }
            for (var i = 0; i < LampSpots; i++)
            {
                float height = 1 - 2 * (i + turn) / LampSpots, around = MathF.Tau * (i * 0.618034f + set * 0.3819f), radius = MathF.Sqrt(MathF.Max(0, 1 - height * height));
                spots[set * LampSpots + i] = new(radius * MathF.Cos(around), height, radius * MathF.Sin(around));
            }
        }
    }
}
