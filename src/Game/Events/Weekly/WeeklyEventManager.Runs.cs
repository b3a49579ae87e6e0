using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>A run of an event: chosen here, paid when its range is open, and counted when it is over.</summary>
public sealed partial class WeeklyEventManager
{
    private EventEntry? running;
    /// <summary>The score of the last run on its way to the service.</summary>
    private Task? posting;

    /// <summary>The player has gone from the page to play, and comes back to it.</summary>
    public bool EventActive => running is not null;

    private void OnPlayWeeklyEvent(EventEntry entry)
    {
        if (record.Of(entry).FreeEntry <= 0 && PlayerDataManager.instance.lastUpdatedTicketAmt <= 0) { UIManager.instance.ShowInsufficientTicket(); return; }
        GunRackManager.instance.PickGun(new($"Choose a gun for {entry.EventName}.", slot => Begin(slot.build!), Begin));

        void Begin(GunSlotData gun) => Run(entry, gun).Forget("Beginning a run");
    }

    private async Task Run(EventEntry entry, GunSlotData gun)
    {
        if (IsWeekOver)
        {
            // It ended while the player chose his gun. The page tells what comes now.
            UIManager.instance.ToggleSimplePopupUI("This week's event has ended");
            readAt = default;
            await Roads.instance.Return();
            return;
        }
        ShootingRangeManager range = ShootingRangeManager.instance;
        (running, range.eventTimeLimit) = (entry, entry.EventTimeLimit);
        await range.OpenShootingRangeAsync((Place)entry.SceneId);
        if (Roads.instance.Current != Area.Range) { running = null; return; }
        CloudAnswer answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.EnterWeeklyEvent, new() { ["eventId"] = entry.EventId });
        if (!answer.Succeeded)
        {
            // Without an entry the score would not count.
            UIManager.instance.ShowTryAgain();
            if (EventActive) range.OnQuitShootingRange(null);
            return;
        }
        AchievementManager.instance.TriggerEvent(AchievementEventType.PlayEvent, 1);
        record.Of(entry).FreeEntry = answer.Number(nameof(IndividualEventData.FreeEntry)) ?? 0;
        record.Gun = gun;
        await UpdatePlayerWeeklyEventData();
        await PlayerDataManager.instance.UpdateCurrencyUI();
    }

    /// <summary>Brings the player back to the page.</summary>
    public Task<bool> ReturnFromRun()
    {
        (running, readAt) = (null, default);
        return Roads.instance.Go(Area.WeeklyEvent);
    }

    internal void UpdateScoreFromSession(int points)
    {
        if (running is not { } entry) return;
        record.Of(entry).EventScore += points;
        record.PlayerTotalScore += points;
        posting = UpdatePlayerStats();
        posting.Forget("Posting a run");
    }

    private async Task UpdatePlayerStats()
    {
        // What does not arrive now is posted with the next look at the board.
        if (PlayFabManager.instance.session is { } login) await login.UpdatePlayerStatistics((Board, record.PlayerTotalScore));
        await UpdatePlayerWeeklyEventData();
    }
}
