using System.Collections;
using System.Collections.Concurrent;
using System.Numerics;
using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Guns;

/// <summary>
/// One gun: how it works, and its procedural models by the categories and part ids of its parts table. Parts are built on first use, on any thread, and cached.
/// </summary>
/// <param name="simulator">The type of <see cref="GunSimulator"/> that operates it by hand.</param>
/// <param name="action">By default each shot works the bolt, which stays open after the last.</param>
/// <param name="calibre">By default 9 mm for pistols and submachine guns, and 5.56 mm for others.</param>
/// <param name="soundName">What the names of its sounds begin with, if not with its id.</param>
/// <param name="loadSound">The gun whose magazine it sounds like, if not its own.</param>
/// <param name="reloadPose">Where the arms move it during a magazine change. By default it is raised and rolled a little, to show the reload.</param>
/// <param name="icon">Shown until its thumbnail is rendered.</param>
internal sealed class GunKit(GunID gun, Type? simulator = null, GunAction? action = null, Calibre? calibre = null, string? soundName = null,
    GunID? loadSound = null, (Vector3 Position, Vector3 Rotation)? reloadPose = null, string icon = "body") : IEnumerable<(string Category, string Id)>
{
    private readonly Dictionary<(string Category, string Id), Action<Part>> builders = [];
    private readonly ConcurrentDictionary<(string, string, bool), Part> built = [];

    public GunID Gun { get; } = gun;
    public Type Simulator { get; } = simulator ?? typeof(GunSimulator);
    public GunAction Action { get; } = action ?? new SelfLoading();
    public Calibre Calibre => calibre ?? (GameTables.Shipped.Gun(Gun).Category is GUN_CATEGORY.SUB_MG or GUN_CATEGORY.PISTOL ? Calibre.Nine : Calibre.Nato556);
    public string SoundName { get; } = soundName ?? gun.ToString().ToLowerInvariant();
    public GunID LoadSound { get; } = loadSound ?? gun;
    public (Vector3 Position, Vector3 Rotation) ReloadPose { get; } = reloadPose ?? (new(-0.020f, 0.062f, 0.030f), new(-8, -12, -34));
    public string Icon { get; } = icon;

    public void Add(string category, string id, Action<Part> draw) => builders.Add((category, id), draw);

    public bool Has(string category, string id) => builders.ContainsKey((category, id)) || SharedParts.Builders.ContainsKey(id);

    /// <param name="coarse">The low-poly LOD, for guns on walls and in opponents' hands.</param>
    public Part Part(string category, string id, bool coarse = false)
    {
        return builders.ContainsKey((category, id)) || !SharedParts.Builders.ContainsKey(id)
            ? built.GetOrAdd((category, id, coarse), _ => Build(category, id, coarse)) : SharedParts.Get(id, coarse);
    }

    /// <summary>Builds a part, bypassing the cache.</summary>
    public Part Build(string category, string id, bool coarse = false)
    {
        if (!builders.TryGetValue((category, id), out var draw) && !SharedParts.Builders.TryGetValue(id, out draw))
            throw new KeyNotFoundException($"{Gun} has no model for {category} {id}");
        return Detail.Draw(id, draw, coarse);
    }

    /// <summary>
    /// Assembles the chosen parts, given in the order of the parts table. Each mounts to a socket of an earlier part; when several define the same socket, the
    /// last one wins (for the muzzle, the one farthest forward).
    /// </summary>
    public GunAssembly Assemble(IEnumerable<(string Category, string Id)> build, bool coarse = false)
    {
        var assembly = new GunAssembly();
        foreach (var (category, id) in build) assembly.Add(category, Part(category, id, coarse));
        return assembly;
    }

    public IEnumerator<(string Category, string Id)> GetEnumerator() => builders.Keys.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>A part in an assembly. The root part has no mount.</summary>
public sealed record FittedPart(string Category, Part Part, Mount? Mount = null)
{
    public Mount? Mount { get; internal set; } = Mount;

    /// <summary>Position along the rail: 1 at the socket, 0 at the far end of its travel.</summary>
    public float Slider { get; set; } = 1;

    /// <summary>Transform from piece space to gun space, with each named moving piece posed by its amount.</summary>
    public Matrix4x4 TransformOf(Piece piece, Func<string, float>? amounts = null) => piece.PartMatrix(amounts) * ToGunSpace(amounts);

    public Matrix4x4 ToGunSpace(Func<string, float>? amounts = null) => Mount == null ? Matrix4x4.Identity
        : Matrix4x4.CreateTranslation(Mount.Socket.Run * (1 - Slider), 0, 0) * Mount.ToGunSpace(amounts);
}

/// <summary>A socket of a fitted part.</summary>
public sealed record Mount(FittedPart Host, Socket Socket)
{
    public Matrix4x4 ToGunSpace(Func<string, float>? amounts = null) => Socket.LocalMatrix * Host.TransformOf(Socket.On, amounts);
}

/// <summary>An assembled gun: its parts and all their sockets.</summary>
public sealed class GunAssembly : GunAssembler<FittedPart, Mount>
{
    private readonly List<FittedPart> parts = [];

    public IReadOnlyList<FittedPart> Parts => parts;

    /// <summary>Position of a socket such as "fire", in gun space.</summary>
    public Vector3 Point(string socket) => Sockets[socket].ToGunSpace().Translation;

    internal void Add(string category, Part part) => Fit(new(category, part), category);

    protected override void Attach(FittedPart part, string name, Mount? on)
    {
        if (on == null && parts.Count > 0) throw new KeyNotFoundException($"No fitted part has a socket {name} for {part.Part.Name}");
        if (on != null && on.Host.Part.Adapters.TryGetValue(name, out var adapter)) parts.Add(new(on.Host.Category, adapter, on.Host.Mount));
        part.Mount = on;
        parts.Add(part);
    }

    protected override IEnumerable<(string, Mount)> SocketsOf(FittedPart part) =>
        part.Part.Sockets.Select(socket => (socket.Key, new Mount(part, socket.Value)));
    protected override IEnumerable<(FittedPart, string, bool)> CompanionsOf(FittedPart part) =>
        part.Part.Companions.Select(companion => (new FittedPart(part.Category, companion.Part), companion.Socket, companion.Optional));
    protected override void Omit(FittedPart companion) { }
    protected override float ForwardOffset(Mount mount) => mount.ToGunSpace().Translation.X;
}
