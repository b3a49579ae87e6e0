using Tolerance.Backend;
using Tolerance.Backend.Wire;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>
/// Duels: the map of the day, an entry, and prizes for the wins of one event. Entries, wins and prizes are counted by the service; the
/// player's record follows it.
/// </summary>
public sealed partial class PVPEventManager : Singleton<PVPEventManager>
{
    private PVPEventData record = new();
    /// <summary>Counts the looks at the service: an answer to an earlier one comes too late.</summary>
    private int reading;

    public DuelOpponents opponents { get; } = new();
    [NotCloned] private Task seeking = Task.CompletedTask;
    /// <summary>Whom the player meets next.</summary>
    public BotPreset selectedBotPreset { get; set; } = null!;

    private static DuelTable Table => GameTables.Shipped.Duels;
    private static PVPEvent? Event => PlayFabManager.instance.currentPVPEventDetails;
    private static int Map => Math.Clamp(Event?.MapVariation ?? 0, 0, Table.PvpRangeData.Count - 1);

    /// <summary>The record belongs to an event that is over.</summary>
    private bool EventEnded => Event is { } running && record.LastEventVersion != running.CurrentVersion;

    public Task Initialize()
    {
        Roads.instance.Furnish(Area.Duels, Show);
        UIManager.instance.IndividualCanvasAspectHandling(pvpPageCanvas);
        UIManager.instance.notchedUI.Add(pvpEventSafeArea);
        BindPage();
        PlayFabManager online = PlayFabManager.instance;
        online.loginTasks.Add(LoginStep.PvpEvents, nameof(PVPEventManager), GetPlayerPVPData);
        online.LoggedOut += () => { record = new(); opponents.Forget(); };
        PlayerDataManager.instance.BalancesChanged += UpdateMedalsDisplay;
        return Task.CompletedTask;
    }

    public void OpenPVPEvent() => Roads.instance.Visit(Area.Duels).Forget("Opening the duels");
    public void ClosePVPEvent() => Roads.instance.Return().Forget("Leaving the duels");
    public bool isPageOpen => Roads.instance.Current == Area.Duels;

    private void Show(bool shown)
    {
        pvpPageCanvas.enabled = shown;
        if (!shown) { reading++; return; }
        leaderboardPanel.SetActive(false);
        selectedBotPreset = opponents.SelectRandomBotPreset();
        if (seeking.IsCompleted) seeking = Seek();
        ShowPage();
        Refresh().Forget("Reading the duels");
    }

    private async Task Refresh()
    {
        int mine = ++reading;
        bool known = await GetPlayerPVPData();
        if (mine != reading) return;
        if (!known) UIManager.instance.ShowTryAgain();
        ShowPage();
    }

    private async Task Seek()
    {
        await opponents.RequestOpponents();
        selectedBotPreset = opponents.SelectRandomBotPreset();
    }

    /// <summary>Reads the event and the player's part in it. False if something did not come; what is known stays as it was then.</summary>
    private async Task<bool> GetPlayerPVPData()
    {
        PlayFabManager online = PlayFabManager.instance;
        if (online.session is not { } login || !await online.FetchEventTitleData() || Event is not { } running) return false;
        Reply<GetUserDataResult> stored = await login.GetUserData(null, PVPEventData.Key);
        if (!stored.Succeeded || await Wins(login, StatisticNames.Duels) is not { } lifetime) return false;
        string? text = stored.Result.Data.GetValueOrDefault(PVPEventData.Key)?.Value;
        PVPEventData read = PlayFabManager.ReadRecord(text, EventJson.Default.PVPEventData) ?? PVPEventData.Begin(running.CurrentVersion);
        if (await Wins(login, StatisticNames.EventDuels, read.LastEventVersion) is not { } wins || login != online.session) return false;
        bool changed = (read.LifetimeWins, read.LastEventWins) != (lifetime, wins);
        (read.LifetimeWins, read.LastEventWins, record) = (lifetime, wins, read);
        if (EventEnded && PrizeTrack.Open(wins, record.PrizeClaimed) == 0) await EventEndsReset();
        else if (changed) await UpdatePlayerStats();
        return true;
    }

    private static async Task<int?> Wins(Session login, string board, int? version = null)
    {
        Reply<GetLeaderboardResult> around = await login.GetLeaderboardAroundPlayer(board, 1, version: version);
        return around.Succeeded ? around.Result.Leaderboard.Find(row => row.PlayFabId == login.PlayFabId)?.StatValue ?? 0 : null;
    }

    /// <summary>The last event is settled, and the running one counts from nothing.</summary>
    private Task<bool> EventEndsReset()
    {
        (record.LastEventVersion, record.LastEventWins, record.PrizeClaimed) = (Event!.CurrentVersion, 0, 0);
        return UpdatePlayerStats();
    }

    private Task<bool> UpdatePlayerStats() => PlayFabManager.instance.UpdateUserData(PVPEventData.Key, record.ToJson(), isPublic: true);

    /// <summary>Fetches every prize that is earned and open; the service knows them.</summary>
    private async Task ClaimPrize()
    {
        using IDisposable waiting = UIManager.instance.ShowWaiting();
        CloudAnswer answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.ClaimDuelPrizes);
        // A prize that was paid before its answer was lost is not open any more.
        if (!answer.Succeeded && answer.Refusal != RefusalCode.NotNow) { UIManager.instance.ShowTryAgain(); return; }
        record.PrizeClaimed = PrizeTrack.CalculatePrizeTier(record.LastEventWins);
        if (EventEnded) await EventEndsReset(); else await UpdatePlayerStats();
        await PlayerDataManager.instance.UpdateCurrencyUI();
        if (answer.Succeeded && answer.Number("Medals") is { } medals)
            ShopManager.instance.itemGainAnimation.AssignIAPItemGain(ShopItemData.Of(PAYOUT.MEDAL, medals));
        ShowPage();
    }
}
