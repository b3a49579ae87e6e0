using Tolerance.Backend;
using Tolerance.Backend.Server;
using Tolerance.Engine.UI;

namespace Tolerance.Game.Online;

/// <summary>
/// The game's facade for the online service. This file holds the shared state; the rest is split by subject: login
/// (Login, LoginData, Session), the economy (CloudFunctions, Grants, Economy, Crates), the player's records, and account linking.
/// <para>
/// Other managers plug in without being referenced here: they add to <see cref="loginTasks"/>, read what the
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

    /// <summary>A one-time message for the player: the saved data was damaged or can't be written.</summary>
    internal string? storeNotice;
    /// <summary>The save folder can't be written, so all progress ends with this run.</summary>
    public bool savesNothing { get; internal set; }
    /// <summary>The platform sign-ins are local test identities, which open accounts on this machine only.</summary>
    public bool hasTestSignIns => GooglePlayGamesManager.instance.platform is LocalTestPlatforms;
    /// <summary>Debug overlay for the service.</summary>
    public Canvas? playfabCanvas;
    /// <summary>Fault injection; null unless the service is embedded.</summary>
    public FaultInjector? faults { get; internal set; }

    /// <summary>Requests and saves that the service has not confirmed yet.</summary>
    public Outbox outbox => field ??= new(this);

    /// <summary>Tasks run after the sign-in.</summary>
    public readonly LoginTasks loginTasks = new();

    /// <summary>Raised after each sign-in, before any data is loaded.</summary>
    public event Action? SignedIn;
    /// <summary>Raised when the player's data is loaded, just before the menu opens: focus handling and music may start.</summary>
    public event Action? LoginSettled;
    /// <summary>Listeners must clear all player state.</summary>
    public event Action? LoggedOut;
    /// <summary>Raised when a logout has deleted the preferences: listeners must return to their defaults.</summary>
    public event Action? PreferencesCleared;

    /// <summary>The current session, or null.</summary>
    public Session? session { get; private set; }
    /// <summary>The current account's sign-in platform; null for a guest.</summary>
    public Platform? loginPlatform { get; private set; }
    public string playerPlayFabID => session?.PlayFabId ?? "";
    public bool isClientLoggedIn => session is { HasExpired: false };

    /// <summary>Connects the manager to a service. Call once, before <see cref="Initialize"/>.</summary>
    public void Connect(BackendClient client, IDevice device, OnlineSettings? settings = null)
    {
        this.client = client;
        this.device = device;
        this.settings = settings ?? this.settings;
    }

    protected override void Created()
    {
        gameStarted = Clock.UtcNow - Screen.windowAge;
        CreateLoginTaskList();
    }

    /// <summary>Adds this manager's login tasks; other managers add their own.</summary>
    private void CreateLoginTaskList()
    {
        loginTasks.Add(LoginStep.GameVersion, nameof(CheckGameVersionAndGetMedalSeasonInfo), () => CheckGameVersionAndGetMedalSeasonInfo(attempt!));
        loginTasks.Add(LoginStep.UserData, nameof(RunUserDataTasks), () => RunUserDataTasks(attempt!));
        loginTasks.Add(LoginStep.Statistics, nameof(GetPlayerStatsTask), () => GetPlayerStatsTask(attempt!));
        loginTasks.Add(LoginStep.RackCatalog, nameof(GetRackCatalogTask), GetRackCatalogTask);
        loginTasks.Add(LoginStep.Inventory, nameof(UpdatePlayerCurrencyAndInventoryTask), () => UpdatePlayerCurrencyAndInventoryTask(attempt!));
        loginTasks.Add(LoginStep.EventTitleData, nameof(FetchEventTitleData), FetchEventTitleData);
    }

    /// <summary>Toggles the overlay; closing it reloads the inventory.</summary>
    public void ToggleCanvas()
    {
        if (!playfabCanvas.IsAlive()) return;
        playfabCanvas.enabled = !playfabCanvas.enabled;
        if (!playfabCanvas.enabled) PlayerDataManager.instance.UpdatePlayerInventory().Forget("Reading the inventory");
    }

    /// <summary>A save just before quitting is not lost: what still waits is sent, and disposing finishes the requests.</summary>
    protected override void Ended()
    {
        if (session is { } login)
        {
            foreach (CoalescingWriter<string?> save in recordSaves.Values) save.Flush(login);
            foreach (CoalescingWriter<(int Total, int? Version)> post in scorePosts.Values) post.Flush(login);
        }
        client?.Dispose();
    }

    protected override void Update()
    {
        client?.Pump(Time.unscaledDeltaTime);
        WatchNetwork();
        WatchDay();
    }
}
