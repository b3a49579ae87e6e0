using System.Text.Json.Nodes;
using Tolerance.Backend.Data;
using Tolerance.Backend.Population;
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>The build contest: votes, vote tokens and the rewards for votes received.</summary>
internal sealed class Contest(GameTables tables, Schedule schedule, ArrivingVotes arriving)
{
    private const string Claim = "BuildContestClaim";

    public void AddTo(Title title)
    {
        title.Functions["GetTitleDataFromServer"] = ReadTitleData;
        title.Functions["UpvoteGun"] = Vote;
        title.Functions["WatchAdGetVote"] = c =>
        {
            if (!c.Player.OncePer(Period.Day, "VoteClip")) return c.Refuse("Today's extra votes have been given");
            c.Player.Data.Write("VoteBoostAvailable", "false");
            return new JsonObject { [CurrencyCodes.Votes] = c.Player.Wallet.Add(CurrencyCodes.Votes, tables.Exchanges.Clips.ContestVotes) };
        };
        title.Functions["RefillContestVotes"] = Refill;
        title.Functions["grantMultipleCurrencies"] = PayTiers;
    }

    /// <summary>
    /// Tells a client of the running theme or sale. The contest page asks for the theme just before it counts the player's
    /// votes, so this is the moment when those that came in meanwhile are added.
    /// </summary>
    private JsonNode? ReadTitleData(FunctionContext c)
    {
        string name = c.Arguments.Text("ValueToGet");
        if (name is not ("BuildTheme" or "FlashSale")) return c.Refuse("There is no such record");
        if (name == "BuildTheme") arriving.Settle(c.Player);
        else TieredOffers.Show(c.Player, onSale: schedule.FlashSale(c.UtcNow) != null);
        return c.Title.InternalData[name](c.UtcNow);
    }

    /// <summary>Takes one token, raises the candidate's count and pays the voter, all at once.</summary>
    private JsonNode? Vote(FunctionContext c)
    {
        string board = c.Arguments.Text("StatisticName");
        if (board is not (StatisticNames.Contest or StatisticNames.ContestTest)) return c.Refuse("There is no such contest");
        Player? candidate = c.Transaction.FindPlayer(c.Arguments.Text("PlayFabId"));
        if (candidate?.Statistics.Get(board) is not { } votes) return c.Refuse("This player has no entry");
        if (candidate.Id == c.Player.Id) return c.Refuse("Nobody votes for their own gun");
        if (!c.Player.Wallet.TryTake(CurrencyCodes.Votes, 1)) return c.Refuse("Not enough votes");

        candidate.Statistics.Set(board, votes + 1);
        Deeds.Note(c.Player, Deed.Vote);
        int gold = tables.Contest.VotePayout.Payout.Sum(line => line.PayoutAmount);
        c.Player.Wallet.Add(CurrencyCodes.Gold, gold);
        return new JsonObject { ["Votes"] = votes + 1, [CurrencyCodes.Gold] = gold };
    }

    /// <summary>A new contest begins with full tokens, once. The client's amount is what it believes to be missing.</summary>
    private JsonNode? Refill(FunctionContext c)
    {
        int most = tables.Contest.MaxVoteCurrency;
        if (c.Arguments.Text("VirtualCurrency") != CurrencyCodes.Votes) return c.Refuse("Only votes are refilled");
        c.Arguments.Number("Amount", min: int.MinValue, max: most);
        if (!c.Player.OncePer(Period.Contest, "VotesRefilled")) return c.Refuse("This contest's votes have been given");
        c.Player.Wallet.Add(CurrencyCodes.Votes, Math.Max(0, most - c.Player.Wallet[CurrencyCodes.Votes]));
        return new JsonObject { [CurrencyCodes.Votes] = c.Player.Wallet[CurrencyCodes.Votes] };
    }

    /// <summary>
    /// Pays reward tiers. The client sends nothing but the sum, so the tiers are found by it: one that was reached, or the open ones
    /// up to one of them, of the running contest or of the last one the player took part in. The client may not have seen the latest
    /// votes and then asks for fewer tiers than were reached.
    /// </summary>
    private JsonNode? PayTiers(FunctionContext c)
    {
        Dictionary<string, int> asked = c.Arguments.Numbers("currencies", min: 1);
        arriving.Settle(c.Player);
        foreach (int version in c.Player.Statistics.Versions(StatisticNames.Contest).OrderDescending())
        {
            List<int> open = OpenTiers(c.Player, version);
            IEnumerable<List<int>> claims = open.Select(tier => new List<int> { tier }).Concat(open.Select((_, i) => open[..(i + 1)]));
            List<int>? tiers = claims.FirstOrDefault(some => Same(Sum(some), asked));
            if (tiers is null) continue;
            foreach (int tier in tiers) c.Player.Once(Paid(version, tier));
            NoteClaimed(c.Player, version, tiers);
            return new JsonObject
            {
                ["success"] = true,
                ["results"] = new JsonObject(asked.Select(line => KeyValuePair.Create(line.Key,
                    (JsonNode?)new JsonObject { ["success"] = true, ["newBalance"] = c.Player.Wallet.Add(line.Key, line.Value) }))),
            };
        }
        return c.Refuse("No open reward has this value", new JsonObject { ["success"] = false, ["results"] = new JsonObject() });
    }

    private List<int> OpenTiers(Player player, int version)
    {
        int votes = player.Statistics.Get(StatisticNames.Contest, version) ?? 0;
        return [.. Enumerable.Range(0, tables.Contest.ContestRewards.Count)
            .Where(tier => votes >= tables.Contest.ContestRewards[tier].VotePoints && player.Count(Paid(version, tier)) is null)];
    }

    private Dictionary<string, int> Sum(List<int> tiers) =>
        tiers.SelectMany(tier => tables.Contest.ContestRewards[tier].RewardsPayout).SelectMany(reward => reward.Payout)
            .GroupBy(line => CurrencyCodes.Of(line.PayoutType)).ToDictionary(lines => lines.Key, lines => lines.Sum(line => line.PayoutAmount));

    private static bool Same(Dictionary<string, int> one, Dictionary<string, int> other) =>
        one.Count == other.Count && one.All(entry => other.TryGetValue(entry.Key, out int value) && value == entry.Value);

    /// <summary>Keeps the player's own record in step, so that a client cut off here shows the tier as paid.</summary>
    private static void NoteClaimed(Player player, int version, List<int> tiers)
    {
        JsonObject? record;
        try { record = player.Data[Claim] is { } text ? JsonNode.Parse(text) as JsonObject : null; }
        catch (JsonException) { return; }
        bool current = record?["CurrentVersion"] is JsonValue own && own.TryGetValue(out int written) && written == version;
        if (!current || record!["TierClaimed"] is not JsonArray claimed) return;
        foreach (int tier in tiers) claimed.Add(tier);
        player.Data.Write(Claim, record.ToJsonString(), isPublic: true);
    }

    private static string Paid(int version, int tier) => $"ContestTier:{version}:{tier}";
}
