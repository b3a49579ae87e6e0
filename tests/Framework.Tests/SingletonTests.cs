/*
 * Checks how Singleton<PoolManager>.GetRuntimeInstance picks its instance over time: made on the
 * first request, kept through a scene load, replaced by a newer copy and taken up again once that
 * copy is destroyed.
 */
using Tolerance.Engine;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Framework.Tests;

using VantorFPSRuntime.CoreModules.Pattern;

public class SingletonTests
{
    [Fact]
    public void It_is_made_when_first_asked_for_and_the_newest_copy_takes_over()
    {
        using var game = new HeadlessGame();
        PoolManager made = Singleton<PoolManager>.GetRuntimeInstance()!;
        Assert.Equal("[Singleton] - PoolManager", made.name);
        Assert.Same(made, Singleton<PoolManager>.GetRuntimeInstance());
        Scenes.Register("Next", () => { });
        Scenes.Load("Next");
        game.Frame();
        Assert.True(made.IsAlive());
        var newer = new SceneObject("Second").AddComponent<PoolManager>();
        Assert.Same(newer, Singleton<PoolManager>.GetRuntimeInstance());
        Assert.True(made.IsAlive());
        // The first copy was only outranked, not destroyed, so it can take the role back here.
        SceneObject.Destroy(newer.sceneObject);
        Assert.Same(made, Singleton<PoolManager>.GetRuntimeInstance());
    }
}
