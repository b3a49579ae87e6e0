using Tolerance.Engine.UI;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Four weeks of small presents over the menu: one for each day on which the player comes.</summary>
public sealed class DailyRewardManager : Singleton<DailyRewardManager>
{
    private const float OpenSeconds = 0.25f;

    public Canvas dailyRewardCanvas = null!;
    public RectTransform dailyPanel = null!, holder = null!;
    public Button hideDailiesButton = null!;
    [NotCloned] private TileList<DailyLoginItem> days = null!;

    /// <summary>How many days have been claimed in all.</summary>
    public int dailyIndex { get; private set; }
    /// <summary>Today's day is still to be claimed.</summary>
    public bool hasDailies { get; private set; }

    protected override void Created()
    {
        UIManager.instance.IndividualCanvasAspectHandling(dailyRewardCanvas);
        days = new("Daily Login Item Prefab", holder);
        hideDailiesButton.OnClick(AudioManager.instance.PlayButtonBack, HideDailies);
        PlayFabManager.instance.CalendarChanged += Initialize;
        PlayFabManager.instance.LoggedOut += HideDailies;
    }

    /// <summary>The service has told where the player stands. It may do so again while the calendar is open.</summary>
    public void Initialize(int index, bool available)
    {
        (dailyIndex, hasDailies) = (index, available);
        MainMenuManager.instance.ActivateAlert(MainMenuManager.instance.dailyRewardAlert, available);
        if (dailyRewardCanvas.enabled) Show();
    }

    public void ShowDailies()
    {
        Show();
        UIManager.instance.SetPlayerCashGoldCanvasOrder(dailyRewardCanvas.sortingOrder - 1);
        dailyRewardCanvas.enabled = true;
        dailyPanel.DoOpenPanelAnimation(null, OpenSeconds);
    }

    public void HideDailies()
    {
        if (!dailyRewardCanvas.enabled) return;
        dailyRewardCanvas.enabled = false;
        UIManager.instance.ResetPlayerCashGoldCanvasOrder();
    }

    private void Show()
    {
        CalendarView view = CalendarView.Of(GameTables.Shipped.Calendar, dailyIndex, hasDailies);
        int place = 0;
        days.Show(view.Days, (tile, day) =>
        {
            tile.Assign(day, place, claimed: place < view.Claimed, today: place == view.Today, () => Claim(day).Forget("Claiming the day"));
            place++;
        });
    }

    private async Task Claim(CalendarDay day)
    {
        AudioManager.instance.PlayButton1SFX();
        if (await UIManager.instance.AwaitClaim(PlayFabManager.instance.OnClaimedDailies(dailyIndex + 1)) != ClaimResult.Paid) return;
        ShopManager shop = ShopManager.instance;
        if (day.CamoData is { } camo) shop.Reveal(new(GunManager.instance.GetCamo(camo, GunID.M4), null));
        else if (day.ReticleData is { } reticle) shop.Reveal(new(null, GunManager.instance.GetReticle(reticle)));
        else shop.itemGainAnimation.AssignIAPItemGain(ShopItemData.Of(DailyLoginItem.CurrencyOf(day), day.CurrencyAmount));
    }
}
