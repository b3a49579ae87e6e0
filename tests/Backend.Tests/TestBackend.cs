using Tolerance.Backend.Server;

namespace Tolerance.Backend.Tests;

/// <summary>
/// A fresh embedded backend with a manual clock. Awaiting code resumes on the caller's thread, as in the game: on another it would race with the clients.
/// </summary>
public sealed class TestBackend : SynchronizationContext, IDisposable
{
    private readonly List<BackendClient> clients = [];
    private readonly Queue<(SendOrPostCallback Run, object? State)> resumed = [];

    public TestBackend() => Backend = Start();

    public string Folder { get; } = Directory.CreateTempSubdirectory("tolerance-").FullName;
    public DateTime UtcNow { get; set; } = new(2026, 3, 4, 12, 0, 0, DateTimeKind.Utc);
    public EmbeddedBackend Backend { get; }
    public BackendClient Client
    {
        get
        {
            SetSynchronizationContext(this); // here, since the test runner sets its own after the constructor
            return Backend.Client;
        }
    }
    public FaultInjector Faults => Backend.Faults;

    /// <summary>Starts another backend on the same folder, like a second game process.</summary>
    public EmbeddedBackend Start()
    {
        var backend = new EmbeddedBackend(Folder, () => UtcNow, seed: 1);
        clients.Add(backend.Client);
        return backend;
    }

    public Session LogIn(string customId = "device-1") => Get(Client.LoginWithCustomID(customId, createAccount: true)).Result!;

    /// <summary>Pumps the clients until the task completes.</summary>
    public T Get<T>(Task<T> task)
    {
        for (int frames = 0; frames < 60 * 60 && !task.IsCompleted; frames++)
        {
            foreach (BackendClient client in clients) client.Pump(1 / 60.0);
            while (resumed.TryDequeue(out var next)) next.Run(next.State);
        }
        Assert.True(task.IsCompleted, "No answer came");
        return task.GetAwaiter().GetResult();
    }

    public override void Post(SendOrPostCallback run, object? state) => resumed.Enqueue((run, state));

    public void Dispose()
    {
        foreach (BackendClient client in clients) client.Dispose();
        Directory.Delete(Folder, recursive: true);
    }
}
