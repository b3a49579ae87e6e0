using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The four tutorial steps that lead a new player through workshop, racks and range. Progress isn't saved.</summary>
public sealed partial class MainMenuManager
{
    private const float LockedAlpha = 0.5f;
    private const string ShopLockedText = "The shop unlocks after your first visit to the range";

    /// <summary>Elements of other pages that are hidden during the tutorial.</summary>
    public readonly List<SceneObject> selectGunUIElements = [];
    private readonly Dictionary<Button, string> locked = [];
    public bool shopLocked { get; private set; }
    public bool gunRackLocked { get; private set; }
    public bool newsLocked { get; private set; }

    private IEnumerable<Button> PostTutorialButtons =>
        [newsButton, openDailies, shareScreenshot, goToEventButton, goToContestButton, goToPVPButton, goToDailyMissionsButton, goToAchievementsButton];

    /// <summary>Only the workshop is unlocked: the first gun is built there.</summary>
    public void Step1Ftue()
    {
        SetLock(goToShopButton, shopText, ShopLockedText);
        SetLock(goToGunRangeButton, gunRackText, "Build your first gun in the workshop to unlock the racks");
        ftueRangeShine.SetActive(false);
        foreach (Button button in PostTutorialButtons) button.SetActive(false);
        foreach (SceneObject element in selectGunUIElements) element.SetActive(false);
        shopLocked = gunRackLocked = newsLocked = GameManager.instance.tutorialActive = true;
    }

    /// <summary>The gun is saved: unlocks the racks.</summary>
    public void Step2Ftue()
    {
        SetLock(goToGunRangeButton, gunRackText);
        ftueRangeShine.SetActive(true);
        gunRackLocked = false;
    }

    /// <summary>Unlocks everything and flags the free crate.</summary>
    public void Step3Ftue()
    {
        UnlockAll();
        ActivateAlert(mainMenuShopAlertObj, true);
        PlayFabManager.instance.CheckForEventUnlock(false);
        ToggleMainMenuEventAlert(true);
        ToggleMainMenuContestAlert(true);
        ToggleMainMenuPVPAlert(true);
    }

    /// <summary>Ends the tutorial and unlocks everything: for players who don't need it, and on sign-out.</summary>
    public void SkipTutorial()
    {
        UnlockAll();
        gunRackLocked = newsLocked = GameManager.instance.tutorialActive = false;
    }

    private void UnlockAll()
    {
        SetLock(goToShopButton, shopText);
        SetLock(goToGunRangeButton, gunRackText);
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
        WorkshopManager.instance.autoShowGunTutorial = true;
    }

    private static async Task ShowFirstNews()
    {
        await NewsManager.instance.Initialize();
        NewsManager.instance.ShowNews();
    }

    /// <param name="reason">What the player must do first; null unlocks the button.</param>
    private void SetLock(Button button, Text label, string? reason = null)
    {
        if (reason is null) locked.Remove(button); else locked[button] = reason;
        label.alpha = reason is null ? 1 : LockedAlpha;
    }

    /// <summary>Also shows the reason if the button is locked.</summary>
    private bool IsLocked(Button button)
    {
        if (!locked.TryGetValue(button, out string? reason)) return false;
        Explain(reason);
        return true;
    }

    public void ExplainLockedShop() => Explain(ShopLockedText);

    private static void Explain(string reason)
    {
        AudioManager.instance.PlayLocked();
        UIManager.instance.ToggleSimplePopupUI(reason);
    }
}
