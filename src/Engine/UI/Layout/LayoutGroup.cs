using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>Distance from the four edges.</summary>
public record struct Padding(float Left, float Top, float Right, float Bottom)
{
    public Padding(float all) : this(all, all, all, all) { }
    public readonly Vector2 Sum => new(Left + Right, Top + Bottom);
}

/// <summary>Arranges its children before each frame is drawn. Unchanged values aren't written, so an idle group causes no redraw.</summary>
public abstract class LayoutGroup : Component, ISized
{
    public Padding padding;
    /// <summary>How children are aligned in spare space: 0 to 1 from the left and from the top.</summary>
    public Vector2 alignment;
    /// <summary>Whether the group resizes itself to fit its children.</summary>
    public bool fitWidth, fitHeight;
    [NotCloned] private readonly List<RectTransform> found = [];

    protected override void OnEnable() => Interface.Groups.Add(this);
    protected override void OnDisable() => Interface.Groups.Remove(this);

    public abstract Vector2 PreferredSize(float width);
    protected abstract void Arrange(List<RectTransform> children, Rect room);

    /// <summary>Lays out this group and its descendants now instead of before the next draw.</summary>
    public void RebuildNow()
    {
        Rebuild();
        foreach (LayoutGroup inner in sceneObject.GetComponentsInChildren<LayoutGroup>()) if (inner != this) inner.Rebuild();
    }

    internal void Rebuild()
    {
        if (transform is not RectTransform place) return;
        if (fitWidth || fitHeight)
        {
            Vector2 wanted = PreferredSize(fitWidth ? 0 : place.width);
            place.SetSize(new(fitWidth ? wanted.X : place.width, fitHeight ? wanted.Y : place.height));
        }
        Rect all = place.rect;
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
    protected static Vector2 Wanted(RectTransform child, float width)
    {
        Vector2 wanted = child.GetComponent<ISized>()?.PreferredSize(width) ?? child.size;
        if (child.GetComponent<LayoutElement>() is not { } element) return wanted;
        return new(element.preferred.X >= 0 ? element.preferred.X : wanted.X, element.preferred.Y >= 0 ? element.preferred.Y : wanted.Y);
    }

    /// <summary>Sets a child's size and upper left corner, in this group's space.</summary>
    protected static void Put(RectTransform child, Vector2 corner, Vector2 size, Rect group)
    {
        child.anchorMin = child.anchorMax = new(0, 1);
        if (child.size != size) child.SetSize(size);
        Vector2 at = corner + new Vector2(size.X * child.pivot.X, -size.Y * (1 - child.pivot.Y)) - new Vector2(group.Min.X, group.Max.Y);
        if (child.anchoredPosition != at) child.anchoredPosition = at;
    }
}

/// <summary>Arranges children in a row or a column.</summary>
public abstract class LineLayout(bool across) : LayoutGroup
{
    public float spacing;
    /// <summary>Whether children get their preferred size on the main axis, and the group's full size on the cross axis.</summary>
    public bool controlSize = true, stretch = true;

    private float Along(Vector2 v) => across ? v.X : v.Y;
    private float Aside(Vector2 v) => across ? v.Y : v.X;
    private Vector2 Make(float along, float aside) => across ? new(along, aside) : new(aside, along);

    public override Vector2 PreferredSize(float width)
    {
        float along = 0, aside = 0, inner = !across && width > 0 ? width - padding.Sum.X : 0;
        List<RectTransform> children = Children();
        for (int i = 0; i < children.Count; i++)
        {
            Vector2 wanted = controlSize ? Wanted(children[i], inner) : children[i].size;
            along += Along(wanted) + (i > 0 ? spacing : 0);
            aside = MathF.Max(aside, Aside(wanted));
        }
        return Make(along, aside) + padding.Sum;
    }

    protected override void Arrange(List<RectTransform> children, Rect room)
    {
        float total = MathF.Max(0, children.Count - 1) * spacing, shares = 0, width = across ? 0 : room.Width;
        for (int i = 0; i < children.Count; i++)
        {
            total += Along(controlSize ? Wanted(children[i], width) : children[i].size);
            if (controlSize && children[i].GetComponent<LayoutElement>() is { } element) shares += Along(element.flexible);
        }
        float spare = Along(room.Size) - total, at = shares > 0 ? 0 : spare * Along(alignment);
        Rect group = ((RectTransform)transform).rect;
        for (int i = 0; i < children.Count; i++)
        {
            Vector2 size = controlSize ? Wanted(children[i], width) : children[i].size;
            float along = Along(size), aside = stretch ? Aside(room.Size) : Aside(size);
            if (shares > 0 && spare > 0 && children[i].GetComponent<LayoutElement>() is { } element) along += spare * Along(element.flexible) / shares;
            float gap = (Aside(room.Size) - aside) * Aside(alignment);
            Vector2 corner = across ? new(room.Min.X + at, room.Max.Y - gap) : new(room.Min.X + gap, room.Max.Y - at);
            Put(children[i], corner, Make(along, aside), group);
            at += along + spacing;
        }
    }
}

public sealed class HorizontalLayout() : LineLayout(across: true);
public sealed class VerticalLayout() : LineLayout(across: false);

/// <summary>Arranges children in rows of equal cells.</summary>
public sealed class GridLayout : LayoutGroup
{
    public Vector2 cellSize = new(100), spacing;
    /// <summary>Cells in a row; 0 for as many as fit.</summary>
    public int columns;
    /// <summary>Above 0, cells stretch so that this many rows fill the height.</summary>
    public int fillRows;

    private int ColumnsIn(float width) => columns > 0 ? columns : Math.Max(1, (int)((width + spacing.X + 0.1f) / (cellSize.X + spacing.X)));

    public override Vector2 PreferredSize(float width)
    {
        int count = Children().Count, across = width > 0 || columns > 0 ? Math.Min(ColumnsIn(width - padding.Sum.X), Math.Max(1, count)) : Math.Max(1, count);
        int rows = (count + across - 1) / across;
        return new Vector2(across, rows) * (cellSize + spacing) - new Vector2(spacing.X, rows > 0 ? spacing.Y : 0) + padding.Sum;
    }

    protected override void Arrange(List<RectTransform> children, Rect room)
    {
        int across = ColumnsIn(room.Width);
        Rect group = ((RectTransform)transform).rect;
        Vector2 cell = fillRows > 0 ? cellSize with { Y = (room.Height + spacing.Y) / fillRows - spacing.Y } : cellSize;
        Vector2 used = new Vector2(Math.Min(across, children.Count), (children.Count + across - 1) / across) * (cell + spacing) - spacing;
        Vector2 start = Vector2.Max(room.Size - used, Vector2.Zero) * alignment;
        for (int i = 0; i < children.Count; i++)
        {
            Vector2 at = start + new Vector2(i % across, i / across) * (cell + spacing);
            Put(children[i], new(room.Min.X + at.X, room.Max.Y - at.Y), cell, group);
        }
    }
}
