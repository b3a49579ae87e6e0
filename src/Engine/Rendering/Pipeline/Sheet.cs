namespace Tolerance.Engine.Gpu;

/// <summary>One triangle that covers a whole target, for programs that make one picture from others.</summary>
internal sealed unsafe class Sheet
{
    private readonly GpuMesh nothing = new(4);

    /// <summary>Makes ready for <see cref="Fill"/>: neither depth nor what the target holds has a say.</summary>
    public static void Begin()
    {
        Gl.Disable(Gl.DepthTest);
        Gl.Disable(Gl.CullFaceMode);
        Gl.Disable(Gl.Blend);
    }

    /// <summary>Fills a target with the program that is used.</summary>
    public void Fill(GpuTarget target, GpuTexture first, GpuTexture? second = null)
    {
        first.Bind(0);
        second?.Bind(1);
        target.Bind();
        nothing.DrawFull();
    }

    /// <summary>Draws into the open target.</summary>
    public void Draw(int corners = 3) => nothing.DrawFull(corners);
}
