using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>
/// The second half of a double click, or of a double Enter or Space, only reaches the control that took the first half, and only if that has
/// been in reach ever since. So it never lands on a page or popup that the first half opened or uncovered, while repeated presses on one
/// control, and presses anywhere else, work at once.
/// </summary>
internal static class DoublePress
{
    private const float Seconds = 0.5f;
    /// <summary>How far the hand may slip between two clicks, in canvas units.</summary>
    private const float Slip = 12;

    private static double endsAt;
    /// <summary>The first half: a key, or none for a click at <see cref="position"/>.</summary>
    private static KeyCode key;
    private static Vector2 position;
    private static bool captured, interrupted;
    private static SceneObject? control;

    private static bool IsOpen => Time.unscaledTimeAsDouble < endsAt;

    /// <summary>Notes a click, and tells whether it is to be dropped.</summary>
    public static bool Swallows(Vector2 at)
    {
        // A captured mouse has no position: the click after it may be anywhere.
        bool repeats = key == KeyCode.None && (captured || Input.captureMouse || Vector2.Distance(at, position) <= Slip * Screen.height / 1080);
        return Swallows(repeats, KeyCode.None, at);
    }

    /// <summary>Notes a key press, and tells whether it is to be dropped.</summary>
    public static bool Swallows(KeyCode pressed) =>
        pressed is KeyCode.Enter or KeyCode.NumpadEnter or KeyCode.Space && Swallows(pressed == key, pressed, default);

    private static bool Swallows(bool repeats, KeyCode pressed, Vector2 at)
    {
        SceneObject? target = TargetOf(pressed, at);
        if (repeats && IsOpen && (interrupted || target != control || InputActions.Rebinding is not null)) return true;
        (endsAt, key, position, captured, control, interrupted) = (Time.unscaledTimeAsDouble + Seconds, pressed, at, Input.captureMouse, target, false);
        return false;
    }

    /// <summary>A control that was covered, hidden or disabled in between counts as a new one.</summary>
    public static void Watch()
    {
        if (IsOpen && !interrupted && control is not null) interrupted = TargetOf(key, position) != control;
    }

    /// <summary>The next press is a first one.</summary>
    public static void Reset() => (endsAt, control) = (0, null);

    private static SceneObject? TargetOf(KeyCode pressed, Vector2 at) =>
        pressed != KeyCode.None ? Focus.TargetOf(pressed)?.sceneObject : Input.captureMouse ? null : Pointers.ControlAt(at);
}
