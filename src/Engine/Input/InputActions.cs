using System.Numerics;

namespace Tolerance.Engine;

/// <summary>Routes control values to the actions bound to them.</summary>
internal static class InputActions
{
    private static readonly List<InputAction> Enabled = [];
    private static readonly Dictionary<string, float> Values = new(StringComparer.OrdinalIgnoreCase);
    private static readonly string[] Momentary = [ControlPath.MouseX, ControlPath.MouseY, ControlPath.Wheel];

    public static InputRebinding? Rebinding { get; set; }

    public static float Value(string path) => Values.GetValueOrDefault(path);

    public static void Register(InputAction action) => Enabled.Add(action);
    public static void Unregister(InputAction action) => Enabled.Remove(action);
    public static void Refresh(InputAction action) { if (action.enabled) action.Evaluate(); }

    public static void Press(string path) { if (Rebinding is null) Set(path, 1); }
    public static void Release(string path) => Set(path, 0);
    /// <summary>Counts a control as held again: axes follow it at once, buttons ignore it until it is pressed anew.</summary>
    public static void Resume(string path)
    {
        Values[path] = 1;
        for (int i = Enabled.Count - 1; i >= 0; i--) if (Enabled[i].Uses(path)) Enabled[i].TakeHeld();
    }
    public static void Move(Vector2 delta)
    {
        Set(ControlPath.MouseX, Value(ControlPath.MouseX) + delta.X);
        Set(ControlPath.MouseY, Value(ControlPath.MouseY) + delta.Y);
    }
    public static void Scroll(Vector2 notches) => Set(ControlPath.Wheel, Value(ControlPath.Wheel) + notches.Y);

    /// <summary>Mouse and wheel deltas last one frame: clears them before the next frame's events.</summary>
    public static void BeginFrame() { foreach (string path in Momentary) if (Value(path) != 0) Set(path, 0); }
    public static void EndFrame() { for (int i = 0; i < Enabled.Count; i++) Enabled[i].CheckHold(); }

    private static void Set(string path, float value)
    {
        if (Value(path) == value) return;
        Values[path] = value;
        // A listener may disable actions, this one included.
        for (int i = Enabled.Count - 1; i >= 0; i--)
            if (i < Enabled.Count && Enabled[i].Uses(path)) Enabled[i].Evaluate();
    }

    public static void Reset()
    {
        foreach (InputAction action in Enabled.ToArray()) action.Disable();
        Values.Clear();
        Rebinding = null;
    }
}

/// <summary>Waits for the next control that the player uses and binds the action to it.</summary>
public sealed class InputRebinding(InputAction action, int bindingIndex) : IDisposable
{
    private string cancelPath = "<Keyboard>/escape";
    private Action<InputRebinding>? onComplete, onCancel;

    public InputAction action { get; } = action;
    /// <summary>The path of the control that was chosen.</summary>
    public string selectedControl { get; private set; } = "";

    public InputRebinding WithCancelingThrough(string path) { cancelPath = path; return this; }
    public InputRebinding OnComplete(Action<InputRebinding> call) { onComplete += call; return this; }
    public InputRebinding OnCancel(Action<InputRebinding> call) { onCancel += call; return this; }
    public InputRebinding Start()
    {
        InputActions.Rebinding?.Cancel();
        InputActions.Rebinding = this;
        return this;
    }

    public void Cancel()
    {
        if (InputActions.Rebinding != this) return;
        InputActions.Rebinding = null;
        onCancel?.Invoke(this);
    }
    public void Dispose() { if (InputActions.Rebinding == this) InputActions.Rebinding = null; }

    internal void Complete(string path)
    {
        if (string.Equals(path, cancelPath, StringComparison.OrdinalIgnoreCase)) { Cancel(); return; }
        InputActions.Rebinding = null;
        selectedControl = path;
        action.ApplyBindingOverride(bindingIndex, path);
        onComplete?.Invoke(this);
    }
}
