using Tolerance.Backend.Wire;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The leaderboard UI: rows in pages of five, the player's pinned row and the gun viewer.</summary>
public sealed partial class WeeklyLeaderboard
{
    private const int PageLength = 5;
    private const string InspectTutorial = "InspectTutorial";
    private static readonly Color RiseColor = Color.Hex(0x31F232u), DropColor = Color.Hex(0xFFF21Fu);

    private BoardLines lines = null!;
    /// <summary>The rank last shown: 0 for unranked, null before the first visit.</summary>
    private int? playerPreviousRank;
    private int playerPreviousScore;

    private static WeeklyEventUIController Page => Manager.weeklyEventUIController;

    public void Initialize()
    {
        lines = new(Page.leaderboardContentPanel, Key, json => PlayFabManager.ReadRecord(json, EventJson.Default.WeeklyLeaderboardEntryData)?.Gun,
            static (line, entry) => line.ShowScore(entry.Position + 1, entry.DisplayName ?? "", entry.StatValue), DisplayPlayerEntryGun)
        {
            GunIdKey = "LastGunUsed",
        };
        Page.showMoreEntries.OnClick(AudioManager.instance.PlayButton4SFX, () =>
        {
            LoadLeaderboard();
            Page.ScrollTo(lines.Last);
        });
        Page.playerLeaderboardEntryButton.OnClick(AudioManager.instance.PlayButton1SFX, ScrollToPlayer);
    }

    /// <summary>Scrolls to the player's row, or to the end of the list for a player who ranks below it.</summary>
    private void ScrollToPlayer()
    {
        while (lines.Own is null && Page.showMoreEntries.sceneObject.activeSelf) LoadLeaderboard();
        Page.ScrollTo(lines.Own ?? lines.Last);
    }

    private void ShowLoading()
    {
        Page.leaderboardLoading.SetActive(true);
        Page.leaderboardUnavailableText.SetActive(false);
        UpdatePlayerStatDisplay();
    }

    private void ShowBoard()
    {
        lines.Clear();
        LoadLeaderboard();
        Page.ScrollToTop();
        Page.leaderboardLoading.SetActive(false);
        Page.leaderboardUnavailableText.SetActive(lines.Count == 0);
        Page.leaderboardUnavailableText.text = isRewardPending ? "Leaderboard Unavailable\nClaim Rewards" : "Leaderboard Unavailable";
        Page.leaderboardTutorialHand.SetActive(lines.Count > 0 && !Preferences.HasKey(InspectTutorial));
        UpdatePlayerStatDisplay();
        UpdateLeaderboardChanges();
    }

    private void LoadLeaderboard()
    {
        List<PlayerLeaderboardEntry> board = cachedLeaderboardResult ?? [];
        foreach (PlayerLeaderboardEntry entry in board.Skip(lines.Count).Take(PageLength).ToArray()) lines.Add(entry);
        Page.showMoreEntries.transform.SetAsLastSibling();
        Page.showMoreEntries.SetActive(lines.Count < board.Count);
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

    private void DisplayPlayerEntryGun(LeaderboardEntryObject line)
    {
        if (Page.leaderboardTutorialHand.activeSelf)
        {
            Preferences.SetInt(InspectTutorial, 1);
            Preferences.Save();
            Page.leaderboardTutorialHand.SetActive(false);
        }
        GunBuild build = GunStage.Read(line.entryGunSlotData);
        Log.Info($"Gun used by entry is {build.Gun}");
        ShowPage(false);
        Page.gunViewer.Open(GunStage.Shared, build, line.entryNameText.text, () => ShowPage(true));

        static void ShowPage(bool shown)
        {
            Page.weeklyEventUI.SetActive(shown);
            Page.inspectGunBG.SetActive(shown);
        }
    }
}
