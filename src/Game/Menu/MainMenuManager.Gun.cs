using System.Text.Json;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The gun that the player has chosen to display in the menu.</summary>
public sealed partial class MainMenuManager
{
    /// <summary>The chosen gun's rack slot; null while the default gun is shown.</summary>
    public MenuGunSaveData? menuGunSaveData { get; private set; }
    /// <summary>The player's gun on the bench, while the menu scene is loaded.</summary>
    public GunDisplay? menuGunSlotDisplay { get; private set; }

    /// <summary>Shows the saved choice, and clears it if its slot has no gun.</summary>
    public void LoadMainMenuGun(string? json)
    {
        MenuGunSaveData? stored = null;
        try { if (!string.IsNullOrEmpty(json)) stored = JsonSerializer.Deserialize<MenuGunSaveData>(json); }
        catch (JsonException e) { Log.Warning($"Can't parse the saved menu gun: {e.Message}"); }
        Log.Info("Loading Main Menu Gun 1");
        if (stored is { selectedGun: true } and ({ rackIndex: < 0 } or { rackSlotIndex: < 0 })) return;
        SetNewGunDisplayMenu(stored is { selectedGun: true } ? stored : null);
        Log.Info($"Loading Main Menu Gun {(stored is not { selectedGun: true } ? 4 : menuGunSaveData is null ? 2 : 3)}");
        if (stored is { selectedGun: true } && menuGunSaveData is null)
            PlayFabManager.instance.SaveMenuGunPreferences(new()).Forget("Clearing the menu gun");
    }

    /// <summary>Displays the gun of a rack slot, or the default gun if the choice is null or the slot is empty.</summary>
    public void SetNewGunDisplayMenu(MenuGunSaveData? choice)
    {
        GunSlotData? saved = choice is null ? null : GunRackManager.instance.BuildAt(choice.rackIndex, choice.rackSlotIndex);
        menuGunSaveData = saved is null ? null : choice;
        if (saved is null) Log.Info("Loading Main Menu Gun 5");
        SpawnMenuGun();
    }

    /// <summary>Spawns the chosen gun on the bench; also called after the menu scene has loaded.</summary>
    public void SpawnMenuGun()
    {
        if (menuGunSlotDisplay.IsAlive()) SceneObject.Destroy(menuGunSlotDisplay.sceneObject);
        menuGunSlotDisplay = null;
        if (MenuStage.current is not { } stage) return;
        if (menuGunSaveData is { } chosen && GunRackManager.instance.BuildAt(chosen.rackIndex, chosen.rackSlotIndex) is { } build)
        {
            menuGunSlotDisplay = GunRackManager.instance.GetPooledDisplayGun(build, forget: true);
            menuGunSlotDisplay?.transform.SetParent(stage.gunDisplayTrasform, keepWorldPose: false);
            menuGunSlotDisplay?.LoadToSlot(build);
        }
        stage.LayOut(menuGunSlotDisplay?.sceneObject);
    }
}
