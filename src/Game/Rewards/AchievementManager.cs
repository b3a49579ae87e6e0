/*
 * Feeds gameplay events into the player's achievements and keeps the list, the stored record and
 * the menu's alert in step. At login, Initialize loads and syncs the list, binds the listeners and
 * then has the collections counted again. From then on TriggerEvent picks the matching
 * achievements, and ApplyProgress counts, announces and queues a save. ClaimTier asks the backend
 * first and marks the tier only after a result other than Failed. Logging out empties the list,
 * which also turns events into no-ops until the next load.
 */
using System.Collections;
using System.Text.Json;
using System.Text.Json.Nodes;
using Tolerance.Backend.Functions;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Counts gameplay events towards achievements and stores the progress with the account.</summary>
public sealed partial class AchievementManager : Singleton<AchievementManager>
{
    private const string Key = "Achievements";
    private const float SaveDelay = 0.5f;

    public AchievementGUI page = null!;
    /// <summary>
    /// saveQueued is true while a delayed save is pending. isListening stays true after a logout,
    /// because the handlers stay bound.
    /// </summary>
    private bool saveQueued, isListening;

    /// <summary>Empty until loaded at login; events before that are ignored.</summary>
    public List<AchievementProgress> progressList { get; private set; } = [];

    protected override void Created()
    {
        PlayFabManager online = PlayFabManager.instance;
        online.loginTasks.Add(LoginStep.Achievements, nameof(AchievementManager), Initialize);
        online.LoggedOut += UnloadPlayerAchievementData;
        // Writes a save whose delay hasn't run out when the game quits.
        World.Quitting += SaveQueued;
    }

    protected override void Ended()
    {
        World.Quitting -= SaveQueued;
        // Uses current with a null check, since the other manager may already be gone at this
        // point.
        PlayerDataManager.current?.CollectionCounted -= CountCollection;
    }

    /// <summary>Called at the first login, when all managers exist.</summary>
    private void BindListeners()
    {
        // Initialize gets here again when another player logs in; a second subscription would
        // count each event twice.
        if (isListening) return;
        isListening = true;
        PlayerDataManager.instance.CollectionCounted += CountCollection;
        // The gun travels as the context, and its text is what TriggerEvent compares with the
        // achievement id.
        GunManager.instance.GunCollection += (level, gun) => TriggerEvent(AchievementEventType.GunCollection, level, gun);
        EngagementProfileManager.current?.Trials += (grade, gun) => TriggerEvent(AchievementEventType.Trials, grade, gun);
    }

    public void OpenAchievement() => page.OpenAchievement();

    /// <summary>Applies an event to every achievement that listens to it.</summary>
    /// <param name="context">The achievement id, for per-gun achievements.</param>
    public void TriggerEvent(AchievementEventType type, int amount, object? context = null)
    {
        Log.Info($"[AchievementManager] TriggerEvent > {type} | amount={amount} | context={context}");
        // For these two types the context must match the achievement id, so without one no gun's
        // achievement moves. For other types it is only logged.
        bool perGun = type is AchievementEventType.Trials or AchievementEventType.GunCollection;
        foreach (AchievementProgress progress in progressList)
            if (progress.data.EventType == type && (!perGun || progress.data.AchievementId == context?.ToString())) ApplyProgress(progress, amount);
    }

    public AchievementProgress? GetProgress(string? achievementId)
    {
        AchievementProgress? found = progressList.Find(progress => progress.data.AchievementId == achievementId);
        if (string.IsNullOrEmpty(achievementId)) Log.Warning("[Achievement] GetProgress called with null/empty id");
        else if (found is null) Log.Warning($"[Achievement] Progress not found for id: {achievementId}");
        return found;
    }

    /// <summary>
    /// An unknown id, an index outside the list or a claimed tier gives false, so ClaimTier can
    /// index and dereference without checks of its own.
    /// </summary>
    public bool CanClaim(string achievementId, int tierIndex) => GetProgress(achievementId) is { } progress
        && progress.tiers.ElementAtOrDefault(tierIndex) is { claimed: false } tier && IsTierEligible(progress, tier);

    /// <summary>Requests a tier's gold from the backend and marks the tier as claimed.</summary>
    public async Task<ClaimResult> ClaimTier(string achievementId, int tierIndex)
    {
        if (!CanClaim(achievementId, tierIndex)) return ClaimResult.Failed;
        AchievementProgress progress = GetProgress(achievementId)!;
        var details = new JsonObject { ["achievementId"] = achievementId, ["tier"] = tierIndex };
        ClaimResult claim = await PlayerDataManager.instance.AddPlayerGold(
            progress.data.AchievementTierDetails[tierIndex].TierReward, CurrencyReason.Achievement, details);
        // A failed request leaves the tier unclaimed, so the player can try again. Any other
        // result marks it, not just Paid.
        if (claim == ClaimResult.Failed) return claim;
        Claim(progress, tierIndex);
        Log.Info($"[Achievement] Tier Claimed > {achievementId} | Tier {tierIndex}");
        RefreshAchievementNotification();
        // Saved at once instead of through the queue, and not awaited, so the caller gets its
        // result without waiting for the record.
        UpdatePlayerAchievementData().Forget("Saving the achievements");
        return claim;
    }

    private void ApplyProgress(AchievementProgress progress, int amount)
    {
        // Also guards the next line, where a completed achievement's tier index could lie past the
        // list.
        if (progress.completed) return;
        AchievementTierProgress tier = progress.tiers[GetCurrentTierIndex(progress)];
        // Taken before counting, so that the popup comes only on the crossing: with a requirement
        // of 10, going from 9 to 10 announces it and from 10 to 11 doesn't.
        bool wasEligible = IsTierEligible(progress, tier);
        if (!Count(progress, amount)) return;
        // During the tutorial only the popup is left out; the progress still counts and is saved.
        if (IsTierEligible(progress, tier) && !wasEligible && !GameManager.instance.tutorialActive) page.PlayAchievementPopup(progress);
        Log.Info($"[Achievement] Progress Updated > {progress.data.AchievementId} = {progress.current}/{tier.requirement}");
        RefreshAchievementNotification();
        QueueSave();
    }

    private async Task Initialize()
    {
        // The same player logged in again: the progress in memory is at least as new as the record.
        if (progressList.Count > 0) { Log.Info("[AchievementManager] Initialize skipped (already initialized)"); return; }
        Log.Info("[AchievementManager] Initialize START");
        await LoadPlayerAchievementData();
        Log.Info("[AchievementManager] Load complete > Binding listeners");
        // Must follow the load, which fills the list, and precede the recount, whose results
        // arrive through these events.
        BindListeners();
        // Guns, finishes and reticles were first counted before the list was loaded, so count them again.
        PlayerDataManager.instance.CountCollections();
        GunManager.instance.ShowGuns(PlayerDataManager.instance.gunOwnedList);
    }

    private async Task LoadPlayerAchievementData()
    {
        Log.Info("[AchievementManager] LOAD START");
        Log.Info("[AchievementManager] PlayFab logged in > requesting data");
        // Null when the service gave no answer. An intact or absent record can still be synced
        // without it; a damaged one can't.
        RewardLedger? ledger = await RewardLedger.Read();
        string? record = PlayFabManager.instance.playerData.GetValueOrDefault(Key);
        Log.Info("[AchievementManager] GetUserData SUCCESS");
        Log.Info(string.IsNullOrEmpty(record) ? "[AchievementManager] No achievement data found > Sync empty" : "[AchievementManager] Data FOUND");
        // Null for both an absent and a damaged record; the branches below tell them apart by
        // whether the text is empty.
        List<AchievementSaveEntry>? stored = PlayFabManager.ReadRecord(record, RewardJson.Default.AchievementSaveData)?.progressList;
        if (stored is not null) Log.Info($"[AchievementManager] JSON parsed > entries: {stored.Count}");
        else if (!string.IsNullOrEmpty(record))
        {
            // Without the ledger there is nothing to rebuild from; the next login tries again.
            if (ledger is null) { Log.Warning("[AchievementManager] LOAD FAILED > the record is damaged and the service did not answer"); return; }
            // The copy must be made before the sync, which finds no stored entries and so queues a
            // save over the same key.
            RewardLedger.BackUpDamaged(Key, record);
        }
        SyncAchievements(stored ?? [], ledger);
        RefreshAchievementNotification();
        Log.Info("[AchievementManager] LOAD END");
    }

    /// <summary>Rebuilds the list from the definitions, the stored entries and the backend's ledger.</summary>
    private void SyncAchievements(List<AchievementSaveEntry> loadedList, RewardLedger? ledger)
    {
        bool mismatch = false;
        progressList = [];
        // The table decides what is in the list: a stored entry without a definition isn't carried
        // over and drops out of the next save.
        foreach (AchievementData data in GameTables.Shipped.Achievements.AchievementDataList)
        {
            Log.Info($"[AchievementManager] Syncing: {data.AchievementId}");
            // An entry whose tiers are null in the JSON counts as missing, since Resume reads that
            // list.
            AchievementSaveEntry? stored = loadedList.Find(entry => entry is { tiers: not null } && entry.id == data.AchievementId);
            AchievementProgress progress = Resume(data, stored);
            // MergeLedger must stay on the left of the ||: the other way round, a new achievement
            // would skip the merge and lose what the ledger knows.
            mismatch |= MergeLedger(progress, ledger?.Achievements.GetValueOrDefault(data.AchievementId) ?? default) || stored is null;
            progressList.Add(progress);
        }
        if (mismatch)
        {
            Log.Info("[AchievementManager] SYNC triggered SAVE due to mismatch");
            QueueSave();
        }
        Log.Info("[AchievementManager] SYNC END");
    }

    private void CountCollection(AchievementEventType kind, int count) => TriggerEvent(kind, count);

    /// <summary>Batches saves, since events come in bursts.</summary>
    private void QueueSave()
    {
        // The first change starts the delay and later ones join it, because the list is read only
        // when the save runs.
        if (saveQueued) return;
        saveQueued = true;
        StartRoutine(SaveAfterDelay());

        IEnumerator SaveAfterDelay()
        {
            yield return new WaitSeconds(SaveDelay);
            SaveQueued();
        }
    }

    private void SaveQueued()
    {
        // Both the delay and quitting lead here; the flag makes whichever comes second do nothing.
        if (!saveQueued) return;
        saveQueued = false;
        UpdatePlayerAchievementData().Forget("Saving the achievements");
    }

    private async Task UpdatePlayerAchievementData()
    {
        Log.Info("[AchievementManager] SAVE TRIGGERED");
        var record = new AchievementSaveData { progressList = progressList.ConvertAll(Save) };
        // Serialized before the first await, so the record is a snapshot; progress made during the
        // request needs a save of its own.
        string json = JsonSerializer.Serialize(record, RewardJson.Default.AchievementSaveData);
        Log.Info($"[AchievementManager] SAVE SIZE > {json.Length} chars");
        if (await PlayFabManager.instance.SaveRecord(Key, json)) Log.Info("[AchievementManager] SAVE SUCCESS");
        else Log.Warning("[AchievementManager] SAVE FAILED > the service rejected the record");
    }

    private void RefreshAchievementNotification()
    {
        MainMenuManager menu = MainMenuManager.instance;
        bool due = progressList.Exists(HasUnclaimedRewards);
        menu.ActivateAlert(menu.goToAchievementsAlertObj, due);
        menu.goToAchievementsIcon.icon = due ? "achieve-due" : "achieve";
    }

    private void UnloadPlayerAchievementData()
    {
        Log.Info("[AchievementManager] UNLOAD");
        StopAllRoutines();
        // The stopped routine can no longer clear this flag, and if it stayed true, QueueSave
        // would ignore the next player's changes.
        saveQueued = false;
        // Initialize loads only into an empty list, so this is what lets the next login read its
        // own record.
        progressList = [];
        page.ForgetPlayer();
    }

    // The game doesn't call these: its pages read the AchievementProgress itself.
    public bool IsCompleted(string achievementId) => GetProgress(achievementId)?.completed ?? false;
    /// <summary>
    /// Gives 0 for a completed achievement as well as for an unknown id.
    /// </summary>
    public int GetNextTierRequirement(string achievementId) =>
        GetProgress(achievementId) is { completed: false } open ? open.tiers[GetCurrentTierIndex(open)].requirement : 0;
}
