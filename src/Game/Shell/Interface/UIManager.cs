using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>An icon for a kind of gun part.</summary>
public sealed class PartUI
{
    public PART_CATEGORY category;
    public Sprite? partSprite;
}

/// <summary>
/// The shell that all screens share: login and loading screen, waiting indicator, balances, popups, toast, name panel and profile.
/// Its parts are in the files beside this one, each with the elements it works on.
/// </summary>
public sealed partial class UIManager : Singleton<UIManager>
{
    public string versionStringFormat = "v{0} ({1})";

    // Colours and pictures that other screens take from here.
    public Color[] gunRarityTextColor = [], wrenfoldCamoRarityColor = [];
    public Color gunBuildPartUIUnlockedColor = Color.white, wrenfoldInactiveCamoVariantColor = Color.white, rankDefaultColor = Color.white,
        top100BgColor = Color.white, freeEntryAvailableColor = Color.white;
    public Sprite? transparentSprite;
    public Sprite?[] raritySprite = [];
    public List<PartUI> partUIList = [];

    public Sprite? GetPartUI(PART_CATEGORY category) => partUIList.Find(part => part.category == category)?.partSprite;
    public Color GetCamoRarityUIColor(int rarity) => rarity >= 0 && rarity < wrenfoldCamoRarityColor.Length ? wrenfoldCamoRarityColor[rarity] : Color.white;
}
