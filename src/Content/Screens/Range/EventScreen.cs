using Tolerance.Content.Screens.Shell;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Range;

/// <summary>The UI of a timed run: score, timer, streak and result.</summary>
internal static class EventScreen
{
    private const float CellHeight = 78, TimerWidth = 250, SideWidth = 270;

    public static void Build(ShootingRangeManager range)
    {
        range.eventCanvas = Canvas.Make("Event Canvas", CanvasOrder.Balances, range.transform);
        range.eventCanvas.enabled = false;
        Transform canvas = range.eventCanvas.transform;
        Score(range, canvas);
        Remarks(range, canvas);
        Countdown(range, canvas);
        Result(range, canvas);
        Trials(range, canvas);
        // Above the screens of a duel.
        Pause(range, Canvas.Make("Pause Canvas", CanvasOrder.Page, range.transform).transform);
    }

    // Nearly opaque, so that the targets can't be studied while the timer is paused.
    private static void Pause(ShootingRangeManager range, Transform canvas)
    {
        Plate scrim = Widgets.Scrim(canvas, Style.Ink9.WithAlpha(0.97f));
        Widgets.Label(scrim.transform, "Paused", "Paused", Style.Wordmark with { size = 60, align = TextAlign.Center }).At(Corner.Center, 0, -60, 900, 80);
        range.resumeButton = Widgets.Button(scrim.transform, "Resume", "Resume", main: true).At(Corner.Center, 0, 70, 380, 100);
        (range.resumeButton.shortcut, range.resumeButton.altShortcut) = (KeyCode.Enter, KeyCode.Escape);
        range.pausedUI = scrim.sceneObject;
        range.pausedUI.SetActive(false);
    }

    private static Plate Cell(Transform canvas, string name, float x, float width)
    {
        Plate cell = Widgets.Add<Plate>(canvas, name).At(Corner.Top, x, Style.MarginTop, width, CellHeight);
        (cell.raycastTarget, cell.color, cell.edge, cell.cut) = (false, Style.Ink9.WithAlpha(0.9f), Style.LineStrong, Style.ButtonCut);
        return cell;
    }

    private static void Score(ShootingRangeManager range, Transform canvas)
    {
        const float gap = 10, away = (TimerWidth + SideWidth) / 2 + gap;
        Plate timer = Cell(canvas, "Timer", 0, TimerWidth), score = Cell(canvas, "Score", -away, SideWidth), streak = Cell(canvas, "Streak", away, SideWidth);
        (range.timerTextBG, range.scoreTextBG, range.scoreMultiplierBG) = (timer.rectTransform, score.sceneObject, streak.sceneObject);
        range.timerText = Widgets.Label(timer.transform, "Time", "", Style.Value with { size = 44, align = TextAlign.Center }).Filling();
        Widgets.Label(score.transform, "Label", "Score", Style.Hint, Style.Text2).At(Corner.Left, 22, 0, 80, 30);
        range.scoreText = Widgets.Label(score.transform, "Points", "", Style.Value with { size = 36, align = TextAlign.Right }).Filling(90, 0, 24, 0);
        range.scoreMultiplierText = Widgets.Label(streak.transform, "Multiplier", "", Style.Value with { size = 36, align = TextAlign.Center }, Style.Signal)
            .Filling(22, 0, 24, 14);
        // The time left to extend the streak.
        range.scoreMultiplierBar = PageWidgets.ProgressBar(streak.transform, "Streak Time", Style.Signal);
        PageWidgets.Track(range.scoreMultiplierBar).AcrossBottom(22, 14, 24, 6);
    }

    private static void Remarks(ShootingRangeManager range, Transform canvas)
    {
        Plate header = Widgets.Add<Plate>(canvas, "Remark").At(Corner.Top, 0, 142, 560, 66);
        (header.raycastTarget, header.cut) = (false, Style.ButtonCut);
        range.eventInGameHeaderGroup = header.sceneObject.AddComponent<CanvasGroup>();
        (range.eventInGameHeaderUI, range.eventInGameHeaderBG) = (header.sceneObject, header);
        range.eventInGameHeaderText = Widgets.Label(header.transform, "Text", "", Style.Button with { size = 30 }).Filling(20, 0, 20, 0);
        (range.eventInGameHeaderText.outline, range.eventInGameHeaderText.outlineColor) = (2, Style.Ink9);
        range.hostageDownIcon = Widgets.Icon(header.transform, "close", Style.Loss).At(Corner.Left, 24, 0, 30, 30).sceneObject;
        range.hostageDownIcon.SetActive(false);
        range.scoreGetText = Widgets.Label(canvas, "Points Won", "", Style.Value with { size = 44 }).At(Corner.Center, 190, -70, 240, 60);
        range.scoreGetText.outline = 2;
    }

    private static void Countdown(ShootingRangeManager range, Transform canvas)
    {
        Plate shade = Widgets.Scrim(canvas, Style.Ink9.WithAlpha(0.5f));
        range.eventObjectiveUI = shade.sceneObject;
        range.eventObjectiveText = Widgets.Label(shade.transform, "Objective", "",
            Style.Wordmark with { size = 56, align = TextAlign.Center, capitals = false, wrap = true, spacing = 0 }).AcrossTop(310, 270, 310, 140);
        Text countdown = Widgets.Label(shade.transform, "Countdown", "",
            new TextStyle { size = 260, weight = FontWeight.Light, align = TextAlign.Center, tabularDigits = true }).At(Corner.Center, 0, 70, 500, 300);
        countdown.sceneObject.AddComponent<CountdownAnimEvent>().countdownText = countdown;
        range.countdownAnimObj = countdown.sceneObject.AddComponent<Animator>();
        range.countdownAnimObj.controller = Counting();
        range.eventObjectiveUI.SetActive(false);
    }

    /// <summary>Three to one, each number shrinking into place.</summary>
    private static AnimatorController Counting()
    {
        const int from = 3;
        var clip = new AnimationClip(CountdownAnimEvent.State, from);
        List<CurveKey> scale = [];
        for (int second = 0; second < from; second++)
        {
            int count = from - second;
            clip.Call<CountdownAnimEvent>(second, countdown => countdown.Show(count));
            scale.AddRange([new(second, 1.25f), new(second + 0.3f, 1), new(second + 0.99f, 1)]);
        }
        clip.Drive("", static (label, size) => label.transform.localScale = new(size), new Curve([.. scale]))
            .Call<CountdownAnimEvent>(from, static countdown => countdown.CountdownComplete());
        var controller = new AnimatorController("Countdown");
        LayerNode layer = controller.Layer();
        layer.State("Idle");
        layer.State(clip.name, clip).Then("Idle");
        return controller;
    }

    private static void Result(ShootingRangeManager range, Transform canvas)
    {
        Plate scrim = Widgets.Scrim(canvas, Style.Ink9.WithAlpha(0.88f));
        range.eventResultBG = scrim.sceneObject;
        range.eventResultHeaderText = Widgets.Label(scrim.transform, "Result", "", Style.Wordmark with { size = 60, align = TextAlign.Center })
            .AcrossTop(100, 250, 100, 80);
        Widgets.Label(scrim.transform, "Label", "Your score", Style.Label with { size = 28, align = TextAlign.Center }, Style.Text2)
            .At(Corner.Center, 0, -96, 400, 40);
        range.eventResultScoreText = Widgets.Label(scrim.transform, "Score", "",
            new TextStyle { size = 168, weight = FontWeight.Light, align = TextAlign.Center, tabularDigits = true }).At(Corner.Center, 0, 20, 1200, 190);
        range.closeEventResultButton = Widgets.Button(scrim.transform, "Result Continue", "Continue", main: true).At(Corner.Bottom, 0, 190, 380, 100);
        (range.closeEventResultButton.shortcut, range.closeEventResultButton.altShortcut) = (KeyCode.Enter, KeyCode.Escape);
        range.eventResultBG.SetActive(false);
    }

    private static void Trials(ShootingRangeManager range, Transform canvas)
    {
        Plate start = Widgets.Scrim(canvas);
        range.trialsStartingPopup = start.sceneObject;
        (RectTransform panel, VerticalLayout column) = Popups.Panel(start.transform, "Trials");
        Widgets.Label(column.transform, "Title", "Trials", Style.PopupTitle);
        Widgets.Label(column.transform, "Text", "Seven bays show what your gun is best at. Clear each as fast as you can.", Style.Body);
        RangeScreen.ListControls(Widgets.Group(column.transform, "Controls"), canLeave: false);
        range.trialsStartButton = PageWidgets.OnlyButton(column, "Start Trials", "Start");
        range.trialsStartButton.shortcut = KeyCode.Enter;
        Popups.Fit(panel, column);
        start.sceneObject.SetActive(false);

        Plate scrim = Widgets.Scrim(canvas, Style.Ink9.WithAlpha(0.88f));
        range.trialsResultBG = scrim.sceneObject;
        range.trialsRadarChartDisplay = GunProfilePanel.Build(scrim.transform);
        range.trialsRadarChartDisplay.At(Corner.Center, 300, 0, GunProfilePanel.Width, GunProfilePanel.Height);
        RectTransform words = Widgets.Group(scrim.transform, "Words").At(Corner.Center, -290, 0, 620, GunProfilePanel.Height);
        range.trialsResultHeaderText = Widgets.Label(words, "Result", "",
            Style.Wordmark with { size = 60, wrap = true, anchor = TextAnchor.Top, lineHeight = 1.05f }).AcrossTop(0, 120, 0, 180);
        Widgets.Label(words, "Text", "This is what your gun is best at. Its parts and your speed set the grade.", Style.Body, Style.Text2)
            .AcrossTop(0, 306, 40, 150);
        range.closeTrialsResultButton = Widgets.Button(words, "Trials Continue", "Continue", main: true).At(Corner.BottomLeft, 0, 80, 380, 100);
        (range.closeTrialsResultButton.shortcut, range.closeTrialsResultButton.altShortcut) = (KeyCode.Enter, KeyCode.Escape);
        range.trialsResultBG.SetActive(false);
    }
}
