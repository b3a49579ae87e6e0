/*
 * Turns a button's state into colours. Show picks one of four colour sets, lets a highlight
 * replace the edge, and hands fill and edge to Blend, while the focus outline changes at once.
 * ShowContent then greys labels and icons or gives them their colours back. The skins are shared
 * between buttons, so what belongs to one button, such as its saved content colours, is kept on
 * the control.
 */
namespace Tolerance.Engine.UI;

/// <summary>A button's fill, border and content colours in one state.</summary>
public readonly record struct ButtonColors(Color Fill, Color Edge, Color? Content = null);

/// <summary>The button skin: lighter on hover, darker and smaller when pressed.</summary>
public sealed class ButtonSkin(ButtonColors normal, ButtonColors hover, ButtonColors pressed, ButtonColors disabled) : ControlSkin
{
    public static readonly ButtonSkin
        Main = new(new(Style.Bone, Color.clear), new(Color.white, Color.clear), new(Color.Hex(0xC9C8BFu), Color.clear),
            new(Color.Hex(0x30363Au), Color.clear, Style.Text3)),
        Dark = new(new(Style.Ink7, Style.LineStrong), new(Color.Hex(0x2F393Fu), Style.LineHover), new(Color.Hex(0x14181Bu), Style.LineStrong),
            new(Color.Hex(0x191D20u), Style.Line, Style.Text3)),
        // Translucent, for use over the 3D view.
        Clear = new(new(Style.Ink9.WithAlpha(0.62f), Style.LineStrong), new(Style.Ink7.WithAlpha(0.8f), Style.LineHover),
            new(Style.Ink9.WithAlpha(0.85f), Style.LineStrong), new(Style.Ink9.WithAlpha(0.4f), Style.Line, Style.Text3)),
        // The plate shows only on hover and press.
        Bare = new(new(Color.clear, Color.clear), new(Style.BareHover, Color.clear), new(Style.BarePressed, Color.clear),
            new(Color.clear, Color.clear, Style.Text3));

    public override void Show(Selectable control, ControlState state, bool focused, bool instantly)
    {
        if (control.plate is not { } plate) return;
        ButtonColors colors = state switch { ControlState.Hover => hover, ControlState.Pressed => pressed, ControlState.Disabled => disabled, _ => normal };
        Color edge = control.highlighted ? Style.Signal : colors.Edge;
        plate.focus = focused ? Style.Signal : Color.clear;
        ShowContent(control, state == ControlState.Disabled);
        Blend(control, plate, colors.Fill, edge, instantly);
    }

    /// <summary>Greys out labels and icons, or restores their colours.</summary>
    private void ShowContent(Selectable control, bool off)
    {
        // A non-null restingColors doubles as the mark for greyed-out content. A second Disabled
        // call therefore stops here and can't save the grey as the resting colour.
        if (off == (control.restingColors is not null)) return;
        if (off)
        {
            control.restingColors = Array.ConvertAll(control.content, static graphic => graphic.color);
            foreach (Graphic graphic in control.content) graphic.color = disabled.Content ?? Style.Text3;
            return;
        }
        // Restores only what is still grey, so a colour that other code set in the meantime
        // survives. Saved colours are matched by index, so content must keep its length and order
        // while the button is disabled.
        for (int i = 0; i < control.content.Length; i++)
            if (control.content[i].color == (disabled.Content ?? Style.Text3)) control.content[i].color = control.restingColors![i];
        control.restingColors = null;
    }
}
