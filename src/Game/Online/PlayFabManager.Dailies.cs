using System.Globalization;
using System.Text.Json;

namespace Tolerance.Game.Online;

/// <summary>The daily reset at UTC midnight, and the login calendar.</summary>
public sealed partial class PlayFabManager
{
    /// <summary>The last day processed; null until a login has read the record.</summary>
    private DateTime? knownDay;

    /// <summary>Passes the number of calendar days claimed and whether today's can still be claimed.</summary>
    public event Action<int, bool>? CalendarChanged;
    /// <summary>Raised when the login has processed the daily reset.</summary>
    public event Action? DailiesReady;
    /// <summary>Raised once per player and UTC day, to refill free entries.</summary>
    public event Action? NewDay;

    /// <summary>Today's login reward is unclaimed.</summary>
    internal bool isDailyRewardWaiting => ReadDailies() is var record && (record.LastLoginDate != Today || !record.DailyClaimed);

    /// <summary>Claims the calendar day with this one-based index; the service pays it out.</summary>
    public async Task<ClaimResult> OnClaimedDailies(int newDailyIndex)
    {
        CloudResult answer = await ExecuteCloudScriptAsync(FunctionNames.ClaimDailyReward, new() { ["DailyIndex"] = newDailyIndex });
        if (answer.Result is not { ValueKind: JsonValueKind.Object } result || !result.TryGetProperty("DailyIndex", out JsonElement index))
            return ClaimResult.Failed;
        // Even a refusal carries the server's state. Adopt it: the local record may be damaged, or an earlier response lost.
        bool claimed = result.GetProperty("DailyClaimed").GetBoolean();
        DailiesData record = ReadDailies();
        record.DailyIndex = index.GetInt32();
        // An answer that was delayed past midnight is about the day before.
        record.DailyClaimed = claimed && result.GetProperty("LastLoginDate").GetString() == record.LastLoginDate;
        SaveDailies(record);
        if (claimed) await PlayerDataManager.instance.Refresh();
        PublishDailies();
        return answer.Succeeded ? ClaimResult.Paid : claimed ? ClaimResult.AlreadyPaid : ClaimResult.Failed;
    }

    private void SaveDailies(DailiesData record) =>
        SaveRecord(RecordKeys.DailyAvailable, JsonSerializer.Serialize(record, OnlineJson.Default.DailiesData)).Forget("Saving the calendar");

    private static string Today => Clock.UtcNow.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    private void ProcessDailiesData(LoginAttempt attempt)
    {
        Log.Info("TASK: checkfordailies started");
        BeginDay();
        DailiesReady?.Invoke();
        IncreaseLoadingCounter(attempt, LoginAttempt.Dailies);
        Log.Info("TASK: checkfordailies successful");
    }

    /// <summary>Detects midnight while the game is running.</summary>
    private void WatchDay()
    {
        if (knownDay is { } known && known != Clock.UtcNow.Date) BeginDay();
    }

    /// <summary>Brings the daily record up to today.</summary>
    private void BeginDay()
    {
        knownDay = Clock.UtcNow.Date;
        DailiesData record = ReadDailies();
        if (record.LastLoginDate == Today) Log.Info("[DailyFreeTickets CHECK] Same day as last login - DailyFreeTickets NOT called");
        else
        {
            LogNewDay(record);
            record.LastLoginDate = Today;
            record.DailyClaimed = false;
            SaveDailies(record);
            ResetVoteBooster();
            NewDay?.Invoke();
            DailyFreeTickets().Forget("Refilling the free entries");
        }
        PublishDailies();
    }

    private void LogNewDay(DailiesData record)
    {
        (string trigger, string call) = userData.GetValueOrDefault(RecordKeys.DailyAvailable) switch
        {
            null => ("No dailies data exists (first time user)", "First time user setup"),
            "true" or "false" => ("Legacy data format detected (true/false)", $"Legacy data migration, DailyIndex: {record.DailyIndex}"),
            _ => ($"New day detected (LastLogin: {record.LastLoginDate}, Current: {Today})", $"New day, DailyIndex: {record.DailyIndex}"),
        };
        Log.Info($"[DailyFreeTickets TRIGGER] Case: {trigger}");
        Log.Info($"[DailyFreeTickets CALLED] - {call}");
    }

    private void ResetVoteBooster()
    {
        string? stored = userData.GetValueOrDefault(RecordKeys.VoteBoostAvailable);
        if (stored != "true") Log.Info($"[DailyFreeTickets CHECK] VoteBooster {(stored is null ? "key missing" : "false")} - calling ResetVoteBooster()");
        SaveRecord(RecordKeys.VoteBoostAvailable, "true").Forget("Saving the vote booster");
    }

    private void PublishDailies()
    {
        DailiesData record = ReadDailies();
        Preferences.SetInt(OnlineKeys.DailyClaimed, record.DailyClaimed ? 1 : 0);
        Preferences.Save();
        Log.Info($"$$$daily index is {record.DailyIndex}, claimed: {record.DailyClaimed}");
        CalendarChanged?.Invoke(record.DailyIndex, !record.DailyClaimed);
    }

    /// <summary>Reads the daily record. Legacy accounts store "true" or "false", with the index under a separate key.</summary>
    private DailiesData ReadDailies()
    {
        string? text = userData.GetValueOrDefault(RecordKeys.DailyAvailable);
        if (text is not (null or "true" or "false")) return ReadRecord(text, OnlineJson.Default.DailiesData) ?? new();
        int.TryParse(userData.GetValueOrDefault(OnlineKeys.DailyIndex), CultureInfo.InvariantCulture, out int index);
        return new() { DailyIndex = index };
    }

    private static async Task DailyFreeTickets()
    {
        Log.Info("Daily Free Ticket called");
        int missing = GameTables.Shipped.Duels.FreeEntryMaxCount - PlayerDataManager.instance.lastUpdatedFreePVPEntryAmt;
        if (missing < 1) return;
        if (await PlayerDataManager.instance.AddPlayerPE(missing)) Log.Info("DailyFreeTickets: Currency granted successfully");
        else Log.Warning("DailyFreeTickets ExecuteCloudScript error: the free entries were not granted");
    }
}
