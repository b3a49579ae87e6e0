using System.Numerics;

namespace Tolerance.Engine.Navigation;

/// <summary>
/// A box of the scene, around this object, in which characters can walk: wherever something that stands still offers a floor that is flat
/// enough and has room above it. The floors are looked for when they are first needed; <see cref="Rebuild"/> has them looked for again.
/// </summary>
public sealed class WalkableArea : Component
{
    private const float Cell = 0.35f;
    private static readonly List<WalkableArea> areas = [];
    private static readonly Collider[] near = new Collider[64];

    /// <summary>Along the world's axes.</summary>
    public Vector3 size = new(20, 4, 20);
    /// <summary>Of those who walk here.</summary>
    public float radius = 0.3f, height = 1.8f, highestStep = 0.4f, steepestSlope = 45;
    public int layers = Layers.All;
    /// <summary>The heights of the floors above each other in each square cell.</summary>
    [NotCloned] private float[,][]? floors;

    private Vector3 Corner => transform.position - size / 2;

    protected override void OnEnable() => areas.Add(this);
    protected override void OnDisable() => areas.Remove(this);

    public void Rebuild() => floors = null;

    /// <summary>The nearest place to stand, in any area.</summary>
    public static bool FindNearest(Vector3 to, float within, out Vector3 place)
    {
        (place, float least) = (to, within);
        bool found = false;
        foreach (WalkableArea area in areas) found |= area.FindNearer(to, ref least, ref place);
        return found;
    }

    private bool FindNearer(Vector3 to, ref float least, ref Vector3 place)
    {
        floors ??= FindFloors();
        Vector3 corner = Corner, from = (to - new Vector3(least) - corner) / Cell, end = (to + new Vector3(least) - corner) / Cell;
        bool found = false;
        for (int x = Math.Max((int)from.X, 0); x <= end.X && x < floors.GetLength(0); x++)
            for (int z = Math.Max((int)from.Z, 0); z <= end.Z && z < floors.GetLength(1); z++)
                foreach (float floor in floors[x, z])
                {
                    Vector3 low = new(corner.X + x * Cell, floor, corner.Z + z * Cell), nearest = Vector3.Clamp(to, low, low + new Vector3(Cell, 0, Cell));
                    if (Vector3.Distance(nearest, to) is var distance && distance > least) continue;
                    (least, place, found) = (distance, nearest, true);
                }
        // Within its cell a slope is higher at one end than at the other.
        if (found && Physics.Raycast(place + Vector3.UnitY * highestStep, -Vector3.UnitY, 2 * highestStep, out RaycastHit ground, layers, TriggerQuery.Ignore))
            place = ground.point;
        return found;
    }

    private float[,][] FindFloors()
    {
        var found = new float[(int)MathF.Ceiling(size.X / Cell), (int)MathF.Ceiling(size.Z / Cell)][];
        Vector3 corner = Corner;
        for (int x = 0; x < found.GetLength(0); x++)
            for (int z = 0; z < found.GetLength(1); z++) found[x, z] = [.. FloorsBelow(corner + new Vector3((x + 0.5f) * Cell, size.Y, (z + 0.5f) * Cell), corner.Y)];
        return found;
    }

    private IEnumerable<float> FloorsBelow(Vector3 from, float lowest)
    {
        float flat = MathF.Cos(steepestSlope * Angles.ToRadians);
        while (Physics.Raycast(from, -Vector3.UnitY, from.Y - lowest, out RaycastHit hit, layers, TriggerQuery.Ignore))
        {
            if (hit.normal.Y >= flat && hit.rigidbody is null && HasRoom(hit.point)) yield return hit.point.Y;
            from = hit.point - Vector3.UnitY * 0.01f; // a cast skips what it starts in, so the next one finds what lies below
        }
    }

    private bool HasRoom(Vector3 floor)
    {
        float top = height - radius;
        for (float middle = MathF.Min(highestStep + radius, top); ; middle = MathF.Min(middle + radius, top))
        {
            int count = Physics.OverlapSphere(floor + Vector3.UnitY * middle, radius, near, layers, TriggerQuery.Ignore);
            for (int i = 0; i < count; i++) if (near[i].attachedRigidbody is null) return false;
            if (middle >= top) return true;
        }
    }
}
