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

    private bool fromEvent;
    /// <summary>No run has been started since the game began, so a changed rank is no news.</summary>
    private bool firstLoad = true;

    /// <summary>The rank and score that a refresh brought, and those last shown; 0 for unranked.</summary>
    public int playerPreviousRank, playerNewRank, playerPreviousScore, playerNewScore;
    /// <summary>Set when an own run has changed them.</summary>
    public bool rankChange, scoreChange;

    /// <summary>The week's title data, fetched together with the player's record.</summary>
    public WeeklyEventTitleData? playfabWeeklyEventData { get; set; }
    public DateTime? currentEventStartDateTime => Date(playfabWeeklyEventData?.StartDateTime);
    public DateTime? currentEventEndDateTime => Date(playfabWeeklyEventData?.EndDateTime);
    /// <summary>The event whose details are open.</summary>
    public WeeklyEventData? currentEventData { get; private set; }
    /// <summary>The run being played, until the player returns to the page.</summary>
    public WeeklyRun? currentRun { get; private set; }
    public bool EventActive => currentRun is not null;
    /// <summary>True from the end of a run until the page is left.</summary>
    public bool EventJustPlayed { get; private set; }
    public bool isWeeklyEventPageOpen => AreaRouter.instance.Current == GameArea.WeeklyEvent;
    public static IReadOnlyList<WeeklyEventData> events => GameTables.Shipped.WeeklyEvents.Events;

    private static WeeklyLeaderboard Leaderboard => WeeklyLeaderboard.instance;
    private static WeeklyEventTimerControl Timer => WeeklyEventTimerControl.instance;
    private static bool IsWeekRunning => Clock.UtcNow < Timer.currentTimerTargetDateTime && !Timer.IsWithinMaintenanceWindow();

    protected override void Created() => PlayFabManager.instance.loginTasks.Add(LoginStep.WeeklyEvents, nameof(WeeklyEventManager), Initialize);

    /// <summary>Reads the player's week at each login.</summary>
    public Task Initialize() => Leaderboard.ValidateWeeklyEventTitleData();

    protected override void Start()
    {
        AreaRouter.instance.Register(GameArea.WeeklyEvent, Show);
        weeklyEventUIController.Initialize(this);
        Leaderboard.Initialize();
        ShootingRangeManager.instance.EventScored += points =>
        {
            EventJustPlayed = EventActive;
            Leaderboard.UpdateScoreFromSession(points);
        };
        PlayFabManager online = PlayFabManager.instance;
        online.LoggedOut += ForgetPlayer;
        online.NewDay += RenewFreeEntries;
    }

    public void OpenWeeklyEventPage() => AreaRouter.instance.Visit(GameArea.WeeklyEvent).Forget("Opening the weekly event");
    public void CloseWeeklyEventPage() => AreaRouter.instance.Return().Forget("Leaving the weekly event");
    public static void OnGoToMedalShop() => ShopManager.instance.OpenShop(ShopTab.Medals);

    /// <summary>Returns to the page and refreshes it with the run's result.</summary>
    public Task<bool> ReturnFromRun()
    {
        (currentRun, fromEvent) = (null, true);
        return AreaRouter.instance.Go(GameArea.WeeklyEvent);
    }

    public List<WeeklyEventData> GetAllCurrentEventsData() => [.. GetCurrentVariations().Select(events.ElementAtOrDefault).OfType<WeeklyEventData>()];

    /// <summary>Opens an event's details, or with null the list of events.</summary>
    public void UpdateCurrentEventData(WeeklyEventData? chosen)
    {
        currentEventData = chosen;
        weeklyEventUIController.Redraw();
    }

    public void OnPlayWeeklyEvent(WeeklyEventData chosen)
    {
        if (!Leaderboard.IsRecordCurrent)
        {
            // A run would add to the total of another week.
            Leaderboard.forceRefresh = true;
            Leaderboard.EnterWeeklyLeaderboard().Forget("Reading the week");
            return;
        }
        firstLoad = false;
        bool canPay = Leaderboard.playerWeeklyEventData.Of(chosen).FreeEntry > 0 || PlayerDataManager.instance.lastUpdatedTicketAmt > 0;
        if (canPay) GunRackManager.instance.PickGun(new($"Choose a fast gun for {chosen.EventName}.", slot => Begin(slot.build!)));
        else UIManager.instance.ShowInsufficientTicket();

        void Begin(GunSlotData gun) => StartRun(chosen, gun).Forget("Beginning a run");
    }

    /// <summary>The unclaimed medals of all ended weeks; null if the request failed.</summary>
    public async Task<int?> GetPlayerUnclaimedRewards()
    {
        CloudResult answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(
            WeeklyLeaderboard.isTest ? FunctionNames.WeeklyEventEndsTest : FunctionNames.WeeklyEventEnds);
        return answer.Succeeded ? answer.Number(nameof(WeeklyLeaderboardEntryData.PlayerUnclaimedRewards)) : null;
    }

    /// <summary>Takes a refreshed rank and score into the record, and shows what the player's own run has changed.</summary>
    public void UpdateLeaderboardChanges()
    {
        WeeklyLeaderboardEntryData record = Leaderboard.playerWeeklyEventData;
        (record.PlayerRank, record.PlayerTotalScore) = (playerNewRank, playerNewScore);
        Leaderboard.UpdatePlayerWeeklyEventData("UpdateLeaderboardChanges");
        RankChange();
        ScoreChange();
    }

    private void RankChange()
    {
        Text change = weeklyEventUIController.rankChangeText;
        change.SetActive(false);
        // A first rank counts as a rise by all of it.
        int gained = playerPreviousRank == 0 ? playerNewRank : playerPreviousRank - playerNewRank;
        playerPreviousRank = playerNewRank;
        if (firstLoad || !rankChange || gained == 0 || playerNewRank == 0) return;
        change.SetActive(true);
        (change.text, change.color) = gained > 0 ? ($"+{gained}", RiseColor) : ($"{gained}", DropColor);
        weeklyEventUIController.ScrollToTop();
        if (gained > 0) WeeklyEventUIController.Pulse(weeklyEventUIController.playerEntryObj.entryRankText);
        else Log.Info("Player is rank down");
    }

    private void ScoreChange()
    {
        if (!scoreChange) return;
        playerPreviousScore = playerNewScore;
        WeeklyEventUIController.Pulse(weeklyEventUIController.playerEntryObj.entryWeeklyScoreText);
    }

    public void UpdatePlayerPreviousRankData(int rank, int score) => (playerPreviousRank, playerPreviousScore) = (rank, score);
    public void UpdatePlayerNewRankData(int rank, int score) => (playerNewRank, playerNewScore, rankChange, scoreChange) = (rank, score, false, false);

    private IEnumerable<int> GetCurrentVariations() => playfabWeeklyEventData?.CurrentEventVariation is not { } variation ? []
        : variation.CurrentVariations is { Count: > 0 } several ? several : [variation.CurrentVariation];

    private void Show(bool shown)
    {
        if (shown)
        {
            Leaderboard.forceRefresh = fromEvent;
            Leaderboard.EnterWeeklyLeaderboard().Forget("Reading the week");
            fromEvent = false;
        }
        else
        {
            (EventJustPlayed, rankChange) = (false, false);
            weeklyEventUIController.rankChangeText.SetActive(false);
        }
        weeklyEventUIController.ToggleCanvas(shown);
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
        AudioManager.instance.PlayRangeButton();
        ShootingRangeManager range = ShootingRangeManager.instance;
        WeeklyRun started = currentRun = new(chosen, currentEventEndDateTime!.Value);
        range.eventTimeLimit = chosen.EventTimeLimit;
        await range.OpenShootingRangeAsync((SceneId)chosen.SceneId);
        if (AreaRouter.instance.Current == GameArea.Range) await (started.Entry = DoEnterEventSuccessCallback(started, gun));
        else currentRun = null;
    }

    /// <summary>Pays for the entry: a free entry if there is one, otherwise a ticket.</summary>
    private async Task DoEnterEventSuccessCallback(WeeklyRun started, GunSlotData gun)
    {
        CloudResult answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(
            FunctionNames.EnterWeeklyEvent, new() { ["eventId"] = started.Event.EventId });
        if (!answer.Succeeded)
        {
            // Without an entry the score would not count.
            UIManager.instance.ShowTryAgain();
            if (currentRun == started) ShootingRangeManager.instance.OnQuitShootingRange(null);
            return;
        }
        AchievementManager.instance.TriggerEvent(AchievementEventType.PlayEvent, 1);
        Leaderboard.StoreGunData(gun);
        UpdateFreeEventTickets(started.Event, answer.Number(nameof(IndividualEventData.FreeEntry)) ?? 0);
        PlayerDataManager.instance.RefreshBalances().Forget("Reading the tickets");
    }

    /// <param name="left">The free entries that the backend still grants today.</param>
    private static void UpdateFreeEventTickets(WeeklyEventData entered, int left)
    {
        Leaderboard.playerWeeklyEventData.Of(entered).FreeEntry = left;
        Leaderboard.UpdatePlayerWeeklyEventData(nameof(UpdateFreeEventTickets));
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
        (currentRun, fromEvent, firstLoad, playfabWeeklyEventData) = (null, false, true, null);
        UpdatePlayerPreviousRankData(0, 0);
        UpdatePlayerNewRankData(0, 0);
        Timer.StopTimer();
        Leaderboard.ForgetPlayer();
        weeklyEventUIController.ResetScoresDisplay();
    }

    private static DateTime? Date(string? text) => RecordDates.Utc(text) is var date && date != DateTime.MinValue ? date : null;
}

/// <summary>A run of a weekly event.</summary>
public sealed class WeeklyRun(WeeklyEventData played, DateTime weekEnd)
{
    public WeeklyEventData Event => played;
    public DateTime WeekEnd => weekEnd;
    /// <summary>The request that pays for the entry.</summary>
    public Task Entry { get; set; } = Task.CompletedTask;
}
