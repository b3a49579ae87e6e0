/*
 * Loads every JSON data table into one object and offers lookups by id. Load runs the private
 * constructor, which reads the files one by one through the caller's open function, and then
 * passes the result to TableCheck before handing it out. Shipped does this once, on first use,
 * with the resources embedded in the assembly. A file that can't be parsed stops loading at once,
 * whereas the problems found by TableCheck are reported together.
 */
using System.Text.Json.Serialization.Metadata;

namespace Tolerance;

/// <summary>The designer-edited data tables shared by the game and its backend, loaded once.</summary>
public sealed class GameTables
{
    /// <summary>
    /// Deferred because static initializers run in textual order: loading needs GunIds, which is
    /// set further down. Lazy also caches an exception from Load, so after a failed load each later
    /// access throws it again.
    /// </summary>
    private static readonly Lazy<GameTables> shipped = new(() => Load(ReadShipped));

    /// <summary>The tables the game ships with.</summary>
    public static GameTables Shipped => shipped.Value;

    public GunTable Guns { get; }
    public GunLevelTable GunLevels { get; }
    public SharedPartTable SharedParts { get; }
    public IReadOnlyDictionary<GunID, PartKit> PartKits { get; }
    public EngagementTable Engagement { get; }
    public CamoTable Camos { get; }
    public ReticleTable Reticles { get; }
    public CrateTable Crates { get; }
    public ExchangeTable Exchanges { get; }
    public FeaturedTable Featured { get; }
    public MedalTable MedalShop { get; }
    public LuckyBoxDataAsset LuckyBoxes { get; }
    public RackTable Racks { get; }
    public WalletTable Wallet { get; }
    public ProfileTable Profile { get; }
    public CalendarTable Calendar { get; }
    public MissionTable Missions { get; }
    public AchievementsList Achievements { get; }
    public TextTable Texts { get; }
    public ContestTable Contest { get; }
    public WeeklyEventTable WeeklyEvents { get; }
    public DuelTable Duels { get; }
    public PopulationTable Population { get; }

    /// <summary>All gun ids, without UNASSIGNED.</summary>
    public static IReadOnlyList<GunID> GunIds { get; } = [.. Enum.GetValues<GunID>().Where(id => id >= 0).Order()];

    private GameTables(Func<string, Stream> open)
    {
        TableFormat format = TableFormat.Default;
        Guns = Read(open, "guns.json", format.GunTable);
        GunLevels = Read(open, "gun-levels.json", format.GunLevelTable);
        SharedParts = Read(open, "parts/_shared.json", format.SharedPartTable);
        // SharedParts must be read before this line, since it resolves each gun's kit. The enum
        // name is the file name, so renaming a GunID means renaming its file.
        PartKits = GunIds.ToDictionary(id => id, id => SharedParts.Resolve(Read(open, $"parts/{id}.json", format.PartKit)));
        Engagement = Read(open, "engagement-profiles.json", format.EngagementTable);
        Camos = Read(open, "camos.json", format.CamoTable);
        Reticles = Read(open, "reticles.json", format.ReticleTable);
        Crates = Read(open, "crates.json", format.CrateTable);
        Exchanges = Read(open, "shop-exchanges.json", format.ExchangeTable);
        Featured = Read(open, "featured.json", format.FeaturedTable);
        MedalShop = Read(open, "medal-shop.json", format.MedalTable);
        LuckyBoxes = Read(open, "lucky-boxes.json", format.LuckyBoxDataAsset);
        Racks = Read(open, "racks.json", format.RackTable);
        Wallet = Read(open, "wallet.json", format.WalletTable);
        Profile = Read(open, "profile.json", format.ProfileTable);
        Calendar = Read(open, "daily-calendar.json", format.CalendarTable);
        Missions = Read(open, "daily-missions.json", format.MissionTable);
        Achievements = Read(open, "achievements.json", format.AchievementsList);
        Texts = Read(open, "texts.json", format.TextTable);
        Contest = Read(open, "contest.json", format.ContestTable);
        WeeklyEvents = Read(open, "weekly-events.json", format.WeeklyEventTable);
        Duels = Read(open, "pvp.json", format.DuelTable);
        Population = Read(open, "population.json", format.PopulationTable);
    }

    /// <summary>Loads and validates a complete set of tables.</summary>
    /// <param name="open">Opens a table by its file name, such as "parts/M4.json".</param>
    /// <exception cref="InvalidDataException">Names each file and entry that is wrong.</exception>
    public static GameTables Load(Func<string, Stream> open)
    {
        var tables = new GameTables(open);
        // Runs only after the constructor has filled all tables. Callers never receive a set with
        // problems.
        IReadOnlyList<string> problems = new TableCheck(tables).Run();
        return problems.Count == 0 ? tables : throw new InvalidDataException(string.Join('\n', problems));
    }

    /// <summary>
    /// The id is the list index: MPX is 0 and M4 is 1, so guns.json must keep the enum's order.
    /// UNASSIGNED is -1 and throws.
    /// </summary>
    public GunEntry Gun(GunID id) => Guns.Guns[(int)id];

    public CamoEntry Camo(CamoID id) => Camos.Camos[(int)id];

    public ReticleEntry Reticle(ReticleID id) => Reticles.Reticles[(int)id];

    /// <summary>A gun's upgrade steps; their count is its maximum level.</summary>
    public IReadOnlyList<LevelStep> Levels(GunID id) => GunLevels.Tables[Gun(id).LevelTable];

    /// <summary>How many of the added cards exceed what the gun needs to reach its maximum level.</summary>
    public int SurplusCards(GunID gun, int level, int cards, int added)
    {
        // Step k leads from level k to k + 1, so skipping the first level steps leaves the cards
        // still to be spent.
        int needed = Levels(gun).Skip(level).Sum(step => step.Cards);
        // Here cards is the count before the addition. It is capped at needed so that an earlier
        // surplus isn't counted again. With 50 needed, 45 held and 10 added, the result is 5; with
        // 60 held it is 10. At the maximum level nothing is needed and all added cards are
        // surplus.
        return Math.Max(0, Math.Min(cards, needed) + added - needed);
    }

    public static Stream ReadShipped(string name) =>
        typeof(GameTables).Assembly.GetManifestResourceStream("Data/" + name) ?? throw new InvalidDataException(name + " is missing");

    /// <summary>
    /// Names the table in the errors it raises for bad content; exceptions from open itself pass
    /// through unchanged.
    /// </summary>
    private static T Read<T>(Func<string, Stream> open, string name, JsonTypeInfo<T> format)
    {
        using Stream stream = open(name);
        try { return JsonSerializer.Deserialize(stream, format) ?? throw new InvalidDataException(name + " is empty"); }
        catch (JsonException e) { throw new InvalidDataException($"{name} {e.Path}: {e.Message}", e); }
    }
}
