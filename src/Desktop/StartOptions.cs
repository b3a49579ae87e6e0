/*
 * Turns the command line into an immutable set of options. TryParse starts from the defaults and
 * passes each option with its value to With, which returns a changed copy or a problem text. The
 * first problem ends parsing, and the caller then gets false and the text to print.
 */
using System.Globalization;
using Tolerance.Engine;

namespace Tolerance.Desktop;

/// <summary>The command-line options.</summary>
public sealed record StartOptions
{
    /// <summary>
    /// DoNotVerify returns the path even if the folder doesn't exist yet. Without it a missing
    /// folder gives an empty string, and the result would be relative to the working directory.
    /// </summary>
    public static string DefaultFolder =>
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Tolerance");

    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;
    /// <summary>A size on the command line overrides the saved window size.</summary>
    public bool HasExplicitSize { get; init; }
    /// <summary>Where preferences, accounts and caches are stored.</summary>
    public string Folder { get; init; } = DefaultFolder;
    /// <summary>A scene to load instead of the normal start.</summary>
    public string? Scene { get; init; }
    /// <summary>The title ID on a hosted backend; null uses the embedded backend.</summary>
    public string? HostedTitle { get; init; }
    /// <summary>Enables the developer console.</summary>
    public bool Console { get; init; }
    /// <summary>Prints info-level log lines.</summary>
    public bool Verbose { get; init; }
    /// <summary>Deletes all accounts instead of starting the game.</summary>
    public bool DeletesAccounts { get; init; }
    /// <summary>The random seed, for reproducible runs.</summary>
    public int? Seed { get; init; }

    private const int MaxWindowSize = 16384;
    public const string Usage = """
        --size 1600x900      window size
        --data FOLDER        folder for saves, settings and caches
        --scene NAME         start in this scene
        --title ID           use a hosted backend with this title ID
        --log info|warning   log level
        --console on|off     developer console (the key left of 1)
        --backend reset      delete all accounts
        """;

    /// <summary>
    /// Arguments are read in pairs: "--size 1600x900 --log info" takes two passes, at 0 and 2. A
    /// last option without a value gets an empty one, which With refuses. If an option is repeated,
    /// the later value wins.
    /// </summary>
    public static bool TryParse(ReadOnlySpan<string> args, out StartOptions options, out string problem)
    {
        options = new();
        problem = "";
        for (int i = 0; i < args.Length && problem.Length == 0; i += 2)
            options = options.With(args[i], i + 1 < args.Length ? args[i + 1] : "", out problem);
        return problem.Length == 0;
    }

    private StartOptions With(string option, string value, out string problem)
    {
        problem = "";
        switch (option)
        {
            case "--size":
                // The value must split into exactly two whole numbers, both within the limits:
                // "1600x900" passes, while "1600", "1600X900" and "1x2x3" don't. A number too
                // large for an int fails to parse and ends in the same message.
                if (value.Split('x') is [var w, var h] && int.TryParse(w, CultureInfo.InvariantCulture, out int width)
                    && int.TryParse(h, CultureInfo.InvariantCulture, out int height)
                    && width is >= GameWindow.MinimumWidth and <= MaxWindowSize
                        && height is >= GameWindow.MinimumHeight and <= MaxWindowSize) return this with { Width = width, Height = height,
                        HasExplicitSize = true };
                problem = $"--size takes a width and a height such as 1600x900, at least {GameWindow.MinimumWidth}x{GameWindow.MinimumHeight}";
                return this;
            case "--data" when value.Length > 0: return this with { Folder = value };
            case "--scene" when value.Length > 0: return this with { Scene = value };
            case "--title" when value.Length > 0: return this with { HostedTitle = value };
            case "--log" when value is "info" or "warning": return this with { Verbose = value == "info" };
            case "--console" when value is "on" or "off": return this with { Console = value == "on" };
            case "--backend" when value == "reset": return this with { DeletesAccounts = true };
            // Known options with an unsuitable value land here too, because their guards fail:
            // "--log debug" gives "--log debug isn't an option". TrimEnd drops the space left by
            // an empty value.
            default: problem = $"{option} {value}".TrimEnd() + " isn't an option. The options are:\n" + Usage; return this;
        }
    }
}
