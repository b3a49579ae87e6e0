/*
 * Turns the table entries for offers into the objects that the shop's tabs list and sell.
 * ShopOffers reads the tables once, at construction, and passes each entry through From, which
 * converts its payouts with Line. Line looks up finishes, reticles and guns in
 * GunManager.instance, so that has to be ready before a ShopOffers is built. Of skips the tables
 * and wraps a single currency amount for the reward screen.
 */
using System.Globalization;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Describes a shop offer or a reward. It grants nothing by itself.</summary>
public sealed class ShopItemData
{
    /// <summary>One item of a payout. The type decides which of the camo, reticle and gun fields is set.</summary>
    public sealed record PayoutData
    {
        public PAYOUT payoutType;
        public int payoutAmount;
        public CamoData? camoData;
        public ReticleData? reticleData;
        public GunObject? gunData;

        /// <summary>The label in an offer's list of contents.</summary>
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
    /// <summary>
    /// itemPrice must be empty or a plain integer such as "1200". The price property parses it
    /// without allowing thousands separators, so "1,200" would throw a FormatException.
    /// </summary>
    public string itemId = "", itemHeader = "", itemDesc = "", itemPrice = "";
    public string? prevTieredIAPID;
    public PAYMENT paymentType;
    /// <summary>
    /// The exchange lists and the medal shop read payout[0] without checking the length, so their
    /// offers need at least one entry.
    /// </summary>
    public PayoutData[] payout = [];
    /// <summary>
    /// From leaves this at true. The featured tab and the medal shop filter on it each time they
    /// list their offers.
    /// </summary>
    public bool available = true;

    /// <summary>The price as a number; 0 for ad rewards.</summary>
    public int price => itemPrice.Length == 0 ? 0 : int.Parse(itemPrice, CultureInfo.InvariantCulture);

    public static ShopItemData From(OfferEntry entry) => new()
    {
        isFlashSale = entry.IsFlashSale, isTieredIAP = entry.IsTieredIAP, havePrevTieredIAP = entry.HavePrevTieredIAP, prevTieredIAPID = entry.PrevTieredIAPID,
        itemId = entry.ItemId, itemHeader = entry.ItemHeader, itemDesc = entry.ItemDesc, itemPrice = entry.ItemPrice, paymentType = entry.PaymentType,
        payout = [.. entry.Payout.Select(Line)],
    };

    /// <summary>A reward in one currency.</summary>
    public static ShopItemData Of(PAYOUT kind, int amount) => new() { payout = [new() { payoutType = kind, payoutAmount = amount }] };

    /// <summary>
    /// Ids that are null in the entry stay null here, which lets the medal shop tell finishes from
    /// reticles. GetCamo wants a gun as well, and M4 is passed whichever finish it is.
    /// </summary>
    private static PayoutData Line(PayoutEntry entry) => new()
    {
        payoutType = entry.PayoutType, payoutAmount = entry.PayoutAmount,
        camoData = entry.CamoData is { } camo ? GunManager.instance.GetCamo(camo, GunID.M4) : null,
        reticleData = entry.ReticleData is { } reticle ? GunManager.instance.GetReticle(reticle) : null,
        gunData = entry.GunData is { } gun ? GunManager.instance.GetGunData(gun) : null,
    };
}

/// <summary>The shop's offers, from the same tables that the backend uses.</summary>
public sealed class ShopOffers(GameTables tables)
{
    public IReadOnlyList<ShopItemData> featuredItems { get; } = Offers(tables.Featured.FeaturedItems);
    public IReadOnlyList<ShopItemData> goldItems { get; } = Offers(tables.Exchanges.GoldItems);
    public IReadOnlyList<ShopItemData> cashItems { get; } = Offers(tables.Exchanges.CashItems);
    public IReadOnlyList<ShopItemData> ticketItems { get; } = Offers(tables.Exchanges.TicketItems);
    public IReadOnlyList<ShopItemData> medalItems { get; } = Offers(tables.MedalShop.MedalItems);

    private static IReadOnlyList<ShopItemData> Offers(IReadOnlyList<OfferEntry> entries) => [.. entries.Select(ShopItemData.From)];
}
