using System.Numerics;
using System.Runtime.InteropServices;
using Jitter2.Collision;
using Jitter2.DataStructures;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

/// <summary>A hit of the moving capsule. The normal points out of the surface that was hit.</summary>
internal readonly record struct Bump(Collider Other, Vector3 Point, Vector3 Normal, float Distance, bool Carries);

/// <summary>
/// Collide-and-slide for an upright capsule, with step climbing and ground snapping. A move of any length ends without penetration. Positions are relative to a
/// nearby origin, for precision.
/// </summary>
internal sealed class Mover(Collider body)
{
    private static readonly List<IDynamicTreeProxy> found = new(256);

    /// <summary>A gap below the first counts as contact; a depth above the second as penetration.</summary>
    private const float Touching = 1e-4f, Inside = 1e-3f;

    private readonly List<Solid> solids = new(64);
    /// <summary>The bounds within which all shapes are cached.</summary>
    private Vector3 knownMin, knownMax;
    /// <summary>The hits of the last move.</summary>
    public readonly List<Bump> Bumps = new(16);
    /// <summary>The world position to which all its positions are relative.</summary>
    public Vector3 Middle { get; private set; }
    /// <summary>The lower end of the capsule's segment, and the segment's length.</summary>
    public Vector3 Foot;
    public float Length;
    /// <summary>The capsule's radius, and the extra gap kept around it.</summary>
    public float Radius, Skin;
    public float HighestStep, LeastFloor;
    /// <summary>What it stands on after the move.</summary>
    public Bump? Ground { get; private set; }

    private float Reach => Radius + Skin;
    /// <summary>Set while grounded, so that a steep slope next to it doesn't make it slide.</summary>
    private bool standing;

    /// <summary>Starts a move with the capsule centred on a world position.</summary>
    public void Begin(Vector3 middle, Vector3 motion)
    {
        (Middle, Foot) = (middle, new(0, -Length / 2, 0));
        (knownMin, knownMax) = (new(float.MaxValue), new(float.MinValue));
        KnowAround(Foot, Foot + motion);
    }

    /// <summary>Gathers the shapes along a sweep, with a margin, unless they are already cached.</summary>
    private void KnowAround(Vector3 from, Vector3 to)
    {
        Vector3 least = Vector3.Min(from, to) - new Vector3(Reach), most = Vector3.Max(from, to) + new Vector3(Reach, Reach + Length, Reach);
        if (Vector3.Min(least, knownMin) == knownMin && Vector3.Max(most, knownMax) == knownMax) return;
        Vector3 margin = new(0.1f, 0.1f + HighestStep, 0.1f);
        (knownMin, knownMax) = (least - margin, most + margin);
        found.Clear();
        solids.Clear();
        var sink = new CollectionSink<IDynamicTreeProxy>(found);
        Physics.Simulation.World.DynamicTree.Query(ref sink, new JBoundingBox((Middle + knownMin).ToSolver(), (Middle + knownMax).ToSolver()));
        foreach (IDynamicTreeProxy proxy in found)
        {
            Collider other = ShapeList.OwnerOf(proxy);
            if (!other.isTrigger && Physics.MayTouch(body, other) && !other.transform.IsChildOf(body.transform))
                Solid.Gather(proxy, Middle + knownMin, Middle + knownMax, Middle, solids);
        }
    }

    /// <summary>Pushes the capsule out of anything that has moved into it since the last move.</summary>
    public void PushOut()
    {
        for (int i = 0; i < 12; i++)
        {
            KnowAround(Foot, Foot);
            float deepest = Inside;
            Vector3 way = default;
            foreach (ref readonly Solid solid in CollectionsMarshal.AsSpan(solids))
            {
                if (Misses(solid, Foot, Foot)) continue;
                // Dynamic bodies may enter the skin; only static and kinematic ones push at its full width.
                float depth = (solid.Gives ? Radius : Reach) - solid.Distance(Foot, Length, out Vector3 away, out _);
                if (depth > deepest) (deepest, way) = (depth, away * depth);
            }
            if (deepest == Inside) return;
            Foot += way;
        }
    }

    public bool IsFree()
    {
        KnowAround(Foot, Foot);
        foreach (ref readonly Solid solid in CollectionsMarshal.AsSpan(solids))
            if (!Misses(solid, Foot, Foot) && solid.Distance(Foot, Length, out _, out _) < Radius) return false;
        return true;
    }

    /// <param name="formerNormal">The recent ground normal: just past a crest, the motion still follows the previous slope.</param>
    public void Move(Vector3 motion, bool onGround, Vector3 groundNormal, Vector3 formerNormal)
    {
        Bumps.Clear();
        Ground = null;
        Vector3 start = Foot;
        // Walking up a slope is not a jump.
        bool rising = motion.Y > 0
            && !(onGround && MathF.Min(Vector3.Dot(motion, groundNormal), Vector3.Dot(motion, formerNormal)) < 0.05f * motion.Length());
        standing = onGround && !rising;
        if (Slide(motion) && standing) StepOver(start, motion);
        if (rising) return;
        if (Cast(-Vector3.UnitY, standing ? HighestStep : 20 * Touching, out Bump below) && below.Carries)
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
        if (Ground is null) foreach (Bump bump in Bumps) if (bump.Normal.Y > 0.1f) Ground = bump with { Normal = Vector3.UnitY, Carries = true };
    }

    private bool Fell(float from, float fall) => fall >= 0 || from - Foot.Y > -0.1f * fall;

    /// <summary>Moves as far as possible, sliding along obstacles.</summary>
    /// <returns>Whether the horizontal part of the motion was blocked.</returns>
    public bool Slide(Vector3 motion)
    {
        Span<Vector3> walls = stackalloc Vector3[8], floors = stackalloc Vector3[8];
        int wallCount = 0, floorCount = 0;
        bool blocked = false;
        for (int i = 0; i < 8; i++)
        {
            float length = motion.Length();
            if (length < 1e-6f) break;
            if (!Cast(motion / length, length, out Bump hit)) { Foot += motion; break; }
            Foot += motion * (hit.Distance / length);
            motion *= 1 - hit.Distance / length;
            Note(hit);

            Vector3 normal = hit.Normal, level = new(motion.X, 0, motion.Z), side = new(normal.X, 0, normal.Z);
            float height = motion.Y;
            if (hit.Carries) floors[floorCount++] = normal;
            else if (normal.Y * height < 0 && standing) height = 0;
            else if (normal.Y * height < 0)
            {
                // Deflect vertical motion along a steep slope or a slanted ceiling.
                level -= side * (normal.Y * height);
                height -= normal.Y * normal.Y * height;
            }
            // Only walkable ground lifts the capsule; anything steeper acts as a vertical wall, or it could be climbed.
            if (normal.Y < LeastFloor && side.LengthSquared() > 1e-4f)
            {
                walls[wallCount] = Vector3.Normalize(side);
                blocked |= Vector3.Dot(level, walls[wallCount++]) < -1e-6f;
            }
            level = Along(level, walls[..wallCount]);
            foreach (Vector3 floor in floors[..floorCount]) height = MathF.Max(height, -(floor.X * level.X + floor.Z * level.Z) / floor.Y);
            motion = level with { Y = height };
        }
        return blocked;
    }

    /// <summary>The part of a horizontal motion that enters no wall; zero in a corner.</summary>
    private static Vector3 Along(Vector3 motion, ReadOnlySpan<Vector3> walls)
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
        Vector3 low = Foot, level = motion with { Y = 0 };
        (int bumps, float highest) = (Bumps.Count, start.Y - Reach + HighestStep + Inside);
        for (int attempt = 0; attempt < 2; attempt++)
        {
            Foot = start;
            Foot.Y += Cast(Vector3.UnitY, HighestStep, out Bump roof) ? roof.Distance : HighestStep;
            Slide(level);
            if (Vector3.Dot(Foot - low, level) <= 1e-6f || !Cast(-Vector3.UnitY, Foot.Y - start.Y + HighestStep, out Bump below)) break;
            if (below.Carries && below.Point.Y < highest)
            {
                Foot.Y -= below.Distance;
                Bumps.RemoveRange(0, bumps);
                Note(below);
                return;
            }
            // It landed on something too high next to the step: steer clear of that and retry.
            Vector3 side = below.Normal with { Y = 0 };
            if (side.LengthSquared() < 1e-4f) break;
            level -= side * (MathF.Min(Vector3.Dot(level, side), 0) / side.LengthSquared());
            Bumps.RemoveRange(bumps, Bumps.Count - bumps);
        }
        Foot = low;
        Bumps.RemoveRange(bumps, Bumps.Count - bumps);
    }

    private void Note(Bump bump)
    {
        foreach (Bump known in Bumps) if (known.Other == bump.Other && Vector3.Dot(known.Normal, bump.Normal) > 0.99f) return;
        Bumps.Add(bump);
    }

    /// <summary>Sweeps the capsule and returns the first hit.</summary>
    private bool Cast(Vector3 direction, float range, out Bump hit)
    {
        (hit, int met) = (default, -1);
        KnowAround(Foot, Foot + direction * range);
        ReadOnlySpan<Solid> solids = CollectionsMarshal.AsSpan(this.solids);
        for (int i = 0; i < solids.Length; i++)
        {
            ref readonly Solid solid = ref solids[i];
            if (Misses(solid, Foot, Foot + direction * range)) continue;
            // Conservative advancement: the distance to a convex shape is convex along the sweep, so a tangent step never overshoots.
            float way = 0;
            for (int step = 0; step < 32; step++)
            {
                float gap = solid.Distance(Foot + direction * way, Length, out Vector3 away, out Vector3 point) - Reach,
                    approach = -Vector3.Dot(away, direction);
                if (approach <= 1e-5f) break;
                if (gap <= Touching)
                {
                    (range, met, hit) = (way, i, new(solid.Owner, point, away, way, false));
                    break;
                }
                way += gap / approach;
                if (way >= range) break;
            }
        }
        if (met < 0) return false;
        hit = hit with { Carries = Carries(hit, solids[met], Foot.Y + direction.Y * range - Reach + HighestStep) };
        return true;
    }

    /// <summary>Whether a hit can be stood on: it is flat enough, or low, or an edge with nothing steep behind it.</summary>
    private bool Carries(in Bump hit, in Solid solid, float highestStep)
    {
        const float Inwards = 0.02f, Steepest = 0.25f;
        if (hit.Normal.Y >= LeastFloor) return true;
        if (hit.Normal.Y < 0.05f || hit.Point.Y > highestStep) return false;
        // Not for mesh triangles: each of them is low, even on a tall slope.
        if (!solid.IsFace && solid.Max.Y < highestStep) return true;
        Vector3 side = hit.Normal with { Y = 0 }, at = hit.Point - side * (Inwards / side.Length());
        float highest = at.Y + Inwards * MathF.Sqrt(1 / (LeastFloor * LeastFloor) - 1) + 1e-3f;
        foreach (ref readonly Solid near in CollectionsMarshal.AsSpan(solids))
            if (near.Cut(at.X, at.Z, out float bottom, out float top, out _) && top > highest && bottom < at.Y + Steepest) return false;
        return true;
    }

    private bool Misses(in Solid solid, Vector3 from, Vector3 to)
    {
        Vector3 least = Vector3.Min(from, to) - new Vector3(Reach), most = Vector3.Max(from, to) + new Vector3(Reach, Reach + Length, Reach);
        return least.X > solid.Max.X || least.Y > solid.Max.Y || least.Z > solid.Max.Z || most.X < solid.Min.X || most.Y < solid.Min.Y || most.Z < solid.Min.Z;
    }
}
