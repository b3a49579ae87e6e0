/*
 * Turns the JSON answer of a grant function into a list of items, or into null plus a reason.
 * ReadAll checks the envelope first and passes a successful answer on to ReadResults, which can
 * also be called directly for an object without a success flag. Missing or mistyped members of an
 * item become empty or null instead of failing the whole grant.
 */
using System.Text.Json;

namespace Tolerance.Game.Online;

/// <summary>An item granted by a cloud function. It has custom data if the player already owned it.</summary>
public sealed record CloudItemGrantResult(string ItemId, string ItemInstanceId, string? ItemClass, Dictionary<string, string>? CustomData)
{
    /// <summary>Parses a grant function's result. Null, with the reason, if the grant failed.</summary>
    public static List<CloudItemGrantResult>? ReadAll(JsonElement? answer, out string? problem)
    {
        // The order of the cases matters: TryGetProperty throws on anything but an object, so the
        // kind is checked before "success" and "error" are looked up.
        problem = answer switch
        {
            null => "CloudScript returned null result",
            { ValueKind: not JsonValueKind.Object } other => "[PLAYFAB MANAGER] CloudScript parse error: an object was expected, not " + other.ValueKind,
            { } record when !IsTrue(record, "success") => record.TryGetProperty("error", out JsonElement error) ? error.ToString()
                : "Unknown CloudScript error",
            _ => null,
        };
        return problem is null ? ReadResults(answer!.Value, out problem) : null;
    }

    /// <summary>Parses an object's "ItemGrantResults".</summary>
    public static List<CloudItemGrantResult>? ReadResults(JsonElement record, out string? problem)
    {
        bool found = record.TryGetProperty("ItemGrantResults", out JsonElement list) && list.ValueKind == JsonValueKind.Array;
        problem = found ? null : "ItemGrantResults not found in CloudScript response";
        // Entries that are not objects are skipped: [{"ItemId":"a"}, 5] gives one item. An empty
        // array gives an empty list, not null.
        return found ? [.. list.EnumerateArray().Where(item => item.ValueKind == JsonValueKind.Object).Select(Read)] : null;
    }

    private static CloudItemGrantResult Read(JsonElement item) =>
        new(Text(item, nameof(ItemId)) ?? "", Text(item, nameof(ItemInstanceId)) ?? "", Text(item, nameof(ItemClass)), ReadData(item));

    private static Dictionary<string, string>? ReadData(JsonElement item)
    {
        if (!item.TryGetProperty(nameof(CustomData), out JsonElement data) || data.ValueKind == JsonValueKind.Null) return null;
        // All or nothing: {"a":"1","b":2} gives null and a warning, though the item itself is
        // kept.
        if (data.ValueKind == JsonValueKind.Object && data.EnumerateObject().All(entry => entry.Value.ValueKind == JsonValueKind.String))
            return data.EnumerateObject().ToDictionary(entry => entry.Name, entry => entry.Value.GetString()!);
        Log.Warning($"Failed to parse CustomData for item {Text(item, nameof(ItemId))}: it is not a map of strings");
        return null;
    }

    private static string? Text(JsonElement item, string name) =>
        item.TryGetProperty(name, out JsonElement value) && value.ValueKind == JsonValueKind.String ? value.GetString() : null;

    /// <summary>
    /// Only a JSON true counts; the string "true" or the number 1 does not.
    /// </summary>
    private static bool IsTrue(JsonElement record, string name) => record.TryGetProperty(name, out JsonElement value) && value.ValueKind == JsonValueKind.True;
}
