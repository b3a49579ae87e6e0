using System.Globalization;
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime.CoreModules;

/// <summary>Debug values of an AI agent: one name and value per line.</summary>
public interface IAgentStats { IEnumerable<(string Property, string Value)> stats { get; } }

/// <summary>Debug overlay: frame rate, GPU time, and the state of the player or an AI agent. Each part is toggled separately.</summary>
public sealed class GameStatsAnalyst : Pattern.Singleton<GameStatsAnalyst>
{
    private const int SortingOrder = 95000;
    private const float LineHeight = 22, PanelWidth = 330, Gap = 6, Opacity = 0.6f;

    /// <summary>Seconds between counter updates.</summary>
    public float refreshTime = 0.25f;
    private double timer;
    private IPlayerMotor? controller;
    private IAgentStats? aiController;
    private Text fpsText = null!, gpuTimeText = null!;
    private (Plate Panel, Text Properties, Text Values) controllerStats, aiControllerStats;

    protected override void Awake()
    {
        base.Awake();
        Canvas canvas = Canvas.Make("Game Stats", SortingOrder, transform);
        TextStyle style = Style.Hint with { font = Font.FixedWidth, size = LineHeight / 1.2f, richText = false };
        fpsText = Counter("FPS", Gap, 110);
        gpuTimeText = Counter("GPU Time", 110 + 2 * Gap, 220);
        (controllerStats, aiControllerStats) = (Panel("Controller", PanelWidth + 2 * Gap), Panel("AI Controller", Gap));

        Text Counter(string name, float x, float width)
        {
            Plate plate = Background(name).At(Corner.TopLeft, x, Gap, width, LineHeight + Gap);
            Widgets.Label(plate.transform, "Label", name + ":", style).Filling(Gap, 0, Gap, 0);
            return Widgets.Label(plate.transform, "Count", "---", style with { align = TextAlign.Right }).Filling(Gap, 0, Gap, 0);
        }
        (Plate, Text, Text) Panel(string name, float fromRight)
        {
            Plate plate = Background(name).At(Corner.TopRight, fromRight, Gap, PanelWidth, LineHeight);
            TextStyle column = style with { anchor = TextAnchor.Top };
            return (plate, Widgets.Label(plate.transform, "Properties", "", column).Filling(Gap, Gap, Gap, Gap),
                Widgets.Label(plate.transform, "Values", "", column with { minScale = 0.6f }).Filling(PanelWidth * 0.4f, Gap, Gap, Gap));
        }
        Plate Background(string name)
        {
            Plate plate = Widgets.Add<Plate>(canvas.transform, name);
            (plate.raycastTarget, plate.color) = (false, Color.black.WithAlpha(Opacity));
            plate.sceneObject.SetActive(false);
            return plate;
        }
    }

    public void ShowFPS(bool shown) => fpsText.transform.parent!.sceneObject.SetActive(shown);
    public void ShowGPUTime(bool shown) => gpuTimeText.transform.parent!.sceneObject.SetActive(shown);
    public void RefreshTime(float seconds) => refreshTime = seconds;
    public void ShowControllerStats(bool shown)
    {
        controller = SceneObject.FindAll<IPlayerMotor>().FirstOrDefault();
        controllerStats.Panel.sceneObject.SetActive(shown && controller is not null);
    }
    public void ShowAIControllerStats(IAgentStats? agent)
    {
        aiController = agent;
        aiControllerStats.Panel.sceneObject.SetActive(agent is not null);
    }

    protected override void Update()
    {
        if (Time.unscaledTimeAsDouble > timer)
        {
            timer = Time.unscaledTimeAsDouble + refreshTime;
            if (Graphics.framesPerSecond > 0) Write(fpsText, $"{(int)Graphics.framesPerSecond}"); // 0 until frames have been measured
            Write(gpuTimeText, string.Create(CultureInfo.InvariantCulture, $"{Graphics.renderMilliseconds:##.##}ms"));
        }
        if (controllerStats.Panel.sceneObject.activeSelf)
        {
            // The player may have switched controllers.
            if (controller is not Component { isActiveAndEnabled: true }) controller = SceneObject.FindAll<IPlayerMotor>().FirstOrDefault();
            if (controller is not null) Write(controllerStats, StatsOf(controller));
        }
        if (aiController is Component agent && agent.IsAlive()) Write(aiControllerStats, aiController.stats);
    }

    private static IEnumerable<(string Property, string Value)> StatsOf(IPlayerMotor player) =>
    [
        ("Speed", Number($"{player.GetSpeed():0.0}")), ("Input", Number($"{player.MoveInput:0.0}")), ("Velocity", Number($"{player.GetVelocity():0.0}")),
        ("State", $"{player.GetState()}"),
        ("IsGrounded", $"{player.IsGrounded()}"), ("IsMoving", $"{player.IsMoving()}"), ("IsCrouched", $"{player.IsCrouched()}"),
    ];
    private static string Number(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);

    private static void Write(Text label, string text) { if (label.sceneObject.activeInHierarchy) label.text = text; }
    private static void Write((Plate Panel, Text Properties, Text Values) panel, IEnumerable<(string Property, string Value)> stats)
    {
        if (!panel.Panel.sceneObject.activeSelf) return;
        panel.Properties.text = string.Join('\n', stats.Select(static line => line.Property));
        panel.Values.text = string.Join('\n', stats.Select(static line => ":" + line.Value));
        panel.Panel.rectTransform.SetHeight(panel.Properties.preferredSize.Y + 2 * Gap);
    }
}
