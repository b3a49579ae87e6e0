using Tolerance.Backend.Data;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Online;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The addresses and scenes of the application shell.</summary>
public static class ShellContent
{
    /// <summary>The scene with everything that stays for the whole run. It opens the game by itself.</summary>
    public const string FirstScene = "Start";

    public static void Register()
    {
        Icons.Load();
        GameLayers.Name();
        Scenes.Register(FirstScene, BuildStart);
        Scenes.Register(SceneTable.Name(SceneTable.MainMenu), MenuSet.Build);
        Assets.RegisterTemplate(nameof(MainMenuManager), MainMenuScreen.Build);
        Assets.RegisterTemplate(nameof(SettingsManager), SettingsScreen.Build);
        Assets.RegisterTemplate(nameof(NewsManager), NewsScreen.Build);
        foreach (NewsEntry sale in GameTables.Shipped.Texts.SaleNews) Assets.RegisterTemplate($"News Item Weekly Sale {sale.Name} Prefab", () => NewsScreen.Sale(sale));
        Assets.RegisterTemplate("Scene Navi Button Prefab", NavigationStrip.Card);
        Manager<WorkshopManager>();
        Manager<GunRackManager>();
        Manager<GunSimulatorManager>();
        Manager<ShootingRangeManager>();
        Manager<ShopManager>();
        Manager<WeeklyEventManager>();
        Manager<PVPEventManager>();
        Manager<ContestManager>();
        Manager<DailyRewardManager>();
        Manager<DailyMissionsManager>();
        Manager<AchievementManager>();
        Manager<PlayerDataManager>();
    }

    /// <summary>A manager without a screen of its own yet.</summary>
    private static void Manager<T>() where T : Component, new() =>
        Assets.RegisterTemplate(typeof(T).Name, static () => new SceneObject(typeof(T).Name).AddComponent<T>().sceneObject);

    private static void BuildStart()
    {
        ShellScreens.Build();
        ScreenshotScreen.Build();
        var game = new SceneObject("Game");
        game.AddComponent<LightingManager>();
        game.AddComponent<PostProcessingManager>();
        game.AddComponent<GameManager>();
#if DEBUG
        DeveloperScreen.Build();
#endif
        new SceneObject("Opening").AddComponent<TestScript>();
    }
}
