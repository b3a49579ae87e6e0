namespace VantorFPSRuntime.UIModules.IMGUI.Crosshair;

/// <summary>A rectangle of a painted crosshair, in canvas units.</summary>
public sealed class CrosshairElement
{
    /// <summary>A plain colour without one.</summary>
    public Texture? texture;
    public float width = 2, height = 17, xPositionOffset, yPositionOffset;
    public Color color = Color.white, outlineColor = Color.black;
    /// <summary>The width of the line around it.</summary>
    public float outlineAmount;
    public bool visible = true;

    public CrosshairElement() { }
    public CrosshairElement(Texture? texture, float width, float height, bool visible = true) =>
        (this.texture, this.width, this.height, this.visible, outlineAmount) = (texture, width, height, visible, 1);
}
