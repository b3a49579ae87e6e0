/*
 * Stores a section as a single JSON line in which each value carries its type name, so that
 * loading returns the same type that was saved. Save builds the text with Write, passes it through
 * OnCompressedJson and hands the bytes to AtomicFile. Load takes the first line back through
 * OnReadJson and Read, and reports malformed content as FormatException.
 */
using System.Globalization;
using System.Text;
using System.Text.Json;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>Stores a section as one line: {"IDENTIFIER":{"$content":0.75,"$type":"System.Single"}}</summary>
public class JSONSettingsConfig : SettingsConfig
{
    private const string Content = "$content", Kind = "$type";

    public override void Save(string path, IReadOnlyDictionary<string, object> section)
    {
        // An empty section writes nothing, so a file that already exists keeps its content.
        if (section.Count == 0) return;
        AtomicFile.Write(path, stream => stream.Write(Encoding.UTF8.GetBytes(OnCompressedJson(Write(section)) + "\n")));
    }

    public override void Load(string path, out OrderedDictionary<string, object> section)
    {
        section = [];
        if (!File.Exists(path) || File.ReadLines(path).FirstOrDefault() is not { Length: > 0 } line) return;
        try
        {
            using JsonDocument document = JsonDocument.Parse(OnReadJson(line));
            // Assigning by key lets a repeated name overwrite the earlier value, where Add would
            // throw.
            foreach (JsonProperty setting in document.RootElement.EnumerateObject()) section[setting.Name] = Read(setting.Value);
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException or KeyNotFoundException) { throw new FormatException(e.Message, e); }
    }

    /// <summary>Hooks for encoding and decoding the JSON line, for example to obfuscate it.</summary>
    protected virtual string OnCompressedJson(string json) => json;
    /// <summary>
    /// Must undo OnCompressedJson exactly. Only the first line of the file reaches it, so the
    /// encoded text can't contain a line break.
    /// </summary>
    protected virtual string OnReadJson(string line) => line;

    private static string Write(IReadOnlyDictionary<string, object> section)
    {
        using var text = new MemoryStream();
        // The writer buffers its output, so it is disposed before the stream is read below;
        // otherwise the text would be cut short.
        using (var json = new Utf8JsonWriter(text))
        {
            json.WriteStartObject();
            foreach ((string identifier, object value) in section)
            {
                json.WriteStartObject(identifier);
                json.WritePropertyName(Content);
                switch (value)
                {
                    case string words: json.WriteStringValue(words); break;
                    case bool flag: json.WriteBooleanValue(flag); break;
                    case int number: json.WriteNumberValue(number); break;
                    // Written raw because WriteNumberValue would drop the decimal point of a whole
                    // number: 1 is stored as 1.0.
                    case float number: json.WriteRawValue(FormatFloat(number)); break;
                    default: throw new NotSupportedException($"A setting can't be a {value.GetType()}");
                }
                // Read switches on this name, so a new value type needs a case in both methods.
                json.WriteString(Kind, value.GetType().FullName);
                json.WriteEndObject();
            }
            json.WriteEndObject();
        }
        return Encoding.UTF8.GetString(text.ToArray());
    }

    /// <summary>Seven significant digits, always with a decimal point or an exponent.</summary>
    private static string FormatFloat(float number)
    {
        // JSON has no NaN or infinity, so these become 0.
        string text = (float.IsFinite(number) ? number : 0).ToString("G7", CultureInfo.InvariantCulture);
        // Gives 0.75 for 0.75, 85.0 for 85 and 1.677722E+07 for 16777216, which already has an
        // exponent.
        return text.AsSpan().ContainsAny('.', 'E') ? text : text + ".0";
    }

    private static object Read(JsonElement setting)
    {
        // A missing property throws KeyNotFoundException, which Load turns into FormatException.
        JsonElement value = setting.GetProperty(Content);
        return setting.GetProperty(Kind).GetString() switch
        {
            "System.String" => value.GetString() ?? "",
            "System.Single" => value.GetSingle(),
            "System.Int32" => value.GetInt32(),
            "System.Boolean" => value.GetBoolean(),
            var other => throw new FormatException($"Unknown setting type {other}"),
        };
    }
}
