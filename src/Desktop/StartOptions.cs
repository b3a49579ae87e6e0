using System.Globalization;

namespace Tolerance.Desktop;

/// <summary>What the command line asks for.</summary>
public sealed record StartOptions
{
    public static string DefaultFolder =>
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Tolerance");

    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;
    /// <summary>Where preferences, accounts and caches are kept.</summary>
    public string Folder { get; init; } = DefaultFolder;
    /// <summary>The first scene, if not the game's own start.</summary>
    public string? Scene { get; init; }
    /// <summary>The title at a hosted service; without it the game brings its own.</summary>
    public string? HostedTitle { get; init; }
    /// <summary>Prints what the game does, step by step.</summary>
    public bool Verbose { get; init; }
    /// <summary>Fixes all chance, for runs that must repeat.</summary>
    public int? Seed { get; init; }

    private const string Usage = """
        --size 1600x900      the window's size
        --data FOLDER        where the game keeps what it saves
        --scene NAME         opens a scene at once
        --title ID           plays on a hosted service
        --log info|warning   how much is printed
        --backend inspect|reset
        """;

    public static bool TryParse(ReadOnlySpan<string> words, out StartOptions options, out string problem)
    {
        options = new();
        problem = "";
        for (int i = 0; i < words.Length; i += 2)
        {
            string? value = i + 1 < words.Length ? words[i + 1] : null;
            switch (words[i])
            {
                case "--size" when value?.Split('x') is [var w, var h] && int.TryParse(w, CultureInfo.InvariantCulture, out int width)
                        && int.TryParse(h, CultureInfo.InvariantCulture, out int height):
                    options = options with { Width = width, Height = height };
                    break;
                case "--data" when value is not null: options = options with { Folder = value }; break;
                case "--scene" when value is not null: options = options with { Scene = value }; break;
                case "--title" when value is not null: options = options with { HostedTitle = value }; break;
                case "--log" when value is "info" or "warning": options = options with { Verbose = value == "info" }; break;
                default: problem = Usage; return false;
            }
        }
        return true;
    }
}
