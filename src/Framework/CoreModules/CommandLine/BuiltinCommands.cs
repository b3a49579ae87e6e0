/*
 * Implements the console's own commands as private static methods that CommandShell finds by their
 * attribute and calls through delegates. A command's name is the method's name without "Command",
 * in upper case, so CommandTimeScale answers to TIMESCALE. The shell checks the argument counts
 * and expands variables before the call, which is why methods with a MinArgCount of 1 read
 * arguments[0] unchecked. Results go to the console log, and failures to the shell's error
 * message.
 */
using System.Diagnostics;
using System.Globalization;
using Argument = VantorFPSRuntime.CoreModules.CommandLine.CommandShell.Argument;

namespace VantorFPSRuntime.CoreModules.CommandLine;

/// <summary>The console's built-in commands.</summary>
internal static class BuiltinCommands
{
    private const int NameWidth = 16;
    private const float SpawnDistance = 1.25f;

    /// <summary>
    /// Puts single spaces between the arguments, whatever the typed line had: "print a   b" prints
    /// "a b".
    /// </summary>
    public static string JoinArguments(Argument[] arguments, int start = 0) => string.Join(' ', arguments.Skip(start));

    [ConsoleCommand(Help = "Clear the command console", MaxArgCount = 0)]
    private static void CommandClear(Argument[] arguments) => Console.Buffer.Clear();

    [ConsoleCommand(Help = "History of console commands", MaxArgCount = 0)]
    private static void CommandHistory(Argument[] arguments)
    {
        IReadOnlyList<string> lines = Console.History.Commands;
        Console.Log(LogType.Warning, lines.Count == 0 ? "History is empty" : $"History has {lines.Count} commands");
        for (int i = 0; i < lines.Count; i++) Console.Log($"{i + 1}: {lines[i]}");
    }

    [ConsoleCommand(Help = "Display help information about a command", MaxArgCount = 1)]
    private static void CommandHelp(Argument[] arguments)
    {
        if (arguments.Length == 0)
        {
            // Names are padded on the right to 16 columns so that the help texts line up; a longer
            // name pushes its text along.
            foreach ((string known, CommandShell.CommandInfo info) in Console.Shell.GetCommands()) Console.Log($"{known,-NameWidth}: {info.help}");
            return;
        }
        // The shell's table has upper-case keys, so the name must be converted before the lookup.
        string name = arguments[0].stringValue.ToUpperInvariant();
        if (!Console.Shell.GetCommands().TryGetValue(name, out CommandShell.CommandInfo command))
            Console.Shell.IssueErrorMessage($"Command {name} could not be found.");
        else if (command.help is null) Console.Log($"{name} does not provide any help documentation.");
        else Console.Log(command.hint is null ? command.help : $"{command.help}\nUsage: {command.hint}");
    }

    [ConsoleCommand(Help = "Time the execution of a command", MinArgCount = 1)]
    private static void CommandTime(Argument[] arguments)
    {
        long start = Stopwatch.GetTimestamp();
        // The joined text is split and expanded a second time. If variable x holds "print hi",
        // "time $x" therefore runs PRINT with the argument "hi", although x arrived here as one
        // argument.
        Console.Shell.RunCommand(JoinArguments(arguments));
        Console.Log(string.Create(CultureInfo.InvariantCulture, $"Time: {Stopwatch.GetElapsedTime(start).TotalMilliseconds}ms"));
    }

    [ConsoleCommand(Help = "Set time scale.", MinArgCount = 1, MaxArgCount = 1)]
    private static void CommandTimeScale(Argument[] arguments) => Console.GetRuntimeInstance()?.SetTimeScale(arguments[0].GetFloatValue());

    [ConsoleCommand(Help = "Show stats analyst.", MinArgCount = 1)]
    private static void CommandStats(Argument[] arguments)
    {
        // Does nothing if no stats overlay is running; otherwise the arguments are applied from
        // left to right.
        if (GameStatsAnalyst.GetRuntimeInstance() is not { } overlay) return;
        foreach (Argument argument in arguments) StatsCommand.Apply(overlay, argument.stringValue);
    }

    [ConsoleCommand(Help = "Edit game frame rate.", MinArgCount = 1, MaxArgCount = 1)]
    private static void CommandFrameRate(Argument[] arguments)
    {
        // Zero stands for no limit, and negative input is raised to it, so -5 also unlocks the
        // frame rate.
        Screen.targetFrameRate = Math.Max(0, arguments[0].GetIntValue());
        Console.Log(LogType.Warning, Screen.targetFrameRate == 0 ? "Game frame rate unlocked." : $"Game frame rate locked to {Screen.targetFrameRate}.");
    }

    [ConsoleCommand(Help = "Output message")]
    private static void CommandPrint(Argument[] arguments) => Console.Log(JoinArguments(arguments));

    [ConsoleCommand(Help = "Spawn object.", MinArgCount = 1, MaxArgCount = 99)]
    private static void CommandSpawn(Argument[] arguments)
    {
        // The match is case-sensitive. Another word, or a scene without a main camera, ends the
        // command without a message.
        if (arguments[0].stringValue != "cube" || Camera.main is not { } eye) return;
        SceneObject cube = SpawnedCube.Create(eye.transform.position + eye.transform.forward * SpawnDistance,
            Angles.Look(eye.transform.forward, Vector3.UnitY));
        Console.Log(arguments.Length.ToString(CultureInfo.InvariantCulture));
        // The first argument is the shape, so the options start at the second.
        foreach (Argument argument in arguments.Skip(1)) SpawnedCube.ApplyOption(cube, argument.stringValue);
    }

    [ConsoleCommand(Help = "List all variables or set a variable value")]
    private static void CommandSet(Argument[] arguments)
    {
        if (arguments.Length == 0)
        {
            foreach ((string variable, Argument value) in Console.Shell.GetVariables()) Console.Log($"{variable,-NameWidth}: {value}");
            return;
        }
        string name = arguments[0].stringValue;
        // The shell has already expanded known variables, so "set $x 5" gets here as "$x" only if
        // x is undefined. It is then stored with the sign in its name and has to be read as "$$x",
        // as the warning shows.
        if (name[0] == '$') Console.Log(LogType.Warning, $"Warning: Variable name starts with '$', '${name}'.");
        // The remaining words become one value: "set msg hello world" stores "hello world".
        Console.Shell.SetVariable(name, JoinArguments(arguments, 1));
    }

    [ConsoleCommand(Help = "No operation")]
    private static void CommandNoop(Argument[] arguments) { }

    [ConsoleCommand(Help = "Quit running application", MaxArgCount = 0)]
    private static void CommandQuit(Argument[] arguments) => World.Quit();
}
