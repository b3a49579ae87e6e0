namespace Tolerance.Game.Guns;

/// <summary>One of several accessories in one housing.</summary>
public sealed class GunAccessoryData
{
    public GunAccessoryType accessoryType;
    public SceneObject obj = null!;
}

/// <summary>Switches a light or a laser on a rail.</summary>
public sealed class GunAccessory : Component
{
    public GunAccessoryType accessoryType;
    public SceneObject? flashlight, laser;
    public List<GunAccessoryData> gunAccessories = [];

    public void SetFlashlight(SceneObject light) => (flashlight, accessoryType) = (light, GunAccessoryType.FLASHLIGHT);
    public void SetLaser(SceneObject beam) => (laser, accessoryType) = (beam, GunAccessoryType.LASER);

    public void ToggleAccessory(bool state)
    {
        if (accessoryType == GunAccessoryType.FLASHLIGHT) flashlight?.SetActive(state);
        if (accessoryType == GunAccessoryType.LASER) laser?.SetActive(state);
    }

    public void ToggleAccessory(int index, bool state) { if (index >= 0 && index < gunAccessories.Count) gunAccessories[index].obj.SetActive(state); }
}
