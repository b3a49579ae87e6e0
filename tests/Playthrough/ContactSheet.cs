using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Showroom;

namespace Tolerance.Playthrough;

/// <summary>One picture of many: a page that shows guns, with each gun of the game in turn.</summary>
internal static class ContactSheet
{
    private const int Columns = 5, Smaller = 3;

    /// <param name="take">Takes a picture of the page as it is now and returns its file.</param>
    public static void OfEveryGun(string file, Func<string, string> take)
    {
        List<PixelTexture> pictures = [];
        for (int i = 0; i < GameTables.GunIds.Count; i++)
        {
            StagedGuns.Change(i);
            string taken = take("one-of-many");
            pictures.Add(PixelTexture.Load(taken)!);
            File.Delete(taken);
        }
        Save(file, pictures);
    }

    public static void Save(string file, List<PixelTexture> pictures)
    {
        int width = pictures[0].width / Smaller, height = pictures[0].height / Smaller, rows = (pictures.Count + Columns - 1) / Columns;
        var sheet = new PixelTexture(width * Columns, height * rows);
        for (int i = 0; i < pictures.Count; i++)
            for (int row = 0; row < height; row++)
                for (int column = 0; column < width; column++)
                    sheet.Pixels[(i / Columns * height + row) * sheet.width + i % Columns * width + column] =
                        Middle(pictures[i], column * Smaller, row * Smaller);
        sheet.Save(file);
    }

    private static uint Middle(PixelTexture picture, int left, int top)
    {
        uint mixed = 0;
        for (int channel = 0; channel < 32; channel += 8)
        {
            uint sum = 0;
            for (int i = 0; i < Smaller * Smaller; i++) sum += picture.Pixels[(top + i / Smaller) * picture.width + left + i % Smaller] >> channel & 255;
            mixed |= sum / (Smaller * Smaller) << channel;
        }
        return mixed;
    }
}
