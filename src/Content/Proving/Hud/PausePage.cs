/*
 * Runs the pause menu and the list of controls, and switches between the playable characters.
 * Build creates both pages and hands them to a CanvasManager, Awake wires the buttons, and Start
 * restores the chosen character and hooks into the pages' toggling. Update hides the active
 * character's HUD and frees the cursor while a page is open. The index chosen is the state that
 * SwitchTo, the start button's label and Update share. OnDestroy stores it in a static field,
 * through which a restart carries it into the next visit.
 */
using System.Globalization;
using Tolerance.Content.Screens;
using Tolerance.Content.Screens.Range;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.UIModules.UIElements;
using VantorFPSRuntime.UIModules.UIElements.Animation;

namespace Tolerance.Content.Proving;

/// <summary>The proving ground's pause menu and controls list. Both pause the game.</summary>
internal sealed class PausePage : Component
{
    private CanvasManager pages = null!;
    private const float ButtonHeight = 80, ButtonPitch = 98, HintHeight = 34;
    private Button resume = null!, start = null!, settings = null!, restart = null!, leave = null!, quit = null!;
    private InputField opponents = null!;
    private EnemySpawner spawner = null!;
    private (string Start, SceneObject Body, SceneObject Display)[] players = [];
    /// <summary>
    /// The first is an index into players; the second is the frame in which the controls list last
    /// closed, and its -1 matches no frame.
    /// </summary>
    private int chosen, keysClosedInFrame = -1;
    /// <summary>
    /// Set by the restart button and read in OnDestroy, to tell a restart from leaving.
    /// </summary>
    private bool restarts;
    /// <summary>The start that the next visit begins with: a restart keeps the player's choice.</summary>
    private static int nextStart;
    private string StartText => "Start: " + players[chosen].Start;
    /// <summary>
    /// Build puts the pause page at index 0 and the controls at 1; Start relies on both places.
    /// </summary>
    private CanvasManager.CanvasProperty Pause => pages.canvasProperties[0];

    /// <summary>A key that can't be rebound has no action, and its path in the last field.</summary>
    private static readonly (string Does, string Action, string Part)[] Keys =
    [
        ("Forward", "Movement Vertical", "positive"), ("Back", "Movement Vertical", "negative"), ("Left", "Movement Horizontal", "negative"),
        ("Right", "Movement Horizontal", "positive"),
        ("Jump", "Jump", ""), ("Crouch", "Crouch", ""), ("Sprint", "Sprint", ""), ("Walk", "Light Walk", ""), ("Use (hold)", "Interact", ""),
        ("Grab", "Grab Object", ""), ("Throw", "Throw Object", ""), ("Third person", "Look From Outside", ""), ("Controls", "", "<Keyboard>/f1"),
        ("Pause", "", "<Keyboard>/escape"),
        ("Fire", "Attack", ""), ("Aim down sights", "Zoom", ""), ("Reload", "Reload", ""), ("Fire mode", "Switch Fire Mode", ""), ("Primary 1", "Slot 1", ""),
        ("Primary 2", "Slot 2", ""), ("Sidearm", "Slot 3", ""), ("Melee", "Slot 4", ""), ("Grenades", "Slot 5", ""), ("Next weapon", "", ControlPath.Wheel),
        ("Quick melee", "Quick Melee", ""), ("Quick grenade", "Quick Grenade", ""), ("Holster", "Hide Item", ""), ("Drop weapon", "Toss Item", ""),
    ];

    /// <param name="players">The playable characters with their start's name and their HUDs. The first is active at the start.</param>
    public static void Build((string Start, SceneObject Body, SceneObject Display)[] players, EnemySpawner spawner)
    {
        var page = new SceneObject("Pages").AddComponent<PausePage>();
        (page.players, page.spawner) = (players, spawner);
        page.pages = page.sceneObject.AddComponent<CanvasManager>();
        Canvas pause = Page("Pause Canvas", "Proving ground", CanvasOrder.Page - 1);
        // Tall enough for seven rows and the hint: 6 * 98 + 80 + 34 = 702.
        RectTransform buttons = Widgets.Group(pause.transform, "Buttons")
            .At(Corner.Left, Style.MarginSide + 60, 20, 420, 6 * ButtonPitch + ButtonHeight + HintHeight);
        page.resume = Choice("Resume", "Resume", 0);
        page.start = Choice("Other Start", page.StartText, 1);
        Widgets.Label(buttons, "Start Hint", "Also switches character and weapons.", Style.Hint, Style.Text2)
            .AcrossTop(8, ButtonPitch + ButtonHeight + 6, 0, HintHeight);
        // Row 2 is skipped here for the opponents field, which is placed below at that row's
        // offset.
        page.settings = Choice("Walk Settings", "Settings", 3);
        page.restart = Choice("Begin Afresh", "Restart", 4);
        page.leave = Choice("Leave Ground", "Leave", 5);
        page.quit = Choice("Quit Game", "Quit game", 6);
        page.BuildOpponentsField(Widgets.Group(buttons, "Opponents Row").AcrossTop(0, 2 * ButtonPitch + HintHeight, 0, ButtonHeight));
        Canvas keys = Page("Keys Canvas", "Controls", CanvasOrder.Page - 2);
        ListKeys(keys.transform, 0);
        ListKeys(pause.transform, 280);
        page.AddFadeOut(pause); // last, so that it covers the keys, too
        page.pages.canvasProperties = [new(pause, "Pages/Pause") { crossfade = true }, new(keys, "Pages/Keys") { crossfade = true }];

        Button Choice(string name, string text, int row)
        {
            // Rows after the second move down by the hint's height: row 1 starts at 98, but row 3
            // at 3 * 98 + 34 = 328.
            Button button = Widgets.Button(buttons, name, text, main: row == 0)
                .AcrossTop(0, row * ButtonPitch + (row > 1 ? HintHeight : 0), 0, ButtonHeight);
            button.sceneObject.AddComponent<HighlightScale>().ratio = 1.03f;
            button.Clicking().GetComponent<ButtonSFX>()!.onEnterSound = AudioManager.instance.tickSFX;
            return button;
        }
    }

    private void BuildOpponentsField(RectTransform row)
    {
        Widgets.Label(row, "Label", "Opponents", Style.Label with { size = 28 }).Filling(24, 0, 120, 0);
        opponents = Widgets.Field(row, "Opponents Number").At(Corner.Right, 0, 0, 100, 60);
        (opponents.characterLimit, opponents.accepts) = (2, char.IsAsciiDigit);
        opponents.sceneObject.AddComponent<InputNumberValidator>().maxValue = EnemySpawner.MaxCount;
        // Set without notifying, since the field only repeats the present count.
        opponents.SetTextWithoutNotify($"{EnemySpawner.Count}");
    }

    /// <summary>Quitting and restarting fade to black first.</summary>
    private void AddFadeOut(Canvas pause)
    {
        // Fully transparent until the fade; without raycasts it doesn't take the clicks meant for
        // the buttons below it.
        Plate dark = Widgets.Scrim(pause.transform, Style.Ink9.WithAlpha(0));
        dark.raycastTarget = false;
        var fade = dark.sceneObject.AddComponent<SingleTransition>();
        (fade.element, fade.duration) = (dark, 0.4f);
        quit.sceneObject.AddComponent<QuitButtonHandler>().transition = fade;
        GroundRestart.Bind(restart, fade);
    }

    private static Canvas Page(string name, string title, int order)
    {
        Canvas canvas = Canvas.Make(name, order);
        UIManager.instance.IndividualCanvasAspectHandling(canvas);
        Widgets.Scrim(canvas.transform, Style.Scrim);
        Widgets.Label(canvas.transform, "Title", title, Style.ScreenTitle).At(Corner.TopLeft, Style.MarginSide + 60, Style.MarginTop + 30, 900, 80);
        return canvas;
    }

    private static void ListKeys(Transform page, float offset)
    {
        const float row = 52, width = 460, gap = 44;
        // The 28 keys fill two columns, and the second starts with Fire. Index 15 falls in column
        // 1, row 1, at (504, 52). More keys would start a third column, beyond the list's width.
        const int rows = 14;
        RectTransform list = Widgets.Group(page, "Key List").At(Corner.Center, offset, 20, 2 * width + gap, rows * row);
        for (int i = 0; i < Keys.Length; i++)
        {
            RectTransform line = Widgets.Group(list, Keys[i].Does).At(Corner.TopLeft, i / rows * (width + gap), i % rows * row, width, row);
            Text key = Widgets.Label(line, "Key", "", Style.Label with { weight = FontWeight.SemiBold, minScale = 0.6f }, Style.Text1)
                .At(Corner.Left, 0, 0, 190, row);
            if (Keys[i].Action.Length == 0) key.text = ControlPath.DisplayName(Keys[i].Part);
            else HudWidgets.ShowBinding(key, Keys[i].Action, Keys[i].Part);
            Widgets.Label(line, "Does", Keys[i].Does, Style.Label, Style.Text2).Filling(230, 0, 0, 0);
            Widgets.Hairline(line).AcrossBottom(0, 0, 0, 2);
        }
    }

    /// <summary>
    /// The buttons and the field are set by Build after it adds this component, so Awake has to run
    /// after Build.
    /// </summary>
    protected override void Awake()
    {
        resume.onClick.AddListener(() => Pause.Toggle(false));
        // Wraps from the last character to the first.
        start.onClick.AddListener(() => SwitchTo((chosen + 1) % players.Length));
        settings.onClick.AddListener(() => SettingsManager.instance.ToggleSettingsUI(true, false));
        // Empty or unreadable text counts as 0 opponents.
        opponents.onEndEdit.AddListener(typed => spawner.SetCount(int.TryParse(typed, CultureInfo.InvariantCulture, out int count) ? count : 0));
        // Only leaves a note for OnDestroy; the loading itself hangs on the listener from
        // GroundRestart.Bind.
        restart.onClick.AddListener(() => restarts = true);
        quit.onClick.AddListener(() => quit.GetComponent<QuitButtonHandler>()!.QuitGame());
        leave.onClick.AddListener(() => AreaRouter.instance.Go(GameArea.Menu).Forget("Leaving the proving ground"));
    }

    protected override void Start()
    {
        // The first character is active and chosen is 0 at this point, so only another start needs
        // a switch.
        if (nextStart != chosen) SwitchTo(nextStart);
        // Escape would replace the controls list with the pause menu; it should only close the list.
        pages.canvasProperties[1].Toggled += open =>
        {
            // Has to be noted before the pause page reports that it opens in the same frame, as
            // the handler below compares the two.
            if (!open) keysClosedInFrame = Time.frameCount;
            PlayToggled(open);
        };
        Pause.Toggled += open =>
        {
            // Returns early, so that the sound and the focus change for opening are left out.
            if (open && keysClosedInFrame == Time.frameCount) { Pause.Toggle(false); return; }
            PlayToggled(open);
            // The focus comes to the first button once the page has faded in. While it fades out, its field would still take the player's keys.
            Focus.Set(null, show: open);
        };
    }

    private static void PlayToggled(bool open) { if (open) AudioManager.instance.PlayPopUp(); else AudioManager.instance.PlayWoosh(); }

    /// <summary>Switches to another playable character. Only one is active at a time.</summary>
    private void SwitchTo(int character)
    {
        // Comes first, while the old body is still active and chosen still points to it.
        ProvingPlayer.FreeHands(players[chosen].Body);
        // Show reads chosen, so the first call hides the old character and the second shows the
        // new one.
        Show(false);
        chosen = character;
        Show(true);
        Widgets.LabelOf(start).text = StartText;

        void Show(bool there)
        {
            players[chosen].Body.SetActive(there);
            players[chosen].Display.SetActive(there);
        }
    }

    /// <summary>
    /// Paired with OnDisable, or the event would go on calling a page that is no longer active.
    /// </summary>
    protected override void OnEnable() => World.FocusChanged += PauseOnFocusLoss;
    protected override void OnDisable() => World.FocusChanged -= PauseOnFocusLoss;

    /// <summary>
    /// With a page already open nothing is toggled, so the controls list isn't replaced by the
    /// pause menu.
    /// </summary>
    private void PauseOnFocusLoss(bool focused) { if (!focused && !IsOpen) Pause.Toggle(true); }

    private bool IsOpen => pages.canvasProperties.Exists(static page => page.IsActive());

    // Any open menu or popup frees the cursor.
    protected override void Update()
    {
        // Turns off just the canvas; whether the HUD's object is active is left to SwitchTo.
        players[chosen].Display.GetComponent<Canvas>()!.enabled = !IsOpen;
        bool free = IsOpen || UIManager.instance is { popup.IsShown: true } or { login.Canvas.enabled: true }
            || SettingsManager.instance.settingCanvas.enabled || AreaRouter.instance.IsTransitioning;
        // Capturing and freeing are opposites, so equal values mean that the cursor is in the
        // wrong state. Otherwise nothing is called.
        if (Input.captureMouse == free) InputReceiver.HardwareCursor(free);
    }
    protected override void OnDestroy()
    {
        // The field is static and so outlives this page. Any exit but a restart resets it to the
        // first character.
        nextStart = restarts ? chosen : 0;
        // What comes next gets a free cursor, whatever the state was.
        InputReceiver.HardwareCursor(true);
    }
}
