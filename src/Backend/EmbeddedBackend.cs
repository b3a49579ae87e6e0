using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;

namespace Tolerance.Backend;

/// <summary>Runs the online service in-process on a local folder, so the game needs no server or sign-up.</summary>
public sealed class EmbeddedBackend
{
    public const string TitleId = "TLRNC";
    private readonly EmbeddedServer server;
    private readonly EmbeddedTransport transport;

    /// <param name="utcNow">The service's clock.</param>
    /// <param name="seed">For deterministic runs: seeds the random generator and runs the service on the main thread.</param>
    /// <param name="inMemory">Reads the folder once and writes nothing to it.</param>
    public EmbeddedBackend(string folder, Func<DateTime> utcNow, int? seed = null, bool inMemory = false)
    {
        Title title = GameTitle.Create(GameTables.Shipped);
        Store store = inMemory ? Store.OpenInMemory(folder, title, utcNow()) : Store.Open(folder, title, utcNow());
        Notice = store.Notice;
        SignIns = new PlatformSignIns();
        server = new EmbeddedServer(store, TitleId, seed is { } fixedSeed ? new Random(fixedSeed) : new Random(), SignIns);
        transport = new EmbeddedTransport(server, utcNow, ownThread: seed is null);
        Client = new BackendClient(transport, TitleId);
        title.Data[TitleKeys.MaintenanceStatus] = _ => TitleData.Maintenance(Faults.Maintenance);
    }

    /// <summary>The client connected to this service. Disposing it shuts the service down.</summary>
    public BackendClient Client { get; }

    /// <summary>Injects errors, latency and lost messages.</summary>
    public FaultInjector Faults => transport.Faults;

    /// <summary>Issues auth codes for the local test identities.</summary>
    public PlatformSignIns SignIns { get; }

    /// <summary>Receives internal service errors, on the service's thread.</summary>
    public Action<string> LogError { set => server.LogError = value; }

    /// <summary>A message for the player about the saved data, or null: see <see cref="Store.Notice"/>.</summary>
    public string? Notice { get; }

    /// <summary>Deletes all accounts and service data in a folder that no running game uses. False if there are none.</summary>
    public static bool DeleteAccounts(string folder, DateTime utcNow)
    {
        if (!File.Exists(Path.Combine(folder, Store.FileName))) return false;
        using Store store = Store.Open(folder, GameTitle.Create(GameTables.Shipped), utcNow);
        store.Clear(utcNow);
        return true;
    }
}
