/*
 * Turns a scene snapshot into the walkable grid and the graph of regions and portals over it. The
 * constructor samples floor heights per column, flattens them into arrays indexed by floor,
 * connects adjacent floors, then merges them into rectangles and records where these touch. Each
 * stage reads what the one before has completed, so their order matters. Sampling and connecting
 * run in parallel by row, while region building is sequential because each region claims floors
 * that later ones must leave alone.
 */
using System.Numerics;

namespace Tolerance.Engine.Navigation;

/// <summary>A snapshot of the scene from which a <see cref="NavMesh"/> is built.</summary>
internal sealed record NavMeshInput(Vector3 Origin, Vector3 Size, float CellSize, float Radius, float Height, float MaxStepHeight, float MaxSlope)
{
    /// <summary>
    /// Referred to by index: the buckets and the clearance test store positions in this list.
    /// </summary>
    public List<ShapeSnapshot> Shapes { get; } = [];
    /// <summary>Height fields and their origins.</summary>
    public List<(HeightField Field, Vector3 Place)> Terrains { get; } = [];
    /// <summary>Boxes that override the default area kind, 0.</summary>
    public List<(Matrix4x4 ToBox, Vector3 Half, int Kind)> Zones { get; } = [];
    /// <summary>
    /// Ends are world positions and the cost is in world units; the mesh converts both to cells.
    /// </summary>
    public List<(Vector3 From, Vector3 To, float Cost, NavMeshLink Link)> Links { get; } = [];
}

internal sealed partial class NavMesh
{
    /// <summary>Shapes are sorted into square buckets of this many cells per side.</summary>
    private const int BucketSize = 8;

    /// <summary>
    /// Needs a complete snapshot, since shapes, terrains, zones and links are all read here.
    /// </summary>
    public NavMesh(NavMeshInput input)
    {
        this.input = input;
        (width, depth) = ((int)MathF.Ceiling(input.Size.X / input.CellSize), (int)MathF.Ceiling(input.Size.Z / input.CellSize));
        firstFloor = new int[width * depth + 1];
        List<int>[] near = BucketShapes();
        var rows = new List<float>[depth];
        // Rows can run at once without locks: each writes only its own list and its own columns'
        // entries in firstFloor.
        Parallel.For(0, depth, z =>
        {
            rows[z] = [];
            for (int x = 0; x < width; x++)
            {
                int before = rows[z].Count;
                FindFloors(x, z, near[x / BucketSize + z / BucketSize * ((width - 1) / BucketSize + 1)], rows[z]);
                firstFloor[x + z * width + 1] = rows[z].Count - before;
            }
        });
        // Turns the counts into start indices. Columns with 2, 0 and 1 floors give 0, 2, 2, 3, so
        // an empty column has equal start and end.
        for (int i = 0; i < width * depth; i++) firstFloor[i + 1] += firstFloor[i];
        heights = new float[firstFloor[^1]];
        (neighbours, kinds, regionOf) = (new int[heights.Length * 4], new byte[heights.Length], new int[heights.Length]);
        // A row's list holds its floors column by column, so it fits in one piece at its first
        // column's start.
        for (int z = 0; z < depth; z++) rows[z].CopyTo(heights, firstFloor[z * width]);
        Parallel.For(0, depth, z => { for (int x = 0; x < width; x++) ConnectColumn(x, z); });
        BuildRegions();
        // Both ends must lie within 1 world unit of a floor of any kind, or the link is dropped.
        // Its cost is at least the straight distance in cells. This comes last because the search
        // needs the finished heights and kinds.
        foreach (var (from, to, cost, link) in input.Links)
            if (FindNearest(from, 1, -1, out NavPoint start) && FindNearest(to, 1, -1, out NavPoint end))
                Links = [.. Links, new(start, end, MathF.Max(cost / CellSize, Vector2.Distance(start.Position, end.Position)), link)];
    }

    /// <summary>
    /// Lists, for each bucket, the shapes that could affect a column in it, so that a column tests
    /// only those. A shape near a border appears in several buckets.
    /// </summary>
    private List<int>[] BucketShapes()
    {
        int across = (width - 1) / BucketSize + 1, along = (depth - 1) / BucketSize + 1;
        var squares = new List<int>[across * along];
        // Must be no less than the width in HasClearance, or a column would miss an obstacle that
        // lies just across a bucket's border.
        Vector3 reach = new(input.Radius + input.CellSize / 2);
        for (int i = 0; i < squares.Length; i++) squares[i] = [];
        for (int i = 0; i < input.Shapes.Count; i++)
        {
            Vector3 min = (input.Shapes[i].Min - input.Origin - reach) / (input.CellSize * BucketSize),
                max = (input.Shapes[i].Max - input.Origin + reach) / (input.CellSize * BucketSize);
            for (int z = Math.Max((int)MathF.Floor(min.Z), 0); z <= max.Z && z < along; z++)
                for (int x = Math.Max((int)MathF.Floor(min.X), 0); x <= max.X && x < across; x++) squares[x + z * across].Add(i);
        }
        return squares;
    }

    /// <summary>Finds the heights at a column's centre that are flat enough to stand on and have enough headroom.</summary>
    private void FindFloors(int column, int row, List<int> near, List<float> into)
    {
        // Surfaces beyond this number in one column are ignored. Shapes are added before terrains.
        const int MaxSpans = 32;
        Span<(float Bottom, float Top, bool Flat)> spans = stackalloc (float, float, bool)[MaxSpans];
        ReadOnlySpan<ShapeSnapshot> solids = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(input.Shapes);
        float x = input.Origin.X + (column + 0.5f) * input.CellSize, z = input.Origin.Z + (row + 0.5f) * input.CellSize,
            flat = MathF.Cos(input.MaxSlope * Angles.ToRadians) - 1e-4f;
        // The small tolerance in the slope limit keeps surfaces at exactly the maximum slope: for
        // 45 degrees, a normal passes from about 0.7070 upwards.
        int count = 0;
        foreach (int i in near)
            if (count < MaxSpans && solids[i].VerticalSpan(x, z, out float bottom, out float top, out Vector3 normal))
                spans[count++] = (bottom, top, normal.Y >= flat);
        foreach ((HeightField terrain, Vector3 origin) in input.Terrains)
        {
            if (count == MaxSpans || x < origin.X || z < origin.Z || x > origin.X + terrain.size.X || z > origin.Z + terrain.size.Y) continue;
            float height = terrain.At(x - origin.X, z - origin.Z, out Vector3 normal) + origin.Y;
            // Terrain is a surface without thickness, so bottom and top are equal.
            spans[count++] = (height, height, normal.Y >= flat && !RisesBeside(terrain, x - origin.X, z - origin.Z, height - origin.Y + input.MaxStepHeight));
        }
        for (int i = 0; i < count; i++)
        {
            (_, float floor, bool stands) = spans[i];
            if (!stands || floor < input.Origin.Y || floor > input.Origin.Y + input.Size.Y) continue;
            // Each other span must end at or below this floor or begin a full agent height above
            // it. With height 2 and a floor at 0, a span from 1.5 to 3 blocks it, one from 2 to 3
            // doesn't. Of several tops at the same height only the first can stay, which prevents
            // duplicate floors.
            for (int other = 0; other < count && stands; other++)
                stands = spans[other].Top <= floor && (spans[other].Top < floor || other >= i) || spans[other].Bottom >= floor + input.Height;
            // Floors are added in span order, so a column's floors are not sorted by height.
            if (stands && HasClearance(new(x, floor, z), near, solids, flat)) into.Add(floor);
        }
    }

    /// <summary>Whether the terrain rises too high within an agent's radius.</summary>
    private bool RisesBeside(HeightField terrain, float x, float z, float highest)
    {
        // Samples eight points on a circle of this radius. Heights here are relative to the
        // terrain's origin, and a terrain whose peak is within the limit needs no sampling.
        float width = input.Radius + input.CellSize / 2;
        for (int turn = 0; turn < 8 && terrain.highest > highest; turn++)
        {
            (float sine, float cosine) = MathF.SinCos(turn * MathF.PI / 4);
            if (terrain.Height(x + cosine * width, z + sine * width) > highest) return true;
        }
        return false;
    }

    /// <summary>
    /// Tests an upright capsule from the floor to the agent's height. With width 0.5 and height 2,
    /// its core runs from 0.5 to 1.5 above the floor; if the agent is lower than twice the width,
    /// the core shrinks to a point. Solids that end within step height are skipped, as they can be
    /// stepped onto.
    /// </summary>
    private bool HasClearance(Vector3 floor, List<int> near, ReadOnlySpan<ShapeSnapshot> solids, float flat)
    {
        // The whole cell must be clear, not only its centre.
        float width = input.Radius + input.CellSize / 2, top = floor.Y + input.Height - width, low = MathF.Min(floor.Y + width, top);
        foreach (int i in near)
        {
            ref readonly ShapeSnapshot solid = ref solids[i];
            if (solid.Max.Y <= floor.Y + input.MaxStepHeight || solid.Min.Y >= top + width || solid.Max.X <= floor.X - width || solid.Min.X >= floor.X + width
                || solid.Max.Z <= floor.Z - width || solid.Min.Z >= floor.Z + width) continue;
            // A flat enough contact is rising ground, not an obstacle.
            if (solid.Distance(floor with { Y = low }, top - low, out Vector3 away, out _) < width && away.Y < flat) return false;
        }
        return true;
    }

    /// <summary>Connects a column's floors to the neighbours within step height, and assigns their area kinds.</summary>
    private void ConnectColumn(int x, int z)
    {
        // On a slope, adjacent centres differ by more than a step may allow: cells of 0.5 at 45
        // degrees rise 0.5, even if the step height is 0.3.
        float rise = MathF.Max(input.MaxStepHeight, input.CellSize * MathF.Tan(input.MaxSlope * Angles.ToRadians)) + 1e-3f;
        for (int floor = firstFloor[x + z * width]; floor < firstFloor[x + z * width + 1]; floor++)
        {
            for (int side = 0; side < 4; side++)
            {
                (int nextX, int nextZ, neighbours[floor * 4 + side]) = (x + StepX[side], z + StepZ[side], -1);
                if (nextX < 0 || nextZ < 0 || nextX >= width || nextZ >= depth) continue;
                // If several floors are within reach, the last in the neighbouring column's list
                // wins.
                for (int next = firstFloor[nextX + nextZ * width]; next < firstFloor[nextX + nextZ * width + 1]; next++)
                    if (MathF.Abs(heights[next] - heights[floor]) <= rise) neighbours[floor * 4 + side] = next;
            }
            Vector3 position = input.Origin + new Vector3((x + 0.5f) * input.CellSize, heights[floor] - input.Origin.Y, (z + 0.5f) * input.CellSize);
            // Where zones overlap, the later one in the list decides.
            foreach ((Matrix4x4 toBox, Vector3 half, int kind) in input.Zones)
                if (Vector3.Abs(Vector3.Transform(position, toBox)) is var at && at.X <= half.X && at.Y <= half.Y && at.Z <= half.Z) kinds[floor] = (byte)kind;
        }
    }

    private void BuildRegions()
    {
        var regions = new List<Region>();
        // -1 marks a floor as unclaimed, which CanMerge relies on.
        Array.Fill(regionOf, -1);
        for (int z = 0; z < depth; z++)
            for (int x = 0; x < width; x++)
                for (int floor = firstFloor[x + z * width]; floor < firstFloor[x + z * width + 1]; floor++)
                    if (regionOf[floor] < 0) regions.Add(GrowRegion(floor, x, z, regions.Count));
        Regions = [.. regions];
        var portals = new List<Portal>();
        var cornerIds = new Dictionary<(int, int, int), int>();
        // Portals need every floor's region, so they wait until all regions exist. Each region's
        // portals are contiguous, from FirstPortal up to but excluding EndPortal. The corner ids
        // are shared by all regions.
        for (int i = 0; i < Regions.Length; i++)
        {
            int first = portals.Count;
            for (int side = 0; side < 4; side++) FindPortals(i, side, portals, cornerIds);
            Regions[i] = Regions[i] with { FirstPortal = first, EndPortal = portals.Count };
        }
        (Portals, CornerCount) = ([.. portals], cornerIds.Count);
    }

    /// <summary>Greedy meshing: extends along x as far as possible, then adds rows of the same length.</summary>
    private Region GrowRegion(int floor, int x, int z, int region)
    {
        int length = 1, rows = 1;
        for (int next = floor; CanMerge(next = neighbours[next * 4], floor); length++) { }
        // A row counts only if all its cells can merge and each one's -z neighbour continues the
        // row below in step; otherwise the rows might run onto different storeys. With length 5, a
        // row that fails at its fifth cell is left for a later region.
        for (int first = floor; (first = neighbours[first * 4 + 1]) >= 0; rows++)
        {
            int cell = first, below = neighbours[first * 4 + 3], i = 0;
            for (; i < length && CanMerge(cell, floor) && neighbours[cell * 4 + 3] == below && below >= 0; i++)
                (cell, below) = (neighbours[cell * 4], neighbours[below * 4]);
            if (i < length) break;
        }
        // Floors are claimed only now that the size is settled.
        for (int row = 0, first = floor; row < rows; row++, first = neighbours[first * 4 + 1])
            for (int i = 0, cell = first; i < length; i++, cell = neighbours[cell * 4]) regionOf[cell] = region;
        return new(x, z, x + length, z + rows, kinds[floor], 0, 0);
    }

    /// <summary>
    /// The check for -1 must come first, as it guards the array accesses.
    /// </summary>
    private bool CanMerge(int next, int first) => next >= 0 && regionOf[next] < 0 && kinds[next] == kinds[first];

    private void FindPortals(int region, int side, List<Portal> portals, Dictionary<(int, int, int), int> cornerIds)
    {
        Region f = Regions[region];
        // Sides 0 and 2 run along z, 1 and 3 along x. The value also serves as the direction in
        // which to walk: 0 is +x, 1 is +z.
        int along = side % 2 == 0 ? 1 : 0, count = along == 1 ? f.EndZ - f.Z : f.EndX - f.X, start = along == 1 ? f.Z : f.X;
        int cell = PointIn(region, side switch { 0 => new(f.EndX - 1, f.Z), 1 => new(f.X, f.EndZ - 1), _ => new(f.X, f.Z) }).Floor;
        // Walks from the low end. Six cells from 10 on that face regions 3, 3, none, none, 7, 7
        // give portals 10 to 12 and 14 to 16.
        for (int i = 0; i < count;)
        {
            int next = neighbours[cell * 4 + side], to = next < 0 ? -1 : regionOf[next], first = i, firstCell = cell, last = cell;
            // A portal spans the run of cells that face the same neighbouring region.
            for (; i < count; i++, last = cell, cell = neighbours[cell * 4 + along])
            {
                int across = neighbours[cell * 4 + side];
                if ((across < 0 ? -1 : regionOf[across]) != to) break;
            }
            if (to < 0) continue;
            portals.Add(new(to, side, start + first, start + i, CornerId(firstCell, along + 2, start + first), CornerId(last, along, start + i)));
        }

        int CornerId(int cell, int direction, int at)
        {
            // Looks at the four cells around the portal's end. The cell across exists, because
            // runs without a neighbour were skipped.
            int across = neighbours[cell * 4 + side], next = neighbours[cell * 4 + direction], diagonal = neighbours[across * 4 + direction];
            // Open ground of a single kind all around leaves nothing to bend around. A change of
            // kind does count as a corner.
            if (next >= 0 && diagonal >= 0 && neighbours[next * 4 + side] == diagonal && kinds[cell] == kinds[across] && kinds[cell] == kinds[next]
                && kinds[cell] == kinds[diagonal]) return -1;
            // The lowest floor index of the four tells storeys apart at the same grid position,
            // and lets portals that see the same four cells from different sides share an id.
            int minFloor = Math.Min(cell, across);
            if (next >= 0) minFloor = Math.Min(minFloor, next);
            if (diagonal >= 0) minFloor = Math.Min(minFloor, diagonal);
            Vector2 point = f.OnSide(side, at);
            var corner = (minFloor, (int)point.X, (int)point.Y);
            if (!cornerIds.TryGetValue(corner, out int id)) cornerIds[corner] = id = cornerIds.Count;
            return id;
        }
    }
}
