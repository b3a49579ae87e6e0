using Tolerance.Engine;

namespace Tolerance.Content.Showroom;

/// <summary>A room that shows the engine's abilities at once, for developers and for the playthrough tests.</summary>
public static class Showroom
{
    public const string Scene = "Showroom";

    public static void Register() => Scenes.Register(Scene, Build);

    private static void Build()
    {
        new SceneObject("Showroom");
    }
}
