/*
 * Shows the login calendar and keeps its state for the signed-in player. The backend's
 * CalendarChanged event delivers the number of claimed days and whether one is available, which
 * sets the menu alert and redraws an open popup. Inventory changes and new calendar states also
 * trigger a check for a finish that the player should have from an earlier day. Sign-out closes
 * the popup and resets the state.
 */
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The daily login calendar: one reward for each day that the player logs in.</summary>
public sealed class DailyRewardManager : Singleton<DailyRewardManager>
{
    private const float OpenSeconds = 0.25f;
    /// <summary>The day whose finish was added after some players had passed it.</summary>
    private const int UpdatedDay = 2;

    public Canvas dailyRewardCanvas = null!;
    public RectTransform dailyPanel = null!, holder = null!;
    public Button hideDailiesButton = null!;
    [NotCloned] private TileList<DailyLoginItem> days = null!;
    /// <summary>
    /// Cleared at sign-out, so the next login can ask again.
    /// </summary>
    [NotCloned] private bool catchUpRequested;

    /// <summary>Total days claimed.</summary>
    public int dailyIndex { get; private set; }
    /// <summary>Whether today's reward is still unclaimed.</summary>
    public bool hasDailies { get; private set; }

    protected override void Created()
    {
        UIManager.instance.IndividualCanvasAspectHandling(dailyRewardCanvas);
        days = new("Daily Login Item Prefab", holder);
        hideDailiesButton.OnClick(AudioManager.instance.PlayButtonBack, HideDailies);
        PlayFabManager.instance.CalendarChanged += Initialize;
        PlayFabManager.instance.LoggedOut += ForgetPlayer;
        PlayerDataManager.instance.InventoryChanged += CheckReward;
    }

    /// <summary>
    /// The null-conditional access covers a shutdown in which the other manager is already gone.
    /// </summary>
    protected override void Ended() => PlayerDataManager.current?.InventoryChanged -= CheckReward;

    /// <summary>Applies the calendar state from the backend. May be called again while the popup is open.</summary>
    public void Initialize(int index, bool available)
    {
        (dailyIndex, hasDailies) = (index, available);
        MainMenuManager.instance.ActivateAlert(MainMenuManager.instance.dailyRewardAlert, available);
        // A closed popup needs no redraw here, because ShowDailies builds the tiles before opening
        // it.
        if (dailyRewardCanvas.enabled) SpawnDailyUI();
        CheckReward();
    }

    public void ShowDailies()
    {
        SpawnDailyUI();
        ToggleDailiesCanvasState(true);
        // One below the popup's order, so the popup is drawn over the balances. HideDailies undoes
        // this.
        UIManager.instance.SetPlayerCashGoldCanvasOrder(dailyRewardCanvas.sortingOrder - 1);
    }

    public void HideDailies()
    {
        // Sign-out calls this too, so without the check a closed popup would reset an order that
        // another page may have set.
        if (!dailyRewardCanvas.enabled) return;
        ToggleDailiesCanvasState(false);
        UIManager.instance.ResetPlayerCashGoldCanvasOrder();
    }

    private void ToggleDailiesCanvasState(bool state)
    {
        dailyRewardCanvas.enabled = state;
        if (state) dailyPanel.DoOpenPanelAnimation(null, OpenSeconds);
    }

    private void ForgetPlayer()
    {
        HideDailies();
        (dailyIndex, hasDailies, catchUpRequested) = (0, false, false);
    }

    /// <summary>
    /// The day is a zero-based position, while dailyIndex counts claimed days. At 2, positions 0
    /// and 1 are claimed and 2 is still ahead; from 3 on it has been passed.
    /// </summary>
    private void CheckReward() { if (dailyIndex > UpdatedDay) GrantUpdatedReward(UpdatedDay, GameTables.Shipped.Calendar.CalenderReward1); }

    /// <summary>Silently requests the finish of an already claimed day if the player lacks it. Once per login.</summary>
    private void GrantUpdatedReward(int rewardDay, IReadOnlyList<DailyRewardItem> calendar)
    {
        if (calendar.ElementAtOrDefault(rewardDay) is not { } day) { Log.Error("Invalid reward day index."); return; }
        if (catchUpRequested || Collectable.Of(day) is not { Camo: { } camo, IsOwned: false }) return;
        // Set before the request, because a granted finish can change the inventory and lead back
        // here. It stays set if the request fails.
        catchUpRequested = true;
        PlayFabManager.instance.GrantCamo(camo.camoID).Forget("Granting a calendar finish");
    }

    private void SpawnDailyUI()
    {
        if (dailyIndex < 0) { Log.Warning($"Error dailies {dailyIndex}"); return; }
        CalendarTable calendar = GameTables.Shipped.Calendar;
        CalendarView view = CalendarView.Of(calendar, dailyIndex, hasDailies);
        // Counts tiles as they are filled, so it relies on Show visiting the days in order. With
        // Claimed and Today both 4, tiles 0 to 3 are claimed and tile 4 is claimable.
        int index = 0;
        days.Show(view.Days, (tile, day) =>
        {
            tile.Initialize(claimed: index < view.Claimed, index, day, claimable: index == view.Today);
            if (dailyIndex >= calendar.CalenderSize) tile.OverrideIndex(dailyIndex);
            index++;
        });
    }
}
