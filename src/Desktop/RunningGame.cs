using Tolerance.Showroom;
using Tolerance.Content;
using Tolerance.Content.Screens.Shell;
using Tolerance.Engine;
using Tolerance.Game.Online;
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules.Settings;

namespace Tolerance.Desktop;

/// <summary>Puts the game together and takes it apart again, with or without a window.</summary>
public static class RunningGame
{
    public static void Start(StartOptions options)
    {
        World.Reset();
        if (options.Seed is { } seed) Chance.Seed(seed);
        Preferences.Open(Path.Combine(options.Folder, "preferences.json"));
        Catalogue.Register();
        Stages.Register();
        InputReceiver.Initialize();
        SettingsSystem.Initialize();
        OnlineManagers.Start(options.Folder, options.HostedTitle, options.Seed);
        Scenes.Load(options.Scene ?? ShellContent.FirstScene).Forget("The first scene");
    }

    public static void End()
    {
        World.Clear();
        Preferences.Save();
        World.Reset();
    }
}
