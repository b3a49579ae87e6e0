using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>From the page to a duel and back.</summary>
public sealed partial class PVPEventManager
{
    /// <summary>The player has gone from the page to fight, and comes back to it.</summary>
    public bool pvpEventActive { get; private set; }

    private const float LongestSearch = 20;

    private static Place MapPlace => (Place)Table.PvpRangeData[Map].MapSceneID;

    private void OpenGunRack()
    {
        if (!Scenes.Has(MapPlace.SceneName())) { UIManager.instance.ToggleSimplePopupUI($"{Table.PvpRangeData[Map].MapTitle} is not open yet"); return; }
        PlayerDataManager wallet = PlayerDataManager.instance;
        if (wallet.lastUpdatedFreePVPEntryAmt <= 0 && wallet.lastUpdatedTicketAmt <= 0) { UIManager.instance.ShowInsufficientTicket(); return; }
        GunRackManager.instance.PickGun(new("Choose a gun for the duel.", slot => Begin(slot.build!), Begin));

        void Begin(GunSlotData gun) => Fight(gun).Forget("Beginning a duel");
    }

    /// <summary>The entry is paid when the map is open.</summary>
    private async Task Fight(GunSlotData gun)
    {
        ShootingRangeManager range = ShootingRangeManager.instance;
        range.fpsController.PVPEventToggle(true);
        pvpEventActive = true;
        // Who is quick meets a player from the board too, not one of the house.
        await Task.WhenAny(seeking, Wait.Seconds(LongestSearch));
        await range.OpenShootingRangeAsync(MapPlace);
        if (Roads.instance.Current != Area.Range)
        {
            range.fpsController.PVPEventToggle(false);
            pvpEventActive = false;
            return;
        }
        if (!(await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.EnterDuel)).Succeeded)
        {
            // Without an entry a win would not count.
            UIManager.instance.ShowTryAgain();
            if (pvpEventActive) range.OnQuitShootingRange(null);
            return;
        }
        record.Gun = gun;
        await UpdatePlayerStats();
        await PlayerDataManager.instance.UpdateCurrencyUI();
    }

    /// <summary>Brings the player back to the page.</summary>
    public Task<bool> ReturnToPVPEvent()
    {
        pvpEventActive = false;
        return Roads.instance.Go(Area.Duels);
    }

    /// <summary>The player has won the duel he entered.</summary>
    public async Task UpdatePlayerWins()
    {
        DuelOpponents.UpdateBotBaseAccuracy(playerWon: true);
        if (!(await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.WinDuel)).Succeeded) { UIManager.instance.ShowTryAgain(); return; }
        record.LifetimeWins++;
        record.LastEventWins++;
        await UpdatePlayerStats();
    }
}
