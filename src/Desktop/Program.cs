/*
 * Starts the game from the command line, runs it until it should quit, then shuts it down. The
 * options are parsed first, then the save folder is locked, and only then are accounts deleted or
 * a window opened and the game started. The loop ends on a quit request or on a window close that
 * the game allows. Exit code 2 means a refused start; help, account deletion and a normal quit
 * return 0.
 */
using System.Runtime;
using System.Runtime.InteropServices;
using Tolerance.Backend;
using Tolerance.Content.Sounds;
using Tolerance.Desktop;
using Tolerance.Engine;
using Tolerance.Engine.Audio;

Terminal.Attach();
AppDomain.CurrentDomain.UnhandledException += static (_, crash) => Terminal.ReportFatal($"The game has crashed: {((Exception)crash.ExceptionObject).Message}");
if (args is ["--help" or "-h"])
{
    Console.WriteLine(StartOptions.Usage);
    return 0;
}
if (!StartOptions.TryParse(args, out StartOptions options, out string problem))
{
    Console.Error.WriteLine(problem);
    return 2;
}

using SaveFolderLock? folder = SaveFolderLock.TryTake(options.Folder);
if (folder is null)
{
    Terminal.ReportFatal("Tolerance is already running.");
    return 2;
}
if (options.DeletesAccounts)
{
    bool hadAccounts = EmbeddedBackend.DeleteAccounts(options.Folder, Clock.UtcNow);
    Console.WriteLine(hadAccounts ? $"All accounts in {options.Folder} are deleted" : $"There are no accounts in {options.Folder}");
    return 0;
}

// The console alone enables info lines but leaves the print threshold unchanged.
Log.InfoEnabled = options.Verbose || options.Console;
if (options.Verbose) Log.MinPrinted = LogLevel.Info;
Tolerance.Content.Catalogue.Begin();
using GameWindow window = GameWindow.Open("Tolerance", options.Width, options.Height, Terminal.ReportFatal);
using (Stream icon = typeof(Terminal).Assembly.GetManifestResourceStream("icon.png")!) window.SetIcon(icon);
if (!options.HasExplicitSize) window.FitToDesktop();
if (RunningGame.Start(options) is { } refusal)
{
    Terminal.ReportFatal(refusal);
    return 2;
}
if (Playback.OpenDevice()) Assets.Load<SoundSet>(SoundSet.Address).Load(Path.Combine(options.Folder, "sounds")).Forget("The sounds");
// Termination signals trigger a normal shutdown.
using PosixSignalRegistration terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Leave),
    interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Leave),
    hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Leave);
// The audio callback is managed code and stops for every blocking collection.
GCSettings.LatencyMode = GCLatencyMode.SustainedLowLatency;
var loop = new GameLoop(window);
while (!World.QuitRequested && !(window.closeRequested && RunningGame.MayClose())) loop.Tick();
Playback.CloseDevice();
// Saves the preferences while the folder is still locked, as the lock is released only when the
// program returns.
RunningGame.End();
return 0;

static void Leave(PosixSignalContext signal)
{
    // Cancels the default termination, so that the loop can see the quit request and the shutdown
    // code runs.
    signal.Cancel = true;
    World.Quit();
}
