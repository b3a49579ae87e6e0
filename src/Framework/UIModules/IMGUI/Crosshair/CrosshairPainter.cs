using Tolerance.Engine.UI;

namespace VantorFPSRuntime.UIModules.IMGUI.Crosshair;

/// <summary>The ground on which a crosshair is painted anew in each frame, around its own middle.</summary>
public sealed class CrosshairPainter : Graphic
{
    private readonly List<(CrosshairElement Element, Rect Place)> shapes = [];

    public CrosshairPainter() => raycastTarget = false;

    /// <param name="degrees">How far the whole is turned.</param>
    internal void Begin(float degrees)
    {
        shapes.Clear();
        transform.localRotation = Angles.ToRotation(0, 0, -degrees);
        SetDirty();
    }
    /// <param name="place">Without the element's own offset.</param>
    internal void Add(CrosshairElement element, Rect place)
    {
        if (element.visible) shapes.Add((element, place with { Min = place.Min + new Vector2(element.xPositionOffset, element.yPositionOffset) }));
    }

    protected override void Draw(Painter painter)
    {
        foreach ((CrosshairElement element, Rect place) in shapes)
        {
            if (element.outlineAmount > 0)
            {
                var rim = new Vector2(element.outlineAmount);
                painter.Plate(new(place.Min - rim, place.Size + rim * 2), 0, element.outlineColor * color);
            }
            painter.Plate(place, 0, element.color * color, element.texture, Vector2.Zero, Vector2.One);
        }
    }
}
