using System.Text.Json;

namespace Tolerance.Game.Online;

/// <summary>Logout and session cleanup.</summary>
public sealed partial class PlayFabManager
{
    /// <summary>
    /// Clears the player's state and the local preferences, except for settings and linked platform accounts, and returns to the first scene. From the settings
    /// it then signs in with the given type: "Android", "iOS" or "Guest".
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

    internal async Task LeaveForNewerLogin()
    {
        await LogOut(null, fromSettings: false);
        screen.ShowNewSessionLogin();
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
        (sharedBonus, firstTimeFreeVotesReceived, firstSupplyDrop, hasVoteBooster, EventUnlocked) = (false, false, false, false, false);
        SessionManager.instance.End();
        PlayerDataManager.instance.Clear();
        LoggedOut?.Invoke();
    }

    private static void ClearPreferences()
    {
        (string Key, string Text)[] kept = [.. new[] { OnlineKeys.IosAccount, OnlineKeys.GoogleAccount }.Select(key => (key, Preferences.GetString(key)))
            .Where(IsAccountRecord),
            .. OnlineKeys.Settings.Where(Preferences.HasKey).Select(key => (key, Preferences.GetString(key)))];
        AppleSignInManager.instance.ForgetCredentials();
        Preferences.DeleteAll();
        foreach ((string key, string text) in kept)
        {
            Preferences.SetString(key, text);
            Log.Info($"Restored {key}: {text}");
        }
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
