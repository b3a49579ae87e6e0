using Tolerance.Backend.Server;

namespace Tolerance.Backend.Tests;

/// <summary>A fresh embedded backend with a manual clock.</summary>
public sealed class TestBackend : IDisposable
{
    private readonly List<BackendClient> clients = [];

    public TestBackend() => Backend = Start();

    public string Folder { get; } = Directory.CreateTempSubdirectory("tolerance-").FullName;
    public DateTime UtcNow { get; set; } = new(2026, 3, 4, 12, 0, 0, DateTimeKind.Utc);
    public EmbeddedBackend Backend { get; }
    public BackendClient Client => Backend.Client;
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
        bool answered = SpinWait.SpinUntil(() =>
        {
            foreach (BackendClient client in clients) client.Pump(1 / 60.0);
            return task.IsCompleted;
        }, TimeSpan.FromSeconds(20));
        Assert.True(answered, "No answer came");
        return task.GetAwaiter().GetResult();
    }

    public void Dispose()
    {
        foreach (BackendClient client in clients) client.Dispose();
        Directory.Delete(Folder, recursive: true);
    }
}
