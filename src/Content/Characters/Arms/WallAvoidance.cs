using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game;
using VantorFPSRuntime.CoreModules;

namespace Tolerance.Content.Characters.Arms;

/// <summary>Keeps a gun from clipping into walls: pulls it back, and lowers it out of view when that isn't enough.</summary>
/// <param name="pivot">The shooting hand, in camera space.</param>
/// <param name="moved">The gun's parent; its local pose is overwritten.</param>
internal sealed class WallAvoidance(Transform eye, Transform moved, Vector3 pivot)
{
    private const float Margin = 0.06f, MaxPullBack = 0.11f, Responsiveness = 14;
    /// <summary>How much closer to a wall the player can go on aiming than begin to, so that the gun doesn't go up and down at the limit.</summary>
    private const float Hysteresis = 0.03f;
    /// <summary>The lowered gun's pitch in degrees and its distance below the hip pose, and over how many metres towards the wall it gets there.</summary>
    private const float Pitch = 72, Drop = 0.35f, Range = 0.12f;
    /// <summary>From the barrel's axis to the fore-end's underside, how high that may be raised over cover, and the steps in which to try.</summary>
    private const float Girth = 0.035f, MaxHeight = -0.09f, LiftStep = 0.02f;
    /// <summary>Without the player's own body, which lies in the way of a gun that points down.</summary>
    private static readonly int Solid = LNC.IgnorePlayer & ~(1 << GameLayers.PhysicsShell);
    /// <summary>In a close fight the gun stays up: its muzzle may touch whoever is in front of it.</summary>
    private static readonly int Walls = Solid & ~(1 << Layers.Find(LNC.AI) | 1 << Layers.Find(LNC.AIEnemy));
    private float penetration, lift;

    /// <summary>0 while pulling back is enough, 1 with the gun and both arms out of view.</summary>
    public float Lowered { get; private set; }

    /// <param name="muzzle">The unobstructed muzzle position, in camera space.</param>
    /// <param name="toHip">Sideways and up, from the gun to its hip pose: lowered, it is no longer aimed.</param>
    /// <param name="aims">Then only the line of sight has to be free: players aim just above cover and just past corners.</param>
    public void Update(Vector3 muzzle, Vector3 toHip, bool aims)
    {
        Vector3 barrel = aims ? Vector3.UnitZ * muzzle.Z : muzzle - Vector3.UnitY * Girth;
        float wanted = Overlap(barrel, Walls), over = 0;
        // Over low cover it is raised, but not in front of what the player looks at.
        while (!aims && wanted > MaxPullBack && barrel.Y + over < MaxHeight) wanted = Overlap(barrel + Vector3.UnitY * (over += LiftStep), Walls);
        if (wanted > MaxPullBack) over = 0;
        float follow = MathF.Min(Time.deltaTime * Responsiveness, 1);
        penetration += (wanted - penetration) * follow;
        lift += (over - lift) * follow;
        if (wanted == 0 && penetration < 0.001f) penetration = 0;
        var back = MathF.Min(penetration, MaxPullBack);
        Lowered = MathF.Min((penetration - back) / Range, 1);
        var down = Angles.ToRotation(Lowered * Pitch, 0, 0);
        moved.SetLocalPose(Vector3.Transform(toHip * Lowered - pivot, down) + new Vector3(0, lift - Lowered * Drop, -back), down);
    }

    /// <summary>Whether a gun whose muzzle is that far ahead of the eye can be aimed.</summary>
    public bool HasRoomToAim(float ahead, bool aims) => Overlap(Vector3.UnitZ * ahead, Solid) <= MaxPullBack + (aims ? Hysteresis : 0);

    /// <summary>How far a barrel that ends there, in camera space, and points ahead would reach into a wall. A body that falls is no wall.</summary>
    private float Overlap(Vector3 muzzle, int layers)
    {
        var reach = muzzle.Z + Margin;
        return Physics.Raycast(eye.TransformPoint(muzzle with { Z = 0 }), eye.forward, reach, out var wall, layers, TriggerQuery.Ignore)
            && wall.collider.GetComponent<BoneHitbox>()?.person.GetComponent<RagdollLimbs>() is not { isLimp: true }
            ? reach - wall.distance : 0;
    }

    /// <summary>Call every frame, after <see cref="Update"/>.</summary>
    public void Shift(Vector3 by) => moved.position += by;
}
