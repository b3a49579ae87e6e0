using System.Numerics;

namespace Tolerance.Engine.Navigation;

/// <summary>A point on a <see cref="NavMesh"/>.</summary>
internal struct NavPoint
{
    /// <summary>In cells from the mesh's origin.</summary>
    public Vector2 Position;
    public int Floor;
}

/// <summary>
/// The walkable surface: a grid of columns, each with its stacked floors, merged into regions. A region is an obstacle-free rectangle, so any two of its points
/// are joined by a straight line. Immutable once built.
/// </summary>
internal sealed partial class NavMesh
{
    /// <summary>How far inside a border cell movement stops, in cells.</summary>
    private const float EdgeMargin = 0.001f;
    /// <summary>How far from an obstacle's corner a path bends, in cells.</summary>
    private const float CornerOffset = 0.004f;
    /// <summary>The four sides of a cell or region: +x, +z, -x, -z.</summary>
    private static readonly int[] StepX = [1, 0, -1, 0], StepZ = [0, 1, 0, -1];

    /// <summary>The interval of a region's side that borders on another region.</summary>
    /// <param name="LowCorner">The id of the obstacle corner at that end; -1 if there is none, and no path bends there.</param>
    public readonly record struct Portal(int To, int Side, float Low, float High, int LowCorner, int HighCorner);
    public readonly record struct Region(int X, int Z, int EndX, int EndZ, int Kind, int FirstPortal, int EndPortal)
    {
        public Vector2 Nearest(Vector2 to) => Vector2.Clamp(to, new(X + EdgeMargin, Z + EdgeMargin), new(EndX - EdgeMargin, EndZ - EdgeMargin));
        /// <summary>The point at a coordinate along one of its sides.</summary>
        public Vector2 OnSide(int side, float along) => side switch { 0 => new(EndX, along), 1 => new(along, EndZ), 2 => new(X, along), _ => new(along, Z) };
    }
    /// <summary>An off-mesh connection, such as a ladder.</summary>
    public readonly record struct Link(NavPoint From, NavPoint To, float Cost, NavMeshLink Source);

    private readonly NavMeshInput input;
    private readonly int width, depth;
    private readonly int[] firstFloor; // per column, plus an end marker
    private readonly float[] heights;
    private readonly int[] neighbours; // four per floor: the adjacent floor on that side, or -1
    private readonly byte[] kinds;
    private readonly int[] regionOf;

    public Region[] Regions { get; private set; } = [];
    public Portal[] Portals { get; private set; } = [];
    public Link[] Links { get; private set; } = [];
    public int CornerCount { get; private set; }

    public int RegionOf(in NavPoint point) => regionOf[point.Floor];
    private bool Allows(int kindMask, int floor) => (kindMask & 1 << kinds[floor]) != 0;

    public float CellSize => input.CellSize;
    public Vector3 ToWorld(in NavPoint point) =>
        new(input.Origin.X + point.Position.X * input.CellSize, HeightAt(point), input.Origin.Z + point.Position.Y * input.CellSize);

    /// <summary>Bilinear interpolation between cell centres.</summary>
    private float HeightAt(in NavPoint point)
    {
        Vector2 off = point.Position - new Vector2(MathF.Floor(point.Position.X) + 0.5f, MathF.Floor(point.Position.Y) + 0.5f);
        int floor = point.Floor, sideX = off.X > 0 ? 0 : 2, sideZ = off.Y > 0 ? 1 : 3, x = neighbours[floor * 4 + sideX], z = neighbours[floor * 4 + sideZ];
        float height = heights[floor], rightward = x < 0 ? 0 : heights[x] - height, onward = z < 0 ? 0 : heights[z] - height;
        int across = x < 0 ? -1 : neighbours[x * 4 + sideZ];
        float twist = across < 0 || z < 0 ? 0 : heights[across] - height - rightward - onward;
        (float a, float b) = (MathF.Min(MathF.Abs(off.X), 0.5f), MathF.Min(MathF.Abs(off.Y), 0.5f));
        return height + a * rightward + b * onward + a * b * twist;
    }

    /// <summary>The mesh point of a region at a grid position inside it or on its border.</summary>
    public NavPoint PointIn(int region, Vector2 at)
    {
        Region f = Regions[region];
        int column = Math.Clamp((int)at.X, f.X, f.EndX - 1) + Math.Clamp((int)at.Y, f.Z, f.EndZ - 1) * width;
        int floor = firstFloor[column];
        while (regionOf[floor] != region) floor++;
        return new() { Position = at, Floor = floor };
    }

    /// <summary>Like <see cref="PointIn"/>, but nudged off an obstacle corner, into the cell that a path crosses when it turns there.</summary>
    public NavPoint PointAtCorner(int region, Vector2 at)
    {
        NavPoint point = PointIn(region, at);
        if (point.Position.X != MathF.Floor(point.Position.X) || point.Position.Y != MathF.Floor(point.Position.Y)) return point;
        // Find which of the four cells around the corner this is, and its neighbours.
        int signX = point.Position.X >= Regions[region].EndX ? 1 : -1, signZ = point.Position.Y >= Regions[region].EndZ ? 1 : -1;
        int besideX = neighbours[point.Floor * 4 + (signX > 0 ? 0 : 2)], besideZ = neighbours[point.Floor * 4 + (signZ > 0 ? 1 : 3)];
        if (besideX < 0 && besideZ >= 0) (point.Floor, signZ) = (besideZ, -signZ);
        else if (besideZ < 0 && besideX >= 0) (point.Floor, signX) = (besideX, -signX);
        point.Position -= new Vector2(signX, signZ) * CornerOffset;
        return point;
    }

    /// <summary>The nearest point on the mesh, by 3D distance.</summary>
    public bool FindNearest(Vector3 to, float within, int kindMask, out NavPoint point)
    {
        point = default;
        Vector3 at = (to - input.Origin) / input.CellSize;
        float minDistance = within / input.CellSize;
        bool found = false;
        // Search in growing square rings until none can hold a nearer point.
        int middleX = Math.Clamp((int)MathF.Floor(at.X), 0, width - 1), middleZ = Math.Clamp((int)MathF.Floor(at.Z), 0, depth - 1);
        float outside = Vector2.Distance(new(at.X, at.Z), Vector2.Clamp(new(at.X, at.Z), Vector2.Zero, new(width, depth)));
        for (int ring = 0; ring <= Math.Max(width, depth) && MathF.Max(ring - 1, outside) <= minDistance; ring++)
            for (int z = Math.Max(middleZ - ring, 0); z <= Math.Min(middleZ + ring, depth - 1); z++)
            {
                int stride = Math.Abs(z - middleZ) == ring ? 1 : Math.Max(2 * ring, 1);
                for (int x = middleX - ring; x <= middleX + ring; x += stride)
                {
                    if (x < 0 || x >= width) continue;
                    Vector2 nearest = Vector2.Clamp(new(at.X, at.Z), new(x + EdgeMargin, z + EdgeMargin), new(x + 1 - EdgeMargin, z + 1 - EdgeMargin));
                    float level = Vector2.DistanceSquared(nearest, new(at.X, at.Z));
                    for (int floor = firstFloor[x + z * width]; floor < firstFloor[x + z * width + 1]; floor++)
                    {
                        if (!Allows(kindMask, floor)) continue;
                        float rise = (heights[floor] - to.Y) / input.CellSize, distance = MathF.Sqrt(level + rise * rise);
                        if (distance > minDistance) continue;
                        (minDistance, found, point) = (distance, true, new() { Position = nearest, Floor = floor });
                    }
                }
            }
        return found;
    }

    /// <summary>Moves a point over the mesh, sliding along its borders.</summary>
    public void MoveAlongSurface(ref NavPoint point, Vector2 motion, int kindMask)
    {
        motion /= input.CellSize;
        int steps = (int)MathF.Ceiling(MathF.Max(MathF.Abs(motion.X), MathF.Abs(motion.Y)));
        for (int i = 0; i < steps; i++)
        {
            MoveOnAxis(ref point, motion.X / steps, 0, kindMask);
            MoveOnAxis(ref point, motion.Y / steps, 1, kindMask);
        }
    }

    /// <summary>Whether a straight move reaches the target.</summary>
    public bool HasStraightPath(NavPoint from, in NavPoint to, int kindMask)
    {
        MoveAlongSurface(ref from, (to.Position - from.Position) * input.CellSize, kindMask);
        // Allow a tolerance: the target may be a corner, which can't be reached exactly.
        return Vector2.DistanceSquared(from.Position, to.Position) < 0.0001f && MathF.Abs(heights[from.Floor] - heights[to.Floor]) < input.Height;
    }

    private void MoveOnAxis(ref NavPoint point, float by, int axis, int kindMask)
    {
        float from = point.Position[axis], cell = MathF.Floor(from);
        int side = by > 0 ? axis : axis + 2;
        if (from + by >= cell && from + by < cell + 1) { point.Position[axis] = from + by; return; }
        if (Neighbour(point.Floor, side, kindMask) is >= 0 and int next) { (point.Floor, point.Position[axis]) = (next, from + by); return; }
        // A move that only grazes a corner slips around it.
        float along = point.Position[1 - axis], border = MathF.Round(along);
        bool up = border > along;
        if (MathF.Abs(along - border) < 3 * CornerOffset && Neighbour(point.Floor, up ? 1 - axis : 3 - axis, kindMask) is >= 0 and int beside
            && Neighbour(beside, side, kindMask) is >= 0 and int behind)
        {
            (point.Floor, point.Position[axis], point.Position[1 - axis]) = (behind, from + by, border + (up ? EdgeMargin : -EdgeMargin));
            return;
        }
        point.Position[axis] = by > 0 ? cell + 1 - EdgeMargin : cell + EdgeMargin;
    }

    private int Neighbour(int floor, int side, int kindMask) => neighbours[floor * 4 + side] is >= 0 and int next && Allows(kindMask, next) ? next : -1;
}
