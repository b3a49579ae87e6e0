namespace Tolerance.Engine.Gpu;

/// <summary>
/// The smaller steps of a picture. Where the processor draws, its driver takes fifty times as long for them, and the player waits for it
/// whenever he comes to a place with pictures of its own.
/// </summary>
internal static class Mipmaps
{
    /// <summary>The next smaller step: each pixel is the mean of four. What is left over at an odd side is too small to be seen.</summary>
    public static uint[] Halve(ReadOnlySpan<uint> pixels, int width, int height)
    {
        const uint pairs = 0x00FF00FF, half = 0x00020002; // two channels at once
        int right = width > 1 ? 1 : 0, below = height > 1 ? width : 0, across = Math.Max(1, width / 2), down = Math.Max(1, height / 2);
        var made = new uint[across * down];
        for (var y = 0; y < down; y++)
        {
            var from = pixels.Slice(y * 2 * below, width + below);
            var to = made.AsSpan(y * across, across);
            for (var x = 0; x < to.Length; x++)
            {
                uint a = from[x * 2 * right], b = from[x * 2 * right + right], c = from[x * 2 * right + below], d = from[x * 2 * right + right + below];
                to[x] = ((a & pairs) + (b & pairs) + (c & pairs) + (d & pairs) + half) >> 2 & pairs
                    | ((a >> 8 & pairs) + (b >> 8 & pairs) + (c >> 8 & pairs) + (d >> 8 & pairs) + half) << 6 & ~pairs;
            }
        }
        return made;
    }
}
