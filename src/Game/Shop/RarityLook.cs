using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>How a rarity is told: by its name in its colour, as a tint that rises in a tile, or as a line below one.</summary>
public static class RarityLook
{
    public static Color Color(this RARITY rarity) => UIManager.instance.GetCamoRarityUIColor((int)rarity);

    /// <summary>"RARE" in its colour.</summary>
    public static string Label(this RARITY rarity) => $"<color={rarity.Color().ToHex()}>{rarity}</color>";

    public static void Tint(Image rise, RARITY rarity, float alpha = 0.34f) =>
        rise.color = rarity.Color().WithAlpha(rarity == RARITY.COMMON ? alpha * 0.4f : alpha);

    /// <summary>What is common is hardly marked.</summary>
    public static Color Line(this RARITY rarity) => rarity.Color().WithAlpha(rarity == RARITY.COMMON ? 0.25f : 1);
}
