/*
 * Checks the arithmetic of duels without opening a page: the prize track's tiers, medals and
 * progress for a number of wins, and the bot's base accuracy, which moves with each result.
 */
using Tolerance.Engine;

namespace Tolerance.Game.Tests.Competitions;

public sealed class DuelRuleTests
{
    /// <summary>
    /// Twelve wins earn 2 tiers worth 400 medals in all and fill 0.44 of the track. With the earned
    /// tiers claimed, nothing is left to pay.
    /// </summary>
    [Theory, InlineData(0, 0, 0, 0f), InlineData(4, 0, 0, 0.16f), InlineData(9, 1, 150, 0.36f), InlineData(12, 2, 400, 0.44f), InlineData(61, 5, 3200, 1f)]
    public void Wins_advance_the_prize_track(int wins, int earned, int medals, float progress)
    {
        Assert.Equal((earned, medals), (PrizeTrack.CalculatePrizeTier(wins), PrizeTrack.UnclaimedMedals(wins, claimed: 0)));
        Assert.Equal(progress, PrizeTrack.Progress(wins), 0.001f);
        Assert.Equal(0, PrizeTrack.UnclaimedMedals(wins, claimed: earned));
    }

    [Fact]
    public void Bot_accuracy_rises_after_a_win_and_stays_within_its_limits()
    {
        using var game = new HeadlessGame();
        Learn(true, 0.905f);
        Learn(true, 0.91f);
        Learn(false, 0.905f);
        // A further loss leaves the accuracy at 0.905.
        Learn(false, 0.905f);
        // Twenty steps of 0.005 would lead from 0.905 to 1.005, so the result shows the upper
        // limit of 1.
        for (int i = 0; i < 20; i++) PVPEventManager.UpdateBotBaseAccuracy(playerWon: true);
        Assert.Equal(1, PVPEventManager.GetBotBaseAccuracy());

        static void Learn(bool won, float then)
        {
            PVPEventManager.UpdateBotBaseAccuracy(won);
            Assert.Equal(then, PVPEventManager.GetBotBaseAccuracy(), 0.001f);
        }
    }
}
