using System.Collections.Concurrent;

namespace Tolerance.Engine.Gpu;

/// <summary>Defers the deletion of GL objects to the next frame, since finalizers run on a thread without a GL context.</summary>
internal static unsafe class GpuDeleteQueue
{
    private static int liveCount;
    private static readonly ConcurrentQueue<(Kind Kind, uint Handle)> Pending = new();

    public enum Kind { Texture, Buffer, VertexArray, Framebuffer }

    /// <summary>GL objects that exist now.</summary>
    public static int LiveCount => liveCount;

    public static void OnCreated() => Interlocked.Increment(ref liveCount);

    public static void Enqueue(Kind kind, uint handle)
    {
        if (handle != 0) Pending.Enqueue((kind, handle));
    }

    public static void Flush()
    {
        while (Pending.TryDequeue(out var item))
        {
            var handle = item.Handle;
            Interlocked.Decrement(ref liveCount);
            switch (item.Kind)
            {
                case Kind.Texture: Gl.DeleteTextures(1, &handle); GpuTexture.InvalidateBindings(); break;
                case Kind.Buffer: Gl.DeleteBuffers(1, &handle); break;
                case Kind.VertexArray: Gl.DeleteVertexArrays(1, &handle); break;
                case Kind.Framebuffer: Gl.DeleteFramebuffers(1, &handle); break;
            }
        }
    }
}
