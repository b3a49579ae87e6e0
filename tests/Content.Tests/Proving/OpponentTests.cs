/*
 * Checks how computer-controlled opponents notice, fight, flee, search, climb and respawn. The
 * player here is a bare object with a collider and health, which the tests move by setting its
 * position. A typical test sets up obstacles, calls AddGround to build the nav mesh around them,
 * places the player and spawns an opponent. It then runs the game until CurrentBehaviour or an
 * event shows the reaction, or until a time limit passes. An AdvanceUntil expected to be false
 * means that the condition didn't occur during the whole time.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Proving;
using Tolerance.Content.Rooms.Proving;
using Tolerance.Content.Tests.Rooms;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;
using Tolerance.Game;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules.HealthModules;

namespace Tolerance.Content.Tests.Proving;

public sealed class OpponentTests : IDisposable
{
    private readonly HeadlessGame game = new();
    private readonly SceneObject player;

    public OpponentTests()
    {
        Catalogue.Register();
        new SceneObject("Audio").AddComponent<AudioManager>();
        player = new("Player") { layer = 21, tag = TNC.Player };
        // The centre is 0.9 up, half the 1.8 that some tests set as height, so the object's
        // position is at the feet.
        player.AddComponent<CapsuleCollider>().center = new(0, 0.9f, 0);
        player.AddComponent<CharacterHealth>();
    }
    public void Dispose() => game.Dispose();

    /// <summary>Adds a floor and builds the nav mesh, which would otherwise be ready some real time later.</summary>
    private static void AddGround(float size)
    {
        // The top of the floor is at -0.5 + 0.5 = 0, the height at which the tests place
        // everybody.
        var floor = new SceneObject("Floor").AddComponent<BoxCollider>();
        (floor.center, floor.size) = (new(0, -0.5f, 0), new(size, 1, size));
        var area = new SceneObject("Area").AddComponent<NavMeshVolume>();
        (area.size, area.layers) = (new(size, 12, size), 1);
        // Asking for a point gets the mesh built now, and the check also proves that the origin,
        // where opponents start, can be walked on. Obstacles that the mesh should go around have
        // to exist before this call.
        Assert.True(NavMeshVolume.FindNearest(default, 0.3f, out _));
    }

    /// <summary>An opponent at the origin that doesn't patrol.</summary>
    private static Opponent SpawnOpponent(bool usesProjectiles = false)
    {
        // The only waypoint is the start itself, so the route leads nowhere else.
        Transform start = new SceneObject("Start").transform;
        var route = new SceneObject("Route").AddComponent<WayPointMap>();
        route.Add(start);
        return Opponent.Spawn(Outfit.All[0], GunID.AK, start, route, [], usesProjectiles);
    }

    /// <summary>
    /// At 15 m the player is noticed, at 45 m not. The opponent is killed while it still knows the
    /// player, so a memory that outlasted death would show as a fight after the respawn.
    /// </summary>
    [Fact]
    public void A_respawned_opponent_has_to_find_the_player_anew()
    {
        AddGround(120);
        player.transform.position = new(0, 0, 15);
        Opponent opponent = SpawnOpponent();
        Assert.True(game.AdvanceUntil(() => opponent.CurrentBehaviour == "Fight", 5));

        player.transform.position = new(0, 0, 45); // near enough for a fight, too far to be noticed
        opponent.Health.TakeDamage(200);
        Assert.True(game.AdvanceUntil(opponent.Health.IsAlive, 25));
        // Has to stay on patrol for the full 5 s. The return to 15 m then shows that the opponent
        // can still notice the player at all.
        Assert.False(game.AdvanceUntil(() => opponent.CurrentBehaviour != "Patrol", 5));
        player.transform.position = new(0, 0, 15);
        Assert.True(game.AdvanceUntil(() => opponent.CurrentBehaviour == "Fight", 5));
    }

    [Fact]
    public void It_sees_who_looks_over_chest_high_cover_but_not_who_crouches_there()
    {
        // The wall is 1.2 high and stands 0.7 in front of the player. A crouching collider ends at
        // 1.1 and is hidden, a standing one at 1.8 shows above it.
        var wall = new SceneObject("Wall").AddComponent<BoxCollider>();
        (wall.center, wall.size) = (new(0, 0.6f, 14.3f), new(12, 1.2f, 0.2f));
        AddGround(60);
        player.transform.position = new(0, 0, 15);
        var body = player.GetComponent<CapsuleCollider>()!;
        (body.center, body.height) = (new(0, 0.55f, 0), 1.1f);
        Opponent opponent = SpawnOpponent();
        Assert.False(game.AdvanceUntil(() => opponent.CurrentBehaviour == "Fight", 3));
        (body.center, body.height) = (new(0, 0.9f, 0), 1.8f);
        Assert.True(game.AdvanceUntil(() => opponent.CurrentBehaviour == "Fight", 5));
    }

    [Fact]
    public void An_opponent_at_a_corner_steps_back_until_its_gun_is_clear_of_the_wall()
    {
        // The wall begins at x = 0.06 and its near face is at z = 0.45. The opponent at x = 0 can
        // see past the edge, but a gun held to its right would stick into the wall.
        var wall = new SceneObject("Wall").AddComponent<BoxCollider>();
        (wall.center, wall.size) = (new(1.06f, 1.5f, 0.55f), new(2, 3, 0.2f));
        AddGround(40);
        player.transform.position = new(0, 0, 15);
        Opponent opponent = SpawnOpponent();
        Transform muzzle = opponent.transform.FindDeep("Muzzle")!;
        Assert.True(game.AdvanceUntil(() => opponent.CurrentBehaviour == "Fight", 5));
        game.Advance(1);
        // Allows the muzzle 0.02 beyond the near face, so the opponent has to have moved back from
        // its start.
        Assert.True(muzzle.position.Z < 0.47f, $"The muzzle is at {muzzle.position}");
    }

    [Fact]
    public void An_opponent_that_finds_the_player_stops_there()
    {
        var wall = new SceneObject("Wall").AddComponent<BoxCollider>();
        (wall.center, wall.size) = (new(0, 0.6f, 9.3f), new(6, 1.2f, 0.2f));
        AddGround(40);
        player.transform.position = new(0, 0, 10);
        // Enough health to outlast the shots, since a dead player would end the search.
        player.GetComponent<CharacterHealth>()!.maxHealth = player.GetComponent<CharacterHealth>()!.health = 1000;
        var body = player.GetComponent<CapsuleCollider>()!;
        (body.center, body.height) = (new(0, 0.9f, 0), 1.8f);
        Opponent opponent = SpawnOpponent();
        Assert.True(game.AdvanceUntil(() => opponent.CurrentBehaviour == "Fight", 5));

        (body.center, body.height) = (new(0, 0.55f, 0), 1.1f); // ducks
        game.Advance(1);
        bool fires = false;
        // Subscribed a second after the player ducks, so that shots from the first encounter don't
        // count as finding the player again.
        opponent.GetComponent<Gunner>()!.Fired += () => fires = true;
        Assert.True(game.AdvanceUntil(() => fires, 30), "it doesn't search");
        float found = Distance();
        game.Advance(1);
        // One second after the first shot the distance may have changed by 0.8 at most. An
        // opponent that kept walking would leave this range.
        Assert.InRange(Distance(), found - 0.8f, found + 0.8f);

        float Distance() => Vector3.Distance(opponent.transform.position, player.transform.position);
    }

    /// <summary>
    /// The damage of 70 hurts without killing, unlike the 200 used elsewhere. The floor ends at z =
    /// -12, so the flight to beyond -7 leads close to its edge, where the opponent has to turn
    /// around.
    /// </summary>
    [Fact]
    public void A_hurt_opponent_that_has_fled_turns_back_to_the_player_and_fires()
    {
        AddGround(24);
        player.transform.position = new(0, 0, 8);
        Opponent opponent = SpawnOpponent();
        Assert.True(game.AdvanceUntil(() => opponent.CurrentBehaviour == "Fight", 5));
        opponent.Health.TakeDamage(70);
        Assert.True(game.AdvanceUntil(() => opponent.transform.position.Z < -7, 10), "it doesn't flee");

        int shots = 0;
        // Counting starts after the flight, so shots fired before or during it don't help. The
        // short limit of 2.5 s demands a prompt turn.
        opponent.GetComponent<Gunner>()!.Fired += () => shots++;
        Assert.True(game.AdvanceUntil(() => shots > 0, 2.5f), "it stands with its back to the player");
    }

    [Fact]
    public void An_opponent_that_comes_upon_the_player_fires_before_it_flees()
    {
        AddGround(40);
        player.GetComponent<CharacterHealth>()!.maxHealth = player.GetComponent<CharacterHealth>()!.health = 1000;
        player.transform.position = new(0, 0, 15);
        Opponent opponent = SpawnOpponent();
        Assert.True(game.AdvanceUntil(() => opponent.CurrentBehaviour == "Fight", 5));
        // Takes the player far out of reach for 3 s, so that the next meeting, 2 m in front of the
        // opponent, comes as a surprise.
        player.transform.position = new(0, 0, 200);
        game.Advance(3);
        player.transform.position = opponent.transform.position + opponent.transform.forward * 2;
        bool fires = false;
        opponent.GetComponent<Gunner>()!.Fired += () => fires = true;
        Assert.True(game.AdvanceUntil(() => opponent.CurrentBehaviour == "Flee", 5));
        // The game has stopped at the moment the flight begins, so a shot noted by now came before
        // it.
        Assert.True(fires);
    }

    [Fact]
    public void An_opponent_reloads_although_the_player_is_too_close()
    {
        // The floor reaches only 2 m from the origin in each direction and the player stands at
        // 1.5, so the opponent can't gain distance before it reloads.
        AddGround(4); // nowhere to flee
        player.GetComponent<CharacterHealth>()!.maxHealth = player.GetComponent<CharacterHealth>()!.health = 1000;
        player.transform.position = new(0, 0, 1.5f);
        Opponent opponent = SpawnOpponent(usesProjectiles: true);
        int shots = 0;
        opponent.GetComponent<Gunner>()!.Fired += () => shots++;
        Assert.True(game.AdvanceUntil(() => shots > 8, 60));
    }

    [Fact]
    public void Opponents_open_the_doors_on_their_way()
    {
        AddGround(40);
        // The leaf starts turned by 90°, and Execute brings it to 0°, the closed position. The
        // test needs it closed before the agent sets out.
        var leaf = new SceneObject("Door", new SceneObject("House").transform);
        (leaf.transform.localPosition, leaf.transform.localRotation) = (new(-0.48f, 0, 5), Angles.ToRotation(0, 90, 0));
        Door.Attach(leaf);
        var door = leaf.GetComponent<Door>()!;
        door.Execute(player.transform);
        game.Advance(1);
        Assert.InRange(leaf.transform.localEulerAngles.Y, -1, 1);

        var agent = new SceneObject("Agent").AddComponent<NavMeshAgent>();
        agent.destination = new(2, 0, 4); // past the door
        game.Advance(3);
        // The way to (2, 0, 4) ends before the door at z = 5, so coming near it must not open it.
        Assert.InRange(leaf.transform.localEulerAngles.Y, -1, 1);
        agent.destination = new(0, 0, 0);
        game.Advance(3);
        agent.destination = new(0, 0, 10);
        Assert.True(game.AdvanceUntil(() => leaf.transform.localEulerAngles.Y > 45, 3));
        // The agent is still short of the door when the leaf has passed 45°, so it opens ahead of
        // the agent and not after it has gone through.
        Assert.InRange(agent.nextPosition.Z, 2, 5);
    }

    [Fact]
    public void An_opponent_killed_on_a_ladder_respawns_at_its_start()
    {
        // The roof is at 4 and the house begins at z = 7. The ladder starts at 6.7, and its end,
        // taken relative to that, lies at z = 7.7 on the roof.
        var house = new SceneObject("House").AddComponent<BoxCollider>();
        (house.center, house.size) = (new(0, 2, 10), new(6, 4, 6));
        var ladder = new SceneObject("Ladder").AddComponent<NavMeshLink>();
        (ladder.transform.position, ladder.end, ladder.isLadder) = (new(0, 0, 6.7f), new(0, 4, 1), true);
        AddGround(40);
        player.transform.position = new(100, 0, 0);
        Transform start = new SceneObject("Start").transform, top = new SceneObject("Top").transform;
        top.position = new(0, 4, 10);
        var route = new SceneObject("Route").AddComponent<WayPointMap>();
        route.Add(top);
        Opponent opponent = Opponent.Spawn(Outfit.All[0], GunID.AK, start, route, [], usesProjectiles: false);
        // Above 2 the opponent is halfway up, which is where it has to be killed.
        Assert.True(game.AdvanceUntil(() => opponent.transform.position.Y > 2, 20));

        // The gun is put away during the climb. Death has to bring it back at once, as no time
        // passes before the next check.
        Assert.False(opponent.GetComponent<Gunner>()!.gun.sceneObject.activeSelf);
        opponent.Health.TakeDamage(200);
        Assert.True(opponent.GetComponent<Gunner>()!.gun.sceneObject.activeSelf);
        Assert.True(game.AdvanceUntil(opponent.Health.IsAlive, 25));
        game.Advance(0.5f);
        Assert.InRange(opponent.transform.position.Length(), 0, 2);
        Assert.True(game.AdvanceUntil(() => opponent.transform.position.Y == 4, 20)); // its way leads up again
    }

    /// <summary>
    /// The same respawn is tried at two places. At the free start the hero comes back within 1 m,
    /// and at an opponent's position at least 20 m away.
    /// </summary>
    [Fact]
    public void The_player_respawns_at_the_start_unless_an_opponent_is_there()
    {
        SceneObject ground = SharedGround.Instantiate();
        var spawner = EnemySpawner.Create(ground.transform);
        Assert.True(game.AdvanceUntil(static () => SceneObject.FindAll<Opponent>().Count > 0, 20));
        Vector3 start = ground.transform.FindDeep("Player Start")!.position, opponent = SceneObject.FindAll<Opponent>()[0].transform.position;
        Assert.InRange(RespawnDistance(start), 0, 1);
        Assert.InRange(RespawnDistance(opponent), 20, 100);

        float RespawnDistance(Vector3 from)
        {
            var health = new SceneObject("Hero").AddComponent<CharacterHealth>();
            // The event is set and initialized before the spawner gets the health, and both come
            // before the deadly hit. The delay of 0.3 s fits well within the 2 s allowed below.
            health.characterRespawnEvent = new RespawnEngineEvent { delay = 0.3f, position = from };
            health.characterRespawnEvent.Initialize(health);
            spawner.Add(health);
            health.TakeDamage(200);
            Assert.True(game.AdvanceUntil(health.IsAlive, 2));
            return Vector3.Distance(health.transform.position, from);
        }
    }

    [Fact]
    public void No_opponent_appears_or_respawns_beside_the_player()
    {
        SceneObject ground = SharedGround.Instantiate();
        var spawner = EnemySpawner.Create(ground.transform);
        Assert.True(game.AdvanceUntil(static () => SceneObject.FindAll<Opponent>().Count > 0, 20));
        Opponent opponent = SceneObject.FindAll<Opponent>()[0];
        // Stands exactly where the opponent is killed, so that coming back anywhere near this
        // place would fail.
        player.transform.position = opponent.transform.position;
        opponent.Health.TakeDamage(200);
        Assert.True(game.AdvanceUntil(opponent.Health.IsAlive, 25));
        Assert.True(Vector3.Distance(player.transform.position, opponent.transform.position) > 15);

        // Count is static and would carry over into other tests, so it is noted here and put back
        // at the end.
        int before = EnemySpawner.Count;
        player.transform.position = ground.transform.FindDeep("Agent Starts")!.Children[4].position; // the third opponent's
        spawner.SetCount(3);
        Assert.True(game.AdvanceUntil(static () => SceneObject.FindAll<Opponent>().Count == 3, 20));
        Assert.All(SceneObject.FindAll<Opponent>(), other => Assert.True(Vector3.Distance(player.transform.position, other.transform.position) > 15));
        spawner.SetCount(before);
    }

    /// <summary>
    /// Both pairs of points have the same x and z and differ only in height. At 7 the line passes
    /// through a crown, at 1.6 it runs below.
    /// </summary>
    [Fact]
    public void Leaves_hide_what_is_behind_a_crown_but_not_what_is_below_it()
    {
        Assert.True(ProvingGround.IsBehindLeaves(new(29.2f, 7, 3.6f), new(26.6f, 7, 20)));
        Assert.False(ProvingGround.IsBehindLeaves(new(29.2f, 1.6f, 3.6f), new(26.6f, 1.6f, 20)));
    }
}
