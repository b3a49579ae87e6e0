using Tolerance.Engine;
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
        railSlider.SetValueWithoutNotify(FromRear(category.built.Rail));
    }

    /// <summary>The slider runs from the rear to the front, whichever end the rail begins at.</summary>
    private float FromRear(float value)
    {
        Transform gun = activeGun!.transform;
        HandguardRailData rail = currentRailAffectedHandguardRailData!;
        return gun.InverseTransformPoint(rail.endPos.position).Z > gun.InverseTransformPoint(rail.startPos.position).Z ? 1 - value : value;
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
        gun.SlidePart(currentActiveGunCategoryIndex, FromRear(_value));
        Log.Info($"[INFO] Moved Gun Part: {part.name} to Position: {part.mainObj.transform.position}");
        Log.Info($"[INFO] Saved Slider Value: {part.railSliderValue} for Gun Part: {part.name}");
        Sounds.PlayTick();
        if (!classicCamMode) MoveCamera(changePartCamTiming);
    }
}
