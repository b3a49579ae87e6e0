using System.Numerics;

namespace Tolerance.Game.Guns;

/// <summary>An attachment point on a part, or a marker such as the muzzle. Its forward axis runs along the barrel.</summary>
public sealed class PartSocket : Component
{
    /// <summary>The far end of the socket's rail; null for a fixed mount.</summary>
    public Transform? end;
}

/// <summary>A moving piece of a part: it rotates about its pivot and translates.</summary>
public sealed class MovingPiece : Component
{
    /// <summary>Its channel in <see cref="Moves"/>. Pieces on the same channel move together.</summary>
    public string move = "";
    public Vector3 restPosition, shift, axis;
    public Quaternion restRotation = Quaternion.Identity;
    public float degrees;
    /// <summary>It has a role in the mechanism, but doesn't move.</summary>
    public bool isFixed => shift == Vector3.Zero && degrees == 0;

    /// <param name="amount">0 at rest, 1 at full travel.</param>
    public void Pose(float amount) => transform.SetLocalPose(
        restPosition + Vector3.Transform(shift * amount, restRotation),
        degrees == 0 ? restRotation : restRotation * Quaternion.CreateFromAxisAngle(axis, degrees * amount * Angles.ToRadians));
}
