using System.Numerics;

namespace Tolerance.Engine.UI;

public enum Corner { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight }

/// <summary>Fluent helpers for anchoring elements.</summary>
public static class Anchoring
{
    /// <summary>Anchors an element to a corner or edge of its parent. Offsets point inwards; on a centred axis, x goes right and y down.</summary>
    public static T At<T>(this T element, Corner corner, float x, float y, float width, float height) where T : Component
    {
        var point = new Vector2((int)corner % 3 * 0.5f, 1 - (int)corner / 3 * 0.5f);
        RectOf(element).Anchor(point, point, new(point.X == 1 ? -x : x, point.Y == 0 ? y : -y), new(width, height));
        return element;
    }

    /// <summary>Fills the parent, less the given margins.</summary>
    public static T Filling<T>(this T element, float left = 0, float top = 0, float right = 0, float bottom = 0) where T : Component
    {
        RectOf(element).Stretch(left, top, right, bottom);
        return element;
    }

    /// <summary>Stretches along the parent's top edge, with margins and a fixed height.</summary>
    public static T AcrossTop<T>(this T element, float left, float top, float right, float height) where T : Component
    {
        RectTransform rectTransform = RectOf(element);
        (rectTransform.anchorMin, rectTransform.anchorMax, rectTransform.pivot) = (new(0, 1), Vector2.One, new(0.5f, 1));
        (rectTransform.offsetMin, rectTransform.offsetMax) = (new(left, -top - height), new(-right, -top));
        return element;
    }
    public static T AcrossBottom<T>(this T element, float left, float bottom, float right, float height) where T : Component
    {
        RectTransform rectTransform = RectOf(element);
        (rectTransform.anchorMin, rectTransform.anchorMax, rectTransform.pivot) = (Vector2.Zero, new(1, 0), new(0.5f, 0));
        (rectTransform.offsetMin, rectTransform.offsetMax) = (new(left, bottom), new(-right, bottom + height));
        return element;
    }
    /// <summary>Stretches along the parent's left edge, with margins and a fixed width.</summary>
    public static T DownLeft<T>(this T element, float left, float top, float bottom, float width) where T : Component
    {
        RectTransform rectTransform = RectOf(element);
        (rectTransform.anchorMin, rectTransform.anchorMax, rectTransform.pivot) = (Vector2.Zero, new(0, 1), new(0, 0.5f));
        (rectTransform.offsetMin, rectTransform.offsetMax) = (new(left, bottom), new(left + width, -top));
        return element;
    }
    public static T DownRight<T>(this T element, float right, float top, float bottom, float width) where T : Component
    {
        RectTransform rectTransform = RectOf(element);
        (rectTransform.anchorMin, rectTransform.anchorMax, rectTransform.pivot) = (new(1, 0), Vector2.One, new(1, 0.5f));
        (rectTransform.offsetMin, rectTransform.offsetMax) = (new(-right - width, bottom), new(-right, -top));
        return element;
    }

    /// <summary>The element's RectTransform, added if it has none.</summary>
    public static RectTransform RectOf(Component element) => element.transform as RectTransform ?? element.sceneObject.AddComponent<RectTransform>();
}
