using System.Numerics;

namespace Tolerance.Game.Guns;

/// <summary>
/// A light model of one kind of gun. It shows any build of it on racks, in the menu and on the pages of contests and boards, and can be
/// made into a live gun again.
/// </summary>
public sealed class GunDisplay : Component
{
    public GunID gunItemID = GunID.UNASSIGNED;
    /// <summary>The slot it was last saved to.</summary>
    public int currentRackPositionIndex;
    public List<GunDisplayPart> gunDisplayParts = [];
    public ReticleID currentActiveReticle = ReticleID.PLUS;
    public float currentReticleSize = 0.5f;
    /// <summary>RRGGBB, with or without "#".</summary>
    public string currentActiveReticleColor = "FF0000";

    public SceneObject gunModel = null!;
    /// <summary>Turns the gun around its middle.</summary>
    public Transform centerOfPrefab = null!;
    public Vector3 oriModelLocalEuler;
    /// <summary>The box around the shown build, in the model's own space.</summary>
    public Bounds bounds { get; private set; }
    /// <summary>Taken from the pool and not given back yet.</summary>
    public bool inUse;

    protected override void Awake()
    {
        oriModelLocalEuler = centerOfPrefab.localEulerAngles;
        PlaceParts();
    }

    /// <summary>Shows a live gun's build and writes it down for a slot. Whoever owns the rack stores the record.</summary>
    public GunSlotData OnSaveToRack(GunObject gun, int slotIndex)
    {
        currentRackPositionIndex = slotIndex;
        foreach (GunDisplayPart part in gunDisplayParts)
        {
            if (gun.GetGunPartCategoryData(part.partCategory) is not { } category) continue;
            part.activePartIndex = category.currentActivePartIndex;
            part.railSliderValue = category.isRail || category.partCategory == PART_CATEGORY.SLIDE ? category.activePart?.railSliderValue ?? 0 : 0;
            part.colorCodeList = [.. category.currentCategoryColorHex];
            part.activeCamoIndex = [.. category.currentActiveCamoIndex];
            part.activeCamoVariantIndex = [.. category.currentActiveCamoVariantIndex];
        }
        (currentActiveReticle, currentReticleSize, currentActiveReticleColor) = (gun.currentActiveReticleIndex, gun.currentReticleSize, gun.currentReticleColorHex);
        Show();
        return Describe();
    }

    private GunSlotData Describe()
    {
        var record = new GunSlotData
        {
            gunSaveData = new() { gunID = gunItemID.ToString(), slotIndex = currentRackPositionIndex },
            recticleSavePack = new() { activeReticleIndex = currentActiveReticle, reticleColorHex = currentActiveReticleColor.TrimStart('#'), reticleSize = currentReticleSize },
        };
        foreach (GunDisplayPart part in gunDisplayParts)
        {
            GunPartSavePack entry = record.gunPartData!.partData[(int)part.partCategory];
            (entry.activeIndex, entry.railSliderValue) = (part.activePartIndex, part.railSliderValue);
            for (int i = 0; i < Math.Min(part.colorCodeList.Count, part.activeCamoIndex.Count); i++)
                entry.cosmesticsSaveList.Add(new() { colorHex = part.colorCodeList[i], camoIndex = part.activeCamoIndex[i], camoVariantIndex = part.activeCamoVariantIndex[i] });
        }
        return record;
    }

    /// <summary>
    /// Shows a saved build. A damaged one shows the gun as it comes out of its crate, and the record stays as it is. Nothing happens where
    /// the record names no gun.
    /// </summary>
    public void LoadToSlot(GunSlotData record)
    {
        if (!Enum.TryParse(record.gunSaveData?.gunID, out GunID gun) || !GunManager.instance.gunAssets.gunData.TryGetValue(gun, out GunObject? template)) return;
        currentRackPositionIndex = record.gunSaveData!.slotIndex;
        if (SavedBuildCheck.FindProblem(record, template) is { } problem)
        {
            GunManager.instance.ReportDamagedBuild(template.displayName, problem);
            ShowDefault(template);
            return;
        }
        SetDefault(template);
        if (record.recticleSavePack is { } reticle)
            (currentActiveReticle, currentReticleSize, currentActiveReticleColor) = (reticle.activeReticleIndex, reticle.reticleSize, "#" + reticle.reticleColorHex);
        foreach (GunDisplayPart part in gunDisplayParts)
        {
            if (record.gunPartData!.partData.Find(entry => entry.partCategory == part.partCategory) is not { } saved) continue;
            // Builds without parts are as good as new: only what may be taken off can be missing.
            if (saved.activeIndex >= 0 || template.GetGunPartCategoryData(part.partCategory)!.removable) part.activePartIndex = saved.activeIndex;
            part.railSliderValue = saved.railSliderValue;
            // A piece that the record leaves out keeps its plain finish.
            for (int piece = 0; piece < Math.Min(part.colorCodeList.Count, saved.cosmesticsSaveList.Count); piece++)
            {
                GunPartCosmeticSavePack finish = saved.cosmesticsSaveList[piece];
                (part.colorCodeList[piece], part.activeCamoIndex[piece], part.activeCamoVariantIndex[piece]) = (finish.colorHex!, finish.camoIndex, finish.camoVariantIndex);
            }
        }
        Show();
    }

    /// <summary>Shows the gun as it comes out of its crate.</summary>
    public void ShowDefault(GunObject template)
    {
        SetDefault(template);
        Show();
    }

    private void SetDefault(GunObject template)
    {
        (currentActiveReticle, currentReticleSize, currentActiveReticleColor) = (ReticleID.PLUS, 0.5f, "FF0000");
        foreach (GunDisplayPart part in gunDisplayParts)
        {
            int pieces = part.hasTwoParts ? 2 : 1;
            (part.activePartIndex, part.railSliderValue) = (template.GetGunPartCategoryData(part.partCategory)!.defaultActivePartIndex, 1);
            part.colorCodeList = [.. Enumerable.Repeat(GunPartCategoryData.White, pieces)];
            part.activeCamoIndex = [.. Enumerable.Repeat(CamoID.DEFAULT, pieces)];
            part.activeCamoVariantIndex = [.. Enumerable.Repeat(0, pieces)];
        }
    }

    private void Show()
    {
        foreach (GunDisplayPart part in gunDisplayParts)
            for (int i = 0; i < part.parts.Count; i++)
            {
                part.parts[i].mainObj.SetActive(i == part.activePartIndex);
                foreach (PartModel companion in part.parts[i].model.companions) companion.sceneObject.SetActive(i == part.activePartIndex);
                if (i == part.activePartIndex) GunManager.instance.Finish(part.parts[i].model, part);
            }
        PlaceParts();
    }

    private void PlaceParts()
    {
        var placement = new PartPlacement(gunModel.transform);
        foreach (GunDisplayPart part in gunDisplayParts)
            if (part.activePart is { } shown)
                placement.Add(part.partCategory, shown.mainObj.transform.parent!, shown.model, part.isRail ? part.railSliderValue : 1);
        bounds = placement.JoinPatterns();
        foreach (GunDisplayPart part in gunDisplayParts)
            if (part.partCategory == PART_CATEGORY.SIGHT) Util.ChangeReticle(part.activePart?.model.lens, currentActiveReticle, currentActiveReticleColor, currentReticleSize);
    }

    /// <summary>Covers everything that is shown with one finish.</summary>
    public void ChangeAllActivePartsColorAndTexture(CamoData camo)
    {
        foreach (GunDisplayPart part in gunDisplayParts) part.activePart?.model.Cover(-1, camo);
    }
}

/// <summary>One kind of part on a display gun, with the part that is shown and how it is finished.</summary>
public sealed class GunDisplayPart
{
    /// <summary>Its parts have a top and a bottom piece that are finished on their own.</summary>
    public bool hasTwoParts;
    public PART_CATEGORY partCategory;
    /// <summary>In the same order as on the live gun.</summary>
    public List<GunDisplayPartData> parts = [];
    public int activePartIndex = -1;
    public float railSliderValue = 1;
    public List<string> colorCodeList = [];
    public List<CamoID> activeCamoIndex = [];
    public List<int> activeCamoVariantIndex = [];

    public GunDisplayPartData? activePart => activePartIndex >= 0 && activePartIndex < parts.Count ? parts[activePartIndex] : null;
    public bool isRail => partCategory is PART_CATEGORY.TOP_RAIL or PART_CATEGORY.SIDE_RAIL or PART_CATEGORY.BOTTOM_RAIL;
}

public sealed class GunDisplayPartData
{
    public SceneObject mainObj = null!;
    public PartModel model = null!;
}
