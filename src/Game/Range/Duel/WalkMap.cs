/*
 * Samples the ground around some spots once, on a grid of square cells, then finds ways across it.
 * The constructor casts a ray down at each cell and keeps the height it meets, or NaN; physics
 * isn't asked again, so things that move later don't change the map. Way snaps both ends to cells,
 * runs an A* search between them and has Straighten reduce the path to its corners. Height
 * comparisons are written so that a NaN fails them.
 */
using System.Numerics;

namespace Tolerance.Game;

/// <summary>Where a person can walk among the things of a place, and the ways between two spots.</summary>
public sealed class WalkMap
{
    private const float Cell = 0.4f, Margin = 3, HighestStep = 0.35f, Above = 14, Below = 8, BodyRadius = 0.26f, BodyMiddle = 0.85f;
    private static readonly (int X, int Z)[] Neighbours = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (1, -1), (-1, 1), (-1, -1)];

    private readonly Vector3 corner;
    private readonly int width, depth;
    /// <summary>Height of the ground; NaN where nobody can stand.</summary>
    private readonly float[] ground;

    /// <summary>Looks over the ground around some spots.</summary>
    public WalkMap(IReadOnlyCollection<Vector3> spots)
    {
        var least = new Vector3(spots.Min(spot => spot.X) - Margin, spots.Min(spot => spot.Y), spots.Min(spot => spot.Z) - Margin);
        corner = least;
        width = (int)((spots.Max(spot => spot.X) + Margin - least.X) / Cell) + 1;
        depth = (int)((spots.Max(spot => spot.Z) + Margin - least.Z) / Cell) + 1;
        ground = new float[width * depth];
        float highest = spots.Max(spot => spot.Y) + Above;
        // With spots at heights 0 and 2, the rays start at 16 and are 24 long, so they end 8 below
        // the lowest spot.
        for (int i = 0; i < ground.Length; i++) ground[i] = Stand(Place(i) with { Y = highest }, highest - least.Y + Below);
    }

    /// <summary>
    /// Only the first surface under the start counts, so a roof hides the floor below it. The
    /// sphere covers heights 0.59 to 1.11 above that surface; what stays lower doesn't block the
    /// cell.
    /// </summary>
    private static float Stand(Vector3 from, float deep)
    {
        if (!Physics.Raycast(from, -Vector3.UnitY, deep, out RaycastHit hit, Layers.All, TriggerQuery.Ignore)) return float.NaN;
        return Physics.CheckSphere(hit.point + new Vector3(0, BodyMiddle, 0), BodyRadius, Layers.All, TriggerQuery.Ignore) ? float.NaN : hit.point.Y;
    }

    private Vector3 Place(int cell) => corner + new Vector3(cell % width * Cell, 0, cell / width * Cell);
    private Vector3 Floor(int cell) => Place(cell) with { Y = ground[cell] };

    /// <summary>The nearest cell where one can stand at about this height, or -1.</summary>
    private int CellAt(Vector3 spot)
    {
        int best = -1;
        // The distance includes height, so a floor 1.3 or more above or below the spot doesn't
        // match.
        float nearest = 1.3f;
        int x = (int)MathF.Round((spot.X - corner.X) / Cell), z = (int)MathF.Round((spot.Z - corner.Z) / Cell);
        for (int dx = -3; dx <= 3; dx++)
            for (int dz = -3; dz <= 3; dz++)
            {
                if (x + dx < 0 || x + dx >= width || z + dz < 0 || z + dz >= depth) continue;
                int cell = (z + dz) * width + x + dx;
                // A NaN is never nearer.
                float far = Vector3.Distance(Floor(cell), spot);
                if (far < nearest) (best, nearest) = (cell, far);
            }
        return best;
    }

    /// <summary>The corners of the shortest way, its end included; empty if there is none.</summary>
    public List<Vector3> Way(Vector3 from, Vector3 to)
    {
        int start = CellAt(from), goal = CellAt(to);
        if (start < 0 || goal < 0) return [];
        var cameFrom = new int[ground.Length];
        var spent = new float[ground.Length];
        Array.Fill(spent, float.PositiveInfinity);
        var open = new PriorityQueue<int, float>();
        (spent[start], cameFrom[start]) = (0, -1);
        open.Enqueue(start, 0);
        // Ends when the goal leaves the queue, not when it is first reached, as a cheaper route
        // may still be waiting. A cell can be queued twice; its later turn finds nothing cheaper.
        while (open.TryDequeue(out int cell, out _) && cell != goal)
            foreach ((int dx, int dz) in Neighbours)
            {
                int x = cell % width + dx, z = cell / width + dz;
                if (x < 0 || x >= width || z < 0 || z >= depth) continue;
                int next = z * width + x;
                if (!(MathF.Abs(ground[next] - ground[cell]) < HighestStep)) continue;
                // Nobody squeezes through between two corners.
                if (dx != 0 && dz != 0 && (float.IsNaN(ground[cell + dx]) || float.IsNaN(ground[cell + dz * width]))) continue;
                float cost = spent[cell] + MathF.Sqrt(dx * dx + dz * dz);
                if (cost >= spent[next]) continue;
                (spent[next], cameFrom[next]) = (cost, cell);
                // Costs count cells, so the distance is divided by Cell. This flat straight line
                // doesn't exceed the steps still needed, which keeps the result the shortest.
                open.Enqueue(next, cost + Vector3.Distance(Place(next), Place(goal)) / Cell);
            }
        if (float.IsPositiveInfinity(spent[goal])) return [];
        List<int> cells = [];
        // The start's -1 ends the walk back. If start and goal share a cell, the way is just the
        // exact end point.
        for (int cell = goal; cell >= 0; cell = cameFrom[cell]) cells.Add(cell);
        cells.Reverse();
        return Straighten(cells, to);
    }

    private List<Vector3> Straighten(List<int> cells, Vector3 to)
    {
        List<Vector3> corners = [];
        for (int at = 0; at < cells.Count - 1;)
        {
            // Tries the farthest cell first. The adjacent one is taken untested, as the search
            // already allowed that step, so each pass moves on.
            int next = cells.Count - 1;
            while (next > at + 1 && !IsFree(cells[at], cells[next])) next--;
            corners.Add(Floor(cells[next]));
            at = next;
        }
        corners.Add(to);
        return corners;
    }

    private bool IsFree(int from, int to)
    {
        Vector3 a = Place(from), b = Place(to);
        // Samples lie at most 0.16 apart: a distance of 2 gives 13 steps.
        int steps = (int)(Vector3.Distance(a, b) / (Cell * 0.4f)) + 1;
        float before = ground[from];
        for (int i = 1; i <= steps; i++)
        {
            Vector3 spot = Vector3.Lerp(a, b, i / (float)steps) - corner;
            float here = ground[(int)MathF.Round(spot.Z / Cell) * width + (int)MathF.Round(spot.X / Cell)];
            // Compares with the previous sample, not the start, so a stair of low steps passes
            // however high it climbs.
            if (!(MathF.Abs(here - before) < HighestStep)) return false;
            before = here;
        }
        return true;
    }
}
