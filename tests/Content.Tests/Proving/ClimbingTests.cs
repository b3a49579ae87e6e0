using System.Numerics;
using Tolerance.Content.Proving;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace Tolerance.Content.Tests.Proving;

public class ClimbingTests
{
    [Theory, InlineData(0), InlineData(-28), InlineData(28)]
    public void A_sprinter_who_looks_aside_at_the_top_of_a_ladder_stays_behind_the_parapet(float aside)
    {
        using var game = new HeadlessGame();
        var keys = new ScriptedInput();
        Catalogue.Register();
        InputReceiver.Initialize();
        new SceneObject("Audio").AddComponent<AudioManager>();
        Assets.Instantiate(GunManager.Address);
        Box("Floor", new(0, -0.5f, 0), new(20, 1, 20));
        Box("Platform", new(0, 4, 3), new(2.6f, 0.12f, 2.6f));
        foreach (float x in new[] { -0.75f, 0.75f }) Box("Front", new(x, 4.56f, 1.88f), new(0.75f, 1, 0.05f));
        foreach (float x in new[] { -1.12f, 1.12f }) Box("Side", new(x, 4.56f, 3), new(0.05f, 1, 2.3f));
        Box("Back", new(0, 4.56f, 4.12f), new(2.3f, 1, 0.05f));
        Box("Ladder", new(0, 2.5f, 1.66f), new(0.5f, 5, 0.06f)).AddComponent<InteractiveLadder>().rotationOffset = new(0, 180, 0);

        PlayerCharacterController player = ProvingPlayer.Build(new SceneObject("Start").transform, null);
        game.Advance(0.5f);
        keys.KeyDown(KeyCode.W);
        keys.KeyDown(KeyCode.LeftShift);
        game.Advance(1.5f);
        player.transform.rotation = Angles.ToRotation(0, aside, 0);
        game.Advance(4);
        Assert.InRange(player.transform.position.Y, 4, 4.2f);

        static SceneObject Box(string name, Vector3 at, Vector3 size)
        {
            var box = new SceneObject(name) { transform = { position = at } };
            box.AddComponent<BoxCollider>().size = size;
            return box;
        }
    }
}
