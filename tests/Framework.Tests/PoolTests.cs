/*
 * Checks how pooled objects are created, stored, handed out again and cleaned up. Most tests make
 * a template, ask the pool manager for instances and push them back, then compare the instances
 * with the container's counts. A container belongs to a pool object ID, its length is the number
 * of waiting instances and its size is its capacity. A game must exist before the manager is used,
 * and destruction and timers need it to advance.
 */
using System.Numerics;
using Tolerance.Engine;
using VantorFPSRuntime.SystemModules;
using static VantorFPSRuntime.SystemModules.PoolContainerBase;

namespace Tolerance.Framework.Tests;

using VantorFPSRuntime.CoreModules.Pattern;

public class PoolTests
{
    /// <summary>
    /// The object is registered as a template and then loaded, so the tests get the loaded asset's
    /// component and not an object placed in the scene.
    /// </summary>
    private static PoolObject Template(string name = "Shell")
    {
        Assets.RegisterTemplate(name, () =>
        {
            var made = new SceneObject(name);
            made.AddComponent<PoolObject>();
            return made;
        });
        return Assets.Load<SceneObject>(name).GetComponent<PoolObject>()!;
    }
    /// <summary>
    /// Looked up at each use, so no test holds on to a manager from another test's game.
    /// </summary>
    private static PoolManager Manager => Singleton<PoolManager>.GetRuntimeInstance()!;

    [Fact]
    public void Instances_are_reused_last_in_first_out()
    {
        using var game = new HeadlessGame();
        PoolObject template = Template();
        PoolObject[] made = [.. Enumerable.Range(0, 4).Select(_ => Manager.CreateOrPop(template, Vector3.One, Quaternion.Identity)!)];
        Assert.Equal(4, made.Distinct().Count());
        Assert.All(made, one => Assert.Equal((true, template.GetPoolObjectID()), (one.sceneObject.activeInHierarchy, one.GetPoolObjectID())));
        Assert.Equal(1, Manager.GetPoolContainer(template)!.GetSize());
        foreach (PoolObject one in made) one.Push();
        // Four instances are waiting, and the capacity grew from 1 to 5 to take them.
        Assert.Equal((4, 5), (Manager.GetPoolContainer(template)!.GetLength(), Manager.GetPoolContainer(template)!.GetSize()));
        Assert.False(made[0].sceneObject.activeSelf);
        // The fourth was pushed last, so it comes out first.
        Assert.Same(made[3], Manager.CreateOrPop(template));
        Assert.True(made[3].sceneObject.activeSelf);
    }

    [Fact]
    public void No_instance_is_handed_out_twice_or_after_being_destroyed()
    {
        using var game = new HeadlessGame();
        PoolObject template = Template();
        PoolObject first = Manager.CreateOrPop(template)!, second = Manager.CreateOrPop(template)!;
        int told = 0;
        first.OnAfterPushCallback += () => told++;
        first.Push();
        // The second push must do nothing. If it stored the object again, two callers could later
        // get the same instance.
        first.Push();
        second.Push();
        Assert.Equal(1, told);
        SceneObject.Destroy(second.sceneObject);
        // The destroyed instance is on top of the pool and has to be skipped. After the first is
        // taken nothing is waiting, so the next request makes a new one.
        Assert.Same(first, Manager.CreateOrPop(template));
        Assert.NotSame(first, Manager.CreateOrPop(template));
    }

    [Fact]
    public void A_pool_outlives_the_bullet_that_it_was_made_from()
    {
        using var game = new HeadlessGame();
        var gun = new SceneObject("Bullet").AddComponent<PoolObject>();
        gun.Push(); // becomes the container's template
        // The bullet is the only waiting instance, so it is the one that comes out and is
        // destroyed; the container is left with a dead template.
        SceneObject.Destroy(Manager.CreateOrPop(gun)!.sceneObject);
        game.Frame();
        var other = new SceneObject("Bullet").AddComponent<PoolObject>();
        // Sharing the ID leads the new bullet to the old container, which must still deliver
        // something alive.
        other.SetPoolObjectID(gun.GetPoolObjectID());
        Assert.True(Manager.CreateOrPop(other).IsAlive());
    }

    /// <summary>
    /// All three start with a capacity of 2 and get three instances. Free keeps the third, the
    /// others destroy it. Once empty, Free and Dynamic make a new instance, while Fixed returns
    /// null.
    /// </summary>
    [Theory]
    [InlineData(Allocator.Free, 3, true), InlineData(Allocator.Fixed, 2, false), InlineData(Allocator.Dynamic, 2, true)]
    public void Containers_keep_and_grow_by_their_allocator(Allocator allocator, int kept, bool grows)
    {
        using var game = new HeadlessGame();
        PoolObject template = Template();
        PoolObject[] made = [.. Enumerable.Range(0, 3).Select(_ => SceneObject.Instantiate(template))];
        var container = new PoolContainer(template, allocator, 2);
        foreach (PoolObject one in made) container.Push(one);
        Assert.Equal((kept, kept == 3), (container.GetLength(), made[2].IsAlive()));
        while (container.GetLength() > 0) container.Pop();
        Assert.Equal(grows, container.Pop() is not null);
        container.Reallocate(Allocator.Dynamic, 4);
        // Reallocating fills the container up to its new capacity; the smaller one afterwards
        // discards what no longer fits.
        Assert.Equal(4, container.GetLength());
        container.Reallocate(Allocator.Fixed, 1);
        Assert.Equal(1, container.GetLength());
    }

    [Fact]
    public void Timers_push_after_each_activation_and_at_once_when_asked()
    {
        using var game = new HeadlessGame();
        var shell = new SceneObject().AddComponent<PoolObject>();
        var timer = shell.sceneObject.AddComponent<AutoPush>();
        timer.delay = 1;
        shell.Push();
        // The second round shows that the timer starts anew at each activation. Both rounds get
        // the same shell back, since it is the only one in the pool.
        for (int round = 0; round < 2; round++)
        {
            Manager.CreateOrPop(shell);
            game.Advance(0.9f);
            Assert.True(shell.sceneObject.activeSelf);
            game.Advance(0.2f);
            Assert.False(shell.sceneObject.activeSelf);
        }
        // The length must stay at 1, so asking a pooled object to push itself doesn't store it
        // twice.
        timer.PushNow(); // already pooled
        Assert.Equal(1, Manager.GetPoolContainer(shell)!.GetLength());
        Assert.False(Manager.RemoveContainer("unknown"));
        Assert.True(Manager.RemoveContainer(shell));
    }

    [Fact]
    public void Active_instances_are_recalled_on_a_scene_change()
    {
        using var game = new HeadlessGame();
        Scenes.Register("Next", () => new SceneObject("Next"));
        PoolObject template = Template();
        // Placed under the manager so that it outlives the scene change and can be taken back into
        // the pool while still in use.
        PoolObject flying = Manager.CreateOrPop(template, Vector3.Zero, Quaternion.Identity, Manager.transform)!;
        Scenes.Load("Next");
        game.Advance(0.1f);
        Assert.Equal((false, 1), (flying.sceneObject.activeSelf, Manager.GetPoolContainer(template)!.GetLength()));
        SceneObject.Destroy(template.sceneObject);
        game.Frame();
        Scenes.Load("Next");
        game.Advance(0.1f);
        // With its template gone, the next scene change drops the container and destroys the
        // instance that was waiting in it.
        Assert.Equal((false, 0), (flying.IsAlive(), Manager.ContainerCount()));
    }
}
