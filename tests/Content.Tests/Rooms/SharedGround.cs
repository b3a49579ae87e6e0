using Tolerance.Content.Rooms.Proving;
using Tolerance.Engine;

namespace Tolerance.Content.Tests.Rooms;

/// <summary>The proving ground, built by the first test that needs it, as that takes over a second. Every test gets its own copy.</summary>
internal static class SharedGround
{
    private static SceneObject? template;

    public static SceneObject Instantiate() => SceneObject.Instantiate(template ??= Assets.Load<SceneObject>(ProvingGround.Address));
}
