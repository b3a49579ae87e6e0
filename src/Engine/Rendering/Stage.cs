namespace Tolerance.Engine;

/// <summary>Everything in the scene that concerns drawing and is switched on now.</summary>
internal static class Stage
{
    public static readonly List<Renderer> Renderers = [];
    public static readonly List<Camera> Cameras = [];
    public static readonly List<Light> Lights = [];
    public static readonly List<StudioLight> Studios = [];
    public static readonly List<RoomAir> Rooms = [];

    private static int lastId;

    /// <summary>A number that nothing else in the scene has, to notice when one thing takes the place of another.</summary>
    public static int NextId() => ++lastId;
}
