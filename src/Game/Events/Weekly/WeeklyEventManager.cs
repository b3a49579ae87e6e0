using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>
/// The weekly event: three timed events whose scores add up on one leaderboard; the final rank pays medals. A run is paid for once its range has loaded and
/// scored when it ends. The backend decides which runs count.
/// </summary>
public sealed class WeeklyEventManager : Singleton<WeeklyEventManager>
{
    public WeeklyEventUIController weeklyEventUIController = null!;

    private static readonly Color RiseColor = Color.Hex(0x31F232u), DropColor = Color.Hex(0xFFF21Fu);

    private Run? run;
    private bool fromEvent;
    /// <summary>The rank last compared with: 0 for unranked, null before the first visit.</summary>
    private int? playerPreviousRank;
    private int playerPreviousScore;

    /// <summary>The week's title data, fetched together with the player's record.</summary>
    public WeeklyEventTitleData? playfabWeeklyEventData { get; set; }
    public DateTime? currentEventStartDateTime => Date(playfabWeeklyEventData?.StartDateTime);
    public DateTime? currentEventEndDateTime => Date(playfabWeeklyEventData?.EndDateTime);
    /// <summary>True from the start of a run until the player returns to the page.</summary>
    public bool EventActive => run is not null;
    /// <summary>True from the end of a run until the page is left.</summary>
    public bool EventJustPlayed { get; private set; }
    public bool isWeeklyEventPageOpen => AreaRouter.instance.Current == GameArea.WeeklyEvent;
    public static IReadOnlyList<WeeklyEventData> events => GameTables.Shipped.WeeklyEvents.Events;

    private static WeeklyLeaderboard Leaderboard => WeeklyLeaderboard.instance;
    private static WeeklyEventTimerControl Timer => WeeklyEventTimerControl.instance;
    private static bool IsWeekRunning => Clock.UtcNow < Timer.currentTimerTargetDateTime && !Timer.IsWithinMaintenanceWindow();

    protected override void Created() => PlayFabManager.instance.loginTasks.Add(LoginStep.WeeklyEvents, nameof(WeeklyEventManager), Initialize);

    /// <summary>Reads the player's week at each login.</summary>
    public Task Initialize() => Leaderboard.InitializeWeeklyLeaderboard();

    protected override void Start()
    {
        AreaRouter.instance.Register(GameArea.WeeklyEvent, Show);
        weeklyEventUIController.Initialize(this);
        Leaderboard.Initialize();
        ShootingRangeManager.instance.EventScored += UpdateScoreFromSession;
        PlayFabManager online = PlayFabManager.instance;
        online.LoggedOut += ForgetPlayer;
        online.NewDay += RenewFreeEntries;
    }

    public void OpenWeeklyEventPage() => AreaRouter.instance.Visit(GameArea.WeeklyEvent).Forget("Opening the weekly event");
    public void CloseWeeklyEventPage() => AreaRouter.instance.Return().Forget("Leaving the weekly event");

    /// <summary>Returns to the page and refreshes it with the run's result.</summary>
    public Task<bool> ReturnFromRun()
    {
        (run, fromEvent) = (null, true);
        return AreaRouter.instance.Go(GameArea.WeeklyEvent);
    }

    public List<WeeklyEventData> GetAllCurrentEventsData() => [.. GetCurrentVariations().Select(events.ElementAtOrDefault).OfType<WeeklyEventData>()];

    public void OnPlayWeeklyEvent(WeeklyEventData chosen)
    {
        if (!Leaderboard.IsRecordCurrent)
        {
            // A run would add to the total of another week.
            Leaderboard.EnterWeeklyLeaderboard(forceRefresh: true).Forget("Reading the week");
            return;
        }
        bool canPay = Leaderboard.playerWeeklyEventData.Of(chosen).FreeEntry > 0 || PlayerDataManager.instance.lastUpdatedTicketAmt > 0;
        if (canPay) GunRackManager.instance.PickGun(new($"Choose a gun for {chosen.EventName}.", slot => Begin(slot.build!)));
        else UIManager.instance.ShowInsufficientTicket();

        void Begin(GunSlotData gun) => StartRun(chosen, gun).Forget("Beginning a run");
    }

    internal void UpdateScoreFromSession(int addScore)
    {
        if (run is not { } ended) return;
        EventJustPlayed = true;
        if (Clock.UtcNow < ended.WeekEnd) Leaderboard.UpdatePlayerScore(ended.Event, addScore, ended.Entry);
        else UIManager.instance.ToggleSimplePopupUI("The week ended during this run, so it doesn't count");
    }

    /// <summary>The unclaimed medals of all ended weeks; null if the request failed.</summary>
    public async Task<int?> GetPlayerUnclaimedRewards()
    {
        CloudResult answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(
            WeeklyLeaderboard.isTest ? FunctionNames.WeeklyEventEndsTest : FunctionNames.WeeklyEventEnds);
        return answer.Succeeded ? answer.Number(nameof(WeeklyLeaderboardEntryData.PlayerUnclaimedRewards)) : null;
    }

    /// <summary>Shows what the player's own run has changed. Without one, the rank is only remembered.</summary>
    public void UpdateLeaderboardChanges(int rank, int score)
    {
        RankChange(EventJustPlayed && rank > 0 ? (playerPreviousRank is > 0 and { } before ? before - rank : rank) : 0);
        if (EventJustPlayed && score != playerPreviousScore) ScoreChange();
        UpdatePlayerPreviousRankData(rank, score);
    }

    /// <param name="gained">Ranks; negative for a drop.</param>
    private void RankChange(int gained)
    {
        Text change = weeklyEventUIController.rankChangeText;
        change.SetActive(gained != 0);
        (change.text, change.color) = gained > 0 ? ($"+{gained}", RiseColor) : ($"{gained}", DropColor);
        if (gained > 0) WeeklyEventUIController.Pulse(weeklyEventUIController.playerEntryObj.entryRankText);
        if (gained < 0) Log.Info("Player is rank down");
    }

    private void ScoreChange() => WeeklyEventUIController.Pulse(weeklyEventUIController.playerEntryObj.entryWeeklyScoreText);

    public void UpdatePlayerPreviousRankData(int? rank, int score) => (playerPreviousRank, playerPreviousScore) = (rank, score);

    private IEnumerable<int> GetCurrentVariations() => playfabWeeklyEventData?.CurrentEventVariation is not { } variation ? []
        : variation.CurrentVariations is { Count: > 0 } several ? several : [variation.CurrentVariation];

    private void Show(bool shown)
    {
        weeklyEventUIController.ToggleCanvas(shown);
        if (!shown) { EventJustPlayed = false; return; }
        Leaderboard.EnterWeeklyLeaderboard(forceRefresh: fromEvent).Forget("Reading the week");
        fromEvent = false;
    }

    private async Task StartRun(WeeklyEventData chosen, GunSlotData gun)
    {
        if (!IsWeekRunning || !Leaderboard.IsRecordCurrent || !GetAllCurrentEventsData().Contains(chosen))
        {
            // The week ended during gun selection.
            UIManager.instance.ToggleSimplePopupUI("This week's event has ended");
            await AreaRouter.instance.Return();
            return;
        }
        ShootingRangeManager range = ShootingRangeManager.instance;
        Run started = run = new(chosen, currentEventEndDateTime!.Value);
        range.eventTimeLimit = chosen.EventTimeLimit;
        await range.OpenShootingRangeAsync((SceneId)chosen.SceneId);
        if (AreaRouter.instance.Current == GameArea.Range) await (started.Entry = DoEnterEventSuccessCallback(started, gun));
        else run = null;
    }

    /// <summary>Pays for the entry: a free entry if there is one, otherwise a ticket.</summary>
    private async Task DoEnterEventSuccessCallback(Run started, GunSlotData gun)
    {
        CloudResult answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(
            FunctionNames.EnterWeeklyEvent, new() { ["eventId"] = started.Event.EventId });
        if (!answer.Succeeded)
        {
            // Without an entry the score would not count.
            UIManager.instance.ShowTryAgain();
            if (run == started) ShootingRangeManager.instance.OnQuitShootingRange(null);
            return;
        }
        AchievementManager.instance.TriggerEvent(AchievementEventType.PlayEvent, 1);
        WeeklyLeaderboardEntryData record = Leaderboard.playerWeeklyEventData;
        (record.Of(started.Event).FreeEntry, record.Gun) = (answer.Number(nameof(IndividualEventData.FreeEntry)) ?? 0, gun);
        Leaderboard.UpdatePlayerWeeklyEventData("UpdateFreeEventTickets");
        PlayerDataManager.instance.RefreshBalances().Forget("Reading the tickets");
    }

    /// <summary>Called when the UTC date changes while the game is running.</summary>
    private void RenewFreeEntries()
    {
        Leaderboard.playerWeeklyEventData.RenewFreeEntries();
        if (Leaderboard.IsRecordCurrent) Leaderboard.UpdatePlayerWeeklyEventData("DailyFreeTickets");
        if (isWeeklyEventPageOpen) weeklyEventUIController.Redraw();
    }

    private void ForgetPlayer()
    {
        (run, fromEvent, playfabWeeklyEventData) = (null, false, null);
        UpdatePlayerPreviousRankData(null, 0);
        Timer.StopTimer();
        Leaderboard.ForgetPlayer();
        weeklyEventUIController.ResetScoresDisplay();
    }

    private static DateTime? Date(string? text) => RecordDates.Utc(text) is var date && date != DateTime.MinValue ? date : null;

    private sealed class Run(WeeklyEventData played, DateTime weekEnd)
    {
        public WeeklyEventData Event => played;
        public DateTime WeekEnd => weekEnd;
        /// <summary>The request that pays for the entry.</summary>
        public Task Entry { get; set; } = Task.CompletedTask;
    }
}
