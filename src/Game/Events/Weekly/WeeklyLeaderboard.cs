using Tolerance.Backend;
using Tolerance.Backend.Wire;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>
/// The player's weekly record and its leaderboard. Each week is one leaderboard version; a record from an older version must be settled before the player can
/// start a run.
/// </summary>
public sealed partial class WeeklyLeaderboard : Singleton<WeeklyLeaderboard>
{
    private const int BoardLength = 10;
    private const string Key = WeeklyLeaderboardEntryData.Key;
    private static readonly TimeSpan CacheLifetime = TimeSpan.FromMinutes(30);

    private WeeklyLeaderboardEntryData record = new();
    /// <summary>The top of the record's leaderboard version; null if that version is too old to show.</summary>
    private List<PlayerLeaderboardEntry>? cachedLeaderboardResult;
    /// <summary>The current leaderboard version; null until fetched.</summary>
    private int? playfabLeaderboardVersion;
    private DateTime? lastRefreshTime;
    [NotCloned] private Task validating = Task.CompletedTask, posting = Task.CompletedTask;

    public static bool isTest => Online.settings.weeklyEventTest;
    public static string WeeklyLeaderboardName => isTest ? StatisticNames.WeeklyTest : StatisticNames.Weekly;
    public WeeklyLeaderboardEntryData playerWeeklyEventData => record;
    /// <summary>The player has unclaimed medals from an earlier week.</summary>
    public bool isRewardPending => record.PlayerUnclaimedRewards > 0;
    /// <summary>The record has been fetched and belongs to the current leaderboard version.</summary>
    public bool IsRecordCurrent => record.PlayerVersion == playfabLeaderboardVersion;

    private static PlayFabManager Online => PlayFabManager.instance;
    private static WeeklyEventManager Manager => WeeklyEventManager.instance;

    /// <summary>Shows the leaderboard, refetching it after a run or when the cache has expired.</summary>
    public async Task EnterWeeklyLeaderboard(bool forceRefresh)
    {
        if (!forceRefresh && (Clock.UtcNow - lastRefreshTime)?.Duration() < CacheLifetime)
        {
            ShowBoard();
            return;
        }
        Log.Info("[EnterWeeklyLeaderboard] Refreshing weekly leaderboard");
        if (!await InitializeWeeklyLeaderboard() && Manager.isWeeklyEventPageOpen) UIManager.instance.ShowTryAgain();
    }

    /// <summary>Fetches the week and updates the menu and the page, from any scene. False if a request failed.</summary>
    public Task<bool> InitializeWeeklyLeaderboard()
    {
        Task<bool> next = Run(after: validating);
        validating = next;
        return next;

        // Fetches are serialised: two at once would settle the same week twice.
        async Task<bool> Run(Task after)
        {
            await after.ConfigureAwait(ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.SuppressThrowing);
            lastRefreshTime = null;
            ShowLoading();
            await posting;
            bool fetched = await ValidateWeeklyEventTitleData();
            if (fetched) lastRefreshTime = Clock.UtcNow;
            WeeklyEventTimerControl.instance.TimerControl(retrySoon: !fetched);
            if (Manager.isWeeklyEventPageOpen) ShowBoard();
            return fetched;
        }
    }

    /// <summary>Saves the whole record in the background.</summary>
    /// <param name="source">Names the caller in the log.</param>
    public void UpdatePlayerWeeklyEventData(string source)
    {
        Save().Forget("Saving the weekly record");

        async Task Save()
        {
            if (await Online.SaveRecord(Key, record.ToJson(), isPublic: true))
                Log.Info("[UpdatePlayerWeeklyEventData] Successfully saved WeeklyEventData to PlayFab.");
            else Log.Warning("[UpdatePlayerWeeklyEventData] Failed to save WeeklyEventData: rejected || " + source);
        }
    }

    /// <summary>Adds a run's score optimistically and posts the total until the backend responds. A rejected score is rolled back.</summary>
    /// <param name="entered">Completes when the entry has been paid; the backend accepts no score before that.</param>
    public void UpdatePlayerScore(WeeklyEventData played, int addScore, Task entered)
    {
        Add(addScore);
        (posting = Post()).Forget("Posting a run");

        async Task Post()
        {
            await entered;
            if (await UpdatePlayerStats()) return;
            Add(-addScore);
            UIManager.instance.ToggleSimplePopupUI("Your last run could not be counted");
        }

        void Add(int points)
        {
            record.Of(played).EventScore += points;
            record.PlayerTotalScore += points;
            UpdatePlayerWeeklyEventData("UpdatePlayerScore");
        }
    }

    public async Task ClaimRewards()
    {
        (int medals, int rank) = (record.PlayerUnclaimedRewards, record.PlayerRank);
        CloudResult answer;
        using (UIManager.instance.ShowWaiting())
        {
            answer = await Online.ExecuteCloudScriptAsync(FunctionNames.WeeklyRewardClaim, new() { ["UnclaimedRewards"] = medals });
            if (answer.Succeeded) ResetWeeklyEventInternal("AfterRewardClaimProcessTask", gun: null);
            else Log.Warning("[ClaimRewards] CloudScript ERROR: " + answer.Error);
            await PlayerDataManager.instance.RefreshBalances();
            // Also after a refusal: the medals may have been paid already, or another week may have added to them.
            await InitializeWeeklyLeaderboard();
        }
        if (answer.Succeeded)
        {
            ShopManager.instance.itemGainAnimation.AssignIAPItemGain(ShopItemData.Of(PAYOUT.MEDAL, medals));
            AchievementManager.instance.TriggerEvent(AchievementEventType.RankingEvent, rank);
        }
        else if (isRewardPending) UIManager.instance.ShowTryAgain();
    }

    /// <summary>Clears the player's state on logout.</summary>
    public void ForgetPlayer()
    {
        (record, cachedLeaderboardResult, playfabLeaderboardVersion, lastRefreshTime) = (new(), null, null, null);
        validating = posting = Task.CompletedTask;
        rows.Clear();
    }

    /// <summary>Fetches the week, the leaderboard and the record, and settles an ended week unless it is in maintenance.</summary>
    private async Task<bool> ValidateWeeklyEventTitleData()
    {
        if (Online.session is not { } login || await RetrievePlayfabWeeklyEventData() is not { } week) return false;
        if (await RequestLeaderboard(login, null, "ValidateWeeklyEventData") is not { } board) return false;
        if (await RetrieveWeeklyEventPlayerData(login, board.Version) is not { } stored || login != Online.session) return false;
        (record, playfabLeaderboardVersion, Manager.playfabWeeklyEventData) = (stored, board.Version, week);
        UpdatePlayerWeeklyEventData("RetrieveWeeklyEventPlayerData|PostLoadReset");
        if (record.PlayerVersion > board.Version)
        {
            record.PlayerVersion = board.Version;
            UpdatePlayerWeeklyEventData("ValidateWeeklyEventTitleData");
        }
        if (IsRecordCurrent) record.PlayerUnclaimedRewards = 0;
        else if (!WeeklyEventTimerControl.instance.IsWithinMaintenanceWindow())
        {
            // A failed request must not be taken for zero medals.
            if (await Manager.GetPlayerUnclaimedRewards() is not { } medals || login != Online.session) return false;
            record.PlayerUnclaimedRewards = medals;
            if (medals == 0) HandleNoRewardFlow();
        }
        cachedLeaderboardResult = board.Leaderboard;
        return (IsRecordCurrent || await HandleClaimRewardFlow(login, board.Version)) && await GetPlayerLeaderboardPosition(login);
    }

    private void HandleNoRewardFlow() => ResetWeeklyEventInternal("CheckVersionToLoad - No rewards but version difference", record.Gun);

    /// <summary>Fetches the leaderboard of the ended week, unless it is too old to show. False if the request failed.</summary>
    private async Task<bool> HandleClaimRewardFlow(Session login, int version)
    {
        cachedLeaderboardResult = null;
        if (version - record.PlayerVersion > 1) return true;
        cachedLeaderboardResult = (await RequestLeaderboard(login, record.PlayerVersion, "HandleClaimRewardFlow, verdiff"))?.Leaderboard;
        return cachedLeaderboardResult is not null;
    }

    private static async Task<WeeklyEventTitleData?> RetrievePlayfabWeeklyEventData()
    {
        bool answered = await Online.FetchEventTitleData();
        if (!answered) Log.Warning("[RetrievePlayfabWeeklyEventData] GetTitleData FAILED: no answer");
        else if (Online.playfabWeeklyEventData is not { } week) Log.Warning("[RetrievePlayfabWeeklyEventData] Parsed data is NULL");
        else if (week.CurrentEventVariation is null) Log.Warning("[RetrievePlayfabWeeklyEventData] CurrentEventVariation is NULL");
        return answered ? Online.playfabWeeklyEventData : null;
    }

    /// <param name="version">Null for the current one.</param>
    private static async Task<GetLeaderboardResult?> RequestLeaderboard(Session login, int? version, string source)
    {
        Log.Info($"[RequestLeaderboard] Start - key={WeeklyLeaderboardName}, version={version}");
        Reply<GetLeaderboardResult> top = await login.GetLeaderboard(WeeklyLeaderboardName, 0, BoardLength, version);
        if (!top.Succeeded) Log.Warning("[RequestLeaderboard] Failed - " + top.Error.Message);
        else Log.Info(top.Result.Leaderboard.Count > 0 ? "[RequestLeaderboard] Loading leaderboard UI..." : "[RequestLeaderboard] Leaderboard empty");
        Log.Info($"[RequestLeaderboard] Completed - success={top.Succeeded} || source : {source}");
        return top.Result;
    }

    /// <summary>Fetches the player's record, asking the backend to create it if there is none.</summary>
    private async Task<WeeklyLeaderboardEntryData?> RetrieveWeeklyEventPlayerData(Session login, int version, bool mayCreate = true)
    {
        Reply<GetUserDataResult> reply = await login.GetUserData(null, Key);
        if (!reply.Succeeded)
        {
            Log.Warning(reply.Error.Message);
            return null;
        }
        if (Online.UnsavedRecord(Key) is not null) return record;
        if (reply.Result.Data.GetValueOrDefault(Key) is { } data)
        {
            // A corrupt record restarts as last week's: the backend still has the medals owed and the posted total.
            WeeklyLeaderboardEntryData stored = PlayFabManager.ReadRecord(data.Value, EventJson.Default.WeeklyLeaderboardEntryData)
                ?? WeeklyLeaderboardEntryData.Begin(version - 1, null);
            // Every entry saves the record, so one last saved before today has used none of today's free entries.
            if (data.LastUpdated < Clock.UtcNow.Date) stored.RenewFreeEntries();
            return stored;
        }
        if (!mayCreate) return null;
        CloudResult answer = await (isTest ? Online.ExecuteCloudScriptAsync(FunctionNames.ConsolidateWeeklyEventDataTest)
            : Online.ExecuteCloudScriptAsync(FunctionNames.ConsolidateWeeklyEventData, new() { ["leaderboardVersion"] = version }));
        if (!answer.Succeeded)
        {
            Log.Warning("WeeklyLeaderboardCheck failed: " + answer.Error);
            return null;
        }
        Log.Info("Leaderboard check completed.");
        return await RetrieveWeeklyEventPlayerData(login, version, mayCreate: false);
    }

    /// <summary>Starts a fresh record for the current week.</summary>
    private void ResetWeeklyEventInternal(string source, GunSlotData? gun)
    {
        record = WeeklyLeaderboardEntryData.Begin(playfabLeaderboardVersion ?? 0, gun);
        Manager.UpdatePlayerPreviousRankData(null, 0);
        UpdatePlayerWeeklyEventData(source);
        Page.ResetScoresDisplay();
    }

    /// <summary>Fetches the player's rank, and reposts the total if the leaderboard is behind.</summary>
    private async Task<bool> GetPlayerLeaderboardPosition(Session login)
    {
        Reply<GetLeaderboardResult> around = await login.GetLeaderboardAroundPlayer(WeeklyLeaderboardName, 1, version: record.PlayerVersion);
        if (!around.Succeeded) Log.Warning("Player leaderboard error: " + around.Error.Report());
        if (!around.Succeeded || login != Online.session) return false;
        PlayerLeaderboardEntry? own = around.Result.Leaderboard.Find(row => row.PlayFabId == login.PlayFabId);
        int posted = own?.StatValue ?? 0, rank = posted > 0 ? own!.Position + 1 : 0;
        if (IsRecordCurrent && posted < record.PlayerTotalScore)
        {
            if (posting.IsCompleted) PostAgain().Forget("Posting the week's total");
        }
        else if ((record.PlayerRank, record.PlayerTotalScore) != (rank, posted)) Adopt();
        return true;

        async Task PostAgain()
        {
            Task<bool> post = UpdatePlayerStats();
            posting = post;
            if (!await post) Adopt();
            await InitializeWeeklyLeaderboard();
        }

        void Adopt()
        {
            (record.PlayerRank, record.PlayerTotalScore) = (rank, posted);
            UpdatePlayerWeeklyEventData("UpdateLeaderboardChanges");
        }
    }

    /// <summary>Posts the total to the record's own week, so that it can never land in the next one.</summary>
    private async Task<bool> UpdatePlayerStats()
    {
        bool accepted = await Online.PostScore(WeeklyLeaderboardName, record.PlayerTotalScore, record.PlayerVersion);
        if (!accepted) Log.Warning("Error updating score: the service rejected it");
        return accepted;
    }
}
