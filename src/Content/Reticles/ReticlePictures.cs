using System.Numerics;
using Tolerance.Engine;

namespace Tolerance.Content.Reticles;

/// <summary>Turns sight pictures into textures. Plain data, so any thread may do it.</summary>
public static class ReticlePictures
{
    public const int LensSize = 512;

    /// <summary>How far around the ink the lens picture knows its distance, in lens units.</summary>
    public const float LensReach = 16f / LensSize;

    /// <summary>
    /// For the glass of a sight. Alpha holds the distance to the ink, one half at its edge and more within, so the lens draws
    /// a sharp edge however near the eye is.
    /// </summary>
    public static PixelTexture ForLens(ReticleDrawing drawing) => Draw(drawing, LensSize, LensReach, 0);

    /// <summary>For buttons and lists: white ink on nothing, hairlines a little stronger than they are.</summary>
    public static PixelTexture Icon(ReticleDrawing drawing, int size) => Draw(drawing, size, 2f / size, 0.5f / size);

    private static PixelTexture Draw(ReticleDrawing drawing, int size, float softness, float thicker)
    {
        var picture = new PixelTexture(size, size);
        Parallel.For(0, size, row =>
        {
            for (int column = 0; column < size; column++)
            {
                var at = new Vector2(column + 0.5f, size - row - 0.5f) * 2 / size - Vector2.One;
                float ink = Math.Clamp(0.5f - (drawing.Distance(at) - thicker) / softness, 0, 1);
                picture.Pixels[row * size + column] = Color.white.WithAlpha(ink).ToRgba32();
            }
        });
        return picture;
    }
}
