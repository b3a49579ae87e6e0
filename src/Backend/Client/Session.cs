using System.Text.Json.Nodes;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend;

/// <summary>
/// One login: who plays, and every operation that needs to know. It is a value to keep, hand on and put back; forgetting it is
/// all there is to logging out. A ticket that has run out is replaced by logging in once more the same way, where that is possible.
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

    /// <summary>How an expired ticket is replaced; null from it means that there is no way. It changes when the account is linked.</summary>
    public Func<Task<Reply<Session>?>> LogInAgain { private get; set; }

    /// <summary>The ticket has expired and the service has refused a new one.</summary>
    public bool HasLapsed { get; private set; }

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

    /// <summary>Without keys, all of it.</summary>
    public Task<Reply<GetTitleDataResult>> GetTitleData(params string[] keys) =>
        Call(Operations.GetTitleData, new() { Keys = keys.Length == 0 ? null : [.. keys] });

    /// <summary>The caller's own data, or of another player what is public. Without keys, all of it.</summary>
    public Task<Reply<GetUserDataResult>> GetUserData(string? playerId = null, params string[] keys) =>
        Call(Operations.GetUserData, new() { PlayFabId = playerId, Keys = keys.Length == 0 ? null : [.. keys] });

    /// <summary>Writes up to ten keys as a whole; null removes one. They are private unless the write says otherwise, each time.</summary>
    public Task<Reply<UpdateUserDataResult>> UpdateUserData(Dictionary<string, string?> data, UserDataPermission permission = UserDataPermission.Private) =>
        Call(Operations.UpdateUserData, new() { Data = data, Permission = permission });

    public Task<Reply<GetPlayerStatisticsResult>> GetPlayerStatistics(params string[] names) =>
        Call(Operations.GetPlayerStatistics, new() { StatisticNames = names.Length == 0 ? null : [.. names] });

    public Task<Reply<EmptyResult>> UpdatePlayerStatistics(params (string Name, int Value)[] values) =>
        Call(Operations.UpdatePlayerStatistics, new()
        {
            Statistics = [.. values.Select(value => new StatisticUpdate { StatisticName = value.Name, Value = value.Value })],
        });

    /// <param name="version">The round that the value belongs to; null for whichever runs.</param>
    public Task<Reply<EmptyResult>> UpdatePlayerStatistics(string name, int value, int? version) =>
        Call(Operations.UpdatePlayerStatistics, new() { Statistics = [new() { StatisticName = name, Value = value, Version = (uint?)version }] });

    /// <summary>Rows from a position on. A version asks for that round, none for the one that runs.</summary>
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
        if (reply.Error is not { SessionEnded: true }) return reply;
        if (used == ticket)
        {
            if (renewal is null or { IsCompleted: true }) renewal = Renew();
            // Several may wait for one renewal. One that got no answer says nothing about the session.
            if (await renewal is { Error: { IsTransient: true } error }) return new(error);
            if (HasLapsed) return reply;
        }
        return await client.Call(operation, request, ticket);
    }

    private async Task<Reply<Session>?> Renew()
    {
        Reply<Session>? login = await LogInAgain();
        if (login?.Result is { } fresh && fresh.PlayFabId == PlayFabId) (ticket, HasLapsed) = (fresh.ticket, false);
        else if (login?.Error is not { IsTransient: true }) HasLapsed = true;
        return login;
    }
}
