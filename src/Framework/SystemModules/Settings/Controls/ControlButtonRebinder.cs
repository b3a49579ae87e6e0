using Tolerance.Engine.UI;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>After a press on a line of the controls page the next control that the player uses becomes its binding.</summary>
public sealed class ControlButtonRebinder : Component
{
    public const string Waiting = "...";

    public Button button = null!;
    public string cancelKeyPath = "<Keyboard>/escape";
    public InputBindingField field = null!;
    public ControlButtonsCollisionsHandler collisionsDetector = null!;

    public event Action? OnRebindWaitCallback, OnRebindCompleteCallback, OnRebindCanceledCallback;

    protected override void Awake() => button.onClick.AddListener(Ask);

    private void Ask()
    {
        string old = field.binding.effectivePath;
        field.inputField.text = Waiting;
        field.action.PerformInteractiveRebinding(field.index).WithCancelingThrough(cancelKeyPath).OnComplete(_ => Take(old)).OnCancel(_ => Cancel()).Start();
        OnRebindWaitCallback?.Invoke();
    }

    private void Take(string old)
    {
        field.Show();
        collisionsDetector.CheckRebindCollisions(field, old);
        OnRebindCompleteCallback?.Invoke();
    }

    private void Cancel()
    {
        field.Show();
        OnRebindCanceledCallback?.Invoke();
    }
}
