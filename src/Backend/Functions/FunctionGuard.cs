using System.Text.Json.Nodes;
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>
/// What holds for every function. A "playerID" in the arguments must be the caller's own. And a client may ask again after a
/// lost answer: a call that carries a "requestId" is kept with its result; the same id sent again gets that result and changes
/// nothing. Only the last call of each function is remembered, and none that only read: that can simply be made again.
/// </summary>
internal static class FunctionGuard
{
    private const int LongestId = 64;

    public static CloudFunction Around(string name, CloudFunction function) => context =>
    {
        context.Arguments.Claims("playerID", context.Player);
        if (context.Arguments.OptionalText("requestId") is not { Length: > 0 and <= LongestId } id) return function(context);

        string key = "Answered:" + name;
        if (context.Player.ServerData[key] is { } kept && JsonNode.Parse(kept) is JsonArray answer && (string?)answer[0] == id)
            return answer[1]?.DeepClone();

        long before = context.Transaction.Database.RowsChanged;
        JsonNode? result = function(context);
        if (context.Transaction.Database.RowsChanged == before || context.Player.IsDeleted) return result;
        context.Player.ServerData.Write(key, new JsonArray(id, result?.DeepClone()).ToJsonString());
        return result;
    };
}
