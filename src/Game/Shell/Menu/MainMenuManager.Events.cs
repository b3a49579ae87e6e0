using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>How long the weekly event still runs.</summary>
public sealed partial class MainMenuManager
{
    /// <summary>The event closes a little earlier than its week, for the scores to be counted.</summary>
    private static readonly TimeSpan CountingTime = TimeSpan.FromMinutes(10);

    private void ShowEventTimes()
    {
        DateTime week = RecordDates.Utc(PlayFabManager.instance.playfabWeeklyEventData?.EndDateTime);
        Countdown.Show(eventTimerText, week == DateTime.MinValue ? null : week - CountingTime, TimeLeft.Short, "Finished", TimeSpan.FromDays(1));
    }
}
