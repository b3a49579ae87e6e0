using System.Collections;
using System.Text.Json;
using System.Text.Json.Nodes;
using Tolerance.Backend.Functions;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Counts what the player does towards his achievements, and keeps it with his account.</summary>
public sealed class AchievementManager : Singleton<AchievementManager>
{
    private const string Key = "Achievements";
    private const float SaveDelay = 0.5f;

    public AchievementGUI page = null!;
    private bool saveQueued;

    public List<AchievementProgress> progressList { get; private set; } = [];

    protected override void Created()
    {
        PlayFabManager online = PlayFabManager.instance;
        online.loginTasks.Add(LoginStep.Achievements, nameof(AchievementManager), LoadPlayerAchievementData);
        online.LoggedOut += UnloadPlayerAchievementData;
        PlayerDataManager.instance.CollectionCounted += CountCollection;
    }

    protected override void Ended() { if (PlayerDataManager.Exists) PlayerDataManager.instance.CollectionCounted -= CountCollection; }

    protected override void Start()
    {
        GunManager.instance.GunCollection += (level, gun) => TriggerEvent(AchievementEventType.GunCollection, level, gun);
        if (EngagementProfileManager.Exists) EngagementProfileManager.instance.Trials += (grade, gun) => TriggerEvent(AchievementEventType.Trials, grade, gun);
    }

    public void OpenAchievement() => page.Open();

    /// <summary>Something happened that achievements count. Before they are loaded nothing is counted.</summary>
    /// <param name="context">Which gun's achievement is meant, where each gun has its own.</param>
    public void TriggerEvent(AchievementEventType type, int amount, object? context = null)
    {
        bool changed = false;
        foreach (AchievementProgress progress in progressList)
        {
            if (progress.Data.EventType != type) continue;
            if (type is AchievementEventType.Trials or AchievementEventType.GunCollection && progress.Data.AchievementId != context?.ToString()) continue;
            bool reached = progress.HasUnclaimedRewards;
            if (!progress.ApplyProgress(amount, Clock.UtcNow)) continue;
            changed = true;
            if (progress.HasUnclaimedRewards && !reached && !GameManager.instance.tutorialActive) page.PlayAchievementPopup(progress);
        }
        if (changed) Changed();
    }

    /// <summary>Asks for the gold of the tier that is next.</summary>
    public async Task<ClaimResult> ClaimTier(AchievementProgress progress)
    {
        var details = new JsonObject { ["achievementId"] = progress.Data.AchievementId, ["tier"] = progress.Tier };
        int gold = progress.Data.AchievementTierDetails[progress.Tier].TierReward;
        ClaimResult claim = await PlayerDataManager.instance.AddPlayerGold(gold, CurrencyReason.Achievement, details);
        if (claim == ClaimResult.Failed) return claim;
        progress.Claim();
        RefreshAchievementNotification();
        Save();
        return claim;
    }

    private Task LoadPlayerAchievementData()
    {
        string? record = PlayFabManager.instance.playerData.GetValueOrDefault(Key);
        AchievementSaveData? stored = PlayFabManager.ReadRecord(record, RewardJson.Default.AchievementSaveData);
        // A damaged record stays as it is: what was claimed in it the service knows, but nobody else.
        if (stored is null && !string.IsNullOrEmpty(record)) return Task.CompletedTask;
        progressList = [.. GameTables.Shipped.Achievements.AchievementDataList
            .Select(entry => new AchievementProgress(entry, stored?.progressList.Find(saved => saved.id == entry.AchievementId)))];
        foreach (AchievementProgress progress in progressList) progress.NormalizeDailyMissionOnLoad(Clock.UtcNow);
        // Guns, finishes and reticles were counted before anybody could listen.
        PlayerDataManager.instance.CountCollections();
        GunManager.instance.ShowGuns(PlayerDataManager.instance.gunOwnedList);
        RefreshAchievementNotification();
        return Task.CompletedTask;
    }

    private void CountCollection(AchievementEventType kind, int count) => TriggerEvent(kind, count);

    private void Changed()
    {
        RefreshAchievementNotification();
        if (saveQueued) return;
        saveQueued = true;
        StartRoutine(SaveSoon());
    }

    /// <summary>Events come in bursts; one write is enough for all of them.</summary>
    private IEnumerator SaveSoon()
    {
        yield return new WaitSeconds(SaveDelay);
        saveQueued = false;
        Save();
    }

    private void Save()
    {
        var record = new AchievementSaveData { progressList = [.. progressList.Select(static progress => progress.Save())] };
        PlayFabManager.instance.SaveRecord(Key, JsonSerializer.Serialize(record, RewardJson.Default.AchievementSaveData)).Forget("Noting the achievements");
    }

    private void RefreshAchievementNotification()
    {
        MainMenuManager menu = MainMenuManager.instance;
        menu.ActivateAlert(menu.goToAchievementsAlertObj, progressList.Exists(static progress => progress.HasUnclaimedRewards));
    }

    private void UnloadPlayerAchievementData()
    {
        StopAllRoutines();
        saveQueued = false;
        progressList = [];
        page.achievementCanvas.enabled = false;
    }
}
