/*
 * Sends a scripted player up, into and away from a ladder to a railed platform, then checks the
 * height reached and the weapon in hand. The constructor builds the tower from box colliders. Each
 * test then builds a player, holds keys down and lets simulated time pass, through the keys and
 * game it inherits from PlayerFixture. A key stays down until KeyUp, so the wait after a KeyDown
 * is how long the player walks or climbs.
 */
using System.Numerics;
using Tolerance.Content.Proving;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Tests.Proving;

public sealed class ClimbingTests : PlayerFixture
{
    /// <summary>A watchtower with a ladder.</summary>
    public ClimbingTests()
    {
        Box("Floor", new(0, -0.5f, 0), new(20, 1, 20));
        // The top face is at 4 + 0.12 / 2 = 4.06, so a height between 4 and 4.2 means standing on
        // the platform.
        Box("Platform", new(0, 4, 3), new(2.6f, 0.12f, 2.6f));
        // The panels cover x from 0.375 to 1.125 on either side, which leaves a gap 0.75 wide to
        // step through from the ladder.
        foreach (float x in new[] { -0.75f, 0.75f }) Box("Front", new(x, 4.56f, 1.88f), new(0.75f, 1, 0.05f));
        foreach (float x in new[] { -1.12f, 1.12f }) Box("Side", new(x, 4.56f, 3), new(0.05f, 1, 2.3f));
        Box("Back", new(0, 4.56f, 4.12f), new(2.3f, 1, 0.05f));
        SceneObject ladder = Box("Ladder", new(0, 2.5f, 1.66f), new(0.5f, 5, 0.06f));
        ladder.layer = GameLayers.PhysicsShell;
        ladder.AddComponent<InteractiveLadder>().rotationOffset = new(0, 180, 0);

        static SceneObject Box(string name, Vector3 at, Vector3 size)
        {
            var box = new SceneObject(name) { transform = { position = at } };
            box.AddComponent<BoxCollider>().size = size;
            return box;
        }
    }

    /// <summary>
    /// W and Shift stay down while the rotation is set from outside after 1.5 s, so the sprint goes
    /// on up to 28° aside. A player who gets past the panels falls and ends below 4.
    /// </summary>
    [Theory, InlineData(0), InlineData(-28), InlineData(28)]
    public void A_sprinter_who_looks_aside_at_the_top_of_a_ladder_stays_behind_the_parapet(float aside)
    {
        PlayerCharacterController player = ProvingPlayer.Build(new SceneObject("Start").transform, null);
        game.Advance(0.5f);
        keys.KeyDown(KeyCode.W);
        keys.KeyDown(KeyCode.LeftShift);
        game.Advance(1.5f);
        player.transform.rotation = Angles.ToRotation(0, aside, 0);
        game.Advance(4);
        Assert.InRange(player.transform.position.Y, 4, 4.2f);
    }

    [Fact]
    public void Whoever_walks_into_a_ladder_from_between_the_towers_legs_stays_on_the_ground()
    {
        // z = 3 is under the platform, behind the ladder at 1.66, and the half turn makes W lead
        // towards -Z.
        Transform start = new SceneObject("Start").transform;
        start.SetPositionAndRotation(new(0, 0, 3), Angles.ToRotation(0, 180, 0));
        PlayerCharacterController player = ProvingPlayer.Build(start, null);
        game.Advance(0.5f);
        keys.KeyDown(KeyCode.W);
        game.Advance(3);
        Assert.InRange(player.transform.position.Y, -0.1f, 0.1f);
    }

    [Fact]
    public void Whoever_left_on_a_ladder_comes_back_armed()
    {
        PlayerCharacterController player = BuildArmed();
        keys.KeyDown(KeyCode.W);
        game.Advance(2);
        keys.KeyUp(KeyCode.W);
        // Makes sure that the player leaves in the middle of the climb. Without it the test could
        // pass on the ground.
        Assert.True(player.GetComponent<PlayerClimbing>()!.IsClimbing());
        ProvingPlayer.FreeHands(player.sceneObject);
        player.sceneObject.SetActive(false);
        game.Advance(0.5f);
        player.sceneObject.SetActive(true);
        game.Advance(0.5f);
        Assert.True(player.GetComponent<WeaponInventorySystem>()!.IsEquipped());
    }

    [Fact]
    public void Whoever_takes_a_crate_to_a_ladder_drops_it_and_is_armed_at_the_top()
    {
        PlayerCharacterController player = BuildArmed();
        var crate = new SceneObject("Crate") { transform = { position = new(0, 0.2f, 0.8f) } };
        crate.AddComponent<BoxCollider>().size = new(0.4f);
        crate.AddComponent<Rigidbody>();
        ProvingScene.MakeGrabbable(crate);
        game.Frame();
        player.GetComponent<GrabbingSystem>()!.Grab(crate.GetComponent<GrabJoint>());
        game.Advance(1);
        keys.KeyDown(KeyCode.W);
        game.Advance(5);
        Assert.InRange(player.transform.position.Y, 4, 4.2f);
        // A crate still in the hands would be up at the platform, so a height below 1 shows that
        // it was let go.
        Assert.InRange(crate.transform.position.Y, 0, 1);
        Assert.True(player.GetComponent<WeaponInventorySystem>()!.IsEquipped());
    }

    private PlayerCharacterController BuildArmed()
    {
        _ = GunManager.instance.Initialize();
        var templates = new SceneObject("Cast");
        templates.SetActive(false);
        PlayerCharacterController player = ProvingPlayer.Build(new SceneObject("Start").transform, GunItem.Of(GunBuild.Default(GunID.M4), templates.transform));
        game.Advance(1.5f);
        return player;
    }
}
