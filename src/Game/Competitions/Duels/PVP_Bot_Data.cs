namespace Tolerance.Game;

/// <summary>A duel opponent: a bot with another player's name and gun.</summary>
/// <param name="botAccuracy">From 0 to 1.</param>
public sealed record BotPreset(string botPlayfabId, string botName, GunBuild Gun, float botAccuracy);

/// <summary>The pool of duel opponents.</summary>
public sealed class PVP_Bot_Data
{
    /// <summary>Made from players near the player's rank; kept in memory only.</summary>
    public List<BotPreset> botPresets { get; } = [];

    /// <summary>The opponent while <see cref="PVPEventManager.forBotTesting"/> is set.</summary>
    public BotPreset testPreset { get; set; } = new("", "Test Bot", GunBuild.Default(GunID.M4), 0);

    /// <summary>Equips the test bot with a stock gun.</summary>
    public GunID gunToEquip { get => testPreset.Gun.Gun; set => testPreset = testPreset with { Gun = GunBuild.Default(value) }; }

    /// <summary>The built-in bots, used until a player has been fetched.</summary>
    public static IEnumerable<BotPreset> DefaultPresets =>
        GameTables.Shipped.Duels.DefaultBots.Select(bot => new BotPreset("", bot.BotName, GunBuild.Default(bot.GunID), 0));
}
