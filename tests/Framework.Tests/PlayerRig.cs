/*
 * Sets up a running game with a floor, a first-person player and scripted keys, for tests that
 * need a whole character. The constructor registers the action map, initializes input, wires the
 * player while it is inactive and then lets the game run briefly. Tests press keys through Hold,
 * which moves simulated time forward, and create equippable items with Item. Disposing the rig
 * disposes its game.
 */
using Tolerance.Engine;
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules.CameraSystems;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using VantorFPSRuntime.SystemModules.InventoryModules;

namespace Tolerance.Framework.Tests;

/// <summary>A player on a wide floor, with scripted input.</summary>
internal sealed class PlayerRig : IDisposable
{
    public readonly HeadlessGame Game;
    public readonly ScriptedInput Keys = new();
    public readonly PlayerCharacterController Player;
    public readonly FirstPersonCamera View;

    public PlayerRig(int framesPerSecond = 60, Action<FirstPersonCamera>? set = null)
    {
        Game = new(framesPerSecond);
        // The map has to be registered before Initialize looks for it, and both come before the
        // player is built.
        Assets.Register(InputReceiver.MapAddress, MakeMap);
        InputReceiver.Initialize();
        // Centred at -0.5 and 1 thick, the floor has its top at height 0, where the player's
        // origin is.
        FiringRange.Plate(new(0, -0.5f, 0), new(200, 1, 200), "Floor");

        var body = new SceneObject("Player") { layer = 21 };
        // Inactive until the references below are set, so start-up callbacks do not run on
        // half-wired components.
        body.SetActive(false);
        var capsule = body.AddComponent<CharacterController>();
        (capsule.radius, capsule.height) = (0.3f, 1.8f);
        Player = body.AddComponent<PlayerCharacterController>();
        var hinge = new SceneObject("Hinge", body.transform);
        hinge.transform.localPosition = new(0, 1.65f, 0);
        View = body.AddComponent<FirstPersonCamera>();
        (View.hinge, View.target, View.controller, View.camera) = (hinge.transform, body.transform, Player, hinge.AddComponent<Camera>());
        View.camera.fieldOfView = 85;
        Player.playerCamera = View;
        // Called before activation, so a test's camera settings are in place when the components
        // start.
        set?.Invoke(View);
        body.SetActive(true);
        // Lets start-up and the first contact with the floor pass before a test measures anything.
        Game.Advance(0.5f);
    }

    public void Dispose() => Game.Dispose();

    /// <summary>
    /// Time runs for the given seconds plus one frame, and that last frame lets the game see the
    /// key go up before the caller continues.
    /// </summary>
    public void Hold(KeyCode key, float seconds)
    {
        Keys.KeyDown(key);
        Game.Advance(seconds);
        Keys.KeyUp(key);
        Game.Frame();
    }

    /// <summary>An equippable item with a view model.</summary>
    public static EquippableItem Item(string name, Action<SceneObject>? fill = null, float time = 0.3f)
    {
        // One time serves for drawing and hiding, so with the default a full switch between two
        // items takes 0.3 + 0.3 = 0.6 s.
        var item = new EquippableItem { itemName = name, reusable = true, selectTime = time, hideTime = time };
        Assets.RegisterTemplate(name, () =>
        {
            var held = new SceneObject(name);
            // The factory captures the item, so its view models point back to this one
            // EquippableItem. The name is also the asset address, so items in one test need
            // different names.
            held.AddComponent<EquippableObjectIdentifier>().item = item;
            fill?.Invoke(held);
            return held;
        });
        item.firstPersonObject = Assets.Load<SceneObject>(name);
        return item;
    }

    private static InputActionAsset MakeMap()
    {
        var map = new InputActionMap("Player");
        // The first key is the positive direction: W moves along +Z and S back.
        map.Add(new InputAction("Movement Vertical")).AddAxis("<Keyboard>/w", "<Keyboard>/s");
        map.Add(new InputAction("Movement Horizontal")).AddAxis("<Keyboard>/d", "<Keyboard>/a");
        map.Add(new InputAction("Camera Vertical")).AddAxis("<Keyboard>/i", "<Keyboard>/k");
        map.Add(new InputAction("Camera Horizontal")).AddAxis("<Keyboard>/l", "<Keyboard>/j");
        (string Action, string Key)[] keys =
        [
            ("Jump", "space"), ("Crouch", "c"), ("Sprint", "leftShift"), ("Light Walk", "leftAlt"),
            ("Interact", "e"), ("Zoom", "z"), ("Attack", "f"), ("Reload", "r"), ("Switch Fire Mode", "b"),
            ("Scroll Items", "v"), ("Hide Item", "h"), ("Toss Item", "t"), ("Grab Object", "g"), ("Throw Object", "x"),
            ("Quick", "q"), ("Slot 1", "1"), ("Slot 2", "2"), ("Slot 3", "3"),
        ];
        // Other code refers to these as map and action, so "Quick" is reached as "Player/Quick".
        foreach ((string action, string key) in keys) map.Add(new InputAction(action, "<Keyboard>/" + key));
        return new InputActionAsset(map);
    }
}
