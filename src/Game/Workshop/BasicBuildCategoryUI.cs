/*
 * Shows one part category of a gun as a tile and reports clicks on it. AssignData fills the tile
 * and leaves it unhighlighted; a click only passes the index on to WorkshopManager, and the
 * highlight changes when ToggleHighlighUI is called.
 */
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>A category tile in the strip below the gun.</summary>
public sealed class BasicBuildCategoryUI : Component
{
    /// <summary>Content address of a tile.</summary>
    public const string Address = "Basic Build Category UI Prefab";

    /// <summary>
    /// Handed back to WorkshopManager on a click, so it has to be the category's position in the
    /// list that the manager uses.
    /// </summary>
    public int partCategoryIndex;
    public PART_CATEGORY partCategory;
    public SceneObject highlightObj = null!;
    public Button button = null!;
    public Text categoryNameText = null!;
    public Image partIMG = null!;

    protected override void Awake() => button.onClick.AddListener(OnButtonClick);

    public void AssignData(GunPartCategoryData categoryData, int index)
    {
        (partCategoryIndex, partCategory) = (index, categoryData.partCategory);
        name = partCategory + " Kind";
        categoryNameText.text = categoryData.displayName;
        partIMG.sprite = UIManager.instance.GetPartUI(partCategory);
        ToggleHighlighUI(false);
    }

    public void ToggleHighlighUI(bool state)
    {
        highlightObj.SetActive(state);
        categoryNameText.color = state ? Style.Text1 : Style.Text2;
        // The picture keeps its colour and only drops to 90% opacity when not highlighted, while
        // the name changes colour.
        partIMG.color = Style.Text1.WithAlpha(state ? 1 : 0.9f);
    }

    private void OnButtonClick()
    {
        AudioManager.instance.PlayButton4SFX();
        WorkshopManager.instance.OnGunCategoryButtonClick(partCategoryIndex);
    }

    // The game doesn't call this: AssignData gives the knife's tiles the same names.
    public void HandleMeleeWeapons(GunID gunID)
    {
        if (gunID == GunID.COMBATKNIFE && partCategory is PART_CATEGORY.HILT or PART_CATEGORY.BLADE) categoryNameText.text = partCategory.ToString();
    }
}
