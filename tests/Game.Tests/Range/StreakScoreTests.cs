/*
 * Steps a StreakScore through time by hand: Add pays with the current multiplier, Renew extends
 * the streak, and Tick reports its lapse.
 */
namespace Tolerance.Game.Tests.Range;

public sealed class StreakScoreTests
{
    [Fact]
    public void Each_kill_in_time_is_worth_more_until_the_streak_lapses()
    {
        var score = new StreakScore([1, 1.5f, 2], 3);
        // Each wait of 2.9 stays within the limit of 3; the fourth kill keeps the last multiplier.
        Assert.Equal([100, 150, 200, 200], Enumerable.Range(0, 4).Select(_ => { float gain = score.Add(100); score.Renew(); score.Tick(2.9f); return gain; }));
        Assert.True(score.Tick(0.2f));
        // Add runs first, so 750 is 100 + 150 + 200 + 200 + 100.
        Assert.Equal((100, 750), (score.Add(100), score.totalScore));
    }

    [Fact]
    public void A_wrong_target_breaks_the_streak()
    {
        var score = new StreakScore([1, 1.5f, 2], 3);
        score.Renew();
        score.Break();
        Assert.Equal((1, 100), (score.currentScoreBonusMultiplier, score.Add(100)));
        Assert.False(score.Tick(1));
    }
}
