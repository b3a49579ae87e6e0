using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>All managers in start order, each with how it starts and how its page is closed.</summary>
public static class Managers
{
    public static readonly IReadOnlyList<ManagerEntry> All =
    [
        new ManagerEntry<MainMenuManager> { OnStart = menu => menu.Initialize(), Required = true },
        new ManagerEntry<GunManager> { OnStart = StartGuns, Required = true, CreateInBackground = true, StartInBackground = true },
        new ManagerEntry<PlayerDataManager>(),
        new ManagerEntry<WorkshopManager> { OnStart = workshop => workshop.Initialize(), CreateInBackground = true },
        new ManagerEntry<ShootingRangeManager> { OnStart = range => range.Initialize(), CreateInBackground = true },
        new ManagerEntry<GunRackManager> { OnStart = racks => racks.Initialize(), CreateInBackground = true },
        new ManagerEntry<GunSimulatorManager> { OnStart = simulator => simulator.Initialize() },
        new ManagerEntry<SettingsManager>
        {
            OnStart = settings => settings.Initialize(), Required = true,
            MenuPage = (settings => settings.settingCanvas.enabled, settings => settings.CloseSettings()),
        },
        new ManagerEntry<WeeklyEventManager>
        {
            OnStart = week => week.Initialize(), MenuPage = (week => week.isWeeklyEventPageOpen, week => week.CloseWeeklyEventPage()),
        },
        new ManagerEntry<PVPEventManager> { OnStart = duels => duels.Initialize(), MenuPage = (duels => duels.isPageOpen, duels => duels.ClosePVPEvent()) },
        new ManagerEntry<ContestManager>
        {
            OnStart = contest => contest.Initialize(), MenuPage = (contest => contest.FromContestPage, contest => contest.ExitContestPage()),
        },
        new ManagerEntry<DailyRewardManager>(),
        new ManagerEntry<DailyMissionsManager> { MenuPage = (missions => missions.dailyMissionOpen, missions => missions.CloseDailyMissions()) },
        new ManagerEntry<AchievementManager> { MenuPage = (achievements => achievements.page.IsOpen, achievements =>
            achievements.page.CloseAchievementPage()) },
        new ManagerEntry<NewsManager> { CreateInBackground = true },
        new ManagerEntry<PlayFabManager> { OnStart = online => online.Initialize(), Required = true, InFirstScene = true },
        new ManagerEntry<AdsManager> { OnStart = ads => ads.Initialize() },
        new ManagerEntry<SaleManager>(),
        new ManagerEntry<ShopManager> { OnStart = shop => shop.Initialize(), MenuPage = (shop => shop.isOpen, shop => shop.CloseShop()) },
        new ManagerEntry<ScreenshotController> { OnStart = screenshots => screenshots.Initialize(), InFirstScene = true, StartInBackground = true },
        new ManagerEntry<FirebaseManager> { OnStart = push => push.Initialize(), InFirstScene = true, StartInBackground = true },
    ];

    private static Task StartGuns(GunManager guns)
    {
        guns.BuildDamaged += UIManager.instance.ToggleSimplePopupUI;
        guns.NewGunAlert += MainMenuManager.instance.ToggleMainMenuNewGunUnlockAlert;
        return guns.Initialize();
    }

    public static ManagerEntry Of<T>() => All.First(static manager => manager.Address == typeof(T).Name);
    /// <summary>The page that covers the menu, if one does.</summary>
    public static ManagerEntry? Shown => All.FirstOrDefault(static manager => manager.IsShown);
}
