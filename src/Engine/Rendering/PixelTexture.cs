using Raylib_cs;
using Tolerance.Engine.Gpu;

namespace Tolerance.Engine;

/// <summary>A picture whose pixels the processor writes (four bytes each, top row first). The renderer uploads it when its version has moved on.</summary>
public sealed class PixelTexture : Texture
{
    public uint[] Pixels { get; }

    /// <summary>The rows that changed since they were last uploaded.</summary>
    private int firstChanged, endChanged;
    private GpuTexture? card;

    public PixelTexture(int width, int height) : this(width, height, new uint[width * height]) { }

    public PixelTexture(int width, int height, uint[] pixels)
    {
        if (pixels.Length != width * height) throw new ArgumentException($"{pixels.Length} pixels don't fill {width} x {height}");
        this.width = width;
        this.height = height;
        Pixels = pixels;
        MarkChanged(0, height);
    }

    /// <summary>Reads a PNG file, on any thread.</summary>
    public static PixelTexture Read(ReadOnlySpan<byte> file) => Decode(file) ?? throw new InvalidDataException("This is no PNG picture");

    /// <summary>Reads a PNG file, on any thread; null if there is none or it is damaged.</summary>
    public static PixelTexture? Load(string path)
    {
        try { return File.Exists(path) ? Decode(File.ReadAllBytes(path)) : null; }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return null; }
    }

    /// <summary>Writes the picture into a PNG file, on any thread. False if the disk refuses it.</summary>
    public unsafe bool Save(string path)
    {
        int length = 0;
        byte* file;
        fixed (uint* pixels = Pixels)
        fixed (byte* kind = ".png\0"u8)
            file = (byte*)Raylib.ExportImageToMemory(
                new() { Data = pixels, Width = width, Height = height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 }, (sbyte*)kind, &length);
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

    // The library would tell of every picture it reads, also where no window has silenced it.
    static PixelTexture() => Raylib.SetTraceLogLevel(TraceLogLevel.None);

    // The library's functions that take file names share buffers between threads; those that work in memory don't.
    private static unsafe PixelTexture? Decode(ReadOnlySpan<byte> file)
    {
        Image image = Raylib.LoadImageFromMemory(".png", file.ToArray());
        if (image.Data == null) return null;
        try
        {
            Raylib.ImageFormat(ref image, PixelFormat.UncompressedR8G8B8A8);
            return new(image.Width, image.Height, new ReadOnlySpan<uint>(image.Data, image.Width * image.Height).ToArray());
        }
        finally { Raylib.UnloadImage(image); }
    }

    /// <summary>It is drawn while the interface shows it already.</summary>
    public bool isToCome { get; init; }
    /// <summary>What is seen in its place until then: the same picture in very few pixels.</summary>
    public PixelTexture? rough { get; init; }
    /// <summary>Tells once that the picture has been drawn.</summary>
    public event Action? Came;
    /// <summary>It has been drawn.</summary>
    public bool hasCome { get; private set; }

    /// <summary>How many pictures on surfaces have been drawn since those were first seen: what stands still must be shown again.</summary>
    internal static int Arrivals { get; private set; }

    /// <summary>Takes over the pixels of a picture of the same size that was drawn aside.</summary>
    public void Take(PixelTexture drawn)
    {
        drawn.Pixels.CopyTo(Pixels, 0);
        MarkChanged(0, height);
        hasCome = true;
        if (!isToCome) Arrivals++;
        Came?.Invoke();
        Came = null;
    }

    public void MarkChanged(int firstRow, int rows)
    {
        firstChanged = endChanged == 0 ? firstRow : Math.Min(firstChanged, firstRow);
        endChanged = Math.Max(endChanged, firstRow + rows);
        Version++;
    }

    internal override unsafe GpuTexture OnCard
    {
        get
        {
            if (card != null && endChanged == 0) return card;
            fixed (uint* pixels = Pixels)
                if (card == null) card = GpuTexture.Flat(PixelKind.Color, width, height, pixels, filter, wrap);
                else card.SetRows(firstChanged, endChanged - firstChanged, pixels + firstChanged * width, filter >= TextureFilter.Mipmaps);
            firstChanged = endChanged = 0;
            return card;
        }
    }

    public override void Dispose()
    {
        card?.Release();
        card = null;
        MarkChanged(0, height);
    }
}
