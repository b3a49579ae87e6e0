using Tolerance.Engine.UI;

namespace VantorFPSRuntime.CoreModules.CommandLine;

// What a designer can change.
public sealed partial class Console
{
    public InputAction openSmallInput = new("Open Small", "<Keyboard>/backquote"),
        openFullInput = new InputAction("Open Full").AddButtonWithOneModifier("<Keyboard>/leftShift", "<Keyboard>/backquote"),
        closeInput = new("Close", "<Keyboard>/escape"), applyInput = new InputAction("Apply", "<Keyboard>/enter").AddBinding("<Keyboard>/numpadEnter"),
        autoCompleteInput = new("Auto Complete", "<Keyboard>/tab"), nextCommandInput = new("Next Command", "<Keyboard>/downArrow"),
        previousCommandInput = new("Previous Command", "<Keyboard>/upArrow");
    /// <summary>How many lines are kept.</summary>
    public int bufferSize { get => Buffer.maxItems; set => Buffer.maxItems = value; }

    /// <summary>The whole window's share of the screen, and the small one's share of that.</summary>
    public float maxHeight = 0.7f, smallRatio = 0.33f;
    /// <summary>Whether the window slides, in how many seconds and how.</summary>
    public bool crossfade = true;
    public float crossfadeDuration = 0.25f;
    public Curve crossfadeCurve = Curve.Linear();

    public bool freezeTime = true;
    public float freezeScale;
    /// <summary>Whether nothing else on the screen can be pressed meanwhile, and whose keys are dead.</summary>
    public bool lockGameUI = true;
    public string[] lockMapNames = ["Player", "UI"];
    public SceneEvent<State> onSwitchEvent = new();

    /// <summary>A fixed-width font of the system if none is set.</summary>
    public Font? consoleFont;
    /// <summary>In pixels. Left to itself, the text is so many times smaller than the screen's shorter side.</summary>
    public int fontSize = 15, fontSizeRatio = 39;
    public bool autoResizeFont = true;
    /// <summary>Buttons that open the window, for those who have no such keys.</summary>
    public bool showGUIButtons, rightAlignButtons;
    public string inputCaret = ">";
    /// <summary>The command field's background: the window's colour darkened by the contrast, at this alpha.</summary>
    public float inputContrast, inputAlpha = 0.5f;
    public Color windowColor = Color.black, foregroundColor = Color.white, shellColor = Color.white, inputColor = new(0, 1, 1),
        warningColor = new(1, 0.92156863f, 0.015686275f), errorColor = new(1, 0, 0);
}
