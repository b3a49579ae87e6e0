using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

/// <summary>Sign-in and identity linking.</summary>
internal static class Logins
{
    private const string Custom = "custom", Google = "google", Apple = "apple";

    public static LoginResult WithCustomId(Call call, LoginWithCustomIDRequest request)
    {
        Call.Require(request.CustomId is { Length: > 0 and <= 100 }, BackendErrorCode.InvalidParams, "CustomId must have 1 to 100 characters");
        return SignIn(call, Custom, Sessions.Hash(request.CustomId), null, request.CreateAccount == true);
    }

    public static LoginResult WithGoogle(Call call, LoginWithGooglePlayGamesServicesRequest request)
    {
        PlatformIdentity identity = RedeemGoogle(call, request.ServerAuthCode);
        return SignIn(call, Google, identity.Subject, identity.Name, request.CreateAccount == true);
    }

    public static LoginResult WithApple(Call call, LoginWithAppleRequest request)
    {
        PlatformIdentity identity = RedeemApple(call, request.IdentityToken);
        return SignIn(call, Apple, identity.Subject, identity.Name, request.CreateAccount == true);
    }

    public static EmptyResult LinkGoogle(Call call, LinkGooglePlayGamesServicesAccountRequest request) =>
        Link(call, Google, RedeemGoogle(call, request.ServerAuthCode), request.ForceLink == true, BackendErrorCode.LinkedAccountAlreadyClaimed);

    public static EmptyResult LinkApple(Call call, LinkAppleRequest request) =>
        Link(call, Apple, RedeemApple(call, request.IdentityToken), request.ForceLink == true, BackendErrorCode.LinkedIdentifierAlreadyClaimed);

    public static EmptyResult UnlinkCustomId(Call call, UnlinkCustomIDRequest request)
    {
        Call.Require(!string.IsNullOrEmpty(request.CustomId), BackendErrorCode.InvalidParams, "CustomId is missing");
        int removed = call.Transaction.Database.Run("DELETE FROM identities WHERE kind = ?1 AND subject = ?2 AND player = ?3",
            Custom, Sessions.Hash(request.CustomId!), call.Player.Id);
        Call.Require(removed == 1, BackendErrorCode.CustomIdNotLinked, "The custom id is not linked to this account");
        return new EmptyResult();
    }

    /// <summary>The player's linked identity on a platform, or null.</summary>
    public static (string Subject, string? Name)? Linked(Player player, bool google) =>
        player.Database.Row("SELECT subject, label FROM identities WHERE player = ?1 AND kind = ?2",
            row => ((string, string?)?)(row.GetString(0), row.IsDBNull(1) ? null : row.GetString(1)), player.Id, google ? Google : Apple);

    private static LoginResult SignIn(Call call, string kind, string subject, string? label, bool create)
    {
        Transaction transaction = call.Transaction;
        string? playerId = Owner(transaction, kind, subject);
        Call.Require(playerId is not null || create, BackendErrorCode.AccountNotFound, "User not found");
        Player player = playerId is null ? transaction.AddPlayer() : transaction.FindPlayer(playerId)!;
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

    private static EmptyResult Link(Call call, string kind, PlatformIdentity identity, bool force, BackendErrorCode claimed)
    {
        Player player = call.Player;
        Database database = call.Transaction.Database;
        Call.Require(Linked(player, kind == Google) is null,
            BackendErrorCode.AccountAlreadyLinked, "The account is already linked to this platform");
        Call.Require(force || Owner(call.Transaction, kind, identity.Subject) is null, claimed, "The identity belongs to another player");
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
        if (deleted == 0) return player;
        transaction.Database.Run("DELETE FROM identities WHERE player = ?1", player);
        return null;
    }

    private static PlatformIdentity RedeemGoogle(Call call, string code) =>
        call.Server.SignIns.Redeem(code)
            ?? throw new Refusal(BackendErrorCode.InvalidGooglePlayGamesServerAuthCode, "The code is not valid, or was used before");

    private static PlatformIdentity RedeemApple(Call call, string token) =>
        call.Server.SignIns.Redeem(token) ?? throw new Refusal(BackendErrorCode.NotAuthorized, "The identity token is not valid");
}
