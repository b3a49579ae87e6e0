/*
 * Runs a reticle's fade transition from the zoom events of the player's view, subscribed only
 * while the component is enabled, and does nothing if the transition has no motor above it.
 */
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.UIModules.UIElements.Animation;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>Fades a holographic reticle in while aiming.</summary>
public class HolographicSight : Component
{
    public Transition transition = null!;
    [NotCloned] private IPlayerMotor? controller;

    protected override void Awake() => controller = transition.GetComponentInParent<IPlayerMotor>(includeInactive: true);
    protected override void OnEnable()
    {
        if (controller is null) return;
        controller.View.OnStartZoomCallback += transition.FadeIn;
        controller.View.OnStopZoomCallback += transition.FadeOut;
        // Zooming may have begun before this was enabled, and its start event has then passed, so
        // the state is checked once here.
        if (controller.View.IsZooming()) transition.FadeIn();
    }
    protected override void OnDisable()
    {
        if (controller is null) return;
        controller.View.OnStartZoomCallback -= transition.FadeIn;
        controller.View.OnStopZoomCallback -= transition.FadeOut;
        transition.FadeOut();
    }
}
