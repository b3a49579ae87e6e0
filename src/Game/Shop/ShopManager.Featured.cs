using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Offers side by side: the sale of the day first, then packs.</summary>
public sealed partial class ShopManager
{
    [NotCloned] private TileList<ShopFeaturedItemUI>? saleTiles, packTiles;

    /// <summary>On a day without any offer the shop opens on its crates.</summary>
    public bool hideFeaturedTab { get; private set; }

    private void ShowFeatured()
    {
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

        void Fill(ShopFeaturedItemUI tile, ShopItemData offer) => tile.Assign(offer, () =>
        {
            Sound.PlayButton1SFX();
            BuyFeatured(offer).Forget("Buying an offer");
        });
    }

    /// <summary>How long offers stay open, for the page that shows them.</summary>
    public void ShowOfferTimes()
    {
        if (openTab != ShopTab.Featured || saleTiles is null) return;
        foreach (ShopFeaturedItemUI tile in saleTiles.Shown.Concat(packTiles!.Shown)) tile.ShowTime();
    }

    /// <summary>Moves the page until an offer is seen.</summary>
    private void CenterItem(string offer)
    {
        if (packTiles?.Shown.FirstOrDefault(tile => tile.itemData.itemId == offer) is not { } tile)
        {
            Log.Warning($"Item with ID '{offer}' not found.");
            return;
        }
        featuredScrollSnap.ScrollIntoView((RectTransform)tile.transform);
    }

    private async Task BuyFeatured(ShopItemData offer)
    {
        if (!CanPay(offer.paymentType, offer.price)) return;
        PlayFabManager online = PlayFabManager.instance;
        bool bought = offer.isFlashSale ? await online.PurchaseItemAsync(offer.itemId, CurrencyCodes.Gold, offer.price) is not null
            : await online.PurchaseFeaturedItem(offer.itemId, offer.price);
        if (!bought) return;
        SaleManager.instance.NoteBought(offer);
        itemGainAnimation.AssignIAPItemGain(offer);
    }
}
