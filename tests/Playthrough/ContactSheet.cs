/*
 * Cuts rectangles out of captured images and tiles whole captures into one sheet file. OfEveryGun
 * hands Save a lazy sequence, so each gun is staged and captured in turn while Save copies the
 * sequence into a list, before any tile is drawn. Save then shrinks each image through Average and
 * places the tiles from left to right, row by row.
 */
using Tolerance.Engine;
using Tolerance.Showroom;

namespace Tolerance.Playthrough;

/// <summary>Many screenshots as one image.</summary>
internal static class ContactSheet
{
    /// <summary>A page that shows guns, with each gun of the game in turn.</summary>
    public static void OfEveryGun(string file, Func<PixelTexture> capture) => Save(file, Enumerable.Range(0, GameTables.GunIds.Count).Select(i =>
    {
        StagedGuns.Change(i);
        return capture();
    }));

    /// <summary>A square from the middle of an image.</summary>
    public static PixelTexture Center(PixelTexture image, int size) => Crop(image, (image.width - size) / 2, (image.height - size) / 2, size, size);

    public static PixelTexture Crop(PixelTexture whole, int left, int top, int width, int height)
    {
        var part = new PixelTexture(width, height);
        // Pixels lie row by row, so one copy moves one row. Nothing is clamped here: the caller
        // must keep the rectangle inside the image.
        for (int row = 0; row < height; row++) Array.Copy(whole.Pixels, (top + row) * whole.width + left, part.Pixels, row * width, width);
        return part;
    }

    /// <param name="downscale">How many times each image is scaled down.</param>
    public static void Save(string file, IEnumerable<PixelTexture> images, int columns = 5, int downscale = 3)
    {
        List<PixelTexture> tiles = [.. images];
        // The first image sets the tile size for the whole sheet, so the list can't be empty. The
        // row count rounds up: 7 images in 5 columns need (7 + 4) / 5 = 2 rows.
        int width = tiles[0].width / downscale, height = tiles[0].height / downscale, rows = (tiles.Count + columns - 1) / columns;
        var sheet = new PixelTexture(width * columns, height * rows);
        for (int i = 0; i < tiles.Count; i++)
            for (int row = 0; row < height; row++)
                for (int column = 0; column < width; column++)
                    sheet.Pixels[(i / columns * height + row) * sheet.width + i % columns * width + column] =
                        Average(tiles[i], column * downscale, row * downscale, downscale);
        sheet.Save(file);
    }

    private static uint Average(PixelTexture image, int left, int top, int downscale)
    {
        uint mixed = 0;
        for (int channel = 0; channel < 32; channel += 8)
        {
            // Each 8-bit channel is summed on its own, so that no sum carries into its neighbour.
            uint sum = 0;
            for (int i = 0; i < downscale * downscale; i++) sum += image.Pixels[(top + i / downscale) * image.width + left + i % downscale] >> channel & 255;
            mixed |= sum / (uint)(downscale * downscale) << channel;
        }
        return mixed;
    }
}
