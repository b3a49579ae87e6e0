/*
 * Shows one gun as a selectable card and tracks whether its "new" alert is still due.
 * AssignGunData copies the gun's entry into a fresh GunSelectionData and redraws the card from it.
 * A click goes to Choose, which clears the alert, remembers that in Preferences and asks
 * WorkshopManager to show the gun. Highlighting is separate: ToggleHighlightedUI resizes and
 * recolours the card from the data assigned last.
 */
using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>A gun's card in the selection.</summary>
public sealed class GunSelectionUI : Component
{
    /// <summary>Content address of a card.</summary>
    public const string Address = "Gun Selection UI Prefab";
    private const float SizeSeconds = 0.1f, RarityAlpha = 0.34f, CommonAlpha = 0.14f;

    public Text gunNameText = null!, gunLevelText = null!, gunXPText = null!;
    public Image gunIcon = null!, gunLevelBar = null!, gunBG = null!;
    public SceneObject gunUpgradeReadyIndicator = null!, lockedUI = null!, unlockedUI = null!, alertUI = null!, highlightObj = null!;
    public Button button = null!;
    public Vector2 selectedSize = new(398, 180), unselectedSize = new(360, 176);
    public RectTransform rectTransform => (RectTransform)transform;

    /// <summary>
    /// Starts as blank data rather than null, with itemID UNASSIGNED until a gun is assigned.
    /// </summary>
    private GunSelectionData assignedGunData = new();
    private bool newSeen;
    public GunSelectionData GetAssignedGunData() => assignedGunData;
    /// <summary>Whether the gun was viewed in this session.</summary>
    public bool HasSeen() => newSeen;
    /// <summary>For the next player.</summary>
    public void ForgetSeen() => newSeen = false;

    protected override void Awake() => button.onClick.AddListener(Choose);

    public void AssignGunData(GunReferenceData gunObjRef)
    {
        // A new object for each assignment, so data already handed out through GetAssignedGunData
        // or Choose doesn't change under its holder.
        assignedGunData = new();
        assignedGunData.CopyStats(gunObjRef);
        GunSelectionData gun = assignedGunData;
        (name, gunNameText.text, gunIcon.sprite) = ($"{gun.itemID} Card", gun.displayName, gun.icon);
        gunLevelText.text = $"LEVEL {gun.level}";
        gunXPText.text = $"{gun.currentXP}/{gun.nextStep.cards}";
        gunLevelBar.fillAmount = gun.progress;
        lockedUI.SetActive(!gun.unlocked);
        unlockedUI.SetActive(gun.unlocked);
        // Progress is also 1 at max level, so that case has to be excluded.
        gunUpgradeReadyIndicator.SetActive(gun.unlocked && !gun.isMaxLevel && gun.progress >= 1);
        // A first gun counts as seen from the start and so gets no alert. The |= keeps an earlier
        // true when the card is refreshed.
        newSeen |= GunManager.IsFirstGun(gun.itemID);
        // Needs an owned gun at level 1 that was viewed neither in this session nor, by the stored
        // key, before. An owned level 2 gun shows no alert even if never opened.
        alertUI.SetActive(gun is { unlocked: true, level: 1 } && !newSeen && Preferences.GetInt(gun.itemIdString + GunManager.SeenKey) == 0);
        if (alertUI.activeSelf) Log.Info($"New {gun.itemID}");
        // Passes the current highlight back in, so refreshing the data doesn't deselect the card.
        SetState(gun.rarity, gun.unlocked, highlightObj.activeSelf);
    }

    private void SetState(RARITY gunRarity, bool unlocked, bool selected)
    {
        highlightObj.SetActive(selected);
        gunBG.color = UIManager.instance.gunRarityTextColor[(int)gunRarity].WithAlpha(gunRarity == RARITY.COMMON ? CommonAlpha : RarityAlpha);
        // A locked gun is shown as a silhouette.
        (gunIcon.color, gunNameText.color) = unlocked ? (Color.white, Style.Text1) : (Color.black, Style.Text2);
    }

    public void ToggleHighlightedUI(bool state)
    {
        // Without this check, repeating the same state would start the size tween again. SetState
        // below updates highlightObj, which the next call compares with.
        if (highlightObj.activeSelf == state) return;
        SetSize(state);
        SetState(assignedGunData.rarity, assignedGunData.unlocked, state);
    }

    private void SetSize(bool state)
    {
        // Starts from the current size, so a change of selection halfway through a resize doesn't
        // jump.
        Vector2 from = rectTransform.size, to = state ? selectedSize : unselectedSize;
        new Tween(SizeSeconds, progress => rectTransform.SetSize(Vector2.Lerp(from, to, progress)), target: rectTransform, channel: "size");
    }

    private void Choose()
    {
        newSeen = true;
        alertUI.SetActive(false);
        // Lasts beyond newSeen: ForgetSeen resets the flag but leaves this key in place.
        Preferences.SetInt(assignedGunData.itemIdString + GunManager.SeenKey, 1);
        AudioManager.instance.PlayButton2SFX();
        WorkshopManager.instance.ShowcaseSelectedGunInWorkshop(assignedGunData);
    }

    // The game doesn't call this: it fills cards from the catalogue's entries.
    public void AssignGunData(GunObject gunObjRef)
    {
        var entry = new GunReferenceData { gunID = gunObjRef.itemID, gunRef = gunObjRef };
        // The entry must be loaded before it is assigned, because CopyStats reads level, cards and
        // lock state from it straight away.
        entry.LoadData(gunObjRef.GetItemInstanceID(), gunObjRef.level, gunObjRef.currentXP, gunObjRef.unlocked);
        AssignGunData(entry);
    }
}
