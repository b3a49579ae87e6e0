using System.Numerics;

namespace Tolerance.Engine;

public enum InputPhase { Disabled, Waiting, Started, Performed, Canceled }

/// <summary>What a listener is told about an action.</summary>
public readonly record struct InputContext(InputAction action, InputPhase phase)
{
    public bool started => phase == InputPhase.Started;
    public bool performed => phase == InputPhase.Performed;
    public bool canceled => phase == InputPhase.Canceled;
    /// <summary>The interaction that decides when the action fires; null for a plain press.</summary>
    public HoldInteraction? interaction => action.hold;
    public float ReadValue() => action.ReadValue();
}

/// <summary>Something the player can do, whatever key does it: jump, look, reload.</summary>
public sealed class InputAction
{
    private readonly List<InputBinding> list = [];
    private Vector2 value;
    private double heldSince;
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
        hold = HoldInteraction.Read(interactions);
        if (path.Length > 0) AddBinding(path);
    }

    public InputAction AddBinding(string path, string groups = "")
    {
        list.Add(new() { path = path, action = name, interactions = interactions, groups = groups });
        return this;
    }
    public InputAction AddComposite(string kind, params (string Part, string Path)[] parts)
    {
        list.Add(new() { path = kind, name = kind, action = name, isComposite = true });
        foreach ((string part, string path) in parts) list.Add(new() { path = path, name = part, action = name, interactions = interactions, isPartOfComposite = true });
        return this;
    }

    public void ApplyBindingOverride(int index, string? path) { list[index] = list[index] with { overridePath = path }; InputActions.Refresh(this); }
    public void RemoveAllBindingOverrides() { for (int i = 0; i < list.Count; i++) ApplyBindingOverride(i, null); }
    public InputRebinding PerformInteractiveRebinding(int bindingIndex) => new(this, bindingIndex);

    public void Enable()
    {
        if (enabled) return;
        (enabled, phase) = (true, InputPhase.Waiting);
        InputActions.Enter(this);
        // A key that is still down from something else does nothing here until it is pressed again. Who holds a way to walk goes on walking.
        Vector2 held = Read();
        if (list.Exists(static binding => binding.isComposite)) value = held; else heldBefore = held != Vector2.Zero;
    }
    public void Disable()
    {
        if (!enabled) return;
        Update(Vector2.Zero);
        heldBefore = false;
        (enabled, phase) = (false, InputPhase.Disabled);
        InputActions.Leave(this);
    }

    public float ReadValue() => MathF.Abs(value.X) >= MathF.Abs(value.Y) ? value.X : value.Y;
    public Vector2 ReadVector() => value;
    public bool IsPressed() => value.LengthSquared() > 0.25f;

    internal bool Uses(string path)
    {
        for (int i = 0; i < list.Count; i++)
            if (!list[i].isComposite && string.Equals(list[i].effectivePath, path, StringComparison.OrdinalIgnoreCase)) return true;
        return false;
    }

    internal void Evaluate()
    {
        Vector2 now = Read();
        heldBefore &= now != Vector2.Zero;
        if (!heldBefore) Update(now);
    }

    /// <summary>Reads all bindings; the strongest counts.</summary>
    private Vector2 Read()
    {
        Vector2 strongest = Vector2.Zero;
        for (int i = 0; i < list.Count; i++)
        {
            if (list[i].isPartOfComposite) continue;
            Vector2 read = list[i].isComposite ? ReadComposite(i) : new(InputActions.Value(list[i].effectivePath), 0);
            if (read.LengthSquared() > strongest.LengthSquared()) strongest = read;
        }
        return strongest;
    }

    private Vector2 ReadComposite(int index)
    {
        float Part(string part)
        {
            for (int i = index + 1; i < list.Count && list[i].isPartOfComposite; i++)
                if (string.Equals(list[i].name, part, StringComparison.OrdinalIgnoreCase)) return InputActions.Value(list[i].effectivePath);
            return 0;
        }
        switch (list[index].path)
        {
            case "1DAxis": return new(Part("positive") - Part("negative"), 0);
            case "OneModifier": return new(Part("modifier") > 0 ? Part("binding") : 0, 0);
            default:
                var way = new Vector2(Part("right") - Part("left"), Part("up") - Part("down"));
                return way.LengthSquared() > 1 ? Vector2.Normalize(way) : way;
        }
    }

    private void Update(Vector2 now)
    {
        if (now == value) return;
        bool wasPressed = value != Vector2.Zero, isPressed = now != Vector2.Zero;
        value = now;
        if (!isPressed)
        {
            if (phase is InputPhase.Started or InputPhase.Performed) Tell(InputPhase.Canceled, canceled);
            phase = InputPhase.Waiting;
            return;
        }
        if (!wasPressed)
        {
            heldSince = Time.unscaledTimeAsDouble;
            Tell(InputPhase.Started, started);
        }
        if (hold is null) Tell(InputPhase.Performed, performed);
    }

    internal void CheckHold()
    {
        if (hold is not null && phase == InputPhase.Started && Time.unscaledTimeAsDouble - heldSince >= hold.duration - 1e-6) Tell(InputPhase.Performed, performed);
    }

    private void Tell(InputPhase now, Action<InputContext>? listeners)
    {
        phase = now;
        try { listeners?.Invoke(new(this, now)); }
        catch (Exception e) { Log.Error($"A listener of the action \"{name}\" failed: {e}"); }
    }
}

/// <summary>Actions that are switched on and off together.</summary>
public sealed class InputActionMap(string name)
{
    private readonly List<InputAction> list = [];
    public string name { get; } = name;
    public IReadOnlyList<InputAction> actions => list;
    public bool enabled => list.Exists(static action => action.enabled);

    public InputAction Add(InputAction action) { action.map = this; list.Add(action); return action; }
    public InputAction? FindAction(string actionName) => list.Find(action => action.name == actionName);
    public void Enable() { foreach (InputAction action in list) action.Enable(); }
    public void Disable() { foreach (InputAction action in list) action.Disable(); }
}

/// <summary>All actions of the game, found as "Map/Action".</summary>
public sealed class InputActionAsset(params InputActionMap[] maps) : IAsset
{
    public IReadOnlyList<InputActionMap> actionMaps => maps;
    public InputActionMap? FindActionMap(string name) => Array.Find(maps, map => map.name == name);

    public InputAction? FindAction(string path, bool throwIfNotFound = false)
    {
        int slash = path.IndexOf('/');
        InputAction? found = slash < 0 ? maps.Select(map => map.FindAction(path)).FirstOrDefault(action => action is not null)
            : FindActionMap(path[..slash])?.FindAction(path[(slash + 1)..]);
        return found ?? (throwIfNotFound ? throw new KeyNotFoundException($"There is no input action \"{path}\"") : null);
    }
    public void Enable() { foreach (InputActionMap map in maps) map.Enable(); }
    public void Disable() { foreach (InputActionMap map in maps) map.Disable(); }
}
