using Tolerance.Engine.Gpu;

namespace Tolerance.Engine;

/// <summary>
/// Texture filtering. The last mode picks the nearest mip level, at half the cost of trilinear filtering: for foliage, where the seams don't show.
/// </summary>
public enum TextureFilter { Point, Bilinear, Trilinear, NearestMip }
public enum TextureWrap { Clamp, Repeat }

/// <summary>Base of all textures: CPU pixels or a camera's render target.</summary>
public abstract class Texture : IAsset, IDisposable
{
    public string name { get; init; } = "";
    public int width { get; protected set; }
    public int height { get; protected set; }
    public TextureFilter filter { get; init; } = TextureFilter.Bilinear;
    public TextureWrap wrap { get; init; }

    /// <summary>Changes whenever the contents do.</summary>
    public int Version { get; protected set; }

    /// <summary>True if the first row is the bottom one, as in a render target.</summary>
    public virtual bool bottomUp => false;

    /// <summary>The GPU texture, after uploading any changes; null for a render target that is still empty.</summary>
    internal abstract GpuTexture? Uploaded { get; }

    /// <summary>Two textures with the same name print the same.</summary>
    public override string ToString() => $"{name} ({nameof(Texture)})";

    /// <summary>Frees the GPU memory without waiting for the garbage collector.</summary>
    public abstract void Dispose();
}
