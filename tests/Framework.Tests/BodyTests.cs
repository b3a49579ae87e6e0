/*
 * Checks two things that follow the player: the body that others see, and the bar that shows a
 * held key. Each test builds a PlayerRig, presses keys or turns the player, advances the game and
 * reads the animator, the body's direction or the bar's fill. Their steps depend on each other,
 * since each starts from the state the previous one left.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.UIModules.UIElements.HUD;

namespace Tolerance.Framework.Tests;

public class BodyTests
{
    /// <summary>
    /// The object is inactive while its parts are added, so the body wakes with its animator,
    /// player and settings already assigned.
    /// </summary>
    private static (RemoteBody Body, Animator Moves) AddBody(PlayerRig rig, Action<RemoteBody> set)
    {
        var shown = new SceneObject("Body", rig.Player.transform);
        shown.SetActive(false);
        AnimatorController moves = new AnimatorController("Body").Parameter("Speed", ParameterKind.Float)
            .Parameter("Direction", ParameterKind.Float).Parameter("IsCrouched", ParameterKind.Bool);
        moves.Layer().State("Stands");
        var animator = shown.AddComponent<Animator>();
        animator.controller = moves;
        var body = shown.AddComponent<RemoteBody>();
        body.controller = rig.Player;
        set(body);
        shown.SetActive(true);
        return (body, animator);
    }

    [Fact]
    public void The_body_follows_the_players_speed_and_turns_only_past_the_angle_tolerance()
    {
        using var rig = new PlayerRig();
        (RemoteBody body, Animator moves) = AddBody(rig, static body => (body.angleTolerance, body.rotateDuration) = (40, 0.3f));
        rig.Keys.KeyDown(KeyCode.W);
        rig.Game.Advance(1);
        Assert.Equal(rig.Player.GetVelocity().Length(), moves.GetFloat("Speed"), 0.3f);
        rig.Keys.KeyUp(KeyCode.W);
        rig.Game.Advance(2);
        Assert.Equal(0, moves.GetFloat("Speed"));
        // A turn of 30 degrees is within the tolerance of 40, so the body keeps facing along Z. At
        // 60 it must turn, and 0.6 seconds leaves ample time for the 0.3 second rotation.
        rig.Player.transform.rotation = Angles.ToRotation(0, 30, 0);
        rig.Game.Advance(0.5f);
        Assert.Equal(1, body.transform.forward.Z, 0.001f);
        rig.Player.transform.rotation = Angles.ToRotation(0, 60, 0);
        rig.Game.Advance(0.6f);
        Assert.Equal(1, Vector3.Dot(body.transform.forward, rig.Player.transform.forward), 0.001f);
    }

    private sealed class Thing : InteractiveObject { public override bool Execute(Transform other) => true; }

    [Fact]
    public void The_hold_bar_fills_drains_on_release_and_resumes()
    {
        using var rig = new PlayerRig();
        var hold = new InputAction("Take", "<Keyboard>/m", "Hold(duration=1)");
        // The action joins the player's map before the thing is activated, because the thing
        // refers to it by the path "Player/Take".
        InputReceiver.JumpAction.map!.Add(hold).Enable();
        var hidden = new SceneObject("Thing");
        hidden.SetActive(false);
        var thing = hidden.AddComponent<Thing>();
        (thing.invokeType, thing.inputPath) = (InvokeType.Viewer, "Player/Take");
        hidden.SetActive(true);
        Image bar = Widgets.Add<Image>(Canvas.Make("Page").transform, "Bar");
        bar.sceneObject.AddComponent<LongPressImageFill>().SetInteractiveObject(thing);
        thing.Activate(rig.Player.transform);

        rig.Keys.KeyDown(KeyCode.M);
        rig.Game.Advance(0.6f);
        Assert.Equal(0.6f, bar.fillAmount, 0.06f);
        rig.Keys.KeyUp(KeyCode.M);
        rig.Game.Advance(0.2f);
        // The bar moves by 1 per second both ways: 0.6 less 0.2 seconds of release is 0.4, and 0.3
        // seconds more of holding gives 0.7 instead of starting again at zero.
        Assert.Equal(0.4f, bar.fillAmount, 0.06f);
        rig.Keys.KeyDown(KeyCode.M);
        rig.Game.Advance(0.3f);
        Assert.Equal(0.7f, bar.fillAmount, 0.08f);
        // The key is still down here, so the bar must empty because the thing is no longer active,
        // not because of a release.
        thing.Diactivate();
        rig.Game.Advance(0.1f);
        Assert.Equal(0, bar.fillAmount);
    }
}
