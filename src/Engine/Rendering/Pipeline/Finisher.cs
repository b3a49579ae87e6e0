using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>What happens to a picture after its surfaces are drawn.</summary>
internal sealed unsafe class Finisher
{
    private readonly GpuMesh nothing = new(4);
    private readonly GpuProgram gather = new("full.vs", "gather.fs", ["light", "depth"]), blur = new("full.vs", "blur.fs", ["light"]),
        focus = new("full.vs", "focus.fs", ["light", "depth"]), spread = new("full.vs", "spread.fs", ["light"]),
        tone = new("full.vs", "tone.fs", ["light", "glow"]), smooth = new("full.vs", "smooth.fs", ["picture"]);

    /// <summary>Blurs what lies behind the point of focus. The frame's data must be that of the camera.</summary>
    public void Focus(Camera camera, Easel easel)
    {
        Begin();
        var most = MathF.Min(36, easel.Light.Height / 20f);
        var lens = new Vector4(camera.focusDistance, camera.aperture / camera.focusDistance * easel.Light.Height * camera.projection.M22 / 2, most, 0);
        Pass(gather, easel.Behind, lens, easel.Light.Color!, easel.Light.Depth!);
        StageClock.Mark("gather");
        Pass(blur, easel.Blurred, lens, easel.Behind.Color!);
        StageClock.Mark("blur");
        Gl.Enable(Gl.Blend);
        Gl.BlendFuncSeparate(Gl.SrcAlpha, Gl.OneMinusSrcAlpha, Gl.Zero, Gl.One);
        Pass(focus, easel.LightOnly, lens, easel.Blurred.Color!, easel.Light.Depth!);
        Gl.Disable(Gl.Blend);
        StageClock.Mark("focus");
    }

    /// <summary>Turns light into colours and softens edges.</summary>
    public void Develop(Camera camera, Easel easel, GpuTarget into)
    {
        Begin();
        if (camera.postProcessing)
        {
            Spread(easel.Light, easel.Quarter, 1);
            Spread(easel.Quarter, easel.Eighth, 0);
            Spread(easel.Eighth, easel.Glow, 0);
        }
        StageClock.Mark("glow");
        tone.Use();
        tone.Set("mood", camera.postProcessing ? new Vector4(camera.exposure, camera.vignette, camera.saturation, 0.25f) : new Vector4(camera.exposure, 0, 1, 0));
        easel.Light.Color!.Bind(0);
        easel.Glow.Color!.Bind(1);
        Fill(easel.Toned);
        StageClock.Mark("tone");
        smooth.Use();
        easel.Toned.Color!.Bind(0);
        Fill(into);
        StageClock.Mark("smooth");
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
