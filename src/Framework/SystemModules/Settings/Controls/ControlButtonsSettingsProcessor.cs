/*
 * Ties one binding of an input action to a stored control path and to its row on the controls
 * page. Awake finds the binding and wraps it in a field shared with the rebinder and the store of
 * rows, so a completed rebind is what the next save reads. Loading validates the path, binds it
 * and reports to the collisions handler, which waits for the rows before it looks for duplicates.
 */
using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.InputSystem;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>Saves and loads one key binding. It applies from start-up, even if the controls page is never opened.</summary>
public sealed class ControlButtonsSettingsProcessor : SettingsProcessor
{
    public string mapName = "Player", actionName = "<Action>";
    /// <summary>The part of a composite binding, such as "positive" for the forward key.</summary>
    public string axisName = "";
    /// <summary>The binding's path must contain one of these devices. Empty matches any binding.</summary>
    public string[] devices = [];
    public (string Path, string Reason)[] reservedControls = [];
    public Text inputField = null!;
    public ControlButtonRebinder rebinder = null!;
    private InputBindingField field = null!;

    protected override void Awake()
    {
        base.Awake();
        InputAction action = InputReceiver.Asset.FindAction($"{mapName}/{actionName}", throwIfNotFound: true)!;
        int index = FindSpecifiedBinding(action);
        if (index < 0) throw new InvalidOperationException($"{mapName}/{actionName} has no binding \"{axisName}\" on {string.Join(", ", devices)}");
        rebinder.field = field = new(action, index, inputField) { reservedControls = reservedControls };
        InputBindingsStore.Add(field);
        rebinder.OnRebindCompleteCallback += (_, _, _) => SaveSection();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        InputBindingsStore.InputBindingFields.Remove(field);
    }

    /// <summary>
    /// The effective path includes the player's override, while binding.path, used as the default,
    /// ignores it.
    /// </summary>
    protected override object OnSave() => field.binding.effectivePath;
    protected override void OnLoad(object value)
    {
        string path = (string)value;
        // The default path passes unchecked. For a rejected one, the exception makes ApplyStored
        // drop the stored value and call OnLoad again with the default, so the row is still
        // counted as loaded.
        if (path != field.binding.path && (!ControlPath.IsButton(path) || field.ReservedReason(path) is not null)) throw new OverflowException();
        RebindIfChanged(path);
        rebinder.collisionsDetector.CheckSolvedCollisions();
        rebinder.collisionsDetector.CountLoaded();
    }
    protected override object GetDefaultValue() => field.binding.path;

    public void RebindIfChanged(string path) => field.Bind(path);
    /// <summary>
    /// A case-sensitive substring test on the default path: "&lt;Keyboard&gt;" matches
    /// "&lt;Keyboard&gt;/w".
    /// </summary>
    public bool IsAttachedToSpecifiedDevices(InputBinding binding) => devices.Length == 0 || devices.Any(binding.path.Contains);

    private int FindSpecifiedBinding(InputAction action)
    {
        for (int i = 0; i < action.bindings.Count; i++)
        {
            InputBinding binding = action.bindings[i];
            // A composite's header entry has no control of its own; its parts follow as separate
            // bindings.
            if (binding.isComposite || !IsAttachedToSpecifiedDevices(binding)) continue;
            // Without an axis name the first binding on a matching device wins; with one, only a
            // composite part of that name does.
            if (axisName.Length == 0 || binding.isPartOfComposite && string.Equals(binding.name, axisName, StringComparison.OrdinalIgnoreCase)) return i;
        }
        return -1;
    }
}
