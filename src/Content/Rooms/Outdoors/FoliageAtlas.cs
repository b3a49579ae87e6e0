/*
 * Paints foliage into one texture at run time and answers questions about where things lie in it.
 * The first use of the lazy material runs Draw, which gives each kind of leaf its own seeded
 * LeafCanvas, has Paint fill it with blades and stalks, and copies it into that kind's cell.
 * Outlines are worked out later from the finished pixels, so asking for one also forces the
 * painting. Canvas and card coordinates have y up, while texture rows run downwards; Uv, Height,
 * Enclose and CopyTo each make that flip and must agree.
 */
using System.Numerics;
using Tolerance.Engine;

namespace Tolerance.Content.Rooms.Outdoors;

/// <summary>The cells of the foliage atlas.</summary>
internal enum Leaf { Broad, Broad2, Needles, Needles2, Grass, Straw, Weeds, Bush, BroadTree, BroadTree2, Fir, Fir2, Bark, Maize, FirWood, BroadWood }

internal static class LeafKinds
{
    /// <summary>Grass and the like, which darkens towards its base and receives shadows.</summary>
    public static bool IsLow(this Leaf leaf) => leaf is Leaf.Grass or Leaf.Straw or Leaf.Weeds or Leaf.Maize;
    /// <summary>
    /// Relies on the order of the enum: 8 to 11 are single trees, 14 and 15 are woods, and Bark
    /// (12) and Maize (13) fall between the two ranges. A kind inserted elsewhere would shift them.
    /// </summary>
    public static bool IsWholeTree(this Leaf leaf) => leaf is >= Leaf.BroadTree and <= Leaf.Fir2 or >= Leaf.FirWood;
}

/// <summary>The procedural four-by-four foliage atlas, painted leaf by leaf from back to front.</summary>
internal static class FoliageAtlas
{
    /// <summary>
    /// A kind's number decides its place, row by row: Fir is 10, so it has column 2 of row 2,
    /// counted from 0. The sixteen kinds fill the grid, so another one needs more room.
    /// </summary>
    private const int Cell = 256, Columns = 4;

    /// <summary>
    /// Lazy runs the painting once, on the first thread that asks, and others wait for it.
    /// FoliageBuilder starts it early in a job for that reason.
    /// </summary>
    public static readonly Lazy<Material> Leaves = new(static () => new Material(Shader.leaves, "plants") { mainTexture = Draw() });
    public static PixelTexture Texture => (PixelTexture)Leaves.Value.mainTexture!;

    /// <summary>The atlas UV of a point in a cell, inset to avoid bleeding.</summary>
    public static Vector2 Uv(Leaf leaf, float u, float v) =>
        (new Vector2((int)leaf % Columns, (int)leaf / Columns) + new Vector2(0.012f) + new Vector2(u, 1 - v) * 0.976f) / Columns;

    /// <summary>The cell that contains an atlas UV.</summary>
    public static Leaf CellAt(Vector2 at) => (Leaf)((int)(at.X * Columns) + (int)(at.Y * Columns) * Columns);
    /// <summary>
    /// Undoes the vertical half of Uv: the bottom of a card lies at 0.988 of its cell and gives 0,
    /// the top at 0.012 and gives 1.
    /// </summary>
    public static float Height(Vector2 at) => 1 - (at.Y * Columns % 1 - 0.012f) / 0.976f;

    /// <summary>A tight quad around a cell's opaque pixels, from 0 to 1 in a card's vertex order. Transparent pixels cost as much overdraw as leaves.</summary>
    public static Vector2[] Outline(Leaf leaf) => Outlines.Value[(int)leaf];
    private static readonly Lazy<Vector2[][]> Outlines = new(() => Array.ConvertAll(Enum.GetValues<Leaf>(), static leaf => Enclose(Texture, leaf)));

    /// <summary>
    /// Records how far the opaque pixels reach in each row and each column, then lets Sides fit
    /// straight lines around those extents.
    /// </summary>
    private static Vector2[] Enclose(PixelTexture texture, Leaf leaf)
    {
        const int Rim = 4; // padding in pixels, for bleeding in lower mip levels
        float[] left = new float[Cell], right = new float[Cell], low = new float[Cell], high = new float[Cell];
        // Left and low start at 1, right and high stay at 0, so that a row or column without
        // opaque pixels puts no limit on the lines.
        foreach (var ends in new[] { left, low }) Array.Fill(ends, 1);
        for (var y = 0; y < Cell; y++)
            for (var x = 0; x < Cell; x++)
            {
                // Here y counts from the bottom of the cell but the texture's rows from the top,
                // hence the subtraction. Alpha is the top byte, and pixels below 90 of 255 count
                // as empty.
                if (texture.Pixels[((int)leaf / Columns * Cell + Cell - 1 - y) * texture.width + (int)leaf % Columns * Cell + x] >> 24 < 90) continue;
                float u = (float)x / Cell, v = (float)y / Cell, rim = (float)Rim / Cell;
                (left[y], right[y]) = (MathF.Min(left[y], u - rim), MathF.Max(right[y], u + rim));
                (low[x], high[x]) = (MathF.Min(low[x], v - rim), MathF.Max(high[x], v + rim));
            }
        // Fits slanted edges either left and right or top and bottom, whichever leaves less area.
        var (upright, width) = Sides(left, right);
        var (lying, height) = Sides(low, high);
        // Both forms list the corners as lower left, upper left, upper right, lower right.
        // FoliageBuilder depends on this order for its triangles and when it trims the foot of a
        // billboard.
        return width < height ? [new(upright.A, 0), new(upright.B, 1), new(upright.D, 1), new(upright.C, 0)]
            : [new(0, lying.A), new(0, lying.C), new(1, lying.D), new(1, lying.B)];
    }

    /// <summary>The tightest pair of bounding lines, by their start and end.</summary>
    private static ((float A, float B, float C, float D) Lines, float Area) Sides(float[] first, float[] last)
    {
        var (a, b) = Line(first);
        // The far side is mirrored so that Line can treat it as a near side; 1 - c and 1 - d
        // mirror the result back.
        var (c, d) = Line(Array.ConvertAll(last, static end => 1 - end));
        // The area is twice the true one, which doesn't matter for a comparison. Lines from 0.1 to
        // 0.3 on both sides give 2 - 0.8 = 1.2 for a shape that covers 0.6.
        return ((a, b, 1 - c, 1 - d), 2 - a - b - c - d);

        static (float Begin, float End) Line(float[] ends)
        {
            (float Begin, float End) best = default;
            // Tries 65 end points and pushes the start as far in as each allows. If pixels come so
            // close to the border that the rim passes it, no start is valid and the line stays at
            // 0, the cell's own edge.
            for (var end = 0f; end <= 1; end += 1 / 64f)
            {
                var begin = 1f;
                // Solves begin * (1 - t) + end * t <= ends[i] for begin, with t = i / Cell. As i
                // stops short of Cell, the divisor doesn't reach zero.
                for (var i = 0; i < Cell; i++) begin = MathF.Min(begin, (ends[i] - end * i / Cell) / (1 - (float)i / Cell));
                if (begin >= 0 && begin + end > best.Begin + best.End) best = (begin, end);
            }
            return best;
        }
    }

    private static PixelTexture Draw()
    {
        var pixels = new uint[Cell * Cell * Columns * Columns];
        // The cells can be painted in parallel without a lock, since each has its own canvas and
        // random numbers and writes to its own block of pixels. The seed comes from the kind, so
        // the picture doesn't depend on the order of threads, and pairs like Broad and Broad2
        // differ although they share their code.
        Parallel.ForEach(Enum.GetValues<Leaf>(), leaf =>
        {
            var canvas = new LeafCanvas(Cell, (int)leaf + 1);
            Paint(leaf, canvas);
            canvas.CopyTo(pixels, (int)leaf % Columns * Cell, (int)leaf / Columns * Cell, Cell * Columns);
        });
        return new PixelTexture(Cell * Columns, Cell * Columns, pixels) { name = "plants", filter = TextureFilter.NearestMip };
    }

    // Colours are for full sun; each plant's tint and shading are in its vertices.
    private static void Paint(Leaf leaf, LeafCanvas c)
    {
        Vector3 green = new(0.45f, 0.50f, 0.31f), deep = new(0.21f, 0.26f, 0.16f), wood = new(0.42f, 0.34f, 0.26f);
        switch (leaf)
        {
            case Leaf.Broad or Leaf.Broad2:
                for (var i = 0; i < 7; i++) c.Stroke(new(0.5f, 0.5f), Around(c, 0.34f), 0.008f, wood * 0.8f);
                for (var i = 0; i < 330; i++)
                {
                    // The square root spreads the leaves evenly over the disc instead of crowding
                    // them in the middle. At most 0.45 out plus half a leaf, 0.0425, they stay
                    // inside the cell.
                    var at = Around(c, 0.45f * MathF.Sqrt(c.Random()));
                    // Later leaves lie on top and are lighter, up to the 230th; the dark ones
                    // below give the clump depth.
                    c.Blade(at, c.Random() * MathF.Tau, 0.05f + 0.035f * c.Random(), 0.42f,
                        Vector3.Lerp(deep, green * (0.85f + 0.45f * c.Random()), MathF.Min(1, i / 230f)));
                }
                break;
            case Leaf.Needles or Leaf.Needles2: // a branch that hangs out to the right, its twigs thick with needles
                for (var side = 0; side < 26; side++)
                {
                    float along = side / 26f * 0.9f, reach = (0.47f - 0.40f * along) * (0.75f + 0.35f * c.Random()), sign = side % 2 == 0 ? 1 : -1;
                    Vector2 root = new(along, 0.5f), tip = root + new Vector2(0.13f, sign * reach);
                    for (var i = 0; i < 70; i++)
                    {
                        var part = c.Random();
                        var at = Vector2.Lerp(root, tip, part) + new Vector2(c.Random() - 0.5f, c.Random() - 0.5f) * 0.035f;
                        c.Blade(at, MathF.Atan2(sign, 0.5f) + (c.Random() - 0.5f) * 2, 0.055f, 0.26f,
                            Vector3.Lerp(deep * 0.8f, green, 0.15f + 0.35f * c.Random() + 0.4f * part * i / 70) * new Vector3(0.76f, 0.84f, 0.86f));
                    }
                }
                break;
            case Leaf.Grass or Leaf.Straw or Leaf.Weeds:
                var dry = leaf == Leaf.Straw;
                for (var i = 0; i < (dry ? 80 : 105); i++)
                {
                    // Stalks lean away from the middle and get shorter towards the sides, which
                    // rounds the tuft. Outer tips may pass the cell's border, where Cover cuts
                    // them off.
                    float x = 0.5f + (c.Random() - 0.5f) * 0.75f, lean = (x - 0.5f) * 0.45f + (c.Random() - 0.5f) * 0.25f,
                        tall = (0.45f + 0.5f * c.Random()) * (1 - MathF.Abs(x - 0.5f) * 0.7f);
                    var color = (dry ? new Vector3(0.80f, 0.70f, 0.42f) : green) * (0.55f + 0.55f * i / 105 + 0.15f * c.Random());
                    c.Stalk(new(x, 0), new(x + lean * 0.3f, tall * 0.6f), new(x + lean, tall), dry ? 0.006f : 0.011f, color);
                    if (dry && i % 2 == 0) c.Blade(new(x + lean, tall - 0.05f), MathF.PI / 2 - lean, 0.11f, 0.22f, color * 1.1f);
                    // Six blades 1.05 radians apart go once around the tip of every ninth stalk.
                    // Multiples of nine alternate between even and odd, and so do the two colours.
                    if (leaf == Leaf.Weeds && i % 9 == 0)
                        for (var k = 0; k < 6; k++)
                            c.Blade(new(x + lean, tall), k * 1.05f, 0.035f, 0.5f, i % 2 == 0 ? new(0.95f, 0.93f, 0.85f) : new(0.93f, 0.76f, 0.25f));
                }
                break;
            case Leaf.Maize:
                for (var plant = 0; plant < 5; plant++)
                {
                    float x = 0.14f + plant * 0.18f + c.Random() * 0.04f, top = 0.86f + 0.12f * c.Random();
                    c.Stalk(new(x, 0), new(x, top / 2), new(x, top), 0.013f, green * 0.85f);
                    for (var i = 0; i < 10; i++)
                    {
                        float y = 0.1f + i * 0.075f, sign = i % 2 == 0 ? 1 : -1, reach = 0.15f + 0.06f * c.Random();
                        // The control point is much higher than the tip, so the leaf arcs up by
                        // about 0.096 and droops again to 0.04 above its root.
                        c.Stalk(new(x, y), new(x + sign * reach * 0.6f, y + 0.17f), new(x + sign * reach, y + 0.04f), 0.014f,
                            green * (0.7f + 0.05f * i + 0.2f * c.Random()));
                    }
                    for (var i = 0; i < 5; i++)
                        c.Stalk(new(x, top - 0.03f), new(x, top), new(x + (i - 2) * 0.02f, MathF.Min(0.99f, top + 0.05f)), 0.004f,
                            new(0.78f, 0.68f, 0.4f));
                }
                break;
            case Leaf.Bush:
                // The crown reaches down to 0.40 - 0.42, just below the cell, so the bush meets
                // the ground without a gap.
                Crown(c, new(0.5f, 0.40f), new(0.47f, 0.42f), 900, 0.045f, deep, green);
                break;
            case Leaf.BroadTree or Leaf.BroadTree2:
                // Grey, since the leaves' autumn colours are laid over it, too.
                c.Stalk(new(0.5f, 0), new(0.5f, 0.2f), new(0.48f, 0.5f), 0.028f, new(0.23f, 0.25f, 0.26f));
                for (var i = 0; i < 9; i++)
                {
                    var angle = i * 0.7f + c.Random();
                    var at = new Vector2(0.5f + 0.25f * MathF.Cos(angle), 0.58f + 0.2f * MathF.Sin(angle));
                    Crown(c, at, new Vector2(0.2f, 0.17f) * (0.8f + 0.4f * c.Random()), 460, 0.02f, deep * 0.9f, green);
                }
                // Painted last, to cover the middle where the nine outer crowns meet.
                Crown(c, new(0.5f, 0.66f), new(0.28f, 0.25f), 840, 0.02f, deep, green * 1.05f);
                break;
            case Leaf.Fir or Leaf.Fir2:
                Fir(c, 0.5f, 0.94f, 0.33f, 1500, deep, green, wood);
                break;
            case Leaf.FirWood: // a distant forest edge
                // Works from back to front: later trees tend to be shorter and are lighter, so
                // those behind show above them.
                for (var i = 0; i < 22; i++)
                    Fir(c, 0.08f + 0.84f * c.Random(), (0.95f - i * 0.018f) * (0.75f + 0.25f * c.Random()), 0.12f, 420,
                        deep * (0.65f + 0.35f * i / 22), green * (0.7f + 0.3f * i / 22), wood);
                break;
            case Leaf.BroadWood:
                for (var i = 0; i < 24; i++)
                {
                    float low = i / 24f, y = 0.72f - 0.5f * low + 0.12f * c.Random();
                    Crown(c, new(0.13f + 0.74f * c.Random(), y), new Vector2(0.13f, 0.14f) * (0.7f + 0.5f * c.Random()), 190, 0.026f,
                        deep * (0.7f + 0.3f * low),
                        green * (0.8f + 0.2f * low));
                }
                break;
            case Leaf.Bark:
                for (var i = 0; i < 900; i++)
                {
                    float x = c.Random(), y = c.Random() * 1.3f - 0.2f;
                    // Must come before the first stalk, since it overwrites the whole canvas. It
                    // also makes the cell opaque throughout, so bark has no holes.
                    if (i == 0) c.Fill(wood * 0.75f);
                    c.Stalk(new(x, y), new(x + 0.02f * (c.Random() - 0.5f), y + 0.08f), new(x + 0.03f * (c.Random() - 0.5f), y + 0.2f),
                        0.004f + 0.008f * c.Random(),
                        wood * (0.55f + 0.75f * c.Random()));
                }
                break;
        }
    }

    private static void Fir(LeafCanvas c, float x, float top, float width, int needles, Vector3 deep, Vector3 green, Vector3 wood)
    {
        c.Stalk(new(x, 0), new(x, top / 2), new(x, top * 0.97f), 0.05f * width, wood * 0.6f);
        for (var i = 0; i < needles; i++)
        {
            // Needles go from the foot to the tip in about eleven tiers, each a sawtooth that
            // scales the width between 0.72 and 0.92. The random product gathers needles near the
            // trunk, and the 0.004 keeps the tip from shrinking to nothing.
            float part = 0.07f + 0.93f * MathF.Pow((float)i / needles, 0.9f), tier = 0.72f + 0.28f * MathF.Abs(part * 11 % 1 - 0.3f),
                wide = (1 - part) * width * tier + 0.004f, side = (c.Random() * 2 - 1) * MathF.Sqrt(c.Random());
            // Young shoots point up and form the tip.
            float hang = 0.5f - 2 * MathF.Pow(part, 9), length = (0.03f + 0.045f * width) * (1 - 0.5f * MathF.Pow(part, 5));
            // The two sides mirror each other: low needles point 0.5 radians below the horizontal,
            // while at the top hang is nearly -1.5, so they stand almost upright.
            c.Blade(new(x + side * wide, part * top - MathF.Abs(side) * 0.03f * (1 - part)), side < 0 ? MathF.PI + hang : -hang, length, 0.35f,
                Vector3.Lerp(deep, green, Math.Clamp(0.1f + 0.45f * c.Random() + 0.2f * side, 0, 1)) * new Vector3(0.74f, 0.84f, 0.88f));
        }
    }

    /// <summary>A round mass of leaves, lit from above.</summary>
    private static void Crown(LeafCanvas c, Vector2 middle, Vector2 size, int leaves, float leaf, Vector3 dark, Vector3 light)
    {
        for (var i = 0; i < leaves; i++)
        {
            float angle = c.Random() * MathF.Tau, outward = MathF.Sqrt(c.Random());
            var offset = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * outward;
            // Height in the crown counts most, then chance, then order, so that leaves painted
            // later, in front, are lighter.
            var shine = Math.Clamp(0.35f + 0.45f * offset.Y + 0.5f * (c.Random() - 0.5f) + 0.25f * i / leaves, 0, 1);
            c.Blade(middle + offset * size, c.Random() * MathF.Tau, leaf * (0.8f + 0.5f * c.Random()), 0.5f, Vector3.Lerp(dark, light, shine));
        }
    }

    private static Vector2 Around(LeafCanvas c, float reach)
    {
        var (sine, cosine) = MathF.SinCos(c.Random() * MathF.Tau);
        return new(0.5f + cosine * reach, 0.5f + sine * reach);
    }
}

/// <summary>A square canvas for painting foliage: 0 to 1, y up.</summary>
internal sealed class LeafCanvas(int size, int seed)
{
    /// <summary>
    /// Colour with coverage in W, the bottom row first.
    /// </summary>
    private readonly Vector4[] paint = new Vector4[size * size];
    /// <summary>
    /// One generator per canvas, as Random isn't safe to share between threads. An extra draw
    /// anywhere in Paint changes everything painted after it in the same cell, but no other cell.
    /// </summary>
    private readonly Random random = new(seed);

    public float Random() => random.NextSingle();

    public void Fill(Vector3 color) => Array.Fill(paint, new(color, 1));

    /// <summary>A pointed leaf, lighter on one half.</summary>
    public void Blade(Vector2 middle, float turn, float length, float width, Vector3 color)
    {
        var (sine, cosine) = MathF.SinCos(turn);
        Cover(middle, length / 2 + 0.01f, at =>
        {
            // Position in the leaf's own axes, where its ends lie at u = -1 and 1. Width is a
            // fraction of the length, not a size on the canvas.
            float u = (at.X * cosine + at.Y * sine) / (length / 2), v = (at.Y * cosine - at.X * sine) / (length / 2 * width);
            var inside = 1 - u * u - MathF.Abs(v) * (1 + 0.3f * MathF.Abs(u));
            // Coverage is 0.4 on the outline and rises faster the larger the leaf is in pixels. At
            // length 0.08 and width 0.42 the factor is 3.4, so it is full from inside = 0.17; tiny
            // leaves stay soft.
            return new(color * (v > 0 ? 1.08f : 0.9f), Math.Clamp(inside * length * width * size * 0.4f + 0.4f, 0, 1));
        });
    }

    /// <summary>
    /// With the control point halfway, the curve becomes a straight line.
    /// </summary>
    public void Stroke(Vector2 from, Vector2 to, float width, Vector3 color) => Stalk(from, (from + to) / 2, to, width, color);

    /// <summary>A tapering quadratic curve.</summary>
    public void Stalk(Vector2 from, Vector2 over, Vector2 to, float width, Vector3 color)
    {
        // Places discs about a pixel apart. The extra 3 avoids a division by zero when both ends
        // coincide.
        var steps = (int)(Vector2.Distance(from, to) * size) + 3;
        for (var i = 0; i <= steps; i++)
        {
            var t = (float)i / steps;
            var at = Vector2.Lerp(Vector2.Lerp(from, over, t), Vector2.Lerp(over, to, t), t);
            // Width is a diameter that tapers to a quarter; the constant adds 0.3 pixels in a 256
            // pixel cell, so thin tips don't break up.
            var radius = width * (1 - 0.75f * t) * 0.5f + 0.0012f;
            Cover(at, radius + 0.005f, away => new(color * (0.8f + 0.3f * t), Math.Clamp((radius - away.Length()) * size + 0.5f, 0, 1)));
        }
    }

    private void Cover(Vector2 middle, float reach, Func<Vector2, Vector4> color)
    {
        // The box is clipped to the canvas, so callers may paint across its border. Color runs for
        // each pixel in it, so a needlessly large reach costs time.
        for (var y = Math.Max(0, (int)((middle.Y - reach) * size)); y <= Math.Min(size - 1, (int)((middle.Y + reach) * size)); y++)
            for (var x = Math.Max(0, (int)((middle.X - reach) * size)); x <= Math.Min(size - 1, (int)((middle.X + reach) * size)); x++)
            {
                var c = color(new Vector2(x + 0.5f, y + 0.5f) / size - middle);
                if (c.W <= 0) continue;
                ref var below = ref paint[y * size + x];
                // An empty pixel takes the new colour whole, or the black of the blank canvas
                // would mix in. Coverage is the larger of the two, not their sum, so soft edges
                // stay soft: 0.4 over 0.4 remains 0.4.
                below = new(Vector3.Lerp(new(below.X, below.Y, below.Z), new(c.X, c.Y, c.Z), below.W == 0 ? 1 : c.W), MathF.Max(below.W, c.W));
            }
    }

    /// <summary>Transparent pixels take the mean leaf colour, so that filtering leaves no dark fringe.</summary>
    public void CopyTo(uint[] pixels, int left, int top, int width)
    {
        Vector3 sum = default;
        float count = 0;
        foreach (var p in paint) (sum, count) = (sum + new Vector3(p.X, p.Y, p.Z) * p.W, count + p.W);
        // The lower limit of 1 keeps an empty canvas from dividing by zero.
        var mean = sum / MathF.Max(count, 1);
        for (var y = 0; y < size; y++)
            for (var x = 0; x < size; x++)
            {
                var p = paint[(size - 1 - y) * size + x];
                // From a coverage of a third a pixel keeps its own colour; at 0.1 it takes 70% of
                // the mean. The clamp matters, since lightened colours can pass 1 and would spill
                // into the next channel when packed.
                var c = Vector3.Clamp(Vector3.Lerp(mean, new(p.X, p.Y, p.Z), MathF.Min(1, p.W * 3)), Vector3.Zero, Vector3.One) * 255;
                pixels[(top + y) * width + left + x] = (uint)c.X | (uint)c.Y << 8 | (uint)c.Z << 16 | (uint)(p.W * 255) << 24;
            }
    }
}
