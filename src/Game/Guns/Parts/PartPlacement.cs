using System.Numerics;

namespace Tolerance.Game.Guns;

/// <summary>A socket and the part it belongs to.</summary>
internal sealed record HostedSocket(PartSocket Socket, PartModel Host);

/// <summary>Assembles part models by parenting them to sockets, so moving a part also moves whatever is mounted on it.</summary>
internal sealed class PartPlacement(Transform root) : GunAssembler<PartModel, HostedSocket>
{
    private readonly List<PartModel> fitted = [];
    public IReadOnlyList<PartModel> Fitted => fitted;

    public Transform? this[string socket] => Sockets.GetValueOrDefault(socket)?.Socket.transform;

    public void Add(PART_CATEGORY category, PartModel part, float rail)
    {
        part.Build();
        Transform? end = !category.IsRail() ? null : Sockets.GetValueOrDefault(category.ToString())?.Socket.end;
        part.transform.localPosition = end is null ? Vector3.Zero : end.localPosition * (1 - Math.Clamp(rail, 0, 1));
        Fit(part, category.ToString());
    }

    protected override void Attach(PartModel part, string name, HostedSocket? on)
    {
        if (on is null && fitted.Count > 0) Log.Warning($"{part.gunID}: no {name} socket for {part.name}");
        fitted.Add(part);
        foreach ((_, SceneObject adapter) in part.adapters) adapter.SetActive(false);
        if (on is not null) foreach ((string socket, SceneObject adapter) in on.Host.adapters) if (socket == name) adapter.SetActive(true);
        // Reparent the part's category group, which quick build moves as a whole.
        Transform moved = part.mountsAt.Length > 0 ? part.transform : part.transform.parent!;
        moved.SetParent(on is null ? root : on.Socket.transform, keepWorldPose: false);
        moved.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        part.sceneObject.SetActive(true);
    }

    protected override IEnumerable<(string, HostedSocket)> SocketsOf(PartModel part) =>
        part.sockets.Select(socket => (socket.name, new HostedSocket(socket, part)));
    protected override IEnumerable<(PartModel, string, bool)> CompanionsOf(PartModel part) =>
        part.companions.Select(companion => (companion, companion.mountsAt, companion.optional));
    protected override void Omit(PartModel companion) => companion.sceneObject.SetActive(false);
    protected override float ForwardOffset(HostedSocket seat) => root.InverseTransformPoint(seat.Socket.transform.position).Z;

    /// <summary>Aligns finish patterns across parts and returns the gun's bounds. All pieces must be in their rest pose.</summary>
    public Bounds AlignPatternsAndMeasure()
    {
        Matrix4x4 toGun = root.worldToLocal;
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (PartModel part in fitted)
            foreach (List<Renderer> cover in part.finishRenderers)
                foreach (Renderer renderer in cover)
                {
                    if (renderer is not MeshRenderer piece) continue;
                    Matrix4x4 matrix = piece.transform.localToWorld * toGun;
                    Bounds size = piece.mesh!.bounds.Transform(matrix);
                    (min, max) = (Vector3.Min(min, size.Min), Vector3.Max(max, size.Max));
                    matrix = Mesh.ModelToScene * matrix * Mesh.ModelToScene;
                    matrix.Translation *= 1000;
                    piece.patternTransform = matrix;
                }
        return min.X <= max.X ? new(min, max) : default;
    }
}
