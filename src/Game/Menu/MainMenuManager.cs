/*
 * Runs the menu's persistent UI: it wires the buttons to the other managers and shows or hides the
 * menu as the player moves between areas. Initialize registers Show with the area router, which
 * then drives the menu, its camera and the displayed gun. Pages that open over the menu hide it
 * through HideMenu or HideUnderPage instead, and both end in ToggleMainMenuCanvas. The tutorial
 * and menu gun halves of the class share these buttons and are also reached from the account
 * events subscribed to here.
 */
using System.Collections;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The hub from which the player reaches everything else.</summary>
public sealed partial class MainMenuManager : Singleton<MainMenuManager>
{
    /// <summary>
    /// How long a page button stays disabled after a click, in seconds.
    /// </summary>
    private const float PageButtonSeconds = 1;

    public Canvas mainMenuCanvas = null!;
    public RectTransform mainMenuSafeArea = null!;
    /// <summary>
    /// Initialize attaches handlers to these, so they must be assigned before it runs.
    /// </summary>
    public Button openSettings = null!, openDailies = null!, shareScreenshot = null!, newsButton = null!, goToWorkshopButton = null!,
        goToGunRangeButton = null!, goToEventButton = null!, goToContestButton = null!, goToPVPButton = null!, goToShopButton = null!,
        goToDailyMissionsButton = null!, goToAchievementsButton = null!, profileButton = null!;
    /// <summary>
    /// These may be null: ActivateAlert skips a badge that isn't there.
    /// </summary>
    public Badge? dailyRewardAlert, mainMenuShopAlertObj, screenshortAlert, workshopButtonAlertObj, goToDailyMissionsAlertObj, goToAchievementsAlertObj,
        eventAlertObj, contestAlertObj, pvpAlertObj;
    public Text eventTimerText = null!, contestTimerText = null!, goldBonusShopButtonText = null!;
    public Image eventButtonImage = null!;
    public Icon shopIcon = null!, gunRackIcon = null!, goToDailyMissionsIcon = null!, goToAchievementsIcon = null!;
    public SceneObject eventDetailUI = null!, eventLockedUI = null!, contestDetailUI = null!, contestLockedUI = null!;
    public SceneObject goldBonusShopButtonObject = null!, ftueRangeShine = null!;
    /// <summary>Part of the menu, so that whatever opens over the menu covers it.</summary>
    public ToastPanel reminder = null!;

    /// <summary>Whether the menu is shown with nothing over it.</summary>
    public bool isFree => mainMenuCanvas.enabled && Focus.CanReach(openSettings);

    /// <summary>
    /// Call this once. It adds event subscriptions that are not removed, so a second call would
    /// make each event run its handlers twice.
    /// </summary>
    public Task Initialize()
    {
        UIManager.instance.IndividualCanvasAspectHandling(mainMenuCanvas);
        UIManager.instance.notchedUI.Add(mainMenuSafeArea);
        AreaRouter.instance.Register(GameArea.Menu, Show);
        // The lambdas look up the other managers at the click, so those managers needn't exist yet
        // when the buttons are bound.
        Bind(openSettings, () => SettingsManager.instance.ToggleSettingsUI(true, true));
        Bind(openDailies, () => DailyRewardManager.instance.ShowDailies());
        Bind(newsButton, () => NewsManager.instance.OnOpenNewsButton());
        Bind(profileButton, () => UIManager.instance.ToggleProfile(true));
        Bind(goToWorkshopButton, () => WorkshopManager.instance.OnOpenWorkshop());
        Bind(goToGunRangeButton, () => GunRackManager.instance.OpenGunRack());
        Bind(goToShopButton, () => OpenShop(ShopTab.First));
        BindPage(goToEventButton, () => WeeklyEventManager.instance.OpenWeeklyEventPage());
        BindPage(goToContestButton, () => ContestManager.instance.EnterContestPage());
        // Opening the page also clears its alert, as the player has now seen it.
        BindPage(goToPVPButton, () => { PVPEventManager.instance.OpenPVPEvent(); ToggleMainMenuPVPAlert(false); });
        BindPage(goToDailyMissionsButton, () => DailyMissionsManager.instance.OpenDailyMissions());
        BindPage(goToAchievementsButton, () => AchievementManager.instance.OpenAchievement());
        PlayFabManager.instance.MenuGunRead += LoadMainMenuGun;
        // Signing out drops the account's gun and ends its tutorial, so neither the display nor
        // the locks carry over to whoever signs in next.
        PlayFabManager.instance.LoggedOut += () => { SetNewGunDisplayMenu(null); SkipTutorial(); };
        // The flag says unlocked and the method takes locked, hence the negation. The contest
        // button follows the same flag.
        PlayFabManager.instance.FlagsChanged += () => ToggleMainMenuEventLockedUI(!PlayFabManager.instance.EventUnlocked);
        return Task.CompletedTask;
    }

    /// <summary>Opens the shop; closing it returns to the menu.</summary>
    public void OpenShop(ShopTab tab)
    {
        // This switches off the UI and the light but leaves the camera alone, which is why the
        // close callback only has to turn the canvas back on and needn't go through Show.
        HideMenu();
        ShopManager.instance.OpenShop(tab);
        ShopManager.instance.AssignCloseShopCallback(() =>
        {
            ToggleMainMenuCanvas(true).Forget();
            UIManager.instance.SetLoadingScreenWithTimer(0.2f);
            AudioManager.instance.PlayWoosh();
        });
    }

    /// <summary>Shows or hides the menu immediately; only the gold bonus check is asynchronous.</summary>
    public async Task ToggleMainMenuCanvas(bool state)
    {
        mainMenuCanvas.enabled = state;
        UIManager.instance.playerStatsCanvas.enabled = state;
        UIManager.instance.TogglePlayerCashGoldCanvas(state);
        LightingManager.instance.SetMainMenuLightState(state);
        // Reached on hiding as well as on showing. The switches above have already taken effect by
        // this point, so callers can drop the task and still rely on the new state.
        await ShopManager.instance.CheckGoldBonusAvailability();
    }

    /// <summary>Hides the menu's UI but keeps its room lit, as the background of a page. The balances stay, in front of it.</summary>
    public void HideUnderPage(Canvas page)
    {
        // The order matters: HideMenu also turns off the light and the balances, so both have to
        // be turned on again after it, not before.
        HideMenu();
        LightingManager.instance.SetMainMenuLightState(true);
        UIManager.instance.TogglePlayerCashGoldCanvas(true);
        // One above the page's own order, so for a page at 10 the balances are drawn at 11.
        UIManager.instance.SetPlayerCashGoldCanvasOrder(page.sortingOrder + 1);
    }

    /// <summary>
    /// Does nothing outside the menu scene, where there is no stage and so no camera to switch.
    /// </summary>
    public void ShowCamera(bool shown) { if (MenuStage.current is { } stage) stage.mainMenuCamera.enabled = shown; }

    public void ActivateAlert(Badge? badge, bool activate) => badge?.sceneObject.SetActive(activate);
    public void ToggleMainMenuNewGunUnlockAlert(bool state) => ActivateAlert(workshopButtonAlertObj, state);
    public void ToggleMainMenuEventAlert(bool state) => ActivateAlert(eventAlertObj, state);
    public void ToggleMainMenuContestAlert(bool state) => ActivateAlert(contestAlertObj, state);
    public void ToggleMainMenuPVPAlert(bool state) => ActivateAlert(pvpAlertObj, state);

    public void UpdateMainMenuEventButtonSprite(Sprite sprite)
    {
        eventButtonImage.sprite = sprite;
        eventButtonImage.SetActive(true);
    }

    /// <summary>
    /// Locks or unlocks the contest along with the event. To change the contest alone, call
    /// ToggleMainMenuContestLockedUI afterwards, or this method will overwrite it.
    /// </summary>
    public void ToggleMainMenuEventLockedUI(bool locked)
    {
        eventDetailUI.SetActive(!locked);
        eventLockedUI.SetActive(locked);
        goToEventButton.interactable = !locked;
        ToggleMainMenuContestLockedUI(locked);
    }
    public void ToggleMainMenuContestLockedUI(bool locked)
    {
        contestDetailUI.SetActive(!locked);
        contestLockedUI.SetActive(locked);
        goToContestButton.interactable = !locked;
    }

    /// <summary>Shows the bonus tag on the shop button.</summary>
    public void ToggleShopButton(bool goldBonusAvailable)
    {
        // During the tutorial the call is ignored, so a bonus check that finishes late can't bring
        // back the tag that Step1Ftue has hidden.
        if (!GameManager.instance.tutorialActive) goldBonusShopButtonObject.SetActive(goldBonusAvailable);
    }

    /// <summary>
    /// The router's callback for the menu area. Unlike HideMenu, it switches the camera too,
    /// because another area may show a view of its own.
    /// </summary>
    private void Show(bool shown)
    {
        // A gun spawned while the room was inactive hasn't been fitted to the stand yet.
        if (shown) MenuStage.current?.LayOut(menuGunSlotDisplay?.sceneObject);
        ShowCamera(shown);
        ToggleMainMenuCanvas(shown).Forget();
    }

    /// <summary>
    /// The task is dropped on purpose: the menu is hidden by the time the call returns, and only
    /// the bonus check may still be running.
    /// </summary>
    private void HideMenu() => ToggleMainMenuCanvas(false).Forget();
    private static void Bind(Button button, Action open) => button.OnClick(AudioManager.instance.PlayButton1SFX, open);

    /// <summary>Debounced, so that a double click opens the page once.</summary>
    private void BindPage(Button button, Action open) => button.OnClick(AudioManager.instance.PlayButton1SFX, () =>
    {
        // Disabled before the page opens, so the second click of a double click finds the button
        // inactive.
        button.interactable = false;
        // Scheduled before open is called, so an exception in open can't prevent the timer from
        // being started.
        StartRoutine(AllowAgain());
        open();
        IEnumerator AllowAgain()
        {
            yield return new WaitSeconds(PageButtonSeconds);
            button.interactable = true;
        }
    });
}
