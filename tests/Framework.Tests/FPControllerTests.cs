/*
 * Plays the self-contained controllers, and in some tests the rig's own player, through walls,
 * rails, jumps, crouching and ladders. CreateController swaps the rig's player for a body with
 * either a Rigidbody or a CharacterController, and the tests then hold keys and advance the game
 * frame by frame. Results are read from the body's position and state, with tolerances instead of
 * exact values. Keys stay down until they are released, so several steps depend on a key that was
 * pressed earlier.
 */
using System.Numerics;
using Tolerance.Engine;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules.ControllerModules;

namespace Tolerance.Framework.Tests;

/// <summary>The self-contained controllers, and ladder climbing for both controller families.</summary>
public class FPControllerTests
{
    private static FPController CreateController(PlayerRig rig, bool useRigidbody)
    {
        // The rig's player is switched off so that it doesn't answer the same keys or stand in the
        // new body's way.
        rig.Player.sceneObject.SetActive(false);
        var body = new SceneObject("Stroller") { layer = 21 };
        // The body stays inactive while it is put together, so the controller wakes only once its
        // collider, hinge and camera are in place.
        body.SetActive(false);
        FPController controller;
        if (useRigidbody)
        {
            var capsule = body.AddComponent<CapsuleCollider>();
            (capsule.radius, capsule.height) = (0.3f, 1.8f);
            // Physics may not tip the capsule over; turning is left to the controller.
            body.AddComponent<Rigidbody>().freezeRotation = true;
            controller = body.AddComponent<FPRigidbodyController>();
        }
        else
        {
            var capsule = body.AddComponent<CharacterController>();
            (capsule.radius, capsule.height) = (0.3f, 1.8f);
            controller = body.AddComponent<FPCharacterController>();
        }
        var head = new SceneObject("Head", body.transform);
        head.transform.localPosition = new(0, 1.65f, 0);
        (controller.cameraControl.hinge, controller.cameraControl.camera) = (head.transform, head.AddComponent<Camera>());
        body.SetActive(true);
        // The body gets time to settle on the ground, so its first landing isn't counted by a test
        // that subscribes later.
        rig.Game.Advance(0.6f);
        return controller;
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_body_stops_at_a_wall_when_the_keys_are_released(bool useRigidbody)
    {
        using var rig = new PlayerRig();
        FiringRange.Plate(new(0, 1, 3), new(100, 4, 0.2f));
        FPController controller = CreateController(rig, useRigidbody);
        // At 30 degrees to the wall the body slides along it as well as pushing into it. Both
        // movements must have died out one second after the key is released.
        controller.transform.rotation = Angles.ToRotation(0, 30, 0);
        rig.Hold(KeyCode.W, 1);
        rig.Game.Advance(1);
        Vector3 stopped = controller.transform.position;
        rig.Game.Advance(1);
        Assert.InRange(Vector3.Distance(stopped, controller.transform.position), 0, 0.02f);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_character_stands_still_in_the_nook_between_a_wall_and_a_post(bool isMainPlayer)
    {
        using var rig = new PlayerRig();
        FiringRange.Plate(new(0, 2, 2), new(20, 4, 0.2f));
        // The post leaves a gap of 0.19 before the wall (Z 1.71 to 1.9), too narrow for the body,
        // which is wedged there between two contacts.
        FiringRange.Plate(new(-1.2f, 2, 1.68f), new(0.5f, 4, 0.06f));
        Component body = isMainPlayer ? rig.Player : CreateController(rig, useRigidbody: false);
        body.transform.rotation = Angles.ToRotation(0, -20, 0);
        rig.Keys.KeyDown(KeyCode.W);
        rig.Game.Advance(4);
        Vector3 place = body.transform.position;
        for (int frame = 0; frame < 30; frame++)
        {
            rig.Game.Frame();
            // The key is still held, and every frame is compared with the same place, so slow
            // drift fails as well as jitter.
            Assert.InRange(Vector3.Distance(place, body.transform.position), 0, 0.002f);
        }
    }

    [Fact]
    public void A_rigidbody_steps_back_from_a_low_prop()
    {
        using var rig = new PlayerRig();
        FiringRange.Plate(new(0, 0.3f, 2), new(1.2f, 0.6f, 1));
        FPController controller = CreateController(rig, useRigidbody: true);
        // The probe is wider than the capsule's 0.3 radius, so it can touch the prop that the body
        // is pressed against.
        controller.groundCheckRadius = 0.32f;
        rig.Hold(KeyCode.W, 1);
        float reached = controller.transform.position.Z;
        // The prop's face is at Z = 1.5, which stops the capsule's centre near 1.2.
        Assert.InRange(reached, 1.1f, 1.25f);
        rig.Hold(KeyCode.S, 0.5f);
        Assert.InRange(controller.transform.position.Z, 0, reached - 0.5f);
    }

    /// <summary>
    /// Null stands for the rig's own player; false and true choose the body type in
    /// CreateController.
    /// </summary>
    [Theory, InlineData(null), InlineData(false), InlineData(true)]
    public void A_rail_that_the_ground_probe_misses_carries_the_body(bool? useRigidbody)
    {
        using var rig = new PlayerRig();
        // The rails' inner faces are 0.56 apart, too close for a capsule 0.6 wide to fall through,
        // while a probe of radius 0.1 passes between them.
        foreach (float side in (float[])[-0.33f, 0.33f]) FiringRange.Plate(new(side, 1, 5), new(0.1f, 0.1f, 4));
        rig.Player.groundCheckRadius = 0.1f;
        Component body = useRigidbody is { } rigid ? CreateController(rig, rigid) : rig.Player;
        (body as FPController)?.groundCheckRadius = 0.1f;
        var health = body.sceneObject.AddComponent<FPHealth>();
        health.velocityDamages = [new(15, new(12.5f, 200))];
        body.transform.position = new(0, 1.3f, 5);
        rig.Game.Advance(3);
        Assert.InRange(body.transform.position.Y, 0.5f, 1.1f);
        // Resting on the rails must count as grounded and must not cost health as a fall would.
        Assert.Equal((100, true), (health.health, ((VantorFPSRuntime.SystemModules.IPlayerMotor)body).IsGrounded()));
    }

    public static TheoryData<int, bool> Rates =>
        new() { { 30, false }, { 60, false }, { 144, false }, { 240, false }, { 30, true }, { 60, true }, { 144, true }, { 240, true } };

    [Theory, MemberData(nameof(Rates))]
    public void Each_of_a_hundred_jumps_leaves_the_ground_once_and_ends_on_it(int framesPerSecond, bool useRigidbody)
    {
        using var rig = new PlayerRig(framesPerSecond);
        FPController controller = CreateController(rig, useRigidbody);
        int jumps = 0, landings = 0;
        controller.OnJumpCallback += () => jumps++;
        controller.OnGroundedCallback += () => landings++;
        float min = float.MaxValue, max = 0;
        for (int jump = 0; jump < 100; jump++)
        {
            rig.Keys.KeyDown(KeyCode.Space);
            float top = 0;
            // Each jump gets 1.15 seconds at whatever frame rate. The key is held for just over
            // 0.1 seconds and is up again well before the next press.
            for (float time = 0; time < 1.15f; time += 1f / framesPerSecond)
            {
                rig.Game.Frame();
                top = MathF.Max(top, controller.transform.position.Y);
                if (time > 0.1f) rig.Keys.KeyUp(KeyCode.Space);
            }
            (min, max) = (MathF.Min(min, top), MathF.Max(max, top));
        }
        // Exact counts reveal both a second take-off in one jump and a landing reported twice or
        // not at all.
        Assert.Equal((100, 100), (jumps, landings));
        Assert.InRange(min, 1.4f, 2.2f);
        // The height limits above hold for all the frame rates, while this spread is measured
        // within one run.
        Assert.InRange(max - min, 0, 0.35f);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void The_player_stays_crouched_until_there_is_headroom(bool useRigidbody)
    {
        using var rig = new PlayerRig();
        FPController controller = CreateController(rig, useRigidbody);
        // The roof's underside is at 1.35, below the standing height of 1.8, and it covers Z from
        // 2 to 6.
        FiringRange.Plate(new(0, 1.5f, 4), new(4, 0.3f, 4), "Roof");
        rig.Keys.KeyDown(KeyCode.C);
        rig.Game.Advance(0.7f);
        rig.Keys.KeyDown(KeyCode.W);
        rig.Game.Advance(1.1f);
        // Crouch is released under the roof while forward stays held, so the body walks on and
        // must stand up by itself once outside.
        rig.Keys.KeyUp(KeyCode.C);
        rig.Game.Advance(0.4f);
        Assert.InRange(controller.transform.position.Z, 2, 6);
        Assert.True(controller.IsCrouched());
        rig.Game.Advance(2);
        // 6.3 is the roof's edge at 6 plus the capsule's radius, the point where nothing is
        // overhead any more.
        Assert.True(controller.transform.position.Z > 6.3f && !controller.IsCrouched());
    }

    [Theory, InlineData(0, false), InlineData(40, false), InlineData(90, true), InlineData(180, true), InlineData(215, false), InlineData(300, true)]
    public void A_ladder_can_be_climbed_at_any_orientation(float degrees, bool selfContained)
    {
        using var rig = new PlayerRig();
        // House, ladder and climber are all turned by this one rotation about the origin, so the
        // scene stays the same and only its direction in the world changes.
        Quaternion turn = Angles.ToRotation(0, degrees, 0);
        Component climber = selfContained ? CreateController(rig, false) : rig.Player;
        var roof = FiringRange.Plate(Vector3.Transform(new(0, 2, 4.2f), turn), new(6, 4, 6), "House");
        roof.transform.rotation = turn;
        // The ladder reaches 4.9, which is 0.9 above the roof at 4, and stands just in front of
        // the house wall at Z = 1.2.
        SceneObject ladder = FiringRange.Plate(Vector3.Transform(new(0, 2.45f, 1.1f), turn), new(0.5f, 4.9f, 0.05f), "Ladder");
        ladder.transform.rotation = turn;
        ladder.AddComponent<InteractiveLadder>();
        var climbs = climber.sceneObject.AddComponent<LadderClimbSystem>();
        climbs.cullingLayer = 1;
        climber.transform.rotation = turn;
        rig.Game.Advance(0.2f);
        rig.Keys.KeyDown(KeyCode.W);
        rig.Game.Advance(1.5f);
        Assert.True(climbs.IsClimbing());
        // Neither a gun dropped under the feet nor a new mouse sensitivity disturbs the climb.
        SceneObject dropped = FiringRange.Plate(climber.transform.position, new(0.3f, 0.05f, 0.3f), "Dropped Gun");
        dropped.AddComponent<Rigidbody>().useGravity = false;
        rig.View.sensitivity = new(30, 30);
        // The climb ends by itself at the top; the limit of 5 seconds keeps a stuck climber from
        // looping for ever.
        for (float time = 0; time < 5 && climbs.IsClimbing(); time += 0.1f) rig.Game.Advance(0.1f);
        // The value set during the climb must survive its end, so leaving the ladder may not bring
        // back an earlier sensitivity.
        Assert.Equal(new(30, 30), rig.View.sensitivity);
        SceneObject.Destroy(dropped);
        rig.Game.Advance(0.3f);
        rig.Keys.KeyUp(KeyCode.W);
        rig.Game.Advance(1);
        Assert.InRange(climber.transform.position.Y, 3.9f, 4.2f);

        // And down again: forward leads over the edge, then back leads down.
        climber.transform.rotation = Quaternion.Normalize(turn * Angles.ToRotation(0, 180, 0));
        rig.Keys.KeyDown(KeyCode.W);
        for (float time = 0; time < 3 && !climbs.IsClimbing(); time += 0.1f) rig.Game.Advance(0.1f);
        rig.Game.Advance(0.3f);
        rig.Keys.KeyUp(KeyCode.W);
        rig.Keys.KeyDown(KeyCode.S);
        float highest = 0;
        for (float time = 0; time < 5 && climbs.IsClimbing(); time += 0.1f)
        {
            rig.Game.Advance(0.1f);
            highest = MathF.Max(highest, climber.transform.position.Y);
        }
        // The way down has to start near the roof, and taking hold of the ladder must not throw
        // the climber above it.
        Assert.InRange(highest, 3, 4.2f);
        Assert.InRange(climber.transform.position.Y, -0.1f, 0.3f);

        // At its foot, a jump lets go of it, and the next press forward takes hold again.
        rig.Keys.KeyUp(KeyCode.S);
        climber.transform.rotation = turn;
        rig.Keys.KeyDown(KeyCode.W);
        rig.Game.Advance(0.5f);
        Assert.True(climbs.IsClimbing());
        rig.Keys.Key(KeyCode.Space);
        rig.Game.Advance(0.5f);
        // Forward is still held here, so a held key alone must not take hold of the ladder again
        // after the jump.
        Assert.False(climbs.IsClimbing());
        rig.Keys.KeyUp(KeyCode.W);
        rig.Game.Advance(0.2f);
        rig.Keys.KeyDown(KeyCode.W);
        rig.Game.Advance(0.5f);
        Assert.True(climbs.IsClimbing());
    }
}
