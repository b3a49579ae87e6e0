/*
 * Holds settings as strings in one in-memory dictionary, which Open fills from a JSON file and
 * Save writes back. The typed getters and setters convert to and from those strings with the
 * invariant culture, so a file reads the same under any system language. Setters and deletions
 * touch memory only and set a flag that Save checks. Open comes first: it discards values set
 * before it, and without a path Save does nothing.
 */
using System.Globalization;
using System.Text.Json;

namespace Tolerance.Engine;

/// <summary>A local key-value store. A damaged file is renamed and the defaults are used. What can't be written now is written by a later save.</summary>
public static class Preferences
{
    private static Dictionary<string, string> values = [];
    private static string? file;
    private static bool changed, saveFailed;

    /// <summary>The game's save folder.</summary>
    public static string Folder => Path.GetDirectoryName(Path.GetFullPath(file ?? "preferences"))!;

    /// <summary>Whether a save folder is in use.</summary>
    public static bool isPersistent => file is not null;

    public static void Open(string path)
    {
        (file, values, changed, saveFailed) = (path, [], false, false);
        if (!File.Exists(path)) return;
        // A file holding just the JSON literal null deserializes to null, hence the fallback to an
        // empty dictionary.
        try { values = JsonSerializer.Deserialize(File.ReadAllText(path), PreferencesJson.Default.DictionaryStringString) ?? []; }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The preferences could not be read and were reset: {e.Message}");
            // An earlier .damaged copy is overwritten. If the move fails too, the game still
            // starts with empty values.
            try { File.Move(path, path + ".damaged", overwrite: true); } catch (Exception f) when (f is IOException or UnauthorizedAccessException) { }
        }
    }

    public static bool HasKey(string key) => values.ContainsKey(key);
    public static string GetString(string key) => values.GetValueOrDefault(key, "");
    /// <summary>
    /// A missing key and unparsable text both give the default: after SetFloat stores "1.5", GetInt
    /// with default 7 returns 7.
    /// </summary>
    public static int GetInt(string key, int defaultValue = 0) =>
        int.TryParse(values.GetValueOrDefault(key), CultureInfo.InvariantCulture, out int value) ? value : defaultValue;
    public static float GetFloat(string key, float defaultValue = 0) =>
        float.TryParse(values.GetValueOrDefault(key), CultureInfo.InvariantCulture, out float value) ? value : defaultValue;

    public static void SetString(string key, string value)
    {
        // Setting an equal value leaves the flag alone, so it causes no disk write.
        if (values.TryGetValue(key, out string? old) && old == value) return;
        values[key] = value;
        changed = true;
    }
    public static void SetInt(string key, int value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));
    public static void SetFloat(string key, float value) => SetString(key, value.ToString("R", CultureInfo.InvariantCulture));
    /// <summary>
    /// The compound assignment keeps an earlier unsaved change when the key is absent.
    /// </summary>
    public static void DeleteKey(string key) => changed |= values.Remove(key);
    public static void DeleteAll() { changed |= values.Count > 0; values.Clear(); }

    /// <summary>Saves any changes.</summary>
    public static void Save()
    {
        if (!changed || file is null) return;
        try
        {
            AtomicFile.Write(file, static stream => JsonSerializer.Serialize(stream, values, PreferencesJson.Default.DictionaryStringString));
            // Reached only if the write did not throw, so a failed save stays pending.
            changed = saveFailed = false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Warns once per run of failures; a successful save rearms it.
            if (!saveFailed) Log.Warning($"The preferences can't be saved at the moment: {e.Message}");
            saveFailed = true;
        }
    }

    /// <summary>Clears the values in memory; the file is untouched.</summary>
    internal static void Reset() => (file, values, changed, saveFailed) = (null, [], false, false);
}

[System.Text.Json.Serialization.JsonSerializable(typeof(Dictionary<string, string>))]
internal sealed partial class PreferencesJson : System.Text.Json.Serialization.JsonSerializerContext;
