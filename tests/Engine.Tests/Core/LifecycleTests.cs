using System.Collections;
using System.Numerics;

namespace Tolerance.Engine.Tests.Core;

public sealed class LifecycleTests : IDisposable
{
    private static readonly List<string> Told = [];
    private readonly HeadlessGame game = new();

    public LifecycleTests() => Told.Clear();
    public void Dispose() => game.Dispose();

    private class LifecycleRecorder : Component
    {
        public string label = "";
        protected override void Awake() => Told.Add($"{label} awake");
        protected override void OnEnable() => Told.Add($"{label} enabled");
        protected override void Start() => Told.Add($"{label} started");
        protected override void OnDisable() => Told.Add($"{label} disabled");
        protected override void OnDestroy() => Told.Add($"{label} destroyed");
    }

    private static LifecycleRecorder Make(string label, Transform? parent = null)
    {
        LifecycleRecorder witness = new SceneObject(label, parent).AddComponent<LifecycleRecorder>();
        witness.label = label;
        return witness;
    }

    [Fact]
    public void A_scene_creates_all_before_it_enables_or_starts_any()
    {
        Scenes.Register("room", () => { Make("a", Make("b").transform); Make("c"); });
        Scenes.Load("room").Forget();
        game.Frame();
        game.Frame();
        Assert.Equal(["b awake", "a awake", "c awake", "b enabled", "a enabled", "c enabled", "b started", "a started", "c started"], Told);
    }

    [Fact]
    public void Loading_a_scene_destroys_all_but_persistent_objects()
    {
        SceneObject manager = new("manager"), prop = new("prop");
        manager.KeepAcrossScenes();
        Scenes.Register("room", () => new SceneObject("table"));
        Task loading = Scenes.Load("room");
        Assert.True(prop.IsAlive());
        game.Frame();
        Assert.True(manager.IsAlive());
        Assert.False(prop.IsAlive());
        Assert.NotNull(SceneObject.Find("table"));
        Assert.True(loading.IsCompletedSuccessfully);
    }

    [Fact]
    public void A_scene_that_fails_to_build_keeps_the_old_one_and_reports_the_error()
    {
        var prop = new SceneObject("prop");
        Scenes.Register("broken", () => throw new InvalidOperationException());
        Task loading = Scenes.Load("broken");
        game.Frame();
        Assert.True(loading.IsFaulted);
        Assert.True(prop.IsAlive());
    }

    /// <summary>Scenes are preloaded while the loading screen animates.</summary>
    [Fact]
    public void Templates_made_on_another_thread_stay_out_of_the_game()
    {
        new SceneObject("player");
        Assets.RegisterTemplate("room", () =>
        {
            SceneObject room = Make("room").sceneObject;
            SceneObject.Destroy(Make("scaffold", room.transform).sceneObject);
            Make("table", room.transform);
            return room;
        });
        _ = Assets.PreloadAsync("room");
        Jobs.WaitAll();
        Assert.Equal(["player"], World.RootObjects.Select(static top => top.name));
        Assert.DoesNotContain("room awake", Told);
        SceneObject copy = Assets.Instantiate("room");
        Assert.Equal(["table"], copy.transform.Children.Select(static child => child.sceneObject.name));
        Assert.Contains("table awake", Told);
    }

    [Fact]
    public void A_destroyed_object_is_absent_at_once_and_leaves_before_the_frame_is_drawn()
    {
        SceneObject parent = new("parent");
        LifecycleRecorder child = Make("child", parent.transform);
        game.Frame();
        Told.Clear();
        SceneObject.Destroy(child.sceneObject);
        Assert.False(child.IsAlive());
        Assert.Equal(1, parent.transform.childCount);
        parent.AddComponent<Gun>().StartRoutine(Count());
        game.Frame();
        Assert.Equal(["child disabled", "child destroyed", "0 drawn"], Told);

        IEnumerator Count()
        {
            yield return new WaitEndOfFrame(); // after drawing
            Told.Add($"{parent.transform.childCount} drawn");
        }
    }

    private sealed class Gun : Component
    {
        public Transform muzzle = null!;
        public SceneObject bullet = null!;
        public List<Round> rounds = [];
        public Curve kick = null!;
        public SceneEvent fired = new();
        public int shots;
        public List<Action> listeners = [];
        public HashSet<Transform> seen = [];
        [NotCloned] public object? handle;
    }
    private sealed class Round { public Transform? at; public int grains; }

    [Fact]
    public void A_clone_owns_its_data_points_at_its_own_nodes_and_shares_assets()
    {
        Assets.RegisterTemplate("gun", () =>
        {
            Gun made = new SceneObject("gun").AddComponent<Gun>();
            made.muzzle = new SceneObject("muzzle", made.transform).transform;
            made.muzzle.localPosition = new(0, 0, 1);
            made.rounds.Add(new() { at = made.muzzle, grains = 55 });
            made.kick = Curve.Linear();
            made.seen.Add(made.muzzle);
            made.handle = new();
            made.listeners.Add(() => made.shots++);
            made.fired.Bind(made, g => g.shots++);
            return made.sceneObject;
        });
        var outside = new SceneObject("bullet");
        Gun template = Assets.Load<SceneObject>("gun").GetComponent<Gun>()!;
        template.bullet = outside;

        Gun copy = Assets.Instantiate("gun").GetComponent<Gun>()!;
        Assert.Same(copy.transform.GetChild(0), copy.muzzle);
        Assert.Same(copy.muzzle, copy.rounds[0].at);
        Assert.NotSame(template.rounds[0], copy.rounds[0]);
        Assert.Equal(55, copy.rounds[0].grains);
        Assert.Same(template.kick, copy.kick);
        Assert.Same(outside, copy.bullet);
        Assert.Same(copy.muzzle, Assert.Single(copy.seen));
        Assert.Null(copy.handle);
        Assert.Empty(copy.listeners);
        copy.fired.Invoke();
        Assert.Equal((1, 0), (copy.shots, template.shots));
        Assert.True(copy.sceneObject.activeInHierarchy);
        template.sceneObject.SetActive(false);
        template.sceneObject.SetActive(true);
        Assert.False(template.sceneObject.activeInHierarchy);
    }

    [Fact]
    public void A_component_that_breaks_does_not_stop_the_frame()
    {
        int errors = 0;
        void Count(LogLevel level, string text) { if (level == LogLevel.Error && text.Contains("Broken")) errors++; }
        Log.Written += Count;
        new SceneObject("broken").AddComponent<Broken>();
        Counter counter = new SceneObject("fine").AddComponent<Counter>();
        game.Frame();
        game.Frame();
        Log.Written -= Count;
        Assert.Equal((2, 2), (errors, counter.frames));
    }
    private sealed class Broken : Component { protected override void Update() => throw new InvalidOperationException(); }
    private sealed class Counter : Component
    {
        public int frames, steps;
        protected override void Update() => frames++;
        protected override void FixedUpdate() => steps++;
    }

    [Fact]
    public void A_hitch_never_piles_up_physics_and_a_stopped_clock_stops_it()
    {
        Counter counter = new SceneObject("counter").AddComponent<Counter>();
        World.Frame(2);
        Assert.Equal(Time.MaxStepsPerFrame, counter.steps);
        game.Frame();
        Assert.InRange(counter.steps, Time.MaxStepsPerFrame, Time.MaxStepsPerFrame + 1);
        int before = counter.steps;
        Time.timeScale = 0;
        game.Advance(1);
        Assert.Equal((before, 62), (counter.steps, counter.frames));
    }

    [Fact]
    public void An_idle_frame_makes_no_garbage()
    {
        for (int i = 0; i < 50; i++) new SceneObject("o").AddComponent<Counter>().StartRoutine(Idle());
        game.Advance(1);
        Assert.Equal(0, Garbage.Of(() => game.Advance(1)));
        static System.Collections.IEnumerator Idle() { while (true) yield return null; }
    }

    [Fact]
    public void Reparenting_keeps_the_world_pose()
    {
        var parent = new SceneObject("parent").transform;
        parent.position = new(5, 1, 0);
        parent.eulerAngles = new(0, 90, 0);
        parent.localScale = new(2);
        Transform child = new SceneObject("child").transform;
        child.position = new(1, 2, 3);
        child.eulerAngles = new(10, 350, 0);
        child.SetParent(parent);
        Near(new(1, 2, 3), child.position);
        Near(new(10, 350, 0), child.eulerAngles);
        Near(new(0.5f), child.localScale);
        Near(Vector3.UnitX, parent.forward); // a positive yaw turns right
        static void Near(Vector3 expected, Vector3 actual) => Assert.True((expected - actual).Length() < 0.01f, $"{expected} != {actual}");
    }
}
