using Tolerance.Backend;
using Tolerance.Backend.Wire;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>
/// The PVP event: a daily map, entries, and prizes for the wins within one event. The backend is authoritative for entries, wins and prizes; the player's
/// record mirrors it.
/// </summary>
public sealed partial class PVPEventManager : Singleton<PVPEventManager>
{
    private const string FreeFirstPVP = "FreeFirstPVP";
    private const int FirstFreeEntries = 2;

    /// <summary>Incremented by each refresh, so that stale responses are ignored.</summary>
    private int refreshId;
    /// <summary>The weekly event fetches the same title data; only a failure of our own request is reported.</summary>
    private bool isReadingEvent;
    /// <summary>Dismissing the error popup will close the page.</summary>
    private bool hasFatalError;

    public PVPEventData pvpEventData { get; private set; } = new();
    public int playerLifetimeWins { get; private set; }
    /// <summary>0-based rank on the lifetime wins leaderboard; null without a win.</summary>
    public int? playerCurrentPosition { get; private set; }
    public bool isPageOpen => AreaRouter.instance.Current == GameArea.Duels;

    private static DuelTable Table => GameTables.Shipped.Duels;
    private static PVPEvent? Event => PlayFabManager.instance.currentPVPEventDetails;
    private static int Map => Math.Clamp(Event?.MapVariation ?? 0, 0, Table.PvpRangeData.Count - 1);

    /// <summary>The record belongs to an event that is over.</summary>
    private bool EventEnded => Event is { } running && pvpEventData.LastEventVersion != running.CurrentVersion;
    private int totalPrizeToClaim => PrizeTrack.UnclaimedMedals(pvpEventData.LastEventWins, pvpEventData.PrizeClaimed);

    protected override void Created() => PlayFabManager.instance.loginTasks.Add(LoginStep.PvpEvents, nameof(PVPEventManager), Initialize);

    /// <summary>Reads the player's record at each login.</summary>
    public Task Initialize() => GetPlayerPVPData();

    protected override void Start()
    {
        AreaRouter.instance.Register(GameArea.Duels, Show);
        UIManager.instance.IndividualCanvasAspectHandling(pvpPageCanvas);
        UIManager.instance.IndividualCanvasAspectHandling(infoCanvas);
        UIManager.instance.notchedUI.Add(pvpEventSafeArea);
        BindPage();
        pvpLeaderboard.Initialize();
        PlayFabManager online = PlayFabManager.instance;
        online.LoggedOut += ForgetPlayer;
        online.EventsMissing += error => { if (isReadingEvent) OnError(error, isFatal: true); };
        PlayerDataManager.instance.BalancesChanged += UpdateMedalsDisplay;
    }

    public void OpenPVPEvent() => AreaRouter.instance.Visit(GameArea.Duels).Forget("Opening the PVP page");
    public void ClosePVPEvent() => AreaRouter.instance.Return().Forget("Leaving the PVP page");

    /// <summary>Shows a failed request. After a fatal one the page would show stale numbers, so the popup closes it.</summary>
    public void OnError(BackendError error, bool isFatal)
    {
        Log.Warning("[PVP] " + error.Report());
        // A late response must not interrupt gun selection or a duel.
        if (AreaRouter.instance.Current is not (GameArea.Duels or GameArea.Menu) || AreaRouter.instance.IsTransitioning) return;
        hasFatalError |= isFatal;
        UIManager.instance.ShowPopup(new()
        {
            popUpHeader = "Error : " + error.Name, popupDesc = "Please try again.", okButtonType = true, popupOkButtonString = "OK",
            popupOkButtonCallback = () =>
            {
                if (!hasFatalError || !isPageOpen) return;
                ShopManager.instance.CloseShop(returning: false);
                ClosePVPEvent();
            },
        });
    }

    /// <summary>Fetches the player's lifetime wins and rank. False if the request failed.</summary>
    public async Task<bool> GetLifetimeWins(Session login)
    {
        if (await ReadOwnRow(login, StatisticNames.Duels) is not { } own) return false;
        (playerLifetimeWins, playerCurrentPosition) = (own.StatValue, own.StatValue > 0 ? own.Position : null);
        return true;
    }

    private void Show(bool shown)
    {
        pvpPageCanvas.enabled = shown;
        hasFatalError = false;
        moreInfoPanel.SetActive(false);
        gunViewer.CloseInspectGun();
        pvpLeaderboard.CloseLeaderboard();
        if (!shown) { refreshId++; return; }
        SelectRandomBotPreset();
        ShowPage();
        Open().Forget("Refreshing the PVP page");

        async Task Open()
        {
            await Refresh();
            if (isPageOpen && !isReturning) pvpLeaderboard.RequestOpponents();
            isReturning = false;
        }
    }

    private async Task Refresh()
    {
        int id = ++refreshId;
        // No spinner: the outbox banner already shows that a win is pending.
        await reportingWin;
        if (id != refreshId) return;
        await LoadingCover.Until(Read());

        async Task Read()
        {
            bool fetched = await GetPlayerPVPData();
            if (id != refreshId) return;
            ShowPage();
            if (fetched) await GetFreePVPEntries();
        }
    }

    /// <summary>Fetches the event and the player's record. False if a request failed, in which case the cached record is kept.</summary>
    private async Task<bool> GetPlayerPVPData()
    {
        if (PlayFabManager.instance.session is not { } login || await GetPVPEventDetails() is not { } running) return false;
        if (await GetPlayerStats(login, running) is not { } read || !await GetLifetimeWins(login)) return false;
        string stored = read.ToJson();
        // The clock was set back: the stored event has no leaderboard yet.
        if (read.LastEventVersion > running.CurrentVersion) EventEndsReset(read, running);
        if (!await ReadEventWins()) return false;
        if (read.LastEventVersion != running.CurrentVersion && PrizeTrack.UnclaimedMedals(read.LastEventWins, read.PrizeClaimed) == 0)
        {
            // The previous event has nothing left to claim.
            EventEndsReset(read, running);
            if (!await ReadEventWins()) return false;
        }
        (read.LifetimeWins, pvpEventData) = (playerLifetimeWins, read);
        if (read.ToJson() != stored || !PlayFabManager.instance.playerData.ContainsKey(PVPEventData.Key)) UpdatePlayerStats();
        return true;

        async Task<bool> ReadEventWins()
        {
            if (await ReadOwnRow(login, StatisticNames.EventDuels, read.LastEventVersion) is not { } own) return false;
            read.LastEventWins = own.StatValue;
            return true;
        }
    }

    /// <summary>Moves a record on to the running event.</summary>
    private static void EventEndsReset(PVPEventData record, PVPEvent running) =>
        (record.LastEventVersion, record.PrizeClaimed) = (running.CurrentVersion, 0);

    private async Task<PVPEvent?> GetPVPEventDetails()
    {
        isReadingEvent = true;
        bool answered = await PlayFabManager.instance.FetchEventTitleData();
        isReadingEvent = false;
        return answered ? Event : null;
    }

    /// <summary>Fetches the player's record, or starts one. In place of a corrupt one the last known is kept; null if the request failed.</summary>
    private async Task<PVPEventData?> GetPlayerStats(Session login, PVPEvent running)
    {
        Reply<GetUserDataResult> reply = await login.GetUserData(null, PVPEventData.Key);
        if (!reply.Succeeded)
        {
            OnError(reply.Error, isFatal: true);
            return null;
        }
        string? text = PlayFabManager.instance.UnsavedRecord(PVPEventData.Key) ?? reply.Result.Data.GetValueOrDefault(PVPEventData.Key)?.Value;
        if (text is null) return PVPEventData.Begin(running.CurrentVersion);
        if (PlayFabManager.ReadRecord(text, EventJson.Default.PVPEventData, "[PVP] Exception while parsing JSON: ") is { } stored) return stored;
        Log.Error("[PVP] Raw JSON: " + text);
        return pvpEventData;
    }

    /// <summary>The player's leaderboard row: empty if there is none, null if the request failed.</summary>
    private async Task<PlayerLeaderboardEntry?> ReadOwnRow(Session login, string board, int? version = null)
    {
        Reply<GetLeaderboardResult> around = await login.GetLeaderboardAroundPlayer(board, 1, version: version);
        if (login != PlayFabManager.instance.session) return null;
        if (around.Succeeded) return around.Result.Leaderboard.Find(row => row.PlayFabId == login.PlayFabId) ?? new();
        OnError(around.Error, isFatal: false);
        return null;
    }

    /// <summary>Fetches the free entries and clamps them to the valid range.</summary>
    private static async Task GetFreePVPEntries()
    {
        PlayerDataManager wallet = PlayerDataManager.instance;
        if (!await wallet.UpdateCurrencyUI()) return;
        if (wallet.lastUpdatedFreePVPEntryAmt < 0 && !Preferences.HasKey(FreeFirstPVP) && await wallet.AddPlayerPE(FirstFreeEntries))
        {
            Preferences.SetInt(FreeFirstPVP, 1);
            Preferences.Save();
        }
        await wallet.MinusPlayerPE(wallet.lastUpdatedFreePVPEntryAmt - Table.FreeEntryMaxCount);
    }

    private void UpdatePlayerStats() =>
        PlayFabManager.instance.SaveRecord(PVPEventData.Key, pvpEventData.ToJson(), isPublic: true).Forget("Saving the duel record");

    /// <summary>Claims all earned prizes; the backend works out which.</summary>
    private async Task ClaimPrize()
    {
        CloudResult answer;
        using (UIManager.instance.ShowWaiting())
        {
            answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.ClaimDuelPrizes);
            // NotNow means that the prizes were already paid.
            if (!answer.Succeeded && answer.Refusal != RefusalCode.NotNow) { UIManager.instance.ShowTryAgain(); return; }
            pvpEventData.PrizeClaimed = PrizeTrack.CalculatePrizeTier(pvpEventData.LastEventWins);
            UpdatePlayerStats();
            await PlayerDataManager.instance.RefreshBalances();
        }
        if (answer.Succeeded && answer.Number("Medals") is { } medals)
            ShopManager.instance.itemGainAnimation.AssignIAPItemGain(ShopItemData.Of(PAYOUT.MEDAL, medals));
        if (isPageOpen) ShowPage();
    }

    /// <summary>Claims the prizes of an ended event. With nothing left to claim, the record moves on to the running one.</summary>
    private async Task EventEndsClaimPrize()
    {
        await ClaimPrize();
        if (await GetPlayerPVPData() && isPageOpen) ShowPage();
    }

    /// <summary>Clears the player's state on logout.</summary>
    private void ForgetPlayer()
    {
        ShootingRangeManager.instance.fpsController.PVPEventToggle(false);
        (pvpEventData, playerLifetimeWins, playerCurrentPosition, pvpEventActive, isReadingEvent) = (new(), 0, null, false, false);
        entering = reportingWin = Task.CompletedTask;
        pvpBotData.botPresets.Clear();
    }
}
