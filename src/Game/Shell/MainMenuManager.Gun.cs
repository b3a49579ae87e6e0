using System.Text.Json;
using Tolerance.Engine;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The gun that the player has chosen to lie on the menu's bench.</summary>
public sealed partial class MainMenuManager
{
    public MenuGunSaveData? menuGunSaveData { get; private set; }

    /// <summary>Reads the stored choice; without one the bench shows the house's own gun.</summary>
    public void LoadMainMenuGun(string? json)
    {
        Log.Info("Loading Main Menu Gun 1");
        MenuGunSaveData? stored = null;
        try { if (!string.IsNullOrEmpty(json)) stored = JsonSerializer.Deserialize<MenuGunSaveData>(json); }
        catch (JsonException e) { Log.Error($"The choice of the menu's gun can't be read: {e.Message}"); }
        menuGunSaveData = stored is { selectedGun: true, rackIndex: >= 0, rackSlotIndex: >= 0 } ? stored : null;
    }
}
