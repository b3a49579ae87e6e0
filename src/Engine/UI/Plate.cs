using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>A flat rectangle with a chamfered lower right corner: the background of panels, buttons and tiles.</summary>
public sealed class Plate : Graphic
{
    private float cut_, edgeWidth_ = 2;
    private Color edge_ = Color.clear, wedge_ = Color.clear, focus_ = Color.clear;

    public float cut { get => cut_; set { if (cut_ == value) return; cut_ = value; SetDirty(); } }
    /// <summary>The colour of the inner border.</summary>
    public Color edge { get => edge_; set => Set(ref edge_, value); }
    public float edgeWidth { get => edgeWidth_; set { if (edgeWidth_ == value) return; edgeWidth_ = value; SetDirty(); } }
    /// <summary>The colour of the small triangle in the chamfer that marks a selection.</summary>
    public Color wedge { get => wedge_; set => Set(ref wedge_, value); }
    /// <summary>The colour of the keyboard focus outline.</summary>
    public Color focus { get => focus_; set => Set(ref focus_, value); }

    private void Set(ref Color field, Color value)
    {
        if (field == value) return;
        field = value;
        SetDirty();
    }

    protected internal override void Draw(UIPainter painter)
    {
        Rect rect = rectTransform.rect;
        painter.Plate(rect, cut_, color);
        if (edge_.a > 0) painter.PlateEdge(rect, cut_, edgeWidth_, edge_);
        if (focus_.a > 0) painter.PlateEdge(rect, cut_, 2, focus_, -10);
        if (wedge_.a <= 0 || cut_ <= 7) return;
        float side = cut_ - 7;
        Vector2 corner = new(rect.Max.X, rect.Min.Y);
        painter.Polygon([corner, corner - new Vector2(side, 0), corner + new Vector2(0, side)], wedge_);
    }
}
