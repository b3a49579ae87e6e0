using System.Collections.Generic;
using VantorFPSRuntime.CoreModules;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>Which groups of options there are, and how each is kept in a file of its own.</summary>
public abstract class SettingsConfig : DataAsset
{
    public enum Directory { Persistent, Installed }

    public record struct Section(Directory directory, string name, string fileName, string relativePath, string fileExtension);

    public Section[] sections = DefalutSections();

    public static Section[] DefalutSections() =>
        [.. new[] { "General", "Video", "Audio", "Input" }.Select(static name =>
            new Section(Directory.Persistent, name, name.ToLowerInvariant(), "Config", "txt"))];

    public Section[] GetSections() => sections;
    public Section GetSection(int index) => sections[index];
    public int GetSectionCount() => sections.Length;

    /// <summary>Where a section lies, or null for a name that none has and for a game that may not write.</summary>
    public string? GetSectionPath(string name)
    {
        int index = Array.FindIndex(sections, section => section.name == name);
        if (index < 0 || !Preferences.areKept) return null;
        Section found = sections[index];
        string folder = Path.Combine(found.directory == Directory.Persistent ? Preferences.Folder : AppContext.BaseDirectory, found.relativePath);
        return Path.Combine(folder, $"{found.fileName}.{found.fileExtension}");
    }

    /// <summary>Replaces the file as a whole. Nothing is lost if that is cut short.</summary>
    public abstract void Save(string path, IReadOnlyDictionary<string, object> section);
    /// <summary>An empty section where there is no file. Throws <see cref="FormatException"/> for one that can't be understood.</summary>
    public abstract void Load(string path, out OrderedDictionary<string, object> section);
}
