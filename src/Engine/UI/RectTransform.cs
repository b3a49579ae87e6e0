using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>
/// The transform of a UI element: a rectangle anchored in its parent's, y up. Anchors 0 and 1 are the parent's left or lower and right or upper edge; where
/// they differ, the rectangle stretches with the parent.
/// </summary>
public sealed class RectTransform : Transform
{
    private static readonly Vector2 Half = new(0.5f);
    private Vector2 anchorMin_ = Half, anchorMax_ = Half, pivot_ = Half, sizeDelta_ = new(100);
    /// <summary>The point in the parent from which the anchored position is measured.</summary>
    private Vector2 reference;
    private Vector2 size_ = new(100);

    /// <summary>Incremented when any element is reparented or reordered.</summary>
    internal static int TreeVersion { get; private set; }
    /// <summary>Incremented when the size or pivot changes.</summary>
    internal int ShapeVersion { get; private set; }

    public Vector2 anchorMin { get => anchorMin_; set { if (anchorMin_ == value) return; anchorMin_ = value; Recalculate(); } }
    public Vector2 anchorMax { get => anchorMax_; set { if (anchorMax_ == value) return; anchorMax_ = value; Recalculate(); } }
    public Vector2 pivot { get => pivot_; set { if (pivot_ == value) return; pivot_ = value; ShapeVersion++; Recalculate(); RecalculateChildren(); } }
    /// <summary>The size minus the distance between the anchors.</summary>
    public Vector2 sizeDelta { get => sizeDelta_; set { if (sizeDelta_ == value) return; sizeDelta_ = value; Recalculate(); } }

    public Vector2 anchoredPosition
    {
        get => new Vector2(localPosition.X, localPosition.Y) - reference;
        set => localPosition = new(value + reference, localPosition.Z);
    }

    /// <summary>From the lower left anchor to the rectangle's lower left corner.</summary>
    public Vector2 offsetMin
    {
        get => anchoredPosition - sizeDelta_ * pivot_;
        set => SetOffsets(value, offsetMax);
    }
    public Vector2 offsetMax
    {
        get => anchoredPosition + sizeDelta_ * (Vector2.One - pivot_);
        set => SetOffsets(offsetMin, value);
    }

    /// <summary>The rectangle around the pivot, in the element's own space.</summary>
    public Rect rect => new(-size_ * pivot_, size_);
    public Vector2 size => size_;
    public float width => size_.X;
    public float height => size_.Y;

    /// <summary>Creates a UI element.</summary>
    public static RectTransform Make(string name, Transform? parent = null) => new SceneObject(name, parent).AddComponent<RectTransform>();

    /// <summary>Sets the actual size, regardless of the anchors.</summary>
    public void SetSize(Vector2 size) => sizeDelta = size - (anchorMax_ - anchorMin_) * ParentSize;
    public void SetWidth(float width) => SetSize(new(width, size_.Y));
    public void SetHeight(float height) => SetSize(new(size_.X, height));

    /// <summary>Fills the parent, less the given margins.</summary>
    public RectTransform Stretch(float left = 0, float top = 0, float right = 0, float bottom = 0)
    {
        (anchorMin_, anchorMax_) = (Vector2.Zero, Vector2.One);
        SetOffsets(new(left, bottom), new(-right, -top));
        return this;
    }

    /// <summary>Anchors the pivot to a point of the parent (0 to 1, y up), with an offset and a size.</summary>
    public RectTransform Anchor(Vector2 point, Vector2 pivot, Vector2 at, Vector2 size)
    {
        (anchorMin_, anchorMax_, this.pivot, sizeDelta_) = (point, point, pivot, size);
        Recalculate();
        anchoredPosition = at;
        return this;
    }

    /// <summary>Lower left, upper left, upper right, lower right, in the world: window pixels with y up for a canvas over the screen.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        Rect r = rect;
        corners[0] = TransformPoint(new(r.Min, 0));
        corners[1] = TransformPoint(new(r.Min.X, r.Max.Y, 0));
        corners[2] = TransformPoint(new(r.Max, 0));
        corners[3] = TransformPoint(new(r.Max.X, r.Min.Y, 0));
    }

    /// <summary>Whether a point of the window, y up, lies in the element.</summary>
    public bool ContainsScreenPoint(Vector2 point) => rect.Contains(ScreenToLocal(point));
    public Vector2 ScreenToLocal(Vector2 point)
    {
        Vector3 local = InverseTransformPoint(new(point, 0));
        return new(local.X, local.Y);
    }

    protected override void OnParentChanged(bool keptWorldPose)
    {
        TreeVersion++;
        Recalculate(keepAnchored: !keptWorldPose);
    }
    protected override void OnChildrenReordered() => TreeVersion++;

    private Vector2 ParentSize => parent is RectTransform outer ? outer.size_ : Vector2.Zero;

    private void SetOffsets(Vector2 min, Vector2 max)
    {
        sizeDelta_ = max - min;
        Recalculate();
        anchoredPosition = min + sizeDelta_ * pivot_;
    }

    /// <summary>Recomputes size and position after the anchors, pivot or parent have changed.</summary>
    private void Recalculate(bool keepAnchored = true)
    {
        Vector2 anchored = anchoredPosition, outerSize = Vector2.Zero, outerMin = Vector2.Zero;
        if (parent is RectTransform outer) (outerSize, outerMin) = (outer.size_, -outer.size_ * outer.pivot_);
        reference = outerMin + outerSize * (anchorMin_ + (anchorMax_ - anchorMin_) * pivot_);
        if (keepAnchored) anchoredPosition = anchored;
        Vector2 newSize = outerSize * (anchorMax_ - anchorMin_) + sizeDelta_;
        if (newSize == size_) return;
        size_ = newSize;
        ShapeVersion++;
        RecalculateChildren();
    }

    private void RecalculateChildren()
    {
        for (int i = 0; i < childCount; i++) (GetChild(i) as RectTransform)?.Recalculate();
    }
}
