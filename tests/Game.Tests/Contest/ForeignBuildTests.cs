/*
 * Feeds gun records that are null, misshapen or out of range through GunSlotData.FromJson and
 * GunStage.Read, and checks which build comes out. A gun ID that can be read survives damage
 * elsewhere in the record; otherwise an M4 is shown. Numbers outside their range are pulled back
 * into it.
 */
namespace Tolerance.Game.Tests.Contest;

/// <summary>Other players' builds are untrusted input: leaderboards and the contest must show something for any record.</summary>
public sealed class ForeignBuildTests
{
    private static readonly string good = (GunBuild.AsNew(GunID.AK) with { Reticle = new(ReticleID.WOLF, "00FF00", 0.4f) }).Save(3).ToJson();

    [Theory]
    [InlineData("null", GunID.M4)]
    [InlineData("[1]", GunID.M4)]
    [InlineData("{}", GunID.M4)]
    [InlineData("""{"gunSaveData":{"gunID":"10"}}""", GunID.M4)]
    [InlineData("""{"gunSaveData":{"gunID":"SVD"},"gunPartData":{"partData":[{"partCategory":2,"activeIndex":9999}]}}""", GunID.SVD)]
    [InlineData("""{"gunSaveData":{"gunID":"SVD"},"gunPartData":null}""", GunID.SVD)]
    public void A_record_that_cannot_be_built_shows_a_plain_gun(string record, GunID shown) =>
        Assert.Equal(GunBuild.AsNew(shown), GunStage.Read(GunSlotData.FromJson(record, out _)));

    [Fact]
    public void Nothing_stands_outside_its_rail_or_sight()
    {
        // Proves first that the undamaged record is really read, so the checks below cannot pass
        // on a plain fallback gun.
        Assert.Equal((GunID.AK, ReticleID.WOLF),
            (GunStage.Read(GunSlotData.FromJson(good, out _)).Gun, GunStage.Read(GunSlotData.FromJson(good, out _)).Reticle.Reticle));
        GunBuild wild =
            GunStage.Read(GunSlotData.FromJson(good.Replace("\"railSliderValue\":0", "\"railSliderValue\":-1e30").Replace("0.4", "1e9"), out _));
        Assert.All(Enum.GetValues<PART_CATEGORY>(), category => Assert.InRange(wild[category].Rail, 0, 1));
        Assert.Equal(1, wild.Reticle.Size);
    }
}
