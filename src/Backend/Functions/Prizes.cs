/*
 * Sells collectables through two cloud functions, a random draw paid in gold and a direct purchase
 * paid in medals. Both check the request, ownership and the price the client sent before they take
 * money. Both end in GrantPrize, which gives the item and builds the reply, so a refusal comes
 * before anything is granted.
 */
using System.Text.Json.Nodes;
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>Lucky boxes and the medal shop. Each purchase charges and grants atomically; the server draws the prize.</summary>
internal sealed class Prizes(GameTables tables)
{
    public void AddTo(Title title)
    {
        title.Functions[FunctionNames.RollLuckyBox] = Roll;
        title.Functions[FunctionNames.PurchaseMedalItem] = BuyForMedals;
    }

    /// <summary>Draws a finish or reticle that the player doesn't own. The price rises with each prize won.</summary>
    private JsonNode? Roll(FunctionContext c)
    {
        string catalog = c.Arguments.Text("catalogVersion");
        if (catalog is not (CatalogNames.Camos or CatalogNames.Reticles)) return c.Refuse(RefusalCode.Unknown, "There is no such box");
        bool camos = catalog == CatalogNames.Camos;
        IEnumerable<ICollectable> items = camos ? tables.Camos.Camos : tables.Reticles.Reticles;
        ICollectable[] prizes = [.. items.Where(item => item.ItemUnlockMethod == ItemUnlockMethod.LUCKY_BOX)];
        // Maps each unowned prize to its draw weight, so a draw can't give a duplicate. A rate of
        // 0.25 becomes the weight 25.
        Dictionary<string, int> pool = prizes.Where(prize => !c.Player.Items.Owns(catalog, prize.ItemId)).ToDictionary(prize => prize.ItemId, Weight);
        if (pool.Count == 0) return c.Refuse(RefusalCode.NotNow, "The box is empty");

        // The number of prizes already owned is the index into the price list. With 10 prizes in
        // the box and 7 still in the pool, the price is entry 3, the fourth. The empty-pool check
        // above keeps the index below the number of prizes.
        int price = tables.LuckyBoxes.Prices(camos)[prizes.Length - pool.Count];
        if (c.Arguments.Number("price") != price) return c.Refuse(RefusalCode.WrongPrice, $"The price is {price}");
        if (!c.Player.Wallet.TryTake(CurrencyCodes.Gold, price)) return c.Refuse(RefusalCode.NotEnoughGold, "Not enough money");
        return GrantPrize(c, catalog, Bundles.Draw(pool, c.Random));
    }

    private JsonNode? BuyForMedals(FunctionContext c)
    {
        string item = c.Arguments.Text("itemId");
        OfferEntry? offer = tables.MedalShop.MedalItems.FirstOrDefault(offer => offer.Payout.Any(line => line.ItemId == item));
        if (offer is null) return c.Refuse(RefusalCode.NotAllowed, "That is not sold for medals");
        if (c.Arguments.Number("price") != offer.Price) return c.Refuse(RefusalCode.WrongPrice, $"The price is {offer.Price}");
        // The catalogue is taken from the first payout line, so the requested item has to belong
        // to that catalogue.
        string catalog = CatalogNames.Of(offer.Payout[0].PayoutType)!;
        if (c.Player.Items.Owns(catalog, item)) return c.Refuse(RefusalCode.NotNow, $"{item} is already owned");
        if (!c.Player.Wallet.TryTake(CurrencyCodes.Medals, offer.Price)) return c.Refuse(RefusalCode.NotEnoughMedals, "Not enough medal");
        return GrantPrize(c, catalog, item);
    }

    private static JsonObject GrantPrize(FunctionContext c, string catalog, string item) =>
        Grants.Success([Grants.Give(c.Player, c.Title.FindItem(catalog, item)!)]);

    /// <summary>Draw weights are integers, so rates are scaled by 100.</summary>
    private int Weight(ICollectable prize) => (int)MathF.Round(100 * tables.LuckyBoxes.RateOf(prize.Rarity));
}
