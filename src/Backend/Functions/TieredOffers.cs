using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>
/// Time windows of the tiered offers. The first step opens when the player first sees it, each later one when the previous step is bought. An expired window
/// never reopens.
/// </summary>
internal static class TieredOffers
{
    private const string Shown = "TieredOffersShown";

    /// <summary>Called when the client requests the current sale. Without a flash sale it shows the first step, which starts that window.</summary>
    public static void Show(Player player, bool onSale)
    {
        if (!onSale && player.LastIn(Period.Day, Shown) is null) player.AddIn(Period.Day, Shown, 1);
    }

    public static DateTime? ShownOn(Player player) =>
        player.LastIn(Period.Day, Shown) is { } day ? DateOnly.FromDayNumber(day).ToDateTime(TimeOnly.MinValue, DateTimeKind.Utc) : null;

    public static void RecordPurchase(Player player, string offer) => player.AddIn(Period.Day, BoughtOn(offer), 1);

    public static bool IsOpen(Player player, OfferEntry offer) => offer.PrevTieredIAPID is { } before
        ? player.LastIn(Period.Day, BoughtOn(before)) is { } bought && Today(player) <= bought + FeaturedTable.TIER2_DURATION_DAYS
        : player.LastIn(Period.Day, Shown) is not { } shown || Today(player) <= shown + FeaturedTable.FirstStepDays;

    private static int Today(Player player) => Schedule.Day(player.Transaction.UtcNow);
    private static string BoughtOn(string offer) => "BoughtOn:" + offer;
}
