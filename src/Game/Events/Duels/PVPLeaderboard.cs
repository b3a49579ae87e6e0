/*
 * Opening the board reads the player's own wins, then the top rows with one gun read for each,
 * stores them as a cache and draws the rows from it. Apart from that, RequestOpponents runs a
 * search that adds one random neighbour from the board to the manager's preset list. Initialize
 * has to come first, because it makes the rows that opening and closing use. Both paths compare
 * the session before they store an answer, so nothing read for one login ends up with the next.
 */
using Tolerance.Backend;
using Tolerance.Backend.Wire;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The lifetime wins leaderboard: shows the top ten, and supplies players near the player's rank as opponents.</summary>
public sealed class PVPLeaderboard : Singleton<PVPLeaderboard>
{
    /// <summary>
    /// BoardLength is also the limit for the player's zero-based position. MaxPresets is both the
    /// size at which the opponent list starts over and the number of rows asked for around the
    /// player.
    /// </summary>
    private const int BoardLength = 10, MaxPresets = 10;

    public SceneObject leaderboardPanel = null!, leaderboardLoading = null!, leaderboardUnavailable = null!;
    public Transform leaderboardEntryParent = null!;
    public LeaderboardEntryObject playerEntryObj = null!;
    public Engine.UI.Button closeLeaderboard = null!;

    private LeaderboardRows rows = null!;
    /// <summary>The top ten with their guns. Read again only while the player is among them.</summary>
    private List<CachedLeaderboardEntry> cachedEntries = [];

    /// <summary>The search for an opponent.</summary>
    [field: NotCloned] public Task leaderboardTask { get; private set; } = Task.CompletedTask;

    private static PVPEventManager Manager => PVPEventManager.instance;

    public void Initialize()
    {
        closeLeaderboard.OnClick(AudioManager.instance.PlayButtonBack, CloseLeaderboard);
        playerEntryObj.entryButton.OnClick(AudioManager.instance.PlayButton1SFX, () => Manager.DisplayPlayerEntryGun(playerEntryObj));
        // Positions count from zero, so the first row shows rank 1.
        rows = new(leaderboardEntryParent, static (line, entry) => line.ShowWins(entry.Position + 1, entry.DisplayName ?? "", entry.StatValue),
            Manager.DisplayPlayerEntryGun);
        // A finished task takes the place of a running search, so the next login can start its own
        // at once.
        PlayFabManager.instance.LoggedOut += () => (cachedEntries, leaderboardTask) = ([], Task.CompletedTask);
    }

    /// <summary>Fetches one more opponent and then picks the next, unless a search is in progress.</summary>
    public void RequestOpponents()
    {
        if (leaderboardTask.IsCompleted && PlayFabManager.instance.session is { } login) (leaderboardTask = Search(login)).Forget("Finding an opponent");

        static async Task Search(Session login)
        {
            await LoadPVPBotPresets(login, Manager.pvpBotData.botPresets);
            // This runs after a failed fetch too, since LoadPVPBotPresets reports the error and
            // returns normally.
            Manager.SelectRandomBotPreset();
        }
    }

    public async Task OpenLeaderboard()
    {
        leaderboardPanel.SetActive(true);
        Manager.UpdatePageVisibility();
        rows.Clear();
        // Shows the last known figures during the wait; the second call below replaces them with
        // what was read.
        UpdatePlayerStatDisplay();
        leaderboardUnavailable.SetActive(false);
        leaderboardLoading.SetActive(true);
        await RequestPVPLeaderboard();
        leaderboardLoading.SetActive(false);
        // The panel may have been closed during the wait. If it was also opened again, two calls
        // are pending, and the later one finds the rows filled.
        if (!leaderboardPanel.activeSelf || rows.Count > 0) return;
        LoadCachedLeaderboard();
        UpdatePlayerStatDisplay();
    }

    public void CloseLeaderboard()
    {
        leaderboardPanel.SetActive(false);
        rows.Clear();
        Manager.UpdatePageVisibility();
    }

    /// <summary>
    /// Adds at most one preset per call. A full list is emptied first, so ten presets become one
    /// when the reads succeed.
    /// </summary>
    private static async Task LoadPVPBotPresets(Session login, List<BotPreset> presets)
    {
        if (presets.Count >= MaxPresets) presets.Clear();
        Reply<GetLeaderboardResult> near = await login.GetLeaderboardAroundPlayer(StatisticNames.Duels, MaxPresets);
        if (!near.Succeeded) { Manager.OnError(near.Error, isFatal: false); return; }
        // Leaves out the player himself and whoever is in the list already, so no id appears
        // twice.
        List<PlayerLeaderboardEntry> candidates =
            near.Result.Leaderboard.FindAll(row => row.PlayFabId != login.PlayFabId && !presets.Exists(known => known.botPlayfabId == row.PlayFabId));
        if (candidates.Count == 0) return;
        PlayerLeaderboardEntry entry = candidates[Rng.Range(0, candidates.Count)];
        Reply<GetUserDataResult> reply = await login.GetUserData(entry.PlayFabId, PVPEventData.Key);
        if (reply.Succeeded && login == PlayFabManager.instance.session)
            presets.Add(new(entry.PlayFabId, entry.DisplayName ?? "", GunStage.ParseBuild(ReadGun(reply)), PVPEventManager.defaultAccuracy));
    }

    private async Task RequestPVPLeaderboard()
    {
        if (PlayFabManager.instance.session is not { } login || !await Manager.GetLifetimeWins(login)) return;
        // With a filled cache, position 9 (tenth place) reads the board again, while position 10
        // or no position keeps the cache.
        if (cachedEntries.Count > 0 && Manager.playerCurrentPosition is null or >= BoardLength) return;
        Reply<GetLeaderboardResult> top = await login.GetLeaderboard(StatisticNames.Duels, 0, BoardLength);
        if (!top.Succeeded) { Manager.OnError(top.Error, isFatal: false); return; }
        await BuildLeaderboardCache(login, top.Result);
    }

    private async Task BuildLeaderboardCache(Session login, GetLeaderboardResult result)
    {
        // The guns are read side by side; WhenAll returns them in board order, so the ranks stay
        // right.
        CachedLeaderboardEntry[] read = await Task.WhenAll(result.Leaderboard.Select(entry => GetCachedEntry(login, entry)));
        if (login == PlayFabManager.instance.session) cachedEntries = [.. read];
    }

    private void LoadCachedLeaderboard()
    {
        leaderboardUnavailable.SetActive(cachedEntries.Count == 0);
        foreach (CachedLeaderboardEntry cached in cachedEntries) rows.Add(cached.Entry, cached.Gun);
    }

    /// <summary>Reads the gun of a row; without one it gets a stock gun.</summary>
    private static async Task<CachedLeaderboardEntry> GetCachedEntry(Session login, PlayerLeaderboardEntry entry) =>
        new(entry, ReadGun(await login.GetUserData(entry.PlayFabId, PVPEventData.Key)));

    private void UpdatePlayerStatDisplay()
    {
        // The addition binds before the ??: position 4 shows 5, and no position shows 0.
        playerEntryObj.ShowWins(Manager.playerCurrentPosition + 1 ?? 0, PlayFabManager.instance.playerCurrentDisplayName, Manager.playerLifetimeWins);
        playerEntryObj.ShowGun(Manager.pvpEventData.Gun);
    }

    /// <summary>
    /// A reply without a result and a player without a record both give null.
    /// </summary>
    private static GunSlotData? ReadGun(Reply<GetUserDataResult> reply) =>
        PlayFabManager.ReadRecord(reply.Result?.Data.GetValueOrDefault(PVPEventData.Key)?.Value, EventJson.Default.PVPEventData)?.Gun;
}

/// <summary>A row of the board with its player's gun.</summary>
public sealed record CachedLeaderboardEntry(PlayerLeaderboardEntry Entry, GunSlotData? Gun);
