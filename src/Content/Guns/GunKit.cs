using System.Collections;
using System.Collections.Concurrent;
using System.Numerics;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Guns;

/// <summary>
/// The drawings of one gun: category and part key, as in its parts table, and the code that draws the part.
/// Parts are built once, when first asked for, on any thread.
/// </summary>
public sealed class GunKit(string gun) : IEnumerable<(string Category, string Id)>
{
    private readonly Dictionary<(string Category, string Id), Action<Part>> _drawings = [];
    private readonly ConcurrentDictionary<(string, string, bool), Part> _built = [];

    public string Gun { get; } = gun;

    public void Add(string category, string id, Action<Part> draw) => _drawings.Add((category, id), draw);

    public bool Has(string category, string id) => _drawings.ContainsKey((category, id)) || SharedParts.Drawings.ContainsKey(id);

    /// <param name="coarse">Fewer triangles, for guns on walls and in opponents' hands.</param>
    public Part Part(string category, string id, bool coarse = false)
    {
        return _drawings.ContainsKey((category, id)) || !SharedParts.Drawings.ContainsKey(id)
            ? _built.GetOrAdd((category, id, coarse), _ => Draw(category, id, coarse)) : SharedParts.Get(id, coarse);
    }

    /// <summary>Builds a part anew.</summary>
    public Part Draw(string category, string id, bool coarse = false)
    {
        if (!_drawings.TryGetValue((category, id), out var draw) && !SharedParts.Drawings.TryGetValue(id, out draw))
            throw new KeyNotFoundException($"{Gun} has no drawing for {category} {id}");
        return Detail.Draw(id, draw, coarse);
    }

    /// <summary>
    /// Puts the chosen parts together. They come in the order of the parts table: a part finds its place among those
    /// before it, and the last one that names a point, such as the firing point, has it.
    /// </summary>
    public Assembly Assemble(IEnumerable<(string Category, string Id)> build, bool coarse = false)
    {
        var assembly = new Assembly();
        foreach (var (category, id) in build) assembly.Fit(category, category, Part(category, id, coarse));
        return assembly;
    }

    public IEnumerator<(string Category, string Id)> GetEnumerator() => _drawings.Keys.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>A part in its place. One without a mount carries the gun.</summary>
public sealed record Fitted(string Category, Part Part, Mount? Mount)
{
    /// <summary>Where along its rail the part sits: 1 at the socket, 0 at the far end of its run.</summary>
    public float Slider { get; set; } = 1;

    /// <summary>From a piece's frame into the gun's, with every named piece moved by its amount.</summary>
    public Matrix4x4 PlaceOf(Piece piece, Func<string, float>? amounts = null) => piece.InPart(amounts) * Place(amounts);

    public Matrix4x4 Place(Func<string, float>? amounts = null) => Mount == null ? Matrix4x4.Identity
        : Matrix4x4.CreateTranslation(Mount.Socket.Run * (1 - Slider), 0, 0) * Mount.Place(amounts);
}

/// <summary>A socket of a fitted part.</summary>
public sealed record Mount(Fitted Host, Socket Socket)
{
    public Matrix4x4 Place(Func<string, float>? amounts = null) => Socket.Place * Host.PlaceOf(Socket.On, amounts);
}

/// <summary>A gun put together: its parts and every socket they offer.</summary>
public sealed class Assembly
{
    private readonly List<Fitted> _parts = [];
    private readonly Dictionary<string, Mount> _mounts = [];

    public IReadOnlyList<Fitted> Parts => _parts;
    public IReadOnlyDictionary<string, Mount> Mounts => _mounts;
    public int Triangles => _parts.Sum(f => f.Part.Pieces.Sum(p => p.Mesh.Triangles));

    /// <summary>The end of the barrel and whatever reaches beyond it: of these the one farthest ahead counts, not the last one.</summary>
    private static bool IsMuzzle(string socket) => socket is "MUZZLE" or "fire";

    /// <summary>A point such as "fire", in the gun's frame.</summary>
    public Vector3 Point(string socket) => _mounts[socket].Place().Translation;

    internal void Fit(string category, string socket, Part part)
    {
        if (!_mounts.TryGetValue(socket, out var mount) && _parts.Count > 0) throw new KeyNotFoundException($"No fitted part has a socket {socket} for {part.Name}");
        if (mount != null && mount.Host.Part.Adapters.TryGetValue(socket, out var adapter)) _parts.Add(new(mount.Host.Category, adapter, mount.Host.Mount));
        var fitted = new Fitted(category, part, mount);
        _parts.Add(fitted);
        foreach (var (name, place) in part.Sockets)
        {
            var offered = new Mount(fitted, place);
            if (!IsMuzzle(name) || !_mounts.TryGetValue(name, out var other) || other.Place().Translation.X < offered.Place().Translation.X) _mounts[name] = offered;
        }
        foreach (var companion in part.Companions)
            if (!companion.Optional || _mounts.ContainsKey(companion.Socket)) Fit(category, companion.Socket, companion.Part);
    }
}
