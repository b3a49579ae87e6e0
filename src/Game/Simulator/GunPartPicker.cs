/*
 * Finds which gun part a pointer position hits, by testing a camera ray against mesh triangles.
 * The constructor lists the gun's meshes once, each with the parts that carry it, so a changed gun
 * needs a new picker. Find tries the exact pointer and then a ring around it; each try keeps the
 * nearest mesh hit and returns that mesh's first interactable part.
 */
using System.Numerics;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Picks the gun part under the pointer by raycasting against the rendered triangles.</summary>
internal sealed class GunPartPicker
{
    private const float PickRadius = 11; // pixels at a height of 1080
    private static readonly Vector2[] SampleDirections =
        [.. Enumerable.Range(0, 8).Select(i => new Vector2(MathF.Cos(i * MathF.PI / 4), MathF.Sin(i * MathF.PI / 4)))];

    private readonly List<(MeshRenderer Shape, GunSimulatorCollider[] Parts)> shapes = [];

    public GunPartPicker(GunObject gun, IReadOnlyList<GunSimulatorCollider> parts)
    {
        foreach (MeshRenderer shape in gun.sceneObject.GetComponentsInChildren<MeshRenderer>())
        {
            if (shape.mesh is null) continue;
            // Collect the mesh's moving ancestors, innermost first.
            var carriers = new List<GunSimulatorCollider>();
            for (Transform? node = shape.transform; node is not null && node != gun.transform; node = node.parent)
                if (node.sceneObject.GetComponent<MovingPiece>() is { } piece)
                    foreach (GunSimulatorCollider part in parts) if (part.move == piece.move) carriers.Add(part);
            // A mesh that no part carries is kept with an empty list, so that it still blocks the
            // parts behind it.
            shapes.Add((shape, [.. carriers]));
        }
    }

    /// <summary>The interactable part under the pointer. On a miss, samples a ring around it so that small parts are easy to hit.</summary>
    public GunSimulatorCollider? Find(Camera view, Vector2 pointer, out Vector3 at)
    {
        if (FindAt(view, pointer, out at) is { } exact) return exact;
        // The first direction that hits wins, not the closest part. The radius scales with the
        // screen: 11 pixels at a height of 1080, 22 at 2160.
        foreach (Vector2 direction in SampleDirections)
            if (FindAt(view, pointer + direction * (PickRadius * Screen.height / 1080), out at) is { } near) return near;
        return null;
    }

    private GunSimulatorCollider? FindAt(Camera view, Vector2 pointer, out Vector3 at)
    {
        Ray ray = view.ScreenPointToRay(pointer);
        GunSimulatorCollider[] hit = [];
        float nearest = float.MaxValue;
        foreach ((MeshRenderer shape, GunSimulatorCollider[] parts) in shapes)
            if (shape.IsAlive() && shape.sceneObject.activeInHierarchy && RaycastMesh(ray, shape) is var distance && distance < nearest)
                (nearest, hit) = (distance, parts);
        // When nothing was hit, this point is meaningless; use it only with a returned part.
        at = ray.At(nearest);
        // Innermost first: if a part can't be worked now, the press goes to the one that carries
        // it.
        foreach (GunSimulatorCollider part in hit) if (part.interactable) return part;
        return null;
    }

    private static float RaycastMesh(Ray ray, MeshRenderer shape)
    {
        Matrix4x4 toShape = shape.transform.worldToLocal;
        // The direction isn't normalized again, so distances stay in units of the world ray and
        // compare between meshes of any scale.
        Vector3 from = Vector3.Transform(ray.Origin, toShape), direction = Vector3.TransformNormal(ray.Direction, toShape);
        Mesh mesh = shape.mesh!;
        if (!IntersectsBounds(from, direction, mesh.bounds)) return float.MaxValue;
        float nearest = float.MaxValue;
        var vertices = mesh.Vertices;
        var indices = mesh.Indices;
        for (int i = 0; i + 2 < indices.Length; i += 3)
        {
            Vector3 a = vertices[indices[i]].Position, ab = vertices[indices[i + 1]].Position - a, ac = vertices[indices[i + 2]].Position - a;
            Vector3 side = Vector3.Cross(direction, ac);
            float determinant = Vector3.Dot(ab, side);
            // The ray runs parallel to the triangle, or the triangle has no area. Abs lets both
            // faces count.
            if (MathF.Abs(determinant) < 1e-12f) continue;
            Vector3 to = from - a;
            float u = Vector3.Dot(to, side) / determinant;
            if (u is < 0 or > 1) continue;
            Vector3 up = Vector3.Cross(to, ab);
            float v = Vector3.Dot(direction, up) / determinant;
            if (v < 0 || u + v > 1) continue;
            float distance = Vector3.Dot(ac, up) / determinant;
            if (distance > 0 && distance < nearest) nearest = distance;
        }
        return nearest;
    }

    private static bool IntersectsBounds(Vector3 from, Vector3 direction, Bounds box)
    {
        Vector3 a = (box.Min - from) / direction, b = (box.Max - from) / direction, low = Vector3.Min(a, b), high = Vector3.Max(a, b);
        // The ray must enter all three slabs before it leaves any: entries 2, 3, 1 and exits 4, 5,
        // 6 overlap from 3 to 4.
        return MathF.Max(low.X, MathF.Max(low.Y, low.Z)) <= MathF.Min(high.X, MathF.Min(high.Y, high.Z));
    }
}
