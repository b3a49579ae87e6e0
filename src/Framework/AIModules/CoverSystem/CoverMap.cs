/*
 * Picks a free cover point that shields against a threat and frees it again later. The three
 * TryGet methods share one search and differ only in the cost they give each point; the lowest
 * cost wins. The search doesn't reserve its result: the caller marks the point with
 * IsOccupied(true) and later hands its transform to ReleasePoint.
 */
using FMath = VantorFPSRuntime.CoreModules.Mathematics.Math;

namespace VantorFPSRuntime.AIModules.CoverSystem;

/// <summary>A position that gives cover against threats in front of it.</summary>
public class CoverPoint
{
    public Transform point = null!;
    /// <summary>Full angle of the covered arc, in degrees.</summary>
    public float angle = 90;
    [NotCloned] private bool isOccupied;

    public Transform GetPoint() => point;
    public void SetPoint(Transform value) => point = value;
    public float GetForwardTolerance() => angle;
    public void SetForwardTolerance(float value) => angle = value;
    public bool IsOccupied() => isOccupied;
    public void IsOccupied(bool value) => isOccupied = value;
    /// <summary>
    /// The arc is centred on the point's forward axis, so an angle of 90 covers 45 degrees to
    /// either side, limits included.
    /// </summary>
    public bool IsCover(Transform relative) => Vision.FieldOfView.AngleBetween(relative.position - point.position, point.forward) <= angle / 2;
}

/// <summary>A set of cover points. Agents mark the point they take as occupied, so that no two share one.</summary>
public class CoverMap : Component
{
    public CoverPoint[] coverPoints = [];

    /// <summary>
    /// With equal costs the first usable point in array order wins.
    /// </summary>
    public bool TryGetFirstAvailablePoint(Transform target, Transform relative, out CoverPoint? point) => TryFindCheapest(relative, static _ => 0, out point);
    public bool TryGetNearestPoint(Transform target, Transform relative, out CoverPoint? point) =>
        TryFindCheapest(relative, cover => FMath.Distance2D(target.position, cover.point.position), out point);
    /// <summary>
    /// Negating turns the search for the lowest cost into one for the farthest: distances 3 and 8
    /// cost -3 and -8, so 8 wins.
    /// </summary>
    public bool TryGetDistantPoint(Transform target, Transform relative, out CoverPoint? point) =>
        TryFindCheapest(relative, cover => -FMath.Distance2D(target.position, cover.point.position), out point);

    private bool TryFindCheapest(Transform threat, Func<CoverPoint, float> cost, out CoverPoint? best)
    {
        best = null;
        float minCost = float.PositiveInfinity;
        // The cost is computed only for free points that cover. The strict comparison keeps the
        // earlier point on a tie.
        foreach (CoverPoint cover in coverPoints)
            if (!cover.IsOccupied() && cover.IsCover(threat) && cost(cover) is var pointCost && pointCost < minCost) (best, minCost) = (cover, pointCost);
        return best is not null;
    }

    /// <summary>
    /// Returns false when no occupied point uses this transform, so releasing twice does no harm.
    /// </summary>
    public bool ReleasePoint(Transform point)
    {
        CoverPoint? taken = Array.Find(coverPoints, cover => cover.IsOccupied() && cover.point == point);
        taken?.IsOccupied(false);
        return taken is not null;
    }
}
