using Tolerance.Content.Characters;
using Tolerance.Engine;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerModules;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>On death, ragdolls the player's body and shows it in third person until the respawn, which also refills the guns.</summary>
internal static class PlayerDeath
{
    public static void Add(IPlayerMotor controller, Person person, PlayerView view)
    {
        SceneObject player = ((Component)controller).sceneObject;
        if (player.GetComponent<CharacterHealth>() is not { characterRespawnEvent: RespawnEngineEvent respawn } health) return;
        view.hips = person[Bone.Hips];
        // The controller's capsule stays in place and must not push the ragdoll.
        BodyRig.AddLimbs(person, zones: false).layer = person.sceneObject.layer;
        Physics.IgnoreLayerCollision(person.sceneObject.layer, player.layer);
        var fall = BodyRig.AddKnockdown<RemoteBodyRagdoll>(person);
        var inventory = player.GetComponent<InventorySystem>()!;
        Component?[] abilities =
            [player.GetComponent<LadderClimbSystem>(), player.GetComponent<GrabbingSystem>(), player.GetComponent<InteractiveObjectViewer>(), inventory];
        health.OnDeadCallback += () =>
        {
            if (view.dead) return; // another hit on the body
            SetAlive(false);
            inventory.HideItemForce();
            fall.SimulateRagdoll();
        };
        respawn.revive.AddListener(() =>
        {
            fall.StartAnimatorForce();
            foreach (var gun in player.GetComponentsInChildren<WeaponReloadSystem>(includeInactive: true)) WeaponSetup.Refill(gun);
            SetAlive(true);
            controller.View.AddRotation(new(0, -controller.View.Pitch)); // looks ahead again
            if (!inventory.IsBusy) inventory.UseItem(inventory.ChosenItem ?? inventory.Items.FirstOrDefault());
        });

        void SetAlive(bool alive)
        {
            foreach (Component? ability in abilities) ability?.enabled = alive;
            controller.SetSuspended(!alive); // after the ladder has released the player
            view.dead = !alive;
        }
    }
}
