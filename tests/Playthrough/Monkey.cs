using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Playthrough;

/// <summary>Monkey testing: seeded random clicks, drags and keys. Faults show as logged errors.</summary>
/// <param name="goesOn">Advances time and returns whether no error was logged.</param>
internal sealed class Monkey(ScriptedInput input, Func<float, bool> goesOn)
{
    /// <summary>These would leave the game.</summary>
    private static readonly string[] Forbidden = ["Quit", "Debug Button"];

    private static readonly KeyCode[] Keys = [KeyCode.Enter, KeyCode.Space, KeyCode.Tab, KeyCode.LeftArrow, KeyCode.RightArrow, KeyCode.A, KeyCode.B,
        KeyCode.D, KeyCode.E, KeyCode.I, KeyCode.N, KeyCode.Q, KeyCode.R, KeyCode.F1];
    /// <summary>This many attempts in a row without a reachable control count as a soft lock.</summary>
    private const int MaxIdleAttempts = 60;

    /// <summary>The last presses, for the failure message.</summary>
    public Queue<string> Steps { get; } = new();

    /// <returns>Whether there was always something to press.</returns>
    public bool Play(int presses, int seed)
    {
        int idleAttempts = 0;
        var random = new Random(seed);
        for (int i = 0; i < presses; i++)
        {
            Selectable[] controls = [.. FeedbackSheet.Reachable().Where(static control => !IsForbidden(control))];
            idleAttempts = controls.Length == 0 ? idleAttempts + 1 : 0;
            if (idleAttempts > MaxIdleAttempts) return false;
            double what = random.NextDouble();
            if (what < 0.12 || controls.Length == 0) Press("Escape", () => input.Key(KeyCode.Escape));
            else if (what < 0.2) { KeyCode key = Keys[random.Next(Keys.Length)]; Press(key.ToString(), () => input.Key(key, again: true)); }
            else if (what < 0.24) Press("drag", () => input.Drag(RandomPoint(random), RandomPoint(random)));
            else
            {
                Selectable control = controls[random.Next(controls.Length)];
                Vector2 at = PointerDispatcher.CenterOf(control.sceneObject);
                Press(control.name, () => { input.Tap(at); if (random.NextDouble() < 0.15) input.Tap(at); });
            }
            // Mostly press again at once; sometimes let the UI settle.
            if (!goesOn(random.NextDouble() < 0.75 ? 0.02f + 0.3f * random.NextSingle() : 2.5f)) return true;
        }
        return true;
    }

    public static bool IsForbidden(Selectable control) =>
        Array.Exists(Forbidden, name =>
            control.name.Contains(name, StringComparison.OrdinalIgnoreCase) || control.GetComponentInChildren<Text>()?.text == name);

    private void Press(string name, Action press)
    {
        Steps.Enqueue(name);
        if (Steps.Count > 25) Steps.Dequeue();
        press();
    }

    private static Vector2 RandomPoint(Random random) => new(random.Next(Screen.width), random.Next(Screen.height));
}
