using System.Collections.Concurrent;

namespace Tolerance.Engine.Gpu;

/// <summary>
/// Memory of the graphics card whose owner was collected. Finalizers run on a thread of their own, where the card can't be
/// spoken to, so they leave their handles here for the next frame.
/// </summary>
internal static unsafe class Garbage
{
    private static int living;
    private static readonly ConcurrentQueue<(Kind Kind, uint Handle)> handles = new();

    public enum Kind { Texture, Buffer, VertexArray, Framebuffer }

    /// <summary>Textures, buffers and the like that exist now.</summary>
    public static int Living => living;

    public static void Count() => Interlocked.Increment(ref living);

    public static void Add(Kind kind, uint handle)
    {
        if (handle != 0) handles.Enqueue((kind, handle));
    }

    public static void Clear()
    {
        while (handles.TryDequeue(out var item))
        {
            var handle = item.Handle;
            Interlocked.Decrement(ref living);
            switch (item.Kind)
            {
                case Kind.Texture: Gl.DeleteTextures(1, &handle); GpuTexture.Forget(); break;
                case Kind.Buffer: Gl.DeleteBuffers(1, &handle); break;
                case Kind.VertexArray: Gl.DeleteVertexArrays(1, &handle); break;
                case Kind.Framebuffer: Gl.DeleteFramebuffers(1, &handle); break;
            }
        }
    }
}
