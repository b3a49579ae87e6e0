/*
 * Copies a collider shape's pose and size out of the physics solver into metres relative to a
 * chosen origin, then answers distance and height queries from that copy. Gather builds the
 * snapshots, one for a shape or one per nearby terrain triangle, and the constructors settle the
 * kind, which decides how the shared fields a, b and c are read. Distance and VerticalSpan both
 * branch on that kind. VerticalSpan has closed forms for boxes and triangles; for the rest it
 * marches along the line with repeated zero-height Distance calls. Query positions must have the
 * same origin subtracted as the snapshot.
 */
using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

/// <summary>
/// A snapshot of one collider shape: plain data that worker threads may query. It gives the exact distance to a vertical segment, which is all that an upright
/// capsule needs.
/// </summary>
internal readonly struct ShapeSnapshot
{
    /// <summary>Whether it is a triangle of a mesh or terrain rather than a volume.</summary>
    public bool IsFace => kind == Kind.Triangle;

    /// <summary>
    /// Spheres have no kind of their own: they are stored as capsules whose two ends coincide.
    /// </summary>
    private enum Kind : byte { Box, Capsule, Triangle, Hull }

    public readonly Collider Owner;
    /// <summary>
    /// Relative to the origin, like the positions below. VerticalSpan rejects misses with them and
    /// starts and bounds its march by them.
    /// </summary>
    public readonly Vector3 Min, Max;
    /// <summary>Whether a push would move it.</summary>
    public readonly bool IsDynamic;
    private readonly Kind kind;
    private readonly float radius;
    /// <summary>
    /// For a hull, only a is used, as its position. A box's b is a size, so the origin is not
    /// subtracted from it.
    /// </summary>
    private readonly Vector3 a, b, c; // box: centre and half size; capsule: ends; triangle: vertices
    /// <summary>
    /// Identity for triangles, whose vertices already have their rotation applied.
    /// </summary>
    private readonly Quaternion rotation;
    /// <summary>
    /// Null except for Kind.Hull. Its geometry stays in solver units, so FromHull converts on the
    /// way in and out.
    /// </summary>
    private readonly RigidBodyShape? hull;

    /// <param name="origin">Subtracted from all positions, to keep precision far from the world's origin.</param>
    public ShapeSnapshot(RigidBodyShape shape, Vector3 origin = default)
    {
        Owner = ShapeList.OwnerOf(shape);
        // The owner must already be attached to a body here.
        IsDynamic = Owner.Body!.IsDynamic;
        JBoundingBox box = shape.WorldBoundingBox;
        (Min, Max) = (box.Min.ToMetres() - origin, box.Max.ToMetres() - origin);
        rotation = Quaternion.Identity;
        if (shape is FaceShape face)
        {
            face.GetWorldVertices(out JVector first, out JVector second, out JVector third);
            (kind, a, b, c) = (Kind.Triangle, first.ToMetres() - origin, second.ToMetres() - origin, third.ToMetres() - origin);
            return;
        }
        var placed = (PlacedShape)shape;
        Transform at = Owner.transform;
        rotation = at.rotation * placed.LocalRotation;
        // The local offset is in solver units and is scaled to metres before the object's rotation
        // is applied. The origin comes off last, since it is a world position.
        a = at.position + Vector3.Transform(placed.LocalPosition / SolverUnits.PerMetre, at.rotation) - origin;
        switch (placed.OriginalShape)
        {
            case BoxShape geometry: (kind, b) = (Kind.Box, geometry.Size.ToMetres() / 2); break;
            case SphereShape geometry: (kind, b, radius) = (Kind.Capsule, a, geometry.Radius / SolverUnits.PerMetre); break;
            case CapsuleShape geometry:
                // The capsule's axis is its local Y. Length spans only the straight part between
                // the end spheres, so half of it reaches from the centre to each end.
                Vector3 half = Vector3.Transform(Vector3.UnitY * (geometry.Length / 2 / SolverUnits.PerMetre), rotation);
                (kind, a, b, radius) = (Kind.Capsule, a - half, a + half, geometry.Radius / SolverUnits.PerMetre);
                break;
            default: (kind, hull) = (Kind.Hull, placed.OriginalShape); break;
        }
    }

    /// <summary>
    /// Builds a terrain triangle, whose bounds come from its own vertices. IsDynamic keeps its
    /// default of false, so terrain counts as immovable.
    /// </summary>
    public ShapeSnapshot(Collider owner, HeightField.Face face, Vector3 origin = default)
    {
        (Owner, kind, rotation, a, b, c) = (owner, Kind.Triangle, Quaternion.Identity, face.A - origin, face.B - origin, face.C - origin);
        (Min, Max) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
    }

    /// <summary>Adds the proxy's shape, or for terrain the triangles near a box in world space.</summary>
    public static void Gather(IDynamicTreeProxy proxy, Vector3 min, Vector3 max, Vector3 origin, List<ShapeSnapshot> into)
    {
        // The box only selects terrain faces and must be in unshifted world space; the constructor
        // subtracts the origin afterwards. For any other shape the box is ignored.
        if (proxy is not TerrainShape ground) { into.Add(new((RigidBodyShape)proxy, origin)); return; }
        foreach (HeightField.Face face in ground.FacesNear(min, max)) into.Add(new(ground.Owner, face, origin));
    }

    /// <summary>The signed distance from a vertical segment to the shape; negative is the penetration depth.</summary>
    /// <param name="away">The separating direction, pointing out of the shape.</param>
    /// <param name="point">The closest point on the shape.</param>
    public float Distance(Vector3 foot, float height, out Vector3 away, out Vector3 point) => kind switch
    {
        Kind.Box => FromBox(foot, height, out away, out point),
        Kind.Capsule => FromCapsule(foot, height, out away, out point),
        Kind.Triangle => FromTriangle(foot, height, out away, out point),
        _ => FromHull(foot, height, out away, out point),
    };

    private float FromBox(Vector3 foot, float height, out Vector3 away, out Vector3 point)
    {
        // Working in the box's own frame makes it axis-aligned, centred on zero and reaching from
        // -b to b. The conjugate inverts the rotation because the quaternion has unit length.
        Quaternion back = Quaternion.Conjugate(rotation);
        Vector3 start = Vector3.Transform(foot - a, back), along = Vector3.Transform(Vector3.UnitY, back) * height;
        // The derivative of the squared distance is monotonic and linear between the box's planes: narrow down to the piece with its root.
        float low = 0, high = 1, lowSlope = Slope(start, along, 0), highSlope = Slope(start, along, 1), t;
        // If the distance already grows at the foot, the foot is closest; if it still shrinks at
        // the head, the head is. A zero height gives zero slopes and so ends here with t = 0.
        if (lowSlope >= 0) t = 0;
        else if (highSlope <= 0) t = 1;
        else
        {
            for (int axis = 0; axis < 3; axis++)
            {
                // The segment runs parallel to this axis's planes, so it has no usable crossing,
                // and the division below would blow up.
                if (MathF.Abs(along[axis]) < 1e-6f) continue;
                for (int side = -1; side <= 1; side += 2)
                {
                    float cut = (side * b[axis] - start[axis]) / along[axis];
                    // Crossings outside the remaining interval can't narrow it, so the planes may
                    // be visited in any order.
                    if (cut <= low || cut >= high) continue;
                    float slope = Slope(start, along, cut);
                    if (slope < 0) (low, lowSlope) = (cut, slope); else (high, highSlope) = (cut, slope);
                }
            }
            // Interpolates to the zero of the slope. The divisor is positive, as lowSlope stays
            // below zero and highSlope never does. With b = (1, 1, 1), start (3, -5, 0) and along
            // (0, 10, 0), the slopes are -40 and 40; the cut at 0.4 has slope 0 and becomes high,
            // so t = 0.4 and the distance is 2.
            t = low - lowSlope * (high - low) / (highSlope - lowSlope);
        }
        Vector3 on = start + along * t, nearest = Vector3.Clamp(on, -b, b), gap = on - nearest;
        float distance = gap.Length();
        if (distance < 1e-6f)
        {
            // The segment intersects the box: take the axis of least penetration.
            Vector3 end = start + along, min = Vector3.Min(start, end), max = Vector3.Max(start, end);
            distance = float.MinValue;
            // Each value is the separation along one face direction, and the largest is the
            // shallowest way out. With half size 1 and a centred segment from y = 0.8 to 2.8, +Y
            // gives -0.2 against -1 sideways, so the push is 0.2 upwards.
            for (int axis = 0; axis < 3; axis++)
            {
                if (min[axis] - b[axis] > distance) (distance, gap) = (min[axis] - b[axis], Axis(axis, 1));
                if (-max[axis] - b[axis] > distance) (distance, gap) = (-max[axis] - b[axis], Axis(axis, -1));
            }
            // Gives the unit axis the length of the depth, so that the shared division below makes
            // it a unit vector again.
            gap *= MathF.Abs(distance);
        }
        point = a + Vector3.Transform(nearest, rotation);
        away = Vector3.Transform(gap, rotation) / MathF.Max(MathF.Abs(distance), 1e-9f);
        return distance;
    }

    /// <summary>
    /// Half the derivative of the squared distance to the box at t, in the box's frame. It is zero
    /// while the point is inside, where the clamp changes nothing.
    /// </summary>
    private float Slope(Vector3 start, Vector3 along, float t)
    {
        Vector3 at = start + along * t;
        return Vector3.Dot(along, at - Vector3.Clamp(at, -b, b));
    }

    // Setting a component by its index is shorter, but once the JIT compiler has optimised it, a search for the best axis never gets past the first.
    private static Vector3 Axis(int axis, float length) => axis switch { 0 => new(length, 0, 0), 1 => new(0, length, 0), _ => new(0, 0, length) };

    /// <summary>
    /// Reduces the problem to two line segments and takes the radius off: axes 0.3 apart with
    /// radius 0.5 give -0.2. If the axes touch there is no direction between them, so up is used.
    /// </summary>
    private float FromCapsule(Vector3 foot, float height, out Vector3 away, out Vector3 point)
    {
        ClosestBetweenSegments(a, b - a, foot, new(0, height, 0), out Vector3 mine, out Vector3 other);
        away = other - mine;
        float distance = away.Length();
        away = distance > 1e-6f ? away / distance : Vector3.UnitY;
        point = mine + away * radius;
        return distance - radius;
    }

    private float FromTriangle(Vector3 foot, float height, out Vector3 away, out Vector3 point)
    {
        Vector3 along = new(0, height, 0), normal = Vector3.Cross(b - a, c - a), head = foot + along;
        float footSide = Vector3.Dot(foot - a, normal), headSide = Vector3.Dot(head - a, normal);
        // The ends lie on opposite sides of the plane, or one is on it. Unequal sides also rule
        // out a zero divisor below, as for a zero height or a segment parallel to the plane.
        if (footSide * headSide <= 0 && footSide != headSide)
        {
            // The normal's length cancels in this ratio: sides of -1 and 3 put the crossing a
            // quarter of the way up.
            Vector3 through = foot + along * (footSide / (footSide - headSide));
            if (Vector3.DistanceSquared(ClosestOnTriangle(through, normal), through) < 1e-12f)
            {
                // The segment pierces the triangle: push it towards the side that holds most of it.
                normal = Vector3.Normalize(normal);
                (footSide, headSide) = (Vector3.Dot(foot - a, normal), Vector3.Dot(head - a, normal));
                (float max, float min) = (MathF.Max(footSide, headSide), MathF.Min(footSide, headSide));
                (away, point) = (max >= -min ? normal : -normal, through);
                // The depth is the length of the shorter part, measured along the normal. Sides of
                // -0.5 and 1.5 push along the normal by 0.5.
                return -MathF.Min(-min, max);
            }
        }
        // Without piercing, the closest pair involves either an end of the segment or an edge of
        // the triangle, so these five candidates cover every case. The result is never negative
        // here, whichever side the segment is on.
        point = ClosestOnTriangle(foot, normal);
        Vector3 gap = foot - point;
        KeepNearer(head, ClosestOnTriangle(head, normal), ref gap, ref point);
        for (int side = 0; side < 3; side++)
        {
            Vector3 from = side == 0 ? a : side == 1 ? b : c, to = side == 0 ? b : side == 1 ? c : a;
            ClosestBetweenSegments(from, to - from, foot, along, out Vector3 mine, out Vector3 other);
            KeepNearer(other, mine, ref gap, ref point);
        }
        float distance = gap.Length();
        away = distance > 1e-6f ? gap / distance : Vector3.Normalize(normal);
        return distance;
    }

    /// <summary>
    /// Updates gap and point together so that they always describe the same pair. On a tie the
    /// earlier candidate stays.
    /// </summary>
    private static void KeepNearer(Vector3 position, Vector3 on, ref Vector3 gap, ref Vector3 point)
    {
        Vector3 other = position - on;
        if (other.LengthSquared() < gap.LengthSquared()) (gap, point) = (other, on);
    }

    /// <summary>
    /// Expects the normal as Cross(b - a, c - a), of any length; the opposite sign would turn the
    /// inside tests around. A, B and C stand for the edges ab, bc and ca.
    /// </summary>
    private Vector3 ClosestOnTriangle(Vector3 to, Vector3 normal)
    {
        bool insideA = Vector3.Dot(Vector3.Cross(normal, b - a), to - a) >= 0, insideB = Vector3.Dot(Vector3.Cross(normal, c - b), to - b) >= 0,
            insideC = Vector3.Dot(Vector3.Cross(normal, a - c), to - c) >= 0;
        // Over the interior, this is the projection onto the plane. Dividing by the squared length
        // makes up for the normal not being normalised.
        if (insideA && insideB && insideC) return to - normal * (Vector3.Dot(to - a, normal) / normal.LengthSquared());
        // Starts with an edge that the point is outside of. If it is inside the first two, only ca
        // is left.
        Vector3 best = insideA ? insideB ? ClosestOnSegment(c, a, to) : ClosestOnSegment(b, c, to) : ClosestOnSegment(a, b, to);
        // Near a vertex, either of two edges may be closest.
        if (!insideA && !insideB) Closer(ClosestOnSegment(b, c, to));
        if (!insideC && !(insideA && insideB)) Closer(ClosestOnSegment(c, a, to));
        return best;

        void Closer(Vector3 other) { if (Vector3.DistanceSquared(other, to) < Vector3.DistanceSquared(best, to)) best = other; }
    }

    private static Vector3 ClosestOnSegment(Vector3 from, Vector3 to, Vector3 point)
    {
        Vector3 along = to - from;
        // The floor on the divisor makes a zero-length segment return its start.
        return from + along * Math.Clamp(Vector3.Dot(point - from, along) / MathF.Max(along.LengthSquared(), 1e-12f), 0, 1);
    }

    /// <summary>The closest points of two segments.</summary>
    private static void ClosestBetweenSegments(Vector3 p, Vector3 alongP, Vector3 q, Vector3 alongQ, out Vector3 onP, out Vector3 onQ)
    {
        Vector3 between = p - q;
        float pp = alongP.LengthSquared(), qq = alongQ.LengthSquared(), pq = Vector3.Dot(alongP, alongQ);
        float pr = Vector3.Dot(alongP, between), qr = Vector3.Dot(alongQ, between), scale = pp * qq - pq * pq;
        // First finds s as if both were infinite lines, then clamps it. For nearly parallel or
        // zero-length segments the scale vanishes, and any s will do as a start, so it takes 0.
        float s = scale > 1e-6f * pp * qq ? Math.Clamp((pq * qr - pr * qq) / scale, 0, 1) : 0;
        float t = qq > 1e-12f ? (pq * s + qr) / qq : 0;
        if (t is < 0 or > 1 || qq <= 1e-12f)
        {
            t = Math.Clamp(t, 0, 1);
            // Once t has been clamped, the earlier s no longer belongs to it and must be solved
            // again. A zero-length Q also comes through here, with t = 0.
            s = pp > 1e-12f ? Math.Clamp((pq * t - pr) / pp, 0, 1) : 0;
        }
        (onP, onQ) = (p + alongP * s, q + alongQ * t);
    }

    private float FromHull(Vector3 foot, float height, out Vector3 away, out Vector3 point)
    {
        // The solver's segment is centred on zero, so it is placed by its middle rather than its
        // foot.
        var line = new VerticalSegment(height / 2 * SolverUnits.PerMetre);
        JVector middle = (foot + new Vector3(0, height / 2, 0)).ToSolver(), at = a.ToSolver();
        // The normal runs from the line to the hull, so it is negated to point out of the shape.
        // Contacts closer than the tolerance go on to the penetration query, as a direction from a
        // tiny gap is unreliable.
        if (NarrowPhase.Distance(line, hull!, JQuaternion.Identity, rotation, middle, at, out _, out JVector on, out JVector normal,
            out float distance) && distance > 1e-4f)
        {
            (away, point) = (-(Vector3)normal, on.ToMetres());
            return distance / SolverUnits.PerMetre;
        }
        NarrowPhase.Collision(line, hull!, JQuaternion.Identity, rotation, middle, at, out _, out on, out normal, out distance);
        (away, point) = (-(Vector3)normal, on.ToMetres());
        return -MathF.Abs(distance) / SolverUnits.PerMetre;
    }

    private readonly struct VerticalSegment(float half) : ISupportMappable
    {
        /// <summary>
        /// A support function returns the farthest point in a direction, which for a vertical
        /// segment is one of its ends, chosen by the sign of Y alone.
        /// </summary>
        public void SupportMap(in JVector direction, out JVector result) => result = new(0, direction.Y < 0 ? -half : half, 0);
        public void GetCenter(out JVector center) => center = JVector.Zero;
    }

    /// <summary>Where a vertical line enters and leaves the shape; the top is a candidate floor.</summary>
    /// <param name="normal">The surface normal at the top.</param>
    public bool VerticalSpan(float x, float z, out float bottom, out float top, out Vector3 normal)
    {
        (bottom, top, normal) = (0, 0, Vector3.UnitY);
        if (x < Min.X || x > Max.X || z < Min.Z || z > Max.Z) return false;
        switch (kind)
        {
            // Passes the line's point at height 0 relative to the box's centre, so that the
            // resulting spans are heights in the snapshot's coordinates.
            case Kind.Box: return BoxSpan(new(x - a.X, -a.Y, z - a.Z), out bottom, out top, out normal);
            case Kind.Triangle:
            {
                normal = Vector3.Cross(b - a, c - a);
                // A nearly vertical face has no single height under the line, and solving for it
                // would divide by almost zero.
                if (MathF.Abs(normal.Y) < 1e-6f * normal.Length()) return false;
                float ab = Side(a, b), bc = Side(b, c), ca = Side(c, a);
                // Mixed signs mean outside. Comparing signs with each other accepts either
                // winding, and a zero, on an edge, counts as inside.
                if (MathF.Min(ab, MathF.Min(bc, ca)) < 0 && MathF.Max(ab, MathF.Max(bc, ca)) > 0) return false;
                bottom = top = a.Y - (normal.X * (x - a.X) + normal.Z * (z - a.Z)) / normal.Y;
                // Turns the normal upwards whichever way the triangle is wound.
                normal = Vector3.Normalize(normal) * MathF.Sign(normal.Y);
                return true;
            }
            default:
                // Capsules and hulls: march towards the shape from above and from below.
                return MarchVertically(new(x, Max.Y + 1, z), -1, out top, out normal) && MarchVertically(new(x, Min.Y - 1, z), 1, out bottom, out _);
        }

        float Side(Vector3 from, Vector3 to) => (to.X - from.X) * (z - from.Z) - (to.Z - from.Z) * (x - from.X);
    }

    /// <summary>
    /// Clips the line against the three pairs of faces. As the direction has unit length, positions
    /// along it are heights: centre y = 2 and half size 0.5, unrotated, give 2 - 0.5 = 1.5 and 2 +
    /// 0.5 = 2.5.
    /// </summary>
    private bool BoxSpan(Vector3 from, out float bottom, out float top, out Vector3 normal)
    {
        (bottom, top, normal) = (float.MinValue, float.MaxValue, Vector3.UnitY);
        Quaternion back = Quaternion.Conjugate(rotation);
        Vector3 start = Vector3.Transform(from, back), up = Vector3.Transform(Vector3.UnitY, back);
        for (int axis = 0; axis < 3; axis++)
        {
            if (MathF.Abs(up[axis]) < 1e-6f)
            {
                // A line parallel to these faces either misses the box or isn't limited by them.
                if (MathF.Abs(start[axis]) > b[axis]) return false;
                continue;
            }
            float reach = b[axis] / MathF.Abs(up[axis]), middle = -start[axis] / up[axis];
            bottom = MathF.Max(bottom, middle - reach);
            // Only the pair that the line leaves first sets the top, and its face supplies the
            // normal.
            if (middle + reach >= top) continue;
            (top, normal) = (middle + reach, Vector3.Transform(Axis(axis, MathF.Sign(up[axis])), rotation));
        }
        return bottom <= top;
    }

    /// <summary>Moves a point vertically onto the shape by conservative advancement.</summary>
    private bool MarchVertically(Vector3 from, float sign, out float height, out Vector3 normal)
    {
        height = from.Y;
        for (int i = 0; i < 24; i++)
        {
            float distance = Distance(new(from.X, height, from.Z), 0, out normal, out _), approach = -normal.Y * sign;
            if (distance < 1e-4f) return true;
            // The march is moving sideways or away from the shape, so the line misses it.
            if (approach < 1e-4f) return false;
            height += sign * distance / approach;
            if (height < Min.Y - 2 || height > Max.Y + 2) return false;
        }
        // Running out of steps counts as a miss.
        normal = Vector3.UnitY;
        return false;
    }
}
