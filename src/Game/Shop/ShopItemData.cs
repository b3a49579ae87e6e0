using System.Globalization;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Something that the shop offers, or that the player has been paid. It describes; it grants nothing by itself.</summary>
public sealed class ShopItemData
{
    /// <summary>One thing among what the player receives. Which of the last three is set follows from the type.</summary>
    public sealed class PayoutData
    {
        public PAYOUT payoutType;
        public int payoutAmount;
        public CamoData? camoData;
        public ReticleData? reticleData;
        public GunObject? gunData;

        /// <summary>As a line of an offer tells it.</summary>
        public string Describe() => payoutType switch
        {
            PAYOUT.GUNS => $"{payoutAmount} x {gunData!.displayName}",
            PAYOUT.CAMO => camoData!.camoName,
            PAYOUT.RETICLE => reticleData!.reticleName + " reticle",
            _ => Util.Price(payoutType, payoutAmount),
        };
    }

    public bool isFlashSale, isTieredIAP, havePrevTieredIAP;
    public string itemId = "", itemHeader = "", itemDesc = "", itemPrice = "";
    public string? prevTieredIAPID;
    public PAYMENT paymentType;
    public PayoutData[] payout = [];
    public bool available = true;

    /// <summary>The price as a number; 0 for what is paid by watching a clip.</summary>
    public int price => itemPrice.Length == 0 ? 0 : int.Parse(itemPrice, CultureInfo.InvariantCulture);

    public static ShopItemData From(OfferEntry entry) => new()
    {
        isFlashSale = entry.IsFlashSale, isTieredIAP = entry.IsTieredIAP, havePrevTieredIAP = entry.HavePrevTieredIAP, prevTieredIAPID = entry.PrevTieredIAPID,
        itemId = entry.ItemId, itemHeader = entry.ItemHeader, itemDesc = entry.ItemDesc, itemPrice = entry.ItemPrice, paymentType = entry.PaymentType,
        payout = [.. entry.Payout.Select(Line)],
    };

    public static ShopItemData From(RewardEntry reward) => new() { payout = [.. reward.Payout.Select(Line)] };

    /// <summary>A reward in one currency.</summary>
    public static ShopItemData Of(PAYOUT kind, int amount) => new() { payout = [new() { payoutType = kind, payoutAmount = amount }] };

    private static PayoutData Line(PayoutEntry entry) => new()
    {
        payoutType = entry.PayoutType, payoutAmount = entry.PayoutAmount,
        camoData = entry.CamoData is { } camo ? GunManager.instance.GetCamo(camo, GunID.M4) : null,
        reticleData = entry.ReticleData is { } reticle ? GunManager.instance.GetReticle(reticle) : null,
        gunData = entry.GunData is { } gun ? GunManager.instance.GetGunData(gun) : null,
    };
}

/// <summary>The packs that the shop sells, from the tables that the service reads too.</summary>
public sealed class ShopOffers(GameTables tables)
{
    public IReadOnlyList<ShopItemData> featuredItems { get; } = Offers(tables.Featured.FeaturedItems);
    public IReadOnlyList<ShopItemData> goldItems { get; } = Offers(tables.Exchanges.GoldItems);
    public IReadOnlyList<ShopItemData> cashItems { get; } = Offers(tables.Exchanges.CashItems);
    public IReadOnlyList<ShopItemData> ticketItems { get; } = Offers(tables.Exchanges.TicketItems);

    private static IReadOnlyList<ShopItemData> Offers(IReadOnlyList<OfferEntry> entries) => [.. entries.Select(ShopItemData.From)];
}
