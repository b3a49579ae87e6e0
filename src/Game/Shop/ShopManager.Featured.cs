using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Offers side by side: the sale of the day first, then packs.</summary>
public sealed partial class ShopManager
{
    [NotCloned] private TileList<ShopFeaturedItemUI>? saleTiles, packTiles;
    /// <summary>The offer that holds the finish or reticle that the player came for.</summary>
    [NotCloned] private string? pointedOffer;

    /// <summary>On a day without any offer the shop opens on its crates.</summary>
    public bool hideFeaturedTab { get; private set; }

    private void ToggleFeaturedTab(bool state)
    {
        if (!ToggleTab(featuredTabActiveButtonObj, featuredUI, state)) return;
        pointedOffer = null;
        stage!.ShowRoom();
        featuredScrollSnap.horizontalNormalizedPosition = 0;
        ShowAvailableOffers();
    }

    /// <summary>Brings the tab and its page in line with what is open now.</summary>
    public void ShowAvailableOffers()
    {
        ShopItemData[] open = [.. offers.featuredItems.Where(static offer => offer.available)];
        hideFeaturedTab = open.Length == 0;
        featuredTabButton.SetActive(!hideFeaturedTab);
        if (openTab != ShopTab.Featured) return;
        if (hideFeaturedTab) { OnTabButtonClick(ShopTab.Crates); return; }
        saleTiles ??= new("Featured Sale UI Prefab", featuredItemHolder);
        packTiles ??= new("Featured Item UI Prefab", featuredItemHolder);
        saleTiles.Show([.. open.Where(static offer => offer.isFlashSale)], Fill);
        packTiles.Show([.. open.Where(static offer => !offer.isFlashSale)], Fill);
        foreach (ShopFeaturedItemUI sale in saleTiles.Shown) sale.transform.SetAsFirstSibling();
        ShowOfferTimes();

        void Fill(ShopFeaturedItemUI tile, ShopItemData offer) => tile.Assign(offer, offer.itemId == pointedOffer, () =>
        {
            Sound.PlayButton1SFX();
            (offer.isFlashSale ? OnBuyFlashSaleClick(offer) : BuyPack(offer)).Forget("Buying an offer");
        });
    }

    /// <summary>How long offers stay open, for the page that shows them.</summary>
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
        pointedOffer = offer;
        ShowAvailableOffers();
        var card = (RectTransform)tile.transform;
        Interface.LayOut();
        featuredScrollSnap.ScrollIntoView(card, margin: (featuredScrollSnap.viewport!.width - card.width) / 2);
    }

    private async Task BuyPack(ShopItemData offer)
    {
        ShopItemData reward = offer.WithRefunds();
        if (!CanPay(offer.paymentType, offer.price) || !await PlayFabManager.instance.PurchaseFeaturedItem(offer.itemId, offer.price)) return;
        SaleManager.instance.NoteBought(offer);
        itemGainAnimation.AssignIAPItemGain(reward);
    }

    private async Task OnBuyFlashSaleClick(ShopItemData offer)
    {
        ShopItemData reward = offer.WithRefunds();
        if (!CanPay(offer.paymentType, offer.price)) return;
        if (await PlayFabManager.instance.PurchaseItemAsync(offer.itemId, CurrencyCodes.Gold, offer.price) is null) Log.Warning("PurchaseItemAsync failed.");
        else FlashSalePurchasePayout(offer, reward);
    }

    /// <summary>The service has granted the cards with the sale.</summary>
    private void FlashSalePurchasePayout(ShopItemData offer, ShopItemData reward)
    {
        string analyticsEvent = "purchase_flashsale_" + offer.itemHeader;
        FirebaseManager.instance.analytics.LogEvent(analyticsEvent);
        Log.Info($"Flash sale purchase event logged for item: {analyticsEvent}");
        SaleManager.instance.NoteBought(offer);
        itemGainAnimation.AssignIAPItemGain(reward);
    }
}
