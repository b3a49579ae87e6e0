using System.Globalization;
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime.CoreModules;

/// <summary>What someone whom the machine moves tells about himself: a name and a value on each line.</summary>
public interface IAgentStats { IEnumerable<(string Property, string Value)> stats { get; } }

/// <summary>Numbers over the picture: how fast it is drawn, and what a player or an opponent is doing. Each part is shown by itself.</summary>
public sealed class GameStatsAnalyst : Pattern.Singleton<GameStatsAnalyst>
{
    private const int OverEverything = 95000;
    private const float Smoothing = 0.1f;

    /// <summary>Seconds between two readings of the counters.</summary>
    public float refreshTime = 0.25f;
    private double timer;
    private float delta;
    private IWalker? controller;
    private IAgentStats? aiController;
    private Text fpsText = null!, gpuTimeText = null!;
    private (Plate Panel, Text Properties, Text Values) controllerStats, aiControllerStats;

    protected override void Awake()
    {
        base.Awake();
        Canvas canvas = Canvas.Make("Game Stats", OverEverything, transform);
        fpsText = Counter("FPS", 0, 104);
        gpuTimeText = Counter("GPU Time", 110, 130);
        (controllerStats, aiControllerStats) = (Panel("Controller", 0), Panel("AI Controller", 260));

        Text Counter(string name, float x, float width)
        {
            Plate plate = Ground(name).At(Corner.TopLeft, 6 + x, 4, width, 30);
            return Widgets.Label(plate.transform, "Count", "---", Style.Hint with { tabularDigits = true, align = TextAlign.Center }).Filling();
        }
        (Plate, Text, Text) Panel(string name, float y)
        {
            Plate plate = Ground(name).At(Corner.TopRight, 8, 8 + y, 420, 250);
            TextStyle style = Style.Hint with { anchor = TextAnchor.Top, richText = false };
            return (plate, Widgets.Label(plate.transform, "Properties", "", style, Style.Text2).Filling(12, 10, 230, 10),
                Widgets.Label(plate.transform, "Values", "", style).Filling(170, 10, 10, 10));
        }
        Plate Ground(string name)
        {
            Plate plate = Widgets.Add<Plate>(canvas.transform, name);
            (plate.raycastTarget, plate.color) = (false, Style.Ink9);
            plate.sceneObject.SetActive(false);
            return plate;
        }
    }

    public void ShowFPS(bool shown) => fpsText.transform.parent!.sceneObject.SetActive(shown);
    public void ShowGPUTime(bool shown) => gpuTimeText.transform.parent!.sceneObject.SetActive(shown);
    public void RefreshTime(float seconds) => refreshTime = seconds;
    public void ShowControllerStats(bool shown)
    {
        controller = SceneObject.FindAll<IWalker>().FirstOrDefault();
        controllerStats.Panel.sceneObject.SetActive(shown && controller is not null);
    }
    public void ShowAIControllerStats(IAgentStats? agent)
    {
        aiController = agent;
        aiControllerStats.Panel.sceneObject.SetActive(agent is not null);
    }

    protected override void Update()
    {
        delta += (Time.unscaledDeltaTime - delta) * Smoothing;
        if (Time.unscaledTimeAsDouble > timer)
        {
            timer = Time.unscaledTimeAsDouble + refreshTime;
            if (Graphics.picturesPerSecond > 0) Write(fpsText, $"{(int)Graphics.picturesPerSecond} FPS"); // not before there have been some
            Write(gpuTimeText, string.Create(CultureInfo.InvariantCulture, $"{Graphics.pictureMilliseconds:0.##}ms"));
        }
        if (controllerStats.Panel.sceneObject.activeSelf)
        {
            // the player has changed his skin
            if (controller is not Component { isActiveAndEnabled: true }) controller = SceneObject.FindAll<IWalker>().FirstOrDefault();
            if (controller is not null) Write(controllerStats, Of(controller));
        }
        if (aiController is Component agent && agent.IsAlive()) Write(aiControllerStats, aiController.stats);
    }

    private static IEnumerable<(string Property, string Value)> Of(IWalker player) =>
    [
        ("Speed", Number($"{player.GetSpeed():0.0}")), ("Input", Number($"{player.Wish:0.0}")), ("Velocity", Number($"{player.GetVelocity():0.0}")),
        ("State", $"{player.GetState()}"),
        ("IsGrounded", $"{player.IsGrounded()}"), ("IsMoving", $"{player.IsMoving()}"), ("IsCrouched", $"{player.IsCrouched()}"),
    ];
    private static string Number(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);

    private static void Write(Text label, string text) { if (label.sceneObject.activeInHierarchy) label.text = text; }
    private static void Write((Plate Panel, Text Properties, Text Values) panel, IEnumerable<(string Property, string Value)> stats)
    {
        if (!panel.Panel.sceneObject.activeSelf) return;
        panel.Properties.text = string.Join('\n', stats.Select(static line => line.Property));
        panel.Values.text = string.Join('\n', stats.Select(static line => line.Value));
    }
}
