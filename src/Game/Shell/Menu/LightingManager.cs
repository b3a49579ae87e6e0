/*
 * Keeps a light rig and an on/off flag for each LampSet value, in two arrays indexed by the enum's
 * number. Every change ends in Set, which records the flag even when no rig is there, so rigs and
 * area changes may come in either order. Roads calls LightOnly when it shows an area, and
 * MenuStage registers its room as the main menu's rig when it starts.
 */
namespace Tolerance.Game;

/// <summary>
/// The values index both arrays, so they must stay consecutive from zero.
/// </summary>
public enum LampSet { MainMenu, GunSelection, GunBuilding, GunRack, GunSimulator, ContestDisplay }

/// <summary>Switches the light rigs of the areas. A rig that is registered later takes the state last set for it.</summary>
public sealed class LightingManager : Singleton<LightingManager>
{
    private readonly SceneObject?[] rigs = new SceneObject?[Enum.GetValues<LampSet>().Length];
    private readonly bool[] lit = new bool[Enum.GetValues<LampSet>().Length];

    public SceneObject? mainMenuLight { get => rigs[(int)LampSet.MainMenu]; set => Take(LampSet.MainMenu, value); }
    public SceneObject? gunSelectionLight { get => rigs[(int)LampSet.GunSelection]; set => Take(LampSet.GunSelection, value); }
    public SceneObject? gunBuildingLight { get => rigs[(int)LampSet.GunBuilding]; set => Take(LampSet.GunBuilding, value); }
    public SceneObject? gunRackLight { get => rigs[(int)LampSet.GunRack]; set => Take(LampSet.GunRack, value); }
    public SceneObject? gunSimulatorLight { get => rigs[(int)LampSet.GunSimulator]; set => Take(LampSet.GunSimulator, value); }
    public SceneObject? contestDisplayLight { get => rigs[(int)LampSet.ContestDisplay]; set => Take(LampSet.ContestDisplay, value); }

    /// <summary>
    /// Lets a menu rig that registers before the first LightOnly come on; the other flags start
    /// false.
    /// </summary>
    protected override void Created() => lit[(int)LampSet.MainMenu] = true;

    public void SetMainMenuLightState(bool on) => Set(LampSet.MainMenu, on);

    public void LightOnly(LampSet? wanted)
    {
        // Null equals no value, so areas without lamps, such as the shop, turn all rigs off.
        foreach (LampSet lamps in Enum.GetValues<LampSet>()) Set(lamps, lamps == wanted);
    }

    private void Take(LampSet lamps, SceneObject? rig)
    {
        rigs[(int)lamps] = rig;
        Set(lamps, lit[(int)lamps]);
    }

    private void Set(LampSet lamps, bool on)
    {
        lit[(int)lamps] = on;
        // A rig destroyed with its scene stays in the array until it is replaced, hence the check.
        if (rigs[(int)lamps] is { } rig && rig.IsAlive()) rig.SetActive(on);
    }

    // The game doesn't call these: changing the area calls LightOnly.
    public void SetGunSelectionLightState(bool on) => Set(LampSet.GunSelection, on);
    public void SetGunBuildingLightState(bool on) => Set(LampSet.GunBuilding, on);
    public void SetGunRackLightState(bool on) => Set(LampSet.GunRack, on);
    public void SetGunSimulatorLightState(bool on) => Set(LampSet.GunSimulator, on);
}
