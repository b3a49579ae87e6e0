/*
 * Keeps one light rig per area and remembers whether each should be on. AreaRouter calls LightOnly
 * when it shows an area, while the rig properties are assigned separately, possibly later. Both
 * paths end in Set, which stores the state and applies it if the rig exists, so either may come
 * first.
 */
namespace Tolerance.Game;

/// <summary>
/// The values serve as array indexes, so they must run from 0 without gaps. A new rig also needs
/// its own line in LightOnly, or it won't be switched there.
/// </summary>
public enum LightRig { MainMenu, GunSelection, GunBuilding, GunRack, GunSimulator, ContestDisplay }

/// <summary>Switches the light rigs of the areas. A rig that is registered later takes the state last set for it.</summary>
public sealed class LightingManager : Singleton<LightingManager>
{
    private readonly SceneObject?[] rigs = new SceneObject?[Enum.GetValues<LightRig>().Length];
    /// <summary>
    /// Kept apart from the rigs, so a state survives while its rig is missing or being replaced.
    /// </summary>
    private readonly bool[] lit = new bool[Enum.GetValues<LightRig>().Length];

    public SceneObject? mainMenuLight { get => rigs[(int)LightRig.MainMenu]; set => Assign(LightRig.MainMenu, value); }
    public SceneObject? gunSelectionLight { get => rigs[(int)LightRig.GunSelection]; set => Assign(LightRig.GunSelection, value); }
    public SceneObject? gunBuildingLight { get => rigs[(int)LightRig.GunBuilding]; set => Assign(LightRig.GunBuilding, value); }
    public SceneObject? gunRackLight { get => rigs[(int)LightRig.GunRack]; set => Assign(LightRig.GunRack, value); }
    public SceneObject? gunSimulatorLight { get => rigs[(int)LightRig.GunSimulator]; set => Assign(LightRig.GunSimulator, value); }
    public SceneObject? contestDisplayLight { get => rigs[(int)LightRig.ContestDisplay]; set => Assign(LightRig.ContestDisplay, value); }

    /// <summary>
    /// Without this, a menu rig assigned before the first LightOnly call would be switched off.
    /// </summary>
    protected override void Created() => lit[(int)LightRig.MainMenu] = true;

    /// <summary>Lights one area and darkens the others.</summary>
    public void LightOnly(LightRig? wanted)
    {
        // Null matches no rig, so areas without lights of their own, such as the proving ground,
        // turn them all off.
        SetMainMenuLightState(wanted == LightRig.MainMenu);
        SetGunSelectionLightState(wanted == LightRig.GunSelection);
        SetGunBuildingLightState(wanted == LightRig.GunBuilding);
        SetGunRackLightState(wanted == LightRig.GunRack);
        SetGunSimulatorLightState(wanted == LightRig.GunSimulator);
        Set(LightRig.ContestDisplay, wanted == LightRig.ContestDisplay);
    }

    public void SetMainMenuLightState(bool on) => Set(LightRig.MainMenu, on);
    public void SetGunSelectionLightState(bool on) => Set(LightRig.GunSelection, on);
    public void SetGunBuildingLightState(bool on) => Set(LightRig.GunBuilding, on);
    public void SetGunRackLightState(bool on) => Set(LightRig.GunRack, on);
    public void SetGunSimulatorLightState(bool on) => Set(LightRig.GunSimulator, on);

    private void Assign(LightRig id, SceneObject? rig)
    {
        rigs[(int)id] = rig;
        Set(id, lit[(int)id]);
    }

    private void Set(LightRig id, bool on)
    {
        lit[(int)id] = on;
        // The rig may be unassigned or no longer alive. The state is stored above regardless and
        // reaches the next rig through Assign.
        if (rigs[(int)id] is { } rig && rig.IsAlive()) rig.SetActive(on);
    }
}
