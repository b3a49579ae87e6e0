using System.Runtime.CompilerServices;

namespace Tolerance.Engine.Gpu;

/// <summary>One field of a vertex as the card reads it.</summary>
internal readonly record struct VertexField(int Place, int Count, uint Type, bool Normalized, int Offset);

/// <summary>Vertices and indices in the graphics card's memory. Streams are refilled every frame.</summary>
internal sealed unsafe class GpuMesh
{
    private readonly uint array, vertices, indices;
    private readonly int stride;
    private nint vertexRoom, indexRoom;

    public GpuMesh(int stride, params ReadOnlySpan<VertexField> fields)
    {
        this.stride = stride;
        uint made;
        Gl.GenVertexArrays(1, &made);
        array = made;
        Gl.GenBuffers(1, &made);
        vertices = made;
        Gl.GenBuffers(1, &made);
        indices = made;
        for (var i = 0; i < 3; i++) Garbage.Count();
        Gl.BindVertexArray(array);
        Gl.BindBuffer(Gl.ArrayBuffer, vertices);
        Gl.BindBuffer(Gl.ElementArrayBuffer, indices);
        foreach (var field in fields)
        {
            Gl.EnableVertexAttribArray((uint)field.Place);
            Gl.VertexAttribPointer((uint)field.Place, field.Count, field.Type, (byte)(field.Normalized ? 1 : 0), stride, (void*)field.Offset);
        }
    }

    ~GpuMesh() => Free();

    public void Fill<T>(ReadOnlySpan<T> corners, ReadOnlySpan<int> order, bool once) where T : unmanaged
    {
        if (Unsafe.SizeOf<T>() != stride) throw new ArgumentException($"{typeof(T).Name} is not the vertex of this mesh");
        Gl.BindVertexArray(array);
        fixed (T* data = corners) Store(Gl.ArrayBuffer, vertices, data, (nint)corners.Length * stride, ref vertexRoom, once);
        fixed (int* data = order) Store(Gl.ElementArrayBuffer, indices, data, (nint)order.Length * 4, ref indexRoom, once);
    }

    public void Draw(int first, int count)
    {
        Gl.BindVertexArray(array);
        Gl.DrawElements(Gl.Triangles, count, Gl.UnsignedInt, (void*)((nint)first * 4));
    }

    /// <summary>Draws a shape that needs no vertices, such as the triangle of full.vs.</summary>
    public void DrawFull(int corners = 3)
    {
        Gl.BindVertexArray(array);
        Gl.DrawArrays(Gl.Triangles, 0, corners);
    }

    public void Release()
    {
        GC.SuppressFinalize(this);
        Free();
    }

    private static void Store(uint target, uint buffer, void* data, nint bytes, ref nint room, bool once)
    {
        Gl.BindBuffer(target, buffer);
        if (once)
        {
            Gl.BufferData(target, bytes, data, Gl.StaticDraw);
            return;
        }
        if (bytes > room) room = bytes * 3 / 2;
        Gl.BufferData(target, room, null, Gl.StreamDraw); // fresh memory, so that the last frame's drawing need not finish first
        Gl.BufferSubData(target, 0, bytes, data);
    }

    private void Free()
    {
        Garbage.Add(Garbage.Kind.VertexArray, array);
        Garbage.Add(Garbage.Kind.Buffer, vertices);
        Garbage.Add(Garbage.Kind.Buffer, indices);
    }
}
