/*
 * Loads a leaderboard version and turns it into rows on demand. RequestLeaderboard clears the old
 * rows, stores the reply in cachedLeaderboardResult and has LoadLeaderboard show the first page;
 * the "show more" button and ScrollToPlayer load further pages from the same list without asking
 * for the board again. Each row needs its own request for the player's gun, so loading is spread
 * over many awaits. Rows can be destroyed or the board replaced in between, which is why the code
 * checks again after waiting. The rest keeps the player's own rank and score and shows them in the
 * pinned row.
 */
using Tolerance.Backend;
using Tolerance.Backend.Wire;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The leaderboard UI: rows in pages of five, the player's pinned row and the gun viewer.</summary>
public sealed partial class WeeklyLeaderboard
{
    private const int PageLength = 5;
    private const string InspectTutorial = "InspectTutorial";

    /// <summary>The top of the record's leaderboard version.</summary>
    private List<PlayerLeaderboardEntry> cachedLeaderboardResult = [];
    /// <summary>
    /// Rows stand in board order, so the count is also the index of the next board entry to load.
    /// </summary>
    private readonly List<LeaderboardEntryObject> leaderboardEntryObjects = [];

    private static WeeklyEventUIController Page => Manager.weeklyEventUIController;
    private LeaderboardEntryObject? PlayerRow => leaderboardEntryObjects.Find(static row => row.entryPlayfabId == Online.playerPlayFabID);

    /// <summary>
    /// Meant to run once, since a second call would subscribe DisplayEventMedals to BalancesChanged
    /// again.
    /// </summary>
    public void Initialize()
    {
        Page.showMoreEntries.OnClick(AudioManager.instance.PlayButton4SFX, () => LoadLeaderboard(newLoad: true).Forget("Loading leaderboard rows"));
        Page.playerLeaderboardEntryButton.OnClick(AudioManager.instance.PlayButton4SFX, () => ScrollToPlayer().Forget("Looking for the player's row"));
        PlayerDataManager.instance.BalancesChanged += DisplayEventMedals;
    }

    public void CloseLeaderboardLoading() => Page.leaderboardLoading.SetActive(false);
    public void CloseInfoLoading() => Page.infoLoading.SetActive(false);
    private void CloseBothLoading()
    {
        CloseLeaderboardLoading();
        CloseInfoLoading();
    }

    private static void DisplayEventMedals() => Page.EventMedalsDisplay.text = CompetitionText.Medals(PlayerDataManager.instance.lastUpdatedMedalAmt);

    /// <summary>Reads one leaderboard version, and shows its first page of rows if the event page is open.</summary>
    private async Task<bool> RequestLeaderboard(string key, int version, string source)
    {
        Log.Info($"[RequestLeaderboard] Start - key={key}, version={version}");
        // Cleared before the request, so the old version's rows don't stay on screen during the
        // wait or after a failure.
        ClearLeaderboardUI();
        if (Online.session is not { } login) return false;
        Reply<GetLeaderboardResult> reply = await login.GetLeaderboard(key, 0, BoardLength, version);
        // A reply that arrives after a logout or a new login is treated as a failure. It may have
        // no error, hence the null check in the warning below.
        bool succeeded = reply.Succeeded && login == Online.session;
        if (succeeded)
        {
            // Assigning a new list also cancels older work: a LoadLeaderboard still adding rows
            // from the former list notices the different reference and stops.
            cachedLeaderboardResult = reply.Result!.Leaderboard;
            Log.Info(cachedLeaderboardResult.Count > 0 ? "[RequestLeaderboard] Loading leaderboard UI..." : "[RequestLeaderboard] Leaderboard empty");
            // An empty board still returns true, as the read itself worked. With the page closed
            // the result is just cached, which saves a request per row.
            if (cachedLeaderboardResult.Count == 0) ShowLeaderboardUnavailable();
            else if (Manager.isWeeklyEventPageOpen) await LoadLeaderboard(newLoad: false);
        }
        else Log.Warning("[RequestLeaderboard] Failed - " + reply.Error?.Message);
        Log.Info($"[RequestLeaderboard] Completed - success={succeeded} || source : {source}");
        return succeeded;
    }

    private void ClearLeaderboardUI()
    {
        // A CreateLeaderboardEntry still waiting for its reply finds its row destroyed and gives
        // up.
        foreach (LeaderboardEntryObject row in leaderboardEntryObjects) SceneObject.Destroy(row.sceneObject);
        leaderboardEntryObjects.Clear();
        Page.showMoreEntries.SetActive(false);
        Page.leaderboardUnavailableText.SetActive(false);
        Page.leaderboardTutorialHand.SetActive(false);
    }

    private void ShowLeaderboardUnavailable()
    {
        // Has to come first, because it also hides the text that is shown next.
        ClearLeaderboardUI();
        Page.leaderboardUnavailableText.SetActive(true);
        Page.leaderboardUnavailableText.text = isRewardPending ? "Leaderboard Unavailable\nClaim Rewards" : "Leaderboard Unavailable";
        CloseLeaderboardLoading();
    }

    /// <summary>Adds the next page of rows.</summary>
    /// <param name="newLoad">Asked for by the player, who is looking at the end of the list.</param>
    private async Task LoadLeaderboard(bool newLoad)
    {
        List<PlayerLeaderboardEntry> board = cachedLeaderboardResult;
        // With 5 rows present, start is 5 and the loop adds board entries 5 to 9.
        int start = leaderboardEntryObjects.Count;
        if (!newLoad) Page.ScrollToTop();
        Page.leaderboardLoading.SetActive(true);
        Page.showMoreEntries.SetActive(false);
        foreach (PlayerLeaderboardEntry entry in board.Skip(start).Take(PageLength))
        {
            // Awaited one by one, so a page of five takes five requests in sequence.
            await CreateLeaderboardEntry(entry);
            if (board != cachedLeaderboardResult) return; // another board has replaced it
        }
        Page.showMoreEntries.transform.SetAsLastSibling();
        // For a board of 12 the button returns after 5 and 10 rows, and stays hidden after 12.
        Page.showMoreEntries.SetActive(leaderboardEntryObjects.Count < board.Count);
        // Index start is the first row of the page just added, despite the parameter's name. The
        // first page passes null, which leaves the list at the top.
        CompletedOperation(currentLastEntry: start > 0 ? leaderboardEntryObjects[start] : null);
    }

    private void CompletedOperation(LeaderboardEntryObject? currentLastEntry)
    {
        CloseLeaderboardLoading();
        // The hand keeps appearing until DisplayPlayerEntryGun has stored the key, at the first
        // inspection made while it is visible.
        Page.leaderboardTutorialHand.SetActive(!Preferences.HasKey(InspectTutorial));
        if (currentLastEntry is null) return;
        // The new rows need their positions before the scroll target can be worked out.
        UISystem.LayOut();
        Util.ScrollToBottom(Page.leaderboardScrollRect, (RectTransform)currentLastEntry.transform);
    }

    /// <summary>Adds a row, and fills it once its player's gun is known: from the weekly record, or from the id in an older one.</summary>
    private async Task CreateLeaderboardEntry(PlayerLeaderboardEntry entry)
    {
        const string LastGunUsed = "LastGunUsed";
        if (Online.session is not { } login) return;
        // Position counts from zero, so rank 1 is position 0. The row is added before the request,
        // which fixes its place and lets the player see it while its data loads.
        LeaderboardEntryObject row = LeaderboardEntryObject.Create(Page.leaderboardContentPanel, entry.Position + 1);
        leaderboardEntryObjects.Add(row);
        Reply<GetUserDataResult> reply = await login.GetUserData(entry.PlayFabId, Key, LastGunUsed);
        // ClearLeaderboardUI may have destroyed the row during the request.
        if (!row.IsAlive()) return;
        if (!reply.Succeeded)
        {
            Log.Warning("CreateLeaderboardEntry failed to GetUserData: " + reply.Error.Message);
            return;
        }
        GunSlotData? gun = null;
        // The weekly record wins if it exists. If it can't be read the gun stays null, and
        // LastGunUsed isn't tried instead.
        if (reply.Result.Data.GetValueOrDefault(Key) is { } weekly)
        {
            gun = PlayFabManager.ReadRecord(weekly.Value, EventJson.Default.WeeklyLeaderboardEntryData)?.Gun;
            Log.Info("Successfully GetUserData in CreateLeaderboardEntry with WeeklyEventData.");
        }
        else if (reply.Result.Data.GetValueOrDefault(LastGunUsed) is { } older)
        {
            gun = new() { gunSaveData = new() { gunID = older.Value } };
            Log.Info("Successfully GetUserData in CreateLeaderboardEntry with LastGunUsed.");
        }
        // Also reached without a gun, so the name and score appear for a player who has neither
        // entry.
        UpdateLeaderboardUI(entry, row, gun);
    }

    private void UpdateLeaderboardUI(PlayerLeaderboardEntry entry, LeaderboardEntryObject row, GunSlotData? gun)
    {
        row.ShowScore(entry.Position + 1, entry.DisplayName ?? "", entry.StatValue);
        row.ShowGun(gun);
        row.Initialize(entry.PlayFabId, DisplayPlayerEntryGun);
    }

    /// <summary>Scrolls to the player's row, or to the end of the list for a player who ranks below it.</summary>
    private async Task ScrollToPlayer()
    {
        while (PlayerRow is null && Page.showMoreEntries.sceneObject.activeSelf) await LoadLeaderboard(newLoad: true);
        // Null when no rows are loaded at all, in which case there is nothing to scroll to.
        if ((PlayerRow ?? leaderboardEntryObjects.LastOrDefault()) is not { } row) return;
        UISystem.LayOut();
        Util.ScrollToCenter(Page.leaderboardScrollRect, (RectTransform)row.transform);
    }

    /// <summary>Takes over the player's rank and score. Only those of an own run count as a change.</summary>
    private static void UpdatePlayerStat(int playerRank, int playerScore)
    {
        (Manager.playerNewRank, Manager.playerNewScore) = (playerRank, playerScore);
        // With a previous score of 1200, an own run that gives 1500 sets both flags, and one that
        // gives 1200 sets just rankChange. A different score without an own run leaves both flags
        // as they were.
        bool changed = playerScore != Manager.playerPreviousScore;
        if (changed && !Manager.EventJustPlayed) return;
        Manager.scoreChange = changed;
        // Can turn the flag on but not off, so a change noted earlier survives later updates until
        // other code resets it.
        Manager.rankChange |= Manager.EventJustPlayed;
    }

    /// <summary>
    /// A total of 0 counts as no entry: the pinned row then shows rank 0 and no gun, whatever the
    /// record holds.
    /// </summary>
    private void UpdatePlayerUIState() => UpdatePlayerStatDisplay(noData: record.PlayerTotalScore == 0);

    /// <summary>Updates the pinned row.</summary>
    private void UpdatePlayerStatDisplay(bool noData)
    {
        // The gun's thumbnail costs a render, which a closed page doesn't need.
        if (!Manager.isWeeklyEventPageOpen) return;
        Page.playerEntryObj.ShowScore(noData ? 0 : record.PlayerRank, Online.playerCurrentDisplayName, noData ? 0 : record.PlayerTotalScore);
        Page.playerEntryObj.ShowGun(noData ? null : record.Gun);
        if (!noData) Log.Info($"Stat display updated : rank {record.PlayerRank}, score : {record.PlayerTotalScore}");
    }

    /// <summary>The icon of a gun, whatever its build.</summary>
    public static Sprite? GetWeaponIcon(GunID weapon) => IBuildThumbnails.All.Of(GunBuild.Default(weapon));

    private void DisplayPlayerEntryGun(LeaderboardEntryObject row)
    {
        // The first inspection ends the tutorial. The key is saved at once, so CompletedOperation
        // doesn't show the hand again.
        if (Page.leaderboardTutorialHand.activeSelf)
        {
            Preferences.SetInt(InspectTutorial, 1);
            Preferences.Save();
            Page.leaderboardTutorialHand.SetActive(false);
        }
        if (row.entryGunSlotData is null) Log.Info($"entryGunSlotData for {row.entryNameText.text} is empty");
        GunBuild build = GunStage.ParseBuild(row.entryGunSlotData);
        Log.Info($"Gun used by entry is {build.Gun}");
        // The page is hidden while the viewer is open, and the callback passed to Open brings it
        // back.
        ShowPage(false);
        Page.gunViewer.Open(GunStage.Shared, build, row.entryNameText.text, () => ShowPage(true));

        static void ShowPage(bool shown)
        {
            Page.weeklyEventUI.SetActive(shown);
            // Switched together with the page, so it is off while the gun is being viewed.
            Page.inspectGunBG.SetActive(shown);
        }
    }
}
