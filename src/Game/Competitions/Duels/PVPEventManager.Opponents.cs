using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Opponent selection and adaptive bot accuracy.</summary>
public sealed partial class PVPEventManager
{
    private const float MinAccuracy = 0.9f;
    private const string AccuracyKey = "BotDefaultAccuracy";

    /// <summary>Every duel is fought against <see cref="PVP_Bot_Data.testPreset"/>.</summary>
    public bool forBotTesting;

    public PVP_Bot_Data pvpBotData { get; } = new();
    /// <summary>The next opponent. Without a choice so far, one is made.</summary>
    [field: NotCloned] public BotPreset selectedBotPreset { get => field ?? SelectRandomBotPreset(); set; } = null!;

    /// <summary>A bot's accuracy at the start of a duel.</summary>
    public static float GetBotBaseAccuracy() => Preferences.GetFloat(AccuracyKey, MinAccuracy);

    /// <summary>Raises bot accuracy after a win and lowers it after a loss, within limits.</summary>
    public static void UpdateBotBaseAccuracy(bool playerWon)
    {
        float accuracy = GetBotBaseAccuracy(), step = Table.PermaAccIncrement;
        if (playerWon) accuracy = MathF.Min(1, accuracy + step);
        else if (accuracy > MinAccuracy + step) accuracy -= step;
        Preferences.SetFloat(AccuracyKey, accuracy);
        Preferences.Save();
    }

    /// <summary>Picks one of the fetched players, or a default bot if there are none.</summary>
    public BotPreset SelectRandomBotPreset()
    {
        string own = PlayFabManager.instance.playerCurrentDisplayName;
        BotPreset[] others = forBotTesting ? [pvpBotData.testPreset] : [.. pvpBotData.botPresets.Where(preset => preset.botName != own)];
        if (others.Length == 0) others = [.. PVP_Bot_Data.DefaultPresets];
        return selectedBotPreset = others[Rng.Range(0, others.Length)] with { botAccuracy = GetBotBaseAccuracy() };
    }
}
