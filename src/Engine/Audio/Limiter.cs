namespace Tolerance.Engine.Audio;

/// <summary>
/// A look-ahead peak limiter. The output is delayed by one block, so each peak is known before it plays; the gain ramps linearly across a block and is safe for
/// that block at both ends.
/// </summary>
internal sealed class Limiter
{
    public const int BlockFrames = 128;
    public const float Ceiling = 0.82f; // leaves 1 dB for the peaks between samples
    private const float ReleaseRate = 0.02f; // fraction of the gain reduction released per 3 ms block

    private float[] delayed = new float[BlockFrames * 2];
    private float allowed = 1, gain = 1;

    /// <summary>Swaps the new block for the previous one, limited.</summary>
    public void Process(ref float[] block)
    {
        float peak = 0;
        foreach (float x in block) peak = MathF.Max(peak, MathF.Abs(x));
        float allowedNext = peak > Ceiling ? Ceiling / peak : 1;
        float target = MathF.Min(MathF.Min(allowed, allowedNext), gain + (1 - gain) * ReleaseRate);
        float step = (target - gain) / BlockFrames;
        for (int i = 0; i < delayed.Length; i += 2)
        {
            delayed[i] *= gain;
            delayed[i + 1] *= gain;
            gain += step;
        }
        gain = target;
        allowed = allowedNext;
        (block, delayed) = (delayed, block);
    }
}
