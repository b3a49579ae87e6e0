using Tolerance.Engine.UI;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>Interactive rebinding: after a click on a row of the controls page, the next control pressed becomes its binding.</summary>
public sealed class ControlButtonRebinder : Component
{
    public const string Waiting = "...";

    public Button button = null!;
    public string cancelKeyPath = "<Keyboard>/escape";
    public InputBindingField field = null!;
    public ControlButtonsCollisionsHandler collisionsDetector = null!;

    public SceneEvent onRebindWaitCallback = new(), onRebindCompleteCallback = new(), onRebindCanceledCallback = new();

    public event Action? OnRebindWaitCallback;
    /// <summary>With the operation, the new binding and the old key's label.</summary>
    public event Action<InputRebinding, InputBinding, string>? OnRebindCompleteCallback;
    /// <summary>With the old key's label.</summary>
    public event Action<string>? OnRebindCanceledCallback;
    /// <summary>Raised with the reason when a rebind is cancelled because the control is reserved.</summary>
    public event Action<string>? Refused;

    [NotCloned] private InputRebinding? operation;

    protected override void Awake() => button.onClick.AddListener(Begin);
    protected override void OnDisable() => operation?.Cancel();

    private void Begin()
    {
        (InputBinding oldBinding, string oldKey) = (field.binding, field.inputField.text);
        operation = field.action.PerformInteractiveRebinding(field.index).WithCancelingThrough(cancelKeyPath)
            .OnComplete(done => OnRebind(done, oldBinding, oldKey)).OnCancel(_ => OnCancel(oldKey)).Start();
        field.inputField.text = Waiting;
        onRebindWaitCallback.Invoke();
        OnRebindWaitCallback?.Invoke();
    }

    private void OnRebind(InputRebinding done, InputBinding oldBinding, string oldKey)
    {
        if (field.ReservedReason(done.selectedControl) is { } reason)
        {
            field.Bind(oldBinding.effectivePath);
            OnCancel(oldKey);
            Refused?.Invoke(reason);
            return;
        }
        field.Show();
        onRebindCompleteCallback.Invoke();
        collisionsDetector.CheckRebindCollisions(field, oldBinding.effectivePath);
        OnRebindCompleteCallback?.Invoke(done, field.binding, oldKey);
    }

    private void OnCancel(string oldKey)
    {
        field.Show();
        onRebindCanceledCallback.Invoke();
        OnRebindCanceledCallback?.Invoke(oldKey);
    }
}
