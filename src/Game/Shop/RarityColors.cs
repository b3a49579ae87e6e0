using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Rarity colours for the UI: a label, a tile gradient and an underline.</summary>
public static class RarityColors
{
    public static Color Color(this RARITY rarity) => UIManager.instance.GetCamoRarityUIColor((int)rarity);

    /// <summary>"RARE" in its colour.</summary>
    public static string Label(this RARITY rarity) => $"<color={rarity.Color().ToHex()}>{rarity}</color>";

    public static void Tint(Image gradient, RARITY rarity, float alpha = 0.34f) =>
        gradient.color = rarity.Color().WithAlpha(rarity == RARITY.COMMON ? alpha * 0.4f : alpha);

    /// <summary>The underline colour, faint for common items.</summary>
    public static Color UnderlineColor(this RARITY rarity) => rarity.Color().WithAlpha(rarity == RARITY.COMMON ? 0.25f : 1);
}
