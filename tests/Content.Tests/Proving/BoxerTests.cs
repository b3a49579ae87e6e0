using System.Numerics;
using Tolerance.Content.Proving;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules.HealthModules;

namespace Tolerance.Content.Tests.Proving;

public class BoxerTests
{
    [Fact]
    public void The_boxer_chases_a_nearby_player_and_returns_once_the_player_has_left()
    {
        using var game = new HeadlessGame(60);
        Catalogue.Register();
        var floor = new SceneObject("Floor").AddComponent<BoxCollider>();
        (floor.center, floor.size) = (new(0, -0.5f, 0), new(80, 1, 80));
        var area = new SceneObject("Area").AddComponent<NavMeshVolume>();
        (area.size, area.layers) = (new(80, 8, 80), 1);
        Transform corner = new SceneObject("Corner").transform;
        var player = new SceneObject("Player") { layer = 21, tag = TNC.Player };
        player.transform.position = new(0, 0, 30);
        player.AddComponent<CapsuleCollider>().center = new(0, 0.9f, 0);
        var health = player.AddComponent<CharacterHealth>();
        Boxer.Spawn(corner, [player.transform]);
        Transform boxer = SceneObject.Find("Boxer")!.transform;
        var controller = boxer.GetComponent<AIController>()!;
        game.Advance(2);
        Assert.Equal("Idle", controller.GetActiveBehaviour());

        var wall = new SceneObject("Wall").AddComponent<BoxCollider>();
        (wall.center, wall.size) = (new(0, 1.5f, 4), new(4, 3, 0.2f));
        player.transform.position = new(0, 0, 7);
        Assert.False(game.AdvanceUntil(() => controller.GetActiveBehaviour() != "Idle", 2)); // near, but unseen
        SceneObject.Destroy(wall.sceneObject);
        Assert.True(game.AdvanceUntil(() => health.health < 100, 6));
        player.transform.position = boxer.position + boxer.forward * 1.55f; // a step back
        float before = health.health;
        Assert.True(game.AdvanceUntil(() => health.health < before, 4));

        player.transform.position = new(0, 0, 36);
        Assert.True(game.AdvanceUntil(() => controller.GetActiveBehaviour() == "Idle", 20));
        Assert.InRange(Vector3.Distance(boxer.position, corner.position), 0, 1.5f);
    }
}
