using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The days on which every pack of gold holds more.</summary>
public sealed partial class ShopManager
{
    [NotCloned] private DateTime goldBonusEndDateTime, lastCallGoldBonusData;
    [NotCloned] private double nextBonusRead;

    /// <summary>The share that comes on top now; 0 without a bonus.</summary>
    public float goldBonusPercentage { get; private set; }

    /// <summary>Asks for the bonus, once a UTC day.</summary>
    public async Task CheckGoldBonusAvailability()
    {
        if (lastCallGoldBonusData.Date == Clock.UtcNow.Date || Time.unscaledTimeAsDouble < nextBonusRead || !PlayFabManager.instance.isClientLoggedIn) return;
        nextBonusRead = Time.unscaledTimeAsDouble + SecondsBetweenReads;        // a service in trouble is left in peace
        GoldBonusData? bonus = PlayFabManager.ReadRecord(await PlayFabManager.instance.GetTitleData(TitleKeys.GoldBonus), ShopJson.Default.GoldBonusData);
        if (bonus is null) return;
        (lastCallGoldBonusData, goldBonusEndDateTime) = (Clock.UtcNow, RecordDates.Utc(bonus.EndTime));
        GoldBonusSetup(bonus.Available && goldBonusEndDateTime > Clock.UtcNow ? bonus.BonusPercentage : 0);
    }

    private void GoldBonusSetup(float share)
    {
        goldBonusPercentage = share;
        MainMenuManager.instance.ToggleShopButton(share > 0);
        goldBonusTabButtonObject.SetActive(share > 0);
        if (openTab == ShopTab.Gold) ShowGold();
        ShowGoldBonus();
    }

    private void FollowGoldBonus()
    {
        if (lastCallGoldBonusData.Date != Clock.UtcNow.Date) CheckGoldBonusAvailability().Forget("Asking for the gold bonus");
        if (goldBonusPercentage > 0 && goldBonusEndDateTime <= Clock.UtcNow) GoldBonusSetup(0);
        if (goldBonusPercentage > 0) ShowGoldBonus();
    }

    /// <summary>Tells in the menu and on the pages with gold how long the bonus lasts.</summary>
    private void ShowGoldBonus()
    {
        bool on = goldBonusPercentage > 0;
        goldBonusShopPageTimer.SetActive(on);
        miniShopGoldBonusTimer.SetActive(on && miniShopGoldUI.activeSelf);
        miniShopHeader.SetActive(!miniShopGoldBonusTimer.sceneObject.activeSelf);
        if (!on) return;
        TimeSpan left = goldBonusEndDateTime - Clock.UtcNow;
        string brief = left.Days > 0 ? $"{left.Days}d {left.Hours}h" : left.Hours > 0 ? $"{left.Hours}h {left.Minutes}m" : $"{left.Minutes}m";
        MainMenuManager.instance.goldBonusShopButtonText.text = "BONUS: " + brief;
        goldBonusShopPageTimer.text = miniShopGoldBonusTimer.text = "<color=#00FF1E>Bonus ends in : </color>"
            + (left.Days > 0 ? $"{brief} {left.Minutes}m" : brief);
    }
}
