using System.Numerics;

namespace Tolerance.Engine;

/// <summary>
/// Blends clips, such as walks of different speeds and directions, by two parameters. The clips are synchronised to one duration, so that their footfalls line
/// up.
/// </summary>
/// <param name="x">The blend parameters, with y. Leave one empty for a 1D blend.</param>
public sealed class BlendTree(string x, string y, params (Vector2 at, AnimationClip clip)[] motions)
{
    internal const int MaxClips = 24;
    private readonly int x = Animator.StringToHash(x), y = Animator.StringToHash(y);

    internal IEnumerable<AnimationClip> Clips => motions.Select(static motion => motion.clip);
    internal int Count => motions.Length;
    internal AnimationClip this[int index] => motions[index].clip;

    /// <summary>Gradient band interpolation: a clip has full weight at its own point and fades out towards its neighbours.</summary>
    internal void ComputeWeights(ParameterValues values, Span<float> weights)
    {
        var point = new Vector2(values.Get(x), values.Get(y));
        float sum = 0;
        for (int i = 0; i < motions.Length; i++)
        {
            float weight = 1;
            Vector2 at = motions[i].at, offset = point - at;
            for (int k = 0; k < motions.Length && weight > 0; k++)
                if (k != i && motions[k].at - at is var toOther) weight = MathF.Min(weight, 1 - Vector2.Dot(offset, toOther) / toOther.LengthSquared());
            sum += weights[i] = Math.Clamp(weight, 0, 1);
        }
        for (int i = 0; i < motions.Length; i++) weights[i] /= sum;
    }

    /// <summary>The shared duration in seconds, chosen so that the blended stride gives the blended speed.</summary>
    internal float Length(ReadOnlySpan<float> weights)
    {
        float distance = 0, speed = 0, meanLength = 0;
        for (int i = 0; i < motions.Length; i++)
        {
            AnimationClip clip = motions[i].clip;
            float weightedSpeed = weights[i] * clip.rootVelocity.Length();
            (distance, speed, meanLength) = (distance + weightedSpeed * clip.length, speed + weightedSpeed, meanLength + weights[i] * clip.length);
        }
        return speed > 1e-6f ? distance / speed : meanLength;
    }

    /// <summary>Blended root motion in metres per second, in local space.</summary>
    internal Vector3 RootVelocity(ReadOnlySpan<float> weights)
    {
        Vector3 displacement = default;
        for (int i = 0; i < motions.Length; i++) displacement += motions[i].clip.rootVelocity * (motions[i].clip.length * weights[i]);
        return displacement / MathF.Max(Length(weights), 1e-6f);
    }
}
