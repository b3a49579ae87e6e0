using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The four tutorial steps that lead a new player through workshop, racks and range. Progress isn't saved.</summary>
public sealed partial class MainMenuManager
{
    private const string LockedIcon = "lock", ShopIcon = "shop", GunRackIcon = "rack";

    /// <summary>Elements of other pages that are hidden during the tutorial.</summary>
    public readonly List<SceneObject> selectGunUIElements = [];
    public bool shopLocked { get; private set; }
    public bool gunRackLocked { get; private set; }
    public bool newsLocked { get; private set; }

    private IEnumerable<Button> PostTutorialButtons =>
        [newsButton, openDailies, shareScreenshot, goToEventButton, goToContestButton, goToPVPButton, goToDailyMissionsButton, goToAchievementsButton];

    /// <summary>Only the workshop is unlocked: the first gun is built there.</summary>
    public void Step1Ftue()
    {
        SetLock(goToShopButton, shopIcon, LockedIcon);
        SetLock(goToGunRangeButton, gunRackIcon, LockedIcon);
        ftueRangeShine.SetActive(false);
        goldBonusShopButtonObject.SetActive(false);
        foreach (Button button in PostTutorialButtons) button.SetActive(false);
        foreach (SceneObject element in selectGunUIElements) element.SetActive(false);
        shopLocked = gunRackLocked = newsLocked = GameManager.instance.tutorialActive = true;
    }

    /// <summary>The gun is saved: unlocks the racks.</summary>
    public void Step2Ftue()
    {
        SetLock(goToGunRangeButton, gunRackIcon, GunRackIcon);
        ftueRangeShine.SetActive(true);
        gunRackLocked = false;
    }

    /// <summary>Unlocks everything and offers the free crate.</summary>
    public void Step3Ftue()
    {
        // The racks can be opened again before the tutorial ends, when the crate may already have been used.
        if (shopLocked) ShopManager.instance.freeCrateAvailable = true;
        UnlockAll();
        ActivateAlert(mainMenuShopAlertObj, true);
        PlayFabManager.instance.CheckForEventUnlock(false);
        ToggleMainMenuEventAlert(true);
        ToggleMainMenuContestAlert(true);
        ToggleMainMenuPVPAlert(true);
    }

    /// <summary>Ends the tutorial and unlocks everything on sign-out.</summary>
    public void SkipTutorial()
    {
        UnlockAll();
        gunRackLocked = newsLocked = GameManager.instance.tutorialActive = false;
    }

    private void UnlockAll()
    {
        SetLock(goToShopButton, shopIcon, ShopIcon);
        SetLock(goToGunRangeButton, gunRackIcon, GunRackIcon);
        ftueRangeShine.SetActive(false);
        foreach (Button button in PostTutorialButtons) button.SetActive(true);
        foreach (SceneObject element in selectGunUIElements) element.SetActive(true);
        shopLocked = false;
    }

    /// <summary>Called on returning to the menu; shows the news the first time after the tutorial.</summary>
    public void Step4Ftue()
    {
        if (GameManager.instance.tutorialActive) return;
        DailyRewardManager.instance.Initialize(DailyRewardManager.instance.dailyIndex, DailyRewardManager.instance.hasDailies);
        if (!newsLocked) return;
        newsLocked = false;
        ShowFirstNews().Forget("Showing the news");
        WorkshopManager.instance.ToggleAutoShowGunTutorial(true);
    }

    private static async Task ShowFirstNews()
    {
        await NewsManager.instance.Initialize();
        NewsManager.instance.ShowNews();
    }

    private static void SetLock(Button button, Icon icon, string shown) => (icon.icon, button.interactable) = (shown, shown != LockedIcon);
}
