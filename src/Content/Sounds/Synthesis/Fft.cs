namespace Tolerance.Content.Sounds.Synthesis;

/// <summary>
/// Radix-2 FFT for convolution. The spectrum stays in bit-reversed order: pointwise multiplication doesn't depend on order, so the permutation is skipped.
/// </summary>
public sealed class Fft
{
    public readonly int Size;
    private readonly float[][] cos, sin; // twiddle factors, one sequential table per stage

    public Fft(int size)
    {
        Size = size;
        var stages = int.Log2(size);
        cos = new float[stages][];
        sin = new float[stages][];
        for (var stage = 0; stage < stages; stage++)
        {
            var half = 1 << stage;
            cos[stage] = [.. Enumerable.Range(0, half).Select(i => (float)Math.Cos(Math.PI * i / half))];
            sin[stage] = [.. Enumerable.Range(0, half).Select(i => (float)-Math.Sin(Math.PI * i / half))];
        }
    }

    public void Forward(float[] re, float[] im)
    {
        for (var stage = cos.Length - 1; stage >= 0; stage--)
        {
            int half = 1 << stage;
            float[] c = cos[stage], s = sin[stage];
            for (var start = 0; start < Size; start += 2 * half)
                for (int i = 0, a = start, b = start + half; i < half; i++, a++, b++)
                {
                    float dr = re[a] - re[b], di = im[a] - im[b];
                    re[a] += re[b];
                    im[a] += im[b];
                    re[b] = dr * c[i] - di * s[i];
                    im[b] = dr * s[i] + di * c[i];
                }
        }
    }

    public void Inverse(float[] re, float[] im)
    {
        for (var stage = 0; stage < cos.Length; stage++)
        {
            int half = 1 << stage;
            float[] c = cos[stage], s = sin[stage];
            for (var start = 0; start < Size; start += 2 * half)
                for (int i = 0, a = start, b = start + half; i < half; i++, a++, b++)
                {
                    float br = re[b] * c[i] + im[b] * s[i], bi = im[b] * c[i] - re[b] * s[i];
                    re[b] = re[a] - br;
                    im[b] = im[a] - bi;
                    re[a] += br;
                    im[a] += bi;
                }
        }
    }
}
