using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

/// <summary>
/// What makes the general server this game's. It is filled once, at start, and then only read.
/// <para>
/// <b>Cloud functions.</b> <c>title.Functions[FunctionNames.UpgradeGun] = UpgradeGun;</c> where
/// <c>static JsonNode? UpgradeGun(FunctionContext c)</c>. One call is one transaction on the session's player:
/// <c>c.Player</c> (records, wallet, items, statistics), <c>c.UtcNow</c>, <c>c.Chance</c>, <c>c.Arguments</c>.
/// Return the result (a JsonObject, a text, a number, or null); return <c>c.Refuse(RefusalCode.NotEnoughGold, "Not enough gold")</c>
/// to undo everything and answer with an "Error" log line, or <c>c.Refuse(code, text, result)</c> to send a result beside it.
/// </para>
/// <para>
/// <b>Title data.</b> <c>title.Data[<see cref="TitleKeys.WeeklyEvent"/>] = utcNow => json;</c> is public, <c>title.InternalData</c> is for functions only.
/// </para>
/// <para>
/// <b>The living world.</b> <c>title.CatchUp = (transaction, chance) => ...</c> runs in a transaction of its own when the server
/// starts and then at most once a minute, between operations. Keep each run short (a few milliseconds) and its progress in
/// <see cref="Transaction.WriteNote"/>; answer true to be called again soon because more is due.
/// </para>
/// </summary>
public sealed class Title
{
    /// <summary>The catalogue meant where a request names none.</summary>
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

    /// <summary>Spans of time that marks are counted by (see <see cref="Marks"/>): each name's number at a time.</summary>
    public Dictionary<string, Func<DateTime, int>> Periods { get; } = [];

    /// <summary>Runs after the clock was set back, to bring moments of the title's own to now: see <see cref="ClockCorrection"/>.</summary>
    public Action<Transaction>? LeavingFuture { get; set; }

    /// <summary>Runs for each real player of a store that was salvaged, to rebuild records that were lost.</summary>
    public Action<Player>? Recovered { get; set; }

    /// <summary>Asked before a client's own text is stored: player, key, value. It answers what is to be kept.</summary>
    public Func<Player, string, string, string>? Storing { get; set; }

    /// <summary>Runs whenever an item enters an inventory, by grant or purchase: player, instance with its raise count, first copy?</summary>
    public Action<Player, ItemInstance, bool>? ItemGranted { get; set; }

    /// <summary>Asked before each purchase from a catalogue, in its transaction. False refuses it.</summary>
    public Func<Player, CatalogItem, bool>? Selling { get; set; }

    /// <summary>Asked before a client's own statistic is kept: player, name, posted value. Any false refuses it.</summary>
    public List<Func<Player, string, int, bool>> Posting { get; } = [];

    public CatalogItem? FindItem(string catalog, string itemId) =>
        Catalogs.TryGetValue(catalog, out var items) && items.TryGetValue(itemId, out CatalogItem? item) ? item : null;
}
