using System.Text.Json;

namespace Tolerance.Game.Online;

/// <summary>The end of a session, and what is left of it.</summary>
public sealed partial class PlayFabManager
{
    /// <summary>
    /// Forgets the player and everything that this machine remembers, except which platform accounts were linked, and returns to the
    /// start. From the settings the player goes on with another sign-in: "Android", "iOS" or "Guest".
    /// </summary>
    public async Task LogOut(string? loginType, bool fromSettings)
    {
        road?.End();
        road = null;
        ResetVariables();
        screen.ToggleLoginScreen(true, false);
        ForgetPreferences();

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

    /// <summary>Nothing of one player may show for the next.</summary>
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
        PlayerDataManager.instance.Forget();
        LoggedOut?.Invoke();
    }

    private static void ForgetPreferences()
    {
        (string Key, string Text)[] kept = [.. new[] { Keys.IosAccount, Keys.GoogleAccount }.Select(key => (key, Preferences.GetString(key)))
            .Where(IsAccountRecord),
            .. Keys.Settings.Where(Preferences.HasKey).Select(key => (key, Preferences.GetString(key)))];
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
            // Dropped below, like any other record that is no account.
        }
        Log.Warning($"{record.Key} JSON is invalid before deletion. Fixing...");
        return false;

        static bool HasText(JsonElement record, string name) =>
            record.TryGetProperty(name, out JsonElement value) && value.ValueKind == JsonValueKind.String && value.GetString()!.Length > 0;
    }
}
