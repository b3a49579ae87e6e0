namespace Tolerance.Engine.Audio;

/// <summary>
/// Turns loud moments down before they clip. It works on blocks and delays them by one, so it knows each peak before it
/// sounds: the gain moves in straight lines between the blocks' borders, and at both borders it suits the block.
/// </summary>
internal sealed class Limiter
{
    public const int BlockFrames = 128;
    public const float Ceiling = 0.96f;
    private const float Recovery = 0.02f;      // share of the way back to full gain in each block of 3 ms

    private float[] waiting = new float[BlockFrames * 2];
    private float allowed = 1, gain = 1;

    /// <summary>Takes the next block and puts the one before it, made safe, in its place.</summary>
    public void Pass(ref float[] block)
    {
        float peak = 0;
        foreach (float x in block) peak = MathF.Max(peak, MathF.Abs(x));
        float allowedNext = peak > Ceiling ? Ceiling / peak : 1;
        float target = MathF.Min(MathF.Min(allowed, allowedNext), gain + (1 - gain) * Recovery);
        float step = (target - gain) / BlockFrames;
        for (int i = 0; i < waiting.Length; i += 2)
        {
            waiting[i] *= gain;
            waiting[i + 1] *= gain;
            gain += step;
        }
        gain = target;
        allowed = allowedNext;
        (block, waiting) = (waiting, block);
    }
}
