using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.InputSystem;

namespace VantorFPSRuntime.CoreModules.CommandLine;

/// <summary>
/// The developers' window over the game: it shows the log and takes commands. While it is open the game stands still and gets no keys. The key
/// left of 1 opens a part of it, with Shift all; Escape closes it. Log, history and commands outlive it.
/// </summary>
public sealed class Console : Pattern.Singleton<Console>
{
    public enum State { Close, OpenSmall, OpenFull }

    private const int OverEverything = 90000;
    private const string ClosedMap = "Player";

    public static ConsoleLog Buffer { get; private set; } = new(512);
    public static CommandShell Shell { get; private set; } = new();
    public static CommandHistory History { get; private set; } = new();
    public static CommandAutoComplete Autocomplete { get; private set; } = new();

    static Console() => Pattern.SingletonReset.WhenStartingOver += static () => (Buffer, Shell, History, Autocomplete) = (new(512), new(), new(), new());

    /// <summary>The whole window's share of the screen, and the small one's share of that.</summary>
    public float maxHeight = 0.7f, smallRatio = 0.33f;
    public float crossfadeDuration = 0.25f;
    public bool freezeTime = true;
    public float freezeScale;
    public string inputCaret = ">";
    public Color foregroundColor = Style.Text2, shellColor = Color.white, inputColor = Style.Signal, warningColor = new(1, 0.92156863f, 0.015686275f),
        errorColor = Style.Loss;

    public State state { get; private set; }
    public event Action<State>? OnSwitchStateCallback;

    private readonly List<LogItem> lines = [];
    private readonly List<Text> labels = [];
    private long seen = -1;
    private Canvas canvas = null!;
    private Plate window = null!;
    private ScrollRect log = null!;
    private InputField field = null!;
    private IDisposable? held;

    public static void Log(string message) => Log(LogType.ShellMessage, message);
    public static void Log(LogType type, string message) => Buffer.HandleLog(message, type);

    protected override void Awake()
    {
        base.Awake();
        Build();
        Shell.RegisterCommands(typeof(BuiltinCommands));
        foreach (string name in Shell.GetCommands().Keys) Autocomplete.Register(name);
        if (Shell.issuedErrorMessage is { } problem) Log(LogType.Error, "Error: " + problem);
    }

    protected override void OnEnable()
    {
        Tolerance.Engine.Log.Written += HandleEngineLog;
        Input.KeyPressed += OpenByKey;
    }

    protected override void OnDisable()
    {
        SwitchState(State.Close);
        Tween.Kill(window, "slide");
        canvas.enabled = false;
        Tolerance.Engine.Log.Written -= HandleEngineLog;
        Input.KeyPressed -= OpenByKey;
    }

    public bool IsClosed() => state == State.Close && !canvas.enabled;
    public void ToggleState(State wanted) => SwitchState(state == wanted ? State.Close : wanted);

    public void SwitchState(State wanted)
    {
        if (wanted == state) return;
        if (state == State.Close) OnConsoleOpen();
        state = wanted;
        if (wanted == State.Close) OnConsoleClose();
        Slide(wanted == State.Close ? 0 : ((RectTransform)canvas.transform).height * maxHeight * (wanted == State.OpenSmall ? smallRatio : 1));
        OnSwitchStateCallback?.Invoke(wanted);
    }

    public void EnterCommand()
    {
        string command = field.text;
        field.SetTextWithoutNotify("");
        Log(LogType.Input, $"{inputCaret} {command}");
        Shell.RunCommand(command);
        History.Push(command);
        if (Shell.issuedErrorMessage is { } problem) Log(LogType.Error, "Error: " + problem);
    }

    public void AutoCompleteCommand()
    {
        string text = field.text;
        int width = 0;
        string[] matches = Autocomplete.Complete(ref text, ref width);
        if (matches.Length == 0) return;
        field.SetTextWithoutNotify(text);
        if (matches.Length > 1) Log(string.Concat(matches.Select(match => match.PadRight(width + 4))));
    }

    private void OnConsoleOpen()
    {
        InputReceiver.EnableMapPredicate += Refuse;
        InputReceiver.DisableMap(ClosedMap);
        if (freezeTime) held = Time.HoldPace(freezeScale);
        canvas.enabled = true;
        field.Select();
    }

    private void OnConsoleClose()
    {
        field.SetTextWithoutNotify("");
        if (field.isFocused) Focus.Set(null);
        InputReceiver.EnableMapPredicate -= Refuse;
        InputReceiver.EnableMap(ClosedMap);
        held?.Dispose();
        held = null;
    }
    private static bool Refuse(string map) => map != ClosedMap;

    private void OpenByKey(KeyCode key)
    {
        if (key == KeyCode.Backquote) SwitchState(Input.GetKey(KeyCode.LeftShift) ? State.OpenFull : State.OpenSmall);
    }

    private bool TakeKey(KeyCode key)
    {
        switch (key)
        {
            case KeyCode.Escape: SwitchState(State.Close); return true;
            case KeyCode.Backquote: if (Input.GetKey(KeyCode.LeftShift)) SwitchState(State.OpenFull); return true;
            case KeyCode.Enter or KeyCode.NumpadEnter: EnterCommand(); return true;
            case KeyCode.Tab: AutoCompleteCommand(); return true;
            case KeyCode.UpArrow: field.SetTextWithoutNotify(History.Previous()); return true;
            case KeyCode.DownArrow: field.SetTextWithoutNotify(History.Next()); return true;
            default: return false;
        }
    }

    private static void HandleEngineLog(LogLevel level, string text) =>
        Buffer.HandleLog(text, level switch { LogLevel.Error => LogType.Error, LogLevel.Warning => LogType.Warning, _ => LogType.Message });

    protected override void LateUpdate()
    {
        if (!canvas.enabled || !Buffer.Read(lines, ref seen)) return;
        while (labels.Count < lines.Count) labels.Add(Widgets.Label(log.content!, "Line", "", Style.Hint with { wrap = true, richText = false }));
        for (int i = 0; i < labels.Count; i++)
        {
            labels[i].sceneObject.SetActive(i < lines.Count);
            if (i < lines.Count) (labels[i].text, labels[i].color) = (lines[i].message, ColorOf(lines[i].type));
        }
        Interface.LayOut();
        log.verticalNormalizedPosition = 0;
    }

    private Color ColorOf(LogType type) => type switch
    {
        LogType.Warning => warningColor, LogType.Message => foregroundColor, LogType.Input => inputColor, LogType.ShellMessage => shellColor, _ => errorColor,
    };

    private void Slide(float height)
    {
        RectTransform place = window.rectTransform;
        if (height > 0)
        {
            place.anchoredPosition += new Vector2(0, height - place.height);
            place.SetHeight(height);
        }
        Tweens.To(() => place.anchoredPosition, at => place.anchoredPosition = at, new Vector2(0, height > 0 ? 0 : place.height), crossfadeDuration,
            window, "slide")
            .OnComplete(() => canvas.enabled = state != State.Close);
    }

    private void Build()
    {
        const float padding = 16, fieldHeight = 52;
        canvas = Canvas.Make("Console Canvas", OverEverything, transform);
        Widgets.Add<HitArea>(canvas.transform, "Lock").Filling();
        window = Widgets.Add<Plate>(canvas.transform, "Console").AcrossTop(0, 0, 0, 100);
        window.color = Style.Ink9.WithAlpha(0.94f);
        log = Widgets.List(window.transform, "Log", 2, 24).Filling(padding, padding, padding + 12, fieldHeight + padding);
        Widgets.Label(window.transform, "Caret", inputCaret, Style.Label, inputColor).At(Corner.BottomLeft, padding, 8, 24, fieldHeight - 8);
        field = Widgets.Field(window.transform, "Command Field").AcrossBottom(padding + 24, 6, padding, fieldHeight - 6);
        (field.ownKeys, field.accepts, field.label!.color) = (TakeKey, static letter => letter is not ('`' or '~'), inputColor);
        window.rectTransform.anchoredPosition = new(0, 100);
        canvas.enabled = false;
    }
}
