using Tolerance.Engine;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Tests.Guns;

public sealed class BuildTests : GunStand
{
    /// <summary>Something in every category, finished in many ways.</summary>
    private static GunObject Customised(GunID id)
    {
        GunObject gun = Guns.SpawnNewGun(id)!;
        gun.ResetDefaultGunParts();
        for (int i = 0; i < gun.partsCategories.Count; i++)
        {
            GunPartCategoryData category = gun.partsCategories[i];
            gun.ActiveGunPart(i, category.gunParts.Count - 1);
            category.activePart!.railSliderValue = category.isRail ? 0.3f : 1;
            gun.ChangePartCamo(i, id, (CamoID)(i * 5 % 54), category.hasSeperateParts ? i % 2 : -1);
            if (i % 3 == 0) gun.ChangePartColor(i, -1, Color.Hex(0x1F4E79u), -1);
        }
        gun.PlaceParts();
        gun.ChangeReticle(Guns.GetReticle(ReticleID.WOLF));
        gun.ChangeReticleColor(Color.green);
        gun.ChangeReticleSize(0.7f, true);
        gun.ReCalculateGunStats();
        return gun;
    }

    [Theory, MemberData(nameof(All))]
    public void A_saved_build_comes_back_on_the_rack_and_in_the_hand(GunID id)
    {
        GunObject built = Customised(id);
        string saved = NewDisplay(id).OnSaveToRack(built, 2).ToJson();

        GunDisplay shown = NewDisplay(id);
        shown.LoadToSlot(GunSlotData.FromJson(saved, out _)!);
        GunObject live = Guns.SpawnShootingRangeGun(shown, "")!;

        Assert.Equal(saved, NewDisplay(id).OnSaveToRack(live, 2).ToJson());
        Assert.Equal(built.liveStats.damage, live.liveStats.damage);
        Assert.Equal(built.firingPoint.position, live.firingPoint.position);
        Assert.Equal(built.bounds, live.bounds);
    }

    [Fact]
    public void A_damaged_build_is_shown_as_new_and_kept()
    {
        var told = new List<string>();
        Guns.BuildDamaged += told.Add;
        GunSlotData record = NewDisplay(GunID.M4).OnSaveToRack(Customised(GunID.M4), 0);
        record.gunPartData!.partData[(int)PART_CATEGORY.BARREL].activeIndex = 99;
        string saved = record.ToJson();

        GunDisplay shown = NewDisplay(GunID.M4);
        shown.LoadToSlot(record);

        Assert.Single(told);
        Assert.Equal(0, shown.gunDisplayParts.Find(part => part.partCategory == PART_CATEGORY.BARREL)!.activePartIndex);
        Assert.Equal(saved, record.ToJson());
    }
}
