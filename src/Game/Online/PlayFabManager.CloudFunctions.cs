using System.Text.Json.Nodes;
using Tolerance.Backend;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>How every part of the game calls the service's functions, and how it is granted items.</summary>
public sealed partial class PlayFabManager
{
    /// <summary>
    /// Calls a function for the player who is signed in. When the answer is lost it asks once more; the service knows the repeated
    /// call by its id, answers as before and does nothing twice.
    /// </summary>
    public async Task<CloudAnswer> ExecuteCloudScriptAsync(string name, JsonObject? arguments = null, bool playStreamEvent = false)
    {
        if (session is not { } login) return new CloudAnswer("Nobody is signed in");
        arguments ??= [];
        arguments["playerID"] = login.PlayFabId;
        arguments["requestId"] = Guid.NewGuid().ToString("N");
        Reply<ExecuteCloudScriptResult> reply = await login.ExecuteCloudScript(name, arguments, playStreamEvent);
        if (reply.Error?.Code == BackendErrorCode.ConnectionError) reply = await login.ExecuteCloudScript(name, arguments, playStreamEvent);
        // The service may have done it all the same.
        if (reply.Error?.Code == BackendErrorCode.ConnectionError) PlayerDataManager.instance.ReadLater();
        var answer = new CloudAnswer(reply);
        if (!answer.Succeeded) Log.Error($"{name} failed: {answer.Error}");
        return answer;
    }

    /// <summary>Asks for items the player is entitled to. Null if they were not granted.</summary>
    public Task<List<CloudItemGrantResult>?> GrantItemsViaCloud(string catalogVersion, params string[] itemIds) =>
        Grant(FunctionNames.GrantItemsToUser, new() { ["catalogVersion"] = catalogVersion, ["itemIds"] = Texts(itemIds) });

    /// <summary>Buys an item for cash ("CS") or gold ("GD"). Null if it was not bought.</summary>
    public Task<List<CloudItemGrantResult>?> GrantItemsViaCloud(string catalogVersion, string itemId, int price, string currency) =>
        Grant(FunctionNames.GrantItemsToUserNew, new()
        {
            ["catalogVersion"] = catalogVersion, ["itemIds"] = Texts([itemId]), ["price"] = price, ["currency"] = currency,
        });

    private async Task<List<CloudItemGrantResult>?> Grant(string function, JsonObject arguments)
    {
        CloudAnswer answer = await ExecuteCloudScriptAsync(function, arguments, playStreamEvent: true);
        if (!answer.Succeeded) return null;
        List<CloudItemGrantResult>? granted = CloudItemGrantResult.ReadAll(answer.Result, out string? problem);
        if (granted is null) Log.Error($"{function}: {problem}");
        return granted;
    }

    private static JsonArray Texts(IEnumerable<string> texts) => [.. texts.Select(text => JsonValue.Create(text))];
}
