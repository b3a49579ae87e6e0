namespace Tolerance.Engine.Gpu;

/// <summary>Resolves the multisampled meshes, with their depth, into the bound single-sampled target.</summary>
internal sealed unsafe class MsaaResolvePass(FullscreenTriangle triangle)
{
    private readonly GpuProgram program = new("fullscreen.vs", "msaa_resolve.fs", ["scene", "depth"]);

    /// <param name="edges">False for fully covered pixels, which go before the other meshes; true for partly covered ones, which go after.</param>
    public void Draw(GpuTarget multisampled, bool edges)
    {
        Gl.Disable(Gl.CullFaceMode);
        Gl.Enable(Gl.Blend);
        Gl.BlendFunc(Gl.One, Gl.OneMinusSrcAlpha);
        program.Use();
        program.Set("edges", edges ? 1 : 0);
        multisampled.Color!.Bind(0);
        multisampled.Depth!.Bind(1);
        triangle.Draw();
        Gl.Disable(Gl.Blend);
        Gl.Enable(Gl.CullFaceMode);
    }
}
