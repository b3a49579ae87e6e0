using System.Diagnostics.CodeAnalysis;
using VantorFPSRuntime.CoreModules.Pattern;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>
/// The player's settings, with one file per section. Processors write their values before a section is saved; receivers are notified afterwards.
/// </summary>
public static class SettingsSystem
{
    public const string ConfigAddress = "Settings/Config";
    private const float SecondsToWrite = 0.5f;

    /// <summary>The values of saved sections, until their files are written.</summary>
    private static readonly Dictionary<string, OrderedDictionary<string, object>> unwritten = [];

    public static event Action<string>? OnLoadCallback, OnBeforeSaveCallback, OnSaveCallback;

    public static SettingsConfig Config { get; set; } = new JSONSettingsConfig();
    public static Dictionary<string, OrderedDictionary<string, object>> Buffer { get; } = [];

    static SettingsSystem() => SingletonReset.WhenStartingOver += static () =>
    {
        OnLoadCallback = OnBeforeSaveCallback = OnSaveCallback = null;
        Buffer.Clear();
    };

    /// <summary>Call once, before the first scene.</summary>
    public static void Initialize()
    {
        Config = Assets.Has(ConfigAddress) ? Assets.Load<SettingsConfig>(ConfigAddress) : new JSONSettingsConfig();
        World.Quitting += WriteFiles;
        LoadAll();
    }

    public static void LoadAll() { foreach (SettingsConfig.Section section in Config.sections) Load(section.name); }

    /// <summary>A corrupt file is renamed and its section reset; other sections are unaffected.</summary>
    public static void Load(string section)
    {
        if (!Array.Exists(Config.sections, known => known.name == section)) return;
        Buffer[section] = [];
        if (Config.GetSectionPath(section) is { } path)
            try
            {
                Config.Load(path, out OrderedDictionary<string, object> loaded);
                Buffer[section] = loaded;
            }
            catch (Exception e) when (e is FormatException or IOException or UnauthorizedAccessException)
            {
                Log.Warning($"The settings \"{section}\" can't be read and are reset: {e.Message}");
                try { File.Move(path, path + ".damaged", overwrite: true); } catch (Exception f) when (f is IOException or UnauthorizedAccessException) { }
            }
        OnLoadCallback?.Invoke(section);
    }

    public static void SaveAll() { foreach (SettingsConfig.Section section in Config.sections) Save(section.name); }

    /// <summary>Applies a section at once. Its file follows a moment later, or each step of a dragged slider would wait for the disk.</summary>
    public static void Save(string section)
    {
        if (!Buffer.ContainsKey(section)) return;
        OnBeforeSaveCallback?.Invoke(section);
        if (unwritten.Count == 0) WriteSoon().Forget("Writing the settings");
        unwritten[section] = new(Buffer[section]); // receivers take values out of the buffer
        OnSaveCallback?.Invoke(section);
    }

    private static async Task WriteSoon()
    {
        await Wait.RealSeconds(SecondsToWrite);
        WriteFiles();
    }

    private static void WriteFiles()
    {
        foreach ((string section, OrderedDictionary<string, object> values) in unwritten)
            if (Config.GetSectionPath(section) is { } path)
                try { Config.Save(path, values); }
                catch (Exception e) when (e is IOException or UnauthorizedAccessException)
                {
                    Log.Warning($"The settings \"{section}\" can't be saved: {e.Message}");
                }
        unwritten.Clear();
    }

    public static bool TryGetValue(string section, string guid, [NotNullWhen(true)] out object? value)
    {
        value = null;
        return Buffer.TryGetValue(section, out OrderedDictionary<string, object>? values) && values.TryGetValue(guid, out value);
    }
    public static void AddValue(string section, string guid, object value)
    {
        if (Buffer.TryGetValue(section, out OrderedDictionary<string, object>? values)) values[guid] = value;
    }
    public static void RemoveValue(string section, string guid)
    {
        if (Buffer.TryGetValue(section, out OrderedDictionary<string, object>? values)) values.Remove(guid);
    }
}
