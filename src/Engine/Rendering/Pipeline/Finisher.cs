using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>What happens to a picture after its surfaces are drawn.</summary>
internal sealed unsafe class Finisher
{
    private readonly GpuMesh nothing = new(4);
    private readonly GpuProgram gather = new("full.vs", "gather.fs", ["light", "depth"]), blur = new("full.vs", "blur.fs", ["light"]),
        focus = new("full.vs", "focus.fs", ["light", "depth"]), spread = new("full.vs", "spread.fs", ["light"]),
        tone = new("full.vs", "tone.fs", ["light", "glow"]), smooth = new("full.vs", "smooth.fs", ["picture"]), copy = new("full.vs", "copy.fs", ["picture"]),
        occlude = new("full.vs", "occlude.fs", ["depth"]), darken = new("full.vs", "darken.fs", ["open"]),
        soften = new("full.vs", "soften.fs", ["picture"]), sky = new("full.vs", "sky.fs", []);

    /// <summary>Fills the open target with the sky.</summary>
    public void DrawSky(Camera camera)
    {
        Gl.Disable(Gl.DepthTest);
        Gl.Disable(Gl.CullFaceMode);
        sky.Use();
        sky.Set("up", new Vector4(camera.transform.right.Y, camera.transform.up.Y, camera.transform.forward.Y, 0));
        sky.Set("zenith", new Vector4(ObjectData.Linear(camera.background), 0));
        nothing.DrawFull();
        Gl.Enable(Gl.DepthTest);
        Gl.Enable(Gl.CullFaceMode);
    }

    /// <summary>Darkens where things meet. The frame's data must be that of the camera.</summary>
    public void Occlude(Easel easel)
    {
        Begin();
        occlude.Use();
        occlude.Set("reach", new Vector4(0.12f, 1.5f, 0, 0));
        Fill(easel.Open, easel.Light.Depth!);
        Gl.Enable(Gl.Blend);
        Gl.BlendFuncSeparate(Gl.Zero, Gl.SrcColor, Gl.Zero, Gl.One);
        darken.Use();
        Fill(easel.LightOnly, easel.Open.Color!);
        Gl.Disable(Gl.Blend);
        StageClock.Mark("occlusion");
    }

    /// <summary>Blurs what lies behind the point of focus. The frame's data must be that of the camera.</summary>
    public void Focus(Camera camera, Easel easel)
    {
        Begin();
        var lens = Lens(camera, easel.Light.Height);
        foreach (var program in (ReadOnlySpan<GpuProgram>)[gather, blur, focus])
        {
            program.Use();
            program.Set("lens", lens);
        }
        gather.Use();
        Fill(easel.Behind, easel.Light.Color!, easel.Light.Depth!);
        blur.Use();
        Fill(easel.Blurred, easel.Behind.Color!);
        soften.Use();
        Fill(easel.Behind, easel.Blurred.Color!);
        Gl.Enable(Gl.Blend);
        Gl.BlendFuncSeparate(Gl.SrcAlpha, Gl.OneMinusSrcAlpha, Gl.Zero, Gl.One);
        focus.Use();
        Fill(easel.LightOnly, easel.Behind.Color!, easel.Light.Depth!);
        Gl.Disable(Gl.Blend);
        StageClock.Mark("focus");
    }

    /// <summary>What is sharp, the blur in pixels far away, the most blur, and 1 to leave alone what was there before.</summary>
    public static Vector4 Lens(Camera camera, int height) => camera.focusDistance <= 0 ? default
        : new(camera.focusDistance, camera.aperture / camera.focusDistance * height * camera.projection.M22 / 2, MathF.Min(36, height / 20f), camera.clear is ClearMode.Color or ClearMode.Sky ? 0 : 1);

    /// <summary>Turns light into colours.</summary>
    public void Develop(Camera camera, Easel easel)
    {
        Begin();
        var glows = camera.postProcessing && Graphics.quality > Quality.Low;
        if (glows)
        {
            Spread(easel.Light, easel.Quarter, 1);
            Spread(easel.Quarter, easel.Eighth, 0);
            Spread(easel.Eighth, easel.Glow, 0);
        }
        tone.Use();
        tone.Set("mood", camera.postProcessing ? new Vector4(camera.exposure, camera.vignette, camera.saturation, glows ? 0.25f : 0) : new Vector4(camera.exposure, 0, 1, 0));
        Fill(easel.Toned, easel.Light.Color!, easel.Glow.Color!);
        StageClock.Mark("tone");
    }

    /// <summary>Finishes a picture that may change at once: its edges are softened.</summary>
    public void Smooth(Easel easel, GpuTarget into)
    {
        Begin();
        (Graphics.quality > Quality.Low ? smooth : copy).Use();
        Fill(into, easel.Toned.Color!);
        StageClock.Mark("smooth");
    }

    /// <summary>Lays a picture over earlier ones of the same scene, so that each counts the same.</summary>
    /// <param name="number">Which one it is, counted from 1.</param>
    public void Add(Easel easel, int number)
    {
        Gl.Enable(Gl.Blend);
        Gl.BlendColor(0, 0, 0, 1f / number);
        Gl.BlendFunc(Gl.ConstantAlpha, Gl.OneMinusConstantAlpha);
        copy.Use();
        Fill(easel.Sum, easel.Toned.Color!);
        Gl.Disable(Gl.Blend);
    }

    public void Copy(GpuTarget from, GpuTarget into)
    {
        Begin();
        copy.Use();
        Fill(into, from.Color!);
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
        Fill(to, from.Color!);
    }

    private void Fill(GpuTarget target, GpuTexture first, GpuTexture? second = null)
    {
        first.Bind(0);
        second?.Bind(1);
        target.Bind();
        nothing.DrawFull();
    }
}
