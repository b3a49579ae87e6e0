using System.Text.Json.Nodes;
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Population;

/// <summary>
/// Simulated players that populate leaderboards, contests and duels. They are created in batches in a new store. An hourly pass, also in batches, updates each
/// one to the current time; one pass is enough however long the game was closed.
/// </summary>
internal sealed class SimulatedPlayers(GameTables tables, Schedule schedule)
{
    private const int BatchSize = 25, ContestEntrants = 80;
    private const double FavouriteGunChance = 0.4;
    private const string MembersKey = "crowd", PassKey = "crowd lap", FinishedKey = "crowd finished in week";
    private static readonly string[] weeklyBoards = [StatisticNames.Weekly, StatisticNames.WeeklyTest];
    private static readonly string[] contestBoards = [StatisticNames.Contest, StatisticNames.ContestTest];
    /// <summary>Players study the guns at the top of the leaderboards: a thrown blade there would look like a winning choice.</summary>
    private static readonly GunID[] guns = [.. GameTables.GunIds.Except([GunID.COMBATKNIFE, GunID.TOMAHAWK])];
    private static readonly TimeSpan passInterval = TimeSpan.FromHours(1);
    private readonly SimulatedSkill skill = new(tables, schedule);
    private readonly BuildGenerator builds = new(tables);
    private readonly SimulatedVoters voters = new(tables);

    /// <param name="Next">Index of the next member to update.</param>
    /// <param name="At">The time that this pass updates to.</param>
    /// <param name="Before">The time of the previous pass.</param>
    private readonly record struct UpdatePass(int Next, DateTime At, DateTime? Before);

    /// <summary>Processes one batch. True if more work is pending.</summary>
    public bool Advance(Transaction transaction)
    {
        DateTime now = transaction.UtcNow;
        // Called every minute and usually idle, so the long member list is read only when there is work.
        UpdatePass? known = ReadPass(transaction);
        if (known is { } done && done.Next >= skill.Count && !IsDue(done, now)) return false;
        string[] members = Members(transaction);
        if (members.Length < skill.Count)
        {
            CreateBatch(transaction, members);
            return true;
        }
        UpdatePass pass = known ?? new UpdatePass(0, now, null);
        if (pass.Next >= members.Length) pass = new UpdatePass(0, now, pass.At);
        int end = Math.Min(pass.Next + BatchSize, members.Length);
        int[] ranks = skill.Ranks(schedule.Weekly.VersionAt(pass.At));
        for (int member = pass.Next; member < end; member++)
            if (transaction.FindPlayer(members[member]) is { } player) // may be missing from a salvaged store
                UpdateMember(player, member, ranks[member], pass.At, pass.Before);
        if (pass.Before is { } last && schedule.Weekly.VersionAt(last) is var ended && ended < schedule.Weekly.VersionAt(pass.At))
            FinishWeek(transaction, ended, members, end);
        WritePass(transaction, pass with { Next = end });
        return end < members.Length;
    }

    private bool IsDue(UpdatePass pass, DateTime now) =>
        now - pass.At >= passInterval || now < pass.At || schedule.Weekly.VersionAt(now) != schedule.Weekly.VersionAt(pass.At)
        || schedule.Contest.VersionAt(now) != schedule.Contest.VersionAt(pass.At);

    /// <summary>
    /// Ensures that every member has its final score for a past week; call it before reading ranks. Usually the first pass after that week has already done so.
    /// </summary>
    public void FinishWeek(Transaction transaction, int week)
    {
        string[] members = Members(transaction);
        FinishWeek(transaction, week, members, members.Length);
    }

    /// <summary>After a clock rollback, a finished week may have to be finished again.</summary>
    public static void OnClockRollback(Transaction transaction) => transaction.RemoveGlobals(FinishedKey);

    private void FinishWeek(Transaction transaction, int week, string[] members, int end)
    {
        string key = $"{FinishedKey} {week}";
        int done = int.Parse(transaction.ReadGlobal(key) ?? "0", CultureInfo.InvariantCulture);
        if (done >= end) return;
        int[] ranks = skill.Ranks(week);
        for (int member = done; member < end; member++)
            foreach (string board in weeklyBoards)
                transaction.Leaderboards.Set(members[member], board, week, skill.WeeklyScore(member, week, ranks[member], schedule.Weekly.EndOf(week)));
        transaction.WriteGlobal(key, end.ToString(CultureInfo.InvariantCulture));
    }

    private void CreateBatch(Transaction transaction, string[] members)
    {
        DateTime now = transaction.UtcNow;
        int[] ranks = skill.Ranks(schedule.Weekly.VersionAt(now));
        var joined = new List<string>(members);
        for (int member = members.Length; member < Math.Min(members.Length + BatchSize, skill.Count); member++)
        {
            Player player = transaction.AddPlayer(Name(transaction, member), simulated: true);
            var random = new StableRandom(member, 1);
            double level = skill.Level(member);
            player.Statistics.Set(StatisticNames.PlayerLevel, 1 + (int)(level * 150 * random.NextDouble()));
            player.Statistics.Set(StatisticNames.Avatar, random.NextInt(tables.Profile.Avatars.Count));
            Equip(player, member, now);
            UpdateMember(player, member, ranks[member], now, null);
            joined.Add(player.Id);
        }
        transaction.WriteGlobal(MembersKey, string.Join(' ', joined));
        // The first pass syncs earlier batches to the same time.
        WritePass(transaction, new UpdatePass(0, now, null));
    }

    /// <summary>Picks the member's gun for this week: often its favourite, otherwise a new build.</summary>
    private void Equip(Player player, int member, DateTime now)
    {
        var random = new StableRandom(member, schedule.Weekly.VersionAt(now), 6);
        if (random.Chance(FavouriteGunChance)) random = new StableRandom(member, 7);
        GunSlotData gun = builds.Build(ref random, random.Pick(guns), skill.Level(member)).Save(0);
        player.Data.Write(RecordKeys.WeeklyEventData,
            WeeklyEvents.Record(tables, schedule.Weekly.VersionAt(now), gun).ToJsonString(), isPublic: true);
        player.Data.Write(RecordKeys.PVPEvent, new JsonObject
        {
            ["LifetimeWins"] = skill.Duels(member, player.Created, now),
            ["LastEventWins"] = 0,
            ["LastEventVersion"] = schedule.Duels.VersionAt(now),
            ["PrizeClaimed"] = 0,
            ["SavedGunData"] = gun.ToNode(),
        }.ToJsonString(), isPublic: true);
    }

    private void UpdateMember(Player player, int member, int rank, DateTime now, DateTime? before)
    {
        int week = schedule.Weekly.VersionAt(now);
        if (before is { } last && schedule.Weekly.VersionAt(last) != week) Equip(player, member, now);
        int score = skill.WeeklyScore(member, week, rank, now);
        if (score > 0)
            foreach (string board in weeklyBoards) Set(player, board, score, week);
        Set(player, StatisticNames.Duels, skill.Duels(member, player.Created, now), 0);
        if (member < ContestEntrants) Compete(player, member, now, before);
    }

    /// <summary>Enters a new gun in each contest. Simulated votes are added as a delta, which preserves real players' votes.</summary>
    private void Compete(Player player, int member, DateTime now, DateTime? before)
    {
        int version = schedule.Contest.VersionAt(now);
        var random = new StableRandom(member, version, 2);
        GunBuild gun = builds.Build(ref random, schedule.Theme(version), skill.Level(member));
        int expected = voters.ExpectedVotes(gun, schedule.Theme(version), member ^ version);
        int VotesAt(DateTime time) => voters.VotesSoFar(expected, schedule.Contest.StartOf(version), schedule.Contest.EndOf(version), time);

        if (before is { } last && schedule.Contest.VersionAt(last) == version && player.Statistics.Get(StatisticNames.Contest, version) is not null)
        {
            foreach (string board in contestBoards)
                Set(player, board, (player.Statistics.Get(board, version) ?? 0) + Math.Max(0, VotesAt(now) - VotesAt(last)), version);
            return;
        }
        player.Data.Write(RecordKeys.BuildContestGun, gun.Save(0).ToJson(), isPublic: true);
        // Consecutive names from a random offset, so they are unique within a contest.
        IReadOnlyList<string> names = tables.Population.Entries;
        player.Data.Write(RecordKeys.BuildContestGunName, names[(member + new StableRandom(version, 4).NextInt(names.Count)) % names.Count], isPublic: true);
        foreach (string board in contestBoards) Set(player, board, VotesAt(now), version);
    }

    private string Name(Transaction transaction, int member)
    {
        PopulationTable words = tables.Population;
        int pairs = words.First.Count * words.Second.Count;
        int pair = (int)((long)member * 151 % pairs); // stride, so that consecutive members get dissimilar names
        string name = words.First[pair / words.Second.Count] + words.Second[pair % words.Second.Count];
        var random = new StableRandom(member, 3);
        string full = member >= pairs || random.Chance(0.2) ? name + (10 + random.NextInt(90)) : name;
        while (transaction.IsNameTaken(full)) full = name + (100 + random.NextInt(9900));
        return full;
    }

    private static void Set(Player player, string statistic, int value, int version)
    {
        if (player.Statistics.Get(statistic, version) != value) player.Statistics.Set(statistic, value, version);
    }

    private static string[] Members(Transaction transaction) =>
        transaction.ReadGlobal(MembersKey)?.Split(' ', StringSplitOptions.RemoveEmptyEntries) ?? [];

    private static UpdatePass? ReadPass(Transaction transaction)
    {
        if (transaction.ReadGlobal(PassKey)?.Split(' ') is not { } parts) return null;
        return new UpdatePass(int.Parse(parts[0], CultureInfo.InvariantCulture), Time(parts[1])!.Value, Time(parts[2]));

        static DateTime? Time(string ticks) => ticks == "-" ? null : new DateTime(long.Parse(ticks, CultureInfo.InvariantCulture), DateTimeKind.Utc);
    }

    private static void WritePass(Transaction transaction, UpdatePass pass) =>
        transaction.WriteGlobal(PassKey,
            $"{pass.Next} {pass.At.Ticks} {(pass.Before is { } before ? before.Ticks.ToString(CultureInfo.InvariantCulture) : "-")}");
}
