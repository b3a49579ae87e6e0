using System.Text;
using System.Text.Json;
using Tolerance.Backend;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>The player's records: racks, menu gun, avatar, frame and save count.</summary>
public sealed partial class PlayFabManager
{
    private const int LastCountedSave = 30;
    private readonly Dictionary<string, CoalescingWriter<string?>> recordSaves = [];
    private readonly Dictionary<string, CoalescingWriter<(int Total, int? Version)>> scorePosts = [];

    public int currentSaveGunCount { get; private set; }

    /// <summary>Passes the number of builds saved so far; used to time the review prompt.</summary>
    public event Action<int>? GunSaved;
    public event Action<int>? AvatarChanged;
    public event Action<int>? FrameChanged;
    public event Action<int>? RoomStyleChanged;

    /// <summary>
    /// Saves a record, retrying for as long as the player is signed in. Queued values are coalesced, and <see cref="playerData"/> is updated immediately. True
    /// once stored, false on a permanent error.
    /// </summary>
    /// <param name="isPublic">Whether other players can read it; the same for every save of a key.</param>
    public Task<bool> SaveRecord(string key, string? value, bool isPublic = false)
    {
        if (session is null) return Task.FromResult(false);
        CacheRecord(key, value);
        if (!recordSaves.TryGetValue(key, out CoalescingWriter<string?>? save))
            recordSaves[key] = save = new(outbox, (login, newest) => WriteRecords(login, new() { [key] = newest }, isPublic));
        return save.Store(value);
    }

    /// <summary>Posts a total to a leaderboard, retried like a record. False on a permanent error.</summary>
    /// <param name="version">The total's round; the service rejects it once that round is over. Null for the current one.</param>
    public Task<bool> PostScore(string statistic, int total, int? version = null)
    {
        if (session is null) return Task.FromResult(false);
        if (!scorePosts.TryGetValue(statistic, out CoalescingWriter<(int Total, int? Version)>? post))
            scorePosts[statistic] = post = new(outbox, Post);
        return post.Store((total, version));

        async Task<BackendError?> Post(Session login, (int Total, int? Version) newest)
        {
            BackendError? error = (await login.UpdatePlayerStatistics(statistic, newest.Total, newest.Version)).Error;
            if (error is not null) Log.Warning(error.Report());
            return error;
        }
    }

    /// <summary>The value of a pending save, which is newer than the stored one; otherwise null.</summary>
    public string? UnsavedRecord(string key) => recordSaves.GetValueOrDefault(key) is { IsPending: true } save ? save.Newest : null;

    /// <summary>Writes a record without retries. False if the service did not confirm it.</summary>
    public Task<bool> UpdateUserData(string key, string? value, bool isPublic = false) => UpdateUserData(new() { [key] = value }, isPublic);

    /// <summary>The last write failed because the disk is full.</summary>
    internal bool diskIsFull { get; private set; }

    /// <summary>Writes several records atomically.</summary>
    public async Task<bool> UpdateUserData(Dictionary<string, string?> records, bool isPublic = false)
    {
        if (session is not { } login) return false;
        if (await WriteRecords(login, records, isPublic) is not null) return false;
        if (login == session)
            foreach ((string key, string? value) in records) CacheRecord(key, value);
        return true;
    }

    private async Task<BackendError?> WriteRecords(Session login, Dictionary<string, string?> records, bool isPublic)
    {
        BackendError? error = (await login.UpdateUserData(records, isPublic ? UserDataPermission.Public : UserDataPermission.Private)).Error;
        diskIsFull = error?.Code == BackendErrorCode.OverLimit;
        if (error is null) Log.Info("Update Successful");
        else if (error.IsTransient) Log.Warning($"Update failed, {error}");
        else Log.Error($"Update failed, {error}");
        return error;
    }

    private void CacheRecord(string key, string? value)
    {
        if (value is null) userData.Remove(key);
        else userData[key] = value;
    }

    /// <summary>Fetches one record of a player; null if it is missing or the request failed.</summary>
    public async Task<string?> GetUserData(string key, string? playerId = null)
    {
        if (session is not { } login) return null;
        if (playerId is null && UnsavedRecord(key) is { } unsaved) return unsaved;
        Reply<GetUserDataResult> reply = await login.GetUserData(playerId, key);
        if (reply.Succeeded) Log.Info($"Sucessful fetch user data with key {key}");
        else Log.Warning($"Error fetch user data with key {key}: {reply.Error.Report()}");
        return reply.Result?.Data.GetValueOrDefault(key)?.Value;
    }

    /// <summary>Fetches one title record; null if it is missing or the request failed.</summary>
    public async Task<string?> GetTitleData(string key)
    {
        if (session is not { } login) return null;
        Reply<GetTitleDataResult> reply = await login.GetTitleData(key);
        if (!reply.Succeeded) Log.Warning($"Error retrieving title data {key}: {reply.Error.Report()}");
        return reply.Result?.Data.GetValueOrDefault(key);
    }

    /// <summary>Puts a build into a rack slot and saves the rack through <see cref="SaveRecord"/>. True once this or a newer state is stored.</summary>
    public async Task<bool> SaveGunRackData(int rackIndex, GunRackData rack, GunSlotData slot, int displayIndex)
    {
        if (displayIndex < 0) return false;
        PutInSlot(rack, slot, displayIndex);
        if (!await SaveGunRackData(rackIndex, rack)) return false;
        Log.Info("rack data updated");
        UpdateSaveCounter();
        return true;
    }

    private static void PutInSlot(GunRackData rack, GunSlotData slot, int displayIndex)
    {
        if (slot.recticleSavePack is { reticleColorHex: ['#', .. var digits] } reticle) reticle.reticleColorHex = digits;
        while (rack.gunSlotDatas.Count <= displayIndex) rack.gunSlotDatas.Add(null);
        rack.gunSlotDatas[displayIndex] = slot;
        Log.Info($"gunPartSaveData {Encoding.UTF8.GetByteCount(rack.ToJson())} bytes");
    }

    /// <summary>Saves a rack after guns were moved or removed.</summary>
    public async Task<bool> SaveGunRackData(int rackIndex, GunRackData rack)
    {
        if (!await SaveRecord(RecordKeys.Rack(rackIndex), rack.ToJson())) return false;
        Log.Info("SaveGunRackData");
        return true;
    }

    /// <summary>Saves the choice of the menu's gun. False if it was not stored.</summary>
    public async Task<bool> SaveMenuGunPreferences(MenuGunSaveData data)
    {
        Log.Info("SAVE MENU GUN PREFERENCE IS CALLED");
        Session? login = session;
        string? earlier = UnsavedRecord(OnlineKeys.MenuData);
        if (recordSaves.Remove(OnlineKeys.MenuData, out CoalescingWriter<string?>? older)) older.Abandon();
        if (await UpdateUserData(OnlineKeys.MenuData, Write(data)))
        {
            Log.Info("Saved Menu Gun Pref");
            return true;
        }
        // The earlier choice stands, and still has to be stored.
        if (earlier is not null && login == session) SaveRecord(OnlineKeys.MenuData, earlier).Forget("Saving the menu's gun");
        return false;
    }

    /// <summary>Saves a choice that has already been applied, retrying until it is stored.</summary>
    public Task<bool> SaveMenuGunWithRetry(MenuGunSaveData data) => SaveRecord(OnlineKeys.MenuData, Write(data));

    private static string Write(MenuGunSaveData data) => JsonSerializer.Serialize(data, OnlineJson.Default.MenuGunSaveData);

    public Task<bool> ChangeAvatar(int index) => ChangeStatistic(StatisticNames.Avatar, index, ShowAvatar);
    public Task<bool> ChangeFrame(int index) => ChangeStatistic(StatisticNames.Frame, index, ShowFrame);

    public async Task<bool> SaveRoomStyleEquipped(int index)
    {
        bool saved = await ChangeStatistic(StatisticNames.RoomStyle, index, ShowRoomStyle);
        Log.Info(saved ? "Saved room style" : "Error room style save");
        return saved;
    }

    /// <summary>The game's store URL, or null.</summary>
    public Task<string?> GetGooglePlayStoreLink() => GetStoreLink(FunctionNames.GetGooglePlayStoreLink);
    public Task<string?> GetAppleStoreLink() => GetStoreLink(FunctionNames.GetAppleStoreLink);

    private async Task<string?> GetStoreLink(string function) =>
        (await ExecuteCloudScriptAsync(function)).Result is { ValueKind: JsonValueKind.String } link ? link.GetString() : null;

    private async Task<bool> ChangeStatistic(string name, int value, Action<int> show)
    {
        if (session is not { } login) return false;
        Reply<EmptyResult> reply = await login.UpdatePlayerStatistics((name, value));
        if (reply.Succeeded) show(value);
        else Log.Warning(reply.Error.Report());
        return reply.Succeeded;
    }

    private void ShowAvatar(int index)
    {
        avatarIndex = index;
        screen.UpdatePlayerAvatar(index);
        AvatarChanged?.Invoke(index);
    }

    private void ShowFrame(int index)
    {
        frameIndex = index;
        screen.UpdatePlayerFrame(index);
        FrameChanged?.Invoke(index);
    }

    private void ShowRoomStyle(int index)
    {
        roomStyleEquipped = index;
        RoomStyleChanged?.Invoke(index);
    }

    private void GetSaveCounter() => currentSaveGunCount = Preferences.GetInt(OnlineKeys.SaveGunCount);

    private void UpdateSaveCounter()
    {
        if (++currentSaveGunCount > LastCountedSave) return;
        Preferences.SetInt(OnlineKeys.SaveGunCount, currentSaveGunCount);
        Preferences.Save();
        GunSaved?.Invoke(currentSaveGunCount);
    }
}
