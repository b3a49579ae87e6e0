using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>A render target: a framebuffer with a colour texture, a depth texture or both.</summary>
internal sealed unsafe class GpuTarget
{
    private readonly uint handle;
    public readonly GpuTexture? Color, Depth;
    public readonly int Width, Height;

    public GpuTarget(GpuTexture? color, GpuTexture? depth)
    {
        (Color, Depth) = (color, depth);
        var size = color ?? depth!;
        (Width, Height) = (size.Width, size.Height);
        uint framebuffer;
        Gl.GenFramebuffers(1, &framebuffer);
        handle = framebuffer;
        GpuDeleteQueue.OnCreated();
        Gl.BindFramebuffer(Gl.Framebuffer, handle);
        if (color != null) Gl.FramebufferTexture2D(Gl.Framebuffer, Gl.ColorAttachment0, color.Target, color.Handle, 0);
        if (depth != null) Gl.FramebufferTexture2D(Gl.Framebuffer, Gl.DepthAttachment, depth.Target, depth.Handle, 0);
        var drawBuffer = color == null ? 0 : Gl.ColorAttachment0;
        Gl.DrawBuffers(1, &drawBuffer);
        Gl.ReadBuffer(drawBuffer); // in OpenGL 3.3 a depth-only framebuffer is incomplete without this
        var status = Gl.CheckFramebufferStatus(Gl.Framebuffer);
        if (status != Gl.FramebufferComplete) throw new NotSupportedException($"The graphics driver refuses a render target ({status:X})");
        // New memory holds anything, and in a float texture that is often NaN.
        if (GpuDebug.PoisonTargets) Clear(color?.Format.Internal == Gl.Rgba16F ? new(float.NaN) : new(1, 0, 1, 0.5f), 0.3f);
        else Clear();
    }

    private GpuTarget(int width, int height) => (Width, Height) = (width, height);

    ~GpuTarget() => GpuDeleteQueue.Enqueue(GpuDeleteQueue.Kind.Framebuffer, handle);

    public static GpuTarget Create(TextureFormat format, int width, int height, bool depth = false) => new(GpuTexture.Create2D(format, width, height),
        depth ? GpuTexture.Create2D(TextureFormat.SceneDepth, width, height, filter: TextureFilter.Point) : null);

    /// <summary>The window's default framebuffer.</summary>
    public static GpuTarget BackBuffer(int width, int height) => new(width, height);

    public void Bind()
    {
        Gl.BindFramebuffer(Gl.Framebuffer, handle);
        Gl.Viewport(0, 0, Width, Height);
    }

    /// <summary>Binds the target and clears all of it, whatever the scissor test and the depth mask are.</summary>
    public void Clear(Vector4 color = default, float depth = 1)
    {
        int scissorTest = Gl.GetInteger(Gl.ScissorTest), writesDepth = Gl.GetInteger(Gl.DepthWriteMask);
        Bind();
        Gl.Disable(Gl.ScissorTest);
        Gl.DepthMask(1);
        if (Color != null || handle == 0) Gl.ClearBufferfv(Gl.Color, 0, &color.X);
        if (Depth != null) Gl.ClearBufferfv(Gl.Depth, 0, &depth);
        Gl.DepthMask((byte)writesDepth);
        if (scissorTest != 0) Gl.Enable(Gl.ScissorTest);
    }

    /// <summary>Reads the colour back to the CPU, top row first.</summary>
    public PixelTexture Read()
    {
        var image = new PixelTexture(Width, Height);
        var rows = new uint[image.Pixels.Length];
        Bind();
        fixed (uint* into = rows) Gl.ReadPixels(0, 0, Width, Height, Gl.Rgba, Gl.UnsignedByte, into);
        for (var row = 0; row < Height; row++) rows.AsSpan((Height - 1 - row) * Width, Width).CopyTo(image.Pixels.AsSpan(row * Width));
        return image;
    }

    /// <summary>Frees the GPU memory next frame, without waiting for the garbage collector.</summary>
    public void Release()
    {
        GC.SuppressFinalize(this);
        GpuDeleteQueue.Enqueue(GpuDeleteQueue.Kind.Framebuffer, handle);
        Color?.Release();
        Depth?.Release();
    }
}
