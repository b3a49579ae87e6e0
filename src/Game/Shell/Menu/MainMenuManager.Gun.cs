using System.Numerics;
using System.Text.Json;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The gun that the player has chosen to lie on the menu's bench.</summary>
public sealed partial class MainMenuManager
{
    /// <summary>The slot of the racks where it hangs; null as long as the house's gun lies there.</summary>
    public MenuGunSaveData? menuGunSaveData { get; private set; }
    /// <summary>The player's own gun on the bench, while the bench is there.</summary>
    public GunDisplay? menuGunSlotDisplay { get; private set; }

    /// <summary>Shows the stored choice. One that leads to no gun is forgotten.</summary>
    public void LoadMainMenuGun(string? json)
    {
        MenuGunSaveData? stored = null;
        try { if (!string.IsNullOrEmpty(json)) stored = JsonSerializer.Deserialize<MenuGunSaveData>(json); }
        catch (JsonException e) { Log.Warning($"The choice of the menu's gun can't be read: {e.Message}"); }
        Log.Info("Loading Main Menu Gun 1");
        SetNewGunDisplayMenu(stored is { selectedGun: true } ? stored : null);
        Log.Info($"Loading Main Menu Gun {(stored is not { selectedGun: true } ? 4 : menuGunSaveData is null ? 2 : 3)}");
        if (stored is { selectedGun: true } && menuGunSaveData is null)
            PlayFabManager.instance.SaveMenuGunPreferences(new()).Forget("Forgetting the menu's gun");
    }

    /// <summary>Puts the gun of a slot on the bench. Without one, and where the slot is free, the house's gun lies there.</summary>
    public void SetNewGunDisplayMenu(MenuGunSaveData? choice)
    {
        GunSlotData? saved = choice is null ? null : GunRackManager.instance.BuildAt(choice.rackIndex, choice.rackSlotIndex);
        menuGunSaveData = saved is null ? null : choice;
        if (saved is null) Log.Info("Loading Main Menu Gun 5");
        AvatarManager.instance.ShowOwnBuild(saved is not null && SavedBuild.TryRead(saved, out GunBuild? build, out _) ? build : null);
        DressStage();
    }

    /// <summary>Lays the chosen gun on the bench, which may have just been built.</summary>
    public void DressStage()
    {
        if (menuGunSlotDisplay.IsAlive()) SceneObject.Destroy(menuGunSlotDisplay.sceneObject);
        menuGunSlotDisplay = null;
        if (MenuStage.current is not { } stage) return;
        if (menuGunSaveData is { } chosen && GunRackManager.instance.BuildAt(chosen.rackIndex, chosen.rackSlotIndex) is { } build)
        {
            menuGunSlotDisplay = GunManager.instance.SpawnDisplay(build, stage.gunDisplayTrasform);
            menuGunSlotDisplay?.transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        }
        stage.LayOut(menuGunSlotDisplay?.sceneObject);
    }
}
