namespace Tolerance.Game.Online;

/// <summary>Signs in with Google Play Games.</summary>
public sealed class GooglePlayGamesManager : Singleton<GooglePlayGamesManager>
{
    private const float Patience = 10;

    /// <summary>The platform's service; none where there is no such sign-in.</summary>
    public IGooglePlayGames? platform;

    /// <summary>The way into the game: on success the next start signs in by itself.</summary>
    public async Task StartPlayGamesLogin()
    {
        PlayFabManager backend = PlayFabManager.instance;
        if (await RequestAuthorizationCode() is not { } code)
        {
            Log.Error("Login Unsuccessful");
            backend.screen.ToggleLoginScreen(true, false);
            return;
        }
        if (!await backend.SignIn(() => backend.client.LoginWithGooglePlayGamesServices(code, createAccount: true, RequestAuthorizationCode),
            Platform.GooglePlayGames)) return;
        Preferences.SetString(Keys.GooglePlayIdentifier, "true");
        Preferences.Save();
    }

    /// <summary>A fresh code for the service, or none if the player did not get through in time.</summary>
    internal async Task<string?> RequestAuthorizationCode()
    {
        if (platform is not { } google) return null;
        if (!google.isAuthenticated && !await google.Authenticate())
        {
            double end = Time.unscaledTimeAsDouble + Patience;
            await Wait.Until(() => google.isAuthenticated || Time.unscaledTimeAsDouble > end);
        }
        return google.isAuthenticated && await google.RequestServerSideAccess() is { Length: > 0 } code ? code : null;
    }
}
