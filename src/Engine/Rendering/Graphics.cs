using Tolerance.Engine.Gpu;

namespace Tolerance.Engine;

/// <summary>The renderer's switches.</summary>
public static class Graphics
{
    internal static RenderModule? Module { get; private set; }

    /// <summary>Times every stage of drawing, at the price of some speed.</summary>
    public static bool measureStages { get => StageClock.On; set => StageClock.On = value; }
    /// <summary>The shortest milliseconds of each stage while they were measured.</summary>
    public static IReadOnlyDictionary<string, double> stageTimes => StageClock.Times;

    /// <summary>Begins to draw; a window must be open.</summary>
    internal static void Start() => World.Use(Module = new RenderModule());
}
