/*
 * Checks that the player's own records can be restored from what the backend has booked. Each test
 * brings the backend or its stored records into a certain state, restarts the game so that it
 * reads them again, and then looks at the managers, the shop or the wallet. The tests also cover
 * progress not yet saved at quitting and reads that fail.
 */
using Tolerance.Backend.Server;
using Tolerance.Engine;
using Tolerance.Game.Online;

namespace Tolerance.Game.Tests.Rewards;

/// <summary>Reconciling the player's records with the backend's ledger.</summary>
public sealed class RewardRecordTests : MenuGame
{
    /// <summary>
    /// The records that the damage test overwrites together, so none of them can help to rebuild
    /// another.
    /// </summary>
    private static readonly string[] Records = ["Achievements", "DailyMission", "PlayerTieredIAPData"];

    /// <summary>
    /// Covers a missing record, JSON that is cut off, and JSON that parses but has null where lists
    /// and entries belong.
    /// </summary>
    [Theory]
    [InlineData(null)] // the game quit before it saved anything
    [InlineData("{\"progr")]
    [InlineData("""{"progressList":null,"Items":null,"LastClaimDate":"2026-03-04","Missions":[null]}""")]
    public void Lost_and_damaged_records_are_rebuilt(string? stored)
    {
        // The purchase, the ten rolls and the claimed tier are booked by the backend, which is
        // what the rebuilding has to go by.
        online.Give(CurrencyCodes.Gold, 2000);
        Assert.True(online.Get(online.Online.PurchaseFeaturedItem("starter_1", 150)));
        Assert.NotNull(online.Get(online.Online.RollTen(0)));
        AchievementManager.instance.TriggerEvent(AchievementEventType.GunCrate, 10);
        Assert.Equal(ClaimResult.Paid, online.Get(AchievementManager.instance.ClaimTier("unboxer", 0)));
        online.Game.Advance(1);
        Assert.True(online.Get(online.Online.UpdateUserData(Records.ToDictionary(static key => key, _ => stored))));

        Restart();
        AchievementProgress crates = AchievementManager.instance.GetProgress("unboxer")!;
        // Ten crates are counted again, and index 1 means that the first tier is still claimed, so
        // it can't be paid twice.
        Assert.Equal((10, 1), (crates.current, AchievementManager.GetCurrentTierIndex(crates)));
        // The unreadable text is kept under a key of its own; for a missing record the key is made
        // from an empty text and the value is null.
        Assert.Equal(stored, online.Get(online.Online.GetUserData(RecordKeys.Damaged("Achievements", stored ?? ""))));
        // The booked purchase of starter_1 moves the sequence on to the next offer.
        Assert.Equal(["starter_2"], Available(static offer => offer.isTieredIAP));
        Tap("Missions Button");
        Assert.Equal(["1/1", "1/1", "2/2", "0/1", "0/1"], DailyMissionsManager.instance.dailyMissionCards.Select(static card => card.missionProgressText.text));
    }

    [Fact]
    public void Quitting_saves_what_has_just_counted_towards_an_achievement()
    {
        // No time passes before the restart, so quitting itself has to write the count.
        AchievementManager.instance.TriggerEvent(AchievementEventType.GunCrate, 3);
        Restart();
        Assert.Equal(3, AchievementManager.instance.GetProgress("unboxer")!.current);
    }

    [Fact]
    public void A_flash_sale_is_announced_on_its_day_and_stays_bought_when_a_read_fails()
    {
        online.Give(CurrencyCodes.Gold, 2000);
        Clock.Move(TimeSpan.FromDays(2));
        online.Restart();
        Register();
        Scenes.Load(Content.Screens.Shell.ShellContent.FirstScene);
        Until(() => ScriptedInput.ShowsText("M2010 Sale"));
        ShopManager.instance.OpenShop(ShopTab.Featured);
        NewsManager.instance.HideNews();
        online.Game.Advance(1);
        Tap("M2010 Sale");
        Until(() => ShopManager.instance.itemGainAnimation.isShown);
        // One purchase must be logged once, under the offer's name.
        Assert.Equal(1, ((LocalAnalytics)FirebaseManager.instance.analytics).CountOf("purchase_flashsale_M2010 Sale"));

        // With reads refused, the shop can't confirm the purchase and must not offer the sale
        // again.
        online.Faults.Plan("GetUserData", FaultKind.Refuse, times: 10);
        ShopManager.instance.CheckFeaturedItem();
        online.Game.Advance(2);
        Assert.Empty(Available(static offer => offer.isFlashSale));
    }

    [Fact]
    public void An_older_calendar_record_keeps_its_day_and_gets_the_finish_it_missed()
    {
        // Index 7 stands for seven claimed days, so day 8 is the one the backend pays next.
        Assert.True(online.Get(online.Online.UpdateUserData(new() { [RecordKeys.DailyAvailable] = "false", ["DailyIndex"] = "7" })));
        Clock.Move(TimeSpan.FromDays(7));
        Restart();
        Assert.Contains(online.Wallet.camoOwnedList, static item => item.ItemId == nameof(CamoID.FDE));
        Assert.Equal(ClaimResult.Paid, online.Get(online.Online.OnClaimedDailies(8)));
    }

    private static IEnumerable<string> Available(Func<ShopItemData, bool> kind) =>
        ShopManager.instance.offers.featuredItems.Where(offer => offer.available && kind(offer)).Select(static offer => offer.itemId);
}
