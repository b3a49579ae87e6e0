using System.Text.Json.Nodes;
using Tolerance.Backend.Server;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Functions;

/// <summary>Currency exchanges, packs and flash sales. An offer is charged and paid out in one step.</summary>
internal sealed class Shop(GameTables tables, Schedule schedule, GunRacks racks)
{
    public void AddTo(Title title)
    {
        // Prices are unique within a tab, so the price identifies the pack and its currency.
        title.Functions[FunctionNames.ExchangeCS] = c => Exchange(c, "gold", tables.Exchanges.CashItems, RefusalCode.NotEnoughGold, "Not enough gold");
        title.Functions[FunctionNames.ExchangeET] = c => Exchange(c, "gold", tables.Exchanges.TicketItems, RefusalCode.NotEnoughGold, "Not enough gold");
        title.Functions[FunctionNames.ExchangeGD] = c => Exchange(c, "cash", tables.Exchanges.GoldItems, RefusalCode.NotEnoughCash, "Not enough cash");
        title.Functions[FunctionNames.PurchaseFeaturedItem] = BuyFeatured;
        title.Functions[FunctionNames.PurchaseBundle] = BuyBundle;
        title.PurchaseValidator = Sell;
    }

    private JsonNode? Exchange(FunctionContext c, string priceName, IReadOnlyList<OfferEntry> offers, RefusalCode insufficientCode, string insufficientMessage)
    {
        int price = c.Arguments.Number(priceName, min: 1);
        if (offers.FirstOrDefault(offer => offer.Price == price) is not { } offer) return c.Refuse(RefusalCode.WrongPrice, "No pack has this price");
        if (!Charge(c.Player, offer)) return c.Refuse(insufficientCode, insufficientMessage);
        PayoutEntry pays = offer.Payout[0];
        int amount = pays.PayoutAmount;
        if (pays.PayoutType == PAYOUT.PREMIUM_CURRENCY && schedule.GoldBonusEnd(c.UtcNow) != null)
            amount = (int)(amount * (1 + tables.Exchanges.GoldBonus.BonusPercentage));
        string currency = CurrencyCodes.Of(pays.PayoutType);
        c.Player.Wallet.Add(currency, amount);
        return new JsonObject { [currency] = amount };
    }

    /// <summary>Sells crate pulls and the flash sale like "PurchaseItem", but as a cloud function, so that retries are idempotent.</summary>
    private static JsonNode? BuyBundle(FunctionContext c)
    {
        try
        {
            List<ItemInstance> items = Economy.Buy(c.Player, new()
            {
                CatalogVersion = c.Arguments.OptionalText("catalogVersion"), ItemId = c.Arguments.Text("itemId"),
                VirtualCurrency = c.Arguments.Text("currency"), Price = c.Arguments.Number("price", min: 1),
            }, c.Random);
            return JsonSerializer.SerializeToNode(items, WireJson.Default.ListItemInstance);
        }
        catch (RequestRefusedException refusal)
        {
            RefusalCode code = refusal.Code switch
            {
                BackendErrorCode.InsufficientFunds => RefusalCode.BalanceTooShort,
                BackendErrorCode.WrongPrice => RefusalCode.WrongPrice,
                _ => RefusalCode.NotAllowed,
            };
            return c.Refuse(code, refusal.Message);
        }
    }

    /// <summary>Sells a pack or a step of the tiered offers. Each can be bought once.</summary>
    private JsonNode? BuyFeatured(FunctionContext c)
    {
        string id = c.Arguments.Text("itemId");
        OfferEntry? offer = tables.Featured.FeaturedItems.FirstOrDefault(offer => offer.ItemId == id && !offer.IsFlashSale);
        if (offer is null || !IsAvailable(c, offer)) return c.Refuse(RefusalCode.NotNow, "The offer is not available");
        if (c.Arguments.Number("price") != offer.Price) return c.Refuse(RefusalCode.WrongPrice, $"The price is {offer.Price}");
        if (!c.Player.Once(BoughtKey(id))) return c.Refuse(RefusalCode.NotNow, "The offer has been bought");
        if (!Charge(c.Player, offer)) return c.Refuse(RefusalCode.NotEnoughGold, "Not enough gold");
        if (offer.IsTieredIAP) TieredOffers.RecordPurchase(c.Player, id);
        foreach (PayoutEntry line in offer.Payout) Pay(c.Player, line);
        return new JsonObject { ["itemId"] = id };
    }

    /// <summary>On a flash-sale day every offer is available; otherwise tiered offers are limited to their time window.</summary>
    private bool IsAvailable(FunctionContext c, OfferEntry offer) =>
        !offer.IsTieredIAP || schedule.FlashSale(c.UtcNow) != null || TieredOffers.IsOpen(c.Player, offer);

    /// <summary>Rules for direct catalogue purchases: unique items sell once; a flash sale sells only on its day, and a player can only ever buy one.</summary>
    private bool Sell(Player player, CatalogItem item)
    {
        if (item.CatalogVersion == CatalogNames.Racks) return racks.TryUnlock(player, item.ItemId);
        if (item.Bundle is null) return !player.Items.Owns(item.CatalogVersion!, item.ItemId);
        if (item.CatalogVersion != CatalogNames.FlashSales)
        {
            VerifiedProgress.Record(player, TrackedAction.OpenCrate, item.Bundle.BundledResultTables!.Count);
            return true;
        }
        if (schedule.FlashSale(player.Transaction.UtcNow)?.ItemId != item.ItemId || !player.Once(TitleKeys.FlashSale)) return false;
        player.Data.Write(RecordKeys.SaleBought, "true");
        TieredOffers.Show(player, onSale: false); // from now on this player sees tiered offers instead of sales
        return true;
    }

    private static bool Charge(Player player, OfferEntry offer) =>
        offer.PaymentType != PAYMENT.ADS && player.Wallet.TryTake(CurrencyCodes.Of(offer.PaymentType), offer.Price);

    private static void Pay(Player player, PayoutEntry line)
    {
        if (CatalogNames.Of(line.PayoutType) is not { } catalog) player.Wallet.Add(CurrencyCodes.Of(line.PayoutType), line.PayoutAmount);
        else if (line.PayoutType == PAYOUT.GUNS || !player.Items.Owns(catalog, line.ItemId!))
            player.Items.Grant(player.Transaction.Title.FindItem(catalog, line.ItemId!)!, Math.Max(1, line.PayoutAmount));
    }

    public static DateTime? BoughtAt(Player player, string offer) => player.ServerData.Find(BoughtKey(offer))?.Updated;

    private static string BoughtKey(string offer) => "Bought:" + offer;
}
