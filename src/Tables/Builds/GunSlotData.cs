using System.Text.Json.Nodes;

namespace Tolerance;

/// <summary>A serialized <see cref="GunBuild"/>, used by racks, contests, leaderboards and duels. Member names are the stored format.</summary>
[JsonConverter(typeof(GunSlotFormat))]
public sealed class GunSlotData
{
    public GunSaveData? gunSaveData = new();
    public GunPartSaveData? gunPartData = new();
    /// <summary>Null until a gun is saved here.</summary>
    public ReticleSavePack? recticleSavePack;

    /// <summary>The raw JSON of an unreadable slot, written back unchanged.</summary>
    [JsonIgnore] public string? damagedText { get; internal set; }

    /// <summary>Whether the slot is taken. Free slots come in several forms.</summary>
    public static bool HoldsGun([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] GunSlotData? slot) => !string.IsNullOrEmpty(slot?.gunSaveData?.gunID);

    public string ToJson() => JsonSerializer.Serialize(this, SavedBuildFormat.Default.GunSlotData);
    public JsonNode ToNode() => JsonSerializer.SerializeToNode(this, SavedBuildFormat.Default.GunSlotData)!;
    public static GunSlotData? FromJson(string json, out string problem) => SavedBuildFormat.Read(json, SavedBuildFormat.Default.GunSlotData, out problem);
}

public sealed class GunSaveData
{
    /// <summary>The name of the <see cref="GunID"/>.</summary>
    public string? gunID;
    /// <summary>The slot's index in its rack.</summary>
    public int slotIndex = -1;
}

/// <summary>One entry for every part category, whether the gun has it or not.</summary>
public sealed class GunPartSaveData
{
    public List<GunPartSavePack> partData = [.. Enum.GetValues<PART_CATEGORY>().Select(category => new GunPartSavePack { partCategory = category })];
}

public sealed class GunPartSavePack
{
    public PART_CATEGORY partCategory;
    /// <summary>Index in the gun's part list, -1 for none.</summary>
    public int activeIndex = -1;
    /// <summary>Position along the rail: 1 at the start, 0 at the end.</summary>
    public float railSliderValue;
    /// <summary>One entry per separately finished piece.</summary>
    public List<GunPartCosmeticSavePack> cosmesticsSaveList = [];
}

public sealed class GunPartCosmeticSavePack
{
    /// <summary>RRGGBB.</summary>
    public string? colorHex;
    public CamoID camoIndex = CamoID.UNASIGNED;
    public int camoVariantIndex;
}

public sealed class ReticleSavePack
{
    public ReticleID activeReticleIndex;
    /// <summary>RRGGBB.</summary>
    public string? reticleColorHex;
    public float reticleSize = 0.5f;
}
