using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>Picks one option from a list that opens below it. A value of −1 means no selection.</summary>
public sealed class Dropdown : Selectable, IPointerClick
{
    private const float ItemHeight = 56;
    private const int MaxVisibleItems = 8, ListSortingOrder = 1000;

    private int value_ = -1;
    private List<string> options_ = [];
    [NotCloned] private Canvas? opened;

    public Text? label;
    public SceneEvent<int> onValueChanged { get; } = new();

    public IReadOnlyList<string> options { get => options_; set { options_ = [.. value]; Set(value_, notify: false); } }
    public int value { get => value_; set => Set(value, notify: true); }
    public void SetValueWithoutNotify(int value) => Set(value, notify: false);
    public bool isOpen => opened.IsAlive();

    protected override void OnDisable() { base.OnDisable(); Close(); }

    public void OnPointerClick(PointerEvent e) { if (IsInteractable() && options_.Count > 0) Open(); }

    private void Set(int wanted, bool notify)
    {
        wanted = Math.Clamp(wanted, -1, options_.Count - 1);
        bool changed = wanted != value_;
        value_ = wanted;
        if (label is not null) label.text = wanted < 0 ? "" : options_[wanted];
        if (changed && notify) onValueChanged.Invoke(wanted);
    }

    private void Open()
    {
        Close();
        opened = Canvas.Make("Dropdown List", ListSortingOrder);
        opened.GetComponent<CanvasScaler>()!.matchWidthOrHeight = GetComponentInParent<Canvas>()?.GetComponent<CanvasScaler>()?.matchWidthOrHeight ?? 0.5f;
        UISystem.LayOut();
        // A click outside the list closes it, and so does Escape.
        Button outside = Widgets.Add<HitArea>(opened.transform, "Outside").Filling().sceneObject.AddComponent<Button>();
        (outside.takesFocus, outside.shortcut) = (false, KeyCode.Escape);
        outside.onClick.AddListener(Close);

        var own = (RectTransform)transform;
        var canvas = opened.rectTransform;
        // Measured in its parent: the control itself is still shrunk by the press.
        Vector3 corner = canvas.InverseTransformPoint(own.parent!.TransformPoint(own.localPosition + new Vector3(own.rect.Min, 0)));
        float height = Math.Min(options_.Count, MaxVisibleItems) * ItemHeight + 16, below = corner.Y - canvas.rect.Min.Y;
        bool above = below < height + 16;
        Plate panel = Widgets.Panel(opened.transform, "Options", Style.ButtonCut);
        (panel.color, panel.edge) = (Style.Ink7, Style.LineStrong);
        panel.rectTransform.Anchor(new(0.5f), new(0, above ? 0 : 1), new(corner.X, above ? corner.Y + own.height + 4 : corner.Y - 4), new(own.width, height));
        ScrollRect list = Widgets.List(panel.transform, "Option List", 0, ItemHeight).Filling(8, 8, 8, 8);
        for (int i = 0; i < options_.Count; i++)
        {
            int choice = i;
            Button item = Widgets.BareButton(list.content, options_[i], ButtonSkin.Bare, 0);
            item.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, ItemHeight);
            Widgets.Label(item.plate!.transform, "Label", options_[i], Style.Label, i == value_ ? Style.Signal : Style.Text1).Filling(16, 0, 16, 0);
            item.onClick.AddListener(() => { Close(); value = choice; });
            if (i == value_) Focus.Set(item, Focus.visible);
        }
    }

    private void Close()
    {
        if (!opened.IsAlive()) return;
        opened.enabled = false;
        SceneObject.Destroy(opened.sceneObject);
        opened = null;
        if (isActiveAndEnabled) Focus.Set(this, Focus.visible);
    }
}
