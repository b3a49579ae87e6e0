/*
 * Checks how a gun's stats become a score for each engagement profile, and how long a score earned
 * in a trial stays with the gun. Start builds a new game and manager over the same preferences
 * file, so consecutive calls within a test act like restarts of the program. The expected scores
 * are points out of 100.
 */
using Tolerance.Engine;
using Tolerance.Game.Guns;

namespace Tolerance.Game.Tests.Guns;

public sealed class ProfileTests : IDisposable
{
    private readonly string file = Path.Combine(Directory.CreateTempSubdirectory("profiles").FullName, "preferences");
    private HeadlessGame game = new();

    public void Dispose()
    {
        // The game is closed before the folder that holds its preferences is deleted.
        game.Dispose();
        Directory.Delete(Path.GetDirectoryName(file)!, recursive: true);
    }

    private EngagementProfileManager Start(GunStatsData stats)
    {
        // The old game must end before the next begins, as there is one world. The gun is then set
        // before the stats, which are meant for the current gun.
        game.Dispose();
        game = new();
        Preferences.Open(file);
        var profiles = new SceneObject("Profiles").AddComponent<EngagementProfileManager>();
        profiles.engagementProfileDatas = [.. Enum.GetValues<EngagementProfileType>().Select(type => new EngagementProfileData { profileType = type })];
        profiles.SetCurrentGun(0, 2, "M4");
        profiles.UpdateEngagementProfiles(stats);
        return profiles;
    }

    private static GunStatsData Stats(float range = 60, int magazine = 20) =>
        new() { damage = 50, recoil = 70, range = range, magazine = magazine, fireRate = 600 };

    // Damage and accuracy give 15 of 25, the right distance up to 40.
    [Theory]
    [InlineData(40, 20, 55, 15, 15, 15, 15)]
    [InlineData(60, 20, 25, 55, 15, 15, 15)]
    [InlineData(72.5f, 60, 15, 48.333f, 55, 25, 35)]
    [InlineData(90, 200, 15, 15, 15, 55, 55)]
    public void Range_and_magazine_decide_what_a_gun_is_for(float range, int magazine, float close, float assault, float marksman, float sniper, float support)
    {
        EngagementProfileManager profiles = Start(Stats(range, magazine));
        (EngagementProfileType, float)[] expected =
        [
            (EngagementProfileType.CQC, close), (EngagementProfileType.Assault, assault), (EngagementProfileType.Marksman, marksman),
            (EngagementProfileType.Sniper, sniper), (EngagementProfileType.Support, support),
        ];
        // For range 72.5 and magazine 60, Marksman has 15 plus the full 40, so 0.55 is expected;
        // Support has 15 plus 20 for the magazine, so 0.35.
        foreach ((EngagementProfileType type, float score) in expected) Assert.Equal(score / 100, profiles.GetNormalizedProfileValue(type), 0.001f);
    }

    [Fact]
    public void Trial_scores_follow_the_gun_until_the_builds_stats_change()
    {
        EngagementProfileManager profiles = Start(Stats());
        Assert.Equal(EngagementProfileRating.B, profiles.CalculateGunRating());
        profiles.CalculateTrialPerformanceScore(4, 0);
        Assert.Equal(EngagementProfileRating.S, profiles.CalculateGunRating());

        profiles = Start(Stats());
        Assert.True(profiles.RestoreCurrentGunPerformance());
        // The trial added 0.35 to the 0.55 that the stats alone give.
        Assert.Equal(0.9f, profiles.GetNormalizedProfileValue(EngagementProfileType.Assault), 0.001f);

        profiles.SwapSlots(0, 2, 5);
        Assert.True(profiles.CurrentGunHasPerformanceScore());
        // Start selects slot 2 again, although the swap moved the gun to slot 5. The score must be
        // found from the old place too.
        profiles = Start(Stats()); // the game ended before the rack was saved
        Assert.True(profiles.CurrentGunHasPerformanceScore());

        // One unit of range is enough to make the build a different one, though its Assault score
        // stays 0.55.
        profiles = Start(Stats(range: 61));
        Assert.False(profiles.RestoreCurrentGunPerformance());
        Assert.Equal(0.55f, profiles.GetNormalizedProfileValue(EngagementProfileType.Assault), 0.001f);
    }
}
