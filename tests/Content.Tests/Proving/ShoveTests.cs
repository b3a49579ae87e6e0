/*
 * Builds a floor, a low wall and a player, then slides an opponent into the player sixty times to
 * check that the squeeze doesn't push him upwards. The opponent's own steering is switched off, so
 * the test alone sets its position, frame by frame. The greatest height over all the runs is kept
 * and checked once at the end.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Proving;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;
using Tolerance.Game;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace Tolerance.Content.Tests.Proving;

public sealed class ShoveTests : PlayerFixture
{
    [Fact]
    public void An_opponent_that_walks_into_a_player_at_a_wall_doesnt_lift_him()
    {
        var floor = new SceneObject("Floor").AddComponent<BoxCollider>();
        (floor.size, floor.center) = (new(80, 1, 80), new(0, -0.5f, 0));
        // The near face is at z 0.37 and the top at 1.1, so the player at z 0 has the wall right
        // behind him.
        var wall = new SceneObject("Wall").AddComponent<BoxCollider>();
        (wall.size, wall.center) = (new(20, 1.1f, 0.1f), new(0, 0.55f, 0.42f));
        PlayerCharacterController player = ProvingPlayer.Build(new SceneObject("Start").transform, null);
        Transform post = new SceneObject("Post").transform;
        post.position = new(0, 0, -20);
        var route = new SceneObject("Route").AddComponent<WayPointMap>();
        route.Add(post);
        Opponent opponent = Opponent.Spawn(Outfit.All[0], GunID.AK, post, route, [], usesProjectiles: false);
        opponent.KeepLimbsOff(player.GetComponent<Collider>()!);
        opponent.enabled = opponent.GetComponent<NavMeshAIController>()!.enabled = opponent.GetComponent<NavMeshAgent>()!.enabled = false;
        var gunner = opponent.GetComponent<Gunner>()!;
        gunner.aims = true;
        float highest = 0;
        for (int run = 0; run < 60; run++)
        {
            // Headings go from -14 to 26 degrees: run 0 gives -14, run 5 gives 35 - 14 = 21, and
            // run 6 wraps round to -13.
            Quaternion way = Angles.ToRotation(0, run * 7 % 41 - 14, 0);
            float aside = -0.15f - run % 5 * 0.03f;
            player.transform.position = new(0, 0.02f, 0);
            // Parked 20 m away, the opponent can't touch the player while he settles.
            opponent.transform.SetPositionAndRotation(post.position, way);
            game.Advance(0.2f);
            gunner.target = new(0, 1.2f, 0);
            for (float ahead = -1.6f; ahead < -0.1f; ahead += 1.5f / 60)
            {
                opponent.transform.position = Vector3.Transform(new(aside, 0, ahead), way);
                game.Frame();
                highest = MathF.Max(highest, player.transform.position.Y);
            }
        }
        Assert.InRange(highest, 0, 0.2f);
    }
}
