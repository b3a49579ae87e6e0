namespace Tolerance.Content.Sounds.Synthesis;

/// <summary>A biquad filter. It has state, so use a fresh one per signal.</summary>
public struct Biquad
{
    private double b0, b1, b2, a1, a2, s1, s2;

    public static Biquad LowPass(float hertz, float q = 0.707f) => Make(hertz, q, (c, _) => ((1 - c) / 2, 1 - c, (1 - c) / 2));
    public static Biquad HighPass(float hertz, float q = 0.707f) => Make(hertz, q, (c, _) => ((1 + c) / 2, -1 - c, (1 + c) / 2));
    public static Biquad BandPass(float hertz, float q) => Make(hertz, q, (_, alpha) => (alpha, 0, -alpha));

    /// <summary>Raises or lowers everything above the given frequency.</summary>
    public static Biquad HighShelf(float hertz, float decibels)
    {
        double a = Math.Pow(10, decibels / 40), w = Angle(hertz), c = Math.Cos(w), k = 2 * Math.Sqrt(a) * Math.Sin(w) * 0.7071;
        var a0 = a + 1 - (a - 1) * c + k;
        return new Biquad
        {
            b0 = a * (a + 1 + (a - 1) * c + k) / a0, b1 = -2 * a * (a - 1 + (a + 1) * c) / a0, b2 = a * (a + 1 + (a - 1) * c - k) / a0,
            a1 = 2 * (a - 1 - (a + 1) * c) / a0, a2 = (a + 1 - (a - 1) * c - k) / a0,
        };
    }

    public float Next(float x)
    {
        var y = b0 * x + s1;
        s1 = b1 * x - a1 * y + s2;
        s2 = b2 * x - a2 * y;
        return (float)y;
    }

    public void Run(Span<float> samples)
    {
        foreach (ref var x in samples) x = Next(x);
    }

    private static double Angle(float hertz) => 2 * Math.PI * Math.Min(hertz, SampleBuffer.SampleRate * 0.47) / SampleBuffer.SampleRate;

    private static Biquad Make(float hertz, float q, Func<double, double, (double, double, double)> numerator)
    {
        double w = Angle(hertz), alpha = Math.Sin(w) / (2 * q), a0 = 1 + alpha;
        var (b0, b1, b2) = numerator(Math.Cos(w), alpha);
        return new Biquad { b0 = b0 / a0, b1 = b1 / a0, b2 = b2 / a0, a1 = -2 * Math.Cos(w) / a0, a2 = (1 - alpha) / a0 };
    }
}
