using System.Numerics;

namespace Tolerance.Engine.UI;

public enum ControlState { Normal, Hover, Pressed, Disabled }

/// <summary>Gives a kind of control its face in each state. Many controls share one.</summary>
public abstract class ControlLook : IAsset
{
    private const float HoverSeconds = 0.08f, PressSeconds = 0.05f, ReleaseSeconds = 0.1f, PressedScale = 0.97f;

    public abstract void Show(Selectable control, ControlState state, bool focused, bool instantly);

    /// <summary>Brings a plate to the colours of its state. While it is held down it is a little smaller, with all that stands on it.</summary>
    protected static void Blend(Selectable control, Plate plate, Color fill, Color edge, bool instantly)
    {
        bool pressed = control.state == ControlState.Pressed;
        var size = new Vector3(pressed ? PressedScale : 1, pressed ? PressedScale : 1, 1);
        if (instantly || !control.isActiveAndEnabled)
        {
            Tween.Kill(plate);
            Tween.Kill(plate.transform, "scale");
            (plate.color, plate.edge, plate.transform.localScale) = (fill, edge, size);
            return;
        }
        float seconds = pressed ? PressSeconds : HoverSeconds;
        Tweens.To(() => plate.color, c => plate.color = c, fill, seconds, plate, "fill");
        Tweens.To(() => plate.edge, c => plate.edge = c, edge, seconds, plate, "edge");
        if (plate.transform.localScale.X != size.X) plate.transform.TweenScale(size, pressed ? PressSeconds : ReleaseSeconds);
    }
}

/// <summary>Something the player can operate with pointer and keyboard.</summary>
public abstract class Selectable : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp
{
    private bool interactable_ = true, marked_;
    private ControlLook? look_;
    [NotCloned] private bool hovered, pressed, focused;

    /// <summary>Whether the keyboard can come here.</summary>
    public bool takesFocus = true;
    /// <summary>A key that presses this control wherever the keyboard is, as long as the control can be reached.</summary>
    public KeyCode shortcut, otherShortcut;
    /// <summary>What belongs to the control and shows its state: its plate, then labels and icons.</summary>
    public Plate? plate;
    public Graphic[] content = [];
    /// <summary>The content's own colours while the control is greyed out.</summary>
    internal Color[]? restingColors;

    public bool interactable { get => interactable_; set { if (interactable_ == value) return; interactable_ = value; Refresh(instantly: true); } }
    /// <summary>What it does is under way, or switched on.</summary>
    public bool marked { get => marked_; set { if (marked_ == value) return; marked_ = value; Refresh(instantly: true); } }
    public ControlLook? look { get => look_; set { look_ = value; Refresh(instantly: true); } }
    public ControlState state => !interactable_ ? ControlState.Disabled : pressed ? ControlState.Pressed : hovered ? ControlState.Hover : ControlState.Normal;

    /// <summary>Switched on, and so are the groups it belongs to.</summary>
    public bool IsInteractable()
    {
        if (!interactable_ || !isActiveAndEnabled) return false;
        for (Transform? t = transform; t is not null; t = t.parent)
            if (t.GetComponent<CanvasGroup>() is { enabled: true, interactable: false }) return false;
        return true;
    }

    public virtual void OnPointerEnter(PointerEvent e) { hovered = !Input.touching; Refresh(); }
    public virtual void OnPointerExit(PointerEvent e) { hovered = false; Refresh(); }
    public virtual void OnPointerDown(PointerEvent e)
    {
        if (!IsInteractable()) return;
        pressed = true;
        if (e.pointerId >= 0) Focus.Set(this);
        Refresh();
    }
    public virtual void OnPointerUp(PointerEvent e) { pressed = false; Refresh(); }

    /// <summary>An arrow key while the keyboard is here.</summary>
    /// <returns>Whether it changed something; otherwise it leads on to the next control.</returns>
    internal virtual bool TakeStep(Vector2 way) => false;

    internal virtual void FocusChanged(bool now) { focused = now; Refresh(instantly: true); }

    protected override void OnEnable() => Refresh(instantly: true);
    protected override void OnDisable() { hovered = pressed = false; Refresh(instantly: true); }

    protected void Refresh(bool instantly = false) => look_?.Show(this, state, focused && Focus.visible && Focus.current == this, instantly);
}
