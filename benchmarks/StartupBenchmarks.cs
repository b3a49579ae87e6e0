/*
 * Measures a start in a fresh process, so nothing loaded by earlier benchmarks can shorten it. Run
 * launches the program again with the Inner argument and reads two numbers from its output; Play
 * is the child's side, which starts the game, ticks until the guest button exists and prints wall
 * time, then CPU time. The two methods must agree on that order and on the exit code.
 */
using System.Diagnostics;
using System.Globalization;
using Tolerance.Content;
using Tolerance.Desktop;
using Tolerance.Engine;

namespace Tolerance.Benchmarks;

/// <summary>A cold start with an empty data folder, from opening the window to the login screen. Runs in a child process.</summary>
internal static class StartupBenchmarks
{
    public const string Inner = "--play-start";

    public static void Run(Report report)
    {
        string[] arguments = [typeof(StartupBenchmarks).Assembly.Location, Inner];
        using var game = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, arguments) { RedirectStandardOutput = true })!;
        // Reads to the end before waiting, since a child blocked on a full pipe would not exit.
        // Splitting "1.52 1.20" and its line break leaves the two times at indexes 0 and 1.
        string[] seconds = game.StandardOutput.ReadToEnd().Split();
        game.WaitForExit();
        if (game.ExitCode != 0) throw new InvalidOperationException("The game did not reach its login screen");
        report.Add("start: window to login", double.Parse(seconds[0], CultureInfo.InvariantCulture), "s", 2.1);
        report.Add("start: main-thread CPU time", double.Parse(seconds[1], CultureInfo.InvariantCulture), "s", 1.7);
    }

    /// <summary>Runs the start and prints its timings to stdout. The game's log goes to stderr.</summary>
    public static int Play()
    {
        string folder = Directory.CreateTempSubdirectory("tolerance-start-").FullName;
        long begun = Stopwatch.GetTimestamp();
        double worked = ThreadCpuClock.Seconds;
        // Both clocks are already running, so preparing the catalogue counts towards the start.
        Catalogue.Begin();
        using GameWindow window = GameWindow.Open("Tolerance", 1280, 720, Console.Error.WriteLine);
        RunningGame.Start(new StartOptions { Folder = folder, Seed = 1 });
        var loop = new GameLoop(window);
        while (ScriptedInput.Find("Guest Button") is null && Stopwatch.GetElapsedTime(begun).TotalSeconds < 60) loop.Tick();
        // Looked up again because the loop also ends after 60 seconds without the button.
        bool reached = ScriptedInput.Find("Guest Button") is not null;
        loop.Tick();
        Console.WriteLine($"{Stopwatch.GetElapsedTime(begun).TotalSeconds:0.00} {ThreadCpuClock.Seconds - worked:0.00}");
        RunningGame.End();
        // Comes after End, as the running game was given this folder for its data.
        Directory.Delete(folder, recursive: true);
        return reached ? 0 : 1;
    }
}
