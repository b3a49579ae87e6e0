using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Console = VantorFPSRuntime.CoreModules.CommandLine.Console;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The developer console and its panel.</summary>
public static class DeveloperScreen
{
    /// <summary>Whether the console answers to its key: in debug builds, or when enabled on the command line.</summary>
    public static bool IsEnabled { get; set; }
#if DEBUG
        = true;
#endif

    private const int OverTheConsole = 90001;

    internal static void Build(GameManager game)
    {
        var developer = new SceneObject("Developer").AddComponent<DeveloperController>();
        developer.enableInGameDebug = IsEnabled;
        SceneObject tools = developer.inGameDebugConsole = new SceneObject("Debug Tools", developer.transform);
        tools.SetActive(false);
        Console console = developer.console = new SceneObject("Console", tools.transform).AddComponent<Console>();
        (console.windowColor, console.foregroundColor, console.inputColor, console.errorColor) =
            (Style.Ink9.WithAlpha(0.94f), Style.Text2, Style.Signal, Style.Loss);
        (console.fontSizeRatio, console.lockMapNames) = (54, ["Player", "Pages"]);
        Plate panel = Widgets.Add<Plate>(Canvas.Make("Developer Canvas", OverTheConsole, tools.transform).transform, "Switches")
            .At(Corner.Bottom, 0, 12, 720, 64); // even the full console leaves the bottom free
        panel.color = Style.Ink7;
        developer.panel = panel.sceneObject;
        panel.sceneObject.SetActive(false);
        game.debugModeToggle = Widgets.Switch(panel.transform, "Debug Mode").At(Corner.Left, 16, 0, 76, 40);
        Widgets.Label(panel.transform, "Debug Mode Label", "Everything unlocked", Style.Label).At(Corner.Left, 108, 0, 260, 40);
        developer.playFabButton = Widgets.Button(panel.transform, "Service Button", "Service").At(Corner.Left, 390, 0, 170, 48);
        developer.fpsText = Widgets.Label(panel.transform, "Frame Rate", "", Style.Label with { align = TextAlign.Right }).At(Corner.Right, 16, 0, 120, 40);
    }
}
