using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>The UI overlay of one rack slot. Tracks the slot's screen rect and handles clicks, keyboard focus and drags.</summary>
public sealed class GunSlotOverlay : Component, IBeginDrag, IDrag, IEndDrag
{
    private static readonly Vector3 Half = new(GunRackSlot.Size / 2 - new Vector2(0.015f), 0);

    /// <summary>Covers the whole slot.</summary>
    public Button button = null!;
    public Button deleteGunRack = null!;
    public SceneObject moveGunRack = null!, saveSlot = null!, highlightGunRack = null!;
    public Text nameText = null!;

    /// <summary>Show the highlight: the slot's gun is chosen, or the pointer was last on it.</summary>
    public bool chosen, marked;
    public Action<GunRackSlot>? dragged, dropped;
    private GunRackSlot? slot;
    private Camera? view;

    public void Follow(GunRackSlot? slot, Camera? view)
    {
        (this.slot, this.view) = (slot, view);
        sceneObject.SetActive(slot is not null);
        UpdateRect();
    }

    /// <summary>Hovered or focused.</summary>
    public bool isHovered => button.interactable && (button.state is ControlState.Hover or ControlState.Pressed || Focus.visible && Focus.current == button);

    public bool Contains(Vector2 pointer) => isActiveAndEnabled && ((RectTransform)transform).ContainsScreenPoint(pointer);

    public void OnBeginDrag(PointerEvent e) { if (slot.IsAlive() && button.IsInteractable()) dragged?.Invoke(slot); }
    public void OnDrag(PointerEvent e) { }
    public void OnEndDrag(PointerEvent e) { if (slot.IsAlive()) dropped?.Invoke(slot); }

    protected override void LateUpdate()
    {
        highlightGunRack.SetActive(chosen || marked);
        UpdateRect();
    }

    private void UpdateRect()
    {
        if (!slot.IsAlive() || !view.IsAlive()) return;
        Vector3 middle = slot.transform.position, low = view.WorldToViewport(middle - Half), high = view.WorldToViewport(middle + Half);
        var rect = (RectTransform)transform;
        (rect.anchorMin, rect.anchorMax, rect.offsetMin, rect.offsetMax) = (new(low.X, low.Y), new(high.X, high.Y), Vector2.Zero, Vector2.Zero);
    }
}
