/*
 * Feeds damaged and extreme gun records through GunSlotData.FromJson and GunStage.ParseBuild, the
 * way a stored build becomes one that can be shown. Unusable parts must give way to stock values,
 * and numbers out of range must be clamped.
 */
namespace Tolerance.Game.Tests.Competitions;

/// <summary>Other players' builds are untrusted input: leaderboards and the contest must show something for any record.</summary>
public sealed class ForeignBuildTests
{
    private static readonly string good = (GunBuild.Default(GunID.AK) with { Reticle = new(ReticleID.WOLF, "00FF00", 0.4f) }).Save(3).ToJson();

    /// <summary>
    /// Without a usable gun ID the result is the stock M4. A valid ID is kept even if the parts are
    /// missing or an index such as 9999 does not exist, so those records give the stock SVD.
    /// </summary>
    [Theory]
    [InlineData("null", GunID.M4)]
    [InlineData("[1]", GunID.M4)]
    [InlineData("{}", GunID.M4)]
    [InlineData("""{"gunSaveData":{"gunID":"10"}}""", GunID.M4)]
    [InlineData("""{"gunSaveData":{"gunID":"SVD"},"gunPartData":{"partData":[{"partCategory":2,"activeIndex":9999}]}}""", GunID.SVD)]
    [InlineData("""{"gunSaveData":{"gunID":"SVD"},"gunPartData":null}""", GunID.SVD)]
    public void An_invalid_record_falls_back_to_the_stock_gun(string record, GunID shown) =>
        Assert.Equal(GunBuild.Default(shown), GunStage.ParseBuild(GunSlotData.FromJson(record, out _)));

    [Fact]
    public void Rail_positions_and_reticle_size_are_clamped()
    {
        // The intact record must read back first, so that the clamping below can be put down to
        // the altered numbers.
        Assert.Equal((GunID.AK, ReticleID.WOLF),
            (GunStage.ParseBuild(GunSlotData.FromJson(good, out _)).Gun, GunStage.ParseBuild(GunSlotData.FromJson(good, out _)).Reticle.Reticle));
        GunBuild wild =
            GunStage.ParseBuild(GunSlotData.FromJson(good.Replace("\"railSliderValue\":0", "\"railSliderValue\":-1e30").Replace("0.4", "1e9"), out _));
        // A rail value of -1e30 has to end within 0 to 1, and a reticle size of 1e9 at exactly 1.
        Assert.All(Enum.GetValues<PART_CATEGORY>(), category => Assert.InRange(wild[category].Rail, 0, 1));
        Assert.Equal(1, wild.Reticle.Size);
    }
}
