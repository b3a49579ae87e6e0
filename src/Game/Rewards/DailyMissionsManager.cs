/*
 * Runs the daily missions from login to payout. At login the stored record and the backend's
 * ledger are merged into a MissionDay, held in a field that is null before that and after
 * sign-out. Progress reports and card claims change this object, then refresh the screen and start
 * a save without waiting for it. A routine compares the UTC date once a second and brings in a new
 * day after midnight. The gold is paid first, and the day is marked as collected only if the
 * payment did not fail.
 */
using System.Collections;
using System.Globalization;
using System.Text.Json;
using Tolerance.Backend.Functions;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Five missions a day. Claiming three of them unlocks the daily gold reward.</summary>
public sealed class DailyMissionsManager : Singleton<DailyMissionsManager>
{
    private const string Key = "DailyMission";
    /// <summary>
    /// FillSeconds times both the bar's tween and the wait in CompleteWhenFilled, so the completion
    /// panel appears as the bar arrives.
    /// </summary>
    private const float FillSeconds = 0.5f, PulseSeconds = 0.5f, PulseScale = 1.3f;
    /// <summary>Sizes of the gold pile on the banner.</summary>
    private const int WaitingPile = 2, ReadyPile = 4;

    public Canvas dailyMissionsCanvas = null!;
    public RectTransform dailyMissionsSafeArea = null!;
    public Image dailyMissionsBanner = null!, bannerGlow = null!;
    public SceneObject dmBannerAvailable = null!, dmBannerUnavailable = null!, dailyMissionListHolder = null!, dailyMissionListComplete = null!;
    public Button closeDailyMissions = null!, claimDailyMissions = null!;
    public SlotBar dailyMissionsTotalProgress = null!;
    public Text dailyMissionProgressTracker = null!, dailyMissionTimer = null!, dailyMissionCompletedTimer = null!, dailyMissionRewardText = null!;
    public Text dailyMissionCompletedTitle = null!;
    /// <summary>
    /// Matched to missions by title text, not by position, so each title must equal the mission's
    /// name in the table exactly.
    /// </summary>
    public DailyMissionCard[] dailyMissionCards = [];
    /// <summary>
    /// Replaced as a whole when the date changes, so code that awaits should hold its own reference
    /// to the day it started with.
    /// </summary>
    [NotCloned] private MissionDay? day;
    /// <summary>
    /// True while the bar runs after the deciding claim. It stops a refresh from replacing the list
    /// with the completion panel too early.
    /// </summary>
    [NotCloned] private bool filling;

    private static MissionTable Table => GameTables.Shipped.Missions;
    /// <summary>
    /// The invariant culture keeps the format the same on every device, because this text is
    /// compared for equality with the stored LastClaimDate.
    /// </summary>
    private static string Today => Clock.UtcNow.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    public bool dailyMissionOpen => dailyMissionsCanvas.enabled;

    protected override void Created()
    {
        PlayFabManager online = PlayFabManager.instance;
        online.loginTasks.Add(LoginStep.DailyMissions, nameof(DailyMissionsManager), Initialize);
        // Clearing the day makes later progress reports do nothing until the next login has loaded
        // a new one.
        online.LoggedOut += () => { day = null; dailyMissionsCanvas.enabled = false; };
        UIManager.instance.IndividualCanvasAspectHandling(dailyMissionsCanvas);
        UIManager.instance.notchedUI.Add(dailyMissionsSafeArea);
        closeDailyMissions.OnClick(AudioManager.instance.PlayButton1SFX, CloseDailyMissions);
        claimDailyMissions.OnClick(AudioManager.instance.PlayButton1SFX, () => ClaimDailyMissionReward().Forget("Collecting the day's gold"));
    }

    protected override void Start() => StartRoutine(WatchDayRollover());

    public void OpenDailyMissions()
    {
        UIManager.instance.ToggleLoadingScreen(true);
        AudioManager.instance.PlayWoosh();
        MainMenuManager.instance.HideUnderPage(dailyMissionsCanvas);
        // Must come before the refresh, which updates only the menu's badge while the page is
        // closed.
        dailyMissionsCanvas.enabled = true;
        UpdateDailyMissionRewardProgress();
        UIManager.instance.ToggleLoadingScreen(false);
    }

    public void CloseDailyMissions()
    {
        UIManager.instance.ToggleLoadingScreen(true);
        MainMenuManager.instance.ToggleMainMenuCanvas(true).Forget();
        AudioManager.instance.PlayWoosh();
        dailyMissionsCanvas.enabled = false;
        UIManager.instance.ResetPlayerCashGoldCanvasOrder();
        UIManager.instance.ToggleLoadingScreen(false);
    }

    /// <summary>Adds progress to a mission. Unknown names are ignored.</summary>
    public void UpdateMissionProgress(string missionName, int amount)
    {
        // Progress reported while no player's missions are loaded is dropped, not queued.
        if (day is null) return;
        // Runs before the report so that progress made just after midnight counts for the new day
        // and not for the one that ended.
        ResetMissions();
        day.Report(missionName, amount);
        UpdateDailyMissionRewardProgress();
        SaveMissionsToPlayFab().Forget("Saving the missions");
    }

    /// <summary>Loads the day's missions at each login, which completes the first of them.</summary>
    private async Task Initialize()
    {
        await LoadMissionsFromPlayFab();
        // Logging in again on the same day is harmless, since progress is clamped to the required
        // amount. The call also refreshes the badge and saves the merged record.
        UpdateMissionProgress(MissionNames.LogIn, 1);
        // The last session may have quit between the payment and this event. Repeating it is safe: a streak counts each day once.
        if (day!.RewardCollected) AchievementManager.instance.TriggerEvent(AchievementEventType.DailyMission, 1);
    }

    /// <summary>Resumes today's stored missions or starts new ones. The record was fetched at login.</summary>
    private async Task LoadMissionsFromPlayFab()
    {
        RewardLedger? ledger = await RewardLedger.Read();
        if (ledger is null) Log.Warning("Failed to retrieve PlayFab data: the service did not answer");
        string? record = PlayFabManager.instance.playerData.GetValueOrDefault(Key);
        DailyMissionData? stored = PlayFabManager.ReadRecord(record, RewardJson.Default.DailyMissionData);
        // A missing record is normal for a new player. One that has text but can't be read is
        // backed up first, because the next save overwrites it under the same key.
        if (string.IsNullOrEmpty(record)) Log.Info("No previous daily mission data found. Initializing new data.");
        else if (stored is null) RewardLedger.BackUpDamaged(Key, record);
        // Each mission takes the larger of the two counts: 1 in the record and 2 in the ledger
        // resume as 2. A record from another date is ignored, and with neither source the day
        // starts empty.
        day = MissionDay.Resume(Table, Today, stored, ledger);
    }

    private void ResetMissions()
    {
        // Callers must have checked that a day is loaded. On the same date this leaves the
        // progress untouched.
        if (day!.Record.LastClaimDate == Today) return;
        day = MissionDay.Begin(Table, Today);
        // A player who stays online past midnight doesn't log in again, so the new day's login
        // mission is credited here.
        day.Report(MissionNames.LogIn, 1);
    }

    /// <summary>Resets the missions at UTC midnight and keeps the timer up to date.</summary>
    private IEnumerator WatchDayRollover()
    {
        var second = new WaitSeconds(1);
        DateTime date = Clock.UtcNow.Date;
        while (true)
        {
            yield return second;
            // An amount of 0 adds no progress. The call is made for its side effects: it swaps in
            // the new day, redraws and saves. If a report has already swapped the day, it only
            // redraws and saves.
            if (day is not null && Clock.UtcNow.Date != date) UpdateMissionProgress(MissionNames.LogIn, 0);
            date = Clock.UtcNow.Date;
            if (dailyMissionOpen) UpdateDailyMissionTimer();
        }
    }

    private async Task SaveMissionsToPlayFab()
    {
        Log.Info($"completedMissions {day!.GetCompletedMissionCount()}, totalCompletedMissions {day.Missions.Count(static mission => mission.isCompleted)}");
        // Serialized before the first await, so the text holds the record as it was when the save
        // was requested, whatever changes while it is being sent.
        string json = JsonSerializer.Serialize(day!.Record, RewardJson.Default.DailyMissionData);
        if (await PlayFabManager.instance.SaveRecord(Key, json)) Log.Info("Daily mission progress saved to PlayFab.");
        else Log.Warning("Failed to save PlayFab data: the service rejected the missions");
    }

    /// <summary>Brings the menu's badge and the open page up to date.</summary>
    private void UpdateDailyMissionRewardProgress()
    {
        if (day is null) return;
        MainMenuManager menu = MainMenuManager.instance;
        // The badge is updated even with the page closed, since progress comes from play
        // elsewhere. The rest is needed only while the page is open.
        menu.ActivateAlert(menu.goToDailyMissionsAlertObj, day.HasClaimable);
        menu.goToDailyMissionsIcon.icon = day.HasClaimable ? "missions-due" : "missions";
        if (!dailyMissionOpen) return;
        // More missions can be claimed than the goal needs, so the count is capped: with 3
        // required, a fourth claim still shows 3 / 3.
        int claimed = Math.Min(day.GetCompletedMissionCount(), Table.RequiredMissions);
        dailyMissionProgressTracker.text = $"Missions Completed : {claimed} / {Table.RequiredMissions}";
        SlotBar bar = dailyMissionsTotalProgress;
        Tweens.To(() => bar.value, value => bar.value = value, claimed, FillSeconds, bar, "value").SetEase(Ease.SmoothStep);
        foreach (DailyMission mission in day.Missions) UpdateMissionCard(mission);
        if (!filling) DailyMissionsCompleted(day.IsGoalMet || day.RewardCollected);
        UpdateDailyMissionTimer();
    }

    /// <summary>
    /// A mission without a matching card is skipped. The click handler is bound to this mission
    /// object, so the cards must be refreshed after the day is replaced.
    /// </summary>
    private void UpdateMissionCard(DailyMission mission) =>
        Array.Find(dailyMissionCards, card => card.missionTitle.text == mission.missionName)?.UpdateCardState(mission, () => Claim(mission));

    /// <summary>Switches between the mission list and the completion panel, with the banner and the button that go with each.</summary>
    private void DailyMissionsCompleted(bool completed)
    {
        // Gives three states: goal not met shows the list, goal met shows a glowing banner and an
        // active button, and collected shows a dimmed banner with the button disabled.
        bool collected = day!.RewardCollected, ready = completed && !collected;
        dailyMissionListHolder.SetActive(!completed);
        dailyMissionListComplete.SetActive(completed);
        dailyMissionCompletedTitle.text = collected ? "Done for today" : "Reward ready";
        dailyMissionsBanner.sprite = Assets.Load<Sprite>(ShopSprites.AddressOf(PAYOUT.PREMIUM_CURRENCY, ready ? ReadyPile : WaitingPile));
        dailyMissionsBanner.alpha = collected ? 0.3f : 1;
        bannerGlow.SetActive(ready);
        dailyMissionRewardText.text = Util.Price(PAYOUT.PREMIUM_CURRENCY, Table.GoldReward);
        dmBannerAvailable.SetActive(!collected);
        dmBannerUnavailable.SetActive(collected);
        claimDailyMissions.interactable = ready;
    }

    private void UpdateDailyMissionTimer()
    {
        // Seconds are cut off, not rounded: 5:42:59 left reads 5h 42m.
        TimeSpan left = SaleManager.TimeUntilNextMidnightUTC;
        dailyMissionTimer.text = dailyMissionCompletedTimer.text = $"{left.Hours}h {left.Minutes}m";
    }

    private void Claim(DailyMission mission)
    {
        AudioManager.instance.PlayLuckyDraw();
        // Read before the claim to catch the one that reaches the goal. With 3 required, the third
        // claim turns this from false to true and starts the routine; a fourth made while the bar
        // fills does not.
        bool full = day!.IsGoalMet;
        day.Claim(mission);
        // Comes before the refresh, which would switch to the completion panel at once if filling
        // were not yet set.
        if (day.IsGoalMet && !full) StartRoutine(CompleteWhenFilled());
        UpdateDailyMissionRewardProgress();
        SaveMissionsToPlayFab().Forget("Saving the missions");
    }

    /// <summary>After the claim that completes the day, the list stays until the bar has filled.</summary>
    private IEnumerator CompleteWhenFilled()
    {
        filling = true;
        yield return new WaitSeconds(FillSeconds);
        filling = false;
        // If the page was closed meanwhile, the sound and pulse are skipped; opening it again
        // draws the completion panel.
        if (!dailyMissionOpen) yield break;
        AudioManager.instance.PlayLuckyReward();
        UpdateDailyMissionRewardProgress();
        AnimateClaimButton();
    }

    private void AnimateClaimButton()
    {
        var button = (RectTransform)claimDailyMissions.transform;
        // Centred first so that the button grows around its middle and not from a corner or edge.
        RevealAnimations.CenterPivot(button);
        button.TweenScale(PulseScale, PulseSeconds).SetEase(Ease.SmoothStep).OnComplete(() => button.TweenScale(1, PulseSeconds).SetEase(Ease.SmoothStep));
    }

    private async Task ClaimDailyMissionReward()
    {
        // The pattern also rejects a missing day. The local keeps the day that was checked,
        // because the field can change while the payment is awaited.
        if (day is not { IsGoalMet: true } claimed) { Log.Info("Not enough missions completed to claim reward."); return; }
        if (claimed.RewardCollected) { Log.Info("Reward already claimed for today."); return; }
        ClaimResult claim = await UIManager.instance.AwaitClaim(PlayerDataManager.instance.AddPlayerGold(Table.GoldReward, CurrencyReason.DailyMissions));
        // Leaves the day uncollected, so the player can press the button again.
        if (claim == ClaimResult.Failed) return;
        claimed.RewardCollected = true;
        UpdateDailyMissionRewardProgress();
        SaveMissionsToPlayFab().Forget("Saving the missions");
        // The gain animation plays only for Paid; other results that aren't failures still mark
        // the day as collected.
        if (claim == ClaimResult.Paid) ShopManager.instance.itemGainAnimation.AssignIAPItemGain(ShopItemData.Of(PAYOUT.PREMIUM_CURRENCY, Table.GoldReward));
        AchievementManager.instance.TriggerEvent(AchievementEventType.DailyMission, 1);
    }
}
