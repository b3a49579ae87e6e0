using VantorFPSRuntime.SystemModules.ControllerSystems;
using VantorFPSRuntime.UIModules.UIElements.Animation;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>Lets a projected reticle appear to one who aims.</summary>
public class HolographicSight : Component
{
    public Transition transition = null!;
    [NotCloned] private PlayerController? controller;

    protected override void Awake() => controller = transition.GetComponentInParent<PlayerController>(includeInactive: true);
    protected override void OnEnable()
    {
        if (controller is null) return;
        controller.playerCamera.OnStartZoomCallback += transition.FadeIn;
        controller.playerCamera.OnStopZoomCallback += transition.FadeOut;
    }
    protected override void OnDisable()
    {
        if (controller is null) return;
        controller.playerCamera.OnStartZoomCallback -= transition.FadeIn;
        controller.playerCamera.OnStopZoomCallback -= transition.FadeOut;
        transition.FadeOut();
    }
}
