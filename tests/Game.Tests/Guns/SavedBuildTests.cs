/*
 * Checks that racks survive the way from JSON to objects and back, including empty, damaged and
 * incomplete slots. Part and Slot build the expected text by hand, in the exact field order of the
 * serializer, because the tests compare whole strings. A slot record is complete with 25 parts,
 * one for each category from 0 to 24.
 */
namespace Tolerance.Game.Tests.Guns;

public class SavedBuildTests
{
    private static string Part(int category, string rest = "\"activeIndex\":-1,\"railSliderValue\":0,\"cosmesticsSaveList\":[]") =>
        $$"""{"partCategory":{{category}},{{rest}}}""";

    /// <summary>
    /// The caller writes part 0 as the body and the helper adds plain parts 1 to 24. Gun and
    /// reticle are raw JSON, so a gun name needs its own quotes and null stays null.
    /// </summary>
    private static string Slot(string gun, int slot, string reticle, string body) => $$"""
        {"gunSaveData":{"gunID":{{gun}},"slotIndex":{{slot}}},"gunPartData":{"partData":[{{body}},{{string.Join(',', Enumerable.Range(1, 24).Select(i => Part(i)))}}]},"recticleSavePack":{{reticle}}}
        """;

    [Fact]
    public void A_rack_is_written_as_it_was_read_letter_for_letter()
    {
        string built = Slot("\"M4\"", 1, """{"activeReticleIndex":13,"reticleColorHex":"FF0000","reticleSize":0.7}""",
            Part(0, "\"activeIndex\":2,\"railSliderValue\":0.1,\"cosmesticsSaveList\":[{\"colorHex\":\"A1B2C3\",\"camoIndex\":8,\"camoVariantIndex\":1},{\"colorHex\":null,\"camoIndex\":-1,\"camoVariantIndex\":0}]"));
        string rack = $$"""{"unlocked":true,"activeStyleIndex":2,"gunSlotDatas":[null,{{built}},{{Slot("null", -1, "null", Part(0))}}]}""";

        GunRackData read = GunRackData.FromJson(rack, out _)!;

        Assert.Equal(rack, read.ToJson());
        // Neither a null slot nor a whole record with a null gun ID counts as holding a gun.
        Assert.Equal([false, true, false], read.gunSlotDatas.Select(GunSlotData.HoldsGun));
        Assert.Equal(CamoID.TIGERA, read.gunSlotDatas[1]!.gunPartData!.partData[0].cosmesticsSaveList[0].camoIndex);
    }

    [Fact]
    public void A_new_rack_has_whole_records_in_its_free_slots()
    {
        string free = Slot("null", -1, "null", Part(0));
        Assert.Equal($$"""{"unlocked":false,"activeStyleIndex":0,"gunSlotDatas":[{{free}}]}""", new GunRackData(1).ToJson());
    }

    [Fact]
    public void A_damaged_slot_spoils_no_other_and_is_written_back()
    {
        // The part list is a string where an array belongs, yet the gun ID beside it is still
        // readable.
        const string damaged = """{"gunSaveData":{"gunID":"M4","slotIndex":0},"gunPartData":{"partData":"?"}}""";
        GunRackData read = GunRackData.FromJson($$"""{"gunSlotDatas":[{{damaged}},{"gunSaveData":{"gunID":"AK","slotIndex":1},"somethingNew":3}]}""", out _)!;

        Assert.Equal("M4", read.gunSlotDatas[0]!.gunSaveData!.gunID);
        Assert.Equal("AK", read.gunSlotDatas[1]!.gunSaveData!.gunID);
        // This slot came without part data and is filled up to the full 25.
        Assert.Equal(25, read.gunSlotDatas[1]!.gunPartData!.partData.Count);
        Assert.Contains(damaged, read.ToJson());
    }

    [Theory]
    [InlineData("")]
    [InlineData("null")]
    [InlineData("""{"gunSlotDatas":[""")]
    [InlineData("""{"unlocked":"perhaps"}""")]
    public void Text_that_is_no_rack_is_refused_with_a_reason(string text)
    {
        Assert.Null(GunRackData.FromJson(text, out string problem));
        Assert.NotEmpty(problem);
    }
}
