/*
 * Walks, runs and jumps player characters through the proving yard with simulated keys and checks
 * where they end up. The constructor sets up the ground and a rigidbody player for each test;
 * tests that need another controller switch that player off first, so that only one character
 * answers the keys. A typical test places the character, lets it settle, holds keys through Hold,
 * and then compares its position in the local space of the house, pool or tower. AssertCanWalkAway
 * is the shared check for being stuck.
 */
using System.Numerics;
using Tolerance.Content.Proving;
using Tolerance.Content.Rooms.Proving;
using Tolerance.Content.Tests.Rooms;
using Tolerance.Engine;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace Tolerance.Content.Tests.Proving;

public sealed class YardPlayerTests : PlayerFixture
{
    private readonly PlayerRigidbodyController player;

    public YardPlayerTests()
    {
        SharedGround.Instantiate();
        player = ProvingPlayer.BuildRigidbody(new SceneObject("Start").transform, null);
        player.sceneObject.SetActive(true);
    }

    /// <summary>
    /// The 24 runs combine twelve directions of approach, 10 to 153 degrees, with seven lengths of
    /// run-up, 0.2 to 0.56 s. Runs 0 and 12 share a direction but not a run-up (0.2 s and 0.5 s),
    /// so the second dozen isn't a repeat.
    /// </summary>
    [Fact]
    public void Whoever_jumps_against_a_stack_of_pallets_can_walk_away_again()
    {
        Vector3 pallets = new(18.3f, 0, -21.5f);
        for (int run = 0; run < 24; run++)
        {
            Vector3 from = pallets + Vector3.Transform(new(0, 0.05f, 2.6f), Angles.ToRotation(0, 10 + run % 12 * 13, 0));
            player.Restore();
            player.transform.SetPositionAndRotation(from, Angles.Look(pallets + new Vector3(0.3f, 0, 0) - from, Vector3.UnitY));
            Hold(0.2f + run % 7 * 0.06f, KeyCode.W, KeyCode.LeftShift);
            Hold(0.5f, KeyCode.W, KeyCode.LeftShift, KeyCode.Space);
            game.Advance(0.8f);
            AssertCanWalkAway(player.transform);
        }
    }

    [Fact]
    public void Whoever_stands_on_the_bench_in_the_hut_can_step_down_again()
    {
        player.transform.SetPositionAndRotation(new(-11.4f, 1.02f, -25.2f), Angles.Look(-Vector3.UnitX, Vector3.UnitY));
        game.Advance(0.5f);
        // Checked before walking: a player who had slid off the bench would pass the next check
        // without having tested anything.
        Assert.InRange(player.transform.position.Y, 0.95f, 1.1f);
        AssertCanWalkAway(player.transform);
    }

    /// <summary>
    /// The start is local to the house, so the test holds wherever the house stands. The first two
    /// cases climb straight at different distances from the wall, the other two walk 8 degrees
    /// askew so that the body rubs along one side. A climber who gets caught ends below the upper
    /// floor at about 3 m.
    /// </summary>
    [Theory, InlineData(0.6f, 0), InlineData(1.2f, 0), InlineData(0.9f, 8), InlineData(0.9f, -8)]
    public void The_tall_houses_stairs_lead_up_along_the_wall_and_the_banister(float x, float aside)
    {
        player.sceneObject.SetActive(false);
        Transform house = SceneObject.Find("Tall House")!.transform, start = new SceneObject("House Start").transform;
        start.SetPositionAndRotation(house.TransformPoint(new(x, 0.1f, 1)), house.rotation * Angles.ToRotation(0, aside, 0));
        PlayerCharacterController climber = ProvingPlayer.Build(start, null);
        game.Advance(0.5f);
        Hold(4, KeyCode.W);
        Assert.InRange(house.InverseTransformPoint(climber.transform.position).Y, 3, 3.2f);
    }

    /// <summary>
    /// Follows the camera and not the body, since the body may hop up a step as long as the view
    /// doesn't. The keys stay down for all 200 frames while three values are gathered: the rise
    /// within the first 15 frames, the whole climb, and the largest change between two frames.
    /// </summary>
    [Theory, InlineData(false), InlineData(true)]
    public void The_view_rises_smoothly_on_stairs_and_stays_level_when_setting_off(bool isHeavy)
    {
        Component walker = player;
        if (isHeavy)
        {
            player.sceneObject.SetActive(false);
            walker = AlternativeControllers.Heavy(new SceneObject("Hill").transform, null!, player.playerCamera);
            walker.sceneObject.SetActive(true);
        }
        // The camera is looked up only once the walker is chosen, so that it is the one in the
        // active character's hierarchy.
        Transform house = SceneObject.Find("Tall House")!.transform, eye = walker.sceneObject.GetComponentsInChildren<Camera>()[0].transform;
        walker.transform.SetPositionAndRotation(house.TransformPoint(new(0.9f, 0.1f, 0.4f)), house.rotation);
        game.Advance(1.5f);
        float before = eye.position.Y, start = before, firstHop = 0, farthest = 0;
        keys.KeyDown(KeyCode.W);
        for (int frame = 0; frame < 200; frame++)
        {
            game.Frame();
            // The absolute value makes a sudden drop count as much as a jump. This must come
            // before the next line overwrites the previous height.
            farthest = MathF.Max(farthest, MathF.Abs(eye.position.Y - before));
            before = eye.position.Y;
            if (frame < 15) firstHop = MathF.Max(firstHop, before - start);
        }
        Assert.InRange(firstHop, 0, 0.02f);
        // Proves that the stairs were really climbed; standing still would meet the other two
        // limits.
        Assert.InRange(before - start, 2, 4);
        Assert.InRange(farthest, 0, 0.09f); // metres in a frame
    }

    /// <summary>
    /// Turning on the spot leaves the body behind; walking brings it round. The first check makes
    /// sure that about 40 degrees are still to be made up. At no more than 12 degrees a frame that
    /// takes at least four frames, so a snap in one frame fails.
    /// </summary>
    [Fact]
    public void The_body_turns_smoothly_to_where_the_player_looks_when_setting_off()
    {
        player.transform.position = new(0, 0.05f, -20);
        game.Advance(1);
        Transform body = player.GetComponentInChildren<VantorFPSRuntime.SystemModules.RemoteBody>()!.transform;
        player.transform.rotation *= Angles.ToRotation(0, 40, 0);
        game.Advance(0.5f);
        Quaternion before = body.rotation;
        Assert.InRange(Angles.Between(before, player.transform.rotation), 35, 45);
        float farthest = 0;
        keys.KeyDown(KeyCode.W);
        for (int frame = 0; frame < 40; frame++)
        {
            game.Frame();
            farthest = MathF.Max(farthest, Angles.Between(before, body.rotation));
            before = body.rotation;
        }
        Assert.InRange(farthest, 0, 12); // degrees in a frame
        Assert.InRange(Angles.Between(before, player.transform.rotation), 0, 1);
    }

    /// <summary>
    /// The way down starts on the upper floor at 3.1 m. Adding 180 turns the player back towards
    /// the foot of the stairs, and the last case walks 40 degrees askew into the side.
    /// </summary>
    [Theory, InlineData(0.6f, 8), InlineData(1, -8), InlineData(1.5f, 40)]
    public void They_lead_down_along_both_too(float x, float aside)
    {
        Transform house = StandInTallHouse(new(x, 3.1f, 6.3f), 180 + aside);
        Hold(4, KeyCode.W);
        Assert.InRange(house.InverseTransformPoint(player.transform.position).Y, -0.1f, 0.1f);
    }

    /// <summary>
    /// The player climbs with the crate in his grip, turned so that it is carried against the side
    /// of the stairs. Reaching 3 m shows that a crate that catches doesn't hold back the one who
    /// carries it.
    /// </summary>
    [Theory, InlineData(-4), InlineData(-12), InlineData(-24)]
    public void A_crate_that_catches_in_the_window_by_the_stairs_holds_nobody_up(float aside)
    {
        Transform house = SceneObject.Find("Tall House")!.transform;
        player.transform.SetPositionAndRotation(house.TransformPoint(new(0.7f, 0.1f, 1)), house.rotation * Angles.ToRotation(0, aside, 0));
        SceneObject crate = YardProps.Crate(house, 0, 0.7f, 1, 1.9f, 0);
        ProvingScene.MakeGrabbable(crate);
        game.Frame();
        player.GetComponent<GrabbingSystem>()!.Grab(crate.GetComponent<GrabJoint>());
        game.Advance(0.5f);
        Hold(5, KeyCode.W);
        Assert.InRange(house.InverseTransformPoint(player.transform.position).Y, 3, 3.2f);
    }

    /// <summary>
    /// Grabbing takes away what the player stands on, and body and crate overlap or touch at that
    /// moment, which could throw him off.
    /// </summary>
    [Fact]
    public void Whoever_grabs_the_crate_under_the_feet_drops_to_the_ground_and_isnt_flung_away()
    {
        player.sceneObject.SetActive(false);
        SceneObject crate = YardProps.Crate(new SceneObject("Road").transform, 1, 0, 0.01f, -20, 90);
        ProvingScene.MakeGrabbable(crate);
        Transform start = new SceneObject("Crate Start").transform;
        start.position = new(0, 0.9f, -20.2f);
        PlayerCharacterController climber = ProvingPlayer.Build(start, null);
        game.Advance(0.5f);
        // Makes sure that he stands on the crate and not beside it before it is grabbed.
        Assert.True(climber.transform.position.Y > 0.4f);
        climber.GetComponent<GrabbingSystem>()!.Grab(crate.GetComponent<GrabJoint>());
        game.Advance(1);
        // The distance includes height, so both being flung aside and still standing at 0.4 m or
        // more fail.
        Assert.Equal(new(0, 0, -20.2f), climber.transform.position, static (a, b) => Vector3.Distance(a, b) < 0.3f);
    }

    [Theory, InlineData(90), InlineData(180), InlineData(270)]
    public void Whoever_walks_against_a_pallet_reaches_the_ammunition_on_it(float side)
    {
        BoxCollider reach = SceneObject.Find("Pick-up Spot 3")!.transform.Find("Pick-up Ammunition")!.GetComponent<BoxCollider>()!;
        Vector3 pallet = reach.transform.parent!.position, from = pallet + Vector3.Transform(new(0, 0.05f, 1.5f), Angles.ToRotation(0, side, 0));
        // Dropping Y keeps the view level, so that W walks straight at the pallet.
        player.transform.SetPositionAndRotation(from, Angles.Look((pallet - from) with { Y = 0 }, Vector3.UnitY));
        float closest = float.MaxValue;
        // Walks in slices of 0.1 s and keeps the smallest gap, because the player may slide along
        // the pallet and be farther away at the end than he was on the way.
        for (int i = 0; i < 15; i++)
        {
            Hold(0.1f, KeyCode.W);
            // In the box's own space, relative to its centre, clamping to half the size gives the
            // nearest point of the box. With a half width of 0.5 and the body at 0.7 the gap is
            // 0.2; inside the box it is 0. Height is left out.
            Vector3 body = reach.transform.InverseTransformPoint(player.transform.position) - reach.center, half = reach.size / 2;
            closest = MathF.Min(closest, ((body - Vector3.Clamp(body, -half, half)) with { Y = 0 }).Length());
        }
        // A gap under 0.25 m means that a body of that radius overlaps the box by more than 5 cm.
        Assert.True(closest < 0.25f, $"{closest} m apart"); // the body's radius is 0.3 m
    }

    /// <summary>
    /// Both characters start outside the rim at local z 3.6, facing -z, and must be inside at 2.5
    /// or less after 0.7 s. The second half puts the walker on the rim, suspends its motor and
    /// holds the same key: it may then drift by about 5 cm at most.
    /// </summary>
    [Theory, InlineData(false), InlineData(true)]
    public void The_hill_and_yard_characters_walk_over_the_crate_pools_rim(bool heavy)
    {
        Transform pool = SceneObject.Find("Crate Pool")!.transform, start = new SceneObject("Pool Start").transform;
        start.SetPositionAndRotation(pool.TransformPoint(new(1.1f, 0.05f, 3.6f)), pool.rotation * Angles.ToRotation(0, 180, 0));
        Transform walker = player.transform;
        if (heavy)
        {
            player.sceneObject.SetActive(false);
            walker = AlternativeControllers.Heavy(start, null!, player.playerCamera).transform;
            walker.sceneObject.SetActive(true);
        }
        else walker.SetPositionAndRotation(start.position, start.rotation);
        game.Advance(0.5f);
        Hold(0.7f, KeyCode.W);
        Assert.InRange(pool.InverseTransformPoint(walker.position).Z, 1, 2.5f);
        // The dead stay where they are.
        walker.position = pool.TransformPoint(new(1.1f, 0, 2.99f));
        walker.GetComponent<IPlayerMotor>()!.SetSuspended(true);
        Hold(0.5f, KeyCode.W);
        Assert.InRange(pool.InverseTransformPoint(walker.position).Z, 2.95f, 3.05f);
    }

    /// <summary>
    /// The line of approach meets the wall at 30 degrees, 0.8 m along from its middle, after 1.1 m.
    /// The jump is held on the way so that the player can come down on the edge. Getting 2.5 m
    /// along that line therefore means that he is well past the wall.
    /// </summary>
    [Fact]
    public void Whoever_lands_on_a_barriers_edge_walks_on()
    {
        (float x, float z, float turn, _) = ProvingMarkers.LowWalls[1];
        Vector3 way = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(0, turn + 60, 0)),
            from = new Vector3(x, 0.05f, z) + Vector3.Transform(new(0.8f, 0, 0), Angles.ToRotation(0, turn, 0)) - way * 1.1f;
        player.transform.SetPositionAndRotation(from, Angles.Look(way, Vector3.UnitY));
        game.Advance(0.2f);
        Hold(0.15f, KeyCode.W);
        Hold(1.2f, KeyCode.W, KeyCode.Space);
        Hold(1, KeyCode.W);
        Assert.True(Vector3.Dot(player.transform.position - from, way) > 2.5f, $"stuck at {player.transform.position}");
    }

    /// <summary>
    /// Casts eleven rays, 16 degrees apart, from both ends of each low wall at half a metre above
    /// the ground. A hit at 0.1 m or less passes, since there the wall adjoins something and leaves
    /// no gap. An obstacle at 0.3 m fails, because it leaves an opening narrower than the
    /// shoulders.
    /// </summary>
    [Fact]
    public void A_gap_at_a_low_walls_end_is_wide_enough_to_walk_through()
    {
        const float halfLength = 1.55f, shoulders = 0.55f;
        foreach ((float x, float z, float turn, _) in ProvingMarkers.LowWalls)
            foreach (float side in (float[])[0, 180])
                for (float aside = -80; aside <= 80; aside += 16)
                {
                    Vector3 end = new Vector3(x, ProvingGround.Height(x, z) + 0.5f, z) + Towards(turn + side) * halfLength;
                    Assert.False(Physics.Raycast(end, Towards(turn + side + aside), shoulders, out RaycastHit hit, 1, TriggerQuery.Ignore)
                        && hit.distance > 0.1f, $"only {hit.distance:0.00} m at {end}");
                }

        static Vector3 Towards(float degrees) => Vector3.Transform(Vector3.UnitX, Angles.ToRotation(0, degrees, 0));
    }

    /// <summary>
    /// The cases move the start in steps of 0.1 m across the opening, since catching can depend on
    /// a few centimetres. All walk from x 15 towards -x and need to make 2.1 m in 1.5 s.
    /// </summary>
    [Theory, InlineData(-16.7f), InlineData(-16.8f), InlineData(-16.9f), InlineData(-17), InlineData(-17.1f), InlineData(-17.2f)]
    public void Nobody_sticks_between_a_pallet_and_the_open_container(float z)
    {
        player.transform.SetPositionAndRotation(new(15, 0.05f, z), Angles.Look(-Vector3.UnitX, Vector3.UnitY));
        game.Advance(0.2f);
        Hold(1.5f, KeyCode.W);
        Assert.True(player.transform.position.X < 12.9f, $"stuck at {player.transform.position}");
    }

    /// <summary>
    /// Starts on top of the tower and goes over the boards on three sides. The height is measured
    /// from the ladder, so a player left on the platform at about 4.2 m fails.
    /// </summary>
    [Theory, InlineData(0), InlineData(180), InlineData(270)]
    public void Whoever_jumps_over_the_watchtowers_boards_gets_down(float side)
    {
        player.sceneObject.SetActive(false);
        Transform tower = SceneObject.Find("Tower Ladder")!.transform, start = new SceneObject("Tower Start").transform;
        start.SetPositionAndRotation(tower.TransformPoint(new(0, 4.2f, 0)), tower.rotation * Angles.ToRotation(0, side, 0));
        PlayerCharacterController jumper = ProvingPlayer.Build(start, null);
        game.Advance(0.3f);
        Hold(0.6f, KeyCode.W);
        Hold(0.1f, KeyCode.W, KeyCode.Space);
        Hold(2, KeyCode.W);
        Assert.InRange(tower.InverseTransformPoint(jumper.transform.position).Y, -2, 1);
    }

    /// <summary>
    /// Sends a character on 400 random walks. It goes on from where it last stopped and is put
    /// somewhere new every twentieth walk, which makes 20 places. A walk that ends still moving is
    /// fine; one that ends blocked is examined for trembling and for a way out.
    /// </summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Nobody_gets_caught_or_trembles_anywhere(bool isRigid)
    {
        Transform walker = player.transform;
        if (!isRigid)
        {
            player.sceneObject.SetActive(false);
            walker = ProvingPlayer.Build(new SceneObject("Anywhere").transform, null).transform;
        }
        // The fixed seed gives the same sequence of places and headings on each run, so that a
        // failure can be repeated.
        var rng = new Random(4);
        for (int walk = 0; walk < 400; walk++)
        {
            if (walk % 20 == 0) walker.position = FindRoom();
            walker.rotation = Angles.ToRotation(0, rng.NextSingle() * 360, 0);
            Hold(0.9f, KeyCode.W);
            if (Push().Net > 0.03f) continue;
            // Trembling is covering a distance without getting anywhere. Swinging by 1 cm for 20
            // frames gives a path of 0.2 m and a net of about 0, and fails; leaning still against
            // a wall gives neither, and passes. The rigidbody player is exempt from this, and for
            // him the second push isn't even made.
            Assert.True(isRigid || Push() is { Net: > 0.03f } or { Path: < 0.05f }, $"trembles at {walker.position}, {walker.eulerAngles.Y}°");
            AssertCanWalkAway(walker);
        }

        // Drops a ray from 14 m onto a random spot in a square of 64 m and takes the first surface
        // hit, which may be a roof. It must slope by less than about 37 degrees and have room for
        // a sphere from 0.15 to 0.85 m above it. It tries until a spot fits.
        Vector3 FindRoom()
        {
            while (true)
            {
                Vector3 above = new(rng.NextSingle() * 64 - 32, 14, rng.NextSingle() * 64 - 32);
                if (Physics.Raycast(above, -Vector3.UnitY, 20, out RaycastHit floor, 1, TriggerQuery.Ignore) && floor.normal.Y > 0.8f
                    && !Physics.CheckSphere(floor.point + new Vector3(0, 0.5f, 0), 0.35f, 1, TriggerQuery.Ignore)) return floor.point + new Vector3(0, 0.05f, 0);
            }
        }

        (float Path, float Net) Push()
        {
            (Vector3 from, float path) = (walker.position, 0);
            keys.KeyDown(KeyCode.W);
            for (int frame = 0; frame < 20; frame++)
            {
                Vector3 before = walker.position;
                game.Frame();
                path += Vector3.Distance(before, walker.position);
            }
            keys.KeyUp(KeyCode.W);
            return (path, Vector3.Distance(from, walker.position));
        }
    }

    /// <summary>
    /// Starts at local z 7.8 facing -z. A closed or too narrow door would stop the player short of
    /// z 3.
    /// </summary>
    [Fact]
    public void The_tall_houses_back_door_leads_in()
    {
        Transform house = StandInTallHouse(new(1.9f, 0.1f, 7.8f), 180);
        Hold(4, KeyCode.W);
        Assert.InRange(house.InverseTransformPoint(player.transform.position).Z, -9, 3);
    }

    /// <summary>
    /// Crosses the upper floor at a slant, mostly along +x, so that the body passes over the joint.
    /// Getting from x 1 to at least 4 shows that no edge caught it.
    /// </summary>
    [Fact]
    public void The_seam_between_two_floors_stops_nobody()
    {
        Transform house = StandInTallHouse(new(1, 3.1f, 6.5f), 105);
        Hold(2, KeyCode.W);
        Assert.InRange(house.InverseTransformPoint(player.transform.position).X, 4, 7);
    }

    /// <summary>
    /// Sprints at the railing and checks that the height is still that of the balcony. The line
    /// from the street to 0.9 m above the player's feet must then meet no collider, triggers aside,
    /// in the mask that is tested.
    /// </summary>
    [Fact]
    public void The_balconys_railing_stops_the_player_but_no_shots()
    {
        Transform house = SceneObject.Find("Tall House")!.transform;
        player.transform.SetPositionAndRotation(house.TransformPoint(new(6.7f, 3.1f, -0.6f)), Angles.Look(-Vector3.UnitZ, Vector3.UnitY));
        game.Advance(0.3f);
        Hold(1, KeyCode.W, KeyCode.LeftShift);
        Assert.InRange(house.InverseTransformPoint(player.transform.position).Y, 3, 3.1f);
        Vector3 street = house.TransformPoint(new(6.7f, 1.5f, -9));
        Assert.False(Physics.Linecast(street, player.transform.position + new Vector3(0, 0.9f, 0), 1, TriggerQuery.Ignore));
    }

    /// <summary>
    /// Takes a point and a heading local to the house and waits half a second for the player to
    /// land. The house is returned so that the caller can turn the final position back into the
    /// same space.
    /// </summary>
    private Transform StandInTallHouse(Vector3 at, float yaw)
    {
        Transform house = SceneObject.Find("Tall House")!.transform;
        player.transform.SetPositionAndRotation(house.TransformPoint(at), house.rotation * Angles.ToRotation(0, yaw, 0));
        game.Advance(0.5f);
        return house;
    }

    /// <summary>
    /// Tries back, left and right in turn, and stops at the first that works. Distances count from
    /// where the walker stood at the start, so small gains from several keys add up. The walker is
    /// left wherever this takes it.
    /// </summary>
    private void AssertCanWalkAway(Transform walker)
    {
        Vector3 before = walker.position;
        Assert.True(Moves(KeyCode.S) || Moves(KeyCode.A) || Moves(KeyCode.D), $"stuck at {before}");

        bool Moves(KeyCode key)
        {
            Hold(0.4f, key);
            return Vector3.Distance(before, walker.position) > 0.2f;
        }
    }

    /// <summary>
    /// Presses the keys together, lets the time pass and releases them. No game time passes between
    /// one call and the next, so calls in a row make one continuous movement.
    /// </summary>
    private void Hold(float seconds, params ReadOnlySpan<KeyCode> held)
    {
        foreach (KeyCode key in held) keys.KeyDown(key);
        game.Advance(seconds);
        foreach (KeyCode key in held) keys.KeyUp(key);
    }
}
