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
    private readonly Presenter presenter;
    private readonly Forerunner? forerunner;
    private GpuTarget? surface, spare; // for the interface; one may still be read

    public RenderModule()
    {
        (flat, window) = (new(painter.Surfaces.White), new(pace));
        var driver = Marshal.PtrToStringUTF8((nint)Gl.GetString(Gl.Renderer)) ?? "";
        ProcessorDraws = driver.Contains("llvmpipe") || driver.Contains("softpipe") || driver.Contains("SwiftShader");
        presenter = new(aside: ProcessorDraws);
        if (ProcessorDraws) forerunner = new();
    }

    /// <summary>In megabytes; drivers without a card of their own share the processor's.</summary>
    public int Memory => ProcessorDraws ? 512 : 4096;
    /// <summary>There is no graphics card.</summary>
    public bool ProcessorDraws { get; }

    public float MovingSize => pace.Size;

    /// <summary>Shows the newest picture, unless the window itself has to.</summary>
    public bool Present() => presenter.Show();

    /// <summary>What the window will show next.</summary>
    public PixelTexture Read() => presenter.Read();

    public void Close()
    {
        forerunner?.Dispose();
        presenter.Dispose();
    }

    /// <summary>Draws a camera into its texture now.</summary>
    public void DrawNow(Camera camera, RenderTexture texture, int samples)
    {
        Garbage.Here.Clear();
        stills.Clear();
        stills.Add(camera);
        stills.DrawFinest(painter, texture.width, texture.height, texture.Open(), samples);
    }

    public void Draw()
    {
        long begun = Stopwatch.GetTimestamp();
        StageClock.Start();
        Garbage.Here.Clear();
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
        presenter.Await();
        var (width, height) = Display.SizeOfWindow(); // before all processors are busy drawing: the display server needs one for its answer
        if (change == PictureChange.Moved) painter.DrawAhead();
        OpenInterface(width, height);
        Overlay.DrawAll(flat, surface!);
        StageClock.Mark("interface");
        presenter.Print(new(window.IsEmpty ? null : window.Take(), change, surface!));
        Graphics.CountPicture(begun);
    }

    /// <summary>A window that has just changed its size shows everything stretched until the game hears of that.</summary>
    private void OpenInterface(int width, int height)
    {
        (surface, spare) = (spare, surface);
        if (surface?.Width != width || surface.Height != height)
        {
            surface?.Release();
            surface = GpuTarget.Make(PixelKind.Color, width, height);
        }
        surface.Bind();
        Gl.ClearColor(0, 0, 0, 0);
        Gl.Clear(Gl.ColorBufferBit);
    }

    public void DrawFlat(RenderTexture target, DrawList list, Color? background)
    {
        var into = target.Open();
        into.Bind();
        if (background is { } color)
        {
            Gl.ClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
            Gl.Clear(Gl.ColorBufferBit);
        }
        flat.Draw(list, target.width, target.height, into);
    }
}
