using System.Globalization;
using System.Text;

namespace Tolerance.Backend.Server;

/// <summary>Rules for the names players see: 3 to 25 characters, nobody else's.</summary>
internal static class DisplayNames
{
    public static bool IsWellFormed(string name) =>
        name.Length is >= 3 and <= 25 && !name.Any(c => char.IsControl(c) || char.GetUnicodeCategory(c) is UnicodeCategory.Format or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator);

    /// <summary>Two names with the same key are the same name: letter case makes no difference.</summary>
    public static string Key(string name) => name.Normalize(NormalizationForm.FormKC).ToUpperInvariant();
}
