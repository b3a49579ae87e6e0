/*
 * Supplies mesh geometry to the solver in two forms: a convex hull as a single shape, or one shape
 * per triangle. MeshCollider.Build chooses the form and asks CollisionMesh for it at the given
 * scale. CollisionMesh builds each on first request and keeps it, so colliders with the same mesh
 * and scale share the result.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

/// <summary>Collision triangles, clockwise as seen from outside; shared between clones.</summary>
public sealed class CollisionMesh(Vector3[] vertices, int[] indices) : IAsset
{
    /// <summary>Uses the triangles of a render mesh.</summary>
    public CollisionMesh(Mesh mesh) : this(Array.ConvertAll(mesh.Vertices.ToArray(), static vertex => vertex.Position), mesh.Indices.ToArray()) { }

    /// <summary>
    /// Keyed by exact scale, since Thicken adds a fixed thickness and one hull cannot simply be
    /// rescaled into another. The source arrays must not change once a result is cached.
    /// </summary>
    private readonly Dictionary<Vector3, VertexSupportMap> hulls = [];
    private readonly Dictionary<Vector3, TriangleMesh> surfaces = [];

    /// <summary>The convex hull, cached per scale.</summary>
    internal VertexSupportMap Hull(Vector3 scale)
    {
        if (hulls.TryGetValue(scale, out VertexSupportMap known)) return known;
        return hulls[scale] = new VertexSupportMap(CollectionsMarshal.AsSpan(ShapeHelper.SampleHull(Thicken(Scaled(scale)), 3)));
    }

    /// <summary>Thickens a flat, linear or single-point set of vertices: a dynamic body needs volume.</summary>
    private static JVector[] Thicken(JVector[] vertices)
    {
        const float Thickness = 0.01f * SolverUnits.PerMetre;
        if (vertices.Length == 0) vertices = [JVector.Zero];
        JVector start = vertices[0], along = JVector.Zero, across = JVector.Zero;
        // The longest arm from the first vertex gives the main direction; a set smaller than the
        // thickness falls back to X below.
        foreach (JVector vertex in vertices) if ((vertex - start).LengthSquared() > along.LengthSquared()) along = vertex - start;
        if (along.Length() < Thickness) along = JVector.UnitX;
        JVector.NormalizeInPlace(ref along);
        // Finds the vertex farthest from the line along that direction. The var patterns match any
        // value and only name the intermediate results.
        foreach (JVector vertex in vertices)
            if (vertex - start is var arm && arm - along * JVector.Dot(arm, along) is var perpendicular
                && perpendicular.LengthSquared() > across.LengthSquared())
                across = perpendicular;
        if (across.Length() < Thickness) across = MathHelper.CreateOrthonormal(along);
        JVector.NormalizeInPlace(ref across);
        JVector up = along % across;
        // One vertex more than 0.005 m off the plane is enough to count as volume, and the set is
        // returned unchanged.
        if (Array.Exists(vertices, vertex => MathF.Abs(JVector.Dot(vertex - start, up)) > Thickness / 2)) return vertices;
        // Four alternate corners of a cube, a tetrahedron around each vertex: a flat quad's 4
        // points become 16, spanning 0.01 m across its plane.
        JVector[] offsets = [up + across + along, up - across - along, -up + across - along, -up - across + along];
        return [.. vertices.SelectMany(vertex => offsets.Select(offset => vertex + offset * (Thickness / 2)))];
    }
    internal TriangleMesh Surface(Vector3 scale)
    {
        if (surfaces.TryGetValue(scale, out TriangleMesh? known)) return known;
        return surfaces[scale] = new TriangleMesh(Scaled(scale), indices, ignoreDegenerated: true);
    }

    private JVector[] Scaled(Vector3 scale) => [.. vertices.Select(vertex => (JVector)(vertex * scale))];
}

/// <summary>
/// A mesh collider. A static one may be concave and is one-sided; on a <see cref="Rigidbody"/>, or when <see cref="convex"/>, it uses the mesh's convex hull.
/// </summary>
public sealed class MeshCollider : Collider
{
    private CollisionMesh? mesh_;
    private bool convex_;
    public CollisionMesh? mesh { get => mesh_; set { mesh_ = value; InvalidateShapes(); } }
    public bool convex { get => convex_; set { convex_ = value; InvalidateShapes(); } }

    internal override void Build(Vector3 scale, ShapeList into)
    {
        if (mesh_ is null) return;
        // Being attached to a rigidbody forces the hull even when convex is false.
        if (convex_ || attachedRigidbody is not null) { into.Add(new PointCloudShape(mesh_.Hull(scale)), Vector3.Zero); return; }
        TriangleMesh surface = mesh_.Surface(scale);
        // Counts the surface's own triangles, because degenerate ones from the source indices are
        // left out.
        for (int i = 0; i < surface.Indices.Length; i++) into.Add(new FaceShape(this, surface, i));
    }
    internal override float SmallestHalfWidth(Vector3 scale)
    {
        if (mesh_ is null) return 0;
        // Measures the hull even for a concave static mesh, in solver units and unrotated, then
        // converts to metres. Thickening keeps a flat, axis-aligned mesh at about 0.005 rather
        // than 0.
        ShapeHelper.CalculateBoundingBox(mesh_.Hull(scale * SolverUnits.PerMetre), JQuaternion.Identity, JVector.Zero, out JBoundingBox box);
        Vector3 half = (box.Max - box.Min).ToMetres() / 2;
        return MathF.Min(half.X, MathF.Min(half.Y, half.Z));
    }
}
