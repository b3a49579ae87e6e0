using Tolerance.Backend.Data;
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Population;

/// <summary>How simulated players vote on contest entries: careful builds win more, luck does the rest.</summary>
internal sealed class Jury(GameTables tables)
{
    /// <summary>Votes that have come in by a time. They come quickly at first and thin out towards the contest's end.</summary>
    public int Votes(GunBuild? build, int seed, DateTime entered, DateTime end, DateTime now)
    {
        double share = Math.Clamp((now - entered) / (end - entered), 0, 1);
        return (int)(Final(build, seed) * Math.Sqrt(share));
    }

    private int Final(GunBuild? build, int seed)
    {
        SimulatedVotesEntry votes = tables.Contest.SimulatedVotes;
        (int changed, int finishes) = Work(build);
        double fromBuild = Math.Min(votes.MaxFromBuild, changed * votes.PerChangedCategory + finishes * votes.PerFinish);
        return (int)Math.Round(votes.Base + fromBuild + votes.Luck.Low + new Dice(seed).Share() * (votes.Luck.High - votes.Luck.Low));
    }

    /// <summary>Categories that differ from the plain gun, and pieces with a finish.</summary>
    private static (int Changed, int Finishes) Work(GunBuild? build)
    {
        if (build is null) return (0, 0);
        GunBuild plain = GunBuild.AsNew(build.Gun);
        PART_CATEGORY[] kinds = Enum.GetValues<PART_CATEGORY>();
        return (kinds.Count(kind => build[kind].Index != plain[kind].Index), kinds.Sum(kind => build[kind].Finishes.Count(finish => finish.Camo > CamoID.DEFAULT)));
    }
}

/// <summary>Adds the simulated players' votes to a real player's entry. Worked out from the time, when the player looks.</summary>
internal sealed class ArrivingVotes(GameTables tables, Schedule schedule)
{
    private const string Counted = "VotesArrived";
    private readonly Jury jury = new(tables);

    public void Settle(Player player)
    {
        if (player.Data.Find("BuildContestGun") is not { } entry) return;
        int version = schedule.Contest.VersionAt(entry.Updated);
        if (player.Statistics.Get(StatisticNames.Contest, version) is not { } votes) return;

        // What can't be built is still an entry, just not a careful one.
        GunBuild? build = null;
        if (GunSlotData.FromJson(entry.Value, out _) is { } record) SavedBuild.TryRead(record, out build, out _);
        int seed = int.Parse(player.Id.AsSpan(0, 7), NumberStyles.HexNumber, CultureInfo.InvariantCulture) ^ version;
        int arrived = jury.Votes(build, seed, entry.Updated, schedule.Contest.EndOf(version), player.Transaction.UtcNow);

        // A new entry starts anew, also in the same contest.
        string[] counted = player.ServerData[Counted]?.Split(' ') ?? [];
        string mark = entry.Updated.Ticks.ToString(CultureInfo.InvariantCulture);
        int before = counted.Length == 2 && counted[0] == mark ? int.Parse(counted[1], CultureInfo.InvariantCulture) : 0;
        if (arrived <= before) return;
        player.Statistics.Set(StatisticNames.Contest, votes + arrived - before, version);
        player.ServerData.Write(Counted, $"{mark} {arrived}");
    }
}
