/*
 * Holds the look of one crosshair part and draws nothing itself. A preset turns the width and
 * height into a rectangle, CrosshairPainter.Add drops hidden elements and applies the offsets, and
 * Draw later reads the texture, colours and outline from this same object.
 */
namespace VantorFPSRuntime.UIModules.IMGUI.Crosshair;

/// <summary>One rectangle of an immediate-mode crosshair, in canvas units.</summary>
public sealed class CrosshairElement
{
    /// <summary>Null for a solid colour.</summary>
    public Texture? texture;
    /// <summary>
    /// In GunCrosshairPreset the height is the length of an arm, and the side arms swap the two
    /// sizes. ShotgunCrosshairPreset adds the spread to both.
    /// </summary>
    public float width = 2, height = 17, xPositionOffset, yPositionOffset;
    /// <summary>
    /// Draw multiplies both by the painter's own colour, which can therefore tint or fade the whole
    /// crosshair.
    /// </summary>
    public Color color = Color.white, outlineColor = Color.black;
    /// <summary>Outline width.</summary>
    public float outlineAmount;
    public bool visible = true;

    public CrosshairElement() { }
    /// <summary>
    /// Unlike the parameterless constructor, this one sets an outline of 1, so a 3 by 15 element
    /// covers 5 by 17.
    /// </summary>
    public CrosshairElement(Texture? texture, float width, float height, bool visible = true) =>
        (this.texture, this.width, this.height, this.visible, outlineAmount) = (texture, width, height, visible, 1);

    public Texture? GetTexture() => texture;
    public void SetTexture(Texture? value) => texture = value;
    public float GetWidth() => width;
    public void SetWidth(float value) => width = value;
    public float GetHeight() => height;
    public void SetHeight(float value) => height = value;
    public float GetXPositionOffset() => xPositionOffset;
    public void SetXPositionOffset(float value) => xPositionOffset = value;
    public float GetYPositionOffset() => yPositionOffset;
    public void SetYPositionOffset(float value) => yPositionOffset = value;
    public Color GetColor() => color;
    public void SetColor(Color value) => color = value;
    public float GetOutlineAmount() => outlineAmount;
    public void SetOutlineAmount(float value) => outlineAmount = value;
    public Color GetOutlineColor() => outlineColor;
    public void SetOutlineColor(Color value) => outlineColor = value;
    public bool Visible() => visible;
    public void Visible(bool value) => visible = value;
}
