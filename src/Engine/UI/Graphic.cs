namespace Tolerance.Engine.UI;

/// <summary>The base of all visible UI elements.</summary>
public abstract class Graphic : Component
{
    private Color color_ = Color.white;
    [NotCloned] private Canvas? canvas_;
    [NotCloned] internal int seenTransform, seenShape, seenMaterial;

    /// <summary>Whether the element receives and blocks pointer events.</summary>
    public bool raycastTarget = true;

    /// <summary>Null for the default material.</summary>
    public GraphicMaterial? material;

    public Color color { get => color_; set { if (color_ == value) return; color_ = value; SetDirty(); } }
    public float alpha { get => color_.a; set => color = color_.WithAlpha(value); }
    public RectTransform rectTransform => transform as RectTransform ?? sceneObject.AddComponent<RectTransform>();
    public Canvas? canvas => canvas_.IsAlive() ? canvas_ : canvas_ = GetComponentInParent<Canvas>(includeInactive: true);

    /// <summary>Makes the canvas rebuild its draw list.</summary>
    public void SetDirty() { if (isActiveAndEnabled) canvas?.SetDirty(); }

    protected override void OnEnable() { canvas_ = null; canvas?.SetTreeDirty(); }
    protected override void OnDisable() { canvas?.SetTreeDirty(); canvas_ = null; }

    protected internal abstract void Draw(UIPainter painter);
    internal void EnterCanvas(Canvas owner) => canvas_ = owner;
}

/// <summary>Sets the alpha, interactability and pointer blocking of a whole subtree.</summary>
public sealed class CanvasGroup : Component
{
    private float alpha_ = 1;
    private bool interactable_ = true;

    public bool blocksRaycasts = true;
    public float alpha { get => alpha_; set { if (alpha_ == value) return; alpha_ = value; Changed(); } }
    public bool interactable { get => interactable_; set { if (interactable_ == value) return; interactable_ = value; Changed(); } }

    protected override void OnEnable() => Changed();
    protected override void OnDisable() => Changed();
    private void Changed() => GetComponentInParent<Canvas>(includeInactive: true)?.SetDirty();
}

/// <summary>Clips its descendants to its rectangle.</summary>
public sealed class RectMask : Component
{
    /// <summary>Widens the clip rectangle during keyboard navigation, so that the focus outline fits.</summary>
    public float focusMargin;

    protected override void OnEnable() => GetComponentInParent<Canvas>(includeInactive: true)?.SetDirty();
    protected override void OnDisable() => GetComponentInParent<Canvas>(includeInactive: true)?.SetDirty();
}
