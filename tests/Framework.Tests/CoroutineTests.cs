/*
 * Checks the handle that runs one coroutine at a time for an owner component, and the yield
 * instruction that can be paused, resumed or terminated. The routines write to the shared notes
 * list, so its order shows which steps ran and which were cut off. Time moves only when a test
 * calls Frame or Advance, but a routine's first step runs inside Start itself.
 */
using System.Collections;
using Tolerance.Engine;
using VantorFPSRuntime.CoreModules.Coroutines;

namespace Tolerance.Framework.Tests;

public class CoroutineTests
{
    private sealed class Owner : Component;
    private readonly List<string> notes = [];

    private IEnumerator Work(string name)
    {
        notes.Add(name);
        yield return new WaitSeconds(1);
        notes.Add(name + " done");
    }
    private IEnumerator AtOnce() { notes.Add("at once"); yield break; }

    [Fact]
    public void One_routine_at_a_time_unless_forced()
    {
        using var game = new HeadlessGame();
        var handle = new CoroutineObject<string>(new SceneObject().AddComponent<Owner>());
        Assert.True(handle.Start(Work, "a"));
        Assert.False(handle.Start(Work, "b"));
        Assert.True(handle.Start(Work, "c", force: true));
        Assert.True(handle.IsProcessing());
        game.Advance(1.1f);
        // The refused "b" never ran its first step, and "a" has no "done" because the forced start
        // of "c" stopped it during its wait.
        Assert.Equal(["a", "c", "c done"], notes);
        Assert.False(handle.IsProcessing());
        Assert.False(handle.Stop());
    }

    [Fact]
    public void A_routine_that_ends_or_is_stopped_in_its_first_step_leaves_the_handle_free()
    {
        using var game = new HeadlessGame();
        var handle = new CoroutineObject(new SceneObject().AddComponent<Owner>());
        Assert.True(handle.Start(AtOnce));
        // The routine was over before Start returned, so Start must not mark the handle as busy
        // afterwards.
        Assert.False(handle.IsProcessing());
        Assert.True(handle.Start(StopsItself));
        Assert.False(handle.IsProcessing());
        game.Advance(0.1f);
        Assert.Equal(["at once"], notes);

        // Stop is called here while Start is still running the first step; the note after the
        // yield must never appear.
        IEnumerator StopsItself() { handle.Stop(); yield return null; notes.Add("went on"); }
    }

    [Fact]
    public void An_inactive_owner_starts_nothing_and_keeps_the_handle_until_stop()
    {
        using var game = new HeadlessGame();
        var owner = new SceneObject().AddComponent<Owner>();
        var handle = new CoroutineObject(owner);
        handle.Start(() => Work("a"));
        owner.sceneObject.SetActive(false);
        // Even a forced start fails on an inactive owner, and it leaves the handle as it was.
        Assert.False(handle.Start(AtOnce, force: true));
        Assert.True(handle.IsProcessing());
        owner.sceneObject.SetActive(true);
        // Reactivating the owner doesn't free the handle: an unforced start is refused until Stop
        // clears it.
        Assert.False(handle.Start(AtOnce));
        Assert.True(handle.Stop());
        Assert.True(handle.Start(AtOnce));
        Assert.Equal(["a", "at once"], notes);
    }

    private sealed class Countdown(int steps) : VantorYieldInstruction
    {
        public int Left = steps;
        /// <summary>
        /// True means keep waiting. From 10, nine updates return true and the tenth ends the wait.
        /// </summary>
        protected override bool Update() => --Left > 0;
    }

    [Fact]
    public void A_wait_can_be_paused_resumed_and_ended()
    {
        using var game = new HeadlessGame();
        var wait = new Countdown(10);
        wait.OnStartedCallback += _ => notes.Add("started");
        wait.OnPausedCallback += _ => notes.Add("paused");
        wait.OnDoneCallback += _ => notes.Add("done");
        wait.OnTerminatedCallback += _ => notes.Add("terminated");
        wait.Pause(); // not begun yet
        new SceneObject().AddComponent<Owner>().StartRoutine(Waiting());
        game.Frame();
        wait.Pause();
        // A second pause in a row raises no second callback, so "paused" is noted once.
        wait.Pause();
        int left = wait.Left;
        game.Advance(1);
        Assert.Equal(left, wait.Left);
        wait.Resume();
        game.Frame();
        Assert.Equal(left - 1, wait.Left);
        // Terminating raises its own callback instead of the done one, and the waiting routine
        // still goes on to "after".
        wait.Terminate();
        game.Frame();
        Assert.Equal(["started", "paused", "terminated", "after"], notes);

        IEnumerator Waiting() { yield return wait; notes.Add("after"); }
    }
}
