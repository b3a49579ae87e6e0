using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Sliding a part along its rail.</summary>
public sealed partial class WorkshopManager
{
    public SceneObject railSliderBG = null!;
    public Slider railSlider = null!;
    /// <summary>The selected part's rail; null if it can't slide.</summary>
    private HandguardRailData? currentRailAffectedHandguardRailData;

    /// <summary>Sets the slider to where the part is now.</summary>
    public void SetRailSlider()
    {
        GunPartCategoryData category = activeCategory;
        currentRailAffectedHandguardRailData = category is { isRail: true, activePart: { } part } ? RailUnder(part) : null;
        if (currentRailAffectedHandguardRailData is null) return;
        Log.Info($"[MATCH] Found matching Rail Part: {category.activePart!.name}");
        railSlider.SetValueWithoutNotify(category.built.Rail);
        // The handle moves as the part does, whichever end the rail starts at.
        Transform gun = activeGun!.transform;
        railSlider.fillsFromRight = gun.InverseTransformPoint(currentRailAffectedHandguardRailData.startPos.position).Z
            < gun.InverseTransformPoint(currentRailAffectedHandguardRailData.endPos.position).Z;
    }

    /// <summary>A part that was just put on a rail starts at the rail's own position, and a new handguard takes back what slid along the old one.</summary>
    private void StartOnRail(GunPartCategoryData changed)
    {
        GunObject gun = activeGun!;
        for (int i = 0; i < gun.partsCategories.Count; i++)
            if (gun.partsCategories[i] is { isRail: true, activePart: { } part } category && RailUnder(part) is { } rail
                && (category == changed || changed.partCategory == PART_CATEGORY.HANDGUARD && changed.activePart!.railDatas.Contains(rail)))
                gun.SlidePart(i, rail.startingSliderValue);
    }

    private HandguardRailData? RailUnder(GunPartData part)
    {
        foreach (GunPartCategoryData carrier in activeGun!.partsCategories)
            if (carrier.activePart?.railDatas.Find(rail => rail.partObject == part.mainObj) is { } found) return found;
        return null;
    }

    private void OnDragRailSlider(float _value)
    {
        if (activeGun is not { } gun || currentRailAffectedHandguardRailData is null)
        {
            Log.Warning("[WARNING] OnDragRailSlider called, but activeGun or currentRailAffectedObj is null!");
            return;
        }
        GunPartData part = activeCategory.activePart!;
        Log.Info($"[INFO] Slider adjusted: Raw Value: {_value}, Rounded Value: {railSlider.value}");
        gun.SlidePart(currentActiveGunCategoryIndex, _value);
        Log.Info($"[INFO] Moved Gun Part: {part.name} to Position: {part.mainObj.transform.position}");
        Log.Info($"[INFO] Saved Slider Value: {part.railSliderValue} for Gun Part: {part.name}");
        Sounds.PlayTick();
        if (!classicCamMode) MoveCamera(changePartCamTiming);
    }
}
