namespace Tolerance.Engine.Gpu;

/// <summary>How the card stores pixels.</summary>
internal readonly record struct PixelKind(uint Stored, uint Layout, uint Type)
{
    /// <summary>
    /// HDR scene colour, divided by <see cref="MostLight"/>. Half floats on a GPU; software rendering is much faster with 16-bit integers,
    /// which clip there.
    /// </summary>
    public static PixelKind Seen => new(GpuInfo.IsSoftware ? Gl.Rgba16 : Gl.Rgba16F, Gl.Rgba, Gl.Float);
    /// <summary>As in frame.glsl.</summary>
    public const float MostLight = 8;

    public static readonly PixelKind Color = new(Gl.Rgba8, Gl.Rgba, Gl.UnsignedByte), Light = new(Gl.Rgba16F, Gl.Rgba, Gl.Float),
        Depth = new(Gl.DepthComponent24, Gl.DepthComponent, Gl.UnsignedInt);
}

/// <summary>A picture in the graphics card's memory.</summary>
internal sealed unsafe class GpuTexture
{
    private static readonly List<WeakReference<GpuTexture>> Detailed = [];
    /// <summary>The finest step of surfaces' pictures that is used, and the samples along slanting ones.</summary>
    public static int Limit { get; private set; }
    public static int Anisotropy { get; private set; } = 1;

    private const int EditSlot = 15;
    /// <summary>The texture bound to each unit.</summary>
    private static readonly uint[] Bound = new uint[EditSlot];

    public readonly uint Handle, Target;
    public readonly PixelKind Kind;
    public int Width { get; private set; }
    public int Height { get; private set; }

    private GpuTexture(uint target, PixelKind kind, int width, int height)
    {
        (Target, Kind, Width, Height) = (target, kind, width, height);
        uint handle;
        Gl.GenTextures(1, &handle);
        Handle = handle;
        Garbage.Count();
        Edit();
    }

    ~GpuTexture() => Garbage.Add(Garbage.Kind.Texture, Handle);

    /// <param name="pixels">Four bytes each; a picture with mipmaps must have them.</param>
    public static GpuTexture Flat(PixelKind kind, int width, int height, void* pixels = null, TextureFilter filter = TextureFilter.Smooth,
        TextureWrap wrap = TextureWrap.Clamp)
    {
        var texture = new GpuTexture(Gl.Texture2D, kind, width, height);
        Gl.TexImage2D(Gl.Texture2D, 0, (int)kind.Stored, width, height, 0, kind.Layout, kind.Type, pixels);
        texture.Sample(filter, wrap);
        if (filter < TextureFilter.Mipmaps) return texture;
        var step = new ReadOnlySpan<uint>(pixels, width * height);
        for (var level = 1; step.Length > 1; level++)
        {
            step = Mipmaps.Halve(step, width, height);
            (width, height) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
            fixed (uint* made = step) Gl.TexImage2D(Gl.Texture2D, level, (int)kind.Stored, width, height, 0, kind.Layout, kind.Type, made);
        }
        if (wrap == TextureWrap.Repeat) // grounds, walls and finishes; not what the interface shows
        {
            Detailed.Add(new(texture));
            texture.Refine();
        }
        return texture;
    }

    public static void Detail(int limit, int anisotropy)
    {
        if ((limit, anisotropy) == (Limit, Anisotropy)) return;
        (Limit, Anisotropy) = (limit, anisotropy);
        Detailed.RemoveAll(static known => !known.TryGetTarget(out _));
        foreach (var known in Detailed) if (known.TryGetTarget(out var texture)) texture.Refine();
    }

    private void Refine()
    {
        Edit();
        Gl.TexParameteri(Target, Gl.TextureBaseLevel, Math.Min(Limit, Math.Max(0, (int)MathF.Log2(Math.Min(Width, Height)) - 3))); // small ones stay readable
        if (GpuInfo.HasAnisotropy) Gl.TexParameteri(Target, Gl.TextureMaxAnisotropy, Anisotropy);
    }

    /// <summary>A picture with several samples to each pixel, which can only be drawn into and then joined.</summary>
    public static GpuTexture Sampled(PixelKind kind, int width, int height, int samples)
    {
        var texture = new GpuTexture(Gl.Texture2DMultisample, kind, width, height);
        Gl.TexImage2DMultisample(Gl.Texture2DMultisample, samples, kind.Stored, width, height, 1);
        return texture;
    }

    /// <param name="size">A power of two.</param>
    /// <param name="pixels">Of all layers, one after the other.</param>
    public static GpuTexture Layers(int size, int layers, uint[] pixels)
    {
        var texture = new GpuTexture(Gl.Texture2DArray, PixelKind.Color, size, size);
        for (var (level, side) = (0, size); side > 0; level++, side /= 2)
        {
            fixed (uint* made = pixels) Gl.TexImage3D(Gl.Texture2DArray, level, (int)Gl.Rgba8, side, side, layers, 0, Gl.Rgba, Gl.UnsignedByte, made);
            if (side > 1) pixels = Mipmaps.Halve(pixels, side, side * layers);
        }
        texture.Sample(TextureFilter.Steps, TextureWrap.Repeat);
        Detailed.Add(new(texture));
        texture.Refine();
        return texture;
    }

    /// <summary>A cube whose six faces and smaller steps are filled by <see cref="SetFace"/>.</summary>
    public static GpuTexture Cube(int size, int steps)
    {
        var texture = new GpuTexture(Gl.TextureCubeMap, PixelKind.Light, size, size);
        texture.Sample(TextureFilter.Mipmaps, TextureWrap.Clamp);
        Gl.TexParameteri(Gl.TextureCubeMap, Gl.TextureMaxLevel, steps - 1);
        return texture;
    }

    public void SetFace(int face, int step, int size, float* light)
    {
        Edit();
        Gl.TexImage2D(Gl.TextureCubeMapFace + (uint)face, step, (int)Kind.Stored, size, size, 0, Kind.Layout, Kind.Type, light);
    }

    public void SetRows(int first, int rows, void* pixels, bool mipmaps)
    {
        Edit();
        Gl.TexSubImage2D(Target, 0, 0, first, Width, rows, Kind.Layout, Kind.Type, pixels);
        if (mipmaps) Gl.GenerateMipmap(Target);
    }

    /// <summary>Makes lookups answer "is this nearer than that", smoothed over four texels.</summary>
    public GpuTexture Comparing()
    {
        Edit();
        Gl.TexParameteri(Target, Gl.TextureCompareMode, (int)Gl.CompareRefToTexture);
        return this;
    }

    /// <summary>
    /// For the shaders to read. Drivers check all their state after a change, even one to the same picture, so that is left out.
    /// </summary>
    public void Bind(int slot)
    {
        if (Bound[slot] == Handle) return;
        BindAnew(slot);
        Bound[slot] = Handle;
    }

    private void BindAnew(int slot)
    {
        Gl.ActiveTexture(Gl.Texture0 + (uint)slot);
        Gl.BindTexture(Target, Handle);
    }

    /// <summary>To call when a texture is gone: a new one may get its number.</summary>
    public static void Forget() => Array.Clear(Bound);

    /// <summary>Binds it to a slot that no shader reads, so that a picture made in the middle of drawing disturbs nothing.</summary>
    private void Edit() => BindAnew(EditSlot);

    /// <summary>Frees the memory at the next frame, without waiting for the collector.</summary>
    public void Release()
    {
        GC.SuppressFinalize(this);
        Garbage.Add(Garbage.Kind.Texture, Handle);
    }

    private void Sample(TextureFilter filter, TextureWrap wrap)
    {
        var smooth = (int)(filter == TextureFilter.Point ? Gl.Nearest : Gl.Linear);
        Gl.TexParameteri(Target, Gl.TextureMagFilter, smooth);
        Gl.TexParameteri(Target, Gl.TextureMinFilter, filter switch
        {
            TextureFilter.Mipmaps => (int)Gl.LinearMipmapLinear,
            TextureFilter.Steps => (int)Gl.LinearMipmapNearest,
            _ => smooth,
        });
        foreach (var way in new[] { Gl.TextureWrapS, Gl.TextureWrapT, Gl.TextureWrapR })
            Gl.TexParameteri(Target, way, (int)(wrap == TextureWrap.Repeat ? Gl.RepeatWrap : Gl.ClampToEdge));
    }
}
