/*
 * Follows a contest entry through voting, the end of its week and settlement, and checks the
 * simulated votes on their own. Tests enter the gun that the constructor puts on the rack, move
 * the clock and look at the stored entry through Record. Ended contests must be settled with
 * SettleContest before a new entry is accepted, so the order of entering, waiting and settling
 * matters throughout.
 */
using System.Text.Json.Nodes;
using Tolerance.Backend.Population;

namespace Tolerance.Backend.Tests.Functions;

/// <summary>An entry from its first vote to its last reward.</summary>
public sealed class ContestTests : IDisposable
{
    private const string Enter = """{"rackIndex":0,"slotIndex":3,"name":"Dry Season","StatisticName":"BuildContestLeaderboard"}""";
    private readonly TestTitle title = new();

    /// <summary>
    /// Slot 3 is the one that Enter names, so the entry finds a gun there.
    /// </summary>
    public ContestTests() => title.PutOnRack(GunID.AK, slot: 3);

    public void Dispose() => title.Dispose();

    /// <summary>
    /// Asks for the theme first, because that request brings the stored entry up to the present
    /// clock. Some tests call this only for that effect and ignore the result.
    /// </summary>
    private JsonNode Record()
    {
        title.Call("GetTitleDataFromServer", """{"ValueToGet":"BuildTheme"}""");
        return JsonNode.Parse(title.Read(p => p.Data["BuildContestClaim"]!))!;
    }

    [Fact]
    public void Votes_belong_to_the_entry_and_come_with_time()
    {
        title.Call("EnterContest", Enter);
        Assert.Equal(0, (int)Record()["StoredVote"]!);
        int last = 0;
        for (int day = 1; day < 6; day++)
        {
            title.UtcNow = title.UtcNow.AddDays(1);
            title.Prepare(p => p.Data.Write("BuildContestGun", p.Data["BuildContestGun"]!, isPublic: true)); // rewriting the gun adds no votes
            int votes = (int)Record()["StoredVote"]!;
            // The lower bound includes the real vote added the day before, so simulated votes must
            // come on top of real ones and not replace them.
            Assert.InRange(votes, last, 25);
            title.Prepare(p => p.Statistics.Set(StatisticNames.Contest, votes + 1)); // a real player's vote
            last = votes + 1;
        }
        Assert.True(last > 5); // more than the five real ones
        // Entering again starts a new count, and the votes of the former entry are not carried
        // over.
        title.Call("EnterContest", Enter);
        Assert.Equal(0, (int)Record()["StoredVote"]!);
    }

    [Fact]
    public void Voting_needs_an_entry_in_the_running_contest()
    {
        string vote = $$"""{"PlayFabId":"{{title.Rival}}","StatisticName":"BuildContestLeaderboard"}""";
        title.Prepare(p => p.Wallet.Add("VT", 5));
        // The rival is entered first, so that the refusal is about the missing entry of the voter
        // and not about the target.
        EnterRival();
        Assert.Equal("Voting needs an entry in the running contest", title.Refusal("UpvoteGun", vote));
        title.Call("EnterContest", Enter);
        Assert.Equal(1, (int)title.Call("UpvoteGun", vote)!["Votes"]!);
        // A week later the player's own entry belongs to an ended contest. The rival is entered
        // anew, so again only the voter's side can be the reason.
        title.UtcNow = title.UtcNow.AddDays(7);
        EnterRival();
        Assert.Equal("Voting needs an entry in the running contest", title.Refusal("UpvoteGun", vote));

        void EnterRival() => title.Prepare(p => p.Transaction.FindPlayer(title.Rival)!.Statistics.Set(StatisticNames.Contest, 0));
    }

    [Fact]
    public void Simulated_votes_depend_on_the_theme_and_the_time_listed()
    {
        var voters = new SimulatedVoters(TestTitle.Tables);
        ThemeEntry longReach = TestTitle.Tables.Contest.Themes.Single(theme => theme.ThemeTitle == "Long Reach");
        // Only the gun differs between the two calls, so the theme alone must favour the SVD.
        Assert.True(voters.ExpectedVotes(GunBuild.Default(GunID.GLOCK), longReach, 1) < voters.ExpectedVotes(GunBuild.Default(GunID.SVD), longReach, 1));
        // Paint counts like any other finish.
        GunBuild plain = GunBuild.Default(GunID.M1911), red = plain.With(PART_CATEGORY.FRAME,
            plain[PART_CATEGORY.FRAME].WithFinish(-1, static finish => finish with { Color = "B71C1C" }));
        ThemeEntry oneColour = TestTitle.Tables.Contest.Themes.Single(theme => theme.ThemeTitle == "One Colour");
        Assert.True(voters.ExpectedVotes(plain, oneColour, 1) < voters.ExpectedVotes(red, oneColour, 1));
        DateTime end = title.UtcNow;
        // The entry is listed for seven days, one day and two minutes before the same moment. Of
        // 20 expected votes these give 20, 11 and 0, so more than half arrive on the first day.
        Assert.Equal([20, 11, 0], new[] { 7 * 24 * 60, 24 * 60, 2 }.Select(minutes => voters.VotesSoFar(20, end.AddMinutes(-minutes), end, end.AddDays(1))));
    }

    [Fact]
    public void A_gun_that_is_not_owned_cannot_be_entered()
    {
        // The build stays on the rack while the item is gone, so the entry must be checked against
        // the owned items.
        title.Prepare(p => p.Items.Remove(p.Items.Find(CatalogNames.Guns, "AK")!));
        Assert.Contains("does not own", title.Refusal("EnterContest", Enter));
    }

    [Fact]
    public void An_entry_outlasts_a_clock_that_was_wrong_for_a_while()
    {
        title.Call("EnterContest", Enter);
        // Eight days are more than one contest, so the entry now lies in a contest that has not
        // begun. Its gun is hidden for that time, and neither reading nor settling may discard it.
        title.UtcNow = title.UtcNow.AddDays(-8);
        Record();
        Assert.Null(title.Read(p => p.Data["BuildContestGun"]));
        title.Call("SettleContest");
        title.UtcNow = title.UtcNow.AddDays(8);
        Record();
        Assert.Equal("Dry Season", title.Read(p => p.Data["BuildContestGunName"]));
        Assert.NotNull(title.Read(p => p.Data["BuildContestGun"]));
    }

    [Fact]
    public void Weeks_of_absence_are_settled_in_one_step_and_once()
    {
        title.Call("EnterContest", Enter);
        title.Prepare(p => p.Statistics.Set(StatisticNames.Contest, 19));
        // Takes the reward of tier 1 before the contest ends. The balances are read afterwards, so
        // the later difference comes from the settlement alone.
        title.Call("grantMultipleCurrencies", """{"tier":1,"currencies":{"CS":800,"GD":20}}""");
        (int cash, int gold) = (title.Balance("CS"), title.Balance("GD"));

        title.UtcNow = title.UtcNow.AddDays(22);
        JsonNode ended = Record();
        // The 19 real votes stay, and 1 to 25 simulated ones join them, which gives 20 to 44.
        Assert.True((int)ended["StoredVote"]! is >= 20 and <= 44);
        Assert.Equal("The last contest has not been settled", title.Refusal("EnterContest", Enter));
        Assert.Equal("""{"CS":3200,"GD":90}""", title.Call("SettleContest")!.ToJsonString()); // all but the tier paid before
        // A second settlement finds nothing left and answers with an empty object instead of a
        // refusal.
        Assert.Equal("{}", title.Call("SettleContest")!.ToJsonString());
        Assert.Equal((cash + 3200, gold + 90, 5), (title.Balance("CS"), title.Balance("GD"), title.Balance("VT")));
        // After settling, no votes are stored and -1 stands for no tier reached, since tiers count
        // from 0.
        Assert.Equal((0, -1), ((int)Record()["StoredVote"]!, (int)Record()["TierUnlocked"]!));
        Assert.Null(title.Read(p => p.Data["BuildContestGun"]));
        title.Call("EnterContest", Enter);
    }
}
