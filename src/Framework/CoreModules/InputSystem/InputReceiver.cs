namespace VantorFPSRuntime.CoreModules.InputSystem;

/// <summary>
/// The player's actions, for everything that moves, looks and shoots. Screens lock whole maps: they subscribe a predicate that refuses
/// them, then switch them off; when they close, they take it back first, then switch them on.
/// </summary>
public static class InputReceiver
{
    public const string MapAddress = "Input/InputMap", ConfigAddress = "Input/InputConfig";

    /// <summary>Whether a map of that name may be switched on. One refusal is enough.</summary>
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

    /// <summary>Once, before the first scene.</summary>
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

    /// <summary>An action that the map lacks is reported and stands in as one that no key works, so that all others serve.</summary>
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

    /// <summary>A pointer for menus, or none and a mouse that turns the view.</summary>
    public static void HardwareCursor(bool value) => Input.captureMouse = !value;
}
