/*
 * Validates what players can buy or collect, and that tables describing the same item agree.
 * CheckFinishes tests the finish and reticle lists, then runs CheckSources and CheckLuckyPrices
 * once for each list. CheckSources compares an item's unlock method with the new account,
 * calendar, medal shop and featured offers, so changing how an item is obtained means editing both
 * its entry and the table that supplies it. CheckCrates, CheckWallet, CheckExchanges and
 * CheckFeatured cover the remaining shop data. All of them read the shared tables and pass their
 * rules to the Require helpers.
 */
namespace Tolerance;

internal sealed partial class TableCheck
{
    private void CheckFinishes()
    {
        // Ids must count up from 0 with the position, and one enum value has no entry: an enum of
        // 41 values needs 40 finishes, numbered 0 to 39. The count catches a finish missing at the
        // end, which the position test alone would let through.
        Require(tables.Camos.Camos.Select((c, i) => (int)c.CamoID == i).All(inOrder => inOrder)
            && tables.Camos.Camos.Count == Enum.GetValues<CamoID>().Length - 1, "camos.json", "the finishes must be all ids in their order");
        Require(tables.Reticles.Reticles.Select((r, i) => (int)r.ReticleID == i).All(inOrder => inOrder)
            && tables.Reticles.Reticles.Count == Enum.GetValues<ReticleID>().Length - 1, "reticles.json", "the reticles must be all ids in their order");
        // A missing list makes the comparison false, so it counts as having no variants. The type
        // VARIANT needs at least two.
        foreach (CamoEntry camo in tables.Camos.Camos)
            Require((camo.Type == CAMO_TYPE.VARIANT) == (camo.Variants?.Count > 1), $"camos.json {camo.CamoID}", "variants belong to the type VARIANT alone");

        // The starting items are turned into strings because CheckSources handles finishes and
        // reticles alike through their ItemId.
        NewAccountEntry start = tables.Wallet.NewAccount;
        CheckSources("camos.json", tables.Camos.Camos, [.. start.Camos.Select(c => c.ToString())]);
        CheckSources("reticles.json", tables.Reticles.Reticles, [.. start.Reticles.Select(r => r.ToString())]);
        CheckLuckyPrices("camoLuckyGoldCost", tables.LuckyBoxes.CamoLuckyGoldCost, tables.Camos.Camos);
        CheckLuckyPrices("recticleLuckyGoldCost", tables.LuckyBoxes.RecticleLuckyGoldCost, tables.Reticles.Reticles);
    }

    /// <summary>Each item must be obtainable only through its declared unlock method, at one price.</summary>
    private void CheckSources(string file, IReadOnlyList<ICollectable> items, string[] starters)
    {
        RequireUnique(file, items.Select(i => i.Name));
        // Reading the first calendar is enough, because CheckRewards demands that the repeating
        // one holds no items. Days that pay currency become empty strings.
        string[] daily = [.. tables.Calendar.CalenderReward1.Select(d => d.CamoData?.ToString() ?? d.ReticleData?.ToString() ?? "")];
        // ToDictionary throws on a repeated key, so an item can appear in one medal offer at most.
        // Price parses the digits of ItemPrice.
        var medals = tables.MedalShop.MedalItems.ToDictionary(o => o.Payout[0].ItemId ?? "", o => o.Price);
        var featured = tables.Featured.FeaturedItems.ToDictionary(o => o.ItemId, o => o.Payout.Select(p => p.ItemId));
        foreach (ICollectable item in items)
        {
            string where = $"{file} {item.ItemId}";
            ItemUnlockMethod method = item.ItemUnlockMethod;
            bool priced = method is ItemUnlockMethod.BUY_WITH_CASH or ItemUnlockMethod.BUY_WITH_GOLD or ItemUnlockMethod.MEDAL_SHOP;
            // The > binds tighter than ==, so this compares priced with whether the price is above
            // 0. A free item with a price fails, as does a bought one without.
            Require(priced == item.UnlockPrice > 0, where, "a price above 0, for bought items only");
            Require(starters.Contains(item.ItemId) == (method == ItemUnlockMethod.DEFAULT), where, "DEFAULT means that every new account owns it");
            Require(daily.Contains(item.ItemId) == (method == ItemUnlockMethod.DAILY_REWARD), where, "DAILY_REWARD means that the calendar pays it");
            // An item the medal shop does not sell looks up as 0. A MEDAL_SHOP item priced at 50
            // must therefore be sold there for exactly 50, and one with another method must not be
            // sold there for a price.
            Require(medals.GetValueOrDefault(item.ItemId) == (method == ItemUnlockMethod.MEDAL_SHOP ? item.UnlockPrice : 0), where, "the medal shop disagrees");
            // An item without an offer, or with an unknown one, ends up as false here and so must
            // not be BUY_WITH_IAP. The reverse holds too: if the offer it names contains it, its
            // method must be BUY_WITH_IAP.
            Require((method == ItemUnlockMethod.BUY_WITH_IAP) == (featured.GetValueOrDefault(item.Offer ?? "")?.Contains(item.ItemId) ?? false),
                where, "BUY_WITH_IAP means that the offer it names holds it");
            // LuckyBoxDataAsset.RateOf gives a legendary item a weight of 0.
            Require(method != ItemUnlockMethod.LUCKY_BOX || item.Rarity != RARITY.LEGENDARY, where, "a lucky box never draws a legendary item");
        }
    }

    /// <summary>
    /// Prices are listed by the number of prizes already owned, so each prize needs its own: eight
    /// LUCKY_BOX items need eight prices. Adding or removing such an item means changing the price
    /// list as well.
    /// </summary>
    private void CheckLuckyPrices(string list, IReadOnlyList<int> prices, IReadOnlyList<ICollectable> items)
    {
        RequireAscending($"lucky-boxes.json {list}", prices, strictly: true);
        Require(prices.Count == items.Count(i => i.ItemUnlockMethod == ItemUnlockMethod.LUCKY_BOX) && prices.All(p => p > 0),
            $"lucky-boxes.json {list}", "as many prices as prizes, none at 0");
    }

    private void CheckCrates()
    {
        IReadOnlyList<GunCrateData> crates = tables.Crates.Crates;
        // CrateTable.RefundOf uses the id as an index into this list, so a crate out of place
        // would refund at another crate's price.
        Require(crates.Select(c => c.Id).SequenceEqual(Enum.GetValues<GunCrateID>()), "crates.json", "the crates must be all ids in their order");
        foreach (GunCrateData crate in crates)
        {
            string where = $"crates.json {crate.Id}";
            // RefundOf cuts off fractions. With a share of 0.5, a price of 100 refunds 50, but 101
            // would give 50.5 and lose the half.
            Require(crate.CrateBuyPrice > 0 && crate.CrateBuyPrice % 2 == 0, where, "the refund is half the price, so the price is even");
            // The weights of the rarities do not overlap: exactly 50, 30 or 20 for the first
            // three, and 1 to 9 for any other.
            foreach ((GunID gun, int weight) in crate.DropTable)
            {
                // The shop reads a gun's rarity from its weight.
                bool fits = tables.Gun(gun).Rarity switch
                {
                    RARITY.COMMON => weight == 50,
                    RARITY.RARE => weight == 30,
                    RARITY.EPIC => weight == 20,
                    _ => weight is > 0 and < 10,
                };
                Require(fits, where, $"{gun}: weight {weight} does not match its rarity");
            }
        }
        // Comparing with a one-element list rejects a gun that is in no crate, in several, or in
        // one it does not name.
        foreach (GunEntry gun in tables.Guns.Guns)
            Require(crates.Where(c => c.DropTable.ContainsKey(gun.ItemID)).Select(c => c.Id).SequenceEqual([gun.Crate]),
                $"guns.json {gun.ItemID}", "must be in exactly the crate it names");
    }

    private void CheckWallet()
    {
        IReadOnlyList<CurrencyEntry> currencies = tables.Wallet.Currencies;
        // The codes are sorted ordinally, independent of culture, so a new code must be inserted
        // here at its sorted place.
        Require(currencies.Select(c => c.Code).Order(StringComparer.Ordinal).SequenceEqual(["AC", "AT", "CS", "EM", "ET", "FE", "GD", "PE", "SD", "VT"]),
            "wallet.json", "the ten currency codes");
        // Recharge time and maximum must both be set or both be 0. A recharging currency may not
        // start above its maximum; one without recharge has no such cap.
        foreach (CurrencyEntry c in currencies)
            Require(c.Start >= 0 && c.RechargeSeconds > 0 == c.RechargeMax > 0 && (c.RechargeMax == 0 || c.Start <= c.RechargeMax),
                $"wallet.json {c.Code}", "start or recharge");
        // The vote limit is stored in two tables, so both values have to change together.
        Require(currencies.First(c => c.Code == CurrencyCodes.Votes).RechargeMax == tables.Contest.MaxVoteCurrency,
            "contest.json", "maxVoteCurrency differs from wallet.json");

        IReadOnlyList<RackEntry> racks = tables.Racks.Racks;
        Require(racks.Select((r, i) => r.ItemId == $"Rack_{i + 1}" && r.CustomData.SlotAmt > 0).All(right => right),
            "racks.json", "ids count up from 1, each with slots");
        RequireAscending("racks.json price", racks.Select(r => r.PriceGD), strictly: true);
        Require(tables.Wallet.NewAccount.Racks.All(id => racks.Any(r => r.ItemId == id)), "wallet.json", "a starting rack is missing from racks.json");
    }

    private void CheckExchanges()
    {
        ExchangeTable shop = tables.Exchanges;
        foreach ((string tab, IReadOnlyList<OfferEntry> offers, PAYOUT kind) in new[]
        {
            ("goldItems", shop.GoldItems, PAYOUT.PREMIUM_CURRENCY),
            ("cashItems", shop.CashItems, PAYOUT.NORMAL_CURRENCY),
            ("ticketItems", shop.TicketItems, PAYOUT.EVENT_TICKET),
        })
        {
            // The header is compared with the amount as plain digits: "1100" matches 1100, while
            // "1,100" does not. The list pattern also demands a single payout line.
            foreach (OfferEntry offer in offers)
            {
                string where = $"shop-exchanges.json {offer.ItemId}";
                RequirePayout(where, offer.Payout);
                Require(offer.Payout is [var line] && line.PayoutType == kind && line.PayoutAmount.ToString(CultureInfo.InvariantCulture) == offer.ItemHeader,
                    where, "itemHeader must equal its one payout");
                // An ad's price stays empty, so the uniqueness check below leaves room for one ad
                // offer in a tab.
                if (offer.PaymentType == PAYMENT.ADS) Require(offer.ItemPrice.Length == 0, where, "a rewarded ad has no price");
                else RequirePrice(where, offer);
            }
            // An exchange request identifies its pack by price alone.
            RequireUnique($"shop-exchanges.json {tab} price", offers.Select(o => o.ItemPrice));
        }
        // Banner and amount must meet in the same pack, so changing the size of a bannered pack
        // means changing the constant in ExchangeTable too.
        foreach ((string banner, int amount) in new[] { ("mostPopular", ExchangeTable.MostPopular), ("bestValue", ExchangeTable.BestValue) })
            Require(shop.GoldItems.Any(o => o.Banner == banner && o.Payout.Any(p => p.PayoutAmount == amount)),
                "shop-exchanges.json goldItems", $"the banner {banner} belongs to a pack of {amount}");
    }

    private void CheckFeatured()
    {
        FeaturedTable featured = tables.Featured;
        RequireUnique("featured.json", featured.FeaturedItems.Select(o => o.ItemId));
        foreach (OfferEntry offer in featured.FeaturedItems)
        {
            string where = $"featured.json {offer.ItemId}";
            RequirePrice(where, offer);
            RequirePayout(where, offer.Payout);
            Require(offer.PaymentType == PAYMENT.PREMIUM_CURRENCY, where, "featured offers are paid in gold");
            // The != accepts exactly one of the two: a flash sale that is listed fails, and so
            // does a regular offer that is not.
            Require(offer.IsFlashSale != featured.FeaturedItemsId.Contains(offer.ItemId), where, "flash sales, and only they, stay out of featuredItemsId");
            Require(!offer.IsFlashSale || offer.Payout.All(p => p.PayoutType == PAYOUT.GUNS), where, "a flash sale pays gun cards only");
            Require(offer.IsTieredIAP == featured.TieredIAPList.Contains(offer.ItemId), where, "tieredIAPList disagrees");
            // A link back must be matched by a link forward: if B names A as its earlier step, A
            // must name B as its next. A first step has no earlier one and passes.
            Require(offer.PrevTieredIAPID is null || featured.FeaturedItems.Any(o => o.ItemId == offer.PrevTieredIAPID && o.NextTieredIAPID == offer.ItemId),
                where, "its earlier step does not lead here");
        }
        // Sorting both sides leaves the calendar free to choose its order, yet still exposes a
        // missing or repeated sale.
        Require(featured.FlashSaleCalendar.Order.Order().SequenceEqual(featured.FeaturedItems.Where(o => o.IsFlashSale).Select(o => o.ItemId).Order()),
            "featured.json flashSaleCalendar", "every flash sale once");
        // Unlike the calendar, the switches must follow the order of TieredIAPList.
        Require(featured.CurrentTieredIAPs.Select(t => t.IapID).SequenceEqual(featured.TieredIAPList),
            "featured.json currentTieredIAPs", "one switch for each tier");
        // A medal offer is one line with an item, because CheckSources reads the item from the
        // first payout line.
        foreach (OfferEntry offer in tables.MedalShop.MedalItems)
        {
            RequirePrice($"medal-shop.json {offer.ItemId}", offer);
            Require(offer.Payout is [{ ItemId: not null }], $"medal-shop.json {offer.ItemId}", "sells one item");
        }
    }
}
