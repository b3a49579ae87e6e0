/*
 * Sets up the scene shared by the weapon tests and gives them short ways to equip a player and
 * pull the trigger. The ground's surface is at height 0 and the wall's face at Z = 29.5. A test
 * normally calls Take first, which builds the player at the origin and returns the inventory that
 * AmmoOf, ViewOf and Carry work on. The game and the simulated input come from the base class, and
 * time passes just when a helper or test advances the game.
 */
using System.Numerics;
using Tolerance.Content.Proving;
using Tolerance.Engine;
using Tolerance.Game.Guns;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Tests.Proving;

/// <summary>A player with weapons on open ground, 30 metres before a wall.</summary>
public abstract class ArmedPlayerFixture : PlayerFixture
{
    /// <summary>
    /// Clicks use this one point because moving the pointer turns the view.
    /// </summary>
    protected static readonly Vector2 Middle = new(640, 360);

    /// <summary>
    /// Parent of the items made by Make and MakeGrenade. It is switched off, so that these
    /// templates take no part in the scene.
    /// </summary>
    private readonly Transform templates;

    protected ArmedPlayerFixture()
    {
        _ = GunManager.instance.Initialize();
        var floor = new SceneObject("Floor").AddComponent<BoxCollider>();
        (floor.size, floor.transform.localPosition) = (new(80, 1, 80), new(0, -0.5f, 0));
        var wall = new SceneObject("Wall").AddComponent<BoxCollider>();
        (wall.size, wall.transform.localPosition) = (new(20, 20, 1), new(0, 0, 30));
        templates = new SceneObject("Cast").transform;
        templates.sceneObject.SetActive(false);
    }

    protected WeaponInventorySystem Take(GunID id)
    {
        var start = new SceneObject("Start").transform;
        PlayerCharacterController walker = ProvingPlayer.Build(start, (GunItem)Make(id));
        walker.GetComponent<InteractiveObjectViewer>()!.enabled = false; // no interaction ray is needed here
        game.Advance(0.1f);
        var inventory = walker.GetComponent<WeaponInventorySystem>()!;
        // Checked after 0.1 s, while the gun is still being drawn, as a wrong layer might show
        // just then. The 1.1 s after it let the drawing end.
        Assert.All(inventory.container.sceneObject.GetComponentsInChildren<Renderer>(),
            static seen => Assert.True(seen.sceneObject.layer == PlayerView.FirstPersonLayer, seen.sceneObject.name + " is seen from outside while drawn"));
        game.Advance(1.1f);
        return inventory;
    }

    protected EquippableItem Make(GunID id) => GunItem.Of(GunBuild.Default(id), templates);
    protected EquippableItem MakeGrenade() => FirstPersonGrenade.Item(templates);
    /// <summary>
    /// Creates the item's object if there is none yet, so the ammo can be set before the grenade is
    /// first drawn.
    /// </summary>
    protected static AmmoSystem AmmoOf(InventorySystem inventory, EquippableItem grenade) =>
        inventory.GetOrCreateItemTransform(grenade).GetComponent<AmmoSystem>()!;
    protected static IAimCamera ViewOf(InventorySystem inventory) => inventory.GetComponent<IPlayerMotor>()!.View;

    /// <summary>Draws one item after the other. The last stays in the hands.</summary>
    protected void Carry(WeaponInventorySystem inventory, params ReadOnlySpan<EquippableItem> items)
    {
        foreach (EquippableItem item in items)
        {
            if (!inventory.ContainsItem(item)) inventory.AddItem(item);
            inventory.UseItem(item);
            // As long as Take waits in all, so that each item is fully drawn before the next one
            // replaces it.
            game.Advance(1.2f);
        }
    }

    protected void Press(float seconds)
    {
        keys.Press(Middle);
        game.Advance(seconds);
        keys.Release(Middle);
        // Lets the game see the released button. Without this frame, two presses in a row could
        // look like one long one.
        game.Frame();
    }
}
