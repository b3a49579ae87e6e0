using Tolerance.Content.Ranges;
using Tolerance.Game;

namespace Tolerance.Content.Tests.Range;

/// <summary>The highest score that the events' rules allow: all headshots, with no time spent aiming or reloading.</summary>
public sealed class PerfectRunTests
{
    private static readonly ScoringEntry Scoring = GameTables.Shipped.WeeklyEvents.Scoring;

    private static float Best(RangeRecord range)
    {
        if (GameTables.Shipped.WeeklyEvents.Events.FirstOrDefault(entry => entry.SceneId == (int)range.Scene) is not { BaseScore: var points }) return 0;
        float seconds = range.Seconds, streak = points * Scoring.ConsecutiveScoreMultipliers[^1];
        switch (range.Kind)
        {
            // The next wave comes after its pause, and the last one again and again.
            case ShootingRangeType.EVENT_1 or ShootingRangeType.EVENT_5: return Waves(range) * streak * ShootingRangeManager.HeadshotPoints;
            // Each of the three is replaced when killed, and there is no streak.
            case ShootingRangeType.EVENT_2:
                float targets = Scoring.TargetsAtOnce * (1 + seconds / ShootingRangeManager.ReplacementSeconds),
                    bonuses = seconds / ShootingRangeManager.BonusEvery;
                return (targets + bonuses * Scoring.BonusTargetFactor) * points * ShootingRangeManager.HeadshotPoints;
            // Every bullet takes a piece, and the last piece of a melon pays twice.
            case ShootingRangeType.EVENT_3:
                float pieces = MathF.Min(Waves(range) * Scoring.MelonPieces, seconds * GameTables.Shipped.Guns.Guns.Max(Bullets));
                return pieces * (1 + 1f / Scoring.MelonPieces) * streak;
            // Three at a time, without a head, and all must be down before the next three rise.
            case ShootingRangeType.EVENT_4:
                TargetTypeSettings movement = range.Targets[0].Target.Movements[0];
                float set = movement.beAliveDuration + range.Targets.Length * GameTables.Shipped.Guns.Guns.Min(gun =>
                    MathF.Ceiling(movement.maxHealth / gun.BaseStats.Damage) / Bullets(gun));
                return range.Targets.Length * (1 + seconds / set) * streak;
            default: return 0;
        }
    }

    private static float Bullets(GunEntry gun) => gun.BaseStats.FireRate / 60f * Math.Max(1, gun.FiringModes.Max(mode => mode.PelletCount));

    private static float Waves(RangeRecord range)
    {
        int all = 1 + (int)(range.Seconds / range.WavePause);
        return Enumerable.Range(0, all).Sum(wave =>
            range.Waves[Math.Min(wave, range.Waves.Length - 1)].Targets.Where(target => target.Color == range.Scoring).Sum(target => target.Count));
    }

    [Fact]
    public void The_score_limit_is_just_above_a_perfect_run()
    {
        float best = RangeRecords.All.Max(Best);
        Assert.InRange(Scoring.HighestRunScore, best, best * 1.1f);
    }

    // The running score is rounded, but only whole points reach the leaderboard.
    [Fact]
    public void Every_step_of_a_streak_pays_whole_points() => Assert.All(GameTables.Shipped.WeeklyEvents.Events, static entry =>
        Assert.All(Scoring.ConsecutiveScoreMultipliers, step => Assert.Equal(0, entry.BaseScore * step % 1)));
}
