/*
 * Splits script lines into words and turns single words into screen points, numbers, mouse buttons
 * and time spans. Words comes first; the other methods take its results. Numbers are read in the
 * invariant culture, so a script means the same on every machine. The Try methods return false on
 * text of another form, while Point, Number, Count and Button throw.
 */
using System.Globalization;
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Playthrough;

/// <summary>Parses a script line and its arguments.</summary>
internal static class ScriptParser
{
    /// <summary>"640,360" in window pixels, or the middle of a named element.</summary>
    public static Vector2 Point(string text) => TryPixels(text, out Vector2 point) ? point
        : ScriptedInput.Find(text) is { } element ? PointerDispatcher.CenterOf(element.sceneObject) : throw new ArgumentException($"\"{text}\" is not visible");

    public static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
    public static int Count(string text) => int.Parse(text, CultureInfo.InvariantCulture);
    public static bool TryPixels(string text, out Vector2 point)
    {
        point = default;
        string[] parts = text.Split(',');
        if (parts.Length != 2 || !float.TryParse(parts[0], CultureInfo.InvariantCulture, out float x)
            || !float.TryParse(parts[1], CultureInfo.InvariantCulture, out float y)) return false;
        // Scripts count y from the top and the engine from the bottom: on a screen 720 high,
        // "10,20" becomes (10, 700).
        point = new(x, Screen.height - y);
        return true;
    }

    /// <summary>The optional mouse button argument; left by default.</summary>
    public static int Button(List<string> words) =>
        words.ElementAtOrDefault(2) switch { null or "left" => 0, "right" => 1, "middle" => 2, var other =>
        throw new ArgumentException($"There is no button \"{other}\"") };

    public static bool TryTime(string text, out TimeSpan time)
    {
        time = default;
        // The last character is the unit and all before it the number, so "1.5h" gives 90 minutes.
        // A lone "s" has no number and is refused.
        if (text.Length < 2 || !double.TryParse(text.AsSpan(0, text.Length - 1), CultureInfo.InvariantCulture, out double number)) return false;
        switch (text[^1])
        {
            case 's': time = TimeSpan.FromSeconds(number); return true;
            case 'm': time = TimeSpan.FromMinutes(number); return true;
            case 'h': time = TimeSpan.FromHours(number); return true;
            case 'd': time = TimeSpan.FromDays(number); return true;
            default: return false;
        }
    }

    /// <summary>Splits a line at spaces, keeping quoted text together.</summary>
    public static List<string> Words(string line)
    {
        var words = new List<string>();
        // Pieces at odd indices lay between quotes. The line: click "Play Now" right, splits into
        // click, Play Now and right, and only the middle piece keeps its space. An empty pair of
        // quotes still yields an empty word.
        string[] parts = line.Split('"');
        for (int i = 0; i < parts.Length; i++)
            if (i % 2 == 1) words.Add(parts[i]);
            else words.AddRange(parts[i].Split(' ', StringSplitOptions.RemoveEmptyEntries));
        return words;
    }
}
