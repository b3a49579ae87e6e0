using System.Numerics;

namespace Tolerance.Engine;

/// <summary>Analytic two-bone inverse kinematics for arms and legs.</summary>
public static class TwoBoneIK
{
    /// <summary>Returns the elbow or knee position. A target out of reach is pulled closer, so that the limb never fully straightens.</summary>
    /// <param name="pole">The direction in which the joint bends.</param>
    public static Vector3 Solve(Vector3 root, ref Vector3 end, float upper, float lower, Vector3 pole)
    {
        var direction = end - root;
        var distance = MathF.Max(direction.Length(), MathF.Abs(upper - lower) + 0.02f);
        // Soft IK: without it the limb would snap straight near full extension.
        float maxReach = (upper + lower) * 0.9995f, soft = maxReach * 0.02f;
        if (distance > maxReach - soft) distance = maxReach - soft * MathF.Exp((maxReach - soft - distance) / soft);
        direction = direction.LengthSquared() < 1e-8f ? -Vector3.UnitY : Vector3.Normalize(direction);
        end = root + direction * distance;
        var along = (upper * upper - lower * lower + distance * distance) / (2 * distance);
        var bendDirection = pole - direction * Vector3.Dot(pole, direction);
        bendDirection = bendDirection.LengthSquared() < 1e-8f
            ? Vector3.Normalize(Vector3.Cross(direction, Vector3.UnitX) + new Vector3(0, 0, 1e-4f)) : Vector3.Normalize(bendDirection);
        return root + direction * along + bendDirection * MathF.Sqrt(MathF.Max(upper * upper - along * along, 0));
    }

    /// <summary>The twist component of a rotation around an axis, scaled by a weight.</summary>
    public static Quaternion Twist(Quaternion rotation, Vector3 axis, float weight)
    {
        float angle = 2 * MathF.Atan2(Vector3.Dot(new(rotation.X, rotation.Y, rotation.Z), axis), rotation.W);
        if (angle > MathF.PI) angle -= MathF.Tau; else if (angle < -MathF.PI) angle += MathF.Tau;
        return Quaternion.CreateFromAxisAngle(axis, angle * weight);
    }

    /// <summary>The rotation that maps one pair of directions onto another; the first of each pair is matched exactly.</summary>
    public static Quaternion FromToRotation(Vector3 from, Vector3 fromSide, Vector3 to, Vector3 toSide) =>
        Quaternion.Normalize(Angles.Look(to, toSide) * Quaternion.Conjugate(Angles.Look(from, fromSide)));
}
