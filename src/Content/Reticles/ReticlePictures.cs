using System.Numerics;
using Tolerance.Engine;

namespace Tolerance.Content.Reticles;

/// <summary>Rasterises reticles into textures. Safe on any thread.</summary>
public static class ReticlePictures
{
    private const int LensSize = 512, Square = 8;

    /// <summary>Distance range that the lens texture encodes, in lens units.</summary>
    public const float LensReach = 16f / LensSize;

    /// <summary>
    /// A signed distance field for a sight's lens. Alpha is 0.5 at a stroke's edge and higher inside, so the edge stays sharp at any magnification.
    /// </summary>
    public static PixelTexture ForLens(ReticleDrawing drawing) => Draw(drawing, LensSize, LensReach, 0);

    /// <summary>An icon for buttons and lists: white on transparent, with hairlines slightly thickened.</summary>
    public static PixelTexture Icon(ReticleDrawing drawing, int size) => Draw(drawing, size, 2f / size, 0.5f / size);

    private static PixelTexture Draw(ReticleDrawing drawing, int size, float softness, float thicker)
    {
        var picture = new PixelTexture(size, size);
        // Most blocks of pixels are far from any edge; those need only one distance sample, at the centre.
        int squares = (size + Square - 1) / Square;
        float corner = Square * MathF.Sqrt(2) / size;
        Parallel.For(0, squares * squares, square =>
        {
            int left = square % squares * Square, top = square / squares * Square, right = Math.Min(left + Square, size), bottom = Math.Min(top + Square, size);
            float middle = Distance(left + Square / 2f, top + Square / 2f);
            bool plain = MathF.Abs(middle) > softness / 2 + corner;
            for (int row = top; row < bottom; row++)
                for (int column = left; column < right; column++)
                    picture.Pixels[row * size + column] = Ink(plain ? middle : Distance(column + 0.5f, row + 0.5f));
        });
        return picture;

        float Distance(float x, float y) => drawing.Distance(new Vector2(x, size - y) * 2 / size - Vector2.One) - thicker;
        uint Ink(float distance) => Color.white.WithAlpha(Math.Clamp(0.5f - distance / softness, 0, 1)).ToRgba32();
    }
}
