/*
 * Handles a player's build contest entry from submission to settlement, as functions that AddTo
 * registers on the title. Enter stores a ContestEntry, the public gun data and a vote statistic;
 * Vote raises another player's statistic, while AddSimulatedVotes adds the simulated votes
 * whenever the owner reads the theme, claims a tier or settles. PayTier pays one tier of the
 * running contest, and Settle pays what is left of an older one and removes the entry. An entry is
 * tied to its contest by version, which must match before votes are cast or tiers claimed.
 * WriteRecord comes after the changes to the player's entry, so that the record shows their
 * outcome.
 */
using System.Text.Json.Nodes;
using Tolerance.Backend.Population;
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>
/// The build contest: entries, voting and vote rewards. The player's contest record (<see cref="RecordKeys.BuildContestClaim"/>) is written only here, in the
/// same transaction as the change that it reports.
/// </summary>
internal sealed class Contest(GameTables tables, Schedule schedule)
{
    /// <summary>
    /// Both keys are used in the player's public data and, while the entry is suspended, in
    /// ServerData; ShowGun moves the values between the two.
    /// </summary>
    private const string Gun = RecordKeys.BuildContestGun, GunName = RecordKeys.BuildContestGunName;
    private const int MaxNameLength = 25;
    private readonly SimulatedVoters voters = new(tables);

    public void AddTo(Title title)
    {
        title.Functions[FunctionNames.GetTitleDataFromServer] = ReadTitleData;
        title.Functions[FunctionNames.EnterContest] = Enter;
        title.Functions[FunctionNames.UpvoteGun] = Vote;
        title.Functions[FunctionNames.WatchAdGetVote] = c =>
        {
            if (!c.Player.OncePer(Period.Day, "VoteClip")) return c.Refuse(RefusalCode.NotAllowed, "Today's extra votes have been given");
            c.Player.Data.Write(RecordKeys.VoteBoostAvailable, "false");
            return new JsonObject { [CurrencyCodes.Votes] = c.Player.Wallet.Add(CurrencyCodes.Votes, tables.Exchanges.Clips.ContestVotes) };
        };
        title.Functions[FunctionNames.GrantMultipleCurrencies] = PayTier;
        title.Functions[FunctionNames.SettleContest] = Settle;
    }

    /// <summary>
    /// Returns the current theme or sale. The contest page requests the theme just before it reads the player's votes, so pending simulated votes are added
    /// here.
    /// </summary>
    private JsonNode? ReadTitleData(FunctionContext c)
    {
        string name = c.Arguments.Text("ValueToGet");
        if (name is not (TitleKeys.BuildTheme or TitleKeys.FlashSale)) return c.Refuse(RefusalCode.Unknown, "There is no such record");
        if (name == TitleKeys.FlashSale) TieredOffers.Show(c.Player, onSale: schedule.FlashSale(c.UtcNow) != null);
        else if (ContestEntry.Of(c.Player) is not null)
        {
            // Null here means that the entry is suspended, since its existence was just checked.
            // The gun is then hidden and the record written as if there were no entry.
            ContestEntry? entry = AddSimulatedVotes(c.Player);
            ShowGun(c.Player, shown: entry is not null);
            WriteRecord(c.Player, entry);
        }
        return c.Title.InternalData[name](c.UtcNow);
    }

    /// <summary>Enters a gun from one of the player's racks. A second entry replaces the first and resets its votes.</summary>
    private JsonNode? Enter(FunctionContext c)
    {
        string board = c.Arguments.Text("StatisticName"), name = c.Arguments.Text("name").Trim();
        if (board is not (StatisticNames.Contest or StatisticNames.ContestTest)) return c.Refuse(RefusalCode.Unknown, "There is no such contest");
        if (name.Length is 0 or > MaxNameLength || name.Any(char.IsControl) || ProfanityFilter.Contains(name))
            return c.Refuse(RefusalCode.NotAllowed, "The name is not acceptable");
        int version = schedule.Contest.VersionAt(c.UtcNow);
        // The client may name the contest it chose the gun for. This catches a request that
        // arrives after the next contest has begun.
        if (c.Arguments.OptionalText("CurrentVersion") is { } meant && meant != version.ToString(CultureInfo.InvariantCulture))
            return c.Refuse(RefusalCode.NotNow, "The gun was picked for another contest");
        // Saving a new entry over an older one would lose its unpaid tiers, so Settle has to run
        // first. An entry of the same version passes and is replaced.
        if (ContestEntry.Of(c.Player) is { } last && last.Version < version) return c.Refuse(RefusalCode.NotAllowed, "The last contest has not been settled");

        int rack = c.Arguments.Number("rackIndex"), slot = c.Arguments.Number("slotIndex");
        // A rack without data is read as JSON null, and the null checks lead it to the same
        // refusal as an empty slot.
        GunRackData? guns = GunRackData.FromJson(c.Player.Data[RecordKeys.Rack(rack)] ?? "null", out _);
        GunSlotData? record = guns?.gunSlotDatas?.Find(gun => gun?.gunSaveData?.slotIndex == slot);
        if (record is null || !SavedBuild.TryRead(record, out GunBuild? build, out _)) return c.Refuse(RefusalCode.Unknown, "That slot holds no gun");
        if (!c.Player.Items.Owns(CatalogNames.Guns, build.Gun.ToString())) return c.Refuse(RefusalCode.NotAllowed, "The player does not own this gun");

        c.Player.Data.Write(Gun, record.ToJson(), isPublic: true);
        c.Player.Data.Write(GunName, name, isPublic: true);
        c.Player.Statistics.Set(board, 0);
        // The seed depends only on player and contest, so entering again doesn't change it. Seven
        // hex digits stay within a positive int. For example, an id starting with 0000010 gives
        // 16, and with version 3 the seed is 16 ^ 3 = 19.
        int seed = int.Parse(c.Player.Id.AsSpan(0, 7), NumberStyles.HexNumber, CultureInfo.InvariantCulture) ^ version;
        // The arrived count starts at 0 together with the statistic above; AddSimulatedVotes adds
        // only the difference from this count, so the two must be reset together.
        var entry = new ContestEntry(version, c.UtcNow, voters.ExpectedVotes(build, schedule.Theme(version), seed), 0, board);
        entry.Save(c.Player);
        WriteRecord(c.Player, entry);
        return new JsonObject { ["CurrentVersion"] = version };
    }

    /// <summary>Spends a vote token, counts the vote and pays the voter.</summary>
    private JsonNode? Vote(FunctionContext c)
    {
        string board = c.Arguments.Text("StatisticName");
        if (board is not (StatisticNames.Contest or StatisticNames.ContestTest)) return c.Refuse(RefusalCode.Unknown, "There is no such contest");
        Player? candidate = c.Transaction.FindPlayer(c.Arguments.Text("PlayFabId"));
        if (candidate?.Statistics.Get(board) is not { } votes) return c.Refuse(RefusalCode.Unknown, "This player has no entry");
        if (candidate.Id == c.Player.Id) return c.Refuse(RefusalCode.NotAllowed, "Players cannot vote for their own gun");
        // A voter without an entry is refused here too, because a null version differs from every
        // number.
        if (ContestEntry.Of(c.Player)?.Version != schedule.Contest.VersionAt(c.UtcNow))
            return c.Refuse(RefusalCode.NotNow, "Voting needs an entry in the running contest");
        // Taking the token is the last check, so a vote refused for another reason costs nothing.
        if (!c.Player.Wallet.TryTake(CurrencyCodes.Votes, 1)) return c.Refuse(RefusalCode.NotEnoughVotes, "Not enough votes");

        // Only the candidate's statistic changes here. Their contest record catches up when one of
        // their own calls reaches WriteRecord.
        candidate.Statistics.Set(board, votes + 1);
        VerifiedProgress.Record(c.Player, TrackedAction.Vote);
        int gold = tables.Contest.VotePayout.Payout.Sum(line => line.PayoutAmount);
        c.Player.Wallet.Add(CurrencyCodes.Gold, gold);
        return new JsonObject { ["Votes"] = votes + 1, [CurrencyCodes.Gold] = gold };
    }

    /// <summary>Pays a reached reward tier of the current contest.</summary>
    private JsonNode? PayTier(FunctionContext c)
    {
        int tier = c.Arguments.Number("tier", max: tables.Contest.ContestRewards.Count - 1);
        // The client's amounts are only compared with the reward; the payment itself uses the
        // table's amounts.
        Dictionary<string, int> asked = c.Arguments.Numbers("currencies", min: 1);
        // Simulated votes are added first, so that a tier they have just reached can be claimed at
        // once. Suspended entries come back as null and older ones fail the version check.
        if (AddSimulatedVotes(c.Player) is not { } entry || entry.Version != schedule.Contest.VersionAt(c.UtcNow))
            return Refuse(RefusalCode.NotNow, "No entry in the current contest");
        if (!UnclaimedTiers(c.Player, entry).Contains(tier)) return Refuse(RefusalCode.NotNow, "This reward is not claimable");
        Dictionary<string, int> pays = Sum([tier]);
        // The equal counts rule out a currency that the client left out, and the line check rules
        // out a wrong amount or an unknown currency.
        if (asked.Count != pays.Count || asked.Any(line => pays.GetValueOrDefault(line.Key) != line.Value))
            return Refuse(RefusalCode.WrongPrice, "The amounts do not match this reward");

        // IsPaid finds this mark by comparing its period with the entry's version, which was
        // checked above to be the running contest. It must be set before WriteRecord for the tier
        // to appear as claimed.
        c.Player.OncePer(Period.Contest, PaidKey(tier));
        WriteRecord(c.Player, entry);
        // The wallet is credited inside the Select while the results object is built, so
        // enumerating that query a second time would pay twice.
        return new JsonObject
        {
            ["success"] = true,
            ["results"] = new JsonObject(pays.Select(line => KeyValuePair.Create(line.Key,
                (JsonNode?)new JsonObject { ["success"] = true, ["newBalance"] = c.Player.Wallet.Add(line.Key, line.Value) }))),
        };

        JsonNode? Refuse(RefusalCode code, string reason) => c.Refuse(code, reason, new JsonObject { ["success"] = false, ["results"] = new JsonObject() });
    }

    /// <summary>
    /// Rolls the player over to the current contest: pays all reached tiers, removes the old entry and refills vote tokens. Idempotent, and one call is enough
    /// however many contests have passed.
    /// </summary>
    private JsonNode? Settle(FunctionContext c)
    {
        int running = schedule.Contest.VersionAt(c.UtcNow);
        var paid = new Dictionary<string, int>();
        // This comes before the tiers are worked out, so that votes up to the end of the old
        // contest still count.
        ContestEntry? entry = AddSimulatedVotes(c.Player);
        ShowGun(c.Player, shown: entry is not null);
        // Later versions have already come back as null, so a different version here is an older
        // one.
        if (entry is not null && entry.Version != running)
        {
            // The tiers paid here are not marked as paid; removing the entry below is what keeps a
            // second call from paying them again.
            paid = Sum(UnclaimedTiers(c.Player, entry));
            foreach ((string currency, int amount) in paid) c.Player.Wallet.Add(currency, amount);
            ContestEntry.Remove(c.Player);
            c.Player.Data.Remove(Gun);
            c.Player.Data.Remove(GunName);
            entry = null;
        }
        WriteRecord(c.Player, entry);
        // Tops the tokens up to the maximum once per contest. With a maximum of 10, a balance of 3
        // gets 7, and a balance of 12 gets 0 rather than losing 2.
        if (c.Player.OncePer(Period.Contest, "VotesRefilled"))
            c.Player.Wallet.Add(CurrencyCodes.Votes, Math.Max(0, tables.Contest.MaxVoteCurrency - c.Player.Wallet[CurrencyCodes.Votes]));
        return new JsonObject(paid.Select(line => KeyValuePair.Create(line.Key, (JsonNode?)line.Value)));
    }

    /// <summary>Moves a suspended entry's gun to server-only data, and restores it when its contest is current again.</summary>
    private static void ShowGun(Player player, bool shown)
    {
        foreach (string key in new[] { Gun, GunName })
            if (shown && player.ServerData[key] is { } suspended)
            {
                // Public data that already exists wins over the suspended copy, which is dropped
                // either way. The write has to ask for public access again, because each write
                // resets the permission.
                if (player.Data[key] is null) player.Data.Write(key, suspended, isPublic: true);
                player.ServerData.Remove(key);
            }
            else if (!shown && player.Data[key] is { } entered)
            {
                player.ServerData.Write(key, entered);
                player.Data.Remove(key);
            }
    }

    /// <summary>Adds the simulated votes received since the last count, up to the end of the entry's contest.</summary>
    private ContestEntry? AddSimulatedVotes(Player player)
    {
        // While the clock is set back to before its contest, an entry is suspended: neither shown nor settled.
        if (ContestEntry.Of(player) is not { } entry || entry.Version > schedule.Contest.VersionAt(player.Transaction.UtcNow)) return null;
        int arrived = voters.VotesSoFar(entry.Expected, entry.Entered, schedule.Contest.EndOf(entry.Version), player.Transaction.UtcNow);
        // The count never goes down: if the clock was set back or nothing new has arrived, the
        // votes already added stay.
        if (arrived <= entry.Arrived) return entry;
        // Adds only the new arrivals and so keeps the votes cast by players. With 10 votes of
        // which 4 were simulated, and 7 simulated by now, the total becomes 10 + 7 - 4 = 13. The
        // version directs the write to the entry's own contest, even after the next one has begun.
        player.Statistics.Set(entry.Board, VotesFor(player, entry) + arrived - entry.Arrived, entry.Version);
        // The entry is copied, not changed in place, so callers must go on with the returned one.
        entry = entry with { Arrived = arrived };
        entry.Save(player);
        return entry;
    }

    private List<int> UnclaimedTiers(Player player, ContestEntry entry) =>
        [.. Enumerable.Range(0, tables.Contest.ContestRewards.Count).Where(tier => IsReached(player, entry, tier) && !IsPaid(player, entry, tier))];

    private bool IsReached(Player player, ContestEntry entry, int tier) => VotesFor(player, entry) >= tables.Contest.ContestRewards[tier].VotePoints;
    /// <summary>
    /// A mark left by an earlier contest has another version and doesn't count as paid.
    /// </summary>
    private static bool IsPaid(Player player, ContestEntry entry, int tier) => player.LastIn(Period.Contest, PaidKey(tier)) == entry.Version;
    private static int VotesFor(Player player, ContestEntry entry) => player.Statistics.Get(entry.Board, entry.Version) ?? 0;
    private static string PaidKey(int tier) => "Tier:" + tier.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// Merges the payout lines of the given tiers by currency: tiers paying 50 and 100 gold give
    /// one line of 150. No tiers give an empty dictionary.
    /// </summary>
    private Dictionary<string, int> Sum(List<int> tiers) =>
        tiers.SelectMany(tier => tables.Contest.ContestRewards[tier].RewardsPayout).SelectMany(reward => reward.Payout)
            .GroupBy(line => CurrencyCodes.Of(line.PayoutType)).ToDictionary(lines => lines.Key, lines => lines.Sum(line => line.PayoutAmount));

    private void WriteRecord(Player player, ContestEntry? entry)
    {
        // Without an entry the range is empty, so the lambdas that use entry never run, and the
        // record holds -1, [-1] and 0 votes with the running version. With tiers 0 to 2 reached
        // and only 0 paid, TierUnlocked is 2 and TierClaimed is [-1, 0].
        IEnumerable<int> tiers = Enumerable.Range(0, entry is null ? 0 : tables.Contest.ContestRewards.Count);
        player.Data.Write(RecordKeys.BuildContestClaim, new JsonObject
        {
            ["TierUnlocked"] = tiers.LastOrDefault(tier => IsReached(player, entry!, tier), -1),
            ["TierClaimed"] = new JsonArray([-1, .. tiers.Where(tier => IsPaid(player, entry!, tier)).Select(tier => JsonValue.Create(tier))]),
            ["CurrentVersion"] = entry?.Version ?? schedule.Contest.VersionAt(player.Transaction.UtcNow),
            ["StoredVote"] = entry is null ? 0 : VotesFor(player, entry),
        }.ToJsonString(), isPublic: true);
    }
}
