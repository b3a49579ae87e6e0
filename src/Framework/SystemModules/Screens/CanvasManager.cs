using System.Diagnostics.CodeAnalysis;
using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.InputSystem;

namespace VantorFPSRuntime.SystemModules;

/// <summary>Opens pages over the game by their keys, one at a time. A higher one takes the place of a lower one.</summary>
public partial class CanvasManager : Component
{
    public List<CanvasProperty> canvasProperties = [];
    [NotCloned] private CanvasProperty? activeCanvasProperty;

    public List<CanvasProperty> GetProperties() => canvasProperties;
    public void SetProperties(List<CanvasProperty> value) => canvasProperties = value;
    public CanvasProperty GetProperty(int index) => canvasProperties[index];
    public void SetProperty(int index, CanvasProperty value) => canvasProperties[index] = value;
    public int GetPropertyCount() => canvasProperties.Count;
    public CanvasProperty? GetActiveProperty() => activeCanvasProperty;
    public bool TryGetCanvasProperty(Canvas canvas, [NotNullWhen(true)] out CanvasProperty? property) =>
        (property = canvasProperties.Find(entry => entry.canvas == canvas)) is not null;

    protected override void Awake() { foreach (CanvasProperty property in canvasProperties) property.Inititalize(); }
    protected override void OnEnable()
    {
        foreach (InputAction action in Actions) action.performed += OnInput;
        foreach (CanvasProperty property in canvasProperties) property.EnableInputAction();
    }
    // The game must not stand still for a page that nobody can close any more.
    protected override void OnDisable()
    {
        foreach (InputAction action in Actions) action.performed -= OnInput;
        bool wasOpen = canvasProperties.Exists(static property => property.IsActive());
        foreach (CanvasProperty property in canvasProperties) property.Toggle(false);
        if (wasOpen) InputReceiver.HardwareCursor(true); // who left through a page goes on with the pointer
    }

    private IEnumerable<InputAction> Actions => canvasProperties.Select(static property => property.GetInputAction()).OfType<InputAction>().Distinct();

    private void OnInput(InputContext context)
    {
        // Code opens and closes pages too.
        if (activeCanvasProperty?.IsActive() != true) activeCanvasProperty = canvasProperties.Find(static property => property.IsActive());
        foreach (CanvasProperty property in canvasProperties)
        {
            if (property.GetInputAction() != context.action) continue;
            if (activeCanvasProperty == property) { property.Toggle(); continue; }
            if (activeCanvasProperty is { } open)
            {
                if (property.GetOrder() < open.GetOrder()) continue;
                open.Toggle(false);
            }
            property.Toggle(true);
            activeCanvasProperty = property;
        }
    }
}
