using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Rooms;

/// <summary>
/// Modelling helpers for rooms and furniture, in centimetres: x right, y up, z away from the player. Edges are not bevelled, since walls and furniture have no
/// specular highlights.
/// </summary>
internal static class RoomBuilder
{
    /// <summary>
    /// Builds a room's meshes, colliders and lightmaps. Triangles that face away from every "Player Start" and "Trail" marker only cast baked shadows and are
    /// not rendered. Add the markers first; without any, nothing is culled.
    /// </summary>
    /// <param name="mirrored">The floor will reflect, so faces seen from below are kept too.</param>
    public static void Build(SceneObject room, Vector3 sky, float texel, bool mirrored,
        params ReadOnlySpan<(string Name, Action<Part> Draw, PhysicsMaterial Surface)> portions)
    {
        var eyes = Viewpoints(room, mirrored);
        var seen = new List<Mesh>();
        var shades = new List<Mesh>();
        foreach (var (name, draw, surface) in portions)
        {
            var part = new Part(name);
            draw(part);
            var whole = Mesh.FromRoom(part);
            var solid = new SceneObject(name + " Solid", room.transform).AddComponent<MeshCollider>();
            (solid.mesh, solid.sharedMaterial) = (new CollisionMesh(whole), surface);
            // A reflective floor must not keep its underside, which would show through.
            var (visible, hidden) = SplitByFacing(whole, name == "Floor" ? eyes.FindAll(static eye => eye.Y > 0) : eyes);
            seen.Add(new Mesh(name, whole.Vertices.ToArray(), visible));
            shades.Add(new Mesh(name, whole.Vertices.ToArray(), hidden));
        }
        // Catches whatever falls out through an opening.
        var bounds = seen.Select(static mesh => mesh.bounds).Aggregate(static (a, b) => a.Including(b));
        var ground = new SceneObject("Ground", room.transform).AddComponent<BoxCollider>();
        (ground.center, ground.size) = (bounds.Center with { Y = bounds.Min.Y - 0.5f }, new(bounds.Size.X + 20, 1, bounds.Size.Z + 20));
        BakedLighting.Bake(seen, room, sky, texel, shades).AddTo(room, Props.Room);
    }

    private static List<Vector3> Viewpoints(SceneObject room, bool mirrored)
    {
        var eyes = new List<Vector3>();
        for (var i = 0; i < room.transform.childCount; i++)
        {
            var marker = room.transform.GetChild(i);
            if (marker.sceneObject.name is not "Player Start" && !marker.sceneObject.name.StartsWith("Trail", StringComparison.Ordinal)) continue;
            foreach (var height in mirrored ? (ReadOnlySpan<float>)[1.3f, 1.8f, -1.3f, -1.8f] : [1.3f, 1.8f])
                foreach (var offset in (ReadOnlySpan<float>)[-0.3f, 0.3f]) eyes.Add(marker.localPosition + new Vector3(offset, height, offset));
        }
        return eyes;
    }

    /// <summary>
    /// Splits triangles into those that face at least one viewpoint and the rest. A plane facing away from both ends of a path faces away from all of it.
    /// </summary>
    public static (int[] Visible, int[] Hidden) SplitByFacing(Mesh mesh, List<Vector3> eyes)
    {
        if (eyes.Count == 0) return (mesh.Indices.ToArray(), []);
        List<int> visible = [], hidden = [];
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            var triangle = mesh.Indices.Slice(i, 3);
            Vector3 a = mesh.Vertices[triangle[0]].Position,
                normal = Vector3.Cross(mesh.Vertices[triangle[1]].Position - a, mesh.Vertices[triangle[2]].Position - a);
            (eyes.Exists(eye => Vector3.Dot(normal, eye - a) > 0) ? visible : hidden).AddRange(triangle);
        }
        return ([.. visible], [.. hidden]);
    }

    /// <summary>A box from its near lower left corner.</summary>
    public static void Block(this Part part, Substance material, float x, float y, float z, float width, float height, float depth)
    {
        var surface = new Surface();
        float far = -z - depth, near = -z, right = x + width, top = y + height;
        // 0 to 3 far, 4 to 7 near; each counter-clockwise from the lower left.
        Point[] c =
        [
            At(x, y, far), At(right, y, far), At(right, top, far), At(x, top, far),
            At(x, y, near), At(right, y, near), At(right, top, near), At(x, top, near),
        ];
        surface.Quad(c[4], c[5], c[6], c[7]); // near
        surface.Quad(c[1], c[0], c[3], c[2]); // far
        surface.Quad(c[0], c[4], c[7], c[3]); // left
        surface.Quad(c[5], c[1], c[2], c[6]); // right
        surface.Quad(c[7], c[6], c[2], c[3]); // top
        surface.Quad(c[0], c[1], c[5], c[4]); // underneath
        part.Add(surface, material);

        static Point At(float x, float y, float z) => new(new(x, y, z));
    }

    /// <summary>Two-tone acoustic slats along a side wall at x; the sign of side says which wall.</summary>
    public static void Slats(this Part part, Substance light, Substance dark, float x, int side, float y, float z, float height, float length, float slat = 9)
    {
        part.Block(dark, side < 0 ? x : x - 5, y, z, 5, height, length);
        for (var at = z + 2; at < z + length - slat * 0.6f; at += slat)
            part.Block(light, side < 0 ? x + 5 : x - 7.5f, y + 2, at, 2.5f, height - 4, slat * 0.6f);
    }

    /// <summary>A box centred on x and z, standing on y.</summary>
    public static void Post(this Part part, Substance material, float x, float y, float z, float width, float height, float depth) =>
        part.Block(material, x - width / 2, y, z - depth / 2, width, height, depth);

    /// <summary>Extrudes a front-view outline; its near face is at z.</summary>
    public static void Sheet(this Part part, Substance material, Shape shape, float z, float thickness) => part.Slab(material, shape, -z - thickness, -z, 0);

    /// <summary>Extrudes a side-view outline (z to the right); its right face is at x.</summary>
    public static void SideSheet(this Part part, Substance material, Shape shape, float x, float thickness) =>
        part.At(x, 0, 0, () => part.Slab(material, shape, -thickness, 0, 0), yaw: 90);

    /// <summary>Extrudes a top-view outline (z up); its top face is at y.</summary>
    public static void Floor(this Part part, Substance material, Shape shape, float y, float thickness = 10) =>
        part.Slab(material, shape, y - thickness, y, 0, Face.Top);

    /// <summary>An upright lathed shape; its profile runs from the floor up.</summary>
    public static void UprightLathe(this Part part, Substance material, float x, float y, float z, string profile, int sides = 16) =>
        part.At(x, y, -z, () => part.Lathe(material, profile, sides), turn: 90);

    /// <summary>Builds a group at a position, rotated clockwise as seen from above.</summary>
    public static void Put(this Part part, float x, float y, float z, float degrees, Action draw) => part.At(x, y, -z, draw, yaw: -degrees);

    /// <summary>Letters on a wall that faces the player.</summary>
    public static void Sign(this Part part, Substance material, string text, float x, float y, float z, float height)
    {
        var shape = Lettering.Write(text, height);
        part.At(x, y, 0, () => part.Sheet(material, shape, z, 0.3f));
    }

    /// <summary>
    /// Fakes a planar reflection: makes the mesh called "Floor" translucent and adds a mirrored copy of the static room and its emissive lamps below it. Call
    /// last; dynamic objects are not reflected.
    /// </summary>
    public static void AddFloorReflection(SceneObject room, float amount)
    {
        foreach (var renderer in room.GetComponentsInChildren<MeshRenderer>(includeInactive: true))
        {
            if (renderer.mesh is not { } mesh || renderer.sharedMaterial is not { } material
                || (renderer.bakedLighting == null && material.shader != Shader.unlit)) continue;
            if (mesh.name == "Floor")
            {
                // Transparent meshes are sorted back to front. An unused vertex overhead stretches the floor's bounds around the camera, so that it is drawn
                // before glass and smoke.
                Vertex above = mesh.Vertices[0];
                above.Position.Y = 4;
                renderer.mesh = new Mesh(mesh.name, [.. mesh.Vertices, above], mesh.Indices.ToArray(), hasUv: true);
                renderer.sharedMaterial = new Material(material) { color = new(1, 1, 1, 1 - amount) };
                continue;
            }
            Vertex[] vertices = mesh.Vertices.ToArray();
            int[] indices = mesh.Indices.ToArray();
            foreach (ref Vertex vertex in vertices.AsSpan()) vertex.Position.Y = -vertex.Position.Y;
            for (var i = 0; i < indices.Length; i += 3) (indices[i + 1], indices[i + 2]) = (indices[i + 2], indices[i + 1]);
            var mirrored = new SceneObject(mesh.name + " Mirrored", room.transform).AddComponent<MeshRenderer>();
            (mirrored.mesh, mirrored.bakedLighting, mirrored.sharedMaterial) =
                (new Mesh(mesh.name, vertices, indices, hasUv: true), renderer.bakedLighting, material);
            (mirrored.castShadows, mirrored.lightLayers) = (false, 0);
        }
    }

    /// <summary>A named marker with the position and heading of a target, a prop or the player.</summary>
    public static Transform AddMarker(SceneObject room, string name, float x, float y, float z, float degrees = 0)
    {
        var marker = new SceneObject(name, room.transform).transform;
        (marker.localPosition, marker.localRotation) = (new(x, y, z), Angles.ToRotation(0, degrees, 0));
        return marker;
    }
}
