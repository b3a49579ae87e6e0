/*
 * Runs two flows for duels: the top-ten board that the player opens, and a background search that
 * feeds the pool of opponents. Opening the board rereads the player's wins, renews the cached
 * entries if needed and builds the rows from that cache, so a failed request leaves the earlier
 * entries to show. RequestOpponents reads the ranks around the player, adds at most one preset to
 * Manager.pvpBotData and then has one selected. After their requests, the flows compare the
 * opening number or the login session, because either may have changed meanwhile. Initialize wires
 * the buttons and the reset on logout.
 */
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

    private readonly List<LeaderboardEntryObject> leaderboardEntryObjects = [];
    /// <summary>The top ten with their guns. Read again only while the player is among them.</summary>
    private List<CachedLeaderboardEntry> cachedEntries = [];
    /// <summary>Incremented whenever the board opens or closes, so that stale responses are ignored.</summary>
    private int openings;

    /// <summary>The search for an opponent.</summary>
    [field: NotCloned] public Task leaderboardTask { get; private set; } = Task.CompletedTask;

    private static PVPEventManager Manager => PVPEventManager.instance;

    public void Initialize()
    {
        closeLeaderboard.OnClick(AudioManager.instance.PlayButtonBack, CloseLeaderboard);
        playerEntryObj.entryButton.OnClick(AudioManager.instance.PlayButton1SFX, () => Manager.DisplayPlayerEntryGun(playerEntryObj));
        // Logging out doesn't cancel a running search; replacing the task lets the next login
        // start its own at once, and CreateBotPreset drops a result that belongs to the old
        // session.
        PlayFabManager.instance.LoggedOut += () => (cachedEntries, leaderboardTask) = ([], Task.CompletedTask);
    }

    /// <summary>Looks for one more opponent near the player's rank, unless a search is in progress.</summary>
    public void RequestOpponents()
    {
        // The task is stored before Forget, so a second call sees the search in progress.
        // IsCompleted is also true for a failed task, so an error doesn't block later searches.
        if (leaderboardTask.IsCompleted && PlayFabManager.instance.session is { } login) (leaderboardTask = Search(login)).Forget("Finding an opponent");

        static async Task Search(Session login)
        {
            // A full pool is emptied before the request, so the opponents gradually change: ten
            // searches that each add a player fill it, and the next one starts again from nothing.
            if (Manager.pvpBotData.botPresets.Count >= MaxPresets) Manager.pvpBotData.botPresets.Clear();
            Reply<GetLeaderboardResult> near = await login.GetLeaderboardAroundPlayer(StatisticNames.Duels, BoardLength);
            if (near.Succeeded) await LoadPVPBotPresets(login, near.Result.Leaderboard);
            else Manager.OnError(near.Error, isFatal: false);
        }
    }

    public async Task OpenLeaderboard()
    {
        leaderboardPanel.SetActive(true);
        leaderboardLoading.SetActive(true);
        leaderboardUnavailable.SetActive(false);
        Manager.UpdatePageVisibility();
        UpdatePlayerStatDisplay();
        // CloseLeaderboard increments the number too. If the board opens (1), closes (2) and opens
        // again (3), the first call resumes with 1, sees 3 and returns without adding rows to the
        // new board.
        int opening = ++openings;
        await RequestPVPLeaderboard();
        if (opening != openings) return;
        await LoadCachedLeaderboard();
        CompletedOperation();
    }

    public void CloseLeaderboard()
    {
        // Comes first among these steps: an opening that is still waiting then finds another
        // number and adds no more rows to the emptied list.
        openings++;
        leaderboardPanel.SetActive(false);
        foreach (LeaderboardEntryObject row in leaderboardEntryObjects) SceneObject.Destroy(row.sceneObject);
        leaderboardEntryObjects.Clear();
        Manager.UpdatePageVisibility();
    }

    private void CompletedOperation() => leaderboardLoading.SetActive(false);

    /// <summary>Adds one of these players to the opponents, and chooses the next one to fight.</summary>
    private static async Task LoadPVPBotPresets(Session login, List<PlayerLeaderboardEntry> near)
    {
        List<BotPreset> known = Manager.pvpBotData.botPresets;
        // The ranks around the player can include the player, who must not become an opponent;
        // known players are left out so that the pool holds no duplicates. With no candidate left,
        // the choice below is made from the pool as it stands.
        List<PlayerLeaderboardEntry> candidates =
            near.FindAll(entry => entry.PlayFabId != login.PlayFabId && !known.Exists(preset => preset.botPlayfabId == entry.PlayFabId));
        if (candidates.Count > 0) await CreateBotPreset(login, candidates[Rng.Range(0, candidates.Count)]);
        Manager.SelectRandomBotPreset();
    }

    private static async Task CreateBotPreset(Session login, PlayerLeaderboardEntry entry)
    {
        Reply<GetUserDataResult> reply = await login.GetUserData(entry.PlayFabId, PVPEventData.Key);
        // The session may have ended during the request; a preset found for the former player must
        // not enter the pool of the next.
        if (!reply.Succeeded || login != PlayFabManager.instance.session) return;
        Manager.pvpBotData.botPresets.Add(
            new(entry.PlayFabId, entry.DisplayName ?? "", GunStage.ParseBuild(ReadGun(reply)), PVPEventManager.GetBotBaseAccuracy()));
    }

    /// <summary>Brings the cache up to date. On an error it stays as it is.</summary>
    private async Task RequestPVPLeaderboard()
    {
        // Without a login, or when the wins can't be read, the cache is left alone and
        // OpenLeaderboard shows what it holds.
        if (PlayFabManager.instance.session is not { } login || !await Manager.GetLifetimeWins(login)) return;
        UpdatePlayerStatDisplay();
        // Positions count from 0, so 9 is tenth place and still causes a new read, while 10 or
        // null means that the player is off the board and a filled cache will do.
        if (cachedEntries.Count > 0 && Manager.playerCurrentPosition is null or >= BoardLength) return;
        Reply<GetLeaderboardResult> top = await login.GetLeaderboard(StatisticNames.Duels, 0, BoardLength);
        if (top.Succeeded) await BuildLeaderboardCache(login, top.Result);
        else Manager.OnError(top.Error, isFatal: false);
    }

    private async Task BuildLeaderboardCache(Session login, GetLeaderboardResult result)
    {
        // Guns are read one request at a time into a separate list, which replaces the cache only
        // when complete and only if the same session is still current. The rows therefore never
        // see a half-filled cache.
        var read = new List<CachedLeaderboardEntry>();
        foreach (PlayerLeaderboardEntry entry in result.Leaderboard) read.Add(await GetCachedEntry(login, entry));
        if (login == PlayFabManager.instance.session) cachedEntries = read;
    }

    /// <summary>Adds a row in each frame: its thumbnail may have to be rendered.</summary>
    private async Task LoadCachedLeaderboard()
    {
        int opening = openings;
        // An empty cache means that nothing could be read so far or that the board has no entries;
        // both show the same notice.
        leaderboardUnavailable.SetActive(cachedEntries.Count == 0);
        foreach (CachedLeaderboardEntry cached in cachedEntries.ToArray())
        {
            CreateLeaderboardEntryFromCache(cached);
            await Wait.NextFrame();
            // The board may have closed during the frame. Going on would add rows after
            // CloseLeaderboard had destroyed the others.
            if (opening != openings) return;
        }
    }

    private void CreateLeaderboardEntryFromCache(CachedLeaderboardEntry cached)
    {
        LeaderboardEntryObject row = LeaderboardEntryObject.Create(leaderboardEntryParent, cached.Entry.Position + 1);
        leaderboardEntryObjects.Add(row);
        UpdateLeaderboardUI(cached.Entry, row, cached.Gun);
    }

    private static void UpdateLeaderboardUI(PlayerLeaderboardEntry entry, LeaderboardEntryObject row, GunSlotData? gun)
    {
        row.ShowWins(entry.Position + 1, entry.DisplayName ?? "", entry.StatValue);
        row.ShowGun(gun);
        row.Initialize(entry.PlayFabId, Manager.DisplayPlayerEntryGun);
    }

    /// <summary>Reads the gun of a row; without one it gets a stock gun.</summary>
    private static async Task<CachedLeaderboardEntry> GetCachedEntry(Session login, PlayerLeaderboardEntry entry) =>
        new(entry, ReadGun(await login.GetUserData(entry.PlayFabId, PVPEventData.Key)));

    private void UpdatePlayerStatDisplay()
    {
        // The addition is done before the ??, so position 0 gives rank 1, and null stays null and
        // becomes 0, which ShowWins displays as a dash.
        playerEntryObj.ShowWins(Manager.playerCurrentPosition + 1 ?? 0, PlayFabManager.instance.playerCurrentDisplayName, Manager.playerLifetimeWins);
        playerEntryObj.ShowGun(Manager.pvpEventData.Gun);
    }

    /// <summary>
    /// A reply without a result, or without the key, passes null to ReadRecord. Whenever no record
    /// comes back the gun is null, which GunStage.ParseBuild turns into a stock gun.
    /// </summary>
    private static GunSlotData? ReadGun(Reply<GetUserDataResult> reply) =>
        PlayFabManager.ReadRecord(reply.Result?.Data.GetValueOrDefault(PVPEventData.Key)?.Value, EventJson.Default.PVPEventData)?.Gun;
}

/// <summary>A row of the board with its player's gun.</summary>
public sealed record CachedLeaderboardEntry(PlayerLeaderboardEntry Entry, GunSlotData? Gun);
