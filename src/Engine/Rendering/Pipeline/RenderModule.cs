using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tolerance.Engine.Gpu;

/// <summary>Draws every camera and the interface once a frame.</summary>
internal sealed unsafe class RenderModule : IEngineModule
{
    private readonly Painter painter = new();
    private readonly Pace pace = new();
    private readonly CameraStack window, stills = new();
    private readonly ConditionalWeakTable<RenderTexture, CameraStack> textures = [];
    private readonly List<(RenderTexture Texture, CameraStack Stack)> targets = [];
    private readonly FlatPass flat;
    private readonly Printer printer;
    private GpuTarget backBuffer = GpuTarget.Window(Screen.width, Screen.height);

    public RenderModule()
    {
        (flat, window) = (new(painter.Surfaces.White), new(pace));
        var driver = Marshal.PtrToStringUTF8((nint)Gl.GetString(Gl.Renderer)) ?? "";
        ProcessorDraws = driver.Contains("llvmpipe") || driver.Contains("softpipe") || driver.Contains("SwiftShader");
        printer = new(painter.Darkroom);
    }

    /// <summary>In megabytes; drivers without a card of their own share the processor's.</summary>
    public int Memory => ProcessorDraws ? 512 : 4096;
    /// <summary>There is no graphics card.</summary>
    public bool ProcessorDraws { get; }

    public float MovingSize => pace.Size;

    /// <summary>Reads the back buffer.</summary>
    public PixelTexture Read()
    {
        var image = backBuffer.Read();
        foreach (ref var pixel in image.Pixels.AsSpan()) pixel |= 0xFF000000;
        return image;
    }

    /// <summary>Draws a camera into its texture now.</summary>
    public void DrawNow(Camera camera, RenderTexture texture, int samples)
    {
        Garbage.Clear();
        stills.Clear();
        stills.Add(camera);
        stills.DrawFinest(painter, texture.width, texture.height, texture.Open(), samples);
    }

    public void Draw()
    {
        long begun = Stopwatch.GetTimestamp();
        Garbage.Clear();
        window.Clear();
        targets.Clear();
        foreach (var camera in Stage.Cameras)
        {
            if (camera.targetTexture is not { } texture) { window.Add(camera); continue; }
            var stack = textures.GetValue(texture, static _ => new CameraStack());
            if (!targets.Contains((texture, stack)))
            {
                stack.Clear();
                targets.Add((texture, stack));
            }
            stack.Add(camera);
        }
        foreach (var (texture, stack) in targets)
            if (stack.Update(painter, texture.width, texture.height) != PictureChange.None) stack.Show(painter, texture.Open());

        var change = window.IsEmpty ? PictureChange.None : window.Update(painter, Screen.width, Screen.height);
        if (change != PictureChange.Moved) painter.Surfaces.PrepareOne();
        if (backBuffer.Width != Screen.width || backBuffer.Height != Screen.height) backBuffer = GpuTarget.Window(Screen.width, Screen.height);
        if (window.IsEmpty)
        {
            backBuffer.Bind();
            Gl.ClearColor(0, 0, 0, 1);
            Gl.Clear(Gl.ColorBufferBit);
        }
        else printer.Make(window.Take(), change, backBuffer);
        Overlay.DrawAll(flat, backBuffer);
        Graphics.CountPicture(begun);
    }
}
