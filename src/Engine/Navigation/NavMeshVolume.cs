using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.DataStructures;
using Jitter2.LinearMath;

namespace Tolerance.Engine.Navigation;

/// <summary>
/// A box around this object in which a nav mesh is built from the static colliders, wherever they are flat enough and have headroom. The mesh is built on first
/// use, unless <see cref="BuildAsync"/> has built it on a worker thread.
/// </summary>
public sealed class NavMeshVolume : Component
{
    private static readonly List<NavMeshVolume> volumes = [];
    internal static readonly PathSearch Search = new();
    private static readonly List<PathSearch.Waypoint> waypoints = [];

    /// <summary>Axis-aligned, in world space.</summary>
    public Vector3 size = new(20, 4, 20);
    /// <summary>The agents' dimensions and limits.</summary>
    public float radius = 0.3f, height = 1.8f, maxStepHeight = 0.4f, maxSlope = 45;
    /// <summary>The grid resolution. Borders are accurate to half of it.</summary>
    public float cellSize = 0.15f;
    public int layers = Layers.All;
    [NotCloned] private NavMesh? mesh;
    /// <summary>The number of background builds, and a counter that invalidates their results.</summary>
    [NotCloned] private int runningBuilds, version;

    /// <summary>The nav mesh, built synchronously if there is none yet.</summary>
    internal NavMesh Mesh => mesh ??= new NavMesh(CollectInput());
    /// <summary>Whether there is no mesh yet and one is being built in the background.</summary>
    public bool isBuilding => mesh is null && runningBuilds > 0;

    protected override void OnEnable() => volumes.Add(this);
    protected override void OnDisable() => volumes.Remove(this);

    /// <summary>Discards the mesh; it is rebuilt on next use.</summary>
    public void Rebuild()
    {
        mesh = null;
        version++;
    }

    /// <summary>Rebuilds the mesh on a worker thread. Meanwhile agents use the old one, or wait if there is none.</summary>
    public async Task BuildAsync()
    {
        NavMeshInput input = CollectInput();
        int startVersion = version;
        runningBuilds++;
        try
        {
            NavMesh built = await Jobs.Run(() => new NavMesh(input));
            if (this.IsAlive() && startVersion == version) mesh = built; // otherwise a newer build has superseded it
        }
        finally { runningBuilds--; }
    }

    /// <summary>Snapshots the static geometry in the box: the only step that reads the scene.</summary>
    private NavMeshInput CollectInput()
    {
        version++;
        Physics.SyncTransforms();
        Vector3 corner = transform.position - size / 2;
        var input = new NavMeshInput(corner, size, cellSize, radius, height, maxStepHeight, maxSlope);
        var near = new List<IDynamicTreeProxy>();
        var sink = new CollectionSink<IDynamicTreeProxy>(near);
        var box = new JBoundingBox((corner - new Vector3(radius + cellSize)).ToSolver(),
            (corner + size + new Vector3(radius + cellSize, height, radius + cellSize)).ToSolver());
        Physics.Simulation.World.DynamicTree.Query(ref sink, box);
        foreach (IDynamicTreeProxy proxy in near)
            if (ShapeList.OwnerOf(proxy) is { isTrigger: false, attachedRigidbody: null } and not CharacterController
                && (layers & 1 << ShapeList.OwnerOf(proxy).sceneObject.layer) != 0
                && ShapeList.OwnerOf(proxy).GetComponentInParent<NavMeshAgent>() is null) // an agent would leave a hole where it stood
                if (proxy is TerrainShape ground) input.Terrains.Add((ground.Field, ground.Origin)); else input.Shapes.Add(new((RigidBodyShape)proxy));
        foreach (NavMeshZone zone in NavMeshZone.All) input.Zones.Add((zone.transform.worldToLocal, zone.size / 2, zone.kind));
        foreach (NavMeshLink link in NavMeshLink.All)
        {
            (Vector3 from, Vector3 to) = (link.transform.position, link.transform.position + link.end);
            input.Links.Add((from, to, link.cost, link));
            if (link.bidirectional) input.Links.Add((to, from, link.cost, link));
        }
        return input;
    }

    /// <summary>The nearest walkable position in any volume.</summary>
    /// <param name="kinds">A mask with one bit for each <see cref="NavMeshZone.kind"/>.</param>
    public static bool FindNearest(Vector3 to, float maxDistance, out Vector3 position, int kinds = -1)
    {
        position = to;
        if (Find(to, maxDistance, kinds, out NavPoint point) is not { } volume) return false;
        position = volume.Mesh.ToWorld(point);
        return true;
    }

    /// <param name="skipBuilding">Skips volumes that are still building, instead of building them synchronously.</param>
    internal static NavMeshVolume? Find(Vector3 to, float maxDistance, int kinds, out NavPoint point, bool skipBuilding = false)
    {
        (point, NavMeshVolume? nearest) = (default, null);
        foreach (NavMeshVolume volume in volumes)
        {
            if (skipBuilding && volume.isBuilding || !volume.Mesh.FindNearest(to, maxDistance, kinds, out NavPoint found)) continue;
            (point, nearest, maxDistance) = (found, volume, Vector3.Distance(volume.Mesh.ToWorld(found), to));
        }
        return nearest;
    }

    /// <summary>The shortest path between two positions; both are snapped to the mesh.</summary>
    public static PathStatus FindPath(Vector3 from, Vector3 to, NavMeshPath path, int kinds = -1, float maxDistance = 2)
    {
        path.corners.Clear();
        path.status = PathStatus.None;
        if (Find(from, maxDistance, kinds, out NavPoint start) is not { } volume || !volume.Mesh.FindNearest(to, maxDistance, kinds, out NavPoint end))
            return path.status;
        path.status = Search.Find(volume.Mesh, start, end, kinds, waypoints);
        foreach (PathSearch.Waypoint corner in waypoints) path.corners.Add(volume.Mesh.ToWorld(corner.Point));
        return path.status;
    }
}
