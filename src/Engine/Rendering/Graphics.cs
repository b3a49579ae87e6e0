using Tolerance.Engine.Gpu;

namespace Tolerance.Engine;

/// <summary>The renderer's switches.</summary>
public static class Graphics
{
    internal static RenderModule? Module { get; private set; }

    /// <summary>Begins to draw; a window must be open.</summary>
    internal static void Start() => World.Use(Module = new RenderModule());
}
