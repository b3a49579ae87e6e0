namespace Tolerance.Backend.Server;

/// <summary>Rules for the names players see: 3 to 25 characters, nobody else's.</summary>
internal static class DisplayNames
{
    /// <summary>Two names with the same key are the same name: letter case makes no difference.</summary>
    public static string Key(string name) => name.Normalize(System.Text.NormalizationForm.FormKC).ToUpperInvariant();
}
