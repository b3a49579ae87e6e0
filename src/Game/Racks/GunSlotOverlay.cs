/*
 * Lays a UI rect over one rack slot as the camera sees it, and passes drags on it to the dragged
 * and dropped callbacks. Follow links overlay, slot and delete button, or hides the overlay when
 * given null; LateUpdate then keeps the rect on the slot.
 */
using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>The UI overlay of one rack slot. Tracks the slot's screen rect and handles clicks, keyboard focus and drags.</summary>
public sealed class GunSlotOverlay : Component, IBeginDrag, IDrag, IEndDrag
{
    /// <summary>
    /// Half the slot less a margin of 1.5 cm on each side: 0.6775 by 0.195 m, applied along the
    /// world's X and Y axes.
    /// </summary>
    private static readonly Vector3 Half = new(GunRackSlot.Size / 2 - new Vector2(0.015f), 0);

    /// <summary>Covers the whole slot.</summary>
    public Button button = null!;
    public DeleteGunRack deleteGunRack = null!;
    public SceneObject moveGunRack = null!, saveSlot = null!, highlightGunRack = null!;
    public Text nameText = null!;

    public Action<GunRackSlot>? dragged, dropped;
    public GunRackSlot? slot { get; private set; }
    private Camera? view;

    public void Follow(GunRackSlot? slot, Camera? view)
    {
        // Unlinks first, so that following the same slot again does not leave its overlay null.
        if (this.slot is { } before) before.overlay = null;
        (this.slot, this.view, deleteGunRack.gunSlotRef) = (slot, view, slot);
        if (slot is not null) slot.overlay = this;
        sceneObject.SetActive(slot is not null);
        UpdateRect();
    }

    /// <summary>Hovered or focused.</summary>
    public bool isHovered => button.interactable && (button.state is ControlState.Hover or ControlState.Pressed || Focus.visible && Focus.current == button);

    public bool Contains(Vector2 pointer) => isActiveAndEnabled && ((RectTransform)transform).ContainsScreenPoint(pointer);

    public void OnBeginDrag(PointerEvent e) { if (slot.IsAlive() && button.IsInteractable()) dragged?.Invoke(slot); }
    public void OnDrag(PointerEvent e) { }
    /// <summary>
    /// Not tied to the button as the start is, so a drag still ends if the button is disabled
    /// meanwhile.
    /// </summary>
    public void OnEndDrag(PointerEvent e) { if (slot.IsAlive()) dropped?.Invoke(slot); }

    protected override void LateUpdate() => UpdateRect();

    private void UpdateRect()
    {
        if (!slot.IsAlive() || !view.IsAlive()) return;
        Vector3 middle = slot.transform.position, low = view.WorldToViewport(middle - Half), high = view.WorldToViewport(middle + Half);
        var rect = (RectTransform)transform;
        (rect.anchorMin, rect.anchorMax, rect.offsetMin, rect.offsetMax) = (new(low.X, low.Y), new(high.X, high.Y), Vector2.Zero, Vector2.Zero);
    }
}

/// <summary>A slot's delete button.</summary>
public sealed class DeleteGunRack : Component
{
    public Button button = null!;
    public GunRackSlot? gunSlotRef;

    /// <summary>
    /// Reads the slot at the click, not here, so the button keeps up with later calls of Follow.
    /// </summary>
    protected override void Start() => button.onClick.AddListener(() => GunRackManager.instance.AskToDelete(gunSlotRef!));
}
