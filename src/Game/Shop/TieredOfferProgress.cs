using System.Globalization;

namespace Tolerance.Game;

/// <summary>
/// Tiered offers, which unlock in sequence: the first when the player first sees it, each later one when the previous is bought. An expired offer never
/// returns.
/// </summary>
/// <param name="firstShown">The day the backend opened the first tier; used if the record has lost its dates.</param>
public sealed class TieredOfferProgress(IReadOnlyList<CurrentTieredIAPData> currentTieredIAPList, List<PlayerTieredIAPData> playerTieredIAPList,
    DateTime? firstShown = null)
{
    /// <summary>The records have unsaved changes.</summary>
    public bool Changed { get; set; }
    public List<PlayerTieredIAPData> Records => playerTieredIAPList;

    /// <summary>When the offer closes, or null if it isn't open now.</summary>
    public DateTime? EndOf(ShopItemData offer, DateTime now)
    {
        if (currentTieredIAPList.FirstOrDefault(entry => entry.iapID == offer.itemId) is not { iapAvailable: true } step) return null;
        if (step.iapRelyOnDate && !(ParseTime(step.iapStartDate) <= now && now <= ParseTime(step.iapEndDate))) return null;
        PlayerTieredIAPData record = Of(offer.itemId);
        if (record.TieredIAPPurchased) return null;
        if (!offer.havePrevTieredIAP)
        {
            if (ParseTime(record.TieredIAPTimerStart) is null || ParseTime(record.TieredIAPTimerEnd) is null)
                SetWindow(record, firstShown < now.Date ? firstShown.Value : now, FeaturedTable.FirstStepDays);
        }
        else
        {
            PlayerTieredIAPData? before = playerTieredIAPList.Find(entry => entry.TieredIAPID == offer.prevTieredIAPID);
            if (before is not { TieredIAPPurchased: true } || ParseTime(before.TieredIAPPurchaseDate) is not { } bought) return null;
            if (ParseTime(record.TieredIAPTimerStart) != bought || ParseTime(record.TieredIAPTimerEnd) != bought.AddDays(FeaturedTable.TIER2_DURATION_DAYS))
                SetWindow(record, bought, FeaturedTable.TIER2_DURATION_DAYS);
        }
        return ParseTime(record.TieredIAPTimerEnd) is { } end && now < end ? end : null;
    }

    public void RecordPurchase(string offer, DateTime now)
    {
        PlayerTieredIAPData record = Of(offer);
        if (record.TieredIAPPurchased && ParseTime(record.TieredIAPPurchaseDate) is not null) return;
        (record.TieredIAPPurchased, record.TieredIAPPurchaseDate, Changed) = (true, FormatTime(now), true);
    }

    /// <summary>The offer's record, created at the first look.</summary>
    public PlayerTieredIAPData Of(string offer)
    {
        if (playerTieredIAPList.Find(entry => entry.TieredIAPID == offer) is { } known) return known;
        var made = new PlayerTieredIAPData { TieredIAPID = offer };
        playerTieredIAPList.Add(made);
        Changed = true;
        return made;
    }

    private void SetWindow(PlayerTieredIAPData record, DateTime start, int days) =>
        (record.TieredIAPTimerStart, record.TieredIAPTimerEnd, Changed) = (FormatTime(start), FormatTime(start.AddDays(days)), true);

    private static string FormatTime(DateTime time) => time.ToString("o", CultureInfo.InvariantCulture);
    private static DateTime? ParseTime(string? text) =>
        DateTime.TryParse(text, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out DateTime time) ? time : null;
}
