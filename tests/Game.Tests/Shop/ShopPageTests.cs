/*
 * Plays the shop as a customer would and checks what ends up on screen, in the wallet or in the
 * current area. A test opens a tab through the shared ShopManager.instance, acts by button name,
 * key or direct call, and then lets the game run with online.Game.Advance or Until, because
 * results appear only as frames pass. Clock.Move shifts the time of day without running frames, so
 * a test of a timer or sale moves the clock first and runs the game afterwards. Server failures
 * are planned through online.Faults before the action they are meant to hit.
 */
using Tolerance.Backend.Server;
using Tolerance.Backend.Wire;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game.Tests.Shop;

public sealed class ShopPageTests : MenuGame
{
    [Fact]
    public void A_prize_that_is_still_being_drawn_is_not_shown_after_a_log_out()
    {
        ShopManager shop = ShopManager.instance;
        shop.OpenShop(ShopTab.Finishes);
        shop.luckyBoxManager.Open(finishes: true);
        shop.luckyBoxManager.drawLuckyBoxButton.onClick.Invoke();
        // The close button locks while a prize is being drawn, so this wait makes sure that the
        // log-out lands in the middle of the draw.
        Until(() => !shop.luckyBoxManager.closeLuckyBoxButton.interactable);
        // The log-out is started but not awaited, so it overlaps the draw that is still running.
        online.Online.LogOut(null, fromSettings: false).Forget();
        online.Game.Advance(5);
        // Checks both halves of the clean-up at once: no prize is revealed, and the box can be
        // closed again.
        Assert.Equal((false, true), (shop.itemGainAnimation.isShown, shop.luckyBoxManager.closeLuckyBoxButton.interactable));
    }

    [Fact]
    public void Gold_bonus_requests_back_off_after_a_failure()
    {
        int asked = 0;
        // Requests are counted by the log lines that mention the bonus, so the count depends on
        // that word staying in the log text.
        Log.Written += (_, text) => { if (text.Contains("GoldBonus")) asked++; };
        Clock.Move(TimeSpan.FromDays(1));
        online.Faults.Plan("GetTitleData", FaultKind.Refuse, times: 100);
        online.Game.Advance(30);
        // At least one line proves that the bonus was asked for at all; more than two in 30
        // seconds would mean retrying without a growing pause.
        Assert.InRange(asked, 1, 2);
    }

    [Fact]
    public void The_mini_shop_opens_again_while_it_closes_and_never_offers_a_clip_on_cooldown()
    {
        ShopManager shop = ShopManager.instance;
        // Watching a clip first starts its cooldown, which is why the first cash offer must be
        // greyed out below.
        online.Get(PlayFabManager.instance.WatchAdGetCash());
        shop.ToggleMiniShop(true, ShopTab.Cash);
        Assert.False(shop.miniShopCashHolder.sceneObject.GetComponentsInChildren<ShopExchangeItemUI>()[0].button.interactable);
        online.Game.Advance(1);
        shop.ToggleMiniShop(false, ShopTab.Cash);
        // A fifth of a second leaves the closing under way. The reopening must win over it, or the
        // page would be gone a second later.
        online.Game.Advance(0.2f);
        shop.ToggleMiniShop(true, ShopTab.Gold);
        online.Game.Advance(1);
        Assert.True(ScriptedInput.ShowsText("More gold"));
    }

    [Fact]
    public void An_open_mini_shop_follows_the_gold_bonus()
    {
        ShopManager.instance.ToggleMiniShop(true, ShopTab.Gold);
        // Subtracting the present time turns a fixed moment into a shift, so the test lands on the
        // same day wherever the clock started.
        Clock.Move(new DateTime(2026, 3, 28) - Clock.UtcNow);
        Until(static () => ScriptedInput.ShowsText("125"));
        Clock.Move(TimeSpan.FromDays(3));
        // The mini shop is not reopened here, so the bonus figure can vanish only if the open page
        // refreshes itself.
        online.Game.Advance(2);
        Assert.False(ScriptedInput.ShowsText("125"));
    }

    [Fact]
    public void A_sign_out_during_a_doubling_leaves_the_next_supply_drop_doublable()
    {
        ItemGainAnimation reveal = ShopManager.instance.itemGainAnimation;
        reveal.AssignSupplyCrateAnimation(true);
        // Every answer to the doubling is lost, which keeps it pending until the log-out cuts it
        // off.
        online.Faults.Plan("AddCurrency", FaultKind.LoseResponse, times: 100);
        Tap("Double it");
        online.Online.LogOut(null, fromSettings: false).Forget();
        online.Game.Advance(5);
        // The same reveal object is used again, so a busy state left over from the first drop
        // would show as a disabled button.
        reveal.AssignSupplyCrateAnimation(true);
        Assert.True(reveal.adsButton.interactable);
    }

    [Fact]
    public void A_clock_set_back_does_not_lengthen_a_cooldown()
    {
        online.Get(PlayFabManager.instance.PurchaseSupplyBox());
        ShopManager.instance.OpenShop(ShopTab.SupplyDrop);
        Clock.Move(TimeSpan.FromHours(-50));
        online.Game.Advance(3);
        // The drop has just been claimed and the timer stands just under 10 hours. Adding the 50
        // hours taken off the clock would give about 59:59, which does not start with 9:59, so the
        // match on the beginning catches it.
        Assert.StartsWith("9:59:", ShopManager.instance.claimSupplyDropTimerText.text);
    }

    /// <summary>
    /// Attribute arguments must be constants, so the theory passes a name and looks up here the
    /// steps that open that screen.
    /// </summary>
    private static readonly Dictionary<string, Action<ShopManager>> Openers = new()
    {
        ["workshop"] = static _ => WorkshopManager.instance.OnOpenWorkshop(),
        ["lucky box"] = static shop => { shop.OpenShop(ShopTab.Finishes); shop.luckyBoxManager.Open(finishes: true); },
        ["odds"] = static shop => { shop.OpenShop(ShopTab.Crates); shop.oddsGunCrateButton.onClick.Invoke(); },
    };

    [Theory, InlineData("workshop"), InlineData("lucky box"), InlineData("odds")]
    public void The_plus_beside_a_balance_leads_to_where_it_is_sold(string screen)
    {
        Openers[screen](ShopManager.instance);
        online.Game.Advance(2);
        Tap("Gold Button");
        Assert.Equal(ShopTab.Gold, ShopManager.instance.openTab);
        Tap("Cash Tab"); // nothing covers the page
        Assert.Equal(ShopTab.Cash, ShopManager.instance.openTab);
    }

    [Theory, InlineData(GameArea.GunSelection), InlineData(GameArea.GunRacks), InlineData(GameArea.WeeklyEvent)]
    [InlineData(GameArea.Contest), InlineData(GameArea.Duels)]
    public void Closing_the_shop_returns_to_the_page_under_it(GameArea area)
    {
        // The visit is waited for, so the area is already current when the shop opens over it.
        online.Get(AreaRouter.instance.Visit(area));
        ShopManager.instance.OpenShop(ShopTab.Medals);
        online.Game.Advance(1);
        ShopManager.instance.CloseShop();
        online.Game.Advance(1);
        // The shop must not enter the router's history. If it did, Previous would no longer be the
        // menu and the Return below would lead to the wrong place.
        Assert.Equal((area, GameArea.Menu), (AreaRouter.instance.Current, AreaRouter.instance.Previous));
        online.Get(AreaRouter.instance.Return());
        Assert.Equal(GameArea.Menu, AreaRouter.instance.Current);
    }

    [Fact]
    public void A_gun_won_in_the_shop_can_be_built_on_return_to_the_workshop()
    {
        // The gun's page is opened before the win, so it has to catch up when the shop closes; the
        // null check proves that the button was not there beforehand.
        WorkshopManager.instance.OnOpenWorkshop();
        Tap("GLOCK Card");
        Assert.Null(ScriptedInput.Find("Build Button"));
        ShopManager.instance.OpenShop(ShopTab.Crates);
        WinGlock();
        Press(KeyCode.Escape);
        online.Game.Advance(1);
        Assert.NotNull(ScriptedInput.Find("Build Button"));
    }

    [Fact]
    public void The_tutorials_crate_is_free_once_even_if_the_racks_are_opened_again()
    {
        MainMenuManager.instance.Step1Ftue();
        MainMenuManager.instance.Step3Ftue();
        ShopManager.instance.OpenShop(ShopTab.Crates);
        Tap("Open Free");
        Until(static () => !ShopManager.instance.freeCrateAvailable);
        // Runs the same tutorial step a second time, after the free crate has been used, to show
        // that it does not hand out another.
        MainMenuManager.instance.Step3Ftue();
        Assert.False(ShopManager.instance.freeCrateAvailable);
    }

    [Theory, InlineData("Open 1"), InlineData("Draw")]
    public void A_purchase_that_fails_on_a_full_disk_says_so(string button)
    {
        GiveGold(5000);
        ShopManager.instance.OpenShop(ShopTab.Crates);
        if (button == "Draw") ShopManager.instance.luckyBoxManager.Open(finishes: true);
        online.Game.Advance(1);
        // The wildcard makes any server call fail. It is planned only after the page has opened,
        // so that the failure meets the purchase and not the loading.
        online.Faults.Plan("*", FaultKind.Refuse, BackendErrorCode.OverLimit);
        Tap(button);
        Until(static () => ScriptedInput.ShowsText("disk is full"));
    }

    [Theory, InlineData("Open 1"), InlineData("Draw"), InlineData("Bench Starter")]
    public void Enter_pressed_on_after_a_purchase_buys_no_more(string button)
    {
        ShopManager shop = ShopManager.instance;
        GiveGold(5000);
        shop.OpenShop(button == "Bench Starter" ? ShopTab.Featured : ShopTab.Crates);
        if (button == "Draw") shop.luckyBoxManager.Open(finishes: true);
        online.Game.Advance(1);
        int gold = PlayerDataManager.instance.lastUpdatedGoldAmt;
        Tap(button);
        // Waits until the first purchase has been paid, so that the balance taken next already
        // includes it and any later fall means a second purchase.
        Until(() => PlayerDataManager.instance.lastUpdatedGoldAmt < gold);
        gold = PlayerDataManager.instance.lastUpdatedGoldAmt;
        // Twenty presses 0.7 seconds apart cover 14 seconds, enough to reach the reveal and
        // whatever holds the focus after it.
        for (int i = 0; i < 20; i++)
        {
            Press(KeyCode.Enter);
            online.Game.Advance(0.7f);
        }
        Assert.Equal(gold, PlayerDataManager.instance.lastUpdatedGoldAmt);
        Assert.True(button == "Draw" ? shop.luckyBoxManager.isOpen : shop.canvas.enabled);
        // Nor does it turn from the prize won to another.
        if (button == "Draw") Assert.True(Focus.current!.GetComponentInParent<LuckyBoxContentUI>()!.item.IsOwned);
    }

    [Fact]
    public void A_click_on_a_sale_as_it_ends_does_not_buy_the_pack_that_moves_up()
    {
        GiveGold(5000);
        // Ten seconds before the day ends, so the sale is first seen and then runs out while the
        // page is open.
        Clock.Move(new DateTime(2026, 3, 6, 23, 59, 50) - Clock.UtcNow);
        ShopManager.instance.OpenShop(ShopTab.Featured);
        Until(static () => ScriptedInput.ShowsText("M2010 Sale"));
        Until(static () => !ScriptedInput.ShowsText("M2010 Sale"));
        int gold = PlayerDataManager.instance.lastUpdatedGoldAmt;
        // This tap comes as soon as the sale has gone, when the pack has only just taken its
        // place, and must be ignored. The same tap a second later buys it for 650.
        Tap("Gentleman Pack");
        online.Game.Advance(1);
        Assert.Equal(gold, PlayerDataManager.instance.lastUpdatedGoldAmt);
        Tap("Gentleman Pack");
        Until(() => PlayerDataManager.instance.lastUpdatedGoldAmt == gold - 650);
    }

    [Fact]
    public void Crate_cards_are_marked_new_upgradable_or_refunded()
    {
        ShopManager shop = ShopManager.instance;
        shop.OpenShop(ShopTab.Crates);
        // Must come before the win: the Glock was not yet owned at this point, which is what lets
        // its first card be marked new.
        shop.UpdateNewGunIDs();
        WinGlock();
        // Two refunds for three APC cards leave one card that counts: the first is ready and the
        // second and third show the refund. The second Glock is ready and not new, because the
        // card before it already introduced the gun.
        shop.AddRefundGunData(GunID.APC);
        shop.AddRefundGunData(GunID.APC);
        shop.crateAnimation.AssignTenData([.. new[] { GunID.APC, GunID.APC, GunID.APC, GunID.GLOCK, GunID.GLOCK }.Select(Gun)], isSkip: true,
            GunCrateID.ENFORCER);
        Tap("Skip Opening");
        Assert.Equal(["ready", "+ <sprite index=1>50", "+ <sprite index=1>50", "new", "ready"],
            shop.crateAnimation.tenCrateAnimationItems.Take(5).Select(static card => string.Join(' ', Badges(card))));
        Tap("Crate Done");
        Assert.True(shop.canvas.enabled);

        // Yields each lit badge, so a card that wrongly shows two gives a joined text such as "new
        // ready" and fails the comparison.
        static IEnumerable<string> Badges(CrateItemGainAnimation card)
        {
            if (card.newGunIndicatorUI.activeSelf) yield return "new";
            if (card.upgradeIndicatorUI.activeSelf) yield return "ready";
            if (card.refundUI.activeSelf) yield return card.refundText.text;
        }
    }

    [Fact]
    public void A_gun_from_a_sale_is_shown_on_one_card()
    {
        ShopManager.instance.OpenShop(ShopTab.Featured);
        ShopManager.instance.UpdateNewGunIDs();
        ShopManager.instance.crateAnimation.AssignSaleData(Gun(GunID.M4));
        Assert.True(ScriptedInput.ShowsText("M4") && ScriptedInput.ShowsText("NEW"));
        Tap("Crate Done");
        Assert.True(ShopManager.instance.canvas.enabled);
    }

    /// <summary>
    /// Grants the gun on the server side and then refreshes the inventory, without which the client
    /// would not know of it.
    /// </summary>
    private void WinGlock()
    {
        online.Change(static winner => winner.Items.Grant(new() { ItemId = "GLOCK", ItemClass = ItemClasses.Gun, CatalogVersion = CatalogNames.Guns }));
        online.Get(online.Wallet.UpdatePlayerInventory());
    }

    private static GunObject Gun(GunID id) => GunManager.instance.GetGunData(id)!;

    [Fact]
    public void Rewards_stand_in_the_order_of_their_types()
    {
        ItemGainAnimation reveal = ShopManager.instance.itemGainAnimation;
        Assert.Equal([PAYOUT.GUNS, PAYOUT.MEDAL], Shown(PAYOUT.MEDAL, PAYOUT.GUNS));
        Assert.Equal([PAYOUT.PREMIUM_CURRENCY, PAYOUT.NORMAL_CURRENCY, PAYOUT.EVENT_TICKET],
            Shown(PAYOUT.EVENT_TICKET, PAYOUT.NORMAL_CURRENCY, PAYOUT.PREMIUM_CURRENCY));

        // Reads the tiles from left to right by their position on screen, so the test checks the
        // order the player sees and not the order of creation.
        IEnumerable<PAYOUT> Shown(params PAYOUT[] kinds)
        {
            reveal.AssignIAPItemGain(new() { payout = [.. kinds.Select(static kind => new ShopItemData.PayoutData
                { payoutType = kind, payoutAmount = 1, gunData = kind == PAYOUT.GUNS ? Gun(GunID.M4) : null })] });
            online.Game.Advance(1);
            return reveal.iapItemHolder.sceneObject.GetComponentsInChildren<IAPItemGain>().OrderBy(static tile => tile.transform.position.X)
                .Select(static tile => tile.itemType);
        }
    }

    [Fact]
    public void The_supply_drop_reminder_is_scheduled_even_if_the_player_switches_tabs()
    {
        var reminders = new Reminders();
        NotificationManager.instance.service = reminders;
        ShopManager.instance.OpenShop(ShopTab.SupplyDrop);
        // The tab changes right after the claim, before any frame runs, so the reminder must not
        // depend on the supply tab staying open.
        ShopManager.instance.claimSupplyDropButton.onClick.Invoke();
        ShopManager.instance.OnTabButtonClick(ShopTab.Gold);
        online.Game.Advance(3);
        Assert.Equal(["supply_drop"], reminders.Sent);
    }

    /// <summary>
    /// Records what is sent. Cancel takes nothing out of the list, so Sent holds each reminder ever
    /// scheduled, and a duplicate would show.
    /// </summary>
    private sealed class Reminders : ILocalNotifications
    {
        public readonly List<string> Sent = [];
        public bool isAllowed => true;
        public void RequestAuthorization() { }
        public void Cancel(string notificationId) { }
        public void Send(NotificationData notification, DateTime fireTimeUtc) => Sent.Add(notification.NotificationID);
    }
}
