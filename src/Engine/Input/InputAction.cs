/*
 * Turns the control values kept by InputActions into phases and callbacks of named actions. When a
 * bound control changes, InputActions calls Evaluate on the enabled actions that use it; Evaluate
 * reads the bindings and Update moves the phase and raises the events. An action with a hold stops
 * at Started until CheckHold, run at the end of the frame, finds that the time has passed. Actions
 * must be enabled to be registered for this. Maps group actions, and the asset looks them up by
 * path.
 */
namespace Tolerance.Engine;

/// <summary>
/// Canceled only reaches listeners through their context; the action's own phase is already Waiting
/// by then.
/// </summary>
public enum InputPhase { Disabled, Waiting, Started, Performed, Canceled }

/// <summary>The argument of an action's callbacks.</summary>
public readonly record struct InputContext(InputAction action, InputPhase phase)
{
    public bool started => phase == InputPhase.Started;
    public bool performed => phase == InputPhase.Performed;
    public bool canceled => phase == InputPhase.Canceled;
    /// <summary>The interaction that decides when the action fires; null for a plain press.</summary>
    public HoldInteraction? interaction => action.hold;
}

/// <summary>A named input, independent of the controls bound to it: jump, look, reload.</summary>
public sealed class InputAction
{
    private readonly List<InputBinding> list = [];
    private float value;
    private double heldSince;
    /// <summary>
    /// Starts at -1 so that no frame counts as a press before the first one.
    /// </summary>
    private int pressedFrame = -1;
    /// <summary>
    /// Set while a control that was down on enabling has not been let go yet; Evaluate ignores the
    /// value until then.
    /// </summary>
    private bool heldBefore;

    public string name { get; }
    public InputActionMap? map { get; internal set; }
    public string interactions { get; }
    public IReadOnlyList<InputBinding> bindings => list;
    public bool enabled { get; private set; }
    public InputPhase phase { get; private set; } = InputPhase.Disabled;
    internal HoldInteraction? hold { get; }

    public event Action<InputContext>? started, performed, canceled;

    public InputAction(string name, string path = "", string interactions = "")
    {
        (this.name, this.interactions) = (name, interactions);
        hold = HoldInteraction.Parse(interactions);
        if (path.Length > 0) AddBinding(path);
    }

    public InputAction AddBinding(string path)
    {
        list.Add(new() { path = path, action = name, interactions = interactions });
        return this;
    }
    /// <summary>Binds an axis made of two opposing controls, such as left and right.</summary>
    public InputAction AddAxis(string positive, string negative) => AddComposite("1DAxis", ("positive", positive), ("negative", negative));
    /// <summary>A control that counts only while another one is held.</summary>
    public InputAction AddButtonWithOneModifier(string modifier, string button) => AddComposite(Modified, ("modifier", modifier), ("button", button));
    private const string Modified = "ButtonWithOneModifier";

    private InputAction AddComposite(string kind, params ReadOnlySpan<(string Part, string Path)> parts)
    {
        // The parts must directly follow this entry, in this order, because Read finds them at the
        // next two indexes. Its path is the kind, not a control.
        list.Add(new() { path = kind, name = kind, action = name, isComposite = true });
        foreach ((string part, string path) in parts)
            list.Add(new() { path = path, name = part, action = name, interactions = interactions, isPartOfComposite = true });
        return this;
    }

    /// <summary>
    /// The index counts composites and their parts too, and null restores the binding's own path.
    /// The refresh re-reads an enabled action at once, so a value from the replaced control does
    /// not linger.
    /// </summary>
    public void ApplyBindingOverride(int index, string? path) { list[index] = list[index] with { overridePath = path }; InputActions.Refresh(this); }
    /// <summary>
    /// Nothing is listened for until Start is called on the result.
    /// </summary>
    public InputRebinding PerformInteractiveRebinding(int bindingIndex) => new(this, bindingIndex);

    public void Enable()
    {
        if (enabled) return;
        (enabled, phase) = (true, InputPhase.Waiting);
        InputActions.Register(this);
        TakeHeld();
    }
    /// <summary>A button that is already down is ignored until it is pressed again. Composites take their value at once, so that movement continues.</summary>
    internal void TakeHeld()
    {
        float held = Read();
        // Sets the value without callbacks and leaves the phase at Waiting, so releasing it later
        // raises no canceled event.
        if (list.Exists(static binding => binding.isComposite)) value = held; else heldBefore = held != 0;
    }
    public void Disable()
    {
        if (!enabled) return;
        // Runs while the action still counts as enabled, so that listeners of a press in progress
        // get their canceled event.
        Update(0);
        heldBefore = false;
        (enabled, phase) = (false, InputPhase.Disabled);
        InputActions.Unregister(this);
    }

    public float ReadValue() => value;
    public bool IsPressed() => MathF.Abs(value) > 0.5f;
    /// <summary>
    /// Stays true for the rest of the frame in which the value left zero, even if it has returned
    /// to zero.
    /// </summary>
    public bool WasPressedThisFrame() => pressedFrame == Time.frameCount;

    internal bool Uses(string path)
    {
        for (int i = 0; i < list.Count; i++)
            if (!list[i].isComposite && string.Equals(list[i].effectivePath, path, StringComparison.OrdinalIgnoreCase)) return true;
        return false;
    }

    internal void Evaluate()
    {
        float now = Read();
        // With two buttons bound and one held since enabling, pressing the other is ignored as
        // well: the combined reading must reach zero first.
        heldBefore &= now != 0;
        if (!heldBefore) Update(now);
    }

    /// <summary>Reads all bindings; the largest magnitude wins.</summary>
    private float Read()
    {
        float strongest = 0;
        for (int i = 0; i < list.Count; i++)
        {
            // Parts count only through their composite. Read alone, the negative end of an axis
            // would give 1 instead of -1, and a modifier would trigger the action by itself.
            if (list[i].isPartOfComposite) continue;
            // A composite is followed by its two parts.
            float read = !list[i].isComposite ? Value(i) : list[i].name != Modified ? Value(i + 1) - Value(i + 2) : Value(i + 1) != 0 ? Value(i + 2) : 0;
            // On a tie the earlier binding wins: 1 followed by -1 gives 1.
            if (MathF.Abs(read) > MathF.Abs(strongest)) strongest = read;
        }
        return strongest;
        float Value(int binding) => InputActions.Value(list[binding].effectivePath);
    }

    private void Update(float now)
    {
        if (now == value) return;
        bool begins = value == 0;
        // Stored before any listener runs, so ReadValue returns the new value inside callbacks.
        value = now;
        if (now == 0)
        {
            bool notified = phase is InputPhase.Started or InputPhase.Performed;
            phase = InputPhase.Waiting;
            if (notified) Notify(InputPhase.Canceled, canceled);
            return;
        }
        if (begins)
        {
            (heldSince, pressedFrame) = (Time.unscaledTimeAsDouble, Time.frameCount);
            phase = InputPhase.Started;
            Notify(phase, started);
        }
        // Without a hold, each change to another nonzero value performs again: mouse moves of 3
        // and 5 in one frame raise started once and performed twice, with 3 and 8.
        if (hold is null) Perform();
    }

    private void Perform()
    {
        if (!enabled) return; // a started listener disabled the action
        phase = InputPhase.Performed;
        Notify(phase, performed);
    }

    internal void CheckHold()
    {
        // Requiring Started makes a hold fire once per press. The small tolerance absorbs
        // rounding: 0.4f is slightly more than 0.4 as a double, so a hold of exactly 0.4 seconds
        // would otherwise miss.
        if (hold is not null && phase == InputPhase.Started && Time.unscaledTimeAsDouble - heldSince >= hold.duration - 1e-6) Perform();
    }

    private void Notify(InputPhase now, Action<InputContext>? listeners)
    {
        // An exception skips the remaining listeners of this event, but the caller goes on, so
        // Disable still unregisters the action.
        try { listeners?.Invoke(new(this, now)); }
        catch (Exception e) { Log.Error($"A listener of the action \"{name}\" failed: {e}"); }
    }
}

/// <summary>Actions that are enabled and disabled together.</summary>
public sealed class InputActionMap(string name)
{
    private readonly List<InputAction> list = [];
    public string name { get; } = name;
    public bool enabled => list.Exists(static action => action.enabled);

    /// <summary>
    /// Does not enable the action, even if others in the map already are.
    /// </summary>
    public InputAction Add(InputAction action) { action.map = this; list.Add(action); return action; }
    public InputAction? FindAction(string actionName) => list.Find(action => action.name == actionName);
    public void Enable() { foreach (InputAction action in list) action.Enable(); }
    public void Disable() { foreach (InputAction action in list) action.Disable(); }
}

/// <summary>All actions of the game, found as "Map/Action".</summary>
public sealed class InputActionAsset(params InputActionMap[] maps) : IAsset
{
    public InputActionMap? FindActionMap(string name) => Array.Find(maps, map => map.name == name);

    public InputAction? FindAction(string path, bool throwIfNotFound = false)
    {
        // "Player/Jump" searches only the map "Player"; a plain "Jump" returns the first match in
        // the order of the maps.
        int slash = path.IndexOf('/');
        InputAction? found = slash < 0 ? maps.Select(map => map.FindAction(path)).FirstOrDefault(action => action is not null)
            : FindActionMap(path[..slash])?.FindAction(path[(slash + 1)..]);
        return found ?? (throwIfNotFound ? throw new KeyNotFoundException($"There is no input action \"{path}\"") : null);
    }
    public void Enable() { foreach (InputActionMap map in maps) map.Enable(); }
}
