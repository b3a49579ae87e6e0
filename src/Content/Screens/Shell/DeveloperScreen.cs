using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Console = VantorFPSRuntime.CoreModules.CommandLine.Console;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The developer console: present in debug builds, or when enabled on the command line.</summary>
public static class DeveloperScreen
{
    /// <summary>Whether the first scene creates the console.</summary>
    public static bool IsEnabled { get; set; }
#if DEBUG
        = true;
#endif

    private const int OverTheConsole = 90001;

    internal static void Build()
    {
        var top = new SceneObject("Developer");
        var developer = top.AddComponent<DeveloperController>();
        Console console = developer.console = new SceneObject("Console", top.transform).AddComponent<Console>();
        (console.windowColor, console.foregroundColor, console.inputColor, console.errorColor) =
            (Style.Ink9.WithAlpha(0.94f), Style.Text2, Style.Signal, Style.Loss);
        (console.fontSizeRatio, console.lockMapNames) = (54, ["Player", "Pages"]);
        Plate panel = Widgets.Add<Plate>(Canvas.Make("Developer Canvas", OverTheConsole, top.transform).transform, "Switches")
            .At(Corner.Top, 0, 12, 380, 64);
        panel.color = Style.Ink7;
        developer.inGameDebugConsole = panel.sceneObject;
        developer.debugModeToggle = Widgets.Switch(panel.transform, "Debug Mode").At(Corner.Left, 16, 0, 76, 40);
        Widgets.Label(panel.transform, "Debug Mode Label", "Everything unlocked", Style.Label).At(Corner.Left, 108, 0, 260, 40);
    }
}
