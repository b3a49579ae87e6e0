using System.Runtime.CompilerServices;

namespace Tolerance.Engine.Gpu;

/// <summary>The layout of one vertex attribute.</summary>
internal readonly record struct VertexAttribute(int Location, int Count, uint Type, bool Normalized, int Offset);

/// <summary>A vertex array with its vertex and index buffers, either static or streamed.</summary>
internal sealed unsafe class GpuMesh
{
    private readonly uint vertexArray, vertexBuffer, indexBuffer;
    private readonly int stride;
    private nint vertexCapacity, indexCapacity;

    public GpuMesh(int stride, params ReadOnlySpan<VertexAttribute> attributes)
    {
        this.stride = stride;
        uint handle;
        Gl.GenVertexArrays(1, &handle);
        vertexArray = handle;
        Gl.GenBuffers(1, &handle);
        vertexBuffer = handle;
        Gl.GenBuffers(1, &handle);
        indexBuffer = handle;
        for (var i = 0; i < 3; i++) GpuDeleteQueue.OnCreated();
        Gl.BindVertexArray(vertexArray);
        Gl.BindBuffer(Gl.ArrayBuffer, vertexBuffer);
        Gl.BindBuffer(Gl.ElementArrayBuffer, indexBuffer);
        foreach (var attribute in attributes)
        {
            Gl.EnableVertexAttribArray((uint)attribute.Location);
            Gl.VertexAttribPointer((uint)attribute.Location, attribute.Count, attribute.Type,
                (byte)(attribute.Normalized ? 1 : 0), stride, (void*)attribute.Offset);
        }
    }

    ~GpuMesh() => Free();

    public void Upload<T>(ReadOnlySpan<T> vertices, ReadOnlySpan<int> indices, bool isStatic) where T : unmanaged
    {
        if (Unsafe.SizeOf<T>() != stride) throw new ArgumentException($"{typeof(T).Name} is not the vertex of this mesh");
        Gl.BindVertexArray(vertexArray);
        fixed (T* data = vertices) UploadBuffer(Gl.ArrayBuffer, vertexBuffer, data, (nint)vertices.Length * stride, ref vertexCapacity, isStatic);
        fixed (int* data = indices) UploadBuffer(Gl.ElementArrayBuffer, indexBuffer, data, (nint)indices.Length * 4, ref indexCapacity, isStatic);
    }

    public void Draw(int first, int count)
    {
        Gl.BindVertexArray(vertexArray);
        Gl.DrawElements(Gl.Triangles, count, Gl.UnsignedInt, (void*)((nint)first * 4));
    }

    /// <summary>For shaders that generate positions from the vertex ID, such as fullscreen.vs.</summary>
    public void DrawWithoutVertices(int vertexCount = 3)
    {
        Gl.BindVertexArray(vertexArray);
        Gl.DrawArrays(Gl.Triangles, 0, vertexCount);
    }

    public void Release()
    {
        GC.SuppressFinalize(this);
        Free();
    }

    private static void UploadBuffer(uint target, uint buffer, void* data, nint bytes, ref nint capacity, bool isStatic)
    {
        Gl.BindBuffer(target, buffer);
        if (isStatic)
        {
            Gl.BufferData(target, bytes, data, Gl.StaticDraw);
            return;
        }
        if (bytes > capacity) capacity = bytes * 3 / 2;
        Gl.BufferData(target, capacity, null, Gl.StreamDraw); // orphan the buffer, so that earlier draw calls don't stall the upload
        Gl.BufferSubData(target, 0, bytes, data);
    }

    private void Free()
    {
        GpuDeleteQueue.Enqueue(GpuDeleteQueue.Kind.VertexArray, vertexArray);
        GpuDeleteQueue.Enqueue(GpuDeleteQueue.Kind.Buffer, vertexBuffer);
        GpuDeleteQueue.Enqueue(GpuDeleteQueue.Kind.Buffer, indexBuffer);
    }
}
