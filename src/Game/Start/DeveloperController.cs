using Tolerance.Engine.UI;
using Console = VantorFPSRuntime.CoreModules.CommandLine.Console;

namespace Tolerance.Game;

/// <summary>The developer panel next to the console: a switch that unlocks everything. Absent for players.</summary>
public sealed class DeveloperController : Singleton<DeveloperController>
{
    private const int SecretPresses = 20;
    private const float SecretGap = 2;

    /// <summary>Visible while the console is open.</summary>
    public SceneObject inGameDebugConsole = null!;
    /// <summary>Unlocks every part, finish and reticle in the workshop.</summary>
    public Toggle debugModeToggle = null!;
    public Console console = null!;
    private int pressCount;
    private float lastPress = float.NegativeInfinity;

    protected override void Start()
    {
        inGameDebugConsole.SetActive(false);
        console.OnSwitchStateCallback += state => inGameDebugConsole.SetActive(state != Console.State.Close);
        debugModeToggle.onValueChanged.AddListener(on => GameManager.instance.debugMode = on);
    }

    /// <summary>Twenty clicks in quick succession toggle the console, for keyboards without the console key.</summary>
    public static void Press() { if (Exists) instance.CountPress(); }
    private void CountPress()
    {
        pressCount = Time.time - lastPress > SecretGap ? 1 : pressCount + 1;
        lastPress = Time.time;
        if (pressCount < SecretPresses) return;
        pressCount = 0;
        console.ToggleState(Console.State.OpenFull);
    }
}
