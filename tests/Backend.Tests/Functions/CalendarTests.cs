/*
 * Moves the clock of a test title and checks what its title data and functions answer at each
 * moment. A test sets title.UtcNow and then asks again, either through Read, which evaluates one
 * entry for the present time, or through title.Call, which takes the way a client would. xUnit
 * builds a new instance for each test, so a moved clock does not reach the next test.
 */
using System.Text.Json.Nodes;

namespace Tolerance.Backend.Tests.Functions;

/// <summary>Seasons, weeks, themes and sales depend only on the clock.</summary>
public sealed class CalendarTests : IDisposable
{
    private readonly TestTitle title = new();

    public void Dispose() => title.Dispose();

    /// <summary>
    /// Each entry is a function of the time, so the same key can give another answer after the
    /// clock moves.
    /// </summary>
    private JsonNode Read(string key) => JsonNode.Parse(title.Store.Title.Data[key](title.UtcNow))!;

    [Fact]
    public void Rounds_follow_each_other_without_a_gap()
    {
        foreach ((string key, string end, int days) in new[] { ("WeeklyEvent", "EndDateTime", 7), ("PVPEventData", "EndDateTime", 14) })
        {
            // The second pass starts at the time where the first one left the clock, which is why
            // the running round is read afresh here.
            JsonNode before = Read(key);
            DateTime ends = DateTime.Parse((string)before[end]!, System.Globalization.CultureInfo.InvariantCulture,
                System.Globalization.DateTimeStyles.RoundtripKind);
            // The end belongs to the next round: one second earlier the version is unchanged, at
            // the end itself it is one higher.
            title.UtcNow = ends.AddSeconds(-1);
            Assert.Equal((int)before["CurrentVersion"]!, (int)Read(key)["CurrentVersion"]!);
            title.UtcNow = ends;
            Assert.Equal((int)before["CurrentVersion"]! + 1, (int)Read(key)["CurrentVersion"]!);
            Assert.StartsWith(ends.AddDays(days).ToString("yyyy-MM-ddTHH:mm:ss.000"), (string)Read(key)[end]!);
        }
    }

    [Fact]
    public void Theme_season_and_sale_change_on_their_days()
    {
        Assert.Equal("Season 10", (string?)Read("SeasonEndInfo")["CurrentSeasonHeader"]);
        string theme = title.Store.Title.Data["CurrentThemeIndex"](title.UtcNow);
        string? told = (string?)title.Call("GetTitleDataFromServer", """{"ValueToGet":"BuildTheme"}""");
        // The index counts from one, so index 3 means Themes[2].
        Assert.Contains(TestTitle.Tables.Contest.Themes[int.Parse(theme) - 1].ThemeTitle, told);
        Assert.Contains("\"SaleAvailable\":false", (string?)title.Call("GetTitleDataFromServer", """{"ValueToGet":"FlashSale"}"""));

        var sales = new List<string>();
        for (int day = 0; day < 21; day++)
        {
            title.UtcNow = title.UtcNow.AddDays(1);
            JsonNode sale = JsonNode.Parse((string)title.Call("GetTitleDataFromServer", """{"ValueToGet":"FlashSale"}""")!)!;
            if ((bool)sale["SaleAvailable"]!) sales.Add((string)sale["OnSaleItem"]!);
        }
        // Both sides are sorted, so this checks that 21 days offer each item of the calendar as
        // often as it is listed, not on which day.
        Assert.Equal(TestTitle.Tables.Featured.FlashSaleCalendar.Order.Order(), sales.Order());
        Assert.NotEqual(theme, title.Store.Title.Data["CurrentThemeIndex"](title.UtcNow));
    }

    [Fact]
    public void A_gold_pack_holds_more_while_the_bonus_runs()
    {
        title.Prepare(p => p.Wallet.Add("CS", 100_000));
        while ((bool)Read("GoldBonus")["Available"]!) title.UtcNow = title.UtcNow.AddDays(1);
        // The same 40,000 cash buys 1100 gold without the bonus and 1375 with it, a quarter more.
        // The loops step day by day to find both states, so the test does not depend on the
        // starting date.
        Assert.Equal(1100, (int)title.Call("ExchangeGD", """{"cash":40000}""")!["GD"]!);
        while (!(bool)Read("GoldBonus")["Available"]!) title.UtcNow = title.UtcNow.AddDays(1);
        Assert.Equal(1375, (int)title.Call("ExchangeGD", """{"cash":40000}""")!["GD"]!);
    }
}
