namespace Tolerance.Engine;

/// <summary>A picture that cameras or flat drawings fill, usable wherever a texture is.</summary>
public sealed class RenderTexture : Texture
{
    public RenderTexture(int width, int height) => Resize(width, height);

    public override bool bottomUp => true;

    /// <summary>Changes the size; what was drawn is lost.</summary>
    public void Resize(int width, int height) => (this.width, this.height) = (Math.Max(1, width), Math.Max(1, height));
}
