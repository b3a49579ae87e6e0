#if DEBUG
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The developers' console. Twenty quick presses on a version number open it.</summary>
internal static class DeveloperScreen
{
    public static void Build()
    {
        var top = new SceneObject("Developer");
        var developer = top.AddComponent<DeveloperController>();
        Canvas canvas = Canvas.Make("Developer Canvas", Order.Toast + 1, top.transform);
        Plate console = Widgets.Panel(canvas.transform, "Console", 0).DownRight(0, 0, 0, 960); // away from the version numbers
        developer.inGameDebugConsole = console.sceneObject;
        developer.fpsText = Widgets.Label(console.transform, "Frame Rate", "", Style.Value).At(Corner.TopLeft, 24, 20, 200, 48);
        developer.trackFPS = true;
        developer.debugModeToggle = Widgets.Switch(console.transform, "Debug Mode").At(Corner.TopLeft, 250, 24, 76, 40);
        Widgets.Label(console.transform, "Debug Mode Label", "Everything unlocked", Style.Label).At(Corner.TopLeft, 342, 24, 260, 40);
        developer.rangeButton = Widgets.Button(console.transform, "Open Range", "Range").At(Corner.TopRight, 24, 14, 200, 60);
        developer.logText = Widgets.Label(console.transform, "Log", "", Style.Hint with { wrap = true, richText = false, anchor = TextAnchor.Bottom }, Style.Text2).Filling(24, 90, 24, 20);
    }
}
#endif
