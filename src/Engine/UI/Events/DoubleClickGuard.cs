using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>
/// Drops the second half of a double click, Enter or Space unless it hits the same control as the first and that control has stayed reachable. So it never
/// lands on a page or popup that the first half opened or uncovered, while repeated presses on one control, and presses elsewhere, work at once. Hammering
/// counts as one double click until it pauses: nobody buys what comes up under a button that took too long.
/// </summary>
internal static class DoubleClickGuard
{
    private const float Seconds = 0.5f, HammeringSeconds = 0.3f;
    /// <summary>How far the pointer may move between the two clicks, in canvas units.</summary>
    private const float MaxPointerDrift = 12;

    private static double endsAt;
    /// <summary>The first press: a key, or None for a click at <see cref="position"/>.</summary>
    private static KeyCode key;
    private static Vector2 position;
    private static bool captured, interrupted;
    private static SceneObject? control;

    private static bool IsOpen => Time.unscaledTimeAsDouble < endsAt;

    /// <summary>Records a click and returns whether to drop it.</summary>
    public static bool Suppresses(Vector2 at)
    {
        // A captured mouse has no position: the click after it may be anywhere.
        bool repeats = key == KeyCode.None && (captured || Input.captureMouse || Vector2.Distance(at, position) <= MaxPointerDrift * Screen.height / 1080);
        return Suppresses(repeats, KeyCode.None, at);
    }

    /// <summary>Records a key press and returns whether to drop it.</summary>
    public static bool Suppresses(KeyCode pressed) =>
        pressed is KeyCode.Enter or KeyCode.NumpadEnter or KeyCode.Space && Suppresses(pressed == key, pressed, default);

    private static bool Suppresses(bool repeats, KeyCode pressed, Vector2 at)
    {
        SceneObject? target = TargetOf(pressed, at);
        if (repeats && IsOpen && (interrupted || target != control || InputActions.Rebinding is not null))
        {
            // Shots are exempt: they may follow a click on "resume" at any rate.
            if (!Input.captureMouse) endsAt = Math.Max(endsAt, Time.unscaledTimeAsDouble + HammeringSeconds);
            return true;
        }
        (endsAt, key, position, captured, control, interrupted) = (Time.unscaledTimeAsDouble + Seconds, pressed, at, Input.captureMouse, target, false);
        return false;
    }

    /// <summary>A control that was covered, hidden or disabled in between counts as a new one.</summary>
    public static void Update()
    {
        if (IsOpen && !interrupted && control is not null) interrupted = TargetOf(key, position) != control;
    }

    /// <summary>Forgets the last press.</summary>
    public static void Reset() => (endsAt, control) = (0, null);

    private static SceneObject? TargetOf(KeyCode pressed, Vector2 at) =>
        pressed != KeyCode.None ? Focus.TargetOf(pressed)?.sceneObject : Input.captureMouse ? null : PointerDispatcher.ControlAt(at);
}
