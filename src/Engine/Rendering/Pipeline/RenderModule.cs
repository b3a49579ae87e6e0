namespace Tolerance.Engine.Gpu;

/// <summary>Draws every camera and the interface once a frame.</summary>
internal sealed unsafe class RenderModule : IEngineModule
{
    private readonly Painter painter = new();
    private readonly CameraStack window = new();
    private readonly System.Runtime.CompilerServices.ConditionalWeakTable<RenderTexture, CameraStack> textures = [];
    private readonly List<(RenderTexture Texture, CameraStack Stack)> targets = [];
    private readonly FlatPass flat;
    private GpuTarget? finished;

    public RenderModule() => flat = new(painter.Surfaces.White);

    public void Draw()
    {
        Garbage.Clear();
        window.Clear();
        targets.Clear();
        foreach (var camera in Stage.Cameras)
        {
            if (camera.targetTexture is not { } texture) { window.Add(camera); continue; }
            var stack = textures.GetOrCreateValue(texture);
            if (!targets.Contains((texture, stack)))
            {
                stack.Clear();
                targets.Add((texture, stack));
            }
            stack.Add(camera);
        }
        foreach (var (texture, stack) in targets) stack.Draw(painter, texture.width, texture.height, texture.Open);

        int width = Screen.width, height = Screen.height;
        if (finished?.Width != width || finished.Height != height)
        {
            finished?.Release();
            finished = GpuTarget.Make(PixelKind.Color, width, height);
        }
        if (!window.IsEmpty)
        {
            window.Draw(painter, width, height, () => finished);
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
