using System.Numerics;
using System.Runtime.InteropServices;

namespace Tolerance.Engine;

[StructLayout(LayoutKind.Sequential)]
internal struct SpriteVertex
{
    public Vector3 Position;
    public Vector2 Uv;
    public Vector4 Color; // premultiplied HDR colour; alpha 0 is additive
}

/// <summary>Base of renderers whose transparent quads are rebuilt for each camera.</summary>
public abstract class SpriteRenderer : Renderer
{
    /// <summary>Null uses the built-in atlas.</summary>
    public Texture? texture;

    internal abstract void Write(SpriteBatch list);

    protected SpriteRenderer() => castShadows = false;
}

/// <summary>Collects one view's sprites into a single vertex buffer.</summary>
internal sealed class SpriteBatch
{
    public SpriteVertex[] Vertices = new SpriteVertex[1024];
    public int[] Indices = new int[1536];
    public int VertexCount { get; private set; }
    public int IndexCount { get; private set; }

    /// <summary>The camera's position and axes, and the ambient light at the current renderer.</summary>
    public Vector3 Eye, Right, Up, Forward, Ambient;
    /// <summary>In metres, at a distance of one metre.</summary>
    public float PixelAtOne;

    public float PixelSize(Vector3 at) => PixelAtOne * MathF.Max(Vector3.Dot(at - Eye, Forward), 0);

    public void Clear() => VertexCount = IndexCount = 0;

    /// <param name="right">From the centre to the right edge.</param>
    /// <param name="additive">1 for additive blending, 0 for alpha blending.</param>
    public void Quad(Vector3 center, Vector3 right, Vector3 up, SpriteShape shape, Color color, float gain, float additive, bool lit)
    {
        const float Size = 1f / SpriteAtlas.Columns;
        var inset = shape == SpriteShape.Solid ? Size / 2 : Size / 128;
        var (x, y) = ((int)shape % SpriteAtlas.Columns * Size, (int)shape / SpriteAtlas.Columns * Size);
        Quad(center, right, up, new(x + inset, y + inset), new(x + Size - inset, y + Size - inset), color, gain, additive, lit);
    }

    public void Quad(Vector3 center, Vector3 right, Vector3 up, Vector2 from, Vector2 to, Color color, float gain, float additive, bool lit)
    {
        var light = Shade(color, gain, additive, lit);
        var first = Reserve(4, 6);
        Vertices[first] = new() { Position = center - right + up, Uv = from, Color = light };
        Vertices[first + 1] = new() { Position = center + right + up, Uv = new(to.X, from.Y), Color = light };
        Vertices[first + 2] = new() { Position = center + right - up, Uv = to, Color = light };
        Vertices[first + 3] = new() { Position = center - right - up, Uv = new(from.X, to.Y), Color = light };
        AddQuadIndices(first, first + 1, first + 2, first + 3);
    }

    /// <summary>A glowing, camera-facing strip through the points.</summary>
    public void Ribbon(ReadOnlySpan<Vector3> points, float startWidth, float endWidth, Color start, Color end, float gain)
    {
        if (points.Length < 2) return;
        const float Size = 1f / SpriteAtlas.Columns;
        var band = new Vector2((int)SpriteShape.Band % SpriteAtlas.Columns + 0.5f, (int)SpriteShape.Band / SpriteAtlas.Columns) * Size;
        var first = Reserve(points.Length * 2, (points.Length - 1) * 6);
        for (var i = 0; i < points.Length; i++)
        {
            var along = points[Math.Min(i + 1, points.Length - 1)] - points[Math.Max(i - 1, 0)];
            var side = Vector3.Cross(along, points[i] - Eye);
            var t = i / (points.Length - 1f);
            side = side.LengthSquared() > 1e-12f ? Vector3.Normalize(side) * float.Lerp(startWidth, endWidth, t) / 2 : Vector3.Zero;
            var light = Shade(Color.Lerp(start, end, t), gain, additive: 1, lit: false);
            Vertices[first + i * 2] = new() { Position = points[i] + side, Uv = band, Color = light };
            Vertices[first + i * 2 + 1] = new() { Position = points[i] - side, Uv = band with { Y = band.Y + Size }, Color = light };
            if (i > 0) AddQuadIndices(first + i * 2 - 2, first + i * 2, first + i * 2 + 1, first + i * 2 - 1);
        }
    }

    private Vector4 Shade(Color color, float gain, float additive, bool lit)
    {
        var light = new Vector3(color.r * color.r, color.g * color.g, color.b * color.b) * (gain * color.a);
        return new(lit ? light * Ambient : light, color.a * (1 - additive));
    }

    private int Reserve(int vertices, int indices)
    {
        var first = VertexCount;
        VertexCount += vertices;
        if (VertexCount > Vertices.Length) Array.Resize(ref Vertices, VertexCount * 2);
        if (IndexCount + indices > Indices.Length) Array.Resize(ref Indices, (IndexCount + indices) * 2);
        return first;
    }

    private void AddQuadIndices(int a, int b, int c, int d)
    {
        Indices[IndexCount++] = a; Indices[IndexCount++] = b; Indices[IndexCount++] = c;
        Indices[IndexCount++] = a; Indices[IndexCount++] = c; Indices[IndexCount++] = d;
    }
}
