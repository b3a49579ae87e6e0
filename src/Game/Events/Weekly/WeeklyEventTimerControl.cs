namespace Tolerance.Game;

/// <summary>
/// Follows the week by the clock, wherever the player is: it runs, its scores are counted in a maintenance window around its end, and then
/// the next week is read.
/// </summary>
public sealed class WeeklyEventTimerControl : Singleton<WeeklyEventTimerControl>
{
    private static readonly TimeSpan RetryDelay = TimeSpan.FromMinutes(1);

    /// <summary>When the week needs another look; null while it is being read and while nobody is signed in.</summary>
    private DateTime? due;
    private bool inMaintenance;

    /// <summary>When the week stops taking runs; null until the week is known.</summary>
    public DateTime? currentTimerTargetDateTime => Manager.currentEventEndDateTime - Window;

    /// <summary>Until when scores are counted; null in the middle of a week.</summary>
    public DateTime? maintenanceEndTime => EndOfWindowAround(Manager.currentEventEndDateTime) ?? EndOfWindowAround(Manager.currentEventStartDateTime);

    /// <summary>The window's reach on either side of the turn of the week.</summary>
    private static TimeSpan Window => TimeSpan.FromMinutes(WeeklyLeaderboard.isTest ? 1 : 10);
    private static WeeklyEventManager Manager => WeeklyEventManager.instance;

    public bool IsWithinMaintenanceWindow() => maintenanceEndTime is not null;

    /// <summary>Shows the week's present phase and waits for the next.</summary>
    /// <param name="retrySoon">The last read failed.</param>
    public void TimerControl(bool retrySoon = false)
    {
        DateTime now = Clock.UtcNow;
        inMaintenance = IsWithinMaintenanceWindow();
        // A week that is long over has no successor yet: poll slowly.
        due = maintenanceEndTime ?? (retrySoon || !(currentTimerTargetDateTime > now) ? now + RetryDelay : currentTimerTargetDateTime);
        Manager.weeklyEventUIController.Redraw();
    }

    public void StopTimer()
    {
        Log.Info("[WeeklyEventTimerControl.StopTimer] Stopping timer.");
        due = null;
    }

    protected override void Update()
    {
        if (due is not { } moment || Clock.UtcNow < moment) return;
        due = null;
        if (IsWithinMaintenanceWindow()) TimerControl(); else HandleMaintenanceEnded();
    }

    private void HandleMaintenanceEnded()
    {
        WeeklyLeaderboard leaderboard = WeeklyLeaderboard.instance;
        if (WeeklyLeaderboard.isTest && inMaintenance)
        {
            // Lets testers see the end of a week whether or not the board has turned.
            leaderboard.playerWeeklyEventData.PlayerVersion -= 2;
            leaderboard.UpdatePlayerWeeklyEventData("EVENT ENDS TEST");
        }
        leaderboard.InitializeWeeklyLeaderboard().Forget("Reading the next week");
    }

    private static DateTime? EndOfWindowAround(DateTime? turn) => Clock.UtcNow >= turn - Window && Clock.UtcNow < turn + Window ? turn + Window : null;
}
