/*
 * Maps each operation's path to a handler and turns whatever happens into a transport response.
 * The constructor fills the route table; Handle looks up the path, and the route parses the body,
 * opens a store transaction, authenticates the ticket except for logins, runs the handler and
 * wraps its result. Refusals and failures travel as exceptions up to Handle, which alone converts
 * them to error codes. Between requests the host calls CatchUp for simulation work and BackUpIfDue
 * for backups. Both keep their next due time in plain fields without locking, so calls must not
 * overlap.
 */
using Microsoft.Data.Sqlite;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

/// <summary>
/// The in-process server: routes a request's path, ticket and body, and responds as the hosted service would. Not thread-safe, but several servers may share
/// one store.
/// </summary>
public sealed class EmbeddedServer : IDisposable
{
    private static readonly TimeSpan CatchUpInterval = TimeSpan.FromMinutes(1), BackupInterval = TimeSpan.FromMinutes(20),
        FirstBackupDelay = TimeSpan.FromMinutes(2);
    /// <summary>
    /// Keyed by operation path. Each route takes the time, the session ticket and the raw body, so
    /// that operations of different request types fit one table.
    /// </summary>
    private readonly Dictionary<string, Func<DateTime, string?, byte[], TransportResponse>> routes = [];
    /// <summary>
    /// The minimum value makes the first CatchUp due at once. It also ends the comparison there
    /// before an interval is subtracted, which would underflow.
    /// </summary>
    private DateTime nextCatchUp = DateTime.MinValue;
    /// <summary>
    /// Null until the first BackUpIfDue call or a new player's setup gives it a time.
    /// </summary>
    private DateTime? nextBackup;

    public EmbeddedServer(Store store, string titleId, Random random, PlatformSignIns signIns)
    {
        Store = store;
        TitleId = titleId;
        Random = random;
        SignIns = signIns;

        MapLogin(Operations.LoginWithCustomID, Logins.WithCustomId);
        MapLogin(Operations.LoginWithGooglePlayGamesServices, Logins.WithGoogle);
        MapLogin(Operations.LoginWithApple, Logins.WithApple);
        MapWrite(Operations.LinkGooglePlayGamesServicesAccount, Logins.LinkGoogle);
        MapWrite(Operations.LinkApple, Logins.LinkApple);
        MapWrite(Operations.UnlinkCustomID, Logins.UnlinkCustomId);
        MapRead(Operations.GetAccountInfo, Accounts.Info);
        MapRead(Operations.GetPlayerProfile, Accounts.Profile);
        MapWrite(Operations.UpdateUserTitleDisplayName, Accounts.Rename);
        MapRead(Operations.AndroidDevicePushNotificationRegistration, Accounts.RegisterForPush);
        MapRead(Operations.GetTitleData, DataOperations.TitleData);
        MapRead(Operations.GetUserData, DataOperations.Read);
        MapWrite(Operations.UpdateUserData, DataOperations.Write);
        MapRead(Operations.GetPlayerStatistics, LeaderboardOperations.OwnValues);
        MapWrite(Operations.UpdatePlayerStatistics, LeaderboardOperations.Post);
        MapRead(Operations.GetLeaderboard, LeaderboardOperations.Page);
        MapRead(Operations.GetLeaderboardAroundPlayer, LeaderboardOperations.Around);
        MapRead(Operations.GetCatalogItems, Economy.Catalog);
        MapRead(Operations.GetUserInventory, Economy.Inventory);
        MapWrite(Operations.PurchaseItem, Economy.Purchase);
        MapWrite(Operations.SubtractUserVirtualCurrency, Economy.Subtract);
        // Mapped without a helper because the function runner receives the store itself rather
        // than an open transaction.
        routes[Operations.ExecuteCloudScript.Path] = RunFunction;
    }

    public Store Store { get; }
    public string TitleId { get; }
    public Random Random { get; }
    public PlatformSignIns SignIns { get; }

    /// <summary>Receives internal errors for the log. Called on the server's thread.</summary>
    public Action<string> LogError { get; set; } = _ => { };

    /// <summary>Handles one request. Never throws, whatever the client sends.</summary>
    public TransportResponse Handle(DateTime utcNow, string path, string? ticket, byte[] body)
    {
        try
        {
            return routes.TryGetValue(path, out var route)
                ? route(utcNow, ticket, body)
                : ResponseEnvelope.Refused(BackendErrorCode.InvalidRequest, "Unknown operation: " + path);
        }
        catch (RequestRefusedException refusal)
        {
            return ResponseEnvelope.Refused(refusal.Code, refusal.Message);
        }
        catch (JsonException exception)
        {
            // Must precede the general handler below, which would report malformed JSON as an
            // internal error.
            return ResponseEnvelope.Refused(BackendErrorCode.InvalidJSONContent, exception.Message);
        }
        catch (Exception exception) when (IsDiskFull(exception))
        {
            LogError("The disk is full: nothing can be saved");
            return ResponseEnvelope.Refused(BackendErrorCode.OverLimit, "The disk is full");
        }
        catch (Exception exception)
        {
            // A corrupt page or a bug in a rule must not take the server down.
            LogError(exception.ToString());
            return ResponseEnvelope.Refused(BackendErrorCode.InternalServerError, exception.Message);
        }
    }

    /// <summary>Advances the simulation if it is due. Call between requests; true if more work is pending.</summary>
    public bool CatchUp(DateTime utcNow)
    {
        // Also due when the clock is more than one interval before the planned time; otherwise a
        // clock set back would stop the simulation until the old time returned.
        if (Store.Title.CatchUp is not { } step || (utcNow < nextCatchUp && utcNow >= nextCatchUp - CatchUpInterval)) return false;
        // Aligned to the full minute, when rounds roll over, so a new round's leaderboard is never empty.
        nextCatchUp = utcNow.AddTicks(CatchUpInterval.Ticks - utcNow.Ticks % CatchUpInterval.Ticks);
        try
        {
            // At 12:00:20 the next time is already 12:01:00 here, so a step that throws is retried
            // then and not on every call.
            if (Store.Write(utcNow, transaction => step(transaction, Random)))
            {
                // More batches are pending, so the next call is due immediately instead of at the
                // next minute.
                nextCatchUp = utcNow;
                return true;
            }
            // Reached only once no work is pending, so a run of batches ends in one checkpoint.
            Store.Checkpoint();
            return false;
        }
        catch (Exception exception)
        {
            LogError("The simulation update failed: " + exception);
            return false;
        }
    }

    /// <summary>Backs up the store periodically. Call when idle.</summary>
    public void BackUpIfDue(DateTime utcNow)
    {
        nextBackup ??= utcNow + FirstBackupDelay; // not during the login
        // Skips only within the 20 minutes before the due time. A clock set further back than that
        // triggers a backup instead of postponing it.
        if (utcNow < nextBackup && utcNow > nextBackup - BackupInterval) return;
        // Set before the attempt, so a failed backup waits a full interval too.
        nextBackup = utcNow + BackupInterval;
        try { Store.BackUp(); }
        catch (Exception exception) { LogError("Backing up the saved data failed: " + exception.Message); }
    }

    /// <summary>
    /// The server disposes the store it was given, so nothing else may use that store afterwards.
    /// </summary>
    public void Dispose() => Store.Dispose();

    /// <summary>
    /// Covers SQLite's own code for a full database or disk, then the Unix and Windows codes of
    /// file operations. The Windows value exceeds the int range, hence the unchecked cast.
    /// </summary>
    private static bool IsDiskFull(Exception exception) =>
        exception is SqliteException { SqliteErrorCode: 13 } or IOException { HResult: 28 or unchecked((int)0x80070070) };

    /// <summary>
    /// Logins ignore the ticket and pass a null player, since the handler has yet to determine who
    /// is calling. The title is checked before the store is opened.
    /// </summary>
    private void MapLogin<TRequest, TResult>(Operation<TRequest, TResult> operation, Func<OperationContext, TRequest, TResult> handler)
        where TRequest : LoginRequest =>
        routes[operation.Path] = (utcNow, _, body) =>
        {
            TRequest request = Parse(operation, body);
            OperationContext.Require(request.TitleId == TitleId, BackendErrorCode.InvalidTitleId, "Wrong title id");
            return Finish(operation, Store.Write(utcNow, transaction => handler(new OperationContext(this, transaction, null), request)));
        };

    /// <summary>
    /// Authentication runs inside the same transaction as the handler, so both see the same state.
    /// Handlers mapped here must not change data; those that do belong in MapWrite.
    /// </summary>
    private void MapRead<TRequest, TResult>(Operation<TRequest, TResult> operation, Func<OperationContext, TRequest, TResult> handler) =>
        routes[operation.Path] = (utcNow, ticket, body) =>
        {
            TRequest request = Parse(operation, body);
            return Finish(operation, Store.Read(utcNow, transaction => handler(Authenticate(transaction, ticket), request)));
        };

    private void MapWrite<TRequest, TResult>(Operation<TRequest, TResult> operation, Func<OperationContext, TRequest, TResult> handler) =>
        routes[operation.Path] = (utcNow, ticket, body) =>
        {
            TRequest request = Parse(operation, body);
            return Finish(operation, Store.Write(utcNow, transaction => handler(Authenticate(transaction, ticket), request)));
        };

    private TransportResponse RunFunction(DateTime utcNow, string? ticket, byte[] body)
    {
        ExecuteCloudScriptRequest request = Parse(Operations.ExecuteCloudScript, body);
        // Makes the next BackUpIfDue call due at once, replacing any later time.
        if (request.FunctionName == FunctionNames.GrantNewPlayerSetup) nextBackup = utcNow; // no backup has this account yet
        // Only the id leaves this read transaction, because the player object belongs to it and
        // the runner works on the store separately.
        string player = Store.Read(utcNow, transaction => Authenticate(transaction, ticket).Player.Id);
        return Finish(Operations.ExecuteCloudScript,
            FunctionRunner.Run(Store, utcNow, Random, player, request.FunctionName, request.FunctionParameter ?? default));
    }

    private OperationContext Authenticate(Transaction transaction, string? ticket) => new(this, transaction, Sessions.PlayerOf(transaction, ticket));

    /// <summary>
    /// The operation parameter is unused at run time; it lets the compiler infer both type
    /// arguments.
    /// </summary>
    private static TRequest Parse<TRequest, TResult>(Operation<TRequest, TResult> _, byte[] body) =>
        StrictJson.Read(body, Operation<TRequest, TResult>.RequestTypeInfo);

    private static TransportResponse Finish<TRequest, TResult>(Operation<TRequest, TResult> _, TResult result) =>
        ResponseEnvelope.Success(result, Operation<TRequest, TResult>.ResultTypeInfo);
}
