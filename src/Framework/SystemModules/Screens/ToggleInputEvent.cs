/*
 * Flips a boolean each time an input action is performed and reports the new state. Awake seeds
 * the state and picks the action, OnEnable and OnDisable attach and detach the handler, and
 * OnInput flips the state and raises the events. CursorHandler is independent of this and sets the
 * cursor once, on Awake.
 */
using VantorFPSRuntime.CoreModules.InputSystem;

namespace VantorFPSRuntime.SystemModules;

/// <summary>Turns an input action into a toggle.</summary>
public class ToggleInputEvent : Component
{
    public class ToggleEvent : SceneEvent<bool>;

    public bool awakeToggle;
    /// <summary>Looks the action up by path in the player's input; otherwise uses its own action.</summary>
    public bool useInputReceiver = true;
    public string path = "<map>/<action>";
    public InputAction? input;
    public ToggleEvent onToggleEvent = new();
    public SceneEvent onActiveEvent = new(), onDiactiveEvent = new();
    [NotCloned] private bool active;

    public event Action<bool>? OnToggleCallback;

    protected override void Awake()
    {
        // Seeds the state without raising an event, so a listener that depends on the starting
        // value has to read Active().
        active = awakeToggle;
        if (useInputReceiver) input = InputReceiver.Asset.FindAction(path);
        OnToggleCallback += onToggleEvent.Invoke;
    }
    protected override void OnEnable()
    {
        if (input is null) return;
        input.performed += OnInput;
        // Only the component's own action is switched on and off here; one found in the player's
        // input is left as it is.
        if (!useInputReceiver) input.Enable();
    }
    protected override void OnDisable()
    {
        if (input is null) return;
        input.performed -= OnInput;
        if (!useInputReceiver) input.Disable();
    }

    private void OnInput(InputContext context)
    {
        // Flipped before the events, so a listener that calls Active() sees the new state: from
        // false, the first press gives true and raises onActiveEvent.
        active = !active;
        (active ? onActiveEvent : onDiactiveEvent).Invoke();
        OnToggleCallback?.Invoke(active);
    }

    public bool UseInputReceiver() => useInputReceiver;
    public void UseInputReceiver(bool value) => useInputReceiver = value;
    public string GetPath() => path;
    public void SetPath(string value) => path = value;
    public InputAction? GetInput() => input;
    public void SetInput(InputAction? value) => input = value;
    public bool Active() => active;
    /// <summary>
    /// Raises no event; the next press flips from the value set here.
    /// </summary>
    public void Active(bool value) => active = value;
}

/// <summary>Shows or hides the cursor on Awake.</summary>
public class CursorHandler : Component
{
    public enum Action { Show, Hide }
    public Action action;
    protected override void Awake() => InputReceiver.HardwareCursor(action == Action.Show);
}
