using Tolerance.Backend;
using Tolerance.Backend.Wire;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>An opponent in a duel: another player's name and gun, led by the game.</summary>
/// <param name="botAccuracy">From 0 to 1.</param>
public sealed record BotPreset(string botPlayfabId, string botName, GunBuild Gun, float botAccuracy);

/// <summary>
/// Finds opponents among those who stand near the player on the board, one more at each visit. How well they aim follows the player's own
/// duels.
/// </summary>
public sealed class DuelOpponents
{
    private const int Most = 10;
    private const float LeastAccuracy = 0.9f;
    private const string AccuracyKey = "BotDefaultAccuracy";

    private readonly List<(string Id, string Name, GunBuild Gun)> known = [];

    /// <summary>How well opponents aim at the start of a duel.</summary>
    public static float defaultAccuracy
    {
        get => Preferences.GetFloat(AccuracyKey, LeastAccuracy);
        private set => Preferences.SetFloat(AccuracyKey, value);
    }

    /// <summary>Who wins meets better opponents; who loses, worse ones, down to a limit.</summary>
    public static void UpdateBotBaseAccuracy(bool playerWon)
    {
        float step = GameTables.Shipped.Duels.PermaAccIncrement;
        if (playerWon) defaultAccuracy = MathF.Min(1, defaultAccuracy + step);
        else if (defaultAccuracy > LeastAccuracy + step) defaultAccuracy -= step;
        Preferences.Save();
    }

    /// <summary>Any of those who are known, or one of the house while nobody is.</summary>
    public BotPreset SelectRandomBotPreset()
    {
        string own = PlayFabManager.instance.playerCurrentDisplayName;
        (string Id, string Name, GunBuild Gun)[] others = [.. known.Where(player => player.Name != own)];
        if (others.Length == 0) others = [.. GameTables.Shipped.Duels.DefaultBots.Select(bot => ("", bot.BotName, GunBuild.AsNew(bot.GunID)))];
        (string id, string name, GunBuild gun) = others[Chance.Range(0, others.Length)];
        return new(id, name, gun, defaultAccuracy);
    }

    /// <summary>Looks for one more. A board that can't be read adds nobody.</summary>
    public async Task RequestOpponents()
    {
        if (PlayFabManager.instance.session is not { } login) return;
        if (known.Count >= Most) known.Clear();
        Reply<GetLeaderboardResult> near = await login.GetLeaderboardAroundPlayer(StatisticNames.Duels, Most);
        // Who hasn't won yet stands nowhere on the board, and meets its best.
        if (near is { Succeeded: true, Result.Leaderboard.Count: 0 }) near = await login.GetLeaderboard(StatisticNames.Duels, 0, Most);
        PlayerLeaderboardEntry[] strangers = [.. (near.Result?.Leaderboard ?? [])
            .Where(row => row.PlayFabId != login.PlayFabId && !known.Exists(player => player.Id == row.PlayFabId))];
        if (strangers.Length == 0) return;
        PlayerLeaderboardEntry chosen = strangers[Chance.Range(0, strangers.Length)];
        Reply<GetUserDataResult> reply = await login.GetUserData(chosen.PlayFabId, PVPEventData.Key);
        if (!reply.Succeeded) return;
        string? record = reply.Result.Data.GetValueOrDefault(PVPEventData.Key)?.Value;
        known.Add((chosen.PlayFabId, chosen.DisplayName ?? "", GunStage.Read(PlayFabManager.ReadRecord(record, EventJson.Default.PVPEventData)?.Gun)));
    }

    public void Forget() => known.Clear();
}
