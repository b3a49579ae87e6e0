/*
 * Pays medals for the ranks a player reached in past weeks and creates the player's weekly record.
 * AddTo registers the handlers by name. Both queries and Claim go through UnclaimedWeeks, which
 * selects the weeks, UnclaimedRanks, which turns them into ranks, and Unclaimed, which adds up the
 * rewards. A payout leaves one mark per board and week on the player, and that mark keeps the week
 * out of later sums.
 */
using System.Text.Json.Nodes;
using Tolerance.Backend.Population;
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>Medal rewards for the final rank of past weeks, and the player's weekly record.</summary>
internal sealed class WeeklyEvents(GameTables tables, Schedule schedule, SimulatedPlayers simulatedPlayers)
{
    public void AddTo(Title title)
    {
        title.Functions[FunctionNames.WeeklyEventEnds] = c => new JsonObject { ["PlayerUnclaimedRewards"] = Unclaimed(c, StatisticNames.Weekly) };
        title.Functions[FunctionNames.WeeklyEventEndsTest] = c => new JsonObject { ["PlayerUnclaimedRewards"] = Unclaimed(c, StatisticNames.WeeklyTest) };
        title.Functions[FunctionNames.WeeklyRewardClaim] = Claim;
        title.Functions[FunctionNames.ConsolidateWeeklyEventData] = title.Functions[FunctionNames.ConsolidateWeeklyEventDataTest] = MakeRecord;
    }

    /// <summary>
    /// The amount asked for must equal the sum computed here, so a claim based on an outdated
    /// figure is refused before anything is written.
    /// </summary>
    private JsonNode? Claim(FunctionContext c)
    {
        int asked = c.Arguments.Number("UnclaimedRewards", min: 1);
        string board = StatisticNames.Weekly;
        // One call pays one board: the test board gets its turn only when the main one has nothing
        // to pay.
        if (Unclaimed(c, board) == 0) board = StatisticNames.WeeklyTest;
        int medals = Unclaimed(c, board);
        if (asked != medals) return c.Refuse(RefusalCode.NotNow, medals == 0 ? "No unclaimed medals" : $"{medals} medals are unclaimed");
        // Must run before the loop below: once the weeks are marked as paid, the list of ranks is
        // empty and Min throws. The lowest number is the best rank, so ranks 12 and 3 record 3.
        AchievementRewards.RecordRank(c.Player, UnclaimedRanks(c, board).Min());
        foreach (int version in UnclaimedWeeks(c, board)) c.Player.Once(PaidKey(board, version));
        return new JsonObject { ["Medals"] = medals, ["Balance"] = c.Player.Wallet.Add(CurrencyCodes.Medals, medals) };
    }

    private int Unclaimed(FunctionContext c, string board) => UnclaimedRanks(c, board).Sum(tables.WeeklyEvents.GetRewardAmount);

    /// <summary>Past weeks with a score and an unclaimed reward.</summary>
    private List<int> UnclaimedWeeks(FunctionContext c, string board)
    {
        // Legacy saves only record the week of the last claim.
        int current = schedule.Weekly.VersionAt(c.UtcNow), from = c.Player.LastIn(Period.Week, "Settled:" + board) ?? 0;
        // The running week is left out because its ranks can still change. With from = 5 and
        // current = 8, weeks 5, 6 and 7 are candidates.
        return c.Player.Statistics.Versions(board).FindAll(version =>
            version >= from && version < current && c.Player.Statistics.Get(board, version) > 0 && c.Player.Count(PaidKey(board, version)) is null);
    }

    private List<int> UnclaimedRanks(FunctionContext c, string board)
    {
        List<int> ended = UnclaimedWeeks(c, board);
        // Ranks are only final once the simulated players have their scores for that week, so this
        // has to precede PositionOf.
        foreach (int version in ended) simulatedPlayers.FinishWeek(c.Transaction, version);
        return ended.ConvertAll(version => c.Transaction.Leaderboards.PositionOf(c.Player.Id, board, version)!.Value + 1);
    }

    /// <summary>Creates the current week's record if the player has none.</summary>
    private JsonNode? MakeRecord(FunctionContext c)
    {
        // An existing record is left as it is, whatever week it belongs to, so repeated calls do
        // no harm to it.
        if (c.Player.Data[RecordKeys.WeeklyEventData] is null)
        {
            var gun = new GunSlotData { gunSaveData = new() { gunID = nameof(GunID.M4) } };
            c.Player.Data.Write(RecordKeys.WeeklyEventData, Record(tables, schedule.Weekly.VersionAt(c.UtcNow), gun).ToJsonString(), isPublic: true);
        }
        return new JsonObject { ["success"] = true };
    }

    public static JsonObject Record(GameTables tables, int version, GunSlotData gun) => new()
    {
        ["PlayerVersion"] = version,
        ["PlayerRank"] = 0,
        ["PlayerTotalScore"] = 0,
        ["PlayerUnclaimedRewards"] = 0,
        ["PlayerIndividualEventData"] = new JsonArray([.. tables.WeeklyEvents.Events.Select(e => new JsonObject
        {
            ["EventId"] = e.EventId, ["FreeEntry"] = tables.WeeklyEvents.FreeEntryMaxCount, ["EventScore"] = 0,
        })]),
        ["PlayerGunSlotData"] = gun.ToNode(),
        ["PlayerPlayfabId"] = "",
    };

    /// <summary>Payouts are recorded per week, so a clock change can't repeat or skip one.</summary>
    private static string PaidKey(string board, int version) => $"WeekPaid:{board}:{version}";
}
