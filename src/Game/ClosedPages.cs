/*
 * Gives each closed place a singleton that answers its callers without opening anything. The
 * methods that would open a page call SayClosed, which shows a popup with the place's name and
 * brings back the main menu canvas if there is one. The closing methods are empty, as there is no
 * page to take down, and the status properties report that nothing is open or active.
 * OnQuitShootingRange is different: it really loads the main menu scene.
 */
using Tolerance.Engine;
using Tolerance.Game.Guns;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>A place that has its door in the menu but has not opened yet. It says so and leaves the player where he is.</summary>
public abstract class ClosedPage<T>(string place) : Singleton<T> where T : ClosedPage<T>
{
    public bool isClosed => true;
    /// <summary>
    /// The task is already completed, so startup code that awaits it goes straight on.
    /// </summary>
    public Task Initialize() => Task.CompletedTask;

    protected void SayClosed()
    {
        UIManager.instance.ToggleSimplePopupUI($"{place} is not open yet");
        // Exists is checked first because the popup can be shown where there is no main menu. The
        // toggle isn't awaited, so SayClosed may return before the canvas has finished switching.
        if (MainMenuManager.Exists) MainMenuManager.instance.ToggleMainMenuCanvas(true).Forget();
    }
}

/// <summary>
/// Passing the class itself as T gives it an instance of its own, separate from those of the other
/// pages. The string is the start of the popup's sentence.
/// </summary>
public sealed class WorkshopManager() : ClosedPage<WorkshopManager>("The workshop")
{
    /// <summary>The next visit opens the gun tutorial by itself.</summary>
    public bool autoShowGunTutorial;
    public void OnOpenWorkshop() => SayClosed();
    public void ExitWorkshop(bool backToMenu) { }
}

public sealed class GunRackManager() : ClosedPage<GunRackManager>("The gun rack room")
{
    /// <summary>
    /// Nothing in this class fills the list. It is readonly as a reference only, so callers can
    /// still change its contents.
    /// </summary>
    public readonly List<GunRackData> activeGunData = [];
    public void OpenGunRack(bool visit) => SayClosed();
    public void CloseGunRack(bool mainScene) { }
    public void OnGoSimulator() { }
    public void OnGoWorkshop() { }
    public void OnGoShootingRange() { }
}

public sealed class GunSimulatorManager() : ClosedPage<GunSimulatorManager>("The gun simulator")
{
    public void OpenGunSimulator() => SayClosed();
    public void CloseGunSimulatorUI() { }
    public void ExitGunSimulator() { }
}

public sealed class ShootingRangeManager() : ClosedPage<ShootingRangeManager>("The shooting range")
{
    /// <summary>The places of the navigation strip.</summary>
    public readonly List<ShootingRangeData> shootingRanges = [];
    /// <summary>What the player shoots with on a range.</summary>
    public GunID? gunInHand => null;
    /// <summary>
    /// The scene index is ignored and no scene is loaded. The completed task lets an awaiting
    /// caller continue right after the popup call.
    /// </summary>
    public Task OpenShootingRangeAsync(int sceneIndex) { SayClosed(); return Task.CompletedTask; }
    /// <summary>Leaves the range for the menu.</summary>
    public void OnQuitShootingRange(Action? callback)
    {
        // The index is set before the load starts, so code that runs during the load already sees
        // the main menu as the current scene.
        GameManager.instance.currentSceneIndex = SceneTable.MainMenu;
        GameManager.instance.LoadScene(SceneTable.MainMenu, callback);
    }
    public void CloseShootingRange() { }
}

public sealed class ShopManager() : ClosedPage<ShopManager>("The shop")
{
    public Action? closeShopCallback;
    public bool isOpen => false;
    public void OpenShop(int openTab) => SayClosed();
    /// <summary>
    /// Only a request to open shows the message; false does nothing, so closing raises no popup.
    /// </summary>
    public void ToggleMiniShop(bool state, int tabIndex) { if (state) SayClosed(); }
    public void CloseShop() { }
    public Task CheckGoldBonusAvailability() => Task.CompletedTask;
}

public sealed class WeeklyEventManager() : ClosedPage<WeeklyEventManager>("The weekly event")
{
    public bool EventActive => false;
    public void OpenWeeklyEventPage(bool fromEvent) => SayClosed();
    public void CloseWeeklyEventPage() { }
}

public sealed class PVPEventManager() : ClosedPage<PVPEventManager>("PVP")
{
    public bool pvpEventActive => false;
    public void OpenPVPEvent() => SayClosed();
    public void ClosePVPEvent() { }
}

public sealed class ContestManager() : ClosedPage<ContestManager>("The build contest")
{
    public bool fromContestPage => false;
    public void EnterContestPage() => SayClosed();
    public void ExitContestPage() { }
}

public sealed class DailyRewardManager() : ClosedPage<DailyRewardManager>("The daily calendar")
{
    public int dailyIndex { get; private set; }
    /// <summary>Nothing can be claimed before the calendar is open.</summary>
    public bool hasDailies => false;
    /// <summary>
    /// An overload beside the parameterless Initialize of the base. It keeps the index, which is 0
    /// until then, and ignores available, since hasDailies stays false either way.
    /// </summary>
    public void Initialize(int index, bool available) => dailyIndex = index;
    public void ShowDailies() => SayClosed();
}

public sealed class DailyMissionsManager() : ClosedPage<DailyMissionsManager>("Daily missions")
{
    public bool dailyMissionOpen => false;
    public void OpenDailyMissions() => SayClosed();
    public void CloseDailyMissions() { }
}

public sealed class AchievementManager() : ClosedPage<AchievementManager>("Achievements")
{
    public void OpenAchievement() => SayClosed();
}
