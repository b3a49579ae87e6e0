/*
 * Sizes and positions the children of a UI element in rows, columns or grids. Enabled groups
 * register in UISystem.Groups. Rebuild first fits the group to its children if asked, then passes
 * the eligible children and the padded rectangle to Arrange, which places each one through
 * SetChildRect. PreferredSize answers upwards, so a nested group reports its size to the outer
 * one, and the outer group must be arranged before the inner one can use its final size.
 */
using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>Distance from the four edges.</summary>
public record struct Padding(float Left, float Top, float Right, float Bottom)
{
    public Padding(float all) : this(all, all, all, all) { }
    public readonly Vector2 Sum => new(Left + Right, Top + Bottom);
}

/// <summary>Arranges its children before each frame is drawn. Unchanged values aren't written, so an idle group causes no redraw.</summary>
public abstract class LayoutGroup : Component, IPreferredSize
{
    public Padding padding;
    /// <summary>How children are aligned in spare space: 0 to 1 from the left and from the top.</summary>
    public Vector2 alignment;
    /// <summary>Whether the group resizes itself to fit its children.</summary>
    public bool fitWidth, fitHeight;
    /// <summary>
    /// Reused by each call of Children, so a returned list holds only until the next call on the
    /// same group. Nested groups have lists of their own, so asking a child for its size while
    /// looping is fine.
    /// </summary>
    [NotCloned] private readonly List<RectTransform> found = [];

    protected override void OnEnable() => UISystem.Groups.Add(this);
    protected override void OnDisable() => UISystem.Groups.Remove(this);

    public abstract Vector2 PreferredSize(float width);
    protected abstract void Arrange(List<RectTransform> children, Rect available);

    /// <summary>Lays out this group and its descendants now instead of before the next draw.</summary>
    public void RebuildNow()
    {
        Rebuild();
        // The outer group goes first because it decides the size that the inner ones divide up.
        // The search also returns this group, which is already done.
        foreach (LayoutGroup inner in sceneObject.GetComponentsInChildren<LayoutGroup>()) if (inner != this) inner.Rebuild();
    }

    internal void Rebuild()
    {
        if (transform is not RectTransform rectTransform) return;
        if (fitWidth || fitHeight)
        {
            // A width of 0 leaves the width open; otherwise the current width is passed, since the
            // height may depend on it.
            Vector2 wanted = PreferredSize(fitWidth ? 0 : rectTransform.width);
            rectTransform.SetSize(new(fitWidth ? wanted.X : rectTransform.width, fitHeight ? wanted.Y : rectTransform.height));
        }
        Rect all = rectTransform.rect;
        // Read after the resize above. With y up, the lower left corner moves by the left and
        // bottom padding: a centred 100 by 50 group with a padding of 10 leaves 80 by 30 from
        // (-40, -15).
        Arrange(Children(), new(all.Min + new Vector2(padding.Left, padding.Bottom), Vector2.Max(all.Size - padding.Sum, Vector2.Zero)));
    }

    protected List<RectTransform> Children()
    {
        found.Clear();
        for (int i = 0; i < transform.childCount; i++)
            if (transform.GetChild(i) is RectTransform child && child.sceneObject.activeSelf && child.IsAlive()
                && child.GetComponent<LayoutElement>() is not { ignoreLayout: true })
                found.Add(child);
        return found;
    }

    /// <summary>A child's preferred size, or its current size if it reports none.</summary>
    protected static Vector2 PreferredSizeOf(RectTransform child, float width)
    {
        Vector2 wanted = child.GetComponent<IPreferredSize>()?.PreferredSize(width) ?? child.size;
        if (child.GetComponent<LayoutElement>() is not { } element) return wanted;
        // Each axis is overridden separately: a preferred size of (200, -1) over a wanted (80, 30)
        // gives (200, 30).
        return new(element.preferred.X >= 0 ? element.preferred.X : wanted.X, element.preferred.Y >= 0 ? element.preferred.Y : wanted.Y);
    }

    /// <summary>Sets a child's size and upper left corner, in this group's space.</summary>
    protected static void SetChildRect(RectTransform child, Vector2 corner, Vector2 size, Rect group)
    {
        // The anchors come first, because SetSize and the anchored position both depend on them.
        child.anchorMin = child.anchorMax = new(0, 1);
        if (child.size != size) child.SetSize(size);
        // Goes from the corner to the pivot, then measures from the group's upper left. In a
        // centred 200 by 100 group, a 50 by 20 child with a centred pivot and its corner at (-90,
        // 40) lands at (35, -20).
        Vector2 at = corner + new Vector2(size.X * child.pivot.X, -size.Y * (1 - child.pivot.Y)) - new Vector2(group.Min.X, group.Max.Y);
        if (child.anchoredPosition != at) child.anchoredPosition = at;
    }
}

/// <summary>Arranges children in a row or a column.</summary>
public abstract class LinearLayout(bool across) : LayoutGroup
{
    public float spacing;
    /// <summary>Whether children get their preferred size on the main axis, and the group's full size on the cross axis.</summary>
    public bool controlSize = true, stretch = true;

    private float Along(Vector2 v) => across ? v.X : v.Y;
    private float Cross(Vector2 v) => across ? v.Y : v.X;
    private Vector2 Make(float along, float cross) => across ? new(along, cross) : new(cross, along);

    public override Vector2 PreferredSize(float width)
    {
        // Only a column can tell its children their width in advance; in a row it stays open.
        float along = 0, cross = 0, inner = !across && width > 0 ? width - padding.Sum.X : 0;
        List<RectTransform> children = Children();
        for (int i = 0; i < children.Count; i++)
        {
            Vector2 wanted = controlSize ? PreferredSizeOf(children[i], inner) : children[i].size;
            along += Along(wanted) + (i > 0 ? spacing : 0);
            cross = MathF.Max(cross, Cross(wanted));
        }
        return Make(along, cross) + padding.Sum;
    }

    protected override void Arrange(List<RectTransform> children, Rect available)
    {
        // The same width goes into both passes, so the sizes placed below match the total measured
        // here.
        float total = MathF.Max(0, children.Count - 1) * spacing, totalFlex = 0, width = across ? 0 : available.Width;
        for (int i = 0; i < children.Count; i++)
        {
            total += Along(controlSize ? PreferredSizeOf(children[i], width) : children[i].size);
            if (controlSize && children[i].GetComponent<LayoutElement>() is { } element) totalFlex += Along(element.flexible);
        }
        // Negative when the children overflow; an alignment of 0.5 then lets them overhang both
        // ends equally. Flexible children absorb positive spare space, so alignment along the main
        // axis is dropped.
        float spare = Along(available.Size) - total, at = totalFlex > 0 ? 0 : spare * Along(alignment);
        Rect group = ((RectTransform)transform).rect;
        for (int i = 0; i < children.Count; i++)
        {
            Vector2 size = controlSize ? PreferredSizeOf(children[i], width) : children[i].size;
            float along = Along(size), cross = stretch ? Cross(available.Size) : Cross(size);
            // Two children of 100 with a spacing of 20 in 300 leave 80 spare; weights of 1 and 3
            // make them 120 and 160 long, which fills the group exactly.
            if (totalFlex > 0 && spare > 0 && children[i].GetComponent<LayoutElement>() is { } element) along += spare * Along(element.flexible) / totalFlex;
            float gap = (Cross(available.Size) - cross) * Cross(alignment);
            Vector2 corner = across ? new(available.Min.X + at, available.Max.Y - gap) : new(available.Min.X + gap, available.Max.Y - at);
            SetChildRect(children[i], corner, Make(along, cross), group);
            at += along + spacing;
        }
    }
}

public sealed class HorizontalLayout() : LinearLayout(across: true);
public sealed class VerticalLayout() : LinearLayout(across: false);

/// <summary>Arranges children in rows of equal cells.</summary>
public sealed class GridLayout : LayoutGroup
{
    public Vector2 cellSize = new(100), spacing;
    /// <summary>Cells in a row; 0 for as many as fit.</summary>
    public int columns;
    /// <summary>Above 0, cells stretch so that this many rows fill the height.</summary>
    public int fillRows;

    /// <summary>
    /// A row has one gap fewer than cells, so one spacing is added before dividing: 320 wide with
    /// cells of 100 and a spacing of 10 gives 330.1 / 110, so 3 columns. The 0.1 absorbs rounding
    /// errors, and a narrow group still gets one column.
    /// </summary>
    private int ColumnsIn(float width) => columns > 0 ? columns : Math.Max(1, (int)((width + spacing.X + 0.1f) / (cellSize.X + spacing.X)));

    public override Vector2 PreferredSize(float width)
    {
        // With neither a width nor a column count, all cells go in one row. At least 1, as the
        // next line divides by it.
        int count = Children().Count, across = width > 0 || columns > 0 ? Math.Min(ColumnsIn(width - padding.Sum.X), Math.Max(1, count)) : Math.Max(1, count);
        int rows = (count + across - 1) / across;
        // Removes the gap after the last column and row. An empty grid has no rows and so no gap
        // to remove from its height.
        return new Vector2(across, rows) * (cellSize + spacing) - new Vector2(spacing.X, rows > 0 ? spacing.Y : 0) + padding.Sum;
    }

    protected override void Arrange(List<RectTransform> children, Rect available)
    {
        int across = ColumnsIn(available.Width);
        Rect group = ((RectTransform)transform).rect;
        // Solves rows and gaps for the height: 320 high with a spacing of 10 and 3 rows gives 330
        // / 3 - 10 = 100.
        Vector2 cell = fillRows > 0 ? cellSize with { Y = (available.Height + spacing.Y) / fillRows - spacing.Y } : cellSize;
        Vector2 used = new Vector2(Math.Min(across, children.Count), (children.Count + across - 1) / across) * (cell + spacing) - spacing;
        // A grid larger than its space starts at the upper left, whatever the alignment.
        Vector2 start = Vector2.Max(available.Size - used, Vector2.Zero) * alignment;
        for (int i = 0; i < children.Count; i++)
        {
            Vector2 at = start + new Vector2(i % across, i / across) * (cell + spacing);
            SetChildRect(children[i], new(available.Min.X + at.X, available.Max.Y - at.Y), cell, group);
        }
    }
}
