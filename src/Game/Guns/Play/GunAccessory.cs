namespace Tolerance.Game.Guns;

/// <summary>The switch of a weapon light or a laser.</summary>
public sealed class GunAccessory : Component
{
    public GunAccessoryType accessoryType;
    public Light? flashlight;
    public LineRenderer? laser;

    public void SetAccessory(Light flashlight) => (this.flashlight, accessoryType) = (flashlight, GunAccessoryType.FLASHLIGHT);
    public void SetAccessory(LineRenderer laser) => (this.laser, accessoryType) = (laser, GunAccessoryType.LASER);

    public void ToggleAccessory(bool state)
    {
        if (accessoryType == GunAccessoryType.FLASHLIGHT) flashlight?.SetActive(state);
        else if (accessoryType == GunAccessoryType.LASER) laser?.SetActive(state);
    }
}
