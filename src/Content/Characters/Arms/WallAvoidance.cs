using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Content.Characters.Arms;

/// <summary>Keeps a gun from clipping into walls: pulls it back, and lowers it when that isn't enough.</summary>
/// <param name="pivot">The shooting hand, in camera space.</param>
/// <param name="moved">The gun's parent; its local pose is overwritten.</param>
internal sealed class WallAvoidance(Transform eye, Transform moved, Vector3 pivot)
{
    private const float Margin = 0.06f, MaxPullBack = 0.11f, MaxPitch = 72, Responsiveness = 14;
    private static readonly int Solid = ~(1 << GameLayers.PhysicsShell);
    private float penetration;

    /// <param name="muzzle">The unobstructed muzzle position, in camera space.</param>
    public void Update(Vector3 muzzle)
    {
        var reach = muzzle.Length() + Margin;
        var wanted = Physics.Raycast(eye.position, eye.TransformDirection(muzzle / muzzle.Length()), reach, out var wall, Solid, TriggerQuery.Ignore)
            ? reach - wall.distance : 0;
        penetration += (wanted - penetration) * MathF.Min(Time.deltaTime * Responsiveness, 1);
        if (wanted == 0 && penetration < 0.001f) penetration = 0;
        // Pitches the gun down until what can't be pulled back fits.
        float back = MathF.Min(penetration, MaxPullBack), ahead = MathF.Max(muzzle.Z - pivot.Z, 0.05f),
            left = Math.Clamp(1 - (penetration - back) / ahead, 0, 1);
        var down = Angles.ToRotation(MathF.Min(MathF.Acos(left) * Angles.ToDegrees, MaxPitch), 0, 0);
        moved.SetLocalPose(Vector3.Transform(-pivot, down) - new Vector3(0, 0, back), down);
    }

    /// <summary>Call every frame, after <see cref="Update"/>.</summary>
    public void Shift(Vector3 by) => moved.position += by;
}
