using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

/// <summary>
/// Game-specific configuration of the generic server. Filled once at startup, then read-only.
/// <para>
/// <b>Cloud functions.</b> <c>title.Functions[FunctionNames.UpgradeGun] = UpgradeGun;</c> where
/// <c>static JsonNode? UpgradeGun(FunctionContext c)</c>. One call is one transaction on the session's player:
/// <c>c.Player</c> (records, wallet, items, statistics), <c>c.UtcNow</c>, <c>c.Random</c>, <c>c.Arguments</c>.
/// Return the result (a JsonObject, a string, a number, or null); return <c>c.Refuse(RefusalCode.NotEnoughGold, "Not enough gold")</c>
/// to roll back and respond with an "Error" log line, or <c>c.Refuse(code, text, result)</c> to include a result.
/// </para>
/// <para>
/// <b>Title data.</b> <c>title.Data[<see cref="TitleKeys.WeeklyEvent"/>] = utcNow => json;</c> is public, <c>title.InternalData</c> is for functions only.
/// </para>
/// <para>
/// <b>Simulation.</b> <c>title.CatchUp = (transaction, random) => ...</c> runs in a transaction of its own when the server
/// starts and then at most once a minute, between operations. Keep each run short (a few milliseconds) and its progress in
/// <see cref="Transaction.WriteGlobal"/>; return true if more work is pending.
/// </para>
/// </summary>
public sealed class Title
{
    /// <summary>The default for requests that name no catalogue.</summary>
    public string MainCatalog { get; set; } = "";

    public Dictionary<string, CurrencyRule> Currencies { get; } = [];
    public Dictionary<string, StatisticRule> Statistics { get; } = [];
    public Dictionary<string, IReadOnlyDictionary<string, CatalogItem>> Catalogs { get; } = [];

    /// <summary>Table id to item id to weight. A weight counts relative to the sum of its table.</summary>
    public Dictionary<string, IReadOnlyDictionary<string, int>> DropTables { get; } = [];

    public Dictionary<string, Func<DateTime, string>> Data { get; } = [];
    public Dictionary<string, Func<DateTime, string>> InternalData { get; } = [];
    public Dictionary<string, CloudFunction> Functions { get; } = [];
    public Func<Transaction, Random, bool>? CatchUp { get; set; }

    /// <summary>Reset periods for <see cref="PeriodCounters"/>: maps each name to a function from time to period number.</summary>
    public Dictionary<string, Func<DateTime, int>> Periods { get; } = [];

    /// <summary>Runs after a clock rollback, to correct the title's own timestamps: see <see cref="ClockCorrection"/>.</summary>
    public Action<Transaction>? ClockRolledBack { get; set; }

    /// <summary>Runs for each real player of a store that was salvaged, to rebuild records that were lost.</summary>
    public Action<Player>? Recovered { get; set; }

    /// <summary>Filters client-written data: takes player, key and value, and returns the value to store.</summary>
    public Func<Player, string, string, string>? DataFilter { get; set; }

    /// <summary>Runs on every grant or purchase: player, and instance (with UsesIncrementedBy).</summary>
    public Action<Player, ItemInstance>? ItemGranted { get; set; }

    /// <summary>Runs when a bundle has been opened: player, bundle, and contents with their custom data from before.</summary>
    public Action<Player, CatalogItem, IEnumerable<ItemInstance>>? BundleOpened { get; set; }

    /// <summary>Validates a catalogue purchase inside its transaction, and records what else follows from it. False refuses it.</summary>
    public Func<Player, CatalogItem, bool>? PurchaseValidator { get; set; }

    /// <summary>Validate a statistic posted by a client: player, name, value. Any false refuses it.</summary>
    public List<Func<Player, string, int, bool>> StatisticValidators { get; } = [];

    public CatalogItem? FindItem(string catalog, string itemId) =>
        Catalogs.TryGetValue(catalog, out var items) && items.TryGetValue(itemId, out CatalogItem? item) ? item : null;
}
