using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>The event schedule. A pure function of the clock, so nothing has to catch up after time offline.</summary>
public sealed class Schedule(GameTables tables)
{
    public ResetSchedule Weekly { get; } = Every(tables.WeeklyEvents.FirstStart, tables.WeeklyEvents.LengthDays);
    public ResetSchedule Contest { get; } = Every(tables.Contest.FirstStart, tables.Contest.LengthDays);
    public ResetSchedule Duels { get; } = Every(tables.Duels.FirstStart, tables.Duels.LengthDays);
    public ResetSchedule Season { get; } = Every(tables.MedalShop.Season.FirstStart, tables.MedalShop.Season.LengthDays);

    /// <summary>A week's events, as indices into the event table.</summary>
    public IReadOnlyList<int> WeeklyEvents(int version) => Cycle(tables.WeeklyEvents.Variations, version);

    public ThemeEntry Theme(int contestVersion) => Cycle(tables.Contest.Themes, contestVersion);

    /// <summary>The duel map changes at each UTC midnight.</summary>
    public int DuelMap(DateTime utc) => Day(utc) % tables.Duels.PvpRangeData.Count;

    /// <summary>The flash sale of this UTC day, or null.</summary>
    public OfferEntry? FlashSale(DateTime utc)
    {
        FlashSaleCalendar calendar = tables.Featured.FlashSaleCalendar;
        int days = Day(utc) - calendar.FirstDay.DayNumber;
        if (days < 0 || days % calendar.EveryDays != 0) return null;
        string id = Cycle(calendar.Order, days / calendar.EveryDays);
        return tables.Featured.FeaturedItems.First(offer => offer.ItemId == id);
    }

    /// <summary>When the current gold bonus ends, or null if there is none.</summary>
    public DateTime? GoldBonusEnd(DateTime utc)
    {
        GoldBonusEntry bonus = tables.Exchanges.GoldBonus;
        int days = Day(utc) - bonus.FirstStart.DayNumber;
        int into = days % bonus.EveryDays;
        return days >= 0 && into < bonus.LengthDays ? utc.Date.AddDays(bonus.LengthDays - into) : null;
    }

    /// <summary>The UTC day number, for daily resets.</summary>
    public static int Day(DateTime utc) => DateOnly.FromDateTime(utc).DayNumber;

    private static T Cycle<T>(IReadOnlyList<T> list, int turn) => list[turn % list.Count];

    private static ResetSchedule Every(DateOnly firstStart, int days) =>
        new(firstStart.ToDateTime(TimeOnly.MinValue, DateTimeKind.Utc), TimeSpan.FromDays(days));
}
