using System.Collections;
using System.Globalization;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Rewards on a cooldown: the supply drop, and the ads for cash and tickets.</summary>
public sealed partial class ShopManager
{
    private const float OpeningSeconds = 0.7f, SecondsBetweenReads = 20;

    [NotCloned] private GunCase? supplyCase;
    [NotCloned] private double nextTokenRead;
    [NotCloned] private bool opening;

    public bool supplyDropReady { get; private set; }

    private void BindSupplyDrop() => claimSupplyDropButton.OnClick(Sound.PlayButton1SFX, () => ClaimSupplyDrop().Forget("Claiming the supply drop"));

    private void ToggleSupplyTab(bool state)
    {
        supplyTabButton.interactable = !state;
        if (!ToggleTab(supplyTabActiveButtonObj, supplyUI, state)) return;
        supplyCase = stage!.ShowCase("Crates/Supply", supplyFrame);
        stage.LightWall(0x30A0B0);
        ShopSprites.Of(PAYOUT.PREMIUM_CURRENCY, GameTables.Shipped.Wallet.Bonuses.SupplyDropGold); // preload for the reward screen
        if (!supplyDropReady) supplyCase.ShowOpen(Color.white, 0);
        UpdateCooldowns();
    }

    private async Task ClaimSupplyDrop()
    {
        opening = true;
        try { if (await PlayFabManager.instance.PurchaseSupplyBox() > 0) await OnSupplyBoxCallBack(); }
        finally { opening = false; UpdateCooldowns(); }
    }

    /// <summary>Plays the opening animation and shows the gold.</summary>
    private async Task OnSupplyBoxCallBack()
    {
        AchievementManager.instance.TriggerEvent(AchievementEventType.SupplyCrate, 1);
        NotificationManager.instance.ScheduleSupplyBox();
        if (openTab != ShopTab.SupplyDrop) return;
        Sound.PlayOpenCrate1();
        supplyCase!.Unlatch(0);
        supplyCase.Unlatch(1);
        supplyCase.Open(Color.Hex(0xF6C945u), 3);
        await Wait.Seconds(OpeningSeconds);
        if (opening) itemGainAnimation.AssignSupplyCrateAnimation(true); // else the player has signed out
    }

    /// <summary>Updates the badges and cooldowns. Runs every second and whenever the balances change.</summary>
    private void UpdateCooldowns()
    {
        CheckForSupplyDrop();
        CashCountDown();
        EventTicketCountDown();
    }

    private void CheckForSupplyDrop()
    {
        bool ready = IsReady(CurrencyCodes.SupplyDrops, out TimeSpan left);
        if (!opening && ready != supplyDropReady) SetSupplyCrateState(ready);
        claimSupplyDropButton.SetActive(ready);
        claimSupplyDropTimerBG.SetActive(!ready);
        if (openTab == ShopTab.SupplyDrop) SupplyDropCountDown(left);
        ToggleSupplyDropAlertUI(ready);
    }

    private void SupplyDropCountDown(TimeSpan left) => claimSupplyDropTimerText.text = left.ToString(@"h\:mm\:ss", CultureInfo.InvariantCulture);

    private void CashCountDown() => UpdateAdCooldown(CurrencyCodes.CashClips, watchAdForCashAvailableUI,
        static wait => $"{(int)wait.TotalHours}h {wait.Minutes}m", cashItemUIPool, miniCashItemUIPool);

    private void EventTicketCountDown() => UpdateAdCooldown(CurrencyCodes.TicketClips, watchAdForTicketAvailableUI,
        static wait => $"{wait.Minutes}m {wait.Seconds}s", ticketItemUIPool);

    /// <summary>Shows the case closed when a drop is ready, and open while the next one is on its way.</summary>
    private void SetSupplyCrateState(bool ready)
    {
        supplyDropReady = ready;
        if (openTab == ShopTab.SupplyDrop) ToggleSupplyTab(true);
    }

    /// <summary>During the tutorial the menu badge stays off until the shop unlocks with its free crate.</summary>
    private void ToggleSupplyDropAlertUI(bool state)
    {
        MainMenuManager menu = MainMenuManager.instance;
        bool inTutorial = GameManager.instance.tutorialActive;
        supplyTabAlertObj.SetActive(state && !inTutorial);
        menu.ActivateAlert(menu.mainMenuShopAlertObj, inTutorial ? !menu.shopLocked : state || freeCrateAvailable);
    }

    private void UpdateAdCooldown(string token, SceneObject badge, Func<TimeSpan, string> format, params ReadOnlySpan<TileList<ShopExchangeItemUI>> lists)
    {
        bool ready = IsReady(token, out TimeSpan left);
        badge.SetActive(ready && !GameManager.instance.tutorialActive);
        if (openTab is ShopTab.Cash or ShopTab.Tickets || miniShopCanvas.enabled)
            foreach (TileList<ShopExchangeItemUI> list in lists)
                if (list.Shown.FirstOrDefault() is { } clip) clip.ShowCooldown(ready, format(left));
    }

    /// <summary>Whether a token is available. The backend recharges them, so the balances are refetched when a cooldown ends.</summary>
    private bool IsReady(string token, out TimeSpan left)
    {
        left = TimeSpan.Zero;
        if (Wallet.Balance(token) > 0) return true;
        if (!Wallet.rechargeTimes.TryGetValue(token, out var recharge)) return false;
        left = recharge.RechargeTime - Clock.UtcNow;
        // A cooldown longer than the one fetched means that the clock was set back.
        if (left > TimeSpan.Zero && left.TotalSeconds <= recharge.SecondsToRecharge) return false;
        left = TimeSpan.Zero;
        if (Time.unscaledTimeAsDouble < nextTokenRead) return false;
        nextTokenRead = Time.unscaledTimeAsDouble + SecondsBetweenReads;
        Wallet.UpdateCurrencyUI().Forget("Fetching the recharged tokens");
        return false;
    }

    private IEnumerator EverySecond()
    {
        var second = new WaitSeconds(1);
        while (true)
        {
            yield return second;
            if (!PlayFabManager.instance.isClientLoggedIn) continue;
            UpdateCooldowns();
            ShopEventTimer();
            SaleManager.instance.UpdateTimer();
        }
    }
}
