using Tolerance.Backend;

namespace Tolerance.Game.Online;

/// <summary>
/// The UI as seen by the online code; the shell assigns it to <see cref="PlayFabManager.screen"/>. All members default to no-ops, so the online code also runs
/// headless.
/// </summary>
public interface IOnlineScreen
{
    /// <summary>The login screen: with its sign-in buttons, or, while loading, with the progress bar.</summary>
    void ToggleLoginScreen(bool showLoginBG, bool showLoading) { }
    /// <summary>Login progress, from 0 to 1.</summary>
    void UpdateProgressBar(float progress, string text) { }
    /// <summary>Prepares what the player may need next, once the data is loaded.</summary>
    Task OnLogin() => Task.CompletedTask;
    void ToggleLoadingScreen(bool state, bool loadingIcon, bool pos) { }
    /// <summary>Shows the spinner until the result is disposed.</summary>
    IDisposable? ShowWaiting() => null;
    void SetChangeDisplayNamePanelState(bool state) { }

    void UpdatePlayerNameUI(string name) { }
    void UpdatePlayerStatsText(string name, string level) { }
    void UpdatePlayerAvatar(int index) { }
    void UpdatePlayerFrame(int index) { }
    void UpdatePlayerCashUI(string balance) { }
    void UpdatePlayerGoldUI(string balance) { }
    void UpdatePlayerTicketUI(string balance) { }
    void UpdatePlayerEventMedalsUI(string balance) { }

    /// <summary>Shows the maintenance notice. The task completes when the end time has passed.</summary>
    Task ShowGameMaintenance(MaintenanceStatusData maintenance) => Task.CompletedTask;
    /// <summary>Shows the main menu and the news, unless the player is already on another page.</summary>
    void ShowMenuAfterLogin() { }
    /// <summary>Returns to the first scene after a logout.</summary>
    Task ReturnToStart() => Task.CompletedTask;

    void ShowNoInternet() { }
    void ShowNewPatch() { }
    void ShowNewSessionLogin() { }
    /// <summary>Tells the player that the saved data was damaged or can't be written.</summary>
    void ShowSavedDataNotice(string notice) { }
    void ShowAccountBeingDeleted() { }
    void ShowTryAgain() { }
    /// <summary>What is being retried, shown until the status changes.</summary>
    void ShowPending(Pending status) { }
    void ShowPurchaseError() { }
    void ShowInsufficientGold(int missing) { }
    void ShowInsufficientCash(int missing) { }
    void ShowInsufficientMedal() { }
    /// <summary>Offers to link. Yes: <see cref="PlayFabManager.ContinueLink"/>, no: <see cref="PlayFabManager.CancelLink"/>.</summary>
    void ShowAccountNotFound(Platform platform) { }
    void ShowAccountAlreadyLinked(Platform platform) { }
    void ShowAccountLinkedSucessfully() { }
    void ShowLinkAccountErrorMessage(BackendError error) { }
    /// <summary>A short notice that closes by itself.</summary>
    void ToggleSimplePopupUI(string text) { }
    /// <summary>The player is on a page or in a popup, which a notification would interrupt.</summary>
    bool isBusy => false;
    /// <summary>A notice with a title and time to read both lines.</summary>
    void ShowNotification(string title, string text) { }
}

/// <summary>Sign-in providers other than the guest login.</summary>
public enum Platform { GooglePlayGames, Apple }
