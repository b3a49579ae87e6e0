/*
 * Checks purchases, upgrades, rewards and card counts against the balances and items they leave
 * behind. Tests bring the player into a state directly through title.Prepare, then send requests
 * through title.Call, or through title.Refusal when the server must say no. Several expected
 * values rest on the starting balances of the test title, 200 gold and 800 cash. Others are worked
 * out from the game tables, so they follow when a table changes.
 */
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Tests.Functions;

public sealed class EconomyFunctionTests : IDisposable
{
    private readonly TestTitle title = new();

    public void Dispose() => title.Dispose();

    /// <summary>
    /// Adds cards inside the running transaction without passing through a function, so no price or
    /// claim rule applies.
    /// </summary>
    private static ItemInstance Grant(Player player, string gun, int cards) =>
        player.Items.Grant(player.Transaction.Title.FindItem(CatalogNames.Guns, gun)!, cards);

    /// <summary>
    /// Level and card count are kept as text in the item's custom data, hence the string pairs in
    /// the assertions. The var pattern matches always and only gives the data a name.
    /// </summary>
    private (string Level, string Cards) Gun(string gun) =>
        title.Read(p => p.Items.Find(CatalogNames.Guns, gun)!.CustomData!) is var data ? (data["level"], data["itemCount"]) : default;

    [Fact]
    public void An_upgrade_takes_cards_and_cash_of_the_gun_s_own_table()
    {
        // Two grants of one card each end in one gun with two cards, not in two guns.
        title.Prepare(p => { Grant(p, "M4", 1); Grant(p, "M4", 1); });
        string upgrade = $$"""{"playerID":"SELF","itemInstanceID":"{{title.M4}}","playerLevel":1,"gunLevel":LEVEL,"upgradeCardCost":1}""";
        title.Call("UpgradeGun", upgrade.Replace("LEVEL", "1"));
        // The first upgrade takes one of two cards and 150 of 800 cash, and raises the player
        // level to 2 as well.
        Assert.Equal(("2", "1"), Gun("M4"));
        Assert.Equal(800 - 150, title.Balance("CS"));
        Assert.Equal(2, title.Read(p => p.Statistics.Get(StatisticNames.PlayerLevel)));
        title.Call("UpgradeGun", upgrade.Replace("LEVEL", "2"));
        // The second upgrade used the last card, so the third fails for cards.
        Assert.Equal("Not enough cards", title.Refusal("UpgradeGun", upgrade.Replace("LEVEL", "3")));
    }

    /// <summary>
    /// The last three numbers are cards held, cards pulled and cards paid back. With 30 held and 3
    /// pulled, 33 is one more than 32; with 5 and 10, all 15 are still of use. At level 10 no card
    /// is needed, so both pulled ones are surplus.
    /// </summary>
    [Theory]
    [InlineData(CatalogNames.Guns, "M1911", 1, 30, 3, 1)] // the maximum level takes 32 cards, so one of these three is surplus
    [InlineData(CatalogNames.Guns, "M1911", 1, 32, 1, 1)]
    [InlineData(CatalogNames.Guns, "M1911", 10, 0, 2, 2)]
    [InlineData(CatalogNames.Guns, "M1911", 1, 5, 10, 0)]
    [InlineData(CatalogNames.FlashSales, "M4", 10, 0, 2, 0)] // a sale would pay back more than it costs
    public void Crate_cards_that_a_gun_cannot_use_pay_back_half_a_pull(string catalog, string gun, int level, int held, int pulled, int surplus)
    {
        // The grant creates the gun, and SetData then replaces its level and count with those of
        // the row.
        title.Prepare(p => p.Items.SetData(Grant(p, gun, 1), ("level", level.ToString()), ("itemCount", held.ToString())));
        int gold = title.Balance("GD");
        var bundle = new CatalogItem { ItemId = "x", CatalogVersion = catalog, Bundle = new() { BundledItems = [.. Enumerable.Repeat(gun, pulled)] } };
        title.Prepare(p => Bundles.Open(p, bundle, Random.Shared));
        // Each surplus card pays 50 gold. It is still added to the count, as the next assertion
        // shows, and the level does not move.
        Assert.Equal(gold + surplus * 50, title.Balance("GD"));
        Assert.Equal((level.ToString(), (held + pulled).ToString()), Gun(gun));
    }

    [Fact]
    public void An_achievement_pays_at_the_goal_that_the_player_first_saw()
    {
        const string claim = """{"currency":"GD","amount":20,"reason":"Achievement","achievementId":"unboxer","tier":0}""";
        title.Call("ReadRewardLedger");
        title.Prepare(static p => VerifiedProgress.Record(p, TrackedAction.OpenCrate, 2));
        // Two opened crates do not reach the goal in today's table, so the claim fails until a
        // lower goal is on record for this player.
        title.Refusal("AddCurrency", claim);
        title.Prepare(static p => p.ServerData.Write("AchievementGoals", """{"unboxer":[2]}""")); // the table asked for two crates then
        // Reading the ledger again must leave the stored goal of two in place, or the claim below
        // would be refused as before.
        title.Call("ReadRewardLedger");
        title.Call("AddCurrency", claim);
    }

    [Fact]
    public void Reported_cards_must_have_been_granted_and_count_once()
    {
        title.Prepare(p => Grant(p, "M4", 3));
        // The three cards are in the count already, so reporting two of them changes nothing and
        // the count stays 3.
        title.Call("IncreaseGunItemCount", """{"playerID":"SELF","itemID":"M4","amtAdded":2}""");
        Assert.Equal("3", Gun("M4").Cards);
        // Two more would make four reported cards, but only three were granted.
        title.Refusal("IncreaseGunItemCount", """{"playerID":"SELF","itemID":"M4","amtAdded":2}""");
    }

    [Fact]
    public void A_lucky_box_gives_every_prize_once_and_then_is_empty()
    {
        title.Prepare(p => p.Wallet.Add("GD", 10_000));
        HashSet<string> left = [.. TestTitle.Tables.Camos.Camos.Where(c => c.ItemUnlockMethod == ItemUnlockMethod.LUCKY_BOX).Select(c => c.CamoID.ToString())];
        // Prices rise along the list, one for each roll. Remove returns false for a prize that
        // came before or does not belong to the box, so each roll must give a new one.
        foreach (int price in TestTitle.Tables.LuckyBoxes.CamoLuckyGoldCost)
            Assert.True(left.Remove((string)title.Call("RollLuckyBox",
                $$"""{"catalogVersion":"GunCamoCatelog","price":{{price}}}""")!["ItemGrantResults"]![0]!["ItemId"]!));
        Assert.Empty(left);
        // 10,200 is the starting gold of 200 and the 10,000 added above.
        Assert.Equal(10_200 - TestTitle.Tables.LuckyBoxes.CamoLuckyGoldCost.Sum(), title.Balance("GD"));
        Assert.Equal("The box is empty", title.Refusal("RollLuckyBox", """{"catalogVersion":"GunCamoCatelog","price":420}"""));
    }

    [Fact]
    public void The_missions_pay_once_three_were_done()
    {
        const string claim = """{"currency":"GD","amount":40,"reason":"DailyMissions"}""";
        title.Call("grantItemToUser", """{"itemId":"MPX"}""");
        title.Refusal("AddCurrency", claim);
        // 23.95 hours is 23:57, so ten minutes later it is 00:07 on the next day.
        title.UtcNow = title.UtcNow.Date.AddHours(23.95);
        title.Call("EnterDuel");
        title.UtcNow = title.UtcNow.AddMinutes(10); // the duel ends on the next day, and counts there
        title.Refusal("AddCurrency", claim);
        // The event costs a ticket. Entering it is the step that makes the same claim succeed, and
        // the claim after that is refused because the day is paid.
        title.Prepare(p => p.Wallet.Add("ET", 1));
        title.Call("EnterWeeklyEvent", $$"""{"eventId":{{title.WeeklyEvent}}}""");
        title.Call("AddCurrency", claim);
        title.Refusal("AddCurrency", claim);
    }

    [Fact]
    public void Short_balances_are_refused_in_the_words_clients_look_for()
    {
        Assert.Equal("Not enough gold", title.Refusal("ExchangeCS", """{"gold":250}"""));
        Assert.Equal("Not enough gold", title.Refusal("ExchangeET", """{"gold":900}"""));
        Assert.Contains("Not enough medal", title.Refusal("PurchaseMedalItem", """{"itemId":"COPPER","price":600}"""));
        // Takes all the starting gold, so even the cheapest roll cannot be paid.
        title.Prepare(p => p.Wallet.TryTake("GD", 200));
        Assert.Contains("Not enough money", title.Refusal("RollLuckyBox", """{"catalogVersion":"GunCamoCatelog","price":80}"""));
    }

    [Fact]
    public void The_calendar_pays_one_day_after_the_other()
    {
        (int gold, int cash) = (title.Balance("GD"), title.Balance("CS"));
        for (int day = 1; day <= 30; day++)
        {
            title.Call("ClaimDailyReward", $$"""{"DailyIndex":{{day}}}""");
            title.UtcNow = title.UtcNow.AddDays(2); // missed days cost nothing
        }
        var first = TestTitle.Tables.Calendar.CalenderReward1;
        // Thirty claims run through the first reward table and two days into the second.
        var paid = first.Concat(TestTitle.Tables.Calendar.CalenderReward2.Take(2)).ToList();
        Assert.Equal(gold + paid.Where(d => d.RewardType == DAILY_REWARD_TYPE.GOLD).Sum(d => d.CurrencyAmount), title.Balance("GD"));
        Assert.Equal(cash + paid.Where(d => d.RewardType == DAILY_REWARD_TYPE.CASH).Sum(d => d.CurrencyAmount), title.Balance("CS"));
        Assert.True(title.Read(p => p.Items.Owns(CatalogNames.Camos, "FDE")));
        Assert.Contains("\"DailyIndex\":30,\"DailyClaimed\":true", title.Read(p => p.Data["DailyAvailable"]));
    }

    [Fact]
    public void A_forged_calendar_count_is_no_larger_than_the_account_is_old()
    {
        // The player data says 27 days were claimed, but the account is new, so neither day 28 nor
        // the camo FDE from the calendar may be handed out.
        title.Prepare(p => p.Data.Write("DailyIndex", "27"));
        title.Refusal("ClaimDailyReward", """{"DailyIndex":28}""");
        title.Refusal("grantItemsToUser", """{"catalogVersion":"GunCamoCatelog","itemIds":["FDE"]}""");
    }

    [Fact]
    public void Steps_of_a_tiered_offer_open_one_after_another()
    {
        title.Prepare(p => p.Wallet.Add("GD", 5000));
        // There is gold enough, so this refusal is about the first step, which has not been
        // bought.
        title.Refusal("PurchaseFeaturedItem", """{"itemId":"starter_2","price":300}""");
        title.Call("PurchaseFeaturedItem", """{"itemId":"starter_1","price":150}""");
        Assert.Equal(("1", "3"), Gun("M1911"));
        title.UtcNow = title.UtcNow.AddDays(4);
        // The first step is bought by now, but four days later the second has closed.
        title.Refusal("PurchaseFeaturedItem", """{"itemId":"starter_2","price":300}""");
    }

    [Theory, InlineData(7, true), InlineData(8, false)]
    public void The_first_step_closes_a_week_after_the_player_saw_it(int days, bool open)
    {
        title.UtcNow = title.UtcNow.AddDays(3); // no flash sale on that day, nor 7 and 8 days later
        // This request is how the player first sees the offer, and its week runs from here: day 7
        // is still open, day 8 is not.
        title.Call("GetTitleDataFromServer", """{"ValueToGet":"FlashSale"}""");
        title.UtcNow = title.UtcNow.AddDays(days);
        if (open) title.Call("PurchaseFeaturedItem", """{"itemId":"starter_1","price":150}""");
        else Assert.Equal("The offer is not available", title.Refusal("PurchaseFeaturedItem", """{"itemId":"starter_1","price":150}"""));
    }
}
