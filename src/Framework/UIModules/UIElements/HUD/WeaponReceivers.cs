/*
 * Picks the weapon values that the HUD displays. The count and bar classes only read fields of an
 * ammo or reload component and return them to their generic base through an override, a count as
 * one number and a bar as a pair. The fire mode class differs in that it writes to its text
 * element itself.
 */
using Tolerance.Engine.UI;
using VantorFPSRuntime.WeaponModules;

namespace VantorFPSRuntime.UIModules.UIElements.HUD;

public sealed class BulletCountReceiver : NumberReceiver<AmmoSystem> { protected override float Number(AmmoSystem from) => from.ammoCount; }
public sealed class MaxBulletCountReceiver : NumberReceiver<AmmoSystem> { protected override float Number(AmmoSystem from) => from.maxAmmoCount; }
/// <summary>
/// Typed to the reload system because the reserve is declared there. The reserve counts rounds, not
/// magazines.
/// </summary>
public sealed class ClipCountReceiver : NumberReceiver<WeaponReloadSystem> { protected override float Number(WeaponReloadSystem from) => from.clipCount; }
public sealed class MaxClipCountReceiver : NumberReceiver<WeaponReloadSystem> { protected override float Number(WeaponReloadSystem from) => from.maxClipCount; }
public sealed class AmmoSliderDrawer : FractionBarDrawer<AmmoSystem>
{
    /// <summary>
    /// The current value comes first and the maximum second: 12 rounds of 30 give (12, 30).
    /// </summary>
    protected override (float, float) GetValues(AmmoSystem from) => (from.ammoCount, from.maxAmmoCount);
}
public sealed class ClipSliderDrawer : FractionBarDrawer<WeaponReloadSystem>
{
    protected override (float, float) GetValues(WeaponReloadSystem from) => (from.clipCount, from.maxClipCount);
}

/// <summary>Shows the fire mode of a single-mode weapon; for one with several modes the text is left unchanged.</summary>
public sealed class FireModeReceiver : Receiver<WeaponShootingSystem, Text>
{
    public string mute = "Mute", single = "Single", queue = "Queue", free = "Free";
    protected override void Show(WeaponShootingSystem from) => element.text = from.fireMode switch
    {
        FireMode.Mute => mute, FireMode.Single => single, FireMode.Queue => queue, FireMode.Free => free, _ => element.text,
    };
}
