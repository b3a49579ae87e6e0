namespace Tolerance.Backend;

/// <summary>Validation rules for display names.</summary>
public static class DisplayNames
{
    public const int Shortest = 3, Longest = 25;

    public static bool IsWellFormed(string name) =>
        name.Length is >= Shortest and <= Longest && name == name.Trim() && !name.Any(letter => char.GetUnicodeCategory(letter)
            is UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator);

    /// <summary>The case-insensitive key under which names must be unique.</summary>
    internal static string Key(string name) => name.ToUpperInvariant();
}
