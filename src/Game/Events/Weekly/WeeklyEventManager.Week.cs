using Tolerance.Backend;
using Tolerance.Backend.Wire;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The running week, the player's part in it, and the end of an earlier one, as the service last told of them.</summary>
public sealed partial class WeeklyEventManager
{
    private const int BoardLength = 10;
    /// <summary>Around the end of a week the scores are counted; nobody plays then.</summary>
    private static readonly TimeSpan CountingTime = TimeSpan.FromMinutes(10), KeptFor = TimeSpan.FromMinutes(30);

    private WeeklyLeaderboardEntryData record = new();
    private List<PlayerLeaderboardEntry>? board;
    private int playfabLeaderboardVersion;
    private DateTime readAt;
    /// <summary>Counts the looks at the service: an answer to an earlier one comes too late.</summary>
    private int reading;

    private static string Board => PlayFabManager.instance.settings.weeklyEventTest ? StatisticNames.WeeklyTest : StatisticNames.Weekly;
    private static WeeklyEventTitleData? Week => PlayFabManager.instance.playfabWeeklyEventData;

    /// <summary>An earlier week has ended with medals for the player.</summary>
    public bool isRewardPending => record.PlayerUnclaimedRewards > 0;

    /// <summary>Until when scores are counted; null in the middle of a week.</summary>
    private static DateTime? CountingUntil
    {
        get
        {
            DateTime now = Clock.UtcNow;
            return new[] { RecordDates.Utc(Week?.EndDateTime), RecordDates.Utc(Week?.StartDateTime) }
                .Where(turn => (turn - now).Duration() < CountingTime).Select(turn => (DateTime?)(turn + CountingTime)).FirstOrDefault();
        }
    }

    /// <summary>Whether the week that was last read takes no more runs.</summary>
    private static bool IsWeekOver => Clock.UtcNow >= RecordDates.Utc(Week?.EndDateTime) - CountingTime;

    private IEnumerable<int> RunningEvents => Week?.CurrentEventVariation is not { } variation ? []
        : variation.CurrentVariations is { Count: > 0 } several ? several : [variation.CurrentVariation];

    /// <summary>Reads the week and settles an ended one. False if something did not come; what is known stays as it was then.</summary>
    private async Task<bool> ValidateWeeklyEventTitleData()
    {
        if (posting is { } last) await last;
        PlayFabManager online = PlayFabManager.instance;
        if (online.session is not { } login || !await online.FetchEventTitleData()) return false;
        Reply<GetLeaderboardResult> top = await login.GetLeaderboard(Board, 0, BoardLength);
        if (!top.Succeeded || await RetrieveWeeklyEventPlayerData(login) is not { } stored || login != online.session) return false;
        (board, playfabLeaderboardVersion) = (top.Result.Leaderboard, top.Result.Version);
        record = stored;
        if (record.PlayerVersion > playfabLeaderboardVersion) record.PlayerVersion = playfabLeaderboardVersion;
        if (record.PlayerVersion < playfabLeaderboardVersion && CountingUntil is null && !await SettleWeek(login)) return false;
        if (!await GetPlayerLeaderboardPosition(login)) return false;
        readAt = Clock.UtcNow;
        MainMenuManager.instance.ToggleMainMenuEventAlert(isRewardPending);
        return true;
    }

    /// <summary>The player's own record. The service makes one for who has none.</summary>
    private static async Task<WeeklyLeaderboardEntryData?> RetrieveWeeklyEventPlayerData(Session login)
    {
        for (int attempt = 0; attempt < 2; attempt++)
        {
            Reply<GetUserDataResult> reply = await login.GetUserData(null, WeeklyLeaderboardEntryData.Key);
            if (!reply.Succeeded) return null;
            UserDataRecord? data = reply.Result.Data.GetValueOrDefault(WeeklyLeaderboardEntryData.Key);
            if (PlayFabManager.ReadRecord(data?.Value, EventJson.Default.WeeklyLeaderboardEntryData) is { } stored)
            {
                // Every entry is written down, so that a record from before today has none of today's.
                if (data!.LastUpdated < Clock.UtcNow.Date) stored.RenewFreeEntries();
                return stored;
            }
            if (!(await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.ConsolidateWeeklyEventData)).Succeeded) return null;
        }
        return null;
    }

    /// <summary>The record belongs to an ended week: with medals to claim it stays, and its board is shown; without, the new week begins.</summary>
    private async Task<bool> SettleWeek(Session login)
    {
        string function = Board == StatisticNames.Weekly ? FunctionNames.WeeklyEventEnds : FunctionNames.WeeklyEventEndsTest;
        CloudAnswer answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(function);
        // No answer is not the answer that nothing is owed.
        if (!answer.Succeeded || answer.Number(nameof(WeeklyLeaderboardEntryData.PlayerUnclaimedRewards)) is not { } medals) return false;
        record.PlayerUnclaimedRewards = medals;
        if (!isRewardPending)
        {
            record = WeeklyLeaderboardEntryData.Begin(playfabLeaderboardVersion, record.Gun);
            return await UpdatePlayerWeeklyEventData();
        }
        Reply<GetLeaderboardResult> ended = await login.GetLeaderboard(Board, 0, BoardLength, record.PlayerVersion);
        if (ended.Succeeded) board = ended.Result.Leaderboard;
        return ended.Succeeded;
    }

    /// <summary>Where the player stands. A total that has not reached the board is posted again.</summary>
    private async Task<bool> GetPlayerLeaderboardPosition(Session login)
    {
        Reply<GetLeaderboardResult> around = await login.GetLeaderboardAroundPlayer(Board, 1, version: record.PlayerVersion);
        if (!around.Succeeded) return false;
        PlayerLeaderboardEntry? own = around.Result.Leaderboard.Find(row => row.PlayFabId == login.PlayFabId);
        playerNewRank = own is { StatValue: > 0 } ? own.Position + 1 : 0;
        if (record.PlayerVersion != playfabLeaderboardVersion || (own?.StatValue ?? 0) >= record.PlayerTotalScore)
            record.PlayerTotalScore = own?.StatValue ?? record.PlayerTotalScore;
        else await login.UpdatePlayerStatistics((Board, record.PlayerTotalScore));
        return true;
    }

    /// <summary>A new day has begun while the game runs.</summary>
    private void RenewFreeEntries()
    {
        record.RenewFreeEntries();
        if (isWeeklyEventPageOpen) ShowEvent(currentEventData);
    }

    private Task<bool> UpdatePlayerWeeklyEventData() =>
        PlayFabManager.instance.UpdateUserData(WeeklyLeaderboardEntryData.Key, record.ToJson(), isPublic: true);

    /// <summary>Nothing of one player may show for the next.</summary>
    private void Forget() => (record, board, readAt, playerPreviousRank, playerNewRank, shownTotal, running) = (new(), null, default, null, 0, 0, null);
}
