using System.Text.Json.Nodes;
using Tolerance.Backend.Server;
using Tolerance.Backend.Tests.Functions;

namespace Tolerance.Backend.Tests.Population;

public sealed class SimulatedPlayersTests : IDisposable
{
    private readonly TestTitle title = new();

    public void Dispose() => title.Dispose();

    /// <summary>Runs the simulation until it has caught up and returns the number of steps.</summary>
    private int CatchUp()
    {
        int steps = 1;
        while (title.Change(t => t.Title.CatchUp!(t, new Random(1)))) Assert.True(steps++ < 100, "It never ends");
        return steps;
    }

    private List<RankedRow> Board(string name, int? version = null) =>
        title.Change(t => t.Leaderboards.Page(name, version ?? t.Title.Statistics[name].VersionAt(t.UtcNow), 0, 1000));

    [Fact]
    public void Everybody_has_a_name_a_level_and_a_gun_that_can_be_built()
    {
        CatchUp();
        List<RankedRow> players = Board(StatisticNames.Duels);
        Assert.True(players.Count >= 200);
        Assert.Equal(players.Count, players.Select(row => row.DisplayName).Distinct().Count());
        Assert.True(Board(StatisticNames.Weekly).Count > players.Count / 2);
        Assert.InRange(players.Count(row => row.Value <= 10), 20, 200); // opponents at a beginner's level
        List<RankedRow> entries = Board(StatisticNames.Contest);
        Assert.True(entries.Count >= 40);

        title.Change(t =>
        {
            foreach (RankedRow row in players)
            {
                Player player = t.FindPlayer(row.PlayerId)!;
                Assert.True(player.Statistics.Get(StatisticNames.PlayerLevel) >= 1);
                Check(JsonNode.Parse(player.Data["PVPEvent"]!)!["SavedGunData"]!);
                Check(JsonNode.Parse(player.Data["WeeklyEventData"]!)!["PlayerGunSlotData"]!);
            }
            foreach (RankedRow row in entries)
            {
                Player player = t.FindPlayer(row.PlayerId)!;
                Assert.NotEmpty(player.Data["BuildContestGunName"]!);
                Assert.True(player.Data.Find("BuildContestGun")!.IsPublic);
                Check(JsonNode.Parse(player.Data["BuildContestGun"]!)!);
            }
            return 0;
        });
    }

    private static void Check(JsonNode build)
    {
        PartKit kit = TestTitle.Tables.PartKits[Enum.Parse<GunID>((string)build["gunSaveData"]!["gunID"]!)];
        JsonArray parts = build["gunPartData"]!["partData"]!.AsArray();
        Assert.Equal(Enumerable.Range(0, 25), parts.Select(part => (int)part!["partCategory"]!));
        foreach (JsonNode? part in parts)
        {
            int index = (int)part!["activeIndex"]!;
            JsonArray finishes = part["cosmesticsSaveList"]!.AsArray();
            PartCategoryEntry? category = kit.Category((PART_CATEGORY)(int)part["partCategory"]!);
            Assert.InRange(index, category is null or { Removable: true } ? -1 : 0, (category?.GunParts.Count ?? 0) - 1);
            Assert.Equal(index < 0 ? 0 : category!.HasSeperateParts ? 2 : 1, finishes.Count);
            foreach (JsonNode? finish in finishes)
            {
                CamoEntry camo = TestTitle.Tables.Camo((CamoID)(int)finish!["camoIndex"]!);
                Assert.InRange((int)finish["camoVariantIndex"]!, 0, Math.Max(0, (camo.Variants?.Count ?? 1) - 1));
            }
        }
        Assert.InRange((int)build["recticleSavePack"]!["activeReticleIndex"]!, 0, 46);
    }

    [Fact]
    public void Scores_advance_hourly_and_a_long_absence_takes_one_pass()
    {
        CatchUp();
        long before = Board(StatisticNames.Weekly).Sum(row => (long)row.Value), votes = Board(StatisticNames.Contest).Sum(row => row.Value);
        title.UtcNow = title.UtcNow.AddHours(6);
        int hours = CatchUp();
        Assert.True(Board(StatisticNames.Weekly).Sum(row => (long)row.Value) > before);
        Assert.True(Board(StatisticNames.Contest).Sum(row => row.Value) > votes);
        Assert.Equal(1, CatchUp());
        string[] duellists = [.. Board(StatisticNames.Duels).Take(10).Select(row => row.PlayerId)];
        string[] Guns() => title.Change(t =>
            Array.ConvertAll(duellists, id => JsonNode.Parse(t.FindPlayer(id)!.Data["PVPEvent"]!)!["SavedGunData"]!.ToJsonString()));
        string[] guns = Guns();

        title.UtcNow = title.UtcNow.AddDays(70);
        Assert.Equal(hours, CatchUp());
        Assert.True(Board(StatisticNames.Weekly).Count > 350);
        Assert.NotEqual(duellists, Board(StatisticNames.Duels).Take(10).Select(row => row.PlayerId));
        Assert.NotEqual(guns, Guns());
        Assert.True(Board(StatisticNames.Contest).Count >= 40);
    }

    [Fact]
    public void A_new_week_opens_with_a_leaderboard()
    {
        CatchUp();
        ResetSchedule weekly = title.Store.Title.Statistics[StatisticNames.Weekly].Rounds!;
        title.UtcNow = weekly.EndOf(weekly.VersionAt(title.UtcNow)).AddMinutes(1);
        CatchUp();
        Assert.True(Board(StatisticNames.Weekly).Count(row => row.Value > 0) >= 10);
    }

    [Fact]
    public void A_week_ends_in_medals_for_the_final_rank_however_late_the_player_returns()
    {
        CatchUp();
        int week = title.Store.Title.Statistics[StatisticNames.Weekly].VersionAt(title.UtcNow);
        title.Prepare(p => p.Statistics.Post(StatisticNames.Weekly, (int)TestTitle.Tables.WeeklyEvents.Rivals.ScoreAt(38)));
        Assert.Equal(0, (int)title.Call("WeeklyEventEnds")!["PlayerUnclaimedRewards"]!);

        title.UtcNow = title.UtcNow.AddDays(25);
        Assert.Equal(800, (int)title.Call("WeeklyEventEnds")!["PlayerUnclaimedRewards"]!);
        Assert.InRange(Board(StatisticNames.Weekly, week)[0].Value / TestTitle.Tables.WeeklyEvents.Rivals.ScoreAt(1), 0.88, 1.12);
        title.Call("WeeklyRewardClaim", """{"UnclaimedRewards":800}""");
        Assert.Equal(800, title.Balance("EM"));
        Assert.Equal(0, (int)title.Call("WeeklyEventEnds")!["PlayerUnclaimedRewards"]!);
    }
}
