/*
 * Loads what a login needs before the menu opens, from the version check and medal season to the
 * player's records, racks, statistics, catalogues, inventory, balances and events. Steps that take
 * a LoginAttempt report to IncreaseLoadingCounter when they succeed, and the menu opens only after
 * the last required step. Results stay in the properties and lists here or go out through events
 * such as RackRead and CatalogsRead. Reads of records and statistics compare their session with
 * the current one after the request, so a late reply can't overwrite another login's data. Racks
 * must be loaded before the menu gun is passed on.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using Tolerance.Backend;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>
/// Data loaded at login and cached until the next one; other managers read it in their own, later login tasks. An unreadable record is logged and skipped, and
/// never blocks the login.
/// </summary>
public sealed partial class PlayFabManager
{
    /// <summary>
    /// Real seconds that MenuSetWait lets pass between loading the racks and raising MenuGunRead.
    /// </summary>
    private const float MenuGunDelaySeconds = 0.5f;
    /// <summary>
    /// ReadUserData replaces the whole dictionary, so a reference taken from playerData before a
    /// reload keeps the old records.
    /// </summary>
    private Dictionary<string, string> userData = [];

    /// <summary>
    /// Null if the season record is missing or damaged; SetMedalSeason sets it together with
    /// seasonEndTime.
    /// </summary>
    public MedalSeasonData? medalSeasonData { get; private set; }
    /// <summary>When the medal season ends; null if unknown.</summary>
    public DateTime? seasonEndTime { get; private set; }
    /// <summary>
    /// A missing or damaged record sets this to null, while a failed request leaves the earlier
    /// value.
    /// </summary>
    public WeeklyEventTitleData? playfabWeeklyEventData { get; private set; }
    /// <summary>
    /// Follows the same rule as the weekly event. A non-null value can still have an unusable
    /// EndDateTime, because SetPvpEvent only logs that.
    /// </summary>
    public PVPEvent? currentPVPEventDetails { get; private set; }

    /// <summary>The player's own records, by key, as last read.</summary>
    public IReadOnlyDictionary<string, string> playerData => userData;

    /// <summary>The player's level; 1 until it is known.</summary>
    public int playerLevel { get; private set; } = 1;
    public int avatarIndex { get; private set; }
    public int frameIndex { get; private set; }
    public int roomStyleEquipped { get; private set; }

    /// <summary>Not read by the game: the rack room takes the same prices and sizes from <see cref="GameTables"/>.</summary>
    public readonly List<CatalogItem> rackCatelogItems = [];
    /// <summary>
    /// ReadCatalog refills these lists in place, so a reference to one stays valid but its content
    /// changes on a reload.
    /// </summary>
    public readonly List<CatalogItem> avatarCatelogItems = [], frameCatelogItems = [];

    /// <summary>Raised per rack with its zero-based index and its JSON. The returned task is awaited before the next rack.</summary>
    public event Func<int, string, Task>? RackRead;
    /// <summary>Passes the main menu gun's record, or null.</summary>
    public event Action<string?>? MenuGunRead;
    /// <summary>Raised when the rack, avatar and frame catalogues have been read.</summary>
    public event Action? CatalogsRead;
    /// <summary>Raised if the event data could not be read; the login continues without it.</summary>
    public event Action<BackendError>? EventsMissing;

    private string PlayerLevelText => playerLevel.ToString(CultureInfo.InvariantCulture);

    /// <summary>Whether the latest version is above the installed one. Missing parts count as 0.</summary>
    public static bool IsNewerVersion(string installed, string latest)
    {
        // Parts are compared as numbers from left to right, not as text: for installed "1.9" and
        // latest "1.10" the first parts are equal, then 10 - 9 = 1, so the latest is newer.
        string[] ours = installed.Split('.'), theirs = latest.Split('.');
        // Runs to the longer of the two, so "1.2" against "1.2.1" gives 1 - 0 and counts as newer,
        // while "1.2" against "1.2.0" is equal.
        for (int i = 0; i < Math.Max(ours.Length, theirs.Length); i++)
        {
            int difference = Part(theirs, i) - Part(ours, i);
            if (difference != 0) return difference > 0;
        }
        return false;

        // A part that is not a whole number also counts as 0, so "3b" reads as 0.
        static int Part(string[] parts, int i) => i < parts.Length && int.TryParse(parts[i], CultureInfo.InvariantCulture, out int part) ? part : 0;
    }

    /// <summary>Parses a stored JSON record; null if it is missing or damaged.</summary>
    internal static T? ReadRecord<T>(string? json, JsonTypeInfo<T> typeInfo, string? logPrefix = null) where T : class
    {
        // Returns without logging, so callers that care about a missing record log that
        // themselves.
        if (string.IsNullOrEmpty(json)) return null;
        try
        {
            // The JSON text "null" also gives null here, without an exception or a log entry.
            return JsonSerializer.Deserialize(json, typeInfo);
        }
        catch (JsonException exception)
        {
            // Only malformed or mismatched JSON is handled; other exceptions reach the caller.
            Log.Error((logPrefix ?? $"A stored {typeof(T).Name} cannot be read: ") + exception.Message);
            return null;
        }
    }

    private async Task CheckGameVersionAndGetMedalSeasonInfo(LoginAttempt attempt)
    {
        Reply<GetTitleDataResult> reply = await session!.GetTitleData(TitleKeys.CurrentAppVersion, TitleKeys.SeasonEndInfo);
        // A cancelled attempt must stop here, because the failure paths below go through EndLogin,
        // which cancels whichever attempt is current and could abort a newer login.
        if (attempt.IsCancelled) return;
        if (!reply.Succeeded)
        {
            Log.Warning($"Failed to retrieve TitleData from PlayFab: {reply.Error}");
            Log.Info("Calling OnFailedLoginAPICall due to an error and '_start' being true.");
            OnFailedLoginAPICall(reply.Error);
            return;
        }
        // Without a latest version the client can't be checked, so the login ends instead of
        // skipping the test.
        if (!reply.Result.Data.TryGetValue(TitleKeys.CurrentAppVersion, out string? latest))
        {
            Log.Warning("Key 'CurrentAppVersion' not found in TitleData or TitleData is null.");
            EndLogin();
            return;
        }
        if (IsNewerVersion(settings.appVersion, latest))
        {
            attempt.Cancel(); // an outdated client can't log in
            screen.ShowNewPatch();
            return;
        }
        // The step is counted before the season is read, because a missing or damaged season must
        // not hold back the menu.
        IncreaseLoadingCounter(attempt, LoginAttempt.Version);

        SetMedalSeason(reply.Result.Data.GetValueOrDefault(TitleKeys.SeasonEndInfo));
    }

    /// <summary>Reloads the medal season, for when it ends during play.</summary>
    public async Task GetMedalSeasonInfo()
    {
        // A null answer keeps the season already loaded; SetMedalSeason would clear it.
        if (await GetTitleData(TitleKeys.SeasonEndInfo) is { } season) SetMedalSeason(season);
    }

    private void SetMedalSeason(string? season)
    {
        if (season is null) Log.Warning("SeasonEndInfo key not found in title data.");
        medalSeasonData = ReadRecord(season, OnlineJson.Default.MedalSeasonData, "Error deserializing SeasonEndInfo: ");
        DateTime end = RecordDates.Utc(medalSeasonData?.CurrentSeasonEndTime);
        // DateTime.MinValue stands for a date that is missing or can't be read, and is turned into
        // null so that nobody takes it for a season that ended long ago.
        seasonEndTime = end == DateTime.MinValue ? null : end;
        if (medalSeasonData is not { } data) return;
        if (string.IsNullOrEmpty(data.CurrentSeasonEndTime)) Log.Info("CurrentSeasonEndTime is null or empty.");
        Log.Info($"medal season data: {data.CurrentSeasonHeader} {data.CurrentSeasonTimerHeader} {data.CurrentSeasonTimerText} {data.CurrentSeasonEndTime}");
    }

    private async Task RunUserDataTasks(LoginAttempt attempt)
    {
        // ReadUserData returns only after the racks have been handled, which is what MenuSetWait
        // relies on.
        if (!await ReadUserData() || attempt.IsCancelled) return;
        await MenuSetWait(attempt);
        Log.Info("TASK: getuserdata completed");
    }

    /// <summary>Loads the menu's gun. It lies in a rack slot, so the racks must be loaded first.</summary>
    private async Task MenuSetWait(LoginAttempt attempt)
    {
        await Wait.RealSeconds(MenuGunDelaySeconds);
        if (attempt.IsCancelled) return;
        string? menuGun = userData.GetValueOrDefault(OnlineKeys.MenuData);
        // Raised with null as well, and the step below is counted either way, so a player without
        // a stored gun still reaches the menu.
        MenuGunRead?.Invoke(menuGun);
        if (menuGun is not null) Log.Info($"$$$ login sequence : load main menu gun{menuGun}");
        IncreaseLoadingCounter(attempt, LoginAttempt.MenuGun);
    }

    /// <summary>Reads all of the player's records and loads the racks.</summary>
    private async Task<bool> ReadUserData()
    {
        if (session is not { } login)
        {
            Log.Warning("playerPlayFabID is empty");
            return false;
        }
        Reply<GetUserDataResult> reply = await login.GetUserData();
        // The session was replaced or cleared during the request. The reply belongs to the earlier
        // login and is dropped without ending the current one.
        if (login != session) return false;
        if (!reply.Succeeded)
        {
            Log.Warning("TASK: user data fetch failed");
            OnFailedLoginAPICall(reply.Error);
            return false;
        }
        userData = reply.Result.Data.ToDictionary(record => record.Key, record => record.Value.Value);
        // A pending save is newer than the service's copy just read. Without this, the cache would
        // fall back to the old value.
        foreach ((string key, CoalescingWriter<string?> save) in recordSaves)
            if (save.IsPending) CacheRecord(key, save.Newest); // the same player logged in again with a save pending
        await ReadFlags();
        await ReadRacks();
        return true;
    }

    private async Task ReadRacks()
    {
        Log.Info("[Inventory] Starting inventory processing...");
        Log.Info($"[Inventory] Total PlayFab keys returned: {userData.Count}");
        var racks = new List<int>();
        // Loops over a copy, because each rack is awaited and a record added to the dictionary
        // meanwhile would make the enumeration throw.
        foreach ((string key, string value) in userData.ToArray())
        {
            Log.Info($"[Inventory] Found Key: '{key}'");
            // The rest of the key must be digits only: the prefix followed by "12" gives index 12,
            // while "-1" or " 3" after it is refused and logged as naming no rack.
            if (!key.StartsWith(RecordKeys.Racks, StringComparison.Ordinal)) Log.Info($"[Inventory] Skipping non-rack key: {key}");
            else if (int.TryParse(key.AsSpan(RecordKeys.Racks.Length), NumberStyles.None, CultureInfo.InvariantCulture, out int index))
            {
                Log.Info($"[Inventory] Rack key detected: {key}");
                Log.Info($"[Inventory] Parsed Rack Index: {index}");
                // Added before the rack is set up, so the total below also includes racks whose
                // set-up failed.
                racks.Add(index);
                await ReadRack(index, value);
            }
            else Log.Warning($"[Inventory] {key} names no rack");
        }
        Log.Info("[Inventory] Processing complete.");
        Log.Info($"[Inventory] Total racks updated: {racks.Count}");
        // No warning: a new account has no racks before its set-up.
        if (racks.Count == 0) Log.Info("[Inventory] No Rack_x keys were found in the returned PlayFab data.");
        else Log.Info($"[Inventory] Updated Rack Indices: {string.Join(", ", racks)}");
    }

    private async Task ReadRack(int index, string value)
    {
        Log.Info($"[Inventory] Rack Value Length: {value.Length}");
        Log.Info($"[Inventory] Updating Rack_{index}...");
        try
        {
            if (RackRead is { } read) await read(index, value);
            Log.Info($"[Inventory] Finished updating Rack_{index}");
        }
        catch (Exception exception)
        {
            // Caught per rack, so that one damaged rack doesn't keep the others from loading.
            Log.Error($"[Inventory] Rack_{index} could not be set up: {exception}");
        }
    }

    private async Task GetPlayerStatsTask(LoginAttempt attempt)
    {
        // Null means there is nothing to continue with: a failed request has already ended the
        // login in ReadStatistics, or the session is missing or has changed.
        if (await ReadStatistics(start: true) is not { } count) return;
        // An account with none of the requested statistics is treated as new and gets its set-up
        // here.
        if (count == 0)
        {
            if (!await OnNewPlayer())
            {
                if (!attempt.IsCancelled) EndLogin(); // nothing was granted; the next login retries
                return;
            }
            // The earlier reads came before the set-up, so statistics, records and racks are
            // loaded again to pick up what it stored.
            await ReadStatistics(start: true);
            await ReadUserData();
        }
        IncreaseLoadingCounter(attempt, LoginAttempt.Statistics);
        Log.Info("TASK : getplayerstats successful");
    }

    private static Task<bool> OnNewPlayer()
    {
        Log.Info("[PlayFabManager] New player detected, delegating to NewPlayerCreation...");
        return NewPlayerCreation.instance.OnNewPlayer();
    }

    /// <summary>Reads the player's statistics and returns their count; null on failure.</summary>
    private async Task<int?> ReadStatistics(bool start = false)
    {
        if (session is not { } login) return null;
        Reply<GetPlayerStatisticsResult> reply = await login.GetPlayerStatistics(
            StatisticNames.PlayerLevel, StatisticNames.Avatar, StatisticNames.Frame, StatisticNames.RoomStyle);
        if (login != session) return null;
        if (!reply.Succeeded)
        {
            Log.Info("TASK : getplayerstats failed");
            // During the login a failure aborts the attempt; at other times it is only logged and
            // play goes on.
            if (start) OnFailedLoginAPICall(reply.Error);
            else Log.Warning(reply.Error.Report());
            return null;
        }
        // A statistic absent from the reply keeps its present value, so the level stays at 1 for a
        // player who has none yet.
        foreach (StatisticValue statistic in reply.Result.Statistics)
            switch (statistic.StatisticName)
            {
                case StatisticNames.PlayerLevel:
                    playerLevel = statistic.Value;
                    screen.UpdatePlayerStatsText(playerCurrentDisplayName, PlayerLevelText);
                    break;
                case StatisticNames.Avatar: ShowAvatar(statistic.Value); break;
                case StatisticNames.Frame: ShowFrame(statistic.Value); break;
                case StatisticNames.RoomStyle: ShowRoomStyle(statistic.Value); break;
            }
        // Counts only the statistics named in the request, so 0 means that the player has none of
        // those four.
        return reply.Result.Statistics.Count;
    }

    private async Task GetRackCatalogTask()
    {
        // The three requests run side by side. WhenAll returns results in argument order, so
        // read[0] is the rack catalogue, the only one that the log line reports.
        bool[] read = await Task.WhenAll(GetRackCatelog(), ReadCatalog(CatalogNames.Avatars, avatarCatelogItems), GetFrameCatelog());
        Log.Info($"TASK : getrackcatalog {(read[0] ? "successful" : "failed")}");
        // Raised even if a catalogue failed to load; its list then still holds what it had before.
        CatalogsRead?.Invoke();
    }

    public Task<bool> GetRackCatelog() => ReadCatalog(CatalogNames.Racks, rackCatelogItems);
    public Task<bool> GetFrameCatelog() => ReadCatalog(CatalogNames.Frames, frameCatelogItems, ItemClasses.Frame);

    /// <summary>On failure the list is left unchanged.</summary>
    /// <param name="itemClass">Keeps only items of this class; null keeps all.</param>
    private async Task<bool> ReadCatalog(string catalog, List<CatalogItem> items, string? itemClass = null)
    {
        if (session is not { } login) return false;
        Reply<GetCatalogItemsResult> reply = await login.GetCatalogItems(catalog);
        if (!reply.Succeeded)
        {
            Log.Warning(reply.Error.Report());
            return false;
        }
        // Cleared only once the new items are at hand, which keeps the old list usable after a
        // failure.
        items.Clear();
        items.AddRange(reply.Result.Catalog.Where(item => itemClass is null || item.ItemClass == itemClass));
        return true;
    }

    private async Task UpdatePlayerCurrencyAndInventoryTask(LoginAttempt attempt)
    {
        // Inventory comes first, then balances. If either returns false, the remaining steps stay
        // uncounted and this attempt doesn't open the menu.
        if (!await PlayerDataManager.instance.UpdatePlayerInventory(start: true)) return;
        IncreaseLoadingCounter(attempt, LoginAttempt.Inventory);
        Log.Info("TASK : updateplayerinventory successful");
        if (!await PlayerDataManager.instance.UpdateCurrencyUI(start: true)) return;
        IncreaseLoadingCounter(attempt, LoginAttempt.Balances);
        Log.Info("TASK : updatecurrencyui successful");
        UnlockEventsIfEarned();
    }

    /// <summary>Reads the current weekly and duel events. False on failure.</summary>
    public async Task<bool> FetchEventTitleData()
    {
        string weekly = settings.weeklyEventTest ? TitleKeys.WeeklyEventTest : TitleKeys.WeeklyEvent;
        if (session is not { } login) return false;
        Reply<GetTitleDataResult> reply = await login.GetTitleData(weekly, TitleKeys.PVPEventData);
        if (!reply.Succeeded)
        {
            Log.Warning("GetTitleData failed: " + reply.Error.Report());
            // Unlike the required requests, this one doesn't end the login; listeners are told and
            // the earlier event data stays.
            EventsMissing?.Invoke(reply.Error);
            return false;
        }
        // A key missing from the reply is passed on as null, which clears the event instead of
        // keeping an outdated one.
        SetWeeklyEvent(weekly, reply.Result.Data.GetValueOrDefault(weekly));
        SetPvpEvent(reply.Result.Data.GetValueOrDefault(TitleKeys.PVPEventData));
        return true;
    }

    private void SetWeeklyEvent(string key, string? json)
    {
        playfabWeeklyEventData = ReadRecord(json, OnlineJson.Default.WeeklyEventTitleData);
        if (json is null) Log.Warning($"[TitleData] Weekly Event title data not found for key '{key}'.");
        if (playfabWeeklyEventData is not { } week) return;
        Log.Info($"[TitleData] Weekly Event Key: {key}");
        Log.Info($"[TitleData] Weekly Event JSON:\n{json}");
        Log.Info($"[TitleData] Parsed Weekly Event\nStartDateTime: {week.StartDateTime}\nEndDateTime: {week.EndDateTime}");
    }

    private void SetPvpEvent(string? json)
    {
        currentPVPEventDetails = ReadRecord(json, OnlineJson.Default.PVPEvent, "PVPEventData JSON error: ");
        string? end = currentPVPEventDetails?.EndDateTime;
        // These checks only choose the log message and leave the record as it is. Damaged JSON
        // reaches the second branch, since its end is null too, and is thus logged both here and
        // by ReadRecord.
        if (json is null) Log.Warning("PVPEventData not found.");
        else if (string.IsNullOrEmpty(end)) Log.Error("Invalid PVP event data: EndDateTime is missing or object is null.");
        else if (RecordDates.Utc(end) == DateTime.MinValue) Log.Error($"Invalid EndDateTime format: {end}");
        else Log.Info($"Successfully retrieved PVP event data: {json}");
    }
}
