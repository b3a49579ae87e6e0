using Tolerance.Engine.UI;
using VantorFPSRuntime.WeaponModules;

namespace VantorFPSRuntime.UIModules.UIElements.HUD;

public sealed class BulletCountReceiver : CountReceiver<AmmoSystem> { protected override int Count(AmmoSystem from) => from.ammoCount; }
public sealed class MaxBulletCountReceiver : CountReceiver<AmmoSystem> { protected override int Count(AmmoSystem from) => from.maxAmmoCount; }
public sealed class ClipCountReceiver : CountReceiver<WeaponReloadSystem> { protected override int Count(WeaponReloadSystem from) => from.clipCount; }
public sealed class MaxClipCountReceiver : CountReceiver<WeaponReloadSystem> { protected override int Count(WeaponReloadSystem from) => from.maxClipCount; }
public sealed class AmmoSliderDrawer
    : ShareDrawer<AmmoSystem> { protected override (float, float) Share(AmmoSystem from) => (from.ammoCount, from.maxAmmoCount); }
public sealed class ClipSliderDrawer
    : ShareDrawer<WeaponReloadSystem> { protected override (float, float) Share(WeaponReloadSystem from) => (from.clipCount, from.maxClipCount); }

/// <summary>How the weapon fires now.</summary>
public sealed class FireModeReceiver : Receiver<WeaponShootingSystem, Text>
{
    public string mute = "Mute", single = "Single", queue = "Queue", free = "Free";
    protected override void Show(WeaponShootingSystem from) => element.text = from.GetActiveFireMode() switch
    {
        FireMode.Mute => mute, FireMode.Single => single, FireMode.Queue => queue, _ => free,
    };
}
