using System.Numerics;

namespace Tolerance.Engine.Geometry;

/// <summary>The plane in which a plate is drawn. Model axes: x forward, y up, z sideways.</summary>
public enum Face
{
    Side,  // drawn in x and y, extruded sideways
    Top,   // drawn in x and -z, extruded upwards
    Front, // drawn in z and y, extruded forwards
}

/// <summary>One interchangeable part of a model: its pieces, its sockets for other parts, and its lenses.</summary>
public sealed class Part
{
    private readonly List<Piece> pieces = [];
    private readonly Dictionary<string, Socket> sockets = [];
    private readonly List<Lens> lenses = [];
    private readonly List<Companion> companions = [];
    private readonly Dictionary<string, Part> adapters = [];
    private readonly bool hasBareBores;
    private Matrix4x4 frame = Matrix4x4.Identity;
    private Piece piece;

    /// <param name="hasBareBores">Whether paint stops at the mouth of a bore.</param>
    public Part(string name, bool hasBareBores = false)
    {
        (Name, this.hasBareBores) = (name, hasBareBores);
        pieces.Add(piece = new("", "", null, Matrix4x4.Identity, Travel.None));
    }

    public string Name { get; }
    /// <summary>The first is the root piece, which holds all geometry not in another; it may be empty.</summary>
    public IReadOnlyList<Piece> Pieces => pieces;
    public IReadOnlyDictionary<string, Socket> Sockets => sockets;
    public IReadOnlyList<Lens> Lenses => lenses;
    /// <summary>Extra parts that are added and removed with this one but attach to other sockets.</summary>
    public IReadOnlyList<Companion> Companions => companions;
    /// <summary>Geometry shown only while something is attached to the socket, such as a mounting bracket.</summary>
    public IReadOnlyDictionary<string, Part> Adapters => adapters;
    public int Triangles => Pieces.Sum(p => p.Mesh.Triangles) + Companions.Sum(c => c.Part.Triangles);

    /// <summary>Adds a separately animated piece with its pivot at this point.</summary>
    public void Moving(string name, float x, float y, Travel travel, Action draw) => At(x, y, 0, () => Begin(name, piece.Cover, travel, draw));

    /// <summary>Adds a piece that takes its own finish.</summary>
    public void Covered(string cover, Action draw) => Begin("", cover, Travel.None, draw);

    private void Begin(string name, string cover, Travel travel, Action draw)
    {
        var (outer, outerFrame) = (piece, frame);
        pieces.Add(piece = new(name, cover, outer, outerFrame, travel));
        frame = Matrix4x4.Identity;
        draw();
        (piece, frame) = (outer, outerFrame);
    }

    /// <summary>Adds an attachment point or marker. What attaches is pitched in the side view, then rolled around the forward axis.</summary>
    public void Socket(string name, float x, float y, float z = 0, float turn = 0, float roll = 0, float run = 0) =>
        At(x, y, z, () => sockets[name] = new(piece, frame, run), turn, roll);

    /// <param name="optional">Omitted if no part has the socket.</param>
    public void Companion(string socket, Action<Part> draw, bool optional = false)
    {
        var part = new Part(Name, hasBareBores);
        draw(part);
        companions.Add(new(socket, part, optional));
    }

    /// <summary>Adds, in this part's space, the mount that an attachment at the socket needs.</summary>
    public void Adapter(string socket, Action<Part> draw) => draw(adapters[socket] = new Part(Name, hasBareBores));

    /// <summary>A round lens.</summary>
    public void Lens(float x, float y, float radius, Glass glass = Glass.Clear) => Window(x, y, radius * 2, radius * 2, radius, glass);

    public void Window(float x, float y, float width, float height, float round, Glass glass = Glass.Clear) =>
        At(x, y, 0, () => lenses.Add(new(piece, frame, width, height, round, glass)));

    /// <summary>Draws a group at an offset, rotated around z (in the side view), then x, then y.</summary>
    public void At(float x, float y, float z, Action draw, float turn = 0, float roll = 0, float yaw = 0)
    {
        var outer = frame;
        const float Radians = MathF.PI / 180;
        frame = Matrix4x4.CreateRotationZ(turn * Radians) * Matrix4x4.CreateRotationX(roll * Radians) *
            Matrix4x4.CreateRotationY(yaw * Radians) * Matrix4x4.CreateTranslation(x, y, z) * outer;
        draw();
        frame = outer;
    }

    public void Add(Surface surface, Substance material, float crease = 50)
    {
        var matrix = frame;
        if (!matrix.IsIdentity) surface.Map(p => Vector3.Transform(p, matrix));
        piece.Mesh.Add(surface, material, crease);
    }

    /// <summary>A plate centred on the model's plane of symmetry.</summary>
    public void Plate(Substance material, Shape shape, float width, float bevel = 0.6f, params Pocket[] pockets) =>
        Slab(material, shape, -width / 2, width / 2, bevel, Face.Side, pockets);

    /// <summary>A plate between two depths, in any of the three planes.</summary>
    public void Slab(Substance material, Shape shape, float from, float to, float bevel = 0.6f, Face face = Face.Side, params Pocket[] pockets)
    {
        var surface = Solids.Plate(shape, from, to, bevel, pockets);
        if (face == Face.Top) surface.Map(p => new(p.X, p.Z, -p.Y));
        if (face == Face.Front) surface.Map(p => new(p.Z, p.Y, -p.X));
        Add(surface, material);
    }

    /// <summary>The same raised detail on both sides of the model.</summary>
    public void Cheeks(Substance material, Shape shape, float from, float to, float bevel = 0.5f)
    {
        if (Detail.Coarse && (shape = shape.WithoutGaps(2 * Detail.MinFeatureSize).WithoutFiner(2 * Detail.MinFeatureSize)).IsEmpty) return;
        Slab(material, shape, from, to, bevel);
        Slab(material, shape, -to, -from, bevel);
    }

    public void Wrap(Substance material, Shape section, float length, float thickness, float bevel, params (float, Shape)[] openings) =>
        Add(Solids.Wrap(section, length, thickness, bevel, openings), material, 40);

    public void Lathe(Substance material, string profile, int sides = 0)
    {
        Surface outside = new(), bore = hasBareBores ? new() : outside;
        Solids.Lathe(profile, sides, outside, bore);
        Add(outside, material, 40);
        if (hasBareBores) Add(bore, material with { Paintable = false }, 40);
    }

    public void Loft(Substance material, float endRound, params Ring[] rings) => Add(Solids.Loft(rings, endRound), material, 60);
}
