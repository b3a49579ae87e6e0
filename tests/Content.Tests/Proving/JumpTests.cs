/*
 * Runs two alternative player controllers against low obstacles and checks the height they end at.
 * Enter builds the controller, and W then pushes it against boxes that the test has set up
 * beforehand. Each box keeps its object at the origin and is moved by the collider's centre.
 */
using Tolerance.Content.Proving;
using Tolerance.Engine;
using VantorFPSRuntime.SystemModules.ControllerModules;

namespace Tolerance.Content.Tests.Proving;

public sealed class JumpTests : PlayerFixture
{
    [Theory, InlineData(true), InlineData(false)]
    public void Whoever_stands_against_a_low_wall_can_jump_onto_it(bool heavy)
    {
        // The ground's top is at 0. The wall reaches from 0 to 0.6 in height and starts at z = 3 -
        // 1.5 = 1.5, which is where the walk has to stop.
        foreach ((float y, float z, float height) in new[] { (-0.5f, 0f, 1f), (0.3f, 3, 0.6f) })
        {
            var box = new SceneObject("Ground").AddComponent<BoxCollider>();
            (box.center, box.size) = (new(0, y, z), new(20, height, z == 0 ? 20 : 3));
        }
        FPController player = Enter(heavy);
        keys.KeyDown(KeyCode.W);
        game.Advance(2);
        Assert.InRange(player.transform.position.Z, 1, 1.5f);
        keys.KeyDown(KeyCode.Space);
        game.Advance(1);
        keys.KeyUp(KeyCode.Space);
        Assert.InRange(player.transform.position.Y, 0.55f, 0.65f);
    }

    [Fact]
    public void Nobody_hangs_between_a_railing_and_the_ceiling_while_running_against_it()
    {
        // The railing's top is at 1 and the ceiling's underside at 2.62. The player starts 0.8 up
        // in the air, close to the railing, and has to fall to the ground although W pushes
        // forward.
        foreach ((float y, float z, float height, float depth) in new[] { (-0.5f, 0f, 1f, 20f), (0.5f, 3, 1, 0.08f), (2.72f, 0, 0.2f, 20) })
        {
            var box = new SceneObject("House").AddComponent<BoxCollider>();
            (box.center, box.size) = (new(0, y, z), new(20, height, depth));
        }
        FPController player = Enter(heavy: true);
        player.transform.position = new(0, 0.8f, 2.7f);
        keys.KeyDown(KeyCode.W);
        game.Advance(1);
        Assert.InRange(player.transform.position.Y, -0.05f, 0.1f);
    }

    /// <summary>
    /// The ordinary player is built for its camera and switched off before the controller under
    /// test is switched on, so the two don't act on the keys together.
    /// </summary>
    private static FPController Enter(bool heavy)
    {
        Transform start = new SceneObject("Start").transform;
        var main = ProvingPlayer.Build(start, null);
        main.sceneObject.SetActive(false);
        FPController player = heavy ? AlternativeControllers.Heavy(start, null!, main.playerCamera) : AlternativeControllers.Climber(start, null!, main.playerCamera);
        player.sceneObject.SetActive(true);
        return player;
    }
}
