using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;

namespace Tolerance.Backend;

/// <summary>The game's own service, run in the process on a folder of the player's machine: nothing to install, nothing to sign up for.</summary>
public sealed class EmbeddedBackend
{
    public const string TitleId = "TLRNC";
    private readonly EmbeddedServer server;
    private readonly EmbeddedTransport transport;

    /// <param name="utcNow">The clock that the service lives by.</param>
    /// <param name="seed">Fixes all chance, and lets the service work in step with the frames, for runs that must repeat.</param>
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

    /// <summary>The client that speaks to this service. Disposing it ends the service.</summary>
    public BackendClient Client { get; }

    /// <summary>Makes operations fail, late or never answered.</summary>
    public Faults Faults => transport.Faults;

    /// <summary>Where sign-ins of the local test identities come from.</summary>
    public PlatformSignIns SignIns { get; }

    /// <summary>Told of faults inside the service, on the service's own thread.</summary>
    public Action<string> Report { set => server.Report = value; }

    /// <summary>What the player should know about the saved data, if anything: see <see cref="Store.Notice"/>.</summary>
    public string? Notice { get; }
}
