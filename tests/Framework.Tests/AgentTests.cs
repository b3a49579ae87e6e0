/*
 * Runs AI agents in a headless game and checks their transitions, death, vision, combat and aim.
 * Agent builds a controller on an inactive object, lets the test configure it and then activates
 * it; Enemy and AddVision supply a target and eyes that look for its layer. Most scenarios then
 * advance simulated time and read the active behaviour, recorded shots or recorded destinations,
 * so their numbers are chosen to fall on either side of a configured delay or limit. The scatter
 * test needs no running game.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.AIModules.Behaviour;
using VantorFPSRuntime.AIModules.Conditions;
using VantorFPSRuntime.AIModules.CoverSystem;
using VantorFPSRuntime.AIModules.Vision;
using VantorFPSRuntime.SystemModules.HealthModules;

namespace Tolerance.Framework.Tests;

public class AgentTests
{
    /// <summary>An agent that teleports to its destination.</summary>
    private sealed class TeleportingAgent : AIController
    {
        public readonly List<Vector3> Destinations = [];
        public bool IsStopped, UpdatesRotation = true;
        public override Vector3 GetVelocity() => default;
        public override void UpdateOrientation(bool value) => UpdatesRotation = value;
        public override void SetDestination(Vector3 position)
        {
            // A repeat of the latest destination is not recorded, so the list shows changes of
            // mind rather than one entry per call. The jump below makes the arrival reported by
            // IsReachDestination true at once.
            if (Destinations.Count == 0 || Destinations[^1] != position) Destinations.Add(position);
            transform.position = position;
        }
        public override bool IsReachDestination() => true;
        public override void IsMoving(bool value) => IsStopped = !value;
    }

    /// <summary>
    /// Records the game time of each shot instead of firing, so that a test can compare the gaps
    /// between shots.
    /// </summary>
    private sealed class CountingShooter : AIShootingBehaviour
    {
        public readonly List<float> Shots = [];
        protected override void MakeShoot() => Shots.Add(Time.time);
    }

    /// <summary>
    /// Lets a test call the inherited aim calculation directly, without an agent or a target
    /// object.
    /// </summary>
    private sealed class Marksman : AIRayShooingBehaviour
    {
        public Vector3 Aim(Vector3 from, Vector3 at) => CalculateDirectionWithAccuracy(from, at);
    }

    /// <summary>
    /// The body stays inactive until set has run, so behaviours, start behaviour and eyes are in
    /// place before the agent starts. A NavMeshAIController gets its NavMeshAgent first, ahead of
    /// the controller itself. The respawn delay of 1 second is what the death test times itself
    /// against.
    /// </summary>
    private static T Agent<T>(Action<T> set) where T : AIController, new()
    {
        var body = new SceneObject("Agent");
        body.SetActive(false);
        if (typeof(T) == typeof(NavMeshAIController)) body.AddComponent<NavMeshAgent>();
        var agent = body.AddComponent<T>();
        body.AddComponent<AICharacterHealth>().characterRespawnEvent = new RespawnEngineEvent { delay = 1, overrideTransformation = false };
        set(agent);
        body.SetActive(true);
        return agent;
    }

    private static Transform Enemy(Vector3 at)
    {
        // Layer 21 must match the mask 1 << 21 in AddVision, or the eyes would ignore the foe.
        var foe = new SceneObject("Foe") { layer = 21 };
        foe.AddComponent<SphereCollider>().radius = 0.3f;
        foe.transform.position = at;
        return foe.transform;
    }

    private static ProceduralFieldOfView AddVision(AIController agent)
    {
        var eyes = agent.sceneObject.AddComponent<ProceduralFieldOfView>();
        (eyes.cullingLayer, eyes.viewRadius) = (1 << 21, 30);
        return eyes;
    }

    [Fact]
    public void The_last_complete_transition_wins_and_muted_ones_are_skipped()
    {
        using var game = new HeadlessGame(60);
        TeleportingAgent agent = Agent<TeleportingAgent>(static agent =>
        {
            agent.behaviours["A"] = new AIIdleBehaviour();
            agent.behaviours["B"] = new AIIdleBehaviour();
            // Both delays complete after 1 second, and B wins because it stands later in the list.
            // The muted 99 second condition must not hold B back, and the muted transition to Idle
            // must not win although it comes last.
            agent.behaviours["Idle"].transitions = [new("A", new DelayCondition(1)),
                new("B", new DelayCondition(1), new DelayCondition(99) { mute = true }), new("Idle") { mute = true }];
            // "Nowhere" is not a registered behaviour. Though it has no conditions and stands
            // last, it must neither move the agent nor beat the transition to A, which needs a hit
            // of at least 10: 9 leaves B active.
            agent.behaviours["B"].transitions = [new("A", new OnTakeDamageIntCondition { value = 10 }), new("Nowhere")];
        });
        game.Advance(0.9f);
        Assert.Equal("Idle", agent.GetActiveBehaviour());
        game.Advance(0.2f);
        Assert.Equal("B", agent.GetActiveBehaviour());
        agent.GetComponent<AICharacterHealth>()!.TakeDamage(9);
        game.Frame();
        Assert.Equal("B", agent.GetActiveBehaviour());
        agent.GetComponent<AICharacterHealth>()!.TakeDamage(10);
        game.Frame();
        Assert.Equal("A", agent.GetActiveBehaviour());
    }

    [Fact]
    public void A_dead_agent_stops_until_it_respawns()
    {
        using var game = new HeadlessGame(60);
        FiringRange.Plate(new(0, -0.5f, 0), new(40, 1, 40));
        new SceneObject("Area").AddComponent<NavMeshVolume>().size = new(40, 8, 40);
        var map = new SceneObject("Map").AddComponent<WayPointMap>();
        foreach (Vector3 at in (Vector3[])[new(8, 0, 0), new(0, 0, 8)]) map.Add(new SceneObject("Point") { transform = { position = at } }.transform);
        NavMeshAIController agent = Agent<NavMeshAIController>(agent => agent.behaviours["Idle"] = new AIPatrolBehaviour { map = map, tolerance = 0.2f });
        game.Advance(1);
        // The first point lies at X = 8, so this range shows the agent under way but not yet
        // there.
        Assert.InRange(agent.transform.position.X, 1, 7);
        agent.GetComponent<AICharacterHealth>()!.TakeDamage(200);
        // Both samples, at 0.8 and 0.9 seconds after the fatal hit, fall before the respawn at 1
        // second, so the position must not change between them. Reaching Z > 7.5 afterwards shows
        // that the patrol has resumed and got to the second point.
        game.Advance(0.8f);
        Vector3 fell = agent.transform.position;
        game.Advance(0.1f);
        Assert.Equal(fell, agent.transform.position);
        Assert.True(game.AdvanceUntil(() => agent.transform.position.Z > 7.5f, 20));
    }

    /// <summary>
    /// The rows change one factor at a time: 69 and 71 degrees straddle the edge of the view, 31
    /// lies just beyond the radius of 30, and the wall stands halfway to a foe that would otherwise
    /// be seen.
    /// </summary>
    [Theory]
    [InlineData(0, 10, false, true)]
    [InlineData(69, 10, false, true)]
    [InlineData(71, 10, false, false)]
    [InlineData(0, 31, false, false)]
    [InlineData(0, 10, true, false)]
    public void Vision_needs_angle_range_and_line_of_sight(float degrees, float distance, bool wall, bool seen)
    {
        using var game = new HeadlessGame(60);
        TeleportingAgent agent = Agent<TeleportingAgent>(static agent => agent.sceneObject.AddComponent<SphereCollider>());
        ProceduralFieldOfView eyes = AddVision(agent);
        (int found, int lost) = (0, 0);
        eyes.OnTargetBecomeVisible += _ => found++;
        eyes.OnTargetsBecomeInvisible += () => lost++;
        // Zero degrees is straight ahead along Z, and the angle swings the foe towards X at a
        // constant distance.
        Transform foe = Enemy(new(MathF.Sin(degrees * Angles.ToRadians) * distance, 0, MathF.Cos(degrees * Angles.ToRadians) * distance));
        if (wall) FiringRange.Plate(new(0, 0, 5), new(4, 4, 0.2f));
        game.Advance(1.1f);
        // The visible event repeats while the foe stays in view, hence more than 3 calls in 1.1
        // seconds. The loss below is reported once, and not at all if nothing was seen.
        Assert.Equal((seen, seen), (eyes.GetNearestTarget() == foe, found > 3));
        SceneObject.Destroy(foe.sceneObject);
        game.Advance(1);
        Assert.Equal((null, seen ? 1 : 0), (eyes.GetFirstTarget(), lost));
    }

    [Fact]
    public void Combat_has_bursts_reloads_cover_and_a_search_and_resumes_when_the_target_returns()
    {
        using var game = new HeadlessGame(100);
        var map = new SceneObject("Map").AddComponent<CoverMap>();
        // The nearest point, at X = 1, is turned away from the foe at Z = 20, and the one at X = 9
        // is farther than needed. The agent must therefore choose index 2, at X = 2.
        map.coverPoints = [.. new (Vector3, float)[] { (new(1, 0, 0), 180), (new(9, 0, 0), 0), (new(2, 0, 0), 0) }
            .Select(static spot => new CoverPoint { point =
                new SceneObject("Cover") { transform = { position = spot.Item1, rotation = Angles.ToRotation(0, spot.Item2, 0) } }.transform })];
        // 600 rounds per minute gives 0.1 seconds between shots. A burst of 3 is followed by 0.5
        // seconds, and the fifth shot empties the magazine, so the next gap is 0.1 + 1 = 1.1.
        var fight = new CountingShooter { rpm = 600, queue = 3, queueDelay = 0.5f, bulletCount = 5, reloadTime = 1, coverMap = map,
            coverBehaviour = AIShootingBehaviour.CoverBehaviour.Nearest, delayTime = 1, targetBehaviour = "Idle" };
        TeleportingAgent agent = Agent<TeleportingAgent>(agent =>
        {
            agent.behaviours["Fight"] = fight;
            agent.startBehaviour = "Fight";
            fight.fieldOfView = AddVision(agent);
        });
        Transform foe = Enemy(new(0, 0, 20));
        game.Advance(2.35f);
        float[] gaps = [.. fight.Shots.Zip(fight.Shots.Skip(1), static (a, b) => MathF.Round(b - a, 1))];
        Assert.Equal([0.1f, 0.1f, 0.5f, 0.1f, 1.1f], gaps); // the reload follows the last shot's interval
        Assert.Equal([new(2, 0, 0)], agent.Destinations);
        Assert.True(map.coverPoints[2].IsOccupied() && !agent.UpdatesRotation);

        foe.sceneObject.SetActive(false);
        int before = fight.Shots.Count;
        // The foe is gone for less than the delayTime of 1 second, so the fight must go on when it
        // returns.
        game.Advance(0.9f);
        foe.sceneObject.SetActive(true);
        Assert.True(game.AdvanceUntil(() => fight.Shots.Count > before + 1, 3));

        SceneObject.Destroy(foe.sceneObject);
        agent.SwitchBehaviour("Fight"); // as after fleeing: the last known position is kept
        agent.Destinations.Clear();
        Assert.True(game.AdvanceUntil(() => agent.GetActiveBehaviour() == "Idle", 3));
        Assert.Contains(new Vector3(0, 0, 20), agent.Destinations);
        Assert.True(!map.coverPoints[2].IsOccupied() && agent.UpdatesRotation);
        before = fight.Shots.Count;
        // A foe 5 units ahead is well within view, yet an agent that has gone back to Idle must
        // not shoot at it.
        Enemy(agent.transform.position + agent.transform.forward * 5);
        game.Advance(2);
        Assert.Equal(before, fight.Shots.Count);
    }

    [Theory, InlineData(0), InlineData(60), InlineData(90)]
    public void Shots_scatter_across_the_line_of_fire_whichever_way_they_go(float yaw)
    {
        Quaternion turn = Angles.ToRotation(0, yaw, 0);
        Vector3 target = Vector3.Transform(new(0, 0, 20), turn);
        var gunner = new Marksman { spreadMultiplier = 0.5f };
        // Undoing the yaw brings each error back to a common frame, where X is sideways, Y is up
        // and Z runs along the line of fire. The same limits then hold for all three directions.
        Vector3[] errors = [.. Enumerable.Range(0, 200).Select(_ => Vector3.Transform(gunner.Aim(default, target) - target, Quaternion.Conjugate(turn)))];
        Assert.All(errors, static error => Assert.Equal(0, error.Z, 1e-3f));
        // A multiplier of 0.5 bounds the error, with 0.001 for rounding. Among 200 draws the
        // extremes should pass 0.4, which shows that the spread is really used.
        Assert.InRange(errors.Max(static error => error.X), 0.4f, 0.501f);
        Assert.InRange(errors.Min(static error => error.Y), -0.501f, -0.4f);
    }
}
