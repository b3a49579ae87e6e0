/*
 * Builds the controls for choosing and entering values as small object trees. Each builder puts
 * the control component on a hit area or plate, adds the visible parts, and stores them in the
 * fields that the control and its skin read. The skin is assigned last, when plate, content and
 * starting value are in place. Parts that only decorate mostly have raycastTarget off, so that the
 * pointer reaches the control's own graphic. Apart from the switch, which sets its own size, the
 * caller places the result.
 */
using System.Numerics;

namespace Tolerance.Engine.UI;

public static partial class Widgets
{
    /// <summary>
    /// The focus plates reach 12 beyond their tabs on both sides, so 14 of this remain between two
    /// neighbours.
    /// </summary>
    private const float TabGap = 38;

    /// <summary>A tab bar on a hairline, with the first tab selected. The caller positions it; it is 56 high.</summary>
    public static Toggle[] Tabs(Transform parent, string name, params string[] words)
    {
        RectTransform line = Group(parent, name);
        Hairline(line).AcrossBottom(0, 0, 0, 2);
        var row = Group(line, "Tabs").Filling().sceneObject.AddComponent<HorizontalLayout>();
        row.spacing = TabGap;
        var group = row.sceneObject.AddComponent<ToggleGroup>();
        Toggle[] tabs = [.. words.Select(word => Tab(row.transform, group, word))];
        // With no words there is no tab to select, and the result is an empty array.
        if (tabs.Length > 0) tabs[0].SetIsOnWithoutNotify(true);
        return tabs;
    }

    /// <summary>
    /// Makes one tab for a row and its group. Only the label takes part in the tab's layout; the
    /// underline and the focus plate opt out with ignoreLayout and follow the tab's rectangle
    /// through their anchors.
    /// </summary>
    public static Toggle Tab(Transform row, ToggleGroup group, string word)
    {
        var tab = Add<HitArea>(row, word + " Tab").sceneObject.AddComponent<Toggle>();
        tab.group = group;
        tab.sceneObject.AddComponent<HorizontalLayout>();
        Text label = Label(tab.transform, "Label", word, Style.Heading with { size = 22, anchor = TextAnchor.Middle });
        // Starts 2 above the bottom, so that it sits on the tab bar's hairline instead of covering
        // it.
        TabSlots slots = Add<TabSlots>(tab.transform, "Slots").AcrossBottom(0, 2, 0, 8);
        (slots.raycastTarget, slots.color) = (false, Style.Signal);
        slots.sceneObject.AddComponent<LayoutElement>().ignoreLayout = true;
        // Negative margins make the plate 12 wider than the tab on either side.
        tab.plate = Add<Plate>(tab.transform, "Focus").Filling(-12, 8, -12, 8);
        (tab.plate.raycastTarget, tab.plate.color) = (false, Color.clear);
        // Moved before the label and underline, so that its hover fill lies behind them.
        tab.plate.transform.SetAsFirstSibling();
        tab.plate.sceneObject.AddComponent<LayoutElement>().ignoreLayout = true;
        // TabSkin recognises the underline by its type and hides it on unselected tabs, so it must
        // be listed here.
        tab.content = [label, slots];
        tab.skin = TabSkin.Instance;
        return tab;
    }

    /// <summary>A switch of 76 by 40.</summary>
    public static Toggle Switch(Transform parent, string name, bool on = false)
    {
        // The plate is track, raycast target and root in one, so the whole track can be clicked.
        var toggle = Add<Plate>(parent, name).sceneObject.AddComponent<Toggle>();
        toggle.plate = toggle.GetComponent<Plate>()!;
        toggle.plate.cut = 10;
        toggle.plate.rectTransform.SetSize(new(76, 40));
        Plate knob = Add<Plate>(toggle.transform, "Knob");
        knob.raycastTarget = false;
        // The 6 is the off position and has to match SwitchSkin's Margin, or the knob would shift
        // when the skin first places it.
        knob.rectTransform.Anchor(new(0, 0.5f), new(0, 0.5f), new(6, 0), new(28));
        // SwitchSkin works only with exactly one Plate in here.
        toggle.content = [knob];
        toggle.SetIsOnWithoutNotify(on);
        toggle.skin = SwitchSkin.Instance;
        return toggle;
    }

    /// <summary>A slider 56 high, with a tick under each allowed value if it has steps.</summary>
    public static Slider Slider(Transform parent, string name, float min = 0, float max = 1, float step = 0)
    {
        var slider = Add<HitArea>(parent, name).sceneObject.AddComponent<Slider>();
        // The track lies 14 to 22 below the top, so its middle is at 18, where the knob is centred
        // too. The fill is a child of the track and is measured within it.
        Plate track = Add<Plate>(slider.transform, "Track").AcrossTop(0, 14, 0, 8), fill = Add<Plate>(track.transform, "Fill").Filling(),
            knob = Add<Plate>(slider.transform, "Knob");
        (track.color, fill.color) = (Style.Track, Style.Text1);
        // Rounded, because the division may land just beside a whole number. A range of 0 to 10
        // with step 2 gives 5 steps and so 6 ticks. Without a step, or with more than 24, no ticks
        // are drawn, but the slider still gets its step.
        int steps = step > 0 ? (int)MathF.Round((max - min) / step) : 0;
        for (int i = 0; i <= steps && steps is > 0 and <= 24; i++)
        {
            Plate tick = Add<Plate>(slider.transform, "Tick");
            (tick.raycastTarget, tick.color) = (false, Style.Text3);
            // The anchor is a fraction of the slider's width, so ticks stay in place when it is
            // resized: tick 1 of 5 steps is at 0.2.
            var at = new Vector2(i / (float)steps, 1);
            tick.rectTransform.Anchor(at, new(0.5f, 1), new(0, -34), new(2, 8));
        }
        knob.rectTransform.Anchor(new(0, 1), new(0.5f), new(0, -18), new(24, 40));
        // The ticks were added after the knob; this puts the knob back on top.
        knob.transform.SetAsLastSibling();
        knob.cut = 10;
        (track.raycastTarget, fill.raycastTarget) = (false, false); // the knob sticks out at both ends
        (slider.plate, slider.fill, slider.handle, slider.step) = (knob, fill.rectTransform, knob.rectTransform, step);
        (slider.minValue, slider.maxValue) = (min, max);
        // Comes after the range is set, so that the starting value lies within it.
        slider.SetValueWithoutNotify(min);
        slider.skin = KnobSkin.Slider;
        return slider;
    }

    /// <summary>A dropdown with the given options.</summary>
    public static Dropdown Dropdown(Transform parent, string name, params string[] options)
    {
        var dropdown = Add<Plate>(parent, name).sceneObject.AddComponent<Dropdown>();
        dropdown.plate = dropdown.GetComponent<Plate>()!;
        dropdown.plate.cut = Style.ButtonCut;
        // The right margin of 60 keeps long choices clear of the arrow, which takes up the last
        // 44.
        dropdown.label = Label(dropdown.transform, "Choice", "", Style.Label).Filling(22, 0, 60, 0);
        Icon arrow = Icon(dropdown.transform, "down", Style.Text2).At(Corner.Right, 22, 0, 22, 22);
        // Both are listed so that the button skin greys them out together when the dropdown is
        // disabled.
        dropdown.content = [dropdown.label, arrow];
        dropdown.options = options;
        dropdown.skin = ButtonSkin.Dark;
        return dropdown;
    }

    /// <summary>A field for one line of text.</summary>
    public static InputField Field(Transform parent, string name, string hint = "")
    {
        var field = Add<Plate>(parent, name).sceneObject.AddComponent<InputField>();
        field.plate = field.GetComponent<Plate>()!;
        field.plate.cut = Style.ButtonCut;
        RectTransform window = Group(field.transform, "Window").Filling(22, 0, 22, 0);
        // Cuts off text that is longer than the field.
        window.sceneObject.AddComponent<RectMask>();
        // Rich text is off, so that typed markup appears as plain characters.
        TextStyle style = Style.Label with { size = 28, weight = FontWeight.Regular, richText = false };
        field.placeholder = Label(window, "Hint", hint, style, Style.Text3).Filling();
        field.selectionMark = Mark("Selection", Style.Signal.WithAlpha(0.3f));
        field.label = Label(window, "Text", "", style).Filling();
        field.caretMark = Mark("Caret", Style.Signal);
        // The caret and selection scroll with the text.
        field.selectionMark.transform.SetParent(field.label.transform, keepWorldPose: false);
        field.caretMark.transform.SetParent(field.label.transform, keepWorldPose: false);
        field.skin = FieldSkin.Instance;
        return field;

        // Makes a thin bar at the window's left middle. It starts disabled, so a new field shows
        // neither caret nor selection.
        Plate Mark(string markName, Color color)
        {
            Plate mark = Add<Plate>(window, markName);
            (mark.raycastTarget, mark.color, mark.enabled) = (false, color, false);
            mark.rectTransform.Anchor(new(0, 0.5f), new(0, 0.5f), Vector2.Zero, new(2, 36));
            return mark;
        }
    }
}
