using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>The pictures between a camera's light and its finished picture, for one size.</summary>
internal sealed class Canvas
{
    public readonly GpuTarget Light, LightOnly, Half, HalfBlurred, Quarter, Eighth, Glow, Toned;

    public Canvas(int width, int height)
    {
        Light = GpuTarget.Make(PixelKind.Light, width, height, depth: true);
        LightOnly = new GpuTarget(Light.Color, null);
        Half = Smaller(2);
        HalfBlurred = Smaller(2);
        Quarter = Smaller(4);
        Eighth = Smaller(8);
        Glow = Smaller(8);
        Toned = GpuTarget.Make(PixelKind.Color, width, height);

        GpuTarget Smaller(int parts) => GpuTarget.Make(PixelKind.Light, Math.Max(1, width / parts), Math.Max(1, height / parts));
    }

    public void Release()
    {
        foreach (var target in new[] { Light, LightOnly, Half, HalfBlurred, Quarter, Eighth, Glow, Toned }) target.Release();
    }
}

/// <summary>What happens to a picture after its surfaces are drawn.</summary>
internal sealed unsafe class Finisher
{
    private readonly GpuMesh nothing = new(4);
    private readonly GpuProgram gather = new("full.vs", "gather.fs", ["light", "depth"]), blur = new("full.vs", "blur.fs", ["light"]),
        focus = new("full.vs", "focus.fs", ["light", "depth"]), spread = new("full.vs", "spread.fs", ["light"]),
        tone = new("full.vs", "tone.fs", ["light", "glow"]), smooth = new("full.vs", "smooth.fs", ["picture"]);

    /// <summary>Blurs what lies behind the point of focus. The frame's data must be that of the camera.</summary>
    public void Focus(Camera camera, Canvas canvas)
    {
        Begin();
        var most = MathF.Min(36, canvas.Light.Height / 20f);
        var lens = new Vector4(camera.focusDistance, camera.aperture / camera.focusDistance * canvas.Light.Height * camera.projection.M22 / 2, most, 0);
        Pass(gather, canvas.Half, lens, canvas.Light.Color!, canvas.Light.Depth!); Probe.Mark("gather");
        Pass(blur, canvas.HalfBlurred, lens, canvas.Half.Color!); Probe.Mark("blur");
        Gl.Enable(Gl.Blend);
        Gl.BlendFuncSeparate(Gl.SrcAlpha, Gl.OneMinusSrcAlpha, Gl.Zero, Gl.One);
        Pass(focus, canvas.LightOnly, lens, canvas.HalfBlurred.Color!, canvas.Light.Depth!);
        Gl.Disable(Gl.Blend); Probe.Mark("focus");
    }

    /// <summary>Turns light into colours and softens edges.</summary>
    public void Develop(Camera camera, Canvas canvas, GpuTarget into)
    {
        Begin();
        if (camera.postProcessing)
        {
            Spread(canvas.Light, canvas.Quarter, 1);
            Spread(canvas.Quarter, canvas.Eighth, 0);
            Spread(canvas.Eighth, canvas.Glow, 0);
        }
        Probe.Mark("glow"); tone.Use();
        tone.Set("mood", camera.postProcessing ? new Vector4(camera.exposure, camera.vignette, camera.saturation, 0.25f) : new Vector4(camera.exposure, 0, 1, 0));
        canvas.Light.Color!.Bind(0);
        canvas.Glow.Color!.Bind(1);
        Fill(canvas.Toned);
        Probe.Mark("tone"); smooth.Use();
        canvas.Toned.Color!.Bind(0);
        Fill(into); Probe.Mark("smooth");
    }

    private static void Begin()
    {
        Gl.Disable(Gl.DepthTest);
        Gl.Disable(Gl.CullFaceMode);
        Gl.Disable(Gl.Blend);
    }

    private void Spread(GpuTarget from, GpuTarget to, float least)
    {
        spread.Use();
        spread.Set("step", new Vector4(1f / from.Width, 1f / from.Height, least, 0));
        from.Color!.Bind(0);
        Fill(to);
    }

    private void Pass(GpuProgram program, GpuTarget to, Vector4 lens, GpuTexture light, GpuTexture? depth = null)
    {
        program.Use();
        program.Set("lens", lens);
        light.Bind(0);
        depth?.Bind(1);
        Fill(to);
    }

    private void Fill(GpuTarget target)
    {
        target.Bind();
        nothing.DrawFull();
    }
}
