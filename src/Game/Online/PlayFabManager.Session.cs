using System.Collections;
using System.Text.Json;

namespace Tolerance.Game.Online;

/// <summary>The single-device check, logout and session cleanup.</summary>
public sealed partial class PlayFabManager
{
    private const float SecondsBetweenSessionChecks = 30;
    private const int maxCheckSessionCheckCount = 3;
    private int currentCheckSessionCheckCount;
    private Routine? sessionCheck;

    /// <summary>Logs out when another device has signed in to the account, and logs in again when the session has expired. Repeats during play.</summary>
    private async Task CheckUserLoginSession()
    {
        if (session is not { } login) return;
        bool isMain = await SessionManager.instance.CheckAndHandleActiveSessions();
        if (login != session) return;
        if (login.HasExpired)
        {
            Log.Info("client is not logged in");
            await ReAuthenticatePlayer();
            return;
        }
        currentCheckSessionCheckCount = isMain ? 0 : currentCheckSessionCheckCount + 1;
        if (currentCheckSessionCheckCount == maxCheckSessionCheckCount)
        {
            Log.Info("This is not the user's main active session, logging out");
            await LogOut(null, fromSettings: false);
            screen.ShowNewSessionLogin();
            return;
        }
        if (isMain) Log.Info("This is the user's main active session");
        else Log.Info($"This is not the user's main active session, retrying : {currentCheckSessionCheckCount} tries");
        sessionCheck = StartRoutine(CheckUserSessionTask(isMain ? SecondsBetweenSessionChecks : 0));
    }

    private IEnumerator CheckUserSessionTask(float waitTime)
    {
        yield return new WaitRealSeconds(waitTime);
        CheckUserLoginSession().Forget("The session check");
    }

    /// <summary>
    /// Clears the player's state and the preferences, except for linked platform accounts, and returns to the first scene. From the settings it then signs in
    /// with the given type: "Android", "iOS" or "Guest".
    /// </summary>
    public async Task LogOut(string? loginType, bool fromSettings)
    {
        attempt?.Cancel();
        attempt = null;
        ResetVariables();
        screen.ToggleLoginScreen(true, false);
        ClearPreferences();

        await screen.ReturnToStart();
        if (!fromSettings) return;
        screen.ToggleLoginScreen(true, true);
        await (loginType switch
        {
            "Android" => GooglePlayGamesManager.instance.StartPlayGamesLogin(),
            "iOS" => AppleSignInManager.instance.LoginToApple(),
            _ => GuestLogin(),
        });
    }

    /// <summary>Clears all player state, so that none leaks to the next player.</summary>
    private void ResetVariables()
    {
        session = null;
        custom = false;
        userData = [];
        recordSaves.Clear();
        scorePosts.Clear();
        latestCalls.Clear();
        outbox.CancelAll();
        knownDay = null;
        playerCurrentDisplayName = "";
        (playerLevel, avatarIndex, frameIndex, roomStyleEquipped) = (1, 0, 0, 0);
        (sharedBonus, firstTimeFreeVotesReceived, firstSupplyDrop, EventUnlocked) = (false, false, false, false);
        sessionCheck?.Stop();
        currentCheckSessionCheckCount = 0;
        PlayerDataManager.instance.Clear();
        LoggedOut?.Invoke();
    }

    private void ClearPreferences()
    {
        (string Key, string Text)[] kept = [.. new[] { OnlineKeys.IosAccount, OnlineKeys.GoogleAccount }.Select(key => (key, Preferences.GetString(key)))
            .Where(IsAccountRecord)];
        AppleSignInManager.instance.ForgetCredentials();
        Preferences.DeleteAll();
        foreach ((string key, string text) in kept)
        {
            Preferences.SetString(key, text);
            Log.Info($"Restored {key}: {text}");
        }
        PreferencesCleared?.Invoke();
        Preferences.Save();
    }

    /// <summary>A record with a user name and a creation date.</summary>
    private static bool IsAccountRecord((string Key, string Text) record)
    {
        if (record.Text.Length == 0)
        {
            if (Preferences.HasKey(record.Key)) Log.Warning($"{record.Key} exists but is empty.");
            return false;
        }
        try
        {
            using JsonDocument json = JsonDocument.Parse(record.Text);
            if (json.RootElement.ValueKind == JsonValueKind.Object && HasText(json.RootElement, "Username") && HasText(json.RootElement, "Created"))
                return true;
        }
        catch (JsonException)
        {
            // Dropped below, like any other invalid record.
        }
        Log.Warning($"{record.Key} JSON is invalid before deletion. Fixing...");
        return false;

        static bool HasText(JsonElement record, string name) =>
            record.TryGetProperty(name, out JsonElement value) && value.ValueKind == JsonValueKind.String && value.GetString()!.Length > 0;
    }
}
