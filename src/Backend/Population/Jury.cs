using System.Text.Json.Nodes;
using Tolerance.Backend.Data;
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Population;

/// <summary>How simulated players vote on contest entries: careful builds win more, luck does the rest.</summary>
internal sealed class Jury(GameTables tables)
{
    /// <summary>Votes that have come in by a time. They come quickly at first and thin out towards the contest's end.</summary>
    public int Votes(JsonNode? build, int seed, DateTime entered, DateTime end, DateTime now)
    {
        double share = Math.Clamp((now - entered) / (end - entered), 0, 1);
        return (int)(Final(build, seed) * Math.Sqrt(share));
    }

    private int Final(JsonNode? build, int seed)
    {
        SimulatedVotesEntry votes = tables.Contest.SimulatedVotes;
        (int changed, int finishes) = Work(build);
        double fromBuild = Math.Min(votes.MaxFromBuild, changed * votes.PerChangedCategory + finishes * votes.PerFinish);
        return (int)Math.Round(votes.Base + fromBuild + votes.Luck.Low + new Dice(seed).Share() * (votes.Luck.High - votes.Luck.Low));
    }

    /// <summary>Categories that differ from the plain gun, and pieces with a finish. The build is a client's text and may be anything.</summary>
    private (int Changed, int Finishes) Work(JsonNode? build)
    {
        int changed = 0, finishes = 0;
        try
        {
            if (!Enum.TryParse((string?)build?["gunSaveData"]?["gunID"], out GunID gun) || !tables.PartKits.TryGetValue(gun, out PartKit? kit)) return (0, 0);
            foreach (JsonNode? part in build!["gunPartData"]!["partData"]!.AsArray())
            {
                if (kit.Category((PART_CATEGORY)(int)part!["partCategory"]!) is not { } category) continue;
                if ((int)part["activeIndex"]! != category.DefaultActivePartIndex) changed++;
                finishes += part["cosmesticsSaveList"]!.AsArray().Count(finish => (int)finish!["camoIndex"]! > (int)CamoID.DEFAULT);
            }
        }
        catch (Exception e) when (e is InvalidOperationException or FormatException or NullReferenceException) { return (0, 0); }
        return (changed, finishes);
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

        JsonNode? build = null;
        try { build = JsonNode.Parse(entry.Value); }
        catch (JsonException) { }     // still an entry, just not a careful one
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
