/*
 * Hands out items that the client asks for, once the account's right to them has been checked:
 * starter items, claimed daily rewards, purchases, the free crate and the new-account set.
 * Handlers resolve ids through Find, which throws for an unknown item, and mostly deliver through
 * Give, which returns an owned item instead of granting it again. That makes repeated requests
 * harmless for owned items. The free crate goes to Items.Grant directly and relies on a one-time
 * mark instead.
 */
using System.Text.Json.Nodes;
using Tolerance.Backend.Server;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Functions;

/// <summary>
/// Item grants requested by the client. The server only grants starter items and claimed daily rewards; an item that is already owned is returned unchanged.
/// </summary>
internal sealed class Grants(GameTables tables, GunRacks racks)
{
    private const int MaxItems = 10;
    private readonly NewAccountEntry start = tables.Wallet.NewAccount;

    public void AddTo(Title title)
    {
        title.Functions[FunctionNames.GrantItemsToUser] = Grant;
        title.Functions[FunctionNames.GrantItemsToUserNew] = Sell;
        title.Functions[FunctionNames.GrantItemToUser] = OpenFreeCrate;
        title.Functions[FunctionNames.GrantNewPlayerSetup] = SetUpAccount;
        title.Functions[FunctionNames.MigrateReticle] = MigrateReticle;
    }

    private JsonNode? Grant(FunctionContext c)
    {
        var granted = new JsonArray();
        foreach (CatalogItem item in RequestedItems(c))
        {
            // An owned item passes first, whatever its source, because Give will only report it.
            // Otherwise it must be a starter item or lie on a calendar day that the server has
            // counted as claimed.
            if (!Owns(c.Player, item) && !IsStarter(item) && !DailyRewards.HasPaid(c.Player, tables, item.ItemId))
                return Refuse(c, RefusalCode.NotAllowed, $"{item.ItemId} has not been earned");
            granted.Add(Give(c.Player, item));
        }
        return Success(granted);
    }

    /// <summary>Sells finishes, reticles and racks at the catalogue price. A bought rack is unlocked immediately.</summary>
    private JsonNode? Sell(FunctionContext c)
    {
        string currency = c.Arguments.Text("currency");
        List<CatalogItem> items = RequestedItems(c);
        uint price = 0;
        foreach (CatalogItem item in items)
        {
            // Owning a rack does not mean it is unlocked, since setup can add locked ones. Racks
            // are therefore judged by TryUnlock, which also does the unlocking; other items are
            // judged by ownership.
            bool isNew = item.CatalogVersion == CatalogNames.Racks ? racks.TryUnlock(c.Player, item.ItemId) : !Owns(c.Player, item);
            if (!isNew) return Refuse(c, RefusalCode.NotNow, $"{item.ItemId} is already owned");
            // Comparing with true rejects both an item without a price table and one without a
            // price in this currency.
            if (item.Bundle != null || item.VirtualCurrencyPrices?.TryGetValue(currency, out uint own) != true)
                return Refuse(c, RefusalCode.NotAllowed, $"{item.ItemId} is not sold for {currency}");
            price += own;
        }
        // The client states the total it showed the player: items at 300 and 450 need a price of
        // 750. The int and uint are compared as long, so a negative number cannot match, and a
        // total that passes fits the int cast below.
        if (c.Arguments.Number("price") != price) return Refuse(c, RefusalCode.WrongPrice, $"The price is {price}");
        if (!c.Player.Wallet.TryTake(currency, (int)price)) return Refuse(c, RefusalCode.BalanceTooShort, "Insufficient funds");
        // Delivery follows payment. A rack that was owned but locked comes back as its existing
        // instance, now unlocked.
        return Success([.. items.Select(item => Give(c.Player, item))]);
    }

    /// <summary>Each account's one free pull, which always gives the same gun.</summary>
    private JsonNode? OpenFreeCrate(FunctionContext c)
    {
        // The client must name the configured gun; the argument confirms the choice and cannot
        // change it.
        if (c.Arguments.Text("itemId") != start.FreeCrateGun.ToString()) return c.Refuse(RefusalCode.NotAllowed, "The free crate holds another gun");
        if (!c.Player.Once(RecordKeys.FreeCrate)) return c.Refuse(RefusalCode.NotNow, "The free crate has been opened");
        c.Player.Data.Write(RecordKeys.FreeCrate, "false");
        VerifiedProgress.Record(c.Player, TrackedAction.OpenCrate);
        // Give would return an owned gun unchanged and the pull would add nothing. A direct grant
        // counts even then, because GunCards credits cards for granted guns.
        ItemInstance gun = c.Player.Items.Grant(Find(c, CatalogNames.Guns, start.FreeCrateGun.ToString()));
        // The result is a string holding a serialized one-element list, not a nested JSON array.
        return new JsonObject { ["result"] = JsonSerializer.Serialize([gun], WireJson.Default.ListItemInstance) };
    }

    /// <summary>Sets up a new account atomically. Idempotent: a repeated call overwrites nothing.</summary>
    private JsonNode? SetUpAccount(FunctionContext c)
    {
        string[] guns = [.. start.Guns.Select(gun => gun.ToString())];
        // SequenceEqual also compares order and repeats, so the client must send both lists
        // exactly as configured.
        if (!c.Arguments.Texts("mainCatalogItems").SequenceEqual(guns) || !c.Arguments.Texts("rackCatalogItems").SequenceEqual(start.Racks))
            return c.Refuse(RefusalCode.NotAllowed, "A new account starts with other items");

        Player player = c.Player;
        // The mark is taken before the items are given, but they are looked up on every call, so a
        // repeated call still gets a complete answer. Only the first call goes on to statistics,
        // pictures, records and rack states.
        bool isNew = player.Once("AccountSetUp");
        var result = new JsonObject
        {
            ["guns"] = new JsonObject { ["ItemGrantResults"] = new JsonArray([.. guns.Select(id => Give(player, Find(c, CatalogNames.Guns, id)))]) },
            ["racks"] = new JsonObject { ["ItemGrantResults"] = new JsonArray([.. start.Racks.Select(id => Give(player, Find(c, CatalogNames.Racks, id)))]) },
        };
        if (!isNew) return result;

        foreach ((string name, int value) in start.Statistics)
            if (player.Statistics.Get(name) is null) player.Statistics.Set(name, value);
        // The starting statistics must include the player level, or this lookup throws.
        ProfilePictures.Unlock(player, tables, start.Statistics[StatisticNames.PlayerLevel]);
        foreach ((string key, string value) in new[]
            {
                (RecordKeys.FirstSupplyDrop, "true"), (RecordKeys.DailyAvailable, "true"),
                (RecordKeys.FirstSharedBonus, "true"),
                (RecordKeys.EventUnlocked, "false"),
            })
            player.Data.WriteIfMissing(key, value);
        // Every starting rack is added, but only those listed in UnlockedRacks are added as
        // unlocked.
        foreach (string id in start.Racks)
            racks.Add(player, id, start.UnlockedRacks.Contains(id));
        return result;
    }

    /// <summary>Migrates a reticle that used to share its id with a gun.</summary>
    private static JsonNode? MigrateReticle(FunctionContext c)
    {
        // Only the reticle catalogue is searched, so a gun with this id is left alone. Once the
        // old reticle is gone, a repeated call stops here.
        if (c.Player.Items.Find(CatalogNames.Reticles, "SVD") is not { } old) return null;
        c.Player.Items.Remove(old);
        Give(c.Player, Find(c, CatalogNames.Reticles, nameof(ReticleID.DRAGUNOV)));
        return null;
    }

    /// <summary>
    /// Ids are compared within their own catalogue, because a gun and a reticle can share one.
    /// Items of any other catalogue are never starters.
    /// </summary>
    private bool IsStarter(CatalogItem item) => item.CatalogVersion switch
    {
        CatalogNames.Guns => start.Guns.Any(gun => gun.ToString() == item.ItemId),
        CatalogNames.Camos => start.Camos.Any(camo => camo.ToString() == item.ItemId),
        CatalogNames.Reticles => start.Reticles.Any(reticle => reticle.ToString() == item.ItemId),
        CatalogNames.Racks => start.Racks.Contains(item.ItemId),
        _ => false,
    };

    /// <summary>Grants the item unless it is owned, and returns its instance.</summary>
    public static JsonNode Give(Player player, CatalogItem item)
    {
        // The lookup must come first: granting an owned gun again would credit it with another
        // card.
        ItemInstance instance = player.Items.Find(item.CatalogVersion!, item.ItemId) ?? player.Items.Grant(item);
        var result = new JsonObject { ["ItemId"] = instance.ItemId, ["ItemInstanceId"] = instance.ItemInstanceId, ["ItemClass"] = instance.ItemClass };
        if (instance.CustomData is { } data)
            result["CustomData"] = new JsonObject(data.Select(entry => KeyValuePair.Create(entry.Key, (JsonNode?)entry.Value)));
        return result;
    }

    private static List<CatalogItem> RequestedItems(FunctionContext c)
    {
        string catalog = c.Arguments.Text("catalogVersion");
        List<string> ids = c.Arguments.Texts("itemIds", MaxItems);
        // Sell checks ownership before giving anything, so a finish named twice would be charged
        // twice and delivered once. An empty list would otherwise count as a successful request.
        if (ids.Count == 0 || ids.Distinct().Count() < ids.Count) throw new ArgumentRefusedException("Name at least one item, and each once");
        return [.. ids.Select(id => Find(c, catalog, id))];
    }

    /// <summary>
    /// Throwing lets callers use the item without a null check and ends the whole request, even if
    /// other ids were valid.
    /// </summary>
    private static CatalogItem Find(FunctionContext c, string catalog, string id) =>
        c.Title.FindItem(catalog, id) ?? throw new ArgumentRefusedException($"{catalog} has no {id}");

    private static bool Owns(Player player, CatalogItem item) => player.Items.Owns(item.CatalogVersion!, item.ItemId);

    public static JsonObject Success(JsonArray granted) => new() { ["success"] = true, ["ItemGrantResults"] = granted };

    /// <summary>
    /// The error goes out both as the refusal's message and in a body with the same success flag
    /// that Success uses, so callers can test one field.
    /// </summary>
    private static JsonNode? Refuse(FunctionContext c, RefusalCode code, string error) =>
        c.Refuse(code, error, new JsonObject { ["success"] = false, ["error"] = error });
}
