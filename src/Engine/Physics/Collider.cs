using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

/// <summary>A form that things bump into. It moves with the nearest <see cref="Rigidbody"/> above it, or stands by itself.</summary>
public abstract class Collider : Component
{
    private static int made;

    private bool trigger;
    [NotCloned] internal readonly int Id = ++made;
    /// <summary>Counts the times it came into play, so that news about an earlier life can be told apart.</summary>
    [NotCloned] internal int Life;
    [NotCloned] internal Body? Body;
    [NotCloned] private Body? ownBody;
    [NotCloned] internal RigidBodyShape[]? Shapes;
    [NotCloned] internal Vector3 BuiltScale;
    /// <summary>Where it sits on its body, if that is another object's, and the last movement that was noticed.</summary>
    [NotCloned] internal Vector3 PlaceOnBody;
    [NotCloned] internal Quaternion TurnOnBody;
    [NotCloned] internal int SeenVersion;

    /// <summary>The surface, shared by all of its kind.</summary>
    public PhysicsMaterial? sharedMaterial;
    internal PhysicsMaterial Surface => sharedMaterial ?? PhysicsMaterial.Default;

    /// <summary>A trigger stops nothing; it only tells who is inside.</summary>
    public bool isTrigger { get => trigger; set { if (trigger == value) return; trigger = value; Reform(); } }
    public Rigidbody? attachedRigidbody => Body?.Owner ?? GetComponentInParent<Rigidbody>(includeInactive: true);
    public Bounds bounds
    {
        get
        {
            Physics.Simulation.Sync();
            if (Shapes is null || Body is null) return new(transform.position, transform.position);
            JBoundingBox all = JBoundingBox.SmallBox;
            foreach (RigidBodyShape shape in Shapes)
            {
                shape.CalculateBoundingBox(Body.Solver.Data.Orientation, Body.Solver.Data.Position, out JBoundingBox box);
                JBoundingBox.CreateMerged(all, box, out all);
            }
            return new(all.Min, all.Max);
        }
    }

    /// <summary>The forms, in the object's own turned frame, with its scale worked in.</summary>
    internal abstract void Build(Vector3 scale, ShapeList into);
    internal virtual float SmallestHalfWidth(Vector3 scale) => 0;

    protected override void OnEnable()
    {
        Life++;
        Home();
    }
    protected override void OnDisable() => Leave();
    protected override void OnDestroy() { ownBody?.Remove(); ownBody = null; }

    /// <summary>Joins the body that carries this collider now.</summary>
    internal void Home()
    {
        Rigidbody? carrier = GetComponentInParent<Rigidbody>(includeInactive: true);
        Body home = carrier?.Body ?? (ownBody ??= new Body(transform, null));
        if (home == Body) return;
        Leave();
        Body = home;
        home.Colliders.Add(this);
        home.MarkStale();
    }

    private void Leave()
    {
        if (Body is null) return;
        Body.Colliders.Remove(this);
        Body.MarkStale();
        Body = null;
    }

    /// <summary>Has the forms made anew after a change of size or kind.</summary>
    protected void Reform()
    {
        Shapes = null;
        Life++;
        Body?.MarkStale();
    }
}

public sealed class BoxCollider : Collider
{
    private Vector3 center_, size_ = Vector3.One;
    public Vector3 center { get => center_; set { center_ = value; Reform(); } }
    public Vector3 size { get => size_; set { size_ = value; Reform(); } }

    internal override void Build(Vector3 scale, ShapeList into) =>
        into.Add(new BoxShape(Vector3.Max(Vector3.Abs(size_ * scale), new(0.0005f))), center_ * scale);
    internal override float SmallestHalfWidth(Vector3 scale)
    {
        Vector3 half = Vector3.Abs(size_ * scale) / 2;
        return MathF.Min(half.X, MathF.Min(half.Y, half.Z));
    }
}

public sealed class SphereCollider : Collider
{
    private Vector3 center_;
    private float radius_ = 0.5f;
    public Vector3 center { get => center_; set { center_ = value; Reform(); } }
    public float radius { get => radius_; set { radius_ = value; Reform(); } }

    internal override void Build(Vector3 scale, ShapeList into) => into.Add(new SphereShape(SmallestHalfWidth(scale)), center_ * scale);
    internal override float SmallestHalfWidth(Vector3 scale)
    {
        Vector3 widths = Vector3.Abs(scale);
        return MathF.Max(radius_ * MathF.Max(widths.X, MathF.Max(widths.Y, widths.Z)), 0.0005f);
    }
}

/// <summary>A cylinder with round ends.</summary>
public sealed class CapsuleCollider : Collider
{
    private Vector3 center_;
    private float radius_ = 0.5f, height_ = 2;
    private int direction_ = 1;
    public Vector3 center { get => center_; set { center_ = value; Reform(); } }
    public float radius { get => radius_; set { radius_ = value; Reform(); } }
    /// <summary>From end to end, round ends included.</summary>
    public float height { get => height_; set { height_ = value; Reform(); } }
    /// <summary>The axis it lies along: 0 is x, 1 is y, 2 is z.</summary>
    public int direction { get => direction_; set { direction_ = value; Reform(); } }

    internal override void Build(Vector3 scale, ShapeList into)
    {
        float width = SmallestHalfWidth(scale), length = MathF.Max(height_ * MathF.Abs(scale[direction_]) - 2 * width, 0.0005f);
        Quaternion along = direction_ switch
        {
            0 => Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -MathF.PI / 2),
            2 => Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2),
            _ => Quaternion.Identity,
        };
        into.Add(new CapsuleShape(width, length), center_ * scale, along);
    }
    internal override float SmallestHalfWidth(Vector3 scale)
    {
        Vector3 widths = Vector3.Abs(scale);
        return MathF.Max(radius_ * MathF.Max(widths[(direction_ + 1) % 3], widths[(direction_ + 2) % 3]), 0.0005f);
    }
}
