/*
 * Registers the shell's scenes and the templates of its screens by address. Register mostly hands
 * over builders that run later; BuildStart is the one that creates the persistent objects.
 */
using Tolerance.Content.Rooms;
using Tolerance.Content.Screens.Workshop;
using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The addresses and scenes of the application shell.</summary>
public static class ShellContent
{
    /// <summary>The bootstrap scene with the persistent objects. It loads the menu scene itself.</summary>
    public const string FirstScene = "Start";

    public static void Register()
    {
        Icons.Load();
        Scenes.Register(FirstScene, BuildStart);
        Scenes.Register(SceneId.Menu.GetSceneName(), MenuScene.Build, static () => RoomContent.Preload(MenuRoom.Address));
        // Defaults: managers that have a screen register their own template over these.
        foreach (ManagerEntry manager in Managers.All) Assets.RegisterTemplate(manager.Address, manager.CreateBare);
        Assets.RegisterTemplate(nameof(MainMenuManager), MainMenuScreen.Build);
        Assets.RegisterTemplate(nameof(SettingsManager), SettingsScreen.Build);
        Assets.RegisterTemplate(nameof(NewsManager), NewsScreen.Build);
        // Each pass has its own sale variable, so each template builds the item for its own entry.
        foreach (NewsEntry sale in GameTables.Shipped.Texts.SaleNews)
            Assets.RegisterTemplate($"News Item Weekly Sale {sale.Name} Prefab", () => NewsScreen.Sale(sale));
        Assets.RegisterTemplate("Scene Navi Button Prefab", NavigationStrip.Card);
        Assets.Label(GameManager.PageBackdrops, GunStage.Address, WorkshopContent.Scenery, Backdrops.Shop);
    }

    private static void BuildStart()
    {
        // The interface is built before the Game object, so its UIManager exists when the managers
        // below are added.
        ShellScreens.Build();
        ScreenshotScreen.Build();
        Shop.ClipScreen.Build();
        var game = new SceneObject("Game");
        game.AddComponent<LightingManager>();
        game.AddComponent<PostProcessingManager>();
        game.AddComponent<AreaRouter>();
        DeveloperScreen.Build(game.AddComponent<GameManager>());
        // Added unconditionally and last, when the other objects of the scene exist.
        new SceneObject("Opening").AddComponent<TestScript>();
    }
}
