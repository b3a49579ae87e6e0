using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>
/// A UI layer, whose draw list is rebuilt only when something in it has changed. Disabling the component hides it without deactivating its objects. A nested
/// canvas is drawn as part of its parent unless it overrides sorting.
/// </summary>
public sealed class Canvas : Component, IOverlay
{
    private static readonly List<Canvas> Roots = [];
    private static int registrations;

    private int sortingOrder_;
    private bool overrideSorting_, inWorld_;
    [NotCloned] private readonly UIPainter painter = new();
    [NotCloned] private readonly List<Graphic> graphics = [];
    [NotCloned] private bool dirty = true, treeDirty = true, isRoot;
    [NotCloned] private int seenTree, seenAtlas, registrationOrder;
    [NotCloned] private Vector2 seenSize;

    public int sortingOrder { get => sortingOrder_; set { if (sortingOrder_ == value) return; sortingOrder_ = value; Sort(); } }
    /// <summary>Whether a nested canvas is sorted independently.</summary>
    public bool overrideSorting { get => overrideSorting_; set { if (overrideSorting_ == value) return; overrideSorting_ = value; Unregister(); Register(); } }
    /// <summary>Whether it is drawn in world space, at its transform, instead of over the screen. It then gets no pointer events.</summary>
    public bool inWorld { get => inWorld_; set { if (inWorld_ == value) return; Unregister(); inWorld_ = value; Register(); } }
    /// <summary>The camera that shows a world-space canvas. Without one it isn't drawn.</summary>
    public Camera? worldCamera { get; set; }
    /// <summary>Where the focus starts, if not at the first control.</summary>
    public Selectable? focusStart { get; set; }
    public RectTransform rectTransform => transform as RectTransform ?? sceneObject.AddComponent<RectTransform>();
    /// <summary>How many times the draw list has been rebuilt.</summary>
    public int Redraws { get; private set; }

    /// <summary>All visible screen-space root canvases, lowest first.</summary>
    internal static IReadOnlyList<Canvas> Visible => Roots;
    /// <summary>The enabled graphics in draw order, for hit testing.</summary>
    internal List<Graphic> Graphics { get { Collect(); return graphics; } }
    int IOverlay.order => sortingOrder_;

    /// <summary>Creates a screen-space canvas that scales from a 1920 by 1080 reference resolution.</summary>
    public static Canvas Make(string name, int order = 0, Transform? parent = null)
    {
        RectTransform rectTransform = RectTransform.Make(name, parent);
        var canvas = rectTransform.sceneObject.AddComponent<Canvas>();
        canvas.sortingOrder = order;
        rectTransform.sceneObject.AddComponent<CanvasScaler>();
        return canvas;
    }

    /// <summary>Creates a world-space canvas with the given metres per canvas unit.</summary>
    public static Canvas MakeInWorld(string name, Transform parent, Vector2 size, float metres)
    {
        RectTransform rectTransform = RectTransform.Make(name, parent);
        rectTransform.sizeDelta = size;
        rectTransform.localScale = new(metres);
        var canvas = rectTransform.sceneObject.AddComponent<Canvas>();
        canvas.inWorld = true;
        return canvas;
    }

    public void SetDirty() => dirty = true;
    internal void SetTreeDirty() => treeDirty = true;

    protected override void OnEnable() => Register();
    protected override void OnDisable() => Unregister();

    private Canvas? Outer => transform.parent?.sceneObject.GetComponentInParent<Canvas>(includeInactive: true);

    private void Register()
    {
        if (!isActiveAndEnabled) return;
        dirty = treeDirty = true;
        isRoot = overrideSorting_ || Outer is null;
        if (!isRoot) { Outer!.SetTreeDirty(); return; }
        registrationOrder = ++registrations;
        if (!inWorld_) Roots.Add(this);
        Overlay.Add(this);
        Sort();
    }

    private void Unregister()
    {
        if (isRoot) { Roots.Remove(this); Overlay.Remove(this); }
        else Outer?.SetTreeDirty();
        isRoot = false;
    }

    private static void Sort() =>
        Roots.Sort(static (a, b) => a.sortingOrder_ != b.sortingOrder_
            ? a.sortingOrder_.CompareTo(b.sortingOrder_) : a.registrationOrder.CompareTo(b.registrationOrder));
    internal static void Reset() { Roots.Clear(); registrations = 0; }

    public DrawList? Prepare(int width, int height)
    {
        if (inWorld_ && worldCamera is not { isActiveAndEnabled: true }) return null;
        Screen.SetSize(width, height);
        UISystem.LayOutForDrawing();
        Collect();
        if (seenSize != Screen.size || seenAtlas != GlyphAtlas.Generation) dirty = true;
        // Poll the transform versions, so that any move is noticed, including an ancestor's.
        for (int i = 0; i < graphics.Count; i++)
        {
            Graphic graphic = graphics[i];
            var rectTransform = (RectTransform)graphic.transform;
            int materialVersion = graphic.material?.Version ?? 0;
            if (graphic.seenTransform == rectTransform.Version && graphic.seenShape == rectTransform.ShapeVersion && graphic.seenMaterial == materialVersion)
                continue;
            (graphic.seenTransform, graphic.seenShape, graphic.seenMaterial) = (rectTransform.Version, rectTransform.ShapeVersion, materialVersion);
            dirty = true;
        }
        if (dirty) Redraw();
        painter.List.ToClip = inWorld_ ? Matrix4x4.CreateScale(1, -1, 1) * transform.localToWorld * worldCamera!.worldToCamera * worldCamera.projection : null;
        return painter.List.IndexCount > 0 ? painter.List : null;
    }

    private void Redraw()
    {
        (seenSize, seenAtlas, dirty) = (Screen.size, GlyphAtlas.Generation, false);
        painter.List.Clear();
        painter.Target = inWorld_ ? (transform.worldToLocal, 0) : (Matrix4x4.Identity, Screen.height);
        DrawTree(transform, 1, inWorld_ ? PixelRect.Everything : new(0, 0, Screen.width, Screen.height));
        Redraws++;
    }

    private void DrawTree(Transform node, float alpha, PixelRect scissor)
    {
        SceneObject o = node.sceneObject;
        if (!Shows(o)) return;
        IReadOnlyList<Component> components = o.Components;
        for (int i = 0; i < components.Count; i++)
            if (components[i] is CanvasGroup { enabled: true } group) alpha *= group.alpha;
        if (alpha <= 0.002f) return;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is Graphic { enabled: true } graphic && graphic.IsAlive())
            {
                painter.Alpha = alpha;
                painter.Scissor = scissor;
                painter.Detail = graphic.material?.GetFloat(GraphicMaterial.Detail) ?? 1;
                painter.SetElement((RectTransform)node);
                graphic.Draw(painter);
            }
            else if (components[i] is RectMask { enabled: true } mask)
                scissor = scissor.Intersect(PixelsOf((RectTransform)node, Focus.visible ? mask.focusMargin : 0));
        }
        if (scissor.IsEmpty) return;
        for (int i = 0; i < node.childCount; i++) DrawTree(node.GetChild(i), alpha, scissor);
    }

    /// <summary>Active, alive, and not a nested canvas that is hidden or sorted independently.</summary>
    private bool Shows(SceneObject o) => o.activeSelf && o.IsAlive() &&
        (o == sceneObject || o.GetComponent<Canvas>() is not { } inner || inner.enabled && !inner.overrideSorting_);

    private void Collect()
    {
        if (!treeDirty && seenTree == RectTransform.TreeVersion) return;
        (treeDirty, seenTree, dirty) = (false, RectTransform.TreeVersion, true);
        graphics.Clear();
        CollectTree(transform);
    }

    private void CollectTree(Transform node)
    {
        SceneObject o = node.sceneObject;
        if (!Shows(o)) return;
        for (int i = 0; i < o.Components.Count; i++)
            if (o.Components[i] is Graphic { enabled: true } graphic && graphic.IsAlive())
            {
                _ = graphic.rectTransform;
                graphic.EnterCanvas(this);
                graphics.Add(graphic);
            }
        for (int i = 0; i < node.childCount; i++) CollectTree(node.GetChild(i));
    }

    private static PixelRect PixelsOf(RectTransform rectTransform, float margin)
    {
        Vector3 min = rectTransform.TransformPoint(new(rectTransform.rect.Min - new Vector2(margin), 0)),
            max = rectTransform.TransformPoint(new(rectTransform.rect.Max + new Vector2(margin), 0));
        return new((int)MathF.Round(min.X), (int)MathF.Round(Screen.height - max.Y), (int)MathF.Round(max.X), (int)MathF.Round(Screen.height - min.Y));
    }
}

/// <summary>Scales a canvas from a reference resolution to the screen: by width (match 0), height (1) or a blend of both.</summary>
public sealed class CanvasScaler : Component
{
    public Vector2 referenceResolution = new(1920, 1080);
    public float matchWidthOrHeight = 0.5f;
    [NotCloned] private (Vector2 Screen, Vector2 Design, float Match) seen;

    protected override void OnEnable() { seen = default; UISystem.Scalers.Add(this); Apply(); }
    protected override void OnDisable() => UISystem.Scalers.Remove(this);

    internal void Apply()
    {
        var now = (Screen.size, referenceResolution, matchWidthOrHeight);
        if (now == seen) return;
        seen = now;
        Vector2 ratio = Screen.size / referenceResolution;
        float scale = MathF.Pow(ratio.X, 1 - matchWidthOrHeight) * MathF.Pow(ratio.Y, matchWidthOrHeight);
        var rectTransform = (RectTransform)transform;
        rectTransform.pivot = new(0.5f);
        rectTransform.localScale = new(scale, scale, 1);
        rectTransform.localPosition = new(Screen.size / 2, 0);
        rectTransform.sizeDelta = Screen.size / scale;
    }
}
