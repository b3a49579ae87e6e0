using System.Numerics;
using System.Runtime.InteropServices;

namespace Tolerance.Engine;

[StructLayout(LayoutKind.Sequential)]
internal struct SpriteVertex
{
    public Vector3 Place;
    public Vector2 Uv;
    public Vector4 Light; // what it shines or throws back, and how much of what is behind it covers
}

/// <summary>Something made of flat, see-through pictures that is laid out anew for every camera.</summary>
public abstract class SpriteRenderer : Renderer
{
    /// <summary>Its own picture; without one it uses the common small ones.</summary>
    public Texture? texture;

    internal abstract void Write(SpriteList list);

    protected SpriteRenderer() => castShadows = false;
}

/// <summary>Collects the sprites of one picture.</summary>
internal sealed class SpriteList
{
    public SpriteVertex[] Vertices = new SpriteVertex[1024];
    public int[] Indices = new int[1536];
    public int VertexCount { get; private set; }
    public int IndexCount { get; private set; }

    /// <summary>The camera that looks, and the light where the present sprites are.</summary>
    public Vector3 Eye, Right, Up, Forward, Around;

    public void Clear() => VertexCount = IndexCount = 0;

    /// <param name="right">From its middle to its right edge.</param>
    /// <param name="glow">1 shines on top of what is behind, 0 covers it.</param>
    public void Quad(Vector3 middle, Vector3 right, Vector3 up, SpritePicture picture, Color color, float gain, float glow, bool lit)
    {
        const float Size = 1f / SpritePictures.Across;
        var rim = picture == SpritePicture.Solid ? Size / 2 : Size / 128;
        var (x, y) = ((int)picture % SpritePictures.Across * Size, (int)picture / SpritePictures.Across * Size);
        Quad(middle, right, up, new(x + rim, y + rim), new(x + Size - rim, y + Size - rim), color, gain, glow, lit);
    }

    public void Quad(Vector3 middle, Vector3 right, Vector3 up, Vector2 from, Vector2 to, Color color, float gain, float glow, bool lit)
    {
        var light = Shade(color, gain, glow, lit);
        var first = Reserve(4, 6);
        Vertices[first] = new() { Place = middle - right + up, Uv = from, Light = light };
        Vertices[first + 1] = new() { Place = middle + right + up, Uv = new(to.X, from.Y), Light = light };
        Vertices[first + 2] = new() { Place = middle + right - up, Uv = to, Light = light };
        Vertices[first + 3] = new() { Place = middle - right - up, Uv = new(from.X, to.Y), Light = light };
        Join(first, first + 1, first + 2, first + 3);
    }

    /// <summary>A band through points that turns its broad side to the camera.</summary>
    public void Ribbon(ReadOnlySpan<Vector3> points, float startWidth, float endWidth, Color start, Color end, float gain, float glow)
    {
        if (points.Length < 2) return;
        const float Size = 1f / SpritePictures.Across;
        var band = new Vector2((int)SpritePicture.Band % SpritePictures.Across + 0.5f, (int)SpritePicture.Band / SpritePictures.Across) * Size;
        var first = Reserve(points.Length * 2, (points.Length - 1) * 6);
        for (var i = 0; i < points.Length; i++)
        {
            var along = points[Math.Min(i + 1, points.Length - 1)] - points[Math.Max(i - 1, 0)];
            var side = Vector3.Cross(along, points[i] - Eye);
            var t = i / (points.Length - 1f);
            side = side.LengthSquared() > 1e-12f ? Vector3.Normalize(side) * float.Lerp(startWidth, endWidth, t) / 2 : Vector3.Zero;
            var light = Shade(Color.Lerp(start, end, t), gain, glow, lit: false);
            Vertices[first + i * 2] = new() { Place = points[i] + side, Uv = band, Light = light };
            Vertices[first + i * 2 + 1] = new() { Place = points[i] - side, Uv = band with { Y = band.Y + Size }, Light = light };
            if (i > 0) Join(first + i * 2 - 2, first + i * 2, first + i * 2 + 1, first + i * 2 - 1);
        }
    }

    private Vector4 Shade(Color color, float gain, float glow, bool lit)
    {
        var light = new Vector3(color.r * color.r, color.g * color.g, color.b * color.b) * (gain * color.a);
        return new(lit ? light * Around : light, color.a * (1 - glow));
    }

    private int Reserve(int vertices, int indices)
    {
        var first = VertexCount;
        VertexCount += vertices;
        if (VertexCount > Vertices.Length) Array.Resize(ref Vertices, VertexCount * 2);
        if (IndexCount + indices > Indices.Length) Array.Resize(ref Indices, (IndexCount + indices) * 2);
        return first;
    }

    private void Join(int a, int b, int c, int d)
    {
        Indices[IndexCount++] = a; Indices[IndexCount++] = b; Indices[IndexCount++] = c;
        Indices[IndexCount++] = a; Indices[IndexCount++] = c; Indices[IndexCount++] = d;
    }
}
