/*
 * Fills and wires the tiles with which a player picks finishes, reticles, colour variants and the
 * separately finished pieces of a gun part. Awake attaches the click handler and Assign later
 * supplies the content, so a tile can be given new content without rewiring. The handlers read the
 * tile's fields when clicked and pass the choice to WorkshopManager, which does the actual work.
 * Finish and reticle tiles leave their name, lock and price to a LockedItem and take their picture
 * and rarity colours from its static helpers.
 */
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>A tile in the finish list.</summary>
public sealed class BasicBuildCamoUI : Component
{
    /// <summary>Content address of a tile.</summary>
    public const string Address = "Camo UI Prefab";

    public Button button = null!;
    public Image colorTypeCamoImg = null!, colorPickerUI = null!, rarityImg = null!;
    public LockedItem locking = null!;
    public SceneObject highlightObj = null!;
    public CamoData? camoData;
    public bool unlocked = true;

    /// <summary>
    /// Passes the tile itself, so the manager sees the camoData and unlocked values of the latest
    /// Assign.
    /// </summary>
    protected override void Awake() => button.onClick.AddListener(() => WorkshopManager.instance.ChooseCamo(this));

    /// <summary>
    /// Debug mode counts as owning the finish, which lifts the lock, the price and the dark tint
    /// together, since they derive from the unlocked field rather than from camoUnlocked.
    /// </summary>
    public void Assign(CamoData camoData, bool camoUnlocked)
    {
        (this.camoData, unlocked) = (camoData, camoUnlocked || GameManager.instance.debugMode);
        UpdateImageSprite(camoData.camoIconSprite);
        colorPickerUI.SetActive(camoData.type == CAMO_TYPE.COLOR);
        rarityImg.color = LockedItem.RarityBarColor(camoData.rarity);
        // Tints the same image that received the sprite above; the two settings are independent,
        // so UpdateImageSprite can swap the picture later without losing the locked look.
        UpdateSpriteColor(LockedItem.PictureColor(unlocked));
        locking.Show(camoData.camoName, unlocked, camoData.itemUnlockMethod, camoData.unlockPrice, premium: true);
    }

    private void UpdateSpriteColor(Color color) => colorTypeCamoImg.color = color;

    /// <summary>
    /// A null sprite passes through the crop and clears the picture. Otherwise the full width and
    /// the band from 0.24 to 0.78 of the height remain, so a 100 by 100 swatch shows 100 by 54.
    /// </summary>
    public void UpdateImageSprite(Sprite? sprite) => colorTypeCamoImg.sprite = LockedItem.CropToTile(sprite);
    public void ToggleHighlightUI(bool state) => highlightObj.SetActive(state);
}

/// <summary>A tile in the reticle list.</summary>
public sealed class BasicBuildReticleUI : Component
{
    /// <summary>Content address of a tile.</summary>
    public const string Address = "Basic Build Reticle UI Prefab";

    public Button button = null!;
    public Image reticleIcon = null!, rarityImg = null!;
    public LockedItem locking = null!;
    public SceneObject highlightObj = null!;
    public ReticleData? reticleData;
    public bool unlocked;

    protected override void Awake() => button.onClick.AddListener(() => WorkshopManager.instance.ChooseReticle(this));

    public void Assign(ReticleData reticleData, bool reticleUnlocked)
    {
        (this.reticleData, unlocked) = (reticleData, reticleUnlocked || GameManager.instance.debugMode);
        (reticleIcon.sprite, reticleIcon.color) = (reticleData.reticleIconSprite, LockedItem.PictureColor(unlocked));
        rarityImg.color = LockedItem.RarityBarColor(reticleData.rarity);
        // With premium false, a locked reticle sold by BUY_WITH_IAP shows its lock but no price
        // label.
        locking.Show(reticleData.reticleName, unlocked, reticleData.itemUnlockMethod, reticleData.unlockPrice, premium: false);
    }

    /// <summary>
    /// Writes the same name colour as LockedItem.Show, and the later call wins, so a highlight set
    /// before Assign loses its text colour.
    /// </summary>
    public void ToggleHighlightUI(bool state)
    {
        highlightObj.SetActive(state);
        locking.nameText.color = state ? Style.Text1 : Style.Text2;
    }
}

/// <summary>Name, lock and price on the tile of an item that may be locked.</summary>
public sealed class LockedItem : Component
{
    private const float CommonAlpha = 0.25f;

    public Text nameText = null!, priceText = null!;
    public Image lockedUI = null!;
    public SceneObject priceUI = null!;

    /// <param name="premium">Whether items sold in packages are labelled "PREMIUM".</param>
    public void Show(string name, bool unlocked, ItemUnlockMethod method, int price, bool premium)
    {
        (nameText.text, nameText.color) = (name, unlocked ? Style.Text1 : Style.Text2);
        // A price needs a locked item and a known way to pay. For example, a locked BUY_WITH_IAP
        // item is packaged and priced if premium is true, but neither if it is false; a locked
        // BUY_WITH_CASH item is priced either way.
        bool packaged = premium && method == ItemUnlockMethod.BUY_WITH_IAP,
            priced = !unlocked && (packaged || method is ItemUnlockMethod.BUY_WITH_CASH or ItemUnlockMethod.BUY_WITH_GOLD);
        priceUI.SetActive(priced);
        lockedUI.SetActive(!unlocked);
        // An item without a price keeps the old text, which is why priceUI is switched on or off
        // in each call.
        if (priced) priceText.text = packaged ? "PREMIUM" : WorkshopManager.PriceText(method, price);
    }

    /// <summary>Locked items have a darker picture.</summary>
    public static Color PictureColor(bool unlocked) => unlocked ? Color.white : new(0.45f, 0.45f, 0.45f);

    /// <summary>Crops a square swatch to a wide tile.</summary>
    public static Sprite? CropToTile(Sprite? square) => square?.texture is { } sample ? new(sample) { uvMin = new(0, 0.24f), uvMax = new(1, 0.78f) } : square;

    /// <summary>Common items get only a faint bar.</summary>
    public static Color RarityBarColor(RARITY rarity) =>
        UIManager.instance.GetCamoRarityUIColor((int)rarity).WithAlpha(rarity == RARITY.COMMON ? CommonAlpha : 1);
}

/// <summary>A tile for one colour variant of the applied finish.</summary>
public sealed class CamoVariantUI : Component
{
    /// <summary>Content address of a tile.</summary>
    public const string Address = "Camo Variant Prefab";

    public Image camoVariantImg = null!;
    public SceneObject highlightObj = null!;
    public Button button = null!;
    public int camoVariantIndex;

    /// <summary>
    /// The sound's AudioManager is looked up here, in Awake, while WorkshopManager and the index
    /// are looked up at the click, so an index assigned later still counts.
    /// </summary>
    protected override void Awake() => button.OnClick(AudioManager.instance.PlayCamo,
        () => WorkshopManager.instance.UpdateActiveGunPartCamoVariantChange(camoVariantIndex));

    /// <summary>
    /// The variant must exist in camo.variantDict, which is indexed directly for both picture and
    /// name.
    /// </summary>
    public void Assign(CamoData camo, int variant, bool chosen)
    {
        (camoVariantIndex, camoVariantImg.sprite) = (variant, LockedItem.CropToTile(camo.variantDict[variant].sprite));
        name = camo.variantDict[variant].name;
        highlightObj.SetActive(chosen);
    }
}

/// <summary>Selects a separately finished piece of a part.</summary>
public sealed class SeperateCamoButton : Component
{
    /// <summary>Content address of a button.</summary>
    public const string Address = "Seperate Camo Button Prefab";

    public SceneObject activeObj = null!;
    public Text nameText = null!;
    public Button button = null!;
    public int seperateIndex;

    protected override void Awake() =>
        button.OnClick(AudioManager.instance.PlayButton4SFX, () => WorkshopManager.instance.OnSeperateButtonClick(seperateIndex));

    /// <summary>
    /// Leaves the active mark alone, so a button that gets a new index keeps its old look until
    /// SetStateActive is called.
    /// </summary>
    public void Assign(int index, string name) => (seperateIndex, nameText.text) = (index, name);
    public void SetStateActive(bool state)
    {
        activeObj.SetActive(state);
        nameText.color = state ? Style.Text1 : Style.Text2;
    }
}
