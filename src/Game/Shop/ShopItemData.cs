using System.Globalization;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Something that the shop offers, or that the player has been paid. It describes; it grants nothing by itself.</summary>
public sealed class ShopItemData
{
    /// <summary>One thing among what the player receives. Which of the last three is set follows from the type.</summary>
    public sealed record PayoutData
    {
        public PAYOUT payoutType;
        public int payoutAmount;
        public CamoData? camoData;
        public ReticleData? reticleData;
        public GunObject? gunData;
        /// <summary>Gold paid back for cards of this line that the gun can no longer use.</summary>
        public int refund;

        /// <summary>As a line of an offer tells it.</summary>
        public string Describe() => payoutType switch
        {
            PAYOUT.GUNS => $"{payoutAmount} {gunData!.displayName} {(payoutAmount == 1 ? "card" : "cards")}",
            PAYOUT.CAMO => camoData!.camoName,
            PAYOUT.RETICLE => reticleData!.reticleName + " reticle",
            PAYOUT.NORMAL_CURRENCY => Amount("cash"),
            PAYOUT.PREMIUM_CURRENCY => Amount("gold"),
            PAYOUT.EVENT_TICKET => Amount(payoutAmount == 1 ? "ticket" : "tickets"),
            PAYOUT.MEDAL => Amount(payoutAmount == 1 ? "medal" : "medals"),
            _ => Amount(""),
        };

        private string Amount(string unit) => string.Create(CultureInfo.InvariantCulture, $"{payoutAmount:N0} {unit}");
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

    /// <summary>What buying this offer now would pay, refunds for surplus cards included.</summary>
    public ShopItemData WithRefunds() => new() { payout = [.. payout.Select(static line => line with { refund = RefundOf(line) })] };

    private static int RefundOf(PayoutData line)
    {
        if (line.gunData is not { itemID: var id } || GunManager.instance.GetGunReferenceData(id) is not { gunLevel: > 0 } owned) return 0;
        GameTables tables = GameTables.Shipped;
        return tables.SurplusCards(id, owned.gunLevel, owned.itemCount, line.payoutAmount) * tables.Crates.RefundOf(tables.Gun(id).Crate);
    }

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
