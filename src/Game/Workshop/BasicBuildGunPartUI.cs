/*
 * Shows one choice for a part category: a part, or "None" at index -1. Assign sets the whole look
 * from the category, the index and the lock, so it has to run again when one of these changes. A
 * click on an unlocked tile goes to WorkshopManager, while a locked one fits nothing.
 */
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>A part tile in the list on the right.</summary>
public sealed class BasicBuildGunPartUI : Component
{
    /// <summary>Content address of a tile.</summary>
    public const string Address = "Basic Build Gun Part UI Prefab";
    private const float LockedAlpha = 0.28f;

    /// <summary>The part's thumbnail, the cross on the "None" tile, and the lock.</summary>
    public Image icon = null!, removeIcon = null!, lockedUI = null!;
    public Text gunPartNameText = null!, lockedUIText = null!;
    public SceneObject highlightObj = null!;
    public Button button = null!;
    /// <summary>-1 removes the part.</summary>
    public int partIndex;
    /// <summary>
    /// Null on the "None" tile, where Assign shows the cross and the manager's remove text.
    /// </summary>
    public GunPartData? data;
    public bool locked;

    protected override void Awake() => button.onClick.AddListener(OnGunPartButtonClick);

    public void Assign(GunPartCategoryData category, int partIndex, bool locked)
    {
        (data, this.partIndex, this.locked) = (partIndex >= 0 ? category.gunParts[partIndex] : null, partIndex, locked);
        removeIcon.SetActive(data is null);
        icon.SetActive(data is not null);
        (icon.sprite, icon.alpha) = (data?.icon, locked ? LockedAlpha : 1);
        gunPartNameText.text = data?.name ?? WorkshopManager.instance.basicBuildRemoveUIString;
        gunPartNameText.color = locked ? Style.Text2 : Style.Text1;
        lockedUI.SetActive(locked);
        // Relies on "None" never being locked: with index -1 and locked set, data is null and this
        // throws.
        lockedUIText.text = locked ? data!.unlocksAtLevel.ToString() : "";
        ToggleHighlightUI(partIndex == category.currentActivePartIndex);
    }

    public void ToggleHighlightUI(bool state) => highlightObj.SetActive(state);

    private void OnGunPartButtonClick()
    {
        WorkshopManager workshop = WorkshopManager.instance;
        // The category comes from the workshop's current selection, as the tile stores only its
        // part index.
        if (!locked) { AudioManager.instance.PlayButton3SFX(); workshop.ToggleActiveGunPart(workshop.currentActiveGunCategoryIndex, partIndex); return; }
        AudioManager.instance.PlayLocked();
        if (data!.itemUnlockMethod == ItemUnlockMethod.GUN_LEVEL_UP) workshop.SetupUnlockInfo(data);
    }
}
