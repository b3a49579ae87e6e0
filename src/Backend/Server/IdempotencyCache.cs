using System.Text.Json.Nodes;

namespace Tolerance.Backend.Server;

/// <summary>
/// Makes retries idempotent: a call's result is stored under its request id, and a repeat gets that result without running again. Only the latest call of each
/// function is cached; calls that wrote nothing are safe to rerun and are not cached.
/// </summary>
internal static class IdempotencyCache
{
    private const int MaxIdLength = 64;

    public static JsonNode? Once(Player player, string call, string? id, Func<JsonNode?> work)
    {
        if (id is not { Length: > 0 and <= MaxIdLength }) return work();

        string key = "Answered:" + call;
        if (player.ServerData[key] is { } cached && JsonNode.Parse(cached) is JsonArray answer && (string?)answer[0] == id) return answer[1]?.DeepClone();

        long before = player.Database.RowsChanged;
        JsonNode? result = work();
        if (player.Database.RowsChanged == before || player.IsDeleted) return result;
        player.ServerData.Write(key, new JsonArray(id, result?.DeepClone()).ToJsonString());
        return result;
    }
}
