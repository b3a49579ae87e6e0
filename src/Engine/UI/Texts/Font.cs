using System.Reflection;
using System.Runtime.InteropServices;
using StbTrueTypeSharp;

namespace Tolerance.Engine.UI;

public enum FontWeight { Thin, Light, Regular, Medium, SemiBold, Bold }

/// <summary>One weight of a font: glyph metrics in ems, and rasterisation at any pixel size.</summary>
public sealed unsafe class Font : IAsset
{
    private static readonly Font?[] Weights = new Font?[6];
    private readonly StbTrueType.stbtt_fontinfo info = new();
    private const float FallbackPitch = 0.66f;
    private static readonly string[] FixedWidthFiles =
    [
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.Windows), "Fonts", "cour.ttf"), "/System/Library/Fonts/Supplemental/Courier New.ttf",
        "/usr/share/fonts/truetype/liberation/LiberationMono-Regular.ttf", "/usr/share/fonts/truetype/dejavu/DejaVuSansMono.ttf",
    ];
    private readonly float toEm;
    /// <summary>The cell width when a proportional font is used as a monospaced one; otherwise 0.</summary>
    private readonly float pitch;
    private readonly Dictionary<int, int> glyphs = [];
    private readonly Dictionary<int, float> advances = [];
    private readonly Dictionary<(int, int), float> kernings = [];

    /// <summary>Ascent, descent and cap height, in ems.</summary>
    public float Ascent { get; }
    public float Descent { get; }
    public float CapHeight { get; }
    /// <summary>The glyph indices of 0 to 9.</summary>
    public int[] Digits { get; }
    /// <summary>The width of the widest digit.</summary>
    public float DigitWidth { get; }

    public static Font Of(FontWeight weight)
    {
        lock (Weights) return Weights[(int)weight] ??= new Font(ReadInter(weight));
    }

    /// <summary>The system's "Courier New" or its usual stand-in; without either, the game's own font in equal cells.</summary>
    public static Font FixedWidth => field ??= Array.Find(FixedWidthFiles, File.Exists) is { } path
        ? new(File.ReadAllBytes(path)) : new(ReadInter(FontWeight.Regular), FallbackPitch);

    private Font(byte[] file, float pitch = 0)
    {
        this.pitch = pitch;
        // The parser keeps a pointer into the data, so it stays pinned; fonts live as long as the program.
        byte* data = (byte*)GCHandle.Alloc(file, GCHandleType.Pinned).AddrOfPinnedObject();
        if (StbTrueType.stbtt_InitFont(info, data, 0) == 0) throw new InvalidDataException("The font can't be read");
        toEm = StbTrueType.stbtt_ScaleForMappingEmToPixels(info, 1);
        int ascent, descent, gap, left, bottom, right, top;
        StbTrueType.stbtt_GetFontVMetrics(info, &ascent, &descent, &gap);
        StbTrueType.stbtt_GetGlyphBox(info, Glyph('H'), &left, &bottom, &right, &top);
        (Ascent, Descent, CapHeight) = (ascent * toEm, -descent * toEm, top * toEm);
        Digits = [.. "0123456789".Select(digit => Glyph(digit))];
        DigitWidth = Digits.Max(Advance);
    }

    /// <summary>Whether the game's own font has a character. Any other is drawn as a box.</summary>
    public static bool Has(char character) => Of(FontWeight.Regular).Glyph(character) != 0;

    /// <summary>A character's glyph index; 0, an empty box, if the font has none.</summary>
    public int Glyph(int character)
    {
        ref int glyph = ref CollectionsMarshal.GetValueRefOrAddDefault(glyphs, character, out bool known);
        if (!known) glyph = StbTrueType.stbtt_FindGlyphIndex(info, character);
        return glyph;
    }

    public float Advance(int glyph) => pitch > 0 ? pitch : GlyphWidth(glyph);

    internal float GlyphWidth(int glyph)
    {
        ref float advance = ref CollectionsMarshal.GetValueRefOrAddDefault(advances, glyph, out bool known);
        if (known) return advance;
        int width, bearing;
        StbTrueType.stbtt_GetGlyphHMetrics(info, glyph, &width, &bearing);
        return advance = width * toEm;
    }

    public float Kerning(int left, int right)
    {
        if (pitch > 0) return 0;
        ref float kerning = ref CollectionsMarshal.GetValueRefOrAddDefault(kernings, (left, right), out bool known);
        if (!known) kerning = StbTrueType.stbtt_GetGlyphKernAdvance(info, left, right) * toEm;
        return kerning;
    }

    /// <summary>A glyph's bitmap bounds in whole pixels, relative to its origin on the baseline, y down.</summary>
    internal PixelRect GlyphBounds(int glyph, float pixels, float shift)
    {
        int left, top, right, bottom;
        StbTrueType.stbtt_GetGlyphBitmapBoxSubpixel(info, glyph, toEm * pixels, toEm * pixels, shift, 0, &left, &top, &right, &bottom);
        return new(left, top, right, bottom);
    }

    internal void Rasterize(int glyph, float pixels, float shift, Span<byte> coverage, int width, int height)
    {
        fixed (byte* target = coverage)
            StbTrueType.stbtt_MakeGlyphBitmapSubpixel(info, target, width, height, width, toEm * pixels, toEm * pixels, shift, 0, glyph);
    }

    private static readonly Lazy<Assembly> Library = new(() =>
    {
        using Stream file = typeof(Font).Assembly.GetManifestResourceStream("Fonts/Inter.dll")!;
        var bytes = new byte[file.Length];
        file.ReadExactly(bytes);
        return Assembly.Load(bytes);
    });

    /// <summary>The font is packed in a library's resource blob: a length, an index of paths with offsets and sizes, then the files.</summary>
    private static byte[] ReadInter(FontWeight weight)
    {
        using Stream stream = Library.Value.GetManifestResourceStream("!AvaloniaResources")
            ?? throw new InvalidDataException("The font library holds no resources");
        using var reader = new BinaryReader(stream);
        int start = reader.ReadInt32() + 4;
        reader.ReadInt32(); // version
        for (int left = reader.ReadInt32(); left > 0; left--)
        {
            string path = reader.ReadString();
            int offset = reader.ReadInt32(), size = reader.ReadInt32();
            if (!path.EndsWith($"Inter-{weight}.ttf", StringComparison.Ordinal)) continue;
            stream.Position = start + offset;
            return reader.ReadBytes(size);
        }
        throw new InvalidDataException($"The font library holds no {weight} weight");
    }
}
