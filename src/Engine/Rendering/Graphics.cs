using System.Diagnostics;
using Tolerance.Engine.Gpu;

namespace Tolerance.Engine;

/// <summary>The graphics preset.</summary>
public enum Quality { Low = 1, Medium = 2, High = 3 }

/// <summary>Settings of the real-time shadow map.</summary>
/// <param name="Resolution">Its size in texels; 0 turns shadows off.</param>
/// <param name="Soft">Filters with more PCF taps.</param>
/// <param name="Distance">Metres around the camera in which a sun casts shadows.</param>
public readonly record struct ShadowDetail(int Resolution, bool Soft, float Distance);

/// <summary>Post-process antialiasing of moving frames: an edge-directed blur like FXAA, MLAA, or TAA.</summary>
public enum Antialiasing { None, Fast, Morphological, Temporal }

/// <summary>The renderer's settings and statistics.</summary>
public static class Graphics
{
    /// <summary>False in headless play, where nothing needs to be baked or uploaded.</summary>
    public static bool isActive => Module is not null;
    internal static RenderModule? Module { get; private set; }

    /// <summary>
    /// Low renders at 75 % scale without bloom or antialiasing. Medium is the target for software rendering. High adds soft shadows, finer LODs and
    /// ambient occlusion.
    /// </summary>
    public static Quality quality
    {
        get => quality_;
        set
        {
            quality_ = value;
            shadows = new(value switch { Quality.Low => 512, Quality.Medium => 1024, _ => 2048 }, value == Quality.High, 1000);
            ambientOcclusion = value == Quality.High;
            antialiasing = value > Quality.Low ? Antialiasing.Fast : Antialiasing.None;
        }
    }
    private static Quality quality_ = Quality.Medium;

    // The preset sets these; each can be overridden afterwards.
    public static ShadowDetail shadows { get; set; } = new(1024, false, 1000);
    /// <summary>Screen-space ambient occlusion.</summary>
    public static bool ambientOcclusion { get; set; }
    public static Antialiasing antialiasing { get; set; } = Antialiasing.Fast;
    /// <summary>Camera motion blur. It costs time only while the view moves.</summary>
    public static bool motionBlur { get; set; }

    /// <summary>How many top mip levels of surface textures are skipped.</summary>
    public static int textureLimit { get => GpuTexture.MipLimit; set => GpuTexture.SetQuality(value, GpuTexture.Anisotropy, GpuTexture.ForcesAnisotropy); }
    /// <summary>Anisotropic filtering level; 1 is off. Forced, it applies to every texture and not just to surfaces.</summary>
    public static (int level, bool forced) anisotropy
    {
        get => (GpuTexture.Anisotropy, GpuTexture.ForcesAnisotropy);
        set => GpuTexture.SetQuality(GpuTexture.MipLimit, value.level, value.forced);
    }

    /// <summary>Changes with any setting and whenever a surface texture finishes loading, so that a cached still image is rendered again.</summary>
    internal static int SettingsHash =>
        HashCode.Combine(quality, shadows, ambientOcclusion, antialiasing, textureLimit, anisotropy, PixelTexture.CompletedCount);

    /// <summary>Whether a still image is supersampled over the following frames. Off while the player waits for something else.</summary>
    public static bool supersampleStills { get; set; } = true;

    /// <summary>Whether the render scale may drop when frames miss their budget. Benchmarks turn it off.</summary>
    public static bool dynamicResolution { get; set; } = true;
    /// <summary>The current render scale of moving frames, as a fraction of the window's width.</summary>
    public static float renderScale => Module?.RenderScale ?? 1;

    /// <summary>Video memory in megabytes; small under software rendering, 0 without a window.</summary>
    public static int memory => isActive ? GpuInfo.MemoryMegabytes : 0;
    /// <summary>The GLSL version that the driver supports.</summary>
    public static string shaderLevel => isActive ? GpuInfo.ShaderLevel : "none";
    /// <summary>Whether OpenGL runs on the CPU, where some features that are free on a GPU cost seconds.</summary>
    public static bool isSoftware => isActive && GpuInfo.IsSoftware;

    /// <summary>The rendered frame rate, smoothed.</summary>
    public static float framesPerSecond { get; private set; }
    /// <summary>Seconds between the last two rendered frames; 0 until there are two.</summary>
    public static float frameTime { get; private set; }
    private static long lastFrameStart;

    /// <param name="begun">Timestamp of the start of rendering.</param>
    internal static void CountFrame(long begun)
    {
        const float smoothing = 0.1f;
        float seconds = (float)Stopwatch.GetElapsedTime(lastFrameStart, begun).TotalSeconds;
        lastFrameStart = begun;
        if (seconds is <= 0 or >= 1) return; // nothing was drawn meanwhile
        frameTime = seconds;
        framesPerSecond += (1 / seconds - framesPerSecond) * smoothing;
    }

    /// <summary>Live GL textures, buffers, vertex arrays and framebuffers.</summary>
    public static int gpuObjectCount => GpuDeleteQueue.LiveCount;

    /// <summary>Call behind a loading screen: the next frame compiles the shader variants that the scene may need, so that play doesn't hitch.</summary>
    public static void WarmUpShaders() => Module?.WarmUp();

    /// <summary>Starts the renderer; a window must be open.</summary>
    internal static void Start() => World.AddModule(Module = new RenderModule());
}
