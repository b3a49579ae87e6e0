using System.Text.Json.Nodes;

namespace Tolerance.Backend.Population;

/// <summary>Saved guns as racks, boards and duels hold them. Member names are part of the format, misspellings included.</summary>
internal static class SavedGun
{
    private static readonly int categories = Enum.GetValues<PART_CATEGORY>().Length;

    /// <summary>A slot without parts: free where the gun is null, the gun's plain model otherwise.</summary>
    public static JsonObject Empty(string? gun, int slot = -1) =>
        Slot(gun, slot, [.. Enumerable.Range(0, categories).Select(category => Part(category))], null);

    /// <summary>The record of a rack on which nothing hangs.</summary>
    public static string EmptyRack(int slots, bool unlocked)
    {
        string free = Empty(null).ToJsonString();
        return $$"""{"unlocked":{{(unlocked ? "true" : "false")}},"activeStyleIndex":0,"gunSlotDatas":[{{string.Join(',', Enumerable.Repeat(free, slots))}}]}""";
    }

    public static JsonObject Slot(string? gun, int slot, JsonArray parts, JsonObject? reticle) => new()
    {
        ["gunSaveData"] = new JsonObject { ["gunID"] = gun, ["slotIndex"] = slot },
        ["gunPartData"] = new JsonObject { ["partData"] = parts },
        ["recticleSavePack"] = reticle,
    };

    public static JsonObject Part(int category, int activeIndex = -1, double railSlider = 0, JsonArray? cosmetics = null) => new()
    {
        ["partCategory"] = category,
        ["activeIndex"] = activeIndex,
        ["railSliderValue"] = railSlider,
        ["cosmesticsSaveList"] = cosmetics ?? [],
    };

    public static JsonObject Finish(string color, CamoID camo, int variant) =>
        new() { ["colorHex"] = color, ["camoIndex"] = (int)camo, ["camoVariantIndex"] = variant };

    public static JsonObject Reticle(ReticleID reticle, string color, double size) =>
        new() { ["activeReticleIndex"] = (int)reticle, ["reticleColorHex"] = color, ["reticleSize"] = size };
}
