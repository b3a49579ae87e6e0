using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Who the next opponent is, and how well it aims: that follows the player's own results.</summary>
public sealed partial class PVPEventManager
{
    private const float MinAccuracy = 0.9f;
    private const string AccuracyKey = "BotDefaultAccuracy";

    /// <summary>Every duel is fought against <see cref="PVP_Bot_Data.testPreset"/>.</summary>
    public bool forBotTesting;

    public PVP_Bot_Data pvpBotData { get; } = new();
    /// <summary>Whom the player meets next.</summary>
    public BotPreset selectedBotPreset { get; set; } = null!;

    /// <summary>How well opponents aim at the start of a duel.</summary>
    public static float defaultAccuracy
    {
        get => Preferences.GetFloat(AccuracyKey, MinAccuracy);
        private set => Preferences.SetFloat(AccuracyKey, value);
    }

    /// <summary>A win brings better opponents; a loss worse ones, down to a limit.</summary>
    public static void UpdateBotBaseAccuracy(bool playerWon)
    {
        float step = Table.PermaAccIncrement;
        if (playerWon) defaultAccuracy = MathF.Min(1, defaultAccuracy + step);
        else if (defaultAccuracy > MinAccuracy + step) defaultAccuracy -= step;
        Preferences.Save();
    }

    /// <summary>Chooses among the players who are known, or among the game's own opponents while nobody is.</summary>
    public BotPreset SelectRandomBotPreset()
    {
        string own = PlayFabManager.instance.playerCurrentDisplayName;
        BotPreset[] others = forBotTesting ? [pvpBotData.testPreset] : [.. pvpBotData.botPresets.Where(preset => preset.botName != own)];
        if (others.Length == 0) others = [.. PVP_Bot_Data.DefaultPresets];
        return selectedBotPreset = others[Chance.Range(0, others.Length)] with { botAccuracy = defaultAccuracy };
    }
}
