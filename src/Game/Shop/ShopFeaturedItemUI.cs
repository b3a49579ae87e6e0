using System.Globalization;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>An offer of the featured page: a pack, or the sale of the day.</summary>
public sealed class ShopFeaturedItemUI : Component
{
    /// <summary>Width by height of the picture on a pack.</summary>
    private const float Aspect = 1.53f;

    public Button button = null!;
    public Text itemHeaderText = null!, itemDescText = null!, itemPriceText = null!, itemAmountBig = null!, timeText = null!;
    public Image itemIcon = null!;
    public SceneObject timeHolder = null!;
    /// <summary>What the offer holds, line by line.</summary>
    public Text[] payoutLines = [];

    public ShopItemData itemData { get; private set; } = null!;

    public void Assign(ShopItemData offer, Action buy)
    {
        itemData = offer;
        ShopItemData.PayoutData first = offer.payout[0];
        (itemHeaderText.text, itemDescText.text, itemPriceText.text) = (offer.itemHeader, offer.itemDesc, Util.Price(offer.paymentType, offer.price));
        itemIcon.sprite = ShopPictures.Of(first, Aspect);
        bool fills = first.payoutType == PAYOUT.CAMO;
        itemIcon.preserveAspect = !fills;
        if (fills) itemIcon.AcrossTop(2, 2, 2, 286); else itemIcon.AcrossTop(30, 46, 30, 230);
        itemAmountBig.text = offer.isFlashSale ? "x" + first.payoutAmount.ToString(CultureInfo.InvariantCulture) : "";
        for (int i = 0; i < payoutLines.Length; i++)
        {
            bool used = !offer.isFlashSale && i < offer.payout.Length;
            payoutLines[i].SetActive(used);
            if (used) payoutLines[i].text = offer.payout[i].Describe();
        }
        button.OnlyDoes(buy);
    }

    public void ShowTime()
    {
        DateTime? end = SaleManager.instance.EndOf(itemData);
        timeHolder.SetActive(itemData.isFlashSale || end is not null);
        if (itemData.isFlashSale) timeText.text = SaleManager.TimeUntilNextMidnightUTC.ToString("hh'H 'mm'M'", CultureInfo.InvariantCulture);
        else if (end is { } closes) timeText.text = TimeLeft.Short(closes - Clock.UtcNow);
    }
}
