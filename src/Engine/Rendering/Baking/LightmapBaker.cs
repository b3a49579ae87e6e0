using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tolerance.Engine.Baking;

/// <summary>
/// Bakes a lightmap and light probes by ray tracing: soft direct shadows and one indirect bounce. Works on plain data, on any thread. Per-ray methods
/// skip tiered compilation, whose call counting on all cores would take longer than the bake.
/// </summary>
internal sealed class LightmapBaker
{
    private const int Rays = 6, Pattern = 4, LightSamples = 4, LightsPerBatch = 64;
    /// <summary>How far outside a triangle bilinear filtering still reads, in texels.</summary>
    private const float Border = 1.5f;

    private struct Texel
    {
        public Vector3 Position, Normal, Albedo, Direct, Mixed, Realtime, Indirect;
        public float Closeness; // to its triangle: 1 inside, 0 if it has none
        public bool Traced; // or else lit like the texels beside it: nothing samples it, or paint or a trim covers it by a few millimetres
    }

    private readonly IReadOnlyList<Mesh> meshes;
    private readonly Vertex[] vertices; // all meshes, concatenated
    private readonly int[] indices;
    private readonly LightmapCharts charts;
    private readonly Vector3[] triangles;
    private readonly DiskCache file;
    private Bvh bvh = null!;
    private Texel[] texels = [];
    private ulong[] visibleLights = []; // per texel, a bit for each light of the batch
    private readonly BakeLight[] lights;
    private readonly Vector3 sky;
    private readonly float nearby; // squared distance within which two texels can share a penumbra
    private readonly Vector3[] hemisphereRays = new Vector3[Rays * Pattern * Pattern], lightOffsets = new Vector3[LightSamples * Pattern * Pattern];

    /// <param name="occluders">Vertices of triangles that only cast shadows.</param>
    /// <param name="sky">Radiance of rays that hit nothing.</param>
    public LightmapBaker(IReadOnlyList<Mesh> meshes, ReadOnlySpan<Vector3> occluders, BakeLight[] lights, Vector3 sky, float texel)
    {
        (this.meshes, this.lights, this.sky, nearby) = (meshes, lights, sky, 9 * texel * texel);
        var allVertices = new List<Vertex>();
        var allIndices = new List<int>();
        foreach (var mesh in meshes)
        {
            foreach (var index in mesh.Indices) allIndices.Add(index + allVertices.Count);
            allVertices.AddRange(mesh.Vertices);
        }
        (vertices, indices) = ([.. allVertices], [.. allIndices]);
        charts = new LightmapCharts(vertices, indices, texel);
        triangles = new Vector3[indices.Length + occluders.Length];
        for (var i = 0; i < indices.Length; i++) triangles[i] = vertices[indices[i]].Position;
        occluders.CopyTo(triangles.AsSpan(indices.Length));
        file = LightmapCache.FileFor(vertices, indices, occluders, lights, sky, texel);
    }

    public BakedLighting Run()
    {
        var bounds = Bounds.Of(vertices);
        var (pixels, probes) = (new uint[charts.Width * charts.Height], new LightProbes(bounds));
        if (!LightmapCache.Read(file, pixels, probes, out var range))
        {
            Bake(pixels, probes, out range);
            LightmapCache.Write(file, pixels, probes, range);
        }
        return new BakedLighting(Split(), new PixelTexture(charts.Width, charts.Height, pixels) { name = "lightmap" }, range, probes, bounds);
    }

    private void Bake(uint[] pixels, LightProbes probes, out float range)
    {
        GenerateSamples();
        bvh = new Bvh(triangles);
        (texels, visibleLights) = (new Texel[pixels.Length], new ulong[pixels.Length]);
        // Charts don't share texels, so they can be rasterised in parallel.
        Parallel.ForEach(charts.Groups(), triangles => { foreach (var t in triangles) Rasterize(t); });
        for (var first = 0; first < lights.Length; first += LightsPerBatch)
        {
            Jobs.For(0, charts.Height, y => { for (var x = 0; x < charts.Width; x++) FindVisibleLights(x, y, first); });
            Jobs.For(0, charts.Height, y => { for (var x = 0; x < charts.Width; x++) GatherDirect(x, y, first); });
        }
        Jobs.For(0, charts.Height, y => { for (var x = 0; x < charts.Width; x++) GatherIndirect(x, y); });
        Jobs.For(0, charts.Height, y => { for (var x = 0; x < charts.Width; x++) if (!texels[y * charts.Width + x].Traced) LightAsBeside(x, y); });
        Encode(pixels, out range);
        BakeProbes(probes);
    }

    /// <summary>The original meshes, with lightmap UVs.</summary>
    private Mesh[] Split()
    {
        var (unwrapped, allIndices) = charts.Unwrap();
        var result = new Mesh[meshes.Count];
        var first = 0;
        for (var i = 0; i < result.Length; i++)
        {
            var own = allIndices.AsSpan(first, meshes[i].Indices.Length).ToArray();
            first += own.Length;
            int low = own.Length > 0 ? own.Min() : 0, high = own.Length > 0 ? own.Max() + 1 : 0; // vertices were emitted in this same order
            for (var k = 0; k < own.Length; k++) own[k] -= low;
            result[i] = new Mesh(meshes[i].name, unwrapped[low..high], own) { ToPattern = meshes[i].ToPattern, Seams = meshes[i].Seams, HasLightmapUv = true };
        }
        return result;
    }

    /// <summary>Stores the surface point for each texel in or near a triangle. Where triangles compete, the closest wins.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Rasterize(int triangle)
    {
        Vector2 a = charts.TexelOf(triangle, 0), b = charts.TexelOf(triangle, 1), c = charts.TexelOf(triangle, 2);
        var area = charts.RectOf(triangle);
        var size = Cross(b - a, c - a);
        if (MathF.Abs(size) < 1e-9f) return;
        Vector2 min = Vector2.Min(a, Vector2.Min(b, c)), max = Vector2.Max(a, Vector2.Max(b, c));
        var border = new Vector3(Vector2.Distance(a, c), Vector2.Distance(a, b), Vector2.Distance(b, c)) * (Border / MathF.Abs(size)); // barycentric
        for (var y = Math.Max(area.Y, (int)min.Y - 2); y <= Math.Min(area.Y + area.Height - 1, (int)max.Y + 2); y++)
            for (var x = Math.Max(area.X, (int)min.X - 2); x <= Math.Min(area.X + area.Width - 1, (int)max.X + 2); x++)
            {
                var p = new Vector2(x + 0.5f, y + 0.5f);
                float u = Cross(p - a, c - a) / size, v = Cross(b - a, p - a) / size;
                // Dilation: texels just outside take the nearest point inside.
                float u2 = Math.Clamp(u, 0, 1), v2 = Math.Clamp(v, 0, 1);
                if (u2 + v2 > 1) (u2, v2) = (u2 / (u2 + v2), v2 / (u2 + v2));
                var closeness = 1 / (1 + Vector2.Distance(p, a + (b - a) * u2 + (c - a) * v2));
                ref var texel = ref texels[y * charts.Width + x];
                texel.Traced |= u > -border.X && v > -border.Y && u + v < 1 + border.Z;
                if (closeness <= texel.Closeness) continue;
                ref readonly var i = ref vertices[indices[triangle * 3]];
                ref readonly var j = ref vertices[indices[triangle * 3 + 1]];
                ref readonly var k = ref vertices[indices[triangle * 3 + 2]];
                texel.Closeness = closeness;
                texel.Position = i.Position + (j.Position - i.Position) * u2 + (k.Position - i.Position) * v2;
                texel.Normal = Vector3.Normalize(i.Normal * (1 - u2 - v2) + j.Normal * u2 + k.Normal * v2);
                texel.Albedo = i.Albedo;
            }

        static float Cross(Vector2 p, Vector2 q) => p.X * q.Y - p.Y * q.X;
    }

    /// <summary>One shadow ray per light and texel, so that only penumbra texels need more.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void FindVisibleLights(int x, int y, int firstLight)
    {
        ref readonly var texel = ref texels[y * charts.Width + x];
        if (!texel.Traced) return;
        ulong found = 0;
        for (var i = firstLight; i < Math.Min(firstLight + LightsPerBatch, lights.Length); i++)
            if (DirectLight(lights[i], texel.Position, texel.Normal, lightOffsets[SampleSetOf(x, y) * LightSamples], skipShadowRay: false) != Vector3.Zero)
                found |= 1ul << (i - firstLight);
        visibleLights[y * charts.Width + x] = found;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void GatherDirect(int x, int y, int firstLight)
    {
        ref var texel = ref texels[y * charts.Width + x];
        if (!texel.Traced) return;
        ulong own = visibleLights[y * charts.Width + x], penumbra = 0;
        for (var py = Math.Max(y - 1, 0); py <= Math.Min(y + 1, charts.Height - 1); py++)
            for (var px = Math.Max(x - 1, 0); px <= Math.Min(x + 1, charts.Width - 1); px++)
            {
                ref readonly var other = ref texels[py * charts.Width + px];
                if (other.Traced && Vector3.DistanceSquared(other.Position, texel.Position) < nearby)
                    penumbra |= own ^ visibleLights[py * charts.Width + px];
            }
        for (var left = own | penumbra; left != 0; left &= left - 1)
        {
            var bit = BitOperations.TrailingZeroCount(left);
            ref readonly var source = ref lights[firstLight + bit];
            var light = Vector3.Zero;
            bool reaches = (own >> bit & 1) != 0, certain = (penumbra >> bit & 1) == 0;
            // The first sample was already traced.
            for (var i = reaches ? 0 : 1; i < LightSamples; i++)
            {
                var offset = lightOffsets[SampleSetOf(x, y) * LightSamples + i];
                light += DirectLight(source, texel.Position, texel.Normal, offset, skipShadowRay: certain || i == 0) / LightSamples;
            }
            if (source.Mode == LightMode.Realtime) texel.Realtime += light;
            else texel.Direct += light;
            if (source.Mode == LightMode.Mixed) texel.Mixed += light;
        }
    }

    /// <param name="skipShadowRay">The light is known to be visible.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Vector3 DirectLight(in BakeLight source, Vector3 position, Vector3 normal, Vector3 offset, bool skipShadowRay)
    {
        if (!source.IsSun && Vector3.DistanceSquared(position, source.Position) > source.Range * source.Range) return Vector3.Zero;
        var from = position + normal * 0.002f;
        var light = source.Sample(from, offset, out var toLight, out var distance);
        var cosine = Vector3.Dot(normal, toLight);
        if (cosine <= 0 || light.X + light.Y + light.Z < 5e-4f) return Vector3.Zero;
        return !skipShadowRay && bvh.AnyHit(from, toLight, distance - source.Radius) ? Vector3.Zero : light * (cosine * 0.318f);
    }

    /// <summary>Interleaved sampling: which sample set a texel uses.</summary>
    private static int SampleSetOf(int x, int y) => y % Pattern * Pattern + x % Pattern;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void GatherIndirect(int x, int y)
    {
        ref var texel = ref texels[y * charts.Width + x];
        if (!texel.Traced) return;
        var n = texel.Normal;
        var right = Vector3.Normalize(Vector3.Cross(MathF.Abs(n.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX, n));
        var up = Vector3.Cross(n, right);
        float trim = 0.005f;
        var above = bvh.ClosestHit(texel.Position + n * 0.002f, n, ref trim);
        texel.Traced = above < 0 || above >= indices.Length / 3 || Vector3.Dot(vertices[indices[above * 3]].Normal, n) <= 0;
        var first = SampleSetOf(x, y) * Rays;
        for (var i = first; i < first + Rays; i++)
            texel.Indirect += TraceRadiance(texel.Position + n * 0.002f,
                right * hemisphereRays[i].X + up * hemisphereRays[i].Y + n * hemisphereRays[i].Z) / Rays;
    }

    /// <summary>For texels that aren't traced. Below a trim it is dark, which would show around it as if the wall were charred.</summary>
    private void LightAsBeside(int x, int y)
    {
        ref var texel = ref texels[y * charts.Width + x];
        Vector3 direct = default, mixed = default, indirect = default;
        int count = 0;
        for (var py = Math.Max(y - 2, 0); py <= Math.Min(y + 2, charts.Height - 1); py++)
            for (var px = Math.Max(x - 2, 0); px <= Math.Min(x + 2, charts.Width - 1); px++)
            {
                ref readonly var other = ref texels[py * charts.Width + px];
                if (!other.Traced || !AreCoplanar(texel, other)) continue;
                (direct, mixed, indirect) = (direct + other.Direct, mixed + other.Mixed, indirect + other.Indirect);
                count++;
            }
        if (count > 0) (texel.Direct, texel.Mixed, texel.Indirect) = (direct / count, mixed / count, indirect / count);
    }

    private static bool AreCoplanar(in Texel texel, in Texel other)
    {
        if (other.Closeness == 0 || Vector3.Dot(other.Normal, texel.Normal) < 0.9f) return false;
        Vector3 way = other.Position - texel.Position;
        return MathF.Abs(Vector3.Dot(way, texel.Normal)) <= 0.02f && way.LengthSquared() <= 0.25f;
    }

    /// <summary>The radiance arriving along a ray.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Vector3 TraceRadiance(Vector3 from, Vector3 direction)
    {
        var distance = 100f;
        var triangle = bvh.ClosestHit(from, direction, ref distance);
        if (triangle < 0) return sky;
        if (triangle >= indices.Length / 3) return Vector3.Zero; // a shadow-only occluder
        var hit = from + direction * distance;
        var corner = triangle * 3;
        var a = vertices[indices[corner]].Position;
        Vector3 ab = vertices[indices[corner + 1]].Position - a, ac = vertices[indices[corner + 2]].Position - a;
        var normal = Vector3.Cross(ab, ac);
        if (Vector3.Dot(normal, direction) > 0) return Vector3.Zero; // a back face
        var size = normal.LengthSquared();
        float u = Vector3.Dot(Vector3.Cross(hit - a, ac), normal) / size, v = Vector3.Dot(Vector3.Cross(ab, hit - a), normal) / size;
        Vector2 pa = charts.TexelOf(triangle, 0), at = pa + (charts.TexelOf(triangle, 1) - pa) * u + (charts.TexelOf(triangle, 2) - pa) * v;
        ref readonly var texel = ref texels[Math.Clamp((int)at.Y, 0, charts.Height - 1) * charts.Width + Math.Clamp((int)at.X, 0, charts.Width - 1)];
        return texel.Albedo * (texel.Direct + texel.Realtime) * 1.35f; // the factor stands in for further bounces
    }

    /// <summary>
    /// Denoises by averaging one period of the sample pattern, then encodes: the square root of light over its range in RGB, the mixed sun's share in
    /// alpha.
    /// </summary>
    private void Encode(uint[] pixels, out float range)
    {
        var light = new Vector3[texels.Length];
        var mixedShares = new float[texels.Length];
        Jobs.For(0, charts.Height, y =>
        {
            for (var x = 0; x < charts.Width; x++)
            {
                ref readonly var texel = ref texels[y * charts.Width + x];
                if (texel.Closeness == 0) continue;
                Vector3 indirect = default, direct = default, mixed = default;
                float count = 0, near = 0;
                for (var dy = -2; dy < 2; dy++)
                    for (var dx = -2; dx < 2; dx++)
                    {
                        int px = x + dx, py = y + dy;
                        if (px < 0 || py < 0 || px >= charts.Width || py >= charts.Height) continue;
                        ref readonly var other = ref texels[py * charts.Width + px];
                        if (!AreCoplanar(texel, other)) continue;
                        indirect += other.Indirect;
                        count++;
                        if (Math.Abs(dx) > 1 || Math.Abs(dy) > 1) continue;
                        direct += other.Direct;
                        mixed += other.Mixed;
                        near++;
                    }
                var all = light[y * charts.Width + x] = direct / near + indirect / count;
                mixedShares[y * charts.Width + x] = Math.Clamp((mixed.X + mixed.Y + mixed.Z) / near / (all.X + all.Y + all.Z + 1e-6f), 0, 1);
            }
        });
        // Brighter than in full sun are only a few spots beside lamps, which would leave too few steps for what lies in the shade.
        const float brightest = 5;
        var peak = 0.01f;
        foreach (var l in light) peak = MathF.Max(peak, Strongest(l));
        peak = MathF.Min(peak, brightest);
        for (var i = 0; i < pixels.Length; i++)
        {
            var l = Vector3.SquareRoot(light[i] / MathF.Max(peak, Strongest(light[i]))) * 255 + new Vector3(0.5f);
            pixels[i] = (uint)l.X | (uint)l.Y << 8 | (uint)l.Z << 16 | (uint)(mixedShares[i] * 255 + 0.5f) << 24;
        }
        range = peak;

        static float Strongest(Vector3 l) => MathF.Max(l.X, MathF.Max(l.Y, l.Z));
    }

    private void BakeProbes(LightProbes probes)
    {
        Jobs.For(0, probes.Count, i =>
        {
            var position = probes.PositionOf(i);
            Vector3 constant = default, x = default, y = default, z = default;
            const int ProbeRays = 64;
            for (var k = 0; k < ProbeRays; k++)
            {
                float height = 1 - 2 * (k + 0.5f) / ProbeRays, azimuth = k * 2.399963f, radius = MathF.Sqrt(1 - height * height);
                var direction = new Vector3(radius * MathF.Cos(azimuth), height, radius * MathF.Sin(azimuth));
                Add(TraceRadiance(position, direction) / ProbeRays, direction);
            }
            foreach (var source in lights)
            {
                if (source.Mode == LightMode.Realtime) continue;
                var light = source.Sample(position, Vector3.Zero, out var toLight, out var distance);
                if (source.Mode == LightMode.Mixed)
                {
                    if (bvh.AnyHit(position, toLight, distance)) probes.MarkShadowed(i);
                    continue;
                }
                if (light.X + light.Y + light.Z <= 1e-4f || bvh.AnyHit(position, toLight, distance - source.Radius)) continue;
                // Right beside a lamp the light is many times that of the space around, which would all be lit like it.
                Add(light * MathF.Min(1, distance * distance / (probes.Reach * probes.Reach)) / 12.57f, toLight);
            }
            probes.Set(i, x * 2, y * 2, z * 2, constant);

            void Add(Vector3 light, Vector3 direction) =>
                (constant, x, y, z) = (constant + light, x + light * direction.X, y + light * direction.Y, z + light * direction.Z);
        });
    }

    /// <summary>Cosine-weighted hemisphere rays and points on an emitter. The sixteen texels of a 4x4 block use complementary sets.</summary>
    private void GenerateSamples()
    {
        for (var set = 0; set < Pattern * Pattern; set++)
        {
            var stratum = set * 7 % 16 / 16f;
            for (var i = 0; i < Rays; i++)
            {
                float u = (i + stratum) / Rays, azimuth = MathF.Tau * (i * 0.618034f + set * 0.3819f), radius = MathF.Sqrt(u);
                hemisphereRays[set * Rays + i] = new(radius * MathF.Cos(azimuth), radius * MathF.Sin(azimuth), MathF.Sqrt(1 - u));
            }
            for (var i = 0; i < LightSamples; i++)
            {
                float height = 1 - 2 * (i + stratum) / LightSamples, radius = MathF.Sqrt(MathF.Max(0, 1 - height * height));
                var azimuth = MathF.Tau * (i * 0.618034f + set * 0.3819f);
                lightOffsets[set * LightSamples + i] = new(radius * MathF.Cos(azimuth), height, radius * MathF.Sin(azimuth));
            }
        }
    }
}
