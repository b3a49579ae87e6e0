/*
 * Follows the sparring boxer through a fight: he notices a player, chases and hits, gives up when
 * the player is gone, and gets up again after a knockout. The constructor builds ground and
 * navigation area, puts the player out of his range and waits for the nav mesh before spawning
 * him, since he needs it to walk. The tests then move the player by hand and advance the game
 * until a behaviour or a loss of health shows the reaction. Time limits matter in both directions,
 * as some things must not happen too early.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Proving;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Engine.Navigation;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules.HealthModules;

namespace Tolerance.Content.Tests.Proving;

public sealed class BoxerTests : IDisposable
{
    private readonly HeadlessGame game = new(60);
    private readonly SceneObject player = new("Player") { layer = 21, tag = TNC.Player };
    private readonly CharacterHealth health;
    private readonly Transform corner = new SceneObject("Corner").transform, boxer;
    private readonly AIController controller;

    public BoxerTests()
    {
        Catalogue.Register();
        var floor = new SceneObject("Floor").AddComponent<BoxCollider>();
        (floor.center, floor.size) = (new(0, -0.5f, 0), new(80, 1, 80));
        var area = new SceneObject("Area").AddComponent<NavMeshVolume>();
        (area.size, area.layers) = (new(80, 8, 80), 1);
        player.transform.position = new(0, 0, 30);
        player.AddComponent<CapsuleCollider>().center = new(0, 0.9f, 0);
        health = player.AddComponent<CharacterHealth>();
        Assert.True(NavMeshVolume.FindNearest(default, 0.3f, out _)); // waits for the nav mesh
        Boxer.Spawn(corner, [player.transform]);
        boxer = SceneObject.Find("Boxer")!.transform;
        controller = boxer.GetComponent<AIController>()!;
        // Gives him time to settle into his idle behaviour, which the first test takes for
        // granted.
        game.Advance(2);
    }
    public void Dispose() => game.Dispose();

    [Fact]
    public void The_boxer_chases_a_nearby_player_and_returns_once_the_player_has_left()
    {
        Assert.Equal("Idle", controller.GetActiveBehaviour());

        // The wall stands between the boxer at the origin and the player at 7 and is 3 high, so it
        // hides the player completely.
        var wall = new SceneObject("Wall").AddComponent<BoxCollider>();
        (wall.center, wall.size) = (new(0, 1.5f, 4), new(4, 3, 0.2f));
        player.transform.position = new(0, 0, 7);
        Assert.False(game.AdvanceUntil(() => controller.GetActiveBehaviour() != "Idle", 2)); // near, but unseen
        (wall.center, wall.size) = (new(0, 0.1f, 6.5f), new(4, 0.2f, 0.2f)); // a bump in the ground hides no more than the feet
        Assert.True(game.AdvanceUntil(() => health.health < 100, 15));
        // Measured from where the boxer stands now, since the chase has taken him away from his
        // corner.
        player.transform.position = boxer.position + boxer.forward * 1.55f; // a step back
        float before = health.health;
        bool heard = false;
        void Listen(AudioClip clip) => heard |= clip.name == "punch";
        // Started belongs to the class and not to this game, so the listener has to be removed
        // again or it would go on hearing later sounds.
        Playback.Started += Listen;
        Assert.True(game.AdvanceUntil(() => health.health < before, 4));
        Playback.Started -= Listen;
        Assert.True(heard, "the player can't tell the blow from a bullet");

        // Farther off than at the start, so that he loses interest and walks back to his corner.
        player.transform.position = new(0, 0, 36);
        Assert.True(game.AdvanceUntil(() => controller.GetActiveBehaviour() == "Idle", 20));
        Assert.InRange(Vector3.Distance(boxer.position, corner.position), 0, 1.5f);
    }

    [Fact]
    public void A_knocked_out_boxer_gets_up_before_he_boxes_again()
    {
        var (person, body) = (boxer.GetComponent<Person>()!, boxer.GetComponent<AICharacterHealth>()!);
        body.TakeDamage(200);
        game.Advance(1);
        player.transform.position = boxer.position + Vector3.UnitX * 0.8f;
        // AdvanceUntil tells whether the condition came true within the given seconds. With the
        // second already passed, he must stay down for 21 s and then be up within 15 more.
        Assert.False(game.AdvanceUntil(body.IsAlive, 20), "he is up again before the player has dealt with the others");
        Assert.True(game.AdvanceUntil(body.IsAlive, 15));
        bool stands = false;
        // The condition also serves as a check during the wait. Each time it is evaluated it notes
        // whether the hips are up and tests the feet, before it looks at the player's health.
        // Standing up therefore counts only if it happens no later than the first blow.
        Assert.True(game.AdvanceUntil(() =>
        {
            stands |= person[Bone.Hips].position.Y > 0.9f;
            foreach (Bone foot in (ReadOnlySpan<Bone>)[Bone.LeftFoot, Bone.RightFoot]) Assert.InRange(person[foot].position.Y, -0.1f, 0.6f);
            return health.health < 100;
        }, 8));
        Assert.True(stands, "he hits from the ground");
    }
}
