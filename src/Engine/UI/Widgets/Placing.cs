using System.Numerics;

namespace Tolerance.Engine.UI;

public enum Corner { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight }

/// <summary>Short ways to put an element in its place.</summary>
public static class Placing
{
    /// <summary>
    /// Holds an element at a corner or edge of its parent. Distances point inwards from there; where there is no inwards, x goes to the
    /// right and y down.
    /// </summary>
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

    /// <summary>Keeps its distances to three edges of the parent and a height at the upper one.</summary>
    public static T AcrossTop<T>(this T element, float left, float top, float right, float height) where T : Component
    {
        RectTransform place = RectOf(element);
        (place.anchorMin, place.anchorMax, place.pivot) = (new(0, 1), Vector2.One, new(0.5f, 1));
        (place.offsetMin, place.offsetMax) = (new(left, -top - height), new(-right, -top));
        return element;
    }
    public static T AcrossBottom<T>(this T element, float left, float bottom, float right, float height) where T : Component
    {
        RectTransform place = RectOf(element);
        (place.anchorMin, place.anchorMax, place.pivot) = (Vector2.Zero, new(1, 0), new(0.5f, 0));
        (place.offsetMin, place.offsetMax) = (new(left, bottom), new(-right, bottom + height));
        return element;
    }
    /// <summary>Keeps a width at the left edge and its distances to the upper and lower one.</summary>
    public static T DownLeft<T>(this T element, float left, float top, float bottom, float width) where T : Component
    {
        RectTransform place = RectOf(element);
        (place.anchorMin, place.anchorMax, place.pivot) = (Vector2.Zero, new(0, 1), new(0, 0.5f));
        (place.offsetMin, place.offsetMax) = (new(left, bottom), new(left + width, -top));
        return element;
    }
    public static T DownRight<T>(this T element, float right, float top, float bottom, float width) where T : Component
    {
        RectTransform place = RectOf(element);
        (place.anchorMin, place.anchorMax, place.pivot) = (new(1, 0), Vector2.One, new(1, 0.5f));
        (place.offsetMin, place.offsetMax) = (new(-right - width, bottom), new(-right, -top));
        return element;
    }

    /// <summary>The element's rectangle; an object without one gets one.</summary>
    public static RectTransform RectOf(Component element) => element.transform as RectTransform ?? element.sceneObject.AddComponent<RectTransform>();
}
