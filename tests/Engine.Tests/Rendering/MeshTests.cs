/*
 * Checks mesh simplification, chunking and light baking by measuring the resulting geometry.
 * BuildLods returns shared vertices and one index array, in which each level owns the range from
 * First to First + Count; level 0 is the full mesh and the later ones follow the pairs of error
 * and second limit passed in. Test shapes come from Shapes, from Sheet or from a Part, whose
 * millimetres become metres in the mesh. The tests walk the triangles of a level and check area,
 * direction, normals, light or colour. Only the baking test needs a HeadlessGame.
 */
using System.Numerics;
using Tolerance.Engine.Geometry;

namespace Tolerance.Engine.Tests.Rendering;

public class MeshTests
{
    [Fact]
    public void Lods_have_far_fewer_triangles_and_stay_near_the_surface()
    {
        const float Allowed = 0.004f;
        var sphere = Shapes.Sphere(0.5f, 60);
        var (vertices, indices, lods, _) = MeshSimplifier.BuildLods(sphere.Vertices.ToArray(), sphere.Indices.ToArray(), false, false, null, (Allowed, 0.5f));

        Assert.Equal(2, lods.Length);
        Assert.True(lods[1].Count < lods[0].Count / 4, $"{lods[1].Count} of {lods[0].Count}");
        for (var i = lods[1].First; i < lods[1].First + lods[1].Count; i += 3)
        {
            Vector3 a = vertices[indices[i]].Position, b = vertices[indices[i + 1]].Position, c = vertices[indices[i + 2]].Position, middle = (a + b + c) / 3;
            // The middle of a flat triangle lies inside the sphere, so the lower bound is loose,
            // 0.5 - 0.016 = 0.484, and the upper one tight.
            Assert.InRange(middle.Length(), 0.5f - Allowed * 4, 0.501f);
            // The sphere is centred on the origin, so the middle also points outwards and a
            // negative product means the triangle faces inwards. The tiny tolerance admits
            // triangles with almost no area.
            var facing = Vector3.Dot(Vector3.Cross(b - a, c - a), middle);
            Assert.True(facing > -1e-7f, $"a triangle turned over: {facing}");
        }
    }

    [Fact]
    public void Lods_of_an_open_surface_keep_its_boundary()
    {
        var sheet = Sheet(0.01f, static (_, _) => 0);
        var (vertices, indices, lods, _) = MeshSimplifier.BuildLods(sheet.Vertices.ToArray(), sheet.Indices.ToArray(), false, false, null, (0.001f, 0.5f));

        Assert.True(lods[1].Count < lods[0].Count / 4, $"{lods[1].Count} of {lods[0].Count}");
        var area = 0f;
        // Level 1 is the last one here, so its triangles reach to the end of the index array.
        for (var i = lods[1].First; i < indices.Length; i += 3)
        {
            var a = vertices[indices[i]].Position;
            area += Vector3.Cross(vertices[indices[i + 1]].Position - a, vertices[indices[i + 2]].Position - a).Length() / 2;
        }
        // The sheet measures 20 steps of 0.01, so 0.2 by 0.2 is 0.04. A boundary that was cut back
        // would lose area, and folded triangles would add some, as the lengths have no sign.
        Assert.Equal(0.04f, area, 0.0004f);
    }

    [Fact]
    public void Chunks_of_uneven_ground_still_meet_when_they_are_simplified()
    {
        const float Border = 10;
        // The sheet is 20 by 20, so chunks of 10 give four, which meet where X or Z is 10.
        var chunks = Sheet(1, static (x, z) => 0.05f * MathF.Sin(x * 7 + z * 3)).Chunk(Border);
        Assert.Equal(4, chunks.Length);
        // The allowed error of 0.2 exceeds the height of the waves, 0.05, so nothing but a rule
        // about borders keeps the seam vertices in place.
        var simplified = Array.ConvertAll(chunks, static chunk => chunk.Simplify(0.2f, 0.3f));

        Assert.True(simplified.Sum(static chunk => chunk.triangles) < chunks.Sum(static chunk => chunk.triangles) / 2);
        for (var i = 0; i < chunks.Length; i++) Assert.Equal(EdgeOf(chunks[i]), EdgeOf(simplified[i]));

        // Comparing floats exactly works because the grid has whole steps. As a set, the border
        // ignores vertex order and duplicates, which simplification may change.
        static HashSet<Vector3> EdgeOf(Mesh chunk) =>
            [.. chunk.Vertices.ToArray().Select(static vertex => vertex.Position).Where(static at => at.X == Border || at.Z == Border)];
    }

    [Fact]
    public void A_patch_of_colour_on_the_ground_stays_where_it_is_in_every_lod()
    {
        Vector3 middle = new(8, 0, 11);
        var ground = Sheet(1, static (_, _) => 0).Vertices.ToArray();
        // The lowest colour byte is 140 at the middle, 135 one step away and 120 from four steps
        // on. The middle is a grid point, so one vertex has exactly 140.
        for (int i = 0; i < ground.Length; i++) ground[i].Color = 120 + (uint)MathF.Max(0, 20 - 5 * Vector3.Distance(ground[i].Position, middle));
        var (vertices, indices, lods, _) = MeshSimplifier.BuildLods(ground, Sheet(1, static (_, _) => 0).Indices.ToArray(), true, false, null,
            (0.01f, 0.8f), (0.1f, 0.5f));

        Assert.True(lods[^1].Count < lods[0].Count / 2);
        // The search goes through the indices of the level, so the vertex must still be used by a
        // triangle there and not merely remain in the shared array.
        foreach (var lod in lods) Assert.Contains(indices[lod.First..(lod.First + lod.Count)], i => vertices[i].Position == middle && vertices[i].Color == 140);
    }

    /// <summary>
    /// Makes a grid of 21 by 21 vertices. The normals point straight up whatever the height
    /// function returns.
    /// </summary>
    private static Mesh Sheet(float step, Func<float, float, float> height)
    {
        const int Side = 20;
        var vertices = new Vertex[(Side + 1) * (Side + 1)];
        for (int i = 0; i < vertices.Length; i++)
        {
            float x = i % (Side + 1) * step, z = i / (Side + 1) * step;
            vertices[i] = new(new(x, height(x, z), z), Vector3.UnitY, default, new(0xFFBBBBBB, 0, 0.5f));
        }
        // A row has 20 squares but 21 vertices, so the first Select skips the last vertex of each
        // row: square 19 starts at vertex 19, square 20 at vertex 21. Both triangles of a square
        // are wound to face up.
        return new("sheet", vertices, [.. Enumerable.Range(0, Side * Side)
            .Select(static i => i / Side * (Side + 1) + i % Side)
            .SelectMany(static i => new[] { i, i + Side + 1, i + 1, i + 1, i + Side + 1, i + Side + 2 })]);
    }

    [Fact]
    public void A_rounded_box_becomes_a_plain_one_whose_sides_are_lit_as_before()
    {
        const float Half = 0.2f, Rounding = 0.002f;
        var part = new Part("Box");
        part.Slab(new(0xFF808080, 0, 0.5f), Shape.Rect(-200, -200, 400, 400), -200, 200, Rounding * 1000);
        var box = Mesh.From(part.Pieces.Select(static piece => (piece.Mesh, piece.PartMatrix())));
        var (vertices, indices, lods, _) = MeshSimplifier.BuildLods(box.Vertices.ToArray(), box.Indices.ToArray(), false, false, null, (Rounding, 0.9f));

        // Six sides of two triangles each: the rounding must be gone completely.
        Assert.Equal(12, lods[^1].Count / 3);
        foreach (var index in indices.AsSpan(lods[^1].First))
        {
            var side = Vector3.Abs(vertices[index].Normal);
            // A component of 0.95 means at most about 18 degrees off the side's axis. Normals
            // averaged over a corner would have about 0.58 and shade the box like a ball.
            Assert.InRange(MathF.Max(side.X, MathF.Max(side.Y, side.Z)), 0.95f, 1.01f);
            // Every vertex left must be near a corner, whose distance from the centre is the half
            // size times the square root of three, about 1.73.
            Assert.InRange(Vector3.Abs(vertices[index].Position).Length(), (Half - Rounding) * 1.73f, Half * 1.74f);
        }
    }

    [Fact]
    public void Ribs_with_rounded_edges_keep_flat_normals_on_top_in_every_lod()
    {
        var part = new Part("Rib");
        part.Slab(new(0xFF808080, 0, 0.5f), Shape.Rect(-19, -2.5f, 38, 5, 1.5f), 0, 2.2f, 0.9f);
        var rib = Mesh.From(part.Pieces.Select(static piece => (piece.Mesh, piece.PartMatrix())));
        var (vertices, indices, lods, _) = MeshSimplifier.BuildLods(rib.Vertices.ToArray(), rib.Indices.ToArray(), false, false, null,
            (0.0002f, 0.97f), (0.0004f, 0.95f), (0.00065f, 0.94f), (0.001f, 0.95f), (0.0015f, 0.94f));

        Assert.True(lods.Length > 2);
        var top = vertices.MaxBy(static vertex => vertex.Normal.X).Normal;
        foreach (var level in lods.Skip(1))
            for (var i = level.First; i < level.First + level.Count; i += 3)
            {
                var a = vertices[indices[i]].Position;
                var facing = Vector3.Normalize(Vector3.Cross(vertices[indices[i + 1]].Position - a, vertices[indices[i + 2]].Position - a));
                // Only triangles within about 11 degrees of the top are examined, as the sides and
                // the rounding rightly have other normals.
                if (Vector3.Dot(facing, top) < 0.98f) continue;
                foreach (var index in indices.AsSpan(i, 3)) Assert.InRange(Vector3.Dot(vertices[index].Normal, top), 0.89f, 1.01f);
            }
    }

    [Fact]
    public void The_dark_floor_of_a_groove_does_not_darken_the_face_around_it()
    {
        var part = new Part("Magazine");
        part.Plate(new(0xFF808080, 0, 0.5f), Shape.Rect(-30, -176, 60, 176, 1), 22.4f, 2, new Pocket(Shape.Rect(-13, -168, 5, 120, 2), 0.9f, 0));
        var plate = Mesh.From(part.Pieces.Select(static piece => (piece.Mesh, piece.PartMatrix())));
        var (vertices, indices, lods, _) = MeshSimplifier.BuildLods(plate.Vertices.ToArray(), plate.Indices.ToArray(), false, false, null,
            (0.0004f, 0.95f), (0.001f, 0.95f), (0.0015f, 0.94f));

        foreach (var level in lods.Skip(1))
            for (var i = level.First; i < level.First + level.Count; i += 3)
            {
                Vertex a = vertices[indices[i]], b = vertices[indices[i + 1]], c = vertices[indices[i + 2]];
                // The areas are in square metres, so the limit of 0.0002 is 200 mm². Small
                // triangles may span the groove's edge, but on a large one the same contrast would
                // smear the dark floor across the face.
                var area = Vector3.Cross(b.Position - a.Position, c.Position - a.Position).Length() / 2;
                var contrast = MathF.Max(a.Light, MathF.Max(b.Light, c.Light)) - MathF.Min(a.Light, MathF.Min(b.Light, c.Light));
                Assert.False(area > 0.0002f && contrast > 0.3f, $"{area * 1e6f:0} mm² fade by {contrast:0.0} at an error of {level.Error * 1000} mm");
            }
    }

    [Fact]
    public void Simplified_vertices_keep_the_bone_weights_of_their_position()
    {
        var box = new Part("Box");
        box.Slab(new(0xFF808080, 0, 0.5f), Shape.Rect(-200, -200, 400, 400), -200, 200, 2);
        var rigid = Mesh.From(box.Pieces.Select(static piece => (piece.Mesh, piece.PartMatrix())));
        // Each vertex hangs on one bone, 1 above the middle and 0 below, so the right bone can
        // later be told from the position alone.
        var limb = new Mesh("limb", rigid.Vertices.ToArray(), rigid.Indices.ToArray())
        {
            Skin = new([default, default], Array.ConvertAll(rigid.Vertices.ToArray(), static v => new VertexSkin([(v.Position.Y > 0 ? 1 : 0, 1)]))),
        };
        var lighter = limb.Simplify(0.004f, 0.9f);

        // Twelve triangles are a plain box, the least that can keep the shape.
        Assert.InRange(lighter.triangles, 12, limb.triangles / 4);
        for (var i = 0; i < lighter.Vertices.Length; i++) Assert.Equal(lighter.Vertices[i].Position.Y > 0 ? 1 : 0, lighter.Skin!.Vertices[i].Bone(0));
    }

    [Fact]
    public void A_room_is_bright_under_its_lamp_and_dark_under_a_table()
    {
        using var game = new HeadlessGame();
        var lamp = new SceneObject("Lamp").AddComponent<Light>();
        lamp.transform.position = new(0, 2, 0);
        (lamp.baked, lamp.intensity, lamp.range) = (true, 10, 20);
        // The lamp is 2 high and the table 0.5, so the shadow reaches 0.4 * 2 / 1.5, about 0.53,
        // from the centre. The point at X = 1 is therefore lit.
        var room = BakedLighting.Bake([Shapes.Floor(3, 0), Shapes.Floor(0.4f, 0.5f)], lamp.sceneObject, Vector3.Zero, 0.1f);

        Assert.Equal(["floor", "floor"], room.meshes.Select(m => m.name));
        float under = Brightness(0, 0), beside = Brightness(1, 0), corner = Brightness(2.8f, 2.8f);
        Assert.True(beside > under * 4, $"under the table {under}, beside it {beside}");
        Assert.True(beside > corner * 2, $"in the corner {corner}");

        float Brightness(float x, float z)
        {
            // The floor is one quad, so positions map linearly to the lightmap.
            var floor = room.meshes[0].Vertices;
            // This relies on the corner order of Shapes.Floor: from vertex 0, vertex 3 lies along
            // X and vertex 1 along Z.
            Vector2 origin = LightmapUv(floor[0]), across = LightmapUv(floor[3]) - origin, along = LightmapUv(floor[1]) - origin;
            var at = origin + across * ((x + 3) / 6) + along * ((z + 3) / 6);
            var pixel = room.Texture.Pixels[(int)(at.Y * room.Texture.height) * room.Texture.width + (int)(at.X * room.Texture.width)];
            // Only the lowest byte is read, and squaring it makes the ratios above compare light
            // rather than stored values: half the byte counts as a quarter.
            return MathF.Pow((pixel & 255) / 255f, 2);
        }

        // Both coordinates are packed into one number, U in the low 16 bits and V in the high
        // ones, with 65535 standing for 1.
        static Vector2 LightmapUv(Vertex vertex) => new((vertex.LightmapUv & 0xFFFF) / 65535f, (vertex.LightmapUv >> 16) / 65535f);
    }
}
