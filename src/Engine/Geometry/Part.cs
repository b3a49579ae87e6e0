using System.Numerics;

namespace Tolerance.Engine.Geometry;

/// <summary>Which way the thickness of a plate points.</summary>
public enum Face
{
    Side,  // drawn in x and y, thick across the gun
    Top,   // drawn in x and -z, thick upwards
    Front, // drawn in z and y, thick along the barrel
}

/// <summary>A round piece of glass. A reticle makes it an aiming sight.</summary>
public sealed record Lens(Vector3 Centre, float Radius, bool Reticle);

/// <summary>One interchangeable part: a mesh around its own pivot and the points where other parts attach.</summary>
public sealed class Part(string name)
{
    public string Name { get; } = name;
    public MeshData Mesh { get; } = new();
    public Dictionary<string, Vector3> Sockets { get; } = [];
    public double BuildMilliseconds { get; internal set; }
    public List<Lens> Lenses { get; } = [];
    private Matrix4x4 _place = Matrix4x4.Identity;

    public void Socket(string socket, float x, float y, float z = 0) => Sockets[socket] = Vector3.Transform(new(x, y, z), _place);
    public void Glass(float x, float y, float radius, bool reticle = false) =>
        Lenses.Add(new(Vector3.Transform(new(x, y, 0), _place), radius, reticle));

    /// <summary>Draws a group somewhere else, turned around z (in the side view), then x, then y.</summary>
    public void At(float x, float y, float z, Action draw, float turn = 0, float roll = 0, float yaw = 0)
    {
        var outer = _place;
        const float Radians = MathF.PI / 180;
        _place = Matrix4x4.CreateRotationZ(turn * Radians) * Matrix4x4.CreateRotationX(roll * Radians) *
            Matrix4x4.CreateRotationY(yaw * Radians) * Matrix4x4.CreateTranslation(x, y, z) * outer;
        draw();
        _place = outer;
    }

    public void Add(Surface surface, Substance material, float crease = 50)
    {
        var place = _place;
        if (!place.IsIdentity) surface.Map(p => Vector3.Transform(p, place));
        Mesh.Add(surface, material, crease);
    }

    /// <summary>A plate centred on the gun's middle plane.</summary>
    public void Plate(Substance material, Shape shape, float width, float bevel = 0.6f, params Pocket[] pockets) =>
        Slab(material, shape, -width / 2, width / 2, bevel, Face.Side, pockets);

    /// <summary>A plate between two depths, facing any way.</summary>
    public void Slab(Substance material, Shape shape, float from, float to, float bevel = 0.6f, Face face = Face.Side, params Pocket[] pockets)
    {
        var surface = Solids.Plate(shape, from, to, bevel, pockets);
        if (face == Face.Top) surface.Map(p => new(p.X, p.Z, -p.Y));
        if (face == Face.Front) surface.Map(p => new(p.Z, p.Y, -p.X));
        Add(surface, material);
    }

    /// <summary>The same raised detail on both sides of the gun.</summary>
    public void Cheeks(Substance material, Shape shape, float from, float to, float bevel = 0.5f)
    {
        Slab(material, shape, from, to, bevel);
        Slab(material, shape, -to, -from, bevel);
    }

    public void Wrap(Substance material, Shape section, float length, float thickness, float bevel, params (float, Shape)[] openings) =>
        Add(Solids.Wrap(section, length, thickness, bevel, openings), material, 40);

    public void Lathe(Substance material, string profile, int sides = 0) => Add(Solids.Lathe(profile, sides), material, 40);

    public void Loft(Substance material, float endRound, params Ring[] rings) => Add(Solids.Loft(rings, endRound), material, 60);
}
