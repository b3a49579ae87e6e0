using Tolerance.Desktop;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Online;

namespace Tolerance.Benchmarks;

/// <summary>The running game with a player logged in.</summary>
internal sealed class BenchmarkGame : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("tolerance-bench-").FullName;
    private const int Arrivals = 80;

    public ScriptedInput Player { get; } = new();

    /// <param name="fixedResolution">
    /// Keeps the render scale at 1, except while frame times are measured. A new scale renews all render targets within one frame, and when that happens
    /// depends on how busy the machine is.
    /// </param>
    public BenchmarkGame(bool fixedResolution = false)
    {
        Graphics.dynamicResolution = !fixedResolution;
        RunningGame.Start(new StartOptions { Folder = folder, Seed = 1 });
        // On game time, so that countdowns make as many strings per frame on a slow machine as on a fast one.
        Clock.Set(Clock.UtcNow);
        Tap("Guest Button");
        Until(() => ScriptedInput.Find("Confirm Name") is not null);
        Player.Type("Bench");
        Tap("Confirm Name");
        Until(() => ScriptedInput.Find("Shop Button") is not null);
        for (int i = 0; i < 120; i++) World.Frame(draw: false);
        MainMenuManager.instance.SkipTutorial();
        PlayFabManager.instance.CheckForEventUnlock(shopLocked: false);
        // With a fixed seed the backend does its background work in slices, one per request. Let it create all simulated players first.
        for (int i = 0; i < Arrivals; i++)
        {
            var asked = PlayFabManager.instance.session!.GetAccountInfo();
            Until(() => asked.IsCompleted);
        }
    }

    public void Tap(string element) => Until(() => Player.Tap(element));

    public void Until(Func<bool> done)
    {
        for (int i = 0; !done(); i++)
        {
            if (i > 3600) throw new InvalidOperationException($"Timed out waiting for the game:\n{ScriptedInput.Describe()}");
            Scenes.WaitUntilPrepared();
            World.Frame(draw: false);
        }
    }

    public void Dispose()
    {
        RunningGame.End();
        // A worker thread may still be writing thumbnails or sounds to the cache.
        if (!SpinWait.SpinUntil(TryDelete, TimeSpan.FromSeconds(20))) Console.Error.WriteLine($"{folder} could not be deleted");
    }

    private bool TryDelete()
    {
        try { if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true); }
        catch (IOException) { return false; }
        return true;
    }
}
