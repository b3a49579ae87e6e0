namespace Tolerance.Backend.Server;

/// <summary>An argument is missing or invalid. The call is refused and rolled back.</summary>
public sealed class ArgumentRefusedException(string message) : Exception(message);

/// <summary>A cloud function's untrusted arguments. The accessors throw on missing or invalid values.</summary>
public readonly struct Arguments(JsonElement json)
{
    public string Text(string name) => Find(name) is { ValueKind: JsonValueKind.String } value ? value.GetString()! : throw Refused(name);

    public string? OptionalText(string name) => Find(name) is { ValueKind: JsonValueKind.String } value ? value.GetString() : null;

    /// <summary>An integer within inclusive bounds.</summary>
    public int Number(string name, int min = 0, int max = int.MaxValue) =>
        Find(name) is { ValueKind: JsonValueKind.Number } value && value.TryGetInt32(out int number) && number >= min && number <= max
            ? number : throw Refused(name);

    public List<string> Texts(string name, int max = 100)
    {
        if (Find(name) is not { ValueKind: JsonValueKind.Array } list || list.GetArrayLength() > max) throw Refused(name);
        return list.EnumerateArray().Select(entry => entry.ValueKind == JsonValueKind.String ? entry.GetString()! : throw Refused(name)).ToList();
    }

    /// <summary>An object of integers, none below the minimum.</summary>
    public Dictionary<string, int> Numbers(string name, int min)
    {
        if (Find(name) is not { ValueKind: JsonValueKind.Object } map) throw Refused(name);
        var inner = new Arguments(map);
        var numbers = new Dictionary<string, int>();
        foreach (JsonProperty entry in map.EnumerateObject()) numbers[entry.Name] = inner.Number(entry.Name, min);
        return numbers;
    }

    /// <summary>Refuses the call if the argument is another player's id. It may be absent, since the session identifies the caller.</summary>
    public void RequireCaller(string name, Player caller)
    {
        if (Find(name) is { ValueKind: not JsonValueKind.Null } value && !(value.ValueKind == JsonValueKind.String && value.ValueEquals(caller.Id)))
            throw Refused(name);
    }

    private JsonElement? Find(string name) =>
        json.ValueKind == JsonValueKind.Object && json.TryGetProperty(name, out JsonElement value) ? value : null;

    private static ArgumentRefusedException Refused(string name) => new($"The argument \"{name}\" is missing or invalid");
}
