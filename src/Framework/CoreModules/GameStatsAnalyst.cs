/*
 * Draws a debug overlay with two counters and two tables, for the player and for an AI agent.
 * Awake builds all four plates hidden, and the Show methods switch them on or off. Update measures
 * each frame, rewrites the counters at intervals and refreshes the visible tables every frame. The
 * Show methods use objects made in Awake, so they must not be called before it.
 */
using System.Globalization;
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime.CoreModules;

/// <summary>Debug values of an AI agent: one name and value per line.</summary>
public interface IAgentStats { IEnumerable<(string Property, string Value)> stats { get; } }

/// <summary>Debug overlay: frame rate, frame time, and the state of the player or an AI agent. Each part is switched on and off by itself.</summary>
public sealed class GameStatsAnalyst : Pattern.Singleton<GameStatsAnalyst>
{
    private const int SortingOrder = 999999;
    private const float FontSize = 17, Spacing = 5, CounterHeight = 20;
    private static readonly Vector2 PanelSize = new(175, 80);

    /// <summary>Seconds between counter updates.</summary>
    public float refreshTime = 0.25f;
    /// <summary>
    /// The unscaled time after which the counters are next written.
    /// </summary>
    private double timer;
    /// <summary>The frame time in seconds, smoothed.</summary>
    private float delta;
    /// <summary>
    /// The result of the last search, looked up again in Update when it is missing or no longer
    /// active.
    /// </summary>
    private IPlayerMotor? controller;
    private IAgentStats? aiController;
    private Text fpsText = null!, gpuTimeText = null!;
    private (Plate Panel, Text Properties, Text Values) controllerStats, aiControllerStats;

    protected override void Awake()
    {
        base.Awake();
        Canvas canvas = Canvas.Make("Game Stats analysts", SortingOrder, transform);
        canvas.GetComponent<CanvasScaler>()!.referenceResolution = new(800, 600);
        TextStyle style = Style.Hint with { font = Font.FixedWidth, size = FontSize, richText = false, minScale = 0.1f };

        var counters = Widgets.Group(canvas.transform, "System Stats").At(Corner.TopLeft, 0, 0, 400, CounterHeight)
            .sceneObject.AddComponent<HorizontalLayout>();
        (counters.controlSize, counters.stretch, counters.spacing, counters.padding) = (false, false, Spacing, new(Spacing, 0, 0, 0));
        (fpsText, gpuTimeText) = (Counter("FPS", "Count", 70), Counter("GPU Time", "Ms", 165));

        // The width is 2 * (175 + 5) = 360, which holds two cells of 175, the gap of 5 between
        // them and the padding of 5.
        var panels = Widgets.Group(canvas.transform, "Grid Stats").At(Corner.TopRight, 0, 0, 2 * (PanelSize.X + Spacing), PanelSize.Y)
            .sceneObject.AddComponent<GridLayout>();
        (panels.columns, panels.cellSize, panels.spacing, panels.padding, panels.alignment) = (2, PanelSize, new(Spacing, 0), new(0, 0, Spacing, 0), new(1, 0));
        (controllerStats, aiControllerStats) = (Panel("Controller"), Panel("AI Controller"));

        // Returns only the value text. The plate stays reachable as its parent, which ShowFPS and
        // ShowGPUTime rely on.
        Text Counter(string name, string value, float width)
        {
            // The label takes this share of the width and the value the rest. At width 70 the
            // label is inset 30.1 from the right and the value 39.9 from the left, so they meet.
            const float labelShare = 0.57f;
            Plate plate = Background(counters.transform, name);
            plate.rectTransform.SetSize(new(width, CounterHeight));
            TextStyle centred = style with { align = TextAlign.Center };
            Widgets.Label(plate.transform, "Label", name + ":", centred).Filling(0, 0, width * (1 - labelShare), 0);
            return Widgets.Label(plate.transform, value, "---", centred).Filling(width * labelShare, 0, 0, 0);
        }
        (Plate, Text, Text) Panel(string name)
        {
            // The values start at 175 * 0.4 = 70, where the property names end.
            const float edge = 2, valuesFrom = 0.4f;
            Plate plate = Background(panels.transform, name);
            TextStyle column = style with { size = 10, lineHeight = 1.1f, anchor = TextAnchor.Top };
            return (plate, Widgets.Label(plate.transform, "Properties", "", column).Filling(edge, 0, PanelSize.X * (1 - valuesFrom), 0),
                Widgets.Label(plate.transform, "Values", "", column).Filling(PanelSize.X * valuesFrom, 0, edge, 0));
        }
        static Plate Background(Transform parent, string name)
        {
            Plate plate = Widgets.Add<Plate>(parent, name);
            (plate.raycastTarget, plate.color) = (false, Color.black);
            // Plates start hidden until a Show method activates them.
            plate.sceneObject.SetActive(false);
            return plate;
        }
    }

    /// <summary>
    /// Switches the parent plate, so background, label and value appear and vanish together.
    /// </summary>
    public void ShowFPS(bool shown) => fpsText.transform.parent!.sceneObject.SetActive(shown);
    public void ShowGPUTime(bool shown) => gpuTimeText.transform.parent!.sceneObject.SetActive(shown);
    /// <summary>
    /// At zero or below, the counters are rewritten on each frame in which time advances.
    /// </summary>
    public void RefreshTime(float seconds) => refreshTime = seconds;
    public void ShowControllerStats(bool shown)
    {
        // Searches again on each call. Without a player motor the panel stays hidden even if it
        // was asked for.
        controller = SceneObject.FindAll<IPlayerMotor>().FirstOrDefault();
        controllerStats.Panel.sceneObject.SetActive(shown && controller is not null);
    }
    public void ShowAIControllerStats(IAgentStats? agent)
    {
        // Null hides the panel and makes Update skip the agent.
        aiController = agent;
        aiControllerStats.Panel.sceneObject.SetActive(agent is not null);
    }

    protected override void Update()
    {
        // The game's own clock advances in equal steps, whatever the display gets to see.
        float frameTime = Graphics.frameTime > 0 ? Graphics.frameTime : Time.unscaledDeltaTime;
        // Moves a tenth of the way to the latest frame time: from 0.020 a frame of 0.030 gives
        // 0.021. It starts at zero, so the first readings climb towards the real value.
        delta += (frameTime - delta) * 0.1f;
        // Unscaled time keeps the counters running while the console freezes the game.
        if (Time.unscaledTimeAsDouble > timer)
        {
            timer = Time.unscaledTimeAsDouble + refreshTime;
            // Taken from the latest frame alone and cut to a whole number, so 0.016 s shows 62.
            // The milliseconds below use the smoothed time, so the two need not agree.
            Write(fpsText, $"{(int)(1 / frameTime)}");
            Write(gpuTimeText, string.Create(CultureInfo.InvariantCulture, $"{delta * 1000:##.##}ms"));
        }
        if (controllerStats.Panel.sceneObject.activeSelf)
        {
            // The player may have switched controllers.
            if (controller is not Component { isActiveAndEnabled: true }) controller = SceneObject.FindAll<IPlayerMotor>().FirstOrDefault();
            // If no motor is found, the table keeps its last text.
            if (controller is not null) Write(controllerStats, StatsOf(controller));
        }
        // The reference can outlive the agent's component, so IsAlive is asked before its stats
        // are read. No replacement is searched for, and the last text stays.
        if (aiController is Component agent && agent.IsAlive()) Write(aiControllerStats, aiController.stats);
    }

    /// <summary>
    /// Builds a finished collection, because Write goes through it twice and both columns must show
    /// the same readings.
    /// </summary>
    private static IEnumerable<(string Property, string Value)> StatsOf(IPlayerMotor player) =>
    [
        ("Speed", Number($"{player.GetSpeed():0.0}")), ("Input", Number($"{player.MoveInput:0.0}")), ("Velocity", Number($"{player.GetVelocity():0.0}")),
        ("State", $"{player.GetState()}"),
        ("IsGrounded", $"{player.IsGrounded()}"), ("IsMoving", $"{player.IsMoving()}"), ("IsCrouched", $"{player.IsCrouched()}"),
    ];
    /// <summary>
    /// Taking a FormattableString delays the formatting until the invariant culture is applied, so
    /// 3.52 shows as 3.5 with a point on any system.
    /// </summary>
    private static string Number(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// A hidden label is left untouched and catches up at the next interval after it is shown.
    /// </summary>
    private static void Write(Text label, string text) { if (label.sceneObject.activeInHierarchy) label.text = text; }
    private static void Write((Plate Panel, Text Properties, Text Values) panel, IEnumerable<(string Property, string Value)> stats)
    {
        if (!panel.Panel.sceneObject.activeSelf) return;
        // Names and values are separate texts that line up only because both list the same entries
        // in the same order, one per line.
        panel.Properties.text = string.Join('\n', stats.Select(static line => line.Property));
        panel.Values.text = string.Join('\n', stats.Select(static line => ":" + line.Value));
    }
}
