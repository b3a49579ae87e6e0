using System.Numerics;
using System.Runtime.InteropServices;
using Jitter2.Collision;
using Jitter2.DataStructures;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

/// <summary>A hit of the moving capsule. The normal points out of the surface that was hit.</summary>
internal readonly record struct CapsuleHit(Collider Other, Vector3 Point, Vector3 Normal, float Distance, bool IsGround);

/// <summary>
/// Collide-and-slide for an upright capsule, with step climbing and ground snapping. A move of any length ends without penetration. Positions are relative to a
/// nearby origin, for precision.
/// </summary>
internal sealed class CapsuleMover(Collider body)
{
    private static readonly List<IDynamicTreeProxy> found = new(256);

    /// <summary>A gap below the first counts as contact; a depth above the second as penetration.</summary>
    private const float ContactTolerance = 1e-4f, PenetrationTolerance = 1e-3f;
    /// <summary>Lighter bodies neither push nor stop it: a bullet's case, say, which appears inside the capsule of whoever aims.</summary>
    private const float LightestObstacle = 0.05f;

    private readonly List<ShapeSnapshot> shapes = new(64);
    /// <summary>The bounds within which all shapes are cached.</summary>
    private Vector3 cachedMin, cachedMax;
    /// <summary>The hits of the last move.</summary>
    public readonly List<CapsuleHit> Hits = new(16);
    /// <summary>The world position to which all its positions are relative.</summary>
    public Vector3 Origin { get; private set; }
    /// <summary>The lower end of the capsule's segment, and the segment's length.</summary>
    public Vector3 Foot;
    public float Length;
    /// <summary>The capsule's radius, and the extra gap kept around it.</summary>
    public float Radius, Skin;
    public float MaxStepHeight, MinGroundNormalY;
    /// <summary>What it stands on after the move.</summary>
    public CapsuleHit? Ground { get; private set; }

    private float Reach => Radius + Skin;
    /// <summary>Set while grounded, so that a steep slope next to it doesn't make it slide.</summary>
    private bool standing;

    /// <summary>Starts a move with the capsule centred on a world position.</summary>
    public void Begin(Vector3 middle, Vector3 motion)
    {
        (Origin, Foot) = (middle, new(0, -Length / 2, 0));
        (cachedMin, cachedMax) = (new(float.MaxValue), new(float.MinValue));
        CacheShapes(Foot, Foot + motion);
    }

    /// <summary>Gathers the shapes along a sweep, with a margin, unless they are already cached.</summary>
    private void CacheShapes(Vector3 from, Vector3 to)
    {
        Vector3 min = Vector3.Min(from, to) - new Vector3(Reach), max = Vector3.Max(from, to) + new Vector3(Reach, Reach + Length, Reach);
        if (Vector3.Min(min, cachedMin) == cachedMin && Vector3.Max(max, cachedMax) == cachedMax) return;
        Vector3 margin = new(0.1f, 0.1f + MaxStepHeight, 0.1f);
        (cachedMin, cachedMax) = (min - margin, max + margin);
        found.Clear();
        shapes.Clear();
        var sink = new CollectionSink<IDynamicTreeProxy>(found);
        Physics.Simulation.World.DynamicTree.Query(ref sink, new JBoundingBox((Origin + cachedMin).ToSolver(), (Origin + cachedMax).ToSolver()));
        foreach (IDynamicTreeProxy proxy in found)
        {
            Collider other = ShapeList.OwnerOf(proxy);
            if (!other.isTrigger && Physics.CanCollide(body, other) && !other.transform.IsChildOf(body.transform)
                && other.attachedRigidbody is not { isKinematic: false, mass: < LightestObstacle })
                ShapeSnapshot.Gather(proxy, Origin + cachedMin, Origin + cachedMax, Origin, shapes);
        }
    }

    /// <summary>Pushes the capsule out of anything that has moved into it since the last move.</summary>
    public void Depenetrate()
    {
        for (int i = 0; i < 12; i++)
        {
            CacheShapes(Foot, Foot);
            float deepest = PenetrationTolerance;
            Vector3 push = default;
            foreach (ref readonly ShapeSnapshot shape in CollectionsMarshal.AsSpan(shapes))
            {
                if (Misses(shape, Foot, Foot)) continue;
                // Dynamic bodies may enter the skin; only static and kinematic ones push at its full width.
                float depth = (shape.IsDynamic ? Radius : Reach) - shape.Distance(Foot, Length, out Vector3 away, out _);
                if (depth > deepest) (deepest, push) = (depth, away * depth);
            }
            if (deepest == PenetrationTolerance) return;
            Foot += push;
        }
    }

    public bool IsFree()
    {
        CacheShapes(Foot, Foot);
        foreach (ref readonly ShapeSnapshot shape in CollectionsMarshal.AsSpan(shapes))
            if (!Misses(shape, Foot, Foot) && shape.Distance(Foot, Length, out _, out _) < Radius) return false;
        return true;
    }

    /// <param name="previousNormal">The recent ground normal: just past a crest, the motion still follows the previous slope.</param>
    public void Move(Vector3 motion, bool onGround, Vector3 groundNormal, Vector3 previousNormal)
    {
        Hits.Clear();
        Ground = null;
        Vector3 start = Foot;
        // Walking up a slope is not a jump.
        bool rising = motion.Y > 0
            && !(onGround && MathF.Min(Vector3.Dot(motion, groundNormal), Vector3.Dot(motion, previousNormal)) < 0.05f * motion.Length());
        standing = onGround && !rising;
        if (Slide(motion) && standing) StepOver(start, motion);
        if (rising) return;
        if (Cast(-Vector3.UnitY, standing ? MaxStepHeight : 20 * ContactTolerance, out CapsuleHit below) && below.IsGround)
        {
            Foot.Y -= below.Distance;
            Ground = below;
        }
        else if (Fell(start.Y, motion.Y)) return;
        else if (standing)
        {
            // The ground is gone or too steep: only now does it slide down.
            (standing, float height) = (false, Foot.Y);
            Slide(motion with { X = 0, Z = 0 });
            if (Fell(height, motion.Y)) return;
        }
        // Wedged between steep slopes, it counts as grounded.
        if (Ground is null) foreach (CapsuleHit contact in Hits) if (contact.Normal.Y > 0.1f) Ground = contact with { Normal = Vector3.UnitY, IsGround = true };
    }

    private bool Fell(float from, float fall) => fall >= 0 || from - Foot.Y > -0.1f * fall;

    /// <summary>Moves as far as possible, sliding along obstacles.</summary>
    /// <returns>Whether the horizontal part of the motion was blocked.</returns>
    public bool Slide(Vector3 motion)
    {
        Span<Vector3> walls = stackalloc Vector3[8], floors = stackalloc Vector3[8];
        int wallCount = 0, floorCount = 0;
        bool blocked = false;
        Vector3 wanted = motion with { Y = 0 };
        for (int i = 0; i < 8; i++)
        {
            float length = motion.Length();
            if (length < 1e-6f) break;
            if (!Cast(motion / length, length, out CapsuleHit hit)) { Foot += motion; break; }
            Foot += motion * (hit.Distance / length);
            motion *= 1 - hit.Distance / length;
            AddHit(hit);

            Vector3 normal = hit.Normal, horizontal = new(motion.X, 0, motion.Z), side = new(normal.X, 0, normal.Z);
            float height = standing ? MathF.Min(motion.Y, 0) : motion.Y; // the floors below lift it again
            if (hit.IsGround) floors[floorCount++] = normal;
            else if (normal.Y * height < 0 && standing) height = 0;
            else if (normal.Y * height < 0)
            {
                // Deflect vertical motion along a steep slope or a slanted ceiling.
                horizontal -= side * (normal.Y * height);
                height -= normal.Y * normal.Y * height;
            }
            // Only walkable ground lifts the capsule; anything steeper acts as a vertical wall, or it could be climbed.
            if (normal.Y < MinGroundNormalY && side.LengthSquared() > 1e-4f)
            {
                walls[wallCount] = Vector3.Normalize(side);
                blocked |= Vector3.Dot(horizontal, walls[wallCount++]) < -1e-6f;
            }
            horizontal = ClipToWalls(horizontal, walls[..wallCount]);
            if (Vector3.Dot(horizontal, wanted) < 0) horizontal = default; // or it would shake in a narrow corner
            foreach (Vector3 floor in floors[..floorCount]) height = MathF.Max(height, -(floor.X * horizontal.X + floor.Z * horizontal.Z) / floor.Y);
            motion = horizontal with { Y = height };
        }
        return blocked;
    }

    /// <summary>The part of a horizontal motion that enters no wall; zero in a corner.</summary>
    private static Vector3 ClipToWalls(Vector3 motion, ReadOnlySpan<Vector3> walls)
    {
        if (Free(motion, walls)) return motion;
        Vector3 best = default;
        foreach (Vector3 wall in walls)
        {
            Vector3 along = motion - wall * Vector3.Dot(motion, wall);
            if (Vector3.Dot(motion, wall) < 0 && along.LengthSquared() > best.LengthSquared() && Free(along, walls)) best = along;
        }
        return best;

        static bool Free(Vector3 motion, ReadOnlySpan<Vector3> walls)
        {
            foreach (Vector3 wall in walls) if (Vector3.Dot(motion, wall) < -1e-5f * motion.Length()) return false;
            return true;
        }
    }

    /// <summary>Retries the move from one step higher, and keeps the result if it gets further and ends on walkable ground.</summary>
    private void StepOver(Vector3 start, Vector3 motion)
    {
        Vector3 low = Foot, horizontal = motion with { Y = 0 };
        (int hitCount, float highest) = (Hits.Count, start.Y - Reach + MaxStepHeight + PenetrationTolerance);
        for (int attempt = 0; attempt < 2; attempt++)
        {
            Foot = start;
            Foot.Y += Cast(Vector3.UnitY, MaxStepHeight, out CapsuleHit roof) ? roof.Distance : MaxStepHeight;
            Slide(horizontal);
            if (Vector3.Dot(Foot - low, motion with { Y = 0 }) <= 1e-6f || !Cast(-Vector3.UnitY, Foot.Y - start.Y + MaxStepHeight, out CapsuleHit below)) break;
            if (below.IsGround && below.Point.Y < highest)
            {
                Foot.Y -= below.Distance;
                Hits.RemoveRange(0, hitCount);
                AddHit(below);
                return;
            }
            // It landed on something too high next to the step: steer clear of that and retry.
            Vector3 side = below.Normal with { Y = 0 };
            if (side.LengthSquared() < 1e-4f) break;
            horizontal -= side * (MathF.Min(Vector3.Dot(horizontal, side), 0) / side.LengthSquared());
            Hits.RemoveRange(hitCount, Hits.Count - hitCount);
        }
        Foot = low;
        Hits.RemoveRange(hitCount, Hits.Count - hitCount);
    }

    private void AddHit(CapsuleHit contact)
    {
        foreach (CapsuleHit known in Hits) if (known.Other == contact.Other && Vector3.Dot(known.Normal, contact.Normal) > 0.99f) return;
        Hits.Add(contact);
    }

    /// <summary>Sweeps the capsule and returns the first hit.</summary>
    private bool Cast(Vector3 direction, float range, out CapsuleHit hit)
    {
        (hit, int met) = (default, -1);
        CacheShapes(Foot, Foot + direction * range);
        ReadOnlySpan<ShapeSnapshot> shapes = CollectionsMarshal.AsSpan(this.shapes);
        for (int i = 0; i < shapes.Length; i++)
        {
            ref readonly ShapeSnapshot shape = ref shapes[i];
            if (Misses(shape, Foot, Foot + direction * range)) continue;
            // Conservative advancement: the distance to a convex shape is convex along the sweep, so a tangent step never overshoots.
            float distance = 0;
            for (int step = 0; step < 32; step++)
            {
                float gap = shape.Distance(Foot + direction * distance, Length, out Vector3 away, out Vector3 point) - Reach,
                    approach = -Vector3.Dot(away, direction);
                if (approach <= 1e-5f) break;
                if (gap <= ContactTolerance)
                {
                    (range, met, hit) = (distance, i, new(shape.Owner, point, away, distance, false));
                    break;
                }
                distance += gap / approach;
                if (distance >= range) break;
            }
        }
        if (met < 0) return false;
        hit = hit with { IsGround = IsGround(hit, shapes[met], Foot.Y + direction.Y * range - Reach + MaxStepHeight) };
        return true;
    }

    /// <summary>Whether a hit can be stood on: it is flat enough, or low, or an edge with nothing steep behind it.</summary>
    private bool IsGround(in CapsuleHit hit, in ShapeSnapshot shape, float maxStepY)
    {
        const float Inwards = 0.02f, Steepest = 0.25f;
        if (hit.Normal.Y >= MinGroundNormalY) return true;
        if (hit.Normal.Y < 0.05f || hit.Point.Y > maxStepY) return false;
        // Not for mesh triangles: each of them is low, even on a tall slope.
        if (!shape.IsFace && shape.Max.Y < maxStepY) return true;
        Vector3 side = hit.Normal with { Y = 0 }, at = hit.Point - side * (Inwards / side.Length());
        float highest = at.Y + Inwards * MathF.Sqrt(1 / (MinGroundNormalY * MinGroundNormalY) - 1) + 1e-3f;
        foreach (ref readonly ShapeSnapshot near in CollectionsMarshal.AsSpan(shapes))
            if (near.VerticalSpan(at.X, at.Z, out float bottom, out float top, out _) && top > highest && bottom < at.Y + Steepest) return false;
        return true;
    }

    private bool Misses(in ShapeSnapshot shape, Vector3 from, Vector3 to)
    {
        Vector3 min = Vector3.Min(from, to) - new Vector3(Reach), max = Vector3.Max(from, to) + new Vector3(Reach, Reach + Length, Reach);
        return min.X > shape.Max.X || min.Y > shape.Max.Y || min.Z > shape.Max.Z || max.X < shape.Min.X || max.Y < shape.Min.Y || max.Z < shape.Min.Z;
    }
}
