using System.Reflection;
using Tolerance.Backend;
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;
using Tolerance.Engine;
using Tolerance.Game.Online;

namespace Tolerance.Game.Tests.Online;

/// <summary>Runs the game's online managers headless against their own embedded backend.</summary>
public sealed class OnlineGame : IDisposable
{
    public string Folder { get; } = Directory.CreateTempSubdirectory("tolerance-").FullName;
    private EmbeddedBackend backend = null!;

    public OnlineGame() => StartProgram(new DateTime(2026, 3, 4, 12, 0, 0, DateTimeKind.Utc));

    /// <summary>Starts on a copy of what another game has saved.</summary>
    public OnlineGame(string saved, DateTime now)
    {
        Copy(saved, Folder);
        StartProgram(now);
    }

    public static void Copy(string from, string to)
    {
        foreach (string file in Directory.GetFiles(from)) File.Copy(file, Path.Combine(to, Path.GetFileName(file)));
    }

    public HeadlessGame Game { get; private set; } = null!;
    public Device Device { get; private set; } = null!;
    public RecordingScreen Screen { get; private set; } = null!;
    public FaultInjector Faults => backend.Faults;
    public PlayFabManager Online => PlayFabManager.instance;
    public PlayerDataManager Wallet => PlayerDataManager.instance;

    /// <summary>Ends the program and starts it again on the same saved data.</summary>
    /// <param name="meanwhile">Runs while the game is stopped.</param>
    public void Restart(Action? meanwhile = null)
    {
        DateTime now = Clock.UtcNow;
        StopProgram();
        meanwhile?.Invoke();
        StartProgram(now);
    }

    /// <summary>Advances frames until the task completes.</summary>
    public T Get<T>(Task<T> task)
    {
        Assert.True(Game.AdvanceUntil(() => task.IsCompleted, seconds: 300), "It never ended");
        return task.GetAwaiter().GetResult();
    }

    /// <summary>Creates and names a guest, then logs in to the menu.</summary>
    public void LogIn(string name = "Quiet Otter")
    {
        Online.Initialize();
        Until("ToggleLoginScreen True False");
        Online.GuestLogin().Forget();
        Until("SetChangeDisplayNamePanelState True");
        Assert.Null(Get(Online.UpdateDisplayName(name)));
        Restart();
        Online.Initialize();
        Until("ShowMenuAfterLogin");
    }

    /// <summary>Puts currency into the player's wallet.</summary>
    public void Give(string code, int amount) => Change(player => player.Wallet.Add(code, amount));

    /// <summary>Edits the player directly in the store.</summary>
    public void Change(Action<Player> work)
    {
        using Store store = Store.Open(Folder, GameTitle.Create(GameTables.Shipped), Clock.UtcNow);
        store.Write(Clock.UtcNow, transaction => { work(transaction.FindPlayer(Online.playerPlayFabID)!); return true; });
    }

    /// <summary>Advances frames until the screen receives this call once more.</summary>
    public void Until(string call)
    {
        int seen = Screen.Calls.Count(known => known == call);
        Assert.True(Game.AdvanceUntil(() => Screen.Calls.Count(known => known == call) > seen, seconds: 100),
            $"\"{call}\" never came. The screen saw:\n{string.Join('\n', Screen.Calls)}");
    }

    public void Dispose()
    {
        StopProgram();
        Directory.Delete(Folder, recursive: true);
    }

    private void StartProgram(DateTime now)
    {
        Game = new HeadlessGame(date: now);
        Preferences.Open(Path.Combine(Folder, "preferences"));
        Device = new Device();
        backend = new EmbeddedBackend(Folder, () => Clock.UtcNow, seed: 1);
        OnlineManagers.Create(backend, Device);
        Online.screen = DispatchProxy.Create<IOnlineScreen, RecordingScreen>();
        Screen = (RecordingScreen)Online.screen;
    }

    private void StopProgram()
    {
        Preferences.Save();
        Game.Dispose();
    }
}

public sealed class Device : IDevice
{
    private readonly Dictionary<string, string> secrets = [];

    public string uniqueIdentifier { get; set; } = "0123456789ABCDEF";
    public bool hasNetwork { get; set; } = true;
    public string? ReadSecret(string name) => secrets.GetValueOrDefault(name);
    public void WriteSecret(string name, string? value)
    {
        if (value is null) secrets.Remove(name);
        else secrets[name] = value;
    }
}

/// <summary>Records the calls made to the screen.</summary>
public class RecordingScreen : DispatchProxy
{
    public List<string> Calls { get; } = [];

    /// <summary>The number of open spinners.</summary>
    public int Waits { get; private set; }

    /// <summary>Simulated player responses, by screen method name.</summary>
    public Dictionary<string, Func<Task>> Answers { get; } = [];

    protected override object? Invoke(MethodInfo? method, object?[]? arguments)
    {
        Calls.Add(string.Join(' ', arguments!.Prepend(method!.Name)));
        Task answer = Answers.TryGetValue(method.Name, out Func<Task>? player) ? player() : Task.CompletedTask;
        if (method.ReturnType == typeof(IDisposable)) { Waits++; return new Wait(this); }
        return method.ReturnType == typeof(Task) ? answer : method.ReturnType == typeof(bool) ? false : null;
    }

    private sealed class Wait(RecordingScreen screen) : IDisposable { public void Dispose() => screen.Waits--; }
}
