using Tolerance.Engine.UI;

namespace VantorFPSRuntime.UIModules.IMGUI.Crosshair;

/// <summary>The graphic on which an immediate-mode crosshair is redrawn every frame, around its centre.</summary>
public sealed class CrosshairPainter : Graphic
{
    private readonly List<(CrosshairElement Element, Rect Place)> shapes = [];

    public CrosshairPainter() => raycastTarget = false;

    /// <param name="degrees">Rotation of the whole crosshair.</param>
    internal void Begin(float degrees)
    {
        shapes.Clear();
        transform.localRotation = Angles.ToRotation(0, 0, -degrees);
        SetDirty();
    }
    /// <param name="rect">Excludes the element's own offset.</param>
    internal void Add(CrosshairElement element, Rect rect)
    {
        if (element.visible) shapes.Add((element, rect with { Min = rect.Min + new Vector2(element.xPositionOffset, element.yPositionOffset) }));
    }

    protected override void Draw(UIPainter painter)
    {
        foreach ((CrosshairElement element, Rect rect) in shapes)
        {
            if (element.outlineAmount > 0)
            {
                var rim = new Vector2(element.outlineAmount);
                painter.Plate(new(rect.Min - rim, rect.Size + rim * 2), 0, element.outlineColor * color);
            }
            painter.Plate(rect, 0, element.color * color, element.texture, Vector2.Zero, Vector2.One);
        }
    }
}
