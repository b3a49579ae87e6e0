/*
 * Sells gold, cash and tickets on three tabs, and gold or cash in a popup over the current page.
 * The tabs and the popup fill separate tile lists from the same offers through List, which ties
 * each tile to the purchase method for its currency. That method checks the player's funds or
 * shows an ad, calls PlayFabManager and passes the amount it returns to Reveal.
 */
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Currency exchange: the gold, cash and ticket tabs, and the workshop's mini shop.</summary>
public sealed partial class ShopManager
{
    private const float MiniShopSeconds = 0.5f;
    private const uint GoldLight = 0xE0A030;

    [NotCloned] private TileList<ShopExchangeItemUI> goldItemUIPool = null!, cashItemUIPool = null!, ticketItemUIPool = null!;
    [NotCloned] private TileList<ShopExchangeItemUI> miniGoldItemUIPool = null!, miniCashItemUIPool = null!;

    /// <summary>
    /// Creates the lists for the three tabs as well as the popup's, so it must run before any of
    /// them is shown.
    /// </summary>
    private void BindMiniShop()
    {
        const string gold = "Shop Gold Item Prefab", cash = "Shop Cash Item Prefab";
        (goldItemUIPool, miniGoldItemUIPool) = (new(gold, goldItemsHolder), new(gold, miniShopGoldHolder));
        (cashItemUIPool, miniCashItemUIPool) = (new(cash, cashItemsHolder), new(cash, miniShopCashHolder));
        ticketItemUIPool = new("Shop Ticket Item Prefab", ticketItemsHolder);
        // The tab argument has no effect when closing.
        closeMiniShopButton.OnClick(Sound.PlayButtonBack, () => ToggleMiniShop(false, ShopTab.Gold));
    }

    private void ToggleGoldTab(bool state) { if (TogglePackTab(goldTabActiveButtonObj, goldUI, state, GoldLight)) InitializeGoldItems(goldItemUIPool); }
    private void ToggleCashTab(bool state) { if (TogglePackTab(cashTabActiveButtonObj, cashUI, state, GoldLight)) InitializeCashItems(cashItemUIPool); }
    private void ToggleTicketTab(bool state) { if (TogglePackTab(ticketTabActiveButtonObj, ticketUI, state, 0)) InitializeTicketItems(); }

    /// <summary>
    /// Returns false when ToggleTab does, and the caller then leaves its list unfilled and the
    /// stage as it is.
    /// </summary>
    private bool TogglePackTab(SceneObject marker, SceneObject page, bool state, uint light)
    {
        if (!ToggleTab(marker, page, state)) return false;
        stage!.ShowRoom();
        stage.LightWall(light);
        return true;
    }

    /// <param name="inWorkshop">Lists them in the mini shop, which keeps a player without enough money at the bench.</param>
    private void InitializeGoldItems(TileList<ShopExchangeItemUI> tiles, bool inWorkshop = false) =>
        List(tiles, offers.goldItems, pack => OnBuyGoldButtonClick(pack, inWorkshop));

    private void InitializeCashItems(TileList<ShopExchangeItemUI> tiles, bool inWorkshop = false) =>
        List(tiles, offers.cashItems, pack => OnBuyCashButtonClick(pack, inWorkshop));

    private void InitializeTicketItems() => List(ticketItemUIPool, offers.ticketItems, OnBuyTicketButtonClick);

    private void List(TileList<ShopExchangeItemUI> tiles, IReadOnlyList<ShopItemData> packs, Func<ShopItemData, Task> buy)
    {
        // The first payout decides whether the bonus applies: with a fraction of 0.5, gold packs
        // get 0.5 and cash or ticket packs get 0.
        tiles.Show(packs, (tile, pack) => tile.Assign(pack, pack.payout[0].payoutType == PAYOUT.PREMIUM_CURRENCY ? goldBonusPercentage : 0, () =>
        {
            Sound.PlayButton1SFX();
            buy(pack).Forget("Buying a pack");
        }));
        // Gives the new tiles their cooldown at once instead of at the next tick. UpdateAdCooldown
        // writes to the first tile of a list only, so the ad offer has to lead the cash and ticket
        // offers.
        UpdateCooldowns();
    }

    /// <summary>Opens or closes the popup that sells gold or cash over the current page.</summary>
    public void ToggleMiniShop(bool state, ShopTab tab)
    {
        bool wasOpen = miniShopCanvas.enabled && closeMiniShopButton.interactable; // not while it closes
        // Has to come after wasOpen is read. While the popup closes, its canvas stays enabled
        // until the animation ends, and this flag is what marks it as closing.
        closeMiniShopButton.interactable = state;
        if (!state)
        {
            miniShopUI.DOClosePanelAnimation(() => miniShopCanvas.enabled = false, MiniShopSeconds);
            return;
        }
        // Any tab other than Cash opens the gold list.
        bool cash = tab == ShopTab.Cash;
        miniShopCashUI.SetActive(cash);
        miniShopGoldUI.SetActive(!cash);
        miniShopHeader.text = cash ? "More cash" : "More gold";
        miniShopCanvas.enabled = true; // before the tiles, whose cooldowns are shown only while it is
        if (cash) InitializeCashItems(miniCashItemUIPool, inWorkshop: true); else InitializeGoldItems(miniGoldItemUIPool, inWorkshop: true);
        // Comes after the gold page is switched on or off, because the popup's countdown is shown
        // only with that page.
        ShowGoldBonus();
        // Switching between gold and cash in an open popup swaps the list without replaying the
        // animation.
        if (!wasOpen) miniShopUI.DoOpenPanelAnimation(null, MiniShopSeconds);
    }

    private async Task OnBuyGoldButtonClick(ShopItemData pack, bool inWorkshop)
    {
        if (CanPay(pack.paymentType, pack.price, inWorkshop)) Reveal(PAYOUT.PREMIUM_CURRENCY, await PlayFabManager.instance.PurchaseGold(pack.price));
    }

    private async Task OnBuyCashButtonClick(ShopItemData pack, bool inWorkshop)
    {
        // An ad offer skips CanPay, and its cash is claimed only in the callback given to
        // ShowRewardedAds.
        if (pack.paymentType == PAYMENT.ADS)
            AdsManager.instance.ShowRewardedAds(() => OnWatchAdGetCashCallBack().Forget("Claiming an ad's cash"), AdsManager.ShowNoAds);
        else if (CanPay(pack.paymentType, pack.price, inWorkshop))
            Reveal(PAYOUT.NORMAL_CURRENCY, await PlayFabManager.instance.PurchaseCash(pack.price));
    }

    private async Task OnBuyTicketButtonClick(ShopItemData pack)
    {
        if (pack.paymentType == PAYMENT.ADS)
            AdsManager.instance.ShowRewardedAds(() => OnWatchAdGetEventTicketCallBack().Forget("Claiming an ad's tickets"), AdsManager.ShowNoAds);
        else if (CanPay(pack.paymentType, pack.price))
            Reveal(PAYOUT.EVENT_TICKET, await PlayFabManager.instance.PurchaseTicket(pack.price));
    }

    private async Task OnWatchAdGetCashCallBack() => Reveal(PAYOUT.NORMAL_CURRENCY, await PlayFabManager.instance.WatchAdGetCash());
    private async Task OnWatchAdGetEventTicketCallBack() => Reveal(PAYOUT.EVENT_TICKET, await PlayFabManager.instance.WatchAdGetEventTicket());

    /// <summary>Shows the amount that the backend reports, bonus included; 0 if it refused.</summary>
    private void Reveal(PAYOUT kind, int paid) { if (paid > 0) itemGainAnimation.AssignIAPItemGain(ShopItemData.Of(kind, paid)); }
}
