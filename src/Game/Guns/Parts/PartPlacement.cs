using System.Numerics;
using Tolerance.Engine.Geometry;

namespace Tolerance.Game.Guns;

/// <summary>
/// Puts a gun together. Parts come in the order of the gun's categories; each hangs on the last socket of its category's name that a
/// part before it offers, so whatever a change moves takes along what is mounted on it.
/// </summary>
internal sealed class PartPlacement(Transform root)
{
    private readonly Dictionary<string, (PartSocket Socket, PartModel Host)> sockets = [];
    private readonly List<PartModel> fitted = [];
    public IReadOnlyList<PartModel> Fitted => fitted;

    public Transform? this[string socket] => sockets.GetValueOrDefault(socket).Socket?.transform;

    /// <param name="group">Carries all parts of the category.</param>
    /// <param name="slider">Where on its rail the part sits: 1 at the start, 0 at the end.</param>
    public void Add(PART_CATEGORY category, Transform group, PartModel part, float slider)
    {
        part.Build();
        if (!Hang(group, category.ToString()) && fitted.Count > 0) Log.Warning($"{part.gunID}: nothing carries {category} {part.name}");
        Transform? end = sockets.GetValueOrDefault(category.ToString()).Socket?.end;
        part.transform.localPosition = end is null ? Vector3.Zero : end.localPosition * (1 - Math.Clamp(slider, 0, 1));
        Offer(part);
    }

    private void Offer(PartModel part)
    {
        fitted.Add(part);
        foreach ((_, SceneObject adapter) in part.adapters) adapter.SetActive(false);
        foreach (PartSocket socket in part.sockets)
            if (!IsMuzzle(socket.name) || !sockets.TryGetValue(socket.name, out var other) || Ahead(other.Socket) < Ahead(socket)) sockets[socket.name] = (socket, part);
        foreach (PartModel companion in part.companions)
        {
            bool shown = Hang(companion.transform, companion.mountsAt) || !companion.optional;
            companion.sceneObject.SetActive(shown);
            if (shown) Offer(companion);
        }
    }

    private static bool IsMuzzle(string socket) => socket is "MUZZLE" or "fire";

    private float Ahead(PartSocket socket) => root.InverseTransformPoint(socket.transform.position).Z;

    private bool Hang(Transform what, string socket)
    {
        bool carried = sockets.TryGetValue(socket, out var mount);
        if (carried) foreach ((string name, SceneObject adapter) in mount.Host.adapters) if (name == socket) adapter.SetActive(true);
        what.SetParent(carried ? mount.Socket.transform : root, keepWorldPose: false);
        what.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        return carried;
    }

    /// <summary>
    /// Lets finishes run on from part to part, and measures the gun. Everything must be at rest.
    /// </summary>
    public Bounds JoinPatterns()
    {
        Matrix4x4 toGun = root.worldToLocal;
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (PartModel part in fitted)
            foreach (List<Renderer> cover in part.covers)
                foreach (Renderer renderer in cover)
                {
                    if (renderer is not MeshRenderer piece) continue;
                    Matrix4x4 place = piece.transform.localToWorld * toGun;
                    Bounds size = piece.mesh!.bounds.Transform(place);
                    (min, max) = (Vector3.Min(min, size.Min), Vector3.Max(max, size.Max));
                    place = Mesh.GunToScene * place * Mesh.GunToScene;
                    place.Translation *= 1000;
                    piece.patternPlace = place;
                }
        return min.X <= max.X ? new(min, max) : default;
    }
}
