using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>
/// Where the keyboard is. Arrows go to the nearest control that way, Tab to the next, Enter presses it. Buttons can have keys of their
/// own, such as Escape for going back. What a full-screen element covers can't be reached.
/// </summary>
public static class Focus
{
    private static readonly List<Selectable> Reachable = [];
    private static readonly Dictionary<KeyCode, SceneObject> Held = [];

    public static Selectable? current { get; private set; }
    /// <summary>The mark is shown only to those who use the keyboard.</summary>
    public static bool visible { get; private set; }

    public static void Set(Selectable? control, bool show = false)
    {
        if (control is not null && !control.IsInteractable()) return;
        Selectable? before = current;
        bool shown = visible;
        (current, visible) = (control, show);
        if (before == control && shown == show) return;
        if (before.IsAlive()) before.FocusChanged(false);
        if (control is null) return;
        control.FocusChanged(true);
        if (show) control.GetComponentInParent<ScrollRect>()?.ScrollIntoView((RectTransform)control.transform);
    }

    internal static void PointerMoved() { if (visible) Set(current.IsAlive() ? current : null, show: false); }

    /// <returns>Whether the interface used the key.</returns>
    internal static bool KeyDown(KeyCode key)
    {
        FindReachable();
        // Whatever was in use may be hidden or covered by now.
        if (current is not null && !Reachable.Contains(current)) Set(null, visible);
        if (current is InputField field && field.TakeKey(key)) return true;
        if (Shortcut(key) is { } own && !(key == KeyCode.Enter && visible && current is not null))
        {
            if (!Held.TryAdd(key, own.sceneObject)) return true; // the key repeats
            Pointers.PressByKey(own.sceneObject, down: true);
            return true;
        }
        switch (key)
        {
            case KeyCode.Tab: Next(Input.GetKey(KeyCode.LeftShift) || Input.GetKey(KeyCode.RightShift) ? -1 : 1); return current is not null;
            case KeyCode.LeftArrow: return Step(-Vector2.UnitX);
            case KeyCode.RightArrow: return Step(Vector2.UnitX);
            case KeyCode.UpArrow: return Step(Vector2.UnitY);
            case KeyCode.DownArrow: return Step(-Vector2.UnitY);
            case KeyCode.Enter or KeyCode.NumpadEnter or KeyCode.Space when visible && current is not null && current.IsInteractable():
                if (Held.TryAdd(key, current.sceneObject)) Pointers.PressByKey(current.sceneObject, down: true);
                return true;
            default: return false;
        }
    }

    internal static void KeyUp(KeyCode key)
    {
        if (Held.Remove(key, out SceneObject? pressed) && pressed.IsAlive()) Pointers.PressByKey(pressed, down: false);
    }

    internal static bool IsTyping => current.IsAlive() && current is InputField { isActiveAndEnabled: true };

    private static Selectable? Shortcut(KeyCode key)
    {
        foreach (Selectable control in Reachable) if (control.shortcut == key || control.otherShortcut == key) return control;
        return null;
    }

    private static bool Step(Vector2 way)
    {
        if (current is not null && current.TakeStep(way)) return true;
        if (Reachable.Count == 0) return false;
        if (current is null || !visible) { Set(current ?? First(), show: true); return true; }
        Vector2 from = Pointers.CenterOf(current.sceneObject);
        Selectable? best = null;
        float least = float.MaxValue;
        foreach (Selectable control in Reachable)
        {
            if (control == current) continue;
            Vector2 to = Pointers.CenterOf(control.sceneObject) - from;
            float along = Vector2.Dot(to, way), aside = MathF.Abs(to.X * way.Y - to.Y * way.X);
            // Sideways distance counts double, so that a column is followed before it is left.
            if (along > 1 && along + aside * 2 < least) (best, least) = (control, along + aside * 2);
        }
        if (best is not null) Set(best, show: true);
        return true;
    }

    private static void Next(int by)
    {
        if (Reachable.Count == 0) return;
        Reachable.Sort(static (a, b) => ReadingOrder(a).CompareTo(ReadingOrder(b)));
        int place = current is null ? -1 : Reachable.IndexOf(current);
        Set(place < 0 ? First() : Reachable[(place + by + Reachable.Count) % Reachable.Count], show: true);
    }

    private static Selectable First() => Reachable.Find(static c => c.shortcut == KeyCode.Enter) ?? Reachable.MinBy(ReadingOrder)!;
    private static (int Row, float X) ReadingOrder(Selectable control)
    {
        Vector2 center = Pointers.CenterOf(control.sceneObject);
        return ((int)(-center.Y / Screen.height * 40), center.X);
    }

    /// <summary>Controls from the topmost down to the first element that covers the whole picture.</summary>
    private static void FindReachable()
    {
        Reachable.Clear();
        for (int c = Canvas.Shown.Count - 1; c >= 0; c--)
        {
            List<Graphic> graphics = Canvas.Shown[c].Graphics;
            for (int i = graphics.Count - 1; i >= 0; i--)
            {
                Graphic graphic = graphics[i];
                if (!graphic.raycastTarget || !graphic.isActiveAndEnabled) continue;
                if (graphic.GetComponentInParent<Selectable>() is { takesFocus: true } control && control.IsInteractable() && !Reachable.Contains(control))
                    Reachable.Add(control);
                if (graphic.rectTransform.ContainsScreenPoint(Vector2.One) && graphic.rectTransform.ContainsScreenPoint(Screen.size - Vector2.One)
                    && Pointers.Reaches(graphic.transform, Vector2.One)) return;
            }
        }
    }

    internal static void Reset() { (current, visible) = (null, false); Reachable.Clear(); Held.Clear(); }
}
