using Tolerance.Backend;

namespace Tolerance.Game.Online;

/// <summary>
/// What the online side shows and asks for: the interface shell binds itself to <see cref="PlayFabManager.screen"/>. Without a
/// shell nothing is shown, and everything still runs.
/// </summary>
public interface IOnlineScreen
{
    /// <summary>The login screen: with its sign-in buttons, or, while loading, with the progress bar.</summary>
    void ToggleLoginScreen(bool showLoginBG, bool showLoading) { }
    /// <summary>How far the login is, from 0 to 1.</summary>
    void UpdateProgressBar(float share, string text) { }
    void ToggleLoadingScreen(bool state, bool loadingIcon, bool pos) { }
    /// <summary>The waiting ring over the running page, until its holder lets it go.</summary>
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
    /// <summary>After a login: the main menu and the news, unless the player is on another page already.</summary>
    void ShowMenuAfterLogin() { }
    /// <summary>After a log-out: the first scene, as at the start of the game.</summary>
    Task ReturnToStart() => Task.CompletedTask;

    void ShowNoInternet() { }
    void ShowNewPatch() { }
    void ShowNewSessionLogin() { }
    /// <summary>The saved data could not be read or cannot be written: says what that means.</summary>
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
}

/// <summary>Where a player can sign in besides as a guest.</summary>
public enum Platform { GooglePlayGames, Apple }
