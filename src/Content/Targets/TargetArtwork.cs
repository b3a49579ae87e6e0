using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Targets;

/// <summary>
/// A software canvas for target artwork: flat shapes with airbrushed edge shading, in millimetres from the bottom centre. Plain data until it is finished, so
/// any thread may paint.
/// </summary>
internal sealed class TargetArtwork
{
    private const int Subsamples = 4; // antialiasing scanlines per pixel

    private readonly int width, height;
    private readonly float perMillimetre;
    private readonly Vector3[] colors;
    private readonly float[] mask, soft, passed;
    private PixelTexture? finished;

    /// <summary>The union of all shapes, for use as a cutout.</summary>
    public Shape? Silhouette { get; private set; }
    public Vector2 Size => new(width / perMillimetre, height / perMillimetre);

    public TargetArtwork(float widthMillimetres, float heightMillimetres, string paper, int pixelsHigh = 512)
    {
        perMillimetre = pixelsHigh / heightMillimetres;
        (width, height) = ((int)(widthMillimetres * perMillimetre), pixelsHigh);
        (colors, mask, soft, passed) = (new Vector3[width * height], new float[width * height], new float[width * height], new float[width * height]);
        Array.Fill(colors, Rgb(paper));
    }

    /// <summary>Fills a shape given in outline notation.</summary>
    /// <param name="round">The width of the shaded bevel in millimetres, lit from the upper left.</param>
    /// <param name="within">A clipping outline.</param>
    public TargetArtwork Fill(string color, string outline, float round = 0, float depth = 0.5f, string? within = null, float opacity = 1)
    {
        Rasterize(mask, outline);
        if (within == null) Silhouette = Silhouette is null ? Shape.Poly(outline) : Silhouette + Shape.Poly(outline);
        else
        {
            Rasterize(soft, within);
            for (var i = 0; i < mask.Length; i++) mask[i] *= soft[i];
        }
        var paint = Rgb(color);
        if (round <= 0)
        {
            for (var i = 0; i < mask.Length; i++) colors[i] = Vector3.Lerp(colors[i], paint, mask[i] * opacity);
            return this;
        }
        var reach = Math.Max(1, (int)(round * perMillimetre / 2));
        mask.CopyTo(soft, 0);
        for (var pass = 0; pass < 2; pass++) Blur(reach);
        Parallel.For(0, height, y =>
        {
            for (var x = 0; x < width; x++)
            {
                var i = y * width + x;
                if (mask[i] == 0) continue;
                float across = At(x + reach, y) - At(x - reach, y), down = At(x, y + reach) - At(x, y - reach);
                // Slopes towards the light brighten; those away from it darken about twice as much.
                var light = (across * 0.55f + down * 0.85f) * depth;
                var shade = 1 + (light > 0 ? light * 0.55f : light) - depth * 0.35f * (1 - soft[i]);
                colors[i] = Vector3.Lerp(colors[i], paint * MathF.Max(shade, 0.15f), mask[i] * opacity);
            }
        });
        return this;
        float At(int x, int y) => soft[Math.Clamp(y, 0, height - 1) * width + Math.Clamp(x, 0, width - 1)];
    }

    /// <summary>Fills a shape and its mirror image.</summary>
    public TargetArtwork FillMirrored(string color, string outline, float round = 0, float depth = 0.5f, string? within = null) =>
        Fill(color, outline, round, depth, within).Fill(color, Mirror(outline), round, depth, within);

    public TargetArtwork Disc(string color, float x, float y, float radius, float round = 0) => Fill(color, Ellipse(x, y, radius, radius), round);

    /// <summary>A ring of the given width.</summary>
    public TargetArtwork Ring(string color, float x, float y, float radius, float line) => Line(color, Ellipse(x, y, radius, radius), line, closed: true);

    /// <summary>A line through points.</summary>
    public TargetArtwork Line(string color, string outline, float line, bool closed = false)
    {
        var points = Outline.Parse(outline, closed).ConvertAll(static p => p.Position);
        if (closed) points.Add(points[0]);
        var paint = Rgb(color);
        var half = line / 2 * perMillimetre;
        for (var i = 1; i < points.Count; i++)
        {
            Vector2 a = Pixel(points[i - 1]), b = Pixel(points[i]), min = Vector2.Min(a, b) - new Vector2(half + 1),
                max = Vector2.Max(a, b) + new Vector2(half + 1);
            for (var y = Math.Max(0, (int)min.Y); y <= Math.Min(height - 1, (int)max.Y); y++)
                for (var x = Math.Max(0, (int)min.X); x <= Math.Min(width - 1, (int)max.X); x++)
                {
                    var distance = Finishes.Sdf2D.Stroke(new(x + 0.5f, y + 0.5f), a, b + new Vector2(1e-3f), half);
                    colors[y * width + x] = Vector3.Lerp(colors[y * width + x], paint, Math.Clamp(0.5f - distance, 0, 1));
                }
        }
        return this;
    }

    /// <summary>Creates the texture, with noise for uneven ink and wear.</summary>
    public PixelTexture Finish(float wear = 1)
    {
        if (finished != null) return finished;
        var texture = new PixelTexture(width, height) { name = "print", filter = TextureFilter.Trilinear };
        Parallel.For(0, height, y =>
        {
            for (var x = 0; x < width; x++)
            {
                var spot = new Finishes.PatternPoint(x / perMillimetre, y / perMillimetre, 4096, 1 / perMillimetre);
                var ink = 1 + wear * (0.10f * (spot.Fbm(160, 3) - 0.5f) + 0.05f * (spot.Noise(4, 9) - 0.5f));
                var color = Vector3.Clamp(colors[y * width + x] * ink, Vector3.Zero, Vector3.One);
                texture.Pixels[y * width + x] = new Color(color.X, color.Y, color.Z).ToRgba32();
            }
        });
        return finished = texture;
    }

    public static string Ellipse(float x, float y, float halfWidth, float halfHeight) =>
        string.Join(' ', Enumerable.Range(0, 40).Select(i => MathF.Tau * i / 40)
            .Select(turn => $"{x + halfWidth * MathF.Cos(turn):0.##},{y + halfHeight * MathF.Sin(turn):0.##}"));

    private static string Mirror(string outline) =>
        string.Join(' ', outline.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(static c => c[0] == '-' ? c[1..] : c[0] == '0' && c[1] == ',' ? c : "-" + c));

    private Vector2 Pixel(Vector2 at) => new(width / 2f + at.X * perMillimetre, height - at.Y * perMillimetre);

    /// <summary>Capitals and digits, centred on a point.</summary>
    public TargetArtwork Write(string color, string text, float x, float y, float letterHeight)
    {
        var letters = Solids.Plate(Lettering.Write(text, letterHeight), 0, 1, 0).Vertices.ConvertAll(static c => c.Position);
        var middle = (letters.Min(static p => p.X) + letters.Max(static p => p.X)) / 2;
        Array.Clear(mask);
        for (var i = 0; i < letters.Count; i += 3)
            if (letters[i].Z + letters[i + 1].Z + letters[i + 2].Z > 2.9f)
                Rasterize(mask, [.. Enumerable.Range(i, 3).Select(k => Pixel(new(letters[k].X - middle + x, letters[k].Y - letterHeight / 2 + y)))]);
        var paint = Rgb(color);
        for (var i = 0; i < mask.Length; i++) colors[i] = Vector3.Lerp(colors[i], paint, MathF.Min(mask[i], 1));
        return this;
    }

    /// <summary>Rasterises an outline into per-pixel coverage.</summary>
    private void Rasterize(float[] into, string outline)
    {
        Array.Clear(into);
        Rasterize(into, Outline.Parse(outline, closed: true).ConvertAll(p => Pixel(p.Position)));
    }

    private void Rasterize(float[] into, List<Vector2> points)
    {
        var crossings = new List<float>();
        for (var line = 0; line < height * Subsamples; line++)
        {
            var y = (line + 0.5f) / Subsamples;
            crossings.Clear();
            for (var i = 0; i < points.Count; i++)
            {
                Vector2 a = points[i], b = points[(i + 1) % points.Count];
                if (a.Y <= y != b.Y <= y) crossings.Add(a.X + (b.X - a.X) * (y - a.Y) / (b.Y - a.Y));
            }
            crossings.Sort();
            for (var i = 1; i < crossings.Count; i += 2)
            {
                float from = Math.Clamp(crossings[i - 1], 0, width), to = Math.Clamp(crossings[i], 0, width);
                for (var x = (int)from; x < to; x++) into[line / Subsamples * width + x] += (MathF.Min(to, x + 1) - MathF.Max(from, x)) / Subsamples;
            }
        }
    }

    private void Blur(int reach)
    {
        Parallel.For(0, height, y => BoxBlur(soft, passed, y * width, 1, width, reach));
        Parallel.For(0, width, x => BoxBlur(passed, soft, x, width, height, reach));
    }

    private static void BoxBlur(float[] from, float[] to, int start, int step, int count, int reach)
    {
        // A running box blur that clamps at the edges.
        var sum = from[start] * (reach + 1);
        for (var i = 0; i < reach; i++) sum += from[start + Math.Min(i, count - 1) * step];
        for (var i = 0; i < count; i++)
        {
            sum += from[start + Math.Min(i + reach, count - 1) * step] - from[start + Math.Max(i - reach - 1, 0) * step];
            to[start + i * step] = sum / (2 * reach + 1);
        }
    }

    private static Vector3 Rgb(string hex) => Finishes.FinishMaps.Rgb(hex);
}
