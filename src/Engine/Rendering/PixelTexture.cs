using Tolerance.Engine.Gpu;

namespace Tolerance.Engine;

/// <summary>A picture whose pixels the processor writes (four bytes each, top row first). The renderer uploads it when its version has moved on.</summary>
public sealed class PixelTexture : Texture
{
    public uint[] Pixels { get; }
    public int Version { get; private set; }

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

    /// <summary>Reads a PNG file.</summary>
    public static unsafe PixelTexture Read(ReadOnlySpan<byte> file)
    {
        Raylib_cs.Image image = Raylib_cs.Raylib.LoadImageFromMemory(".png", file.ToArray());
        if (image.Width == 0) throw new InvalidDataException("This is no PNG picture");
        try
        {
            Raylib_cs.Raylib.ImageFormat(ref image, Raylib_cs.PixelFormat.UncompressedR8G8B8A8);
            return new(image.Width, image.Height, new ReadOnlySpan<uint>(image.Data, image.Width * image.Height).ToArray());
        }
        finally { Raylib_cs.Raylib.UnloadImage(image); }
    }

    /// <summary>Writes the picture into a PNG file. False if the disk refuses it.</summary>
    public unsafe bool Save(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        fixed (uint* pixels = Pixels)
            return Raylib_cs.Raylib.ExportImage(new() { Data = pixels, Width = width, Height = height, Mipmaps = 1, Format = Raylib_cs.PixelFormat.UncompressedR8G8B8A8 }, path);
    }

    /// <summary>Reads a picture file, on any thread; null if there is none or it is damaged.</summary>
    public static unsafe PixelTexture? Load(string path)
    {
        if (!File.Exists(path)) return null;
        var image = Raylib_cs.Raylib.LoadImage(path);
        if (image.Data == null) return null;
        Raylib_cs.Raylib.ImageFormat(ref image, Raylib_cs.PixelFormat.UncompressedR8G8B8A8);
        var picture = new PixelTexture(image.Width, image.Height, new Span<uint>(image.Data, image.Width * image.Height).ToArray());
        Raylib_cs.Raylib.UnloadImage(image);
        return picture;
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
                else card.SetRows(firstChanged, endChanged - firstChanged, pixels + firstChanged * width, filter == TextureFilter.Mipmaps);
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
