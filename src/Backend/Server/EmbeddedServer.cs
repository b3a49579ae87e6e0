using Microsoft.Data.Sqlite;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

/// <summary>
/// The in-process server: routes a request's path, ticket and body, and responds as the hosted service would. Not thread-safe, but several servers may share
/// one store.
/// </summary>
public sealed class EmbeddedServer : IDisposable
{
    private static readonly TimeSpan CatchUpPause = TimeSpan.FromMinutes(1), CopyPause = TimeSpan.FromMinutes(20),
        FirstCopyAfter = TimeSpan.FromMinutes(2);
    private readonly Dictionary<string, Func<DateTime, string?, byte[], TransportAnswer>> routes = [];
    private DateTime nextCatchUp = DateTime.MinValue;
    private DateTime? nextCopy;

    public EmbeddedServer(Store store, string titleId, Random chance, PlatformSignIns signIns)
    {
        Store = store;
        TitleId = titleId;
        Chance = chance;
        SignIns = signIns;

        Anyone(Operations.LoginWithCustomID, Logins.WithCustomId);
        Anyone(Operations.LoginWithGooglePlayGamesServices, Logins.WithGoogle);
        Anyone(Operations.LoginWithApple, Logins.WithApple);
        Changes(Operations.LinkGooglePlayGamesServicesAccount, Logins.LinkGoogle);
        Changes(Operations.LinkApple, Logins.LinkApple);
        Changes(Operations.UnlinkCustomID, Logins.UnlinkCustomId);
        Reads(Operations.GetAccountInfo, Accounts.Info);
        Reads(Operations.GetPlayerProfile, Accounts.Profile);
        Changes(Operations.UpdateUserTitleDisplayName, Accounts.Rename);
        Reads(Operations.AndroidDevicePushNotificationRegistration, Accounts.RegisterForPush);
        Reads(Operations.GetTitleData, DataOperations.TitleData);
        Reads(Operations.GetUserData, DataOperations.Read);
        Changes(Operations.UpdateUserData, DataOperations.Write);
        Reads(Operations.GetPlayerStatistics, BoardOperations.OwnValues);
        Changes(Operations.UpdatePlayerStatistics, BoardOperations.Post);
        Reads(Operations.GetLeaderboard, BoardOperations.Page);
        Reads(Operations.GetLeaderboardAroundPlayer, BoardOperations.Around);
        Reads(Operations.GetCatalogItems, Economy.Catalog);
        Reads(Operations.GetUserInventory, Economy.Inventory);
        Changes(Operations.PurchaseItem, Economy.Purchase);
        Changes(Operations.SubtractUserVirtualCurrency, Economy.Subtract);
        routes[Operations.ExecuteCloudScript.Path] = RunFunction;
    }

    public Store Store { get; }
    public string TitleId { get; }
    public Random Chance { get; }
    public PlatformSignIns SignIns { get; }

    /// <summary>Receives internal errors for the log. Called on the server's thread.</summary>
    public Action<string> Report { get; set; } = _ => { };

    /// <summary>Handles one request. Never throws, whatever the client sends.</summary>
    public TransportAnswer Handle(DateTime utcNow, string path, string? ticket, byte[] body)
    {
        try
        {
            return routes.TryGetValue(path, out var route)
                ? route(utcNow, ticket, body)
                : Answer.Refused(BackendErrorCode.InvalidRequest, "Unknown operation: " + path);
        }
        catch (Refusal refusal)
        {
            return Answer.Refused(refusal.Code, refusal.Message);
        }
        catch (JsonException fault)
        {
            return Answer.Refused(BackendErrorCode.InvalidJSONContent, fault.Message);
        }
        catch (Exception fault) when (IsDiskFull(fault))
        {
            Report("The disk is full: nothing can be saved");
            return Answer.Refused(BackendErrorCode.OverLimit, "The disk is full");
        }
        catch (Exception fault)
        {
            // A corrupt page or a bug in a rule must not take the server down.
            Report(fault.ToString());
            return Answer.Refused(BackendErrorCode.InternalServerError, fault.Message);
        }
    }

    /// <summary>Advances the simulation if it is due. Call between requests; true if more work is pending.</summary>
    public bool CatchUp(DateTime utcNow)
    {
        if (Store.Title.CatchUp is not { } step || (utcNow < nextCatchUp && utcNow >= nextCatchUp - CatchUpPause)) return false;
        // Aligned to the full minute, when rounds roll over, so a new round's leaderboard is never empty.
        nextCatchUp = utcNow.AddTicks(CatchUpPause.Ticks - utcNow.Ticks % CatchUpPause.Ticks);
        try
        {
            if (Store.Write(utcNow, transaction => step(transaction, Chance)))
            {
                nextCatchUp = utcNow;
                return true;
            }
            Store.Tidy();
            return false;
        }
        catch (Exception fault)
        {
            Report("The simulation update failed: " + fault);
            return false;
        }
    }

    /// <summary>Backs up the store periodically. Call when idle.</summary>
    public void KeepCopy(DateTime utcNow)
    {
        nextCopy ??= utcNow + FirstCopyAfter;       // not during the login
        if (utcNow < nextCopy && utcNow > nextCopy - CopyPause) return;
        nextCopy = utcNow + CopyPause;
        try { Store.Copy(); }
        catch (Exception fault) { Report("Backing up the saved data failed: " + fault.Message); }
    }

    public void Dispose() => Store.Dispose();

    private static bool IsDiskFull(Exception fault) =>
        fault is SqliteException { SqliteErrorCode: 13 } or IOException { HResult: 28 or unchecked((int)0x80070070) };

    private void Anyone<TRequest, TResult>(Operation<TRequest, TResult> operation, Func<Call, TRequest, TResult> work)
        where TRequest : LoginRequest =>
        routes[operation.Path] = (utcNow, _, body) =>
        {
            TRequest request = Parse(operation, body);
            Call.Require(request.TitleId == TitleId, BackendErrorCode.InvalidTitleId, "Wrong title id");
            return Finish(operation, Store.Write(utcNow, transaction => work(new Call(this, transaction, null), request)));
        };

    private void Reads<TRequest, TResult>(Operation<TRequest, TResult> operation, Func<Call, TRequest, TResult> work) =>
        routes[operation.Path] = (utcNow, ticket, body) =>
        {
            TRequest request = Parse(operation, body);
            return Finish(operation, Store.Read(utcNow, transaction => work(Open(transaction, ticket), request)));
        };

    private void Changes<TRequest, TResult>(Operation<TRequest, TResult> operation, Func<Call, TRequest, TResult> work) =>
        routes[operation.Path] = (utcNow, ticket, body) =>
        {
            TRequest request = Parse(operation, body);
            return Finish(operation, Store.Write(utcNow, transaction => work(Open(transaction, ticket), request)));
        };

    private TransportAnswer RunFunction(DateTime utcNow, string? ticket, byte[] body)
    {
        ExecuteCloudScriptRequest request = Parse(Operations.ExecuteCloudScript, body);
        string player = Store.Read(utcNow, transaction => Open(transaction, ticket).Player.Id);
        return Finish(Operations.ExecuteCloudScript,
            FunctionRunner.Run(Store, utcNow, Chance, player, request.FunctionName, request.FunctionParameter ?? default));
    }

    private Call Open(Transaction transaction, string? ticket) => new(this, transaction, Sessions.PlayerOf(transaction, ticket));

    private static TRequest Parse<TRequest, TResult>(Operation<TRequest, TResult> _, byte[] body) =>
        StrictJson.Read(body, Operation<TRequest, TResult>.RequestShape);

    private static TransportAnswer Finish<TRequest, TResult>(Operation<TRequest, TResult> _, TResult result) =>
        Answer.Success(result, Operation<TRequest, TResult>.ResultShape);
}
