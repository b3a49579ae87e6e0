namespace Tolerance.Game;

/// <summary>Drives the week's phases in every scene: running, a maintenance window around the rollover, then a fetch of the next week.</summary>
public sealed class WeeklyEventTimerControl : Singleton<WeeklyEventTimerControl>
{
    private static readonly TimeSpan RetryDelay = TimeSpan.FromMinutes(1);

    /// <summary>When to check the phase again; null during a fetch and while logged out.</summary>
    private DateTime? nextCheck;
    private bool inMaintenance;

    /// <summary>When the week stops accepting runs; null until it has been fetched.</summary>
    public DateTime? currentTimerTargetDateTime => Manager.currentEventEndDateTime - Window;

    /// <summary>The end of the current maintenance window; null outside one.</summary>
    public DateTime? maintenanceEndTime => EndOfWindowAround(Manager.currentEventEndDateTime) ?? EndOfWindowAround(Manager.currentEventStartDateTime);

    /// <summary>How far the maintenance window extends on each side of the rollover.</summary>
    private static TimeSpan Window => TimeSpan.FromMinutes(WeeklyLeaderboard.isTest ? 1 : 10);
    private static WeeklyEventManager Manager => WeeklyEventManager.instance;

    public bool IsWithinMaintenanceWindow() => maintenanceEndTime is not null;

    /// <summary>Starts the countdown of the week that was fetched.</summary>
    /// <param name="retrySoon">The fetch failed.</param>
    public void InitializeWeeklyEventTimerControl(bool retrySoon)
    {
        TimerControl();
        if (retrySoon && !inMaintenance) StartTimer(Clock.UtcNow + RetryDelay);
    }

    /// <summary>Shows the current phase and schedules the next check.</summary>
    private void TimerControl()
    {
        DateTime now = Clock.UtcNow;
        inMaintenance = IsWithinMaintenanceWindow();
        // If the week is over and the next one isn't published yet, poll slowly.
        StartTimer(maintenanceEndTime ?? (currentTimerTargetDateTime is { } end && end > now ? end : now + RetryDelay));
        Manager.weeklyEventUIController.Redraw();
    }

    private void StartTimer(DateTime end) => nextCheck = end;

    public void StopTimer()
    {
        Log.Info("[WeeklyEventTimerControl.StopTimer] Stopping timer.");
        nextCheck = null;
    }

    protected override void Update()
    {
        if (nextCheck is not { } moment || Clock.UtcNow < moment) return;
        nextCheck = null;
        if (IsWithinMaintenanceWindow()) TimerControl(); else HandleMaintenanceEnded();
    }

    private void HandleMaintenanceEnded()
    {
        WeeklyLeaderboard leaderboard = WeeklyLeaderboard.instance;
        if (WeeklyLeaderboard.isTest && inMaintenance)
        {
            // Lets testers see the end-of-week flow whether or not the leaderboard has reset.
            leaderboard.playerWeeklyEventData.PlayerVersion -= 2;
            leaderboard.UpdatePlayerWeeklyEventData("EVENT ENDS TEST");
        }
        leaderboard.InitializeWeeklyLeaderboard().Forget("Reading the next week");
    }

    private static DateTime? EndOfWindowAround(DateTime? rollover) =>
        Clock.UtcNow >= rollover - Window && Clock.UtcNow < rollover + Window ? rollover + Window : null;
}
