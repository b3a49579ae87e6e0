using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using VantorFPSRuntime.UIModules.UIElements.Animation;

namespace Tolerance.Content.Screens.Range;

/// <summary>HUD widgets shared by the ranges, the simulator and the proving ground.</summary>
internal static class HudWidgets
{
    public const float Size = 110, Gap = 14;

    public static Button Button(Transform page, string name, string icon, string action = "", float iconSize = 46, string part = "")
    {
        Button button = Widgets.BareButton(page, name, ButtonSkin.Clear);
        ((RectTransform)button.transform).SetSize(new(Size));
        button.content = [Widgets.Icon(button.plate!.transform, icon).At(Corner.Center, 0, 0, iconSize, iconSize)];
        if (action.Length > 0) Key(button, action, part);
        return button;
    }

    /// <summary>A vignette for the damage flash, which leaves the centre of the screen visible.</summary>
    public static Sprite DamageVignette()
    {
        const float middle = 0.12f, edge = 0.85f;
        var texture = new PixelTexture(64, 36) { name = "Edges" };
        for (int i = 0; i < texture.Pixels.Length; i++)
        {
            var from = new Vector2(i % texture.width + 0.5f, i / texture.width + 0.5f) / new Vector2(texture.width, texture.height) * 2 - Vector2.One;
            texture.Pixels[i] = Color.white.WithAlpha(float.Lerp(middle, edge, Interpolation.SmoothStep(0.35f, 1.25f, from.Length()))).ToRgba32();
        }
        return new Sprite(texture);
    }

    /// <summary>Makes an action's key press a button, and shows the key on it. Who reloads or steps aside may keep the key down.</summary>
    public static void Key(Button button, string action, string part = "") =>
        (ShowBinding(KeyLabel(button, ""), action, part).button, button.clicksOnPress) = (button, true);

    public static Text KeyLabel(Button button, string key)
    {
        Text letter = Widgets.Label(button.plate!.transform, "Key", key,
            Style.Hint with { weight = FontWeight.SemiBold, minScale = 0.6f, anchor = TextAnchor.Top }, Style.Text2).AcrossTop(9, 4, 4, 28);
        Outline(letter);
        return letter;
    }

    /// <summary>Makes a label show the key bound to an action.</summary>
    public static KeyHint ShowBinding(Text label, string action, string part = "")
    {
        label.sceneObject.SetActive(false); // on an active page, Awake would run before the action is set
        var letter = label.sceneObject.AddComponent<KeyHint>();
        (letter.action, letter.part) = (action, part);
        label.sceneObject.SetActive(true);
        return letter;
    }

    public const float Trigger = 176, CounterWidth = 236, DialWidth = 156;
    /// <summary>From the right edge: the bottom row is trigger, reload, counter and dial, clear of the arms of an aimed gun.</summary>
    public const float CounterRight = Style.MarginSide + Trigger + Size + 2 * Gap, DialRight = CounterRight + CounterWidth + Gap;

    /// <summary>The ammunition count on a plate of its own, legible whatever is behind it.</summary>
    public static (Text Rounds, Text Magazine) Counter(Transform page, float right = CounterRight)
    {
        Plate plate = Backing(page, "Ammunition").At(Corner.BottomRight, right, Style.MarginBottom, CounterWidth, Size);
        Text rounds = Widgets.Label(plate.transform, "Rounds", "",
            new TextStyle { size = 72, tabularDigits = true, lineHeight = 1, align = TextAlign.Right, anchor = TextAnchor.Middle }).Filling(0, 0, 94, 0);
        var alarm = rounds.sceneObject.AddComponent<BlendColor>(); // an empty magazine is red
        (alarm.minNumberColor, alarm.maxNumberColor) = (Style.Loss, Style.Text1);
        Text magazine = Widgets.Label(plate.transform, "Magazine", "", Style.Value with { size = 30, weight = FontWeight.Medium }, Style.Text2)
            .At(Corner.Right, 0, 14, 84, 40);
        return (rounds, magazine);
    }

    /// <summary>The plate behind a readout.</summary>
    public static Plate Backing(Transform page, string name, float cut = Style.ButtonCut)
    {
        Plate plate = Widgets.Add<Plate>(page, name);
        (plate.raycastTarget, plate.color, plate.edge, plate.cut) = (false, Style.Ink9.WithAlpha(0.62f), Style.LineStrong, cut);
        return plate;
    }

    /// <summary>The fire mode button beside the counter, with the dial on it.</summary>
    public static (Button Button, RectTransform Needle, List<FiremodeUI> Modes) FireMode(Transform page)
    {
        Button button = Widgets.BareButton(page, "Fire Mode", ButtonSkin.Clear).At(Corner.BottomRight, DialRight, Style.MarginBottom, DialWidth, Size);
        (RectTransform needle, List<FiremodeUI> modes) = Dial(button.plate!.transform);
        Key(button, "Switch Fire Mode");
        return (button, needle, modes);
    }

    /// <summary>Outlines text so that it stays readable against sand and snow.</summary>
    public static void Outline(Text text) => (text.outline, text.outlineColor) = (2, Style.Ink9.WithAlpha(0.4f));

    /// <summary>The fire mode dial: one mark for semi-automatic, three for burst, five for automatic.</summary>
    public static (RectTransform Needle, List<FiremodeUI> Modes) Dial(Transform plate)
    {
        RectTransform dial = Widgets.Group(plate, "Fire Modes").At(Corner.Center, 0, 7, 190, 120);
        dial.localScale = new(0.62f);
        RectTransform needle = Widgets.Group(dial, "Needle");
        needle.Anchor(new(0.5f, 0), new(0.5f, 0), new(0, 16), new(20, 62));
        OutlinedShape(Widgets.Add<Plate>(needle, "Hand").Filling(7 - OutlineWidth, -OutlineWidth, 7 - OutlineWidth, 4 - OutlineWidth));
        OutlinedShape(Widgets.Add<Plate>(needle, "Hub").At(Corner.Bottom, 0, -9 - OutlineWidth, 20 + 2 * OutlineWidth, 20 + 2 * OutlineWidth));
        (FIRING_MODE Mode, int Marks, float Degrees)[] modes = [(FIRING_MODE.SEMI, 1, 150), (FIRING_MODE.BURST, 3, 90), (FIRING_MODE.AUTO, 5, 30)];
        List<FiremodeUI> entries = [.. modes.Select(entry => Mode(dial, entry.Mode, entry.Marks, entry.Degrees))];
        foreach (Graphic part in dial.sceneObject.GetComponentsInChildren<Graphic>(includeInactive: true)) part.raycastTarget = false;
        return (needle, entries);
    }

    private static FiremodeUI Mode(Transform dial, FIRING_MODE mode, int count, float degrees)
    {
        const float radius = 84, pitch = 10;
        (float sine, float cosine) = MathF.SinCos(degrees * Angles.ToRadians);
        Button slot = Widgets.BareButton(dial, mode.ToString(), ButtonSkin.Bare, 0);
        ((RectTransform)slot.transform).Anchor(new(0.5f, 0), new(0.5f), new(cosine * radius, 18 + sine * radius), new(64, 44));
        var entry = slot.sceneObject.AddComponent<FiremodeUI>();
        entry.fireMode = mode;
        entry.marks = new Graphic[count];
        for (int i = 0; i < count; i++)
        {
            entry.marks[i] = OutlinedShape(Widgets.Add<Plate>(slot.plate!.transform, "Mark")
                .At(Corner.Center, (i - (count - 1) / 2f) * pitch, 0, 6 + 2 * OutlineWidth, 28 + 2 * OutlineWidth));
            entry.marks[i].color = Style.Text1.WithAlpha(0.55f);
        }
        return entry;
    }

    /// <summary>A crosshair's four lines: up, down, left and right.</summary>
    public static RectTransform[] Arms(Transform middle, float gap)
    {
        const float length = 16, width = 3;
        Vector2[] directions = [new(0, 1), new(0, -1), new(-1, 0), new(1, 0)];
        return [.. directions.Select(direction =>
        {
            Plate arm = Widgets.Add<Plate>(middle, "Arm");
            Vector2 size = direction.X == 0 ? new(width, length) : new(length, width);
            arm.rectTransform.Anchor(new(0.5f), new(0.5f), direction * (gap + length / 2), size + new Vector2(2 * OutlineWidth));
            OutlinedShape(arm);
            return arm.rectTransform;
        })];
    }

    private const float OutlineWidth = 1.5f;

    /// <summary>Turns a plate into the dark outline of a white shape, readable against sand and snow.</summary>
    private static Plate OutlinedShape(Plate rim)
    {
        (rim.raycastTarget, rim.color) = (false, Style.Ink9.WithAlpha(0.7f));
        Plate inside = Widgets.Add<Plate>(rim.transform, "White").Filling(OutlineWidth, OutlineWidth, OutlineWidth, OutlineWidth);
        (inside.raycastTarget, inside.color) = (false, Color.white);
        return inside;
    }
}
