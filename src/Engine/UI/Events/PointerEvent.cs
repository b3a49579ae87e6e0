using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>The state of a mouse or touch pointer. Positions are window pixels, y up.</summary>
public sealed class PointerEvent
{
    /// <summary>0 is the first finger and the left mouse button.</summary>
    public int pointerId { get; internal set; }
    public Vector2 position { get; internal set; }
    public Vector2 delta { get; internal set; }
    public Vector2 pressPosition { get; internal set; }
    /// <summary>Notches of the wheel, y up.</summary>
    public Vector2 scroll { get; internal set; }
    public bool dragging { get; internal set; }
    /// <summary>The window has lost the focus: the player hasn't let go.</summary>
    public bool cancelled { get; internal set; }
    /// <summary>The topmost element under the pointer.</summary>
    public SceneObject? target { get; internal set; }

    internal SceneObject? pressed, clicked, dragged, hovered;
    internal bool isDown, mayClick;
}

// An event goes to the element under the pointer, or bubbles up to the nearest ancestor that handles it.
public interface IPointerEnter { void OnPointerEnter(PointerEvent e); }
public interface IPointerExit { void OnPointerExit(PointerEvent e); }
public interface IPointerDown { void OnPointerDown(PointerEvent e); }
public interface IPointerUp { void OnPointerUp(PointerEvent e); }
public interface IPointerClick { void OnPointerClick(PointerEvent e); }
public interface IBeginDrag { void OnBeginDrag(PointerEvent e); }
public interface IDrag { void OnDrag(PointerEvent e); }
public interface IEndDrag { void OnEndDrag(PointerEvent e); }
public interface IScroll { void OnScroll(PointerEvent e); }
