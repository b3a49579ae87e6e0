using System.Collections;
using System.Collections.Concurrent;
using System.Globalization;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>What developers see: the frame rate, the log and a few switches. Players don't meet it.</summary>
public sealed class DeveloperController : Singleton<DeveloperController>
{
    private const float ReadSeconds = 0.16f;
    private const int SecretPresses = 20, MostLines = 40;
    private const float SecretGap = 2;

    public bool trackFPS, enableInGameDebug;
    public Text fpsText = null!, logText = null!;
    public SceneObject inGameDebugConsole = null!;
    /// <summary>Unlocks every part, finish and reticle in the workshop.</summary>
    public Toggle debugModeToggle = null!;
    public Button rangeButton = null!;
    /// <summary>Whatever thread a line comes from, it is shown in the next frame.</summary>
    private readonly ConcurrentQueue<string> lines = new();
    private int fps, pressCount;
    private float lastPress = float.NegativeInfinity;

    protected override void OnEnable() => Log.Written += Keep;
    protected override void OnDisable() => Log.Written -= Keep;
    protected override void Start()
    {
        inGameDebugConsole.SetActive(enableInGameDebug);
        fpsText.SetActive(trackFPS);
        if (trackFPS) StartRoutine(ShowFrameRate());
        debugModeToggle.onValueChanged.AddListener(on => GameManager.instance.debugMode = on);
        rangeButton.onClick.AddListener(() => Scenes.Load(Place.Practice.SceneName()).Forget("Opening the range"));
    }

    protected override void Update()
    {
        if (trackFPS && Time.unscaledDeltaTime > 0) fps = (int)(1 / Time.unscaledDeltaTime);
        if (inGameDebugConsole.activeSelf && !lines.IsEmpty) logText.text = string.Join('\n', lines);
    }

    private void Keep(LogLevel level, string line)
    {
        lines.Enqueue($"{level}: {line}");
        while (lines.Count > MostLines) lines.TryDequeue(out _);
    }

    /// <summary>Twenty presses without a long pause open or close the console.</summary>
    public static void Press() { if (Exists) instance.PressSecretly(); }
    private void PressSecretly()
    {
        pressCount = Time.time - lastPress > SecretGap ? 1 : pressCount + 1;
        lastPress = Time.time;
        if (pressCount < SecretPresses) return;
        pressCount = 0;
        inGameDebugConsole.SetActive(!inGameDebugConsole.activeSelf);
    }

    private IEnumerator ShowFrameRate()
    {
        var wait = new WaitSeconds(ReadSeconds);
        while (true)
        {
            if (inGameDebugConsole.activeSelf) fpsText.text = fps.ToString(CultureInfo.InvariantCulture) + " FPS";
            yield return wait;
        }
    }
}
