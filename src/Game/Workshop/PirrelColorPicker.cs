/*
 * Turns pointer positions over the palette into a colour held in lastColor. A press only samples,
 * a drag samples and raises onColorChange, and a release raises it again without sampling, so a
 * plain click reports once.
 */
using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Picks colours from the texture of the palette image that it sits on. The workshop uses <see cref="ColorPicker"/> instead.</summary>
public sealed class PirrelColorPicker : Component, IPointerDown, IDrag, IPointerUp
{
    public RectTransform colorPalette = null!;
    public SceneEvent<Color> onColorChange { get; } = new();
    public Color lastColor { get; private set; } = Color.white;
    private PixelTexture? colorTexture;

    /// <summary>
    /// Stays null if the image, sprite or a PixelTexture is missing; sampling then does nothing,
    /// but events still carry lastColor.
    /// </summary>
    protected override void Awake() => colorTexture = colorPalette.GetComponent<Image>()?.sprite?.texture as PixelTexture;

    /// <summary>
    /// Raises no event, so listeners don't hear of a reset.
    /// </summary>
    public void ResetColorPalette(Color? color = null) => lastColor = color ?? Color.white;

    public void OnPointerDown(PointerEvent e) => Sample(e.position);
    public void OnPointerUp(PointerEvent e) => onColorChange.Invoke(lastColor);

    public void OnDrag(PointerEvent e)
    {
        Sample(e.position);
        onColorChange.Invoke(lastColor);
    }

    private void Sample(Vector2 point)
    {
        // Outside the palette the last colour is kept.
        if (colorTexture is not { } palette || !colorPalette.ContainsScreenPoint(point)) return;
        Vector2 uv = (colorPalette.ScreenToLocal(point) - colorPalette.rect.Min) / colorPalette.size;
        // Rounding can reach one past the end: at width 256, uv.X = 1 gives 256, capped to 255.
        int x = Math.Min((int)MathF.Round(uv.X * palette.width), palette.width - 1), y = Math.Min((int)MathF.Round(uv.Y * palette.height), palette.height - 1);
        uint pixel = palette.Pixels[(palette.height - 1 - y) * palette.width + x]; // rows run from the top
        // Red is the lowest byte and alpha the highest, so 0xFF0000FF is opaque red. Fully
        // transparent pixels count as white.
        lastColor = pixel >> 24 == 0 ? Color.white : new((pixel & 255) / 255f, (pixel >> 8 & 255) / 255f, (pixel >> 16 & 255) / 255f, (pixel >> 24) / 255f);
    }
}
