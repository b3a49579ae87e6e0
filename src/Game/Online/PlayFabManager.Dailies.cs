using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Tolerance.Backend.Data;
using Tolerance.Backend.Functions;

namespace Tolerance.Game.Online;

/// <summary>The first login of a UTC day, and the login calendar.</summary>
public sealed partial class PlayFabManager
{
    /// <summary>The place in the login calendar, and whether today's reward is still to be claimed.</summary>
    public event Action<int, bool>? DailiesReady;
    /// <summary>The first login of a day: free entries are filled up.</summary>
    public event Action? NewDay;

    /// <summary>Claims the day of the calendar with this number, counted from 1. The service pays it in the same step.</summary>
    public async Task<bool> OnClaimedDailies(int newDailyIndex)
    {
        CloudAnswer answer = await CallFunction(FunctionNames.ClaimDailyReward, new() { ["DailyIndex"] = newDailyIndex });
        if (!answer.Succeeded)
        {
            await CorrectDailies(answer);
            return false;
        }
        Preferences.SetInt(Keys.DailyClaimed, 1);
        Preferences.Save();
        await PlayerDataManager.instance.UpdatePlayerInventory();
        return true;
    }

    /// <summary>The record of the calendar was lost or damaged: the service knows the player's place, and the player may claim again.</summary>
    private async Task CorrectDailies(CloudAnswer refusal)
    {
        if (refusal.Result is not { ValueKind: JsonValueKind.Object } result || !result.TryGetProperty("DailyIndex", out JsonElement index)) return;
        var record = new DailiesData { LastLoginDate = Today, DailyIndex = index.GetInt32() };
        await UpdateUserData(RecordKeys.DailyAvailable, JsonSerializer.Serialize(record, OnlineJson.Default.DailiesData));
        DailiesReady?.Invoke(record.DailyIndex, true);
    }

    private static string Today => Clock.UtcNow.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    /// <summary>Brings the daily record up to today.</summary>
    private async Task ProcessDailiesData(LoginRoad road)
    {
        Log.Info("TASK: checkfordailies started");
        DailiesData record = ReadDailies();
        if (record.LastLoginDate != Today)
        {
            record.LastLoginDate = Today;
            record.DailyClaimed = false;
            hasVoteBooster = true;
            FlagsChanged?.Invoke();
            await UpdateUserData(new()
            {
                [RecordKeys.DailyAvailable] = JsonSerializer.Serialize(record, OnlineJson.Default.DailiesData),
                [RecordKeys.VoteBoostAvailable] = "true",
            });
            NewDay?.Invoke();
            await DailyFreeTickets();
        }
        Preferences.SetInt(Keys.DailyClaimed, record.DailyClaimed ? 1 : 0);
        Preferences.Save();
        DailiesReady?.Invoke(record.DailyIndex, !record.DailyClaimed);
        IncreaseLoadingCounter(road, LoginRoad.Dailies);
    }

    /// <summary>The stored record; accounts of an older form have "true" or "false" and their index apart.</summary>
    private DailiesData ReadDailies()
    {
        string? text = userData.GetValueOrDefault(RecordKeys.DailyAvailable);
        if (text is not (null or "true" or "false")) return ReadRecord(text, OnlineJson.Default.DailiesData) ?? new();
        int.TryParse(userData.GetValueOrDefault(Keys.DailyIndex), CultureInfo.InvariantCulture, out int index);
        return new() { DailyIndex = index };
    }

    private static async Task DailyFreeTickets()
    {
        int missing = GameTables.Shipped.Duels.FreeEntryMaxCount - PlayerDataManager.instance.lastUpdatedFreePVPEntryAmt;
        if (missing < 1) return;
        CloudAnswer answer = await instance.CallFunction(FunctionNames.GrantCurrencies, new() { ["currencies"] = new JsonObject { ["PE"] = missing } }, playStreamEvent: true);
        if (answer.Succeeded) await PlayerDataManager.instance.UpdateCurrencyUI();
    }
}
