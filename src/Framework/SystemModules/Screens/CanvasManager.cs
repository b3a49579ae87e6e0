/*
 * Turns input actions into opening and closing of screens. Awake initialises the screens, which
 * look up their actions; OnEnable then subscribes OnInput to these, so the list has to be filled
 * before. OnInput finds the screens bound to the action and decides by sorting order whether one
 * may replace the open screen, while CanvasProperty carries out the effects of opening and
 * closing.
 */
using System.Diagnostics.CodeAnalysis;
using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.InputSystem;

namespace VantorFPSRuntime.SystemModules;

/// <summary>Opens overlay screens by their keys, one at a time. A higher sorting order replaces a lower one.</summary>
public partial class CanvasManager : Component
{
    public List<CanvasProperty> canvasProperties = [];
    [NotCloned] private CanvasProperty? activeCanvasProperty;

    public CanvasProperty GetProperty(int index) => canvasProperties[index];
    public void SetProperty(int index, CanvasProperty value) => canvasProperties[index] = value;
    public bool TryGetCanvasProperty(Canvas canvas, [NotNullWhen(true)] out CanvasProperty? property) =>
        (property = canvasProperties.Find(entry => entry.canvas == canvas)) is not null;

    protected override void Awake() { foreach (CanvasProperty property in canvasProperties) property.Inititalize(); }
    protected override void OnEnable()
    {
        foreach (InputAction action in Actions) action.performed += OnInput;
        foreach (CanvasProperty property in canvasProperties) property.EnableInputAction();
    }
    // Close all screens, or the game would stay paused with nothing to unpause it.
    protected override void OnDisable()
    {
        foreach (InputAction action in Actions) action.performed -= OnInput;
        // Noted before the loop closes the screens; the cursor is set after it, because
        // Toggle(false) can hide it.
        bool wasOpen = canvasProperties.Exists(static property => property.IsActive());
        foreach (CanvasProperty property in canvasProperties) property.Toggle(false);
        if (wasOpen) InputReceiver.HardwareCursor(true); // leaving from a screen keeps the cursor visible
    }

    /// <summary>
    /// Screens can share an action. Without Distinct one press would run OnInput once per screen,
    /// and a second run could undo the first.
    /// </summary>
    private IEnumerable<InputAction> Actions => canvasProperties.Select(static property => property.GetInputAction()).OfType<InputAction>().Distinct();

    private void OnInput(InputContext context)
    {
        // Screens can also be toggled from code.
        if (activeCanvasProperty?.IsActive() != true) activeCanvasProperty = canvasProperties.Find(static property => property.IsActive());
        foreach (CanvasProperty property in canvasProperties)
        {
            if (property.GetInputAction() != context.action) continue;
            if (activeCanvasProperty == property) { property.Toggle(); continue; }
            if (activeCanvasProperty is { } open)
            {
                // Equal orders replace each other: with order 5 open, a screen of order 5 takes
                // over and one of order 4 is ignored.
                if (property.GetOrder() < open.GetOrder()) continue;
                open.Toggle(false);
            }
            property.Toggle(true);
            activeCanvasProperty = property;
        }
    }

    public List<CanvasProperty> GetProperties() => canvasProperties;
    public void SetProperties(List<CanvasProperty> value) => canvasProperties = value;
    public int GetPropertyCount() => canvasProperties.Count;
    /// <summary>
    /// Can be a screen that has closed since the last input, so check IsActive.
    /// </summary>
    public CanvasProperty? GetActiveProperty() => activeCanvasProperty;
}
