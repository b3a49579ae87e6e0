using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tolerance.Engine.Gpu;

/// <summary>Draws every camera and the interface once a frame.</summary>
internal sealed unsafe class RenderModule : IEngineModule
{
    private readonly Painter painter = new();
    private readonly CameraStack window = new(new Pace()), stills = new();
    private readonly ConditionalWeakTable<RenderTexture, CameraStack> textures = [];
    private readonly List<(RenderTexture Texture, CameraStack Stack)> targets = [];
    private readonly FlatPass flat;
    private GpuTarget? finished;

    private readonly Func<GpuTarget> openWindow;

    public RenderModule()
    {
        flat = new(painter.Surfaces.White);
        openWindow = () => finished!;
    }

    /// <summary>In megabytes; drivers without a card of their own share the processor's.</summary>
    public int Memory { get; } = Marshal.PtrToStringUTF8((nint)Gl.GetString(Gl.Renderer)) is { } name
        && (name.Contains("llvmpipe") || name.Contains("softpipe") || name.Contains("SwiftShader")) ? 512 : 4096;

    /// <summary>Draws a camera into its texture now, as finely as it can.</summary>
    public void DrawNow(Camera camera, RenderTexture texture)
    {
        Garbage.Clear();
        stills.Clear();
        stills.Add(camera);
        stills.DrawFinest(painter, texture.width, texture.height, texture.Open());
    }

    public void Draw()
    {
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
        foreach (var (texture, stack) in targets) stack.Draw(painter, texture.width, texture.height, texture.Opener);

        int width = Screen.width, height = Screen.height;
        if (finished?.Width != width || finished.Height != height)
        {
            finished?.Release();
            finished = GpuTarget.Make(PixelKind.Color, width, height);
        }
        if (!window.IsEmpty)
        {
            if (!window.Draw(painter, width, height, openWindow)) painter.Surfaces.PrepareOne();
            finished.CopyTo(null, width, height);
        }
        GpuTarget.BindWindow(width, height);
        if (window.IsEmpty)
        {
            Gl.ClearColor(0, 0, 0, 1);
            Gl.Clear(Gl.ColorBufferBit);
        }
        Overlay.DrawAll(flat, width, height);
    }

    public void DrawFlat(RenderTexture target, DrawList list, Color? background)
    {
        target.Open().Bind();
        if (background is { } color)
        {
            Gl.ClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
            Gl.Clear(Gl.ColorBufferBit);
        }
        flat.Draw(list, target.width, target.height);
    }
}
