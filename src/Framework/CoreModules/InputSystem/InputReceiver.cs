namespace VantorFPSRuntime.CoreModules.InputSystem;

/// <summary>
/// The player's input actions. A screen locks an action map by subscribing a predicate that rejects it and then disabling it; on closing, it unsubscribes first
/// and then enables the map.
/// </summary>
public static class InputReceiver
{
    public const string MapAddress = "Input/InputMap", ConfigAddress = "Input/InputConfig";

    /// <summary>Whether the named map may be enabled. Any subscriber can veto.</summary>
    public static event Func<string, bool>? EnableMapPredicate;

    public static InputActionAsset Asset { get; set; } = null!;
    public static InputConfig Config { get; set; } = null!;
    public static InputAction MovementVerticalAction { get; set; } = null!;
    public static InputAction MovementHorizontalAction { get; set; } = null!;
    public static InputAction CameraVerticalAction { get; set; } = null!;
    public static InputAction CameraHorizontalAction { get; set; } = null!;
    public static InputAction JumpAction { get; set; } = null!;
    public static InputAction CrouchAction { get; set; } = null!;
    public static InputAction SprintAction { get; set; } = null!;
    public static InputAction LightWalkAction { get; set; } = null!;
    public static InputAction InteractAction { get; set; } = null!;
    public static InputAction ZoomAction { get; set; } = null!;
    public static InputAction AttackAction { get; set; } = null!;
    public static InputAction ReloadAction { get; set; } = null!;
    public static InputAction SwitchFireModeAction { get; set; } = null!;
    public static InputAction ScrollItemsAction { get; set; } = null!;
    public static InputAction HideItemAction { get; set; } = null!;
    public static InputAction TossItemAction { get; set; } = null!;
    public static InputAction GrabObjectAction { get; set; } = null!;
    public static InputAction ThrowObjectAction { get; set; } = null!;

    /// <summary>Call once, before the first scene.</summary>
    public static void Initialize()
    {
        EnableMapPredicate = null;
        Config = Assets.Has(ConfigAddress) ? Assets.Load<InputConfig>(ConfigAddress) : new();
        Asset = Assets.Load<InputActionAsset>(MapAddress);
        Asset.Enable();
        MovementVerticalAction = Find(Config.movementVerticalPath);
        MovementHorizontalAction = Find(Config.movementHorizontalPath);
        CameraVerticalAction = Find(Config.cameraVerticalPath);
        CameraHorizontalAction = Find(Config.cameraHorizontalPath);
        JumpAction = Find(Config.jumpPath);
        CrouchAction = Find(Config.crouchPath);
        SprintAction = Find(Config.sprintPath);
        LightWalkAction = Find(Config.lightWalkPath);
        InteractAction = Find(Config.interactPath);
        ZoomAction = Find(Config.zoomPath);
        AttackAction = Find(Config.attackPath);
        ReloadAction = Find(Config.reloadPath);
        SwitchFireModeAction = Find(Config.switchFireModePath);
        ScrollItemsAction = Find(Config.scrollItemsPath);
        HideItemAction = Find(Config.hideItemPath);
        TossItemAction = Find(Config.tossItemPath);
        GrabObjectAction = Find(Config.grabObjectPath);
        ThrowObjectAction = Find(Config.throwObjectPath);
    }

    /// <summary>A missing action is logged and replaced by an unbound one, so that the others still work.</summary>
    private static InputAction Find(string path)
    {
        if (Asset.FindAction(path) is { } action) return action;
        Log.Error($"The input map has no action \"{path}\"");
        return new InputAction(path);
    }

    public static void EnableMap(string name)
    {
        if (EnableMapPredicate is { } predicates)
            foreach (Delegate allows in predicates.GetInvocationList())
                if (!((Func<string, bool>)allows)(name)) return;
        Asset.FindActionMap(name)?.Enable();
    }
    public static void DisableMap(string name) => Asset.FindActionMap(name)?.Disable();
    public static void EnableAction(string path) => Asset.FindAction(path)?.Enable();
    public static void DisableAction(string path) => Asset.FindAction(path)?.Disable();

    /// <summary>Shows the cursor for menus, or captures the mouse for looking around.</summary>
    public static void HardwareCursor(bool value) => Input.captureMouse = !value;
}
