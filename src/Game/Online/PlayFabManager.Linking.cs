using Tolerance.Backend;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>Linking a guest's account to a platform, so that it can be entered from anywhere, and deleting an account.</summary>
public sealed partial class PlayFabManager
{
    private TaskCompletionSource<bool>? linkDecision;

    /// <summary>The account now belongs to a platform identity.</summary>
    public event Action<Platform>? AccountLinked;

    /// <summary>
    /// Links the running account. It answers once, at the very end: true if the account is linked. The guest's session is never left:
    /// whether the identity has an account already is looked up in a session of its own.
    /// </summary>
    public async Task<bool> LinkAccountToPlayFab(Platform platform)
    {
        CancelLink();
        if (!custom || session is not { } guest)
        {
            screen.ShowAccountAlreadyLinked(platform);
            return false;
        }
        if (await LookUp(platform) is not { } existing) return OnFailedFunction();
        if (existing.Succeeded)
        {
            screen.ShowAccountAlreadyLinked(platform);
            return false;
        }
        if (existing.Error.Code != BackendErrorCode.AccountNotFound)
        {
            Log.Error("--> Failure: account check failed: " + existing.Error.Report());
            screen.ShowLinkAccountErrorMessage(existing.Error);
            return false;
        }
        linkDecision = new TaskCompletionSource<bool>();
        screen.ShowAccountNotFound(platform);
        return await linkDecision.Task && session == guest && await Link(guest, platform);
    }

    /// <summary>The player wants the link.</summary>
    public void ContinueLink() => linkDecision?.TrySetResult(true);

    /// <summary>The player does not want the link.</summary>
    public void CancelLink() => linkDecision?.TrySetResult(false);

    /// <summary>Deletes the player's account for good. The caller then logs out.</summary>
    public async Task<bool> DeleteMasterPlayer()
    {
        CloudAnswer answer = await ExecuteCloudScriptAsync(FunctionNames.DeleteMasterPlayer);
        if (answer is { Succeeded: false, AccountIsGone: false }) return false;     // gone: the first answer was lost
        Log.Info("SUCESS DELETE MASTER PLAYER");
        if (AppleSignInManager.instance.Token is { Length: > 0 } token) new AppleTokens(settings).Revoke(token).Forget("Revoking the Apple sign-in");
        return true;
    }

    private async Task<bool> Link(Session guest, Platform platform)
    {
        using IDisposable? waiting = screen.ShowWaiting();
        if (await GetPlatformCode(platform) is not { } code) return OnFailedFunction();   // the first code was spent on the look-up
        Reply<EmptyResult> reply = await (platform == Platform.Apple ? guest.LinkApple(code) : guest.LinkGooglePlayGamesServicesAccount(code));
        if (!reply.Succeeded)
        {
            HandlePlayFabErrors(reply.Error, platform);
            return false;
        }
        await UnlinkGuestIdentifier(guest);
        if (platform == Platform.GooglePlayGames) Preferences.SetString(Keys.GooglePlayIdentifier, "true");
        Preferences.SetString(Keys.LoginType, platform == Platform.Apple ? "iOS" : "Android");
        Preferences.Save();
        AccountLinked?.Invoke(platform);
        screen.ShowAccountLinkedSucessfully();
        return true;
    }

    /// <summary>The machine's own identifier no longer opens the account. If that fails the link still stands.</summary>
    private static async Task UnlinkGuestIdentifier(Session guest)
    {
        Reply<EmptyResult> reply = await guest.UnlinkCustomID(Preferences.GetString(Keys.PlayerIdentifier));
        if (reply.Succeeded) Preferences.DeleteKey(Keys.PlayerIdentifier);
        else Log.Warning("[UnlinkAdID] Failed: " + reply.Error.Message);
    }

    private void HandlePlayFabErrors(BackendError error, Platform platform)
    {
        Log.Error("PlayFab Error: " + error.Report());
        if (error.Code is BackendErrorCode.AccountAlreadyLinked
            or BackendErrorCode.LinkedAccountAlreadyClaimed
            or BackendErrorCode.LinkedIdentifierAlreadyClaimed) screen.ShowAccountAlreadyLinked(platform);
        else screen.ShowLinkAccountErrorMessage(error);
    }

    /// <summary>Whether the identity has an account; null if the player didn't identify himself. He waits for this alone, not for his own decision.</summary>
    private async Task<Reply<Session>?> LookUp(Platform platform)
    {
        using IDisposable? waiting = screen.ShowWaiting();
        return await GetPlatformCode(platform) is { } code ? await LogInWith(platform, code) : null;
    }

    private Task<Reply<Session>> LogInWith(Platform platform, string code) => platform == Platform.Apple
        ? client.LoginWithApple(code, createAccount: false)
        : client.LoginWithGooglePlayGamesServices(code, createAccount: false);

    private static async Task<string?> GetPlatformCode(Platform platform)
    {
        if (platform == Platform.GooglePlayGames) return await GooglePlayGamesManager.instance.RequestAuthorizationCode();
        return await AppleSignInManager.instance.SignIn() ? AppleSignInManager.instance.Token : null;
    }
}
