using VantorFPSRuntime.UIModules.UIElements.Crosshair;

namespace VantorFPSRuntime.UIModules.IMGUI.Crosshair;

/// <summary>A painted crosshair. Whoever knows of a hit or a kill only says so: how its mark looks is settled here.</summary>
public sealed class Crosshair : UIElements.Crosshair.Crosshair
{
    /// <summary>Where a mark begins, and how fast it shrinks.</summary>
    public CrosshairSpread hitSpread, killSpread;

    public CrosshairSpread GetHitSpread() => hitSpread;
    public void SetHitSpread(CrosshairSpread value) => hitSpread = value;
    public CrosshairSpread GetKillSpread() => killSpread;
    public void SetKillSpread(CrosshairSpread value) => killSpread = value;

    public void ShowHitEffect() => (storedHitSpread, hitHideSpeed) = (hitSpread.value, hitSpread.speed);
    public void ShowKillEffect() => (storedHitSpread, storedKillSpread, killHideSpeed) = (-1, killSpread.value, killSpread.speed);
}
