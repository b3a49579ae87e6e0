using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Content.Characters.Arms;

/// <summary>Keeps a gun from clipping into walls: pulls it back, and lowers it out of view when that isn't enough.</summary>
/// <param name="pivot">The shooting hand, in camera space.</param>
/// <param name="moved">The gun's parent; its local pose is overwritten.</param>
internal sealed class WallAvoidance(Transform eye, Transform moved, Vector3 pivot)
{
    private const float Margin = 0.06f, MaxPullBack = 0.11f, Responsiveness = 14;
    /// <summary>The lowered gun's pitch in degrees and its distance below the hip pose, and over how many metres towards the wall it gets there.</summary>
    private const float Pitch = 72, Drop = 0.34f, Range = 0.12f;
    private static readonly int Solid = ~(1 << GameLayers.PhysicsShell);
    private float penetration;

    /// <summary>0 while pulling back is enough, 1 with the gun and both arms out of view.</summary>
    public float Lowered { get; private set; }

    /// <param name="muzzle">The unobstructed muzzle position, in camera space.</param>
    /// <param name="toHip">Sideways and up, from the gun to its hip pose: lowered, it is no longer aimed.</param>
    public void Update(Vector3 muzzle, Vector3 toHip)
    {
        var reach = muzzle.Length() + Margin;
        var wanted = Physics.Raycast(eye.position, eye.TransformDirection(muzzle / muzzle.Length()), reach, out var wall, Solid, TriggerQuery.Ignore)
            ? reach - wall.distance : 0;
        penetration += (wanted - penetration) * MathF.Min(Time.deltaTime * Responsiveness, 1);
        if (wanted == 0 && penetration < 0.001f) penetration = 0;
        var back = MathF.Min(penetration, MaxPullBack);
        Lowered = MathF.Min((penetration - back) / Range, 1);
        var down = Angles.ToRotation(Lowered * Pitch, 0, 0);
        moved.SetLocalPose(Vector3.Transform(toHip * Lowered - pivot, down) - new Vector3(0, Lowered * Drop, back), down);
    }

    /// <summary>Call every frame, after <see cref="Update"/>.</summary>
    public void Shift(Vector3 by) => moved.position += by;
}
