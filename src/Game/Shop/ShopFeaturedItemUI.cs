/*
 * Fills one featured tile from an offer and keeps its countdown current. Assign takes the large
 * picture and the rarity tint from the first payout line, then picks one of two layouts: a single
 * amount for a flash sale, or a row per payout line for other offers. ShowTime works from the
 * offer that Assign stored, so it needs an earlier Assign, and it gets its end times from
 * SaleManager.
 */
using System.Globalization;
using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>A tile on the featured tab: a pack or the flash sale.</summary>
public sealed class ShopFeaturedItemUI : Component
{
    /// <summary>The image's bottom edge, as an anchor and an offset, so that image and text both grow in a tall window.</summary>
    public const float ImageBottomAnchor = 0.46f, ImageBottomOffset = 133;

    public Button button = null!;
    public Text itemHeaderText = null!, itemDescText = null!, itemPriceText = null!, itemAmountBig = null!, itemAmountSmall = null!, timeText = null!;
    public Image itemIcon = null!, rarityImg = null!;
    public SceneObject timeHolder = null!, highlightObj = null!;
    /// <summary>The offer's contents, one row each.</summary>
    public Text[] itemAmount = [];
    public Image[] itemThumbnails = [];

    public ShopItemData itemData { get; private set; } = null!;

    public void Assign(ShopItemData offer, bool highlighted, Action buy)
    {
        itemData = offer;
        highlightObj.SetActive(highlighted);
        // The payout needs at least one line; an empty one throws here.
        ShopItemData.PayoutData first = offer.payout[0];
        (itemHeaderText.text, itemDescText.text, itemPriceText.text) = (offer.itemHeader, offer.itemDesc, Util.Price(offer.paymentType, offer.price));
        if (offer.isTieredIAP) itemPriceText.text = $"<color=#FFF1D2>{itemPriceText.text}</color>";
        itemIcon.sprite = ShopSprites.Of(first);
        // A finish fills the picture area up to a margin of 2, while other pictures keep their
        // proportions inside wider margins.
        bool fills = first.payoutType == PAYOUT.CAMO;
        (itemIcon.preserveAspect, itemIcon.covers) = (!fills, fills);
        // The rarity comes from the gun, then the reticle. Payouts with neither count as common,
        // which Tint weakens from 0.42 to 0.168.
        RarityColors.Tint(rarityImg, first.gunData?.rarity ?? first.reticleData?.rarity ?? RARITY.COMMON, 0.42f);
        RectTransform rect = itemIcon.rectTransform;
        (rect.anchorMin, rect.anchorMax) = (new(0, ImageBottomAnchor), Vector2.One);
        (rect.offsetMin, rect.offsetMax) = (fills ? new(2, ImageBottomOffset) : new(30, ImageBottomOffset + 12), fills ? new(-2, -2) : new(-30, -46));
        itemAmountSmall.text = first.payoutAmount.ToString(CultureInfo.InvariantCulture);
        itemAmountBig.text = offer.isFlashSale ? "x" + itemAmountSmall.text : "";
        itemAmountSmall.transform.parent!.SetActive(offer.isFlashSale);
        // Goes through the tile's rows, not the payout, so that rows left over from an earlier
        // offer are switched off. With four rows and two payout lines, the last two are hidden.
        for (int i = 0; i < itemAmount.Length; i++)
        {
            bool used = !offer.isFlashSale && i < offer.payout.Length;
            itemAmount[i].transform.parent!.SetActive(used);
            if (!used) continue;
            ShopItemData.PayoutData line = offer.payout[i];
            (itemAmount[i].text, itemThumbnails[i].sprite) = (line.Describe(), line.reticleData?.reticleIconSprite ?? ShopSprites.Of(line));
        }
        button.SetOnClick(buy);
    }

    public void ShowTime()
    {
        DateTime? end = SaleManager.instance.EndOf(itemData);
        // SaleManager records end times only while no flash sale is on, so during one a tiered
        // offer has no end and its timer is hidden.
        timeHolder.SetActive(itemData.isFlashSale || end is not null);
        if (itemData.isFlashSale) UpdateSaleTimer(SaleManager.TimeUntilNextMidnightUTC);
        else if (end is { } closes) UpdateTieredIAPTimer(closes - Clock.UtcNow);
    }

    /// <summary>
    /// Shows 5 hours and 7 minutes as "05H 07M". The form with days appears only from 24 hours up,
    /// which the time to midnight reaches just at the start of a day.
    /// </summary>
    private void UpdateSaleTimer(TimeSpan left) =>
        timeText.text = left.ToString(left.Days > 0 ? "dd'D 'hh'H'" : "hh'H 'mm'M'", CultureInfo.InvariantCulture);

    /// <summary>Sprite 0 of this label is a clock.</summary>
    private void UpdateTieredIAPTimer(TimeSpan left) => timeText.text = left <= TimeSpan.Zero ? "00s"
        : left.TotalMinutes < 1 ? $"<color=#B22222>{left.Seconds}s</color>" : $"<sprite=0>{TimeLeft.Short(left)} ";
}
