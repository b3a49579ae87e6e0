namespace Tolerance.Backend;

/// <summary>Validation rules for display names.</summary>
public static class DisplayNames
{
    public const int MinLength = 3, MaxLength = 25;

    public static bool IsWellFormed(string name) =>
        name.Length is >= MinLength and <= MaxLength && name == name.Trim() && !name.Any(letter => char.GetUnicodeCategory(letter)
            is UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator);

    /// <summary>The case-insensitive key under which names must be unique.</summary>
    internal static string Key(string name) => name.ToUpperInvariant();
}
