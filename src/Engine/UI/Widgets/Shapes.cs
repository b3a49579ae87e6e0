/*
 * Small graphics that draw themselves from their current rectangle and colour. Draw only paints;
 * whatever changes the picture calls SetDirty to ask for a new one, as the progress bar's setters
 * and the spinner's step do. The badge animates through its transform's scale instead and needs no
 * redraw for it.
 */
using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>An invisible raycast target.</summary>
public sealed class HitArea : Graphic
{
    protected internal override void Draw(UIPainter painter) { }
}

/// <summary>A segmented progress bar.</summary>
public sealed class SlotBar : Graphic
{
    private int count_ = 16;
    private float value_;

    /// <summary>
    /// At least 1, because Draw divides the width by it.
    /// </summary>
    public int count { get => count_; set { if (count_ == value) return; count_ = Math.Max(1, value); SetDirty(); } }
    /// <summary>How many are lit.</summary>
    public float value { get => value_; set { if (value_ == value) return; value_ = value; SetDirty(); } }

    protected internal override void Draw(UIPainter painter)
    {
        Rect rect = rectTransform.rect;
        // A bar 320 wide with 16 slots has a pitch of 20, a gap of 3.4 and a slope of 2. Each slot
        // is thus 16.6 wide at the top and 2 narrower on either side at the bottom.
        float pitch = rect.Width / count_, gap = Math.Clamp(pitch * 0.17f, 3, 6), slope = MathF.Min(2, pitch * 0.1f);
        for (int i = 0; i < count_; i++)
        {
            float left = rect.Min.X + i * pitch, right = left + pitch - gap;
            // A fraction lights the slot it reaches into: 2.5 lights three. Values of 0 or less
            // light none, and values above the count light all.
            painter.Polygon([new(left, rect.Max.Y), new(right, rect.Max.Y), new(right - slope, rect.Min.Y), new(left + slope, rect.Min.Y)],
                i < value_ ? color : Style.Track);
        }
    }
}

/// <summary>The dashed underline of the selected tab.</summary>
public sealed class TabSlots : Graphic
{
    private const float Slot = 12, Gap = 4;

    protected internal override void Draw(UIPainter painter)
    {
        Rect rect = rectTransform.rect;
        // One gap is added to the width because the last slot has none after it. A width of 120
        // gives 124 / 16 = 7.75, so 8 slots; the pitch becomes 15.5, each slot 11.5, and the last
        // ends exactly at 120.
        int count = Math.Max(1, (int)MathF.Round((rect.Width + Gap) / (Slot + Gap)));
        float pitch = (rect.Width + Gap) / count;
        for (int i = 0; i < count; i++) painter.Rectangle(new(rect.Min + new Vector2(i * pitch, 0), new(pitch - Gap, rect.Height)), color);
    }
}

/// <summary>The diamond that marks something new. All badges pulse in sync.</summary>
public sealed class Badge : Graphic
{
    private const float PulseSeconds = 1.2f;

    protected override void Update()
    {
        // Runs from 0 to 1 and back in each period. The remainder is taken in double precision
        // before the cast, so the pulse stays smooth after a long run time.
        float wave = 0.5f - 0.5f * MathF.Cos((float)(Time.unscaledTimeAsDouble / PulseSeconds % 1) * MathF.Tau);
        float size = 1 + 0.2f * wave;
        transform.localScale = new(size, size, 1);
    }

    protected internal override void Draw(UIPainter painter)
    {
        float half = rectTransform.width / 2;
        Vector2 middle = rectTransform.rect.Center;
        // The dark diamond goes first, as a rim under the coloured one. Its corners reach 3 times
        // the root of 2 further out, which makes the rim 3 thick along the slanted sides.
        Diamond(half + 3 * 1.4142f, Style.Ink8);
        Diamond(half, color);
        void Diamond(float r, Color shade) =>
            painter.Polygon([middle + new Vector2(0, r), middle + new Vector2(r, 0), middle - new Vector2(0, r), middle - new Vector2(r, 0)], shade);
    }
}

/// <summary>A loading spinner: a ring of eight segments whose highlight advances in steps.</summary>
public sealed class SpinnerGraphic : Graphic
{
    private const int Slots = 8;
    private const float TurnSeconds = 0.8f;
    /// <summary>
    /// -1 matches no step, so the first Update always asks for a redraw.
    /// </summary>
    private int lead = -1;

    protected override void Update()
    {
        int now = (int)(Time.unscaledTimeAsDouble / TurnSeconds * Slots % Slots);
        if (now == lead) return;
        lead = now;
        SetDirty();
    }

    protected internal override void Draw(UIPainter painter)
    {
        Vector2 middle = rectTransform.rect.Center;
        float outer = rectTransform.width / 2, inner = outer * 0.62f, top = outer * 0.18f, bottom = outer * 0.14f;
        for (int i = 0; i < Slots; i++)
        {
            // Steps since the highlight passed this slot. With the lead at 2, slot 1 is 1 behind
            // and slot 3 is 7 behind; adding Slots keeps the remainder from going negative.
            int behind = (Math.Max(lead, 0) - i + Slots) % Slots;
            (float sine, float cosine) = MathF.SinCos(i * MathF.Tau / Slots);
            // Turns a point of the topmost segment clockwise to segment i.
            Vector2 At(float x, float y) => middle + new Vector2(x * cosine + y * sine, -x * sine + y * cosine);
            // Opacity falls evenly from full at the lead to 0.14 of it at the slot furthest
            // behind.
            painter.Polygon([At(-top, outer), At(top, outer), At(bottom, inner), At(-bottom, inner)],
                color.WithAlpha(color.a * (1 - 0.86f * behind / (Slots - 1))));
        }
    }
}
