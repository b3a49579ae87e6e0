using Tolerance.Backend;

namespace Tolerance.Game.Online;

/// <summary>Signs in with Google Play Games.</summary>
public sealed class GooglePlayGamesManager : Singleton<GooglePlayGamesManager>
{
    private const float TimeoutSeconds = 10;

    /// <summary>Null where this sign-in is unavailable.</summary>
    public IGooglePlayGames? platform;

    internal bool isAuthenticated => platform is { isAuthenticated: true };

    /// <summary>Logs in. Once that has worked, each start tries this login first.</summary>
    public async Task StartPlayGamesLogin()
    {
        if (await RequestAuthorizationCode() is { } code) await ProcessServerAuthCode(code);
        else AuthenticationFailed();
    }

    /// <summary>A new auth code, or null if the sign-in failed or timed out. Codes are never logged.</summary>
    internal async Task<string?> RequestAuthorizationCode()
    {
        if (platform is not { } google || !await Authenticate(google)) return null;
        Log.Info("--> RequestAuthorizationCode");
        if (await google.RequestServerSideAccess() is { Length: > 0 } code)
        {
            Log.Info("--> Success: Received server auth code");
            return code;
        }
        Log.Warning("--> Failure: server auth code was null");
        return null;
    }

    internal static void LogLogin(Reply<Session> reply)
    {
        if (reply.Succeeded) Log.Info("PF Login Success LoginWithGooglePlayGamesServices");
        else Log.Warning($"PF Login Failure LoginWithGooglePlayGamesServices: {reply.Error} {reply.Error.Message}");
    }

    /// <summary>The platform may report failure while its own dialog is still open, so a late success counts too.</summary>
    private static async Task<bool> Authenticate(IGooglePlayGames google)
    {
        if (google.isAuthenticated) return true;
        bool succeeded = await google.Authenticate();
        Log.Info($"--> OnAuthenticate: {(succeeded ? "Success" : "Failure")}");
        if (!succeeded)
        {
            Log.Warning("--> Failure: Google login failed");
            double end = Time.unscaledTimeAsDouble + TimeoutSeconds;
            await Wait.Until(() => google.isAuthenticated || Time.unscaledTimeAsDouble > end);
        }
        if (google.isAuthenticated) Log.Info("Login with Google Play Games successful.");
        else Log.Warning("--> Failure: Authentication timeout");
        return google.isAuthenticated;
    }

    private async Task ProcessServerAuthCode(string code)
    {
        PlayFabManager backend = PlayFabManager.instance;
        Log.Info("--> ProcessServerAuthCode");
        Log.Info("Attempting PlayFab login with Google Play Games Services...");
        if (!await backend.SignIn(() => backend.client.LoginWithGooglePlayGamesServices(code, createAccount: true, RequestAuthorizationCode),
            Platform.GooglePlayGames)) return;
        Preferences.SetString(OnlineKeys.GooglePlayIdentifier, "true");
        Preferences.Save();
    }

    private void AuthenticationFailed()
    {
        Log.Warning(isAuthenticated ? "Failed to get server-side access code" : "Login Unsuccessful");
        PlayFabManager.instance.screen.ToggleLoginScreen(true, false);
    }
}
