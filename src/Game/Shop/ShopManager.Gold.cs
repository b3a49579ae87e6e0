/*
 * Runs the gold bonus from its fetch to its end. ShopEventTimer is called every second while the
 * client is logged in: it asks for the data if none has been read this UTC day, ends a bonus whose
 * time is up and refreshes the countdown. GoldBonusSetup stores the fraction and redraws whatever
 * depends on it.
 */
using Tolerance.Backend;
using Tolerance.Backend.Wire;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The gold bonus: a timed event in which gold packs pay extra.</summary>
public sealed partial class ShopManager
{
    /// <summary>
    /// lastCallGoldBonusData is set only once the data has been parsed, so a failed read is tried
    /// again. Its default date matches no real day, which makes the first check fetch.
    /// </summary>
    [NotCloned] private DateTime goldBonusEndDateTime, lastCallGoldBonusData;
    [NotCloned] private double nextBonusRead;

    /// <summary>The extra gold as a fraction; 0 without a bonus.</summary>
    public float goldBonusPercentage { get; private set; }

    /// <summary>Fetches the bonus, once per UTC day.</summary>
    public async Task CheckGoldBonusAvailability()
    {
        if (lastCallGoldBonusData.Date == Clock.UtcNow.Date)
        {
            Log.Info("[GoldBonus] Already checked today and is available. Skipping re-fetch.");
            GoldBonusSetup(goldBonusPercentage); // the menu had no tag during the tutorial
            return;
        }
        // Without a session this returns before the delay is set, so the first check after signing
        // in isn't held up.
        if (Time.unscaledTimeAsDouble < nextBonusRead || PlayFabManager.instance.session is not { } login) return;
        nextBonusRead = Time.unscaledTimeAsDouble + SecondsBetweenReads; // back off while requests fail
        Log.Info("[GoldBonus] Fetching latest GoldBonus TitleData...");
        Reply<GetTitleDataResult> reply = await login.GetTitleData(TitleKeys.GoldBonus);
        if (!reply.Succeeded) { Log.Warning($"[GoldBonus] Error retrieving TitleData: {reply.Error.Message}"); return; }
        if (!reply.Result.Data.TryGetValue(TitleKeys.GoldBonus, out string? json)) { Log.Warning("[GoldBonus] Key not found in TitleData."); return; }
        Log.Info("[GoldBonus] Data found. Parsing...");
        GoldBonusData? bonus = PlayFabManager.ReadRecord(json, ShopJson.Default.GoldBonusData);
        if (bonus is null) { Log.Warning($"[GoldBonus] Failed to parse data: {json}"); return; }
        (lastCallGoldBonusData, goldBonusEndDateTime) = (Clock.UtcNow, RecordDates.Utc(bonus.EndTime));
        Log.Info($"[GoldBonus] Available: {bonus.Available}, Ends At: {goldBonusEndDateTime:o}, Bonus %: {bonus.BonusPercentage}");
        // A bonus that is switched off or already over becomes 0, and still counts as today's
        // read.
        GoldBonusSetup(bonus.Available && goldBonusEndDateTime > Clock.UtcNow ? bonus.BonusPercentage : 0);
    }

    private void GoldBonusSetup(float fraction)
    {
        // Must be stored before the redraws below, which read it for the gold tiles and the
        // countdown.
        goldBonusPercentage = fraction;
        MainMenuManager.instance.ToggleShopButton(fraction > 0);
        goldBonusTabButtonObject.SetActive(fraction > 0);
        if (openTab == ShopTab.Gold) ToggleGoldTab(true);
        if (miniShopCanvas.enabled) InitializeGoldItems(miniGoldItemUIPool, inWorkshop: true);
        ShowGoldBonus();
    }

    private void ShopEventTimer()
    {
        if (lastCallGoldBonusData.Date != Clock.UtcNow.Date) CheckGoldBonusAvailability().Forget("Asking for the gold bonus");
        if (goldBonusPercentage > 0 && goldBonusEndDateTime <= Clock.UtcNow) GoldBonusSetup(0);
        if (goldBonusPercentage > 0) ShowGoldBonus();
    }

    /// <summary>Shows the bonus countdown in the main menu, the gold tab and the mini shop.</summary>
    private void ShowGoldBonus()
    {
        bool on = goldBonusPercentage > 0;
        goldBonusShopPageTimer.SetActive(on);
        miniShopGoldBonusTimer.SetActive(on && miniShopGoldUI.activeSelf);
        // The header and the countdown take turns, so this has to follow the line that switches
        // the countdown.
        miniShopHeader.SetActive(!miniShopGoldBonusTimer.sceneObject.activeSelf);
        if (!on) return;
        TimeSpan left = goldBonusEndDateTime - Clock.UtcNow;
        // With 1 day, 5 hours and 20 minutes left, the menu shows "1d 5h" and the shop "1d 5h
        // 20m". Under a minute, both show "0m".
        string brief = left.Days > 0 ? $"{left.Days}d {left.Hours}h" : left.Hours > 0 ? $"{left.Hours}h {left.Minutes}m" : $"{left.Minutes}m";
        MainMenuManager.instance.goldBonusShopButtonText.text = "BONUS: " + brief;
        goldBonusShopPageTimer.text = miniShopGoldBonusTimer.text = "<color=#00FF1E>Bonus ends in : </color>"
            + (left.Days > 0 ? $"{brief} {left.Minutes}m" : brief);
    }
}
