/*
 * Keeps a number within a range and shows it by moving the anchors of a fill and a handle. Pointer
 * positions, steps and assignments all end in Set, which rounds, clamps, stores and places, and
 * tells listeners only of a real change that the caller wants announced.
 */
using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>Chooses a number along a line, or only shows one.</summary>
public sealed class Slider : Selectable, IDrag
{
    private float value_, min = 0, max = 1;

    /// <summary>What grows from the left up to the value, and what stands at the value.</summary>
    public RectTransform? fill, handle;
    /// <summary>Distance between allowed values, or 0 for all.</summary>
    public float step;
    public SceneEvent<float> onValueChanged { get; } = new();

    public float minValue { get => min; set { min = value; Set(value_, tell: false); } }
    public float maxValue { get => max; set { max = value; Set(value_, tell: false); } }
    public float value { get => value_; set => Set(value, tell: true); }
    public float normalizedValue { get => max > min ? (value_ - min) / (max - min) : 0; set => this.value = min + value * (max - min); }
    public void SetValueWithoutNotify(float value) => Set(value, tell: false);

    protected override void OnEnable() { base.OnEnable(); Place(); }

    public override void OnPointerDown(PointerEvent e)
    {
        // The base runs first, so the control is already pressed and focused when listeners hear
        // of the new value.
        base.OnPointerDown(e);
        if (e.pointerId >= 0) Follow(e);
    }
    public void OnDrag(PointerEvent e) => Follow(e);

    internal bool TakeStep(Vector2 way)
    {
        if (way.X == 0 || !IsInteractable() || !Focus.visible) return false;
        // Without a step, a range of 0 to 100 moves by 5. The result is true even at the end of
        // the range, where the value stays put.
        value += way.X * (step > 0 ? step : (max - min) / 20);
        return true;
    }

    private void Follow(PointerEvent e)
    {
        if (!IsInteractable()) return;
        var line = (RectTransform)transform;
        normalizedValue = Math.Clamp((line.ScreenToLocal(e.position).X - line.rect.Min.X) / line.width, 0, 1);
    }

    private void Set(float wanted, bool tell)
    {
        if (float.IsNaN(wanted)) return;
        // Steps count from min: with min 1 and step 2, 3.8 becomes 3. Clamping comes afterwards,
        // so a max that is off the grid can still be the result.
        if (step > 0) wanted = min + MathF.Round((wanted - min) / step) * step;
        // The inner maximum keeps Clamp from throwing while min is above max, as when both ends
        // are being changed in turn.
        wanted = Math.Clamp(wanted, min, MathF.Max(min, max));
        bool changed = wanted != value_;
        value_ = wanted;
        Place();
        if (changed && tell) onValueChanged.Invoke(value_);
    }

    private void Place()
    {
        float share = normalizedValue;
        if (fill is not null) fill.anchorMax = fill.anchorMax with { X = share };
        if (handle is null) return;
        handle.anchorMin = handle.anchorMin with { X = share };
        handle.anchorMax = handle.anchorMax with { X = share };
    }
}
