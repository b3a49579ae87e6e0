using Tolerance.Engine.UI;

namespace VantorFPSRuntime.CoreModules.CommandLine;

// Settings.
public sealed partial class Console
{
    public InputAction openSmallInput = new("Open Small", "<Keyboard>/backquote"),
        openFullInput = new InputAction("Open Full").AddButtonWithOneModifier("<Keyboard>/leftShift", "<Keyboard>/backquote"),
        closeInput = new("Close", "<Keyboard>/escape"), applyInput = new InputAction("Apply", "<Keyboard>/enter").AddBinding("<Keyboard>/numpadEnter"),
        autoCompleteInput = new("Auto Complete", "<Keyboard>/tab"), nextCommandInput = new("Next Command", "<Keyboard>/downArrow"),
        previousCommandInput = new("Previous Command", "<Keyboard>/upArrow");
    /// <summary>Maximum number of log lines.</summary>
    public int bufferSize { get => Buffer.maxItems; set => Buffer.maxItems = value; }

    /// <summary>Height of the full window as a fraction of the screen, and of the small window as a fraction of that.</summary>
    public float maxHeight = 0.7f, smallRatio = 0.33f;
    /// <summary>Whether the window slides in and out, with its duration and easing.</summary>
    public bool crossfade = true;
    public float crossfadeDuration = 0.25f;
    public Curve crossfadeCurve = Curve.Linear();

    public bool freezeTime = true;
    public float freezeScale;
    /// <summary>Whether the open console blocks the game's UI, and which input maps it disables.</summary>
    public bool lockGameUI = true;
    public string[] lockMapNames = ["Player", "UI"];
    public SceneEvent<State> onSwitchEvent = new();

    /// <summary>Defaults to a monospaced system font.</summary>
    public Font? consoleFont;
    /// <summary>In pixels. With auto-resize, the size is the screen's shorter side divided by the ratio.</summary>
    public int fontSize = 15, fontSizeRatio = 39;
    public bool autoResizeFont = true;
    /// <summary>On-screen buttons that open the window without a keyboard.</summary>
    public bool showGUIButtons, rightAlignButtons;
    public string inputCaret = ">";
    /// <summary>The command field's background: the window colour darkened by the contrast, with this alpha.</summary>
    public float inputContrast, inputAlpha = 0.5f;
    public Color windowColor = Color.black, foregroundColor = Color.white, shellColor = Color.white, inputColor = new(0, 1, 1),
        warningColor = new(1, 0.92156863f, 0.015686275f), errorColor = new(1, 0, 0);
}
