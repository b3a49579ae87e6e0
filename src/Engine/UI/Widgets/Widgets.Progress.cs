/*
 * Builds the widgets that show progress, waiting and short messages. They ignore the pointer, so
 * they don't block what lies beneath them. A bar is a slider used for display only, and the gain
 * or loss preview is laid over such a bar as a child that later calls find again by its name.
 */
using System.Numerics;

namespace Tolerance.Engine.UI;

public static partial class Widgets
{
    /// <summary>A segmented progress bar.</summary>
    public static SlotBar Slots(Transform parent, string name, int count, float value)
    {
        SlotBar bar = Add<SlotBar>(parent, name);
        (bar.raycastTarget, bar.count, bar.value, bar.color) = (false, count, value, Style.Signal);
        return bar;
    }

    /// <summary>A plain progress bar, set through the slider's value.</summary>
    public static Slider Bar(Transform parent, string name, float value = 0, float max = 1, Color? color = null)
    {
        // The track carries the slider and the fill is its child, so the returned slider stands
        // for the whole widget.
        Plate track = Add<Plate>(parent, name), fill = Add<Plate>(track.transform, "Fill").Filling();
        (track.raycastTarget, fill.raycastTarget, track.color, fill.color) = (false, false, Style.Track, color ?? Style.Text1);
        var bar = track.sceneObject.AddComponent<Slider>();
        (bar.takesFocus, bar.fill, bar.maxValue) = (false, fill.rectTransform, max);
        // The range is set first, so that a value such as 30 of 50 never meets the slider's
        // default maximum. Listeners aren't told of this first value.
        bar.SetValueWithoutNotify(value);
        return bar;
    }

    /// <summary>Previews a gain or loss at the end of a bar's fill.</summary>
    public static void BarChange(Slider bar, float before, float after)
    {
        // The first call creates the overlay and later calls reuse it, so a preview can be updated
        // repeatedly without piling up elements. When nothing changes it is only disabled.
        // Renaming the child would break the reuse.
        Plate element = bar.transform.Find("Change")?.GetComponent<Plate>() ?? Add<Plate>(bar.transform, "Change");
        (element.raycastTarget, element.color, element.enabled) = (false, after > before ? Style.Gain : Style.Loss, after != before);
        // The anchors are fractions of the bar: from 30 to 50 in a range of 0 to 100 they are 0.3
        // and 0.5. Taking the smaller value first lets a loss from 50 to 30 cover the same
        // stretch. With zero offsets the overlay follows the bar when it is resized.
        float range = bar.maxValue - bar.minValue;
        (element.rectTransform.anchorMin, element.rectTransform.anchorMax) =
            (new((MathF.Min(before, after) - bar.minValue) / range, 0), new((MathF.Max(before, after) - bar.minValue) / range, 1));
        (element.rectTransform.offsetMin, element.rectTransform.offsetMax) = (Vector2.Zero, Vector2.Zero);
    }

    public static SpinnerGraphic Spinner(Transform parent)
    {
        SpinnerGraphic ring = Add<SpinnerGraphic>(parent, "Waiting");
        (ring.raycastTarget, ring.color) = (false, Style.Text1);
        return ring.At(Corner.Center, 0, 0, 76, 76);
    }

    /// <summary>
    /// A one-line notification on a light plate, centred near the top. The content keeps its width, so that the plate can animate open and closed around it.
    /// </summary>
    public static (Plate Plate, LayoutGroup Content, Text Label) Toast(Transform parent, string name, string text, string icon)
    {
        // 36 is half the height, which puts the middle of the plate at 200. The width of 300 only
        // lasts until the text is measured below.
        Plate plate = Add<Plate>(parent, name).At(Corner.Top, 0, 200 - 36, 300, 72);
        (plate.raycastTarget, plate.color, plate.cut) = (false, Style.Bone, 14);
        // Cuts off the content while the plate is narrower than it.
        plate.sceneObject.AddComponent<RectMask>();
        var row = Group(plate.transform, "Content").At(Corner.Center, 0, 0, 300, 72).sceneObject.AddComponent<HorizontalLayout>();
        (row.padding, row.spacing, row.alignment, row.stretch, row.fitWidth) = (new(24, 0, 34, 0), 16, new(0, 0.5f), false, true);
        Icon(row.transform, icon, Style.OnBone).At(Corner.Left, 0, 0, 30, 30);
        Text label = Label(row.transform, "Label", text, Style.Label with { weight = FontWeight.SemiBold }, Style.OnBone);
        // This must come after the icon and label are added, since the row's preferred width
        // depends on them.
        plate.rectTransform.SetWidth(row.PreferredSize(0).X);
        return (plate, row, label);
    }
}
