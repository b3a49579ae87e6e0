using System.Collections;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;
using Console = VantorFPSRuntime.CoreModules.CommandLine.Console;

namespace Tolerance.Game;

/// <summary>The developer console, and beside it a panel with the debug mode, the service overlay and the frame rate.</summary>
public sealed class DeveloperController : Singleton<DeveloperController>
{
    private const int SecretPresses = 20;
    private const float SecretGap = 2, FpsSeconds = 0.16f;

    /// <summary>Whether the console answers to its key from the start. Otherwise the hidden buttons bring it up first.</summary>
    public bool enableInGameDebug;
    public bool trackFPS = true;
    public int fps;
    public Text fpsText = null!;
    /// <summary>The console with its panel.</summary>
    public SceneObject inGameDebugConsole = null!;
    public Console console = null!;
    /// <summary>Visible while the console is open.</summary>
    public SceneObject panel = null!;
    public Button playFabButton = null!;
    private int pressCount;
    private float lastPress = float.NegativeInfinity;

    protected override void Start()
    {
        inGameDebugConsole.SetActive(enableInGameDebug);
        console.OnSwitchStateCallback += state => panel.SetActive(state != Console.State.Close);
        playFabButton.onClick.AddListener(() =>
        {
            UIManager.instance.UpdateTimeUI(Clock.UtcNow);
            PlayFabManager.instance.ToggleCanvas();
        });
        fpsText.SetActive(trackFPS);
        if (trackFPS) StartRoutine(WriteFps());
    }

    protected override void Update() => fps = (int)Graphics.framesPerSecond;

    private IEnumerator WriteFps()
    {
        for (var pause = new WaitRealSeconds(FpsSeconds); ; )
        {
            if (fpsText.sceneObject.activeInHierarchy) fpsText.text = $"{fps} FPS";
            yield return pause;
        }
    }

    /// <summary>Twenty clicks in quick succession show or hide the console, in every build.</summary>
    public static void Press() { if (Exists) instance.CountPress(); }
    private void CountPress()
    {
        pressCount = Time.time - lastPress > SecretGap ? 1 : pressCount + 1;
        lastPress = Time.time;
        if (pressCount < SecretPresses) return;
        pressCount = 0;
        inGameDebugConsole.SetActive(!inGameDebugConsole.activeSelf);
        if (inGameDebugConsole.activeSelf) console.SwitchState(Console.State.OpenFull);
    }
}
