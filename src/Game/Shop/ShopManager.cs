using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>
/// The shop: eight tabs, shown over the current page and implemented in the other parts of this class. The backend is authoritative: each purchase is one
/// request that charges and grants.
/// </summary>
public sealed partial class ShopManager : Singleton<ShopManager>
{
    private const float TabsFadeSeconds = 0.25f, LoadingSeconds = 0.5f;

    /// <summary>The reward screen, shared by the whole game.</summary>
    public ItemGainAnimation itemGainAnimation = null!;
    public LuckyBoxManager luckyBoxManager = null!;
    /// <summary>Brings the page under the shop up to date when it returns.</summary>
    [NotCloned] private Action? closeShopCallback;
    [NotCloned] internal ShopStage? stage;
    [NotCloned] private HiddenPage? hiddenPage;
    [NotCloned] private Page[] pages = [];
    /// <summary>The currency bar's state before the shop opened.</summary>
    private (bool Shown, int Order) balancesBefore;

    /// <summary>A tab button and the function that shows or hides its page. Showing a page refreshes it.</summary>
    private sealed record Page(Button Tab, Action<bool> Toggle);

    /// <summary>Stays true during a crate opening.</summary>
    public bool isOpen => stage is not null;
    public ShopTab openTab { get; private set; } = ShopTab.First;
    /// <summary>Created on first use, which must come after the gun catalogue has loaded.</summary>
    [field: NotCloned] public ShopOffers offers => field ??= new(GameTables.Shipped);

    private static PlayerDataManager Wallet => PlayerDataManager.instance;
    private static AudioManager Sound => AudioManager.instance;

    /// <summary>The login waits for the sale, too, because the news shown right after it announces the sale.</summary>
    protected override void Created() => PlayFabManager.instance.loginTasks.Add(LoginStep.GoldBonus, nameof(CheckGoldBonusAvailability),
        () => Task.WhenAll(CheckGoldBonusAvailability(), SaleManager.instance.ReadOffers()));

    public Task Initialize()
    {
        foreach (Canvas shown in (Canvas[])[canvas, miniShopCanvas, itemGainAnimation.canvas, crateAnimation.canvas])
            UIManager.instance.IndividualCanvasAspectHandling(shown);
        UIManager.instance.notchedUI.Add(safeArea);
        pages =
        [
            new(featuredTabButton, ToggleFeaturedTab), new(cratesTabButton, ToggleCratesTab), new(customizationTabButton, ToggleLuckyTab),
            new(supplyTabButton, ToggleSupplyTab), new(goldTabButton, ToggleGoldTab), new(cashTabButton, ToggleCashTab),
            new(ticketTabButton, ToggleTicketTab), new(medalTabButton, ToggleMedalTab),
        ];
        for (int i = 0; i < pages.Length; i++)
        {
            ShopTab tab = (ShopTab)i;
            pages[i].Tab.OnClick(Sound.PlayShopTab, () => OnTabButtonClick(tab));
        }
        closeShopButton.OnClick(Sound.PlayButtonBack, () => CloseShop());
        BindCrates();
        BindCustomization();
        BindSupplyDrop();
        BindMiniShop();
        BindMedals();
        luckyBoxManager.Initialize();
        Wallet.BalancesChanged += ShowBalances;
        Wallet.InventoryChanged += ShowInventory;
        PlayFabManager.instance.LoggedOut += ForgetPlayer;
        StartRoutine(EverySecond());
        return Task.CompletedTask;
    }

    /// <param name="tab">First opens the featured tab, or the crates if there are no offers.</param>
    public void OpenShop(ShopTab tab)
    {
        CheckFeaturedItem();
        CheckFreeCrate().Forget("Looking for a free crate");
        Wallet.UpdatePlayerInventory().Forget("Reading the inventory");
        Sound.PlayWoosh2();
        if (!isOpen)
        {
            closeShopCallback = FindPageBelow();
            UIManager shell = UIManager.instance;
            hiddenPage = new(canvas.sortingOrder, transform, shell.cashGoldCanvas.transform);
            stage = Assets.Instantiate(ShopStage.Address).GetComponent<ShopStage>()!;
            stage.SpawnShopGun();
            canvas.enabled = true;
            balancesBefore = (shell.cashGoldCanvas.enabled, shell.cashGoldCanvas.sortingOrder);
            shell.TogglePlayerCashGoldCanvas(true);
            shell.SetPlayerCashGoldCanvasOrder(canvas.sortingOrder + 1);
            if (tab == ShopTab.First)
            {
                tab = hideFeaturedTab ? ShopTab.Crates : ShopTab.Featured;
                shopTabsCanvasGroup.alpha = 0;
                Tweens.To(() => shopTabsCanvasGroup.alpha, alpha => shopTabsCanvasGroup.alpha = alpha, 1, TabsFadeSeconds, shopTabsCanvasGroup, "alpha");
            }
        }
        if (tab != ShopTab.First) OnTabButtonClick(tab);
    }

    /// <summary>Replaces what happens when the shop closes. Call it after <see cref="OpenShop"/>, which sets the open page's own action.</summary>
    public void AssignCloseShopCallback(Action action) => closeShopCallback = action;

    private static Action? FindPageBelow()
    {
        if (DailyMissionsManager.instance.dailyMissionOpen) return DailyMissionsManager.instance.OpenDailyMissions;
        if (AchievementManager.instance.page.achievementOpen) return AchievementManager.instance.OpenAchievement;
        return AreaRouter.instance.Current switch
        {
            GameArea.GunSelection => WorkshopManager.instance.UpdateCurrentSelectedGunInWorkshop,
            GameArea.WeeklyEvent => WeeklyEventManager.instance.weeklyEventUIController.Redraw,
            GameArea.Duels => static () => PVPEventManager.instance.ReturnToPVPEvent().Forget("Returning to the PVP page"),
            GameArea.Contest => ContestManager.instance.EnterContestPage,
            _ => null,
        };
    }

    /// <param name="returning">False if the page under the shop is about to close, too, and needn't be brought up to date.</param>
    public void CloseShop(bool returning = true)
    {
        if (!isOpen) return;
        selectedCrate = GunCrateID.ENFORCER;
        luckyBoxManager.Close();
        crateAnimation.Cancel();
        canvas.enabled = false;
        pages[(int)openTab].Toggle(false);
        openTab = ShopTab.First;
        SceneObject.Destroy(stage?.sceneObject);
        stage = null;
        UIManager.instance.TogglePlayerCashGoldCanvas(balancesBefore.Shown);
        UIManager.instance.SetPlayerCashGoldCanvasOrder(balancesBefore.Order);
        hiddenPage?.Restore();
        hiddenPage = null;
        Action? goBack = closeShopCallback;
        closeShopCallback = null;
        if (!returning) return;
        UIManager.instance.SetLoadingScreenWithTimer(LoadingSeconds);
        goBack?.Invoke();
    }

    public void OnTabButtonClick(ShopTab tab)
    {
        // The currency bar can switch tabs while these overlays are open.
        luckyBoxManager.Close();
        oddsUI.oddsBG.SetActive(false);
        openTab = tab;
        canvas.focusStart = pages[(int)tab].Tab;
        for (int i = 0; i < pages.Length; i++) pages[i].Toggle(i == (int)tab);
    }

    /// <summary>Goes back from the lucky box to the list that it was opened from.</summary>
    public void CloseLuckyBox()
    {
        luckyBoxManager.Close();
        customization.Refresh();
    }

    /// <summary>Shows or hides a tab's marker and page, and returns the state.</summary>
    private static bool ToggleTab(SceneObject marker, SceneObject page, bool state)
    {
        marker.SetActive(state);
        page.SetActive(state);
        return state;
    }

    protected override void Update()
    {
        if (luckyBoxManager.isOpen) stage?.RotateByDrag(luckyBoxManager.preview.swipeDetector);
        else if (openTab == ShopTab.Finishes) stage?.RotateByDrag(customization.preview.swipeDetector);
        else if (openTab == ShopTab.Medals) stage?.RotateByDrag(medalShop.preview.swipeDetector);
    }

    protected override void Ended()
    {
        if (!PlayerDataManager.Exists) return;
        Wallet.BalancesChanged -= ShowBalances;
        Wallet.InventoryChanged -= ShowInventory;
    }

    private void ShowBalances()
    {
        UpdateCooldowns();
        if (openTab == ShopTab.Medals) UpdatePlayerMedalAmount();
    }

    /// <summary>Refreshes the open list after an inventory change.</summary>
    private void ShowInventory()
    {
        if (luckyBoxManager.isOpen) luckyBoxManager.Refresh();
        else if (openTab == ShopTab.Finishes) customization.Refresh();
        else if (openTab == ShopTab.Medals) medalShop.Refresh();
    }

    private void ForgetPlayer()
    {
        miniShopCanvas.enabled = false;
        itemGainAnimation.StopAnimation();
        freeCrateAvailable = opening = false;
        SaleManager.instance.ForgetPlayer();
    }

    /// <summary>Whether the player can afford a price. If not, shows the insufficient funds popup.</summary>
    public static bool CanPay(PAYMENT currency, int price, bool inWorkshop = false)
    {
        int missing = price - (currency == PAYMENT.NORMAL_CURRENCY ? Wallet.lastUpdatedCashAmt : Wallet.lastUpdatedGoldAmt);
        if (missing <= 0) return true;
        UIManager shell = UIManager.instance;
        if (currency == PAYMENT.NORMAL_CURRENCY) { if (inWorkshop) shell.ShowInsufficientCashMini(missing); else shell.ShowInsufficientCash(missing); }
        else if (inWorkshop) shell.ShowInsufficientGoldMini(missing);
        else shell.ShowInsufficientGold(missing);
        return false;
    }
}
