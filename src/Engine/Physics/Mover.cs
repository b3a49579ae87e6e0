using System.Numerics;
using System.Runtime.InteropServices;
using Jitter2.Collision;
using Jitter2.DataStructures;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

/// <summary>What a moving body met. The normal points away from it.</summary>
internal readonly record struct Bump(Collider Other, Vector3 Point, Vector3 Normal, float Distance, bool Carries);

/// <summary>
/// Moves an upright capsule among solids: it slides along what it meets, steps over what is low and stays on ground that falls away gently.
/// It is never inside anything at the end of a move, however far that goes. All places are relative to one near by.
/// </summary>
internal sealed class Mover(Collider body)
{
    private static readonly List<IDynamicTreeProxy> found = new(256);

    /// <summary>Nearer than this is a touch; deeper than that is inside.</summary>
    private const float Touching = 1e-4f, Inside = 1e-3f;

    private readonly List<Solid> solids = new(64);
    /// <summary>Where all solids are known.</summary>
    private Vector3 knownMin, knownMax;
    /// <summary>Everything that was in the way of the last move.</summary>
    public readonly List<Bump> Bumps = new(16);
    /// <summary>Where in the world all its places count from.</summary>
    public Vector3 Middle { get; private set; }
    /// <summary>The lower end of the capsule's middle line, and the line's length.</summary>
    public Vector3 Foot;
    public float Length;
    /// <summary>Of the capsule, and how much more it keeps free around itself.</summary>
    public float Radius, Skin;
    public float HighestStep, LeastFloor;
    /// <summary>What it stands on after the move.</summary>
    public Bump? Ground { get; private set; }

    private float Reach => Radius + Skin;
    /// <summary>The ground holds it, so that no slope beside it makes it glide.</summary>
    private bool standing;

    /// <summary>Begins anew at a place in the world.</summary>
    public void Begin(Vector3 middle, Vector3 motion)
    {
        (Middle, Foot) = (middle, new(0, -Length / 2, 0));
        (knownMin, knownMax) = (new(float.MaxValue), new(float.MinValue));
        KnowAround(Foot, Foot + motion);
    }

    /// <summary>Looks for solids on a way, and a little around it, unless they are known.</summary>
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

    /// <summary>Gets out of whatever has come too near since the last move.</summary>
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
                // What moves by itself may lean on the body; only what stands or is led presses it away.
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

    /// <param name="formerNormal">Of the ground a moment ago: who comes over a crest still walks along the slope before it.</param>
    public void Move(Vector3 motion, bool onGround, Vector3 groundNormal, Vector3 formerNormal)
    {
        Bumps.Clear();
        Ground = null;
        Vector3 start = Foot;
        // Walking up a slope is no jump.
        bool rising = motion.Y > 0 && !(onGround && MathF.Min(Vector3.Dot(motion, groundNormal), Vector3.Dot(motion, formerNormal)) < 0.05f * motion.Length());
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
            // What held it is gone or too steep: only now does it glide.
            (standing, float height) = (false, Foot.Y);
            Slide(motion with { X = 0, Z = 0 });
            if (Fell(height, motion.Y)) return;
        }
        // Caught between slopes that are each too steep to stand on, it can only stand.
        if (Ground is null) foreach (Bump bump in Bumps) if (bump.Normal.Y > 0.1f) Ground = bump with { Normal = Vector3.UnitY, Carries = true };
    }

    private bool Fell(float from, float fall) => fall >= 0 || from - Foot.Y > -0.1f * fall;

    /// <summary>Goes as far as it can get, along whatever is in the way.</summary>
    /// <returns>Whether something stood against the level part of the motion.</returns>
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
                // Falling onto a steep slope leads down along it, rising against a slanted roof leads out from under it.
                level -= side * (normal.Y * height);
                height -= normal.Y * normal.Y * height;
            }
            // Only ground that carries lifts whoever walks against it; all else is a wall, or one could climb it.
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

    /// <summary>The part of a level motion that leads into no wall; nothing in a corner.</summary>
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

    /// <summary>Tries the same way again from higher up, and keeps it if it led further onto something that carries.</summary>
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
            // It came over something too high that stands beside the step: keep off that and try once more.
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

    /// <summary>The first thing that the capsule would touch on a straight way.</summary>
    private bool Cast(Vector3 direction, float range, out Bump hit)
    {
        (hit, int met) = (default, -1);
        KnowAround(Foot, Foot + direction * range);
        ReadOnlySpan<Solid> solids = CollectionsMarshal.AsSpan(this.solids);
        for (int i = 0; i < solids.Length; i++)
        {
            ref readonly Solid solid = ref solids[i];
            if (Misses(solid, Foot, Foot + direction * range)) continue;
            // The distance from something convex falls ever more slowly on the way, so the tangent never leads too far.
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

    /// <summary>Whether one can stand on it: it is flat enough there, or low, or it is an edge behind which nothing rises steeply.</summary>
    private bool Carries(in Bump hit, in Solid solid, float highestStep)
    {
        const float Inwards = 0.02f, Steepest = 0.25f;
        if (hit.Normal.Y >= LeastFloor) return true;
        if (hit.Normal.Y < 0.05f || hit.Point.Y > highestStep) return false;
        // Of a surface in many faces each is low.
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
