using Tolerance.Engine.Gpu;

namespace Tolerance.Engine;

/// <summary>A texture that cameras render into. Its alpha is premultiplied.</summary>
public sealed class RenderTexture : Texture
{
    private GpuTarget? target;

    public RenderTexture(int width, int height) => Resize(width, height);

    public override bool bottomUp => true;

    /// <summary>Changes the size; the contents are lost.</summary>
    public void Resize(int width, int height) => (this.width, this.height) = (Math.Max(1, width), Math.Max(1, height));

    internal override GpuTexture? Uploaded => target?.Color;

    /// <summary>The target to render into now. Marks the contents as changed.</summary>
    internal GpuTarget BeginDraw()
    {
        Version++;
        if (target?.Width == width && target.Height == height) return target;
        target?.Release();
        return target = GpuTarget.Create(TextureFormat.Color, width, height);
    }

    /// <summary>Reads the contents back to the CPU; null if nothing was rendered.</summary>
    public PixelTexture? Read() => target?.Read();

    public override void Dispose()
    {
        target?.Release();
        target = null;
    }
}
