/*
 * Drives a simulated player with key presses and checks jumping, speed, crouching, the view and
 * the camera effects. Each test builds a PlayerRig, holds or releases keys, advances the game and
 * then reads the player's or the camera's state. Keys pressed with KeyDown stay down until KeyUp,
 * so later steps in a test can depend on keys pressed earlier. Waits are given in game seconds,
 * and tolerances allow for movement that is smoothed over several frames.
 */
using Tolerance.Engine;
using VantorFPSRuntime.SystemModules.CameraSystems.Effects;
using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace Tolerance.Framework.Tests;

public class PlayerTests
{
    /// <summary>
    /// Runs at several frame rates, because jump height and the number of landings must not depend
    /// on the length of a frame.
    /// </summary>
    [Theory, InlineData(30), InlineData(60), InlineData(144), InlineData(240)]
    public void A_hundred_jumps_are_a_hundred_equal_jumps(int framesPerSecond)
    {
        using var rig = new PlayerRig(framesPerSecond);
        int jumps = 0, landings = 0;
        rig.Player.OnJumpCallback += () => jumps++;
        rig.Player.OnGroundedCallback += () => landings++;
        for (int i = 0; i < 100; i++)
        {
            float top = 0;
            rig.Keys.KeyDown(KeyCode.Space);
            rig.Game.Frame();
            rig.Keys.KeyUp(KeyCode.Space);
            // A jump at 8.5 lasts about 0.77 s under this gravity, so 0.9 s is enough to land. The
            // extra millisecond per round shifts where each jump starts relative to the frames, so
            // that many different timings are tried.
            for (float t = 0; t < 0.9f + i * 0.001f; t += 1f / framesPerSecond)
            {
                rig.Game.Frame();
                top = MathF.Max(top, rig.Player.transform.position.Y);
            }
            // The exact height is 72.25 / 44.1, about 1.64; the range leaves room for the error of
            // stepping in whole frames.
            Assert.InRange(top, 1.55f, 1.9f); // 8.5² / 2g at 2.25 times normal gravity
            Assert.True(rig.Player.IsGrounded());
        }
        // Equal counts rule out a press that jumps twice, a landing that is reported twice and a
        // landing that is missed.
        Assert.Equal((100, 100), (jumps, landings));
    }

    [Fact]
    public void Speed_and_state_follow_the_keys()
    {
        using var rig = new PlayerRig();
        Assert.Equal(ControllerState.Idle, rig.Player.GetState());
        (KeyCode[] Keys, float Pace, ControllerState State)[] cases =
        [
            ([KeyCode.W], 7.5f, ControllerState.Running), ([KeyCode.W, KeyCode.LeftShift], 8.5f, ControllerState.Sprinting),
            ([KeyCode.S], 3.75f, ControllerState.Running), ([KeyCode.D], 5.625f, ControllerState.Running),
                ([KeyCode.W, KeyCode.Z], 4, ControllerState.Walking | ControllerState.Zooming),
        ];
        // Backwards is half of the running speed (3.75 of 7.5) and sideways three quarters
        // (5.625). Zooming brings the player down to walking, and the state then carries both
        // flags at once.
        foreach ((KeyCode[] keys, float speed, ControllerState state) in cases)
        {
            foreach (KeyCode key in keys) rig.Keys.KeyDown(key);
            rig.Game.Advance(1);
            Assert.Equal(state, rig.Player.GetState());
            // The vertical part is dropped, so only movement along the ground is measured.
            Assert.Equal(speed, (rig.Player.GetVelocity() with { Y = 0 }).Length(), 0.1f);
            foreach (KeyCode key in keys) rig.Keys.KeyUp(key);
            // A second without keys lets the player stop, so that one case doesn't carry speed or
            // state into the next.
            rig.Game.Advance(1);
        }
        Assert.Equal(ControllerState.Idle, rig.Player.GetState());
    }

    [Fact]
    public void A_crouched_player_stands_up_only_after_leaving_a_table()
    {
        using var rig = new PlayerRig();
        // The slab hangs at a height of 1.5, too low for a standing player of 1.8 but high enough
        // for a crouching one.
        FiringRange.Plate(new(0, 1.5f, 4), new(4, 0.1f, 4), "Table");
        rig.Hold(KeyCode.C, 0.7f);
        Assert.True(rig.Player.IsCrouched());
        Assert.InRange(rig.View.hinge.localPosition.Y, 0.85f, 1);
        rig.Hold(KeyCode.W, 1.2f);
        // Makes sure that the player really is under the table before the attempt to stand up, or
        // the next check would prove nothing.
        Assert.InRange(rig.Player.transform.position.Z, 2.5f, 5.5f);
        // The attempt is blocked here but not forgotten: the player stands up after walking out,
        // without another press of C.
        rig.Hold(KeyCode.C, 0.7f);
        Assert.True(rig.Player.IsCrouched());
        rig.Hold(KeyCode.W, 1.5f);
        rig.Game.Advance(0.6f);
        Assert.Equal((false, 1.8f), (rig.Player.IsCrouched(), rig.Player.GetCharacterController().height));
    }

    [Fact]
    public void The_view_stops_at_the_zenith_zooms_and_takes_kicks()
    {
        using var rig = new PlayerRig();
        // Two seconds of turning would be far more than a quarter circle, so the view must stop
        // when it points straight up.
        rig.Hold(KeyCode.I, 2);
        Assert.True(rig.View.hinge.forward.Y > 0.99f);
        // The keys turn the view by 175 degrees per second, so this is 90 degrees down, from the
        // zenith to the horizon. If the turn beyond the zenith had been stored, the view would
        // still be pointing up.
        rig.Hold(KeyCode.K, 90 / 175f);
        rig.Game.Advance(0.5f);
        Assert.Equal(0, rig.View.hinge.forward.Y, 0.08f);
        rig.View.AddRotation(new(0, 10));
        rig.Game.Advance(0.5f);
        // For a turn of 10 degrees the forward vector rises by sin 10°, about 0.174. The tolerance
        // of 0.08 is close to 5 degrees.
        Assert.Equal(MathF.Sin(10 * Angles.ToRadians), rig.View.hinge.forward.Y, 0.08f);

        for (int tap = 0; tap < 6; tap++) rig.Hold(KeyCode.Z, 0.05f); // quick taps must not make the FOV drift
        rig.Keys.KeyDown(KeyCode.Z);
        rig.Game.Advance(0.3f);
        Assert.Equal((true, 75f), (rig.View.IsZooming(), rig.View.camera.fieldOfView));
        rig.Keys.KeyUp(KeyCode.Z);
        // One frame after letting go the view is still widening, so the new default arrives in the
        // middle of the change and must become its goal.
        rig.Game.Frame();
        rig.View.defaultFOVSettings.SetValue(80); // changed in the pause menu, which opened while the player aimed
        rig.Game.Advance(0.3f);
        Assert.Equal((false, 80f), (rig.View.IsZooming(), rig.View.camera.fieldOfView));
        // Calling a combined delegate returns only the last handler's result, which would be true
        // here. The refusal must count although it comes first.
        rig.View.ZoomConditionCallback += () => false;
        rig.View.ZoomConditionCallback += () => true;
        rig.Hold(KeyCode.Z, 0.1f);
        Assert.Equal(80, rig.View.camera.fieldOfView);
    }

    [Fact]
    public void A_pause_in_the_middle_of_a_turn_stops_it()
    {
        using var rig = new PlayerRig();
        rig.View.AddRotation(new(30, 0));
        rig.Game.Frame();
        var before = rig.View.target.rotation;
        // Time stands still until the override is disposed at the end of this statement. The turn
        // must freeze where it is and then go on, not jump ahead by the second that passed.
        using (Time.OverrideScale()) rig.Game.Advance(1);
        Assert.Equal(before, rig.View.target.rotation);
        rig.Game.Advance(1);
        Assert.NotEqual(before, rig.View.target.rotation);
    }

    [Fact]
    public void The_view_bobs_leans_widens_and_dips()
    {
        // Only the running state gets a multiplier here, which is why the bob is measured while W
        // is held without sprinting.
        var settings = new HeadBobSettings { positionBobEnabled = true };
        settings.multipliers[ControllerState.Running] = new(1, 1);
        // The array exists before the rig because the callback fills it while the rig is being
        // built. Each moving effect gets its own hinge, so that its offset can be read alone.
        Transform[] hinges = [.. Enumerable.Range(0, 3).Select(_ => (Transform)null!)];
        using var rig = new PlayerRig(set: view =>
        {
            for (int i = 0; i < 3; i++) hinges[i] = new SceneObject("Effect", view.hinge).transform;
            view.cameraEffects = [new CameraHeadBobEffect { settings = settings, hinge = hinges[0] },
                new CameraSideSwayEffect { hinge = hinges[1] }, new CameraLandingEffect { hinge = hinges[2] }, new SprintFOVEffect()];
        });
        rig.Player.sceneObject.SetActive(false);
        rig.Player.sceneObject.SetActive(true); // the effects must restart
        rig.Keys.KeyDown(KeyCode.W);
        rig.Game.Advance(3);
        (float min, float max) = (1, -1);
        // The extremes start reversed (1 and -1) so that the first frame replaces both. The bob
        // has to swing to both sides of zero, not just sit at an offset.
        for (int frame = 0; frame < 60; frame++)
        {
            rig.Game.Frame();
            (min, max) = (MathF.Min(min, hinges[0].localPosition.Y), MathF.Max(max, hinges[0].localPosition.Y));
        }
        Assert.True(min < -0.01f && max > 0.01f, $"{min} to {max}");
        rig.Keys.KeyDown(KeyCode.LeftShift);
        rig.Game.Advance(1);
        Assert.Equal(95, rig.View.camera.fieldOfView, 0.01f);
        // Aiming interrupts the sprint's wider view; afterwards it must return to 95 and not to
        // the normal 85.
        rig.Hold(KeyCode.Z, 0.5f);
        rig.Game.Advance(1);
        Assert.Equal(95, rig.View.camera.fieldOfView, 0.01f);
        rig.Keys.KeyUp(KeyCode.W);
        rig.Game.Advance(1);
        // Shift is still held, but without movement there is no sprint, so the view narrows again.
        Assert.Equal(85, rig.View.camera.fieldOfView, 0.01f);
        rig.Keys.KeyDown(KeyCode.D);
        rig.Game.Advance(1);
        // Euler angles are read from 0 to 360, so a lean of -2 degrees appears as 358.
        Assert.Equal(358, hinges[1].localEulerAngles.Z, 0.5f);
        rig.Keys.KeyUp(KeyCode.D);
        rig.Hold(KeyCode.Space, 0.05f);
        float dip = 0;
        // Covers the jump, the landing and the recovery in one run. The lowest point is kept,
        // because the hinge must be back at zero by the end.
        for (int frame = 0; frame < 90; frame++) { rig.Game.Frame(); dip = MathF.Min(dip, hinges[2].localPosition.Y); }
        Assert.Equal(-0.35f, dip, 0.03f);
        Assert.Equal(0, hinges[2].localPosition.Y, 0.001f);
    }
}
