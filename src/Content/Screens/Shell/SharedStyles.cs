/*
 * Fills the UIManager's colour and sprite fields, and draws one gradient sprite per rarity with
 * Tint.
 */
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shell;

/// <summary>Colours and sprites that pages get from the <see cref="UIManager"/>.</summary>
internal static class SharedStyles
{
    /// <summary>In the order of <see cref="RARITY"/>.</summary>
    public static readonly Color[] Rarities = [Color.Hex("#C8C8C8"), Color.Hex("#00A9DC"), Color.Hex("#FF00FC"), Color.Hex("#FF4200")];

    public static void Fill(UIManager shell)
    {
        // Both fields refer to the same array as Rarities, so changing an element through one
        // changes it for all three.
        shell.gunRarityTextColor = shell.wrenfoldCamoRarityColor = Rarities;
        shell.raritySprite = [.. Rarities.Select(Tint)];
        (shell.gunBuildPartUIUnlockedColor, shell.wrenfoldInactiveCamoVariantColor) = (Style.Text1, Style.Text2);
        (shell.rankDefaultColor, shell.top100BgColor) = (Color.clear, Style.Signal.WithAlpha(0.12f));
        (shell.freeEntryAvailableColor, shell.freeEntryNotAvailableColor) = (Style.Gain, Style.Loss);
        shell.transparentSprite = new Sprite(new PixelTexture(1, 1));
        // Icons are looked up by the lower-case enum name, so a new PART_CATEGORY value needs an
        // icon of that name.
        shell.partUIList = [.. Enum.GetValues<PART_CATEGORY>()
            .Select(part => new PartUI { category = part, partSprite = Icons.Sprite(part.ToString().ToLowerInvariant()) })];
    }

    /// <summary>A tile's background gradient: tinted at the bottom, transparent from two thirds of its height.</summary>
    private static Sprite Tint(Color rarity)
    {
        const int height = 64;
        const float strongest = 0.22f, end = 0.65f;
        var ramp = new PixelTexture(1, height);
        // The alpha grows with the row: rows 0 to 22 are clamped to 0, and row 63 reaches the full
        // 0.22.
        for (int row = 0; row < height; row++)
            ramp.Pixels[row] = rarity.WithAlpha(strongest * Math.Clamp(1 - (1 - row / (height - 1f)) / end, 0, 1)).ToRgba32();
        return new Sprite(ramp);
    }
}
