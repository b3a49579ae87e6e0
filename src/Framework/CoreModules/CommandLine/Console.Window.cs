/*
 * Builds the console window and keeps it up to date. Build creates the controls and has to run
 * first, since the other methods use the fields it sets. Slide moves the window between its open
 * place and one just above the screen, and hides it when a closing slide ends. LateUpdate copies
 * the log into labels when the buffer has something newer than shownVersion; Slide and FitText
 * reset that version to force the copy.
 */
using Tolerance.Engine.UI;

namespace VantorFPSRuntime.CoreModules.CommandLine;

// The window's UI. It slides down from above the screen.
public sealed partial class Console
{
    private const int SortingOrder = 90000;

    private readonly List<LogItem> lines = [];
    /// <summary>
    /// Only grows: labels beyond the current number of lines are deactivated and used again later.
    /// </summary>
    private readonly List<Text> labels = [];
    /// <summary>The log version on display; -1 forces a new layout and scrolls to the end.</summary>
    private long shownVersion = -1;
    private Canvas canvas = null!;
    private HitArea inputBlocker = null!;
    private Plate window = null!;
    private ScrollRect log = null!;
    private InputField field = null!;
    private Text caret = null!;
    /// <summary>
    /// Not the same as canvas.enabled, which stays true for a closed window that has on-screen
    /// buttons.
    /// </summary>
    private bool isShown;
    private (int Width, int Height) fittedScreenSize;

    private float CanvasHeight => ((RectTransform)canvas.transform).height;

    private void ShowWindow()
    {
        canvas.enabled = isShown = true;
        inputBlocker.enabled = lockGameUI;
        field.Select();
    }

    private void HideWindow()
    {
        isShown = inputBlocker.enabled = false;
        // The opener buttons are children of the window, so the canvas must stay on for them.
        canvas.enabled = showGUIButtons;
    }

    /// <summary>
    /// Opens to the given height, or closes if it is 0.
    /// </summary>
    private void Slide(float height)
    {
        RectTransform rect = window.rectTransform;
        if (height > 0)
        {
            // Moves by the change in height so that the lower edge stays put. A closed window 100
            // high at y 100 that opens to 700 starts from y 700, still off screen, and slides to
            // 0.
            rect.anchoredPosition += new Vector2(0, height - rect.height);
            rect.SetHeight(height);
            shownVersion = -1;
        }
        var goal = new Vector2(0, height > 0 ? 0 : rect.height);
        // Hiding waits for the end of the slide so that the movement is seen, and checks the state
        // again because the window may have been reopened meanwhile.
        Tweens.To(() => rect.anchoredPosition, at => rect.anchoredPosition = at, goal, crossfade ? crossfadeDuration : 0, window, "slide")
            .SetEase(crossfadeCurve.Evaluate)
            .OnComplete(() => { if (state == State.Close) HideWindow(); });
    }

    protected override void LateUpdate()
    {
        if (!canvas.enabled) return;
        if (state != State.Close && lockGameUI && !field.isFocused) field.Select();
        // Must come before the read: FitText resets shownVersion, so the log is laid out again in
        // the same frame.
        if (fittedScreenSize != (Screen.width, Screen.height)) FitText();
        if (!Buffer.Read(lines, ref shownVersion)) return;
        while (labels.Count < lines.Count)
            labels.Add(Widgets.Label(log.content!, "Line", "", caret.style with { wrap = true }));
        for (int i = 0; i < labels.Count; i++)
        {
            labels[i].sceneObject.SetActive(i < lines.Count);
            if (i < lines.Count) (labels[i].text, labels[i].color) = (lines[i].message, ColorOf(lines[i].type));
        }
        ScrollToEnd();
    }

    /// <summary>Pads the log at the top, so that a short one still ends at the command field.</summary>
    private void ScrollToEnd()
    {
        var column = log.content!.GetComponent<VerticalLayout>()!;
        // The old padding would count towards the content's height, so it is cleared and the
        // layout run once before measuring. A viewport of 300 with 120 of text then gets 180 on
        // top; 500 of text gets none.
        column.padding = default;
        UISystem.LayOut();
        column.padding = new(0, MathF.Max(0, log.viewport!.height - log.content!.height), 0, 0);
        UISystem.LayOut();
        log.verticalNormalizedPosition = 0;
    }

    private void FitText()
    {
        fittedScreenSize = (Screen.width, Screen.height);
        // On a 1920 by 1080 screen, a ratio of 39 gives 1080 / 39 = 27 after integer division. The
        // inner Max prevents division by zero.
        if (autoResizeFont) fontSize = Math.Min(Screen.width, Screen.height) / Math.Max(fontSizeRatio, 1);
        // Converts pixels to canvas units: 55 pixels on a screen 2160 high become 27.5 on a canvas
        // 1080 high.
        float size = fontSize * CanvasHeight / Screen.height;
        field.label!.fontSize = caret.fontSize = size;
        foreach (Text label in labels) label.fontSize = size;
        shownVersion = -1;
    }

    private Color ColorOf(LogType type) => type switch
    {
        LogType.Warning => warningColor, LogType.Message => foregroundColor, LogType.Input => inputColor, LogType.ShellMessage => shellColor, _ => errorColor,
    };

    /// <summary>
    /// Creates the controls once and leaves the window closed. The command field refuses the
    /// backquote and tilde, as that key opens the console and would otherwise type into it.
    /// </summary>
    private void Build()
    {
        const float padding = 16, fieldHeight = 52, buttonWidth = 130;
        TextStyle style = Style.Label with { font = consoleFont ??= Font.FixedWidth, richText = false };
        canvas = Canvas.Make("Console Canvas", SortingOrder, transform);
        inputBlocker = Widgets.Add<HitArea>(canvas.transform, "Lock").Filling();
        window = Widgets.Add<Plate>(canvas.transform, "Console").AcrossTop(0, 0, 0, 100);
        window.color = windowColor;
        log = Widgets.List(window.transform, "Log", 2, 24).Filling(padding, padding, padding + 12, fieldHeight + padding);
        caret = Widgets.Label(window.transform, "Caret", inputCaret, style, inputColor).At(Corner.BottomLeft, padding, 8, 24, fieldHeight - 8);
        field = Widgets.Field(window.transform, "Command Field")
            .AcrossBottom(inputCaret.Length > 0 ? padding + 24 : padding, 6, showGUIButtons ? padding * 2 + buttonWidth : padding, fieldHeight - 6);
        (field.keyHandler, field.accepts, field.label!.color) = (HandleKey, static letter => letter is not ('`' or '~'), inputColor);
        (field.label.style, field.skin) = (style, null);
        field.plate!.color = new(windowColor.r - inputContrast, windowColor.g - inputContrast, windowColor.b - inputContrast, inputAlpha);
        if (showGUIButtons)
        {
            Widgets.Button(window.transform, "Run Command", "| run").At(Corner.BottomRight, padding, 6, buttonWidth, fieldHeight - 6)
                .onClick.AddListener(EnterCommand);
            // Offsets count from the aligned side, so they are swapped for right alignment; Small
            // stays to the left of Full either way.
            Opener("Small", State.OpenSmall, rightAlignButtons ? buttonWidth : 0);
            Opener("Full", State.OpenFull, rightAlignButtons ? 0 : buttonWidth);
        }
        // Matches the height of 100 given above, which puts the window just off screen for the
        // first slide.
        window.rectTransform.anchoredPosition = new(0, 100);
        HideWindow();

        // Anchored below the window, so they sit at the top of the screen while it is closed.
        void Opener(string word, State opens, float x) =>
            Widgets.Button(window.transform, word + " Console", word)
                .At(rightAlignButtons ? Corner.BottomRight : Corner.BottomLeft, x, -fieldHeight, buttonWidth, fieldHeight)
                .onClick.AddListener(() => ToggleState(opens));
    }
}
