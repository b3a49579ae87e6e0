using Tolerance.Content.Characters;
using Tolerance.Engine;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerModules;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.SystemModules.InventoryModules;

namespace Tolerance.Content.Proving;

/// <summary>On death, ragdolls the player's body and shows it in third person until the respawn.</summary>
internal static class PlayerDeath
{
    public static void Add(IWalker walker, Person person, PlayerView view)
    {
        SceneObject player = ((Component)walker).sceneObject;
        if (player.GetComponent<CharacterHealth>() is not { characterRespawnEvent: RespawnEngineEvent back } health) return;
        // The controller's capsule stays in place and must not push the ragdoll.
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
            walker.Rest(!alive); // after the ladder has released the player
            view.dead = !alive;
        }
    }
}
