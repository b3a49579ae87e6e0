using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>The flat plate with the cut lower right corner of which panels, buttons and tiles are made.</summary>
public sealed class Plate : Graphic
{
    private float cut_, edgeWidth_ = 2, tintEnd_ = 0.65f;
    private Color edge_ = Color.clear, tint_ = Color.clear, wedge_ = Color.clear, focus_ = Color.clear;

    public float cut { get => cut_; set { if (cut_ == value) return; cut_ = value; SetDirty(); } }
    /// <summary>Colour of the line inside the edge.</summary>
    public Color edge { get => edge_; set => Set(ref edge_, value); }
    public float edgeWidth { get => edgeWidth_; set { if (edgeWidth_ == value) return; edgeWidth_ = value; SetDirty(); } }
    /// <summary>A colour that rises from the lower edge and fades out upwards.</summary>
    public Color tint { get => tint_; set => Set(ref tint_, value); }
    public float tintEnd { get => tintEnd_; set { if (tintEnd_ == value) return; tintEnd_ = value; SetDirty(); } }
    /// <summary>Colour of the small triangle in the cut that marks what is selected.</summary>
    public Color wedge { get => wedge_; set => Set(ref wedge_, value); }
    /// <summary>Colour of the second line outside, which shows where the keyboard is.</summary>
    public Color focus { get => focus_; set => Set(ref focus_, value); }

    private void Set(ref Color field, Color value)
    {
        if (field == value) return;
        field = value;
        SetDirty();
    }

    protected internal override void Draw(Painter painter)
    {
        Rect rect = rectTransform.rect;
        painter.Plate(rect, cut_, color);
        if (tint_.a > 0) painter.PlateTint(rect, cut_, tint_, tintEnd_);
        if (edge_.a > 0) painter.PlateEdge(rect, cut_, edgeWidth_, edge_);
        if (focus_.a > 0) painter.PlateEdge(rect, cut_, 2, focus_, -10);
        if (wedge_.a <= 0 || cut_ <= 7) return;
        float side = cut_ - 7;
        Vector2 corner = new(rect.Max.X, rect.Min.Y);
        painter.Polygon([corner, corner - new Vector2(side, 0), corner + new Vector2(0, side)], wedge_);
    }
}
