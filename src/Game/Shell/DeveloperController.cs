/*
 * Measures the frame rate and toggles the debug console. Update computes fps each frame and the
 * routine begun in Start copies it to the label, so the text changes less often than the number.
 * PressSecretly counts presses separately.
 */
using System.Collections;
using System.Globalization;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>What developers see: the frame rate and the console. Players don't meet it.</summary>
public sealed class DeveloperController : Singleton<DeveloperController>
{
    private const float ReadSeconds = 0.16f;
    private const int SecretPresses = 20;
    private const float SecretGap = 2;

    public bool trackFPS, enableInGameDebug;
    public Text? fpsText;
    public SceneObject? inGameDebugConsole;
    private int fps, pressCount;
    private float lastPress = float.NegativeInfinity;

    protected override void Start()
    {
        inGameDebugConsole?.SetActive(enableInGameDebug);
        fpsText?.SetActive(trackFPS);
        // Checked only here, so turning trackFPS on later starts no display.
        if (trackFPS && fpsText is not null) StartRoutine(ShowFrameRate());
    }
    /// <summary>
    /// A zero frame time is skipped, leaving the previous reading in place of a division by zero.
    /// </summary>
    protected override void Update() { if (trackFPS && Time.unscaledDeltaTime > 0) fps = (int)(1 / Time.unscaledDeltaTime); }

    /// <summary>Twenty presses without a long pause open or close the console.</summary>
    public void PressSecretly()
    {
        // A gap above 2 seconds makes this press number 1 of a new series; the infinite initial
        // gap does the same for the first.
        pressCount = Time.time - lastPress > SecretGap ? 1 : pressCount + 1;
        lastPress = Time.time;
        if (pressCount < SecretPresses) return;
        pressCount = 0;
        inGameDebugConsole?.SetActive(!inGameDebugConsole.activeSelf);
    }

    private IEnumerator ShowFrameRate()
    {
        var wait = new WaitSeconds(ReadSeconds);
        while (true)
        {
            fpsText!.text = fps.ToString(CultureInfo.InvariantCulture) + " FPS";
            yield return wait;
        }
    }
}
