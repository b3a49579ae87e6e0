using VantorFPSRuntime.CoreModules;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>The settings sections, and how each is stored in its own file.</summary>
public abstract class SettingsConfig : DataAsset
{
    public enum Directory { Persistent, Installed }

    public record struct Section(Directory directory, string name, string fileName, string relativePath, string fileExtension);

    public Section[] sections = DefalutSections();

    public static Section[] DefalutSections() =>
        [.. new[] { "General", "Video", "Audio", "Input" }.Select(static name =>
            new Section(Directory.Persistent, name, name.ToLowerInvariant(), "Config", "txt"))];

    public Section GetSection(int index) => sections[index];

    /// <summary>A section's file path; null for an unknown section, or when preferences aren't persisted.</summary>
    public string? GetSectionPath(string name)
    {
        int index = Array.FindIndex(sections, section => section.name == name);
        if (index < 0 || !Preferences.isPersistent) return null;
        Section found = sections[index];
        string folder = Path.Combine(found.directory == Directory.Persistent ? Preferences.Folder : AppContext.BaseDirectory, found.relativePath);
        return Path.Combine(folder, $"{found.fileName}.{found.fileExtension}");
    }

    /// <summary>Replaces the file atomically.</summary>
    public abstract void Save(string path, IReadOnlyDictionary<string, object> section);
    /// <summary>A missing file gives an empty section. Throws <see cref="FormatException"/> for a malformed one.</summary>
    public abstract void Load(string path, out OrderedDictionary<string, object> section);

    public Section[] GetSections() => sections;
    public int GetSectionCount() => sections.Length;
}
