using Tolerance.Engine.UI;
using Console = VantorFPSRuntime.CoreModules.CommandLine.Console;

namespace Tolerance.Game;

/// <summary>What developers have beside their console: a switch that unlocks everything. Players don't meet it.</summary>
public sealed class DeveloperController : Singleton<DeveloperController>
{
    private const int SecretPresses = 20;
    private const float SecretGap = 2;

    /// <summary>Seen while the console is open.</summary>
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

    /// <summary>Twenty presses without a long pause open or close the console, for those who have no such key.</summary>
    public static void Press() { if (Exists) instance.PressSecretly(); }
    private void PressSecretly()
    {
        pressCount = Time.time - lastPress > SecretGap ? 1 : pressCount + 1;
        lastPress = Time.time;
        if (pressCount < SecretPresses) return;
        pressCount = 0;
        console.ToggleState(Console.State.OpenFull);
    }
}
