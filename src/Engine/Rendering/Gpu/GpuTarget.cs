using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>A picture that can be drawn into, with or without depth.</summary>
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
        uint made;
        Gl.GenFramebuffers(1, &made);
        handle = made;
        Garbage.Count();
        Gl.BindFramebuffer(Gl.Framebuffer, handle);
        if (color != null) Gl.FramebufferTexture2D(Gl.Framebuffer, Gl.ColorAttachment0, color.Target, color.Handle, 0);
        if (depth != null) Gl.FramebufferTexture2D(Gl.Framebuffer, Gl.DepthAttachment, depth.Target, depth.Handle, 0);
        var parts = color == null ? 0 : Gl.ColorAttachment0;
        Gl.DrawBuffers(1, &parts);
        Gl.ReadBuffer(parts); // in OpenGL 3.3 a depth-only framebuffer is incomplete without this
        var status = Gl.CheckFramebufferStatus(Gl.Framebuffer);
        if (status != Gl.FramebufferComplete) throw new NotSupportedException($"The graphics driver refuses a drawing target ({status:X})");
        // New memory holds anything, and in a float texture that is often NaN.
        if (GpuDebug.PoisonTargets) Clear(color?.Kind.Stored == Gl.Rgba16F ? new(float.NaN) : new(1, 0, 1, 0.5f), 0.3f);
        else Clear();
    }

    private GpuTarget(int width, int height) => (Width, Height) = (width, height);

    ~GpuTarget() => Garbage.Add(Garbage.Kind.Framebuffer, handle);

    public static GpuTarget Make(PixelKind kind, int width, int height, bool depth = false) => new(GpuTexture.Flat(kind, width, height),
        depth ? GpuTexture.Flat(PixelKind.Depth, width, height, filter: TextureFilter.Point) : null);

    /// <summary>The window itself.</summary>
    public static GpuTarget Window(int width, int height) => new(width, height);

    public void Bind()
    {
        Gl.BindFramebuffer(Gl.Framebuffer, handle);
        Gl.Viewport(0, 0, Width, Height);
    }

    /// <summary>Binds the target and clears all of it, whatever the scissor test and the depth mask are.</summary>
    public void Clear(Vector4 color = default, float depth = 1)
    {
        int scissors = Gl.GetInteger(Gl.ScissorTest), writesDepth = Gl.GetInteger(Gl.DepthWriteMask);
        Bind();
        Gl.Disable(Gl.ScissorTest);
        Gl.DepthMask(1);
        if (Color != null || handle == 0) Gl.ClearBufferfv(Gl.Color, 0, &color.X);
        if (Depth != null) Gl.ClearBufferfv(Gl.Depth, 0, &depth);
        Gl.DepthMask((byte)writesDepth);
        if (scissors != 0) Gl.Enable(Gl.ScissorTest);
    }

    /// <summary>What was drawn, brought back from the graphics card.</summary>
    public PixelTexture Read()
    {
        var picture = new PixelTexture(Width, Height);
        var rows = new uint[picture.Pixels.Length];
        Bind();
        fixed (uint* into = rows) Gl.ReadPixels(0, 0, Width, Height, Gl.Rgba, Gl.UnsignedByte, into);
        for (var row = 0; row < Height; row++) rows.AsSpan((Height - 1 - row) * Width, Width).CopyTo(picture.Pixels.AsSpan(row * Width));
        return picture;
    }

    /// <summary>Frees the memory at the next frame, without waiting for the collector.</summary>
    public void Release()
    {
        GC.SuppressFinalize(this);
        Garbage.Add(Garbage.Kind.Framebuffer, handle);
        Color?.Release();
        Depth?.Release();
    }
}
