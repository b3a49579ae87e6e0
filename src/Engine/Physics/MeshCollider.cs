using System.Numerics;
using System.Runtime.InteropServices;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

/// <summary>The triangles of a thing to bump into, clockwise as seen from outside; shared by all its copies.</summary>
public sealed class CollisionMesh(Vector3[] corners, int[] indices) : IAsset
{
    /// <summary>The form of something that is drawn.</summary>
    public CollisionMesh(Mesh mesh) : this(Array.ConvertAll(mesh.Vertices.ToArray(), static vertex => vertex.Position), mesh.Indices.ToArray()) { }

    private readonly Dictionary<Vector3, VertexSupportMap> hulls = [];
    private readonly Dictionary<Vector3, TriangleMesh> surfaces = [];

    /// <summary>Wrapped tightly, as if in foil: dents and holes are filled.</summary>
    internal VertexSupportMap Hull(Vector3 scale)
    {
        if (hulls.TryGetValue(scale, out VertexSupportMap known)) return known;
        return hulls[scale] = new VertexSupportMap(CollectionsMarshal.AsSpan(ShapeHelper.SampleHull(Scaled(scale), 3)));
    }
    internal TriangleMesh Surface(Vector3 scale)
    {
        if (surfaces.TryGetValue(scale, out TriangleMesh? known)) return known;
        return surfaces[scale] = new TriangleMesh(Scaled(scale), indices, ignoreDegenerated: true);
    }

    private JVector[] Scaled(Vector3 scale) => [.. corners.Select(corner => (JVector)(corner * scale))];
}

/// <summary>
/// The form of a mesh. Standing by itself it may be hollow and dented, and is hit from its front sides; on a <see cref="Rigidbody"/>, or when
/// <see cref="convex"/>, it is the mesh's hull.
/// </summary>
public sealed class MeshCollider : Collider
{
    private CollisionMesh? mesh_;
    private bool convex_;
    public CollisionMesh? mesh { get => mesh_; set { mesh_ = value; Reform(); } }
    public bool convex { get => convex_; set { convex_ = value; Reform(); } }

    internal override void Build(Vector3 scale, ShapeList into)
    {
        if (mesh_ is null) return;
        if (convex_ || attachedRigidbody is not null) { into.Add(new PointCloudShape(mesh_.Hull(scale)), Vector3.Zero); return; }
        TriangleMesh surface = mesh_.Surface(scale);
        for (int i = 0; i < surface.Indices.Length; i++) into.Add(new FaceShape(this, surface, i));
    }
    internal override float SmallestHalfWidth(Vector3 scale)
    {
        if (mesh_ is null) return 0;
        ShapeHelper.CalculateBoundingBox(mesh_.Hull(scale * Units.PerMetre), JQuaternion.Identity, JVector.Zero, out JBoundingBox box);
        Vector3 half = (box.Max - box.Min).ToMetres() / 2;
        return MathF.Min(half.X, MathF.Min(half.Y, half.Z));
    }
}
