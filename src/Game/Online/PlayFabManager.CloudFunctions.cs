using System.Text.Json.Nodes;
using Tolerance.Backend;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>Cloud function calls and item grants.</summary>
public sealed partial class PlayFabManager
{
    /// <summary>Read-only and housekeeping functions. These may give up without a response, because the next call has the same effect.</summary>
    private static readonly HashSet<string> Idempotent =
    [
        FunctionNames.ConsolidateWeeklyEventData, FunctionNames.ConsolidateWeeklyEventDataTest, FunctionNames.GetAppleStoreLink,
        FunctionNames.GetGooglePlayStoreLink, FunctionNames.GetTitleDataFromServer, FunctionNames.IncreaseGunItemCount,
        FunctionNames.IncreaseGunListItemCount, FunctionNames.MigrateReticle, FunctionNames.ReadDropTables, FunctionNames.ReadPlayerInventory,
        FunctionNames.SetItemCustomData, FunctionNames.SettleContest, FunctionNames.WeeklyEventEnds, FunctionNames.WeeklyEventEndsTest,
        FunctionNames.ReadRewardLedger,
    ];

    /// <summary>The service caches only the latest request id per function, so calls of one function are sent one at a time.</summary>
    private readonly Dictionary<string, Task> latestCalls = [];

    /// <summary>
    /// Calls a cloud function as the signed-in player. After a lost response it retries with the same request id, which the service deduplicates, so a failure
    /// means that nothing was charged or granted. Signing out cancels the call.
    /// </summary>
    public Task<CloudResult> ExecuteCloudScriptAsync(string name, JsonObject? arguments = null, bool playStreamEvent = false) =>
        CallFunction(name, arguments, playStreamEvent, mustArrive: false);

    /// <summary>Sends what the player can't resend, such as a duel win. Also retried after service errors.</summary>
    public Task<CloudResult> ReportResult(string name, JsonObject? arguments = null, bool playStreamEvent = false) =>
        CallFunction(name, arguments, playStreamEvent, mustArrive: true);

    private Task<CloudResult> CallFunction(string name, JsonObject? arguments, bool playStreamEvent, bool mustArrive)
    {
        if (session is null) return Task.FromResult(new CloudResult("Nobody is signed in"));
        arguments ??= [];
        arguments["playerID"] = playerPlayFabID;
        arguments["requestId"] = Guid.NewGuid().ToString("N");
        bool idempotent = Idempotent.Contains(name);
        int lostResponses = 0;
        Task<CloudResult> call = Call(after: latestCalls.GetValueOrDefault(name));
        if (!idempotent) latestCalls[name] = call;
        return call;

        async Task<CloudResult> Call(Task? after)
        {
            if (after is { IsCompleted: false }) await after;
            Reply<ExecuteCloudScriptResult> reply = await outbox.Retry(
                idempotent ? Pending.Read : Pending.Request, login => login.ExecuteCloudScript(name, arguments, playStreamEvent), IsFinal);
            if (!idempotent) diskIsFull = reply.Error?.Code == BackendErrorCode.OverLimit;
            var answer = new CloudResult(reply);
            if (!reply.Succeeded || answer.Refusal is RefusalCode.AlreadyPaid or RefusalCode.BalanceTooShort) Log.Warning($"{name} failed: {answer.Error}");
            else if (!answer.Succeeded) Log.Error($"{name} failed: {answer.Error}");
            return answer;
        }

        bool IsFinal(Reply<ExecuteCloudScriptResult> reply)
        {
            if (reply.Error is not { IsTransient: true } error) return true;
            if (error.Code == BackendErrorCode.ConnectionError) return ++lostResponses > 1 && idempotent;
            // An error after a lost response says nothing about the earlier attempt. A full disk does: a cached replay wouldn't have written.
            return !mustArrive && (lostResponses == 0 || idempotent || error.Code == BackendErrorCode.OverLimit);
        }
    }

    /// <summary>Requests items that the player is entitled to. Null if they were not granted.</summary>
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
        CloudResult answer = await ExecuteCloudScriptAsync(function, arguments, playStreamEvent: true);
        if (!answer.Succeeded)
        {
            Log.Info($"error {(answer.Refusal is null ? "ExecuteCloudScript API error: " : "")}{answer.Error}");
            return null;
        }
        List<CloudItemGrantResult>? granted = CloudItemGrantResult.ReadAll(answer.Result, out string? problem);
        if (granted is null) Log.Error($"{function}: {problem}");
        return granted;
    }

    internal static List<ItemInstance> ConvertGrantedItems(List<CloudItemGrantResult> granted) => granted.ConvertAll(item => new ItemInstance
    {
        ItemId = item.ItemId, ItemInstanceId = item.ItemInstanceId, ItemClass = item.ItemClass, CustomData = item.CustomData,
    });

    private static JsonArray Texts(IEnumerable<string> texts) => [.. texts.Select(text => JsonValue.Create(text))];
}
