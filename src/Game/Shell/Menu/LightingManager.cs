using Tolerance.Engine;

namespace Tolerance.Game;

public enum Lamps { MainMenu, GunSelection, GunBuilding, GunRack, GunSimulator, ContestDisplay }

/// <summary>The lamps of each area, switched as the player goes from one to the next. Lamps that come up later shine as they were told before.</summary>
public sealed class LightingManager : Singleton<LightingManager>
{
    private readonly SceneObject?[] rigs = new SceneObject?[Enum.GetValues<Lamps>().Length];
    private readonly bool[] lit = new bool[Enum.GetValues<Lamps>().Length];

    public SceneObject? mainMenuLight { get => rigs[(int)Lamps.MainMenu]; set => Take(Lamps.MainMenu, value); }
    public SceneObject? gunSelectionLight { get => rigs[(int)Lamps.GunSelection]; set => Take(Lamps.GunSelection, value); }
    public SceneObject? gunBuildingLight { get => rigs[(int)Lamps.GunBuilding]; set => Take(Lamps.GunBuilding, value); }
    public SceneObject? gunRackLight { get => rigs[(int)Lamps.GunRack]; set => Take(Lamps.GunRack, value); }
    public SceneObject? gunSimulatorLight { get => rigs[(int)Lamps.GunSimulator]; set => Take(Lamps.GunSimulator, value); }
    public SceneObject? contestDisplayLight { get => rigs[(int)Lamps.ContestDisplay]; set => Take(Lamps.ContestDisplay, value); }

    protected override void Created() => lit[(int)Lamps.MainMenu] = true;

    public void SetMainMenuLightState(bool on) => Set(Lamps.MainMenu, on);
    public void SetGunSelectionLightState(bool on) => Set(Lamps.GunSelection, on);
    public void SetGunBuildingLightState(bool on) => Set(Lamps.GunBuilding, on);
    public void SetGunRackLightState(bool on) => Set(Lamps.GunRack, on);
    public void SetGunSimulatorLightState(bool on) => Set(Lamps.GunSimulator, on);
    public void SetContestDisplayLightState(bool on) => Set(Lamps.ContestDisplay, on);

    public void LightOnly(Lamps? wanted)
    {
        foreach (Lamps lamps in Enum.GetValues<Lamps>()) Set(lamps, lamps == wanted);
    }

    private void Take(Lamps lamps, SceneObject? rig)
    {
        rigs[(int)lamps] = rig;
        Set(lamps, lit[(int)lamps]);
    }

    private void Set(Lamps lamps, bool on)
    {
        lit[(int)lamps] = on;
        if (rigs[(int)lamps] is { } rig && rig.IsAlive()) rig.SetActive(on);
    }
}

/// <summary>Switches the finishing of pictures for cameras that come up later.</summary>
public sealed class PostProcessingManager : Singleton<PostProcessingManager>
{
    public bool enablePostProcessing = true;
    public void ToggleCameraPostProcessing(Camera camera) => camera.postProcessing = enablePostProcessing;
}
