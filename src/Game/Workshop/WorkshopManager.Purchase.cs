using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Buying a finish or a reticle where it is chosen.</summary>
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

    /// <summary>What the player is asked about.</summary>
    /// <param name="Buy">Pays with a currency and fetches the thing.</param>
    /// <param name="Use">Puts it on the gun.</param>
    private sealed record Offer(string Name, RARITY Rarity, Sprite? Picture, int Price, ItemUnlockMethod Method, Func<string, Task<bool>> Buy, Action Use,
        CamoID? Finish = null);
    [NotCloned] private Offer? purchasing;

    private void BindPurchase()
    {
        confirmPurchaseButton.onClick.AddListener(() => OnConfirmPurchaseCamoOrReticle().Forget("Buying a finish"));
        Bind(rejectPurchaseButton, Sounds.PlayButtonBack, () => TogglePurchaseUI(false));
        Bind(camoReticleCashButton, Sounds.PlayButton1SFX, () => ShopManager.instance.ToggleMiniShop(true, ShopTab.Cash));
        Bind(camoReticleGoldButton, Sounds.PlayButton1SFX, () => ShopManager.instance.ToggleMiniShop(true, ShopTab.Gold));
    }

    private static bool IsForSale(ItemUnlockMethod method) => method is ItemUnlockMethod.BUY_WITH_GOLD or ItemUnlockMethod.BUY_WITH_CASH;
    /// <summary>An amount behind the icon of its currency.</summary>
    internal static string PriceText(ItemUnlockMethod method, int price) =>
        Format("{0}{1:#,#}", method == ItemUnlockMethod.BUY_WITH_GOLD ? Util.GOLD_SPRITE : Util.CASH_SPRITE, price);

    private void AskToBuy(Offer offer)
    {
        purchasing = offer;
        string rarity = GunObject.ToHex(UIManager.instance.GetCamoRarityUIColor((int)offer.Rarity));
        purchaseItemDescription.text = Format("Purchase {0} for  {1}?", $"<color=#{rarity}>{offer.Name}</color>", PriceText(offer.Method, offer.Price));
        purchaseItemIcon.sprite = offer.Picture;
        TogglePurchaseUI(true);
    }

    public void TogglePurchaseUI(bool state)
    {
        confirmPurchaseButton.interactable = state;
        if (!state) { purchaseUI.DoExpandCloseUIAnimation(unlockInfoPopUpTime, HideBanner); return; }
        HideBanner();
        unlockInfoPopUpCanvas.enabled = true;
        purchaseBlackBG.SetActive(true);
        Sounds.PlayPopUp();
        purchaseUI.DoExpandUIAnimation(unlockInfoPopUpTime, null);
    }

    /// <summary>Pays and puts the new thing on the gun. Nothing changes where the service refuses.</summary>
    public async Task OnConfirmPurchaseCamoOrReticle()
    {
        if (purchasing is not { } offer) return;
        confirmPurchaseButton.interactable = false;
        Sounds.PlayButton1SFX();
        bool gold = offer.Method == ItemUnlockMethod.BUY_WITH_GOLD;
        PlayerDataManager wallet = PlayerDataManager.instance;
        int missing = offer.Price - (gold ? wallet.lastUpdatedGoldAmt : wallet.lastUpdatedCashAmt);
        if (missing > 0)
        {
            TogglePurchaseUI(false);
            if (gold) UIManager.instance.ShowInsufficientGoldMini(missing); else UIManager.instance.ShowInsufficientCashMini(missing);
            return;
        }
        bool bought;
        using (UIManager.instance.ShowWaiting())
        {
            bought = await offer.Buy(gold ? CurrencyCodes.Gold : CurrencyCodes.Cash);
            if (bought) await wallet.UpdateCurrencyUI();
        }
        purchasing = null;
        TogglePurchaseUI(false);
        if (!bought) return;
        Sounds.PlayLuckyReward();
        ShopManager.instance.itemGainAnimation.Assign(offer.Name, offer.Picture, offer.Rarity, offer.Finish is { } finish ? activeGun?.build.In(finish) : null);
        ShopManager.instance.itemGainAnimation.StartAnimation(false);
        if (activeGun is not null) offer.Use();
    }

    private void ShowFinishBalances()
    {
        camoReticleCashText.text = Format("{0}{1:N0}", Util.CASH_SPRITE, PlayerDataManager.instance.lastUpdatedCashAmt);
        camoReticleGoldText.text = Format("{0}{1:N0}", Util.GOLD_SPRITE, PlayerDataManager.instance.lastUpdatedGoldAmt);
    }
}
