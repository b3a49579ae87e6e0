using System.Numerics;

namespace Tolerance.Engine;

/// <summary>
/// Blends clips, such as walks of different speeds and directions, by two parameters. The clips are synchronised to one duration, so that their footfalls line
/// up.
/// </summary>
/// <param name="x">The blend parameters, with y. Leave one empty for a 1D blend.</param>
public sealed class MotionMix(string x, string y, params (Vector2 at, AnimationClip clip)[] motions)
{
    internal const int Most = 24;
    private readonly int x = Animator.StringToHash(x), y = Animator.StringToHash(y);

    internal IEnumerable<AnimationClip> Clips => motions.Select(static motion => motion.clip);
    internal int Count => motions.Length;
    internal AnimationClip this[int index] => motions[index].clip;

    /// <summary>Gradient band interpolation: a clip has full weight at its own point and fades out towards its neighbours.</summary>
    internal void Weigh(ParameterValues values, Span<float> shares)
    {
        var place = new Vector2(values.Get(x), values.Get(y));
        float sum = 0;
        for (int i = 0; i < motions.Length; i++)
        {
            float share = 1;
            Vector2 at = motions[i].at, off = place - at;
            for (int k = 0; k < motions.Length && share > 0; k++)
                if (k != i && motions[k].at - at is var way) share = MathF.Min(share, 1 - Vector2.Dot(off, way) / way.LengthSquared());
            sum += shares[i] = Math.Clamp(share, 0, 1);
        }
        for (int i = 0; i < motions.Length; i++) shares[i] /= sum;
    }

    /// <summary>The shared duration in seconds, chosen so that the blended stride gives the blended speed.</summary>
    internal float Length(ReadOnlySpan<float> shares)
    {
        float steps = 0, speed = 0, all = 0;
        for (int i = 0; i < motions.Length; i++)
        {
            AnimationClip clip = motions[i].clip;
            float own = shares[i] * clip.travel.Length();
            (steps, speed, all) = (steps + own * clip.length, speed + own, all + shares[i] * clip.length);
        }
        return speed > 1e-6f ? steps / speed : all;
    }

    /// <summary>Blended root motion in metres per second, in local space.</summary>
    internal Vector3 Travel(ReadOnlySpan<float> shares)
    {
        Vector3 way = default;
        for (int i = 0; i < motions.Length; i++) way += motions[i].clip.travel * (motions[i].clip.length * shares[i]);
        return way / MathF.Max(Length(shares), 1e-6f);
    }
}
