/*
 * Plays the scripts named on the command line and reports success through the exit code. Several
 * scripts go to ParallelRunner along with the options, while a single one is played by a
 * ScriptPlayer in this process, in a window or headless. The code is 0 for a pass, 1 for a failed
 * script and 2 for wrong usage or a missing script.
 */
using System.Globalization;
using Tolerance.Engine;
using Tolerance.Engine.Gpu;
using Tolerance.Playthrough;

// Has to come before the loop, which would take "--inspect" and the folder for script names.
if (args is ["--inspect", var folder, ..]) return SaveReport.Print(folder, args.ElementAtOrDefault(2));
var scripts = new List<string>();
string output = "out/playthrough";
(int width, int height) = (1280, 720);
bool headless = false;
int seed = 1;
for (int i = 0; i < args.Length; i++)
    switch (args[i])
    {
        case "--headless": headless = true; break;
        case "--out": output = args[++i]; break;
        // Runs are deterministic; another seed gives other targets, spread and bot paths.
        case "--seed": seed = int.Parse(args[++i], CultureInfo.InvariantCulture); break;
        case "--size":
            int[] size = [.. args[++i].Split('x').Select(part => int.Parse(part, CultureInfo.InvariantCulture))];
            (width, height) = (size[0], size[1]);
            break;
        default: scripts.Add(args[i]); break;
    }
if (scripts.Count == 0)
{
    Console.Error.WriteLine("Usage: run SCRIPT... [--headless] [--size WIDTHxHEIGHT] [--out DIR] [--seed N]");
    return 2;
}
if (scripts.Find(static script => !File.Exists(script)) is { } missing)
{
    Console.Error.WriteLine($"There is no script {missing}");
    return 2;
}

if (scripts.Count > 1) return await ParallelRunner.Play(scripts, [.. args.Except(scripts)]);

GameWindow? window = headless ? null : GameWindow.Open("Tolerance", width, height, Console.Error.WriteLine);
if (window is not null && !GpuDebug.LogErrors()) Console.Error.WriteLine("This driver has no debug output: OpenGL errors go unnoticed");
bool passed;
// This using ends with the call to Play, so the player is disposed before the window it was given.
using (var player = new ScriptPlayer(window, Path.Combine(output, Path.GetFileNameWithoutExtension(scripts[0])), width, height, seed))
    passed = player.Play(scripts[0]);
window?.Dispose();
return passed ? 0 : 1;
