using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using Tolerance.Backend;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>
/// What a login reads. The results stay here until the next login replaces them; managers read them in their own login tasks,
/// which come later. A record that cannot be read is logged and skipped, never a reason to keep a player out.
/// </summary>
public sealed partial class PlayFabManager
{
    private Dictionary<string, string> userData = [];

    public MedalSeasonData? medalSeasonData { get; private set; }
    /// <summary>When the medal season ends; null if unknown.</summary>
    public DateTime? seasonEndTime { get; private set; }
    public WeeklyEventTitleData? playfabWeeklyEventData { get; private set; }
    public PVPEvent? currentPVPEventDetails { get; private set; }

    /// <summary>The player's own records, by key, as last read.</summary>
    public IReadOnlyDictionary<string, string> playerData => userData;

    /// <summary>The player's level; 1 until it is known.</summary>
    public int playerLevel { get; private set; } = 1;
    public int avatarIndex { get; private set; }
    public int frameIndex { get; private set; }
    public int roomStyleEquipped { get; private set; }

    public readonly List<CatalogItem> rackCatelogItems = [], avatarCatelogItems = [], frameCatelogItems = [];

    /// <summary>One rack's saved builds: its index, from 0, and its record. The next one comes when the task is done.</summary>
    public event Func<int, string, Task>? RackRead;
    /// <summary>The record of the gun for the main menu, or none.</summary>
    public event Action<string?>? MenuGunRead;
    /// <summary>The racks, avatars and frames that there are, with their names and prices.</summary>
    public event Action? CatalogsRead;
    /// <summary>The events could not be read; the login goes on without them.</summary>
    public event Action<BackendError>? EventsMissing;

    private string PlayerLevelText => playerLevel.ToString(CultureInfo.InvariantCulture);

    /// <summary>Whether the latest version is above the installed one. Missing parts count as 0.</summary>
    public static bool IsNewerVersion(string installed, string latest)
    {
        string[] ours = installed.Split('.'), theirs = latest.Split('.');
        for (int i = 0; i < Math.Max(ours.Length, theirs.Length); i++)
        {
            int difference = Part(theirs, i) - Part(ours, i);
            if (difference != 0) return difference > 0;
        }
        return false;

        static int Part(string[] parts, int i) => i < parts.Length && int.TryParse(parts[i], CultureInfo.InvariantCulture, out int part) ? part : 0;
    }

    /// <summary>A stored JSON record; null where it is missing or damaged.</summary>
    internal static T? ReadRecord<T>(string? json, JsonTypeInfo<T> shape) where T : class
    {
        if (string.IsNullOrEmpty(json)) return null;
        try
        {
            return JsonSerializer.Deserialize(json, shape);
        }
        catch (JsonException fault)
        {
            Log.Error($"A stored {typeof(T).Name} cannot be read and is left as it is: {fault.Message}");
            return null;
        }
    }

    private async Task CheckGameVersionAndGetMedalSeasonInfo(LoginRoad road)
    {
        Reply<GetTitleDataResult> reply = await session!.GetTitleData(TitleKeys.CurrentAppVersion, TitleKeys.SeasonEndInfo);
        if (road.IsOver) return;
        if (!reply.Succeeded)
        {
            OnFailedLoginAPICall(reply.Error);
            return;
        }
        if (!reply.Result.Data.TryGetValue(TitleKeys.CurrentAppVersion, out string? latest))
        {
            Log.Warning("Key 'CurrentAppVersion' not found in TitleData or TitleData is null.");
            EndLogin();
            return;
        }
        if (IsNewerVersion(settings.appVersion, latest))
        {
            road.End();   // an old version gets no further
            screen.ShowNewPatch();
            return;
        }
        IncreaseLoadingCounter(road, LoginRoad.Version);

        KeepMedalSeason(reply.Result.Data.GetValueOrDefault(TitleKeys.SeasonEndInfo));
    }

    /// <summary>Reads the medal season anew, for a game that runs beyond its end.</summary>
    public async Task GetMedalSeasonInfo()
    {
        if (await GetTitleData(TitleKeys.SeasonEndInfo) is { } season) KeepMedalSeason(season);
    }

    private void KeepMedalSeason(string? season)
    {
        medalSeasonData = ReadRecord(season, OnlineJson.Default.MedalSeasonData);
        DateTime end = RecordDates.Utc(medalSeasonData?.CurrentSeasonEndTime);
        seasonEndTime = end == DateTime.MinValue ? null : end;
        if (season is null) Log.Warning("SeasonEndInfo key not found in title data.");
        if (medalSeasonData is not { } data) return;
        if (string.IsNullOrEmpty(data.CurrentSeasonEndTime)) Log.Info("CurrentSeasonEndTime is null or empty.");
        Log.Info($"medal season data: {data.CurrentSeasonHeader} {data.CurrentSeasonTimerHeader} {data.CurrentSeasonTimerText} {data.CurrentSeasonEndTime}");
    }

    private async Task RunUserDataTasks(LoginRoad road)
    {
        if (!await ReadUserData() || road.IsOver) return;
        // The racks are in place: the gun can be found on them.
        MenuGunRead?.Invoke(userData.GetValueOrDefault(Keys.MenuData));
        IncreaseLoadingCounter(road, LoginRoad.MenuGun);
    }

    /// <summary>Reads all of the player's records and hands out the racks.</summary>
    private async Task<bool> ReadUserData()
    {
        if (session is not { } login) return false;
        Reply<GetUserDataResult> reply = await login.GetUserData();
        if (login != session) return false;
        if (!reply.Succeeded)
        {
            OnFailedLoginAPICall(reply.Error);
            return false;
        }
        userData = reply.Result.Data.ToDictionary(record => record.Key, record => record.Value.Value);
        foreach ((string key, RecordSave<string?> save) in recordSaves)
            if (save.IsPending) Remember(key, save.Newest);     // the same player has logged in again
        await ReadFlags();
        foreach ((string key, string value) in userData.OrderBy(record => record.Key, StringComparer.Ordinal))
            if (key.StartsWith(RecordKeys.Racks, StringComparison.Ordinal)) await ReadRack(key, value);
        return true;
    }

    private async Task ReadRack(string key, string value)
    {
        if (!int.TryParse(key.AsSpan(RecordKeys.Racks.Length), NumberStyles.None, CultureInfo.InvariantCulture, out int index))
        {
            Log.Warning($"[Inventory] {key} names no rack");
            return;
        }
        try
        {
            if (RackRead is { } read) await read(index, value);
        }
        catch (Exception fault)
        {
            Log.Error($"[Inventory] {key} could not be set up: {fault}");
        }
    }

    private async Task GetPlayerStatsTask(LoginRoad road)
    {
        if (await ReadStatistics(start: true) is not { } count) return;
        if (count == 0)
        {
            Log.Info("[PlayFabManager] New player detected, delegating to NewPlayerCreation...");
            if (!await NewPlayerCreation.instance.OnNewPlayer())
            {
                if (!road.IsOver) EndLogin();   // nothing was granted, so that the next login does all of it
                return;
            }
            await ReadStatistics(start: true);
            await ReadUserData();
        }
        IncreaseLoadingCounter(road, LoginRoad.Statistics);
    }

    /// <summary>Reads the player's statistics and answers how many there are; null if they did not come.</summary>
    private async Task<int?> ReadStatistics(bool start = false)
    {
        if (session is not { } login) return null;
        Reply<GetPlayerStatisticsResult> reply = await login.GetPlayerStatistics(
            StatisticNames.PlayerLevel, StatisticNames.Avatar, StatisticNames.Frame, StatisticNames.RoomStyle);
        if (login != session) return null;
        if (!reply.Succeeded)
        {
            if (start) OnFailedLoginAPICall(reply.Error);
            else Log.Warning(reply.Error.Report());
            return null;
        }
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
        return reply.Result.Statistics.Count;
    }

    private async Task GetRackCatalogTask()
    {
        await Task.WhenAll(
            ReadCatalog(CatalogNames.Racks, rackCatelogItems),
            ReadCatalog(CatalogNames.Avatars, avatarCatelogItems),
            ReadCatalog(CatalogNames.Frames, frameCatelogItems));
        CatalogsRead?.Invoke();
    }

    /// <summary>A catalogue that does not come leaves the list as it was.</summary>
    private async Task ReadCatalog(string catalog, List<CatalogItem> items)
    {
        Reply<GetCatalogItemsResult> reply = await session!.GetCatalogItems(catalog);
        if (!reply.Succeeded)
        {
            Log.Error(reply.Error.Report());
            return;
        }
        items.Clear();
        items.AddRange(reply.Result.Catalog);
    }

    private async Task UpdatePlayerCurrencyAndInventoryTask(LoginRoad road)
    {
        if (!await PlayerDataManager.instance.UpdatePlayerInventory(start: true)) return;
        IncreaseLoadingCounter(road, LoginRoad.Inventory);
        OpenEventsIfEarned();
    }

    /// <summary>Reads which week and which duels run. False if that did not come.</summary>
    public async Task<bool> FetchEventTitleData()
    {
        string weekly = settings.weeklyEventTest ? TitleKeys.WeeklyEventTest : TitleKeys.WeeklyEvent;
        if (session is not { } login) return false;
        Reply<GetTitleDataResult> reply = await login.GetTitleData(weekly, TitleKeys.PVPEventData);
        if (!reply.Succeeded)
        {
            Log.Warning("GetTitleData failed: " + reply.Error.Report());
            EventsMissing?.Invoke(reply.Error);
            return false;
        }
        playfabWeeklyEventData = ReadRecord(reply.Result.Data.GetValueOrDefault(weekly), OnlineJson.Default.WeeklyEventTitleData);
        currentPVPEventDetails = ReadRecord(reply.Result.Data.GetValueOrDefault(TitleKeys.PVPEventData), OnlineJson.Default.PVPEvent);
        return true;
    }
}
