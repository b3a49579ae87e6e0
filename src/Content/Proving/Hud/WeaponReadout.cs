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
    private SceneObject separator = null!, dial = null!;
    private RectTransform needle = null!;
    private List<FiremodeUI> modes = [];
    [NotCloned] private WeaponShootingSystem? weapon;
    [NotCloned] private FireMode shown;

    public static WeaponReadout Build(Transform canvas)
    {
        var readout = Widgets.Group(canvas, "Weapon").Filling().sceneObject.AddComponent<WeaponReadout>();
        (Text now, Text left) = HudWidgets.Ammunition(readout.transform);
        (readout.rounds, readout.reserve) = (now.sceneObject.AddComponent<BulletCountReceiver>(), left.sceneObject.AddComponent<ClipCountReceiver>());
        Text stroke = Widgets.Label(left.transform.parent!, "Of", "/",
            Style.Value with { size = 38, weight = FontWeight.Medium, lineHeight = 1.9f }, Style.Text2);
        stroke.transform.SetSiblingIndex(1);
        readout.separator = stroke.sceneObject;
        readout.bar = Widgets.Bar(readout.transform, "Magazine", 1).At(Corner.Bottom, 170, Style.MarginBottom - 30, 300, 5)
            .sceneObject.AddComponent<AmmoSliderDrawer>();
        Text full = Widgets.Label(readout.bar.transform, "Full", "", Style.Hint with { tabularDigits = true }, Style.Text1).At(Corner.Right, -52, 0, 44, 26);
        readout.capacity = full.sceneObject.AddComponent<MaxBulletCountReceiver>();
        // The reserve count pulses when it changes.
        var jump = left.sceneObject.AddComponent<ScaleShake>();
        (jump.duration, jump.curve) = (0.3f, new(new CurveKey(0, 1), new CurveKey(0.35f, 1.3f), new CurveKey(1, 1)));
        (readout.needle, readout.modes) = HudWidgets.Dial(readout.transform);
        readout.dial = readout.needle.parent!.sceneObject;
        Text only = Widgets.Label(readout.dial.transform, "Only Mode", "", Style.Hint with { align = TextAlign.Center }, Style.Text1)
            .At(Corner.Bottom, 0, -30, 190, 26);
        readout.only = only.sceneObject.AddComponent<FireModeReceiver>();
        (readout.only.queue, readout.only.free) = ("Burst", "Auto");
        foreach (Text small in (Text[])[stroke, full, only]) HudWidgets.Outline(small);
        readout.Show(null);
        return readout;
    }

    public void Show(Transform? held)
    {
        (rounds.source, reserve.source, weapon) = (held?.GetComponent<AmmoSystem>(), held?.GetComponent<WeaponReloadSystem>(),
            held?.GetComponent<WeaponShootingSystem>());
        (bar.source, capacity.source, only.source) = (reserve.source, reserve.source, weapon);
        only.GetComponent<Text>()!.text = "";
        rounds.sceneObject.SetActive(rounds.source is not null);
        foreach (SceneObject part in (SceneObject[])[reserve.sceneObject, separator, bar.sceneObject]) part.SetActive(reserve.source is not null);
        dial.SetActive(weapon is not null);
        shown = FireMode.Mute;
        if (weapon is null) return;
        foreach (FiremodeUI mode in modes) mode.sceneObject.SetActive((weapon.fireMode & WeaponSetup.Of(mode.fireMode)) != 0);
    }

    protected override void LateUpdate()
    {
        if (!weapon.IsAlive() || weapon.GetActiveFireMode() == shown) return;
        bool first = shown == FireMode.Mute;
        shown = weapon.GetActiveFireMode();
        if (modes.Find(mode => WeaponSetup.Of(mode.fireMode) == shown) is not { } now) return;
        if (FireModeDial.Select(needle, modes, now.fireMode, instant: first) && !first) AudioManager.instance.PlayFireSelector();
    }
}
