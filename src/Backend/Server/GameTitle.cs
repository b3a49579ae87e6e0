/*
 * Builds a Title from the game's tables. Create fills in currencies, then statistic rules, then
 * catalogues together with the crates' drop tables; these steps write to separate dictionaries and
 * do not read each other's results. Pull and Finish shape table rows into catalogue items, and Add
 * files them under a catalogue name. The public round methods derive each event's schedule from
 * the same tables, and the weekly and contest ones also feed the statistic rules.
 */
using Tolerance.Backend.Data;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

/// <summary>This game's currencies, statistics and catalogues, made from the tables that the client reads too.</summary>
public static class GameTitle
{
    public const string MainCatalog = "MainCatelog";        // the catalogues' spelling is part of the wire
    public const string CamoCatalog = "GunCamoCatelog";
    public const string ReticleCatalog = "ReticleCatalog";
    public const string FlashSaleCatalog = "FlashSaleCatalog";
    public const string RackCatalog = "RackCatelog";
    public const string RackStyleCatalog = "RackStyleCatelog";
    public const string RoomStyleCatalog = "RoomStyleCatelog";
    public const string ThemeCatalog = "BuildContestThemeCatalog";

    public const string WeeklyBoard = "WeeklyEvent_01";
    public const string ContestBoard = "BuildContestLeaderboard";
    public const string DuelBoard = "PVP Event";

    public static Title Create(GameTables tables)
    {
        var title = new Title { MainCatalog = MainCatalog };
        // Assigned by index, so a currency code listed twice keeps its later entry instead of
        // throwing.
        foreach (CurrencyEntry currency in tables.Wallet.Currencies)
            title.Currencies[currency.Code] = new(currency.Code, currency.Start, currency.RechargeSeconds, currency.RechargeMax);
        AddStatistics(title, tables);
        AddCatalogs(title, tables);
        return title;
    }

    public static Rounds WeeklyRounds(GameTables tables) => RoundsOf(tables.WeeklyEvents.FirstStart, tables.WeeklyEvents.LengthDays);
    public static Rounds ContestRounds(GameTables tables) => RoundsOf(tables.Contest.FirstStart, tables.Contest.LengthDays);
    /// <summary>
    /// The DuelBoard rule below sets no Rounds, so this schedule is not part of that statistic.
    /// </summary>
    public static Rounds DuelRounds(GameTables tables) => RoundsOf(tables.Duels.FirstStart, tables.Duels.LengthDays);

    /// <summary>
    /// The start is midnight with UTC kind, so it does not depend on the machine's time zone. A
    /// first start of 5 January with 7 days gives 5 January 00:00 UTC and a length of 168 hours.
    /// </summary>
    private static Rounds RoundsOf(DateOnly firstStart, int days) =>
        new(firstStart.ToDateTime(TimeOnly.MinValue, DateTimeKind.Utc), TimeSpan.FromDays(days));

    private static void AddStatistics(Title title, GameTables tables)
    {
        const int plausibleWeek = 5_000_000;   // far above any honest total, far below what would spoil a board for good
        // WeeklyEventTest and Test_BuildContestLeaderboard repeat the rounds and limits of
        // WeeklyBoard and ContestBoard, so a change to one of a pair must be made in the other to
        // keep them alike.
        StatisticRule[] rules =
        [
            new("playerLevel", Aggregation.Max, ClientMin: 1, ClientMax: 1),
            new("avatarIndex", ClientMin: 0, ClientMax: 1000),
            new("frameIndex", ClientMin: 0, ClientMax: 1000),
            new("roomStyleEquipped", ClientMin: 0, ClientMax: 1000),
            new(WeeklyBoard, Rounds: WeeklyRounds(tables), ClientMin: 0, ClientMax: plausibleWeek),
            new("WeeklyEventTest", Rounds: WeeklyRounds(tables), ClientMin: 0, ClientMax: plausibleWeek),
            new(ContestBoard, Rounds: ContestRounds(tables), ClientMin: 0, ClientMax: 0),   // an entry starts at 0; votes are the server's
            new("Test_BuildContestLeaderboard", Rounds: ContestRounds(tables), ClientMin: 0, ClientMax: 0),
            new(DuelBoard, Aggregation.Sum, ClientMin: 1, ClientMax: 1),                    // one win at a time
        ];
        foreach (StatisticRule rule in rules) title.Statistics[rule.Name] = rule;
    }

    private static void AddCatalogs(Title title, GameTables tables)
    {
        // Guns get no price, unlike the crate pulls that the loop below appends to this same list.
        var main = tables.Guns.Guns.Select(gun => new CatalogItem { ItemId = gun.ItemID.ToString(), ItemClass = "GunObject", DisplayName = gun.DisplayName }).ToList();
        // Series numbers start at 1 and come from the crate's position: the first crate yields
        // GunTable_Series1, 1Pull_Series1 and 10Pull_Series1. Inserting or reordering crates would
        // move existing ids to other crates, so new ones belong at the end.
        for (int series = 1; series <= tables.Crates.Crates.Count; series++)
        {
            CrateEntry crate = tables.Crates.Crates[series - 1];
            string table = "GunTable_Series" + series;
            // Both pulls of the series refer to this one drop table by its name.
            title.DropTables[table] = crate.DropTable.ToDictionary(drop => drop.Key.ToString(), drop => drop.Value);
            main.Add(Pull("1Pull_Series" + series, crate, 1, crate.CrateBuyPrice, table));
            // Ten cards cost as much as nine single pulls: with a CrateBuyPrice of 100 the price
            // is 900.
            main.Add(Pull("10Pull_Series" + series, crate, 10, crate.CrateBuyPrice * 9, table));
        }
        Add(title, MainCatalog, main);
        Add(title, CamoCatalog, tables.Camos.Camos.Select(camo => Finish(camo, "GunCamo")));
        Add(title, ReticleCatalog, tables.Reticles.Reticles.Select(reticle => Finish(reticle, "Reticle")));
        // Offers not marked as flash sales are left out, so their ids cannot be found in this
        // catalogue.
        Add(title, FlashSaleCatalog, tables.Featured.FeaturedItems.Where(offer => offer.IsFlashSale).Select(offer =>
            new CatalogItem { ItemId = offer.ItemId, ItemClass = "FlashSale", DisplayName = offer.ItemHeader, Description = offer.ItemDesc, VirtualCurrencyPrices = Price("GD", offer.Price) }));
        // In the raw string only doubled braces interpolate and the single ones are literal JSON,
        // so a rack with 4 slots gets {"slotAmt":4}.
        Add(title, RackCatalog, tables.Racks.Racks.Select(rack => new CatalogItem
        {
            ItemId = rack.ItemId, ItemClass = "Rack", DisplayName = rack.DisplayName, VirtualCurrencyPrices = Price("GD", rack.PriceGD),
            CustomData = $$"""{"slotAmt":{{rack.CustomData.SlotAmt}}}""",
        }));
        Add(title, RackStyleCatalog, tables.Racks.RackStyles.Select(style => new CatalogItem { ItemId = style.ItemId, ItemClass = "RackStyle", DisplayName = style.DisplayName }));
        Add(title, RoomStyleCatalog, tables.Racks.RoomStyles.Select(style => new CatalogItem { ItemId = style.GunRoomStyleID.ToString(), ItemClass = "RoomStyle", DisplayName = style.DisplayName }));
        Add(title, ThemeCatalog, tables.Contest.Themes.Select(theme => new CatalogItem { ItemId = theme.ThemeId, ItemClass = "Theme", DisplayName = theme.ThemeTitle, Description = theme.ThemeDescription }));
    }

    /// <summary>
    /// The table name is repeated once per card, so a ten-card pull lists the same table ten times.
    /// </summary>
    private static CatalogItem Pull(string id, CrateEntry crate, int cards, int price, string table) => new()
    {
        ItemId = id, ItemClass = "Crate", DisplayName = crate.CrateName, VirtualCurrencyPrices = Price("GD", price),
        Bundle = new() { BundledResultTables = [.. Enumerable.Repeat(table, cards)] },
    };

    /// <summary>
    /// Only the two purchase methods give a price. Any other unlock method leaves the prices null,
    /// which is different from a price of 0.
    /// </summary>
    private static CatalogItem Finish(ICollectable finish, string itemClass) => new()
    {
        ItemId = finish.ItemId, ItemClass = itemClass, DisplayName = finish.Name,
        VirtualCurrencyPrices = finish.ItemUnlockMethod switch
        {
            ItemUnlockMethod.BUY_WITH_GOLD => Price("GD", finish.UnlockPrice),
            ItemUnlockMethod.BUY_WITH_CASH => Price("CS", finish.UnlockPrice),
            _ => null,
        },
    };

    /// <summary>
    /// The price must be zero or more, because the cast to uint cannot keep a sign.
    /// </summary>
    private static Dictionary<string, uint> Price(string code, int price) => new() { [code] = (uint)price };

    /// <summary>
    /// Stamps each item with its catalogue's name and makes it stackable while the dictionary is
    /// built. Ids must be unique within a catalogue, since ToDictionary throws on a repeat; the
    /// same id in two catalogues is fine. Adding a catalogue name again would replace the earlier
    /// one.
    /// </summary>
    private static void Add(Title title, string catalog, IEnumerable<CatalogItem> items) =>
        title.Catalogs[catalog] = items.ToDictionary(item => item.ItemId, item => { item.CatalogVersion = catalog; item.IsStackable = true; return item; });
}
