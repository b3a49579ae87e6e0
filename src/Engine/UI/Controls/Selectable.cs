using System.Numerics;

namespace Tolerance.Engine.UI;

public enum ControlState { Normal, Hover, Pressed, Disabled }

/// <summary>Sets a control's appearance for each state. Shared between controls.</summary>
public abstract class ControlSkin : IAsset
{
    private const float HoverSeconds = 0.08f, PressSeconds = 0.05f, ReleaseSeconds = 0.1f, PressedScale = 0.97f;

    public abstract void Show(Selectable control, ControlState state, bool focused, bool instantly);

    /// <summary>Tweens a plate to its state's colours. While pressed it shrinks slightly, along with its children.</summary>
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

/// <summary>The base of all controls that respond to pointer and keyboard.</summary>
public abstract class Selectable : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp
{
    private bool interactable_ = true, highlighted_;
    private ControlSkin? skin_;
    [NotCloned] private bool hovered, pressed, focused;

    /// <summary>Whether keyboard navigation can focus it.</summary>
    public bool takesFocus = true;
    /// <summary>Whether a press costs something. The focus never comes here by itself, so that one Enter too many costs nothing.</summary>
    public bool costly;
    /// <summary>Keys that press this control regardless of focus, as long as it is reachable.</summary>
    public KeyCode shortcut, altShortcut;
    /// <summary>The graphics that show its state: the background plate, then labels and icons.</summary>
    public Plate? plate;
    public Graphic[] content = [];
    /// <summary>The content's own colours while the control is greyed out.</summary>
    internal Color[]? restingColors;

    public bool interactable { get => interactable_; set { if (interactable_ == value) return; interactable_ = value; Refresh(instantly: true); } }
    /// <summary>Highlights the control while its action is active or in progress.</summary>
    public bool highlighted { get => highlighted_; set { if (highlighted_ == value) return; highlighted_ = value; Refresh(instantly: true); } }
    public ControlSkin? skin { get => skin_; set { skin_ = value; Refresh(instantly: true); } }
    public ControlState state => !interactable_ ? ControlState.Disabled : pressed ? ControlState.Pressed : hovered ? ControlState.Hover : ControlState.Normal;

    /// <summary>Whether it is enabled and interactable, and all canvas groups above it are too.</summary>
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

    /// <summary>Handles an arrow key while focused.</summary>
    /// <returns>Whether the key was consumed; otherwise it moves the focus.</returns>
    internal virtual bool HandleArrowKey(Vector2 direction) => false;

    internal virtual void FocusChanged(bool now) { focused = now; Refresh(instantly: true); }

    protected override void OnEnable() => Refresh(instantly: true);
    protected override void OnDisable() { hovered = pressed = false; Focus.Forget(this); Refresh(instantly: true); }

    protected void Refresh(bool instantly = false) => skin_?.Show(this, state, focused && Focus.visible && Focus.current == this, instantly);
}
