using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The featured tab: the flash sale first, then the packs.</summary>
public sealed partial class ShopManager
{
    /// <summary>How long nothing can be bought after an offer has run out and the others have moved up, perhaps under the cursor.</summary>
    private const float MovedSeconds = 0.6f;

    [NotCloned] private TileList<ShopFeaturedItemUI>? saleTiles, packTiles;
    private double offersMoved = double.NegativeInfinity;
    /// <summary>The pack containing the finish or reticle that the player tried to buy.</summary>
    [NotCloned] private string? highlightedOffer;

    /// <summary>True when there are no offers; the shop then opens on the crates tab.</summary>
    public bool hideFeaturedTab { get; private set; }

    private void ToggleFeaturedTab(bool state)
    {
        if (!ToggleTab(featuredTabActiveButtonObj, featuredUI, state)) return;
        highlightedOffer = null;
        stage!.ShowRoom();
        stage.LightWall(0);
        featuredScrollSnap.horizontalNormalizedPosition = 0;
        ShowAvailableOffers();
        CheckFeaturedItem();
    }

    /// <summary>Refetches the offers.</summary>
    public void CheckFeaturedItem() => SaleManager.instance.ReadOffers().Forget("Reading the featured offers");

    /// <summary>Updates the tab button and the page from the available offers.</summary>
    public void ShowAvailableOffers()
    {
        ShopItemData[] open = [.. offers.featuredItems.Where(static offer => offer.available)];
        hideFeaturedTab = open.Length == 0;
        featuredTabButton.SetActive(!hideFeaturedTab);
        if (openTab != ShopTab.Featured) return;
        if (hideFeaturedTab) OnTabButtonClick(ShopTab.Crates);
        else InitializeFeaturedItems(open);
    }

    private void InitializeFeaturedItems(ShopItemData[] open)
    {
        saleTiles ??= new("Featured Sale UI Prefab", featuredItemHolder);
        packTiles ??= new("Featured Item UI Prefab", featuredItemHolder);
        ShopItemData[] before = [.. saleTiles.Shown.Concat(packTiles.Shown).Select(static tile => tile.itemData)];
        if (before.Length > 0 && !before.SequenceEqual(open)) offersMoved = Time.unscaledTimeAsDouble;
        saleTiles.Show([.. open.Where(static offer => offer.isFlashSale)], Fill);
        packTiles.Show([.. open.Where(static offer => !offer.isFlashSale)], Fill);
        foreach (ShopFeaturedItemUI sale in saleTiles.Shown) sale.transform.SetAsFirstSibling();
        ShowOfferTimes();

        void Fill(ShopFeaturedItemUI tile, ShopItemData offer) => tile.Assign(offer, offer.itemId == highlightedOffer, () =>
        {
            if (Time.unscaledTimeAsDouble < offersMoved + MovedSeconds) return;
            Sound.PlayButton1SFX();
            (offer.isFlashSale ? OnBuyFlashSaleClick(offer) : BuyPack(offer)).Forget("Buying an offer");
        });
    }

    /// <summary>Updates the offers' countdowns while the tab is open.</summary>
    public void ShowOfferTimes()
    {
        if (openTab != ShopTab.Featured || saleTiles is null) return;
        foreach (ShopFeaturedItemUI tile in saleTiles.Shown.Concat(packTiles!.Shown)) tile.ShowTime();
    }

    /// <summary>Scrolls an offer to the middle and highlights it.</summary>
    private void CenterItem(string offer)
    {
        if (packTiles?.Shown.FirstOrDefault(tile => tile.itemData.itemId == offer) is not { } tile)
        {
            Log.Warning($"Item with ID '{offer}' not found.");
            return;
        }
        Log.Info($"Item found at index: {packTiles.Shown.TakeWhile(other => other != tile).Count()}");
        highlightedOffer = offer;
        ShowAvailableOffers();
        var card = (RectTransform)tile.transform;
        UISystem.LayOut();
        featuredScrollSnap.ScrollIntoView(card, margin: (featuredScrollSnap.viewport!.width - card.width) / 2);
    }

    private async Task BuyPack(ShopItemData offer)
    {
        if (!CanPay(offer.paymentType, offer.price) || !await PlayFabManager.instance.PurchaseFeaturedItem(offer.itemId, offer.price)) return;
        SaleManager.instance.RecordPurchase(offer);
        itemGainAnimation.AssignIAPItemGain(offer);
    }

    private async Task OnBuyFlashSaleClick(ShopItemData offer)
    {
        if (await PlayFabManager.instance.PurchaseItemAsync(offer.itemId, CurrencyCodes.Gold, offer.price) is not null) FlashSalePurchasePayout(offer);
    }

    /// <summary>Logs and shows a purchase; the backend has already granted the cards.</summary>
    private void FlashSalePurchasePayout(ShopItemData offer)
    {
        string analyticsEvent = "purchase_flashsale_" + offer.itemHeader;
        FirebaseManager.instance.analytics.LogEvent(analyticsEvent);
        Log.Info($"Flash sale purchase event logged for item: {analyticsEvent}");
        SaleManager.instance.RecordPurchase(offer);
        itemGainAnimation.AssignIAPItemGain(offer);
    }
}
