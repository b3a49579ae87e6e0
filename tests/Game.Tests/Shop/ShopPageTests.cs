using Tolerance.Backend.Server;
using Tolerance.Engine;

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
        Until(() => !shop.luckyBoxManager.closeLuckyBoxButton.interactable);
        online.Online.LogOut(null, fromSettings: false).Forget();
        online.Game.Advance(5);
        Assert.Equal((false, true), (shop.itemGainAnimation.isShown, shop.luckyBoxManager.closeLuckyBoxButton.interactable));
    }

    [Fact]
    public void A_service_in_trouble_is_not_asked_for_the_gold_bonus_every_second()
    {
        int asked = 0;
        Log.Written += (_, text) => { if (text.Contains("GoldBonus")) asked++; };
        Clock.Move(TimeSpan.FromDays(1));
        online.Faults.Plan("GetTitleData", FaultKind.Refuse, times: 100);
        online.Game.Advance(30);
        Assert.InRange(asked, 1, 2);
    }
}
