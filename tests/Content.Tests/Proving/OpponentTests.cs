using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Proving;
using Tolerance.Content.Rooms.Proving;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;
using Tolerance.Game;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules.HealthModules;

namespace Tolerance.Content.Tests.Proving;

public class OpponentTests
{
    [Fact]
    public void A_respawned_opponent_has_to_find_the_player_anew()
    {
        using var game = new HeadlessGame();
        Catalogue.Register();
        new SceneObject("Audio").AddComponent<AudioManager>();
        var floor = new SceneObject("Floor").AddComponent<BoxCollider>();
        (floor.center, floor.size) = (new(0, -0.5f, 0), new(120, 1, 120));
        var area = new SceneObject("Area").AddComponent<NavMeshVolume>();
        (area.size, area.layers) = (new(120, 8, 120), 1);
        var player = new SceneObject("Player") { layer = 21, tag = TNC.Player };
        player.transform.position = new(0, 0, 15);
        player.AddComponent<CapsuleCollider>().center = new(0, 0.9f, 0);
        player.AddComponent<CharacterHealth>();
        Transform start = new SceneObject("Start").transform;
        var route = new SceneObject("Route").AddComponent<WayPointMap>();
        route.Add(start);
        Opponent opponent = Opponent.Spawn(Outfit.All[0], GunID.AK, start, route, [], usesProjectiles: false);
        Assert.True(game.AdvanceUntil(() => opponent.CurrentBehaviour == "Fight", 5));

        player.transform.position = new(0, 0, 45); // near enough for a fight, too far to be noticed
        opponent.Health.TakeDamage(200);
        Assert.True(game.AdvanceUntil(opponent.Health.IsAlive, 25));
        Assert.False(game.AdvanceUntil(() => opponent.CurrentBehaviour != "Patrol", 5));
        player.transform.position = new(0, 0, 15);
        Assert.True(game.AdvanceUntil(() => opponent.CurrentBehaviour == "Fight", 5));
    }

    [Fact]
    public void Leaves_hide_what_is_behind_a_crown_but_not_what_is_below_it()
    {
        Assert.True(ProvingGround.IsBehindLeaves(new(29.2f, 7, 3.6f), new(26.6f, 7, 20)));
        Assert.False(ProvingGround.IsBehindLeaves(new(29.2f, 1.6f, 3.6f), new(26.6f, 1.6f, 20)));
    }
}
