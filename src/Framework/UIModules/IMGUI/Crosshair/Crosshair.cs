using VantorFPSRuntime.UIModules.UIElements.Crosshair;

namespace VantorFPSRuntime.UIModules.IMGUI.Crosshair;

/// <summary>An immediate-mode crosshair. Callers only report hits and kills; the markers are configured here.</summary>
public sealed class Crosshair : UIElements.Crosshair.Crosshair
{
    /// <summary>A marker's initial spread and shrink speed.</summary>
    public CrosshairSpread hitSpread, killSpread;

    public CrosshairSpread GetHitSpread() => hitSpread;
    public void SetHitSpread(CrosshairSpread value) => hitSpread = value;
    public CrosshairSpread GetKillSpread() => killSpread;
    public void SetKillSpread(CrosshairSpread value) => killSpread = value;

    public void ShowHitEffect() => (storedHitSpread, hitHideSpeed) = (hitSpread.value, hitSpread.speed);
    public void ShowKillEffect() => (storedHitSpread, storedKillSpread, killHideSpeed) = (-1, killSpread.value, killSpread.speed);
}
