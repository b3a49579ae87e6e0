/*
 * Pairs the game's managers with the way they start, their start flags and, where they have a page
 * over the menu, the test and the call that close it. The list is built once, and its lambdas
 * touch a manager when they are invoked, so the entries can be read before the managers exist. Of
 * finds the entry of a class by its name, while Shown asks the entries in list order whether their
 * page is open.
 */
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>All managers in start order, each with how it starts and how its page is closed.</summary>
public static class Managers
{
    /// <summary>
    /// The order carries meaning: GunManager stands after MainMenuManager because StartGuns reaches
    /// for the menu's instance. An entry without Starting reports HasStart as false, and its Start
    /// must not be called. With two pages open at once, Shown gives the earlier entry, for example
    /// the settings before the shop.
    /// </summary>
    public static readonly IReadOnlyList<ManagerEntry> All =
    [
        new ManagerEntry<MainMenuManager> { Starting = menu => menu.Initialize(), Needed = true },
        new ManagerEntry<GunManager> { Starting = StartGuns, Needed = true, MadeAside = true, StartsAside = true },
        new ManagerEntry<PlayerDataManager>(),
        new ManagerEntry<WorkshopManager> { Starting = workshop => workshop.Initialize(), MadeAside = true },
        new ManagerEntry<ShootingRangeManager> { Starting = range => range.Initialize(), MadeAside = true },
        new ManagerEntry<GunRackManager> { Starting = racks => racks.Initialize(), MadeAside = true },
        new ManagerEntry<GunSimulatorManager> { Starting = simulator => simulator.Initialize() },
        new ManagerEntry<SettingsManager>
        {
            Starting = settings => settings.Initialize(), Needed = true,
            MenuPage = (settings => settings.settingCanvas.enabled, settings => settings.CloseSettings()),
        },
        new ManagerEntry<WeeklyEventManager>
        {
            Starting = week => week.Initialize(), MenuPage = (week => week.isWeeklyEventPageOpen, week => week.CloseWeeklyEventPage()),
        },
        new ManagerEntry<PVPEventManager> { Starting = duels => duels.Initialize(), MenuPage = (duels => duels.isPageOpen, duels => duels.ClosePVPEvent()) },
        new ManagerEntry<ContestManager>
        {
            Starting = contest => contest.Initialize(), MenuPage = (contest => contest.FromContestPage, contest => contest.ExitContestPage()),
        },
        new ManagerEntry<DailyRewardManager>(),
        new ManagerEntry<DailyMissionsManager> { MenuPage = (missions => missions.dailyMissionOpen, missions => missions.CloseDailyMissions()) },
        new ManagerEntry<AchievementManager> { MenuPage = (achievements => achievements.page.IsOpen, achievements => achievements.page.CloseAchievementPage()) },
        new ManagerEntry<NewsManager> { MadeAside = true },
        new ManagerEntry<PlayFabManager> { Starting = online => online.Initialize(), Needed = true, InFirstScene = true },
        new ManagerEntry<AdsManager> { Starting = ads => ads.Initialize() },
        new ManagerEntry<SaleManager>(),
        new ManagerEntry<ShopManager> { Starting = shop => shop.Initialize(), MenuPage = (shop => shop.isOpen, shop => shop.CloseShop()) },
        new ManagerEntry<ScreenshotController> { Starting = pictures => pictures.Initialize(), InFirstScene = true, StartsAside = true },
        new ManagerEntry<FirebaseManager> { Starting = push => push.Initialize(), InFirstScene = true, StartsAside = true },
    ];

    private static Task StartGuns(GunManager guns)
    {
        // Both listeners are attached before Initialize, so an event raised while the guns load
        // already reaches the popup and the menu's alert.
        guns.BuildDamaged += UIManager.instance.ToggleSimplePopupUI;
        guns.NewGunAlert += MainMenuManager.instance.ToggleMainMenuNewGunUnlockAlert;
        return guns.Initialize();
    }

    /// <summary>
    /// Compares the bare class name with Address, so NewsManager finds the entry "NewsManager". A
    /// class that has no entry makes First throw instead of giving null.
    /// </summary>
    public static ManagerEntry Of<T>() => All.First(static manager => manager.Address == typeof(T).Name);
    /// <summary>The page that covers the menu, if one does.</summary>
    public static ManagerEntry? Shown => All.FirstOrDefault(static manager => manager.IsShown);
}
