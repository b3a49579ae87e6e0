/*
 * Opens and closes the developer console and carries typed commands to the shell. Key presses
 * reach OpenByKey through the engine's key event, or HandleKey while the command field has focus,
 * and both lead to SwitchState. That method does the opening or closing work, slides the window
 * and then tells listeners. EnterCommand echoes the typed text into Buffer, runs it through Shell
 * and stores it in History. OnEnable and OnDisable pair the engine subscriptions, and OnDisable
 * also closes the console so that input and time are given back.
 */
using System.Globalization;
using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.InputSystem;

namespace VantorFPSRuntime.CoreModules.CommandLine;

/// <summary>
/// The developer console: shows the log and runs commands. While it is open the game is paused and gets no input. Backquote opens the small window,
/// Shift+Backquote the full one; Escape closes it. The log, history and commands are static and outlive it.
/// </summary>
public sealed partial class Console : Pattern.Singleton<Console>
{
    public enum State { Close, OpenSmall, OpenFull }

    public static ConsoleLog Buffer { get; private set; } = new(512);
    public static CommandShell Shell { get; private set; } = new();
    public static CommandHistory History { get; private set; } = new();
    public static CommandAutoComplete Autocomplete { get; private set; } = new();

    /// <summary>
    /// A reset replaces these four objects instead of emptying them, so read them through the
    /// properties; a reference kept from before the reset points to the old log or shell.
    /// </summary>
    static Console() => Pattern.SingletonReset.WhenStartingOver += static () => (Buffer, Shell, History, Autocomplete) = (new(512), new(), new(), new());

    public State state { get; private set; }
    public event Action<State>? OnSwitchStateCallback;

    /// <summary>
    /// Held only while the console overrides the time scale; disposing it ends the override. Null
    /// when closed or when freezeTime is off.
    /// </summary>
    private IDisposable? timeScaleOverride;

    public static void Log(string message) => Log(LogType.ShellMessage, message);
    public static void Log(LogType type, string message) => Buffer.HandleLog(message, type);
    /// <summary>
    /// A call with one string binds to the plain overload above, so braces in such a message are
    /// not parsed as placeholders.
    /// </summary>
    public static void Log(string format, params object?[] arguments) => Log(LogType.ShellMessage, format, arguments);
    public static void Log(LogType type, string format, params object?[] arguments) =>
        Log(type, string.Format(CultureInfo.InvariantCulture, format, arguments));

    protected override void Awake()
    {
        base.Awake();
        OnSwitchStateCallback += onSwitchEvent.Invoke;
        Build();
        // Registration must come before the loop below, which copies the shell's command names
        // into the completion list.
        Shell.RegisterCommands();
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
        // Closing through SwitchState enables the input maps and restores time, but also starts a
        // slide. The slide is therefore killed afterwards and the window hidden at once.
        SwitchState(State.Close);
        Tween.Kill(window, "slide");
        HideWindow();
        Tolerance.Engine.Log.Written -= HandleEngineLog;
        Input.KeyPressed -= OpenByKey;
    }

    /// <summary>
    /// state becomes Close as soon as closing begins, so isShown is checked too.
    /// </summary>
    public bool IsClosed() => state == State.Close && !isShown;
    public void ToggleState(State wanted) => SwitchState(state == wanted ? State.Close : wanted);

    public void SwitchState(State wanted)
    {
        // The old state decides whether the opening or closing work runs. Going from OpenSmall to
        // OpenFull only slides and notifies, so input is not locked twice and no second time
        // override is taken.
        State before = state;
        state = wanted;
        if (wanted == State.Close) { if (before != State.Close) OnConsoleClose(); }
        else if (before == State.Close) OnConsoleOpen();
        // With CanvasHeight 1000, maxHeight 0.8 and smallRatio 0.5, the small window slides to 400
        // and the full one to 800.
        Slide(wanted switch { State.Close => 0, State.OpenSmall => CanvasHeight * maxHeight * smallRatio, _ => CanvasHeight * maxHeight });
        OnSwitchStateCallback?.Invoke(wanted);
    }

    public void EnterCommand()
    {
        string command = field.text;
        field.SetTextWithoutNotify("");
        // The echo is logged before the command runs, so the command's own output appears below
        // it.
        Log(LogType.Input, $"{inputCaret} {command}");
        Shell.RunCommand(command);
        History.Push(command);
        if (Shell.issuedErrorMessage is { } problem) Log(LogType.Error, "Error: " + problem);
    }

    public void AutoCompleteCommand()
    {
        string text = field.text;
        int width = 0;
        // Complete may rewrite text and sets the column width through its ref parameters. Without
        // a match the field keeps what was typed; with several, a width of 6 pads each name to 10
        // characters.
        string[] matches = Autocomplete.Complete(ref text, ref width);
        if (matches.Length == 0) return;
        field.SetTextWithoutNotify(text);
        if (matches.Length > 1) Log(string.Concat(matches.Select(match => match.PadRight(width + 4))));
    }

    private void OnConsoleOpen()
    {
        InputReceiver.EnableMapPredicate += Allows;
        foreach (string map in lockMapNames) InputReceiver.DisableMap(map);
        if (freezeTime) timeScaleOverride = Time.OverrideScale(freezeScale);
        ShowWindow();
    }

    private void OnConsoleClose()
    {
        field.SetTextWithoutNotify("");
        if (field.isFocused) Focus.Set(null);
        // Allows returns false for the locked maps, so it is withdrawn before they are enabled
        // again.
        InputReceiver.EnableMapPredicate -= Allows;
        foreach (string map in lockMapNames) InputReceiver.EnableMap(map);
        timeScaleOverride?.Dispose();
        timeScaleOverride = null;
    }
    /// <summary>While the console freezes time, the scale lasts until it closes; then the one from before it opened is back.</summary>
    public void SetTimeScale(float scale)
    {
        if (timeScaleOverride is null) { Time.timeScale = scale; return; }
        timeScaleOverride.Dispose();
        timeScaleOverride = Time.OverrideScale(scale);
    }
    private bool Allows(string map) => !lockMapNames.Contains(map);

    private void OpenByKey(KeyCode key)
    {
        // The full-window action is tested first because Matches ignores extra modifiers:
        // Shift+Backquote would also match a plain Backquote binding and open the small window.
        if (Matches(openFullInput, key)) SwitchState(State.OpenFull);
        else if (Matches(closeInput, key)) SwitchState(State.Close);
        else if (state == State.Close && Matches(openSmallInput, key)) SwitchState(State.OpenSmall);
    }

    /// <summary>Handles the console's keys while the command field has focus.</summary>
    private bool HandleKey(KeyCode key)
    {
        // The result tells whether the key belongs to the console. The small-window key is
        // reported as handled but triggers nothing here.
        if (Matches(closeInput, key)) SwitchState(State.Close);
        else if (Matches(openFullInput, key)) SwitchState(State.OpenFull);
        else if (Matches(applyInput, key)) EnterCommand();
        else if (Matches(autoCompleteInput, key)) AutoCompleteCommand();
        else if (Matches(previousCommandInput, key)) field.SetTextWithoutNotify(History.Previous());
        else if (Matches(nextCommandInput, key)) field.SetTextWithoutNotify(History.Next());
        else return Matches(openSmallInput, key);
        return true;
    }

    /// <summary>Whether the key just pressed triggers the action, with all its modifiers held.</summary>
    private static bool Matches(InputAction action, KeyCode key)
    {
        bool pressed = false;
        foreach (InputBinding binding in action.bindings)
        {
            // The composite entry only groups its parts. For Shift+Backquote, pressing Backquote
            // matches that part, while the Shift part must be held or the whole test returns
            // false.
            if (binding.isComposite) continue;
            if (ControlPath.KeyOf(binding.effectivePath) == key) pressed = true;
            else if (binding.isPartOfComposite && !Input.GetKey(ControlPath.KeyOf(binding.effectivePath))) return false;
        }
        return pressed;
    }

    private static void HandleEngineLog(LogLevel level, string text) =>
        Buffer.HandleLog(text, level switch { LogLevel.Error => LogType.Error, LogLevel.Warning => LogType.Warning, _ => LogType.Message });
}
