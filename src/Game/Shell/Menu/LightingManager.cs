using Tolerance.Engine;

namespace Tolerance.Game;

/// <summary>The lamps of each area, switched as the player goes from one to the next.</summary>
public sealed class LightingManager : Singleton<LightingManager>
{
    public SceneObject? mainMenuLight, gunSelectionLight, gunBuildingLight, gunRackLight, gunSimulatorLight, contestDisplayLight;

    public void SetMainMenuLightState(bool on) => Set(mainMenuLight, on);
    public void SetGunSelectionLightState(bool on) => Set(gunSelectionLight, on);
    public void SetGunBuildingLightState(bool on) => Set(gunBuildingLight, on);
    public void SetGunRackLightState(bool on) => Set(gunRackLight, on);
    public void SetGunSimulatorLightState(bool on) => Set(gunSimulatorLight, on);
    public void SetContestDisplayLightState(bool on) => Set(contestDisplayLight, on);

    private static void Set(SceneObject? lamps, bool on) { if (lamps.IsAlive()) lamps.SetActive(on); }
}

/// <summary>Switches the finishing of pictures for cameras that come up later.</summary>
public sealed class PostProcessingManager : Singleton<PostProcessingManager>
{
    public bool enablePostProcessing = true;
    public void ToggleCameraPostProcessing(Camera camera) => camera.postProcessing = enablePostProcessing;
}
