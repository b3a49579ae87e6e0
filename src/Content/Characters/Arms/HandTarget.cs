using System.Numerics;
using Tolerance.Engine;

namespace Tolerance.Content.Characters.Arms;

/// <summary>
/// An IK target on a moving part, such as a bolt knob. The fingers stay on the point, but the hand is oriented by the gun: it doesn't turn over
/// with what it moves.
/// </summary>
/// <param name="Point">In the part's space.</param>
/// <param name="Rotation">The hand's rotation, in the gun's space.</param>
internal sealed record HandTarget(Transform On, Vector3 Point, Quaternion Rotation, bool IsRight = false)
{
    /// <summary>The pinch point between thumb and index finger of the right hand.</summary>
    private static readonly Vector3 PinchPoint = new(-0.030f, -0.058f, 0.098f);
    public static readonly float[] Pinch = [0.25f, 0.25f, 0.3f, 0.65f, 0.7f, 0.35f, 0.8f, 0.85f, 0.45f, 1.0f, 1.0f, 0.5f, 1.1f, 1.1f, 0.5f, 0.6f, 0, 0, 0, 0];

    public void Pull(HandPose hand, Transform gun, float weight) => Pull(hand, gun, weight, On.TransformPoint(Point));

    /// <param name="point">A world position that overrides the part's own.</param>
    public void Pull(HandPose hand, Transform gun, float weight, Vector3 point)
    {
        var rotation = Quaternion.Normalize(gun.rotation * Rotation);
        hand.Blend(point - Vector3.Transform(GripPose.ForSide(PinchPoint, IsRight), rotation), rotation, Pinch, weight);
    }
}
