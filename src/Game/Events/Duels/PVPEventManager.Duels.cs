using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>From the page to a duel and back.</summary>
public sealed partial class PVPEventManager
{
    private const float MaxSearchSeconds = 20;

    /// <summary>The last entry and the last win on their way to the service, which pairs each win with the entry before it.</summary>
    [NotCloned] private Task entering = Task.CompletedTask, reportingWin = Task.CompletedTask;

    /// <summary>The player has gone from the page to fight, and comes back to it.</summary>
    public bool pvpEventActive { get; private set; }

    public static Place GetCurrentPVPRange() => (Place)Table.PvpRangeData[Map].MapSceneID;

    /// <summary>Brings the player back to the page.</summary>
    public Task<bool> ReturnToPVPEvent()
    {
        pvpEventActive = false;
        return Roads.instance.Go(Area.Duels);
    }

    /// <summary>Reports a won duel until the service answers. True if it was counted; the page reads the new count when it opens.</summary>
    public Task<bool> UpdatePlayerWins()
    {
        Task<bool> report = Report();
        reportingWin = report;
        return report;

        async Task<bool> Report()
        {
            await entering;
            if (!(await PlayFabManager.instance.ReportResult(FunctionNames.WinDuel)).Succeeded) return false;
            UpdateBotBaseAccuracy(playerWon: true);
            AchievementManager.instance.TriggerEvent(AchievementEventType.WinPVP, 1);
            return true;
        }
    }

    private void OpenGunRack()
    {
        PlayerDataManager wallet = PlayerDataManager.instance;
        UIManager shell = UIManager.instance;
        if (!Scenes.Has(GetCurrentPVPRange().SceneName())) shell.ToggleSimplePopupUI($"{Table.PvpRangeData[Map].MapTitle} is not open yet");
        else if (!entering.IsCompleted || !reportingWin.IsCompleted) shell.ToggleSimplePopupUI("Your last duel is not confirmed yet");
        else if (wallet.lastUpdatedFreePVPEntryAmt <= 0 && wallet.lastUpdatedTicketAmt <= 0) shell.ShowInsufficientTicket();
        else GunRackManager.instance.PickGun(new("Choose a gun for the duel.", slot => Begin(slot.build!), Begin));

        void Begin(GunSlotData gun) => Fight(gun).Forget("Beginning a duel");
    }

    private async Task Fight(GunSlotData gun)
    {
        ShootingRangeManager range = ShootingRangeManager.instance;
        range.fpsController.PVPEventToggle(true);
        pvpEventActive = true;
        // Even a quick player meets somebody from the board, not a default opponent.
        await Task.WhenAny(pvpLeaderboard.leaderboardTask, Wait.Seconds(MaxSearchSeconds));
        await range.OpenShootingRangeAsync(GetCurrentPVPRange());
        if (Roads.instance.Current == Area.Range)
        {
            await (entering = DoEnterEventSuccessCallback(gun));
            return;
        }
        range.fpsController.PVPEventToggle(false);
        pvpEventActive = false;
    }

    /// <summary>Pays the entry, once the map is open: a free one, or else a ticket.</summary>
    private async Task DoEnterEventSuccessCallback(GunSlotData gun)
    {
        if (!(await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.EnterDuel)).Succeeded)
        {
            // Without an entry a win would not count.
            UIManager.instance.ShowTryAgain();
            if (pvpEventActive) ShootingRangeManager.instance.OnQuitShootingRange(null);
            return;
        }
        StoreGunData(gun);
        PlayerDataManager.instance.RefreshBalances().Forget("Reading the entries");
    }

    private void StoreGunData(GunSlotData gun)
    {
        pvpEventData.Gun = gun;
        UpdatePlayerStats();
    }
}
