namespace Tolerance.Game.Online;

/// <summary>Signs in with Apple and keeps the credential: the user id with the preferences, the token in protected storage.</summary>
public sealed class AppleSignInManager : Singleton<AppleSignInManager>
{
    /// <summary>Apple's service; none where there is no such sign-in.</summary>
    public IAppleId? platform;

    /// <summary>The identity token now in force, or empty text.</summary>
    public string Token { get; private set; } = "";
    public string Error { get; private set; } = "";

    private static PlayFabManager Backend => PlayFabManager.instance;

    /// <summary>The way into the game from the login screen's button.</summary>
    public async Task LoginToApple()
    {
        if (await SignIn()) await Backend.PlayfabAppleLogin();
        else Backend.screen.ToggleLoginScreen(true, false);
    }

    /// <summary>The way into the game for a player who has signed in with Apple before.</summary>
    public async Task CheckCredential()
    {
        string user = Preferences.GetString(Keys.AppleUserId);
        string? token = Backend.device.ReadSecret(Keys.AppleToken);
        if (user.Length == 0 || token is null || platform is null)
        {
            Log.Info("[CheckCredential] No existing Apple credentials. Starting login process...");
            Backend.StartLoginProcess();
            return;
        }
        switch (await platform.GetCredentialState(user))
        {
            case AppleCredentialState.Authorized:
                Token = token;
                await Backend.PlayfabAppleLogin();
                break;
            case AppleCredentialState.Revoked:
                Log.Warning("[CheckCredential] Credential revoked. Prompting user to sign in again.");
                ForgetCredentials();
                await LoginToApple();
                break;
            case var state:
                Log.Warning($"[CheckCredential] Credential state {state?.ToString() ?? "unknown"}. Showing login screen.");
                Backend.screen.ToggleLoginScreen(true, false);
                break;
        }
    }

    /// <summary>Asks Apple who the player is. False if that failed.</summary>
    internal async Task<bool> SignIn()
    {
        if (platform is null || await platform.LoginWithAppleId() is not { IdentityToken.Length: > 0 } credential)
        {
            Error = "Retrieving Apple Id Token failed.";
            Log.Error(Error);
            return false;
        }
        Token = credential.IdentityToken;
        Preferences.SetString(Keys.AppleUserId, credential.UserId);
        Preferences.Save();
        Backend.device.WriteSecret(Keys.AppleToken, Token);
        return true;
    }

    internal void ForgetCredentials()
    {
        Token = "";
        Preferences.DeleteKey(Keys.AppleUserId);
        Backend.device.WriteSecret(Keys.AppleToken, null);
    }
}
