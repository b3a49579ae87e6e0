using Microsoft.Data.Sqlite;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

/// <summary>
/// The game's service in the process: takes an operation's path, ticket and body, and answers as the hosted service would.
/// It is used by one thread at a time; several servers may share one store.
/// </summary>
public sealed class EmbeddedServer : IDisposable
{
    private static readonly TimeSpan CatchUpPause = TimeSpan.FromMinutes(1), CopyPause = TimeSpan.FromMinutes(20), FirstCopyAfter = TimeSpan.FromMinutes(2);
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

    /// <summary>Told of faults that the player's answer does not explain. It is called on the server's thread.</summary>
    public Action<string> Report { get; set; } = _ => { };

    /// <summary>Answers one operation. Nothing a client sends makes this throw.</summary>
    public TransportAnswer Handle(DateTime utcNow, string path, string? ticket, byte[] body)
    {
        try
        {
            return routes.TryGetValue(path, out var route)
                ? route(utcNow, ticket, body)
                : Answer.Refused(BackendErrorCode.InvalidRequest, "No operation stands at " + path);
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
            // A damaged page, a mistake in a rule: the player's next try must find a server that still runs.
            Report(fault.ToString());
            return Answer.Refused(BackendErrorCode.InternalServerError, fault.Message);
        }
    }

    /// <summary>Moves the simulated world on when its time has come. To be called between operations; true if more is due at once.</summary>
    public bool CatchUp(DateTime utcNow)
    {
        if (Store.Title.CatchUp is not { } step || (utcNow < nextCatchUp && utcNow >= nextCatchUp - CatchUpPause)) return false;
        // On the full minute, which is when rounds turn: a new round never stands empty.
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
            Report("The simulated world stands still: " + fault);
            return false;
        }
    }

    /// <summary>Copies the store from time to time. To be called when nobody asks for anything.</summary>
    public void KeepCopy(DateTime utcNow)
    {
        nextCopy ??= utcNow + FirstCopyAfter;       // not while the player signs in
        if (utcNow < nextCopy && utcNow > nextCopy - CopyPause) return;
        nextCopy = utcNow + CopyPause;
        try { Store.Copy(); }
        catch (Exception fault) { Report("No copy of the saved data could be made: " + fault.Message); }
    }

    public void Dispose() => Store.Dispose();

    private static bool IsDiskFull(Exception fault) =>
        fault is SqliteException { SqliteErrorCode: 13 } or IOException { HResult: 28 or unchecked((int)0x80070070) };

    private void Anyone<TRequest, TResult>(Operation<TRequest, TResult> operation, Func<Call, TRequest, TResult> work) where TRequest : LoginRequest =>
        routes[operation.Path] = (utcNow, _, body) =>
        {
            TRequest request = Parse(operation, body);
            Call.Require(request.TitleId == TitleId, BackendErrorCode.InvalidTitleId, "This service serves another title");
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
