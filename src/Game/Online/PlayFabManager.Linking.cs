using Tolerance.Backend;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>Linking a guest's account to a platform identity, and deleting an account. Codes and tokens are never logged.</summary>
public sealed partial class PlayFabManager
{
    private TaskCompletionSource<bool>? linkDecision;

    /// <summary>Raised when the account has been linked to a platform identity.</summary>
    public event Action<Platform>? AccountLinked;

    /// <summary>
    /// Runs the whole linking flow for the current account; true if it was linked. The check for an existing account uses a separate session, so the guest
    /// stays signed in.
    /// </summary>
    public async Task<bool> LinkAccountToPlayFab(Platform platform)
    {
        CancelLink();
        if (!custom || session is not { } guest)
        {
            screen.ShowAccountAlreadyLinked(platform);
            return false;
        }
        Reply<Session>? existing;
        using (screen.ShowWaiting()) existing = await FindAccount(platform);
        if (existing is null) return OnFailedFunction();
        // An earlier link was made, but its response was lost.
        if (existing.Result?.PlayFabId == guest.PlayFabId && loginPlatform != platform && session == guest) return await FinishLink(guest, platform);
        if (existing.Error?.Code != BackendErrorCode.AccountNotFound)
        {
            if (existing.Succeeded) screen.ShowAccountAlreadyLinked(platform);
            else screen.ShowLinkAccountErrorMessage(existing.Error);
            return false;
        }

        linkDecision = new TaskCompletionSource<bool>();
        screen.ShowAccountNotFound(platform);
        if (await linkDecision.Task && session == guest) return await Link(guest, platform);
        Log.Info(platform == Platform.Apple ? "--> [CancelLinkToApple] Reverting to guest session..." : "--> CancelLinkToGPG");
        return false;
    }

    /// <summary>Confirms the link prompt.</summary>
    public void ContinueLink() => linkDecision?.TrySetResult(true);

    /// <summary>Declines the link prompt.</summary>
    public void CancelLink() => linkDecision?.TrySetResult(false);

    /// <summary>Permanently deletes the player's account. The caller then logs out.</summary>
    public async Task<bool> DeleteMasterPlayer()
    {
        CloudResult answer = await ExecuteCloudScriptAsync(FunctionNames.DeleteMasterPlayer);
        if (answer is { Succeeded: false, IsAccountDeleted: false }) // already gone means that the first response was lost
        {
            Log.Warning("ERROR DELETE MASTER PLAYER");
            return false;
        }
        Log.Info("SUCESS DELETE MASTER PLAYER");
        if (loginPlatform is { } platform) Preferences.DeleteKey(platform == Platform.Apple ? OnlineKeys.IosAccount : OnlineKeys.GoogleAccount);
        AppleSignInManager apple = AppleSignInManager.instance;
        if (apple.Token.Length > 0) apple.GetAppleRefreshToken(apple.Token).Forget("Revoking the Apple sign-in");
        return true;
    }

    private async Task<bool> Link(Session guest, Platform platform)
    {
        using IDisposable? waiting = screen.ShowWaiting();
        if (await (platform == Platform.Apple ? ContinueLinkToApple(guest) : ContinueLinkToGPG(guest)) is not { } reply) return OnFailedFunction();
        // Without a response, the link may have been made all the same.
        if (reply.Succeeded || reply.Error.IsTransient && (await FindAccount(platform))?.Result?.PlayFabId == guest.PlayFabId)
            return await FinishLink(guest, platform);
        HandlePlayFabErrors(reply.Error, platform);
        return false;
    }

    private async Task<bool> FinishLink(Session guest, Platform platform)
    {
        // The guest identifier is about to be unlinked, so the session and the next start must sign in through the platform.
        if (platform == Platform.Apple)
        {
            guest.LogInAgain = async () => await client.LoginWithApple(AppleSignInManager.instance.Token, createAccount: false);
            AppleSignInManager.instance.SaveCredentials();
        }
        else
        {
            guest.LogInAgain = LogInWithGoogle;
            Preferences.SetString(OnlineKeys.GooglePlayIdentifier, "true");
        }
        if (await UnlinkAdvertiseID(guest) is { } error)
        {
            HandlePlayFabErrors(error, platform);
            return false;
        }
        HandleLoginPlatformSpecifics(platform);
        AccountLinked?.Invoke(platform);
        screen.ShowAccountLinkedSucessfully();
        return true;
    }

    /// <summary>Unlinks the device identifier from the account. Returns the error, if any; linking again repeats the request.</summary>
    private static async Task<BackendError?> UnlinkAdvertiseID(Session guest)
    {
        Log.Info("[UnlinkAdID] Starting...");
        Log.Info("[UnlinkAdID] Using deviceUniqueIdentifier (fallback)");
        Log.Info("[UnlinkAdID] Unlinking ID: (not logged)");
        Reply<EmptyResult> reply = await guest.UnlinkCustomID(Preferences.GetString(OnlineKeys.PlayerIdentifier));
        if (reply.Error is { Code: not BackendErrorCode.CustomIdNotLinked }) // unlinked by an earlier request
        {
            Log.Warning($"[UnlinkAdID] Failed: {reply.Error.Message}");
            return reply.Error;
        }
        Log.Info("[UnlinkAdID] Success");
        Preferences.DeleteKey(OnlineKeys.PlayerIdentifier);
        Preferences.Save();
        return null;
    }

    private void HandlePlayFabErrors(BackendError error, Platform platform)
    {
        Log.Warning($"PlayFab Error: {error.Name}");
        string? taken = error.Code switch
        {
            BackendErrorCode.AccountAlreadyLinked => "Account already linked error.",
            BackendErrorCode.LinkedAccountAlreadyClaimed or BackendErrorCode.LinkedIdentifierAlreadyClaimed => "Linked account already claimed error.",
            _ => null,
        };
        Log.Warning(taken ?? $"Unhandled error: {error.Name}");
        if (taken is null) screen.ShowLinkAccountErrorMessage(error);
        else screen.ShowAccountAlreadyLinked(platform);
    }

    /// <summary>Signs in to the account that belongs to the platform's identity, in a session of its own. Null if the player could not be identified.</summary>
    private Task<Reply<Session>?> FindAccount(Platform platform) =>
        platform == Platform.Apple ? CheckIfAppleAccountExists() : CheckIfGoogleAccountExists();

    // Platform-specific steps. Each returns the service's reply, or null if the player could not be identified.

    private async Task<Reply<Session>?> LogInWithGoogle() => await GooglePlayGamesManager.instance.RequestAuthorizationCode() is { } code
        ? await client.LoginWithGooglePlayGamesServices(code, createAccount: false) : null;

    private async Task<Reply<Session>?> CheckIfGoogleAccountExists()
    {
        Log.Info("--> Starting LinkAccountToGoogle");
        Log.Info("--> CheckIfGoogleAccountExists");
        Reply<Session>? reply = await LogInWithGoogle();
        if (reply is null) Log.Warning("--> AuthenticationFailed");
        else if (reply.Succeeded) Log.Info("--> Success: Google account linked to PlayFab");
        else if (reply.Error.Code == BackendErrorCode.AccountNotFound) Log.Info("--> Google account not linked yet");
        else Log.Warning($"--> Failure: Google account check failed: {reply.Error}");
        return reply;
    }

    private static async Task<Reply<EmptyResult>?> ContinueLinkToGPG(Session guest)
    {
        GooglePlayGamesManager google = GooglePlayGamesManager.instance;
        Log.Info("--> ContinueLinkToGPG: Initiating GPG link");
        Log.Info(google.isAuthenticated ? "--> Already authenticated. Requesting server auth code..." : "--> Not authenticated. Authenticating...");
        Log.Info("--> RequestLinkingServerAuthCode");
        if (await google.RequestAuthorizationCode() is not { } code) // the first code was spent on the lookup
        {
            Log.Warning(google.isAuthenticated ? "--> Failure: serverAuthCode was null or empty" : "--> Failure: GPG Authentication failed.");
            return null;
        }
        Log.Info("--> Received serverAuthCode. Linking...");
        Reply<EmptyResult> reply = await guest.LinkGooglePlayGamesServicesAccount(code);
        if (reply.Succeeded) Log.Info("--> Success: Linked Google account to guest PlayFab");
        else Log.Warning($"--> Failure: Linking failed - {reply.Error}");
        return reply;
    }

    /// <summary>Restores a valid stored Apple credential or prompts for a new one. False if neither works.</summary>
    private static async Task<bool> CheckiOSCredentials()
    {
        AppleSignInManager apple = AppleSignInManager.instance;
        Log.Info("--> [CheckiOSCredentials] Starting credential check...");
        if (!apple.hasCredentials)
        {
            Log.Info("--> [CheckiOSCredentials] No saved credentials found. Starting sign-in...");
            return await StartAppleSignIn();
        }
        Log.Info($"--> [CheckiOSCredentials] Checking credential state for userID: {Preferences.GetString(OnlineKeys.AppleUserId)}");
        AppleCredentialState? state = await apple.RestoreCredentials();
        Log.Info($"--> [CheckiOSCredentials] Credential state received: {state}");
        switch (state)
        {
            case AppleCredentialState.Authorized:
                Log.Info("--> [CheckiOSCredentials] Credential authorized. Proceeding with account check.");
                return true;
            case AppleCredentialState.Transferred: return false;
            case null:
                Log.Warning("--> [CheckiOSCredentials] Error retrieving credential state. Reauthenticating...");
                break;
            default:
                Log.Warning($"--> [CheckiOSCredentials] Credential {(state == AppleCredentialState.Revoked ? "revoked" : "not found")}. Reauthenticating...");
                apple.ForgetCredentials();
                break;
        }
        return await StartAppleSignIn();
    }

    private static async Task<bool> StartAppleSignIn()
    {
        Log.Info("--> [StartAppleSignIn] Initiating Apple sign-in...");
        bool signedIn = await AppleSignInManager.instance.SignIn();
        if (signedIn) Log.Info("--> [StartAppleSignIn] Apple sign-in successful.");
        else Log.Warning("--> [StartAppleSignIn] Apple sign-in failed.");
        return signedIn;
    }

    private async Task<Reply<Session>?> CheckIfAppleAccountExists()
    {
        if (!await CheckiOSCredentials()) return null;
        Log.Info("--> [CheckIfAppleAccountExists] Attempting PlayFab login with Apple credentials...");
        Reply<Session> reply = await client.LoginWithApple(AppleSignInManager.instance.Token, createAccount: false);
        if (reply.Succeeded) Log.Info("--> [CheckIfAppleAccountExists] Apple account already linked. Displaying linked screen.");
        else if (reply.Error.Code == BackendErrorCode.AccountNotFound)
            Log.Info("--> [CheckIfAppleAccountExists] Apple account not linked. Proceeding to link...");
        else Log.Warning($"--> [CheckIfAppleAccountExists] Login with Apple failed: {reply.Error}");
        return reply;
    }

    private static async Task<Reply<EmptyResult>?> ContinueLinkToApple(Session guest)
    {
        Log.Info("--> [ContinueLinkToApple] Starting final Apple link process...");
        if (AppleSignInManager.instance.Token is not { Length: > 0 } token)
        {
            Log.Warning("--> [ContinueLinkToApple] Error: Identity token is null or empty.");
            return null;
        }
        Log.Info("--> [ContinueLinkToApple] Attempting to link PlayFab guest to Apple account...");
        Reply<EmptyResult> reply = await guest.LinkApple(token);
        if (reply.Succeeded) Log.Info("--> [ContinueLinkToApple] Apple account successfully linked.");
        else Log.Warning($"--> [ContinueLinkToApple] Linking failed: {reply.Error}");
        return reply;
    }
}
