using Tolerance.Engine.Gpu;

namespace Tolerance.Engine;

/// <summary>A picture that cameras or flat drawings fill, usable wherever a texture is. Its colours have their alpha multiplied in.</summary>
public sealed class RenderTexture : Texture
{
    private GpuTarget? target;

    public RenderTexture(int width, int height) => Resize(width, height);

    public override bool bottomUp => true;

    /// <summary>Changes the size; what was drawn is lost.</summary>
    public void Resize(int width, int height) => (this.width, this.height) = (Math.Max(1, width), Math.Max(1, height));

    internal override GpuTexture? OnCard => target?.Color;

    /// <summary>The target to draw into now.</summary>
    internal GpuTarget Open()
    {
        Version++;
        if (target?.Width == width && target.Height == height) return target;
        target?.Release();
        return target = GpuTarget.Make(PixelKind.Color, width, height);
    }

    /// <summary>What was drawn, brought back from the graphics card; null if nothing was.</summary>
    public PixelTexture? Read() => target?.Read();

    public override void Dispose()
    {
        target?.Release();
        target = null;
    }
}
