/*
 * Moves a content rectangle behind a viewport and keeps a scrollbar handle in step with it. The
 * work is done on Offset, which rests between zero and Overflow; normalizedPosition is the same
 * place as a fraction. The pointer handlers move the content or set a velocity or wheel target,
 * then LateUpdate animates these, places the bar and reports the change. A new movement calls Stop
 * first, so that old inertia or a wheel glide can't pull against it.
 */
using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>A scroll view, moved by dragging with inertia, by the wheel, or by its normalised position (1 is top and right).</summary>
public sealed class ScrollRect : Component, IPointerDown, IBeginDrag, IDrag, IEndDrag, IScroll
{
    /// <summary>The fraction of speed left one second after release.</summary>
    private const float Inertia = 0.06f;

    public RectTransform? content, viewport;
    public bool horizontal, vertical = true;
    /// <summary>The distance per wheel notch, usually one item.</summary>
    public float wheelStep = 120;
    /// <summary>The scrollbar's handle. The bar is shown only if the content overflows.</summary>
    public RectTransform? barHandle;
    public SceneEvent<Vector2> onValueChanged { get; } = new();
    [NotCloned] private Vector2 velocity, wheelTarget, seen;
    [NotCloned] private bool dragging, wheeling, laidOut;

    /// <summary>The scrollable range in canvas units; 0 on an axis where the content fits.</summary>
    private Vector2 Overflow => content is null || viewport is null ? Vector2.Zero : Vector2.Max(content.size - viewport.size, Vector2.Zero);

    public Vector2 normalizedPosition
    {
        get
        {
            Vector2 overflow = Overflow, at = Offset;
            // Y is flipped because Offset grows towards the bottom: with an overflow of 400, an
            // offset of 100 gives 0.75. While the content is dragged past an end, the result
            // leaves the range 0 to 1.
            return new(overflow.X > 0 ? at.X / overflow.X : 0, overflow.Y > 0 ? 1 - at.Y / overflow.Y : 1);
        }
        set
        {
            Stop();
            Vector2 overflow = Overflow;
            Offset = new(overflow.X * Math.Clamp(value.X, 0, 1), overflow.Y * (1 - Math.Clamp(value.Y, 0, 1)));
        }
    }
    public float horizontalNormalizedPosition { get => normalizedPosition.X; set => normalizedPosition = new(value, normalizedPosition.Y); }
    public float verticalNormalizedPosition { get => normalizedPosition.Y; set => normalizedPosition = new(normalizedPosition.X, value); }

    /// <summary>How far the content's upper left corner has moved out of the viewport: x to the left, y upwards.</summary>
    private Vector2 Offset
    {
        get
        {
            if (content is null || viewport is null) return Vector2.Zero;
            Vector2 corner = CornerOf(content) - new Vector2(viewport.rect.Min.X, viewport.rect.Max.Y);
            return new(-corner.X, corner.Y);
        }
        set
        {
            if (content is null) return;
            // Applied as a difference, so the content's anchors needn't be known here. An axis
            // that is switched off keeps its position, and changes under about 0.001 units are
            // dropped.
            Vector2 change = value - Offset;
            if (!horizontal) change.X = 0;
            if (!vertical) change.Y = 0;
            if (change.LengthSquared() > 1e-6f) content.anchoredPosition += new Vector2(-change.X, change.Y);
        }
    }
    /// <summary>
    /// Takes localPosition as viewport coordinates and one scale for both axes, so the content must
    /// be a direct child of the viewport, unrotated and evenly scaled.
    /// </summary>
    private static Vector2 CornerOf(RectTransform inner) =>
        new Vector2(inner.localPosition.X, inner.localPosition.Y) + new Vector2(inner.rect.Min.X, inner.rect.Max.Y) * inner.localScale.X;

    /// <summary>Scrolls just far enough to show a descendant of the content in full.</summary>
    public void ScrollIntoView(RectTransform item, float margin = 24)
    {
        if (content is null || viewport is null || !item.IsChildOf(content)) return;
        UISystem.LayOut();
        Vector3 min = viewport.InverseTransformPoint(item.TransformPoint(new(item.rect.Min, 0))),
            max = viewport.InverseTransformPoint(item.TransformPoint(new(item.rect.Max, 0)));
        Vector2 at = Offset;
        Rect seenPart = viewport.rect;
        // An item reaching 50 units below the lower edge moves the content up by 74 with the
        // default margin. If it sticks out on both sides, the lower and the right edge win.
        if (min.Y - margin < seenPart.Min.Y) at.Y += seenPart.Min.Y - min.Y + margin;
        else if (max.Y + margin > seenPart.Max.Y) at.Y -= max.Y + margin - seenPart.Max.Y;
        if (max.X + margin > seenPart.Max.X) at.X += max.X + margin - seenPart.Max.X;
        else if (min.X - margin < seenPart.Min.X) at.X -= seenPart.Min.X - min.X + margin;
        Stop();
        Offset = Vector2.Clamp(at, Vector2.Zero, Overflow);
    }

    public void Stop() { velocity = Vector2.Zero; wheeling = false; }

    public void OnPointerDown(PointerEvent e) => Stop();
    public void OnBeginDrag(PointerEvent e) { dragging = true; Stop(); }
    public void OnDrag(PointerEvent e)
    {
        Vector2 moved = new Vector2(-e.delta.X, e.delta.Y) / ((RectTransform)transform).lossyScale.Y, at = Offset, overflow = Overflow;
        // Past the ends the content follows at half speed.
        if (at.X < 0 || at.X > overflow.X) moved.X /= 2;
        if (at.Y < 0 || at.Y > overflow.Y) moved.Y /= 2;
        Offset = at + moved;
        if (Time.unscaledDeltaTime > 0) velocity = Vector2.Lerp(velocity, moved / Time.unscaledDeltaTime, 0.5f);
    }
    public void OnEndDrag(PointerEvent e) => dragging = false;

    public void OnScroll(PointerEvent e)
    {
        // Must be read before Stop clears wheeling. Counting from the pending target lets quick
        // notches add up: two of 120 from 0 aim at 240, however far the glide has got.
        Vector2 from = wheeling ? wheelTarget : Offset;
        float notches = -e.scroll.Y * wheelStep;
        Stop();
        wheelTarget = Vector2.Clamp(from + (vertical ? new Vector2(e.scroll.X * wheelStep, notches) : new Vector2(notches, 0)), Vector2.Zero, Overflow);
        wheeling = true;
    }

    protected override void OnEnable() => laidOut = false;

    protected override void LateUpdate()
    {
        // Lay out now, so that the scrollbar is correct in the first visible frame.
        if (!laidOut) UISystem.LayOut();
        laidOut = true;
        float seconds = Time.unscaledDeltaTime;
        Vector2 at = Offset, overflow = Overflow, inside = Vector2.Clamp(at, Vector2.Zero, overflow);
        if (wheeling)
        {
            // The exponential makes the glide independent of the frame rate: at 60 frames per
            // second it covers about 26% of the remaining distance each frame. It would only creep
            // up on the target, hence the snap within half a unit.
            Offset = Vector2.Lerp(at, wheelTarget, 1 - MathF.Exp(-18 * seconds));
            if ((Offset - wheelTarget).LengthSquared() < 0.25f) { Offset = wheelTarget; wheeling = false; }
        }
        else if (!dragging && (at != inside || velocity != Vector2.Zero))
        {
            velocity *= MathF.Pow(Inertia, seconds);
            if (velocity.LengthSquared() < 100) velocity = Vector2.Zero;
            if (at != inside) velocity = Vector2.Zero;
            at += velocity * seconds;
            // Within the range the clamp returns the same point, so inertia moves the content
            // freely; past an end the content is drawn back.
            Offset = at == inside ? at : Vector2.Lerp(at, Vector2.Clamp(at, Vector2.Zero, overflow), 1 - MathF.Exp(-14 * seconds));
            if ((Offset - Vector2.Clamp(Offset, Vector2.Zero, overflow)).LengthSquared() < 0.25f) Offset = Vector2.Clamp(Offset, Vector2.Zero, overflow);
        }
        else if (dragging) velocity *= MathF.Pow(0.001f, seconds);
        ShowBar(overflow);
        Vector2 now = Offset;
        // Comparing positions here reports a move once per frame at most, whatever caused it,
        // layout included.
        if (now == seen) return;
        seen = now;
        onValueChanged.Invoke(normalizedPosition);
    }

    private void ShowBar(Vector2 overflow)
    {
        if (barHandle is null || viewport is null || content is null) return;
        bool needed = (vertical ? overflow.Y : overflow.X) > 1;
        barHandle.parent!.sceneObject.SetActive(needed);
        if (!needed) return;
        // A viewport of 300 over content of 1200 gives a length of 0.25, and at the top the handle
        // spans 0.75 to 1. The clamp keeps it on its track while the content is past an end.
        float length = vertical ? viewport.height / content.height : viewport.width / content.width;
        float start = vertical ? Math.Clamp(normalizedPosition.Y, 0, 1) * (1 - length) : Math.Clamp(normalizedPosition.X, 0, 1) * (1 - length);
        barHandle.anchorMin = vertical ? new(0, start) : new(start, 0);
        barHandle.anchorMax = vertical ? new(1, start + length) : new(start + length, 1);
    }
}
