using Tolerance.Backend.Data;
using Tolerance.Engine;
using Tolerance.Game.Guns;

namespace Tolerance.Showroom.Screens;

/// <summary>Guns as players might have built them.</summary>
internal static class Builds
{
    /// <summary>A gun with other parts than its first ones, under one finish with a second on what the hands hold.</summary>
    public static GunSlotData Record(GunID id, int taste, CamoID main = CamoID.DEFAULT, CamoID? second = null)
    {
        GunObject template = GunManager.instance.GetGunData(id)!;
        var record = new GunSlotData { gunSaveData = new() { gunID = id.ToString(), slotIndex = 0 }, recticleSavePack = new() { reticleColorHex = "FF3B30" } };
        foreach (GunPartCategoryData category in template.partsCategories)
        {
            GunPartSavePack entry = record.gunPartData!.partData[(int)category.partCategory];
            // The right hand side of a gun has few things on it, or it would look like a shop window.
            bool left = category.removable && category.partCategory is PART_CATEGORY.SIDE_RAIL or PART_CATEGORY.TOP_RAIL;
            entry.activeIndex = left || category.gunParts.Count == 0 ? category.defaultActivePartIndex : (Math.Max(0, category.defaultActivePartIndex) + taste * (1 + (int)category.partCategory % 3)) % category.gunParts.Count;
            entry.railSliderValue = 0.5f;
            bool held = category.partCategory is PART_CATEGORY.MAGAZINE or PART_CATEGORY.GRIP or PART_CATEGORY.SIGHT or PART_CATEGORY.MUZZLE;
            for (int piece = 0; piece < category.currentActiveCamoIndex.Count; piece++)
                entry.cosmesticsSaveList.Add(new() { colorHex = GunPartCategoryData.White, camoIndex = held ? second ?? CamoID.DEFAULT : main });
        }
        return record;
    }

    public static GunDisplay Display(GunID id, int taste, CamoID main = CamoID.DEFAULT, CamoID? second = null)
    {
        GunDisplay gun = SceneObject.Instantiate(GunManager.instance.gunAssets.displays[id]);
        gun.LoadToSlot(Record(id, taste, main, second));
        return gun;
    }
}
