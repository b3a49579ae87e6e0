namespace Tolerance.Engine.Gpu;

/// <summary>Generates mip levels on the CPU. Under software rendering glGenerateMipmap is fifty times slower, which lengthens every loading screen.</summary>
internal static class Mipmaps
{
    /// <summary>The next mip level, by a 2x2 box filter. An odd last row or column is dropped.</summary>
    public static uint[] Downsample(ReadOnlySpan<uint> pixels, int width, int height)
    {
        const uint pairs = 0x00FF00FF, half = 0x00020002; // two channels at once
        int right = width > 1 ? 1 : 0, below = height > 1 ? width : 0, halfWidth = Math.Max(1, width / 2), halfHeight = Math.Max(1, height / 2);
        var result = new uint[halfWidth * halfHeight];
        for (var y = 0; y < halfHeight; y++)
        {
            var from = pixels.Slice(y * 2 * below, width + below);
            var to = result.AsSpan(y * halfWidth, halfWidth);
            for (var x = 0; x < to.Length; x++)
            {
                uint a = from[x * 2 * right], b = from[x * 2 * right + right], c = from[x * 2 * right + below], d = from[x * 2 * right + right + below];
                to[x] = ((a & pairs) + (b & pairs) + (c & pairs) + (d & pairs) + half) >> 2 & pairs
                    | ((a >> 8 & pairs) + (b >> 8 & pairs) + (c >> 8 & pairs) + (d >> 8 & pairs) + half) << 6 & ~pairs;
            }
        }
        return result;
    }
}
