/*
 * Takes a finish or reticle from the question to the fitted item. UpdatePurchasingCamo or
 * UpdatePurchasingReticle stores the choice in purchasing, and AskToBuy then builds the text from
 * it and opens the pop-up, so one of the two must run first. Confirming awaits ShopManager.Buy,
 * and on success the list is rebuilt, the item applied and its tile scrolled into view. Rejecting
 * only closes the pop-up; purchasing keeps its item until another replaces it or a purchase
 * succeeds.
 */
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Buying a finish or reticle from its list.</summary>
public sealed partial class WorkshopManager
{
    public SceneObject purchaseBlackBG = null!;
    public RectTransform purchaseUI = null!;
    public Text purchaseItemDescription = null!;
    public Image purchaseItemIcon = null!;
    public Button confirmPurchaseButton = null!, rejectPurchaseButton = null!;
    public Canvas camoReticlePlayerCashGoldCanvas = null!;
    public Button camoReticleCashButton = null!, camoReticleGoldButton = null!;
    public Text camoReticleCashText = null!, camoReticleGoldText = null!;

    /// <summary>The finish or reticle awaiting confirmation.</summary>
    [NotCloned] private Collectable? purchasing;

    private void BindPurchase()
    {
        // The handler plays its own click sound once it knows there is an item to buy, so none is
        // passed here. A listener can't await the task, hence Forget.
        confirmPurchaseButton.onClick.AddListener(() => OnConfirmPurchaseCamoOrReticle().Forget("Buying a finish"));
        rejectPurchaseButton.OnClick(Sounds.PlayButtonBack, () => TogglePurchaseUI(false));
        camoReticleCashButton.OnClick(Sounds.PlayButton1SFX, () => OpenMiniShop(ShopTab.Cash));
        camoReticleGoldButton.OnClick(Sounds.PlayButton1SFX, () => OpenMiniShop(ShopTab.Gold));
    }

    private void OpenMiniShop(ShopTab tab)
    {
        HideBanner();
        ShopManager.instance.ToggleMiniShop(true, tab);
    }

    /// <summary>
    /// PriceText and LogPurchaseAttempt treat every method other than gold as cash, so a further
    /// currency has to be added there as well as here.
    /// </summary>
    private static bool IsForSale(ItemUnlockMethod method) => method is ItemUnlockMethod.BUY_WITH_GOLD or ItemUnlockMethod.BUY_WITH_CASH;
    /// <summary>A price, prefixed with its currency icon.</summary>
    internal static string PriceText(ItemUnlockMethod method, int price) =>
        Format("{0}{1:#,#}", method == ItemUnlockMethod.BUY_WITH_GOLD ? Util.GOLD_SPRITE : Util.CASH_SPRITE, price);

    /// <summary>
    /// Exactly one of the two arguments is set, and the rest of the flow tells a finish from a
    /// reticle by whether Camo is null.
    /// </summary>
    private void UpdatePurchasingCamo(CamoData camo) => purchasing = new(camo, null);
    private void UpdatePurchasingReticle(ReticleData reticle) => purchasing = new(null, reticle);

    /// <summary>
    /// The name is tinted with its rarity's colour, and a price of 1500 appears as "1,500" behind
    /// the currency icon.
    /// </summary>
    private void AskToBuy()
    {
        Collectable item = purchasing!;
        string rarity = GunObject.ToHex(UIManager.instance.GetCamoRarityUIColor((int)item.Rarity));
        UpdatePurchaseUI(Format("Purchase {0} for  {1}?", $"<color=#{rarity}>{item.Name}</color>", PriceText(item.Method, item.Price)),
            item.Camo?.camoShopSprite ?? item.Reticle?.reticleShopSprite);
        TogglePurchaseUI(true);
    }

    private void UpdatePurchaseUI(string desc, Sprite? icon) => (purchaseItemDescription.text, purchaseItemIcon.sprite) = (desc, icon);

    /// <summary>
    /// Confirm can be clicked only while the pop-up is open. On closing, HideBanner waits for the
    /// end of the animation, so that the pop-up stays visible while it shrinks.
    /// </summary>
    public void TogglePurchaseUI(bool state)
    {
        confirmPurchaseButton.interactable = state;
        if (!state) { purchaseUI.DoExpandCloseUIAnimation(unlockInfoPopUpTime, HideBanner); return; }
        // The same call ends the closing animation, so it has to come before the canvas and
        // backdrop are switched on.
        HideBanner();
        unlockInfoPopUpCanvas.enabled = true;
        purchaseBlackBG.SetActive(true);
        Sounds.PlayPopUp();
        purchaseUI.DoExpandUIAnimation(unlockInfoPopUpTime, null);
    }

    /// <summary>Buys the item and applies it. Nothing changes if the backend refuses.</summary>
    public async Task OnConfirmPurchaseCamoOrReticle()
    {
        if (purchasing is not { } item) return;
        // Stays disabled during the wait, so a second click can't start another purchase; opening
        // the pop-up again enables it.
        confirmPurchaseButton.interactable = false;
        Sounds.PlayButton1SFX();
        // Remembered because the selection can change during the await; the item must not be
        // applied to another gun.
        GunObject gun = activeGun!;
        string kind = item.Camo is null ? "Reticle" : "Camo";
        LogPurchaseAttempt(item);
        bool bought = await ShopManager.instance.Buy(item, inWorkshop: true);
        if (activeGun != gun) return; // the bench was cleared meanwhile
        TogglePurchaseUI(false);
        if (!bought) return;
        Log.Info($"[{item.Method}] Grant{kind} SUCCESS");
        purchasing = null;
        // In both lists, what the player owns comes first, so the bought item has moved.
        if (item.Camo is { } camo)
        {
            // The order matters: the rebuilt list supplies the tile that First looks up, and First
            // throws if the item isn't among those shown.
            UpdateColorAndCamoUI();
            OnChangeCamo(camo.camoID);
            basicBuildCamoScrollRect.ScrollIntoView((RectTransform)gunCamoUIPool.Shown.First(tile => tile.camoData == camo).transform);
        }
        else
        {
            // The same three steps as for a finish; Reticle can't be null here, as Camo is.
            UpdateReticleUI();
            OnChangeReticle(item.Reticle!, true);
            basicBuildReticleScrollRect.ScrollIntoView((RectTransform)gunReticleUIPool.Shown.First(tile => tile.reticleData == item.Reticle).transform);
        }
        Log.Info($"[{item.Method}] {kind} flow COMPLETE");
    }

    /// <summary>
    /// Writes to the log and decides nothing. With a balance of 300 and a price of 500 it notes the
    /// shortfall and returns, yet the caller still goes on to Buy, whose result alone counts.
    /// </summary>
    private static void LogPurchaseAttempt(Collectable item)
    {
        PlayerDataManager wallet = PlayerDataManager.instance;
        (string currency, int balance) =
            item.Method == ItemUnlockMethod.BUY_WITH_GOLD ? ("Gold", wallet.lastUpdatedGoldAmt) : ("Cash", wallet.lastUpdatedCashAmt);
        Log.Info($"[{item.Method}] Current{currency}={balance}, Price={item.Price}");
        if (balance < item.Price) { Log.Info($"[{item.Method}] Insufficient {currency.ToLowerInvariant()}"); return; }
        Log.Info($"[{item.Method}] Enough {currency.ToLowerInvariant()}, starting purchase flow");
        if (item.Camo is { } camo) Log.Info($"[{item.Method}] Granting camo: {camo.camoID}");
        else Log.Info($"[{item.Method}] Granting reticle: {item.Reticle!.reticleID}");
    }

    private void ToggleCamoReticlePlayerCashGoldUI(bool state) => camoReticlePlayerCashGoldCanvas.enabled = state;
    /// <summary>
    /// The amount arrives as finished text; only the currency icon is put in front.
    /// </summary>
    public void UpdateCamoReticlePlayerCashUI(string text) => camoReticleCashText.text = Util.CASH_SPRITE + text;
    public void UpdateCamoReticlePlayerGoldUI(string text) => camoReticleGoldText.text = Util.GOLD_SPRITE + text;
}
