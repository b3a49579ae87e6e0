using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.InputSystem;

namespace Tolerance.Game;

/// <summary>Shows the key bound to an action, and makes it the button's shortcut. Visible only while keyboard and mouse are in use.</summary>
public sealed class KeyHint : Component
{
    /// <summary>The action's name and, for a composite binding, its part.</summary>
    public string action = "", part = "";
    public Button? button;
    private Text label = null!;
    private InputAction input = null!;
    private int binding;
    private string shown = "";
    private int? mouseButton;

    protected override void Awake()
    {
        label = GetComponent<Text>()!;
        input = InputReceiver.Asset.FindAction("Player/" + action, throwIfNotFound: true)!;
        binding = Math.Max(0, input.bindings.ToList().FindIndex(bound => bound.name == part));
    }

    protected override void OnEnable() => input.performed += PressByMouse;
    protected override void OnDisable() => input.performed -= PressByMouse;

    protected override void Update()
    {
        label.enabled = !Input.touching;
        // The UI consumes mouse buttons while the cursor is over it, so the action doesn't fire.
        if (mouseButton is { } index && Input.GetMouseButtonDown(index) && Input.pointerOverUI && button is not null && Focus.CanReach(button))
            button.Press();
        string path = input.bindings[binding].effectivePath;
        if (path == shown) return;
        (shown, mouseButton) = (path, SecondaryButtonOf(path));
        label.text = ControlPath.DisplayName(path);
        if (button is not null) button.shortcut = ControlPath.KeyOf(path);
    }

    /// <summary>The index of any mouse button but the left one; null for other controls.</summary>
    public static int? SecondaryButtonOf(string path) => ControlPath.ButtonOf(path) is > 0 and var button ? button : null;

    /// <summary>Button shortcuts cover only keys, so mouse bindings press the button here. Not if the other half of an axis was pressed.</summary>
    private void PressByMouse(InputContext pressed)
    {
        if (button is { sceneObject.activeInHierarchy: true } && ControlPath.ButtonOf(shown) is >= 0 and var index && Input.GetMouseButtonDown(index)) button.Press();
    }
}
