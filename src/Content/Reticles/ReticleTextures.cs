using System.Numerics;
using Tolerance.Engine;

namespace Tolerance.Content.Reticles;

/// <summary>Rasterises reticles into textures. Safe on any thread.</summary>
public static class ReticleTextures
{
    private const int LensSize = 512, BlockSize = 8;

    /// <summary>Distance range that the lens texture encodes, in lens units.</summary>
    public const float LensSdfRange = 16f / LensSize;

    /// <summary>
    /// A signed distance field for a sight's lens. Alpha is 0.5 at a stroke's edge and higher inside, so the edge stays sharp at any magnification.
    /// </summary>
    public static PixelTexture ForLens(ReticleShape drawing) => Draw(drawing, LensSize, LensSdfRange, 0);

    /// <summary>An icon for buttons and lists: white on transparent, with hairlines slightly thickened.</summary>
    public static PixelTexture Icon(ReticleShape drawing, int size) => Draw(drawing, size, 2f / size, 0.5f / size);

    private static PixelTexture Draw(ReticleShape drawing, int size, float softness, float thicker)
    {
        var texture = new PixelTexture(size, size);
        // Most blocks of pixels are far from any edge; those need only one distance sample, at the centre.
        int squares = (size + BlockSize - 1) / BlockSize;
        float blockRadius = BlockSize * MathF.Sqrt(2) / size;
        Parallel.For(0, squares * squares, square =>
        {
            int left = square % squares * BlockSize, top = square / squares * BlockSize, right = Math.Min(left + BlockSize, size),
                bottom = Math.Min(top + BlockSize, size);
            float middle = Distance(left + BlockSize / 2f, top + BlockSize / 2f);
            bool plain = MathF.Abs(middle) > softness / 2 + blockRadius;
            for (int row = top; row < bottom; row++)
                for (int column = left; column < right; column++)
                    texture.Pixels[row * size + column] = Ink(plain ? middle : Distance(column + 0.5f, row + 0.5f));
        });
        return texture;

        float Distance(float x, float y) => drawing.Distance(new Vector2(x, size - y) * 2 / size - Vector2.One) - thicker;
        uint Ink(float distance) => Color.white.WithAlpha(Math.Clamp(0.5f - distance / softness, 0, 1)).ToRgba32();
    }
}
