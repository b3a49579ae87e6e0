using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

/// <summary>The solver's form of a collider, placed on its body. It knows whose it is.</summary>
internal sealed class PlacedShape(Collider owner, RigidBodyShape form, Vector3 place, Quaternion turn)
    : TransformedShape(form, place, JMatrix.CreateFromQuaternion(turn))
{
    public readonly Collider Owner = owner;
    /// <summary>Place and turn in the collider's own frame; the body's frame may lie elsewhere.</summary>
    public readonly Vector3 Place = place;
    public readonly Quaternion Turn = turn;

    // The general cast works by approach; the forms' own are exact.
    public override bool LocalRayCast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        JMatrix turned = Transformation;
        JVector from = JVector.TransposedTransform(origin - Translation, turned), along = JVector.TransposedTransform(direction, turned);
        bool hit = OriginalShape.LocalRayCast(from, along, out normal, out lambda);
        normal = JVector.Transform(normal, turned);
        return hit;
    }
}

/// <summary>One triangle of a standing mesh.</summary>
internal sealed class FaceShape(MeshCollider owner, TriangleMesh mesh, int index) : TriangleShape(mesh, index)
{
    public readonly Collider Owner = owner;
}

/// <summary>Gathers the forms of one collider.</summary>
internal sealed class ShapeList(Collider owner)
{
    public readonly List<RigidBodyShape> Shapes = [];
    public void Add(FaceShape face) => Shapes.Add(face);
    public void Add(RigidBodyShape form, Vector3 place) => Add(form, place, Quaternion.Identity);
    public void Add(RigidBodyShape form, Vector3 place, Quaternion turn) => Shapes.Add(new PlacedShape(owner, form, place, turn));

    public static Collider OwnerOf(object shape) => shape is PlacedShape placed ? placed.Owner : ((FaceShape)shape).Owner;
}
