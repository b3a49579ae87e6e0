namespace Tolerance.Engine.Gpu;

/// <summary>Where a camera's light is gathered, for one size of picture.</summary>
internal sealed class Easel
{
    private const int SamplesWhenMoving = 4;

    private readonly List<GpuTarget> all = [];
    private readonly int width, height;
    private GpuTarget? sum, before, open, sampled;

    public readonly GpuTarget Light, LightOnly, Behind, Blurred;

    public Easel(int width, int height)
    {
        (this.width, this.height) = (width, height);
        Light = Keep(GpuTarget.Make(PixelKind.Seen, width, height, depth: true));
        LightOnly = Keep(new GpuTarget(Light.Color, null));
        Behind = Smaller(PixelKind.Light, 4);
        Blurred = Smaller(PixelKind.Light, 4);
    }

    /// <summary>Many pictures of the same still scene, laid over each other.</summary>
    public GpuTarget Sum => sum ??= Smaller(PixelKind.Light, 1);
    /// <summary>Light with several samples to each pixel, for pictures that have to be good at once: thin edges stay whole lines in them.</summary>
    public GpuTarget Sampled => sampled ??= Keep(new(
        GpuTexture.Sampled(PixelKind.Seen, width, height, SamplesWhenMoving), GpuTexture.Sampled(PixelKind.Depth, width, height, SamplesWhenMoving)));
    /// <summary>The light of all cameras but the last, and a number that tells what they saw.</summary>
    public GpuTarget Before => before ??= Smaller(PixelKind.Seen, 1);
    public ulong SeenBefore { get; set; }
    /// <summary>How open each place is.</summary>
    public GpuTarget Open => open ??= Smaller(PixelKind.Color, 2);

    public void Release()
    {
        foreach (var target in all) target.Release();
    }

    private GpuTarget Smaller(PixelKind kind, int parts) => Keep(GpuTarget.Make(kind, Math.Max(1, width / parts), Math.Max(1, height / parts)));

    private GpuTarget Keep(GpuTarget target)
    {
        all.Add(target);
        return target;
    }
}
