namespace Tolerance.Engine.Tests;

public class AnimatorTests
{
    private sealed class Rig : Component { public readonly List<string> Calls = []; }

    private readonly AnimationClip idle = new AnimationClip("Idle", 1, loop: true).Rotate("Cylinder", (0, default), (1, new(0, 0, 360)));
    private readonly AnimationClip reload = new AnimationClip("Reload", 2)
        .Move("Magazine", (0, default), (1, new(0, -0.2f, 0)), (2, default))
        .Call<Rig>(0, rig => rig.Calls.Add("click")).Call<Rig>(1, rig => rig.Calls.Add("out")).Call<Rig>(2, rig => rig.Calls.Add("in"));

    private (Animator animator, Rig rig, Transform magazine) Make()
    {
        var controller = new AnimatorController("Gun")
            .Parameter("Reload", ParameterKind.Trigger).Parameter("Aiming", ParameterKind.Bool).Parameter("Speed", ParameterKind.Float, 1);
        LayerNode layer = controller.Layer();
        layer.State("Idle", idle).To("Reload", 0, new AnimatorCondition("Reload"));
        layer.State("Reload", reload).Then("Idle");
        controller.Layer("Aim", 0).State("Hold", new AnimationClip("Hold", 1).Move("Magazine", (0, new(1, 0, 0))));
        var gun = new SceneObject("Gun");
        var body = new SceneObject("Body", gun.transform);
        var magazine = new SceneObject("Magazine", body.transform);
        magazine.transform.localPosition = new(0, -1, 0);
        new SceneObject("Cylinder", gun.transform);
        var animator = gun.AddComponent<Animator>();
        animator.controller = controller;
        return (animator, gun.AddComponent<Rig>(), magazine.transform);
    }

    [Theory, InlineData(60), InlineData(144), InlineData(11)]
    public void A_trigger_plays_the_reload_with_its_events_and_returns(int framesPerSecond)
    {
        using var game = new HeadlessGame(framesPerSecond);
        (Animator animator, Rig rig, Transform magazine) = Make();
        game.Advance(0.5f);
        Assert.True(animator.GetCurrentAnimatorStateInfo().IsName("Idle"));
        animator.SetTrigger("Reload");
        game.Advance(1.2f);
        Assert.Equal("Reload", animator.GetCurrentAnimatorStateInfo().name);
        Assert.Equal(["click", "out"], rig.Calls);
        Assert.InRange(magazine.localPosition.Y, -1.2f, -1.1f);
        game.Advance(1.5f);
        Assert.Equal(["click", "out", "in"], rig.Calls);
        Assert.Equal(new(0, -1, 0), magazine.localPosition);
        Assert.Equal("Idle", animator.GetCurrentAnimatorStateInfo().name);
    }

    [Fact]
    public void An_event_that_disables_another_animator_updates_none_twice()
    {
        using var game = new HeadlessGame();
        Animator other = Make().animator, caller = new SceneObject("Caller").AddComponent<Animator>();
        caller.controller = new AnimatorController();
        caller.controller.Layer().State("Stop", new AnimationClip("Stop", 1).Call<Animator>(0, _ => other.enabled = false));
        game.Advance(0.5f);
        Assert.Equal(0.5f, caller.GetCurrentAnimatorStateInfo().normalizedTime, 0.001f);
        caller.controller = null;
        Assert.Equal(default, caller.GetCurrentAnimatorStateInfo());
    }

    [Fact]
    public void Playing_from_the_middle_skips_earlier_events()
    {
        using var game = new HeadlessGame();
        (Animator animator, Rig rig, _) = Make();
        animator.Play("Reload", 0, 0.75f);
        animator.Play("No such state");
        Assert.Equal(0.75f, animator.GetCurrentAnimatorStateInfo().normalizedTime);
        game.Advance(1);
        Assert.Equal(["in"], rig.Calls);
        Assert.Equal((2f, 0f), (animator.GetClipLength("Reload"), animator.GetClipLength("None")));
    }

    [Fact]
    public void Cross_fades_and_layers_mix_poses()
    {
        using var game = new HeadlessGame();
        (Animator animator, _, Transform magazine) = Make();
        animator.Play("Reload", 0, 0.5f);
        animator.Evaluate(0);
        Assert.Equal(-1.2f, magazine.localPosition.Y, 0.001f);
        animator.CrossFadeInFixedTime(Animator.StringToHash("Base Layer.Idle"), 1);
        animator.speed = 0.5f;
        animator.Evaluate(1);
        Assert.True(animator.IsInTransition());
        Assert.InRange(magazine.localPosition.Y, -1.11f, -1.03f); // half way to rest, while the old clip went on
        animator.SetLayerWeight(animator.GetLayerIndex("Aim"), 0.5f);
        animator.Evaluate(0);
        Assert.Equal(0.5f, magazine.localPosition.X, 0.001f);
        animator.SetLayerWeight(7, 1); // no such layer
    }

    [Fact]
    public void Rewinding_and_switching_off_leaves_the_first_pose_and_playing_makes_no_garbage()
    {
        using var game = new HeadlessGame();
        (Animator animator, _, Transform magazine) = Make();
        animator.Play("Reload", 0, 0.4f);
        game.Advance(0.1f);
        animator.Play(animator.GetCurrentAnimatorStateInfo().name, 0, 0);
        animator.Evaluate(0);
        animator.enabled = false;
        game.Advance(1);
        Assert.Equal(new(0, -1, 0), magazine.localPosition);
        animator.enabled = true;
        game.Advance(3);
        Assert.Equal(0, Garbage.Of(() => game.Advance(3)));
    }

    [Fact]
    public void An_interrupted_cross_fade_continues_from_the_blended_pose()
    {
        using var game = new HeadlessGame();
        (Animator animator, _, Transform magazine) = Make();
        animator.Play("Reload", 0, 0.5f);
        game.Frame();
        float last = magazine.localPosition.Y;
        for (int frame = 0; frame < 60; frame++)
        {
            if (frame % 9 == 0) animator.CrossFadeInFixedTime(frame % 2 == 0 ? "Idle" : "Reload", 0.4f);
            game.Frame();
            Assert.Equal(last, magazine.localPosition.Y, 0.02f);
            last = magazine.localPosition.Y;
        }
    }
}
