using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Turns HDR images into final ones: bloom, antialiasing, chromatic aberration, motion blur, tone mapping, colour grading and upscaling.</summary>
internal sealed unsafe class PostProcessor
{
    private readonly FullscreenTriangle triangle = new();
    private readonly FrameUniformBuffer uniforms = new();
    private readonly GpuProgram
        bloomBlur = new("fullscreen.vs", "bloom.fs", ["source"]),
        bloomPrefilter = new("fullscreen.vs", "bloom.fs", ["source"], defines: "#define PREFILTER\n"),
        copy = new("fullscreen.vs", "blit.fs", ["source"]);
    /// <summary>One variant for each combination of effects.</summary>
    private readonly Dictionary<(Antialiasing Antialiasing, bool Aberration, bool MotionBlur), GpuProgram> tonemapVariants = [];
    /// <summary>Compiled on first use.</summary>
    private GpuProgram? taa;

    /// <summary>Compiles the variants that the present settings can ask for during play.</summary>
    public void WarmUp()
    {
        TonemapVariant(Antialiasing.None, false, false);
        foreach (var aberration in (ReadOnlySpan<bool>)[false, true])
        {
            TonemapVariant(Graphics.antialiasing, aberration, false);
            TonemapVariant(Graphics.antialiasing, aberration, Graphics.motionBlur);
        }
    }

    /// <summary>Post-processes an image into a target, upscaling it if it is smaller.</summary>
    /// <param name="targets">The intermediate targets, kept from frame to frame.</param>
    public void Apply(in PostInput input, ref PostTargets? targets, GpuTarget into)
    {
        var scene = input.Scene;
        if (input.IsTonemapped)
        {
            Blit(scene.Color!, into);
            return;
        }
        targets = PostTargets.For(scene, targets);
        if (input.UsesTaa)
        {
            Tonemap(input, targets, targets.Tonemapped);
            ResolveTaa(input, targets);
            Blit(targets.History.Color!, into);
            return;
        }
        var fits = scene.Width == into.Width && scene.Height == into.Height;
        Tonemap(input, targets, fits ? into : targets.Tonemapped, upscaled: !fits);
        if (!fits) Blit(targets.Tonemapped.Color!, into);
    }

    /// <summary>Tone-maps one sample of a still image and adds it to their running average.</summary>
    /// <param name="sample">Counted from 1.</param>
    public void Accumulate(in PostInput input, ref PostTargets? targets, GpuTarget accumulation, int sample)
    {
        targets = PostTargets.For(input.Scene, targets);
        Tonemap(input, targets, targets.Tonemapped);
        if (sample > 1) Gl.Enable(Gl.Blend);
        Gl.BlendColor(0, 0, 0, 1f / sample);
        Gl.BlendFunc(Gl.ConstantAlpha, Gl.OneMinusConstantAlpha);
        copy.Use();
        triangle.Fill(accumulation, targets.Tonemapped.Color!);
        Gl.Disable(Gl.Blend);
    }

    /// <summary>Copies a texture over a whole target, with bilinear scaling.</summary>
    public void Blit(GpuTexture from, GpuTarget into)
    {
        FullscreenTriangle.Begin();
        copy.Use();
        triangle.Fill(into, from);
    }

    /// <summary>Bloom and the combined tone mapping pass.</summary>
    /// <param name="upscaled">Sharpens, to make up for the upscaling that follows.</param>
    private void Tonemap(in PostInput input, PostTargets targets, GpuTarget into, bool upscaled = false)
    {
        FullscreenTriangle.Begin();
        var scene = input.Scene;
        if (input.Grading.W > 0)
        {
            Downsample(bloomPrefilter, scene, targets.BloomQuarter, 1);
            Downsample(bloomBlur, targets.BloomQuarter, targets.Bloom, 0);
        }
        var program = TonemapVariant(input.Antialiasing, input.ChromaticAberration > 0, input.UsesMotionBlur);
        program.Use();
        if (input.Antialiasing == Antialiasing.Fast) program.Set("sharpness", upscaled ? 0.5f : 0);
        if (input.ChromaticAberration > 0) program.Set("aberration", new Vector4(input.ChromaticAberration, 0, 0, 0));
        if (input.UsesMotionBlur)
        {
            SetFrameUniforms(input);
            input.Reprojection.Set(program);
            scene.Depth!.Bind(2);
        }
        program.Set("grading", input.Grading);
        triangle.Fill(into, scene.Color!, input.Grading.W > 0 ? targets.Bloom.Color! : scene.Color!);
    }

    /// <summary>Blends the tone-mapped frame into the reprojected history.</summary>
    private void ResolveTaa(in PostInput input, PostTargets targets)
    {
        taa ??= new("fullscreen.vs", "taa.fs", ["current", "history", "depth"]);
        taa.Use();
        SetFrameUniforms(input);
        input.Reprojection.Set(taa);
        var hasHistory = input.HasHistory && targets.HasHistory;
        taa.Set("hasHistory", hasHistory ? 1 : 0);
        input.Scene.Depth!.Bind(2);
        triangle.Fill(targets.NextHistory, targets.Tonemapped.Color!, (hasHistory ? targets.History : targets.Tonemapped).Color!);
        targets.SwapHistory();
    }

    private void SetFrameUniforms(in PostInput input)
    {
        var scene = input.Scene;
        uniforms.Set(new() { Clip = input.Clip, Screen = new(scene.Width, scene.Height, 1f / scene.Width, 1f / scene.Height) });
    }

    private void Downsample(GpuProgram program, GpuTarget from, GpuTarget to, float threshold)
    {
        program.Use();
        program.Set("params", new Vector4(1f / from.Width, 1f / from.Height, threshold, 0));
        triangle.Fill(to, from.Color!);
    }

    private GpuProgram TonemapVariant(Antialiasing antialiasing, bool aberration, bool motionBlur)
    {
        if (tonemapVariants.TryGetValue((antialiasing, aberration, motionBlur), out var cached)) return cached;
        var defines = antialiasing switch { Antialiasing.Fast => "#define FAST_AA\n", Antialiasing.Morphological => "#define MORPHOLOGICAL_AA\n", _ => "" }
            + (aberration ? "#define CHROMATIC_ABERRATION\n" : "") + (motionBlur ? "#define MOTION_BLUR\n" : "");
        return tonemapVariants[(antialiasing, aberration, motionBlur)] = new("fullscreen.vs", "tonemap.fs", ["scene", "bloom", "depth"], defines: defines);
    }
}
