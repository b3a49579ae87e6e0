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

    /// <summary>What the player is asked about, and how it gets onto the gun.</summary>
    [NotCloned] private (Collectable Item, Action Use)? purchasing;

    private void BindPurchase()
    {
        confirmPurchaseButton.onClick.AddListener(() => OnConfirmPurchaseCamoOrReticle().Forget("Buying a finish"));
        rejectPurchaseButton.OnClick(Sounds.PlayButtonBack, () => TogglePurchaseUI(false));
        camoReticleCashButton.OnClick(Sounds.PlayButton1SFX, () => ShopManager.instance.ToggleMiniShop(true, ShopTab.Cash));
        camoReticleGoldButton.OnClick(Sounds.PlayButton1SFX, () => ShopManager.instance.ToggleMiniShop(true, ShopTab.Gold));
    }

    private static bool IsForSale(ItemUnlockMethod method) => method is ItemUnlockMethod.BUY_WITH_GOLD or ItemUnlockMethod.BUY_WITH_CASH;
    /// <summary>An amount behind the icon of its currency.</summary>
    internal static string PriceText(ItemUnlockMethod method, int price) =>
        Format("{0}{1:#,#}", method == ItemUnlockMethod.BUY_WITH_GOLD ? Util.GOLD_SPRITE : Util.CASH_SPRITE, price);

    private void AskToBuy(Collectable item, Action use)
    {
        purchasing = (item, use);
        string rarity = GunObject.ToHex(UIManager.instance.GetCamoRarityUIColor((int)item.Rarity));
        purchaseItemDescription.text = Format("Purchase {0} for  {1}?", $"<color=#{rarity}>{item.Name}</color>", PriceText(item.Method, item.Price));
        purchaseItemIcon.sprite = item.Camo?.camoShopSprite ?? item.Reticle?.reticleShopSprite;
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
        if (purchasing is not { } wanted) return;
        confirmPurchaseButton.interactable = false;
        Sounds.PlayButton1SFX();
        bool bought = await ShopManager.instance.Buy(wanted.Item, activeGun!.build);
        if (bought) purchasing = null;
        TogglePurchaseUI(false);
        if (bought && activeGun is not null) wanted.Use();
    }

    private void ShowFinishBalances()
    {
        camoReticleCashText.text = Format("{0}{1:N0}", Util.CASH_SPRITE, PlayerDataManager.instance.lastUpdatedCashAmt);
        camoReticleGoldText.text = Format("{0}{1:N0}", Util.GOLD_SPRITE, PlayerDataManager.instance.lastUpdatedGoldAmt);
    }
}
