namespace Tolerance.Engine.Gpu;

/// <summary>A GL internal format with its upload layout and type.</summary>
internal readonly record struct TextureFormat(uint Internal, uint Layout, uint Type)
{
    /// <summary>
    /// HDR scene colour, divided by <see cref="HdrScale"/>. Half floats on a GPU; software rendering is much faster with 16-bit integers,
    /// which clip there.
    /// </summary>
    public static TextureFormat SceneColor => new(GpuInfo.IsSoftware ? Gl.Rgba16 : Gl.Rgba16F, Gl.Rgba, Gl.Float);
    /// <summary>As in frame.glsl.</summary>
    public const float HdrScale = 8;

    public static readonly TextureFormat Color = new(Gl.Rgba8, Gl.Rgba, Gl.UnsignedByte), HalfFloat = new(Gl.Rgba16F, Gl.Rgba, Gl.Float),
        Depth = new(Gl.DepthComponent24, Gl.DepthComponent, Gl.UnsignedInt);
    public static TextureFormat SceneDepth => ReversedDepth.IsSupported ? new(Gl.DepthComponent32F, Gl.DepthComponent, Gl.Float) : Depth;
}

/// <summary>A GL texture object.</summary>
internal sealed unsafe class GpuTexture
{
    private static readonly List<WeakReference<GpuTexture>> MipmappedTextures = [];
    /// <summary>Texture quality for surfaces: the number of top mip levels skipped, and the anisotropic filtering level, which UI images can share.</summary>
    public static int MipLimit { get; private set; }
    public static int Anisotropy { get; private set; } = 1;
    public static bool ForcesAnisotropy { get; private set; }

    private const int UploadUnit = 15;
    /// <summary>The texture bound to each unit.</summary>
    private static readonly uint[] Bound = new uint[UploadUnit];

    public readonly uint Handle, Target;
    public readonly TextureFormat Format;
    public int Width { get; private set; }
    public int Height { get; private set; }
    private bool isSurface;

    private GpuTexture(uint target, TextureFormat format, int width, int height)
    {
        (Target, Format, Width, Height) = (target, format, width, height);
        uint handle;
        Gl.GenTextures(1, &handle);
        Handle = handle;
        GpuDeleteQueue.OnCreated();
        BindForUpload();
    }

    ~GpuTexture() => GpuDeleteQueue.Enqueue(GpuDeleteQueue.Kind.Texture, Handle);

    /// <param name="pixels">RGBA8; required if the filter uses mipmaps.</param>
    public static GpuTexture Create2D(TextureFormat format, int width, int height, void* pixels = null, TextureFilter filter = TextureFilter.Bilinear,
        TextureWrap wrap = TextureWrap.Clamp)
    {
        var texture = new GpuTexture(Gl.Texture2D, format, width, height);
        texture.SetSampler(filter, wrap); // first, or the driver reserves memory for mip levels too
        Gl.TexImage2D(Gl.Texture2D, 0, (int)format.Internal, width, height, 0, format.Layout, format.Type, pixels);
        if (filter < TextureFilter.Trilinear) return texture;
        var mip = new ReadOnlySpan<uint>(pixels, width * height);
        for (var level = 1; mip.Length > 1; level++)
        {
            mip = Mipmaps.Downsample(mip, width, height);
            (width, height) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
            fixed (uint* data = mip) Gl.TexImage2D(Gl.Texture2D, level, (int)format.Internal, width, height, 0, format.Layout, format.Type, data);
        }
        return texture.FollowQuality(surface: wrap == TextureWrap.Repeat); // UI images are clamped
    }

    public static void SetQuality(int limit, int anisotropy, bool forcesAnisotropy)
    {
        if ((limit, anisotropy, forcesAnisotropy) == (MipLimit, Anisotropy, ForcesAnisotropy)) return;
        (MipLimit, Anisotropy, ForcesAnisotropy) = (limit, anisotropy, forcesAnisotropy);
        MipmappedTextures.RemoveAll(static reference => !reference.TryGetTarget(out _));
        foreach (var reference in MipmappedTextures) if (reference.TryGetTarget(out var texture)) texture.ApplyQuality();
    }

    private GpuTexture FollowQuality(bool surface)
    {
        isSurface = surface;
        MipmappedTextures.Add(new(this));
        ApplyQuality();
        return this;
    }
    private void ApplyQuality()
    {
        BindForUpload();
        // Small textures keep at least 8 texels.
        if (isSurface) Gl.TexParameteri(Target, Gl.TextureBaseLevel, Math.Min(MipLimit, Math.Max(0, (int)MathF.Log2(Math.Min(Width, Height)) - 3)));
        if (GpuInfo.HasAnisotropy) Gl.TexParameteri(Target, Gl.TextureMaxAnisotropy, isSurface || ForcesAnisotropy ? Anisotropy : 1);
    }

    /// <summary>An MSAA texture, to be rendered into and then resolved.</summary>
    public static GpuTexture CreateMultisampled(TextureFormat format, int width, int height, int samples)
    {
        var texture = new GpuTexture(Gl.Texture2DMultisample, format, width, height);
        Gl.TexImage2DMultisample(Gl.Texture2DMultisample, samples, format.Internal, width, height, 1);
        return texture;
    }

    /// <param name="size">A power of two.</param>
    /// <param name="mips">For each mip level, all layers, concatenated.</param>
    public static GpuTexture CreateArray(int size, int layers, IReadOnlyList<uint[]> mips)
    {
        var texture = new GpuTexture(Gl.Texture2DArray, TextureFormat.Color, size, size);
        for (var level = 0; level < mips.Count; level++)
            fixed (uint* data = mips[level])
                Gl.TexImage3D(Gl.Texture2DArray, level, (int)Gl.Rgba8, size >> level, size >> level, layers, 0, Gl.Rgba, Gl.UnsignedByte, data);
        texture.SetSampler(TextureFilter.Trilinear, TextureWrap.Repeat);
        return texture.FollowQuality(surface: true);
    }

    /// <summary>A cube map whose faces and mip levels are filled by <see cref="SetFace"/>.</summary>
    public static GpuTexture CreateCube(int size, int mipCount)
    {
        var texture = new GpuTexture(Gl.TextureCubeMap, TextureFormat.HalfFloat, size, size);
        texture.SetSampler(TextureFilter.Trilinear, TextureWrap.Clamp);
        Gl.TexParameteri(Gl.TextureCubeMap, Gl.TextureMaxLevel, mipCount - 1);
        return texture;
    }

    public void SetFace(int face, int level, int size, float* pixels)
    {
        BindForUpload();
        Gl.TexImage2D(Gl.TextureCubeMapFace + (uint)face, level, (int)Format.Internal, size, size, 0, Format.Layout, Format.Type, pixels);
    }

    public void SetRows(int first, int rows, void* pixels, bool mipmaps)
    {
        BindForUpload();
        Gl.TexSubImage2D(Target, 0, 0, first, Width, rows, Format.Layout, Format.Type, pixels);
        if (!mipmaps) return;
        // The levels are derived from the base level, which low quality raises.
        Gl.TexParameteri(Target, Gl.TextureBaseLevel, 0);
        Gl.GenerateMipmap(Target);
        ApplyQuality();
    }

    /// <summary>Makes it a shadow sampler: depth comparison with 2x2 hardware PCF.</summary>
    public GpuTexture WithDepthCompare()
    {
        BindForUpload();
        Gl.TexParameteri(Target, Gl.TextureCompareMode, (int)Gl.CompareRefToTexture);
        return this;
    }

    /// <summary>Skips redundant binds, after which drivers would revalidate all their state.</summary>
    public void Bind(int unit)
    {
        if (Bound[unit] == Handle) return;
        BindUncached(unit);
        Bound[unit] = Handle;
    }

    private void BindUncached(int unit)
    {
        Gl.ActiveTexture(Gl.Texture0 + (uint)unit);
        Gl.BindTexture(Target, Handle);
    }

    /// <summary>Call after deleting a texture: a new one may reuse its handle.</summary>
    public static void InvalidateBindings() => Array.Clear(Bound);

    /// <summary>Uses a unit that no shader samples, so that an upload in the middle of a pass disturbs nothing.</summary>
    private void BindForUpload() => BindUncached(UploadUnit);

    /// <summary>Frees the GPU memory next frame, without waiting for the garbage collector.</summary>
    public void Release()
    {
        GC.SuppressFinalize(this);
        GpuDeleteQueue.Enqueue(GpuDeleteQueue.Kind.Texture, Handle);
    }

    private void SetSampler(TextureFilter filter, TextureWrap wrap)
    {
        var magFilter = (int)(filter == TextureFilter.Point ? Gl.Nearest : Gl.Linear);
        Gl.TexParameteri(Target, Gl.TextureMagFilter, magFilter);
        Gl.TexParameteri(Target, Gl.TextureMinFilter, filter switch
        {
            TextureFilter.Trilinear => (int)Gl.LinearMipmapLinear,
            TextureFilter.NearestMip => (int)Gl.LinearMipmapNearest,
            _ => magFilter,
        });
        foreach (var axis in new[] { Gl.TextureWrapS, Gl.TextureWrapT, Gl.TextureWrapR })
            Gl.TexParameteri(Target, axis, (int)(wrap == TextureWrap.Repeat ? Gl.RepeatWrap : Gl.ClampToEdge));
    }
}
