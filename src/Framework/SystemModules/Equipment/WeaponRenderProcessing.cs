namespace VantorFPSRuntime.SystemModules;

/// <summary>Moves the weapon against the camera's own small motions, so that it stays where the hands are.</summary>
public class WeaponRenderProcessing : Component
{
    public Transform mainCamera = null!, weaponHinge = null!;

    protected override void Update()
    {
        weaponHinge.localPosition = -mainCamera.localPosition;
        weaponHinge.localEulerAngles = -mainCamera.localEulerAngles;
    }
}
