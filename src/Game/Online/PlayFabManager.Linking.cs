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
        screen.ToggleSemiTransparentLoadingUI(true);
        if (await GetPlatformCode(platform) is not { } code) return Failed();
        Reply<Session> existing = await LogInWith(platform, code);
        screen.ToggleSemiTransparentLoadingUI(false);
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
        CloudAnswer answer = await CallFunction("DeleteMasterPlayer");
        if (answer is { Succeeded: false, AccountIsGone: false }) return false;     // gone: the first answer was lost
        Log.Info("SUCESS DELETE MASTER PLAYER");
        if (AppleSignInManager.instance.Token is { Length: > 0 } token) new AppleTokens(settings).Revoke(token).Forget("Revoking the Apple sign-in");
        return true;
    }

    private async Task<bool> Link(Session guest, Platform platform)
    {
        screen.ToggleSemiTransparentLoadingUI(true);
        if (await GetPlatformCode(platform) is not { } code) return Failed();   // the first code was spent on the look-up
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
        screen.ToggleSemiTransparentLoadingUI(false);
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
        screen.ToggleSemiTransparentLoadingUI(false);
        if (error.Code is BackendErrorCode.AccountAlreadyLinked or BackendErrorCode.LinkedAccountAlreadyClaimed or BackendErrorCode.LinkedIdentifierAlreadyClaimed)
            screen.ShowAccountAlreadyLinked(platform);
        else screen.ShowLinkAccountErrorMessage(error);
    }

    private Task<Reply<Session>> LogInWith(Platform platform, string code) => platform == Platform.Apple
        ? client.LoginWithApple(code, createAccount: false)
        : client.LoginWithGooglePlayGamesServices(code, createAccount: false);

    private static async Task<string?> GetPlatformCode(Platform platform)
    {
        if (platform == Platform.GooglePlayGames) return await GooglePlayGamesManager.instance.GetServerCode();
        return await AppleSignInManager.instance.SignIn() ? AppleSignInManager.instance.Token : null;
    }
}
