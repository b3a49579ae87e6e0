/*
 * Builds an icon's outline from a command string and turns it into pixels. The constructor parses
 * each step with Build and merges it into one set of polygons, which CrossedOut, PaintOn and
 * Rasterize then only read. Rasterize is the common way to coverage values, and PaintOn blends
 * these into a texture.
 */
using System.Globalization;
using Clipper2Lib;
using StbTrueTypeSharp;

namespace Tolerance.Engine.UI;

/// <summary>
/// A monochrome vector icon on a 24 by 24 grid, y down, built from commands: "p" polygon, "c" disc (x, y, radius), "o" ring (x, y, radius, width), "l" line
/// (width, then points); a leading "-" subtracts.
/// </summary>
public sealed class IconShape : IAsset
{
    public const int Grid = 24;
    /// <summary>
    /// Clipper works on integers, so each grid unit becomes 1000. The far edge of the grid is then
    /// 24000, which still fits the short coordinates in Rasterize; points beyond about 32.7 units
    /// would not.
    /// </summary>
    private const double Scale = 1000;
    private readonly Paths64 outline = [];

    public IconShape(string steps)
    {
        foreach (string step in steps.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            bool cut = step[0] == '-';
            // Order matters, as a cut only affects what was drawn before it: "c 12,12,8; -c
            // 12,12,4" leaves a ring, while the reverse order leaves a full disc.
            outline = Clipper.BooleanOp(cut ? ClipType.Difference : ClipType.Union, outline, Build(step.TrimStart('-')), FillRule.NonZero);
        }
    }

    /// <summary>The same icon with a diagonal bar cut out, for what is muted or off.</summary>
    public IconShape CrossedOut() => new(Clipper.Difference(outline, Build("l 3 1,1 23,23"), FillRule.NonZero));
    private IconShape(Paths64 outline) => this.outline = outline;

    private static Paths64 Build(string step)
    {
        string[] words = step.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // The invariant culture keeps "1.5" readable on systems that use a decimal comma.
        double[] Numbers(string word) => [.. word.Split(',').Select(n => double.Parse(n, CultureInfo.InvariantCulture))];
        Path64 Points(IEnumerable<string> from) => new(from.Select(Numbers).Select(p => new Point64(p[0] * Scale, p[1] * Scale)));
        switch (words[0])
        {
            case "p": return Clipper.Union([Points(words[1..])], FillRule.NonZero);
            case "c":
                double[] disc = Numbers(words[1]);
                return [Disc(disc[0], disc[1], disc[2])];
            case "o":
                double[] ring = Numbers(words[1]);
                // The width is centred on the radius: 8 with a width of 2 gives a ring from 7 to
                // 9.
                return Clipper.Difference([Disc(ring[0], ring[1], ring[2] + ring[3] / 2)], [Disc(ring[0], ring[1], ring[2] - ring[3] / 2)], FillRule.NonZero);
            case "l":
                return Clipper.InflatePaths([Points(words[2..])], Numbers(words[1])[0] / 2 * Scale, JoinType.Miter, EndType.Butt, 4);
            default: throw new FormatException($"Unknown icon command \"{step}\"");
        }
    }

    private static Path64 Disc(double x, double y, double radius) =>
        Clipper.Ellipse(new Point64(x * Scale, y * Scale), radius * Scale, radius * Scale, 96);

    /// <summary>Blends the shape over a square texture, for multicoloured emblems.</summary>
    public void PaintOn(PixelTexture bitmap, Color color)
    {
        // The buffer is square by width, so the texture must be at least as high as it is wide.
        var coverage = new byte[bitmap.width * bitmap.width];
        Rasterize(coverage, bitmap.width);
        for (int i = 0; i < coverage.Length; i++)
        {
            if (coverage[i] == 0) continue;
            uint under = bitmap.Pixels[i];
            // Colours are stored without premultiplied alpha, so Mix weights both layers and
            // divides by the combined alpha. A half-transparent colour over an opaque pixel gives
            // 0.5, 0.5 and 1.
            float over = coverage[i] / 255f * color.a, below = (under >> 24) / 255f * (1 - over), alpha = over + below;
            float Mix(float top, int shift) => (top * over + (under >> shift & 255) / 255f * below) / alpha;
            bitmap.Pixels[i] = new Color(Mix(color.r, 0), Mix(color.g, 8), Mix(color.b, 16), alpha).ToRgba32();
        }
        bitmap.MarkChanged(0, bitmap.height);
    }

    /// <summary>Rasterises the icon into a square coverage buffer.</summary>
    internal unsafe void Rasterize(Span<byte> coverage, int pixels)
    {
        const byte move = 1, line = 2;
        var points = new List<StbTrueType.stbtt_vertex>();
        foreach (Path64 path in outline)
            for (int i = 0; i <= path.Count; i++)
                points.Add(new() { x = (short)path[i % path.Count].X, y = (short)path[i % path.Count].Y, type = i == 0 ? move : line });
        // At 48 pixels the scale is 0.002, which takes the grid's middle, 12000, to pixel 24.
        float scale = (float)(pixels / (Grid * Scale));
        // The rasteriser writes through a raw pointer without the span's bounds checks, so
        // coverage must hold at least pixels * pixels bytes.
        fixed (byte* target = coverage)
        fixed (StbTrueType.stbtt_vertex* vertices = points.ToArray())
        {
            var bitmap = new StbTrueType.stbtt__bitmap { w = pixels, h = pixels, stride = pixels, pixels = target };
            StbTrueType.stbtt_Rasterize(&bitmap, 0.35f, vertices, points.Count, scale, scale, 0, 0, 0, 0, 0, null, false);
        }
    }
}
