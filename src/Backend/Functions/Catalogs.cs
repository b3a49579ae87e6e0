/*
 * Fills a Title's catalogues and crate drop tables from the game tables. AddTo is the entry point:
 * AddCatalog builds a catalogue, registers it in title.Catalogs and returns the same dictionary,
 * so later additions to it show in the title too. Crates and flash sales rely on this: AddCrate
 * puts crates among the guns, and AddFlashSales adds gun entries to the sales catalogue.
 */
using System.Text.Json.Nodes;
using Tolerance.Backend.Server;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Functions;

/// <summary>Builds the item catalogues and their prices from the game's tables.</summary>
internal sealed class Catalogs(GameTables tables)
{
    public void AddTo(Title title)
    {
        // The guns come first because crates are added to this dictionary and flash sales look up
        // their guns in it.
        Dictionary<string, CatalogItem> guns = AddCatalog(title, CatalogNames.Guns, tables.Guns.Guns.Select(gun =>
            new CatalogItem { ItemId = gun.ItemID.ToString(), ItemClass = ItemClasses.Gun, DisplayName = gun.DisplayName, Description = gun.Description }));
        foreach (GunCrateData crate in tables.Crates.Crates) AddCrate(title, guns, crate);

        AddCatalog(title, CatalogNames.Camos, tables.Camos.Camos.Select(camo => Collectable(camo, ItemClasses.Camo)));
        AddCatalog(title, CatalogNames.Reticles, tables.Reticles.Reticles.Select(reticle => Collectable(reticle, ItemClasses.Reticle)));
        AddCatalog(title, CatalogNames.Racks, tables.Racks.Racks.Select(rack => new CatalogItem
        {
            ItemId = rack.ItemId, ItemClass = "Rack", DisplayName = rack.DisplayName, VirtualCurrencyPrices = Price(CurrencyCodes.Gold, rack.PriceGD),
            CustomData = new JsonObject { ["slotAmt"] = rack.CustomData.SlotAmt }.ToJsonString(),
        }));
        AddCatalog(title, CatalogNames.RackStyles, tables.Racks.RackStyles.Select(style =>
            new CatalogItem { ItemId = style.ItemId, ItemClass = "RackStyle", DisplayName = style.DisplayName }));
        AddCatalog(title, CatalogNames.RoomStyles, tables.Racks.RoomStyles.Select(style =>
            new CatalogItem { ItemId = style.GunRoomStyleID.ToString(), ItemClass = "RoomStyle", DisplayName = style.DisplayName }));
        // The id is the avatar's position in the table, starting with Avatar_0, so inserting or
        // reordering avatars changes which one an existing id means.
        AddCatalog(title, CatalogNames.Avatars, tables.Profile.Avatars.Select((avatar, i) =>
            ProfileItem($"Avatar_{i}", ItemClasses.Avatar, avatar.Name, avatar.StarAmount)));
        AddCatalog(title, CatalogNames.Frames, tables.Profile.Frames.Select(frame =>
            ProfileItem(frame.FrameID.ToString(), ItemClasses.Frame, frame.Name, frame.StarAmount)));
        AddCatalog(title, CatalogNames.ContestThemes, tables.Contest.Themes.Select(theme =>
            new CatalogItem { ItemId = theme.ThemeId, ItemClass = "Theme", DisplayName = theme.ThemeTitle, Description = theme.ThemeDescription }));
        AddFlashSales(title, guns);
    }

    /// <summary>A crate is sold as a single pull and a multi-pull; both use the same drop table.</summary>
    private static void AddCrate(Title title, Dictionary<string, CatalogItem> guns, GunCrateData crate)
    {
        title.DropTables[crate.DropTableId] = crate.DropTable.ToDictionary(drop => drop.Key.ToString(), drop => drop.Value);
        foreach (int pulls in new[] { 1, GunCrateData.MultiPullCount })
        {
            string id = crate.ItemOf(pulls);
            // This bypasses AddCatalog, so CatalogVersion has to be set here. The bundle lists the
            // drop table once per pull: 3 pulls would list its id three times.
            guns[id] = new CatalogItem
            {
                ItemId = id, ItemClass = "Crate", CatalogVersion = CatalogNames.Guns, DisplayName = crate.CrateName,
                VirtualCurrencyPrices = Price(CurrencyCodes.Gold, crate.PriceOf(pulls)),
                Bundle = new() { BundledResultTables = [.. Enumerable.Repeat(crate.DropTableId, pulls)] },
            };
        }
    }

    /// <summary>A sale is a bundle of gun cards. The guns are added, unpriced, to the same catalogue so that the bundle can resolve them.</summary>
    private void AddFlashSales(Title title, Dictionary<string, CatalogItem> guns)
    {
        OfferEntry[] sales = [.. tables.Featured.FeaturedItems.Where(offer => offer.IsFlashSale)];
        // A payout line with an amount of 2 puts its item id into BundledItems twice.
        Dictionary<string, CatalogItem> catalog = AddCatalog(title, CatalogNames.FlashSales, sales.Select(sale => new CatalogItem
        {
            ItemId = sale.ItemId, ItemClass = "Sale", DisplayName = sale.ItemHeader, VirtualCurrencyPrices = Price(CurrencyCodes.Gold, sale.Price),
            Bundle = new() { BundledItems = [.. sale.Payout.SelectMany(line => Enumerable.Repeat(line.ItemId!, line.PayoutAmount))] },
        }));
        // These are the same CatalogItem objects as in the guns catalogue, and they keep its
        // CatalogVersion because they don't pass through AddCatalog. An id that is missing there
        // throws KeyNotFoundException.
        foreach (string gun in sales.SelectMany(sale => sale.Payout).Select(line => line.ItemId!)) catalog[gun] = guns[gun];
    }

    /// <summary>
    /// Only the two buying methods give a price; an item unlocked in another way is listed without
    /// one.
    /// </summary>
    private static CatalogItem Collectable(ICollectable item, string itemClass) => new()
    {
        ItemId = item.ItemId,
        ItemClass = itemClass,
        DisplayName = item.Name,
        VirtualCurrencyPrices = item.ItemUnlockMethod switch
        {
            ItemUnlockMethod.BUY_WITH_CASH => Price(CurrencyCodes.Cash, item.UnlockPrice),
            ItemUnlockMethod.BUY_WITH_GOLD => Price(CurrencyCodes.Gold, item.UnlockPrice),
            _ => null,
        },
    };

    /// <summary>
    /// A repeated ItemId replaces the earlier item, and a catalogue already registered under this
    /// name is replaced as a whole.
    /// </summary>
    private static Dictionary<string, CatalogItem> AddCatalog(Title title, string name, IEnumerable<CatalogItem> items)
    {
        var catalog = new Dictionary<string, CatalogItem>();
        foreach (CatalogItem item in items)
        {
            item.CatalogVersion = name;
            // Items that unpack into a bundle, such as flash sales, are marked as not stackable.
            item.IsStackable = item.Bundle is null;
            catalog[item.ItemId] = item;
        }
        title.Catalogs[name] = catalog;
        return catalog;
    }

    /// <summary>
    /// Zero or a negative amount gives null, so the item has no price rather than a price of 0. The
    /// check also keeps a negative number from wrapping around in the cast to uint.
    /// </summary>
    private static Dictionary<string, uint>? Price(string currency, int amount) => amount > 0 ? new() { [currency] = (uint)amount } : null;

    private static CatalogItem ProfileItem(string id, string itemClass, string name, int starAmount) => new()
    {
        ItemId = id, ItemClass = itemClass, DisplayName = name, CustomData = new JsonObject { ["name"] = name, ["starAmount"] = starAmount }.ToJsonString(),
    };
}
