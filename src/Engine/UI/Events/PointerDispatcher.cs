/*
 * Turns pointer positions and key presses into calls to the handler interfaces of UI components.
 * HitTest finds the topmost graphic at a point, FindHandler climbs from it to the nearest object
 * that handles the event, and Send calls the handlers there. What Down finds is kept in the
 * pointer's PointerEvent, so that Move, Up and Cancel deal with the elements that took the press.
 * Focus sends key presses through PressByKey and relies on the same reach tests.
 */
using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>
/// Dispatches mouse and touch events to the UI, in the order down, begin drag, drag, up, click, end drag. A drag handled by another element than the press,
/// such as a list around a button, cancels the click.
/// </summary>
public static class PointerDispatcher
{
    /// <summary>How far a pointer must move to start a drag, in canvas units at the reference resolution.</summary>
    private const float DragThreshold = 12;

    private static readonly List<PointerEvent> Active = [];

    public static bool IsOverUI(Vector2 position) => HitTest(position) is not null;

    /// <returns>Whether the UI consumed the press.</returns>
    internal static bool Down(int id, Vector2 position)
    {
        PointerEvent e = GetPointer(id, position);
        // A second press without a release first ends the old one, so its element still gets its
        // up and end drag before the fields below are overwritten.
        if (e.isDown) Up(id, position);
        Hover(e, HitTest(position));
        e.isDown = true;
        e.dragging = e.cancelled = false;
        e.mayClick = true;
        e.pressPosition = position;
        e.delta = Vector2.Zero;
        e.clicked = FindHandler<IPointerClick>(e.target);
        // The searches can end at different objects: for a button in a list, the click goes to the
        // button and the drag to the list. Without a down handler the click handler stands in, so
        // that Move can tell whether the drag belongs to the pressed element.
        e.pressed = FindHandler<IPointerDown>(e.target) ?? e.clicked;
        e.dragged = FindHandler<IDrag>(e.target);
        Send<IPointerDown>(e.pressed, e, static (h, e) => h.OnPointerDown(e));
        return e.target is not null;
    }

    internal static void Move(int id, Vector2 position)
    {
        PointerEvent e = GetPointer(id, position);
        if (!e.isDown) { Hover(e, HitTest(position)); return; }
        if (!e.dragged.IsAlive()) return;
        if (!e.dragging)
        {
            // The threshold scales with the screen: 12 pixels at a height of 1080, 24 at 2160.
            if ((position - e.pressPosition).Length() < DragThreshold * Screen.height / 1080) return;
            e.dragging = true;
            // Release clears mayClick, so the later Up can't click. An element that handles both
            // press and drag stays pressed instead, and may still be clicked at the end.
            if (e.pressed != e.dragged) Release(e, click: false);
            Send<IBeginDrag>(e.dragged, e, static (h, e) => h.OnBeginDrag(e));
        }
        // The move that starts a drag also sends its first OnDrag. Its delta covers only the last
        // step, not the way from pressPosition.
        Send<IDrag>(e.dragged, e, static (h, e) => h.OnDrag(e));
    }

    internal static void Up(int id, Vector2 position)
    {
        PointerEvent e = GetPointer(id, position);
        if (!e.isDown) return;
        e.isDown = false;
        e.target = HitTest(position);
        // Click handlers are compared, not graphics: a press on a button's icon that is released
        // on its background still clicks.
        Release(e, click: e.mayClick && e.clicked.IsAlive() && FindHandler<IPointerClick>(e.target) == e.clicked);
        if (e.dragging) Send<IEndDrag>(e.dragged, e, static (h, e) => h.OnEndDrag(e));
        e.dragging = false;
        (e.dragged, e.clicked) = (null, null);
        // A lifted finger hovers over nothing; the mouse stays where it is.
        Hover(e, id == 0 && !Input.touching && !Input.captureMouse ? HitTest(position) : null);
    }

    /// <summary>The mouse, captured or outside the window, hovers over nothing.</summary>
    internal static void Leave()
    {
        if (Active.Find(static e => e.pointerId == 0) is { } mouse) Hover(mouse, null);
    }

    internal static bool Wheel(Vector2 position, Vector2 notches)
    {
        PointerEvent e = GetPointer(0, position);
        e.target = HitTest(position);
        e.scroll = notches;
        Send<IScroll>(FindHandler<IScroll>(e.target), e, static (h, e) => h.OnScroll(e));
        return e.target is not null;
    }

    /// <summary>Releases all pointers without clicking, as when the window loses focus.</summary>
    internal static void Cancel()
    {
        foreach (PointerEvent e in Active)
        {
            if (!e.isDown) continue;
            (e.isDown, e.cancelled) = (false, true);
            // With isDown cleared first, a later Up for this pointer returns early; with cancelled
            // set, handlers can tell this from a normal release.
            Release(e, click: false);
            if (e.dragging) Send<IEndDrag>(e.dragged, e, static (h, e) => h.OnEndDrag(e));
            e.dragging = false;
        }
    }

    /// <summary>Sends an element the pointer events for a key press or release.</summary>
    internal static void PressByKey(SceneObject target, bool down, bool click = true)
    {
        // A separate event outside Active leaves the mouse's press and hover alone. No handler is
        // searched for: only components on the target itself are called.
        var e = new PointerEvent { pointerId = -1, position = CenterOf(target), target = target };
        if (down) Send<IPointerDown>(target, e, static (h, e) => h.OnPointerDown(e));
        else
        {
            Send<IPointerUp>(target, e, static (h, e) => h.OnPointerUp(e));
            if (click) Send<IPointerClick>(target, e, static (h, e) => h.OnPointerClick(e));
        }
    }

    public static Vector2 CenterOf(SceneObject target)
    {
        Vector3 center = target.transform is RectTransform rectTransform
            ? rectTransform.TransformPoint(new(rectTransform.rect.Center, 0)) : target.transform.position;
        return new(center.X, center.Y);
    }

    /// <summary>The topmost raycast target at a point.</summary>
    public static SceneObject? HitTest(Vector2 position)
    {
        IReadOnlyList<Canvas> canvases = Canvas.Visible;
        // Later canvases and graphics count as lying on top. The first hit ends the search even if
        // nothing handles it, so a plain panel shields what is behind it.
        for (int c = canvases.Count - 1; c >= 0; c--)
        {
            List<Graphic> graphics = canvases[c].Graphics;
            for (int i = graphics.Count - 1; i >= 0; i--)
            {
                Graphic graphic = graphics[i];
                if (graphic.raycastTarget && graphic.isActiveAndEnabled && graphic.rectTransform.ContainsScreenPoint(position)
                    && Reaches(graphic.transform, position))
                    return graphic.sceneObject;
            }
        }
        return null;
    }

    /// <summary>What would react to a press at a point, if anything.</summary>
    internal static SceneObject? ControlAt(Vector2 position)
    {
        SceneObject? hit = HitTest(position);
        SceneObject? control = FindHandler<IPointerDown>(hit) ?? FindHandler<IPointerClick>(hit);
        return control?.GetComponent<Selectable>()?.IsInteractable() == false ? null : control;
    }

    /// <summary>The topmost element that covers the whole screen, such as the backdrop of a popup.</summary>
    internal static Graphic? Backdrop()
    {
        IReadOnlyList<Canvas> canvases = Canvas.Visible;
        for (int c = canvases.Count - 1; c >= 0; c--)
        {
            List<Graphic> graphics = canvases[c].Graphics;
            for (int i = graphics.Count - 1; i >= 0; i--) if (IsBackdrop(graphics[i])) return graphics[i];
        }
        return null;
    }

    /// <summary>
    /// Two opposite corners, one pixel in, stand for the whole screen: (1, 1) and (1919, 1079) at
    /// 1920 by 1080. Focus stops collecting controls at such a graphic.
    /// </summary>
    internal static bool IsBackdrop(Graphic graphic) => graphic.raycastTarget && graphic.isActiveAndEnabled
        && graphic.rectTransform.ContainsScreenPoint(Vector2.One) && graphic.rectTransform.ContainsScreenPoint(Screen.size - Vector2.One)
        && Reaches(graphic.transform, Vector2.One);

    /// <summary>Whether a press at a point would hit this element, or the control that it labels.</summary>
    internal static bool WouldPress(SceneObject element, Vector2 position)
    {
        if (HitTest(position) is not { } top) return false;
        // The second case covers a label that takes no raycasts itself: the hit is the button
        // behind it, and the label lies within that button.
        return top.transform.IsChildOf(element.transform) || FindHandler<IPointerClick>(top) is { } control && element.transform.IsChildOf(control.transform);
    }

    /// <summary>
    /// Climbs to the root, as any ancestor can rule the point out, such as the mask of a list from
    /// which a button has been scrolled away. Whether the node itself contains the point is left to
    /// the caller.
    /// </summary>
    internal static bool Reaches(Transform? node, Vector2 position)
    {
        for (; node is not null; node = node.parent)
        {
            if (node.GetComponent<CanvasGroup>() is { enabled: true, blocksRaycasts: false }) return false;
            if (node.GetComponent<RectMask>() is { enabled: true } && !((RectTransform)node).ContainsScreenPoint(position)) return false;
        }
        return true;
    }

    /// <summary>
    /// Call this once per event: delta is measured from the previous call, so a second call at the
    /// same position makes it zero.
    /// </summary>
    private static PointerEvent GetPointer(int id, Vector2 position)
    {
        PointerEvent? e = null;
        for (int i = 0; i < Active.Count; i++) if (Active[i].pointerId == id) e = Active[i];
        if (e is null) Active.Add(e = new PointerEvent { pointerId = id, position = position });
        e.delta = position - e.position;
        e.position = position;
        return e;
    }

    private static void Release(PointerEvent e, bool click)
    {
        Send<IPointerUp>(e.pressed, e, static (h, e) => h.OnPointerUp(e));
        if (click) Send<IPointerClick>(e.clicked, e, static (h, e) => h.OnPointerClick(e));
        // Keeps Up from sending a second OnPointerUp after a drag has already released the
        // element.
        e.pressed = null;
        e.mayClick = false;
    }

    private static void Hover(PointerEvent e, SceneObject? target)
    {
        e.target = target;
        SceneObject? hovered = FindHandler<IPointerEnter>(target);
        // Moving between parts of one control changes the target but not the handler, so no exit
        // and enter are sent.
        if (hovered == e.hovered) return;
        Send<IPointerExit>(e.hovered, e, static (h, e) => h.OnPointerExit(e));
        e.hovered = hovered;
        Send<IPointerEnter>(hovered, e, static (h, e) => h.OnPointerEnter(e));
    }

    private static SceneObject? FindHandler<T>(SceneObject? from) where T : class
    {
        for (Transform? t = from?.transform; t is not null; t = t.parent)
            for (int i = 0; i < t.sceneObject.Components.Count; i++)
                if (t.sceneObject.Components[i] is T && t.sceneObject.Components[i].enabled && t.sceneObject.Components[i].IsAlive()) return t.sceneObject;
        return null;
    }

    /// <summary>
    /// Used as a stack for nested events: if an outer Send holds entries 0 to 2, one caused by its
    /// handler adds from 3 on and removes them before it returns.
    /// </summary>
    private static readonly List<Component> receivers = [];
    private static void Send<T>(SceneObject? to, PointerEvent e, Action<T, PointerEvent> call) where T : class
    {
        if (!to.IsAlive()) return;
        // A handler may change the components, and may cause further events.
        int first = receivers.Count;
        receivers.AddRange(to.Components);
        for (int i = first, end = receivers.Count; i < end; i++)
            if (receivers[i] is T handler && receivers[i].enabled && receivers[i].IsAlive())
                try { call(handler, e); }
                catch (Exception x) { Log.Error($"{handler.GetType().Name} on \"{to.name}\" failed at a pointer event: {x}"); }
        receivers.RemoveRange(first, receivers.Count - first);
    }

    /// <summary>
    /// Unlike Cancel, this sends no up, end drag or exit.
    /// </summary>
    internal static void Reset() { Active.Clear(); receivers.Clear(); }
}
