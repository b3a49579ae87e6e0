using System.Numerics;

namespace Tolerance.Engine.Geometry;

/// <summary>A piece's motion in its own space: a rotation around its pivot, then a translation. Amount 0 is at rest, 1 is full travel.</summary>
public readonly record struct Travel(Vector3 Shift, Vector3 Axis = default, float Degrees = 0)
{
    public static readonly Travel None = new(Vector3.Zero);

    /// <summary>A translation in millimetres.</summary>
    public static Travel Slide(float x, float y = 0, float z = 0) => new(new(x, y, z));

    /// <summary>A pitch: positive lifts the front end.</summary>
    public static Travel Turn(float degrees) => new(Vector3.Zero, Vector3.UnitZ, degrees);

    /// <summary>A roll around the forward axis: positive moves the top to the right.</summary>
    public static Travel Roll(float degrees) => new(Vector3.Zero, Vector3.UnitX, degrees);

    /// <summary>A yaw: positive moves the front end to the left.</summary>
    public static Travel Swing(float degrees) => new(Vector3.Zero, Vector3.UnitY, degrees);

    public Matrix4x4 At(float amount) =>
        (Degrees == 0 ? Matrix4x4.Identity : Matrix4x4.CreateFromAxisAngle(Axis, Degrees * amount * MathF.PI / 180))
            * Matrix4x4.CreateTranslation(Shift * amount);
}

/// <summary>One rigid mesh of a part, with one finish. Its vertices are relative to its pivot.</summary>
/// <param name="Name">Its role; pieces of the same name move together. Empty for static pieces.</param>
/// <param name="Cover">The separately finished sub-part it belongs to; empty where the part is finished as one.</param>
/// <param name="LocalMatrix">From the piece's space to its parent's, or to the part's.</param>
public sealed record Piece(string Name, string Cover, Piece? Parent, Matrix4x4 LocalMatrix, Travel Travel)
{
    public MeshData Mesh { get; } = new();

    /// <summary>From the piece's space to the part's, with every named piece moved by its amount.</summary>
    public Matrix4x4 PartMatrix(Func<string, float>? amounts = null)
    {
        var own = amounts == null || Name == "" ? LocalMatrix : Travel.At(amounts(Name)) * LocalMatrix;
        return Parent == null ? own : own * Parent.PartMatrix(amounts);
    }
}

/// <summary>An attachment point or marker on a part. It moves with its piece.</summary>
/// <param name="Run">How far an attached part can slide along x from here, as on a rail.</param>
public sealed record Socket(Piece On, Matrix4x4 LocalMatrix, float Run);

/// <summary>A part that comes with another but attaches to a socket of its own.</summary>
public sealed record Companion(string Socket, Part Part, bool Optional);

public enum Glass
{
    Clear,
    Dot,    // shows a reticle at infinity
    Scope,  // shows a magnified view
}

/// <summary>A flat pane across the line of sight, rounded at its corners; a disc when the rounding is half its size.</summary>
public sealed record Lens(Piece On, Matrix4x4 LocalMatrix, float Width, float Height, float Round, Glass Glass)
{
    /// <summary>The pane around its centre, in millimetres, facing backwards.</summary>
    public MeshData ToMesh()
    {
        var mesh = new MeshData();
        var pane = Solids.Plate(Shape.Rect(-Width / 2, -Height / 2, Width, Height, Round), -0.1f, 0.1f, 0);
        mesh.Add(pane.Map(p => new(p.Z, p.Y, -p.X)), new Substance(0xFF202428, 0, 0.05f, Grain.None, Paintable: false));
        return mesh;
    }
}
