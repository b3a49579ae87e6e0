using System.Runtime.InteropServices;
using Tolerance.Backend;
using Tolerance.Content.Sounds;
using Tolerance.Desktop;
using Tolerance.Engine;
using Tolerance.Engine.Audio;

if (BackendCommand.Run(args, StartOptions.DefaultFolder, Clock.UtcNow, Console.Out) is { } status) return status;
if (!StartOptions.TryParse(args, out StartOptions options, out string problem))
{
    Console.Error.WriteLine(problem);
    return 2;
}

Log.InfoEnabled = options.Verbose || options.Console;
if (options.Verbose) Log.MinPrinted = LogLevel.Info;
Tolerance.Content.Catalogue.Begin();
using GameWindow? window = GameWindow.TryOpen("Tolerance", options.Width, options.Height, out problem);
if (window is null)
{
    Console.Error.WriteLine(problem);
    return 1;
}
if (RunningGame.Start(options) is { } refusal)
{
    Console.Error.WriteLine(refusal);
    return 2;
}
if (Playback.OpenDevice()) Assets.Load<SoundSet>(SoundSet.Address).Load(Path.Combine(options.Folder, "sounds")).Forget("The sounds");
// The system asks the program to end: it does, by its own door.
using PosixSignalRegistration terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Leave),
    interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Leave),
    hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Leave);
var loop = new GameLoop(window);
while (!World.QuitRequested && !window.closeRequested) loop.Turn();
Playback.CloseDevice();
RunningGame.End();
return 0;

static void Leave(PosixSignalContext signal)
{
    signal.Cancel = true;
    World.Quit();
}
