/*
 * Fills a reward tile from one payout line: Setup picks the size and picture layout by payout
 * type, then the tint and name by the gun attached to the line, if any.
 */
using System.Globalization;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>One tile on the reward screen. Gun tiles are wider.</summary>
public sealed class IAPItemGain : Component
{
    private const float Side = 256, GunWidth = 478;

    public Plate plate = null!;
    public Image bgImage = null!, childBgImage = null!;
    public Text iapItemNameText = null!, iapItemGainText = null!;
    public LayoutElement size = null!;

    public PAYOUT itemType { get; private set; }

    public void Setup(ShopItemData.PayoutData line)
    {
        itemType = line.payoutType;
        Log.Info($"Setting up payout: {itemType}");
        bool gun = itemType == PAYOUT.GUNS, finish = itemType == PAYOUT.CAMO;
        // Given to the layout element and to the transform below, so that the layout and the
        // actual size agree.
        size.preferred = new(gun ? GunWidth : Side, Side);
        ((RectTransform)transform).SetSize(size.preferred);
        childBgImage.sprite = ShopSprites.Of(line);
        childBgImage.preserveAspect = !finish;
        // A finish covers nearly the whole tile, so its corners are cut to follow the plate's, one
        // unit less for the small inset. Other pictures stay uncut inside wider margins.
        childBgImage.cut = finish ? plate.cut - 1 : 0;
        if (finish) childBgImage.Filling(2, 2, 2, 2); else childBgImage.Filling(24, gun ? 14 : 26, 24, 76);
        if (line.gunData is { } owner) RarityColors.Tint(bgImage, owner.rarity, 0.42f); else bgImage.alpha = 0;
        iapItemNameText.text = line.gunData?.displayName ?? "";
        // Finishes and reticles are unique, so they show no amount.
        iapItemGainText.text = finish || itemType == PAYOUT.RETICLE ? "" : line.payoutAmount.ToString("N0", CultureInfo.InvariantCulture);
    }
}
