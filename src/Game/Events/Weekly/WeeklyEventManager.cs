using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>
/// The weekly event: three timed runs whose scores add up on one board. When a week ends, the place on the board pays medals. What the player
/// is owed, and which runs count, is the service's affair.
/// </summary>
public sealed partial class WeeklyEventManager : Singleton<WeeklyEventManager>
{
    public WeeklyEventUIController page = null!;
    /// <summary>The events' pictures in the list and in large, by their place in the table.</summary>
    public Sprite[] eventBannerSprites = [], eventPictures = [];

    private static WeeklyEventTable Table => GameTables.Shipped.WeeklyEvents;

    public Task Initialize()
    {
        Roads.instance.Furnish(Area.WeeklyEvent, Show);
        UIManager.instance.IndividualCanvasAspectHandling(page.weeklyEventCanvas);
        UIManager.instance.notchedUI.Add(page.weeklyEventSafeArea);
        BindPage();
        ShootingRangeManager.instance.EventScored += UpdateScoreFromSession;
        PlayFabManager online = PlayFabManager.instance;
        online.loginTasks.Add(LoginStep.WeeklyEvents, nameof(WeeklyEventManager), ValidateWeeklyEventTitleData);
        online.LoggedOut += Forget;
        online.NewDay += RenewFreeEntries;
        PlayerDataManager.instance.BalancesChanged += DisplayEventMedals;
        return Task.CompletedTask;
    }

    /// <summary>Opens the page; after a run it shows what the run has changed.</summary>
    public void OpenWeeklyEventPage() => Roads.instance.Visit(Area.WeeklyEvent).Forget("Opening the weekly event");
    public void CloseWeeklyEventPage() => Roads.instance.Return().Forget("Leaving the weekly event");
    public bool isWeeklyEventPageOpen => Roads.instance.Current == Area.WeeklyEvent;

    private void Show(bool shown)
    {
        page.weeklyEventCanvas.enabled = shown;
        if (!shown) { reading++; return; }
        GunStage.Shared.Clear();
        currentEventData = null;
        ShowPage();
        Refresh().Forget("Reading the week");
    }
}
