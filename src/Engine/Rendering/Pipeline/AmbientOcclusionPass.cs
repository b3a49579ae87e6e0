/*
 * Draws in two fullscreen steps: the first estimates occlusion from the scene's depth into its own
 * target, the second blends that over the scene colour. Blending is on only for the second step
 * and is turned off again afterwards.
 */
using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Screen-space ambient occlusion at half resolution, multiplied onto the scene. The camera's frame uniforms must be bound.</summary>
internal sealed unsafe class AmbientOcclusionPass(FullscreenTriangle triangle)
{
    private const float RadiusMetres = 0.12f, Strength = 1.5f;

    private readonly GpuProgram estimate = new("fullscreen.vs", "ssao.fs", ["depth"]), apply = new("fullscreen.vs", "ssao_apply.fs", ["occlusion"]);

    public void Draw(SceneTargets targets)
    {
        FullscreenTriangle.Begin();
        estimate.Use();
        estimate.Set("params", new Vector4(RadiusMetres, Strength, 0, 0));
        triangle.Fill(targets.Occlusion, targets.Scene.Depth!);
        Gl.Enable(Gl.Blend);
        // Scene colour is multiplied by the occlusion, so 0.8 under 0.5 becomes 0.4, while the
        // scene's alpha stays as it was.
        Gl.BlendFuncSeparate(Gl.Zero, Gl.SrcColor, Gl.Zero, Gl.One);
        apply.Use();
        triangle.Fill(targets.SceneColorOnly, targets.Occlusion.Color!);
        Gl.Disable(Gl.Blend);
    }
}
