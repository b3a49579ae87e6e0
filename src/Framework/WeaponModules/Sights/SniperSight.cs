/*
 * Blends the alpha of two sets of renderers in opposite directions as the zoom progresses,
 * subscribed from Awake to OnDestroy and so also while the component is disabled.
 */
using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>Cross-fades between a sight's interior, shown while aiming, and its lens caps.</summary>
public class SniperSight : Component
{
    public MeshRenderer[] sightComponents = [], plugComponents = [];
    [NotCloned] private IPlayerMotor? controller;

    protected override void Awake()
    {
        controller = GetComponentInParent<IPlayerMotor>(includeInactive: true);
        if (controller is not null) controller.View.OnFOVProgressCallback += OnFOVChanged;
    }
    protected override void OnDestroy() { if (controller is not null) controller.View.OnFOVProgressCallback -= OnFOVChanged; }

    public void OnFOVChanged(float progress)
    {
        // The zoom state sets the direction, and progress is only the blend weight. While zooming,
        // a progress of 0.5 takes a sight alpha from 0 to 0.5 and a plug alpha from 1 to 0.5.
        bool looks = controller!.View.IsZooming();
        Fade(sightComponents, looks ? 1 : 0, Math.Clamp(progress, 0, 1));
        Fade(plugComponents, looks ? 0 : 1, Math.Clamp(progress, 0, 1));
    }

    private static void Fade(MeshRenderer[] parts, float towards, float t)
    {
        // Each call blends from the alpha already reached, so repeated calls compound.
        foreach (MeshRenderer? part in parts)
            if (part.IsAlive()) part.material.color = part.material.color.WithAlpha(float.Lerp(part.material.color.a, towards, t));
    }
}
