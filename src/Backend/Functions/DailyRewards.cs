using System.Text.Json.Nodes;
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>Daily login rewards: one claim per UTC day, each advancing the calendar by a day.</summary>
internal sealed class DailyRewards(GameTables tables)
{
    private const string Claimed = "DailyRewards", ClaimedOn = "DailyRewardDay", LegacyIndex = "DailyIndex";

    public void AddTo(Title title) => title.Functions[FunctionNames.ClaimDailyReward] = Claim;

    /// <summary>Whether a calendar day already claimed holds this item.</summary>
    public static bool HasPaid(Player player, GameTables tables, string item) =>
        tables.Calendar.CalenderReward1.Take(DaysClaimed(player)).Any(day => ItemOf(day) == item);

    private JsonNode? Claim(FunctionContext c)
    {
        int index = DaysClaimed(c.Player);
        // A client with a damaged record may send the wrong index; the refusal carries the right one so that it can retry.
        if (c.Arguments.Number("DailyIndex") != index + 1) return c.Refuse(RefusalCode.NotNow, $"The next claim is number {index + 1}", State());
        if (!c.Player.OncePer(Period.Day, ClaimedOn)) return c.Refuse(RefusalCode.AlreadyPaid, "Today's reward has been claimed", State());

        CalendarTable calendar = tables.Calendar;
        DailyRewardItem day = index < calendar.CalenderSize ? calendar.CalenderReward1[index] : calendar.CalenderReward2[index % calendar.CalenderSize];
        if (day.RewardType == DAILY_REWARD_TYPE.GOLD) c.Player.Wallet.Add(CurrencyCodes.Gold, day.CurrencyAmount);
        else if (day.RewardType == DAILY_REWARD_TYPE.CASH) c.Player.Wallet.Add(CurrencyCodes.Cash, day.CurrencyAmount);
        else
        {
            string catalog = day.RewardType == DAILY_REWARD_TYPE.CAMO ? CatalogNames.Camos : CatalogNames.Reticles;
            if (!c.Player.Items.Owns(catalog, ItemOf(day)!)) c.Player.Items.Grant(c.Title.FindItem(catalog, ItemOf(day)!)!);
        }
        c.Player.SetCount(Claimed, ++index);
        c.Player.Data.Write(RecordKeys.DailyAvailable, State().ToJsonString());
        return State();

        JsonObject State() => new()
        {
            ["LastLoginDate"] = c.UtcNow.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture), ["DailyIndex"] = index,
            ["DailyClaimed"] = c.Player.CountIn(Period.Day, ClaimedOn) > 0,
        };
    }

    /// <summary>Legacy accounts keep the count in a client-writable record, so it is capped at the account's age in days.</summary>
    private static int DaysClaimed(Player player) => player.Count(Claimed)
        ?? (int.TryParse(player.Data[LegacyIndex], CultureInfo.InvariantCulture, out int stated)
            ? Math.Max(0, Math.Min(stated, Schedule.Day(player.Transaction.UtcNow) - Schedule.Day(player.Created))) : 0);

    private static string? ItemOf(DailyRewardItem day) => day.CamoData?.ToString() ?? day.ReticleData?.ToString();
}
