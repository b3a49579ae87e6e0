using System.Numerics;
using System.Runtime.InteropServices;

namespace Tolerance.Engine;

/// <summary>A vertex of the UI.</summary>
/// <param name="position">Window pixels, y down.</param>
/// <param name="uv">0 to 1.</param>
/// <param name="color">sRGB with straight alpha, red in the lowest byte.</param>
[StructLayout(LayoutKind.Sequential)]
public struct UIVertex(Vector2 position, Vector2 uv, uint color)
{
    public Vector2 position = position, uv = uv;
    public uint color = color;
}

/// <summary>A rectangle in window pixels, y down; right and bottom are exclusive.</summary>
public readonly record struct PixelRect(int Left, int Top, int Right, int Bottom)
{
    public static readonly PixelRect Everything = new(0, 0, int.MaxValue, int.MaxValue);
    public bool IsEmpty => Right <= Left || Bottom <= Top;
    public PixelRect Intersect(PixelRect other) =>
        new(Math.Max(Left, other.Left), Math.Max(Top, other.Top), Math.Min(Right, other.Right), Math.Min(Bottom, other.Bottom));
}

/// <summary>One draw call: a run of triangles with one texture (null for plain colour) and one scissor rectangle.</summary>
/// <param name="Detail">1 for the texture's colours, 0 for its alpha silhouette only.</param>
public record struct DrawCommand(Texture? Texture, PixelRect Scissor, float Detail, int FirstIndex, int IndexCount);

/// <summary>
/// The batched 2D geometry of one canvas, in painting order. It is blended over the scene, and uploaded again only when <see cref="Version"/> changes.
/// </summary>
public sealed class DrawList
{
    public UIVertex[] Vertices = new UIVertex[256];
    public int[] Indices = new int[512];
    public readonly List<DrawCommand> Commands = [];
    public int VertexCount { get; private set; }
    public int IndexCount { get; private set; }
    public int Version { get; private set; }
    /// <summary>For a world-space canvas, the transform from its pixels to clip space; null for a screen overlay.</summary>
    public Matrix4x4? ToClip { get; set; }

    public void Clear()
    {
        VertexCount = IndexCount = 0;
        Commands.Clear();
        Version++;
    }

    /// <summary>Reserves vertices. Follow with that many writes to <see cref="Vertices"/> and with <see cref="Triangle"/> calls.</summary>
    /// <returns>The index of the first one.</returns>
    public int AddVertices(int count)
    {
        int first = VertexCount;
        VertexCount += count;
        if (VertexCount > Vertices.Length) Array.Resize(ref Vertices, Math.Max(VertexCount, Vertices.Length * 2));
        return first;
    }

    /// <summary>Sets the state for the following triangles. Consecutive runs with equal state are batched.</summary>
    public void Begin(Texture? texture, PixelRect scissor, float detail = 1)
    {
        if (Commands.Count > 0)
        {
            DrawCommand last = Commands[^1];
            if (last.Texture == texture && last.Scissor == scissor && last.Detail == detail) return;
            if (last.IndexCount == 0) Commands.RemoveAt(Commands.Count - 1);
        }
        Commands.Add(new DrawCommand(texture, scissor, detail, IndexCount, 0));
    }

    public void Triangle(int a, int b, int c)
    {
        if (IndexCount + 3 > Indices.Length) Array.Resize(ref Indices, Indices.Length * 2);
        Indices[IndexCount++] = a;
        Indices[IndexCount++] = b;
        Indices[IndexCount++] = c;
        CollectionsMarshal.AsSpan(Commands)[^1].IndexCount += 3;
    }

    public void Quad(int a, int b, int c, int d)
    {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }
}
