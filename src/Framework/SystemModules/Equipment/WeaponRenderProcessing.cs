namespace VantorFPSRuntime.SystemModules;

/// <summary>Applies the inverse of the camera's local motion to the weapon's hinge.</summary>
public class WeaponRenderProcessing : Component
{
    public Transform mainCamera = null!, weaponHinge = null!;

    protected override void Update()
    {
        weaponHinge.localPosition = -mainCamera.localPosition;
        weaponHinge.localEulerAngles = -mainCamera.localEulerAngles;
    }
}
