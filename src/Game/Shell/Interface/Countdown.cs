using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Writes the time that is left to a moment, in its two largest units; "Finished" after it.</summary>
public sealed class Countdown : Component
{
    private Text text = null!;
    private DateTime? end;
    private (int Large, int Small) shown;

    /// <summary>Without an end nothing is written.</summary>
    public static void Show(Text text, DateTime? end)
    {
        Countdown counting = text.GetComponent<Countdown>() ?? text.sceneObject.AddComponent<Countdown>();
        (counting.text, counting.end, counting.shown) = (text, end, (-1, -1));
        text.text = "";
        counting.Update();
    }

    protected override void Update()
    {
        if (end is not { } target) return;
        TimeSpan left = target - Clock.UtcNow;
        (int, int, string) parts = left <= TimeSpan.Zero ? (0, 0, "") : left.Days > 0 ? (left.Days, left.Hours, "dh")
            : left.Hours > 0 ? (left.Hours, left.Minutes, "hm") : (left.Minutes, left.Seconds, "ms");
        if (shown == (parts.Item1, parts.Item2)) return;
        shown = (parts.Item1, parts.Item2);
        text.text = parts.Item3.Length == 0 ? "Finished" : $"{parts.Item1}{parts.Item3[0]} {parts.Item2}{parts.Item3[1]}";
    }
}
