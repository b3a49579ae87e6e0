using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Writes the time that is left to a moment, in its two largest units; "Finished" after it.</summary>
public sealed class Countdown : Component
{
    private Text text = null!;
    private DateTime? end;
    private string words = "";
    private TimeSpan urgent;
    private Color usual;
    [NotCloned] private Action? ended;
    private (int Large, int Small) shown;

    /// <summary>Without an end nothing is written.</summary>
    /// <param name="words">Stand before the time.</param>
    /// <param name="urgent">When less than this is left, the time is red.</param>
    /// <param name="ended">Runs once, when the moment comes.</param>
    public static void Show(Text text, DateTime? end, string words = "", TimeSpan urgent = default, Action? ended = null)
    {
        if (text.GetComponent<Countdown>() is not { } counting)
        {
            counting = text.sceneObject.AddComponent<Countdown>();
            counting.usual = text.color;
        }
        (counting.text, counting.end, counting.words, counting.urgent, counting.shown) = (text, end, words, urgent, (-1, -1));
        text.text = "";
        counting.ended = end > Clock.UtcNow ? ended : null;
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
        bool over = parts.Item3.Length == 0;
        text.text = over ? "Finished" : $"{words}{parts.Item1}{parts.Item3[0]} {parts.Item2}{parts.Item3[1]}";
        if (urgent > TimeSpan.Zero) text.color = !over && left < urgent ? Style.Loss : usual;
        if (!over || ended is not { } call) return;
        ended = null;
        call();
    }
}
