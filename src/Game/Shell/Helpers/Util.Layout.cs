/*
 * Converts points to canvas offsets and scrolls lists to a chosen element. ScrollToCenter and
 * ScrollToBottom measure the target in the window's space with TransformBoundsTo, then ScrollBy
 * turns the distance into a change of normalized position. The window is the viewport, or the view
 * itself if it has none.
 */
using System.Collections;
using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

public static partial class Util
{
    /// <summary>
    /// Shared scratch space that each measurement overwrites, so results must be read before the
    /// next GetWorldCorners call.
    /// </summary>
    private static readonly Vector3[] corners = new Vector3[4];

    /// <summary>Scrolls at the end of the frame, when the list has its new size.</summary>
    public static IEnumerator SetScrollRectPos(ScrollRect view, float _target)
    {
        yield return new WaitEndOfFrame();
        UISystem.LayOut();
        // A view that scrolls both ways moves only horizontally here.
        if (view.horizontal) view.horizontalNormalizedPosition = _target; else view.verticalNormalizedPosition = _target;
    }

    /// <summary>Converts a viewport point (0 to 1) to an offset from the canvas centre.</summary>
    public static Vector3 ViewportToCanvasPosition(Canvas canvas, Vector3 point)
    {
        Vector2 size = canvas.rectTransform.sizeDelta;
        // The centre (0.5) maps to 0: on a canvas 800 wide, X 0.75 gives 200.
        return new((point.X - 0.5f) * size.X, (point.Y - 0.5f) * size.Y, 0);
    }
    public static Vector3 ScreenToCanvasPosition(Canvas canvas, Vector3 point) =>
        ViewportToCanvasPosition(canvas, new(point.X / Screen.width, point.Y / Screen.height, 0));

    /// <summary>An element's bounds in another transform's space.</summary>
    public static Bounds TransformBoundsTo(RectTransform? source, Transform target)
    {
        if (source is null) return default;
        source.GetWorldCorners(corners);
        Matrix4x4 inwards = target.worldToLocal;
        // Inverted extremes, so that the first corner replaces both. Every corner is compared
        // because rotation can make any of them the outermost.
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (Vector3 corner in corners)
        {
            Vector3 local = Vector3.Transform(corner, inwards);
            (min, max) = (Vector3.Min(min, local), Vector3.Max(max, local));
        }
        return new(min, max);
    }

    /// <summary>A distance as a fraction of the scrollable range; 0 if the content fits.</summary>
    public static float NormalizeScrollDistance(ScrollRect view, int axis, float distance)
    {
        RectTransform window = view.viewport ?? (RectTransform)view.transform;
        Vector3 size = TransformBoundsTo(view.content, window).Size;
        // The length that doesn't fit in the window; on axis 2 the window has no depth to
        // subtract.
        float hidden = axis switch
        {
            0 => size.X - window.width,
            1 => size.Y - window.height,
            2 => size.Z,
            _ => throw new IndexOutOfRangeException("A list scrolls on the axes 0 to 2"),
        };
        // Content 1000 high in a window of 400 hides 600, so a distance of 150 gives 0.25.
        return hidden <= 0 ? 0 : distance / hidden;
    }

    public static void ScrollToCenter(ScrollRect view, RectTransform target)
    {
        RectTransform window = view.viewport ?? (RectTransform)view.transform;
        // Positive when the target's centre has a lower Y than the window's; ScrollBy then reduces
        // the position.
        ScrollBy(view, window.rect.Center.Y - TransformBoundsTo(target, window).Center.Y);
    }

    public static void ScrollToBottom(ScrollRect view, RectTransform target)
    {
        RectTransform window = view.viewport ?? (RectTransform)view.transform;
        ScrollBy(view, window.rect.Min.Y - TransformBoundsTo(target, window).Min.Y);
    }

    /// <summary>
    /// Clamping stops at the list's ends, so a target near one may not reach the requested place.
    /// </summary>
    private static void ScrollBy(ScrollRect view, float distance) =>
        view.verticalNormalizedPosition = Math.Clamp(view.verticalNormalizedPosition - NormalizeScrollDistance(view, 1, distance), 0, 1);

    // The game doesn't call these: it sets a ScrollRect's normalized position.
    public static IEnumerator BringChildIntoView(ScrollRect view, RectTransform child)
    {
        UISystem.LayOut();
        view.content!.localPosition = new(view.viewport!.localPosition.X, 0, 0);
        yield return new WaitEndOfFrame();
        Log.Info("bring child into view");
    }

    public static Vector2 GetScrollRectChildIntoViewPos(ScrollRect view, RectTransform child)
    {
        UISystem.LayOut();
        // Negated to offset the child's place: a viewport at (0, 0) and a child at (50, -300) give
        // (-50, 300).
        Vector3 sum = view.viewport!.localPosition + child.localPosition;
        return new(-sum.X, -sum.Y);
    }
}
