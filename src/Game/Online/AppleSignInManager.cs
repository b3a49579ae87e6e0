namespace Tolerance.Game.Online;

/// <summary>Signs in with Apple and stores the credential: the user id in the preferences, the token in protected storage.</summary>
public sealed partial class AppleSignInManager : Singleton<AppleSignInManager>
{
    /// <summary>Null where Apple sign-in is unavailable.</summary>
    private IAppleId? platform;

    /// <summary>The current identity token, or empty.</summary>
    public string Token { get; private set; } = "";
    public string Error { get; private set; } = "";

    private string userId = "";

    private static PlayFabManager Backend => PlayFabManager.instance;
    internal bool hasCredentials => Preferences.GetString(OnlineKeys.AppleUserId).Length > 0 && Backend.device.ReadSecret(OnlineKeys.AppleToken) is not null;

    public void Initialize(IAppleId service)
    {
        platform = service;
        Log.Info("AppleSigninManager Initialized");
    }

    /// <summary>Handles the login screen's Apple button. False if Apple did not identify the player.</summary>
    public async Task<bool> LoginToApple()
    {
        if (!await SignIn())
        {
            Backend.screen.ToggleLoginScreen(true, false);
            return false;
        }
        if (await Backend.PlayfabAppleLogin()) SaveCredentials();
        return true;
    }

    /// <summary>Automatic login for a player who has signed in with Apple before.</summary>
    public async Task CheckCredential()
    {
        Log.Info("[CheckCredential] Starting credential check...");
        if (!hasCredentials || platform is null)
        {
            Log.Info("[CheckCredential] No existing Apple credentials. Starting login process...");
            Backend.StartLoginProcess();
            return;
        }
        switch (await RestoreCredentials())
        {
            case AppleCredentialState.Authorized:
                Log.Info("[CheckCredential] Credential authorized. Using saved token to log in.");
                await Backend.PlayfabAppleLogin();
                break;
            case AppleCredentialState.Revoked:
                Log.Warning("[CheckCredential] Credential revoked. Prompting user to sign in again.");
                ForgetCredentials();
                if (await LoginToApple()) Log.Info("[CheckCredential] Apple Sign-In successful. New token retrieved.");
                else Log.Warning("[CheckCredential] Apple Sign-In failed to retrieve new token.");
                break;
            case var state:
                Log.Warning(state is null ? "[CheckCredential] Failed to retrieve credential state. Showing login screen."
                    : "[CheckCredential] Credential not found. Showing login screen.");
                Backend.screen.ToggleLoginScreen(true, false);
                break;
        }
    }

    /// <summary>Checks the stored credential with Apple and uses it if it is still authorized. Null if the state is unknown.</summary>
    internal async Task<AppleCredentialState?> RestoreCredentials()
    {
        string stored = Preferences.GetString(OnlineKeys.AppleUserId);
        AppleCredentialState? state = platform is null ? null : await platform.GetCredentialState(stored);
        if (state == AppleCredentialState.Authorized) (userId, Token) = (stored, Backend.device.ReadSecret(OnlineKeys.AppleToken) ?? "");
        return state;
    }

    /// <summary>Prompts for an Apple sign-in without saving the credential. False if it failed.</summary>
    internal async Task<bool> SignIn()
    {
        if (platform is null || await platform.LoginWithAppleId() is not { IdentityToken.Length: > 0 } credential)
        {
            Error = "Retrieving Apple Id Token failed.";
            Log.Warning("Sign-in with Apple error. Message: appleIDCredential is null");
            return false;
        }
        Log.Info("Sign-in with Apple succeeded");
        (userId, Token) = (credential.UserId, credential.IdentityToken);
        return true;
    }

    /// <summary>Saves the current credential for automatic login at the next start.</summary>
    internal void SaveCredentials()
    {
        Preferences.SetString(OnlineKeys.AppleUserId, userId);
        Preferences.Save();
        Backend.device.WriteSecret(OnlineKeys.AppleToken, Token);
    }

    internal void ForgetCredentials()
    {
        userId = Token = "";
        Preferences.DeleteKey(OnlineKeys.AppleUserId);
        Backend.device.WriteSecret(OnlineKeys.AppleToken, null);
    }
}
