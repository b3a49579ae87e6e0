using Tolerance.Backend;
using Tolerance.Backend.Wire;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The lifetime wins leaderboard: shows the top ten, and supplies players near the player's rank as opponents.</summary>
public sealed class PVPLeaderboard : Singleton<PVPLeaderboard>
{
    private const int BoardLength = 10, MaxPresets = 10;

    public SceneObject leaderboardPanel = null!, leaderboardLoading = null!, leaderboardUnavailable = null!;
    public Transform leaderboardEntryParent = null!;
    public LeaderboardEntryObject playerEntryObj = null!;
    public Engine.UI.Button closeLeaderboard = null!;

    private LeaderboardRows rows = null!;
    /// <summary>The cached top ten. Refetched on each visit only while the player is in it.</summary>
    private List<PlayerLeaderboardEntry> cachedEntries = [];

    /// <summary>The search for an opponent.</summary>
    [field: NotCloned] public Task leaderboardTask { get; private set; } = Task.CompletedTask;

    private static PVPEventManager Manager => PVPEventManager.instance;

    public void Initialize()
    {
        closeLeaderboard.OnClick(AudioManager.instance.PlayButtonBack, CloseLeaderboard);
        playerEntryObj.entryButton.OnClick(AudioManager.instance.PlayButton1SFX, () => Manager.DisplayPlayerEntryGun(playerEntryObj));
        rows = new(leaderboardEntryParent, PVPEventData.Key, ReadGun,
            static (line, entry) => line.ShowWins(entry.Position + 1, entry.DisplayName ?? "", entry.StatValue), Manager.DisplayPlayerEntryGun);
        PlayFabManager.instance.LoggedOut += () => (cachedEntries, leaderboardTask) = ([], Task.CompletedTask);
    }

    /// <summary>Fetches one more opponent and then picks the next, unless a search is in progress.</summary>
    public void RequestOpponents()
    {
        if (leaderboardTask.IsCompleted && PlayFabManager.instance.session is { } login) (leaderboardTask = Search(login)).Forget("Finding an opponent");

        static async Task Search(Session login)
        {
            await LoadPVPBotPresets(login, Manager.pvpBotData.botPresets);
            Manager.SelectRandomBotPreset();
        }
    }

    public async Task OpenLeaderboard()
    {
        leaderboardPanel.SetActive(true);
        Manager.UpdatePageVisibility();
        rows.Clear();
        UpdatePlayerStatDisplay();
        leaderboardUnavailable.SetActive(false);
        leaderboardLoading.SetActive(true);
        await RequestPVPLeaderboard();
        leaderboardLoading.SetActive(false);
        if (!leaderboardPanel.activeSelf || rows.Count > 0) return;
        leaderboardUnavailable.SetActive(cachedEntries.Count == 0);
        foreach (PlayerLeaderboardEntry entry in cachedEntries) rows.Add(entry);
        UpdatePlayerStatDisplay();
    }

    public void CloseLeaderboard()
    {
        leaderboardPanel.SetActive(false);
        rows.Clear();
        Manager.UpdatePageVisibility();
    }

    private static async Task LoadPVPBotPresets(Session login, List<BotPreset> presets)
    {
        if (presets.Count >= MaxPresets) presets.Clear();
        Reply<GetLeaderboardResult> near = await login.GetLeaderboardAroundPlayer(StatisticNames.Duels, MaxPresets);
        // A player without a win is unranked and gets opponents from the top.
        if (near is { Succeeded: true, Result.Leaderboard.Count: 0 }) near = await login.GetLeaderboard(StatisticNames.Duels, 0, MaxPresets);
        if (!near.Succeeded) { Manager.OnError(near.Error, isFatal: false); return; }
        List<PlayerLeaderboardEntry> candidates =
            near.Result.Leaderboard.FindAll(row => row.PlayFabId != login.PlayFabId && !presets.Exists(known => known.botPlayfabId == row.PlayFabId));
        if (candidates.Count > 0 && await CreateBotPreset(login, candidates[Rng.Range(0, candidates.Count)]) is { } preset) presets.Add(preset);
    }

    private static async Task<BotPreset?> CreateBotPreset(Session login, PlayerLeaderboardEntry entry)
    {
        Reply<GetUserDataResult> reply = await login.GetUserData(entry.PlayFabId, PVPEventData.Key);
        if (!reply.Succeeded || login != PlayFabManager.instance.session) return null;
        GunBuild gun = GunStage.ParseBuild(ReadGun(reply.Result.Data.GetValueOrDefault(PVPEventData.Key)?.Value));
        return new(entry.PlayFabId, entry.DisplayName ?? "", gun, PVPEventManager.defaultAccuracy);
    }

    private async Task RequestPVPLeaderboard()
    {
        if (PlayFabManager.instance.session is not { } login || !await Manager.GetLifetimeWins(login)) return;
        if (cachedEntries.Count > 0 && Manager.playerCurrentPosition is null or >= BoardLength) return;
        Reply<GetLeaderboardResult> top = await login.GetLeaderboard(StatisticNames.Duels, 0, BoardLength);
        if (top.Succeeded) cachedEntries = top.Result.Leaderboard;
        else Manager.OnError(top.Error, isFatal: false);
    }

    private void UpdatePlayerStatDisplay()
    {
        playerEntryObj.ShowWins(Manager.playerCurrentPosition + 1 ?? 0, PlayFabManager.instance.playerCurrentDisplayName, Manager.playerLifetimeWins);
        playerEntryObj.ShowGun(Manager.pvpEventData.Gun);
    }

    private static GunSlotData? ReadGun(string? record) => PlayFabManager.ReadRecord(record, EventJson.Default.PVPEventData)?.Gun;
}
