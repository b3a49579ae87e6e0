namespace Tolerance.Engine.Gpu;

/// <summary>The intermediate render targets of post-processing for one image size, each created on first use.</summary>
internal sealed class PostTargets(int width, int height)
{
    private readonly List<GpuTarget> all = [];
    private GpuTarget? bloomQuarter, bloom, tonemapped, history, nextHistory;

    public GpuTarget BloomQuarter => bloomQuarter ??= Create(TextureFormat.HalfFloat, 4);
    public GpuTarget Bloom => bloom ??= Create(TextureFormat.HalfFloat, 8);
    /// <summary>The LDR image before TAA, accumulation or upscaling.</summary>
    public GpuTarget Tonemapped => tonemapped ??= Create(TextureFormat.Color, 1);
    /// <summary>The two TAA buffers, swapped each frame.</summary>
    public GpuTarget History => history ??= Create(TextureFormat.HalfFloat, 1);
    public GpuTarget NextHistory => nextHistory ??= Create(TextureFormat.HalfFloat, 1);
    public bool HasHistory { get; private set; }
    public void SwapHistory() => (history, nextHistory, HasHistory) = (nextHistory, history, true);

    /// <summary>The current set if it matches the scene's size, or else a new one.</summary>
    public static PostTargets For(GpuTarget scene, PostTargets? current)
    {
        if (current?.Fits(scene) == true) return current;
        current?.Release();
        return new(scene.Width, scene.Height);
    }

    private bool Fits(GpuTarget scene) => width == scene.Width && height == scene.Height;

    public void Release()
    {
        foreach (var target in all) target.Release();
    }

    private GpuTarget Create(TextureFormat format, int divisor)
    {
        var target = GpuTarget.Create(format, Math.Max(1, width / divisor), Math.Max(1, height / divisor));
        all.Add(target);
        return target;
    }
}
