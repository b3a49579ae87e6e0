namespace Tolerance.Game.Guns;

/// <summary>One of several accessories in one housing.</summary>
public sealed class GunAccessoryData
{
    public GunAccessoryType accessoryType;
    public SceneObject obj = null!;
}

/// <summary>Switches a light or a laser on a rail. The game's own parts use <see cref="GunPartData.accessoryPartCycle"/> instead.</summary>
public sealed class GunAccessory : Component
{
    public GunAccessoryType accessoryType;
    public Light? flashlight;
    public LineRenderer? laser;
    public List<GunAccessoryData> gunAccessories = [];

    public void SetAccessory(Light light) => (flashlight, accessoryType) = (light, GunAccessoryType.FLASHLIGHT);
    public void SetAccessory(LineRenderer beam) => (laser, accessoryType) = (beam, GunAccessoryType.LASER);

    public void ToggleAccessory(bool state)
    {
        if (accessoryType == GunAccessoryType.FLASHLIGHT) flashlight?.sceneObject.SetActive(state);
        if (accessoryType == GunAccessoryType.LASER) laser?.sceneObject.SetActive(state);
    }

    public void ToggleAccessory(int index, bool state) { if (index >= 0 && index < gunAccessories.Count) gunAccessories[index].obj.SetActive(state); }
}
