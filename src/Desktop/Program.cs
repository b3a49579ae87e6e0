using Tolerance.Backend;
using Tolerance.Desktop;
using Tolerance.Engine;

if (args is ["--backend", ..]) return BackendCommand.Run(args.AsSpan(1), StartOptions.DefaultFolder, Clock.UtcNow, Console.Out);
if (!StartOptions.TryParse(args, out StartOptions options, out string problem))
{
    Console.Error.WriteLine(problem);
    return 2;
}

using GameWindow? window = GameWindow.TryOpen("Tolerance", options.Width, options.Height, out problem);
if (window is null)
{
    Console.Error.WriteLine(problem);
    return 1;
}
RunningGame.Start(options);
var loop = new GameLoop(window);
while (!World.QuitRequested && !window.closeRequested) loop.Turn();
RunningGame.End();
return 0;
