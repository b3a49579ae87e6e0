using System.Buffers.Binary;
using Raylib_cs;
using Tolerance.Engine.Gpu;

namespace Tolerance.Engine;

/// <summary>A texture with RGBA8 pixels on the CPU, top row first. Changed rows are uploaded when it is next used.</summary>
public sealed class PixelTexture : Texture
{
    private readonly Lazy<uint[]> pixels;
    public uint[] Pixels => pixels.Value;

    /// <summary>The rows that changed since they were last uploaded.</summary>
    private int firstChanged, endChanged;
    private GpuTexture? gpuTexture;

    public PixelTexture(int width, int height) : this(width, height, new uint[width * height]) { }

    public PixelTexture(int width, int height, uint[] pixels)
    {
        if (pixels.Length != width * height) throw new ArgumentException($"{pixels.Length} pixels don't fill {width} x {height}");
        this.width = width;
        this.height = height;
        this.pixels = new(pixels);
        MarkChanged(0, height);
    }

    /// <summary>A texture that a worker thread paints. Whoever needs its pixels before that waits, or paints it at once.</summary>
    public PixelTexture(int width, int height, Func<PixelTexture> paint)
    {
        this.width = width;
        this.height = height;
        pixels = new(() => paint().Pixels);
        MarkChanged(0, height);
        Jobs.Run(() => _ = Pixels, lowPriority: true).Forget("Painting a texture");
    }

    /// <summary>Reads a PNG file, on any thread.</summary>
    public static PixelTexture Read(ReadOnlySpan<byte> file) => Decode(file) ?? throw new InvalidDataException("This is not a PNG image");

    /// <summary>Reads a PNG file on a worker thread.</summary>
    public static PixelTexture ReadLater(byte[] file)
    {
        const int size = 16; // where the header has width and height
        return new(BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(size)), BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(size + 4)), () => Read(file));
    }

    /// <summary>Reads a PNG file, on any thread; null if there is none or it is damaged.</summary>
    public static PixelTexture? Load(string path)
    {
        try { return File.Exists(path) ? Decode(File.ReadAllBytes(path)) : null; }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return null; }
    }

    /// <summary>Writes a PNG file, on any thread. False if the file can't be written.</summary>
    public unsafe bool Save(string path)
    {
        int length = 0;
        byte* file;
        fixed (uint* pixels = Pixels)
        fixed (byte* extension = ".png\0"u8)
            file = (byte*)Raylib.ExportImageToMemory(
                new() { Data = pixels, Width = width, Height = height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 }, (sbyte*)extension, &length);
        if (file == null) return false;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
            File.WriteAllBytes(path, new ReadOnlySpan<byte>(file, length));
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return false; }
        finally { Raylib.MemFree(file); }
    }

    // Raylib would log every image it loads, also in headless play.
    static PixelTexture() => Raylib.SetTraceLogLevel(TraceLogLevel.None);

    // Raylib's functions that take file names share buffers between threads; the in-memory ones don't.
    private static unsafe PixelTexture? Decode(ReadOnlySpan<byte> file)
    {
        Image image = Raylib.LoadImageFromMemory(".png", file.ToArray());
        if (image.Data == null) return null;
        try
        {
            if (image.Format == PixelFormat.UncompressedR8G8B8) return new(image.Width, image.Height, AddAlpha((byte*)image.Data, image.Width * image.Height));
            Raylib.ImageFormat(ref image, PixelFormat.UncompressedR8G8B8A8);
            return new(image.Width, image.Height, new ReadOnlySpan<uint>(image.Data, image.Width * image.Height).ToArray());
        }
        finally { Raylib.UnloadImage(image); }
    }

    /// <summary>Raylib would convert by way of floats, which takes longer than the decoding.</summary>
    private static unsafe uint[] AddAlpha(byte* rgb, int count)
    {
        var result = new uint[count];
        for (int i = 0; i < count; i++, rgb += 3) result[i] = rgb[0] | (uint)rgb[1] << 8 | (uint)rgb[2] << 16 | 0xFF000000;
        return result;
    }

    /// <summary>The UI already shows it while its contents are still being generated.</summary>
    public bool isPending { get; init; }
    /// <summary>A tiny version, shown until then.</summary>
    public PixelTexture? placeholder { get; init; }
    /// <summary>Raised once, when the contents have arrived.</summary>
    public event Action? Completed;
    public bool isComplete { get; private set; }

    /// <summary>Counts surface textures whose contents arrived late, which invalidates cached still images.</summary>
    internal static int CompletedCount { get; private set; }

    /// <summary>Copies the contents from a texture of the same size that was generated on a worker thread.</summary>
    public void Complete(PixelTexture source)
    {
        source.Pixels.CopyTo(Pixels, 0);
        MarkChanged(0, height);
        isComplete = true;
        if (!isPending) CompletedCount++;
        Completed?.Invoke();
        Completed = null;
    }

    public void MarkChanged(int firstRow, int rows)
    {
        firstChanged = endChanged == 0 ? firstRow : Math.Min(firstChanged, firstRow);
        endChanged = Math.Max(endChanged, firstRow + rows);
        Version++;
    }

    internal override unsafe GpuTexture Uploaded
    {
        get
        {
            if (gpuTexture != null && endChanged == 0) return gpuTexture;
            fixed (uint* pixels = Pixels)
                if (gpuTexture == null) gpuTexture = GpuTexture.Create2D(TextureFormat.Color, width, height, pixels, filter, wrap);
                else gpuTexture.SetRows(firstChanged, endChanged - firstChanged, pixels + firstChanged * width, filter >= TextureFilter.Trilinear);
            firstChanged = endChanged = 0;
            return gpuTexture;
        }
    }

    public override void Dispose()
    {
        gpuTexture?.Release();
        gpuTexture = null;
        MarkChanged(0, height);
    }
}
