using System.Collections;
using System.Globalization;
using System.Text.Json;
using Tolerance.Backend.Functions;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Five small things to do each day. Three of them, ticked off, bring the day's gold.</summary>
public sealed class DailyMissionsManager : Singleton<DailyMissionsManager>
{
    private const string Key = "DailyMission";
    private const float FillSeconds = 0.5f;

    public Canvas dailyMissionsCanvas = null!;
    public RectTransform dailyMissionsSafeArea = null!;
    public Image dailyMissionsBanner = null!;
    public SceneObject dmBannerAvailable = null!, dmBannerUnavailable = null!, dailyMissionListHolder = null!, dailyMissionListComplete = null!;
    public Button closeDailyMissions = null!, claimDailyMissions = null!;
    public SlotBar dailyMissionsTotalProgress = null!;
    public Text dailyMissionProgressTracker = null!, dailyMissionTimer = null!, dailyMissionCompletedTimer = null!, dailyMissionRewardText = null!;
    public DailyMissionCard[] dailyMissionCards = [];
    [NotCloned] private MissionDay? day;

    private static MissionTable Table => GameTables.Shipped.Missions;
    private static string Today => Clock.UtcNow.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    public bool dailyMissionOpen => dailyMissionsCanvas.enabled;

    protected override void Created()
    {
        PlayFabManager online = PlayFabManager.instance;
        online.loginTasks.Add(LoginStep.DailyMissions, nameof(DailyMissionsManager), LoadMissionsFromPlayFab);
        online.LoggedOut += () => { day = null; dailyMissionsCanvas.enabled = false; };
        UIManager.instance.IndividualCanvasAspectHandling(dailyMissionsCanvas);
        UIManager.instance.notchedUI.Add(dailyMissionsSafeArea);
        closeDailyMissions.OnClick(AudioManager.instance.PlayButtonBack, CloseDailyMissions);
        claimDailyMissions.OnClick(AudioManager.instance.PlayButton1SFX, () => ClaimDailyMissionReward().Forget("Collecting the day's gold"));
    }

    protected override void Start() => StartRoutine(FollowDay());

    public void OpenDailyMissions()
    {
        AudioManager.instance.PlayWoosh();
        MainMenuManager.instance.HideUnderPage(balances: true);
        UIManager.instance.SetPlayerCashGoldCanvasOrder(dailyMissionsCanvas.sortingOrder + 1);
        dailyMissionsCanvas.enabled = true;
        Show();
    }

    public void CloseDailyMissions()
    {
        AudioManager.instance.PlayWoosh();
        dailyMissionsCanvas.enabled = false;
        UIManager.instance.ResetPlayerCashGoldCanvasOrder();
        MainMenuManager.instance.ToggleMainMenuCanvas(true).Forget();
    }

    /// <summary>The player has done something that a mission asks for. Whoever sees it done reports it; other names count for nothing.</summary>
    public void UpdateMissionProgress(string missionName, int amount)
    {
        if (day is null) return;
        ResetMissions();
        day.Report(missionName, amount);
        Changed();
    }

    /// <summary>Takes up the stored day, or begins a new one. The login has read the record.</summary>
    private Task LoadMissionsFromPlayFab()
    {
        DailyMissionData? stored = PlayFabManager.ReadRecord(PlayFabManager.instance.playerData.GetValueOrDefault(Key), RewardJson.Default.DailyMissionData);
        day = stored is { Missions.Count: > 0 } ? new(Table, stored) : MissionDay.Begin(Table, Today);
        UpdateMissionProgress(MissionNames.LogIn, 1);
        return Task.CompletedTask;
    }

    private void ResetMissions()
    {
        if (day!.Record.LastClaimDate == Today) return;
        day = MissionDay.Begin(Table, Today);
        day.Report(MissionNames.LogIn, 1);
    }

    /// <summary>A new day comes while the game runs, too.</summary>
    private IEnumerator FollowDay()
    {
        var second = new WaitSeconds(1);
        DateTime date = Clock.UtcNow.Date;
        while (true)
        {
            yield return second;
            if (day is not null && Clock.UtcNow.Date != date) UpdateMissionProgress(MissionNames.LogIn, 0);
            date = Clock.UtcNow.Date;
            if (dailyMissionOpen) UpdateDailyMissionTimer();
        }
    }

    private void Changed()
    {
        PlayFabManager.instance.SaveRecord(Key, JsonSerializer.Serialize(day!.Record, RewardJson.Default.DailyMissionData)).Forget("Noting the missions");
        MainMenuManager menu = MainMenuManager.instance;
        menu.ActivateAlert(menu.goToDailyMissionsAlertObj, day.HasNews);
        if (dailyMissionOpen) Show();
    }

    private void Show()
    {
        if (day is null) return;
        bool collected = day.RewardCollected;
        dailyMissionsBanner.sprite = ShopPictures.Of(PAYOUT.PREMIUM_CURRENCY, Table.GoldReward * 40);
        dailyMissionsBanner.alpha = collected ? 0.3f : 1;
        dailyMissionRewardText.text = Util.Price(PAYOUT.PREMIUM_CURRENCY, Table.GoldReward);
        dmBannerAvailable.SetActive(!collected);
        dmBannerUnavailable.SetActive(collected);
        claimDailyMissions.interactable = day.IsFull && !collected;
        int claimed = Math.Min(day.Claimed, Table.RequiredMissions);
        dailyMissionProgressTracker.text = $"Missions Completed : {claimed} / {Table.RequiredMissions}";
        SlotBar bar = dailyMissionsTotalProgress;
        Tweens.To(() => bar.value, value => bar.value = value, claimed, FillSeconds, bar, "value");
        // What is left of the list is of no more use once the gold has been collected.
        dailyMissionListHolder.SetActive(!collected);
        dailyMissionListComplete.SetActive(collected);
        for (int i = 0; i < dailyMissionCards.Length; i++)
        {
            DailyMission mission = day.Missions[i];
            dailyMissionCards[i].UpdateCardState(mission, () => Claim(mission));
        }
        UpdateDailyMissionTimer();
    }

    private void UpdateDailyMissionTimer()
    {
        TimeSpan left = SaleManager.TimeUntilNextMidnightUTC;
        dailyMissionTimer.text = $"{left.Hours}h {left.Minutes}m";
        dailyMissionCompletedTimer.text = "New missions in " + dailyMissionTimer.text;
    }

    private void Claim(DailyMission mission)
    {
        AudioManager.instance.PlayLuckyDraw();
        bool full = day!.IsFull;
        day.Claim(mission);
        if (day.IsFull && !full) AudioManager.instance.PlayLuckyReward();
        Changed();
    }

    private async Task ClaimDailyMissionReward()
    {
        MissionDay claimed = day!;
        ClaimResult claim = await UIManager.instance.AwaitClaim(PlayerDataManager.instance.AddPlayerGold(Table.GoldReward, CurrencyReason.DailyMissions));
        if (claim == ClaimResult.Failed) return;
        claimed.RewardCollected = true;
        Changed();
        if (claim == ClaimResult.Paid) ShopManager.instance.itemGainAnimation.AssignIAPItemGain(ShopItemData.Of(PAYOUT.PREMIUM_CURRENCY, Table.GoldReward));
        AchievementManager.instance.TriggerEvent(AchievementEventType.DailyMission, 1);
    }
}
