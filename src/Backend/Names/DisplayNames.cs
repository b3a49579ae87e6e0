namespace Tolerance.Backend;

/// <summary>Rules for the names that players go by.</summary>
public static class DisplayNames
{
    public const int Shortest = 3, Longest = 25;

    public static bool IsWellFormed(string name) =>
        name.Length is >= Shortest and <= Longest && name == name.Trim() && !name.Any(letter => char.GetUnicodeCategory(letter)
            is UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator);

    /// <summary>Two names with the same key are the same name: letter case makes no difference.</summary>
    internal static string Key(string name) => name.ToUpperInvariant();
}
