using Tolerance.Content.Characters;
using Tolerance.Engine;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerModules;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.SystemModules.InventoryModules;

namespace Tolerance.Content.Proving;

/// <summary>A player who dies sees himself fall, and comes back into his own eyes.</summary>
internal static class PlayerDeath
{
    public static void Add(IWalker walker, Person person, PlayerView view)
    {
        SceneObject player = ((Component)walker).sceneObject;
        if (player.GetComponent<CharacterHealth>() is not { characterRespawnEvent: RespawnEngineEvent back } health) return;
        // The player still stands where his body falls, and must not throw it aside.
        BodyRig.AddLimbs(person, zones: false).layer = person.sceneObject.layer;
        Physics.IgnoreLayerCollision(person.sceneObject.layer, player.layer);
        var fall = ArmouredDummy.Falling<RemoteBodyRagdoll>(person.sceneObject);
        var hands = player.GetComponent<InventorySystem>()!;
        Component?[] abilities =
            [player.GetComponent<LadderClimbSystem>(), player.GetComponent<GrabbingSystem>(), player.GetComponent<InteractiveObjectViewer>(), hands];
        health.OnDeadCallback += () =>
        {
            SetAlive(false);
            hands.HideItemForce();
            fall.SimulateRagdoll();
        };
        back.revive.AddListener(() =>
        {
            fall.StartAnimatorForce();
            SetAlive(true);
            hands.UseItem(hands.equippedItem ?? hands.Items.FirstOrDefault());
        });

        void SetAlive(bool alive)
        {
            foreach (Component? ability in abilities) ability?.enabled = alive;
            walker.Rest(!alive); // after the ladder has let go
            view.dead = !alive;
        }
    }
}
