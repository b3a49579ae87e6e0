using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.InputSystem;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>Keeps which control works an action. What the player chose is in force from the start of the game, whether he opens the page or not.</summary>
public sealed class ControlButtonsSettingsProcessor : SettingsProcessor
{
    public string mapName = "Player", actionName = "<Action>";
    /// <summary>The part of a composite: "positive" for the key that leads forward.</summary>
    public string axisName = "";
    /// <summary>Devices of which one must occur in the binding's path. None takes the first binding.</summary>
    public string[] devices = [];
    public Text inputField = null!;
    public ControlButtonRebinder rebinder = null!;
    private InputBindingField field = null!;

    protected override void Awake()
    {
        base.Awake();
        InputAction action = InputReceiver.Asset.FindAction($"{mapName}/{actionName}", throwIfNotFound: true)!;
        int index = FindSpecifiedBinding(action);
        if (index < 0) throw new InvalidOperationException($"{mapName}/{actionName} has no binding \"{axisName}\" on {string.Join(", ", devices)}");
        rebinder.field = field = new(action, index, inputField);
        InputBindingsStore.Add(field);
        rebinder.OnRebindCompleteCallback += Keep;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        InputBindingsStore.InputBindingFields.Remove(field);
    }

    protected override object OnSave() => field.binding.effectivePath;
    protected override void OnLoad(object value) => field.Bind((string)value);
    protected override object GetDefaultValue() => field.binding.path;

    private int FindSpecifiedBinding(InputAction action)
    {
        for (int i = 0; i < action.bindings.Count; i++)
        {
            InputBinding binding = action.bindings[i];
            if (binding.isComposite || devices.Length > 0 && !devices.Any(binding.path.Contains)) continue;
            if (axisName.Length == 0 || binding.isPartOfComposite && string.Equals(binding.name, axisName, StringComparison.OrdinalIgnoreCase)) return i;
        }
        return -1;
    }
}
