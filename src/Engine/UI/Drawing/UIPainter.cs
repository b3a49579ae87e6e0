using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>
/// Tessellates antialiased shapes into a draw list. Shapes are given in an element's local space (y up) and emitted in window pixels; axis-aligned rectangles
/// snap to whole pixels for crisp edges.
/// </summary>
public sealed class UIPainter
{
    private const int MaxVertices = 12;
    private readonly Vector2[] corners = new Vector2[MaxVertices], uvs = new Vector2[MaxVertices],
        inner = new Vector2[MaxVertices], outer = new Vector2[MaxVertices];
    private readonly uint[] colors = new uint[MaxVertices];
    private Matrix4x4 matrix;

    internal DrawList List { get; } = new();
    internal float Alpha { get; set; } = 1;
    internal PixelRect Scissor { get; set; }
    internal float Detail { get; set; } = 1;
    /// <summary>The matrix from world space to the target, and the y coordinate of the target's top edge.</summary>
    internal (Matrix4x4 FromWorld, float Top) Target { get; set; } = (Matrix4x4.Identity, 0);
    /// <summary>Window pixels per unit of the element.</summary>
    public float Scale { get; private set; }
    public bool IsAxisAligned { get; private set; }

    internal void SetElement(RectTransform element)
    {
        matrix = element.localToWorld * Target.FromWorld;
        IsAxisAligned = MathF.Abs(matrix.M12) < 1e-5f && MathF.Abs(matrix.M21) < 1e-5f;
        Scale = new Vector2(matrix.M21, matrix.M22).Length();
    }

    /// <summary>From the element's space to window pixels, y down.</summary>
    public Vector2 ToPixels(Vector2 local)
    {
        Vector3 world = Vector3.Transform(new Vector3(local, 0), matrix);
        return new(world.X, Target.Top - world.Y);
    }

    /// <summary>A length in whole pixels, at least one.</summary>
    public float WholePixels(float units) => MathF.Max(1, MathF.Round(units * Scale));

    public void Rectangle(Rect rect, Color color) => Plate(rect, 0, color);

    /// <summary>A rectangle whose lower right corner is cut.</summary>
    public void Plate(Rect rect, float cut, Color color, Texture? texture = null, Vector2 uvMin = default, Vector2 uvMax = default)
    {
        // A bar at zero or a shape shrunk to nothing must not leave the pixel that thin lines are widened to.
        if (color.a * Alpha <= 0 || rect.Width * Scale <= 0 || rect.Height * Scale <= 0) return;
        int count = Outline(rect, cut, corners);
        uint rgba = PackColor(color);
        for (int i = 0; i < count; i++)
        {
            colors[i] = rgba;
            uvs[i] = texture is null ? GlyphAtlas.White : Map(corners[i], corners[0], corners[count == 5 ? 4 : 2], uvMin, uvMax, corners, count);
        }
        Fill(count, texture ?? GlyphAtlas.Texture);
    }

    /// <summary>An outline inside a plate's edge; a negative distance puts it outside.</summary>
    public void PlateEdge(Rect rect, float cut, float width, Color color, float distance = 0)
    {
        if (color.a * Alpha <= 0) return;
        int count = Outline(rect, cut, corners);
        float line = WholePixels(width), start = distance == 0 ? 0 : MathF.Round(distance * Scale);
        uint rgba = PackColor(color), clear = rgba & 0xFFFFFF;
        List.Begin(GlyphAtlas.Texture, Scissor, Detail);
        int first = List.AddVertices(count * 4);
        Ring(0, start - 0.5f, clear);
        Ring(1, start + 0.5f, rgba);
        Ring(2, start + line - 0.5f, rgba);
        Ring(3, start + line + 0.5f, clear);
        for (int ring = 0; ring < 3; ring++)
            for (int i = 0; i < count; i++)
            {
                int a = first + ring * count + i, b = first + ring * count + (i + 1) % count;
                List.Quad(a, b, b + count, a + count);
            }

        void Ring(int ring, float inset, uint shade)
        {
            Inset(count, inset, inner);
            for (int i = 0; i < count; i++) List.Vertices[first + ring * count + i] = new(inner[i], GlyphAtlas.White, shade);
        }
    }

    /// <summary>A convex polygon of up to twelve vertices.</summary>
    public void Polygon(ReadOnlySpan<Vector2> points, Color color)
    {
        uint rgba = PackColor(color);
        for (int i = 0; i < points.Length; i++) (corners[i], uvs[i], colors[i]) = (ToPixels(points[i]), GlyphAtlas.White, rgba);
        Fill(points.Length, GlyphAtlas.Texture);
    }

    /// <summary>A triangle fan with a radial gradient; it may be concave. Up to twelve points, clockwise.</summary>
    public void Star(Vector2 middle, ReadOnlySpan<Vector2> rim, Color inside, Color outside)
    {
        uint rgba = PackColor(outside);
        for (int i = 0; i < rim.Length; i++) corners[i] = ToPixels(rim[i]);
        List.Begin(GlyphAtlas.Texture, Scissor, Detail);
        int first = List.AddVertices(rim.Length * 2 + 1), center = first + rim.Length * 2;
        Inset(rim.Length, 0.5f, inner);
        Inset(rim.Length, -0.5f, outer);
        List.Vertices[center] = new(ToPixels(middle), GlyphAtlas.White, PackColor(inside));
        for (int i = 0; i < rim.Length; i++)
        {
            int next = (i + 1) % rim.Length;
            List.Vertices[first + i] = new(inner[i], GlyphAtlas.White, rgba);
            List.Vertices[first + rim.Length + i] = new(outer[i], GlyphAtlas.White, rgba & 0xFFFFFF);
            List.Triangle(center, first + i, first + next);
            List.Quad(first + rim.Length + i, first + rim.Length + next, first + next, first + i);
        }
    }

    /// <summary>Draws an atlas entry at one texel per pixel.</summary>
    internal void AtlasQuad(AtlasEntry entry, Vector2 at, Color color)
    {
        if (entry.IsEmpty) return;
        Vector2 min = at + new Vector2(entry.Left, entry.Top), size = new(entry.Width, entry.Height);
        Quad(min, min + size with { Y = 0 }, min + size, min + size with { X = 0 }, entry.UvMin, entry.UvMax, PackColor(color), GlyphAtlas.Texture);
    }

    /// <summary>Four corners in window pixels, clockwise from the upper left one.</summary>
    internal void Quad(Vector2 a, Vector2 b, Vector2 c, Vector2 d, Vector2 uvMin, Vector2 uvMax, uint rgba, Texture texture)
    {
        List.Begin(texture, Scissor, Detail);
        int first = List.AddVertices(4);
        Span<UIVertex> v = List.Vertices.AsSpan(first, 4);
        v[0] = new(a, uvMin, rgba);
        v[1] = new(b, new(uvMax.X, uvMin.Y), rgba);
        v[2] = new(c, uvMax, rgba);
        v[3] = new(d, new(uvMin.X, uvMax.Y), rgba);
        List.Quad(first, first + 1, first + 2, first + 3);
    }

    internal uint PackColor(Color color) => color.WithAlpha(color.a * Alpha).ToRgba32();

    /// <summary>The plate's corners in pixels, clockwise as seen from the upper left one.</summary>
    private int Outline(Rect rect, float cut, Vector2[] into)
    {
        Vector2 a = ToPixels(new(rect.Min.X, rect.Max.Y)), b = ToPixels(rect.Max), c = ToPixels(new(rect.Max.X, rect.Min.Y)), d = ToPixels(rect.Min);
        if (IsAxisAligned)
        {
            Vector2 size = c - a;
            a = Round(a);
            c = new(End(a.X, c.X, size.X), End(a.Y, c.Y, size.Y));
            (b, d) = (new(c.X, a.Y), new(a.X, c.Y));
        }
        (into[0], into[1]) = (a, b);
        float cutPixels = MathF.Min(cut * Scale, MathF.Min((b - a).Length(), (d - a).Length()));
        if (cutPixels < 0.5f) { (into[2], into[3]) = (c, d); return 4; }
        into[2] = c + Vector2.Normalize(b - c) * cutPixels;
        into[3] = c + Vector2.Normalize(d - c) * cutPixels;
        into[4] = d;
        return 5;
        static Vector2 Round(Vector2 v) => new(MathF.Floor(v.X + 0.5f), MathF.Floor(v.Y + 0.5f));
        // Thin lines keep a constant thickness; larger shapes snap both edges, so that neighbours meet without gaps.
        static float End(float from, float to, float size) => size < 4 ? from + MathF.Max(1, MathF.Round(size)) : MathF.Floor(to + 0.5f);
    }

    private static Vector2 Map(Vector2 point, Vector2 upperLeft, Vector2 other, Vector2 uvMin, Vector2 uvMax, Vector2[] corners, int count)
    {
        Vector2 across = corners[1] - upperLeft, down = (count == 5 ? other : corners[3]) - upperLeft, from = point - upperLeft;
        return uvMin + (uvMax - uvMin) * new Vector2(Vector2.Dot(from, across) / across.LengthSquared(), Vector2.Dot(from, down) / down.LengthSquared());
    }

    /// <summary>Fills the prepared polygon, with a one-pixel antialiasing fringe centred on its edge.</summary>
    private void Fill(int count, Texture texture)
    {
        List.Begin(texture, Scissor, Detail);
        int first = List.AddVertices(count * 2);
        Inset(count, 0.5f, inner);
        Inset(count, -0.5f, outer);
        for (int i = 0; i < count; i++)
        {
            List.Vertices[first + i] = new(inner[i], uvs[i], colors[i]);
            List.Vertices[first + count + i] = new(outer[i], uvs[i], colors[i] & 0xFFFFFF);
        }
        for (int i = 2; i < count; i++) List.Triangle(first, first + i - 1, first + i);
        for (int i = 0; i < count; i++)
        {
            int next = (i + 1) % count;
            List.Quad(first + count + i, first + count + next, first + next, first + i);
        }
    }

    /// <summary>Moves every side of the shape inwards by a distance in pixels.</summary>
    private void Inset(int count, float distance, Vector2[] into)
    {
        for (int i = 0; i < count; i++)
        {
            Vector2 point = corners[i], before = Normal(corners[(i + count - 1) % count], point), after = Normal(point, corners[(i + 1) % count]);
            Vector2 both = before + after;
            float length = both.LengthSquared();
            into[i] = length < 1e-4f ? point + before * distance : point + both * (2 * distance / length);
        }
        // Clockwise with y down: the inward normal is to the right of the edge.
        static Vector2 Normal(Vector2 from, Vector2 to)
        {
            Vector2 edge = to - from;
            float length = edge.Length();
            return length < 1e-6f ? Vector2.Zero : new Vector2(-edge.Y, edge.X) / length;
        }
    }
}
