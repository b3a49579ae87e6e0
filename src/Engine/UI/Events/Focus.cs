using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>
/// Keyboard focus and navigation. Arrows move to the nearest control in their direction, Tab to the next, and Enter presses it. A page or popup that opens
/// takes the focus, and gives it back when it closes. Controls can have shortcuts, such as Escape for back. Anything under a full-screen element is
/// unreachable. While the mouse is captured there is no focus: only shortcuts work, and all other keys go to the game.
/// </summary>
public static class Focus
{
    private static readonly List<Selectable> Reachable = [], WithShortcut = [];
    private static readonly Dictionary<KeyCode, SceneObject> Held = [];
    /// <summary>Controls that had the focus until another page or popup took it, the latest last.</summary>
    private static readonly List<Selectable> Left = [];
    /// <summary>Whether the focused control is on screen and uncovered. It may be disabled.</summary>
    private static bool currentIsShown;
    /// <summary>From how many controls the focus was chosen as a page opened. 0 once the player has pressed a key.</summary>
    private static int choices;

    public static Selectable? current { get; private set; }
    /// <summary>Whether the focus outline is shown; only during keyboard navigation.</summary>
    public static bool visible { get; private set; }

    public static void Set(Selectable? control, bool show = false)
    {
        if (control is not null && !control.IsInteractable()) return;
        choices = 0;
        Selectable? before = current;
        bool shown = visible;
        (current, visible) = (control, show);
        if (before == control && shown == show) return;
        if (before.IsAlive()) before.FocusChanged(false);
        if (control is null) return;
        control.FocusChanged(true);
        if (show) control.GetComponentInParent<ScrollRect>()?.ScrollIntoView((RectTransform)control.transform);
    }

    /// <summary>Whether a control is visible, enabled and not covered by a popup.</summary>
    public static bool CanReach(Selectable control)
    {
        FindReachable();
        return Reachable.Contains(control);
    }

    internal static void PointerMoved() { if (visible) Set(current.IsAlive() ? current : null, show: false); }

    /// <returns>Whether the UI consumed the key.</returns>
    internal static bool KeyDown(KeyCode key, bool repeats)
    {
        Update();
        choices = 0;
        if (current is InputField field && field.HandleKey(key)) return true;
        if (TargetOf(key) is { } target)
        {
            if (!repeats && Held.TryAdd(key, target.sceneObject)) PointerDispatcher.PressByKey(target.sceneObject, down: true);
            return true;
        }
        if (Input.captureMouse) return false;
        switch (key)
        {
            case KeyCode.Tab: Next(Input.GetKey(KeyCode.LeftShift) || Input.GetKey(KeyCode.RightShift) ? -1 : 1); return current is not null;
            case KeyCode.LeftArrow: return Step(-Vector2.UnitX);
            case KeyCode.RightArrow: return Step(Vector2.UnitX);
            case KeyCode.UpArrow: return Step(Vector2.UnitY);
            case KeyCode.DownArrow: return Step(-Vector2.UnitY);
            case KeyCode.Enter or KeyCode.NumpadEnter: return Show();
            default: return false;
        }
    }

    /// <summary>Moves the focus on if its control has been hidden or covered.</summary>
    internal static void Update()
    {
        FindReachable();
        if (Input.captureMouse)
        {
            if (!IsTyping) Set(null);
            return;
        }
        // A page may come up in parts: until the player presses a key, its first control is chosen anew with each part.
        bool isIncomplete = currentIsShown && choices > 0 && choices != Reachable.Count;
        if (currentIsShown && !isIncomplete || Reachable.Count == 0 || current is null && !visible) return;
        UISystem.LayOut();
        int last = isIncomplete ? -1 : Left.FindLastIndex(Reachable.Contains);
        Selectable next = last < 0 ? First() : Left[last];
        if (last >= 0) Left.RemoveRange(last, Left.Count - last);
        else if (!isIncomplete && current.IsAlive() && current.isActiveAndEnabled && !current.costly) Left.Add(current);
        Set(next, visible);
        choices = last < 0 ? Reachable.Count : 0;
    }

    /// <summary>A control that is shown anew doesn't get the focus back.</summary>
    internal static void Forget(Selectable hidden) => Left.Remove(hidden);

    internal static void KeyUp(KeyCode key, bool click)
    {
        if (Held.Remove(key, out SceneObject? pressed) && pressed.IsAlive()) PointerDispatcher.PressByKey(pressed, down: false, click);
    }

    /// <summary>The control that a key would press now.</summary>
    internal static Selectable? TargetOf(KeyCode key)
    {
        FindReachable();
        Selectable? focused = visible && !Input.captureMouse && current is not null && Reachable.Contains(current) ? current : null;
        // In a field, Enter ends typing and goes on to the main control.
        if (key is KeyCode.Enter or KeyCode.NumpadEnter) return (focused is InputField ? null : focused) ?? Shortcut(key) ?? Shortcut(KeyCode.Enter);
        return Shortcut(key) ?? (key == KeyCode.Space ? focused : null);
    }

    internal static bool IsTyping => current.IsAlive() && current is InputField { isActiveAndEnabled: true };

    private static Selectable? Shortcut(KeyCode key)
    {
        foreach (Selectable control in WithShortcut) if (control.shortcut == key || control.altShortcut == key) return control;
        return null;
    }

    /// <returns>Whether the focus was hidden and is shown now.</returns>
    private static bool Show()
    {
        if (Reachable.Count == 0 || current is not null && visible) return false;
        Set(current ?? First(), show: true);
        return true;
    }

    private static bool Step(Vector2 direction)
    {
        if (current is not null && current.HandleArrowKey(direction) || Show()) return true;
        if (current is null) return false;
        // A list is followed to its end before it is left.
        Selectable? next = ListOf(current) is { } list ? Nearest(direction, list) : null;
        if ((next ?? Nearest(direction, null)) is { } best) Set(best, show: true);
        return true;
    }

    private static Selectable? Nearest(Vector2 direction, ScrollRect? list)
    {
        Vector2 from = PointerDispatcher.CenterOf(current!.sceneObject), half = ((RectTransform)current.transform).rect.Size * current.transform.lossyScale.Y / 2;
        (float length, float width) = direction.X != 0 ? (half.X, half.Y) : (half.Y, half.X);
        Selectable? best = null;
        float minCost = float.MaxValue;
        foreach (Selectable control in Reachable)
        {
            Vector2 at = PointerDispatcher.CenterOf(control.sceneObject), to = at - from;
            if (control == current || (list is null ? !PointerDispatcher.Reaches(control.transform, at) : ListOf(control) != list)) continue;
            float along = Vector2.Dot(to, direction), sideways = MathF.Abs(to.X * direction.Y - to.Y * direction.X);
            if (along < length && sideways > width) continue; // beside the control, not beyond it
            // Sideways distance counts double, so that a column is followed before it is left.
            if (along > 1 && along + sideways * 2 < minCost) (best, minCost) = (control, along + sideways * 2);
        }
        return best;
    }

    private static void Next(int by)
    {
        if (Reachable.Count == 0) return;
        if (current is null || !Reachable.Contains(current)) { Set(First(), show: true); return; }
        Reachable.Sort(static (a, b) => ReadingOrder(a).CompareTo(ReadingOrder(b)));
        Set(Reachable[(Reachable.IndexOf(current) + by + Reachable.Count) % Reachable.Count], show: true);
    }

    /// <summary>
    /// The main control, or else the page's first one, but not a costly one, its back or close icon, nor anything on a canvas above the page. A popup's first
    /// button is its harmless answer.
    /// </summary>
    private static Selectable First()
    {
        if (Reachable.Find(static c => c.shortcut == KeyCode.Enter) is { } main) return main;
        Selectable? exit = Shortcut(KeyCode.Escape);
        Canvas? page = (exit ?? Reachable[^1]).GetComponentInParent<Canvas>(); // without a way out, the lowest canvas
        if (page?.focusStart is { } start && Reachable.Contains(start)) return start;
        bool isIcon = exit?.GetComponentInChildren<Text>() is null;
        Selectable? first = Reachable.Where(control => control.GetComponentInParent<Canvas>() == page
            && control is not InputField && !control.costly && !(isIcon && control == exit)).MinBy(ReadingOrder);
        // Of a row of tabs, the open one.
        if (first is Toggle { group: { } tabs }) first = Reachable.Find(control => control is Toggle { isOn: true } tab && tab.group == tabs) ?? first;
        return first ?? exit ?? Reachable[^1];
    }

    /// <summary>By rows, then from left to right. A list's items follow one another, wherever it has been scrolled to.</summary>
    private static (int Row, float X, int RowInList, float XInList) ReadingOrder(Selectable control)
    {
        Vector2 center = PointerDispatcher.CenterOf(control.sceneObject);
        if (ListOf(control) is not { viewport: { } window, content: { } content }) return (RowOf(center.Y), center.X, 0, 0);
        Vector3 list = window.TransformPoint(new(window.rect.Min.X, window.rect.Max.Y, 0)), start = content.TransformPoint(default);
        return (RowOf(list.Y), list.X, RowOf(center.Y - start.Y), center.X - start.X);

        static int RowOf(float y) => (int)MathF.Round(-y / Screen.height * 40);
    }

    private static ScrollRect? ListOf(Selectable control) =>
        control.GetComponentInParent<ScrollRect>() is { content: { } content } list && control.transform.IsChildOf(content) ? list : null;

    /// <summary>Collects controls from the top down to the first element that covers the whole screen.</summary>
    private static void FindReachable()
    {
        Reachable.Clear();
        WithShortcut.Clear();
        currentIsShown = false;
        for (int c = Canvas.Visible.Count - 1; c >= 0; c--)
        {
            List<Graphic> graphics = Canvas.Visible[c].Graphics;
            for (int i = graphics.Count - 1; i >= 0; i--)
            {
                Graphic graphic = graphics[i];
                if (!graphic.raycastTarget || !graphic.isActiveAndEnabled) continue;
                if (graphic.GetComponentInParent<Selectable>() is { } control)
                {
                    currentIsShown |= control == current && control.isActiveAndEnabled;
                    if (control.IsInteractable())
                    {
                        if (control.takesFocus && !Reachable.Contains(control)) Reachable.Add(control);
                        if (control.shortcut != KeyCode.None || control.altShortcut != KeyCode.None) WithShortcut.Add(control);
                    }
                }
                if (PointerDispatcher.IsBackdrop(graphic)) return;
            }
        }
    }

    internal static void Reset()
    {
        (current, visible, choices) = (null, false, 0);
        Reachable.Clear(); WithShortcut.Clear(); Held.Clear(); Left.Clear();
    }
}
