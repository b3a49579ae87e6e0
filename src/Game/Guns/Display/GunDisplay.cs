using System.Numerics;
using Tolerance.Game.Online;

namespace Tolerance.Game.Guns;

/// <summary>A lightweight, display-only model of one gun. Shows any build of it on racks, in the menu, in contests and on leaderboards.</summary>
public sealed class GunDisplay : Component
{
    public GunID gunItemID = GunID.UNASSIGNED;
    public List<GunDisplayPart> gunDisplayParts = [];
    /// <summary>The build being shown.</summary>
    public GunBuild build { get => field ??= GunBuild.Default(gunItemID); private set; }
    public ReticleID currentActiveReticle => build.Reticle.Reticle;
    public float currentReticleSize => build.Reticle.Size;
    /// <summary>RRGGBB.</summary>
    public string currentActiveReticleColor => build.Reticle.Color;

    public SceneObject gunModel = null!;
    /// <summary>Pivot at the gun's centre.</summary>
    public Transform centerOfPrefab = null!;
    public Vector3 oriModelLocalEuler;
    /// <summary>Bounds of the shown build, in model space.</summary>
    public Bounds bounds { get; private set; }
    /// <summary>Checked out of the pool.</summary>
    public bool inUse;

    protected override void Awake()
    {
        oriModelLocalEuler = centerOfPrefab.localEulerAngles;
        PlaceParts();
    }

    /// <summary>Shows a live gun's build and saves it to a rack slot, in the background.</summary>
    public void OnSaveToRack(GunObject gun, GunRackSlot slot)
    {
        Show(gun.build);
        this.SetActive(true);
        GunRack rack = slot.myGunRack;
        PlayFabManager.instance.SaveGunRackData(rack.rackIndex, rack.gunRackData, build.Save(slot.slotIndex), slot.slotIndex).Forget("Saving a gun");
    }

    /// <summary>Gives it back to the pool.</summary>
    public void Release()
    {
        inUse = false;
        this.SetActive(false);
    }

    /// <summary>Shows a saved build. A damaged record, or another gun's, shows the default build and is left unmodified. An empty record is ignored.</summary>
    public void LoadToSlot(GunSlotData record)
    {
        if (record.damagedText is null && !GunSlotData.HoldsGun(record)) return;
        if (!SavedBuild.TryRead(record, out GunBuild? saved, out string problem) || saved.Gun != gunItemID)
        {
            GunManager.instance.ReportDamagedBuild(GunManager.instance.GetGunData(gunItemID)!.displayName, saved is null ? problem : $"it is a {saved.Gun}");
            saved = GunBuild.Default(gunItemID);
        }
        Show(saved);
    }

    /// <summary>Shows a build. Another gun's build falls back to the default one.</summary>
    public void Show(GunBuild newBuild)
    {
        build = newBuild.Gun == gunItemID ? newBuild : GunBuild.Default(gunItemID);
        foreach (GunDisplayPart part in gunDisplayParts)
            foreach (GunDisplayPartData option in part.parts)
            {
                option.model.Select(option == part.activePart);
                if (option == part.activePart) option.model.ApplyFinishes(part.built.Finishes);
            }
        PlaceParts();
    }

    private void PlaceParts()
    {
        var placement = new PartPlacement(gunModel.transform);
        foreach (GunDisplayPart part in gunDisplayParts)
            if (part.activePart is { } shown)
                placement.Add(part.partCategory, shown.model, part.built.Rail);
        FoldSights(placement, false);
        bounds = placement.AlignPatternsAndMeasure();
        FoldSights(placement, build[PART_CATEGORY.SIGHT].Index >= 0);
        foreach (GunDisplayPart part in gunDisplayParts)
            if (part.partCategory == PART_CATEGORY.SIGHT)
                Util.ChangeReticle(part.activePart?.model.lens, currentActiveReticle, currentActiveReticleColor, currentReticleSize);
    }

    private static void FoldSights(PartPlacement placement, bool folded)
    {
        foreach (MovingPiece piece in placement.Fitted.SelectMany(static part => part.moving)) if (piece.move == Moves.SightFold) piece.Pose(folded ? 1 : 0);
    }

    /// <summary>Applies one finish to all visible parts.</summary>
    public void ChangeAllActivePartsColorAndTexture(CamoData camo)
    {
        foreach (GunDisplayPart part in gunDisplayParts) part.activePart?.model.ApplyCamo(-1, camo);
    }
}

/// <summary>A part category on a display gun, with its active part and finishes.</summary>
public sealed class GunDisplayPart
{
    public GunDisplay display = null!;
    /// <summary>Its parts have a top and a bottom piece with separate finishes.</summary>
    public bool hasTwoParts;
    public PART_CATEGORY partCategory;
    /// <summary>In the same order as on the live gun.</summary>
    public List<GunDisplayPartData> parts = [];

    public PartBuild built => display.build[partCategory];
    public int activePartIndex => built.Index;
    public float railSliderValue => built.Rail;

    public GunDisplayPartData? activePart => activePartIndex >= 0 && activePartIndex < parts.Count ? parts[activePartIndex] : null;
}

public sealed class GunDisplayPartData
{
    public SceneObject mainObj = null!;
    public PartModel model = null!;
}
