using System.Text.Json.Nodes;
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Population;

/// <summary>
/// Simulated players that populate leaderboards, contests and duels. They are created in batches in a new store. An hourly pass, also in batches, updates each
/// one to the current time; one pass is enough however long the game was closed.
/// </summary>
internal sealed class Crowd(GameTables tables, Schedule schedule)
{
    private const int Group = 25, ContestEntrants = 80;
    private const double KeepsFavourite = 0.4;
    private const string MembersNote = "crowd", LapNote = "crowd lap", FinishedNote = "crowd finished in week";
    private static readonly string[] weeklyBoards = [StatisticNames.Weekly, StatisticNames.WeeklyTest];
    private static readonly string[] contestBoards = [StatisticNames.Contest, StatisticNames.ContestTest];
    private static readonly TimeSpan pace = TimeSpan.FromHours(1);
    private readonly Rivals rivals = new(tables, schedule);
    private readonly Gunsmith gunsmith = new(tables);
    private readonly Jury jury = new(tables);

    /// <param name="Next">Index of the next member to update.</param>
    /// <param name="At">The time that this pass updates to.</param>
    /// <param name="Before">The time of the previous pass.</param>
    private readonly record struct Lap(int Next, DateTime At, DateTime? Before);

    /// <summary>Processes one batch. True if more work is pending.</summary>
    public bool Advance(Transaction transaction)
    {
        DateTime now = transaction.UtcNow;
        // Called every minute and usually idle, so the long member list is read only when there is work.
        Lap? known = ReadLap(transaction);
        if (known is { } done && done.Next >= rivals.Count && !IsDue(done, now)) return false;
        string[] members = Members(transaction);
        if (members.Length < rivals.Count)
        {
            Join(transaction, members);
            return true;
        }
        Lap lap = known ?? new Lap(0, now, null);
        if (lap.Next >= members.Length) lap = new Lap(0, now, lap.At);
        int end = Math.Min(lap.Next + Group, members.Length);
        int[] ranks = rivals.Ranks(schedule.Weekly.VersionAt(lap.At));
        for (int member = lap.Next; member < end; member++)
            if (transaction.FindPlayer(members[member]) is { } player)      // may be missing from a salvaged store
                Move(player, member, ranks[member], lap.At, lap.Before);
        if (lap.Before is { } last && schedule.Weekly.VersionAt(last) is var ended && ended < schedule.Weekly.VersionAt(lap.At))
            FinishWeek(transaction, ended, members, end);
        WriteLap(transaction, lap with { Next = end });
        return end < members.Length;
    }

    private bool IsDue(Lap lap, DateTime now) =>
        now - lap.At >= pace || now < lap.At || schedule.Weekly.VersionAt(now) != schedule.Weekly.VersionAt(lap.At)
        || schedule.Contest.VersionAt(now) != schedule.Contest.VersionAt(lap.At);

    /// <summary>
    /// Ensures that every member has its final score for a past week; call it before reading ranks. Usually the first pass after that week has already done so.
    /// </summary>
    public void FinishWeek(Transaction transaction, int week)
    {
        string[] members = Members(transaction);
        FinishWeek(transaction, week, members, members.Length);
    }

    /// <summary>After a clock rollback, a finished week may have to be finished again.</summary>
    public static void LeaveFuture(Transaction transaction) => transaction.RemoveNotes(FinishedNote);

    private void FinishWeek(Transaction transaction, int week, string[] members, int end)
    {
        string note = $"{FinishedNote} {week}";
        int done = int.Parse(transaction.ReadNote(note) ?? "0", CultureInfo.InvariantCulture);
        if (done >= end) return;
        int[] ranks = rivals.Ranks(week);
        for (int member = done; member < end; member++)
            foreach (string board in weeklyBoards)
                transaction.Boards.Set(members[member], board, week, rivals.WeeklyScore(member, week, ranks[member], schedule.Weekly.EndOf(week)));
        transaction.WriteNote(note, end.ToString(CultureInfo.InvariantCulture));
    }

    private void Join(Transaction transaction, string[] members)
    {
        DateTime now = transaction.UtcNow;
        int[] ranks = rivals.Ranks(schedule.Weekly.VersionAt(now));
        var joined = new List<string>(members);
        for (int member = members.Length; member < Math.Min(members.Length + Group, rivals.Count); member++)
        {
            Player player = transaction.AddPlayer(Name(transaction, member), simulated: true);
            var dice = new Dice(member, 1);
            double level = rivals.Level(member);
            player.Statistics.Set(StatisticNames.PlayerLevel, 1 + (int)(level * 150 * dice.Share()));
            player.Statistics.Set(StatisticNames.Avatar, dice.Below(tables.Profile.Avatars.Count));
            Equip(player, member, now);
            Move(player, member, ranks[member], now, null);
            joined.Add(player.Id);
        }
        transaction.WriteNote(MembersNote, string.Join(' ', joined));
        // The first pass syncs earlier batches to the same time.
        WriteLap(transaction, new Lap(0, now, null));
    }

    /// <summary>Picks the member's gun for this week: often its favourite, otherwise a new build.</summary>
    private void Equip(Player player, int member, DateTime now)
    {
        var dice = new Dice(member, schedule.Weekly.VersionAt(now), 6);
        if (dice.Chance(KeepsFavourite)) dice = new Dice(member, 7);
        GunSlotData gun = gunsmith.Build(ref dice, dice.Pick(GameTables.GunIds), rivals.Level(member)).Save(0);
        player.Data.Write(RecordKeys.WeeklyEventData,
            WeeklyEvents.Record(tables, schedule.Weekly.VersionAt(now), gun).ToJsonString(), isPublic: true);
        player.Data.Write(RecordKeys.PVPEvent, new JsonObject
        {
            ["LifetimeWins"] = rivals.Duels(member, player.Created, now),
            ["LastEventWins"] = 0,
            ["LastEventVersion"] = schedule.Duels.VersionAt(now),
            ["PrizeClaimed"] = 0,
            ["SavedGunData"] = gun.ToNode(),
        }.ToJsonString(), isPublic: true);
    }

    private void Move(Player player, int member, int rank, DateTime now, DateTime? before)
    {
        int week = schedule.Weekly.VersionAt(now);
        if (before is { } last && schedule.Weekly.VersionAt(last) != week) Equip(player, member, now);
        int score = rivals.WeeklyScore(member, week, rank, now);
        if (score > 0)
            foreach (string board in weeklyBoards) Set(player, board, score, week);
        Set(player, StatisticNames.Duels, rivals.Duels(member, player.Created, now), 0);
        if (member < ContestEntrants) Compete(player, member, now, before);
    }

    /// <summary>Enters a new gun in each contest. Simulated votes are added as a delta, which preserves real players' votes.</summary>
    private void Compete(Player player, int member, DateTime now, DateTime? before)
    {
        int version = schedule.Contest.VersionAt(now);
        var dice = new Dice(member, version, 2);
        GunBuild gun = gunsmith.Build(ref dice, schedule.Theme(version), rivals.Level(member));
        int expected = jury.Expected(gun, schedule.Theme(version), member ^ version);
        int VotesAt(DateTime time) => jury.Arrived(expected, schedule.Contest.StartOf(version), schedule.Contest.EndOf(version), time);

        if (before is { } last && schedule.Contest.VersionAt(last) == version && player.Statistics.Get(StatisticNames.Contest, version) is not null)
        {
            foreach (string board in contestBoards)
                Set(player, board, (player.Statistics.Get(board, version) ?? 0) + Math.Max(0, VotesAt(now) - VotesAt(last)), version);
            return;
        }
        player.Data.Write(RecordKeys.BuildContestGun, gun.Save(0).ToJson(), isPublic: true);
        // Consecutive names from a random offset, so they are unique within a contest.
        IReadOnlyList<string> names = tables.Population.Entries;
        player.Data.Write(RecordKeys.BuildContestGunName, names[(member + new Dice(version, 4).Below(names.Count)) % names.Count], isPublic: true);
        foreach (string board in contestBoards) Set(player, board, VotesAt(now), version);
    }

    private string Name(Transaction transaction, int member)
    {
        PopulationTable words = tables.Population;
        int pairs = words.First.Count * words.Second.Count;
        int pair = (int)((long)member * 151 % pairs);             // stride, so that consecutive members get dissimilar names
        string name = words.First[pair / words.Second.Count] + words.Second[pair % words.Second.Count];
        var dice = new Dice(member, 3);
        string full = member >= pairs || dice.Chance(0.2) ? name + (10 + dice.Below(90)) : name;
        while (transaction.IsNameTaken(full)) full = name + (100 + dice.Below(9900));
        return full;
    }

    private static void Set(Player player, string statistic, int value, int version)
    {
        if (player.Statistics.Get(statistic, version) != value) player.Statistics.Set(statistic, value, version);
    }

    private static string[] Members(Transaction transaction) =>
        transaction.ReadNote(MembersNote)?.Split(' ', StringSplitOptions.RemoveEmptyEntries) ?? [];

    private static Lap? ReadLap(Transaction transaction)
    {
        if (transaction.ReadNote(LapNote)?.Split(' ') is not { } parts) return null;
        return new Lap(int.Parse(parts[0], CultureInfo.InvariantCulture), Time(parts[1])!.Value, Time(parts[2]));

        static DateTime? Time(string ticks) => ticks == "-" ? null : new DateTime(long.Parse(ticks, CultureInfo.InvariantCulture), DateTimeKind.Utc);
    }

    private static void WriteLap(Transaction transaction, Lap lap) =>
        transaction.WriteNote(LapNote, $"{lap.Next} {lap.At.Ticks} {(lap.Before is { } before ? before.Ticks.ToString(CultureInfo.InvariantCulture) : "-")}");
}
