namespace Tolerance.Engine.Gpu;

/// <summary>The HDR render targets of a camera stack for one image size.</summary>
internal sealed class SceneTargets
{
    private const int MsaaSamples = 4;

    private readonly List<GpuTarget> all = [];
    private readonly int width, height;
    private GpuTarget? accumulation, background, occlusion, multisampled;

    public readonly GpuTarget Scene, SceneColorOnly, DofA, DofB;

    public SceneTargets(int width, int height)
    {
        (this.width, this.height) = (width, height);
        Scene = Track(GpuTarget.Create(TextureFormat.SceneColor, width, height, depth: true));
        SceneColorOnly = Track(new GpuTarget(Scene.Color, null));
        DofA = Create(TextureFormat.HalfFloat, 4);
        DofB = Create(TextureFormat.HalfFloat, 4);
    }

    /// <summary>The running average of a still image's samples.</summary>
    public GpuTarget Accumulation => accumulation ??= Create(TextureFormat.HalfFloat, 1);
    public GpuTarget Multisampled => multisampled ??= Track(new(
        GpuTexture.CreateMultisampled(TextureFormat.SceneColor, width, height, MsaaSamples),
        GpuTexture.CreateMultisampled(TextureFormat.SceneDepth, width, height, MsaaSamples)));
    /// <summary>The cached image of all views but the last, and the signature it was rendered for.</summary>
    public GpuTarget Background => background ??= Create(TextureFormat.SceneColor, 1);
    public ulong BackgroundSignature { get; set; }
    /// <summary>Ambient occlusion at half resolution.</summary>
    public GpuTarget Occlusion => occlusion ??= Create(TextureFormat.Color, 2);

    public void Release()
    {
        foreach (var target in all) target.Release();
    }

    private GpuTarget Create(TextureFormat format, int divisor) => Track(GpuTarget.Create(format, Math.Max(1, width / divisor), Math.Max(1, height / divisor)));

    private GpuTarget Track(GpuTarget target)
    {
        all.Add(target);
        return target;
    }
}
