/*
 * Blurs what lies beyond the focus distance, limited to the screen area that FocusArea finds. Draw
 * shrinks the scene into DofA, blurs it into DofB, fills back into DofA and blends that over the
 * scene colour. The order matters because the two targets take turns as source and destination.
 * Blending and the scissor test are switched off again at the end.
 */
using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Far-field depth of field: a bokeh gather at quarter resolution, blended over the scene. The camera's frame uniforms must be bound.</summary>
internal sealed unsafe class DepthOfFieldPass(FullscreenTriangle triangle)
{
    private readonly GpuProgram
        downsample = new("fullscreen.vs", "dof_downsample.fs", ["scene", "depth"]),
        blur = new("fullscreen.vs", "dof_blur.fs", ["source"]),
        fill = new("fullscreen.vs", "dof_fill.fs", ["source"]),
        compositeBase = new("fullscreen.vs", "dof_composite.fs", ["source", "depth"]),
        compositeOverlay = new("fullscreen.vs", "dof_composite.fs", ["source", "depth", "background"], defines: "#define OVERLAY\n");

    /// <summary>The shaders' "focus": focus distance, circle of confusion at infinity and at most (in pixels), and 1 for a view over another.</summary>
    public static Vector4 FocusOf(CameraView view, int height)
    {
        if (view.Camera is not { focusDistance: > 0 } camera) return default;
        // With aperture 0.05, focus distance 2, height 1080 and M22 1.5, this is 0.025 * 1080 *
        // 1.5 / 2 = 20.25 pixels. The cap below is 36 at that height, but 27 at 540.
        var farBlur = camera.aperture / camera.focusDistance * height * camera.projection.M22 / 2;
        return new(camera.focusDistance, farBlur, MathF.Min(36, height / 20f), view.Clear is ClearMode.Color or ClearMode.Sky ? 0 : 1);
    }

    public void Draw(CameraView view, ReadOnlySpan<Renderer> visible, SceneTargets targets)
    {
        var focus = FocusOf(view, targets.Scene.Height);
        // The largest blur radius is passed as fractions of the width and height.
        var area = FocusArea.Of(view, visible, focus, new(focus.Z / targets.Scene.Width, focus.Z / targets.Scene.Height));
        // Returns before any graphics state is touched.
        if (area.Width == 0) return;
        FullscreenTriangle.Begin();
        var composite = focus.W > 0 ? compositeOverlay : compositeBase;
        foreach (var program in (ReadOnlySpan<GpuProgram>)[downsample, blur, composite])
        {
            program.Use();
            program.Set("focus", focus);
        }
        if (area != ViewRect.Whole) // the blur reads past the scissor rectangle
        {
            targets.DofA.Clear();
            targets.DofB.Clear();
        }
        Gl.Enable(Gl.ScissorTest);
        Scissor(targets.DofA);
        downsample.Use();
        triangle.Fill(targets.DofA, targets.Scene.Color!, targets.Scene.Depth!);
        blur.Use();
        triangle.Fill(targets.DofB, targets.DofA.Color!);
        fill.Use();
        triangle.Fill(targets.DofA, targets.DofB.Color!);
        // The same fractional area, now in pixels of the full-size scene.
        Scissor(targets.Scene);
        Gl.Enable(Gl.Blend);
        Gl.BlendFuncSeparate(Gl.SrcAlpha, Gl.OneMinusSrcAlpha, Gl.Zero, Gl.One);
        composite.Use();
        // Slot 2 matches "background", the third sampler, which only the overlay variant declares.
        if (composite == compositeOverlay) targets.Background.Color!.Bind(2);
        triangle.Fill(targets.SceneColorOnly, targets.DofA.Color!, targets.Scene.Depth!);
        Gl.Disable(Gl.Blend);
        Gl.Disable(Gl.ScissorTest);

        void Scissor(GpuTarget target)
        {
            // Rounds outwards so that partly covered pixels are included: from 0.101 to 0.301 of
            // 480 pixels is 48.48 to 144.48, giving 48 to 145.
            int left = (int)(area.X * target.Width), right = (int)MathF.Ceiling((area.X + area.Width) * target.Width);
            int bottom = (int)(area.Y * target.Height), top = (int)MathF.Ceiling((area.Y + area.Height) * target.Height);
            Gl.Scissor(left, bottom, right - left, top - bottom);
        }
    }
}
