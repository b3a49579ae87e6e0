using System.Text.Json.Nodes;

namespace Tolerance.Backend.Server;

/// <summary>
/// A client may ask again after a lost answer. A call that carries an id is kept with its result; the same id sent again gets that
/// result and changes nothing. Only the last call of each name is remembered, and none that changed nothing: that can simply be
/// made again.
/// </summary>
internal static class RepeatedCalls
{
    private const int LongestId = 64;

    public static JsonNode? Once(Player player, string call, string? id, Func<JsonNode?> work)
    {
        if (id is not { Length: > 0 and <= LongestId }) return work();

        string key = "Answered:" + call;
        if (player.ServerData[key] is { } kept && JsonNode.Parse(kept) is JsonArray answer && (string?)answer[0] == id) return answer[1]?.DeepClone();

        long before = player.Database.RowsChanged;
        JsonNode? result = work();
        if (player.Database.RowsChanged == before || player.IsDeleted) return result;
        player.ServerData.Write(key, new JsonArray(id, result?.DeepClone()).ToJsonString());
        return result;
    }
}
