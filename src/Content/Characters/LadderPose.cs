using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;

namespace Tolerance.Content.Characters;

/// <summary>A character's pose on a ladder: each hand and foot stays on a rung until the body has passed it, then skips one.</summary>
internal static class LadderPose
{
    private const float RungSpacing = 0.28f;
    /// <summary>The rungs' depth in the ladder's local space, and the height of its rails above the floor that it leads to.</summary>
    private const float Depth = 0.10f, Rails = 0.9f;
    /// <summary>From the hips to the rungs.</summary>
    private const float BodyDepth = 0.36f;

    public static int RungAt(float height) => (int)MathF.Floor(height / RungSpacing);

    public static BodyPose At(Transform root, NavMeshLink ladder)
    {
        float height = root.position.Y - ladder.transform.position.Y;
        var pose = BodyPose.Standing;
        Vector3 hips = new(0, -0.06f, InRoot(0, 0).Z - BodyDepth);
        (pose[RigControl.Hips], pose[RigControl.HipsTurn], pose[RigControl.Head]) = (hips, default, new(-18, 0, 0));
        for (int i = 0; i < 2; i++)
        {
            int side = i * 2 - 1, right = i * 3;
            pose[RigControl.LeftFoot + right] = InRoot(side * 0.11f, Reach(height, 0.38f, i)) + new Vector3(0, Skeleton.Ankle.Y, -0.11f);
            pose[RigControl.LeftFootTurn + right] = new(0, side * 5, 0);
            // The chest carries the hands along with the hips.
            Vector3 grip = InRoot(side * 0.18f, MathF.Min(Reach(height, 1.86f, 1 - i), ladder.end.Y + Rails));
            pose[RigControl.LeftHand + right] = grip + new Vector3(0, -0.05f, -0.06f) - hips;
            pose[RigControl.LeftElbow + right] = new(0.3f, 0.9f, 0);
        }
        return pose;

        Vector3 InRoot(float x, float y) => root.InverseTransformPoint(ladder.transform.TransformPoint(new(x, y, Depth)));
    }

    /// <summary>The height of a limb on the ladder. It moves up by two rungs during half of the time.</summary>
    /// <param name="above">The most that it is above the character's feet.</param>
    private static float Reach(float height, float above, int side)
    {
        float steps = (height + above) / (2 * RungSpacing) - side * 0.5f, whole = MathF.Floor(steps);
        return ((whole + Interpolation.SmoothStep(0.5f, 1, steps - whole)) * 2 + side) * RungSpacing;
    }
}
