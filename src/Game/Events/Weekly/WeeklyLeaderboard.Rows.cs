using Tolerance.Backend.Wire;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The leaderboard UI: rows in pages of five, the player's pinned row and the gun viewer.</summary>
public sealed partial class WeeklyLeaderboard
{
    private const int PageLength = 5;
    private const string InspectTutorial = "InspectTutorial";
    private static readonly Color RiseColor = Color.Hex(0x31F232u), DropColor = Color.Hex(0xFFF21Fu);

    private LeaderboardRows rows = null!;
    /// <summary>The rank last shown: 0 for unranked, null before the first visit.</summary>
    private int? playerPreviousRank;
    private int playerPreviousScore;

    private static WeeklyEventUIController Page => Manager.weeklyEventUIController;

    public void Initialize()
    {
        rows = new(Page.leaderboardContentPanel, Key, json => PlayFabManager.ReadRecord(json, EventJson.Default.WeeklyLeaderboardEntryData)?.Gun,
            static (row, entry) => row.ShowScore(entry.Position + 1, entry.DisplayName ?? "", entry.StatValue), DisplayPlayerEntryGun)
        {
            GunIdKey = "LastGunUsed",
        };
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
        Page.ScrollTo(rows.PlayerRow ?? rows.Last);
    }

    private void ShowLoading()
    {
        Page.leaderboardLoading.SetActive(true);
        Page.leaderboardUnavailableText.SetActive(false);
        UpdatePlayerStatDisplay();
    }

    private void ShowBoard()
    {
        rows.Clear();
        LoadLeaderboard();
        Page.ScrollToTop();
        Page.leaderboardLoading.SetActive(false);
        Page.leaderboardUnavailableText.SetActive(rows.Count == 0);
        Page.leaderboardUnavailableText.text = isRewardPending ? "Leaderboard Unavailable\nClaim Rewards" : "Leaderboard Unavailable";
        Page.leaderboardTutorialHand.SetActive(rows.Count > 0 && !Preferences.HasKey(InspectTutorial));
        UpdatePlayerStatDisplay();
        UpdateLeaderboardChanges();
    }

    private void LoadLeaderboard()
    {
        List<PlayerLeaderboardEntry> board = cachedLeaderboardResult ?? [];
        foreach (PlayerLeaderboardEntry entry in board.Skip(rows.Count).Take(PageLength).ToArray()) rows.Add(entry);
        Page.showMoreEntries.transform.SetAsLastSibling();
        Page.showMoreEntries.SetActive(rows.Count < board.Count);
    }

    private void UpdatePlayerStatDisplay()
    {
        // The gun's thumbnail costs a render, which a closed page doesn't need.
        if (!Manager.isWeeklyEventPageOpen) return;
        Page.playerEntryObj.ShowScore(record.PlayerRank, Online.playerCurrentDisplayName, record.PlayerTotalScore);
        Page.playerEntryObj.ShowGun(record.Gun);
        Log.Info($"Stat display updated : rank {record.PlayerRank}, score : {record.PlayerTotalScore}");
    }

    /// <summary>Highlights rank and score changes since the last visit.</summary>
    private void UpdateLeaderboardChanges()
    {
        int rank = record.PlayerRank, gained = rank == 0 ? 0 : playerPreviousRank switch { null => 0, 0 => rank, { } before => before - rank };
        Page.rankChangeText.SetActive(gained != 0);
        (Page.rankChangeText.text, Page.rankChangeText.color) = gained > 0 ? ($"+{gained}", RiseColor) : ($"{gained}", DropColor);
        if (gained > 0) WeeklyEventUIController.Pulse(Page.playerEntryObj.entryRankText);
        if (gained < 0) Log.Info("Player is rank down");
        if (playerPreviousRank is not null && record.PlayerTotalScore != playerPreviousScore)
            WeeklyEventUIController.Pulse(Page.playerEntryObj.entryWeeklyScoreText);
        (playerPreviousRank, playerPreviousScore) = (rank, record.PlayerTotalScore);
    }

    private void DisplayPlayerEntryGun(LeaderboardEntryObject row)
    {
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
