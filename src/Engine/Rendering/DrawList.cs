using System.Numerics;
using System.Runtime.InteropServices;

namespace Tolerance.Engine;

/// <summary>One corner of a flat drawing.</summary>
/// <param name="position">Window pixels, y down.</param>
/// <param name="uv">In the texture, 0 to 1.</param>
/// <param name="color">Four bytes with red lowest: sRGB, alpha not multiplied in.</param>
[StructLayout(LayoutKind.Sequential)]
public struct FlatVertex(Vector2 position, Vector2 uv, uint color)
{
    public Vector2 position = position, uv = uv;
    public uint color = color;
}

/// <summary>Whole window pixels, y down; the right and bottom edges are outside.</summary>
public readonly record struct PixelRect(int Left, int Top, int Right, int Bottom)
{
    public static readonly PixelRect Everything = new(0, 0, int.MaxValue, int.MaxValue);
    public bool IsEmpty => Right <= Left || Bottom <= Top;
    public PixelRect Intersect(PixelRect other) =>
        new(Math.Max(Left, other.Left), Math.Max(Top, other.Top), Math.Min(Right, other.Right), Math.Min(Bottom, other.Bottom));
}

/// <summary>A run of triangles with one texture (null: plain colour) inside one rectangle.</summary>
/// <param name="Detail">1 for the texture as it is, 0 for its shape alone.</param>
public record struct DrawCommand(Texture? Texture, PixelRect Scissor, float Detail, int FirstIndex, int IndexCount);

/// <summary>
/// A flat drawing in the order it is painted, blended over what is there: the interface makes one for each canvas.
/// The renderer draws it after the 3D picture and needs to upload it again only when <see cref="Version"/> has moved on.
/// </summary>
public sealed class DrawList
{
    public FlatVertex[] Vertices = new FlatVertex[256];
    public int[] Indices = new int[512];
    public readonly List<DrawCommand> Commands = [];
    public int VertexCount { get; private set; }
    public int IndexCount { get; private set; }
    public int Version { get; private set; }
    /// <summary>Where the drawing hangs in the world, from its pixels to the cube that is drawn; null for one that lies flat over the window.</summary>
    public Matrix4x4? Place { get; set; }

    public void Clear()
    {
        VertexCount = IndexCount = 0;
        Commands.Clear();
        Version++;
    }

    /// <summary>Makes room for a shape. Follow with that many writes to <see cref="Vertices"/> and <see cref="Triangle"/> calls.</summary>
    /// <returns>The number of its first vertex.</returns>
    public int AddVertices(int count)
    {
        int first = VertexCount;
        VertexCount += count;
        if (VertexCount > Vertices.Length) Array.Resize(ref Vertices, Math.Max(VertexCount, Vertices.Length * 2));
        return first;
    }

    /// <summary>Says with what the following triangles are painted. Runs with the same state join.</summary>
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
