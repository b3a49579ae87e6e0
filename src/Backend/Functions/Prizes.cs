using System.Text.Json.Nodes;
using Tolerance.Backend.Data;
using Tolerance.Backend.Server;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Functions;

/// <summary>
/// Lucky boxes and the medal shop: the client pays first and then fetches the item. What was paid stays noted until the item
/// is fetched or the price is asked back, so a repeated payment costs nothing and an interrupted one is not lost.
/// </summary>
internal sealed class Prizes(GameTables tables)
{
    public void AddTo(Title title)
    {
        title.Functions["RollLuckyBox"] = c =>
        {
            int price = c.Arguments.Number("price", min: 1);
            bool asked = price == LuckyPrice(c.Player, CatalogNames.Camos) || price == LuckyPrice(c.Player, CatalogNames.Reticles);
            return asked ? Pay(c, ItemUnlockMethod.LUCKY_BOX, price, "Not enough money") : c.Refuse("No lucky box has this price");
        };
        title.Functions["PurchaseMedalItem"] = c =>
        {
            int price = c.Arguments.Number("price", min: 1);
            bool offered = tables.MedalShop.MedalItems.Any(offer => offer.Price == price && offer.Payout.Any(line => !Owns(c.Player, line.ItemId!)));
            return offered ? Pay(c, ItemUnlockMethod.MEDAL_SHOP, price, "Not enough medal") : c.Refuse("No medal offer has this price");
        };
    }

    /// <summary>Uses up a payment that fits the item. False if there is none.</summary>
    public bool Take(Player player, CatalogItem item)
    {
        if (Find(item.ItemId) is not { } prize) return false;
        int? price = prize.ItemUnlockMethod switch
        {
            ItemUnlockMethod.LUCKY_BOX => LuckyPrice(player, item.CatalogVersion!),
            ItemUnlockMethod.MEDAL_SHOP => prize.UnlockPrice,
            _ => null,
        };
        if (price is null || player.Count(Paid(prize.ItemUnlockMethod)) != price) return false;
        player.ServerData.Remove(Paid(prize.ItemUnlockMethod));
        return true;
    }

    /// <summary>Gives back what was paid in a currency for an item never fetched, and answers how much; 0 if nothing is open.</summary>
    public static int GiveBack(Player player, string currency)
    {
        string paid = Paid(currency == CurrencyCodes.Medals ? ItemUnlockMethod.MEDAL_SHOP : ItemUnlockMethod.LUCKY_BOX);
        if (currency is not (CurrencyCodes.Medals or CurrencyCodes.Gold) || player.Count(paid) is not { } price) return 0;
        player.ServerData.Remove(paid);
        player.Wallet.Add(currency, price);
        return price;
    }

    private static JsonNode? Pay(FunctionContext c, ItemUnlockMethod method, int price, string tooPoor)
    {
        if (c.Player.Count(Paid(method)) == price) return null;
        string currency = method == ItemUnlockMethod.MEDAL_SHOP ? CurrencyCodes.Medals : CurrencyCodes.Gold;
        GiveBack(c.Player, currency);
        if (!c.Player.Wallet.TryTake(currency, price)) return c.Refuse(tooPoor);
        c.Player.SetCount(Paid(method), price);
        return null;
    }

    /// <summary>The price of the next box, which rises with the prizes owned; null once all are.</summary>
    private int? LuckyPrice(Player player, string catalog)
    {
        bool camos = catalog == CatalogNames.Camos;
        IReadOnlyList<ICollectable> items = camos ? tables.Camos.Camos : tables.Reticles.Reticles;
        IReadOnlyList<int> prices = camos ? tables.LuckyBoxes.CamoLuckyGoldCost : tables.LuckyBoxes.RecticleLuckyGoldCost;
        int owned = items.Count(item => item.ItemUnlockMethod == ItemUnlockMethod.LUCKY_BOX && player.Items.Owns(catalog, item.ItemId));
        return owned < prices.Count ? prices[owned] : null;
    }

    private static bool Owns(Player player, string id) => player.Items.Owns(CatalogNames.Camos, id) || player.Items.Owns(CatalogNames.Reticles, id);

    private ICollectable? Find(string id) =>
        tables.Camos.Camos.Concat<ICollectable>(tables.Reticles.Reticles).FirstOrDefault(item => item.ItemId == id);

    private static string Paid(ItemUnlockMethod method) => "Paid:" + method;
}
