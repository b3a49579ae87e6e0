using System.Diagnostics;
using Tolerance.Engine.Gpu;

namespace Tolerance.Engine;

/// <summary>How much the renderer may spend on a picture.</summary>
public enum Quality { Low = 1, Medium = 2, High = 3 }

/// <summary>The shadows of what moves.</summary>
/// <param name="Resolution">Texels across the light's view; 0 for no shadows.</param>
/// <param name="Soft">Their edges blur.</param>
/// <param name="Distance">Metres around the player in which a sun throws them.</param>
public readonly record struct ShadowDetail(int Resolution, bool Soft, float Distance);

/// <summary>
/// How the edges of moving pictures lose their stair steps: blended with what is beside them; drawn anew between the ends of each step; or
/// averaged with earlier pictures, which also calms leaves and fences.
/// </summary>
public enum EdgeSmoothing { None, Fast, Morphological, Temporal }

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
    public static Quality quality
    {
        get => quality_;
        set
        {
            quality_ = value;
            shadows = new(value switch { Quality.Low => 512, Quality.Medium => 1024, _ => 2048 }, value == Quality.High, 1000);
            occlusion = value == Quality.High;
            edges = value > Quality.Low ? EdgeSmoothing.Fast : EdgeSmoothing.None;
        }
    }
    private static Quality quality_ = Quality.Medium;

    // The quality sets these as it needs them; they can be changed by themselves afterwards.
    public static ShadowDetail shadows { get; set; } = new(1024, false, 1000);
    /// <summary>Darkness where things meet.</summary>
    public static bool occlusion { get; set; }
    public static EdgeSmoothing edges { get; set; } = EdgeSmoothing.Fast;
    /// <summary>Smears what a turning view passes, as film does. It costs time only while the view moves.</summary>
    public static bool motionBlur { get; set; }

    /// <summary>How often the pictures on surfaces are halved before they are shown.</summary>
    public static int textureLimit { get => GpuTexture.Limit; set => GpuTexture.Detail(value, GpuTexture.Anisotropy); }
    /// <summary>Samples along a surface that is seen at a flat angle: 1 for none but the usual.</summary>
    public static int anisotropy { get => GpuTexture.Anisotropy; set => GpuTexture.Detail(GpuTexture.Limit, value); }

    /// <summary>Another number once a switch has been used or a surface's picture has come, so that even a still picture is drawn again.</summary>
    internal static int Switches => HashCode.Combine(quality, shadows, occlusion, edges, textureLimit, anisotropy, PixelTexture.Arrivals);

    /// <summary>Whether a picture in which nothing moves is drawn finer. Not while the player waits for something else.</summary>
    public static bool refinesStills { get; set; } = true;

    /// <summary>Whether moving pictures may be drawn smaller where the machine is too slow for them. Who measures it wants them whole.</summary>
    public static bool shrinksWhenSlow { get; set; } = true;
    /// <summary>The part of the window's width in which moving pictures are drawn now, before they are stretched over it.</summary>
    public static float movingSize => Module?.MovingSize ?? 1;

    /// <summary>Megabytes that the graphics card has for itself; a small number where the processor draws, 0 without a window.</summary>
    public static int memory => isActive ? GpuInfo.MemoryMegabytes : 0;
    /// <summary>Whether the machine has no graphics card, or none that serves: some things that cost a card nothing cost seconds then.</summary>
    public static bool processorDraws => isActive && GpuInfo.IsSoftware;

    /// <summary>How many pictures the player sees in a second, and how long one takes to draw. Both follow slowly.</summary>
    public static float picturesPerSecond { get; private set; }
    public static float pictureMilliseconds { get; private set; }
    private static long drawnAt;

    /// <param name="begun">When its drawing began.</param>
    internal static void CountPicture(long begun)
    {
        const float follow = 0.1f;
        float seconds = (float)Stopwatch.GetElapsedTime(drawnAt, begun).TotalSeconds;
        drawnAt = begun;
        pictureMilliseconds += ((float)Stopwatch.GetElapsedTime(begun).TotalMilliseconds - pictureMilliseconds) * follow;
        if (seconds is > 0 and < 1) picturesPerSecond += (1 / seconds - picturesPerSecond) * follow;
    }

    /// <summary>Textures, meshes and the like that the graphics card holds now.</summary>
    public static int objectsOnCard => Garbage.Living;

    /// <summary>Call behind a loading screen: the next frame compiles the shader variants that the scene may need, so that play doesn't hitch.</summary>
    public static void WarmUpShaders() => Module?.WarmUp();

    /// <summary>Begins to draw; a window must be open.</summary>
    internal static void Start() => World.Use(Module = new RenderModule());
}
