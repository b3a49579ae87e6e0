namespace Tolerance.Content.Sounds.Synthesis;

/// <summary>Speed of sound in a bar (m/s), loss factor, and contact time of a light impact (ms).</summary>
public sealed record AcousticMaterial(float Speed, float Loss, float Contact)
{
    public static readonly AcousticMaterial Steel = new(5050, 0.002f, 0.14f);
    public static readonly AcousticMaterial Aluminium = new(5080, 0.006f, 0.16f);
    public static readonly AcousticMaterial Brass = new(3500, 0.0012f, 0.08f);
    public static readonly AcousticMaterial Polymer = new(2300, 0.05f, 0.16f);
    public static readonly AcousticMaterial Wood = new(3900, 0.025f, 0.22f);
    public static readonly AcousticMaterial Stone = new(3600, 0.03f, 0.08f);
    public static readonly AcousticMaterial Glass = new(5300, 0.003f, 0.04f);
    public static readonly AcousticMaterial Rubber = new(300, 0.3f, 1.2f);
}

/// <summary>Modal synthesis: a struck object as a set of damped sinusoids, each with a frequency, decay time and level.</summary>
public sealed class Resonator
{
    private readonly record struct Mode(float Hertz, float T60, float Level);
    private const int MaxModes = 26;
    private readonly Mode[] modes;
    private readonly float evenness; // minimum random gain per mode: low for plates, which are struck anywhere, high for strings
    public readonly float Contact;

    private Resonator(IEnumerable<(float Hertz, float Level)> pitches, AcousticMaterial material, float maxDecay, float evenness = 0.35f,
        int maxModes = MaxModes)
    {
        this.evenness = evenness;
        Contact = material.Contact;
        var audible = pitches.Where(p => p.Hertz is > 45 and < 17000).OrderBy(p => p.Hertz).ToArray();
        if (audible.Length == 0) throw new ArgumentException("No audible modes; model the part it is mounted on instead");
        var step = Math.Max(1, audible.Length / (float)maxModes);
        var chosen = Enumerable.Range(0, Math.Min(maxModes, audible.Length)).Select(i => audible[(int)(i * step)]).ToArray();
        var share = 1 / MathF.Sqrt(Math.Max(1, chosen.Length));
        modes = [.. chosen.Select(p => new Mode(p.Hertz, 1000 / (p.Hertz * material.Loss / 2.2f + 1000 / maxDecay), p.Level * share))];
    }

    /// <summary>A plate supported at its edges, in millimetres. The last argument limits its decay time (ms), as a hand or spring would.</summary>
    public static Resonator Plate(AcousticMaterial material, float length, float width, float thickness, float maxDecay) =>
        new(from m in Enumerable.Range(1, 14)
            from n in Enumerable.Range(1, 14)
            // A small detune separates modes that would coincide in a perfect rectangle.
            select (453 * material.Speed * thickness * (m * m / (length * length) + n * n / (width * width)) * (1 + 0.013f * ((m * 7 + n * 3) % 5)), 1f),
            material, maxDecay);

    /// <summary>A plate with free edges, which adds bending modes: lower and fuller than a supported one.</summary>
    public static Resonator FreePlate(AcousticMaterial material, float length, float width, float thickness, float maxDecay) =>
        new(from m in Enumerable.Range(0, 14)
            from n in Enumerable.Range(0, 14)
            where m + n > 0
            let bends = Square(m) / (length * length) + Square(n) / (width * width)
            select (453 * material.Speed * thickness * bends * (1 + 0.013f * ((m * 7 + n * 3) % 5)), 1f),
            material, maxDecay);

    private static float Square(int bend) => bend == 0 ? 0 : (bend + 0.5f) * (bend + 0.5f);

    /// <summary>An open cylinder such as a spent case, with ring modes around its mouth.</summary>
    public static Resonator Cup(AcousticMaterial material, float radius, float wall, float maxDecay) =>
        new(Enumerable.Range(2, 4).SelectMany(n => new[] { 1f, 1.035f, 1.21f }.Select((split, i) =>
                (46 * material.Speed * wall / (radius * radius) * n * (n * n - 1) / MathF.Sqrt(n * n + 1) * split, 1f / (n - 1 + i * 0.6f)))), material,
                maxDecay);

    /// <summary>A string plucked at the given fraction of its length, with partials up to the given frequency (Hz).</summary>
    public static Resonator String(float hertz, float pluckedAt, float maxDecay, float bright = 7500)
    {
        var partials = Math.Clamp((int)(bright / hertz), 6, 56);
        return new(Enumerable.Range(1, partials).Select(n => (hertz * n * MathF.Sqrt(1 + 0.00006f * n * n),
                0.63f * MathF.Sqrt(partials) * MathF.Abs(MathF.Sin(MathF.PI * n * pluckedAt)) / n)),
            new AcousticMaterial(0, 0.00045f, 0.3f), maxDecay, 0.7f, partials);
    }

    /// <summary>A bar with tuned overtones, as on a vibraphone.</summary>
    public static Resonator TunedBar(float hertz, float maxDecay) =>
        new([(hertz, 2), (hertz * 1.0015f, 0.7f), (hertz * 4, 0.5f), (hertz * 9.9f, 0.16f)], AcousticMaterial.Brass, maxDecay, 0.9f);

    /// <summary>Adds one strike to the buffer. Mode gains are randomised, as if each strike landed on a different spot.</summary>
    public void Strike(SampleBuffer buffer, SoundRandom random, float at, float level, float contact = 0, float pitch = 1)
    {
        if (contact == 0) contact = Contact;
        var start = SampleBuffer.Index(at);
        foreach (var mode in modes)
        {
            var hertz = mode.Hertz * pitch;
            var soft = 2 * hertz * contact / 1000;
            var gain = level * mode.Level * random.Between(evenness, 1) / (1 + soft * soft);
            var turn = 2 * Math.PI * hertz / SampleBuffer.SampleRate;
            if (turn > 2.6 || gain < 0.0005f) continue;
            // Randomise the polarity of plate modes: in phase, they would sum to a single spike.
            if (evenness < 0.5f && random.Unit() < 0.5f) gain = -gain;
            double fall = SampleBuffer.DecayPerSample(mode.T60), twice = 2 * fall * Math.Cos(turn), square = fall * fall;
            double before = 0, now = gain * fall * Math.Sin(turn);
            var end = Math.Min(buffer.Samples.Length, start + SampleBuffer.Index(mode.T60 * 1.2f));
            for (var i = start + 1; i < end; i++)
            {
                buffer.Samples[i] += (float)now;
                (before, now) = (now, twice * now - square * before);
            }
        }
    }
}
