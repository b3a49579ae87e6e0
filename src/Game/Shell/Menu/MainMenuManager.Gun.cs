using System.Text.Json;
using Tolerance.Engine;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The gun that the player has chosen to lie on the menu's bench.</summary>
public sealed partial class MainMenuManager
{
    public MenuGunSaveData? menuGunSaveData { get; private set; }
    /// <summary>The player's own gun on the bench; without one the house's gun lies there.</summary>
    public GunDisplay? menuGunSlotDisplay { get; private set; }

    /// <summary>Shows the stored choice. One that leads to no gun is forgotten.</summary>
    public void LoadMainMenuGun(string? json)
    {
        Log.Info("Loading Main Menu Gun 1");
        MenuGunSaveData? stored = null;
        try { if (!string.IsNullOrEmpty(json)) stored = JsonSerializer.Deserialize<MenuGunSaveData>(json); }
        catch (JsonException e) { Log.Warning($"The choice of the menu's gun can't be read: {e.Message}"); }
        if (stored is not { selectedGun: true }) { SetNewGunDisplayMenu(null, true, null); return; }
        if (stored.rackIndex >= 0 && stored.rackSlotIndex >= 0) ShowChosenGun(stored);
    }

    /// <summary>Puts the player's gun on the bench of a room that has just been built.</summary>
    public void DressStage()
    {
        if (menuGunSaveData is { } chosen) ShowChosenGun(chosen);
    }

    private void ShowChosenGun(MenuGunSaveData stored)
    {
        List<GunRackData> racks = GunRackManager.instance.activeGunData;
        GunSlotData? slot = stored.rackIndex < racks.Count && stored.rackSlotIndex < racks[stored.rackIndex].gunSlotDatas.Count ? racks[stored.rackIndex].gunSlotDatas[stored.rackSlotIndex] : null;
        if (SavedBuild.GunOf(slot) is not { } id || !GunManager.instance.gunAssets.displays.TryGetValue(id, out GunDisplay? template))
        {
            Log.Info("Loading Main Menu Gun 2");
            SetNewGunDisplayMenu(null, true, null);
            if (racks.Count > 0) PlayFabManager.instance.SaveMenuGunPreferences(new()).Forget("Forgetting the menu's gun");
            return;
        }
        GunDisplay display = SceneObject.Instantiate(template);
        display.LoadToSlot(slot!);
        SetNewGunDisplayMenu(display, true, stored);
    }

    /// <param name="load">The display was made for the menu only, which keeps a copy of it.</param>
    public void SetNewGunDisplayMenu(GunDisplay? display, bool load, MenuGunSaveData? data)
    {
        if (menuGunSlotDisplay.IsAlive()) SceneObject.Destroy(menuGunSlotDisplay.sceneObject);
        menuGunSaveData = display is null ? null : data;
        menuGunSlotDisplay = null;
        if (MenuStage.current is { } stage)
        {
            if (display is not null)
            {
                menuGunSlotDisplay = SceneObject.Instantiate(display, stage.gunDisplayTrasform);
                menuGunSlotDisplay.transform.SetLocalPose(System.Numerics.Vector3.Zero, System.Numerics.Quaternion.Identity);
                menuGunSlotDisplay.inUse = true;
            }
            stage.LayOut(menuGunSlotDisplay?.sceneObject);
        }
        if (load && display is not null) SceneObject.Destroy(display.sceneObject);
    }
}
