namespace Tolerance.Game;

/// <summary>An opponent in a duel: another player's name and gun, played by the game.</summary>
/// <param name="botAccuracy">From 0 to 1.</param>
public sealed record BotPreset(string botPlayfabId, string botName, GunBuild Gun, float botAccuracy);

/// <summary>The opponents that a duel can be fought against.</summary>
public sealed class PVP_Bot_Data
{
    /// <summary>Made from players near the player's rank; kept in memory only.</summary>
    public List<BotPreset> botPresets { get; } = [];

    /// <summary>The opponent while <see cref="PVPEventManager.forBotTesting"/> is set.</summary>
    public BotPreset testPreset { get; set; } = new("", "Test Bot", GunBuild.AsNew(GunID.M4), 0);

    /// <summary>Hands the test opponent a stock gun.</summary>
    public GunID gunToEquip { get => testPreset.Gun.Gun; set => testPreset = testPreset with { Gun = GunBuild.AsNew(value) }; }

    /// <summary>The game's own opponents, for as long as no player has been found.</summary>
    public static IEnumerable<BotPreset> DefaultPresets =>
        GameTables.Shipped.Duels.DefaultBots.Select(bot => new BotPreset("", bot.BotName, GunBuild.AsNew(bot.GunID), 0));
}
