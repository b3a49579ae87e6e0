using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>A bitmap's UVs in the atlas, and its size and offset from its anchor point in whole pixels, y down.</summary>
public readonly record struct AtlasEntry(Vector2 UvMin, Vector2 UvMax, int Left, int Top, int Width, int Height)
{
    public bool IsEmpty => Width == 0;
}

/// <summary>
/// Caches glyphs and icons, rasterised once for each size used, so that they are sharp at every scale. A white patch lets untextured shapes share the same
/// texture.
/// </summary>
public static class GlyphAtlas
{
    private const int Size = 2048, Gap = 1, SubpixelSteps = 4;

    private readonly record struct Key(object Source, int Glyph, int Size, int Shift);
    private readonly record struct AtlasShelf(int Top, int Height) { public int End { get; init; } }

    private static readonly Dictionary<Key, AtlasEntry> Entries = [];
    private static readonly List<AtlasShelf> Shelves = [];
    /// <summary>The frame in which each font and size first drew a digit.</summary>
    private static readonly Dictionary<(Font, int), int> FirstDigits = [];
    /// <summary>A gamma curve on coverage: thin strokes look too light when blended in sRGB.</summary>
    private static readonly byte[] CoverageGamma = [.. Enumerable.Range(0, 256).Select(c => (byte)MathF.Round(255 * MathF.Pow(c / 255f, 0.8f)))];
    private static byte[] scratch = new byte[4096];

    public static PixelTexture Texture { get; } = new(Size, Size);
    public static Vector2 White { get; private set; }
    /// <summary>Incremented when the full atlas is cleared, which invalidates everything drawn with it.</summary>
    public static int Generation { get; private set; }

    static GlyphAtlas() => PlaceWhite();

    /// <param name="x">The pen position in pixels. The glyph is rasterised for the nearest quarter pixel.</param>
    /// <param name="startsAt">The whole pixel to which the entry's offset is relative.</param>
    public static AtlasEntry Glyph(Font font, int glyph, float pixels, float x, out int startsAt)
    {
        int quarters = (int)MathF.Floor(x * SubpixelSteps + 0.5f);
        startsAt = quarters >> 2;
        int shift = quarters & 3;
        var key = new Key(font, glyph, QuantizeSize(pixels), shift);
        if (Entries.TryGetValue(key, out AtlasEntry entry)) return entry;
        if (font.Digits.Contains(glyph) && IsCounting(font, key.Size))
            foreach (int digit in font.Digits)
                for (int i = 0; i < SubpixelSteps; i++) Rasterize(font, new(font, digit, key.Size, i));
        return Rasterize(font, key);
    }

    /// <summary>
    /// Whether this size already drew digits in an earlier frame. Then it is probably a counter, and all digits are rasterised at once, since each texture
    /// upload stalls a frame. Text that is being scaled has a new size each frame and never qualifies.
    /// </summary>
    private static bool IsCounting(Font font, int size) =>
        !FirstDigits.TryAdd((font, size), Time.frameCount) && FirstDigits[(font, size)] != Time.frameCount;

    private static AtlasEntry Rasterize(Font font, Key key)
    {
        if (Entries.TryGetValue(key, out AtlasEntry known)) return known;
        float drawn = key.Size / 8f, offset = key.Shift / (float)SubpixelSteps;
        int glyph = key.Glyph;
        PixelRect box = font.GlyphBounds(glyph, drawn, offset);
        int width = box.Right - box.Left, height = box.Bottom - box.Top;
        if (width <= 0 || height <= 0) return Entries[key] = default;
        Span<byte> coverage = Scratch(width * height);
        font.Rasterize(glyph, drawn, offset, coverage, width, height);
        for (int i = 0; i < coverage.Length; i++) coverage[i] = CoverageGamma[coverage[i]];
        return Entries[key] = Store(coverage, width, height, box.Left, box.Top);
    }

    /// <summary>An icon in a square of whole pixels; its offset is from the square's top left corner.</summary>
    public static AtlasEntry Icon(IconShape shape, int pixels)
    {
        var key = new Key(shape, 0, pixels, 0);
        if (Entries.TryGetValue(key, out AtlasEntry entry)) return entry;
        Span<byte> coverage = Scratch(pixels * pixels);
        shape.Rasterize(coverage, pixels);
        return Entries[key] = Store(coverage, pixels, pixels, 0, 0);
    }

    /// <summary>Quantises to eighths of a pixel, and large sizes more coarsely, so that scaling text doesn't fill the atlas.</summary>
    private static int QuantizeSize(float pixels)
    {
        int eighths = Math.Max(8, (int)(pixels * 8 + 0.5f));
        int coarse = eighths < 400 ? 1 : eighths / 100;
        return eighths / coarse * coarse;
    }

    private static Span<byte> Scratch(int length)
    {
        if (length > scratch.Length) scratch = new byte[length * 2];
        Span<byte> span = scratch.AsSpan(0, length);
        span.Clear();
        return span;
    }

    private static AtlasEntry Store(ReadOnlySpan<byte> coverage, int width, int height, int left, int top)
    {
        if (width + Gap > Size || height + Gap > Size) return default;
        if (!TryPlace(width + Gap, height + Gap, out int x, out int y))
        {
            Entries.Clear();
            FirstDigits.Clear();
            Shelves.Clear();
            Generation++;
            Overlay.Invalidate();
            Array.Clear(Texture.Pixels);
            Texture.MarkChanged(0, Size);
            PlaceWhite();
            TryPlace(width + Gap, height + Gap, out x, out y);
        }
        for (int row = 0; row < height; row++)
            for (int column = 0; column < width; column++)
                Texture.Pixels[(y + row) * Size + x + column] = 0xFFFFFFu | (uint)coverage[row * width + column] << 24;
        Texture.MarkChanged(y, height);
        return new(new Vector2(x, y) / Size, new Vector2(x + width, y + height) / Size, left, top, width, height);
    }

    /// <summary>Shelf packing: entries of similar height share a row.</summary>
    private static bool TryPlace(int width, int height, out int x, out int y)
    {
        for (int i = 0; i < Shelves.Count; i++)
        {
            AtlasShelf shelf = Shelves[i];
            if (height > shelf.Height || shelf.Height > height * 5 / 4 + 2 || shelf.End + width > Size) continue;
            (x, y) = (shelf.End, shelf.Top);
            Shelves[i] = shelf with { End = shelf.End + width };
            return true;
        }
        int below = Shelves.Count == 0 ? 0 : Shelves[^1].Top + Shelves[^1].Height;
        (x, y) = (0, below);
        if (below + height > Size) return false;
        Shelves.Add(new AtlasShelf(below, height) { End = width });
        return true;
    }

    private static void PlaceWhite()
    {
        TryPlace(4, 4, out int x, out int y);
        for (int i = 0; i < 16; i++) Texture.Pixels[(y + i / 4) * Size + x + i % 4] = uint.MaxValue;
        White = new Vector2(x + 2, y + 2) / Size;
    }
}
