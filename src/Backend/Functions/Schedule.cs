using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>The event schedule. A pure function of the clock, so nothing has to catch up after time offline.</summary>
public sealed class Schedule(GameTables tables)
{
    public Rounds Weekly { get; } = Every(tables.WeeklyEvents.FirstStart, tables.WeeklyEvents.LengthDays);
    public Rounds Contest { get; } = Every(tables.Contest.FirstStart, tables.Contest.LengthDays);
    public Rounds Duels { get; } = Every(tables.Duels.FirstStart, tables.Duels.LengthDays);
    public Rounds Season { get; } = Every(tables.MedalShop.Season.FirstStart, tables.MedalShop.Season.LengthDays);

    /// <summary>A week's events, as indices into the event table.</summary>
    public IReadOnlyList<int> WeeklyEvents(int version) => InTurn(tables.WeeklyEvents.Variations, version);

    public ThemeEntry Theme(int contestVersion) => InTurn(tables.Contest.Themes, contestVersion);

    /// <summary>The duel map changes at each UTC midnight.</summary>
    public int DuelMap(DateTime utc) => Day(utc) % tables.Duels.PvpRangeData.Count;

    /// <summary>The flash sale of this UTC day, or null.</summary>
    public OfferEntry? FlashSale(DateTime utc)
    {
        FlashSaleCalendar calendar = tables.Featured.FlashSaleCalendar;
        int days = Day(utc) - calendar.FirstDay.DayNumber;
        if (days < 0 || days % calendar.EveryDays != 0) return null;
        string id = InTurn(calendar.Order, days / calendar.EveryDays);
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

    private static T InTurn<T>(IReadOnlyList<T> list, int turn) => list[turn % list.Count];

    private static Rounds Every(DateOnly firstStart, int days) =>
        new(firstStart.ToDateTime(TimeOnly.MinValue, DateTimeKind.Utc), TimeSpan.FromDays(days));
}
