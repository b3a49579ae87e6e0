/*
 * Connects the scope fade to the zoom events of the camera that belongs to a parent
 * PlayerController, hiding the scope on Awake and staying subscribed only while enabled.
 */
using VantorFPSRuntime.SystemModules.CameraSystems;
using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>A scope driven by the player camera's zoom.</summary>
public class ScopeUtility : ScopeFade
{
    [NotCloned] private PlayerCamera cameraControl = null!;

    protected override void Awake()
    {
        base.Awake();
        cameraControl = GetComponentInParent<PlayerController>(includeInactive: true)!.playerCamera;
        SightEnabled(false);
    }
    protected override void OnEnable()
    {
        cameraControl.OnStartZoomCallback += ScopeEaseIn;
        cameraControl.OnStopZoomCallback += ScopeEaseOut;
        // A zoom that began before the scope was enabled has already raised its start event, so
        // the fade-in is started here.
        if (cameraControl.IsZooming()) ScopeEaseIn();
    }
    protected override void OnDisable()
    {
        cameraControl.OnStartZoomCallback -= ScopeEaseIn;
        cameraControl.OnStopZoomCallback -= ScopeEaseOut;
        base.OnDisable();
    }
}
