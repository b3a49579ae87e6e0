namespace Tolerance.Game;

/// <summary>The player's current calendar page: its rewards, how many are claimed, and the day that can be claimed now.</summary>
public readonly record struct CalendarView(IReadOnlyList<DailyRewardItem> Days, int Claimed, int? Today)
{
    /// <param name="claims">Total days claimed. Missed days don't reset it.</param>
    /// <param name="available">Whether today's reward is still unclaimed.</param>
    public static CalendarView Of(CalendarTable calendar, int claims, bool available)
    {
        int size = calendar.CalenderSize;
        // A completed page stays on show for the rest of that day.
        int page = available || claims == 0 ? claims / size : (claims - 1) / size, claimed = claims - page * size;
        return new(page == 0 ? calendar.CalenderReward1 : calendar.CalenderReward2, claimed, available ? claimed : null);
    }
}
