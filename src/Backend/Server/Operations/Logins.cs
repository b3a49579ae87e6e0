/*
 * Maps outside identities (a custom id, or a platform account) to players through the identities
 * table, where a row holds kind, subject, player and label. The sign-in methods reduce their
 * credential to a subject and pass it to SignIn, which finds or creates the player and opens a
 * session. The link methods redeem a credential the same way but attach it to the player who is
 * already signed in. Owner answers who holds an identity, and frees those of deleted accounts on
 * the way.
 */
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

/// <summary>Sign-in and identity linking.</summary>
internal static class Logins
{
    /// <summary>
    /// Stored in the kind column, so changing a value would cut existing rows off from their
    /// players.
    /// </summary>
    private const string Custom = "custom", Google = "google", Apple = "apple";

    public static LoginResult WithCustomId(OperationContext call, LoginWithCustomIDRequest request)
    {
        OperationContext.Require(request.CustomId is { Length: > 0 and <= 100 }, BackendErrorCode.InvalidParams, "CustomId must have 1 to 100 characters");
        // The custom id is stored as a hash, which UnlinkCustomId must compute in the same way to
        // find the row. It has no label.
        return SignIn(call, Custom, Sessions.Hash(request.CustomId), null, request.CreateAccount == true);
    }

    public static LoginResult WithGoogle(OperationContext call, LoginWithGooglePlayGamesServicesRequest request)
    {
        // Redeeming uses up a single-use code in memory, outside the database transaction. If
        // SignIn then refuses, for instance because CreateAccount is not set, the rollback does
        // not bring the code back.
        PlatformIdentity identity = RedeemGoogle(call, request.ServerAuthCode);
        return SignIn(call, Google, identity.Subject, identity.Name, request.CreateAccount == true);
    }

    public static LoginResult WithApple(OperationContext call, LoginWithAppleRequest request)
    {
        PlatformIdentity identity = RedeemApple(call, request.IdentityToken);
        return SignIn(call, Apple, identity.Subject, identity.Name, request.CreateAccount == true);
    }

    public static EmptyResult LinkGoogle(OperationContext call, LinkGooglePlayGamesServicesAccountRequest request) =>
        Link(call, Google, RedeemGoogle(call, request.ServerAuthCode), request.ForceLink == true, BackendErrorCode.LinkedAccountAlreadyClaimed);

    public static EmptyResult LinkApple(OperationContext call, LinkAppleRequest request) =>
        Link(call, Apple, RedeemApple(call, request.IdentityToken), request.ForceLink == true, BackendErrorCode.LinkedIdentifierAlreadyClaimed);

    public static EmptyResult UnlinkCustomId(OperationContext call, UnlinkCustomIDRequest request)
    {
        OperationContext.Require(!string.IsNullOrEmpty(request.CustomId), BackendErrorCode.InvalidParams, "CustomId is missing");
        // The player condition keeps a caller from unlinking someone else's custom id: no row
        // matches, and the call is refused as not linked.
        int removed = call.Transaction.Database.Run("DELETE FROM identities WHERE kind = ?1 AND subject = ?2 AND player = ?3",
            Custom, Sessions.Hash(request.CustomId!), call.Player.Id);
        OperationContext.Require(removed == 1, BackendErrorCode.CustomIdNotLinked, "The custom id is not linked to this account");
        return new EmptyResult();
    }

    /// <summary>The player's linked identity on a platform, or null.</summary>
    public static (string Subject, string? Name)? Linked(Player player, bool google) =>
        player.Database.Row("SELECT subject, label FROM identities WHERE player = ?1 AND kind = ?2",
            row => ((string, string?)?)(row.GetString(0), row.IsDBNull(1) ? null : row.GetString(1)), player.Id, google ? Google : Apple);

    /// <summary>
    /// An unknown identity leads to a new account only if the client asked for one.
    /// </summary>
    private static LoginResult SignIn(OperationContext call, string kind, string subject, string? label, bool create)
    {
        Transaction transaction = call.Transaction;
        string? playerId = Owner(transaction, kind, subject);
        OperationContext.Require(playerId is not null || create, BackendErrorCode.AccountNotFound, "User not found");
        // FindPlayer is expected to succeed, because Owner has just joined the identity to an
        // account that is not deleted.
        Player player = playerId is null ? transaction.AddPlayer() : transaction.FindPlayer(playerId)!;
        // Owner has removed any row left by a deleted account, so the new row does not collide
        // with it.
        if (playerId is null) transaction.Database.Run("INSERT INTO identities VALUES (?1, ?2, ?3, ?4)", kind, subject, player.Id, label);

        transaction.Database.Run("UPDATE accounts SET last_login = ?2 WHERE player = ?1", player.Id, transaction.Now);
        return new LoginResult
        {
            PlayFabId = player.Id,
            SessionTicket = Sessions.Open(transaction, player.Id),
            NewlyCreated = playerId is null,
            LastLoginTime = player.LastLogin,
        };
    }

    /// <summary>
    /// The caller passes the claimed code because the platforms report a taken identity with
    /// different codes.
    /// </summary>
    private static EmptyResult Link(OperationContext call, string kind, PlatformIdentity identity, bool force, BackendErrorCode claimed)
    {
        Player player = call.Player;
        Database database = call.Transaction.Database;
        // Applies even with force, which overrides another player's claim but does not replace the
        // caller's own link. A kind other than Google is looked up as Apple, so a third platform
        // needs a change here.
        OperationContext.Require(Linked(player, kind == Google) is null,
            BackendErrorCode.AccountAlreadyLinked, "The account is already linked to this platform");
        OperationContext.Require(force || Owner(call.Transaction, kind, identity.Subject) is null, claimed, "The identity belongs to another player");
        // With force, an identity held by another player moves to this one: the existing row gets
        // a new player and keeps its label.
        database.Run("INSERT INTO identities VALUES (?1, ?2, ?3, ?4) ON CONFLICT DO UPDATE SET player = excluded.player",
            kind, identity.Subject, player.Id, identity.Name);
        return new EmptyResult();
    }

    /// <summary>The id of the player who owns this identity, or null. Releases the identities of a deleted account.</summary>
    private static string? Owner(Transaction transaction, string kind, string subject)
    {
        (string? player, long deleted) = transaction.Database.Row(
            "SELECT player, deleted FROM identities JOIN accounts USING (player) WHERE kind = ?1 AND subject = ?2",
            row => ((string?)row.GetString(0), row.GetInt64(1)), kind, subject);
        // Also covers an unknown identity: Row then returns the default tuple, with a null player
        // and deleted 0.
        if (deleted == 0) return player;
        // Removes all identities of the deleted account, not just the one asked for, so the others
        // are free as well.
        transaction.Database.Run("DELETE FROM identities WHERE player = ?1", player);
        return null;
    }

    private static PlatformIdentity RedeemGoogle(OperationContext call, string code) =>
        call.Server.SignIns.Redeem(code)
            ?? throw new RequestRefusedException(BackendErrorCode.InvalidGooglePlayGamesServerAuthCode, "The code is not valid, or was used before");

    private static PlatformIdentity RedeemApple(OperationContext call, string token) =>
        call.Server.SignIns.Redeem(token) ?? throw new RequestRefusedException(BackendErrorCode.NotAuthorized, "The identity token is not valid");
}
