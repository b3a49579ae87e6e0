/*
 * Gives the online layer its way to speak to the player: popups for errors, missing funds, account
 * linking and maintenance, short toasts, a banner for unsaved changes and a server clock. Most
 * popups fill a PopupData and hand it to ShowPopup, while connection, update and session problems
 * go to the universal popup. Maintenance and the server clock each run a routine that a newer call
 * stops and replaces. The last methods open the menu after a login, clear a player's dialogs and
 * bring the game back to its start.
 */
using System.Collections;
using System.Globalization;
using Tolerance.Backend;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Popups for the online layer: maintenance, network errors, insufficient funds and account linking.</summary>
public sealed partial class UIManager : IOnlineScreen
{
    /// <summary>
    /// Shared objects that several methods below write into before showing them, so text and
    /// callbacks from one call remain until the next call overwrites them.
    /// </summary>
    public PopupData purchaseErrorPopupData = new(), insufficientGoldPopupData = new(), insufficientCashPopupData = new(),
        insufficientGoldMiniPopupData = new(), insufficientCashMiniPopupData = new(), insufficientTicketPopupData = new(), insufficientMedalPopupData = new(),
        newAccountLinkedPopupData = new(), accountLinkedPopupData = new(), sucessfulAccountLinkedPopupData = new(), existingAccountPopupData = new(),
        generalError = new(), gameMaintenanceInProgress = new(), refocusFromWeeklyEvent = new(), refocusFromPVPEvent = new();

    [NotCloned] private Routine? maintenanceCountdownCoroutine;
    /// <summary>
    /// Completed by CountDown when the end time has passed, or at once when no end time is given.
    /// </summary>
    private TaskCompletionSource? maintenanceFinishedTcs;

    /// <summary>Loads the word lists of the name filter.</summary>
    public Task OnLogin()
    {
        // Loading happens before the finished task is returned, so ConfirmName can use the filter
        // as soon as this call is over.
        ProfanityFilter.Load();
        return Task.CompletedTask;
    }

    /// <summary>
    /// The retry starts the whole initialization again; Forget lets it run without the popup
    /// waiting for it.
    /// </summary>
    public void ShowNoInternet() => universal.Show("NETWORK ERROR", "Please check your internet connection and retry.", "RETRY",
        () => PlayFabManager.instance.Initialize().Forget("The login"));
    public void ShowNewPatch() => universal.Show("APP UPDATE REQUIRED", "Please update the app to continue playing.", "UPDATE", () =>
    {
        GameManager.instance.GoToReview();
        // Brings back the login screen with its buttons, so that the player finds a way on when
        // returning to the game.
        ToggleLoginScreen(true, false);
    });
    public void ShowNewSessionLogin() => universal.Show("MULTIPLE LOGIN DETECTED", "This account has been logged in from a different device.", "RELOGIN",
        () => ToggleLoginScreen(true, false));

    /// <summary>Reports that required systems failed to start, instead of opening an unresponsive menu.</summary>
    public void ShowCannotStart(IEnumerable<string> parts) =>
        universal.ShowFatal("THE GAME CAN'T START", $"Part of the game is damaged: {string.Join(", ", parts.Distinct())}.\nPlease reinstall the game.");
    public void ShowPartlyDamaged(IEnumerable<string> parts) =>
        universal.Show("PART OF THE GAME IS DAMAGED",
            $"This won't work: {string.Join(", ", parts)}.\nPlease reinstall the game.", "CONTINUE", static () => { });

    public void ShowPurchaseError()
    {
        // A full disk has its own notice because the player can solve it and needs to know that no
        // money was taken.
        if (PlayFabManager.instance.diskIsFull) ShowNotice("Purchase failed", "Nothing was charged: the disk is full. Free some space, then try again.", "OK");
        else ShowPopup(purchaseErrorPopupData);
    }
    public void ShowInsufficientTicket() => ShowPopup(insufficientTicketPopupData);
    public void ShowInsufficientMedal() => ShowPopup(insufficientMedalPopupData);
    public void ShowInsufficientGold(int missing) => ShowInsufficient(insufficientGoldPopupData, "Gold", missing);
    public void ShowInsufficientCash(int missing) => ShowInsufficient(insufficientCashPopupData, "Cash", missing);
    public void ShowInsufficientGoldMini(int missing) => ShowInsufficient(insufficientGoldMiniPopupData, "Gold", missing);
    public void ShowInsufficientCashMini(int missing) => ShowInsufficient(insufficientCashMiniPopupData, "Cash", missing);
    public void ShowAccountLinkedSucessfully() => ShowPopup(sucessfulAccountLinkedPopupData);
    /// <summary>
    /// Goes by itself and needs no answer, unlike the popups; DeleteAccount and AwaitClaim use it
    /// for their failures.
    /// </summary>
    public void ShowTryAgain() => ToggleSimplePopupUI(PlayFabManager.instance.diskIsFull ? "The disk is full" : "Try Again");
    public bool isBusy => !MainMenuManager.instance.isFree;
    public void ShowNotification(string title, string text) => MainMenuManager.instance.reminder.Show($"{title}\n<size=85%>{text}", holdSeconds: 4);

    public void ShowPending(Pending status)
    {
        // The status can arrive when the banner no longer exists, and then there is nothing to
        // update.
        if (!pendingBanner.IsAlive()) return;
        // The text below is set for Nothing too, but the banner is hidden then, so its fallback
        // line isn't seen.
        pendingBanner.SetActive(status != Pending.Nothing);
        pendingText.text = status switch
        {
            Pending.DiskFull => "Not saved: the disk is full. Retrying...",
            Pending.Request => "Not confirmed yet. Retrying...",
            Pending.Record => "Not saved yet. Retrying...",
            _ => "Connection problem. Retrying...",
        };
    }

    /// <summary>Shows the spinner until a claim is settled, and tells the player unless there is a reward to reveal.</summary>
    public async Task<ClaimResult> AwaitClaim(Task<ClaimResult> claim)
    {
        using IDisposable waiting = ShowWaiting();
        // The spinner is released when the method is left, also when the claim throws, because the
        // using declaration covers the whole body.
        ClaimResult result = await claim;
        if (result == ClaimResult.Failed) ShowTryAgain();
        else if (result == ClaimResult.AlreadyPaid) ToggleSimplePopupUI("Already claimed");
        // Other results bring no message here; the caller gets the result and can reveal the
        // reward.
        return result;
    }

    public void ShowAccountBeingDeleted() => ShowNotice("Account deleted", "This account is being deleted. In a few minutes you can start a new one.", "Back");

    public void ShowSavedDataNotice(string notice) => ShowNotice("Your saved data", notice, "Continue");

    /// <summary>
    /// Makes a new PopupData for each notice with a single button, so the shared ones keep their
    /// texts.
    /// </summary>
    private void ShowNotice(string header, string text, string button) =>
        ShowPopup(new() { okButtonType = true, popUpHeader = header, popupDesc = text, popupOkButtonString = button });

    private void ShowInsufficient(PopupData question, string currency, int missing)
    {
        // Both the amount and the sentence are rewritten at each call, since the popup object is
        // reused. A shortfall of 1250 reads "1,250" where the culture groups digits with commas.
        question.priceDiff = missing;
        question.popupDesc = $"You need <color=yellow>{missing:N0}</color> more {currency}.\n Would you like to get more?";
        ShowPopup(question);
    }

    /// <summary>In these popups the no button leads to the shop; yes only closes.</summary>
    private void BindShopPopups()
    {
        // The manager is looked up when the button is pressed, not when the popups are bound.
        // Gold, cash and tickets open the full shop at their own tab, while the mini popups open
        // the small shop over the current page.
        insufficientGoldPopupData.popupNoButtonCallback = () => ShopManager.instance.OpenShop(ShopTab.Gold);
        insufficientCashPopupData.popupNoButtonCallback = () => ShopManager.instance.OpenShop(ShopTab.Cash);
        insufficientTicketPopupData.popupNoButtonCallback = () => ShopManager.instance.OpenShop(ShopTab.Tickets);
        insufficientGoldMiniPopupData.popupNoButtonCallback = () => ShopManager.instance.ToggleMiniShop(true, ShopTab.Gold);
        insufficientCashMiniPopupData.popupNoButtonCallback = () => ShopManager.instance.ToggleMiniShop(true, ShopTab.Cash);
    }

    public void ShowAccountNotFound(Platform platform)
    {
        newAccountLinkedPopupData.popUpHeader = "Account Not Found";
        newAccountLinkedPopupData.popupDesc = $"No account was found linked to your {NameOf(platform)}.\n"
            + $"Would you like to link your current account to {NameOf(platform)} now?\n"
            + (PlayFabManager.instance.hasTestSignIns ? "This is a test sign-in: it works on this computer only."
                : "Linking lets you access your account on any device.");
        // A method group is bound to the manager that exists now, while a lambda would look it up
        // on the press. Both answers have to reach the manager, since a link is waiting to be
        // continued or cancelled.
        newAccountLinkedPopupData.popupYesButtonCallback = PlayFabManager.instance.ContinueLink;
        newAccountLinkedPopupData.popupNoButtonCallback = PlayFabManager.instance.CancelLink;
        ShowPopup(newAccountLinkedPopupData);
    }

    public void ShowAccountAlreadyLinked(Platform platform)
    {
        // Chooses the form with two buttons, whose captions are set below.
        accountLinkedPopupData.okButtonType = false;
        accountLinkedPopupData.popupDesc = $"We are unable to link your account because your {NameOf(platform)} is already connected to another account.\n"
            + $"To access that account, please sign out and log in again using {NameOf(platform)}.";
        (accountLinkedPopupData.popupYesButtonString, accountLinkedPopupData.popupNoButtonString) = ("Sign Out", "Back");
        // Only this answer signs the player out; the other reloads the stored account's state in
        // the settings.
        accountLinkedPopupData.popupYesButtonCallback = () => SettingsManager.instance.SignOut(thenAs: null);
        accountLinkedPopupData.popupNoButtonCallback = SettingsManager.instance.LoadStoredAccountHelper;
        ShowPopup(accountLinkedPopupData);
    }
    /// <summary>
    /// Every platform other than Apple gets the second name, so a new platform needs its own case
    /// here.
    /// </summary>
    private static string NameOf(Platform platform) => platform == Platform.Apple ? "Apple ID" : "Google Play Games";

    /// <summary>Shows the service's error as it comes, for the player to pass on to the support.</summary>
    public void ShowLinkAccountErrorMessage(BackendError error)
    {
        generalError.okButtonType = true;
        generalError.popUpHeader = $"{error.Name} | code {error.HttpStatus}";
        // One entry per field, with its messages joined by commas: a field "Name" with "short" and
        // "taken" becomes "Name: short, taken". The query runs when the text below is built.
        IEnumerable<string> details = error.Details.Select(static field => $"{field.Key}: {string.Join(", ", field.Value)}");
        generalError.popupDesc = $"{error.Message}\n{string.Join('\n', details)}";
        generalError.popupOkButtonString = "BACK";
        ShowPopup(generalError);
    }

    /// <summary>Blocks the game with a maintenance notice. The task completes when the maintenance ends.</summary>
    public Task ShowGameMaintenance(MaintenanceStatusData maintenance)
    {
        PopupData look = gameMaintenanceInProgress;
        // Copies the look into a new object, so the countdown can recognize its own notice and the
        // shared texts stay unchanged.
        var notice = new PopupData
        {
            okButtonDisplay = false, okButtonType = true, popUpHeader = look.popUpHeader, headerTextColor = look.headerTextColor,
            descTextColor = look.descTextColor, popupDesc = Describe(maintenance),
        };
        ShowPopup(notice);
        // Stops the older countdown, which would otherwise go on and withdraw its own notice
        // later.
        maintenanceCountdownCoroutine?.Stop();
        // The code that awaits the task is then not run inside SetResult or inside the countdown's
        // step.
        maintenanceFinishedTcs = new(TaskCreationOptions.RunContinuationsAsynchronously);
        // Without an end time there is nothing to count, so the task is complete at once and no
        // routine withdraws the notice.
        if (string.IsNullOrWhiteSpace(maintenance.EndTime)) maintenanceFinishedTcs.SetResult();
        else maintenanceCountdownCoroutine = StartRoutine(CountDown(notice, maintenance, maintenanceFinishedTcs));
        return maintenanceFinishedTcs.Task;
    }

    private IEnumerator CountDown(PopupData notice, MaintenanceStatusData maintenance, TaskCompletionSource finished)
    {
        var second = new WaitSeconds(1);
        // Compares with the clock on each pass instead of counting passes, so late wake-ups don't
        // add up. An end time already past skips the loop and withdraws the notice directly.
        while (maintenance.EndTimeUtc > Clock.UtcNow)
        {
            // Another popup may have replaced it.
            if (popup.Current == notice) popup.Write(Describe(maintenance), notice.descTextColor);
            yield return second;
        }
        // The notice goes before the task completes, so whoever waits for it continues with the
        // popup already withdrawn.
        WithdrawPopup(notice);
        finished.TrySetResult();
    }

    private string Describe(MaintenanceStatusData maintenance)
    {
        TimeSpan left = maintenance.EndTimeUtc - Clock.UtcNow;
        // Once the time is up only the text is left, and a missing text becomes an empty one.
        return left > TimeSpan.Zero ? $"{maintenance.MaintenanceText}\n<color=#00C6FF>{FormatTimeSpan(left)}</color>" : maintenance.MaintenanceText ?? "";
    }

    public string FormatTimeSpan(TimeSpan span)
    {
        // Starts at the largest unit that isn't zero and keeps the smaller ones: 3605 seconds give
        // "1h 0m 5s" and 59 seconds give "59s". A negative span of less than a minute gives "0s".
        string seconds = $"{Math.Max(0, span.Seconds)}s", minutes = $"{span.Minutes}m {span.Seconds}s";
        if (span.TotalDays >= 1) return $"{span.Days}d {span.Hours}h {minutes}";
        if (span.TotalHours >= 1) return $"{span.Hours}h {minutes}";
        return span.TotalMinutes >= 1 ? minutes : seconds;
    }

    /// <summary>Opens the menu, unless the player has navigated elsewhere during the login.</summary>
    public void ShowMenuAfterLogin()
    {
        if (GameManager.instance.currentSceneIndex != SceneId.Menu) return;
        // An active weekly event takes precedence: its page is closed, and neither the menu nor
        // the news is opened from here.
        if (WeeklyEventManager.instance.EventActive) { WeeklyEventManager.instance.CloseWeeklyEventPage(); return; }
        // Any page, an open profile or another area means that the player has moved on, and the
        // menu would cover it.
        if (Managers.Shown is not null || profile.Canvas.enabled || AreaRouter.instance.Current != GameArea.Menu) return;
        MainMenuManager.instance.ToggleMainMenuCanvas(true).Forget("Opening the menu");
        // The news doesn't wait for the menu, whose opening runs on as its own task.
        NewsManager.instance.ShowNews();
    }

    /// <summary>Closes the signed-out player's dialogs without running their callbacks.</summary>
    public void ForgetPlayer()
    {
        HideProfile();
        deletion.Hide();
        if (naming.IsShown) naming.Hide();
        // Closing without an answer matters here, as a callback would act for a player who has
        // just signed out.
        if (popup.IsShown) popup.Close(answering: false);
    }

    public async Task ReturnToStart()
    {
        // Set before the first await, so code that runs in between already finds the menu as the
        // current scene.
        GameManager.instance.currentSceneIndex = SceneId.Menu;
        await MainMenuManager.instance.ToggleMainMenuCanvas(false);
        LightingManager.instance.LightOnly(LightRig.MainMenu); // the login screen has the menu scene as its background
        await GameManager.instance.LoadScene(SceneId.Menu);
    }

    /// <summary>
    /// The public method has a fourth parameter for the caller's name, so its signature doesn't
    /// match the interface and this one passes the call on.
    /// </summary>
    void IOnlineScreen.ToggleLoadingScreen(bool state, bool loadingIcon, bool pos) => ToggleLoadingScreen(state, loadingIcon, pos);

    public Text serverTimeText = null!;
    [NotCloned] private Routine? serverClock;

    /// <summary>Starts the clock of the developer service overlay at this time.</summary>
    public void UpdateTimeUI(DateTime serverTime)
    {
        // Two clocks running at once would write different times to the same label.
        serverClock?.Stop();
        serverClock = StartRoutine(Tick());

        IEnumerator Tick()
        {
            // The parameter itself is the clock's state and moves on by one second after each
            // wait. Only the time of day is written, so 23:59:59 is followed by 00:00:00.
            for (var second = new WaitSeconds(1); ; serverTime = serverTime.AddSeconds(1))
            {
                serverTimeText.text = serverTime.TimeOfDay.ToString("hh':'mm':'ss", CultureInfo.InvariantCulture);
                yield return second;
            }
        }
    }

    // The game doesn't call this: it uses ShowAccountAlreadyLinked.
    public void ShowAnotherAccountLinked() => ShowPopup(existingAccountPopupData);
}
