using System.Numerics;
using System.Runtime.InteropServices;

namespace Tolerance.Engine.Navigation;

// Local avoidance between agents.
public sealed partial class NavMeshAgent
{
    /// <summary>How many seconds ahead collisions are predicted.</summary>
    private const float TimeHorizon = 2;
    /// <summary>After so many seconds behind somebody who just stands there, an agent pushes past.</summary>
    private const float Patience = 1;
    private static readonly List<NavMeshAgent> all = [];
    private static readonly List<NavMeshAgent> neighbours = [];

    /// <summary>Every enabled agent.</summary>
    public static ReadOnlySpan<NavMeshAgent> All => CollectionsMarshal.AsSpan(all);

    /// <summary>The distance that two agents keep. It shrinks while they are blocked, so that they can squeeze through a door.</summary>
    private float CombinedRadius(NavMeshAgent other) =>
        (radius + other.radius) * (1 - 0.5f * Math.Clamp(MathF.Max(blockedTime, other.blockedTime) / 3 - 0.2f, 0, 1));

    private bool IsMoving => hasPath && !isStopped;

    /// <summary>Sampled reciprocal velocity obstacles: picks the velocity closest to the desired one that avoids imminent collisions.</summary>
    private Vector3 AvoidNeighbours(Vector3 desired)
    {
        neighbours.Clear();
        foreach (NavMeshAgent other in all)
        {
            if (other == this || other.mesh != mesh) continue;
            Vector3 offset = other.nextPosition - nextPosition;
            float reach = radius + other.radius + (speed + other.speed) * TimeHorizon / 2;
            if (MathF.Abs(offset.Y) < 1.5f && offset.LengthSquared() < reach * reach) neighbours.Add(other); // ignore other storeys
        }
        if (neighbours.Count == 0 || desired == Vector3.Zero) return desired;
        Vector3 best = desired;
        float minPenalty = Penalty(desired, desired), desiredSpeed = desired.Length();
        if (minPenalty == 0) return desired;
        for (int turn = -5; turn <= 6; turn++)
        {
            (float sine, float cosine) = MathF.SinCos(turn * MathF.PI / 6);
            Vector3 candidate = new(desired.X * cosine + desired.Z * sine, 0, desired.Z * cosine - desired.X * sine);
            for (int part = 1; part <= 3; part++) Try(candidate * (part / 3f));
        }
        Try(Vector3.Zero);
        return best;

        void Try(Vector3 candidate)
        {
            candidate = ClipToWalls(candidate);
            // Bias to the right, or two agents meeting head-on would mirror each other for ever.
            float penalty = Penalty(candidate, desired) - 0.02f * (candidate.X * desired.Z - candidate.Z * desired.X) / desiredSpeed;
            if (penalty < minPenalty) (minPenalty, best) = (penalty, candidate);
        }
    }

    /// <summary>The velocity that remains after sliding along nearby walls.</summary>
    private Vector3 ClipToWalls(Vector3 candidate)
    {
        const float Ahead = 0.25f;
        NavPoint there = point;
        mesh!.MoveAlongSurface(ref there, new Vector2(candidate.X, candidate.Z) * Ahead, areaMask);
        Vector2 gone = (there.Position - point.Position) * (mesh.CellSize / Ahead);
        return new(gone.X, 0, gone.Y);
    }

    private float Penalty(Vector3 candidate, Vector3 desired)
    {
        float worst = 0;
        foreach (NavMeshAgent other in neighbours)
        {
            if (!other.IsMoving && blockedTime > Patience) continue;
            Vector3 offset = other.nextPosition - nextPosition;
            Vector3 approach = other.IsMoving ? 2 * candidate - velocity - other.velocity : candidate - other.velocity;
            worst = MathF.Max(worst, 1 / (0.1f + TimeToCollision(offset with { Y = 0 }, approach with { Y = 0 }, CombinedRadius(other) + 0.05f)));
        }
        worst -= 1 / (0.1f + TimeHorizon);
        // The longer an agent is blocked, the more slowing down costs compared with a detour.
        float deviation = blockedTime * MathF.Max(1 - candidate.Length() / desired.Length(), 0) + (candidate - desired).Length();
        return worst > 0 ? deviation + 2 * worst + 0.2f * (candidate - velocity).Length() : deviation;
    }

    /// <summary>Whether another agent stands on the destination, so that this one can get no closer.</summary>
    private bool IsOccupied(Vector3 position, float remaining)
    {
        foreach (NavMeshAgent other in neighbours)
            if (remaining < 2 * (radius + other.radius) && Vector3.Distance(other.nextPosition, position) < radius + other.radius) return true;
        return false;
    }

    private static float TimeToCollision(Vector3 offset, Vector3 approach, float reach)
    {
        float near = Vector3.Dot(offset, approach), gap = offset.LengthSquared() - reach * reach, speed = approach.LengthSquared();
        if (near <= 0) return TimeHorizon;
        if (gap <= 0) return 0;
        float root = near * near - speed * gap;
        return root <= 0 ? TimeHorizon : MathF.Min((near - MathF.Sqrt(root)) / speed, TimeHorizon);
    }

    /// <summary>The displacement that pushes this agent out of those it overlaps.</summary>
    private Vector3 Separation()
    {
        Vector3 step = default;
        if (!avoidsOthers) return step;
        foreach (NavMeshAgent other in neighbours)
        {
            Vector3 offset = (nextPosition - other.nextPosition) with { Y = 0 };
            // Whoever stands in the way of a blocked agent is pushed aside by it.
            float distance = offset.Length(), close = (IsMoving ? CombinedRadius(other) : radius + other.radius) - distance;
            if (close > 0) step += (distance > 1e-3f ? offset / distance : Vector3.UnitX) * MathF.Min(close / 2, speed * Time.deltaTime);
        }
        return step;
    }
}
