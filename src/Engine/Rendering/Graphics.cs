using Tolerance.Engine.Gpu;

namespace Tolerance.Engine;

/// <summary>How much the renderer may spend on a picture.</summary>
public enum Quality { Low = 1, Medium = 2, High = 3 }

/// <summary>The renderer's switches.</summary>
public static class Graphics
{
    /// <summary>Whether anybody sees what is drawn; without a window rooms needn't be lit.</summary>
    public static bool isActive => Module is not null;
    internal static RenderModule? Module { get; private set; }

    /// <summary>
    /// Low draws fewer pixels with hard shadows and no glow; medium is made for software rendering at 30 pictures a second; high adds
    /// finer shadows and meshes, and darkness where things meet.
    /// </summary>
    public static Quality quality { get; set; } = Quality.Medium;

    /// <summary>Whether a picture in which nothing moves is drawn finer. Not while the player waits for something else.</summary>
    public static bool refinesStills { get; set; } = true;

    /// <summary>Megabytes that the graphics card has for itself; a small number where the processor draws, 0 without a window.</summary>
    public static int memory => Module?.Memory ?? 0;

    /// <summary>Times every stage of drawing, at the price of some speed.</summary>
    public static bool measureStages { get => StageClock.On; set => StageClock.On = value; }
    /// <summary>The shortest milliseconds of each stage while they were measured.</summary>
    public static IReadOnlyDictionary<string, double> stageTimes => StageClock.Times;

    /// <summary>Textures, meshes and the like that the graphics card holds now.</summary>
    public static int objectsOnCard => Garbage.Living;

    /// <summary>Begins to draw; a window must be open.</summary>
    internal static void Start() => World.Use(Module = new RenderModule());
}
