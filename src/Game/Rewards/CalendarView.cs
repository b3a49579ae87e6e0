namespace Tolerance.Game;

/// <summary>The calendar as it stands for a player: four weeks of days, those already claimed, and the one that may be claimed now.</summary>
public readonly record struct CalendarView(IReadOnlyList<DailyRewardItem> Days, int Claimed, int? Today)
{
    /// <param name="claims">How many days have been claimed in all. Days without a login cost nothing.</param>
    /// <param name="open">Whether there is one more to claim today.</param>
    public static CalendarView Of(CalendarTable calendar, int claims, bool open)
    {
        int size = calendar.CalenderSize;
        // On the day on which a calendar was finished it is still shown, all claimed.
        int page = open || claims == 0 ? claims / size : (claims - 1) / size, claimed = claims - page * size;
        return new(page == 0 ? calendar.CalenderReward1 : calendar.CalenderReward2, claimed, open ? claimed : null);
    }
}
