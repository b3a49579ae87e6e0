using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Currency exchange: the gold, cash and ticket tabs, and the workshop's mini shop.</summary>
public sealed partial class ShopManager
{
    private const float MiniShopSeconds = 0.5f;
    private const uint GoldLight = 0xE0A030;

    [NotCloned] private TileList<ShopExchangeItemUI> goldItemUIPool = null!, cashItemUIPool = null!, ticketItemUIPool = null!;
    [NotCloned] private TileList<ShopExchangeItemUI> miniGoldItemUIPool = null!, miniCashItemUIPool = null!;

    private void BindMiniShop()
    {
        const string small = "Mini Shop Pack Prefab";
        (goldItemUIPool, cashItemUIPool, ticketItemUIPool) = (new("Shop Gold Item Prefab", goldItemsHolder), new("Shop Cash Item Prefab", cashItemsHolder),
            new("Shop Ticket Item Prefab", ticketItemsHolder));
        (miniGoldItemUIPool, miniCashItemUIPool) = (new(small, miniShopGoldHolder), new(small, miniShopCashHolder));
        closeMiniShopButton.OnClick(Sound.PlayButtonBack, () => ToggleMiniShop(false, ShopTab.Gold));
    }

    private void ToggleGoldTab(bool state) { if (ToggleTab(goldTabActiveButtonObj, goldUI, state)) ShowPacks(goldItemUIPool, offers.goldItems, GoldLight); }
    private void ToggleCashTab(bool state) { if (ToggleTab(cashTabActiveButtonObj, cashUI, state)) ShowPacks(cashItemUIPool, offers.cashItems, GoldLight); }
    private void ToggleTicketTab(bool state) { if (ToggleTab(ticketTabActiveButtonObj, ticketUI, state)) ShowPacks(ticketItemUIPool, offers.ticketItems, 0); }

    private void ShowPacks(TileList<ShopExchangeItemUI> tiles, IReadOnlyList<ShopItemData> packs, uint light)
    {
        stage!.ShowRoom();
        stage.LightWall(light);
        List(tiles, packs, inWorkshop: false);
    }

    private void List(TileList<ShopExchangeItemUI> tiles, IReadOnlyList<ShopItemData> packs, bool inWorkshop)
    {
        tiles.Show(packs, (tile, pack) => tile.Assign(pack, pack.payout[0].payoutType == PAYOUT.PREMIUM_CURRENCY ? goldBonusPercentage : 0, () =>
        {
            Sound.PlayButton1SFX();
            Buy(pack, inWorkshop).Forget("Buying a pack");
        }));
        UpdateCooldowns();
    }

    /// <summary>Opens or closes the popup that sells gold or cash over the current page.</summary>
    public void ToggleMiniShop(bool state, ShopTab tab)
    {
        closeMiniShopButton.interactable = state;
        if (!state)
        {
            miniShopUI.DOClosePanelAnimation(() => miniShopCanvas.enabled = false, MiniShopSeconds);
            return;
        }
        bool cash = tab == ShopTab.Cash;
        miniShopCashUI.SetActive(cash);
        miniShopGoldUI.SetActive(!cash);
        miniShopHeader.text = cash ? "More cash" : "More gold";
        if (cash) List(miniCashItemUIPool, offers.cashItems, inWorkshop: true); else List(miniGoldItemUIPool, offers.goldItems, inWorkshop: true);
        ShowGoldBonus();
        if (miniShopCanvas.enabled) return;
        miniShopCanvas.enabled = true;
        miniShopUI.DoOpenPanelAnimation(null, MiniShopSeconds);
    }

    private async Task Buy(ShopItemData pack, bool inWorkshop)
    {
        PAYOUT kind = pack.payout[0].payoutType;
        PlayFabManager online = PlayFabManager.instance;
        if (pack.paymentType == PAYMENT.ADS)
        {
            AdsManager.instance.ShowRewardedAds(() => Fetch().Forget("Claiming an ad reward"), AdsManager.ShowNoAds);
            return;
        }
        if (!CanPay(pack.paymentType, pack.price, inWorkshop)) return;
        Reveal(await (kind switch
        {
            PAYOUT.PREMIUM_CURRENCY => online.PurchaseGold(pack.price),
            PAYOUT.NORMAL_CURRENCY => online.PurchaseCash(pack.price),
            _ => online.PurchaseTicket(pack.price),
        }));

        async Task Fetch() => Reveal(await (kind == PAYOUT.NORMAL_CURRENCY ? online.WatchAdGetCash() : online.WatchAdGetEventTicket()));
        // Shows the amount that the backend reports, bonus included.
        void Reveal(int paid) { if (paid > 0) itemGainAnimation.AssignIAPItemGain(ShopItemData.Of(kind, paid)); }
    }
}
