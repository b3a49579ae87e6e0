/*
 * Describes the game's managers as data, so that creating, starting and closing them works from
 * tables. All builds the entries; Started and SessionPages look up the same objects through Of,
 * which is why All has to be declared above them: static fields are initialized in textual order,
 * and Of would otherwise find All still null. An entry listed in Started needs an OnStart, since
 * ManagerEntry.Start calls it unchecked. Shown asks the entries in the order of All, and one
 * without a MenuPage counts as not shown.
 */
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>All managers, each with how it starts and how its page is closed.</summary>
public static class Managers
{
    /// <summary>In order of creation. The last four exist in the first scene.</summary>
    public static readonly IReadOnlyList<ManagerEntry> All =
    [
        new ManagerEntry<AchievementManager> { MenuPage = (achievements => achievements.page.achievementOpen, achievements =>
            achievements.page.CloseAchievementPage()) },
        new ManagerEntry<MainMenuManager> { OnStart = menu => menu.Initialize(), Required = true },
        new ManagerEntry<SettingsManager>
        {
            OnStart = settings => settings.Initialize(), Required = true,
            MenuPage = (settings => settings.settingCanvas.enabled, settings => settings.CloseSettings()),
        },
        new ManagerEntry<GunManager> { OnStart = StartGuns, Required = true, CreateInBackground = true, StartInBackground = true },
        new ManagerEntry<GunRackManager> { OnStart = racks => racks.Initialize(), CreateInBackground = true },
        new ManagerEntry<GunSimulatorManager> { OnStart = simulator => simulator.Initialize() },
        new ManagerEntry<PlayerDataManager>(),
        new ManagerEntry<ShootingRangeManager> { OnStart = range => range.Initialize(), CreateInBackground = true },
        new ManagerEntry<ShopManager> { OnStart = shop => shop.Initialize(), MenuPage = (shop => shop.isOpen, shop => shop.CloseShop()) },
        new ManagerEntry<WeeklyEventManager> { MenuPage = (week => week.isWeeklyEventPageOpen, week => week.CloseWeeklyEventPage()) },
        new ManagerEntry<PVPEventManager> { MenuPage = (duels => duels.isPageOpen, duels => duels.ClosePVPEvent()) },
        new ManagerEntry<WorkshopManager> { OnStart = workshop => workshop.Initialize(), CreateInBackground = true },
        new ManagerEntry<DailyRewardManager>(),
        new ManagerEntry<DailyMissionsManager> { MenuPage = (missions => missions.dailyMissionOpen, missions => missions.CloseDailyMissions()) },
        new ManagerEntry<NewsManager> { CreateInBackground = true },
        new ManagerEntry<ContestManager> { MenuPage = (contest => contest.FromContestPage, contest => contest.ExitContestPage()) },

        new ManagerEntry<PlayFabManager> { OnStart = online => online.Initialize(), Required = true, InFirstScene = true },
        new ManagerEntry<AdsManager> { OnStart = ads => ads.Initialize(), InFirstScene = true, StartInBackground = true },
        new ManagerEntry<ScreenshotController> { OnStart = screenshots => screenshots.Initialize(), InFirstScene = true, StartInBackground = true },
        new ManagerEntry<FirebaseManager> { OnStart = push => push.Initialize(), InFirstScene = true, StartInBackground = true },
    ];

    /// <summary>In order of starting. The other managers start with the login's tasks.</summary>
    public static readonly IReadOnlyList<ManagerEntry> Started =
    [
        Of<MainMenuManager>(), Of<GunManager>(), Of<WorkshopManager>(), Of<ShootingRangeManager>(), Of<GunRackManager>(), Of<GunSimulatorManager>(),
        Of<SettingsManager>(), Of<PlayFabManager>(), Of<ShopManager>(), Of<AdsManager>(), Of<ScreenshotController>(), Of<FirebaseManager>(),
    ];

    /// <summary>The pages that close when the session has lapsed; the first that is shown does.</summary>
    public static readonly IReadOnlyList<ManagerEntry> SessionPages =
        [Of<WeeklyEventManager>(), Of<ContestManager>(), Of<PVPEventManager>(), Of<DailyMissionsManager>(), Of<ShopManager>(), Of<SettingsManager>()];

    /// <summary>
    /// Must run once per GunManager, because a second run would add both handlers again and each
    /// alert would arrive twice. The returned task is that of Initialize, so a caller that awaits
    /// it waits for the guns as well.
    /// </summary>
    private static Task StartGuns(GunManager guns)
    {
        // Both handlers are attached before Initialize, so an event raised while it runs already
        // reaches them.
        guns.BuildDamaged += UIManager.instance.ToggleSimplePopupUI;
        // The menu's instance is read here, not when the alert is raised, so the menu manager has
        // to exist by now. It stands before GunManager in both All and Started.
        guns.NewGunAlert += MainMenuManager.instance.ToggleMainMenuNewGunUnlockAlert;
        return guns.Initialize();
    }

    /// <summary>
    /// Matches the bare class name, without its namespace, against Address. First throws when no
    /// entry matches, and as the lists above are built with it, a type missing from All would make
    /// the initialization of this whole class fail.
    /// </summary>
    public static ManagerEntry Of<T>() => All.First(static manager => manager.Address == typeof(T).Name);
    /// <summary>The page that covers the menu, if one does.</summary>
    public static ManagerEntry? Shown => All.FirstOrDefault(static manager => manager.IsShown);
}
