namespace Tolerance.Engine.Tests;

public class MotionTests
{
    private static AnimationClip Step(string name, float length, float speed) =>
        new AnimationClip(name, length, loop: true).WithRootVelocity(new(0, 0, speed)).MoveLinear("Foot", (0, default), (length, new(0, 0, length * speed)))
            .Call<Feet>(0, feet => feet.Heard.Add((name, feet.GetComponent<Animator>()!.eventWeight)));
    private sealed class Feet : Component { public readonly List<(string, float)> Heard = []; }

    private static Animator Walker(params StateBehaviour[] behaviours)
    {
        AnimatorController made = new AnimatorController("Walker").Parameter("Speed", ParameterKind.Float).Parameter("Way", ParameterKind.Float)
            .Parameter("Falls", ParameterKind.Bool);
        LayerNode legs = made.Layer();
        legs.Blend("Feet.Walks", new BlendTree("Way", "Speed", (new(0, 0), new AnimationClip("Stands", 3, loop: true)),
            (new(0, 1), Step("Walk", 1, 1)), (new(0, 3), Step("Run", 0.5f, 3)), (new(1, 0), Step("Aside", 1, 0)))).With(behaviours)
            .To("Falls", 0, new AnimatorCondition("Falls"));
        legs.State("Falls").With(behaviours).To("Walks", 0, new AnimatorCondition("Falls", Compare.IsNotSet));
        var body = new SceneObject("Body");
        new SceneObject("Foot", body.transform);
        body.AddComponent<Feet>();
        var animator = body.AddComponent<Animator>();
        animator.controller = made;
        return animator;
    }

    [Theory, InlineData(0, 0), InlineData(0.5f, 0.5f), InlineData(1, 1), InlineData(2, 2), InlineData(9, 3)]
    public void Root_motion_matches_the_blended_speed(float speed, float comes)
    {
        using var game = new HeadlessGame(60);
        Animator walker = Walker();
        walker.applyRootMotion = true;
        walker.transform.rotation = Angles.ToRotation(0, 90, 0);
        walker.SetFloat("Speed", speed);
        game.Advance(2);
        Assert.Equal(comes * 2, walker.transform.position.X, 0.1f);
        Assert.Equal(comes, walker.velocity.Length(), 0.01f);
        Transform foot = walker.transform.Find("Foot")!;
        float before = foot.localPosition.Z;
        game.Frame();
        if (foot.localPosition.Z > before) Assert.Equal(comes / 60, foot.localPosition.Z - before, 0.002f);
        // Only clips with weight raise events, each with its own weight.
        Assert.All(walker.GetComponent<Feet>()!.Heard, static heard => Assert.InRange(heard.Item2, 0.01f, 1));
        Assert.Equal(comes > 0, walker.GetComponent<Feet>()!.Heard.Count > 0);
    }

    [Fact]
    public void A_root_motion_handler_replaces_the_default_movement()
    {
        using var game = new HeadlessGame(60);
        Animator walker = Walker();
        walker.applyRootMotion = true;
        walker.SetFloat("Speed", 1);
        walker.onRootMotion += () => walker.transform.position = walker.rootPosition with { Y = 5 };
        game.Advance(1);
        Assert.Equal(1, walker.transform.position.Z, 0.05f);
        Assert.Equal(5, walker.transform.position.Y);
    }

    private sealed class StateRecorder : StateBehaviour
    {
        public readonly List<string> Lines = [];
        private void Note(string line) { if (Lines.Count == 0 || Lines[^1] != line) Lines.Add(line); }
        public override void OnStateMachineEnter(Animator animator, int layer) => Note("machine in");
        public override void OnStateMachineExit(Animator animator, int layer) => Note("machine out");
        public override void OnStateEnter(Animator animator, int layer) => Note("in");
        public override void OnStateExit(Animator animator, int layer) => Note("out");
        public override void OnStateUpdate(Animator animator, int layer) => Note("on");
        public override void OnStateMove(Animator animator, int layer) => Note("moves");
        public override void OnStateIK(Animator animator, int layer) => Note("posed");
    }

    [Fact]
    public void State_behaviours_get_enter_update_and_exit_calls()
    {
        using var game = new HeadlessGame(60);
        var diary = new StateRecorder();
        Animator walker = Walker(diary);
        game.Frame();
        game.Frame();
        walker.SetBool("Falls", true);
        game.Frame();
        Assert.Equal(["machine in", "in", "moves", "posed", "on", "moves", "posed", "out", "machine out", "machine in", "in", "moves", "posed"], diary.Lines);
    }
}
