using Tolerance.Content.Characters;
using Tolerance.Engine;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.SystemModules.InventoryModules;

namespace Tolerance.Content.Proving;

/// <summary>A player who dies sees himself fall, and comes back into his own eyes.</summary>
internal static class PlayerFall
{
    public static void Add(IWalker walker, Person person, Camera eye)
    {
        SceneObject player = ((Component)walker).sceneObject;
        if (player.GetComponent<CharacterHealth>() is not { characterRespawnEvent: RespawnEngineEvent back } health) return;
        // The player still stands where his body falls, and must not throw it aside.
        BodyRig.AddLimbs(person, zones: false).layer = person.sceneObject.layer;
        Physics.IgnoreLayerCollision(person.sceneObject.layer, player.layer);
        var fall = Partner.Falling<RemoteBodyRagdoll>(person.sceneObject);
        var hands = player.GetComponent<InventorySystem>()!;
        health.OnDeadCallback += () =>
        {
            hands.HideItemForce();
            hands.enabled = false;
            walker.Rest(true);
            PlayerBody.LookDown(eye);
            fall.SimulateRagdoll();
        };
        back.revive.AddListener(() =>
        {
            fall.StartAnimatorForce();
            PlayerBody.Look(eye, fromOutside: false);
            walker.Rest(false);
            hands.enabled = true;
            hands.HideItem(false);
        });
    }
}
