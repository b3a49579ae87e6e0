using Tolerance.Engine.UI;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>A row of the controls page: a binding, and the label that shows its key.</summary>
public sealed class InputBindingField(InputAction action, int index, Text inputField)
{
    public InputAction action { get; } = action;
    public int index { get; } = index;
    public Text inputField { get; } = inputField;
    public InputBinding binding => action.bindings[index];
    /// <summary>Controls that can't be bound to this action, each with the reason shown to the player.</summary>
    public (string Path, string Reason)[] reservedControls { get; init; } = [];

    /// <summary>Why a control can't be bound to this row; null if it can.</summary>
    public string? ReservedReason(string path) => Array.Find(reservedControls, kept => kept.Path.Equals(path, StringComparison.OrdinalIgnoreCase)).Reason;

    /// <summary>Overrides the binding, or removes the override if the path is the default.</summary>
    public void Bind(string path)
    {
        if (path != binding.effectivePath) action.ApplyBindingOverride(index, path == binding.path ? null : path);
        Show();
    }
    public void Show() => inputField.text = ControlPath.DisplayName(binding.effectivePath);
}

/// <summary>All rows of the controls page.</summary>
public static class InputBindingsStore
{
    public static List<InputBindingField> InputBindingFields { get; } = [];

    public static List<InputBindingField> GetStore() => InputBindingFields;
    public static void Add(InputBindingField field) => InputBindingFields.Add(field);
    public static InputBindingField? GetBindingFieldPair(InputBinding binding) => InputBindingFields.Find(field => field.binding == binding);
    public static Text? GetInputField(InputBindingField field) => InputBindingFields.Contains(field) ? field.inputField : null;
}
