using System.Collections;

namespace Tolerance.Engine.Tests.Core;

public sealed class WaitingTests : IDisposable
{
    private readonly HeadlessGame game = new();
    private readonly Owner owner = new SceneObject("owner").AddComponent<Owner>();
    private readonly List<string> told = [];

    public void Dispose() => game.Dispose();
    private sealed class Owner : Component;

    [Fact]
    public void The_first_step_runs_in_the_call_and_nested_work_is_waited_for()
    {
        Routine routine = owner.StartRoutine(Outer())!;
        Assert.Equal(["outer", "inner"], told);
        game.Frame();
        Assert.Equal(["outer", "inner", "inner done", "outer done"], told);
        Assert.True(routine.IsDone);

        // A separately started routine also resumes its waiter in the same frame.
        owner.StartRoutine(Waiting());
        game.Frame();
        Assert.Equal("waited", told[^1]);

        IEnumerator Waiting() { yield return owner.StartRoutine(Inner()); told.Add("waited"); }
        IEnumerator Outer() { told.Add("outer"); yield return Inner(); told.Add("outer done"); }
        IEnumerator Inner() { told.Add("inner"); yield return null; told.Add("inner done"); }
    }

    [Theory, InlineData(30), InlineData(144)]
    public void A_wait_is_reusable_and_ends_on_the_first_frame_after_its_time(int framesPerSecond)
    {
        using var other = new HeadlessGame(framesPerSecond);
        int turns = 0;
        new SceneObject("o").AddComponent<Owner>().StartRoutine(Tick());
        other.Advance(1.05f);
        Assert.InRange(turns, 9, 10);
        IEnumerator Tick() { var wait = new WaitSeconds(0.1f); while (true) { yield return wait; turns++; } }
    }

    [Fact]
    public void A_routine_may_stop_itself_or_deactivate_its_owner()
    {
        Routine? self = null;
        self = owner.StartRoutine(Stops());
        owner.StartRoutine(Sleeps());
        game.Advance(0.1f);
        Assert.Equal(["stopping", "sleeping"], told);
        Assert.True(self!.IsDone);
        Assert.False(owner.sceneObject.activeSelf);

        IEnumerator Stops() { yield return null; told.Add("stopping"); self!.Stop(); yield return null; told.Add("never"); }
        IEnumerator Sleeps() { yield return null; told.Add("sleeping"); owner.sceneObject.SetActive(false); yield return null; told.Add("never"); }
    }

    [Fact]
    public void A_condition_that_fails_ends_its_routine_and_nothing_else()
    {
        owner.StartRoutine(Waits());
        game.Frame();
        new SceneObject("other").AddComponent<Owner>().StartRoutine(Tells());
        game.Frame();
        Assert.Equal(["told"], told);

        IEnumerator Waits() { yield return new WaitWhile(static () => throw new InvalidOperationException()); told.Add("never"); }
        IEnumerator Tells() { yield return null; told.Add("told"); }
    }

    [Fact]
    public void Routines_outlive_a_disabled_component_but_not_an_inactive_object()
    {
        int steps = 0;
        owner.StartRoutine(Count());
        owner.enabled = false;
        game.Frame();
        Assert.Equal(2, steps);
        owner.sceneObject.SetActive(false);
        owner.sceneObject.SetActive(true);
        game.Frame();
        Assert.Equal(2, steps);
        IEnumerator Count() { while (true) { steps++; yield return null; } }
    }

    [Fact]
    public void Awaited_work_comes_back_to_the_games_thread_and_clock()
    {
        int thread = Environment.CurrentManagedThreadId;
        game.Frame();
        Work().Forget();
        Assert.False(game.AdvanceUntil(() => told.Count == 2, 0.4f));
        Assert.True(game.AdvanceUntil(() => told.Count == 2, 0.2f));
        Assert.Equal([$"{thread}", $"{thread}"], told);
        async Task Work()
        {
            told.Add($"{Environment.CurrentManagedThreadId}");
            await Wait.Seconds(0.5f);
            told.Add($"{Environment.CurrentManagedThreadId}");
        }
    }

    [Fact]
    public void Waits_that_end_in_one_frame_resume_in_order()
    {
        foreach (string name in new[] { "first", "second", "third" }) Work(name).Forget();
        game.Advance(0.2f);
        Assert.Equal(["first", "second", "third"], told);
        async Task Work(string name) { await Wait.Seconds(0.1f); told.Add(name); }
    }

    [Fact]
    public void Only_UI_tweens_run_while_paused()
    {
        Transform thing = new SceneObject("thing").transform, page = Engine.UI.RectTransform.Make("page", null);
        thing.TweenScale(2, 0.1f);
        page.TweenScale(2, 0.1f);
        using (Time.OverrideScale(0)) game.Advance(0.2f);
        Assert.Equal((1f, 2f), (thing.localScale.X, page.localScale.X));
    }

    [Fact]
    public void A_killed_or_replaced_tween_never_completes()
    {
        var target = new SceneObject("t").transform;
        target.TweenPosition(new(1, 0, 0), 0.2f).OnComplete(() => told.Add("first"));
        game.Advance(0.1f);
        target.TweenPosition(new(0, 2, 0), 0.2f).OnComplete(() => told.Add("second"));
        game.Advance(0.3f);
        Assert.Equal(["second"], told);
        Assert.Equal(new(0, 2, 0), target.position);
        target.TweenScale(2, 0).OnComplete(() => told.Add("at once"));
        game.Frame();
        Assert.Equal("at once", told[^1]);
        target.TweenLocalPosition(default, 0.1f).SetLoops(4, yoyo: true);
        game.Advance(0.25f);
        Assert.InRange(target.position.Y, 0.1f, 1.9f);
        game.Advance(0.25f);
        Assert.Equal(2, target.position.Y, 3);
        target.TweenScale(9, 1).SetEase(static _ => 0).Complete(); // a curve that ends at its start
        Assert.Equal(2, target.localScale.X);
    }

    [Fact]
    public void Damaged_preferences_are_set_aside_and_a_failed_save_is_repeated()
    {
        string folder = Directory.CreateTempSubdirectory().FullName, file = Path.Combine(folder, "preferences.json");
        File.WriteAllText(file, "{ not json");
        Preferences.Open(file);
        Assert.Equal(7, Preferences.GetInt("volume", 7));
        Assert.True(File.Exists(file + ".damaged"));
        Preferences.SetFloat("sensitivity", 0.1f);
        Directory.CreateDirectory(file + ".new"); // the first save fails
        Preferences.Save();
        Assert.False(File.Exists(file));
        Directory.Delete(file + ".new");
        Preferences.Save();
        Preferences.Open(file);
        Assert.Equal(0.1f, Preferences.GetFloat("sensitivity"));
        Directory.Delete(folder, true);
    }
}
