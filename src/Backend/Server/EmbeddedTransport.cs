using System.Collections.Concurrent;
using System.Text;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

/// <summary>
/// Transport to the in-process server. Responses arrive in request order, after the latency set in <see cref="Faults"/>. The server runs on its own thread or,
/// for deterministic runs, inside <see cref="Pump"/>.
/// </summary>
public sealed class EmbeddedTransport : ITransport
{
    private static readonly TimeSpan IdlePause = TimeSpan.FromMilliseconds(50);
    private readonly EmbeddedServer server;
    private readonly Func<DateTime> utcNow;
    private readonly List<Exchange> exchanges = [];
    private readonly BlockingCollection<Exchange>? work;
    private readonly Thread? worker;

    public EmbeddedTransport(EmbeddedServer server, Func<DateTime> utcNow, bool ownThread)
    {
        this.server = server;
        this.utcNow = utcNow;
        if (!ownThread) return;
        work = [];
        worker = new Thread(Work) { Name = "Backend", IsBackground = true };
        worker.Start();
    }

    public FaultInjector Faults { get; } = new();

    public void Send(string path, string? ticket, byte[] body, Action<TransportResponse> onResponse)
    {
        var exchange = new Exchange(path, ticket, body, onResponse) { Wait = Faults.Latency, Sent = utcNow() };
        if (Faults.Any && Faults.Take(NameOf(path, body)) is { } fault)
        {
            if (fault.Kind != FaultKind.LoseResponse) exchange.Response = ResponseEnvelope.Refused(fault.Code, "Injected fault: operation refused");
            if (fault.Kind != FaultKind.Refuse) (exchange.Lost, exchange.Wait) = (true, Faults.TimeoutSeconds);
        }
        exchanges.Add(exchange);
        work?.Add(exchange);
    }

    public void Pump(double seconds)
    {
        // Snapshot the count: requests sent by a callback below complete in a later frame.
        int waiting = exchanges.Count;
        for (int i = 0; i < waiting; i++)
        {
            exchanges[i].Wait -= seconds;
            if (work is not null || exchanges[i].Response is not null) continue;
            CatchUp(exchanges[i].Sent);
            Serve(exchanges[i]);
        }
        for (int i = 0; i < waiting; i++)
        {
            Exchange exchange = exchanges[i];
            if (exchange.Lost && exchange.Wait > 0) continue; // a lost response doesn't block later ones
            if (exchange.Wait > 0 || exchange.Response is not { } answer) return;
            exchanges.RemoveAt(i--);
            waiting--;
            exchange.OnResponse(exchange.Lost ? new TransportResponse(0, Encoding.UTF8.GetBytes("the connection was lost")) : answer);
        }
    }

    /// <summary>Finishes pending requests, so that a save just before quitting is not lost.</summary>
    public void Dispose()
    {
        work?.CompleteAdding();
        worker?.Join(TimeSpan.FromSeconds(5));
        if (work is null)
            foreach (Exchange exchange in exchanges) Serve(exchange);
        server.Dispose();
    }

    private void Work()
    {
        bool behind = false;
        while (!work!.IsCompleted)
            if (work.TryTake(out Exchange? exchange, behind ? TimeSpan.Zero : IdlePause)) Serve(exchange);
            else // idle: update the simulated players
            {
                behind = CatchUp(utcNow());
                if (!behind) server.BackUpIfDue(utcNow());
            }
    }

    private void Serve(Exchange exchange)
    {
        if (exchange.Response is not null) return; // refused by an injected fault
        server.Store.BeforeCommit = Faults.BeforeCommit;
        exchange.Response = server.Handle(exchange.Sent, exchange.Path, exchange.Ticket, exchange.Body);
    }

    private bool CatchUp(DateTime now)
    {
        server.Store.BeforeCommit = null; // injected faults apply to client writes, not to the simulation
        return server.CatchUp(now);
    }

    private static string NameOf(string path, byte[] body) =>
        path == Operations.ExecuteCloudScript.Path
            ? JsonSerializer.Deserialize(body, WireJson.Default.ExecuteCloudScriptRequest)!.FunctionName
            : path[(path.LastIndexOf('/') + 1)..];

    private sealed class Exchange(string path, string? ticket, byte[] body, Action<TransportResponse> onResponse)
    {
        private volatile object? response;

        public string Path => path;
        public string? Ticket => ticket;
        public byte[] Body => body;
        public Action<TransportResponse> OnResponse => onResponse;
        public DateTime Sent { get; init; }
        public double Wait { get; set; }
        public bool Lost { get; set; }

        /// <summary>Written by the server thread, read by the main thread.</summary>
        public TransportResponse? Response
        {
            get => (TransportResponse?)response;
            set => response = value;
        }
    }
}
