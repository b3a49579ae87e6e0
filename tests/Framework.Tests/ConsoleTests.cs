/*
 * Drives the command console as a player would, with scripted keys, and reads the answers from the
 * static Console.Buffer. The constructor sets up a game, an input asset with a "Player" map and
 * one Console component before each test, and Dispose ends that game. Enter queues a line and the
 * Enter key and then runs a frame, in which the console handles them. One test uses a CommandShell
 * of its own to check how commands are registered from a type.
 */
using Tolerance.Engine;
using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.CommandLine;
using VantorFPSRuntime.CoreModules.InputSystem;
using Console = VantorFPSRuntime.CoreModules.CommandLine.Console;

namespace Tolerance.Framework.Tests;

public sealed class ConsoleTests : IDisposable
{
    private readonly HeadlessGame game = new();
    private readonly ScriptedInput developer = new();
    private readonly Console console;

    public ConsoleTests()
    {
        var player = new InputActionMap("Player");
        player.Add(new InputAction("Jump", "<Keyboard>/space"));
        // The asset has to be registered under its address before it is loaded, and enabled before
        // the console can be seen to block it.
        Assets.Register(InputReceiver.MapAddress, () => new InputActionAsset(player));
        InputReceiver.Asset = Assets.Load<InputActionAsset>(InputReceiver.MapAddress);
        InputReceiver.Asset.Enable();
        console = new SceneObject("Console").AddComponent<Console>();
        game.Frame();
    }
    public void Dispose() => game.Dispose();

    private static string[] Lines() => [.. Console.Buffer.Logs.Select(static item => item.message)];
    private void Enter(string line) { developer.Type(line); developer.Key(KeyCode.Enter); game.Frame(); }

    private static class Commands
    {
        /// <summary>
        /// The two Greet methods form one command: this one does the work on raw words, while the
        /// typed one has an empty body and lends its parameters. One required and one optional
        /// parameter give "at least 1 argument".
        /// </summary>
        private static void FrontCommandGreet(CommandShell.Argument[] words) => Console.Log("Hello {0}", words[0]);
        [ConsoleCommand(Help = "Greets")] private static void CommandGreet(string name, int times = 1) { }
        /// <summary>
        /// No front method goes with this one, so registering the class reports ALONE as an issue.
        /// </summary>
        [ConsoleCommand("alone")] private static void Typed(int number) { }
    }

    [Fact]
    public void A_typed_function_describes_its_front_command()
    {
        var shell = new CommandShell();
        shell.RegisterCommands([typeof(Commands)]);
        Assert.Equal("ALONE is missing a front command.", shell.GetIssuedErrorMessage());
        shell.RunCommand("greet");
        Assert.Equal("GREET requires at least 1 argument", shell.GetIssuedErrorMessage());
        shell.RunCommand("greet you");
        Assert.Equal("Hello you", Lines()[^1]);
    }

    [Fact]
    public void The_open_console_pauses_the_game_and_blocks_its_input()
    {
        InputActionMap player = InputReceiver.Asset.FindActionMap("Player")!;
        developer.Key(KeyCode.Backquote);
        game.Advance(0.1f);
        // Enabling the map while the console is open must not get through: it stays disabled until
        // the console closes.
        InputReceiver.EnableMap("Player");
        Assert.Equal((Console.State.OpenSmall, 0f, false), (console.state, Time.timeScale, player.enabled));
        Enter("timescale 0.5");
        Assert.Equal(0.5f, Time.timeScale);
        Focus.Set(null); // as after a click on something else
        developer.Key(KeyCode.Escape);
        game.Advance(0.5f);
        // Closing brings the time scale to 1, not to the 0.5 typed while the console was open.
        Assert.Equal((true, 1f, true), (console.IsClosed(), Time.timeScale, player.enabled));
    }

    /// <summary>
    /// The wording follows the limits: equal minimum and maximum say "exactly", otherwise the
    /// broken limit is named. Runs of spaces between words collapse, and an unknown variable is
    /// printed as it was typed.
    /// </summary>
    [Theory]
    [InlineData("  help   clear ", "Clear the command console")]
    [InlineData("nothing", "Error: Command NOTHING could not be found")]
    [InlineData("timescale", "Error: TIMESCALE requires exactly 1 argument")]
    [InlineData("time", "Error: TIME requires at least 1 argument")]
    [InlineData("help a b", "Error: HELP requires at most 1 argument")]
    [InlineData("timescale abc", "Error: Incorrect type for abc, expected <float>")]
    [InlineData("print $nothing  at all", "$nothing at all")]
    [InlineData("stats system_refresh", "Invalid input refresh time. Format: system_refresh(value)")]
    [InlineData("stats AI", "AI controller with target name  not found!")]
    public void A_command_prints_its_result(string line, string answer)
    {
        console.SwitchState(Console.State.OpenFull);
        Enter(line);
        // The echo keeps the line as typed, spaces included, and nothing else is logged.
        Assert.Equal(["> " + line, answer], Lines());
    }

    [Fact]
    public void History_autocomplete_and_variables_work()
    {
        console.SwitchState(Console.State.OpenFull);
        Enter("set greeting hello  world");
        // Variable names ignore case: stored as greeting, found as GREETING.
        Enter("print $GREETING");
        Assert.Equal("hello world", Lines()[^1]);
        // Two steps up reach the "set" line, and one down returns to the newer "print" line.
        developer.Key(KeyCode.UpArrow);
        developer.Key(KeyCode.UpArrow);
        developer.Key(KeyCode.DownArrow);
        game.Frame();
        Assert.True(ScriptedInput.ShowsText("print $GREETING"));
        // Stepping down past the newest entry empties the input, so "ti" starts a new line.
        developer.Key(KeyCode.DownArrow);
        developer.Type("ti");
        developer.Key(KeyCode.Tab);
        game.Frame();
        Assert.Equal("time         timescale    ", Lines()[^1]);
        // The first Tab listed both matches and completed their shared start, "time". Adding "s"
        // leaves one match, which the second Tab completes to "timescale".
        developer.Type("s");
        developer.Key(KeyCode.Tab);
        Enter(" 2");
        Assert.Equal("> timescale 2", Lines()[^1]);
    }

    [Fact]
    public void The_log_is_thread_safe_and_drops_the_oldest_lines()
    {
        // Eight workers write 800 lines in all, more than the 512 that are kept, so the buffer
        // also wraps while it is shared.
        Parallel.For(0, 8, static thread => { for (int i = 0; i < 100; i++) Console.Log($"{thread} {i}"); });
        Assert.Equal(512, Lines().Length);
        Console.Log("newest");
        Assert.Equal((512, "newest"), (Lines().Length, Lines()[^1]));
    }
}
