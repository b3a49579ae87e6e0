/*
 * Puts the character and rigidbody controllers, and in two tests the rig's own player, through
 * walls, rails, jumps, a low roof and ladders. Walk switches the rig's player off and builds a
 * controller on a new body, which the tests then steer with simulated keys while they advance the
 * game clock. Results are read from the body's position, its state or counted callbacks. Steps
 * within a test build on each other, because held keys stay down until they are released.
 */
using System.Numerics;
using Tolerance.Engine;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules.ControllerModules;

namespace Tolerance.Framework.Tests;

/// <summary>The self-contained controllers, and ladder climbing for both controller families.</summary>
public class StrollerTests
{
    private static FPController Walk(PlayerRig rig, bool heavy)
    {
        // With the rig's player inactive, the simulated keys move just the new body.
        rig.Player.sceneObject.SetActive(false);
        var body = new SceneObject("Stroller") { layer = 21 };
        // The body is activated only after collider, hinge and camera are in place, so the
        // controller doesn't start half wired.
        body.SetActive(false);
        FPController walker;
        if (heavy)
        {
            var capsule = body.AddComponent<CapsuleCollider>();
            (capsule.radius, capsule.height) = (0.3f, 1.8f);
            body.AddComponent<Rigidbody>().freezeRotation = true;
            walker = body.AddComponent<FPRigidbodyController>();
        }
        else
        {
            var capsule = body.AddComponent<CharacterController>();
            (capsule.radius, capsule.height) = (0.3f, 1.8f);
            walker = body.AddComponent<FPCharacterController>();
        }
        var head = new SceneObject("Head", body.transform);
        head.transform.localPosition = new(0, 1.65f, 0);
        (walker.cameraControl.hinge, walker.cameraControl.camera) = (head.transform, head.AddComponent<Camera>());
        body.SetActive(true);
        // Gives the new body time to settle on the ground before a test takes over.
        rig.Game.Advance(0.6f);
        return walker;
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_body_stops_at_a_wall_when_the_keys_are_released(bool heavy)
    {
        using var rig = new PlayerRig();
        FiringRange.Plate(new(0, 1, 3), new(100, 4, 0.2f));
        FPController walker = Walk(rig, heavy);
        // At 30 degrees the walk meets the wall at a slant, so the body could also slide along it;
        // drift after the release would show in the last check.
        walker.transform.rotation = Angles.ToRotation(0, 30, 0);
        rig.Hold(KeyCode.W, 1);
        rig.Game.Advance(1);
        Vector3 stopped = walker.transform.position;
        rig.Game.Advance(1);
        Assert.InRange(Vector3.Distance(stopped, walker.transform.position), 0, 0.02f);
    }

    /// <summary>
    /// Null runs the case on the rig's player, false on the character controller and true on the
    /// rigidbody one.
    /// </summary>
    [Theory, InlineData(null), InlineData(false), InlineData(true)]
    public void A_rail_that_the_ground_probe_misses_carries_the_body(bool? heavy)
    {
        using var rig = new PlayerRig();
        // The rails are 0.1 wide and centred at 0.33 to either side, so their inner edges lie at
        // 0.28. That is outside the probe radius of 0.1 set below but inside a capsule radius of
        // 0.3, so the body rests on them while the probe looks through the gap.
        foreach (float side in (float[])[-0.33f, 0.33f]) FiringRange.Plate(new(side, 1, 5), new(0.1f, 0.1f, 4));
        rig.Player.groundCheckRadius = 0.1f;
        Component body = heavy is { } rigid ? Walk(rig, rigid) : rig.Player;
        (body as FPController)?.groundCheckRadius = 0.1f;
        var health = body.sceneObject.AddComponent<FPHealth>();
        health.velocityDamages = [new(15, new(12.5f, 200))];
        body.transform.position = new(0, 1.3f, 5);
        rig.Game.Advance(3);
        Assert.InRange(body.transform.position.Y, 0.5f, 1.1f);
        // Full health despite the velocity damage entry shows that the time on the rails wasn't
        // counted as a hard fall.
        Assert.Equal((100, true), (health.health, ((VantorFPSRuntime.SystemModules.IWalker)body).IsGrounded()));
    }

    public static TheoryData<int, bool> Rates =>
        new() { { 30, false }, { 60, false }, { 144, false }, { 240, false }, { 30, true }, { 60, true }, { 144, true }, { 240, true } };

    [Theory, MemberData(nameof(Rates))]
    public void Each_of_a_hundred_jumps_leaves_the_ground_once_and_ends_on_it(int framesPerSecond, bool heavy)
    {
        using var rig = new PlayerRig(framesPerSecond);
        FPController walker = Walk(rig, heavy);
        int jumps = 0, landings = 0;
        // Subscribed after Walk has let the body settle, so its first touchdown isn't counted.
        walker.OnJumpCallback += () => jumps++;
        walker.OnGroundedCallback += () => landings++;
        float least = float.MaxValue, most = 0;
        for (int jump = 0; jump < 100; jump++)
        {
            rig.Keys.KeyDown(KeyCode.Space);
            float top = 0;
            // A round lasts about 1.15 s: Space is released soon after 0.1 s, and the remainder is
            // for flying and landing before the next press.
            for (float time = 0; time < 1.15f; time += 1f / framesPerSecond)
            {
                rig.Game.Frame();
                top = MathF.Max(top, walker.transform.position.Y);
                if (time > 0.1f) rig.Keys.KeyUp(KeyCode.Space);
            }
            (least, most) = (MathF.Min(least, top), MathF.Max(most, top));
        }
        // An extra jump from the held key, or a false landing during take-off, would push a count
        // past 100.
        Assert.Equal((100, 100), (jumps, landings));
        Assert.InRange(least, 1.4f, 2.2f);
        Assert.InRange(most - least, 0, 0.35f);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Under_a_low_roof_one_stays_down_until_there_is_room(bool heavy)
    {
        using var rig = new PlayerRig();
        FPController walker = Walk(rig, heavy);
        // The roof's underside is at 1.5 - 0.15 = 1.35, too low for a capsule of 1.8, and it spans
        // z from 2 to 6. The body must therefore crouch before it walks in.
        FiringRange.Plate(new(0, 1.5f, 4), new(4, 0.3f, 4), "Roof");
        rig.Keys.KeyDown(KeyCode.C);
        rig.Game.Advance(0.7f);
        rig.Keys.KeyDown(KeyCode.W);
        rig.Game.Advance(1.1f);
        rig.Keys.KeyUp(KeyCode.C);
        rig.Game.Advance(0.4f);
        Assert.InRange(walker.transform.position.Z, 2, 6);
        // C is already up here, so the roof alone keeps the body down.
        Assert.True(walker.IsCrouched());
        // W is still held, which carries the body out. Past z = 6.3 a capsule of radius 0.3 has
        // cleared the roof's edge at 6 and can stand.
        rig.Game.Advance(2);
        Assert.True(walker.transform.position.Z > 6.3f && !walker.IsCrouched());
    }

    [Theory, InlineData(0, false), InlineData(40, false), InlineData(90, true), InlineData(180, true), InlineData(215, false), InlineData(300, true)]
    public void A_ladder_leads_up_whichever_way_it_faces(float degrees, bool ownEye)
    {
        using var rig = new PlayerRig();
        Quaternion turn = Angles.ToRotation(0, degrees, 0);
        Component climber = ownEye ? Walk(rig, false) : rig.Player;
        // Before turning, the house has its front at z = 1.2 and its top at y = 4. The ladder
        // stands just before that front and reaches 4.9, so it rises 0.9 above the roof.
        var roof = FiringRange.Plate(Vector3.Transform(new(0, 2, 4.2f), turn), new(6, 4, 6), "House");
        roof.transform.rotation = turn;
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
        // Stops as soon as the climb ends, and after about 5 s at the latest, so a stuck climb
        // fails the test instead of hanging it.
        for (float time = 0; time < 5 && climbs.IsClimbing(); time += 0.1f) rig.Game.Advance(0.1f);
        // W stays down a little longer so that the climber steps from the ladder onto the roof.
        rig.Game.Advance(0.3f);
        rig.Keys.KeyUp(KeyCode.W);
        rig.Game.Advance(1);
        Assert.InRange(climber.transform.position.Y, 3.9f, 4.2f);
    }
}
