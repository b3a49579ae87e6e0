using Tolerance.Backend;
using Tolerance.Backend.Server;

namespace Tolerance.Game.Online;

/// <summary>
/// The game's one client of its online service. This file holds what it is made of; its duties have a file each: the login
/// (Login, LoginData, Session), the economy (CloudFunctions, Grants, Economy, Crates), the player's records, and account linking.
/// <para>
/// Other managers take part without being known here: they add their share of the login to <see cref="loginTasks"/>, read what the
/// login has fetched, and listen to the events.
/// </para>
/// </summary>
public sealed partial class PlayFabManager : Singleton<PlayFabManager>
{
    private sealed class NoScreen : IOnlineScreen;

    public BackendClient client = null!;
    public IDevice device = null!;
    public OnlineSettings settings = new();
    public IOnlineScreen screen = new NoScreen();

    /// <summary>Something about the saved data that the player must know, once: it was damaged and a new store was started.</summary>
    internal string? storeNotice;
    /// <summary>The platform sign-ins are local test identities, which open accounts on this machine only.</summary>
    public bool hasTestSignIns => GooglePlayGamesManager.instance.platform is LocalTestPlatforms;
    /// <summary>Trouble on demand, where the service runs inside the game.</summary>
    public Faults? faults { get; internal set; }

    /// <summary>Requests and saves that the service has not confirmed yet.</summary>
    public Outbox outbox => field ??= new(this);

    /// <summary>What logins do after the sign-in.</summary>
    public readonly LoginTasks loginTasks = new();

    /// <summary>The player's data is in place and the menu is about to open: focus handling and music may begin.</summary>
    public event Action? LoginSettled;
    /// <summary>The session has lapsed and a new login begins: whatever the player is in the middle of has to end.</summary>
    public event Action? SessionLapsed;
    /// <summary>Forget everything about the player.</summary>
    public event Action? LoggedOut;

    /// <summary>The login now in force, or none.</summary>
    public Session? session { get; private set; }
    /// <summary>The platform whose identity opens the running account; null for a guest.</summary>
    public Platform? loginPlatform { get; private set; }
    public string playerPlayFabID => session?.PlayFabId ?? "";
    public bool isClientLoggedIn => session is { HasLapsed: false };

    /// <summary>Connects the manager to a service. To be called once, before <see cref="Initialize"/>.</summary>
    public void Connect(BackendClient client, IDevice device, OnlineSettings? settings = null)
    {
        this.client = client;
        this.device = device;
        this.settings = settings ?? this.settings;
    }

    protected override void Created()
    {
        gameStarted = Clock.UtcNow;
        CreateLoginTaskList();
    }

    /// <summary>This manager's own share of the login; other managers add theirs.</summary>
    private void CreateLoginTaskList()
    {
        loginTasks.Add(LoginStep.GameVersion, nameof(CheckGameVersionAndGetMedalSeasonInfo), () => CheckGameVersionAndGetMedalSeasonInfo(road!));
        loginTasks.Add(LoginStep.UserData, nameof(RunUserDataTasks), () => RunUserDataTasks(road!));
        loginTasks.Add(LoginStep.Statistics, nameof(GetPlayerStatsTask), () => GetPlayerStatsTask(road!));
        loginTasks.Add(LoginStep.RackCatalog, nameof(GetRackCatalogTask), GetRackCatalogTask);
        loginTasks.Add(LoginStep.Inventory, nameof(UpdatePlayerCurrencyAndInventoryTask), () => UpdatePlayerCurrencyAndInventoryTask(road!));
        loginTasks.Add(LoginStep.EventTitleData, nameof(FetchEventTitleData), FetchEventTitleData);
    }

    /// <summary>The client finishes what was sent, so that a save just before the end is kept.</summary>
    protected override void Ended() => client?.Dispose();

    protected override void Update()
    {
        client?.Pump(Time.unscaledDeltaTime);
        WatchNetwork();
        WatchDay();
    }
}
