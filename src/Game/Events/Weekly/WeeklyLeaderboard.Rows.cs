/*
 * Builds the weekly board on the page from the cached leaderboard and the player's record, which
 * the fetching half of the class fills in. Initialize has to run first, since it creates the row
 * list that the other methods use. A fetch begins with ShowLoading and, if the page is open, ends
 * with ShowBoard, which also redraws from the cache without a fetch. LoadLeaderboard then appends
 * one page of rows at a time, and each row's gun arrives later through its own request.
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

    private LeaderboardRows rows = null!;

    private static WeeklyEventUIController Page => Manager.weeklyEventUIController;

    public void Initialize()
    {
        // Position counts from zero, so the leader's 0 is shown as rank 1.
        rows = new(Page.leaderboardContentPanel, static (row, entry) => row.ShowScore(entry.Position + 1, entry.DisplayName ?? "", entry.StatValue),
            DisplayPlayerEntryGun);
        Page.showMoreEntries.OnClick(AudioManager.instance.PlayButton4SFX, () =>
        {
            LoadLeaderboard();
            Page.ScrollTo(rows.Last);
        });
        Page.playerLeaderboardEntryButton.OnClick(AudioManager.instance.PlayButton1SFX, ScrollToPlayer);
    }

    /// <summary>Scrolls to the player's row, or to the end of the list for a player who ranks below it.</summary>
    private void ScrollToPlayer()
    {
        while (rows.PlayerRow is null && Page.showMoreEntries.sceneObject.activeSelf) LoadLeaderboard();
        // The loop ends because LoadLeaderboard hides the button once the whole board has rows.
        Page.ScrollTo(rows.PlayerRow ?? rows.Last);
    }

    /// <summary>
    /// The old rows stay until ShowBoard clears them, and the pinned row shows the record held
    /// before the fetch.
    /// </summary>
    private void ShowLoading()
    {
        Page.leaderboardLoading.SetActive(true);
        Page.leaderboardUnavailableText.SetActive(false);
        UpdatePlayerStatDisplay();
    }

    private void ShowBoard()
    {
        // LoadLeaderboard skips as many entries as there are rows, so without clearing first it
        // would continue the old list instead of starting at the top.
        rows.Clear();
        LoadLeaderboard();
        Page.ScrollToTop();
        Page.leaderboardLoading.SetActive(false);
        Page.leaderboardUnavailableText.SetActive(false);
        if (rows.Count == 0) ShowLeaderboardUnavailable();
        Page.leaderboardTutorialHand.SetActive(rows.Count > 0 && !Preferences.HasKey(InspectTutorial));
        UpdatePlayerStatDisplay();
        // Compares with the rank and score remembered from the previous call and then replaces
        // them, so a change is shown once.
        Manager.UpdateLeaderboardChanges(record.PlayerRank, record.PlayerTotalScore);
    }

    private void ShowLeaderboardUnavailable()
    {
        Page.leaderboardUnavailableText.SetActive(true);
        // A record two versions behind, say 3 against 5, has no board fetched, so the player sees
        // the claim text instead of rows.
        Page.leaderboardUnavailableText.text = isRewardPending ? "Leaderboard Unavailable\nClaim Rewards" : "Leaderboard Unavailable";
    }

    /// <summary>
    /// The row count is the paging position. With ten entries the first call adds 1 to 5 and keeps
    /// the button, the second adds 6 to 10 and hides it.
    /// </summary>
    private void LoadLeaderboard()
    {
        List<PlayerLeaderboardEntry> board = cachedLeaderboardResult ?? [];
        foreach (PlayerLeaderboardEntry entry in board.Skip(rows.Count).Take(PageLength).ToArray())
            ShowGun(rows.Add(entry)).Forget("Fetching a leaderboard row's gun");
        Page.showMoreEntries.transform.SetAsLastSibling();
        Page.showMoreEntries.SetActive(rows.Count < board.Count);
    }

    /// <summary>Reads the gun of a row from its player's record, or its id from an older record.</summary>
    private static async Task ShowGun(LeaderboardEntryObject row)
    {
        const string lastGunUsed = "LastGunUsed";
        if (Online.session is not { } login) return;
        Reply<GetUserDataResult> reply = await login.GetUserData(row.entryPlayfabId, Key, lastGunUsed);
        // The row may have been destroyed while the request was running, for instance by a redraw.
        if (!row.IsAlive()) return;
        if (!reply.Succeeded)
        {
            Log.Warning("CreateLeaderboardEntry failed to GetUserData: " + reply.Error.Message);
            return;
        }
        string key = reply.Result.Data.ContainsKey(Key) ? Key : lastGunUsed;
        if (reply.Result.Data.GetValueOrDefault(key)?.Value is not { } stored) return;
        // The older key holds only a gun id, so it is wrapped in a slot that has no other data
        // set.
        row.ShowGun(key == Key ? PlayFabManager.ReadRecord(stored, EventJson.Default.WeeklyLeaderboardEntryData)?.Gun
            : new GunSlotData { gunSaveData = new() { gunID = stored } });
        Log.Info($"Successfully GetUserData in CreateLeaderboardEntry with {key}.");
    }

    /// <summary>The icon of a gun, whatever its build.</summary>
    public static Sprite? GetWeaponIcon(GunID weapon) => IBuildThumbnails.All.Of(GunBuild.Default(weapon));

    private void UpdatePlayerStatDisplay()
    {
        // The gun's thumbnail costs a render, which a closed page doesn't need.
        if (!Manager.isWeeklyEventPageOpen) return;
        Page.playerEntryObj.ShowScore(record.PlayerRank, Online.playerCurrentDisplayName, record.PlayerTotalScore);
        Page.playerEntryObj.ShowGun(record.Gun);
        Log.Info($"Stat display updated : rank {record.PlayerRank}, score : {record.PlayerTotalScore}");
    }

    private void DisplayPlayerEntryGun(LeaderboardEntryObject row)
    {
        // The first gun opened while the hand is showing stores the preference, which keeps
        // ShowBoard from showing the hand again.
        if (Page.leaderboardTutorialHand.activeSelf)
        {
            Preferences.SetInt(InspectTutorial, 1);
            Preferences.Save();
            Page.leaderboardTutorialHand.SetActive(false);
        }
        GunBuild build = GunStage.ParseBuild(row.entryGunSlotData);
        Log.Info($"Gun used by entry is {build.Gun}");
        ShowPage(false);
        Page.gunViewer.Open(GunStage.Shared, build, row.entryNameText.text, () => ShowPage(true));

        static void ShowPage(bool shown)
        {
            Page.weeklyEventUI.SetActive(shown);
            Page.inspectGunBG.SetActive(shown);
        }
    }
}
