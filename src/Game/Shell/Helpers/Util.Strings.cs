/*
 * Changes the case of identifiers with invariant rules, so results don't depend on the player's
 * language.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Tolerance.Game;

/// <summary>Case conversion for identifiers.</summary>
public static partial class Util
{
    /// <summary>"SOME_WORDS" as "Some Words".</summary>
    public static string ToPascalCase(string str) => CultureInfo.InvariantCulture.TextInfo.ToTitleCase(str.ToLowerInvariant().Replace('_', ' '));

    // The game doesn't call these: it only needs ToPascalCase.
    public static string FirstCharToUpper(string input)
    {
        ArgumentNullException.ThrowIfNull(input);
        if (input.Length == 0) throw new ArgumentException("input cannot be empty", nameof(input));
        return char.ToUpperInvariant(input[0]) + input[1..];
    }

    public static string ToCamelCase(string str)
    {
        // Dropping empty entries matters: FirstCharToUpper throws on an empty string, which
        // doubled separators would otherwise produce.
        string[] words = str.Split(['_', ' '], StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0) return "";
        // Lowers the first word's leading part and keeps the rest: "SomeWords" splits into "S",
        // "ome" and "Words", giving "someWords".
        string first = FirstWord().Replace(words[0], m => m.Groups[1].Value.ToLowerInvariant() + m.Groups[2].Value.ToLowerInvariant() + m.Groups[3].Value);
        // Later words keep their remaining letters, so "SOME_WORDS" becomes "someWORDS".
        return first + string.Concat(words.Skip(1).Select(FirstCharToUpper));
    }

    [GeneratedRegex(@"([A-Z])([A-Z]+|[a-z0-9]+)($|[A-Z]\w*)")]
    private static partial Regex FirstWord();
}
