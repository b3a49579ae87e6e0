/*
 * Lays out an ammo counter and a fire mode dial and keeps both tied to the held item. Build makes
 * the widgets and ends with nothing shown; Show binds the receivers to the item's components and
 * hides the parts it has no component for. LateUpdate then polls the active fire mode and moves
 * the needle when it differs from the last one seen.
 */
using Tolerance.Content.Screens.Range;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using VantorFPSRuntime.UIModules.UIElements.Animation;
using VantorFPSRuntime.UIModules.UIElements.HUD;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>Ammo count and fire mode, built from the same widgets as the range HUD.</summary>
internal sealed class WeaponReadout : Component
{
    private BulletCountReceiver rounds = null!;
    private ClipCountReceiver reserve = null!;
    private AmmoSliderDrawer bar = null!;
    private MaxBulletCountReceiver capacity = null!;
    private FireModeReceiver only = null!;
    private SceneObject counter = null!, separator = null!, dial = null!;
    private RectTransform needle = null!;
    private List<FiremodeUI> modes = [];
    [NotCloned] private WeaponShootingSystem? weapon;
    /// <summary>
    /// The mode last handled by LateUpdate. Mute means none yet, which is how the first reading
    /// after Show is told from a real change.
    /// </summary>
    [NotCloned] private FireMode shown;

    public static WeaponReadout Build(Transform canvas)
    {
        var readout = Widgets.Group(canvas, "Weapon").Filling().sceneObject.AddComponent<WeaponReadout>();
        const float right = Style.MarginSide + InventoryReadout.Width + HudWidgets.Gap;
        (Text now, Text left) = HudWidgets.Counter(readout.transform, right);
        Transform counter = now.transform.parent!;
        readout.counter = counter.sceneObject;
        now.Filling(0, 0, 94, 16);
        left.At(Corner.Left, HudWidgets.CounterWidth - 64, 6, 64, 40); // from its left edge, as it grows for a moment
        (readout.rounds, readout.reserve) = (now.sceneObject.AddComponent<BulletCountReceiver>(), left.sceneObject.AddComponent<ClipCountReceiver>());
        readout.separator = Widgets.Label(counter, "Of", "/", left.style, Style.Text2).At(Corner.Right, 64, 6, 20, 40).sceneObject;
        readout.bar = Widgets.Bar(counter, "Magazine", 1).At(Corner.BottomLeft, 16, 14, 160, 5).sceneObject.AddComponent<AmmoSliderDrawer>();
        // The negative inset puts the label beyond the bar's right end: 52 out and 44 wide leaves
        // a gap of 8.
        Text full = Widgets.Label(readout.bar.transform, "Full", "", Style.Hint with { tabularDigits = true }, Style.Text2).At(Corner.Right, -52, 0, 44, 26);
        readout.capacity = full.sceneObject.AddComponent<MaxBulletCountReceiver>();
        // The reserve count pulses when it changes.
        var jump = left.sceneObject.AddComponent<ScaleShake>();
        (jump.duration, jump.curve) = (0.3f, new(new CurveKey(0, 1), new CurveKey(0.35f, 1.3f), new CurveKey(1, 1)));
        Plate dial = HudWidgets.Backing(readout.transform, "Fire Mode")
            .At(Corner.BottomRight, right + HudWidgets.CounterWidth + HudWidgets.Gap, Style.MarginBottom, HudWidgets.DialWidth, HudWidgets.Size);
        readout.dial = dial.sceneObject;
        (readout.needle, readout.modes) = HudWidgets.Dial(dial.transform);
        Text only = Widgets.Label(dial.transform, "Only Mode", "", Style.Hint with { align = TextAlign.Center }, Style.Text1).AcrossTop(0, 8, 0, 26);
        readout.only = only.sceneObject.AddComponent<FireModeReceiver>();
        (readout.only.queue, readout.only.free) = ("Burst", "Auto");
        readout.Show(null);
        return readout;
    }

    /// <summary>
    /// Each part depends on its own component. An item with an AmmoSystem but no WeaponReloadSystem
    /// shows its count alone, without reserve, slash or bar, and the capacity label goes with the
    /// bar as its child.
    /// </summary>
    public void Show(Transform? held)
    {
        (rounds.source, reserve.source, weapon) = (held?.GetComponent<AmmoSystem>(), held?.GetComponent<WeaponReloadSystem>(),
            held?.GetComponent<WeaponShootingSystem>());
        (bar.source, capacity.source, only.source) = (reserve.source, reserve.source, weapon);
        // The label may still hold the previous weapon's mode name, so it starts empty for each
        // item.
        only.GetComponent<Text>()!.text = "";
        counter.SetActive(rounds.source is not null);
        foreach (SceneObject part in (SceneObject[])[reserve.sceneObject, separator, bar.sceneObject]) part.SetActive(reserve.source is not null);
        dial.SetActive(weapon is not null);
        shown = FireMode.Mute;
        if (weapon is null) return;
        // The weapon's modes are bits in one value; a mark stays on the dial only if its own bit
        // is among them.
        foreach (FiremodeUI mode in modes) mode.sceneObject.SetActive((weapon.fireMode & WeaponSetup.Of(mode.fireMode)) != 0);
    }

    protected override void LateUpdate()
    {
        // The weapon can be destroyed while it is still referenced here, so it is checked before
        // it is asked for its mode.
        if (!weapon.IsAlive() || weapon.GetActiveFireMode() == shown) return;
        bool first = shown == FireMode.Mute;
        shown = weapon.GetActiveFireMode();
        // The new mode is already stored, so one without a mark leaves the needle alone and is not
        // searched for again each frame.
        if (modes.Find(mode => WeaponSetup.Of(mode.fireMode) == shown) is not { } now) return;
        // Select has to stand first, because it moves the needle even on the first reading. The
        // sound needs both a true result and a change made while this weapon was held.
        if (FireModeDial.Select(needle, modes, now.fireMode, instant: first) && !first) AudioManager.instance.PlayFireSelector();
    }
}
