/*
 * Drives the PVP page with planted request failures and a moved clock. The tests write wins
 * straight into the backend's statistics or report them through PVPEventManager, then tap through
 * the page and wait for its texts. After a change behind the client's back they restart the game
 * so that it loads the new state.
 */
using Tolerance.Backend.Server;
using Tolerance.Engine;

namespace Tolerance.Game.Tests.Competitions;

/// <summary>The PVP page when requests fail, and when an event has ended.</summary>
public sealed class DuelPageTests : MenuGame
{
    private static PVPEventManager Duels => PVPEventManager.instance;

    [Fact]
    public void A_win_is_reported_until_it_counts_and_no_duel_begins_before_that()
    {
        Assert.True(online.Get(online.Online.ExecuteCloudScriptAsync("EnterDuel")).Succeeded);
        online.Faults.Plan("WinDuel", FaultKind.Refuse, times: 3);
        // The report is not awaited, so the page opens and Fight is tapped while it is still being
        // refused. The player must stay on the page until the tracker shows 1.
        Task<bool> win = Duels.UpdatePlayerWins();
        Tap("PVP Button");
        Tap("Fight");
        Assert.Equal(GameArea.Duels, AreaRouter.instance.Current);
        Until(() => Duels.winTrackerDisplay.text.StartsWith("1<", StringComparison.Ordinal));
        Assert.True(online.Get(win));
    }

    [Fact]
    public void A_player_without_a_win_duels_another_player()
    {
        Tap("PVP Button");
        // The chosen opponent must be one of the presets in pvpBotData.
        Until(() => Duels.pvpBotData.botPresets.Exists(preset => preset.botName == Duels.selectedBotPreset.botName));
    }

    /// <summary>
    /// Without title or user data the page closes after the message; without the leaderboard it
    /// stays open.
    /// </summary>
    [Theory, InlineData("GetTitleData", GameArea.Menu), InlineData("GetUserData", GameArea.Menu), InlineData("GetLeaderboardAroundPlayer", GameArea.Duels)]
    public void A_failed_request_shows_an_error_and_closes_the_page_if_it_is_fatal(string operation, GameArea after)
    {
        online.Faults.Plan(operation, FaultKind.Refuse, times: 5);
        Tap("PVP Button");
        Until(() => ScriptedInput.ShowsText("Error : InternalServerError"));
        Tap("Popup OK");
        Assert.Equal(after, AreaRouter.instance.Current);
    }

    [Fact]
    public void A_start_with_the_clock_behind_keeps_the_wins()
    {
        online.Change(player => player.Statistics.Set(StatisticNames.EventDuels, 2));
        // The moves add up: 30 days back shows 0 wins, and 30 days forward returns to the start,
        // where the 2 wins must still be there.
        foreach ((int days, int wins) in new[] { (0, 2), (-30, 0), (30, 2) })
        {
            Clock.Move(TimeSpan.FromDays(days));
            Restart();
            Tap("PVP Button");
            Until(() => Duels.winTrackerDisplay.text.StartsWith($"{wins}<", StringComparison.Ordinal));
            online.Game.Advance(1);
            Assert.False(ScriptedInput.ShowsText("Error :"));
        }
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Enter_or_a_prize_claims_an_ended_event_and_the_wins_of_the_new_one_stay(bool clicksPrize)
    {
        online.Change(player => player.Statistics.Set(StatisticNames.EventDuels, 12));
        Clock.Move(TimeSpan.FromDays(14));
        // The 12 wins belong to the event that ended during the 14 days, this one to its
        // successor.
        online.Change(player => player.Statistics.Set(StatisticNames.EventDuels, 1));
        Restart();
        Tap("PVP Button");
        Until(() => ScriptedInput.ShowsText("EVENT ENDED"));
        online.Faults.TimeoutSeconds = 0.5;
        // The claim reaches the backend although its answers are lost, so repeats must not pay
        // again. The refused inventory also makes the first reading of the new balance fail.
        online.Faults.Plan("ClaimDuelPrizes", FaultKind.LoseResponse, times: 2);
        online.Faults.Plan("GetUserInventory", FaultKind.Refuse);
        if (clicksPrize) Tap("Prize 1");
        else Press(KeyCode.Enter);
        Until(() => online.Wallet.lastUpdatedMedalAmt > 0);
        Tap("Reward Continue");
        // Twelve wins are worth 400 medals, paid once, and the new event's single win remains.
        Assert.Equal((GameArea.Duels, 400, 1), (AreaRouter.instance.Current, online.Wallet.lastUpdatedMedalAmt, Duels.pvpEventData.LastEventWins));
    }
}
