/*
 * Finds console commands by reflection, keeps them in a table of delegates and runs typed lines
 * against it. RunCommand(line) splits the line, expands variables, looks up the first word and
 * passes the rest to RunCommand(name, arguments), which checks the argument count before calling
 * the delegate. Both tables use upper-case keys, which makes names case-insensitive. Mistakes in a
 * line are reported through issuedErrorMessage, which the next line clears, so it has to be read
 * after each run.
 */
using System.Globalization;
using System.Reflection;

namespace VantorFPSRuntime.CoreModules.CommandLine;

/// <summary>Marks a static method as a console command. It takes the argument array.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ConsoleCommandAttribute : Attribute
{
    /// <summary>
    /// Leaves MaxArgCount at -1, no limit, unlike the named constructor, which sets it to 0. A
    /// named command with a MinArgCount must therefore set MaxArgCount as well, or no argument
    /// count would fit.
    /// </summary>
    public ConsoleCommandAttribute() { }
    /// <summary>A named command takes no arguments by default.</summary>
    public ConsoleCommandAttribute(string name) => (Name, MaxArgCount) = (name, 0);

    /// <summary>Defaults to the method's name without the word "Command".</summary>
    public string? Name { get; set; }
    public string? Help { get; set; }
    /// <summary>The usage line.</summary>
    public string? Hint { get; set; }
    public int MinArgCount { get; set; }
    /// <summary>Negative for no limit.</summary>
    public int MaxArgCount { get; set; } = -1;
}

/// <summary>Splits a line into words, substitutes variables and runs the command named by the first word.</summary>
public sealed class CommandShell
{
    /// <summary>
    /// Takes the maximum before the minimum, while AddCommand takes the minimum first. Both are
    /// integers, so the compiler doesn't notice a swap.
    /// </summary>
    public readonly record struct CommandInfo(Action<Argument[]> action, int maxArgCount, int minArgCount, string? help, string? hint);

    public readonly record struct Argument(string stringValue)
    {
        public string GetStringValue() => stringValue;
        /// <summary>
        /// The invariant culture keeps parsing the same on every system. "1.5" is not an integer
        /// and is reported.
        /// </summary>
        public int GetIntValue() => int.TryParse(stringValue, CultureInfo.InvariantCulture, out int value) ? value : ReportTypeError<int>("int");
        /// <summary>
        /// "NaN" and "Infinity" parse as floats, so IsFinite is what rejects them.
        /// </summary>
        public float GetFloatValue() =>
            float.TryParse(stringValue, CultureInfo.InvariantCulture, out float value) && float.IsFinite(value) ? value : ReportTypeError<float>("float");
        public bool GetBoolValue() => bool.TryParse(stringValue, out bool value) ? value : ReportTypeError<bool>("bool");
        public override string ToString() => stringValue;

        /// <summary>
        /// Reports to the console's shared shell, as an argument doesn't know which shell made it.
        /// The caller gets 0 or false and carries on, so the message is the only sign of the
        /// failure.
        /// </summary>
        private T ReportTypeError<T>(string wanted) where T : struct
        {
            Console.Shell.IssueErrorMessage($"Incorrect type for {stringValue}, expected <{wanted}>");
            return default;
        }
    }

    /// <summary>
    /// Keeps the order of registration, which is the order HELP lists them in.
    /// </summary>
    private readonly OrderedDictionary<string, CommandInfo> commands = [];
    private readonly OrderedDictionary<string, Argument> variables = [];

    public string? issuedErrorMessage { get; private set; }
    public IReadOnlyDictionary<string, CommandInfo> GetCommands() => commands;
    public IReadOnlyDictionary<string, Argument> GetVariables() => variables;
    public string? GetIssuedErrorMessage() => issuedErrorMessage;
    public void IssueErrorMessage(string message) => issuedErrorMessage = message;
    /// <summary>
    /// A call with one string picks the overload above, so braces in a finished message are not
    /// read as placeholders.
    /// </summary>
    public void IssueErrorMessage(string format, params object?[] values) => IssueErrorMessage(string.Format(CultureInfo.InvariantCulture, format, values));

    /// <summary>Registers every marked static method of the game, in declaration order.</summary>
    public void RegisterCommands() => RegisterCommands(GameTypes.All);

    /// <summary>A marked method with typed parameters is never called: it declares the arguments of the front command of the same name.</summary>
    public void RegisterCommands(IEnumerable<Type> holders)
    {
        // NonPublic is needed because the built-in commands are private.
        const BindingFlags declared = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        // Set aside until the scan is over, because the front command may come after its typed
        // method.
        List<(string Name, ParameterInfo[] Parameters, string? Help)> typed = [];
        foreach (MethodInfo function in holders.SelectMany(static holder => holder.GetMethods(declared)))
        {
            ConsoleCommandAttribute? attribute = function.GetCustomAttribute<ConsoleCommandAttribute>();
            // The name prefix alone is enough for a front command; it then gets the attribute's
            // defaults, with no argument limit.
            if (attribute is null && !function.Name.StartsWith("FRONTCOMMAND", StringComparison.OrdinalIgnoreCase)) continue;
            attribute ??= new();
            // FrontCommandLoad becomes CommandLoad, then Load, then LOAD. An explicit name is only
            // put in upper case.
            string name = (attribute.Name ?? Without(Without(function.Name, "FRONT"), "COMMAND")).ToUpperInvariant();
            ParameterInfo[] parameters = function.GetParameters();
            if (parameters is [var only] && only.ParameterType == typeof(Argument[]))
                AddCommand(name, function.CreateDelegate<Action<Argument[]>>(), attribute.MinArgCount, attribute.MaxArgCount, attribute.Help, attribute.Hint);
            else typed.Add((name, parameters, attribute.Help));
        }
        // The front command keeps its delegate but takes its limits and help from the typed
        // method. Parameters (int a, float b = 1) give a maximum of 2 and a minimum of 1.
        foreach ((string name, ParameterInfo[] parameters, string? help) in typed)
            if (commands.TryGetValue(name, out CommandInfo front))
                commands[name] = new(front.action, parameters.Length, parameters.Count(static parameter => !parameter.HasDefaultValue), help, null);
            else IssueErrorMessage($"{name} is missing a front command.");

        static string Without(string name, string word) =>
            name.IndexOf(word, StringComparison.OrdinalIgnoreCase) is >= 0 and var at ? name.Remove(at, word.Length) : name;
    }

    public void AddCommand(string name, Action<Argument[]> action, int min = 0, int max = -1, string? help = null, string? hint = null) =>
        AddCommand(name, new CommandInfo(action, max, min, help, hint));

    public void AddCommand(string name, CommandInfo command)
    {
        name = name.ToUpperInvariant();
        // The first registration wins; a later one with the same name only leaves an error.
        if (!commands.TryAdd(name, command)) IssueErrorMessage($"Command {name} is already defined.");
    }

    public void RunCommand(string line)
    {
        issuedErrorMessage = null;
        // Dropping empty entries also guarantees that Resolve can read the first character of each
        // word. The command word itself may be a variable.
        Argument[] words = [.. line.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Resolve)];
        if (words.Length == 0) return;
        string name = words[0].stringValue.ToUpperInvariant();
        // Checked here because the overload below indexes the table and throws on an unknown name.
        if (commands.ContainsKey(name)) RunCommand(name, words[1..]);
        else IssueErrorMessage($"Command {name} could not be found");
    }

    /// <summary>
    /// The name must be registered and already in upper case.
    /// </summary>
    public void RunCommand(string name, Argument[] arguments)
    {
        CommandInfo command = commands[name];
        bool few = arguments.Length < command.minArgCount;
        if (!few && (command.maxArgCount < 0 || arguments.Length <= command.maxArgCount)) { command.action(arguments); return; }
        int count = few ? command.minArgCount : command.maxArgCount;
        // With limits 1 and 1, the text is "exactly 1 argument". With 1 and no limit, a call
        // without arguments gives "at least 1 argument"; with 0 and 1, two arguments give "at most
        // 1 argument".
        string bound = command.minArgCount == command.maxArgCount ? "exactly" : few ? "at least" : "at most";
        string usage = command.hint is null ? "" : $"\n    -> Usage: {command.hint}";
        IssueErrorMessage($"{name} requires {bound} {count} argument{(count == 1 ? "" : "s")}{usage}");
    }

    public void SetVariable(string name, string value) => SetVariable(name, new Argument(value));
    public void SetVariable(string name, Argument value) => variables[name.ToUpperInvariant()] = value;
    /// <summary>
    /// For an unknown name, the result is a default Argument whose stringValue is null.
    /// </summary>
    public Argument GetVariable(string name)
    {
        if (variables.TryGetValue(name.ToUpperInvariant(), out Argument value)) return value;
        IssueErrorMessage($"No variable named {name.ToUpperInvariant()}");
        return default;
    }

    /// <summary>A variable expands to a single argument, even if it contains spaces.</summary>
    private Argument Resolve(string word) => word[0] == '$' && variables.TryGetValue(word[1..].ToUpperInvariant(), out Argument value) ? value : new(word);
}
