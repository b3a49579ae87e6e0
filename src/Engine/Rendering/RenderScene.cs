namespace Tolerance.Engine;

/// <summary>The enabled components that the renderer needs.</summary>
internal static class RenderScene
{
    public static readonly List<Renderer> Renderers = [];
    public static readonly List<Camera> Cameras = [];
    public static readonly List<Light> Lights = [];
    public static readonly List<EnvironmentLight> Environments = [];
    public static readonly List<LightProbeVolume> ProbeVolumes = [];
    public static readonly List<Sky> Skies = [];

    private static int lastId;

    /// <summary>A unique ID, so that change detection notices one object replacing another. Works on any thread.</summary>
    public static int NextId() => Interlocked.Increment(ref lastId);
}
