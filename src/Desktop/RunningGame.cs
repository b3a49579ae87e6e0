using Tolerance.Backend;
using Tolerance.Content;
using Tolerance.Content.Screens.Shell;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Online;
using Tolerance.Showroom;
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules.Settings;

namespace Tolerance.Desktop;

/// <summary>Starts and shuts down the game, with or without a window.</summary>
public static class RunningGame
{
    /// <returns>An error message if the game can't start with these options, otherwise null.</returns>
    public static string? Start(StartOptions options)
    {
        World.Reset();
        if (options.Seed is { } seed) Rng.Seed(seed);
        Preferences.Open(Path.Combine(options.Folder, "preferences.json"));
        Lazy<EmbeddedBackend>? service = options.HostedTitle is null ? OnlineManagers.Open(options.Folder, options.Seed) : null;
        Catalogue.Register();
        if (options.Scene is not null) ShowroomScenes.Register();
        InputReceiver.Initialize();
        SettingsSystem.Initialize();
        if (options.HasExplicitSize) SettingsSystem.RemoveValue(GraphicsPage.Section, GraphicsPage.WindowSize);
        DeveloperScreen.IsEnabled |= options.Console;
        OnlineManagers.Start(options.Folder, options.HostedTitle, options.Seed, service: service);
        string scene = options.Scene ?? ShellContent.FirstScene;
        if (!Scenes.Has(scene)) return $"There is no scene \"{scene}\"";
        Scenes.Load(scene).Forget("The first scene");
        return null;
    }

    /// <summary>False while the player is asked to confirm quitting with saves pending.</summary>
    public static bool MayClose() => !UIManager.Exists || UIManager.instance.MayCloseWindow();

    public static void End()
    {
        World.Clear();
        Preferences.Save();
        World.Reset();
    }
}
