using Tolerance.Engine;
using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.InputSystem;

namespace Tolerance.Game;

/// <summary>
/// The key of an action, as the player has chosen it. It works the button that it stands on, and is seen only while keyboard and mouse are in use.
/// </summary>
public sealed class KeyLetter : Component
{
    /// <summary>The action's name, and the part of it where several keys work one.</summary>
    public string action = "", part = "";
    public Button? button;
    private Text label = null!;
    private InputAction input = null!;
    private int binding;
    private string shown = "";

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
        string path = input.bindings[binding].effectivePath;
        if (path == shown) return;
        shown = path;
        label.text = ControlPath.Words(path).ToUpperInvariant();
        if (button is not null) button.shortcut = ControlPath.KeyOf(path);
    }

    /// <summary>The interface presses buttons by their keys only.</summary>
    private void PressByMouse(InputContext pressed) { if (button is { shortcut: KeyCode.None, sceneObject.activeInHierarchy: true }) button.Press(); }
}
