/*
 * Skins for tabs, switches, knobs, text fields and cards. Show gets the pointer state as an
 * argument but reads selection or editing from the control itself, so it has to run again when
 * isOn or isFocused changes. The shared instances hold nothing about a single control, and a
 * control without a plate is left alone, except that a tab still updates its content.
 */
using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>A tab: highlighted, with a dashed underline, while it is selected.</summary>
public sealed class TabSkin : ControlSkin
{
    public static readonly TabSkin Instance = new();

    public override void Show(Selectable control, ControlState state, bool focused, bool instantly)
    {
        bool on = control is Toggle { isOn: true };
        foreach (Graphic part in control.content)
        {
            // The underline keeps its own colour and is only shown or hidden. For other parts
            // disabled wins, then selection or any pointer state gives the bright text colour.
            if (part is TabSlots) part.enabled = on;
            else part.color = state == ControlState.Disabled ? Style.Text3 : on || state != ControlState.Normal ? Style.Text1 : Style.Text2;
        }
        if (control.plate is not { } plate) return;
        plate.focus = focused ? Style.Signal : Color.clear;
        Color fill = state switch { ControlState.Hover => Style.BareHover, ControlState.Pressed => Style.BarePressed, _ => Color.clear };
        Blend(control, plate, fill, Color.clear, instantly);
    }
}

/// <summary>A switch: when on, its square knob slides right and its track lights up.</summary>
public sealed class SwitchSkin : ControlSkin
{
    private const float Seconds = 0.1f, Margin = 6;
    public static readonly SwitchSkin Instance = new();

    public override void Show(Selectable control, ControlState state, bool focused, bool instantly)
    {
        // Needs a plate as the track and exactly one content element, itself a Plate. With
        // anything else the switch is left as it is.
        if (control.plate is not { } track || control.content is not [Plate knob]) return;
        bool on = control is Toggle { isOn: true }, off = state == ControlState.Disabled;
        // The order of the tests sets the priority: disabled hides the on colour, and on hides the
        // hover colour, so a lit track shows hover only by its white edge.
        Color lit = off ? Color.white.WithAlpha(0.05f) : on ? Style.Signal : state == ControlState.Hover ? Style.TrackHover : Style.Track;
        Blend(control, track, lit, state == ControlState.Hover ? on ? Color.white : Style.LineHover : Color.clear, instantly);
        track.focus = focused ? Style.Signal : Color.clear;
        knob.color = off ? Color.white.WithAlpha(0.2f) : on ? Style.OnBone : Style.Text2;
        knob.cut = on ? 7 : 0;
        // Measured from the track's left edge. A track of 76 with a knob of 28 gives 76 - 6 - 28 =
        // 42 when on, and 6 when off.
        float x = on ? track.rectTransform.width - Margin - knob.rectTransform.width : Margin;
        // A slide still running is stopped first, or it would move the knob away again. An
        // inactive control also jumps straight to the end position.
        if (instantly || !control.isActiveAndEnabled) { Tween.Kill(knob); knob.rectTransform.anchoredPosition = new(x, 0); }
        else Tweens.To(() => knob.rectTransform.anchoredPosition.X, v => knob.rectTransform.anchoredPosition = new(v, 0), x, Seconds, knob, "slide");
    }
}

/// <summary>The knob of a slider or pad: it grows and brightens on hover and press.</summary>
public sealed class KnobSkin(bool filled) : ControlSkin
{
    private const float Seconds = 0.08f, Grown = 1.25f;
    public static readonly KnobSkin Slider = new(filled: true), Ring = new(filled: false);

    public override void Show(Selectable control, ControlState state, bool focused, bool instantly)
    {
        if (control.plate is not { } knob) return;
        // An unfilled knob keeps the colour it was given and reacts only by its size and focus
        // outline.
        if (filled) knob.color = state switch { ControlState.Disabled => Style.Text3, ControlState.Normal => Style.Bone, _ => Color.white };
        knob.focus = focused ? Style.Signal : Color.clear;
        var size = new Vector3(state is ControlState.Hover or ControlState.Pressed ? Grown : 1);
        if (!instantly && control.isActiveAndEnabled) { knob.transform.TweenScale(size, Seconds); return; }
        // A scale tween still running would overwrite the size set below.
        Tween.Kill(knob.transform, "scale");
        knob.transform.localScale = size;
    }
}

/// <summary>
/// A text field's look, set directly without a blend. The accent edge follows the field's isFocused
/// and not the focused argument, and it wins over the pointer state.
/// </summary>
public sealed class FieldSkin : ControlSkin
{
    public static readonly FieldSkin Instance = new();

    public override void Show(Selectable control, ControlState state, bool focused, bool instantly)
    {
        if (control.plate is not { } plate) return;
        plate.edge = control is InputField { isFocused: true } ? Style.Signal : state == ControlState.Normal ? Style.Line : Style.LineHover;
        plate.color = state == ControlState.Disabled ? Style.Ink8 : Style.Ink9;
    }
}

/// <summary>A selectable card or row: when selected it has an accent border, a lighter fill and a corner wedge.</summary>
public sealed class CardSkin(Color fill, Color edge) : ControlSkin
{
    public static readonly CardSkin Instance = new(Style.Panel, Style.Line),
        // For cards placed among buttons.
        Button = new(Style.Ink7, Style.LineStrong);

    public override void Show(Selectable control, ControlState state, bool focused, bool instantly)
    {
        if (control.plate is not { } plate) return;
        bool on = control is Toggle { isOn: true };
        // Pressed is tested before selection, so a selected card also darkens while it is held
        // down. The fill given to the constructor shows only on an unselected card that is neither
        // hovered nor pressed.
        Color lit = state switch
        {
            ControlState.Pressed => Style.Ink8,
            ControlState.Hover => on ? Style.SelectedHover : Style.Ink6,
            _ => on ? Style.Selected : fill,
        };
        plate.wedge = on ? Style.Signal : Color.clear;
        plate.focus = focused ? Style.Signal : Color.clear;
        Blend(control, plate, lit, on ? Style.Signal : state == ControlState.Hover ? Style.LineHover : edge, instantly);
    }

    /// <summary>Applies or removes the selected style on a plate.</summary>
    public static void Mark(Plate plate, bool selected) =>
        (plate.color, plate.edge, plate.wedge) = selected ? (Style.Selected, Style.Signal, Style.Signal) : (Style.Panel, Style.Line, Color.clear);
}
