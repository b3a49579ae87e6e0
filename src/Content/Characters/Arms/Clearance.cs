using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Content.Characters.Arms;

/// <summary>Keeps a gun from clipping into walls: pulls it back, and lowers it when that isn't enough.</summary>
/// <param name="pivot">The shooting hand, in camera space.</param>
/// <param name="moved">The gun's parent; its local pose is overwritten.</param>
internal sealed class Clearance(Transform eye, Transform moved, Vector3 pivot)
{
    private const float Margin = 0.06f, Longest = 0.11f, Steepest = 72, Softness = 14;
    private static readonly int Solid = ~(1 << GameLayers.PhysicsShell);
    private float missing;

    /// <param name="muzzle">The unobstructed muzzle position, in camera space.</param>
    public void Keep(Vector3 muzzle)
    {
        var reach = muzzle.Length() + Margin;
        var wanted = Physics.Raycast(eye.position, eye.TransformDirection(muzzle / muzzle.Length()), reach, out var wall, Solid, TriggerQuery.Ignore)
            ? reach - wall.distance : 0;
        missing += (wanted - missing) * MathF.Min(Time.deltaTime * Softness, 1);
        if (wanted == 0 && missing < 0.001f) missing = 0;
        // Pitches the gun down until what can't be pulled back fits.
        float back = MathF.Min(missing, Longest), ahead = MathF.Max(muzzle.Z - pivot.Z, 0.05f), left = Math.Clamp(1 - (missing - back) / ahead, 0, 1);
        var down = Angles.ToRotation(MathF.Min(MathF.Acos(left) * Angles.ToDegrees, Steepest), 0, 0);
        moved.SetLocalPose(Vector3.Transform(-pivot, down) - new Vector3(0, 0, back), down);
    }

    /// <summary>Call every frame, after <see cref="Keep"/>.</summary>
    public void Shift(Vector3 by) => moved.position += by;
}
