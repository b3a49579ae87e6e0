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
    /// <summary>The current leaderboard version; null until fetched.</summary>
    private int? playfabLeaderboardVersion;
    private DateTime? lastRefreshTime;
    /// <summary>The next refresh takes the record's rank and score as the ones to compare with.</summary>
    private bool firstOpen = true;
    [NotCloned] private Task validating = Task.CompletedTask, posting = Task.CompletedTask;

    public static bool isTest => Online.settings.weeklyEventTest;
    public static string WeeklyLeaderboardName => isTest ? StatisticNames.WeeklyTest : StatisticNames.Weekly;
    public WeeklyLeaderboardEntryData playerWeeklyEventData => record;
    /// <summary>The page is opened after a run, so its cached board is outdated.</summary>
    public bool forceRefresh { get; set; }
    /// <summary>The player has unclaimed medals from an earlier week.</summary>
    public bool isRewardPending => record.PlayerUnclaimedRewards > 0;
    /// <summary>The record has been fetched and belongs to the current leaderboard version.</summary>
    public bool IsRecordCurrent => record.PlayerVersion == playfabLeaderboardVersion;

    private static PlayFabManager Online => PlayFabManager.instance;
    private static WeeklyEventManager Manager => WeeklyEventManager.instance;

    /// <summary>Refreshes the page after a run, or if its board is older than half an hour.</summary>
    public async Task EnterWeeklyLeaderboard()
    {
        DateTime now = Clock.UtcNow;
        if (!forceRefresh && (now - lastRefreshTime)?.Duration() < CacheLifetime) return;
        Log.Info("[EnterWeeklyLeaderboard] Refreshing weekly leaderboard");
        bool fetched = await InitializeWeeklyLeaderboard();
        if (!Manager.isWeeklyEventPageOpen) return;
        if (fetched) lastRefreshTime = now; else UIManager.instance.ShowTryAgain();
    }

    /// <summary>Fetches the week and updates the menu and the page, from any scene. False if a request failed.</summary>
    public async Task<bool> InitializeWeeklyLeaderboard()
    {
        lastRefreshTime = null;
        Page.leaderboardLoading.SetActive(true);
        Page.infoLoading.SetActive(true);
        try
        {
            bool fetched = await ValidateWeeklyEventTitleData();
            InitializeRankIfNeeded(firstOpen);
            UpdatePlayerUIState();
            return fetched;
        }
        finally
        {
            CloseBothLoading();
            Page.Redraw();
        }
    }

    /// <summary>Fetches the week, its leaderboard version and the record, and settles an ended week unless it is in maintenance.</summary>
    public Task<bool> ValidateWeeklyEventTitleData()
    {
        Task<bool> next = Run(after: validating);
        validating = next;
        return next;

        // Fetches are serialised: two at once would settle the same week twice.
        async Task<bool> Run(Task after)
        {
            await after.ConfigureAwait(ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.SuppressThrowing);
            await posting;
            bool fetched = await Validate();
            WeeklyEventTimerControl.instance.InitializeWeeklyEventTimerControl(retrySoon: !fetched);
            return fetched;
        }
    }

    private async Task<bool> Validate()
    {
        if (!await RetrievePlayfabWeeklyEventData() || !await RetrieveCurrentEventLeaderboardData() || !await RetrieveWeeklyEventPlayerData()) return false;
        int version = playfabLeaderboardVersion!.Value;
        if (record.PlayerVersion > version)
        {
            record.PlayerVersion = version;
            UpdatePlayerWeeklyEventData("ValidateWeeklyEventTitleData");
        }
        int weeksEnded = version - record.PlayerVersion;
        bool inMaintenance = WeeklyEventTimerControl.instance.IsWithinMaintenanceWindow();
        if (inMaintenance || weeksEnded == 0)
        {
            record.PlayerUnclaimedRewards = 0;
            return await ShowWeek(weeksEnded, $"ValidateWeeklyEventData, {(inMaintenance ? "" : "!")}inMaintenance");
        }
        // A failed request must not be taken for zero medals.
        if (await Manager.GetPlayerUnclaimedRewards() is not { } medals) return false;
        record.PlayerUnclaimedRewards = medals;
        return await (medals > 0 ? HandleClaimRewardFlow(weeksEnded) : HandleNoRewardFlow());
    }

    /// <summary>Until the medals are claimed, the page stays on the ended week.</summary>
    private Task<bool> HandleClaimRewardFlow(int versionDifference) => ShowWeek(versionDifference, "HandleClaimRewardFlow, verdiff");

    private Task<bool> HandleNoRewardFlow()
    {
        ResetWeeklyEventInternal("CheckVersionToLoad - No rewards but version difference", record.Gun);
        return ShowWeek(0, "HandleNoRewardFlow");
    }

    /// <summary>Shows the record's week: its leaderboard, unless that is too old, and the player's place.</summary>
    private async Task<bool> ShowWeek(int weeksEnded, string source)
    {
        if (weeksEnded > 1) ShowLeaderboardUnavailable();
        else if (!await RequestLeaderboard(WeeklyLeaderboardName, record.PlayerVersion, source))
        {
            ShowLeaderboardUnavailable();
            return false;
        }
        if (!await GetPlayerLeaderboardPosition(record.PlayerVersion)) return false;
        Manager.UpdateLeaderboardChanges();
        return true;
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

    /// <summary>Counts a finished run, unless its week has ended meanwhile.</summary>
    public void UpdateScoreFromSession(int addScore)
    {
        if (Manager.currentRun is not { } run) return;
        if (Clock.UtcNow < run.WeekEnd) (posting = UpdatePlayerScore(run, addScore)).Forget("Posting a run");
        else UIManager.instance.ToggleSimplePopupUI("The week ended during this run, so it doesn't count");
    }

    /// <summary>Adds a run's score optimistically and posts the total until the backend responds. A rejected score is rolled back.</summary>
    private async Task UpdatePlayerScore(WeeklyRun run, int addScore)
    {
        Add(addScore);
        await run.Entry; // the backend accepts no score before the entry has been paid
        if (await UpdatePlayerStats()) return;
        Add(-addScore);
        UIManager.instance.ToggleSimplePopupUI("Your last run could not be counted");

        void Add(int points)
        {
            record.Of(run.Event).EventScore += points;
            record.PlayerTotalScore += points;
            UpdatePlayerWeeklyEventData("UpdatePlayerScore");
        }
    }

    /// <summary>Remembers the build of a run, which other players see on the leaderboard.</summary>
    public void StoreGunData(GunSlotData gun)
    {
        record.Gun = gun;
        UpdatePlayerWeeklyEventData("StoreGunData");
    }

    public async Task ClaimRewards()
    {
        (int medals, int rank) = (record.PlayerUnclaimedRewards, record.PlayerRank);
        CloudResult answer;
        using (UIManager.instance.ShowWaiting())
            answer = await Online.ExecuteCloudScriptAsync(FunctionNames.WeeklyRewardClaim, new() { ["UnclaimedRewards"] = medals });
        if (answer.Succeeded)
        {
            ShopManager.instance.itemGainAnimation.AssignIAPItemGain(ShopItemData.Of(PAYOUT.MEDAL, medals));
            AchievementManager.instance.TriggerEvent(AchievementEventType.RankingEvent, rank);
            ResetWeeklyEventInternal("AfterRewardClaimProcessTask", gun: null);
        }
        else Log.Warning("[ClaimRewards] CloudScript ERROR: " + answer.Error);
        PlayerDataManager.instance.RefreshBalances().Forget("Reading the medals");
        // Also after a refusal: the medals may have been paid already, or another week may have added to them.
        await InitializeWeeklyLeaderboard();
        if (!answer.Succeeded && isRewardPending) UIManager.instance.ShowTryAgain();
    }

    /// <summary>Clears the player's state on logout.</summary>
    public void ForgetPlayer()
    {
        (record, cachedLeaderboardResult, playfabLeaderboardVersion, lastRefreshTime, firstOpen) = (new(), [], null, null, true);
        validating = posting = Task.CompletedTask;
        ClearLeaderboardUI();
    }

    private static async Task<bool> RetrievePlayfabWeeklyEventData()
    {
        if (!await Online.FetchEventTitleData()) Log.Warning("[RetrievePlayfabWeeklyEventData] GetTitleData FAILED: no answer");
        else if (Online.playfabWeeklyEventData is not { } week) Log.Warning("[RetrievePlayfabWeeklyEventData] Parsed data is NULL");
        else
        {
            if (week.CurrentEventVariation is null) Log.Warning("[RetrievePlayfabWeeklyEventData] CurrentEventVariation is NULL");
            Manager.playfabWeeklyEventData = week;
            return true;
        }
        return false;
    }

    private async Task<bool> RetrieveCurrentEventLeaderboardData()
    {
        if (Online.session is not { } login) return false;
        Reply<GetLeaderboardResult> reply = await login.GetLeaderboard(WeeklyLeaderboardName, 0, BoardLength);
        if (!reply.Succeeded || login != Online.session) return false;
        playfabLeaderboardVersion = reply.Result.Version;
        return true;
    }

    /// <summary>Fetches the player's record, asking the backend to create it if there is none.</summary>
    private async Task<bool> RetrieveWeeklyEventPlayerData(bool mayCreate = true)
    {
        if (Online.session is not { } login) return false;
        Reply<GetUserDataResult> reply = await login.GetUserData(null, Key);
        if (!reply.Succeeded) Log.Warning(reply.Error.Message);
        if (!reply.Succeeded || login != Online.session) return false;
        if (Online.UnsavedRecord(Key) is not null) return true; // ours is newer
        if (reply.Result.Data.GetValueOrDefault(Key) is not { } data) return mayCreate && await WeeklyleaderboardDataCheck();
        // A corrupt record restarts as last week's: the backend still has the medals owed and the posted total.
        record = PlayFabManager.ReadRecord(data.Value, EventJson.Default.WeeklyLeaderboardEntryData)
            ?? WeeklyLeaderboardEntryData.Begin(playfabLeaderboardVersion!.Value - 1, null);
        // Every entry saves the record, so one last saved before today has used none of today's free entries.
        if (data.LastUpdated < Clock.UtcNow.Date) record.RenewFreeEntries();
        UpdatePlayerWeeklyEventData("RetrieveWeeklyEventPlayerData|PostLoadReset");
        return true;
    }

    /// <summary>Has the backend create a missing record, and reads it once more.</summary>
    private async Task<bool> WeeklyleaderboardDataCheck()
    {
        CloudResult answer = await (isTest ? Online.ExecuteCloudScriptAsync(FunctionNames.ConsolidateWeeklyEventDataTest)
            : Online.ExecuteCloudScriptAsync(FunctionNames.ConsolidateWeeklyEventData, new() { ["leaderboardVersion"] = playfabLeaderboardVersion }));
        if (!answer.Succeeded)
        {
            Log.Warning("WeeklyLeaderboardCheck failed: " + answer.Error);
            return false;
        }
        Log.Info("Leaderboard check completed.");
        return await RetrieveWeeklyEventPlayerData(mayCreate: false);
    }

    /// <summary>Starts a fresh record for the current week.</summary>
    private void ResetWeeklyEventInternal(string source, GunSlotData? gun)
    {
        record = WeeklyLeaderboardEntryData.Begin(playfabLeaderboardVersion ?? 0, gun);
        UpdatePlayerWeeklyEventData(source);
        Manager.UpdatePlayerPreviousRankData(0, 0);
        Manager.UpdatePlayerNewRankData(0, 0);
        Page.ResetScoresDisplay();
        firstOpen = true;
    }

    private void InitializeRankIfNeeded(bool onStart)
    {
        if (!onStart) return;
        firstOpen = false;
        Manager.UpdatePlayerPreviousRankData(record.PlayerRank, record.PlayerTotalScore);
        UpdatePlayerStat(record.PlayerRank, record.PlayerTotalScore);
    }

    /// <summary>Fetches the player's rank, and reposts the total if the leaderboard is behind.</summary>
    private async Task<bool> GetPlayerLeaderboardPosition(int leaderboardVersion)
    {
        if (Online.session is not { } login) return false;
        Reply<GetLeaderboardResult> around = await login.GetLeaderboardAroundPlayer(WeeklyLeaderboardName, 1, version: leaderboardVersion);
        if (!around.Succeeded) Log.Warning("Player leaderboard error: " + around.Error.Report());
        if (!around.Succeeded || login != Online.session) return false;
        PlayerLeaderboardEntry? own = around.Result.Leaderboard.Find(row => row.PlayFabId == login.PlayFabId);
        int posted = own?.StatValue ?? 0, total = IsRecordCurrent ? Math.Max(posted, record.PlayerTotalScore) : posted;
        UpdatePlayerStat(posted > 0 ? own!.Position + 1 : 0, total);
        if (total > posted && posting.IsCompleted) PostAgain().Forget("Posting the week's total");
        return true;

        async Task PostAgain()
        {
            Task<bool> post = UpdatePlayerStats();
            posting = post;
            if (!await post)
            {
                record.PlayerTotalScore = posted;
                UpdatePlayerWeeklyEventData("UpdateLeaderboardChanges");
            }
            await InitializeWeeklyLeaderboard();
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
