using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Draws the sky at the far plane of the bound target: the scene's sky dome, or a gradient where there is none.</summary>
internal sealed unsafe class SkyPass(FullscreenTriangle triangle)
{
    private const int GridVertices = 24 * 14 * 6; // as in sky.vs

    private readonly GpuProgram gradient = new("sky.vs", "sky.fs", []), textured = new("sky.vs", "sky.fs", ["dome"], defines: "#define DOME\n");

    public void Draw(Camera camera)
    {
        Gl.Disable(Gl.CullFaceMode);
        Gl.DepthMask(0);
        var dome = RenderScene.Skies.Count > 0 ? RenderScene.Skies[0].Dome : null;
        var program = dome == null ? gradient : textured;
        program.Use();
        var zenith = ObjectUniforms.Linear(camera.background);
        program.Set("right", new Vector4(camera.transform.right, zenith.X));
        program.Set("up", new Vector4(camera.transform.up, zenith.Y));
        program.Set("forward", new Vector4(camera.transform.forward, zenith.Z));
        if (dome != null)
        {
            dome.Texture.Uploaded.Bind(0);
            program.Set("range", dome.Range);
            program.Set("land", RenderScene.Skies[0].settings.Land is { } land ? new Vector4(land, 1) : default);
        }
        triangle.Draw(GridVertices);
        Gl.DepthMask(1);
        Gl.Enable(Gl.CullFaceMode);
    }
}
