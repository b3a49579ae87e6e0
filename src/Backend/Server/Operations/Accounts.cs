/*
 * Answers the client operations on accounts: reading account details or a short profile, changing
 * the display name and registering for push messages. The reads take an optional player id and
 * fall back to the caller, while a rename applies only to the caller. Failed checks throw through
 * OperationContext.Require, and Rename makes all of its checks before it writes.
 */
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

internal static class Accounts
{
    public static GetAccountInfoResult Info(OperationContext call, GetAccountInfoRequest request)
    {
        // The player shown may be someone else, so the result is built in two steps: common fields
        // first, then the caller's own.
        Player player = call.PlayerOrCaller(request.PlayFabId);
        var info = new UserAccountInfo
        {
            PlayFabId = player.Id,
            Created = player.Created,
            TitleInfo = new() { DisplayName = player.DisplayName, Created = player.Created, LastLogin = player.LastLogin },
        };
        if (player.Id == call.Player.Id) // linked identities are private
        {
            if (Logins.Linked(player, google: true) is { } google)
                info.GooglePlayGamesInfo = new() { GooglePlayGamesPlayerId = google.Subject, GooglePlayGamesPlayerDisplayName = google.Name };
            if (Logins.Linked(player, google: false) is { } apple) info.AppleAccountInfo = new() { AppleSubjectId = apple.Subject };
        }
        return new() { AccountInfo = info };
    }

    public static GetPlayerProfileResult Profile(OperationContext call, GetPlayerProfileRequest request)
    {
        Player player = call.PlayerOrCaller(request.PlayFabId);
        return new() { PlayerProfile = new() { PlayerId = player.Id, DisplayName = player.DisplayName } };
    }

    public static UpdateUserTitleDisplayNameResult Rename(OperationContext call, UpdateUserTitleDisplayNameRequest request)
    {
        // A missing name becomes empty and fails the check below. The trimmed form is what gets
        // checked, stored and returned.
        string name = (request.DisplayName ?? "").Trim();
        OperationContext.Require(DisplayNames.IsWellFormed(name), BackendErrorCode.InvalidParams, "A display name has 3 to 25 visible characters");
        OperationContext.Require(!ProfanityFilter.Contains(name), BackendErrorCode.ProfaneDisplayName, "The display name is not acceptable");
        Database database = call.Transaction.Database;
        // Uniqueness is judged by this key, not by the spelling, so two different spellings with
        // the same key collide.
        string key = DisplayNames.Key(name);
        // The caller's own row is left out; otherwise a player could not change the spelling of a
        // name whose key stays the same.
        bool taken = database.Number("SELECT COUNT(*) FROM accounts WHERE name_key = ?1 AND player <> ?2", key, call.Player.Id) > 0;
        OperationContext.Require(!taken, BackendErrorCode.NameNotAvailable, "The display name is not available");
        // Name and key must change together, or later uniqueness checks would compare against an
        // outdated key.
        database.Run("UPDATE accounts SET name = ?2, name_key = ?3 WHERE player = ?1", call.Player.Id, name, key);
        return new() { DisplayName = name };
    }

    /// <summary>Validates the request only: a local service can't send push notifications.</summary>
    public static EmptyResult RegisterForPush(OperationContext call, PushRegistrationRequest request)
    {
        OperationContext.Require(!string.IsNullOrEmpty(request.DeviceToken), BackendErrorCode.InvalidParams, "DeviceToken is missing");
        return new EmptyResult();
    }
}
