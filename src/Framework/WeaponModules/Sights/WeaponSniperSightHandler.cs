/*
 * Drives the scope fade from the zoom events of an FPCameraControl found through a parent. Awake
 * subscribes to it only if both materials exist, and a null camera turns the later callbacks into
 * no-ops. The subscriptions last until OnDestroy, so FadeIn and FadeOut check that the component
 * is active before they start a coroutine.
 */
using VantorFPSRuntime;
using VantorFPSRuntime.WeaponModules;

/// <summary>A scope driven by a self-contained controller's camera. Does nothing without that camera or without the materials of lens and reticle.</summary>
public class WeaponSniperSightHandler : ScopeFade
{
    [NotCloned] private FPCameraControl? cameraControl;

    protected override void Awake()
    {
        base.Awake();
        // HasMaterials reads the material that base.Awake finds, so the base call has to come
        // first.
        cameraControl = HasMaterials ? GetComponentInParent<IControllerCamera>(includeInactive: true)?.GetCameraControl() as FPCameraControl : null;
        if (cameraControl is null) return;
        cameraControl.OnStartZoomCallback += FadeIn;
        cameraControl.OnStopZoomCallback += FadeOut;
    }
    protected override void OnDestroy()
    {
        if (cameraControl is null) return;
        cameraControl.OnStartZoomCallback -= FadeIn;
        cameraControl.OnStopZoomCallback -= FadeOut;
    }
    private void FadeIn() { if (isActiveAndEnabled) ScopeEaseIn(); }
    private void FadeOut() { if (isActiveAndEnabled) ScopeEaseOut(); }

    protected override void OnEnable() { if (cameraControl?.IsZooming() == true) ScopeEaseIn(); }
    /// <summary>
    /// The base call hides the scope objects; without a camera they keep their state.
    /// </summary>
    protected override void OnDisable() { if (cameraControl is not null) base.OnDisable(); }
}
