using Tolerance.Engine.Gpu;

namespace Tolerance.Engine;

/// <summary>
/// How a picture is read between its pixels. With mipmaps it has smaller ones for further away, which run into each other; steps don't, at half the
/// work: for leaves and the like, among which nobody sees it.
/// </summary>
public enum TextureFilter { Point, Smooth, Mipmaps, Steps }
public enum TextureWrap { Clamp, Repeat }

/// <summary>A picture that can be drawn with: loaded from content, written by the processor, or the target of a camera.</summary>
public abstract class Texture : IAsset, IDisposable
{
    public string name { get; init; } = "";
    public int width { get; protected set; }
    public int height { get; protected set; }
    public TextureFilter filter { get; init; } = TextureFilter.Smooth;
    public TextureWrap wrap { get; init; }

    /// <summary>Changes whenever the contents do.</summary>
    public int Version { get; protected set; }

    /// <summary>True where the first row of pixels is the bottom one, as in the target of a camera.</summary>
    public virtual bool bottomUp => false;

    /// <summary>The picture as the card holds it, brought up to date; null before anything was drawn into a target.</summary>
    internal abstract GpuTexture? OnCard { get; }

    /// <summary>Name and kind: two pictures of one name read the same.</summary>
    public override string ToString() => $"{name} ({nameof(Texture)})";

    /// <summary>Gives back the card's memory at once. The collector does it too, later.</summary>
    public abstract void Dispose();
}
