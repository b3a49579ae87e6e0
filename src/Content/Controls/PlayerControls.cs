/*
 * Supplies the game's input bindings as an asset built in code. Register files the Build method
 * under the address that InputReceiver uses for its map, so it has to run before that address is
 * looked up. Build returns one asset with two action maps, one for play and one for the page keys.
 */
using Tolerance.Engine;
using VantorFPSRuntime.CoreModules.InputSystem;

namespace Tolerance.Content.Controls;

/// <summary>The default key and mouse bindings.</summary>
public static class PlayerControls
{
    /// <summary>
    /// Build is passed as a method, not called here, so the asset is made when Assets invokes it.
    /// </summary>
    public static void Register() => Assets.Register(InputReceiver.MapAddress, Build);

    private static InputActionAsset Build()
    {
        var player = new InputActionMap("Player");
        // The order of the two keys sets the axis's direction: w and d come first, s and a second.
        // Swapping a pair would reverse that movement.
        player.Add(new InputAction("Movement Vertical")).AddAxis("<Keyboard>/w", "<Keyboard>/s");
        player.Add(new InputAction("Movement Horizontal")).AddAxis("<Keyboard>/d", "<Keyboard>/a");
        (string Action, string Path, string Interactions)[] actions =
        [
            ("Camera Vertical", ControlPath.MouseY, ""), ("Camera Horizontal", ControlPath.MouseX, ""), ("Jump", "<Keyboard>/space", ""),
            ("Crouch", "<Keyboard>/leftControl", ""), ("Sprint", "<Keyboard>/leftShift", ""), ("Light Walk", "<Keyboard>/leftAlt", ""),
            ("Interact", "<Keyboard>/e", "Hold"), ("Zoom", "<Mouse>/rightButton", ""), ("Attack", "<Mouse>/leftButton", ""),
            ("Reload", "<Keyboard>/r", ""), ("Switch Fire Mode", "<Keyboard>/b", ""), ("Scroll Items", ControlPath.Wheel, ""),
            ("Hide Item", "<Keyboard>/h", ""), ("Toss Item", "<Keyboard>/g", ""), ("Grab Object", "<Keyboard>/f", ""),
            ("Throw Object", "<Mouse>/middleButton", ""),
            ("Look Through Sight", "<Keyboard>/q", ""), ("Look Through Second Sight", "<Keyboard>/e", ""), ("Zoom Of The Sight", "<Keyboard>/z", ""),
            ("Inspect Gun", "<Keyboard>/i", ""), ("Other Ranges", "<Keyboard>/m", ""), ("Open Settings", "<Keyboard>/o", ""),
            ("Accessory 1", "<Keyboard>/f", ""), ("Accessory 2", "<Keyboard>/g", ""), ("Accessory 3", "<Keyboard>/h", ""), ("New Target", "<Keyboard>/n", ""),
            ("Look From Outside", "<Keyboard>/v", ""), ("Quick Melee", "<Keyboard>/c", ""), ("Quick Grenade", "<Keyboard>/t", ""),
            ("Slot 1", "<Keyboard>/1", ""), ("Slot 2", "<Keyboard>/2", ""), ("Slot 3", "<Keyboard>/3", ""), ("Slot 4", "<Keyboard>/4", ""),
            ("Slot 5", "<Keyboard>/5", ""),
        ];
        // Paths may repeat. E serves both Interact, the one action with a Hold, and Look Through
        // Second Sight, while F, G and H each serve an item or object action and an accessory.
        // Each entry is its own action, so rebinding one leaves the other on the old key.
        foreach ((string action, string path, string interactions) in actions) player.Add(new InputAction(action, path, interactions));
        // A separate map, so that these keys still work while player input is locked.
        var pages = new InputActionMap("Pages");
        pages.Add(new InputAction("Pause", "<Keyboard>/escape"));
        pages.Add(new InputAction("Keys", "<Keyboard>/f1"));
        return new InputActionAsset(player, pages);
    }
}
