namespace Tolerance.Engine.Gpu;

/// <summary>Draws one triangle over a whole target, for screen-space passes.</summary>
internal sealed unsafe class FullscreenTriangle
{
    private readonly GpuMesh emptyMesh = new(4);

    /// <summary>Turns off depth testing, culling and blending for <see cref="Fill"/>.</summary>
    public static void Begin()
    {
        Gl.Disable(Gl.DepthTest);
        Gl.Disable(Gl.CullFaceMode);
        Gl.Disable(Gl.Blend);
    }

    /// <summary>Runs the bound program over a target, with inputs on texture units 0 and 1.</summary>
    public void Fill(GpuTarget target, GpuTexture first, GpuTexture? second = null)
    {
        first.Bind(0);
        second?.Bind(1);
        target.Bind();
        emptyMesh.DrawWithoutVertices();
    }

    /// <summary>Draws into the bound target.</summary>
    public void Draw(int vertexCount = 3) => emptyMesh.DrawWithoutVertices(vertexCount);
}
