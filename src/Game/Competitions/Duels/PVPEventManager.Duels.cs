using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Starting a duel, reporting a win and returning to the page.</summary>
public sealed partial class PVPEventManager
{
    private const int MaxSearchMilliseconds = 20_000;

    /// <summary>The entry and win requests in flight. Their order matters: the backend matches each win to the preceding entry.</summary>
    [NotCloned] private Task entering = Task.CompletedTask, reportingWin = Task.CompletedTask;

    /// <summary>Only a visit from the menu looks for another opponent.</summary>
    private bool isReturning;
    /// <summary>True from the start of a duel until the player returns to the page.</summary>
    public bool pvpEventActive { get; private set; }

    public static SceneId GetCurrentPVPRange() => (SceneId)Table.PvpRangeData[Map].MapSceneID;

    /// <summary>Brings the player back to the page.</summary>
    public Task<bool> ReturnToPVPEvent()
    {
        (pvpEventActive, isReturning) = (false, true);
        return AreaRouter.instance.Go(GameArea.Duels);
    }

    /// <summary>Reports a win, retrying until the backend responds. True if it was counted; the page fetches the new count when it opens.</summary>
    public Task<bool> UpdatePlayerWins()
    {
        Task<bool> report = Report();
        reportingWin = report;
        return report;

        async Task<bool> Report()
        {
            await entering;
            return (await PlayFabManager.instance.ReportResult(FunctionNames.WinDuel)).Succeeded;
        }
    }

    private async Task OpenGunRack()
    {
        PlayerDataManager wallet = PlayerDataManager.instance;
        UIManager shell = UIManager.instance;
        if (!Scenes.Has(GetCurrentPVPRange().GetSceneName())) shell.ToggleSimplePopupUI($"{Table.PvpRangeData[Map].MapTitle} is not open yet");
        else if (!entering.IsCompleted || !reportingWin.IsCompleted) shell.ToggleSimplePopupUI("Your last duel is not confirmed yet");
        else if (wallet.lastUpdatedFreePVPEntryAmt <= 0 && wallet.lastUpdatedTicketAmt <= 0) shell.ShowInsufficientTicket();
        else
        {
            // The opponent is found before a gun can be picked, so that the duel follows the pick at once.
            shell.ToggleLoadingScreen(true);
            await WaitWithTimeout(pvpLeaderboard.leaderboardTask, MaxSearchMilliseconds);
            shell.ToggleLoadingScreen(false);
            if (isPageOpen) GunRackManager.instance.PickGun(new("Choose a gun for the duel.", slot => Begin(slot.build!)));
        }

        void Begin(GunSlotData gun)
        {
            Log.Info("pvpEvent is true from mainmenu");
            AudioManager.instance.PlayRangeButton();
            Fight(gun).Forget("Beginning a duel");
        }
    }

    /// <summary>True if the task finished in time.</summary>
    private static async Task<bool> WaitWithTimeout(Task task, int timeoutMilliseconds) =>
        await Task.WhenAny(task, Wait.Seconds(timeoutMilliseconds / 1000f)) == task;

    private async Task Fight(GunSlotData gun)
    {
        ShootingRangeManager range = ShootingRangeManager.instance;
        range.fpsController.PVPEventToggle(true);
        pvpEventActive = true;
        await range.OpenShootingRangeAsync(GetCurrentPVPRange());
        if (AreaRouter.instance.Current == GameArea.Range)
        {
            await (entering = DoEnterEventSuccessCallback(gun));
            return;
        }
        range.fpsController.PVPEventToggle(false);
        pvpEventActive = false;
    }

    /// <summary>Pays for the entry once the map has loaded: a free entry if there is one, otherwise a ticket.</summary>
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
