using System.Text.Json.Nodes;
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>Entry fees for weekly events and duels: a few free entries a day, then one ticket each. Each entry allows one result.</summary>
internal sealed class EventEntries(GameTables tables, Schedule schedule)
{
    private const string RunsEntered = "RunsEntered", DuelEntered = "DuelEntered";

    public void AddTo(Title title)
    {
        title.Functions[FunctionNames.EnterWeeklyEvent] = EnterEvent;
        title.Functions[FunctionNames.EnterDuel] = EnterDuel;
        title.Functions[FunctionNames.WinDuel] = WinDuel;
        title.Functions[FunctionNames.ClaimDuelPrizes] = PayPrizes;
        title.Functions[FunctionNames.GrantCurrencies] = TopUpFreeDuels;
        title.StatisticValidators.Add(ValidateScore);
    }

    private JsonNode? EnterEvent(FunctionContext c)
    {
        int id = c.Arguments.Number("eventId");
        if (!schedule.WeeklyEvents(schedule.Weekly.VersionAt(c.UtcNow)).Contains(id)) return c.Refuse(RefusalCode.NotNow, "That event does not run this week");
        string used = "FreeEvent:" + id.ToString(CultureInfo.InvariantCulture);
        int free = tables.WeeklyEvents.FreeEntryMaxCount - c.Player.CountIn(Period.Day, used);
        if (free > 0) c.Player.AddIn(Period.Day, used, 1);
        else if (!c.Player.Wallet.TryTake(CurrencyCodes.Tickets, 1)) return c.Refuse(RefusalCode.NotEnoughTickets, "Not enough tickets");
        c.Player.AddIn(Period.Week, RunsEntered, 1);
        VerifiedProgress.Record(c.Player, TrackedAction.EnterEvent);
        return new JsonObject { ["FreeEntry"] = Math.Max(0, free - 1), [CurrencyCodes.Tickets] = c.Player.Wallet[CurrencyCodes.Tickets] };
    }

    private static JsonNode? EnterDuel(FunctionContext c)
    {
        if (!c.Player.Wallet.TryTake(CurrencyCodes.FreeDuels, 1) && !c.Player.Wallet.TryTake(CurrencyCodes.Tickets, 1))
            return c.Refuse(RefusalCode.NotEnoughTickets, "Not enough tickets");
        c.Player.SetCount(DuelEntered, 1); // an abandoned duel is a loss: the next entry replaces it
        VerifiedProgress.Record(c.Player, TrackedAction.EnterDuel);
        return new JsonObject
        {
            [CurrencyCodes.FreeDuels] = c.Player.Wallet[CurrencyCodes.FreeDuels], [CurrencyCodes.Tickets] = c.Player.Wallet[CurrencyCodes.Tickets],
        };
    }

    private static JsonNode? WinDuel(FunctionContext c)
    {
        if (c.Player.Count(DuelEntered) is null) return c.Refuse(RefusalCode.NotNow, "No duel was entered");
        c.Player.ServerData.Remove(DuelEntered);
        c.Player.Statistics.Post(StatisticNames.EventDuels, 1);
        return new JsonObject { ["Wins"] = c.Player.Statistics.Post(StatisticNames.Duels, 1) };
    }

    /// <summary>Pays all reached, unclaimed medal prizes of the current and earlier duel events.</summary>
    private JsonNode? PayPrizes(FunctionContext c)
    {
        // Legacy saves only record the event of the last claim and the number of prizes paid in it.
        const string LastClaim = "DuelPrizes";
        int running = schedule.Duels.VersionAt(c.UtcNow), from = c.Player.LastIn(Period.DuelEvent, LastClaim) ?? 0, medals = 0;
        foreach (int version in c.Player.Statistics.Versions(StatisticNames.EventDuels).Where(version => version >= from && version <= running))
        {
            string ledger = $"DuelPrizesPaid:{version}";
            int reached = tables.Duels.RewardProgress.Count(prize => c.Player.Statistics.Get(StatisticNames.EventDuels, version) >= prize.ScoreRequired);
            int paid = c.Player.Count(ledger) ?? (version == from ? c.Player.LastCount(Period.DuelEvent, LastClaim) : 0);
            medals += tables.Duels.RewardProgress.Take(reached).Skip(paid).Sum(prize => prize.PrizeAmount);
            c.Player.SetCount(ledger, reached);
        }
        if (medals == 0) return c.Refuse(RefusalCode.NotNow, "No unclaimed prizes");
        return new JsonObject { ["Medals"] = medals, ["Balance"] = c.Player.Wallet.Add(CurrencyCodes.Medals, medals) };
    }

    /// <summary>
    /// Validates a posted weekly total: it may grow by at most the maximum score of the runs entered. Reposting the current total is allowed.
    /// </summary>
    private bool ValidateScore(Player player, string statistic, int value)
    {
        if (statistic is not (StatisticNames.Weekly or StatisticNames.WeeklyTest)) return true;
        int before = player.Statistics.Get(statistic) ?? 0;
        if (value <= before) return value == before;
        string posted = "Posted:" + statistic;
        int runs = player.CountIn(Period.Week, RunsEntered) - player.CountIn(Period.Week, posted);
        // A delayed post may arrive after the next entry, so it consumes only as many entries as it needs.
        int needed = (value - before - 1) / tables.WeeklyEvents.Scoring.HighestRunScore + 1;
        player.AddIn(Period.Week, posted, needed);
        return needed <= runs;
    }

    /// <summary>Refills free duel entries once per UTC day, up to their maximum.</summary>
    private JsonNode? TopUpFreeDuels(FunctionContext c)
    {
        Dictionary<string, int> asked = c.Arguments.Numbers("currencies", min: 1);
        int max = tables.Duels.FreeEntryMaxCount;
        bool owed = asked.Count == 1 && asked.TryGetValue(CurrencyCodes.FreeDuels, out int amount)
            && c.Player.Wallet[CurrencyCodes.FreeDuels] + (long)amount <= max && c.Player.OncePer(Period.Day, "FreeDuels");
        if (!owed) return c.Refuse(RefusalCode.NotAllowed, "That is not owed", new JsonObject { ["success"] = false, ["error"] = "That is not owed" });
        c.Player.Wallet.Add(CurrencyCodes.FreeDuels, asked[CurrencyCodes.FreeDuels]);
        return new JsonObject { ["success"] = true };
    }
}
