/*
 * Shows a gun's carried ammo, its limit and the share of one to the other in a small group under a
 * prompt. Build makes the widgets once and puts a receiver component on each; Show then only swaps
 * the source they read, so no numbers are formatted here. Build neither sets a source nor hides
 * the group, so Show has to follow it.
 */
using Tolerance.Engine;
using Tolerance.Engine.UI;
using VantorFPSRuntime.UIModules.UIElements.HUD;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>Reserve ammo and its limit for the equipped weapon, shown in an ammo pickup's prompt.</summary>
internal sealed class SpareAmmoReadout : Component
{
    private ClipCountReceiver count = null!;
    private MaxClipCountReceiver max = null!;
    private ClipSliderDrawer bar = null!;

    public static SpareAmmoReadout Build(Transform prompt)
    {
        var readout = Widgets.Group(prompt, "Cartridges").At(Corner.Right, 22, 0, 170, 60).sceneObject.AddComponent<SpareAmmoReadout>();
        TextStyle style = Style.Hint with { tabularDigits = true };
        readout.count = Widgets.Label(readout.transform, "Carried", "", style with { align = TextAlign.Right }, Style.Text1).At(Corner.TopLeft, 0, 6, 76, 26)
            .sceneObject.AddComponent<ClipCountReceiver>();
        Widgets.Label(readout.transform, "Of", "/", style with { align = TextAlign.Center }, Style.Text2).At(Corner.Top, 0, 6, 18, 26);
        readout.max = Widgets.Label(readout.transform, "Most", "", style, Style.Text2).At(Corner.TopRight, 0, 6, 76, 26)
            .sceneObject.AddComponent<MaxClipCountReceiver>();
        readout.bar = Widgets.Bar(readout.transform, "Share").At(Corner.Bottom, 0, 10, 170, 5).sceneObject.AddComponent<ClipSliderDrawer>();
        return readout;
    }

    /// <param name="held">The equipped item. The readout is hidden if it uses no ammo.</param>
    public void Show(Transform? held)
    {
        // No item and an item without a WeaponReloadSystem both end as null, which clears the
        // three sources together and hides the group.
        var store = held?.GetComponent<WeaponReloadSystem>();
        (count.source, max.source, bar.source) = (store, store, store);
        sceneObject.SetActive(store is not null);
    }
}
