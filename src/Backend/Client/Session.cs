using System.Text.Json.Nodes;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend;

/// <summary>
/// A logged-in player and all authenticated operations. There is no logout call: just drop the object. An expired ticket is renewed by repeating the original
/// login, where possible.
/// </summary>
public sealed class Session
{
    private readonly BackendClient client;
    private string ticket;
    private Task<Reply<Session>?>? renewal;

    internal Session(BackendClient client, LoginResult login, Func<Task<Reply<Session>?>> logInAgain)
    {
        LogInAgain = logInAgain;
        this.client = client;
        ticket = login.SessionTicket;
        PlayFabId = login.PlayFabId;
        NewlyCreated = login.NewlyCreated;
    }

    public string PlayFabId { get; }
    public bool NewlyCreated { get; }

    /// <summary>Renews an expired ticket; returns null if it can't. Replaced when the account is linked.</summary>
    public Func<Task<Reply<Session>?>> LogInAgain { private get; set; }

    /// <summary>The service has refused a new ticket for an expired one, or has deleted the account.</summary>
    public bool HasExpired { get; private set; }

    public Task<Reply<EmptyResult>> LinkGooglePlayGamesServicesAccount(string serverAuthCode) =>
        Call(Operations.LinkGooglePlayGamesServicesAccount, new() { ServerAuthCode = serverAuthCode, ForceLink = false });

    public Task<Reply<EmptyResult>> LinkApple(string identityToken) =>
        Call(Operations.LinkApple, new() { IdentityToken = identityToken, ForceLink = false });

    public Task<Reply<EmptyResult>> UnlinkCustomID(string customId) => Call(Operations.UnlinkCustomID, new() { CustomId = customId });

    public Task<Reply<GetAccountInfoResult>> GetAccountInfo(string? playerId = null) =>
        Call(Operations.GetAccountInfo, new() { PlayFabId = playerId });

    public Task<Reply<GetPlayerProfileResult>> GetPlayerProfile(string? playerId = null) =>
        Call(Operations.GetPlayerProfile, new() { PlayFabId = playerId });

    public Task<Reply<UpdateUserTitleDisplayNameResult>> UpdateUserTitleDisplayName(string name) =>
        Call(Operations.UpdateUserTitleDisplayName, new() { DisplayName = name });

    public Task<Reply<EmptyResult>> AndroidDevicePushNotificationRegistration(PushRegistrationRequest request) =>
        Call(Operations.AndroidDevicePushNotificationRegistration, request);

    /// <summary>No keys means all keys.</summary>
    public Task<Reply<GetTitleDataResult>> GetTitleData(params string[] keys) =>
        Call(Operations.GetTitleData, new() { Keys = keys.Length == 0 ? null : [.. keys] });

    /// <summary>The caller's own data, or another player's public data. No keys means all keys.</summary>
    public Task<Reply<GetUserDataResult>> GetUserData(string? playerId = null, params string[] keys) =>
        Call(Operations.GetUserData, new() { PlayFabId = playerId, Keys = keys.Length == 0 ? null : [.. keys] });

    /// <summary>Writes up to ten keys atomically; a null value removes its key. Every write resets the keys' permission.</summary>
    public Task<Reply<UpdateUserDataResult>> UpdateUserData(Dictionary<string, string?> data, UserDataPermission permission = UserDataPermission.Private) =>
        Call(Operations.UpdateUserData, new() { Data = data, Permission = permission });

    public Task<Reply<GetPlayerStatisticsResult>> GetPlayerStatistics(params string[] names) =>
        Call(Operations.GetPlayerStatistics, new() { StatisticNames = names.Length == 0 ? null : [.. names] });

    public Task<Reply<EmptyResult>> UpdatePlayerStatistics(params (string Name, int Value)[] values) =>
        Call(Operations.UpdatePlayerStatistics, new()
        {
            Statistics = [.. values.Select(value => new StatisticUpdate { StatisticName = value.Name, Value = value.Value })],
        });

    /// <param name="version">The round that the value belongs to; null for the current one.</param>
    public Task<Reply<EmptyResult>> UpdatePlayerStatistics(string name, int value, int? version) =>
        Call(Operations.UpdatePlayerStatistics, new() { Statistics = [new() { StatisticName = name, Value = value, Version = (uint?)version }] });

    /// <summary>A page of a leaderboard. The version selects a round; null means the current one.</summary>
    public Task<Reply<GetLeaderboardResult>> GetLeaderboard(string statistic, int start, int rows, int? version = null) =>
        Call(Operations.GetLeaderboard, new()
        {
            StatisticName = statistic, StartPosition = start, MaxResultsCount = rows, Version = version, UseSpecificVersion = version is null ? null : true,
        });

    public Task<Reply<GetLeaderboardResult>> GetLeaderboardAroundPlayer(string statistic, int rows, string? playerId = null, int? version = null) =>
        Call(Operations.GetLeaderboardAroundPlayer, new()
        {
            StatisticName = statistic, PlayFabId = playerId, MaxResultsCount = rows, Version = version, UseSpecificVersion = version is null ? null : true,
        });

    public Task<Reply<GetCatalogItemsResult>> GetCatalogItems(string? catalog = null) =>
        Call(Operations.GetCatalogItems, new() { CatalogVersion = catalog });

    public Task<Reply<GetUserInventoryResult>> GetUserInventory() => Call(Operations.GetUserInventory, new());

    public Task<Reply<PurchaseItemResult>> PurchaseItem(string itemId, int price, string currency, string? catalog = null) =>
        Call(Operations.PurchaseItem, new() { ItemId = itemId, Price = price, VirtualCurrency = currency, CatalogVersion = catalog });

    public Task<Reply<ModifyUserVirtualCurrencyResult>> SubtractUserVirtualCurrency(string code, int amount) =>
        Call(Operations.SubtractUserVirtualCurrency, new() { VirtualCurrency = code, Amount = amount });

    public Task<Reply<ExecuteCloudScriptResult>> ExecuteCloudScript(string function, JsonNode? argument = null, bool playStreamEvent = false) =>
        Call(Operations.ExecuteCloudScript, new()
        {
            FunctionName = function,
            FunctionParameter = argument is null ? null : System.Text.Json.JsonSerializer.SerializeToElement(argument, WireJson.Default.JsonNode),
            GeneratePlayStreamEvent = playStreamEvent ? true : null,
        });

    private async Task<Reply<TResult>> Call<TRequest, TResult>(Operation<TRequest, TResult> operation, TRequest request) where TResult : class
    {
        string used = ticket;
        Reply<TResult> reply = await client.Call(operation, request, used);
        HasExpired |= reply.Error is { Code: BackendErrorCode.AccountDeleted };
        if (reply.Error is not { SessionEnded: true }) return reply;
        if (used == ticket)
        {
            if (renewal is null or { IsCompleted: true }) renewal = Renew();
            // Concurrent calls share one renewal. A transient failure doesn't mean that the session has expired.
            if (await renewal is { Error: { IsTransient: true } error }) return new(error);
            if (HasExpired) return reply;
        }
        return await client.Call(operation, request, ticket);
    }

    private async Task<Reply<Session>?> Renew()
    {
        Reply<Session>? login = await LogInAgain();
        if (login?.Result is { } fresh && fresh.PlayFabId == PlayFabId) (ticket, HasExpired) = (fresh.ticket, false);
        else if (login?.Error is not { IsTransient: true }) HasExpired = true;
        return login;
    }
}
