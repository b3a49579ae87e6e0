using System.Numerics;

namespace Tolerance.Game.Guns;

/// <summary>A place on a part where another part attaches, or a point such as the muzzle. Its node looks along the barrel.</summary>
public sealed class PartSocket : Component
{
    /// <summary>Where something attached ends up when pushed all the way along its rail; none where nothing slides.</summary>
    public Transform? end;
}

/// <summary>A piece of a part that moves by itself, around its pivot and along its way.</summary>
public sealed class MovingPiece : Component
{
    /// <summary>What it does. All fitted pieces of one name move together.</summary>
    public string move = "";
    public Vector3 restPosition, shift, axis;
    public Quaternion restRotation = Quaternion.Identity;
    public float degrees;

    /// <param name="amount">0 at rest, 1 at the end of its way.</param>
    public void Pose(float amount) => transform.SetLocalPose(
        restPosition + Vector3.Transform(shift * amount, restRotation),
        degrees == 0 ? restRotation : restRotation * Quaternion.CreateFromAxisAngle(axis, degrees * amount * Angles.ToRadians));
}
